/*
 * Gathers up to ten vorns, shows their price and sells them after a confirmation. The choice is
 * kept as ids in fixed places, and Selection looks the records up anew whenever a total, the
 * dialog or the request needs them. StartMonsterSell checks the parties again and sends the ids;
 * TakeSale then brings the account, the box and the labels in line with the answer. While
 * isSellRequest is set, neither a second sale nor CloseConfirm goes through.
 */
#include "home/vorns/sale/MonsterSellModeManager.h"

#include <algorithm>
#include <utility>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/party/PartyMembers.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/FiveRocksHelper.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

// In the order of PartyMembers::Party.
constexpr std::string_view kSaleRefusals[] = {"", "System:VORN_SELL_ERROR_EQUIPED",
                                              "System:VORN_SELL_ERROR_EQUIPED_DUEL",
                                              "System:VORN_SELL_ERROR_EQUIPED_FRIEND"};

}  // namespace

// Leaves out vorns that are gone or have been locked since they were chosen. Their ids keep their
// places, so the count can be lower than the number of filled places.
view::Vorns MonsterSellModeManager::Selection() const {
  view::Vorns vorns = UserData::Instance().FindVornsById(targetSellMonsters);
  std::erase_if(vorns, [](const view::Vorn& vorn) { return !vorn || vorn->Protected; });
  return vorns;
}

void MonsterSellModeManager::OnStart() {
  // The list is emptied first, because AddSellMonster toggles and would take back a vorn that is
  // already there.
  ClearSellData();
  const view::Vorn vorn = UserData::Instance().FindVornById(auto_add_id);
  if (vorn && PartyMembers().CanSpare(*vorn)) AddSellMonster(vorn->Id);
}

// Places are not closed up, so the others keep their numbers. From 5, free, 8, a tap on 5 gives
// free, free, 8, and a tap on 9 then gives 9, free, 8. With all places filled, a new vorn is
// ignored without a sound.
void MonsterSellModeManager::AddSellMonster(int64_t id) {
  const auto held = std::ranges::find(targetSellMonsters, id);
  const auto free = std::ranges::find(targetSellMonsters, view::kNoVorn);
  if (held != targetSellMonsters.end()) {
    *held = view::kNoVorn;
  } else if (free != targetSellMonsters.end()) {
    *free = id;
  } else {
    return;
  }
  SoundManager::PlaySE("systemCursor");
  view::Box().RefreshMarks();
  ShowTotal();
}

void MonsterSellModeManager::Remove(int64_t id) {
  std::ranges::replace(targetSellMonsters, id, view::kNoVorn);
  ShowTotal();
}

void MonsterSellModeManager::ClearSellData() {
  std::ranges::fill(targetSellMonsters, view::kNoVorn);
  ShowTotal();
}

void MonsterSellModeManager::SetNowSellMark() const {
  int place = 0;
  // Free places are passed on too, so the number stays the index in the list.
  for (const int64_t id : targetSellMonsters) view::Box().SetSelectedMonsterMark(place++, id, true);
}

// Reckons from the records each time instead of adding and subtracting, so a lock or a removal
// cannot leave a stale sum. The 10 in the label is kMostAtOnce written out.
void MonsterSellModeManager::ShowTotal() {
  const view::Vorns vorns = Selection();
  selectNum = int32_t(vorns.size());
  totalGold = 0;
  for (const view::Vorn& vorn : vorns) totalGold += vorn->Gold();
  parts::SetText(labelGold, std::to_string(UserData::Instance().Gold) + "G");
  parts::SetText(labelTotal, std::to_string(totalGold) + "G");
  parts::SetText(labelSelect, std::to_string(selectNum) + "/10");
  parts::SetUsable(buttonSell, selectNum > 0);
}

void MonsterSellModeManager::OpenConfirm() {
  // Refreshes selectNum and totalGold, which the texts below use, so that they agree with the
  // icons.
  ShowTotal();
  const view::Vorns vorns = Selection();
  if (vorns.empty() || dialogConfirm->IsActive()) return;
  SoundManager::PlaySE("button_on");
  parts::SetText(labelDialogSelect, StringManager::T("System:VORN_SELL_CONFIRM", {selectNum}));
  parts::SetText(labelDialogTotal, StringManager::T("System:VORN_SELL_TOTAL_GOLD", {totalGold}));
  for (size_t i = 0; i < dialogIcons.size(); ++i) {
    // The icon's parent is hidden, so a spare cell vanishes whole: with 3 vorns, cells 0 to 2 are
    // shown.
    parts::Show(dialogIcons[i]->Owner().Parent(), i < vorns.size());
    if (i < vorns.size()) view::SetIcon(dialogIcons[i], vorns[i]);
  }
  dialogConfirm->SetActive(true);
  view::Home().SetBackButton(false);
  AndroidBackKeyManager::Push(Owner(), "CloseConfirm");
}

void MonsterSellModeManager::CloseConfirm() {
  if (isSellRequest) return;
  SoundManager::PlaySE("button_on");
  HideConfirm();
}

void MonsterSellModeManager::HideConfirm() {
  // A sale can come here twice, from the answer and from the end of the request. The second call
  // must not pop another back key entry.
  if (!dialogConfirm || !dialogConfirm->IsActive()) return;
  dialogConfirm->SetActive(false);
  // When the panel itself is being hidden, the back button is left as it is.
  if (Owner().IsShown()) view::Home().SetBackButton(true);
  AndroidBackKeyManager::Pop(Owner());
}

void MonsterSellModeManager::OnDisable() { HideConfirm(); }

void MonsterSellModeManager::StartMonsterSell() {
  if (isSellRequest) return;
  // Built anew for this tap, as the parties may have changed since the vorns were picked.
  const PartyMembers parties;
  Json ids = Json::array();
  for (const view::Vorn& vorn : Selection()) {
    // One vorn in a party stops the whole sale before anything is sent. Has is true here, so
    // PartyOf is not None and the empty first text is not used.
    if (parties.Has(vorn->Id)) {
      return view::Home().OpenResultDialog(
          StringManager::T("System:VORN_SELL_ERROR_TITLE"),
          StringManager::T(kSaleRefusals[size_t(parties.PartyOf(vorn->Id))]), false);
    }
    ids.push_back(vorn->Id);
  }
  // Everything chosen may have been locked or have gone while the dialog was open.
  if (ids.empty()) return HideConfirm();
  isSellRequest = true;
  const auto end = [this] {
    isSellRequest = false;
    HideConfirm();
  };
  // The Ref is tested because the component may be gone when the answer arrives.
  const auto take = [self = engine::Ref(this)](const Json& answer) {
    if (!self) return;
    self->HideConfirm();
    self->TakeSale(answer);
  };
  WebApiManager::Demand("vorns/sell", Json{{"ids", ids}}, take)
      .Subscribe({}, {}, end)
      .EndWith(this);
}

void MonsterSellModeManager::TakeSale(const Json& answer) {
  using MarloxLib::Qs::JsonExtension;
  UserData& user = UserData::Instance();
  const auto gold = JsonExtension::Get<int32_t>(answer, "gold");
  // The ids in the answer decide what leaves the box, not the present selection. An id without a
  // record comes back as null and is skipped.
  for (const view::Vorn& vorn :
       user.FindVornsById(JsonExtension::Get<std::vector<int64_t>>(answer, "ids"))) {
    if (!vorn) continue;
    FiveRocks::TrackEvent("vorn", "sell", std::to_string(vorn->CardId), "", 1);
    std::erase(user.Vorns, vorn);
  }
  // exchange stores the new gold and returns the old: 500 before and 800 now make 300 earned.
  const int32_t earned = gold - std::exchange(user.Gold, gold);
  FiveRocksHelper::Vorn(int32_t(user.Vorns.size()));
  FiveRocksHelper::Gold(gold);
  FiveRocks::TrackEvent("gold", "sell_vorn", "", "", earned);

  // Comes after the gold is stored and the records are removed, since it also redraws the labels
  // from them.
  ClearSellData();
  view::Box().UpdateMonsterList(true);
  view::Box().KeepVornsInSight();
  HomeManager& home = view::Home();
  home.updateStaminaInfo(true);
  home.OpenResultDialog(StringManager::T("System:VRON_SOLD_TITLE"),
                        StringManager::T("System:VRON_SOLD", {earned}), true);
  home.UpdateUserAllForce();
  // Plays the coin sound three times, slightly staggered.
  for (const float delay : {0.0f, 0.1f, 0.2f}) SoundManager::PlaySEdeley("getCoin", delay);
}

void MonsterSellModeManager::Register() {
  using C = MonsterSellModeManager;
  engine::Registry::Class<C, engine::Component>("MonsterSellModeManager")
      .Fields<&C::labelGold, &C::labelTotal, &C::labelSelect, &C::labelDialogSelect,
              &C::labelDialogTotal, &C::buttonSell, &C::dialogConfirm, &C::dialogIcons>()
      .Operations<&C::OpenConfirm, &C::CloseConfirm, &C::StartMonsterSell>();
}
