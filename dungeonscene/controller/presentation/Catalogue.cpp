/*
 * Turns one command of the dungeon into pictures, text and sound. Present picks a handler by the
 * command's kind: sounds and moves are dealt with directly, while the other kinds mostly look up
 * their message in a table through ShowRow. Handlers leave their answer in the Showing, where
 * Present reads the wait, and the walk and the floor refresh stay for the caller. Apart from this,
 * PlayDeferredEffect carries out what an earlier command, such as a warp, has put by in
 * GameManager.
 */
#include "dungeonscene/controller/presentation/Catalogue.h"

#include <algorithm>

#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/presentation/Command.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/VornMedalManager.h"
#include "engine/frame/Callback.h"
#include "masterdata/formats/StringManager.h"
#include "services/sound/SoundManager.h"

namespace Catalogue {
namespace {

using RogueLib::COMMAND::ACTION;

// Their texts are for other places, or they have none.
constexpr Message kUnsaid[] = {
    Message::BagRequested,         Message::KillBonus,         Message::WarpSprung,
    Message::EnemyAppearedQuietly, Message::NewEventRoom,      Message::SilentNotice,
    Message::FloorItemThrown,      Message::FloorFolderThrown, Message::BattleEnded};

void ShowMessage(Showing& s) {
  if (ShowRow(Messages(), s)) return;
  // Only a message without a row gets here. The shared command asks for its own wait, so s.wait is
  // left empty and Present adds none. If there is no shared command either, the walk goes on.
  if (const auto shared =
          GameManagerCommandPresentation::Command::Create(s.command.messageId, s.command)) {
    s.walk = kEnd;
    shared->Execute(s.gm);
  }
}

void ShowNotice(Showing& s) {
  s.walk = kEnd;
  // A notice with neither a row nor parameters shows nothing, but still ends the walk.
  if (!ShowRow(Notices(), s) && !s.command.paramJson.empty()) s.ShowAlone();
}

void ShowAttack(Showing& s) {
  // These hold for an attack message without a row; ShowRow overwrites both when it finds one.
  s.wait = 0.6f;
  s.walk = kEnd;
  s.gm.AddMessage(s.Text());
  ShowRow(Attacks(), s);
}

std::string SoundOf(const Showing& s) { return CommandText(s.command.paramJson).Text("filename"); }

void FadeToMusic(const std::string& name) {
  // A piece that is already playing is asked for without a fade. Any other is put off by half a
  // second, while the old one fades out.
  if (SoundManager::IsPlayBGM(name)) return SoundManager::PlayBGM(name);
  SoundManager::FadeoutBGM();
  SoundManager::PlayBGMdeley(name, 0.5f);
}

// What was to follow a fading piece would soon take the place of this one.
void PlayMusic(const std::string& name) {
  if (!SoundManager::IsPlayBGM(name)) SoundManager::StopBGM();
  SoundManager::PlayBGM(name);
}

void PlaySound(Showing& s) {
  const std::string name = SoundOf(s);
  SoundManager::PlaySE(name);
  // This sound is also the cue for the hero's swing, as no other command need follow to show it.
  // Other sounds leave the walk going.
  if (name != "playerAttackMiss") return;
  s.walk = kEnd;
  s.Hero().SetAttack(false, true, 0);
}

void MovePlayer(Showing& s) {
  s.walk = kEnd;
  s.gm.updateStatusNow();
  // During a warp the map is left as it is; PlayDeferredEffect redraws it on arrival.
  if (!s.gm.isWarp) s.gm.updateMap(false, false);
}

void MoveEnemy(Showing& s, RogueLib::POINT to) {
  s.refreshesFloor = !s.gm.isWarp;
  s.gm.UpdateEnemy(s.command.targetNo, s.command.fromPosition, to);
}

// The kinds that say something carry the player's hit points of their moment.
void ShowTold(Showing& s) {
  s.gm.now_hitpoint = s.command.hitPoint;
  s.gm.updateStatus();
  switch (s.command.action) {
    case ACTION::ATTACK:
      return ShowAttack(s);
    case ACTION::PLAINTEXT:
      s.walk = kEnd;
      // For this kind messageId is the text itself, so it is not looked up.
      return s.gm.AddMessage(s.command.messageId);
    case ACTION::IDLE:
      s.gm.updateStatusNow();
      s.gm.medalManager->UpdateBurstPoint(true);
      return ShowMessage(s);
    default:
      if (const std::string text = TextToSay(s); !text.empty()) s.gm.AddMessage(text);
      return ShowMessage(s);
  }
}

void ShowByKind(Showing& s) {
  switch (s.command.action) {
    case ACTION::RESET:
      return;
    case ACTION::BGM:
      return PlayMusic(SoundOf(s));
    case ACTION::BGMFADE:
      return FadeToMusic(SoundOf(s));
    case ACTION::BGMCONTINUE:
      return SoundManager::PauseBGM(false, SoundOf(s));
    case ACTION::GAMEOVER:
      return SoundManager::PauseBGM(true);
    case ACTION::SOUND:
      return PlaySound(s);
    case ACTION::SYSTEM:
      // The result is dropped: a step without a row shows nothing and has no fallback.
      return void(ShowRow(Steps(), s));
    case ACTION::MOVEPLAYER:
      return MovePlayer(s);
    case ACTION::MOVEENEMY:
      return MoveEnemy(s, s.command.toPosition);
    case ACTION::DIRECTIONENEMY:
      // The start is passed as the goal too, so the enemy is updated without changing its cell.
      return MoveEnemy(s, s.command.fromPosition);
    case ACTION::NOTIFICATION:
      return ShowNotice(s);
    default:
      return ShowTold(s);
  }
}

}  // namespace

// Callers must know that there is a hero; MoveHero is the one that tests first.
PlayerDispManager& Showing::Hero() const { return *gm._playerManager; }

void Showing::MoveHero(void (PlayerDispManager::*motion)(int)) const {
  if (gm._playerManager) (Hero().*motion)(0);
}

EnemyManager* Showing::Target() const { return gm.EnemyFigure(command.targetNo); }

std::string Showing::Text() const {
  return StringManager::EditMessage(command.messageId, command.paramJson);
}

void Showing::ShowAlone() const {
  const std::string text = Text();
  gm.openMessageWindow();
  gm.logBuffer.add(text);
  gm.SetMessageText(text);
}

void Showing::RedrawStatus() const {
  gm.updateStatusNow();
  // Set between the two calls, so that updateStatus runs with the command's hit points and not
  // with later ones.
  gm.now_hitpoint = command.hitPoint;
  gm.updateStatus();
}

bool ShowRow(std::span<const Row> table, Showing& s) {
  const auto row = std::ranges::find(table, s.command.message(), &Row::message);
  if (row == table.end()) return false;
  // The row's values are copied before its function runs, so that the function can change them, as
  // Strike does with the wait. If a message stood in two rows, the first would win.
  s.wait = row->wait;
  s.walk = row->walk;
  s.refreshesFloor = row->refreshesFloor;
  if (row->show) row->show(s);
  return true;
}

void Present(Showing& showing) {
  engine::Guarded("command " + showing.command.messageId, &showing.gm.Owner(),
                  [&] { ShowByKind(showing); });
  // Read after the handler has run, so its changes count. An empty wait makes no call at all,
  // which is not the same as a wait of 0.
  if (showing.wait) showing.gm.MessageWait(*showing.wait);
}

std::string TextToSay(const Showing& s) {
  const std::string& params = s.command.paramJson;
  // A defeat names the text to say in its data. Without one, "XXX" stands in and leads to an empty
  // result below.
  const std::string code = s.command.message() == Message::EnemyDefeated
                               ? CommandText(s.command.dataJson).Text("messageId", "XXX")
                               : s.command.messageId;
  const bool isUnsaid = std::ranges::count(kUnsaid, Message(RogueLib::Id(code))) > 0;
  if (isUnsaid || code == "XXX" || params.find(R"("1":"@05")") != std::string::npos) return {};
  return StringManager::EditMessage(code, params);
}

void PlayDeferredEffect(GameManager& gm) {
  // The reserved effect is cleared before it is carried out, so it happens once. The two pauses
  // have no case here and are merely cleared.
  switch (std::exchange(gm.reserveEffect, kNothing)) {
    case kWarpArrival:
      // isWarp is cleared here, and its old value tells updateMap whether this was a warp. From
      // then on moves redraw the map again.
      gm.updateMap(true, std::exchange(gm.isWarp, false));
      return gm.UpdateBraveCursor();
    case kRedrawMap:
      return gm.updateMapDirect();
    default:
      return;
  }
}

void WarpOut(Showing& s) {
  s.gm.SetTimeScale(GameManager::MOVE_PLAYER_MODE::RESET);
  // Reserved before the motion starts, so that it is in place when the motion ends.
  s.gm.reserveEffect = kWarpArrival;
  s.Hero().SetWarp(s.command.fromPosition.x, s.command.fromPosition.y);
}

}  // namespace Catalogue
