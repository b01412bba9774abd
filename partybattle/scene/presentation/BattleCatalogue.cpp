/*
 * Turns a command of the engine into what a party battle shows, says or logs for it. Present books
 * the command, sends it by its kind to a row of a table, a sound, a move or a plain line, and then
 * starts the wait that is left in the Showing; Log takes the same command and writes only its
 * line. The Showing carries the wait and the walk of one command, while the scene keeps what has
 * to outlast it, such as spokenOf, hasFeverBegun and reserveEffect. Book and BeginTurn also serve
 * battles that are skipped, where nothing goes through Present.
 */
#include "partybattle/scene/presentation/BattleCatalogue.h"

#include "dungeonscene/controller/presentation/Command.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "engine/frame/Callback.h"
#include "foundation/Configure.h"
#include "foundation/ports/ScriptHooks.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "services/sound/SoundManager.h"

namespace BattleCatalogue {
namespace {

using RogueLib::COMMAND::ACTION;

std::string LineToSay(const Showing& s) {
  const std::string text = Catalogue::TextToSay(s);
  // Without parameters, a text that has places for them would show these.
  const bool hasGaps = s.command.paramJson.empty() && text.find("{0}") != std::string::npos;
  // An empty line means that nothing is said; both callers test for it. With empty paramJson, "{0}
  // falls" gives "", while "It falls" comes back as it is.
  return hasGaps ? "" : text;
}

// Many commands name only its cell.
int MemberMeant(const RogueLib::COMMAND::DATA& command) {
  // Number 0 stands for no target: targetNo 0 and standingNo 5 give 5, targetNo 3 and standingNo 5
  // give 3.
  return command.targetNo != 0 ? command.targetNo : command.standingNo;
}

// The rows of the battle come first, and only a message without one goes to the shared commands,
// which are found by messageId.
void ShowMessage(Showing& s) {
  if (Catalogue::ShowRow(Messages(), s)) return;
  const auto shared =
      GameManagerCommandPresentation::Command::Create(s.command.messageId, s.command);
  // A message that neither side knows has shown nothing, so the walk goes on; ending it would put
  // off the commands behind it to a later frame.
  s.walk = shared ? kEnd : kGoOn;
  if (shared) shared->Execute(s.gm);
}

void MoveMember(Showing& s, RogueLib::POINT to) {
  s.walk = kEnd;
  // The two flags are used at different times: the floor is refreshed after the walk, the gauges
  // are drawn once the list is empty.
  s.refreshesFloor = Scene(s).redrawGuageFlag = true;
  s.gm.UpdateEnemy(s.command.targetNo, s.command.fromPosition, to);
  Scene(s).StartMoveDemo();
}

void PlaySound(Showing& s) {
  const std::string name = CommandText(s.command.paramJson).Text("filename");
  SoundManager::PlaySE(name);
  // Only a missed attack takes the rest of the frame for itself; with any other sound the next
  // command follows at once.
  s.walk = name == "playerAttackMiss" ? kEnd : kGoOn;
}

void ShowByKind(Showing& s) {
  switch (s.command.action) {
    case ACTION::RESET:
    case ACTION::BGM:
    case ACTION::BGMFADE:
    case ACTION::BGMCONTINUE:
    case ACTION::GAMEOVER:
      // The qualified name matters: it means the dungeon's Present, while the one of this
      // namespace leads back to this switch.
      return Catalogue::Present(s);
    case ACTION::SOUND:
      return PlaySound(s);
    case ACTION::PLAINTEXT:
      s.walk = kEnd;
      return s.gm.AddMessage(s.command.messageId);
    case ACTION::MOVEPLAYER:
      s.walk = kEnd;
      Scene(s).redrawGuageFlag = true;
      return s.gm.updateMap(false, false);
    case ACTION::MOVEENEMY:
      return MoveMember(s, s.command.toPosition);
    case ACTION::DIRECTIONENEMY:
      // Start and goal are the same cell: a member at (4, 2) goes from (4, 2) to (4, 2) and only
      // has its figure brought up to date.
      return MoveMember(s, s.command.fromPosition);
    case ACTION::SYSTEM:
      return void(Catalogue::ShowRow(Steps(), s));
    case ACTION::NOTIFICATION:
      s.walk = kEnd;
      // A notice with no row is shown by its text, but only if it has parameters; without them it
      // passes silently.
      if (!Catalogue::ShowRow(Notices(), s) && !s.command.paramJson.empty()) ShowAlone(s);
      return;
    case ACTION::ATTACK:
      s.walk = kEnd;
      // This beat is for attacks that have no row; the line below is said with or without one.
      s.wait = kBeat;
      Catalogue::ShowRow(Attacks(), s);
      return s.gm.AddMessage(LineOfAttack(s));
    case ACTION::IDLE:
      // Unlike the default, this kind does not say its line.
      return ShowMessage(s);
    default:
      // The line is said before the row is looked up, so a row that shows nothing still leaves its
      // text.
      if (const std::string line = LineToSay(s); !line.empty()) s.gm.AddMessage(line);
      return ShowMessage(s);
  }
}

}  // namespace

// The cast is unchecked: a Showing that comes here must have been made with a PVPManager.
PVPManager& Scene(const Showing& s) { return static_cast<PVPManager&>(s.gm); }

void Present(Showing& showing) {
  engine::Guarded("command " + showing.command.messageId, &showing.gm.Owner(), [&] {
    // The member spoken of and the books are set first, so that what is shown finds them up to
    // date.
    Scene(showing).spokenOf = MemberMeant(showing.command);
    Book(Scene(showing), showing.command);
    ShowByKind(showing);
  });
  // This stands outside the guard, so a wait already set holds even if the show has failed
  // halfway. The test asks whether there is a wait, not how long it is: 0 seconds still calls
  // MessageWait, an empty one does not.
  if (showing.wait) showing.gm.MessageWait(*showing.wait);
}

void PlayDeferredEffect(PVPManager& scene) {
  // The field is emptied before the effect plays. Otherwise the frame pass would find the same
  // effect again in the next frame, and a new one set meanwhile would be lost.
  switch (std::exchange(scene.reserveEffect, Catalogue::kNothing)) {
    case kFireBreath:
      return SoundManager::PlaySE("13_firebreath");
    case kMine:
      if (scene.m_effectCreator) scene.m_effectCreator->CreateEffectOnEffectRoot("66_EffectMine");
      // The beat is kept even when there is no effect creator.
      return scene.MessageWait(kBeat);
    case Catalogue::kWarpArrival:
    case Catalogue::kRedrawMap:
      return scene.updateMapDirect();
    default:
      return;
  }
}

// Works only on the solo duel's history and on flags of the scene, so the skipping of a battle can
// call it without any Showing.
void Book(PVPManager& scene, const RogueLib::COMMAND::DATA& command) {
  if (!scene.IsSoloDuelMode()) return;
  SoloDuelHistory& run = scene.pvpparam().Tower();
  const Message message = command.message();
  // Where each turn stops for the player's choice, only kills charge the assists.
  const bool stops = !scene.is_silent_demo && (scene.IsAssistCutinType || scene.is_turn_stop_mode);
  const auto* hit = std::get_if<RogueLib::DamageInfo>(&command.obj);
  if (message == Message::SkillFinish) {
    SoloDuelHistory::Raise(run.StatsInfo.CountSkillFinished);
  } else if (message == Message::OverKillTurn) {
    scene.hasFeverBegun = true;
    scene.CheckAssistSkillNotUse();
  } else if (message == Message::EnemyDamaged && hit && hit->IsOverKill && scene.hasFeverBegun) {
    // Over-kill damage counts only after OverKillTurn has raised hasFeverBegun; the same hit
    // before that changes nothing here.
    SoloDuelHistory::Raise(run.OverkillScore, hit->Num());
  } else if (message == Message::EnemyDefeated ||
             (message == Message::BattleTurnStarted && !stops)) {
    if (PVPVornMedalManager* friends = scene.SupportMedals()) {
      friends->ChargeAssistSkillPower(Configure::GetInt("SoloDuel.AssistGaugeTurnIncValue", 100));
    }
  }
}

// The turn number is set first, so that the hooks find the new one. A skipped turn leaves out the
// tower hook, but the turn hook and the boss's own TurnStart still run.
bool BeginTurn(PVPManager& scene, int turn, bool isShown) {
  scene.now_turn = turn;
  CallHook("Hooks.TurnStart");
  if (isShown) CallTowerHook(scene, "Hooks.OnTowerMonsterDead");
  const int boss = scene.charaBossEnemyNo();
  // A number below 1 means that there is no boss, and then FindEnemy must not be asked.
  return boss >= 1 && scene.pvpengine().enemyManager->FindEnemy(boss).FuncLua("TurnStart");
}

void Log(const Showing& s) {
  PVPManager& scene = Scene(s);
  scene.spokenOf = MemberMeant(s.command);
  const auto log = [&](const std::string& line) {
    if (!line.empty()) scene.Log(line);
  };
  switch (s.command.action) {
    case ACTION::PLAINTEXT:
      return scene.Log(s.command.messageId);
    case ACTION::ATTACK:
      return log(LineOfAttack(s));
    case ACTION::SYSTEM:
      // Of all the steps only an assist leaves a line, made from the skill of its member.
      if (s.command.message() != Message::AssistEntered) return;
      return scene.Log(GameEffectCreator::LineOfSkill(s.command.targetNo));
    case ACTION::MESSAGE:
    case ACTION::EVENT:
    case ACTION::KNOCKOUT:
    case ACTION::NONE:
      // Only these four kinds break out of the switch and reach the effect and the callback below;
      // the others return.
      log(LineToSay(s));
      break;
    default:
      return;
  }
  const auto* effect = std::get_if<RogueLib::ShowEffectParam>(&s.command.obj);
  const auto* step = std::get_if<RogueLib::COMMAND::Callback>(&s.command.obj);
  if (effect && effect->Message) scene.Log(*effect->Message);
  // The callback runs although nothing is shown. Where its words go depends on the RunPort that
  // the caller has set up.
  if (step && *step) (*step)();
}

void CallHook(const char* name) { Port<ScriptHooks>::Get().ExecuteSafe(name); }

void CallTowerHook(PVPManager& scene, const char* name) {
  if (!scene.IsSoloDuelMode()) return;
  Port<ScriptHooks>::Get().ExecuteSafe(name, {scene.pvpengine().enemyManager.get()});
}

void ShowAlone(Showing& s) {
  // The line is added first, so that the window's text is set last and is the one that stays.
  s.gm.AddMessage(s.Text());
  Scene(s).SetMessageWindowText(s.Text());
}

}  // namespace BattleCatalogue
