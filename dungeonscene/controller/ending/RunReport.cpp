/*
 * Builds what the server is told about the end of a run, and keeps sending it until it is answered
 * or the player gives up. Loss and Clear read the live engine and player, so they have to be
 * called while these still hold the run. Insist knows nothing of the content: it resends the body
 * it was given and leaves the meaning of an answer to its callbacks. Track is separate and reports
 * to the statistics only.
 */
#include "dungeonscene/controller/ending/RunReport.h"

#include "dungeon/core/damage/Calculation.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "engine/stream/StreamWait.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/offers/FiveRocks.h"
#include "webapi/WebApiManager.h"

namespace {

// An id appears once for each item held, so duplicates stay in the list. Each exbag entry adds its
// itemId once.
std::vector<int> ItemsBroughtHome() {
  std::vector<int> ids;
  for (const auto& item : run::PlayerSide().FindItemAll()) ids.push_back(item->excelId);
  for (const RogueLib::PLAYER::EXBAG& stack : run::Player().exbag) ids.push_back(stack.itemId);
  return ids;
}

// The turns that are left add to what the dungeon gives.
int64_t ExperienceOf(const RogueLib::PlayerClass& player, const Master::DungeonData& dungeon) {
  // With satiety 500 the bonus is 1.5; an Exp of 201 at expRate 1 then gives 301.5, which is cut
  // to 301 and added to the experience already gained. The cast to float keeps the division from
  // dropping the fraction.
  const float bonus = float(player.satiety) / 1000 + 1;
  const float gain = player.expRate * (float(dungeon.Exp) * bonus);
  return int64_t{player.experience} + RogueLib::Calculation::Truncate(gain);
}

Json StatsOf(const RogueLib::PlayerClass& player) {
  // The sign is part of the name sent: counts carry "+", and the two highest values carry "=".
  // Zero counts are sent as well.
  const std::pair<const char*, int> stats[] = {
      {"+kill", player.countKilledEnemy},       {"+use_wand", player.countSwingStaff},
      {"+use_arrow", player.countShotArrow},    {"+use_scroll", player.countReadScrool},
      {"+use_potion", player.countDrinkPotion}, {"+use_skill", player.countUseSkill},
      {"+trap", player.countBootedTrap},        {"=max_combo", player.countMaxCombo},
      {"=max_hitpoint", player.maxHitPoint}};
  Json pairs = Json::array();
  for (const auto& [name, count] : stats) pairs.push_back(Json::array({name, count}));
  return pairs;
}

}  // namespace

Json RunReport::Loss(int dungeonId) {
  RogueLib::RogueEngine& engine = run::Engine();
  return {{"dungeon_id", dungeonId},
          {"stage_id", engine.Stage().stageId},
          {"floor", engine.GetFloorNo()},
          {"continue", engine.SystemData().continueCount},
          {"time", engine.SystemData().playTime}};
}

Json RunReport::Clear(GameManager& gm) {
  const RogueLib::PlayerClass& player = run::Player();
  const Master::DungeonData& dungeon = run::Dungeon(gm.currentDungeonId);
  const int itemGold = gm.calcItemGoldAndScale(true);
  // Draws from the run's dice even if the run does not pay, and draws anew at every call. The body
  // should therefore be built once and then reused for each attempt.
  const int scale = gm.calcItemGoldAndScale(false);
  // A Ruz Udud run sends zeros for gold, scales and experience, while missions, drops, items and
  // stats go out as usual.
  const bool pays = !gm.IsRuzUdud;
  return {{"gold", pays ? player.gold : 0},
          {"item_gold", pays ? itemGold : 0},
          {"scale", pays ? scale : 0},
          {"exp", pays ? ExperienceOf(player, dungeon) : 0},
          {"missions", AchievedMissions(dungeon.mission_jobject())},
          {"drop_vorns", MarloxLib::Qs::JsonUtil::ToJToken(player.getVorns)},
          {"dungeon_id", gm.dungeonNo},
          {"items", ItemsBroughtHome()},
          {"time", run::Engine().SystemData().playTime},
          {"dungeon_start_uuid", run::Engine().SystemData().playGuid},
          {"used_vorn_ids", player.usedVornIds},
          {"stats", StatsOf(player)}};
}

// The arguments are taken by value because the routine outlives the call that starts it. Any
// answer ends the loop, even one that reports a failure; judging it is up to onAnswer.
engine::Routine RunReport::Insist(std::string call, Json body,
                                  std::function<void(const Json&)> onAnswer,
                                  std::function<void()> onGivenUp) {
  for (;;) {
    // Passed as const, so the body is still whole for the next attempt.
    const engine::Stream<Json> request = WebApiManager::Request(call, std::as_const(body));
    const std::optional<Json> answer = co_await FirstOf(request);
    if (answer) co_return onAnswer(*answer);

    // Made anew for each failed attempt, so an old choice cannot decide the next one. It is shared
    // with the callback, which the dialog may hold for longer than this loop runs.
    const auto choice = std::make_shared<std::optional<int>>();
    while (!*choice) {
      // Another dialog may take its place before it is answered.
      if (!CommonDialog::IsShown()) {
        CommonDialog::Instance().Open2(
            StringManager::T("System:RUN_NOT_SENT_TITLE"), StringManager::T("System:RUN_NOT_SENT"),
            [choice](int button) { *choice = button; }, "もう一度送る", "ホームへ");
      }
      co_await engine::NextFrame();
    }
    // Button 0, the first label, sends again; any other value gives up.
    if (**choice != 0) co_return onGivenUp();
  }
}

void RunReport::Track(const char* category, const char* name, int dungeonId, int value) {
  const Master::DungeonData& dungeon = run::Dungeon(dungeonId);
  // The dungeon does not keep its area alive, so an area that is gone is reported as 0. The place
  // is counted from one: DungeonNo 0 is sent as "1".
  const auto area = dungeon.area.lock();
  FiveRocks::TrackEvent(category, name, std::to_string(area ? area->Id : 0),
                        std::to_string(dungeon.DungeonNo + 1), value);
}
