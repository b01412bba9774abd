// The tower: one battle after the other, with what the party has left carried along. An account has
// at most one open run.

#include <cmath>
#include <numeric>

#include "foundation/Configure.h"
#include "masterdata/tables/core/ColumnTexts.h"
#include "masterdata/tables/meta/SoloDuel.h"
#include "tools/gameserver/calls/Calls.h"
#include "tools/gameserver/world/Company.h"

namespace gameserver {
namespace {

constexpr int32_t kOwnBoxes = 8;

TowerRun& OpenTowerRun(const Call& call) {
  std::optional<TowerRun>& run = call.Me().Tower;
  Need(run && run->Id == call.Get<int64_t>("id"), kNoRun);
  return *run;
}

template <class Record>
void TakeList(const Call& call, std::string_view key, std::vector<Record>& records) {
  constexpr size_t kMostOfBattle = 16;
  records = call.Get(key, records);
  Need(records.size() <= kMostOfBattle, kMalformed);
}

void TakeProgress(const Call& call, TowerRun& run) {
  TakeList(call, "vorn_statuses", run.VornStatuses);
  run.AssistGauge = call.Get("assist_gauge", run.AssistGauge);
  run.OverkillScore = call.Get("overkill_score", run.OverkillScore);
  TowerRun::Counters& counters = run.StatsInfo;
  for (const auto& [key, count] : {std::pair("max_brave", &counters.MaxBrave),
                                   {"count_skill_finished", &counters.CountSkillFinished},
                                   {"count_use_assist_skill", &counters.CountUseAssistSkill},
                                   {"count_killed_boss", &counters.CountKilledBoss},
                                   {"count_used_items", &counters.CountUsedItems},
                                   {"count_used_continue", &counters.CountUsedContinue}}) {
    *count = call.Get(key, *count);
  }
}

// Such a stage has the whole party strike, then the boss. Nobody is expected to win it at once.
bool HasHugeBoss(const World& world, const TowerRun& run) {
  const auto stage = world.tables.stages.Find(run.StageId);
  return stage && stage->DriverParam.find("SEQUENTIAL_ENEMY_NO") != std::string::npos;
}

void HealBosses(Account& me) {
  std::erase_if(me.WoundedBosses,
                [&](const TowerRun& wounds) { return wounds.RecoveryDate <= me.world.now; });
}

// The time until a boss recovers runs from its first wound.
void NoteWounds(Account& me, TowerRun& run) {
  if (!HasHugeBoss(me.world, run)) return;
  std::erase_if(me.WoundedBosses,
                [&](const TowerRun& wounds) { return wounds.DungeonId == run.DungeonId; });
  const auto isWounded = [](const auto& boss) { return boss.Hp > 0 && boss.Hp < boss.MaxHp; };
  if (!std::ranges::any_of(run.BossStatuses, isWounded)) return;
  if (run.RecoveryDate <= me.world.now) {
    run.RecoveryDate = me.world.now + me.world.numbers.WoundHours * DateTime::kTicksPerHour;
  }
  TowerRun& wounds = me.WoundedBosses.emplace_back();
  wounds.Id = run.Id;
  wounds.DungeonId = run.DungeonId;
  wounds.RecoveryDate = run.RecoveryDate;
  wounds.BossStatuses = run.BossStatuses;
}

// Both get the points: a rival has no use for them, and a player alone would never see any.
void ThankHelper(Account& me, const FriendInfo& helper) {
  const Numbers& numbers = me.world.numbers;
  const int32_t points = helper.Status == FriendStatus::Linked ? numbers.FriendAssistPoints
                                                               : numbers.StrangerAssistPoints;
  ++me.Know(helper.Id).SoloDuelCount;
  for (Account* account : {&me, me.world.Find(helper.Id)}) {
    if (!account) continue;
    account->BeginDay();
    account->EarnItem(kFriendPoint, points);
    Account::Earn(account->FriendPointsOfDay, points);
  }
}

// Returns the experience that the stage gives. `next` is 0 behind the last one.
int64_t WinStage(Account& me, TowerRun& run, int32_t next) {
  const auto exits =
      Master::ParseNextStages(me.world.tables.stages.At(run.StageId)->NextStageParam);
  const int32_t weights = std::accumulate(exits.weights.begin(), exits.weights.end(), 0);
  const bool canEnd = exits.stages.empty() || weights < exits.total;
  Need(Has(exits.stages, next) || (next == 0 && canEnd), kNotReached);
  int64_t exp = 0;
  for (const auto& foe : Master::SoloDuel::List) exp += foe->StageId == run.StageId ? foe->Exp : 0;
  if (next == 0) {
    run.Progress = TowerRun::State::Won;
    me.Count("tower_clear");
  } else {
    run.Progress = TowerRun::State::Fighting;
    run.StageId = next;
    ++run.StageNum;
  }
  return exp;
}

// Which of the boxes are better ones: the player's own by the points, as the window shows them,
// then one for each vorn of the helper, by its luck.
std::vector<bool> BetterBoxes(World& world, const TowerRun& run, int32_t points) {
  std::vector<bool> boxes;
  for (int32_t i = 0; i < kOwnBoxes; ++i) {
    boxes.push_back(i < points / world.numbers.PointsPerBetterBox);
  }
  for (const auto& vorn : run.FriendVorns) {
    const float shown = Configure::GetFloat("TreasureBase", 30) +
                        float(vorn->Luck) * Configure::GetFloat("TreasureLuck", 0.5f);
    boxes.push_back(world.chance.Percent(int32_t(std::floor(shown))));
  }
  return boxes;
}

const Treasure& DrawTreasure(World& world, bool isBetter) {
  std::vector<int32_t> weights;
  for (const auto& row : world.rules.treasure)
    weights.push_back(row->Better == isBetter ? row->Weight : 0);
  return *world.rules.treasure[world.chance.ByWeight(weights)];
}

}  // namespace

Json ListWoundedBosses(Call& call) {
  HealBosses(call.Me());
  return {{"solo_duel", ToJson(call.Me().WoundedBosses)}};
}

// Friends first. The rivals are always there: without a helper no run can start.
Json ListHelpers(Call& call) {
  Account& me = call.Me();
  std::vector<FriendInfo> helpers;
  for (const Acquaintance& known : me.Acquaintances) {
    if (known.Status != FriendStatus::Linked || !IsThere(call.world, known.Id)) continue;
    if (FriendInfo card = CardOf(me, known.Id); !card.Vorns.empty()) helpers.push_back(card);
  }
  for (const auto& [id, rival] : call.world.rules.rivals) {
    if (me.Knows(id).Status != FriendStatus::Linked) helpers.push_back(CardOf(me, id));
  }
  return {{"friends", ToJson(helpers)}};
}

Json StartTower(Call& call) {
  Account& me = call.Me();
  const auto dungeon = RowNamed(call.world.tables.dungeons, call.Get<int32_t>("dungeon_id"));
  const Master::AreaData& area = AreaOf(*dungeon);
  Need(area.Kind.starts_with("SOLODUEL"), kUnknown);
  me.NeedEntry(area);
  Need(!me.Name.empty(), kNoName);
  me.PayItem(kTowerKey, dungeon->Stamina);

  TowerRun& run = me.Tower.emplace(TowerRun());
  run.Id = ++me.LastBattleId;
  run.DungeonId = dungeon->Id;
  run.StageId = dungeon->StartStageId;
  run.StageNum = 1;
  run.Vorns = me.CopyOfParty(me.Parties.Slots.at(size_t(me.TowerParty)));
  Need(!run.Vorns.empty(), kNoParty);
  for (const auto& vorn : run.Vorns) {
    run.VornStatuses.push_back(
        {vorn->Id, vorn->Hp, vorn->Hp, vorn->Exp, vorn->Attack, vorn->Defense});
  }
  run.Friend = CardOf(me, call.Get<int32_t>("friend_user_id"));
  run.FriendVorns = run.Friend->Vorns;
  for (const auto& vorn : run.FriendVorns) run.FriendVornStatuses.push_back({vorn->Id});
  ThankHelper(me, *run.Friend);
  me.Count("tower_play");

  HealBosses(me);
  const auto wounds = std::ranges::find(me.WoundedBosses, run.DungeonId, &TowerRun::DungeonId);
  if (wounds != me.WoundedBosses.end()) {
    run.BossStatuses = wounds->BossStatuses;
    run.RecoveryDate = wounds->RecoveryDate;
  }
  return {{"solo_duel", ToJson(run)}};
}

Json RestoreTower(Call& call) { return {{"solo_duel", ToJson(OpenTowerRun(call))}}; }

Json RestInTower(Call& call) {
  Account& me = call.Me();
  TowerRun& run = OpenTowerRun(call);
  TakeProgress(call, run);
  run.HasRested = true;
  const std::vector<TowerRun::UsedItem> paid = run.UsedItems;
  TakeList(call, "use_items", run.UsedItems);
  for (const TowerRun::UsedItem& use : run.UsedItems) {
    const auto item = RowNamed(Master::StackItemTemplate::Dict, use.StackItemId);
    Need(item->Type == "soloduel", kUnfit);
    // A run that is taken up again names those of its stage once more.
    if (std::ranges::count(paid, item->Id, &TowerRun::UsedItem::StackItemId) > 0) continue;
    // The game does not count down an item that had no effect, so it may name one more than there
    // is. The run must go on all the same.
    me.PayItem(item->Id, std::min(use.StackItemNum, me.ItemCount(item->Id)));
  }
  return Json::object();
}

Json FinishTowerStage(Call& call) {
  Account& me = call.Me();
  TowerRun& run = OpenTowerRun(call);
  const auto next = call.Get<int32_t>("stage_id");
  // What is won stays so.
  if (run.Progress == TowerRun::State::Won) return {{"vorns", Json::array()}};
  TakeProgress(call, run);
  run.UsedItems.clear();
  run.HasRested = false;
  TakeList(call, "friend_vorn_statuses", run.FriendVornStatuses);
  TakeList(call, "boss_statuses", run.BossStatuses);
  NoteWounds(me, run);
  run.Progress = TowerRun::State::Lost;
  const int64_t exp = next == run.StageId ? 0 : WinStage(me, run, next);
  return {{"vorns", ToJson(me.Train(run.Vorns, exp))}};
}

Json ContinueTower(Call& call) {
  TowerRun& run = OpenTowerRun(call);
  Need(!call.world.tables.dungeons.At(run.DungeonId)->NoContinue, kNoContinue);
  Need(run.Progress != TowerRun::State::Won, kAlreadyDone);
  call.Me().PayEmeralds(call.world.numbers.ContinuePrice);
  // The game tells the same before the next battle, which it may not live to see.
  run.Progress = TowerRun::State::Fighting;
  ++run.StatsInfo.CountUsedContinue;
  for (TowerRun::VornStatus& vorn : run.VornStatuses) vorn.Hp = vorn.MaxHp;
  return Currencies(call.Me());
}

// A run that is over already stays so, without a complaint at the title.
Json RetireFromTower(Call& call) {
  Account& me = call.Me();
  if (!me.Tower || me.Tower->Id != call.Get<int64_t>("id")) return Json::object();
  if (call.Has("boss_statuses")) {
    TakeList(call, "boss_statuses", me.Tower->BossStatuses);
    NoteWounds(me, *me.Tower);
  }
  me.Tower.reset();
  return Json::object();
}

Json FinishTower(Call& call) {
  Account& me = call.Me();
  const TowerRun run = OpenTowerRun(call);
  me.Tower.reset();
  const bool isWon = run.Progress == TowerRun::State::Won;
  const bool isWithdrawal = run.Progress == TowerRun::State::Lost && HasHugeBoss(call.world, run);
  Need(isWon || (isWithdrawal && !call.Get<bool>("cleared")), kNotReached);

  Json boxes = Json::array(), results = Json::array(), missions = Json::array();
  for (const bool isBetter : BetterBoxes(call.world, run, call.Get("treasure_point", 0))) {
    const Treasure& treasure = DrawTreasure(call.world, isBetter);
    const Account::Granted granted = me.Grant(Reward::Of(*treasure.Reward));
    results.push_back(ToJson(granted));
    boxes.push_back({{"is_change", isBetter},
                     {"box_sprite", treasure.Sprite},
                     {"action", ToJson(granted.Action)}});
  }
  if (isWon) {
    const Master::DungeonData& dungeon = *call.world.tables.dungeons.At(run.DungeonId);
    me.Send(me.Clear(dungeon), "clear", dungeon.Description, dungeon.DescriptionEn);
    me.CountReported(call.Get("stats", Json::array()));
    for (const auto& mission : me.Achieve(dungeon, call.Get("missions", std::vector<int32_t>()))) {
      missions.push_back(mission.MissionIdx);
    }
  }
  return {{"treasure_boxes", boxes},
          {"treasure_results", results},
          {"achieved_mission_idxs", missions}};
}

}  // namespace gameserver
