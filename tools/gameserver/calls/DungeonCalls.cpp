// A run through a dungeon. The game plays it and reports; the server holds the report against what
// was paid for, what was rolled and what the dungeon can give.

#include <array>

#include "foundation/random/Guid.h"
#include "foundation/text/Text.h"
#include "tools/gameserver/calls/Calls.h"

namespace gameserver {
namespace {

void NeedOpenWay(const Account& me, const Master::DungeonData& dungeon) {
  const Master::AreaData& area = AreaOf(dungeon);
  Need(area.Id != 0 && !area.Kind.starts_with("SOLODUEL") && !area.Kind.starts_with("PVP"),
       kUnknown);
  Need(area.Kind != "DEBUG" || me.IsDeveloper(), kNotAllowed);
  if (area.Kind == "NORMAL") {
    Need(std::pair(area.AreaNo, dungeon.DungeonNo) <= std::pair(me.AreaNo, me.DungeonNo),
         kNotReached);
  }
  me.NeedEntry(area);
}

struct DropOdds {
  std::shared_ptr<Master::Enemy> enemy;
  int32_t level, chance;
};

std::vector<DropOdds> DropOddsOf(const World& world, const Master::StageData& stage) {
  std::vector<DropOdds> odds;
  if (const auto row = world.rules.drops.Find(stage.Id)) {
    for (const auto& [id, level, chance] : {std::tie(row->EnemyId0, row->Level0, row->Rate0),
                                            std::tie(row->EnemyId1, row->Level1, row->Rate1),
                                            std::tie(row->EnemyId2, row->Level2, row->Rate2),
                                            std::tie(row->EnemyId3, row->Level3, row->Rate3),
                                            std::tie(row->EnemyId4, row->Level4, row->Rate4)}) {
      const auto enemy = world.tables.enemies.Find(ToInt32(id).value_or(0));
      if (enemy) odds.push_back({enemy, std::max(1, level), chance});
    }
  }
  for (const auto& enemy : world.tables.EnemiesOf(stage)) {
    if (std::ranges::count(odds, enemy, &DropOdds::enemy) > 0) continue;
    odds.push_back({enemy, 1, world.numbers.DropChance});
  }
  std::erase_if(odds, [](const DropOdds& each) { return each.enemy->CardId == 0; });
  return odds;
}

// Only what is offered counts there; a run would count a vorn that a monster leaves, too.
bool HasAltars(const Master::DungeonData& dungeon) {
  return AreaOf(dungeon).Kind.find("HELL") != std::string::npos;
}

// The fairy leads home from it without a result, and so without vorns. Only the last lesson has
// one, and that is in the first dungeon of the area.
bool IsMereLesson(const Master::DungeonData& dungeon) {
  return AreaOf(dungeon).Kind == "TUTORIAL" && dungeon.DungeonNo > 0;
}

// Notes them in the run, and returns them as the game places them.
Json RollDrops(World& world, const Master::DungeonData& dungeon, DungeonRun& run) {
  constexpr std::array kBonuses = {&DroppedVorn::PlusHp, &DroppedVorn::PlusAttack,
                                   &DroppedVorn::PlusDefense};
  Json stages = Json::array();
  if (HasAltars(dungeon) || IsMereLesson(dungeon)) return stages;
  for (const auto& stage : world.tables.StagesOf(dungeon)) {
    Json drops = Json::array();
    for (const DropOdds& odds : DropOddsOf(world, *stage)) {
      if (!world.chance.Percent(odds.chance)) continue;
      DroppedVorn drop{odds.enemy->Id, odds.level};
      if (world.chance.Percent(world.numbers.DropBonusChance))
        drop.*world.chance.OneOf(kBonuses) = 1;
      drops.push_back(ToJson(drop));
      drop.EnemyId = odds.enemy->CardId;
      run.Drops.push_back(drop);
    }
    stages.push_back({{"stage_id", stage->Id}, {"drop_vorns", drops}});
  }
  return stages;
}

// None when the dungeon has no armament of that kind.
Account::Arm RollArmament(World& world, const Master::DungeonData& dungeon, ArmKind kind) {
  auto loot = world.rules.loot.Find(dungeon.Id);
  if (!loot || loot->ArmsList.empty()) loot = world.rules.loot.Find(0);
  Records<Armament> fitting;
  for (const int32_t id : loot ? loot->ArmsList : std::vector<int32_t>()) {
    if (const auto arm = MakeArmament(id); arm->ArmKind() == kind) fitting.push_back(arm);
  }
  if (fitting.empty()) return nullptr;
  const Account::Arm arm = world.chance.OneOf(fitting);
  for (int32_t* value : {&arm->FixedHp, &arm->FixedAttack, &arm->FixedDefense}) {
    const int32_t spread = world.numbers.ArmamentSpread;
    *value = (*value * (100 + world.chance.Between(-spread, spread)) + 50) / 100;
  }
  return arm;
}

// The end of a run that was cleared, step by step.
class Homecoming {
 public:
  Homecoming(Call& call, const Master::DungeonData& dungeon)
      : call_(call), me_(call.Me()), dungeon_(dungeon) {}

  Json Of(DungeonRun run) {
    const bool isTutorial = AreaOf(dungeon_).Kind == "TUTORIAL";
    answer_ = {{"result", "success"},
               {"exp_before", me_.Exp},
               {"gold_before", me_.Gold},
               {"scale_before", me_.Scale}};
    // A tutorial is free and always open: from its second time on it pays no more than a gift.
    const bool isPractice = isTutorial && Has(me_.ClearedDungeons, dungeon_.Id);
    const int64_t gold = Reported("gold", dungeon_.GetStageMaxGold()) +
                         Reported("item_gold", dungeon_.GetStageMaxGold());
    isTutorial ? me_.EarnGiftGold(gold) : me_.EarnGold(gold);
    if (!isPractice) Account::Earn(me_.Scale, Reported("scale", Numbers().MostScaleOfRun));
    RaiseHome(isPractice ? 0 : Reported("exp", MostExp()));
    BringVorns(run.Drops);
    BringItems(isPractice ? std::vector<int32_t>() : call_.Get("items", std::vector<int32_t>()));
    if (!isPractice) me_.CountReported(call_.Get("stats", Json::array()));
    answer_["achieved_missions"] =
        ToJson(me_.Achieve(dungeon_, call_.Get("missions", std::vector<int32_t>())));
    PayClear();
    OpenNextDungeon();
    answer_["stack_items"] = StackItems(me_);
    answer_.update(Currencies(me_));
    return std::move(answer_);
  }

 private:
  const gameserver::Numbers& Numbers() const { return call_.world.numbers; }

  // A run among altars brings home nothing of this: the game reports 0, and no other is believed.
  int64_t Reported(std::string_view key, int64_t most) const {
    if (HasAltars(dungeon_)) return 0;
    return std::max<int64_t>(0, std::min(call_.Get<int64_t>(key, 0), most));
  }

  // The clear itself adds to what monsters gave: more for a full stomach, and twice with incense.
  int64_t MostExp() const {
    const int64_t satiety = std::max(dungeon_.Satiety, dungeon_.MaxSatiety);
    return dungeon_.GetStageMaxExp() + 2 * int64_t(dungeon_.Exp) * (1000 + satiety) / 1000;
  }

  void RaiseHome(int64_t exp) {
    const int32_t before = me_.Home().Level;
    Account::Earn(me_.Exp, exp);
    const int32_t after = me_.Home().Level;
    if (after > before) me_.StaminaReserve().Fill();
    Json history = Json::array();
    for (const auto& home : Master::HomeLevel::List) {
      if (home->Level < before || home->Level > after) continue;
      history.push_back({{"level", home->Level},
                         {"cost_max", me_.CostMaxAt(*home)},
                         {"stamina_max", home->StaminaMax},
                         {"next_exp_total", NextExpOf(*home)},
                         {"exp_total", home->Exp},
                         {"image_base", home->ImageBase},
                         {"image_object", home->ImageObject}});
      if (home->Level == before) continue;
      me_.Send(Reward::Emeralds(Numbers().LevelEmeralds), "level", std::to_string(home->Level), "");
    }
    answer_["exp_total"] = me_.Exp;
    answer_["home_level_history"] = history;
  }

  void BringVorns(std::vector<DroppedVorn>& rolled) {
    Records<MonsterVorn> vorns;
    for (const DroppedVorn& drop : call_.Get("drop_vorns", std::vector<DroppedVorn>())) {
      const auto found = std::ranges::find(rolled, drop);
      if (found == rolled.end()) continue;
      rolled.erase(found);
      if (!Master::VornTemplate::Dict.Contains(drop.EnemyId)) continue;
      const auto vorn = MakeVorn(drop.EnemyId, drop.Level);
      vorn->PlusHp += drop.PlusHp;
      vorn->PlusAttack += drop.PlusAttack;
      vorn->PlusDefense += drop.PlusDefense;
      vorns.push_back(me_.Adopt(vorn));
    }
    answer_["vorns"] = ToJson(vorns);
  }

  void BringItems(const std::vector<int32_t>& ids) {
    Tally stacks;
    int32_t stackRows = 0;
    Records<Armament> arms;
    for (const int32_t id : ids) {
      const auto item = call_.world.tables.items.Find(id);
      if (!item) continue;
      if (item->FittingType == "ex_stack_item" && ++stackRows <= Numbers().MostItemsOfRun) {
        me_.EarnItem(item->StackItemId, item->StackItemNum);
        stacks[std::to_string(item->StackItemId)] += item->StackItemNum;
      }
      if (item->FittingType == "armament" && std::ssize(arms) < Numbers().MostArmamentsOfRun) {
        const ArmKind kind = item->Type == "ARMOR" ? ArmKind::Shield : ArmKind::Weapon;
        if (auto arm = RollArmament(call_.world, dungeon_, kind)) arms.push_back(me_.Adopt(arm));
      }
    }
    answer_["drop_stack_items"] = ToJson(stacks);
    answer_["arms"] = ToJson(arms);
  }

  void PayClear() {
    const Reward reward = me_.Clear(dungeon_);
    me_.Grant(reward);
    answer_["reward_emerald"] = reward.Emerald;
    if (reward.StackItems.empty()) return;
    answer_["reward_stack_item_id"] = reward.StackItems.front()->Id;
    answer_["reward_stack_item_num"] = reward.StackItems.front()->Num;
  }

  // Also for somebody who had finished the story before more of it came.
  void OpenNextDungeon() {
    const auto& story = call_.world.tables.story;
    const Master::AreaData& area = AreaOf(dungeon_);
    // The area may have had more dungeons when the player came to them.
    const int32_t newest = std::min(me_.DungeonNo, int32_t(area.dungeons.size()) - 1);
    const bool isNewest =
        area.Kind == "NORMAL" && area.AreaNo == me_.AreaNo && dungeon_.DungeonNo == newest;
    const bool isLastOfArea = size_t(me_.DungeonNo + 1) >= area.dungeons.size();
    const bool opens = isNewest && (!isLastOfArea || size_t(me_.AreaNo + 1) < story.size());
    if (opens) {
      me_.AreaNo += isLastOfArea;
      me_.DungeonNo = isLastOfArea ? 0 : me_.DungeonNo + 1;
    }
    answer_["area_no"] = me_.AreaNo;
    answer_["dungeon_no"] = me_.DungeonNo;
    answer_["new_dungeon"] = opens;
  }

  Call& call_;
  Account& me_;
  const Master::DungeonData& dungeon_;
  Json answer_;
};

}  // namespace

Json StartRun(Call& call) {
  Account& me = call.Me();
  const auto dungeon = RowNamed(call.world.tables.dungeons, call.Get<int32_t>("dungeon_id"));
  NeedOpenWay(me, *dungeon);
  Need(me.StaminaReserve().Now() >= dungeon->Stamina, kNoStamina);
  me.StaminaReserve().Add(-dungeon->Stamina);
  me.Run = DungeonRun{dungeon->Id, NewGuid(), dungeon->Stamina, {}};
  Json answer = {{"dungeon_start_uuid", me.Run->Uuid},
                 {"drop_vorns", RollDrops(call.world, *dungeon, *me.Run)}};
  answer.update(Clocks(me));
  return answer;
}

// After an "error" the game would wait for ever; a "result" leads it home.
Json FinishRun(Call& call) try {
  Account& me = call.Me();
  const auto dungeon = RowNamed(call.world.tables.dungeons, call.Get<int32_t>("dungeon_id"));
  const auto uuid = call.Get<std::string>("dungeon_start_uuid", "");
  if (me.LastResult && me.LastResult->Uuid == uuid) return me.LastResult->Answer;
  const bool isOpen = me.Run && me.Run->DungeonId == dungeon->Id && me.Run->Uuid == uuid;
  Need(isOpen || AreaOf(*dungeon).Kind == "TUTORIAL", kNoRun);
  Json answer = Homecoming(call, *dungeon).Of(isOpen ? *std::exchange(me.Run, {}) : DungeonRun());
  if (isOpen) me.LastResult = RunResult{uuid, answer};
  return answer;
} catch (const Refusal& refusal) {
  throw Failure{AsciiLower(refusal.word), "System:REFUSED_" + std::string(refusal.word)};
}

Json ContinueRun(Call& call) {
  Account& me = call.Me();
  const auto dungeon = RowNamed(call.world.tables.dungeons, call.Get<int32_t>("dungeon_id"));
  const bool isOpen = me.Run && me.Run->DungeonId == dungeon->Id;
  Need(isOpen || AreaOf(*dungeon).Kind == "TUTORIAL", kNoRun);
  Need(!dungeon->NoContinue, kNoContinue);
  me.PayEmeralds(call.world.numbers.ContinuePrice);
  return Currencies(me);
}

Json SellResult(Call& call) {
  Account& me = call.Me();
  Ids soldVorns, soldArms;
  for (const int64_t id : call.Get("vorn_ids", Ids())) {
    if (const auto vorn = me.vorns.Find(id); !vorn || !me.IsFree(*vorn)) continue;
    me.EarnGold(me.TakeVorns({id}).front()->Gold());
    soldVorns.push_back(id);
  }
  for (const int64_t id : call.Get("arm_ids", Ids())) {
    if (const auto arm = me.arms.Find(id); !arm || !me.IsFree(*arm)) continue;
    me.EarnGold(me.TakeArm(id)->Gold());
    soldArms.push_back(id);
  }
  return {{"vorn_ids", soldVorns}, {"arm_ids", soldArms}, {"gold", me.Gold}};
}

Json UnlockArea(Call& call) {
  Account& me = call.Me();
  const auto area = RowNamed(call.world.tables.areas, call.Get<int32_t>("area_id"));
  Need(area->UnlockStackItemId != 0, kUnfit);
  DateTime& until = me.UnlockedUntil[std::to_string(area->Id)];
  Need(until <= call.world.now, kAlreadyDone);
  me.PayItem(area->UnlockStackItemId, area->UnlockStackItemNum);
  until = call.world.now + area->UnlockTime * DateTime::kTicksPerMinute;
  return {{"stack_item", ToJson(me.Item(area->UnlockStackItemId))}};
}

// The run stays open, for a continue; but it was played, and so its stamina is not paid back.
Json NoteFall(Call& call) {
  Account& me = call.Me();
  if (me.Run && me.Run->DungeonId == call.Get<int32_t>("dungeon_id", 0)) me.Run->PaidStamina = 0;
  return Json::object();
}

// The dungeon never opened. The game asks at each start until it has an answer, so there always is
// one; the run is over with it.
Json RefundRun(Call& call) {
  Account& me = call.Me();
  if (me.Run && me.Run->DungeonId == call.Get<int32_t>("dungeon_id", 0)) {
    Reserve stamina = me.StaminaReserve();
    stamina.Add(std::clamp(me.Home().StaminaMax - stamina.Now(), 0, me.Run->PaidStamina));
    me.Run.reset();
  }
  return Clocks(me);
}

Json UpdateTrophy(Call& call) {
  Account& me = call.Me();
  // A result whose answer was lost comes again, and this with it.
  if (!me.Run && me.LastResult) return ToJson(me.Trophy.Ruzudud);
  const auto dungeon = me.Run ? call.world.tables.dungeons.Find(me.Run->DungeonId) : nullptr;
  Need(dungeon && (HasAltars(*dungeon) || AreaOf(*dungeon).Id == 0), kNoRun);
  UserRecords::RuzududData& trophy = me.Trophy.Ruzudud;
  const auto souls = call.Get<int32_t>("soul");
  if (!std::exchange(me.Run->HasTrophy, true)) {
    ++trophy.NumClear;
    trophy.MaxSoul = std::max(trophy.MaxSoul, souls);
    Account::Earn(trophy.TotalSoul, souls);
  }
  return ToJson(trophy);
}

}  // namespace gameserver
