/*
 * Fetches duel records, lists them in pooled rows and opens the replay of the one pressed. Load
 * replaces items with the answer and rebuilds the rows from it; activation rebuilds them from what
 * is already there, without a request. A replay is looked up in the same items and handed to the
 * frame PvpReady as a parameter.
 */
#include "partybattle/menus/duel/PvpHistoryManager.h"

#include <algorithm>

#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/ScrollView.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/scene/Util.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/cells/View.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "partybattle/menus/duel/PvpHistoryItemManager.h"
#include "partybattle/menus/duel/PvpReadyManager.h"
#include "partybattle/scene/records/PvpHistory.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/lists/PoolBehavior.h"
#include "webapi/WebApiManager.h"

engine::Stream<engine::Unit> PvpHistoryManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  // Links from outside can bring any query.
  isDebugMode = opt->urlParam->contains("debug") && Configure::GetBool("Dev");
  opt->Background = "pvp";
  itemBase->Owner().SetActive(false);
  items.clear();
  // The usual start hands back the request itself. The debug start subscribes to it and returns at
  // once, so the id dialog can open meanwhile.
  if (!isDebugMode) return Load("pvp/histories", Json());
  Load("query/pvp_history", Json()).Subscribe();
  if (opt->urlParam->contains("query")) AskForId();
  return engine::Done();
}

engine::Stream<engine::Unit> PvpHistoryManager::Load(std::string_view call, const Json& body) {
  // The answer may come after the frame is gone; the reference then tests false and the answer is
  // dropped.
  return WebApiManager::Demand(call, body, [self = engine::Ref(this)](const Json& answer) {
    if (!self) return;
    self->items = MarloxLib::Qs::JsonExtension::Get<Records<PvpHistory>>(answer, "histories");
    // Null records must go before the rows are built, as OnReplayClick and the rows read through
    // each pointer.
    std::erase(self->items, nullptr);
    if (self->isDebugMode) PvpHistory::Cache.Add(self->items);
    self->RebuildRows();
    self->scrollView->ResetToStart();
  });
}

// A cancelled dialog or a text that is no number changes nothing. Otherwise a second Load replaces
// the list; if the first is still under way, the answer that comes last stays.
void PvpHistoryManager::AskForId() {
  const auto entered = [self = engine::Ref(this)](bool isOk, const std::string& text) {
    const std::optional<int64_t> id = ToInt64(text);
    if (self && isOk && id) self->Load("query/pvp_history", {{"q", {{"id_eq", *id}}}}).Subscribe();
  };
  TavrolinUtil::ShowInputDialog(StringManager::T("System:PVP_HISTORY_INPUT_ID_TITLE"),
                                StringManager::T("System:PVP_HISTORY_INPUT_ID"), entered);
}

engine::Stream<engine::Unit> PvpHistoryManager::OnFrameActivate() {
  HomeManager& home = view::Home();
  home.ShowTitle("System:PVP_HISTORY_TITLE", "System:PVP_HISTORY_INFO");
  home.ShowInformation(false);
  home.PlayBgm("bgm_pvp_home01");
  RebuildRows();
  return engine::Done();
}

void PvpHistoryManager::RebuildRows() {
  auto& pool = itemBase->Owner().GetOrAdd<PoolBehavior>();
  // Old rows are cleared before the pool is used again, so repeated calls do not pile up. The
  // texts follow later, when each row draws itself.
  rows_.Clear();
  for (const auto& record : items) {
    rows_.Add(pool, *scrollPanel).Get<PvpHistoryItemManager>()->SetItem(record);
  }
  itemNotFound->SetActive(items.empty());
  if (auto* grid = scrollPanel->Get<engine::Grid>()) grid->Arrange();
}

void PvpHistoryManager::OnReplayClick() {
  SoundManager::PlaySE("button_on");
  // An id that cannot be read is an empty optional, which equals no record's Id, so the press ends
  // without effect.
  const auto id = ToInt64(Util::GetStringId(engine::Button::Pressed()).value_or(""));
  const auto record = std::ranges::find_if(items, [&](const auto& item) { return item->Id == id; });
  if (record == items.end()) return;
  // A record older than the configured version is refused: with pvp_version 4, one of version 3
  // gives the error and one of version 4 goes on.
  if ((*record)->Data.Version < Configure::IntOr("pvp_version", 0)) {
    return MessageBox::TellError("System:CANNOT_REPLAY_PVP_HISTORY");
  }
  const auto option = WindowManager::GetDefaultOption();
  // The record travels in Param, not in the url, which only names the mode.
  option->Param = std::make_shared<PvpReadyManager::Option>(PvpReadyManager::Option{*record});
  WindowManager::PushFrame("PvpReady?mode=replay", option);
}

void PvpHistoryManager::Register() {
  using List = PvpHistoryManager;
  engine::Registry::Class<List, FrameWindowBase>("PvpHistoryManager")
      .Fields<&List::scrollView, &List::scrollPanel, &List::itemNotFound, &List::itemBase>()
      .Operations<&List::OnReplayClick, &List::OnItemClick>();
}
