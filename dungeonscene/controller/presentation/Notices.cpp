// What has changed on the floor, and the questions that it asks.

#include "dungeonscene/bag/GetItemCounter.h"
#include "dungeonscene/bag/ItemSpriteManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/presentation/Catalogue.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "foundation/scene/SceneNames.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace Catalogue {
namespace {

// Asks once per arrival. The underfoot flag of the data asks again, unless the question is already
// open.
void AskAtExit(Showing& s, Message caption) {
  GameManager& gm = s.gm;
  run::Engine().StateSaveEnable();
  const bool isAskedFor = CommandText(s.command.dataJson).Flag("underfoot");
  if (isAskedFor && !parts::IsOpen(gm._dialogStair)) gm.isStairDialogFirst = true;
  // Taking the flag clears it, so a repeated command for the same stairs goes to eventReady, which
  // lifts the engine's wait. A dead player is not asked either.
  const bool isAsked = std::exchange(gm.isStairDialogFirst, false);
  if (!isAsked || run::Player().IsDead()) return gm.eventReady();

  scenery::CloseWindows(gm);  // what he has opened in his last step would lie below the question
  parts::SetText(gm.stairGuide, StringManager::GetString(IdOf(caption)));
  parts::Show(gm._dialogStair, true);
  scenery::ShowControls(gm, false);
  // What he could not pick up here still stands above the question.
  run::Underfoot().itemNo != 0 ? gm.AddMessage(s.Text()) : s.ShowAlone();
  // The back key does the same as dismissing the question: eventReady closes it and he stays on
  // the floor.
  AndroidBackKeyManager::Push(gm.Owner(), "eventReady");
}

void AskAtStairs(Showing& s) {
  AskAtExit(s, s.gm.isStairUp ? Message::StairsUpCaption : Message::StairsDownCaption);
}

void ShowNewItem(Showing& s) {
  const auto [x, y] = s.command.toPosition;
  // The item's number comes from the engine's map at the target cell, not from the command.
  const int itemNo = run::Map().mapArray(x, y).itemNo;
  SoundManager::PlaySE("itemPutOff");
  switch (s.command.message()) {
    case Message::ItemLeftBag:
      // Leaves at once; ShowItems and the redraw of the minimap below follow only for the other
      // messages.
      return s.gm.makeItemObjectFromPlayer(itemNo, x, y);
    case Message::ItemFlewIn:
      s.gm.makeItemObjectFromPoint(itemNo, x, y, s.command.exPosition);
      break;
    default:
      s.gm.makeItemObject(itemNo, x, y, false);
  }
  s.gm.ShowItems();
  s.gm.miniMapManager->draw();
}

void SendHome(Showing& s) {
  s.ShowAlone();
  // Makes the OpensFloor gate hold the coming passes, so the engine is not stepped again while the
  // scene is being left.
  s.gm.isFloorStartWait = true;
  SoundManager::StopBGM();
  run::DiscardSave();
  s.gm.SetTimeScale(GameManager::MOVE_PLAYER_MODE::RESET);
  scenery::LeaveFor(scenes::kHome);
}

void CountFind(Showing& s) {
  const CommandText find(s.command.dataJson);
  if (!s.gm.getItemCounter) return;
  // A missing or unreadable itemCount adds 0.
  s.gm.getItemCounter->AddItem(find.Text("itemCode"), find.Int("itemCount"));
  s.gm.getItemCounter->Save();
}

void BurnItem(Showing& s) {
  const RogueLib::POINT cell = s.command.fromPosition;
  s.gm.m_effectCreator->CreateEffectOnMapRoot("10_EffectMagicFire", cell.x, cell.y);
  for (int itemNo = 0; itemNo < std::ssize(s.gm.itemObjectArray); ++itemNo) {
    const auto* figure = parts::Find<ItemSpriteManager>(s.gm.itemObjectArray[itemNo]);
    // The index in itemObjectArray is the item's number. The engine has already dropped the burnt
    // item from itemDict, so a figure whose number is still there belongs to another item. With
    // figures 3 and 7 on the cell and only 7 in itemDict, 3 is removed.
    if (!figure || !cell.Equals(figure->x, figure->y) || run::Map().itemDict.contains(itemNo)) {
      continue;
    }
    parts::Remove(s.gm.itemObjectArray[itemNo]);
    return s.gm.miniMapManager->deleteItem(itemNo);
  }
}

void RemoveTrap(Showing& s) {
  const int key = GameManager::CellKey(s.command.fromPosition);
  // The figure is removed first, because the entry erased next is what leads to it. The minimap
  // uses the same cell key.
  parts::Remove(s.gm.trapObjectArray[key]);
  s.gm.trapObjectArray.erase(key);
  s.gm.miniMapManager->deleteTrap(key);
}

void ShowNewEnemy(Showing& s) {
  const CommandText data(s.command.dataJson);
  const RogueLib::EnemyClass* enemy = s.gm.SpawnEnemy(data.Int("enemyNo"));
  // If no enemy was spawned, only the effect is left out; the message below is still written
  // unless the command is the quiet one.
  if (enemy && !data.Flag("noeffect")) {
    s.gm.m_effectCreator->CreateEffectOnMapRoot("71_EffectDemonsRock", enemy->position.x,
                                                enemy->position.y);
  }
  if (s.command.message() == Message::EnemyAppearedQuietly) return;
  s.gm.logBuffer.add(s.Text());
  // The text goes into the log first, so the last lines shown already include it.
  s.gm.SetMessageText(s.gm.logBuffer.getViewLog(3));
}

void LetFairyWarn(Showing& s) {
  scenery::Speak(s.gm, {StringManager::GetString(s.command.messageId)}, scenery::Speech::Remark);
}

// Warped has a row in kMessages too, with the same handler and the same 0.6 seconds. Changing one
// leaves the other as it is.
constexpr Row kNotices[] = {
    {Message::AtStairs, AskAtStairs},
    {Message::AtMagicGate, [](Showing& s) { AskAtExit(s, Message::MagicGateCaption); }},
    {Message::FellThroughPit, [](Showing& s) { s.gm.FallDown(); }, 0.6f},
    {Message::ItemAppeared, ShowNewItem},
    {Message::ItemFlewIn, ShowNewItem},
    {Message::ItemLeftBag, ShowNewItem},
    {Message::SentHome, SendHome},
    {Message::ItemObtained, CountFind},
    {Message::ItemBurned, BurnItem, 0.2f},
    {Message::Warped, WarpOut, 0.6f},
    {Message::StatusChanged, [](Showing& s) { s.RedrawStatus(); }},
    {Message::TrapRemoved, RemoveTrap},
    {Message::EnemyAppeared, ShowNewEnemy},
    {Message::EnemyAppearedQuietly, ShowNewEnemy},
    {Message::FairyWarning, LetFairyWarn},
    {Message::FairySecondWarning, LetFairyWarn},
};

}  // namespace

std::span<const Row> Notices() { return kNotices; }

}  // namespace Catalogue
