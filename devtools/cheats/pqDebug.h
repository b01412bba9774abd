#pragma once

// Entries of home's developer menu for those who check a translation: every vorn's window, every
// pack, every event area, every language.

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/frame/Routine.h"

namespace engine {
class SceneObject;
}
class DebugPanel;
class DungeonButtonEventManager;
class HomeManager;
class ShopManager;

class pqDebug {
 public:
  static void AddDebugMenu(HomeManager& home, DebugPanel& panel);

  static void OpenVornDetail(int32_t cardId);  // a fresh one of that card

  // These open one vorn after another, each when the last has been closed. Start them on home.
  static engine::Routine ShowVornByName(std::string text);
  static engine::Routine ShowVornByID(int32_t cardId);
  static engine::Routine ShowAllVornDetail(int32_t startId);  // 0: from the first
  static engine::Routine ShowInvalidVorn();                   // that lack their icon or figure

  static bool CheckResource(const std::string& bundleName);
  static void ShowAllAreaButton(DungeonButtonEventManager& list, std::string_view kindPrefix,
                                int isExchange);
  static void ShowAllPackItems(ShopManager& shop);
  static void _SetLocale(const std::string& code);
  static std::string GetScenelingPath(const engine::SceneObject& object);
};
