#pragma once

// The way to the tower at home: its top with the towers, the dungeons of one of them, the friend
// list, and SoloDuelReadyManager, which starts the run. The lists in the first two are those of
// home/dungeons.

#include <string_view>
#include <vector>

#include "services/screens/FrameWindowBase.h"

class VornButtonManager;

// What the tower's top and its list of dungeons have in common.
class SoloDuelFrame : public FrameWindowBase {
 public:
  std::vector<engine::Ref<VornButtonManager>> vornButtons;  // for scripts

  void Redraw() {}
  void OnEquipClick();
  void OnAssistClick();

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;

  static void Register();  // all three classes

 protected:
  SoloDuelFrame(std::string_view hook, std::string_view titleCode, std::string_view guideCode)
      : hook_(hook), titleCode_(titleCode), guideCode_(guideCode) {}

 private:
  std::string_view hook_, titleCode_, guideCode_;
};

// The frame "Panel(21_SelectSoloDuelArea)".
class SoloDuelMainManager : public SoloDuelFrame {
 public:
  SoloDuelMainManager()
      : SoloDuelFrame("Hooks.OnSoloDuelMainStart", "System:SOLO_DUEL_MAIN_TITLE",
                      "System:SOLO_DUEL_MAIN_INFO") {}

  void OnDetailClick();
};

// The frame "Panel(22_SelectSoloDuel)".
class SoloDuelDungeonManager : public SoloDuelFrame {
 public:
  SoloDuelDungeonManager()
      : SoloDuelFrame("Hooks.OnSoloDuelDungeonStart", "System:SOLO_DUEL_DUNGEON_TITLE",
                      "System:SOLO_DUEL_DUNGEON_INFO") {}
};
