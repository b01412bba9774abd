-- A run by touch alone: the controls, the bag, the medals. Only the stage is set from behind the screen.

local Hero, Game = Player.Hero, Player.Game
local function Rogue() return RogueLib.RogueEngine.Instance end
local function Floor() return RogueLib.MapManager.Instance end
local function Place() return Hero().position.x .. "," .. Hero().position.y end
local function Beside(dx, dy) return Hero().position.x + dx, Hero().position.y + dy end
local function Cell(dx, dy) return RogueLib.POINTHelper.CreatePoint(Beside(dx, dy)) end
local function Carried() return Rogue().playerManager:GetItemNum() end

local function Touch(name, seconds)
  Player.Tap(name, seconds)
  Player.Wait(0.5)
end

local function Act(name)
  Player.Tap(name)
  Player.AwaitTurn()
end

local function Step(dx, dy)
  Player.TapCell(dx, dy)
  Player.AwaitTurn()
end

-- The middle of five by three free cells.
local function FindSpace()
  return Player.FindCell(function(_, x, y)
    for dx = -2, 2 do
      for dy = -1, 1 do
        local cell = Game():GetMapData(x + dx, y + dy)
        if cell.isWalkBit == 0 or cell.isDoorBit + cell.enemyNo + cell.itemNo + cell.trapExcelId > 0 or
            cell.goalCommand ~= "" then return false end
      end
    end
    return true
  end)
end

-- The hero has space around him, and every enemy is asleep. Not each floor has that space.
local function Begin(dungeon)
  local seed = 7
  Player.ToDungeon(dungeon or 1, seed)
  local x, y = FindSpace()
  while not x do
    seed = seed + 1
    Player.Set("Game.Dungeon.seed=" .. seed)
    Game():StairReset()
    Player.Until(function() return Game().fairyDialog.IsRunning end)
    Player.AwaitTurn()
    x, y = FindSpace()
  end
  for _, enemy in pairs(Game():GetLiveEnemys()) do enemy.deepSleepRateCount = 127 end
  local at = Hero().position
  if at.x ~= x or at.y ~= y then Hero():MoveToFromLua(x, y, 0) end
  Player.AwaitTurn()
end

local function BringEnemy(dx, dy, hitPoints)
  local enemy = Game():GetLiveEnemys()[0]
  enemy:MoveToFromLua(Cell(dx, dy).x, Cell(dx, dy).y, 0)
  enemy.maxHitPoint, enemy.hitPoint = hitPoints, hitPoints
  Hero().nextAttackMustHit = true
  Player.AwaitTurn()
  return enemy
end

local function Give(...)
  for _, code in ipairs({...}) do Rogue():ItemAdd(code) end
  Player.AwaitTurn()
end

local function OpenBag()
  Player.Tap("Button(Item)")
  Player.Await("Page(Items)")
  Player.Wait(0.3)
end

function Roads.TapsWalkTurnAndAttack()
  Begin()
  local x, y = Beside(0, 0)
  Step(1, -1)
  Expect(Place(), (x + 1) .. "," .. (y - 1))
  Step(-3, 1)
  Expect(Place(), (x - 2) .. "," .. y)

  Player.TapAt(320 + 200, 468 - 100, 0.9)
  Player.AwaitTurn()
  Expect(Place(), (x - 2) .. "," .. y, "after a hold off the eight lines, the place")
  Player.TapAt(320 + 100, 468, 0.6)
  Player.AwaitTurn()
  Expect(Hero().position.x > x - 2 and Hero().position.y == y, true, "a hold walks")

  local place, turns = Place(), Hero().satiety
  Step(0, 0)
  Player.Look("turning")
  Step(0, -1)
  Expect(Hero().direction, RogueLib.DIRECTION.NORTH)
  Expect(Place() .. " " .. Hero().satiety, place .. " " .. turns)

  local enemy = BringEnemy(0, 1, 9000)
  Step(0, 1)
  Expect(enemy.hitPoint < 9000 and Place() == place, true, "a tap attacks")
  Player.Look("attacked")
  Touch("Button(Log)")
  Expect(Player.Text("Lines1"):find(tostring(9000 - enemy.hitPoint)) ~= nil, true, "the blow is in the log")
  Player.Look("log")
end

function Roads.TheMapRollsOnThroughAWalk()
  Begin()
  Step(-2, 0)
  Player.Wait(0.2) -- the map comes to rest
  local map = Game()._mapRoot
  local x, goal = map.position.x, map.position.x - 300
  Player.TapCell(3, 0)
  Player.Until(function() return map.position.x < x end, 1)
  while map.position.x > goal do
    x = map.position.x
    Player.Wait(1 / 60) -- a frame
    Expect(map.position.x < x, true, "that it moves at " .. x - goal)
  end
end

-- The hero strikes somebody who stands that for long, and returns him.
local function StrikeByHimself()
  Begin()
  local enemy = BringEnemy(0, 1, 9000)
  enemy.attack = 0
  Step(0, 1)
  Player.Component("PlayConfigManager").game_play_config_autoattack = true
  return enemy
end

function Roads.WhoeverStrikesByHimselfStillTakesOrders()
  local enemy = StrikeByHimself()
  for try = 1, 6 do
    local before = enemy.hitPoint
    Player.Until(function() return enemy.hitPoint < before end, 5)
    if try > 3 then Player.AwaitTurn() end -- the others ask while the blow is shown
    Player.TapAt(Player.X("Button(Item)"), Player.Y("Button(Item)"))
    Player.Await("Page(Items)", 4)
    Player.Back()
    Player.AwaitGone("Page(Items)", 1)
  end

  -- No blow goes around a corner.
  local kSouthEast = 32
  local x, y = Player.FindCell(function(cell, x, y)
    local next = Game():GetMapData(x + 1, y + 1)
    return cell.walkMoveBit ~= 0 and cell.enemyNo + cell.itemNo + next.enemyNo + next.itemNo == 0 and
        next.walkMoveBit ~= 0 and cell.directAttackBit & kSouthEast == 0 and cell.goalCommand == ""
  end)
  Player.Component("PlayConfigManager").game_play_config_autoattack = false
  Hero():MoveToFromLua(x, y, 0)
  Player.AwaitTurn()
  BringEnemy(1, 1, 9000)
  Step(0, 0)
  Step(1, 1)
  Player.Component("PlayConfigManager").game_play_config_autoattack = true
  local turns = Hero().satiety
  Player.Wait(3)
  Expect(Hero().satiety, turns)
end

function Roads.NoBlowFallsWhileASkillIsReadAbout()
  local enemy = StrikeByHimself()
  Player.Until(function() -- the first taps may come while a blow is shown
    Player.TapAt(Player.X("Medal1"), Player.Y("Medal1"))
    Player.Wait(0.7)
    return Player.Sees("DialogActiveSkill")
  end, 10)
  Player.Wait(1)
  local before = enemy.hitPoint
  Player.Wait(4)
  Expect(enemy.hitPoint, before)
end

function Roads.ATapEndsAWalk()
  Begin()
  Step(-2, 0)
  local x = Beside(0, 0)
  Player.TapCell(3, 0)
  Player.TapCell(0, 3)
  Player.Wait(1)
  Player.AwaitTurn()
  Expect(Hero().position.x > x and Hero().position.x < x + 3, true, "he has stopped on the way")
end

function Roads.NobodyWalksOnBehindAWindow()
  Begin()
  for _, case in ipairs {
    { "Button(Menu)", "Dialog(Menu)/Close" },
    { "Button(Log)", "MessageLogWindow/Close", isLesson = true },
    { "Button(Auto)", "CommonDialog/OkButton", isLesson = true }, -- tells why it may not be switched on
    { "Button(Item)", "Button(Close)" },
  } do
    local button, close = table.unpack(case)
    Step(-2, 0)
    local start = Beside(0, 0)
    Player.InLesson(case.isLesson or false)
    Player.TapCell(3, 0)
    Player.Wait(0.1)
    Player.TapAt(Player.X(button), Player.Y(button))
    Player.Await(close, 1)
    Player.Wait(2)
    Expect(Hero().position.x > start and Hero().position.x < start + 3, true, "he stops on the way for " .. button)
    Player.Touch(close)
    Player.InLesson(false)
    Hero():MoveToFromLua(start + 2, Hero().position.y, 0)
    Player.AwaitTurn()
  end
end

function Roads.ASkillStrikesWhereItsReachIsShown()
  Begin()
  Player.TapCell(1, 0)
  Player.Until(function()
    Game():OpenActiveSkillWindow(1)
    return Player.Sees("DialogActiveSkill")
  end, 2)
  Expect(Rogue():IsPlayerCommandReady(), true, "that nothing is left of the turn")
  local place, direction = Place(), Hero().direction
  Game()._uiController:setDirection(0) -- a second finger
  Player.Wait(0.5)
  Expect(Place() == place and Hero().direction == direction, true, "he stays as he stood")
end

function Roads.NothingComesAlongToTheNextFloor()
  Begin()
  for _ = 1, 2 do
    BringEnemy(0, 1, 1)
    Step(0, 1)
  end
  Expect(Player.Sees("Sprite(GearLock)"), true, "the lock of a chain")
  local x, y = Beside(1, 0)
  local cell = Floor():GetMapArray(x, y)
  cell.trapExcelId, cell.isViewTrapBit = 6, 1 -- a pitfall
  Floor():SetMapArray(x, y, cell)
  Player.TapCell(1, 0)
  for _, button in ipairs { "Button(Menu)", "Button(Settings)" } do
    Player.TapAt(Player.X(button), Player.Y(button))
  end
  Expect(Game().stageNo == 1 and Player.Sees("Dialog(Settings)"), true)
  Player.Until(function() return Game().stageNo == 2 end)
  Player.AwaitTurn()
  for _, thing in ipairs { "Dialog(Menu)", "Dialog(Settings)", "Sprite(GearLock)" } do
    Expect(Player.Sees(thing), false, thing)
  end
  Expect(Player.CanTouch("Button(Menu)"), true)
end

function Roads.NothingLiesUnderTheQuestionAtTheStairs()
  Begin()
  Player.ToStairs()
  for _, case in ipairs { { "Button(Map)", 1.5 }, { "Button(Menu)", 0 } } do
    local button, seconds = table.unpack(case)
    Player.Back()
    Player.AwaitTurn()
    for _, way in ipairs { { 1, 0 }, { -1, 0 }, { 0, 1 }, { 0, -1 } } do
      local dx, dy = table.unpack(way)
      local cell = Game():GetMapData(Beside(dx, dy))
      if cell.isWalkBit ~= 0 and cell.enemyNo + cell.trapExcelId == 0 then
        Step(dx, dy)
        Player.TapCell(-dx, -dy)
        break
      end
    end
    Player.TapAt(Player.X(button), Player.Y(button), seconds)
    Player.Await("Dialog(Stair)")
    Expect(Game().IsDispMap or Player.Sees("Dialog(Menu)"), false, button .. " under the question")
  end
end

function Roads.TheViewFollowsWhoHasWardedOffAWarp()
  Begin()
  local x, y = Beside(0, 0)
  Player.Queue("MESSAGE", "P51", { trap = 5, from = { x, y } }) -- and no warp after it
  Player.AwaitTurn()
  Step(1, 0)
  Expect(Util.UIFindName("MapRoot").position.x, -100 * (x + 1))
end

function Roads.HitPointsWaitForTheBlowThatTakesThem()
  Begin()
  local shown = Player.Text("Label(HP)")
  Player.Queue("NOTIFICATION", "S13", {target = 0})
  Hero().hitPoint = Hero().hitPoint - 5 -- by a blow that is still to be shown
  Player.Wait(0.2)
  Expect(Player.Text("Label(HP)"), shown)
end

function Roads.KillsInARowRaiseABanner() -- in both languages
  Begin()
  for _ = 1, 2 do
    BringEnemy(0, 1, 1)
    Step(0, 1)
  end
  Player.Await("KillBonus(2CHAIN)(Clone)", 1)
  Player.Wait(0.4)
  Player.Look("kill-bonus")
  Step(1, 0)
  Player.AwaitGone("KillBonus(2CHAIN)(Clone)", 2)
end

function Roads.ABossShowsItsGaugeAndLeavesTheWayOut()
  Player.ToDungeon(2, 5)
  local boss
  repeat
    Game():StairDown()
    Player.Wait(6)
    Player.AwaitTurn()
  until Game().stageNo == Rogue():GetStageCount(2)
  for _, enemy in pairs(Game():GetLiveEnemys()) do
    if enemy:IsDriverParam("BOSS") then boss = enemy else enemy.deepSleepRateCount = 127 end
  end
  Hero().invincibleRateCount, boss.deepSleepRateCount = 127, 127
  Hero():MoveToFromLua(boss.position.x, boss.position.y + 1, 0)
  Player.AwaitTurn()
  Hero().nextAttackMustHit = true
  Step(0, -1)
  Expect(Player.Sees("Gauge(Boss)") and boss.hitPoint < boss.maxHitPoint, true)
  Player.Look("boss")
  boss.hitPoint, Hero().nextAttackMustHit = 1, true
  Step(0, -1)
  Expect(Player.Sees("Gauge(Boss)"), false)
  Player.ToStairs()
  Player.Tap("Dialog(Stair)/Button(Yes)")
  Player.AwaitScene("04_Result")
end

function Roads.TheActionBarActsOncePerPressAndMirrors() -- in both languages
  Begin()
  Touch("SpriteButton(00_Open)")
  Hero().arrow = 5
  Player.Tap("SpriteButton(03_Arrow)")
  Player.TapAt(Player.X("SpriteButton(03_Arrow)"), Player.Y("SpriteButton(03_Arrow)"), 3) -- while the first flies
  Player.AwaitTurn()
  Expect(Hero().arrow, 3)
  Player.Tap("Button(MapLock)")
  Player.AwaitTurn()
  Player.Look("bar")
  Expect(MarloxLib.Qs.PlayerPrefs.GetInt("minimap_stat"), 1)

  Touch("Button(Menu)")
  Player.Look("menu")
  Touch("Button(Settings)")
  Touch("Container(3_Reverse)/Button (1_ON)")
  Touch("Container(2_Fairy)/Button (1_ON)")
  Touch("Container(5_AutoConfig)/Button (2_OFF)")
  Expect(Player.Component("PlayConfigManager").game_autoplay_config_autostair, true)
  Touch("game_autoplay_config_item")
  Expect(Player.Component("PlayConfigManager").game_autoplay_config_item, false)
  Expect(Player.Find("Button (3_Custom)"):GetComponent("Toggle").value, true, "that this is his own choice")
  Expect(Player.File("preferences.json"):find('"game_play_config_autoset": 2') ~= nil, true, "that it is written at once")
  Player.Look("settings")
  Touch("Button(Effect)")
  Touch("Dialog(EffectSetting)/Button(ON)")
  Player.Look("burst-setting")
  Expect(MarloxLib.Qs.PlayerPrefs.GetBool("setting_burst_fast_attack", false), true)
  Expect(Player.Component("PlayerDispManager").BurstAttackInterval, 6, "the pause between the vorns, in this run too")
  for _, window in ipairs({"Dialog(EffectSetting)", "Dialog(Settings)", "Dialog(Menu)"}) do
    Expect(Player.Sees(window), true, window)
    Player.Back()
    Player.AwaitGone(window, 1)
  end
  Player.AwaitGone("Page(Items)", 1)
  Player.AwaitTurn()
  Expect(Player.X("SpriteButton(02_Skip)") > Player.X("SpriteButton(04_Attack)"), true)
  Player.Look("mirrored")
end

local function ItemsOnMap()
  local count = 0
  for _, object in pairs(Util.EachChildren(Util.UIFindName("MapRoot"))) do
    if object.name == "Item(Clone)" then count = count + 1 end
  end
  return count
end

function Roads.ItemsArePickedUpUsedThrownAndPutAway() -- in both languages
  Player.CountHooks ".PlayerPutItem"
  Begin()
  Rogue():DropItem("I01", Cell(1, 0), true)
  Player.AwaitTurn()
  local lying = ItemsOnMap()
  Step(1, 0)
  Expect(Carried(), 1)
  Expect(ItemsOnMap(), lying - 1, "the number of things that lie there still")
  Hero().hitPoint = 1
  OpenBag()
  Act("Use")
  Expect(Carried() == 0 and Hero().hitPoint > 2, true, "the draught heals")

  Give("R01", "F01", "W01", "S09", "I05", "S01", "I02", "S06")
  local enemy = BringEnemy(1, 0, 9000)
  OpenBag()
  Touch("ItemButtonLine0/Left/Use")
  Expect(Game().fairyDialog.IsRunning, true, "a pebble tells what it is for")
  Player.Look("no-use")
  Game().fairyDialog:ForceClose()
  Act("ItemButtonLine0/Left/Throw")
  Expect(Carried() == 7 and enemy.hitPoint < 9000, true, "the pebble hits")

  OpenBag()
  Touch("ItemButtonLine0/Left/Use")
  Touch("Button(Put)")
  Player.Look("put")
  Act("ItemButtonLine0/Right/Put")
  Expect(Carried(), 6)
  OpenBag()
  Touch("ItemButtonLine0/Left/Use")
  Expect(Player.Text("Dialog(Folder)/Title/Label"):match("%[1/%d+%]$") ~= nil, true)
  Player.Look("folder")
  Player.Tap("FolderList/FolderCell(Clone)")
  Player.Until(function() return Player.Reads(StringManager.T("System:BAG")) end, 1)
  Player.AwaitTurn()
  Expect(Carried() == 7 and not Player.Sees("Page(Items)"), true, "it is in the bag again")
  OpenBag()
  Touch("Tab(Party)")
  Player.Look("party")
  Touch("Button(Finds)")
  Player.Look("loot")
  Player.Back()
  Act("Button(Close)")

  -- With a full bag, the button underfoot leads to a swap.
  Give("I04")
  Rogue():DropItem("W02", Cell(-1, 0), true)
  Player.AwaitTurn()
  Step(-1, 0)
  Player.Look("full")
  Touch("Button(FootOn)")
  Player.Look("bag")
  Act("ItemButtonLine3/Right/Change")
  Expect(Floor():getItemData(Beside(0, 0)).ExcelData.ItemCode, "I04")

  OpenBag()
  Touch("ItemButtonLine1/Left/Picture")
  Player.Wait(1)
  Expect(Game().fairyDialog.IsRunning, true)
  Player.Look("described")
  Player.Back()
  Player.Wait(1)
  Expect(Game().fairyDialog.IsRunning, false)
  Expect(Player.Text("Button(Drop)/Label"), Player.Text("ItemButtonLine1/Left/Change/Label"))
  Act("Button(Drop)")
  Expect(Floor():getItemData(Beside(0, 0)).ExcelData.ItemCode ~= "I04", true, "what was put down makes way for the draught")
end

function Roads.WhatASwordAddsInTheBagIsSeenInTheParty()
  Begin()
  Give("A01", "A02")
  Step(1, 0)
  OpenBag()
  Touch("Tab(Party)")
  local hero = Hero()
  Expect(Player.Text("Page(Party)/Attack/Value"), tostring(hero.attack + hero.adjust.attack + 12))
  Expect(Player.Text("Page(Party)/Defense/Bonus"), "(+12)")
end

function Roads.TheBagOffersOnlyWhatCanBeDone() -- in both languages
  Begin()
  Give("F03", "K01", "I01")
  Hero().arrow = 99
  Rogue():DropItem("B02", Cell(1, 0), true)
  Player.AwaitTurn()
  Step(1, 0)
  OpenBag()
  for row, buttons in pairs{["0/Left"] = "Throw", ["0/Right"] = "", ["1/Left"] = "Throw"} do
    for _, button in ipairs{"Throw", "Change"} do
      Expect(Player.Sees("ItemButtonLine" .. row .. "/" .. button), button == buttons, row .. "/" .. button)
    end
  end
  Touch("ItemButtonLine1/Left/Picture")
  Expect(Player.Sees("Button(Drop)"), false, "a draught for arrows that do not fit is offered")
  Player.Look("no-swap")
  Player.Back()
  Player.Wait(0.5)
  Player.Back()

  -- A staff works from where it lies.
  Give("I01", "I02", "I03", "I04", "I05")
  Rogue():DropItem("W01", Cell(0, 1), true)
  Player.AwaitTurn()
  Step(0, 1)
  local charges = Floor():getItemData(Beside(0, 0)).durability
  Touch("Button(FootOn)")
  Act("FootItemButtonLine/Left/Use")
  Expect(Floor():getItemData(Beside(0, 0)).durability, charges - 1)
end

function Roads.ASkillShowsItsReachAndAKillBursts() -- in both languages
  Player.CountHooks ".UseVornSkill"
  Begin()
  local slot = Hero().equippedVorns[0]
  Touch("Medal1")
  Expect(Player.Sees("Button(Use)"), false, "a charging skill is offered")
  Player.Look("charging")
  Touch("DialogActiveSkill/Close")

  Game():ChargeSkill()
  BringEnemy(0, 1, 9000)
  Touch("Medal1")
  Player.Look("skill")
  Act("Button(Use)")
  Expect(Hero().countUseSkill, 1)
  Expect(slot.skillCooldown > 0 and not Player.Sees("DialogActiveSkill"), true)

  slot.burstPoint = slot.burstCost - 1
  BringEnemy(-1, 0, 1)
  Player.TapCell(-1, 0)
  Player.Await("Sprite(Monster)/Sprite(Vorn)")
  Player.Wait(0.4)
  Player.Look("burst")
  Player.AwaitTurn()
  Expect(slot.bursted and Player.Sees("Medal1/Glow"), true)

  -- The Wood Archer shoots with the hero's arrows.
  slot.vorn, slot.bursted, slot.skillCooldown = MonsterVorn.FromCardId(12013), false, 0
  for _, arrows in ipairs({0, 3}) do
    Hero().arrow = arrows
    Expect(Game():GetAutoUseSkillVornNo() == 0, arrows > 0, "what auto-play would use")
    Touch("Medal1")
    Expect(Player.Sees("Button(Use)"), arrows > 0)
    Expect(Player.Reads(StringManager.T("System:NO_ARROW")), arrows == 0, "the reason")
    if arrows == 0 then Player.Look("no-arrows") end
    Touch("DialogActiveSkill/Close")
  end
end

function Roads.ATrapSpringsAndTheButtonSetsItOffAgain()
  Begin()
  local x, y = Beside(1, 0)
  local cell = Floor():GetMapArray(x, y)
  cell.trapExcelId = 4
  Floor():SetMapArray(x, y, cell)
  Game():makeTrapObject(4, x, y)
  local slot = Hero().equippedVorns[0]
  slot.vorn, slot.skillCooldown = MonsterVorn.FromCardId(12011), 0 -- its light shows the map and the traps
  Touch("Medal1")
  Act("Button(Use)")
  Expect(Player.Sees("Trap(Clone)"), true)
  Step(1, 0)
  local sprung = Hero().countBootedTrap
  Player.Look("trap")
  repeat Act("Button(FootOn)") until Hero().countBootedTrap > sprung -- one time in ten it does nothing
  Expect(Hero().countBootedTrap, sprung + 1)
end

function Roads.TheAltarTakesOnlyABurstedVorn() -- in both languages
  Player.CountHooks "ChangeStatusMessage"
  Begin()
  Game():SelectSacrificeVorn()
  Player.Settle()
  Player.Look("altar")
  Touch("Vorn:1")
  Expect(Player.Reads(StringManager.T("System:CANNOT_SACRIFICE_NOT_BURSTED_TITLE")), true)
  Player.Back()

  local slot = Hero().equippedVorns[0]
  local attack, leaving, coming = Hero().adjust.attack, slot.vorn, MonsterVorn.FromCardId(11001)
  coming.Id = 5000000000
  slot.bursted = true
  Player.Script([[
    local slot = RogueLib.PlayerManager.Instance.playerClass.equippedVorns[0]
    Promised = ChangeStatusMessage(0, slot, MonsterVorn.FromCardId(11001))]])
  Player.Script('CommonDialog.Instance:Open("?", Promised, nil, "OK")')
  Player.Settle()
  Player.Look("altar-promise")
  local promised = Player.Text("CommonDialog/Message")
  Player.Back()
  local souls = Hero().vorn
  Player.Component("RuzududVornChangeManager"):SacrificeVorn(0, coming)
  Player.Wait(1)
  Expect(Hero().vorn, souls + 1, "the souls that are counted")
  Expect(slot.vorn.CardId == 11001 and not slot.bursted, true)
  Expect(Hero().usedVornIds[#Hero().usedVornIds - 1], coming.Id, "who has fought in this run")
  Expect(Hero().adjust.attack >= attack + leaving.Attack // 5, true)
  for _, total in ipairs{Hero().maxHitPoint, Hero().attack + Hero().adjust.attack, Hero().defense + Hero().adjust.defense} do
    Expect(promised:find("→ " .. total, 1, true) ~= nil, true, total .. ", as promised by " .. promised)
  end

  Player.ExpectError("on purpose")
  Player.Script("function RuzududChangeVorn:SacrificeVorn() error('on purpose') end")
  local altar = Player.Component("RuzududVornChangeManager")
  altar.ChangeVorn = coming
  altar:SacrificeVorn(0, coming)
  Player.Until(function() return not altar.ChangeVorn end, 1)
  Touch("Button(Leave)")
  Player.AwaitGone("Vorn:1")

  Hero().equippedVorns[2].bursted = true -- while the first, which the altar has changed, is not
  BringEnemy(0, -1, 9000)
  Player.TapCell(0, -1)
  Player.Await("29_EffectBurstAttack3(Clone)", 2)
end

function Roads.AFallenHeroGoesOnForAnEmeraldOrGivesUp() -- in both languages
  Begin()
  local function Fall()
    local enemy = BringEnemy(0, -1, 9000)
    enemy.deepSleepRateCount, enemy.sleepRateCount, enemy.attack = 0, 0, 9000
    Step(0, 0)
    for _ = 1, 10 do
      if Hero().hitPoint > 0 then
        Player.Tap("SpriteButton(02_Skip)")
        Player.TapAt(Player.X("Button(Menu)"), Player.Y("Button(Menu)"))
        Expect(Player.Sees("Dialog(Menu)"), true)
        Player.Wait(1.5)
        if Hero().hitPoint > 0 then Touch("Dialog(Menu)/Close") end
      end
    end
    Player.Await("DialogGameOver")
    Expect(Player.Sees("Dialog(Menu)"), false, "the menu over it")
    Expect(Game()._uiController.isChangeDirectionMode, false, "the turning arrows")
    Player.Wait(1.2)
    Player.Look("fallen")
    Touch("DialogGameOver/Button(Next)")
    Player.Await("Window(Continue)")
    Player.Wait(0.3)
  end
  Touch("SpriteButton(00_Open)")
  Fall()
  Expect(Player.Text("Emeralds/Label"), tostring(UserData.Instance.Emerald))
  Player.Look("continue")
  Touch("Button(Advice)")
  Expect(Game().fairyDialog.IsRunning and not Player.Sees("Window(Continue)"), true)
  Game().fairyDialog:ForceClose()
  Touch("DialogGameOver/Button(Next)")
  Act("Button(Continue)")

  UserData.Instance.Emerald = 0
  Fall()
  Touch("Button(Continue)")
  Player.Look("no-emerald")
  Touch("NoEmerald/Ok")
  Expect(Player.Requests("game/do_continue"), 1)
  Touch("Button(GiveUp)")
  Player.Look("give-up")
  Player.Tap("Confirm/Yes")
  Player.AwaitScene("02_Home")
end

function Roads.TheItemBoxListsWhatIsOwned() -- in both languages
  Player.ToHome()
  WindowManager.PushFrameL("ItemBoxManager", nil)
  Player.Settle()
  Player.Look("item-box")
  for _, item in pairs(UserData.Instance.StackItems) do
    Expect(Player.Find("Item:" .. item.Id) ~= nil, item.Num > 0 and item.Type ~= "permanent", item.Name)
  end
end

function Roads.AnItemOfTheBoxIsUsedUp() -- in both languages
  Player.ToHome()
  local function Owned(id) return UserData.Instance:FindStackItemById(id).Num end
  local owned = Owned(32)
  WindowManager.PushFrameL("ItemBoxManager", nil)
  Player.Touch("UseButton:32")
  Player.Look("item-use")
  Player.Touch("CommonDialog/Ok2Button")
  Expect(Owned(32), owned - 1)
  Expect(Player.Text("Item:32/Count"), "×" .. owned - 1)

  Player.Touch("UseButton:33")
  Player.Look("item-other-incense")
  Player.Touch("CommonDialog/OkButton", "Item:41") -- a thing for the tower
  Player.Look("item-for-the-tower")
  Player.Touch("CommonDialog/OkButton")
  Expect(Player.Requests("user/use_item"), 1)
end

function Roads.SparePiecesShowTheRun() -- in both languages
  Player.Set("Dev=true\nShowFPS=true\nGame.DebugMap.FloorType=true")
  Begin()
  MarloxLib.Qs.PlayerPrefs.SetInt("dungeon" .. MarloxLib.Qs.PlayerPrefs.GetInt("dungeon_no", 0) .. "-0", 1)
  ScriptMachine.SetActive(Util.UIFindName("Button(Debug)"), true)
  Player.Touch("Button(Debug)", "Other", "Lua", "Spare pieces")
  Player.Await("FloorTally")
  Player.Wait(0.2)
  Player.Look("spare")
  Expect(Player.Text("FloorNumber") .. " " .. Player.Text("Progress") .. " " .. Player.Text("CellInfo"), "1 100 FLOOR\n")
  Expect(Player.Sees("DifficultyButton/Crown") and Player.Sees("ControlsMark/Hand"), true)
  Expect(Util.UIFindName("MapCamera").position.x, -Util.UIFindName("MapRoot").position.x)
  Player.Tap("Daylight")
  for _, effect in ipairs { "FireBall", "MagicBall", "FireBreath", "TimePlus" } do
    Player.Tap(effect .. "Button")
    Player.Wait(0.25)
    Player.Look(Player.Language() == "en" and effect or nil)
    Expect(Player.Sees(effect .. "(Clone)"), true, effect)
    Player.AwaitGone(effect .. "(Clone)", 2)
  end
  Player.Touch("Item card")
  Player.Look("spare-card")
  Player.Touch("ItemCard/Close", "Doors in")
  Player.Wait(0.7)
  Player.Look("spare-doors")
  Expect(Player.X("Doors/RightButton"), 570)
  Player.Tap("CloseButton")
  Player.AwaitGone("FloorTally")
end

function Roads.CountersFollowTheAccount() -- in both languages
  Begin()
  Player.Script([[
    for _, name in ipairs({"Common/TowerKeys", "Common/DuelPotions"}) do
      ResourceCache.CreateL(name):Subscribe(function() end)
    end]])
  local keys, potions = UserData.Instance:FindStackItemById(1013), UserData.Instance:FindStackItemById(2003)
  for count, text in pairs({[10] = "10/10", [12] = "[FF88FF]12[FFFFFF]/10"}) do
    keys.Num, potions.Num = count, count
    Player.Wait(0.5)
    Expect(Player.Text("TowerKeys(Clone)/Label"), text)
    Expect(Player.Text("DuelPotions(Clone)/Label"), "×" .. count)
  end
  Player.Send(Player.Component("TowerKeyDispManager"), "OnPlusTowerKey")
  Player.Settle()
  Expect(Player.Reads(StringManager.T("System:USE_TOWER_KEY_CONFIRM_TITLE")), true)
end

function Roads.RandomTouchesNeverLockTheControls()
  Begin()
  Give("F02", "W01", "I01", "S01", "R01")
  Hero().maxHitPoint, Hero().hitPoint, Hero().invincibleRateCount = 900, 900, 127
  Player.TouchAtRandom(1500, 3) -- who does not give up the trip
  for _ = 1, 6 do
    Game().fairyDialog:ForceClose()
    if not Player.CanTouch("Button(Menu)") then Player.Back() end
    Player.Wait(3)
  end
  Touch("Button(Menu)")
  Act("Button(Resume)")
end

function Roads.OneButtonWalksACorridor()
  Begin(2)
  local function IsCorridor(x, y)
    local cell = Game():GetMapData(x, y)
    return cell.roomNo == 0 and cell.walkMoveBit ~= 0 and cell.enemyNo == 0
  end
  local x, y = Player.FindCell(function(_, x, y)
    return x < 38 and IsCorridor(x, y) and IsCorridor(x + 1, y) and IsCorridor(x + 2, y)
  end)
  Hero():MoveToFromLua(x, y, 0)
  Player.AwaitTurn()
  Step(1, 0)
  Player.Look("corridor")
  Player.Tap("Button(AutoMove)")
  Player.Wait(3)
  Player.AwaitTurn()
  Expect(math.abs(Hero().position.x - x) + math.abs(Hero().position.y - y) >= 2, true, "he has walked on")

  local place = Place()
  Step(0, 0)
  Expect(Game()._uiController.isChangeDirectionMode and Place() == place, true, "the map takes taps again")
end
