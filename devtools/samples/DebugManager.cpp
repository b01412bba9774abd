/*
 * Writes samples to the log for checking by eye: the menu's buttons, direction turns, paths on a
 * small fixed map and objects made by key. OnStart builds the menu, while the tests are operations
 * entered in Register. None of them compares its result with an expected one. The path tests share
 * one wall map and hand the finder a cost function, so the finder itself knows nothing of the map.
 */
#include "devtools/samples/DebugManager.h"

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/paths/PathFinder.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Log.h"
#include "foundation/registry/RegisterAttributeContainer.h"
#include "masterdata/formats/CompositeFormat.h"
#include "services/developer/DebugPanel.h"
#include "webapi/NetworkingDialog.h"

using engine::Log;
using RogueLib::DIRECTION;
using RogueLib::PathFinder;
using RogueLib::POINT;

namespace {

constexpr std::string_view kWalls[] = {
    "11111111111",  //
    "10000100001",  //
    "10010100101",  //
    "10110100001",  //
    "10000000001",  //
    "11111111111",
};

// A cell outside the map counts as wall. The cast turns -1 into a huge number, so one comparison
// covers both ends, and it must come before the lookup.
bool IsWall(POINT cell) {
  return size_t(cell.y) >= std::size(kWalls) || size_t(cell.x) >= kWalls[0].size() ||
         kWalls[cell.y][size_t(cell.x)] == '1';
}

int CostCuttingCorners(POINT, POINT to) { return IsWall(to) ? PathFinder::kBlocked : 1; }

// A diagonal step also needs both cells beside it open: (2,2) to (3,1) is blocked because (3,2) is
// wall, though CostCuttingCorners allows it. For a straight step those two cells are just `from`
// and `to`.
int CostAroundCorners(POINT from, POINT to) {
  const bool isBlocked = IsWall(to) || IsWall({to.x, from.y}) || IsWall({from.x, to.y});
  return isBlocked ? PathFinder::kBlocked : 1;
}

// No path and an empty path both write an empty line.
void LogPath(const std::optional<PathFinder::Cells>& path) {
  std::string text;
  for (const POINT& cell : path.value_or(PathFinder::Cells())) {
    text += (text.empty() ? "" : ", ") + cell.ToString();
  }
  Log::Write(text);
}

}  // namespace

void DebugManager::OnStart() {
  DebugPanel& menu = DebugPanel::Create("debug menu", engine::Scenes::Find("Camera"));
  for (int i = 0; i < 30; ++i) {
    const std::string label = "hoge" + std::to_string(i);
    // The label is captured by copy, since the handler runs long after this turn of the loop.
    menu.AddButton(label, [label] { Log::Write(label); });
  }
  menu.OnClose = [] { Log::Write("close!"); };
}

void DebugManager::PushClearData() { NetworkingDialog::Instance().Open(); }

void DebugManager::TestDirection() {
  using Directions = RogueLib::DIRECTIONExtension;
  for (int eighths = -8; eighths < 8; ++eighths) {
    Log::Write(Directions::ToName(Directions::Rotate(DIRECTION::NORTH, eighths)));
  }
  DIRECTION facing = DIRECTION::NORTH;
  for (const int turn : {1, -1}) {
    for (int step = 0; step < 8; ++step) {
      // `facing` carries over, so the second round starts where the first one ended.
      facing = Directions::Rotate(facing, turn);
      Log::Write(Composed("{0} {1}", step, std::string(Directions::ToName(facing))));
    }
  }
}

void DebugManager::TestPathFinder() {
  const PathFinder::Stepable cutting = CostCuttingCorners, around = CostAroundCorners;
  PathFinder finder;
  // Both goals lie right of the wall in column 5, whose only gap is in row 4.
  LogPath(finder.FindPath({2, 2}, {7, 2}, 8, cutting));
  LogPath(finder.FindPath({2, 2}, {9, 1}, 14, around));
  LogPath(PathFinder::FindOneWay({3, 4}, DIRECTION::WEST, around));
  LogPath(PathFinder::FindOneWay({4, 4}, DIRECTION::NORTH, around));
  Log::Write(std::to_string(finder.FindFill({2, 2}, false, around).size()));
}

void DebugManager::TestRegister() {
  using MarloxLib::Qs::Listed;
  const MarloxLib::Qs::RegisterAttributeContainer<Hoge> family = {Listed<HogeSample>("sample"),
                                                                  Listed<HogeSample2>("sample2")};
  for (const char* key : {"sample", "sample2"}) {
    const auto made = family.CreateEmptyObject(key);
    const Hoge& object = *made;
    // Hoge has a virtual destructor, so typeid on the reference names the class really made, not
    // Hoge.
    Log::Write(FullTypeName(typeid(object)));
  }
}

void DebugManager::Register() {
  engine::Registry::Class<DebugManager, engine::Component>("DebugManager")
      .Operations<&DebugManager::PushClearData, &DebugManager::TestDirection,
                  &DebugManager::TestPathFinder, &DebugManager::TestRegister>();
}
