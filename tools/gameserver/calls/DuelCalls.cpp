// Duels against rivals. The game fights them and says who won.

#include <algorithm>

#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/meta/PvpLeague.h"
#include "tools/gameserver/calls/Calls.h"
#include "tools/gameserver/world/Company.h"

namespace gameserver {
namespace {

// KeepDuel trims to this number after each duel it adds, so older histories drop out one by one.
constexpr size_t kDuelsKept = 20;
// NewDuel writes this into each duel. FinishDuel replaces it when the game reports a limit of its
// own.
constexpr int32_t kUsualTurnLimit = 30;

// A rival neither climbs nor falls, so the same grade, 0 points and the same party fill both the
// fields before the duel and those after it. The number of the side, 0 or 1, goes on to PartyOf.
Duel::Side SideOf(const World& world, const Rival& rival, int32_t grade, int32_t side) {
  const Records<MonsterVorn> party = PartyOf(rival, grade, side);
  return {rival.Id, world.Local(rival.Name, rival.NameEn), grade, 0, party, grade, 0, party};
}

// Gathers the start stage of each dungeon in the PVP areas and draws one. When the tables have no
// such dungeon, the draw is from the configured list instead.
int32_t ChooseArena(World& world) {
  std::vector<int32_t> stages;
  for (const auto& [id, area] : world.tables.areas) {
    if (area->Kind != "PVP") continue;
    for (const auto& dungeon : area->dungeons) stages.push_back(dungeon->StartStageId);
  }
  return world.chance.OneOf(stages.empty() ? world.numbers.DuelStagesList : stages);
}

// Both ids are read from the sides before the sides are moved into the duel; after the move they
// could no longer be relied on.
Duel NewDuel(World& world, Duel::Side first, Duel::Side second, int32_t stage) {
  Duel duel;
  duel.UserId = first.UserId;
  duel.TargetId = second.UserId;
  duel.CreatedAt = world.now;
  // The game replays no duel below this setting, so raising it refuses those that were fought
  // before.
  duel.Data.Version = std::max(duel.Data.Version, Configure::IntOr("pvp_version", 0));
  duel.Data.StageId = stage;
  duel.Data.MaxTurn = kUsualTurnLimit;
  // The seed travels as text. FinishDuel refuses a reported one that does not parse as a whole
  // number.
  duel.Data.Seed = std::to_string(world.chance.Between(1, INT32_MAX));
  duel.Data.Users = {std::move(first), std::move(second)};
  return duel;
}

// Each duel that they win brings newcomers one more rival, in the order of the content. Among
// several, nobody meets the same one twice in a row.
const Rival& ChooseRival(Call& call) {
  const auto& rivals = call.world.rules.rivals;
  if (call.Has("debug_dummy_id")) return *RowNamed(rivals, call.Get<int32_t>("debug_dummy_id"));
  const Account& me = call.Me();
  std::vector<int32_t> ids;
  for (const auto& [id, rival] : rivals) {
    // The list may grow to one more than the duels won. With no win, 0 <= 0 lets the first rival
    // in and 1 <= 0 stops the second; with three wins there are four to choose from.
    if (int32_t(ids.size()) <= CountOf(me.Stats, "duel_win")) ids.push_back(id);
  }
  // A sole candidate must stay even if it was the last rival, or nothing would be left to draw
  // from. Ids are unique here, so at most one goes.
  if (ids.size() > 1) std::erase(ids, me.LastRival);
  return *rivals.At(call.world.chance.OneOf(ids));
}

// Two rivals against each other, for nothing. The stage may be named by its dungeon. Chance
// chooses in place of an unknown stage or rival.
Duel ShowFight(Call& call) {
  World& world = call.world;
  const auto ids = call.Get<std::vector<int32_t>>("debug_dummy_ids");
  Need(ids.size() == 2, kMalformed);
  int32_t stage = call.Get<int32_t>("debug_stage_id", 0);
  // The number is tried as a dungeon first, so a dungeon wins over a stage with the same id.
  if (const auto dungeon = world.tables.dungeons.Find(stage)) stage = dungeon->StartStageId;
  if (!world.tables.stages.Contains(stage)) stage = ChooseArena(world);
  const auto side = [&](int32_t place) {
    const auto rival = world.rules.rivals.Find(ids[size_t(place)]);
    // Each side is looked up by itself, and ChooseRival does not note its choice, so the same
    // rival may stand on both sides. The duel is not put into OpenDuel either, so FinishDuel has
    // nothing to close.
    return SideOf(world, rival ? *rival : ChooseRival(call), call.Me().Grade, place);
  };
  return NewDuel(world, side(0), side(1), stage);
}

// True when the player has come to a grade for the first time.
bool Climb(Account& me, bool hasWon) {
  // Both limits come from the grade held before the duel. Say 95 points, 10 for a win and
  // promotion at 100: the 105 points raise the grade by one and start again at 0, so the surplus
  // is lost. At the top grade points go on adding up.
  const Master::PvpGrade& grade = *Master::PvpGrade::At(me.Grade);
  me.Point += hasWon ? me.world.numbers.WinPoints : -me.world.numbers.LossPoints;
  if (hasWon && me.Point >= grade.PromotePoint && me.Grade < TopGrade()) {
    ++me.Grade;
    me.Point = 0;
  } else if (!hasWon && me.Point <= (me.Grade == 0 ? 0 : grade.DepromotePoint)) {
    // In grade 0 the limit is 0, so a loss that would take the points below 0 leaves the player at
    // grade 0 with 0 points.
    me.Grade = std::max(0, me.Grade - 1);
    me.Point = 0;
  }
  // BestGrade does not sink with the grade, so falling and climbing back earns no second reward.
  if (me.Grade <= me.BestGrade) return false;
  me.BestGrade = me.Grade;
  const Master::PvpGrade& reached = *Master::PvpGrade::At(me.Grade);
  me.Send(Reward::Of(*reached.Reward), "grade", reached.Name, reached.NameEn);
  return true;
}

// Each standing that is sent opens a dialog, so only a new rank is.
void RankInLeague(Account& me, bool hasWon, Json& answer) {
  // The rank must be taken before the win is added, or there would be nothing to compare the new
  // standing with.
  const int32_t rankBefore = StandingOf(me).Rank;
  me.Season.Wins += hasWon;
  const PvpLeagueRanking standing = StandingOf(me);
  answer["rankings"] = answer["league_rewards"] = Json::array();
  if (standing.Rank != rankBefore) answer["rankings"].push_back(ToJson(standing));
  // The order matters: HasPrize is set only when the rank is not below first, so a lower rank does
  // not use up the prize. Once it is set, later wins in first place end here.
  if (standing.Rank > 1 || std::exchange(me.Season.HasPrize, true)) return;
  const Master::PvpLeague& league = *Master::PvpLeague::Dict.At(me.Season.Id);
  const auto prize =
      me.Send(Reward::Of(*me.world.numbers.LeaguePrize), "league", league.Name, league.NameEn);
  if (prize) answer["league_rewards"].push_back(ToJson(prize));
}

void KeepDuel(Account& me, Duel duel) {
  me.duels.Add(std::make_shared<Duel>(std::move(duel)));
  me.duels.KeepNewest(kDuelsKept);
}

Json NewestDuels(Account& me) {
  // Only the JSON copy is turned round; the stored duels keep their order.
  Json duels = me.duels.AsJson();
  std::reverse(duels.begin(), duels.end());
  return {{"histories", std::move(duels)}};
}

}  // namespace

Json StartDuel(Call& call) {
  Account& me = call.Me();
  // Checked before anything else, since ShowFight and ChooseRival act on these keys without asking
  // who calls.
  for (const char* key : {"debug_dummy_id", "debug_dummy_ids", "debug_stage_id"}) {
    Need(!call.Has(key) || me.IsDeveloper(), kNotAllowed);
  }
  if (call.Has("debug_dummy_ids")) return {{"history", ToJson(ShowFight(call))}};

  const Records<MonsterVorn> party =
      me.CopyOfParty(me.Parties.Slots.at(size_t(me.Parties.Current)));
  // All refusals come before the point is taken, so a start that is refused here costs nothing.
  Need(!me.Name.empty(), kNoName);
  Need(!party.empty(), kNoParty);
  Need(me.DuelPoints().Now() > 0, kNoDuelPoint);
  // Paid at the start. A later start replaces OpenDuel without giving back the point of a duel
  // that was never finished.
  me.DuelPoints().Add(-1);

  const Rival& rival = ChooseRival(call);
  // The rival may stand above the player, but not over the top grade. A draw of 2 at grade 5 gives
  // grade 7, or 6 when that is the top.
  const int32_t above = call.world.chance.Between(0, Master::PvpGrade::At(me.Grade)->MatchingUp);
  const int32_t stage = ChooseArena(call.world);
  // Noted only after the choice, for the next ChooseRival to leave out.
  me.LastRival = rival.Id;
  me.OpenDuel =
      NewDuel(call.world, {me.Id, me.Name, me.Grade, me.Point, party, me.Grade, me.Point, party},
              SideOf(call.world, rival, std::min(me.Grade + above, TopGrade()), 1), stage);
  // The id must be set before the answer is written, because FinishDuel accepts only a report that
  // names it.
  me.OpenDuel->Id = ++me.LastBattleId;
  Json answer = {{"history", ToJson(*me.OpenDuel)}};
  answer.update(Clocks(me));
  return answer;
}

Json FinishDuel(Call& call) {
  Account& me = call.Me();
  Need(me.OpenDuel && me.OpenDuel->Id == call.Get<int64_t>("history_id"), kNoRun);
  // Taking the duel out of the account closes it, so the same report sent again finds no open duel
  // and is not paid twice.
  Duel duel = *std::exchange(me.OpenDuel, {});
  const bool hasWon = call.Get<int32_t>("winner") == 0;
  // The player is side 0 and the rival side 1. A reported winner other than 0 counts as a loss and
  // is stored as 1.
  duel.Winner = !hasWon;
  // What the game leaves out keeps the value from NewDuel.
  duel.Data.Seed = call.Get("seed", duel.Data.Seed);
  duel.Data.MaxTurn = call.Get("max_turn", duel.Data.MaxTurn);
  Need(ToInt64(duel.Data.Seed).has_value() && duel.Data.MaxTurn >= 0, kMalformed);

  // This refers into the duel, so it must not be used once KeepDuel has been given the duel.
  Duel::Side& side = duel.Data.Users.front();
  side.VornsAfter =
      me.Train(side.Vorns, hasWon ? call.world.numbers.WinExp : call.world.numbers.LossExp);
  for (const auto& vorn : side.VornsAfter) {
    vorn->MvpCount += vorn->Id == call.Get<int64_t>("mvp_vorn_id", 0);
  }
  // Read before Climb changes the grade, so the medals are those of the grade in which the duel
  // was fought.
  const Master::PvpGrade& grade = *Master::PvpGrade::At(me.Grade);
  const Reward medals = Reward().AddItem(kDuelMedal, hasWon ? grade.CoinWin : grade.CoinLose);
  duel.Data.IsFirstPromote = Climb(me, hasWon);
  side.GradeAfter = me.Grade;
  side.PointAfter = me.Point;
  me.Count("duel_play");
  // A loss adds 0. ChooseRival reads this count to decide how many rivals are open.
  me.Count("duel_win", hasWon);
  me.CountReported(call.Get("stats", Json::array()));

  // The history is written after the grade, points and vorns are settled, and before the duel is
  // moved away.
  Json answer = {{"history", ToJson(duel)},
                 {"vorns", ToJson(side.VornsAfter)},
                 {"battle_reward", ToJson(me.Grant(medals))},
                 {"grade", me.Grade},
                 {"point", me.Point}};
  RankInLeague(me, hasWon, answer);
  answer.update(Clocks(me));
  KeepDuel(me, std::move(duel));
  return answer;
}

Json ListDuels(Call& call) { return NewestDuels(call.Me()); }

Json QueryDuels(Call& call) {
  if (!call.Has("q")) return NewestDuels(call.Me());
  const auto duel = call.Me().duels.Find(CountOf(call.Get<Tally>("q"), "id_eq"));
  // An id that is not kept gives an empty list, not a refusal.
  return {{"histories", duel ? Json::array({ToJson(duel)}) : Json::array()}};
}

Json ListRivals(Call& call) {
  Json rivals = Json::array();
  for (const auto& [id, rival] : call.world.rules.rivals) {
    rivals.push_back({{"id", id}, {"name", call.world.Local(rival->Name, rival->NameEn)}});
  }
  return {{"dummies", rivals}};
}

}  // namespace gameserver
