/*
 * Keeps the map view in step with the player: it scrolls or jumps the map, works out which cells
 * are in view and updates what depends on them. UpdateMapPlayer is the centre; it moves the map
 * root against the player's movement, stores the new cell in lastplayer_x and lastplayer_y, and
 * then refreshes the brave mark, the view and the enemies. Those two fields are the start from
 * which the next step is measured. SetLightMapMove fills viewFlag before the items and goals are
 * shown by it.
 */
#include <algorithm>

#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/RunAccess.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/presentation/Catalogue.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/BraveChainGuage.h"
#include "dungeonscene/input/UIController.h"
#include "dungeonscene/map/MapChipManager.h"
#include "dungeonscene/map/MapDarkManager.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "engine/motion/Tweens.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/scene/TweenPositionInt.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

using RogueLib::POINT;

MapChipManager& Chips() { return *engine::Ref(MapChipManager::Instance()); }

// The root is set to the negative of the cell's position, which brings that cell to the origin of
// the root's parent. A tween of zero seconds also takes over from a roll that was under way.
void JumpTo(GameManager& gm, POINT cell, bool isTeleport) {
  const int room = run::Engine().GetRoomNo(cell.x, cell.y);
  isTeleport ? Chips().MoveTeleport(cell.x, cell.y, room) : Chips().Move(cell.x, cell.y, room);
  engine::Tween::Begin<engine::PositionTween>(*gm._mapRoot, 0, gm.CellPosition(cell) * -1);
}

// A diagonal neighbour counts as one step here, although ScrollTo adds both axes and gets 2 for
// it.
bool IsOneStep(const GameManager& gm, POINT cell) {
  return std::abs(cell.x - gm.lastplayer_x) <= 1 && std::abs(cell.y - gm.lastplayer_y) <= 1;
}

// On a longer way than a step, the cells that are drawn must go along.
void ScrollTo(GameManager& gm, POINT cell, bool isBlowback) {
  // From (3, 3) to (4, 4) this is 2, so the duration is asked for as a longer way, yet IsOneStep
  // still holds and the chips are not told to go along.
  const int steps = std::abs(cell.x - gm.lastplayer_x) + std::abs(cell.y - gm.lastplayer_y);
  const float seconds = gm.CalcModeDemoDurationTime(steps > 1);
  Chips().TweenMove(cell.x, cell.y, run::Engine().GetRoomNo(cell.x, cell.y), seconds, &gm.Owner(),
                    isBlowback || !IsOneStep(gm, cell));
  engine::Tween::Begin<engine::PositionTween>(*gm._mapRoot, seconds, gm.CellPosition(cell) * -1);
  gm.isStairDialogFirst = true;
  gm.isDropedItem = false;
  gm.isMove = true;
  gm.moveDemoStartTime = engine::Clock::Time();
  gm.moveDemoDurationTime = seconds;
}

// The others' half of a turn takes three or four frames. Whoever walks on does not stand still for
// them: the map is still on its way when the next step begins.
void RollOn(GameManager& gm) {
  constexpr float kFrames = 4.5f, kLongestFrame = 0.045f;
  // At 60 frames a second this adds about 0.075 seconds. Frames longer than 0.045 count as 0.045,
  // so a stutter adds at most about 0.2.
  const float seconds = kFrames * std::min(engine::Clock::DeltaTime(), kLongestFrame);
  // The map root and the chip panel scroll in two separate tweens. Both must be lengthened by the
  // same amount, or the ground would slide against what stands on it.
  parts::Part<engine::PositionTween>(*gm._mapRoot).duration += seconds;
  parts::Part<TweenPositionInt>(*Chips().rootPanel).duration += seconds;
}

void Light(RogueLib::CellGrid<uint8_t>& grid, POINT centre, POINT reach) {
  RogueLib::ForEachCell(centre - reach, centre + reach, [&](POINT cell) { grid[cell] = true; });
}

void ShowBraveMark(GameManager& gm, bool isShown) {
  if (gm._playerManager) gm._playerManager->SetBrave(isShown);
  if (BraveChainGuage* gauge = BraveChainGuage::Instance()) gauge->SetBraveEnabled(isShown);
}

}  // namespace

// Rows grow downwards on the map but upwards on the screen, hence the minus: cell (2, 3) lies at 2
// widths and -3 heights.
engine::Vector3 GameManager::CellPosition(const POINT& cell) const {
  return {float(cell.x) * MC_WIDTH, -float(cell.y) * MC_HEIGHT, 0};
}

void GameManager::updateMapDirect() { updateMap(true, false); }

void GameManager::updateMap(bool direct, bool teleport) {
  UpdateMapPlayer(run::Player().position, direct, teleport, false);
}

// Without direct, a call for the cell last shown does nothing, and neither does one while a warp
// arrival is reserved. With direct the whole refresh runs even on the same cell. A position
// outside the map is refused in both cases.
void GameManager::UpdateMapPlayer(POINT pos, bool direct, bool isTeleport, bool isBlowback) {
  const bool stays =
      pos.Equals(lastplayer_x, lastplayer_y) || reserveEffect == Catalogue::kWarpArrival;
  if (!pos.InMapArray() || (stays && !direct)) return;
  closeMessageWindow(false);
  parts::Show(footonButton, false);
  if (run::Cell(pos).isDoorBit) PushDoneDoors(pos.x, pos.y);
  Port<ScriptHooks>::Get().Execute("RecordWalkData");
  miniMapManager->draw();
  UpdateMapActive(pos.x, pos.y);

  if (direct) {
    JumpTo(*this, pos, isTeleport);
  } else {
    // This has to be read before ScrollTo, which starts a new tween on the same root; afterwards
    // the question would be answered for the new roll and not for the one before.
    const bool walks = parts::Part<engine::PositionTween>(*_mapRoot).IsPlaying() ||
                       (_uiController && _uiController->WalksOn());
    ScrollTo(*this, pos, isBlowback);
    if (walks && !isBlowback && IsOneStep(*this, pos)) RollOn(*this);
    stoppedTime = 0;
  }
  // ScrollTo and IsOneStep measure from the old cell, so it may be replaced only now.
  // UpdateBraveCursor then looks around the new one.
  lastplayer_x = pos.x;
  lastplayer_y = pos.y;
  UpdateBraveCursor();
  SetLightMapMove();
  for (RogueLib::EnemyClass* enemy : run::ActingEnemies()) {
    UpdateEnemyPosition(*enemy, enemy->position);
  }
}

// Only scrolls. The last cell is left as it was, so a following UpdateMapPlayer for the same
// position is not taken for standing still.
void GameManager::updateDirectPlayer(POINT pos) {
  if (pos.InMapArray() && !pos.Equals(lastplayer_x, lastplayer_y)) ScrollTo(*this, pos, false);
}

void GameManager::EndMapMove() {
  Chips().EndMapMove();
  isMove = false;
}

void GameManager::UpdateMapActive(int centerX, int centerY) {
  int key = 0;
  for (const ObjectRef& object : mapObjectArray) {
    // The index in the array is the cell key, so it must advance for empty slots too, before they
    // are skipped.
    const POINT cell = CellOfKey(key++);
    if (!object) continue;
    // With a width of 9 the columns from centerX - 4 to centerX + 4 are active; with 10 they run
    // from -5 to +4. The 64-bit type keeps the difference from overflowing.
    const int64_t column = int64_t{cell.x} - centerX + drawMapWidth / 2;
    const int64_t row = int64_t{cell.y} - centerY + drawMapHeight / 2;
    object->SetActive(column >= 0 && column < drawMapWidth && row >= 0 && row < drawMapHeight);
  }
}

// The object is hidden and put in the pool rather than destroyed.
void GameManager::deleteMapObject(ObjectRef obj) {
  parts::Show(obj, false);
  mapPool.push_back(obj);
}

// The order matters: ShowItems and ShowGoals read the viewFlag that CreatePlayerViewArea has just
// filled.
void GameManager::SetLightMapMove() {
  if (scenery::IsWarping(*this)) return;
  ShowAllEnemys();
  CreatePlayerViewArea();
  ShowItems();
  ShowGoals();

  const RogueLib::MAP::FLOOR& cell = run::Underfoot();
  if (cell.IsAisle()) {
    // Forgetting the room in an aisle makes the next entry count as a change, even into the same
    // room, so the darkness is set for it again.
    inRoomNo = -1;
    return darkMapManager->SetAisle();
  }
  _playerManager->SetAutoMoveButton(false);
  if (std::exchange(inRoomNo, cell.roomNo) != cell.roomNo) darkMapManager->SetRoom(inRoomNo);
}

// Builds the view from nothing each time: the cells of the player's room that are not solid, then
// those close around him, solid or not. A zero position means he is not placed yet, and the old
// view stays.
void GameManager::CreatePlayerViewArea() {
  const POINT hero = run::Player().position;
  if (scenery::IsWarping(*this) || hero.IsZero() || !hero.InMapArray()) return;
  const RogueLib::MapManager& map = run::Map();
  viewFlag.Fill(false);
  if (const int room = map.IsInRoom(hero)) {
    for (const auto& [key, corner] : map.Room(room).maskPattern) {
      const POINT cell = RogueLib::MAP::ROOM::DATA::CellOf(key);
      viewFlag[cell] = !map.mapArray[cell].IsSolid();
    }
  }
  Light(viewFlag, hero, {1, 1});
  // Up to here both grids are equal. Only mask type 0 widens them, and then viewFlag reaches
  // further than viewFlag2: 5 and 6 cells against 3 and 4.
  viewFlag2 = viewFlag;
  if (run::Engine().GetMapMaskType() != 0) return;
  Light(viewFlag, hero, {5, 6});
  Light(viewFlag2, hero, {3, 4});
}

// The mark needs all eight neighbours to be flyable; a single blocked one gives 7 and hides it. It
// also stays off while the player's figure is fading in.
void GameManager::UpdateBraveCursor() {
  const auto isOpen = [](POINT cell) { return run::Map().FloorIsFlyable(cell); };
  const POINT centre(lastplayer_x, lastplayer_y);
  const bool standsFree = RogueLib::PathFinder::FindAround(centre, 1, false, isOpen).size() == 8;
  ShowBraveMark(*this, standsFree && _playerManager && !_playerManager->is_fadein);
}

void GameManager::HideBraveCursor() { ShowBraveMark(*this, false); }

void GameManager::SetMapMode(bool disp_map, bool lock_map) {
  // The sound and the closing of windows belong to the change from closed to open. Repeated calls
  // with the map already open only pass the state on.
  if (disp_map && !isDispMap) {
    SoundManager::PlaySE("button_on");
    parts::Show(dialogActiveSKill, false);
    closeMessageWindow(true);
  }
  isDispMap = disp_map;
  if (miniMapManager) miniMapManager->topHUD(isDispMap, lock_map);
}

int GameManager::getPlayerDirection(int px, int py, int ex, int ey) {
  // Each axis is cut down to its sign: from (2, 5) to (6, 3) the step is (1, -1). Equal cells have
  // no direction and give south.
  const POINT step((ex > px) - (ex < px), (ey > py) - (ey < py));
  return ToBit(step == POINT() ? RogueLib::DIRECTION::SOUTH : step.ToDir());
}
