/*
 * Slides a bar between a closed and an open place and fades its buttons along with it. A press
 * goes through Choose, which moves the bar and stores the new state. isOpen_ is shared by the
 * slide, the end of the fade and the placing for the fairy's button.
 */
#include "dungeonscene/input/ActionButtonManager.h"

#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/system/Preferences.h"
#include "foundation/store/PlayerPrefs.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr const char* kBarOpenKey = "actionbutton_stat";

engine::Vector3 BarPlace(int fairyButtonMode, bool open) {
  constexpr float close_pos_x[] = {-360, -210};
  constexpr float open_pos_x[] = {0, 140};
  // The comparison is the index: mode 1 and open gives x = 140, mode 0 and closed gives -360.
  return {(open ? open_pos_x : close_pos_x)[fairyButtonMode > 0], 180, 0};
}

}  // namespace

void ActionButtonManager::OnStart() {
  const bool hasFairy =
      TutorialState::isTutorial || engine::Preferences::GetInt("game_play_config_fairybutton") > 0;
  // Sets both ends of the slide, so it has to come before Slide plays it.
  SetFairyButtonMode(hasFairy);
  if (!TutorialState::isTutorial && MarloxLib::Qs::PlayerPrefs::GetInt(kBarOpenKey, 0) > 0) {
    Slide(true);
  }
}

void ActionButtonManager::OnOpen() { Choose(true); }

void ActionButtonManager::OnClose() { Choose(false); }

void ActionButtonManager::Choose(bool open) {
  SoundManager::PlaySE("button_on");
  Slide(open);
  // A tutorial neither reads nor overwrites the stored state, so the player's own choice outlasts
  // it.
  if (TutorialState::isTutorial) return;
  MarloxLib::Qs::PlayerPrefs::SetInt(kBarOpenKey, open);
  MarloxLib::Qs::PlayerPrefs::TryFlush();
}

void ActionButtonManager::Slide(bool open) {
  isOpen_ = open;
  buttonOpen->SetActive(!open);
  parts::Part<engine::PositionTween>(Owner()).Play(open);

  // What has faded away must not be touched.
  auto& fade = parts::Part<engine::AlphaTween>(*buttonSet);
  buttonSet->SetActive(true);
  // isOpen_ is read when the fade ends, so the set follows the latest choice.
  fade.finished.Set([this] { buttonSet->SetActive(isOpen_); });
  fade.Play(open);
}

void ActionButtonManager::SetFairyButtonMode(int mode) {
  fairy_button_mode = mode;
  auto& slide = parts::Part<engine::PositionTween>(Owner());
  slide.from = BarPlace(mode, false);
  slide.to = BarPlace(mode, true);
  Owner().SetLocalPosition(BarPlace(mode, isOpen_));
}

void ActionButtonManager::Register() {
  using C = ActionButtonManager;
  engine::Registry::Class<C, engine::Component>("ActionButtonManager")
      .Fields<&C::buttonOpen, &C::buttonSet>()
      .Operations<&C::OnOpen, &C::OnClose>();
}
