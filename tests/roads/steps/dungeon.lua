-- Into a dungeon, and around in it.

function Player.Game() return GameManager.Instance end
function Player.Hero() return RogueLib.RogueEngine.Instance.playerManager.playerClass end

-- Until the dungeon waits for an order. Whatever the fairy says meanwhile is skipped.
function Player.AwaitTurn(seconds)
  Player.Wait(0.1)
  Player.Until(function()
    local game = Player.Game()
    if not game then return false end
    if game.fairyDialog.IsRunning then game.fairyDialog:ForceClose() end
    return game.IsRunMainLoopFlag and not game.isDemo and not game:IsCheckDemo()
  end, seconds or 30)
end

-- Pays for the dungeon and enters it, from wherever the player is. With a seed, its floors are always the same.
function Player.Depart(id, seed)
  if seed then Player.Set("Dev=true\nGame.Dungeon.seed=" .. seed) end
  Player.Script(([[
    WebApiManager.RequestStrL("game/start", '{"dungeon_id":%d}'):Subscribe(function(answer)
      GameManagerParam.Instance:Depart(%d, answer)
    end)]]):format(id, id))
  local before = GameManagerParam.Instance.DungeonStartUuid
  Player.Until(function() return GameManagerParam.Instance.DungeonStartUuid ~= before end)
  SceneChanger.Instance:ChangeScene("03_Game", nil):Subscribe(function() end)
end

-- As a veteran, without home; until the fairy has greeted and the first order is due.
function Player.ToDungeon(id, seed, vornLevel)
  Player.Set("Story.Skip=true")
  Player.Veteran()
  MarloxLib.Qs.PlayerPrefs.SetBool("first_boot", true)
  Player.ToTitle()
  for _, vorn in pairs(vornLevel and UserData.Instance.EquipVorns or {}) do
    vorn.Level = vornLevel
    vorn:Recalc()
  end
  Player.Depart(id or 1, seed)
  Player.AwaitScene("03_Game")
  Player.Until(function() return Player.Game().fairyDialog.IsRunning end)
  Player.AwaitTurn()
  -- A seed needs "Dev", but the road is a player's.
  if Player.Sees("Button(Debug)") then ScriptMachine.SetActive(Player.Find("Button(Debug)"), false) end
end

-- Taps the cell that lies so far east and south of the hero.
function Player.TapCell(dx, dy) Player.TapAt(320 + 100 * dx, 468 + 100 * dy) end

function Player.FindCell(isIt)
  for y = 0, 67 do
    for x = 0, 41 do
      if isIt(Player.Game():GetMapData(x, y), x, y) then return x, y end
    end
  end
end

-- Puts the hero beside the floor's exit, and steps onto it.
function Player.ToStairs()
  local goalX, goalY = Player.FindCell(function(cell) return cell.goalCommand ~= "" end)
  local x, y = Player.FindCell(function(cell, x, y)
    return math.abs(x - goalX) + math.abs(y - goalY) == 1 and cell.isWalkBit ~= 0 and cell.enemyNo == 0
  end)
  local at = Player.Hero().position
  if at.x ~= x or at.y ~= y then Player.Hero():MoveToFromLua(x, y, 0) end
  Player.AwaitTurn()
  Player.TapCell(goalX - x, goalY - y)
  Player.Await("Dialog(Stair)")
end
