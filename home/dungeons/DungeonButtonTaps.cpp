// What a tap on the button does.

#include "account/Progress.h"
#include "account/UserData.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/dungeons/DialogChallengeManager.h"
#include "home/dungeons/DungeonButton.h"
#include "home/top/FooterButtonManager.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "scripting/tutorials/stories/StoryManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/FiveRocks.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/LockedCall.h"

namespace {

std::string ItemName(int32_t stackItemId) {
  return UserData::Instance().FindStackItemById(stackItemId)->Name();
}

}  // namespace

// The kind is looked for anywhere in the object's name, and the first match decides. A name with
// none of these words, such as "Dungeon003", falls through to ChooseDungeon. Taps are ignored
// before the button's time has begun, and after a practice has been started until the button is
// enabled again.
void DungeonButton::ClickButton() {
  if (endClick || IsWaiting()) return;
  HomeManager& home = *HomeManager::Instance();
  if (Is("Story")) {
    // Area 12 gives "SO:A000012".
    StoryManager::Instance()->MakeStory(Composed("SO:A{0:D6}", id), nullptr);
  } else if (Is("Tutorial")) {
    StartPractice();
  } else if (Is("Area")) {
    home.OpenDungeonSelect(id);
  } else if (Is("Exchange")) {
    home.OpenExchangeWebView(id);
  } else if (Is("Event")) {
    OpenEvent();
  } else if (Is("Debug")) {
    home.GotoDungeon(id, true);
    // The list need not stand in a dialog; if it does, the dialog is closed after the departure.
    if (auto* list = Owner().GetInParents<GeneralDialogManager>()) list->OnCheckAndClose();
  } else {
    ChooseDungeon();
  }
}

void DungeonButton::StartPractice() {
  // Set before anything else, so that a second tap cannot start the practice twice.
  endClick = true;
  HomeManager& home = *HomeManager::Instance();
  const std::string& name = Owner().name;
  AndroidBackKeyManager::Pop(home.Owner());
  // Practice buttons get no ID, so the number comes from the name: "Tutorial00-04" starts tutorial
  // 4. Digits that cannot be read count as 0.
  home.TutorialPrefabStart(ToInt32(name.substr(name.size() - 2)).value_or(0));
  FooterButtonManager::Instance()->SetFooterEnable();
}

void DungeonButton::OpenEvent() {
  if (!Progress::IsLocked(id)) return HomeManager::Instance()->OpenDungeonSelect(id);
  OfferUnlock(*StageDataManager::Instance()->areaDataDict.At(id));
  SoundManager::PlaySE("button_on");
}

void DungeonButton::OfferUnlock(const Master::AreaData& area) {
  const auto ticket = UserData::Instance().FindStackItemById(area.UnlockStackItemId);
  // Exactly the needed number is enough. With 2 tickets of 3, the player is offered the way to the
  // shop instead.
  if (ticket->Num < area.UnlockStackItemNum) {
    return MessageBox::Ask(
        {"System:DUNGEON_USE_TICKET_NOT_ENOUGH_TICKET", {ticket->Name(), area.UnlockStackItemNum}},
        [] { HomeManager::Instance()->GachaToShop(); });
  }
  // The answer comes later and calls a method of this button, so the button is passed along. The
  // ids are copied, and the lambda keeps no reference to the area.
  MessageBox::Ask({"System:DUNGEON_USE_TICKET_CONFIRM",
                   {ticket->Name(), area.UnlockStackItemNum, pqMasterDataPatch::pqNameOrBase(area),
                    area.UnlockTime}},
                  this, [this, areaId = area.Id, itemId = area.UnlockStackItemId] {
                    unlockEvent(areaId, itemId);
                  });
}

void DungeonButton::unlockEvent(int32_t area_id, int32_t stack_item_id) {
  // Counted before the server has answered, so this records attempts and not successes.
  FiveRocks::TrackEvent("dungeon", "unlock", std::to_string(area_id), "", -1);
  // The handler uses only copied ids and static functions, and the call is given HomeManager
  // instead of the button, which a rebuild of the list may destroy. Nothing is unlocked locally:
  // the handler asks for an update of the user, and a change of the user data makes the event list
  // build itself again.
  LockedCall("game/unlock_area", {{"area_id", area_id}}, HomeManager::Instance(), [=](const Json&) {
    const auto& area = StageDataManager::Instance()->areaDataDict.At(area_id);
    MessageBox::Tell(
        {"System:DUNGEON_TICKET_USED", {ItemName(stack_item_id), getAreaNameFrom(area)}});
    HomeManager::Instance()->UpdateUserAllForce();
    SoundManager::PlaySE("equipItem");
  });
}

void DungeonButton::ChooseDungeon() {
  // Copies the id, so the answer to the question below does not need the button.
  const auto go = [dungeonId = id] { HomeManager::Instance()->GotoDungeon(dungeonId, true); };
  const auto dungeon = StageDataManager::Instance()->dungeonDataDict.Find(id);
  const auto area = dungeon ? dungeon->area.lock() : nullptr;
  // A dungeon that is not found, or whose area is gone, is entered without a question, like one
  // that requires no item.
  if (!area || area->RequireStackItemId == 0) return go();
  MessageBox::Ask({"System:REQUIRE_STACK_ITEM", {ItemName(area->RequireStackItemId)}}, go);
}

// With the first challenge that is still open.
void DungeonButton::SetChallengeDialog() {
  // Of three challenges with the first two achieved, this opens index 2; with all achieved, index
  // 0. The list must have set dialogChallenge before.
  const auto count = int32_t(challengeButtons.size());
  int32_t open = 0;
  while (open < count && UserData::Instance().IsMissionAchieved(id, open)) ++open;
  parts::Part<DialogChallengeManager>(*dialogChallenge)
      .SetChallengeData(id, open < count ? open : 0);
  parts::Part<GeneralDialogManager>(*dialogChallenge).OnOpen();
}
