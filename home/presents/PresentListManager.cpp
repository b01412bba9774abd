/*
 * Fills the present box with rows and carries out opening and deleting, singly or all at once. The
 * list itself lives in UserData. Each action sends Ids to the server and changes that list only
 * when the answer comes, then calls SetPresentButtons to build the rows anew. Rows carry places in
 * the list, which hold only until the list changes, so whatever waits for an answer keeps the Id
 * and looks the place up again. A click on a row travels from PresentButton up to OpenPresent.
 */
#include "home/presents/PresentListManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Grid.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/presents/DatePattern.h"
#include "home/presents/PresentDialogManager.h"
#include "home/presents/Rewards.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StringManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/LockedCall.h"

namespace {

using MarloxLib::Qs::JsonExtension;

constexpr std::string_view kUnreadOnlyKey = "home_presentbox_unreadonly";
constexpr int kBoxSize = 100;
constexpr size_t kLongestLine = 64;

Records<UserData::Present>& Presents() { return UserData::Instance().Presents; }

// -1 when there is none. The list may have been refreshed since a request was sent.
int PlaceOfPresent(int32_t id) {
  const auto found = std::ranges::find(Presents(), id, &UserData::Present::Id);
  return found == Presents().end() ? -1 : int(found - Presents().begin());
}

bool IsPresentPlace(int index) { return index >= 0 && index < std::ssize(Presents()); }

// Presents 3 and 7 give {"ids": [3, 7]}; an empty list gives an empty array.
Json BodyOfIds(const Records<UserData::Present>& presents) {
  Json ids = Json::array();
  for (const auto& present : presents) ids.push_back(present->Id);
  return {{"ids", ids}};
}

void TakePresent(int32_t id, const Rewards::Result& result, std::string_view logCode) {
  Configure::Log("Dev", "OpenPresent:" + StringManager::T(logCode, {Rewards::Describe(result)}));
  // An Id that is not in the list, such as -1, marks nothing, but the reward is still taken below.
  if (const int place = PlaceOfPresent(id); place >= 0) Presents()[place]->Read = true;
  Rewards::Take(result, "present");
  HomeManager::Instance()->updateStaminaInfo(false);
}

void TellResult(std::string_view titleCode, const std::string& text) {
  HomeManager::Instance()->OpenResultDialog(StringManager::T(titleCode), text, false);
}

}  // namespace

void PresentListManager::SetPresentButtons() {
  // The field is set before the switch. If the switch then reports the change,
  // OnChangeUnreadFilter finds the two equal and stops, instead of building the list again.
  unread_only = engine::Preferences::GetInt(kUnreadOnlyKey) > 0;
  parts::Part<engine::Toggle>(*unreadButton).SetValue(unread_only);
  // The field is emptied before the old rows are destroyed, so it never holds rows that are gone.
  for (const Object& row : std::exchange(presentButtons, {})) row->DestroyNow();

  const int count = int(Presents().size());
  // With 103 presents the warning says 3; with exactly 100 the label is empty.
  labelPresentOver->SetText(
      count > kBoxSize ? StringManager::T("System:PRESENT_OVER_BOX_WARNING", {count - kBoxSize})
                       : "");
  // Rows are made from the end of the list to its start, each keeping its true index even when
  // read presents are filtered out.
  for (int index = count - 1; index >= 0; --index) {
    if (!unread_only || !Presents()[index]->Read) makePresentButton(index);
  }
  // Only then the list has its length, and keeps its place.
  if (auto* grid = Owner().Get<engine::Grid>()) grid->Arrange();
  Owner().GetInParents<engine::ScrollView>()->RestrictWithinBounds(true);
  ShowBulkButtons();
}

void PresentListManager::ShowBulkButtons() {
  // The question is filled in even for a count of 0, but then its button is hidden.
  const auto show = [](const Object& button, engine::Label& question, std::string_view code,
                       size_t count) {
    question.SetText(StringManager::T(code, {int(count)}));
    button->SetActive(count > 0);
  };
  const UserData& user = UserData::Instance();
  // When the setting is off, the button for reading all is left as it stands, neither shown nor
  // hidden here.
  if (Configure::GetBool("Home.PresentAllRead")) {
    show(ButtonAllRead, *messageAllRead, "System:PRESENT_TAKE_MULTIPLE_CONFIRM",
         user.UnreadPresents().size());
  }
  show(ButtonAllDelete, *messageAllDelete, "System:PRESENT_DELETE_MULTIPLE_CONFIRM",
       user.ReadDonePresents().size());
}

void PresentListManager::makePresentButton(int index) {
  const UserData::Present& present = *Presents()[index];
  engine::SceneObject& row = parts::Place(*presentButtonBase, Owner());
  // Names count from one: index 0 becomes Present001.
  const engine::Value number = index + 1;
  row.name = CompositeFormat("Present{0:D3}", {&number, 1});
  // Without a line break, find gives npos and substr keeps the whole message.
  const std::string firstLine = present.Message.substr(0, present.Message.find('\n'));
  PresentButton& button = *row.Get<PresentButton>();
  button.SetOpenIcon(present.Read);
  // The cut is made at 64 code points, not bytes, so that no character of several bytes is split.
  button.SetMessage(Utf8(CodePoints(firstLine).substr(0, kLongestLine)));
  button.SetDate(FormatDate(present.CreatedAt, "yyyy/MM/dd HH:mm"));
  button.Index = index;
  presentButtons.emplace_back(&row);
}

void PresentListManager::OpenPresent(int index) {
  if (!IsPresentPlace(index)) return;
  // A present already read needs no request; its message opens at once.
  if (Presents()[index]->Read) return presentDialogManager->OpenDialog(index, this, true, false);
  const int32_t id = Presents()[index]->Id;
  LockedCall("presents/read", {{"id", id}}, this, [this, id](const Json& answer) {
    // An answer without a readable result takes no reward and leaves the present unread, yet the
    // message still opens.
    if (const auto result = Rewards::Read(JsonExtension::Find(answer, "action_result"))) {
      TakePresent(id, *result, "System:PRESENT_GOT_ITEM");
    }
    // If the present has left the list meanwhile, the place is -1 and the dialog does not open.
    presentDialogManager->OpenDialog(PlaceOfPresent(id), this, false, false);
    SetPresentButtons();
  });
}

void PresentListManager::OpenAllPresent() {
  LockedCall("presents/read_by_ids", BodyOfIds(UserData::Instance().UnreadPresents()), this,
             [this](const Json& answer) { TakeAll(answer); });
}

// Takes each readable result in turn and counts it, then rebuilds the rows once and tells the
// total.
void PresentListManager::TakeAll(const Json& answer) {
  const auto granted = JsonExtension::Get<std::vector<int32_t>>(answer, "ids");
  int count = 0;
  for (const Json& entry : answer.at("action_results")) {
    const auto result = Rewards::Read(&entry);
    if (!result) continue;
    // When there are more results than Ids, the surplus ones get -1: their rewards are taken, but
    // no present is marked as read.
    TakePresent(count < std::ssize(granted) ? granted[count] : -1, *result,
                "System:PRESENT_GOT_ALL_ITEM");
    ++count;
  }
  SetPresentButtons();
  TellResult("System:PRESENT_GOT_ITEM_TITLE",
             StringManager::T("System:PRESENT_GOT_ITEM_MULTI", {count}));
}

void PresentListManager::DeletePresent(int index) {
  if (!IsPresentPlace(index)) return;
  // The Id is read now, because by the time of the answer the index may point to another present.
  const int32_t id = Presents()[index]->Id;
  LockedCall("/presents/destroy", {{"id", id}}, this, [this, id](const Json&) {
    TellResult("System:PRESENT_DELETED_TITLE", StringManager::T("System:PRESENT_DELETED_CONFIRM"));
    std::erase_if(Presents(), [id](const auto& present) { return present->Id == id; });
    SetPresentButtons();
  });
}

void PresentListManager::DeleteAllPresent() {
  const auto answered = [this](const Json& answer) {
    const auto deleted = JsonExtension::Get<std::vector<int32_t>>(answer, "ids");
    // The Ids in the answer decide what is removed, not those that were sent; presents the server
    // did not name stay in the list.
    std::erase_if(Presents(), [&](const auto& present) {
      return std::ranges::count(deleted, present->Id) > 0;
    });
    SetPresentButtons();
    TellResult("System:PRESENT_DELETED_MULTIPLE_TITLE",
               StringManager::T("System:PRESENT_DELETED_MULTIPLE", {int(deleted.size())}));
  };
  LockedCall("presents/destroy_by_ids", BodyOfIds(UserData::Instance().ReadDonePresents()), this,
             answered);
}

void PresentListManager::OnChangeUnreadFilter() {
  const bool isOn = parts::Part<engine::Toggle>(*unreadButton).Value();
  if (isOn == unread_only) return;  // the list itself has set the switch
  // The choice is stored first, since SetPresentButtons reads the filter back from the
  // preferences.
  engine::Preferences::SetInt(kUnreadOnlyKey, isOn);
  SetPresentButtons();
}

void PresentButton::SetOpenIcon(bool opened) {
  spriteIcon->SetSpriteName(opened ? "icon_presentbox_empty" : "icon_presentbox");
  labelRecieve->SetText(
      StringManager::T(opened ? "System:PRESENT_BOX_SHOW" : "System:PRESENT_BOX_OPEN"));
}

void PresentButton::OnClickButton() {
  SoundManager::PlaySE("button_on");
  // The list is found through the row's parents, which works because makePresentButton places rows
  // under the list's own object.
  Owner().GetInParents<PresentListManager>()->OpenPresent(Index);
}

void PresentListManager::Register() {
  using List = PresentListManager;
  engine::Registry::Class<List, engine::Component>("PresentListManager")
      .Fields<&List::presentDialogManager, &List::ButtonAllRead, &List::ButtonAllDelete,
              &List::messageAllRead, &List::messageAllDelete, &List::presentButtonBase,
              &List::labelPresentOver, &List::unreadButton>()
      .Operations<&List::SetPresentButtons, &List::OpenPresent, &List::OpenAllPresent,
                  &List::DeletePresent, &List::DeleteAllPresent, &List::OnChangeUnreadFilter>();
  engine::Registry::Class<PresentButton, engine::Component>("PresentButton")
      .Fields<&PresentButton::spriteIcon, &PresentButton::labelMessage, &PresentButton::labelDate,
              &PresentButton::labelRecieve>()
      .Operations<&PresentButton::OnClickButton>();
}
