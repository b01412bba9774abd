#pragma once

// The dungeons of the area that was opened last, the newest first, and an event's exchange.

#include <string>

#include "home/dungeons/DungeonList.h"

namespace engine {
class Label;
}
namespace Master {
class AreaData;
class DungeonData;
}  // namespace Master

class DungeonNoButtonManager : public DungeonList {
 public:
  bool IsSoloDuel = false;  // with the tower's gates
  engine::Ref<engine::Label> labelArea;
  engine::Ref<engine::SceneObject> infoButton, dialogChallenge;

  void SetDungeonButtons();
  void CheckAndSetExchangeButton();
  void OnInfoButton();

  static void Register();

 private:
  void Build() override;
  void Fill(DungeonButton& button, const Master::DungeonData& dungeon);
  void Announce(const Master::AreaData& area, int dungeonNo);

  engine::Ref<DungeonButton> exchangeButton;
  std::string infoUrl;
};
