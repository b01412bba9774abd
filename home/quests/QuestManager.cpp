/*
 * Fetches the player's quests, keeps them in allItems and shows a filtered, sorted part of them in
 * pooled rows under ribbons. An answer goes through TakeList to ReloadItems, which fills items,
 * and on to Redraw. The records are shared with the rows and the detail frame, so a status changed
 * there is seen here. The flag QuestChanged in UserData tells that the list is out of date; it
 * triggers a new fetch and holds back the summary.
 */
#include "home/quests/QuestManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/scene/Util.h"
#include "home/controller/HomeManager.h"
#include "home/quests/QuestItemManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "services/widgets/lists/PoolBehavior.h"
#include "webapi/WebApiManager.h"

using Master::QuestStatus;

engine::Stream<engine::Unit> QuestManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "home";
  opt->HeaderTitle = StringManager::T("System:QUEST_TITLE");
  opt->HeaderDesc = StringManager::T("System:QUEST_INFO");
  isDebugMode = opt->urlParam->contains("debug");
  Fetch();
  return engine::Done();
}

engine::Stream<engine::Unit> QuestManager::OnFrameActivate() {
  if (UserData::Instance().QuestChanged) Fetch();
  // Rebuilt even without a fetch, since the detail frame may have changed the status of a shared
  // record and so moved it to the other view.
  ReloadItems();
  return engine::Done();
}

engine::Stream<engine::Unit> QuestManager::OnFrameDeactivate() {
  // Before the first answer allItems is empty, and the summary would be overwritten with zero.
  if (loaded) UpdateSummary();
  return engine::Done();
}

void QuestManager::Fetch() {
  // Start and activation may both ask, so a second call does nothing while a request is under way.
  if (std::exchange(isFetching_, true)) return;
  const auto take = [self = engine::Ref(this)](const Json& answer) {
    if (self) self->TakeList(answer);
  };
  WebApiManager::Demand("quests/list", Json(), take)
      .Subscribe({}, {}, [this] { isFetching_ = false; })
      .EndWith(this);
}

void QuestManager::TakeList(const Json& answer) {
  auto list = MarloxLib::Qs::JsonExtension::Get<Quests>(answer, "quests");
  // Null entries must go first, since the searches and counts below read members through each
  // pointer.
  std::erase(list, nullptr);
  UserData& user = UserData::Instance();
  user.UpdateStat(answer.at("stats"));
  // Cleared before ReplaceItems, because UpdateSummary returns early while the flag is set.
  user.QuestChanged = false;
  const bool isFirst = !std::exchange(loaded, true);
  // The first list is taken as it is. Compared with the empty allItems, every opened quest in it
  // would count as unseen and be marked as new again.
  if (isFirst) {
    allItems = std::move(list);
  } else {
    ReplaceItems(std::move(list));
  }
  ReloadItems();
  if (isFirst) scrollView->ResetToStart();
}

// What the player has not opened here keeps its mark, though the server has listed it before.
void QuestManager::ReplaceItems(Quests list) {
  for (const auto& quest : list) {
    const auto old = std::ranges::find(allItems, quest->Id, &Master::Quest::Id);
    const bool isUnseen = old == allItems.end() || (*old)->Status == QuestStatus::Found;
    // Only Opened is turned back: a quest still Found here stays Found, while one that has become
    // Achieved keeps the server's status.
    if (isUnseen && quest->Status == QuestStatus::Opened) quest->Status = QuestStatus::Found;
  }
  allItems = std::move(list);
  UpdateSummary();
}

void QuestManager::UpdateSummary() {
  if (UserData::Instance().QuestChanged) return;  // the server has counted since then
  auto& summary = UserData::Instance().QuestSummary;
  summary.Achieved =
      int32_t(std::ranges::count(allItems, QuestStatus::Achieved, &Master::Quest::Status));
  summary.Found = 0;
  if (HomeManager* home = HomeManager::Instance()) home->updateStaminaInfo(false);
}

void QuestManager::ReloadItems() {
  constexpr size_t kSamples = 10;
  items.clear();
  if (isDebugMode) {
    for (const auto& [id, row] : Master::QuestTemplate::Dict) {
      if (items.size() == kSamples) break;
      // A sample uses the table's id for both Id and QuestId, so it can be clicked and looked up
      // like a real quest.
      items.push_back(std::make_shared<Master::Quest>(Master::Quest{id, id, QuestStatus::Found}));
    }
  } else {
    std::ranges::copy_if(allItems, std::back_inserter(items), [this](const auto& quest) {
      // Quests without a table row must be dropped here, because sorting and drawing call Kind,
      // which throws for them.
      return QuestExists(*quest) && quest->Status != QuestStatus::Hidden &&
             (quest->Status == QuestStatus::Given) == showGiven;
    });
  }
  Redraw();
}

std::string QuestManager::GetQuestOrder(const Master::Quest& quest) {
  // Sorts by kind, then achieved quests first, then id: "daily:0:12" comes before "daily:1:5". The
  // ids compare as text, so 10 comes before 9.
  return quest.Kind() + (quest.Status == QuestStatus::Achieved ? ":0:" : ":1:") +
         std::to_string(quest.QuestId);
}

void QuestManager::Redraw() {
  viewModeLabel->SetText(StringManager::T(showGiven ? "System:QUEST_STAT_ACHIEVED"
                                                    : "System:QUEST_STAT_NOT_ACHIEVED"));
  rows_.Clear();
  std::stable_sort(items.begin(), items.end(), [](const auto& a, const auto& b) {
    return GetQuestOrder(*a) < GetQuestOrder(*b);
  });
  for (size_t i = 0; i < items.size(); ++i) {
    // Sorting has put equal kinds side by side, so a change of kind from one item to the next is
    // enough to give each kind one ribbon.
    if (i == 0 || items[i]->Kind() != items[i - 1]->Kind()) CreateRibbon(items[i]->KindName());
    rows_.Add(*itemPool, *scrollPanel).Get<QuestItemManager>()->SetQuest(items[i]);
  }
  // An empty list says nothing until the first answer has come.
  itemNotFound->SetActive(items.empty() && loaded);
}

void QuestManager::CreateRibbon(const std::string& name) {
  parts::Part<engine::Label>(rows_.Add(*ribbonPool, *scrollPanel), "RibbonTitle").SetText(name);
}

void QuestManager::OnItemClick() {
  SoundManager::PlaySE("button_on");
  const int id = Util::GetId(engine::Button::Pressed());
  const auto found = std::ranges::find(items, id, &Master::Quest::Id);
  // The pressed row's quest is searched among those shown; without a match the click opens
  // nothing.
  if (found == items.end()) return;
  const auto option = WindowManager::GetDefaultOption();
  option->Param = *found;
  // Opened here, the quest also stays so when the list is fetched again, as ReplaceItems restores
  // the mark only for those still Found.
  if ((*found)->Status == QuestStatus::Found) (*found)->Status = QuestStatus::Opened;
  UpdateSummary();
  WindowManager::PushFrame("QuestDetail", option);
}

void QuestManager::OnViewModeClick() {
  SoundManager::PlaySE("button_on");
  showGiven = !showGiven;
  ReloadItems();
  scrollView->ResetToStart();
}

void QuestManager::Register() {
  engine::Registry::Class<QuestManager, FrameWindowBase>("QuestManager")
      .Fields<&QuestManager::scrollView, &QuestManager::scrollPanel, &QuestManager::itemNotFound,
              &QuestManager::viewModeLabel, &QuestManager::itemPool, &QuestManager::ribbonPool>()
      .Operations<&QuestManager::OnItemClick, &QuestManager::OnViewModeClick>();
}
