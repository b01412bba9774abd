/*
 * Builds the text of a cell's debug label from the run's map. UpdateInfo reads the cell and the
 * settings anew and replaces the whole text, so it has to be called again after either changes.
 */
#include "dungeonscene/map/MapChipDebugPrefab.h"

#include "dungeon/Run.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"

namespace {

std::string_view GroundName(RogueLib::FLOOR::TYPE type) {
  using enum RogueLib::FLOOR::TYPE;
  constexpr std::pair<RogueLib::FLOOR::TYPE, std::string_view> kNames[] = {
      {NONE, "NONE"}, {FLOOR, "FLOOR"},       {WATER, "WATER"},
      {WALL, "WALL"}, {ROCKWALL, "ROCKWALL"}, {DOOR, "DOOR"}};
  for (const auto& [known, name] : kNames) {
    if (known == type) return name;
  }
  return "----";
}

}  // namespace

void MapChipDebugPrefab::UpdateInfo() {
  using std::to_string;
  const RogueLib::MAP::FLOOR cell = run::Map().GetMapArray(x, y);
  std::string text;
  // A line appears only if it applies to the cell and its setting is on. It comes as a view of a
  // string that may live no longer than the call, so it is copied into text here.
  const auto add = [&](const std::string& setting, bool applies, std::string_view line) {
    if (applies && Configure::GetBool("Game.DebugMap." + setting)) text.append(line) += '\n';
  };
  add("Position", true, to_string(x) + "," + to_string(y));
  // These are the numbers as the map stores them; MapChipManager draws each as the sprite one
  // below.
  add("ChipNo", true,
      to_string(cell.baseMapChipId) + " " + to_string(cell.backMapChipId) + " " +
          to_string(cell.backFrontMapChipId) + " " + to_string(cell.frontMapChipId));
  add("FloorType", true, GroundName(cell.floorBit));
  add("RoomNo", cell.roomNo != 0, "Room:" + to_string(cell.roomNo));
  add("IsDoor", cell.isDoorBit != 0, "Door");
  add("IsGoal", !cell.goalCommand.empty(), "Goal");
  add("IsEvent", !cell.eventCommand.empty(), "Event有");

  auto& label = Owner().GetOrAdd<engine::Label>();
  label.SetText(text);
  label.SetDepth(51);
}

void MapChipDebugPrefab::Register() {
  engine::Registry::Class<MapChipDebugPrefab, engine::Component>("MapChipDebugPrefab")
      .Fields<&MapChipDebugPrefab::x, &MapChipDebugPrefab::y>()
      .Operations<&MapChipDebugPrefab::UpdateInfo>();
}
