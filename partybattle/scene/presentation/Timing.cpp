// Waits, the message window, and the number of the turn.

#include "dungeonscene/hud/MessageWindow.h"
#include "dungeonscene/hud/RestTurnGearManager.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// Markup codes that InPartyColour puts before a name. WithPartyColour searches for these same
// codes to tell whether a text has been coloured already, so both places have to share them.
constexpr const char *kOwnColour = "[FFE040]", *kRivalsColour = "[1DFDFD]";

// Colours the name of the member that a text is about, unless a name in it has its colour already.
// Both parties may have the same vorn; then only `spokenOf` can tell which one is meant.
std::string WithPartyColour(const PVPManager& scene, std::string text) {
  for (const char* colour : {kOwnColour, kRivalsColour}) {
    if (text.find(colour) != std::string::npos) return text;
  }
  std::string name;
  int partyNo = 0;
  for (const RogueLib::EnemyClass* member : scene.pvpengine().enemyManager->FindAllEnemy()) {
    const std::string candidate = member->Name();
    if (candidate.empty() || text.find(candidate) == std::string::npos) continue;
    // The longest name found in the text wins, because one name can be part of another: with "Ann"
    // and "Anna" in the battle, "Anna falls" is about Anna. The member in `spokenOf` beats any
    // length and ends the search.
    if (member->enemyNo == scene.spokenOf || candidate.size() > name.size()) {
      name = candidate;
      partyNo = member->pvpData.partyNo;
      if (member->enemyNo == scene.spokenOf) break;
    } else if (candidate == name && member->pvpData.partyNo != partyNo) {
      // The same name stands in both parties and nothing has told them apart so far. Party 0
      // leaves the name without a colour, unless `spokenOf` or a longer name turns up later in the
      // loop.
      partyNo = 0;
    }
  }
  ReplaceAll(text, name, PVPManager::InPartyColour(name, partyNo));
  return text;
}

}  // namespace

void PVPManager::MessageWait(float wait_time) {
  // A wait that is already running keeps its own length; a second call neither extends nor
  // restarts it. In a silent demo there is no wait at all, so the engine isn't paused.
  if (is_silent_demo || is_message_wait) return;
  pvpengine().Pause();
  messageWaitDurationTime = wait_time;
  messageWaitStartTime = engine::Clock::Time();
  is_message_wait = true;
}

void PVPManager::NextMessage() {
  // The engine is set going only if a message wait was on. Without that test, a stray call would
  // end a pause made for some other reason.
  if (std::exchange(is_message_wait, false)) pvpengine().Run();
}

void PVPManager::Log(const std::string& message) {
  // Names are looked up among the engine's members, so before there is an engine the text is
  // logged as it came.
  logBuffer.add(engine_ ? WithPartyColour(*this, message) : message);
}

void PVPManager::AddMessage(const std::string& message) {
  // The text has to be in the log first, since the window is filled from the log and not from
  // `message`.
  Log(message);
  openMessageWindow();
  SetMessageWindowText(logBuffer.getViewLog(2));
}

std::string PVPManager::InPartyColour(const std::string& name, int partyNo) {
  if (partyNo == 0) return name;
  return (partyNo == 1 ? kOwnColour : kRivalsColour) + name + "[FFFFFF]";
}

void PVPManager::SetActiveMessageWindow(bool isActiveFlag) {
  parts::Show(messageWindow, isActiveFlag);
}

std::string PVPManager::MessageWindowText() const {
  const auto* window = parts::Find<MessageWindow>(messageWindow);
  return window ? window->MessageText() : "";
}

void PVPManager::SetMessageWindowText(const std::string& text) {
  if (auto* window = parts::Find<MessageWindow>(messageWindow)) window->SetMessageText28(text);
}

void PVPManager::UpdateStatus(int) {
  const int turn = pvpengine().rule->nowTurn;
  // The gear turns by the turns passed since the last call, and the label shows one more than the
  // engine's number. From turn 2 to turn 5 the gear gets 3 * 10 = 30 and the label reads "6".
  // While the turn stays the same, neither is touched.
  if (const int passed = turn - std::exchange(last_turn, turn)) {
    if (auto* gear = parts::Find<RestTurnGearManager>(gearRestTurn)) {
      gear->RotateGear(passed * 10);
    }
    parts::SetText(labelRestTurn, std::to_string(turn + 1));
  }
  UpdateSkillTexts();
}

void PVPManager::UpdateSkillTexts() {
  if (Configure::Get("PVP.Rule.ChargeSkillMode", "") != "TURN") return;
  for (PVPVornMedalManager* panel : AllMedals()) panel->UpdateSkillText();
}

void PVPManager::ShowTurnBanner(int turn, bool stops) {
  SoundManager::PlaySE("slash");
  const ObjectRef model = stops ? prefabTurnStartStop : prefabTurnStart;
  if (!model) return;
  engine::SceneObject& banner =
      parts::Place(*model, *_UIEffectRoot, model->LocalPosition(), parts::kPlainSize);
  const std::string text = "TURN " + std::to_string(turn + 1);
  parts::SetText(banner.Get<engine::Label>(), text);
  parts::SetText(banner, "Label(Shadow)", text);
  if (!stops) return;
  // Only the banner that stops is kept in a field. The one before it is removed first, because
  // after the assignment nothing here would refer to it.
  parts::Remove(dispTurnStartStop);
  dispTurnStartStop = &banner;
}
