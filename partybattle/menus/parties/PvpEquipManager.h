#pragma once

// The five parties of party battles. Duels and the tower share them, and each has a current one.

#include <optional>
#include <utility>
#include <vector>

#include "services/screens/FrameWindowBase.h"

namespace engine {
class Button;
class ScrollView;
}  // namespace engine
class MonsterVorn;
class PvpEquipPartyManager;

// The frame "Panel(32_PvpEquip)", with "?mode=solo_duel" for the tower: a page for each party. The
// page that is shown becomes the current party. All are changed in place, and saved on leaving.
class PvpEquipManager : public FrameWindowBase {
 public:
  enum class Mode { Pvp = 0, SoloDuel = 1 };
  using Parties = std::vector<std::vector<int64_t>>;

  // --- set in the layout ---
  engine::Ref<PvpEquipPartyManager> pvpEquipPartyBase;
  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::SceneObject> scrollPanel;  // takes drags between the slots
  engine::Ref<engine::Button> leftButton, rightButton;

  engine::Stream<engine::Unit> OnFrameStart(std::shared_ptr<FrameOption> opt) override;
  engine::Stream<engine::Unit> OnFrameActivate() override;
  engine::Stream<engine::Unit> OnFrameFinish() override;
  void BeforeFrameFinish() { checkPartyChanged(); }
  void BeforeFrameDeactive() {}
  void OnStart() override;
  void OnFrame() override;

  void OnLeftClick();
  void OnRightClick();
  void SetCurrentPartyNo(int32_t n);

  void OnAutoEquipClick();
  void OnVornClick(std::pair<int32_t, int32_t> pair);  // the party, and the slot
  void OpenEquip(int32_t partyNo, int32_t slot);
  static bool SortVorns(Parties& parties);  // closes their gaps; true when there were any
  void checkPartyChanged();

  static void Register();

 private:
  struct Slide {
    float from;
    float time = 0;
  };

  int32_t& CurrentPartyOfAccount() const;
  void Redraw();
  void SlideOn();
  void OnSlotMenu(int32_t partyNo, int32_t slot, int button);
  void Equip(int32_t partyNo, int32_t slot, const MonsterVorn& vorn);

  int32_t currentPartyNo = 0;
  bool changed = false;
  std::vector<engine::Ref<PvpEquipPartyManager>> parties;
  Mode mode = Mode::Pvp;
  std::optional<Slide> slide_;
};
