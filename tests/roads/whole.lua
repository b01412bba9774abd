-- The whole game once, by touch alone, on an account that nobody has prepared.

local Touch = Player.Touch

-- What somebody in a hurry taps away.
local kInTheWay = {
  "Panel(Front)/Skip", "TipsDialog(Clone)/Ok", "Notice/Button(Close)", "Sprite(Plate)/Close",
  "Panel(InfoWeb)/Button(Close)", "Dialog(Stair)/Button(Yes)", "Button(CloseDetails)", "ArmamentInfo(Clone)/Close",
  "DialogLoginBonus(Clone)/Button (Next)", "Panel(Front)/Input",
}

local function TapFirstOf(names)
  for _, name in ipairs(names) do
    if Player.CanTouch(name) then
      Player.TapAt(Player.X(name), Player.Y(name))
      return true
    end
  end
end

-- Until it is so: takes the step and, unless that reports success, taps away what is in the way.
local function PressOn(isThere, step)
  for _ = 1, 500 do
    if isThere() then return end
    if not (step and step()) then TapFirstOf(kInTheWay) end
    Player.Wait(0.3)
  end
  error("the road ends here\n" .. Player.Describe())
end

local function Offers(name) return function() return Player.IsIdle() and Player.CanTouch(name) end end
local function Shows(scene) return function() return Player.Scene() == scene end end

local function BackHome()
  for _ = 1, 2 do -- the fairy may come a moment after the house
    PressOn(Offers("ButtonSprite(01_Home)"))
    Touch("ButtonSprite(01_Home)")
  end
  PressOn(Offers("Button(Dungeon)"))
end

-- The bit of each direction, and its step.
local kSteps = {{16, -1, 0}, {8, 1, 0}, {2, 0, -1}, {64, 0, 1}, {4, -1, -1}, {1, 1, -1}, {128, -1, 1}, {32, 1, 1}}

-- Taps the first cell of the shortest way to the stairs, which strikes whoever stands there.
local function StepToStairs()
  local game = Player.Scene() == "03_Game" and Player.Game()
  if not game or not game.IsRunMainLoopFlag or game.isDemo or game:IsCheckDemo() then return end
  local hero = Player.Hero().position
  local places, seen = {{x = hero.x, y = hero.y}}, {}
  for _, place in ipairs(places) do
    local cell = game:GetMapData(place.x, place.y)
    if place.first and cell.goalCommand ~= "" then
      Player.TapCell(place.first[2], place.first[3])
      return true
    end
    for _, step in ipairs(kSteps) do
      local x, y = place.x + step[2], place.y + step[3]
      if cell.walkMoveBit & step[1] ~= 0 and not seen[y * 100 + x] then
        seen[y * 100 + x] = true
        table.insert(places, {x = x, y = y, first = place.first or step})
      end
    end
  end
end

local function TakeTheFirstLesson()
  Touch("TutorialConfirmDialog/Button(Start)")
  PressOn(Offers("NextTutorialDialog/Button(Later)"), function()
    if Player.Sees("FilterTutorial") then Player.TapCell(0, -2) else return StepToStairs() end
  end)
  Touch("NextTutorialDialog/Button(Later)", "TutorialEndConfirmDialog/Button(Go)")
end

local function ClearTheFirstDungeon()
  Touch("Button(Dungeon)", "Area001")
  PressOn(Offers("Dungeon001"))
  Player.Set("Dev=true\nGame.Dungeon.seed=5") -- the same floors every time
  Touch("Dungeon001", "Button(Start)")
  PressOn(Shows("04_Result"), StepToStairs)
  Player.Set("Dev=false")
  PressOn(Shows("02_Home"), function()
    Player.TapAt(320, 170) -- hurries the result
    TapFirstOf {"Button (Next)"}
  end)
  Expect(Player.Account().exp > 0 and Player.Account().exp, UserData.Instance.Exp, "the experience")
end

local function CellOf(vorn) return ("monster%05d"):format(UserData.Instance:FindVornIndexById(vorn.Id)) end

-- Feeds the vorn that comes to the leader of the party.
local function DrawAndMerge()
  local user = UserData.Instance
  local owned = #user.Vorns
  Touch("ButtonSprite(05_Gacha)", "PremiumOne")
  Player.FinishDraw()
  Expect(#user.Vorns, owned + 1, "the number of vorns")
  local leader, drawn = user.EquipVorns[0], user.Vorns[0]
  for _, vorn in pairs(user.Vorns) do
    if vorn.Id > drawn.Id then drawn = vorn end
  end

  Touch("ButtonSprite(03_Monster)", "Button(Merge)")
  Touch(CellOf(leader), "Feeds/Button(Monster01)")
  Touch(CellOf(drawn))
  Player.Tap("Button(Start)")
  Player.Await("MergeAnimeBase")
  PressOn(function() return not Player.Sees("MergeAnimeBase") end, function() Player.TapAt(320, 300) end)
  Expect(Player.Vorn(drawn.Id), nil, "the material")
  Expect(Player.Vorn(leader.Id).exp > 0, true, "the growth of the leader")
end

local function FightADuel()
  Player.WillType("Mira") -- duellists need a name
  Touch("Button(Duel)", "CommonDialog/Ok2Button", "CommonDialog/OkButton")
  Expect(Player.Account().name, "Mira")
  Touch("Button(Duel)", "Battle", "Auto")
  Player.Tap("Start")
  Player.AwaitBattle()
  Player.Tap("Sprite(Result)")
  PressOn(Shows("02_Home"), function() TapFirstOf {"Ok", "Button (Home)"} end)
  Expect(Player.Requests("pvp/battle_result"), 1, "the reports of duels")
end

local function FightInTheTower()
  Touch("Button(Tower)", "Tower of Echoes", "Dungeon001", "Select", "SoloDuelReady(Clone)/Auto")
  Player.Tap("Start")
  PressOn(function() return Player.Scene() == "05_Pvp" and Player.CanTouch("Button(Start)") end)
  Touch("Button(Start)")
  Player.AwaitBattle()
  Player.Tap("Sprite(Result)")
  PressOn(function() return Player.CanTouch("Button(Start)") or Player.Sees("Window(Continue)") end)
  if not Player.Sees("Window(Continue)") then Expect(Player.Text("Label(TowerNowStage)"), "2/3", "the next floor") end
  Expect(Player.Account().items["1013"], 9, "the number of keys")
end

function Roads.ANewPlayerSeesEverythingOnce()
  Player.ToTitle()
  Touch("Touch", "Accept")
  for _, part in ipairs {TakeTheFirstLesson, ClearTheFirstDungeon, DrawAndMerge, FightADuel} do
    part()
    BackHome()
    Player.Look()
  end
  FightInTheTower()
  Player.Look()
end

-- The sheet of characters fills and starts anew, again and again, and the window changes its size. Whatever was hidden
-- meanwhile must still look right: texts that read right can show scraps of others.
function Roads.EverythingStaysReadableForLong() -- in Japanese
  local moved = Player.TimesCharactersMoved()
  local function Compare()
    Player.Settle()
    Player.ComparePicture()
  end
  Player.Resize(1280, 2272)
  Player.ToHome(60)
  local links = {"dungeon?area_id=1", "shop", "gacha", "vorn", "duel", "tower", "presentbox", "ArmamentTop", "Quest", "FriendTop"}
  for height = 1700, 2300, 300 do
    for _, link in ipairs(links) do
      HomeManager.Instance:OpenUrl("/" .. link)
      Compare()
      HomeManager.Instance:OpenUrl("/home")
    end
    Compare()
    Player.Resize(height, height)
  end

  Player.Depart(1, 5)
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
  for height = 1600, 2400, 200 do
    for _, window in ipairs {"Button(Log)", "Button(Item)", "Button(Menu)"} do
      Player.Touch(window)
      Compare()
      while not Player.CanTouch("Button(Log)") do
        Player.Back()
        Player.Settle()
      end
      Player.ComparePicture()
    end
    Player.Resize(height, height)
  end
  Expect(Player.TimesCharactersMoved() - moved > 1, true, "the sheet has started anew more than once")
end
