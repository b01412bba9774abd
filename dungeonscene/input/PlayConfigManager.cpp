/*
 * Keeps the play settings in Preferences and applies them to the scene and to the menu's toggles.
 * An Update method reads a stored value and puts it into effect, touching the menu only when
 * initial is true; an OnChange method checks the toggle's report, stores what changed and then
 * calls an Update method. The five auto-play switches share one table and can be set together by a
 * preset. isShowing_ keeps changes that the code makes to toggles from being taken for the
 * player's.
 */
#include "dungeonscene/input/PlayConfigManager.h"

#include <string>

#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/GameManagerParam.h"
#include "dungeonscene/input/ActionButtonManager.h"
#include "engine/object/Registry.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

using engine::Preferences;

constexpr const char* kSpeedKey = "game_play_config_speed";
constexpr const char* kFairyKey = "game_play_config_fairybutton";
constexpr const char* kReverseKey = "game_play_config_reverse";
constexpr const char* kAutoAttackKey = "game_play_config_autoattack";
constexpr const char* kPresetKey = "game_play_config_autoset";
// Stays 0 until the switches have been given their first values.
constexpr const char* kSwitchesAreSetKey = "game_autoplay_config";

// The toggles of the presets, by their number.
enum Preset { kCareful, kEverything, kCustom, kPresetCount };
// Indexed by Preset and compared with the names of the toggles. The preset is stored as its
// number, so reordering would change the meaning of saved settings.
constexpr std::string_view kPresetToggles[] = {"Button (1_ON)", "Button (2_OFF)",
                                               "Button (3_Custom)"};

std::string PathOf(Preset preset) {
  return "Container(5_AutoConfig)/" + std::string(kPresetToggles[preset]);
}

// Ties a stored key to the member that mirrors it. As the key is also the toggle's name, renaming
// a toggle in the menu would cut it off from its setting.
struct AutoPlaySwitch {
  const char* key;  // and the name of its toggle
  bool PlayConfigManager::*value;
  bool whenCareful;
};

constexpr AutoPlaySwitch kAutoPlaySwitches[] = {
    {"game_autoplay_config_move", &PlayConfigManager::game_autoplay_config_move, true},
    {"game_autoplay_config_enemy", &PlayConfigManager::game_autoplay_config_enemy, true},
    {"game_autoplay_config_item", &PlayConfigManager::game_autoplay_config_item, true},
    {"game_autoplay_config_autostair", &PlayConfigManager::game_autoplay_config_autostair, false},
    {"game_autoplay_config_demoskip", &PlayConfigManager::game_autoplay_config_demoskip, false},
};

// kEverything turns all the switches on; another preset follows whenCareful, so kCareful leaves
// autostair and demoskip at 0.
void StoreSwitchesOf(int preset) {
  for (const AutoPlaySwitch& entry : kAutoPlaySwitches) {
    Preferences::SetInt(entry.key, entry.whenCareful || preset == kEverything);
  }
}

// Call AcceptsChange first: it makes sure that GetCurrent() is not null.
const engine::Toggle& ChangedToggle() { return *engine::Toggle::GetCurrent(); }

void Store(std::string_view key, int value) {
  Preferences::SetInt(key, value);
  Preferences::TrySave();
}

}  // namespace

void PlayConfigManager::ShowToggle(std::string_view path, bool on) {
  auto& toggle = parts::Part<engine::Toggle>(*objMenu, path);
  // Setting a toggle can make it report like a press. The flag is up just for that call, so
  // AcceptsChange and ChooseCustomAutoPlay can ignore the report.
  isShowing_ = true;
  toggle.SetValue(on);
  isShowing_ = false;
}

void PlayConfigManager::UpdateSpeedSetting(bool initial) {
  using Mode = GameManagerParam::SPEED_MODE;
  const bool isFast = Preferences::GetInt(kSpeedKey) != 0;
  GameManagerParam::Instance().SetSpeedMode(isFast ? Mode::HISPEED : Mode::NORMAL);
  if (!initial) return;
  // The names run against the meaning here: (1_ON) is the normal speed, and a stored 1 lights
  // (2_OFF).
  ShowToggle(isFast ? "Container(1_Speed)/Button (2_OFF)" : "Container(1_Speed)/Button (1_ON)",
             true);
}

void PlayConfigManager::UpdateFairyButtonSetting(bool initial) {
  const bool isWanted = Preferences::GetInt(kFairyKey) > 0;
  // A tutorial shows the fairy's button whatever is stored, while the menu goes on showing the
  // player's own wish.
  const bool isShown = isWanted || TutorialState::isTutorial;
  const GameManager* game = GameManager::Instance();
  if (game && game->buttonFairyGuide) game->buttonFairyGuide->SetActive(isShown);
  if (mgrActionButton) mgrActionButton->SetFairyButtonMode(isShown);
  if (!initial) return;
  ShowToggle(isWanted ? "Container(2_Fairy)/Button (1_ON)" : "Container(2_Fairy)/Button (2_OFF)",
             true);
}

void PlayConfigManager::UpdateReverseSetting(bool initial) {
  // A tutorial is not mirrored, but the stored value stays as it is.
  const bool isMirrored = Preferences::GetInt(kReverseKey) > 0 && !TutorialState::isTutorial;
  if (initial) ShowToggle("Container(3_Reverse)/Button (1_ON)", isMirrored);
  const GameManager* game = GameManager::Instance();
  if (!game || !game->footonButton) return;

  // The group changes sides; each button with a word on it is turned back, to stay readable.
  const engine::Vector3 scale{isMirrored ? -1.0f : 1.0f, 1, 1};
  engine::SceneObject& group = *game->footonButton->Parent();
  group.SetLocalScale(scale);
  for (engine::Button* button : group.GetAllInChildren<engine::Button>(true)) {
    // Mirrored twice, -1 times -1 gives 1, so the word reads normally. When the setting is off,
    // both scales are 1, which undoes an earlier mirroring.
    if (button->Owner().Find("Label")) button->Owner().SetLocalScale(scale);
  }
}

void PlayConfigManager::UpdateAutoAttackSetting(bool initial) {
  game_play_config_autoattack = Preferences::GetInt(kAutoAttackKey) > 0;
  if (initial) ShowToggle("Container(4_AutoAttack)/Button (1_ON)", game_play_config_autoattack);
}

void PlayConfigManager::UpdateAutoPlaySetSetting(bool initial) {
  const int preset = Preferences::GetInt(kPresetKey);
  // The number matters to the menu alone, so there is nothing to do later on. A stored number out
  // of range would index past kPresetToggles.
  if (!initial || preset < 0 || preset >= kPresetCount) return;
  ShowToggle(PathOf(Preset(preset)), true);
}

void PlayConfigManager::UpdateAutoPlaySetting(bool initial) {
  // Happens once: the mark is set here, and later calls leave the player's switches alone.
  if (Preferences::GetInt(kSwitchesAreSetKey) == 0) {
    Preferences::SetInt(kSwitchesAreSetKey, 1);
    StoreSwitchesOf(kCareful);
  }
  const std::string switches = PathOf(kCustom) + "/Background(ON)/Container(6_AutoCustom)/";
  for (const AutoPlaySwitch& entry : kAutoPlaySwitches) {
    // value points to a member, so this writes the bool that belongs to the key.
    this->*entry.value = Preferences::GetInt(entry.key) > 0;
    if (initial) ShowToggle(switches + entry.key, this->*entry.value);
  }
}

// Gate for the OnChange methods. It refuses reports caused by ShowToggle, calls without a current
// toggle and, if needsRun is true, those made while the main loop is not running. The sound comes
// last, so a refused change is silent.
bool PlayConfigManager::AcceptsChange(bool needsRun) const {
  const GameManager* game = GameManager::Instance();
  if (isShowing_ || !engine::Toggle::GetCurrent()) return false;
  if (needsRun && !(game && game->IsRunMainLoopFlag)) return false;
  if (IsPlaySound) SoundManager::PlaySE("button_on");
  return true;
}

void PlayConfigManager::OnChangeSpeedSetting() {
  if (!AcceptsChange()) return;
  // Hence the negation: switched on it stores 0, switched off it stores 1.
  Store(kSpeedKey, !ChangedToggle().Value());  // it is that of the normal speed
  UpdateSpeedSetting(false);
}

void PlayConfigManager::OnChangeFairyButtonSetting() {
  if (!AcceptsChange()) return;
  Store(kFairyKey, ChangedToggle().Value());
  UpdateFairyButtonSetting(false);
}

void PlayConfigManager::OnChangeReverseSetting() {
  if (!AcceptsChange()) return;
  Store(kReverseKey, ChangedToggle().Value());
  UpdateReverseSetting(false);
}

void PlayConfigManager::OnChangeAutoAttackSetting() {
  if (!AcceptsChange()) return;
  Store(kAutoAttackKey, ChangedToggle().Value());
  UpdateAutoAttackSetting(false);
}

void PlayConfigManager::OnChangeAutoPlaySetSetting() {
  // The toggle that goes off reports before the one that goes on.
  if (!AcceptsChange() || !ChangedToggle().Value()) return;
  for (int preset = 0; preset < kPresetCount; ++preset) {
    if (ChangedToggle().Owner().name != kPresetToggles[preset]) continue;
    // Custom leaves the switches as they are. For the others, Store comes afterwards, so that its
    // save takes in the new switches too.
    if (preset != kCustom) StoreSwitchesOf(preset);
    Store(kPresetKey, preset);
  }
  // Passes true because a preset may just have rewritten the switches, and their toggles in the
  // menu have to follow.
  UpdateAutoPlaySetting(true);
}

void PlayConfigManager::OnChangeAutoPlaySetting() {
  // Unlike the other settings, these may change while the main loop is not running.
  if (!AcceptsChange(false)) return;
  Store(ChangedToggle().Owner().name, ChangedToggle().Value());
  UpdateAutoPlaySetting(false);
}

void PlayConfigManager::ChooseCustomAutoPlay() {
  // Without this, merely showing the stored switches could select the custom preset.
  if (isShowing_) return;
  // Set directly and not through ShowToggle, so that the toggle's report can pass AcceptsChange
  // and the preset be stored as kCustom.
  parts::Part<engine::Toggle>(*objMenu, PathOf(kCustom)).SetValue(true);
}

void PlayConfigManager::Register() {
  using C = PlayConfigManager;
  engine::Registry::Class<C, engine::Component>("PlayConfigManager")
      .ForScripts()
      .Fields<&C::objMenu, &C::mgrActionButton, &C::game_play_config_autoattack,
              &C::game_autoplay_config_move, &C::game_autoplay_config_enemy,
              &C::game_autoplay_config_item, &C::game_autoplay_config_autostair,
              &C::game_autoplay_config_demoskip>()
      .Operations<&C::OnChangeSpeedSetting, &C::OnChangeFairyButtonSetting,
                  &C::OnChangeReverseSetting, &C::OnChangeAutoAttackSetting,
                  &C::OnChangeAutoPlaySetSetting, &C::OnChangeAutoPlaySetting,
                  &C::ChooseCustomAutoPlay>();
}
