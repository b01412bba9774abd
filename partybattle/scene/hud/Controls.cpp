// What the player may do while a battle is shown. None of it changes the battle.

#include <algorithm>

#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PVPTeamIconManager.h"
#include "dungeonscene/hud/MessageLogWindow.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Button.h"
#include "foundation/Configure.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr const char* kSpeedPreference = "pvp_play_speed_rate";
// Rates run from 1 to this number, and the sprites of the speed button are numbered the same way.
constexpr int kSpeeds = 3;

void SetFace(const engine::Ref<engine::Button>& button, const std::string& sprite) {
  if (button) button->SetNormalSprite(sprite);
}

// Stores the rate as well, so that the next battle starts with it; SetSpeedRate by itself changes
// only the running scene.
void ChooseSpeed(PVPManager& scene, int rate) {
  engine::Preferences::SetInt(kSpeedPreference, rate);
  scene.SetSpeedRate(rate);
}

}  // namespace

// Has to run before the other calls here, which work on the buttons and panels found by name in
// this place. The system buttons start disabled and wait for enableSystemButton(true).
void PVPManager::FindControls() {
  IsAssistCutinType = engine::Preferences::GetInt("dev_duel_assist_mode") > 0;
  button_speed_rate = Util::FindUIComponent<engine::Button>("ButtonSprite(Speed)");
  button_pause = Util::FindUIComponent<engine::Button>("Sprite(Pause)");
  button_result = Util::FindUIComponent<engine::Button>("Sprite(Result)");
  enableSystemButton(false);
  SetFace(button_result, IsSoloDuelMode() ? "buttton_pvp_skip" : "buttton_pvp_result");
  // The clamp raises a stored 0 to 1 and lowers a 7 to 3, and ChooseSpeed writes the mended value
  // back.
  ChooseSpeed(*this, std::clamp(engine::Preferences::GetInt(kSpeedPreference), 1, kSpeeds));
  parts::Show(ObjectRef(Util::UIFindName("Container(DeveloperButtons)")),
              Configure::GetBool("Dev"));

  medals = {Util::UIFindName("Container(VornMedal1)"), Util::UIFindName("Container(VornMedal2)")};
  // In the other modes support_medals stays empty. In the tower, IsAssistCutinType picks which of
  // two containers is shown, so it must have been read before this.
  if (!IsSoloDuelMode()) return;
  support_medals =
      Util::UIFindName(IsAssistCutinType ? "Container(SupportVorn2)" : "Container(SupportVorn)");
  parts::Show(support_medals, true);
}

// Parties count from 1 and the array from 0: party 2 is medals[1]. Any other number gives null
// instead of reading past the array.
PVPVornMedalManager* PVPManager::Medals(int partyNo) const {
  return partyNo == 1 || partyNo == 2 ? parts::Find<PVPVornMedalManager>(medals[partyNo - 1])
                                      : nullptr;
}

PVPVornMedalManager* PVPManager::SupportMedals() const {
  return parts::Find<PVPVornMedalManager>(support_medals);
}

// Missing panels are taken out, so callers may use each entry without a test.
std::vector<PVPVornMedalManager*> PVPManager::AllMedals() const {
  std::vector panels{Medals(1), Medals(2), SupportMedals()};
  std::erase(panels, nullptr);
  return panels;
}

void PVPManager::enableSystemButton(bool enable) {
  for (engine::Button* button : {parts::Find<engine::Button>(buttonLogView), button_pause.Get(),
                                 button_speed_rate.Get(), button_result.Get()}) {
    if (button) button->SetEnabled(enable);
  }
}

// Shrinks the button to nothing instead of deactivating it, so its object stays active and its
// enabled state is untouched.
void PVPManager::HideResultButton() {
  if (button_result) button_result->Owner().SetLocalScale({});
}

void PVPManager::ShowResultButton() {
  if (button_result) button_result->Owner().SetLocalScale({1, 1, 1});
}

// --- speed and pauses ---

void PVPManager::SetSpeedRate(int rate) {
  // The rate is kept as given; only the sprite's number is clamped. The clock does not change
  // here: the rate counts from the next SetPace(Pace::Battle).
  pvp_play_speed_rate = rate;
  SetFace(button_speed_rate, "button_pvp_speed_" + std::to_string(std::clamp(rate, 1, kSpeeds)));
}

void PVPManager::OnChangeSpeed() {
  SoundManager::PlaySE("button_on");
  // Goes round: 1 gives 2, 2 gives 3, and 3 % 3 + 1 gives 1 again.
  ChooseSpeed(*this, std::clamp(pvp_play_speed_rate, 1, kSpeeds) % kSpeeds + 1);
}

// OnTurnStart and OnUnlock pause and resume through this call, so without the setting "Dev"
// neither of them moves the clock.
void PVPManager::TogglePause() {
  if (!Configure::GetBool("Dev")) return;
  SoundManager::PlaySE("button_on");
  is_pvp_pause = !is_pvp_pause;
  SetFace(button_pause, is_pvp_pause ? "button_pvp_play" : "button_pvp_pause");
  SetPace(is_pvp_pause ? Pace::Still : Pace::Battle);
}

// Changes only the mode and its sprite. A pause that is already on stays until OnUnlock or
// TogglePause ends it.
void PVPManager::OnPushTurnStopMode() {
  SoundManager::PlaySE("button_on");
  is_turn_stop_mode = !is_turn_stop_mode;
  SetFace(Util::FindUIComponent<engine::Button>("Sprite(TurnStop)"),
          is_turn_stop_mode ? "button_pvp_pause" : "button_pvp_play");
}

void PVPManager::OnTurnStart() {
  engine::Log::Write("Cutin Stop");
  ShowTurnBanner(pvpengine().rule->nowTurn, true);
  MessageWait(1);
  UpdateStatus(0);
  // Flips the pause, so this call expects a battle that is running. It comes last, when banner and
  // status are already set and the clock may stand still.
  TogglePause();
}

// The test for a pause is needed because TogglePause would otherwise start one. Without `force`,
// only a pause in turn-stop mode is lifted.
void PVPManager::OnUnlock(bool force) {
  if (!is_pvp_pause || !(is_turn_stop_mode || force)) return;
  TogglePause();
  if (dispTurnStartStop) dispTurnStartStop->SetLocalScale({});
}

void PVPManager::OnSkipDemo() { NextMessage(); }

// --- what there is to see ---

void PVPManager::OnTapScreen() {
  IsTapScreen = true;
  if (is_turn_stop_mode && is_pvp_pause) return OnUnlock(false);
  if (is_play_game && !pvpengine().IsOverKillMode) ShowSoulTexts(!IsDispSouls);
}

void PVPManager::ShowSoulTexts(bool isShown) {
  IsDispSouls = isShown;
  for (const int partyNo : {1, 2}) {
    if (PVPVornMedalManager* panel = Medals(partyNo)) panel->DispSoulText(isShown);
  }
}

// Reaches only the figures that exist now; IsEnemyHpGauge keeps the choice for later readers.
void PVPManager::OnTapHPGauge() {
  IsEnemyHpGauge = !IsEnemyHpGauge;
  for (const ObjectRef& object : enemyObjectArray) {
    const auto* figure = parts::Find<EnemyManager>(object);
    const PVPTeamIconManager* icon = figure ? figure->GetTeamIconManager() : nullptr;
    if (icon) parts::Show(icon->hpbar, IsEnemyHpGauge);
  }
}

void PVPManager::OpenPVPLogWindow() {
  auto* window = parts::Find<MessageLogWindow>(messageLogWindow);
  if (!window) return;
  SoundManager::PlaySE("button_on");
  // Read once, before SetActive changes it, since the text, the pause and the back key all depend
  // on the same answer.
  const bool opens = !messageLogWindow->IsActive();
  if (opens) window->SetMessageText(logBuffer.getViewLog(100, true));
  messageLogWindow->SetActive(opens);
  // Reading the log stops a battle, and closing it returns to the chosen speed. Once the result is
  // shown, the clock is left as it is. The pause is set outright and not through TogglePause, so
  // it works without "Dev".
  if (!is_disp_result) {
    is_pvp_pause = opens;
    SetPace(opens ? Pace::Still : Pace::Battle);
  }
  // One entry is pushed for each opening and popped for each closing; the two have to stay paired.
  opens ? AndroidBackKeyManager::Push(Owner(), "OpenPVPLogWindow")
        : AndroidBackKeyManager::Pop(Owner());
}
