-- Auto-play. The dungeon calls ActionAutoPlay whenever it waits for the player, at most twice a second, and this
-- gives it one order. It knows what the mini map shows, and leaves the player's items alone.

-- The bit of each direction, and its step. Straight ones come first, so that ways look natural.
local steps = {
  {16, -1, 0}, {8, 1, 0}, {2, 0, -1}, {64, 0, 1}, {4, -1, -1}, {1, 1, -1}, {128, -1, 1}, {32, 1, 1},
}

local function Key(x, y) return y * 42 + x end

local function IsExit(cell) return cell.goalCommand ~= "" and not cell.goalCommand:find("pitfall") end

-- Of this floor, by cell: the exits onto which the hero has stepped, and so was asked, the items that he has tried to
-- pick up, and the exits at which he has stayed (true: the dungeon itself may have kept him, for the foes in the room).
-- After a restart he may try and be asked once more.
local entered, tried, asked = {}, {}, {}

-- Whether auto-play has given an order since the player switched it on.
local hasActed = false

function ClearWalkData()
  entered, tried, asked = {}, {}, {}
end

-- A boss leaves it where he lived. It is worth more at home than all that may fill the bag.
local function IsPrize(game, cell)
  local isLair = RogueLib.MapManager.StageData.DriverParam:find("bossRoomGroupId", 1, true)
  return isLair and cell.itemNo ~= 0 and game:GetItemFittingType(cell.itemNo):find("armament") ~= nil
end

function RecordWalkData()
  local game, at = GameManager.Instance, RogueLib.RogueEngine.Instance.playerManager.playerClass.position
  local key, cell = Key(at.x, at.y), game:GetMapData(at.x, at.y)
  entered[key] = IsExit(cell)
  hasActed = hasActed and game.IsAutoPlayFlag
  -- What makes way for it is for the player to choose, and he may be asleep.
  if tried[key] ~= cell.itemNo and IsPrize(game, cell) and game:IsFullItem(cell.itemNo) then
    tried[key] = cell.itemNo
    game:DisableAuto()
  end
end

-- All that one decision looks at. Cells are read once each.
local function Survey()
  local game, engine = GameManager.Instance, RogueLib.RogueEngine.Instance
  local hero = engine.playerManager.playerClass
  local s = {game = game, engine = engine, hero = hero, x = hero.position.x, y = hero.position.y, enemies = {}}
  local cells = {}
  function s.Cell(x, y)
    local key = Key(x, y)
    cells[key] = cells[key] or game:GetMapData(x, y)
    return cells[key]
  end
  for _, enemy in pairs(game:GetLiveEnemys()) do s.enemies[Key(enemy.position.x, enemy.position.y)] = enemy end
  return s
end

local function IsIgnored(enemy) return enemy:IsContainsDriverParam("AUTO_IGNORE") end

local function IsFoe(s, x, y)
  local enemy = s.enemies[Key(x, y)]
  if not enemy or IsIgnored(enemy) then return false end
  -- The dungeon refuses the stairs for him while anything at all stands in their room.
  if next(asked) and s.game.IsGameAutoPlayConfigEnemy and enemy.inRoomNo == s.hero.inRoomNo then return true end
  return not enemy:IsContainsDriverParam("ROCK") and s.Cell(x, y).isViewmapBit ~= 0
      and not enemy.IsInvisible and (enemy.IsRevelation or not enemy:IsDriverParam("TRAPGOLD"))
end

-- Whoever steps on an altar is asked for a vorn, and auto-play has no answer.
local function IsAltar(cell) return cell.eventCommand:find("OpenAltar", 1, true) ~= nil end

-- Magic circles come last: they lead back and forth between the same rooms.
local function Risk(cell)
  if cell.eventCommand:find("directteleport", 1, true) then return 2 end
  return (cell.isViewTrapBit ~= 0 or cell.damageCommand ~= "") and 1 or 0
end

-- The last place of the shortest way over known ground to a cell that `isGoal` takes, without greater risks than
-- `dares`. Each place has its `before`.
local function Search(s, isGoal, dares)
  local queue, seen = {{x = s.x, y = s.y}}, {[Key(s.x, s.y)] = true}
  for _, place in ipairs(queue) do
    local exits = s.Cell(place.x, place.y).walkMoveBit
    for _, step in ipairs(steps) do
      local x, y = place.x + step[2], place.y + step[3]
      local key = Key(x, y)
      if exits & step[1] ~= 0 and not seen[key] and not IsAltar(s.Cell(x, y)) then
        seen[key] = true
        local cell, enemy = s.Cell(x, y), s.enemies[key]
        local reached = {x = x, y = y, before = place, direction = step[1]}
        if not (enemy and IsIgnored(enemy)) and Risk(cell) <= dares then
          if isGoal(x, y, cell) then return reached end
          if cell.isMinimapBit ~= 0 and cell.goalCommand == "" then table.insert(queue, reached) end
        end
      end
    end
  end
end

local function Find(s, isGoal) return Search(s, isGoal, 0) or Search(s, isGoal, 1) or Search(s, isGoal, 2) end

-- On through a corridor for as long as there is only one way, as the corridor button would.
local function ToNextFork(s, place)
  for _ = 1, 60 do
    local cell, ways = s.Cell(place.x, place.y), {}
    for i = 1, 4 do
      local x, y = place.x + steps[i][2], place.y + steps[i][3]
      if cell.walkMoveBit & steps[i][1] ~= 0 and (x ~= place.before.x or y ~= place.before.y) then
        table.insert(ways, {x = x, y = y, before = place, direction = steps[i][1]})
      end
    end
    if cell.roomNo ~= 0 or #ways ~= 1 then break end
    place = ways[1]
  end
  return place
end

-- Strikes whatever stands on the first cell of the way. Near enemies, every step is thought over.
local function Follow(s, place)
  if not place then return false end
  local path, first = {}, place
  while place.before do
    table.insert(path, 1, RogueLib.POINT(place.x, place.y))
    first, place = place, place.before
  end
  if s.enemies[Key(first.x, first.y)] then
    s.engine:PlayerAutoAttack(first.direction)
    return true
  end
  for key in pairs(s.enemies) do
    if IsFoe(s, key % 42, key // 42) then path = {path[1]} end
  end
  s.engine:PlayerAutoMove(path)
  return true
end

local function Fight(s)
  for _, step in ipairs(steps) do
    if s.Cell(s.x, s.y).directAttackBit & step[1] ~= 0 and IsFoe(s, s.x + step[2], s.y + step[3]) then
      local slot = s.game:GetAutoUseSkillVornNo()
      if slot < 0 then
        s.engine:PlayerAutoAttack(step[1])
      else
        s.engine:SetPlayerDirection(step[1])
        s.game.useSkillVornNo = slot
        s.game:UseMonsterSkill()
      end
      return true
    end
  end
end

local function Hunt(s)
  if not s.game.IsGameAutoPlayConfigEnemy then return false end
  for key in pairs(s.enemies) do
    if IsFoe(s, key % 42, key // 42) then return Follow(s, Search(s, function(x, y) return IsFoe(s, x, y) end, 0)) end
  end
end

local function Gather(s)
  local function IsWanted(x, y, cell)
    if cell.itemNo == 0 or cell.isViewmapBit == 0 or tried[Key(x, y)] == cell.itemNo then return false end
    if s.game:GetItemFittingType(cell.itemNo):find("vorn") then return true end
    return s.game.IsGameAutoPlayConfigItem and (IsPrize(s.game, cell) or not s.game:IsFullItem(cell.itemNo))
  end
  local here = s.Cell(s.x, s.y)
  if IsWanted(s.x, s.y, here) then
    tried[Key(s.x, s.y)] = here.itemNo
    s.engine:ItemPickUp()
    return true
  end
  for _, at in pairs(s.game:GetInRoomItems()) do
    if IsWanted(at.x, at.y, s.Cell(at.x, at.y)) then return Follow(s, Search(s, IsWanted, 0)) end
  end
end

local function IsKeptByFoes(s)
  if not (s.game.IsGameAutoPlayConfigStair and s.game.IsGameAutoPlayConfigEnemy) then return false end
  for _, enemy in pairs(s.enemies) do
    if enemy.inRoomNo == s.hero.inRoomNo and not IsIgnored(enemy) then return true end
  end
  return false
end

-- Whoever steps onto an exit is asked, and if he is still there, he wants to stay.
local function NoteStay(s)
  local key = Key(s.x, s.y)
  if asked[key] == nil and entered[key] then asked[key] = IsKeptByFoes(s) end
end

-- Nobody is asked twice, unless foes have gone since.
local function Leave(s)
  local isKept = IsKeptByFoes(s)
  local function IsWayOn(x, y, cell)
    local wasKept = asked[Key(x, y)]
    return IsExit(cell) and cell.isMinimapBit ~= 0 and (wasKept == nil or wasKept and not isKept)
  end
  local here = s.Cell(s.x, s.y)
  if not IsWayOn(s.x, s.y, here) then return Follow(s, Find(s, IsWayOn)) end
  -- Something that lies on an exit comes before it, but for whoever steps there anew.
  if here.itemNo ~= 0 then return Follow(s, Search(s, function(_, _, cell) return cell.goalCommand == "" end, 2)) end
  asked[Key(s.x, s.y)] = isKept
  s.engine.playerManager:setUnderFoot()
  return true
end

local function Explore(s)
  local place = Find(s, function(_, _, cell) return cell.isMinimapBit == 0 end)
  return Follow(s, place and ToNextFork(s, place))
end

-- There is no way on: perhaps a switch opens one, or somebody's fall.
local function Rummage(s)
  return Follow(s, Find(s, function(x, y, cell)
    return s.enemies[Key(x, y)] or cell.eventCommand ~= "" and cell.isWalkmapBit == 0
  end))
end

function ActionAutoPlay()
  local s = Survey()
  if s.game.IsAutoPlayFlag then
    s.game:StopAutoPlay()
    if not s.game.IsAutoPlayFlag then return end
  end
  NoteStay(s)
  for _, act in ipairs({Fight, Hunt, Gather, Leave, Explore, Rummage}) do
    if act(s) then
      hasActed = true
      return
    end
  end
  -- Whoever switches it on where nothing else is left wants to go on, even from where he has stayed.
  asked = {}
  entered[Key(s.x, s.y)] = nil
  local goesOn = not hasActed and Leave(s)
  hasActed = goesOn
  if not goesOn then s.game:DisableAuto() end
end
