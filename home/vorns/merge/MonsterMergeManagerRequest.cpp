// Sending the merge, and taking its result into the account.

#include <algorithm>
#include <utility>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/merge/MonsterMergeManager.h"
#include "home/vorns/party/PartyMembers.h"
#include "masterdata/formats/StringManager.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/FiveRocksHelper.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "webapi/LockedCall.h"
#include "webapi/WebApiManager.h"

namespace {

using MarloxLib::Qs::JsonExtension;

// A base whose doll count is 1 may still take another; at 2 FindRefusal turns it down.
constexpr int32_t kMostDolls = 2;

// Gives null both when the key is absent and when its value is a JSON null, so callers have one
// case to check.
view::Vorn VornInAnswer(const Json& answer, std::string_view key) {
  const Json* record = JsonExtension::Find(answer, key);
  return record && !record->is_null()
             ? std::make_shared<MonsterVorn>(JsonExtension::Get<MonsterVorn>(answer, key))
             : nullptr;
}

// The grown vorn is a new object, while the parties still point to the old one under the same id.
// Without this they would go on showing the values from before the merge. Empty slots are null and
// are skipped.
void ReplaceInParties(UserData& user, const view::Vorn& grown) {
  const auto replace = [&grown](UserData::VornSet& set) {
    std::ranges::replace_if(
        set, [&](const view::Vorn& vorn) { return vorn && vorn->Id == grown->Id; }, grown);
  };
  std::ranges::for_each(user.EquipVornSets, replace);
  std::ranges::for_each(user.FriendPartyVorns, replace);
  replace(user.EquipVorns);
}

// Expects the account to be updated already, since it reports the gold and the number of vorns as
// they are after the merge. No entry of consumed may be null.
void ReportMerge(const MonsterVorn& base, const view::Vorns& consumed, int32_t paid) {
  const UserData& user = UserData::Instance();
  FiveRocksHelper::Gold(user.Gold);
  FiveRocksHelper::Vorn(int32_t(user.Vorns.size()));
  FiveRocks::TrackEvent("gold", "merge_vorn", "", "", paid);
  FiveRocks::TrackEvent("vorn", "merge_base", std::to_string(base.CardId), "",
                        int32_t(consumed.size()));
  for (const view::Vorn& vorn : consumed)
    FiveRocks::TrackEvent("vorn", "merge_feed", std::to_string(vorn->CardId), "", 1);
}

}  // namespace

// The checks run in order and the first that applies is the one told. An empty titleCode means
// that nothing stands against the merge. The later checks concern limit breaks alone.
MonsterMergeManager::Refusal MonsterMergeManager::FindRefusal(const MonsterVorn& base) const {
  const view::Vorns feeds = Feeds();
  const PartyMembers parties;
  if (!TutorialState::isTutorial &&
      std::ranges::any_of(targetFeedsMonsters, [&](int64_t id) { return parties.Has(id); })) {
    return {"System:MONSTER_BOX_MERGE_ERROR_TITLE", "System:MONSTER_ALREADY_EQUIP"};
  }
  if (size_t(std::ranges::count(feeds, nullptr)) == feeds.size())
    return {"System:NO_VORN_SELECTED", "System:NO_MATERIAL_VORN_SELECTED"};
  if (!view::Box().IsLimitBreakMerge) return {};

  constexpr std::string_view kCannot = "System:CANNOT_LIMITEBREAK_TITLE";
  // In a limit break slot 0 holds the partner or a doll in its place, and slot 1 must hold a limit
  // break item. Either may still be empty here, hence the null checks before their items are read.
  if (feeds[0] && feeds[0]->LimitBreakItem() == MonsterVorn::kDoll &&
      base.LimitBreakDollCount >= kMostDolls) {
    return {"System:MATERIAL_LIMIT_OVER_TITLE", "System:MATERIAL_LIMIT_OVER"};
  }
  if (!base.LimitBreakReady()) return {kCannot, "System:CANNOT_LIMITEBREAK_NO_ENOUGH_LEVEL"};
  if (!base.IsPartner(feeds[0].get())) return {kCannot, "System:CANNOT_LIMITEBREAK_NOT_CONDITION"};
  if (!feeds[1] || feeds[1]->LimitBreakItem() == 0)
    return {kCannot, "System:CANNOT_LIMITEBREAK_NO_MATERIAL"};
  return {};
}

// Sends the choice once it has been cleaned, previewed again and checked. The account stays as it
// is until the answer arrives in TakeResult.
void MonsterMergeManager::StartMonsterMerge() {
  const view::Vorn base = GetBaseMonsterVorn();
  if (!base) return;
  SoundManager::PlaySE("button_on");
  Json ids = Json::array();
  // The loop goes by reference because it also empties the slot of any vorn that is gone or has
  // been protected since it was picked. Such an id is left out of the request.
  for (int64_t& id : targetFeedsMonsters) {
    const view::Vorn feed = UserData::Instance().FindVornById(id);
    if (feed && !feed->Protected) {
      ids.push_back(id);
    } else {
      id = view::kNoVorn;
    }
  }
  // Comes after the loop so that the cost shown and the checks of FindRefusal go by the slots that
  // are left.
  updateGoldExp();
  if (const Refusal refusal = FindRefusal(*base); !refusal.titleCode.empty()) {
    return view::Home().OpenResultDialog(StringManager::T(refusal.titleCode),
                                         StringManager::T(refusal.bodyCode), false);
  }

  const MonsterManager& box = view::Box();
  const bool isTutorial = TutorialState::isTutorial;
  // The tutorial names its base by card id, any other merge by the id of the vorn.
  Json body{{"base_id", isTutorial ? base->CardId : base->Id},
            {"merge_ids", ids},
            {"merge_mode", box.IsLimitBreakMerge ? "limitbreak" : "normal"}};
  if (box.IsChangeJewel) body["pskill_idx"] = box.ChangeJewelNo;
  // A jewel change goes first: it keeps its own call even during the tutorial.
  const char* call = box.IsChangeJewel ? "/vorns/replace_jewel"
                     : isTutorial      ? "/query/dummy_merge"
                                       : "vorns/merge";
  view::Home().PushMonsterMergeStart();
  // The lock also holds the back key, which would change the kind of merge before its answer.
  LockedCall(call, body, this, [this, base, isTutorial](const Json& answer) {
    // The lambda holds base by value, so the vorn as it was before the merge outlives its removal
    // from the account and can still be shown.
    TakeResult(answer, base, isTutorial);
  });
}

// Takes over the answer in a fixed order: read it, swap the vorns in the account and the parties,
// start the play, then choose the grown vorn as the new base.
void MonsterMergeManager::TakeResult(const Json& answer, const view::Vorn& before,
                                     bool isTutorial) {
  UserData& user = UserData::Instance();
  MonsterManager& box = view::Box();
  const view::Vorn grown = VornInAnswer(answer, "vorn");
  // Thrown before anything in the account has been changed.
  if (!grown) throw engine::Error("the answer to a merge has no vorn");
  // What is used up goes by the ids in the answer, not by those that were sent.
  const auto ids = JsonExtension::Get<std::vector<int64_t>>(answer, "merge_ids");
  const int32_t gold = isTutorial ? user.Gold : JsonExtension::Get<int32_t>(answer, "gold_after");
  if (box.IsChangeJewel) WebApiManager::GetAll();  // for the item that it has cost
  // The tutorial's result takes the card of the player's own base. Recalc has to follow, so that
  // it works with that card.
  if (isTutorial) {
    grown->CardId = before->CardId;
    grown->Recalc();
  }

  // The materials have to be fetched before they are erased from the account below. Ids that
  // aren't found give null entries, which are dropped because ReportMerge reads each one.
  view::Vorns consumed = user.FindVornsById(ids);
  std::erase(consumed, nullptr);
  // The old base goes too; its grown form is put in its place by UpdateVorns. The second vorn
  // passed there is null when the answer brings none.
  std::erase_if(user.Vorns, [&](const view::Vorn& vorn) {
    return vorn->Id == before->Id || std::ranges::count(ids, vorn->Id) > 0;
  });
  user.UpdateVorns({grown, VornInAnswer(answer, "new_vorn")});
  ReplaceInParties(user, grown);
  // Stores the new gold and keeps the difference: from 1000 to 400 gives 600 paid. In the tutorial
  // both are the same, so it is 0.
  const int32_t paid = std::exchange(user.Gold, gold) - gold;

  view::Home().updateStaminaInfo(false);
  view::Home().makeMergePlay(
      before, grown, consumed, JsonExtension::GetOrDefault(answer, "success_rate", 1.0f),
      box.IsLimitBreakMerge, JsonExtension::GetOrDefault(answer, "is_skill_success", false));
  DecideBaseMonsterByUID(grown->Id);
  box.UpdateMonsterList(false);
  // A normal merge is reported and ends here. The tutorial isn't reported; it stores its value and
  // flushes it at once.
  if (!isTutorial) return ReportMerge(*grown, consumed, paid);
  MarloxLib::Qs::PlayerPrefs::SetInt("TutorialWebApiValue", 1);
  MarloxLib::Qs::PlayerPrefs::TryFlush();
}
