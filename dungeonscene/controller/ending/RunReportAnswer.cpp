/*
 * Takes the answer to a reported run, given as JSON, and carries it into the account and into the
 * data for the result screen. TakeResult reads it into a ResultAnswer, then hands that by turns to
 * the functions for gains, stack items and progress, and marks the dungeon as cleared. Both
 * UserData and ResultData are shared instances, and the steps build on each other: figures from
 * before the run have to be read from the account before it is overwritten, and the tracking at
 * the end reports what the earlier steps have left in both.
 */
#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/Progress.h"
#include "account/UserData.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/ending/RunReport.h"
#include "dungeonscene/result/ResultData.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/store/PlayerPrefs.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/meta/PresentAction.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/FiveRocksHelper.h"

namespace {

// What it lacks leaves the account as it is.
struct ResultAnswer {
  using Number = std::optional<int32_t>;

  Records<MonsterVorn> Vorns;
  Records<Armament> Arms;
  int32_t RewardEmerald = 0;
  // Optional, so that an amount missing from the answer differs from a zero. A missing one is
  // replaced by what the account holds, while a zero is taken as the new amount.
  Number Emerald, ExpBefore, ExpTotal, GoldBefore, Gold, ScaleBefore, Scale;
  std::shared_ptr<Master::PresentAction> DungeonClearPresentAction;
  // An id of 0 means that there is no reward item, and the number is then ignored.
  int32_t RewardStackItemId = 0, RewardStackItemNum = 0;
  OrderedMap<std::string, int32_t> DropStackItems;  // by id
  Records<UserData::StackItem> StackItems;          // the new totals
  Records<UserData::Mission> AchievedMissions;
  std::vector<ResultData::HomeLevel> HomeLevelHistory;
  Number DungeonNo, AreaNo;
  std::optional<bool> NewDungeon;
  JSON_MEMBERS(ResultAnswer, Vorns, Arms, RewardEmerald, Emerald, ExpBefore, ExpTotal, GoldBefore,
               Gold, ScaleBefore, Scale, DungeonClearPresentAction, RewardStackItemId,
               RewardStackItemNum, DropStackItems, StackItems, AchievedMissions, HomeLevelHistory,
               DungeonNo, AreaNo, NewDungeon)

  void OnDeserialized() {
    // TrackResult and the loops over items and missions dereference these records unchecked, so
    // null entries have to go before anything reads them.
    std::erase(Vorns, nullptr);
    std::erase(Arms, nullptr);
    std::erase(StackItems, nullptr);
    std::erase(AchievedMissions, nullptr);
  }
};

void TakeGains(const ResultAnswer& answer, UserData& user, ResultData& result) {
  // The inner assignment comes first: the result keeps just the records of this answer, and the
  // same list is then passed on for the account.
  ReplaceById(user.Vorns, result.Vorns = answer.Vorns);
  ReplaceById(user.Armaments, result.Armaments = answer.Arms);
  result.RewardEmerald = answer.RewardEmerald;
  // A total without a reward is ignored, and the account keeps its emeralds.
  if (answer.RewardEmerald > 0) user.Emerald = answer.Emerald.value_or(user.Emerald);
  result.DungeonClearPresentAction = answer.DungeonClearPresentAction;

  // The fallback has to be read before the next line overwrites user.Exp. With 500 in the account
  // and an answer of just ExpTotal 620, this gives 500 before, 620 after and a gain of 120. Gold
  // and scale follow the same order.
  result.ExpBefore = answer.ExpBefore.value_or(user.Exp);
  result.ExpAfter = user.Exp = answer.ExpTotal.value_or(user.Exp);
  result.Exp = result.ExpAfter - result.ExpBefore;
  result.GoldBefore = answer.GoldBefore.value_or(user.Gold);
  result.GoldAfter = user.Gold = answer.Gold.value_or(user.Gold);
  // Gold from items is shown apart from the rest, so it is taken out here. From 1000 to 1500 with
  // an ItemGold of 200 leaves 300.
  result.Gold = result.GoldAfter - result.GoldBefore - result.ItemGold;
  result.ScaleBefore = answer.ScaleBefore.value_or(user.Scale);
  result.ScaleAfter = user.Scale = answer.Scale.value_or(user.Scale);
  result.Scale = result.ScaleAfter - result.ScaleBefore;

  // The account is told of each mission, but the result has room for one: the last in the list, or
  // null if there is none.
  result.AchievedMissions = nullptr;
  for (const auto& mission : answer.AchievedMissions) {
    user.AchieveMission(result.AchievedMissions = mission);
  }
}

// What the account knows is no measure of what the run has brought: after a restart it may know the
// new counts already, and after midnight it lacks what the day has brought.
void TakeStackItems(const ResultAnswer& answer, UserData& user, ResultData& result) {
  const auto found = [&](int32_t id) {
    const auto dropped = answer.DropStackItems.find(std::to_string(id));
    return dropped != answer.DropStackItems.end() ? dropped->second : 0;
  };
  const int32_t rewardId = result.StackItemId = answer.RewardStackItemId;
  result.OtherItems.clear();
  for (const auto& item : answer.StackItems) {
    const int32_t count = found(item->StackItemId);
    // The reward item has fields of its own below, so it is kept out of the others, as are items
    // whose total came along without a drop.
    if (item->StackItemId != rewardId && count > 0) {
      // A copy, because Num means the count dropped here but the new total in the record that goes
      // to the account.
      result.OtherItems.emplace_back(std::make_shared<UserData::StackItem>(*item))->Num = count;
    }
    user.UpdateStackItem(item);
  }
  result.StackItemDropNum = found(rewardId);
  result.StackItemRewardNum = rewardId != 0 ? answer.RewardStackItemNum : 0;
  // Read from the account after the loop has updated it, so it is the new total.
  result.StackItemAfter = rewardId != 0 ? user.FindStackItemById(rewardId)->Num : 0;
  // Worked out backwards: 12 after the run, with 3 as reward and 4 dropped, makes 5 before. The
  // floor of 0 keeps a total smaller than the gains from showing as a negative count.
  result.StackItemBefore =
      std::max(0, result.StackItemAfter - result.StackItemRewardNum - result.StackItemDropNum);
}

void TakeHomeLevel(const ResultData::HomeLevel& level, UserData& user) {
  // Compared with the old image, so this has to stand before HouseImage is set below.
  if (level.ImageBase > user.HouseImage)
    MarloxLib::Qs::PlayerPrefs::SetBool("is_house_change", true);
  const bool hasChanged = std::exchange(user.HouseLevel, level.Level) != level.Level;
  user.HouseImage = level.ImageBase;
  user.CostMax = level.CostMax;
  user.StaminaMax = level.StaminaMax;
  user.NextExpTotal = level.NextExpTotal;
  user.CurExpTotal = level.ExpTotal;
  // A new level fills the stamina up to the new maximum, but does not cut down what already
  // exceeds it. With a maximum of 50, 32 becomes 50 and 60 stays.
  if (hasChanged && user.StaminaNow() <= user.StaminaMax) user.Stamina = user.StaminaMax;
}

void TakeProgress(const ResultAnswer& answer, UserData& user, ResultData& result) {
  // Needs the flag as it was before this answer, so it is read before NewDungeon changes below.
  // For dungeon 12 the names are "Clear12" and "Clear", or "Result12" and "Result", the more
  // specific first.
  const std::string placement = user.NewDungeon ? "Clear" : "Result";
  result.PlacementNames = {placement + std::to_string(result.DungeonId), placement};
  user.DungeonNo = answer.DungeonNo.value_or(user.DungeonNo);
  user.AreaNo = answer.AreaNo.value_or(user.AreaNo);
  user.NewDungeon = answer.NewDungeon.value_or(user.NewDungeon);
  result.HomeLevelHistory = answer.HomeLevelHistory;
  // The last entry is the level reached; the ones before it matter just to the result. An empty
  // history leaves the home as it is.
  if (!answer.HomeLevelHistory.empty()) TakeHomeLevel(answer.HomeLevelHistory.back(), user);
}

void TrackResult(const UserData& user, const ResultData& result) {
  const int id = result.DungeonId;
  // By now this is the flag after the answer. The numbers count from zero in the account and from
  // one in the event, so an AreaNo of 2 is sent as "3".
  if (user.NewDungeon) {
    FiveRocks::TrackEvent("dungeon", "new", std::to_string(user.AreaNo + 1),
                          std::to_string(user.DungeonNo + 1), 1);
  }
  FiveRocksHelper::Vorn(int32_t(user.Vorns.size()));
  FiveRocksHelper::Emerald(user.Emerald);
  FiveRocksHelper::Gold(user.Gold);
  FiveRocksHelper::Scale(user.Scale);
  // The dungeon holds its area weakly; if that is gone, the event carries 0 for it.
  const auto area = run::Dungeon(id).area.lock();
  for (const auto& vorn : result.Vorns) {
    FiveRocks::TrackEvent("vorn", "clear_dungeon", std::to_string(vorn->CardId),
                          std::to_string(area ? area->Id : 0), 1);
    RunReport::Track("vorn", "dropid_dungeon", id, vorn->CardId);
  }
  if (result.Gold > 0) RunReport::Track("gold", "clear_dungeon", id, result.Gold);
  if (result.ItemGold > 0) RunReport::Track("gold", "item_dungeon", id, result.ItemGold);
  if (result.RewardEmerald > 0)
    RunReport::Track("emerald", "clear_dungeon", id, result.RewardEmerald);
  RunReport::Track("dungeon", "experience", id, result.Exp);
  RunReport::Track("dungeon", "clear", id, 1);
}

}  // namespace

void RunReport::TakeResult(const Json& answer, int dungeonId, int itemGold) {
  const auto read = MarloxLib::Qs::JsonUtil::Deserialize<ResultAnswer>(answer);
  UserData& user = UserData::Instance();
  ResultData& result = ResultData::Instance();
  // These two come first because TakeGains subtracts ItemGold and TakeProgress builds names from
  // DungeonId.
  result.DungeonId = dungeonId;
  result.ItemGold = itemGold;
  TakeGains(read, user, result);
  TakeStackItems(read, user, result);
  TakeProgress(read, user, result);
  Progress::MarkDungeon(dungeonId, Progress::kCleared);
  TrackResult(user, result);
}
