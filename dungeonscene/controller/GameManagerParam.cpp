/*
 * Keeps what a run needs across scenes, and a table of named speeds that depends on the mode.
 * Depart copies the run's id and drops out of the server's answer, then stores the dungeon id.
 * SetSpeedMode fills SpeedValue from one column of kSpeeds and copies the result to
 * BkupSpeedValue; ChangeSpeed then overrides single entries, and ResetSpeed brings them back from
 * that copy. Register opens the class to scripts, which hand over the answer as text.
 */
#include "dungeonscene/controller/GameManagerParam.h"

#include <numbers>
#include <optional>

#include "dungeonscene/controller/DungeonInData.h"
#include "engine/object/Registry.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/store/PlayerPrefs.h"

namespace {

struct SpeedRow {
  const char* name;
  // Indexed by SPEED_MODE. An empty entry leaves the name out of SpeedValue in that mode, so Speed
  // returns the caller's fallback: "TimeScale.Game.PVP" gives 1 by default in NORMAL and 1.5 in
  // PVP.
  std::optional<float> byMode[3];
};

constexpr float kDiagonal = std::numbers::sqrt2_v<float>;

const SpeedRow kSpeeds[] = {
    {"TimeScale.Game", {1, 1, 1}},
    {"TimeScale.Game.MoveShort", {1, 1.2f, 1.2f}},
    {"TimeScale.Game.MoveLong", {1, 1.5f, 1.5f}},
    {"TimeScale.Game.MoveAuto", {1, 2, 2}},
    {"TimeWait.Game.playerMoveTime", {0.2f, 0.2f, 0.2f}},
    {"TimeWait.Game.playerMoveTimeEx", {kDiagonal, kDiagonal, kDiagonal}},
    {"TimeWait.Game.MoveShort.playerMoveTime", {0.2f, 0.2f, 0.2f}},
    {"TimeWait.Game.MoveShort.playerMoveTimeEx", {kDiagonal, kDiagonal, kDiagonal}},
    {"TimeWait.Game.MoveLong.playerMoveTime", {0.2f, 0.1f, 0.1f}},
    {"TimeWait.Game.MoveLong.playerMoveTimeEx", {kDiagonal, kDiagonal, kDiagonal}},
    {"TimeWait.Game.MoveAuto.playerMoveTime", {0.2f, 0.1f, 0.1f}},
    {"TimeWait.Game.MoveAuto.playerMoveTimeEx", {kDiagonal, 1, 1}},
    {"TimeScale.Game.PVP", {{}, {}, 1.5f}},
    {"TimeScale.Game.PVP1", {{}, {}, 1}},
    {"TimeScale.Game.PVP2", {{}, {}, 1.5f}},
    {"TimeScale.Game.PVP3", {{}, {}, 2}},
    {"TimeScale.Game.PVP99", {{}, {}, 100}},
    {"TimeScale.MapChipAnimation", {1, 1, 1}},
    {"TimeWait.Game.HitAnimeWaitRate", {1, 1, 0.75f}},
};

void DepartByText(GameManagerParam& param, int dungeonId, const std::string& startAnswer) {
  param.Depart(dungeonId, MarloxLib::Qs::JsonUtil::Deserialize(startAnswer));
}

}  // namespace

void GameManagerParam::Depart(int dungeonId, const Json& startAnswer) {
  using MarloxLib::Qs::JsonExtension;
  // A key the answer lacks replaces the old value with an empty one, so nothing of an earlier run
  // stays behind.
  StageDropVorns =
      JsonExtension::GetOrDefault(startAnswer, "drop_vorns", decltype(StageDropVorns)());
  DungeonStartUuid = JsonExtension::GetOrDefault(startAnswer, "dungeon_start_uuid", "");
  MarloxLib::Qs::PlayerPrefs::SetInt("dungeon_id", dungeonId);
  MarloxLib::Qs::PlayerPrefs::Flush();
  DungeonInData::WriteData(dungeonId);
}

void GameManagerParam::SetSpeedMode(SPEED_MODE mode) {
  const auto column = static_cast<size_t>(mode);
  // A value outside the columns, even a negative one, which the cast makes huge, leaves both
  // tables as they were.
  if (column >= std::size(kSpeeds[0].byMode)) return;
  SpeedValue.clear();
  for (const SpeedRow& row : kSpeeds) {
    if (row.byMode[column]) SpeedValue[row.name] = *row.byMode[column];
  }
  BkupSpeedValue = SpeedValue;
}

float GameManagerParam::Speed(std::string_view name, float missing) const {
  const auto found = SpeedValue.find(name);
  return found == SpeedValue.end() ? missing : found->second;
}

void GameManagerParam::ChangeSpeed(const std::string& name, float value) {
  SpeedValue[name] = value;
}

// A name the mode did not set has no copy to return to, and keeps its changed value until
// SetSpeedMode next clears the table.
void GameManagerParam::ResetSpeed(const std::string& name) {
  const auto found = BkupSpeedValue.find(name);
  if (found != BkupSpeedValue.end()) SpeedValue[name] = found->second;
}

void GameManagerParam::Register() {
  engine::Registry::Class<GameManagerParam>("GameManagerParam")
      .ForScripts()
      .Property<&GameManagerParam::Instance>("Instance")
      .Fields<&GameManagerParam::DungeonNo, &GameManagerParam::AreaNo,
              &GameManagerParam::DungeonStartUuid, &GameManagerParam::SpeedValue>()
      .Operation<&DepartByText>("Depart")
      .Operations<&GameManagerParam::SetSpeedMode, &GameManagerParam::ChangeSpeed,
                  &GameManagerParam::ResetSpeed>();
}
