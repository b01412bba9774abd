-- A run from its start to each of its ends.

local function Engine() return RogueLib.RogueEngine.Instance end
local function Queue(action, id, params, data)
  RogueLib.COMMAND.Helper.Add(RogueLib.COMMAND.ACTION[action], id, params or "", data or "")
end

local function TakeStairs()
  Player.ToStairs()
  Player.Tap("Dialog(Stair)/Button(Yes)")
end

local function ToLastStairs()
  Player.ToDungeon(1, 5)
  for _ = 1, 2 do
    Player.Game():StairDown()
    Player.AwaitTurn()
  end
end

local function Fall(window)
  Player.Hero().hitPoint = 1
  Player.Hero().satiety = 0
  Player.Until(function()
    InputManager.Instance:AddEmurate(0x20)
    Player.Wait(0.3)
    if Player.Game().fairyDialog.IsRunning then Player.Game().fairyDialog:ForceClose() end
    return Player.Game():IsGameOver()
  end)
  InputManager.Instance:ClearEmurate()
  Player.Tap("DialogGameOver/Button(Next)")
  Player.Await(window or "Window(Continue)")
  Player.Wait(0.5)
end

function Roads.TheStairsAskAndLeadOn() -- in both languages
  Player.ToDungeon(1, 5)
  Player.ToStairs()
  Player.Wait(0.3)
  Player.Look("run-stairs")
  Player.Back()
  Player.AwaitTurn()
  Expect(Player.Sees("Dialog(Stair)"), false)
  Player.Tap("Button(FootOn)")
  Player.Tap("Dialog(Stair)/Button(Yes)")
  Player.Wait(1.5)
  Player.Look("run-between-floors")
  Player.Wait(1.9)
  Player.Look("run-floor-banner")
  Player.AwaitTurn()
  Expect(Player.Game().stageNo, 2)

  Player.Game():StairReset()
  Player.AwaitTurn()
  Expect(Player.Game().stageNo, 2)
  Queue("NOTIFICATION", "A02")
  Player.Until(function() return Player.Game().fairyDialog.IsRunning end)
  Player.Wait(2)
  Player.Look("run-last-floor")
  Expect(Player.Game().stageNo, 3)
end

function Roads.TheQuestionAtAnExitHidesNothingThatLiesThere() -- in both languages
  Player.ToDungeon(1, 5)
  for _ = 1, 8 do Engine():ItemAdd("I01") end
  local x, y = Player.FindCell(function(cell) return cell.goalCommand ~= "" end)
  Player.DropItem(51, x, y)
  Player.ToStairs()
  Player.Wait(1)
  Player.Look("run-left-behind")
  Expect(Player.Reads(StringManager.T("P59", "火の杖")) or Player.Reads("Staff of Embers"), true)
end

function Roads.AClearIsReportedOnceAndLeavesNoSave()
  ToLastStairs()
  local exp = UserData.Instance.Exp
  Player.Game():StairDown()
  Player.Game():GoToHome() -- as a tutorial does that ends at the stairs
  Player.Wait(3)
  Expect(Player.Sees("EffectTriumph(Clone)"), true, "the light on the winner")
  Player.Look("run-clear")
  Player.Wait(4.45)
  Player.Look("run-wipe")
  Player.AwaitScene("04_Result")
  Expect(Player.Requests("game/result"), 1)
  Expect(UserData.Instance.Exp > exp, true, "the gain of experience")
  Expect(UserData.Instance.Exp, Player.Account().exp)
  Expect(UserData.Instance.Gold, Player.Account().gold)
  Player.ToTitle()
end

function Roads.AResultThatCannotBeSentIsNotLost() -- in both languages
  ToLastStairs()
  local exp = Player.Account().exp
  Player.Deny("game/result")
  Player.Game():StairDown()
  for _, button in ipairs({"Ok2Button", "Cancel2Button"}) do
    Player.Await("CommonDialog/OkButton", 20)
    Player.Tap("CommonDialog/OkButton")
    Player.Await("CommonDialog/Ok2Button")
    Player.Wait(0.3)
    Player.Look("run-not-sent")
    Player.Tap("CommonDialog/" .. button)
  end
  Player.AwaitScene("02_Home")
  Expect(Player.Requests("game/result"), 2)
  Expect(Player.Account().exp, exp)

  -- Home sends it before the next run, and so does the next start of the game.
  local function Depart() Player.Component("HomeManager"):GotoDungeon(1, false) end
  Depart()
  Player.Await("CommonDialog/OkButton")
  Player.Wait(0.3)
  Player.Look("run-sent-first")
  Player.Tap("CommonDialog/OkButton")
  Player.Await("CommonDialog/OkButton", 30)
  Player.Tap("CommonDialog/OkButton")
  Player.Tap("CommonDialog/Cancel2Button")
  Player.AwaitScene("02_Home")
  Expect(Player.Account().exp, exp)

  Player.Deny("")
  MarloxLib.Qs.PlayerPrefs.SetInt("dungeon_id", 51) -- as a climb notes it that was begun meanwhile
  Player.Start()
  Player.AwaitScene("04_Result")
  Expect(Player.Body("game/result"):match('"dungeon_id":(%d+)'), "1")
  Expect(Player.Account().exp > exp, true, "the gain of experience")
  Player.LoadScene("02_Home")
  Player.AwaitHome()
  Depart()
  Player.AwaitScene("03_Game")
end

function Roads.AServerThatFailsAtTheResultLeadsInNoCircle()
  ToLastStairs()
  Player.Deny("game/result", "consistency")
  Player.Game():StairDown()
  Player.Await("CommonDialog/OkButton", 20)
  Player.Tap("CommonDialog/OkButton")
  Player.AwaitScene("01_Title")
  Player.Tap("Touch")
  Player.Tap("CommonDialog/Cancel2Button")
  Player.AwaitScene("02_Home")
end

function Roads.AResultWhoseAnswerWasLostIsShown()
  ToLastStairs()
  Player.Hero().gold = 123
  local exp = Player.Account().exp
  Player.Alter("game/result", '{"result": "lost"}')
  Queue("NOTIFICATION", "A02") -- a fall past the last floor is a clear, too
  Player.Await("CommonDialog/OkButton", 20)
  Expect(Player.Account().exp > exp, true, "the server has taken it")
  Player.Alter("game/result", "{}")
  Player.Start()
  Player.AwaitScene("04_Result")
  Player.Until(function() return Player.Text("02_Label(Gold)") == "123" end, 20)
end

function Roads.AFallIsPaidOnceOrGivenUp()
  Player.ToDungeon(1, 5)
  local emeralds = UserData.Instance.Emerald
  Fall()
  Player.Look("run-fall")
  Player.Deny("game/do_continue")
  Player.Tap("Button(Continue)")
  Player.Tap("CommonDialog/OkButton")
  Player.Settle()
  Expect(Player.Game():IsGameOver(), true)

  Player.Deny("")
  Player.Game():gameContinue()
  Player.Game():gameContinue()
  Player.AwaitTurn()
  Expect(Player.Account().emerald, emeralds - 1)
  Expect(UserData.Instance.Emerald, emeralds - 1)
  Expect(Player.Hero().hitPoint, Player.Hero().maxHitPoint)

  Fall()
  Player.Tap("Button(GiveUp)")
  Player.Tap("Confirm/Yes")
  Player.Game():ExitApplication() -- must not bring the run back
  Player.AwaitScene("02_Home")
  Expect(Player.Requests("game/retire"), 3, "two falls and the giving up")
  Player.ToTitle()
end

function Roads.AContinueWhoseAnswerWasLostIsPaidOnce()
  Player.ToDungeon(1, 5)
  local emeralds = Player.Account().emerald
  Fall()
  Player.LoseAnswer("game/do_continue")
  Player.Tap("Button(Continue)")
  Player.Await("CommonDialog/OkButton", 20)
  Expect(Player.Account().emerald, emeralds - 1)
  Player.LoseAnswer("")
  Player.Start()
  Player.AwaitScene("03_Game")
  Player.Until(function() return Player.Game():IsGameOver() end)
  for paid = 1, 2 do -- the next one costs again
    Fall()
    Player.Tap("Button(Continue)")
    Player.AwaitTurn()
    Expect(Player.Account().emerald, emeralds - paid)
    Expect(UserData.Instance.Emerald, emeralds - paid)
  end
end

function Roads.WhoHasFallenTakesNoExit()
  Player.ToDungeon(1, 5)
  Player.Hero().hitPoint = 0
  Queue("NOTIFICATION", "A01") -- stairs, then a pit, onto which the last blow has thrown him
  Queue("NOTIFICATION", "A02")
  Player.Until(function() return Player.Game():IsGameOver() end)
  Expect(Player.Game().stageNo, 1)
end

function Roads.InHellKillsAreCountedAndNobodyGetsUp() -- in both languages
  Player.ToDungeon(8, 5)
  Expect(Player.Sees("StatusLine/Sprite(Monster)") and Player.Sees("StatusLine/Sprite(Burst)"), true)
  Player.Look("run-hell")
  Fall("Window(Failed)")
  Player.Look("run-failed")
  Player.Tap("Window(Failed)/Button(Home)")
  Player.Until(function() return Player.Scene() ~= "03_Game" end)
end

local function StepOntoACard()
  local at = Player.Hero().position
  Engine():DropItem("V01", RogueLib.POINTHelper.CreatePoint(at.x - 1, at.y), true)
  Player.AwaitTurn()
  Player.TapCell(-2, 0) -- the walk ends on the card
  Player.Await("Dialog(PickupVorn)")
end

function Roads.AVornThatIsPickedUpClearsTheRun() -- in both languages
  Player.ToDungeon(1, 5)
  StepOntoACard()
  Player.Wait(0.5)
  Player.Look("run-vorn-found")
  Player.Back()
  Player.AwaitGone("Dialog(PickupVorn)", 1)
  Player.AwaitTurn()
  Player.Tap("Button(FootOn)") -- the bag asks whether he means it
  Player.Await("Page(Items)")
  Player.Wait(0.3)
  Player.Look("run-vorn-underfoot")
  Player.Tap("FootItemButtonLine/Left/Use")
  Player.Wait(2)
  Player.Look("run-vorn-prize")
  Player.AwaitScene("04_Result")
  Expect(Player.Requests("game/result"), 1)
end

function Roads.AVornTakenJustBeforeTheEndOfTheGameClearsTheRun()
  Player.ToDungeon(1, 5)
  Engine():ItemAdd("V01")
  Engine():StateSave()
  Player.Start()
  Player.AwaitScene("04_Result")
end

function Roads.DevelopersKeysNeedTheirSettings()
  Player.ToDungeon(1, 5)
  local function Place() return Player.Hero().position:ToString() end
  local start = Place()
  Player.Key("X")
  Player.AwaitTurn()
  Expect(Place(), start)
  Player.Set("brenik=true\nmelvar=true")
  Player.Key("X")
  Player.Wait(0.25)
  Player.Look("run-warp")
  Player.AwaitTurn()
  Expect(Place() ~= start, true, "he has been carried off")
  Player.Key("S")
  Player.Wait(0.2)
  Player.Look("run-slash")
end

function Roads.AScriptRebuildsTheFloorAndAsksAboutIt()
  Player.ToDungeon(1, 5)
  local game = Player.Game()
  game:floorReset()
  Player.Wait(6)
  Player.AwaitTurn()
  game:validateEnemyPosition() -- logs an error for a figure that stands wrong
  local at = Player.Hero().position
  local x, y = Player.FindCell(function(cell, x, y)
    return math.abs(x - at.x) + math.abs(y - at.y) == 1 and cell.isWalkBit ~= 0 and cell.itemNo == 0
  end)
  local cell, before = RogueLib.POINTHelper.CreatePoint(x, y), #game:GetInRoomItems()
  Engine():DropItem("I01", cell, true)
  Player.AwaitTurn()
  Expect(#game:GetInRoomItems(), before + 1)
  local item = game:GetMapData(x, y).itemNo
  Expect(game:IsFullItem(item) or game:IsStackItem(item), false)
  for _ = 1, 8 do Engine():ItemAdd("I02") end
  Player.AwaitTurn()
  Expect(game:IsFullItem(item), true)
  Expect(game:GetFindPathAvoidTrap(at, cell, 5) ~= nil, true, "a way to the item")
  Expect(game:GetFindPathAvoidTrap(at, RogueLib.POINTHelper.CreatePoint(0, 0), 1000), nil)
end

function Roads.AKilledGameResumesAtItsLastSave()
  Player.ToDungeon(1, 5)
  TakeStairs()
  Player.AwaitTurn()
  local x, y = Player.Hero().position.x, Player.Hero().position.y
  local enemies = #Player.Game():GetLiveEnemys()
  for _ = 1, 2 do -- and once more before anything has been saved anew
    Player.Hero().gold = 777
    Player.Start()
    Player.AwaitScene("03_Game")
    Player.AwaitTurn()
    Expect(Player.Game().stageNo, 2)
    Expect(Player.Hero().position.x .. "," .. Player.Hero().position.y, x .. "," .. y)
    Expect(Player.Hero().gold ~= 777, true, "what was never saved is gone")
    Expect(#Player.Game():GetLiveEnemys(), enemies)
  end
  Player.Look("run-resumed")

  Player.Wait(10) -- since the last save
  Player.Hero().gold = 666
  Engine().playerManager:AddBraveChain(1)
  Player.Tap("Button(Menu)")
  Player.Start()
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
  Expect(Player.Hero().gold, 666, "what was saved with the menu")
  Expect(Player.Sees("Sprite(GearLock)"), true, "the lock of a chain")

  -- Between two floors there is nothing to save: the one that he has left was saved as he left it.
  Player.Hero().gold = 555
  Queue("NOTIFICATION", "A02")
  Player.Wait(1)
  Player.Game():ExitApplication()
  Player.Start()
  Player.AwaitScene("03_Game")
  Expect(Engine().mapManager.LoadedStageId, 102)
  Expect(Player.Hero().gold, 555)
end

function Roads.WhoeverMustLogInAgainLosesNothing()
  Player.ToDungeon(1, 5)
  Player.Hero().gold = 777
  SceneChanger.Instance:Reboot()
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
  Expect(Player.Hero().gold, 777)
end

function Roads.ADamagedSaveLeadsHome() -- in both languages
  Player.ToDungeon(1, 5)
  Engine().mapManager:SetNextStageId(987654)
  Engine():UpdateNextStage()
  Engine():StateSave()
  Player.ExpectError("987654")
  Player.Start()
  Player.AwaitScene("03_Game")
  Expect(Player.Reads("code:71"), true)
  Player.Wait(1)
  Player.Look("run-error")
  Player.Tap("Dialog(Error)/OkButton")
  Player.AwaitScene("02_Home")
  Player.ToTitle()
end

function Roads.AFloorThatCannotBeBuiltLeadsHomeWithTheStamina()
  Player.Veteran()
  MarloxLib.Qs.PlayerPrefs.SetBool("first_boot", true)
  Player.ToTitle()
  local stamina = UserData.Instance.Stamina
  Player.Set("Dev=true\nGame.Dungeon.stageId=987654")
  Player.ExpectError("987654")
  Player.Depart(1)
  Player.Until(function() return Player.Reads("code:G00") end, 20)
  Player.Until(function() return Player.Requests("user/restore_stamina") == 1 end)
  Player.Tap("Dialog(Error)/OkButton")
  Player.AwaitScene("02_Home")
  Player.ToTitle()
  Expect(UserData.Instance.Stamina, stamina)
end

function Roads.TheSameOrdersGiveTheSameRunWithAndWithoutAScreen()
  local function Transcript(Play)
    local lines, words = {}, {1, 2, 4, 8, 5, 9, 6, 10, 0x10, 0x10, 0x20}
    local chance = 1
    for _ = 1, 90 do
      chance = chance * 75 % 65537
      InputManager.Instance:AddEmurate(words[chance % #words + 1])
      Play()
      local hero = Player.Hero()
      local line = {hero.position:ToString(), hero.direction, hero.hitPoint, hero.experience, hero.gold,
                    hero.satiety, ScriptMachine.Rand(1000000)}
      for _, enemy in pairs(Player.Game():GetLiveEnemys()) do
        table.insert(line, enemy.position:ToString() .. enemy.hitPoint)
      end
      table.insert(lines, table.concat(line, " "))
    end
    return lines
  end

  Player.ToDungeon(1, 5)
  local shown = Transcript(function()
    repeat Player.AwaitTurn() until not InputManager.Instance:IsEmurateing()
  end)
  Expect(Player.Hero().experience > 0, true, "there has been a fight")

  Engine():StateDelete()
  Player.Game():RestartGame()
  Player.Wait(1)
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
  -- No frame passes, and whatever the engine queues is thrown away unseen.
  local unseen = Transcript(function()
    repeat
      Engine():Run()
      Engine():UpdateFrame(true)
      RogueLib.COMMAND.Helper.ClearBuffer()
    until Engine():IsPlayerCommandReady() and not InputManager.Instance:IsEmurateing()
  end)
  for order, line in ipairs(shown) do Expect(unseen[order], line, "the run after order " .. order) end
end

function Roads.EachMessageTakesItsTime()
  Player.ToDungeon(1, 5)
  local game = Player.Game()
  local function SecondsOf(action, id, params)
    local start, stop
    ScriptMachine.DoCommand(function() start = ScriptMachine.GetNow() end)
    Queue(action, id, params or '{"0":"Somebody","1":"7","2":"7"}')
    ScriptMachine.DoCommand(function() stop = ScriptMachine.GetNow() end)
    Player.Until(function() return stop end)
    Player.AwaitTurn()
    return stop - start
  end
  local waits = {
    {0, "MESSAGE", "P21 P22 P23 P25 P28 P33 P48 P49 P51@ P65 P72 P95 P102 P109 P120 P122 P124 P139 P152 P160 P171 "
        .. "P172 P189 P194 P199 P223 P224 P228 P229 E33 E106 P05 NOBODY"},
    {0.1, "MESSAGE", "P04"},
    {0.2, "MESSAGE", "P63 P94 P94A P97 P141 P220"},
    {0.3, "MESSAGE", "P43 P77 P98 P108 P121 P123 P144 P173 P27 P27@"},
    {0.5, "MESSAGE", "P101 P116 P38"}, -- the last as long as the hero draws his bow
    {0.6, "MESSAGE", "P08 P36 P37 P39 P41 P42 P51 P52 P53 P57 P59 P62 P74 P82 P84 P88 P90 P96 P104 P105 P110 P111 P115 "
        .. "P117 P129 P130 P145 P146 P203 P204 P204@ P205 E05 E07 E43 E48"},
    {1, "MESSAGE", "P78 P79 P86 P87 P89 P93 P142 E42"},
    {0.6, "ATTACK", "P01 P02 P16 P17 E01 E02 E04 E08"},
    {0, "NOTIFICATION", "A03 A09 A14 A20 E49 E49@ R01 S13 S14"},
    {0.2, "NOTIFICATION", "A12"},
    {0, "SYSTEM", "S03 S06 S07 S09 S11 S15 S16 S17 S20"},
    {0, "SYSTEM", "S04 S10"},
    {0, "MESSAGE", "P57", '{"1":"3","WaitTime":0}'},
    {0.6, "MESSAGE", "P57", '{"1":"3","WaitTime":"-1"}'}, -- from a floor that names none
    {2.5, "MESSAGE", "P57", '{"1":"3","WaitTime":"2.5"}'},
  }
  for _, row in ipairs(waits) do
    for id in row[3]:gmatch("%S+") do
      local late = SecondsOf(row[2], id, row[4]) - row[1]
      Expect(late > 0 and late < 0.15, true, ("%s, %.2f s after its wait,"):format(id, late))
    end
  end

  Queue("MESSAGE", "P46", '{"0":"Golden Egg"}')
  Player.Await("Dialog(PickupVorn)")
  Player.Wait(0.3)
  Player.Look("run-vorn-found")
  Player.Tap("Dialog(PickupVorn)/Button(Close)")
  game:MaxChargeBurstPoint()
  Player.AwaitTurn()
  Queue("MESSAGE", "A15")
  Player.Await("Dialog(Despair)")
  Player.Wait(0.3)
  Player.Look("run-souls")
  Player.Tap("Dialog(Despair)/Button(Yes)")
  Player.AwaitTurn()
  Expect(Player.Hero().vorn, 3)
  Queue("NOTIFICATION", "A05")
  Player.AwaitScene("02_Home")
end

function Roads.AScriptHoldsTheDungeonUntilItEndsOrFails()
  Player.ToDungeon(1, 5)
  Player.ExpectError("on purpose")
  Player.Script([[
    ScriptMachine.Run(function()
      local over = ScriptMachine.GetNow() + 1
      while ScriptMachine.GetNow() < over do coroutine.yield() end
      error("on purpose")
    end)
    ScriptMachine.MessageInGameScene({"After the task."})]])
  Player.Wait(0.7)
  Expect(Player.Game().waitFromLuaCoroutine, true)
  Expect(Player.Game().fairyDialog.IsRunning, false)
  Player.Until(function() return Player.Game().fairyDialog.IsRunning end)
  Expect(Player.Game().waitFromLuaCoroutine, false)
end

function Roads.AutoPlayNeedsAClearAndAFitHero() -- in both languages
  Player.ToDungeon(1, 5)
  local game = Player.Game()
  local function ExpectRefusal(code)
    Player.Await("CommonDialog")
    Expect(Player.Text("CommonDialog/Message"), StringManager.T("System:AUTOPLAY_" .. code))
    Expect(game.IsAutoPlayFlag, false)
    Player.Wait(0.3)
    Player.Look("run-auto-refused")
    Player.Tap("CommonDialog/OkButton")
  end
  Player.Tap("Button(Auto)")
  ExpectRefusal("NOT_CLEAR")
  game.is_not_clear_autobutton = false
  Player.Component("PlayConfigManager").game_autoplay_config_demoskip = true
  Player.Tap("Button(Auto)")
  Player.Wait(1)
  Player.Look("run-auto")
  Player.Hero().hitPoint = 18
  ExpectRefusal("NO_HP")
  Player.Tap("Button(Auto)")
  ExpectRefusal("STOP_NO_HP")
end

function Roads.AutoPlayLeavesWhoeverStaysAlone()
  Player.ToDungeon(1, 5)
  local game = Player.Game()
  game.is_not_clear_autobutton = false
  Player.Hero().invincibleRateCount = 127
  Player.ToStairs()
  Player.Back()
  Player.AwaitTurn()
  local at = Player.Hero().position:ToString()
  Player.Tap("Button(Auto)")
  Player.Until(function()
    Expect(Player.Sees("Dialog(Stair)"), false, "the question")
    return not game.IsAutoPlayFlag
  end, 200)
  Expect(Player.Hero().position:ToString() ~= at, true, "he has explored what was left")
  for _ = 1, 2 do -- now he wants to go on, and again when he stays
    Player.Tap("Button(Auto)")
    Player.Await("Dialog(Stair)", 60)
    Player.Wait(0.5)
    Player.Back()
    Player.Until(function() return not game.IsAutoPlayFlag end, 5)
    Player.AwaitTurn()
  end
end

local function GoToStage(id)
  local before = Player.Game().stageNo
  RogueLib.MapManager.Instance:SetNextStageId(id)
  Player.Game():StairDown()
  Player.Until(function() return Player.Game() and Player.Game().stageNo ~= before end)
  Player.Wait(3)
  Player.AwaitTurn()
end

local function LetAutoPlayGoOn()
  local settings = Player.Component("PlayConfigManager")
  settings.game_autoplay_config_autostair = true
  settings.game_autoplay_config_demoskip = true
  Player.Game().is_not_clear_autobutton = false
end

-- His death will open the exit below the hero, who has not been asked.
local function FaceADyingBoss()
  Player.ToDungeon(2, 5)
  GoToStage(204)
  for _, enemy in pairs(Player.Game():GetLiveEnemys()) do
    enemy.hitPoint, enemy.deepSleepRateCount = 1, 127
    local x, y = enemy.position.x, enemy.position.y
    if enemy:IsDriverParam("BOSS") then
      Player.Hero():MoveToFromLua(x, y + 2, 0)
      enemy:MoveToFromLua(x, y + 1, 0)
    end
  end
  Player.AwaitTurn()
  LetAutoPlayGoOn()
end

function Roads.AutoPlayGoesOnWhereABossHasFallen()
  FaceADyingBoss()
  Player.Tap("Button(Auto)")
  Player.AwaitScene("04_Result", 60)
end

function Roads.AutoPlayIsNotHeldUpByACard()
  Player.ToDungeon(1, 5)
  LetAutoPlayGoOn()
  StepOntoACard()
  Player.Game():OnAutoButton()
  Player.AwaitGone("Dialog(PickupVorn)", 2)
  Player.Until(function() return Player.Game().stageNo == 2 end, 120)
  Player.Wait(3)
end

-- Nobody sleeps beside his auto-play and loses a boss's weapon for which there was no room.
function Roads.AutoPlayLeavesABosssWeaponToThePlayer()
  FaceADyingBoss()
  for _ = 1, 8 do Engine():ItemAdd("I01") end
  Engine():PlayerAutoAttack(2) -- he falls before the game is closed
  Player.AwaitTurn()
  Engine():StateSave()
  Player.Start()
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
  LetAutoPlayGoOn()
  Player.Tap("Button(Auto)")
  Player.Until(function() return not Player.Game().IsAutoPlayFlag end, 60)
  Player.AwaitTurn()
  Expect(Player.Reads("Your bag has no room for Rusty Sword."), true, "that he is told")
  Player.Tap("Button(Auto)") -- whoever wants to leave it goes on
  Player.AwaitScene("04_Result", 60)
end

-- What lies on an exit comes before the way on.
function Roads.AutoPlayGoesOnFromAnExitWithSomethingOnIt()
  Player.ToDungeon(1, 5)
  LetAutoPlayGoOn()
  Player.Component("PlayConfigManager").game_autoplay_config_enemy = false -- foes would keep him, and not for good
  Player.Hero().invincibleRateCount = 127
  for _ = 1, 8 do Engine():ItemAdd("I01") end
  Player.DropItem(12, Player.FindCell(function(cell) return cell.goalCommand ~= "" end))
  for _ = 1, 2 do -- explores what is left, then goes on
    Player.ToStairs()
    Player.Back()
    Player.AwaitTurn()
    Player.Tap("Button(Auto)")
    Player.Until(function() return Player.Game().stageNo == 2 or not Player.Game().IsAutoPlayFlag end, 120)
  end
  Expect(Player.Game().stageNo, 2)
  Player.Wait(3)
end

local function PlayThrough(dungeon, seed, vornLevel)
  MarloxLib.Qs.PlayerPrefs.SetInt("dungeon_info_" .. dungeon, 3)
  Player.ToDungeon(dungeon, seed, vornLevel)
  LetAutoPlayGoOn()
  Player.Tap("Button(Auto)")
  Player.Until(function()
    local game = Player.Game()
    if game and not game.IsAutoPlayFlag then
      Player.Look("run-auto-stopped")
      error("auto-play has stopped on floor " .. game.stageNo)
    end
    return Player.Scene() == "04_Result"
  end, 900)
end

-- Two rooms with the same circles, which lead from one to the other and back.
function Roads.AutoPlayDoesNotWalkInCircles()
  Player.ToDungeon(3, 1, 60)
  StageDataManager.Instance:GetStageData(305).FixedRoomGroupId = "(11:11)"
  GoToStage(305)
  LetAutoPlayGoOn()
  Player.Tap("Button(Auto)")
  Player.Until(function()
    local hero = Player.Hero()
    hero.hitPoint, hero.satiety = hero.maxHitPoint, 90
    return Player.Game() and Player.Game().stageNo == 5
  end, 120)
  Player.Wait(3)
end

function Roads.AClearedDungeonStaysOpenToAutoPlay()
  Player.ToHome()
  MarloxLib.Qs.PlayerPrefs.SetInt("dungeon_info_1", 3)
  Player.Component("HomeManager"):GotoDungeon(1, false)
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
  Player.Tap("Button(Auto)")
  Expect(Player.Game().IsAutoPlayFlag, true)
end

function Roads.AutoPlayClearsTheFirstDungeon() PlayThrough(1, 11, 10) end
function Roads.AutoPlayClearsTheSecondDungeon() PlayThrough(2, 12, 30) end

function Roads.FloorsLeaveNothingBehind()
  local function ObjectsAfter(floors)
    for _ = 1, floors do
      Player.Game():StairReset()
      Player.AwaitTurn()
    end
    Player.Wait(3)
    local count = 0
    for _ in pairs(Util.EachChildren(Util.UIFindName("Camera"))) do count = count + 1 end
    return count
  end
  Player.ToDungeon(1, 5)
  Player.TapCell(0, 0)
  Player.Game():StairDown()
  Player.AwaitTurn()
  Expect(Player.Game()._uiController.isChangeDirectionMode, false, "the turning arrows")
  local early = ObjectsAfter(2)
  Expect(early > 100, true, "the objects are counted")
  Expect(ObjectsAfter(12), early, "the number of objects")
end

function Roads.RandomTouchesNeverLockTheDungeon()
  Player.ToDungeon(1, 5)
  for seed = 1, 12 do
    if Player.Scene() ~= "03_Game" then break end
    Player.TouchAtRandom(250, seed)
  end
  -- Whatever is open now can be left, down to the dungeon or home.
  Player.Until(function()
    local game = Player.Game()
    if not game or game:IsGameOver() or not game.isDemo and Player.IsIdle() then return true end
    if Player.Sees("Dialog(Stair)") or Player.Sees("CommonDialog") then Player.Back() else Player.TapAt(320, 900) end
    Player.Wait(0.5)
  end, 5)
end

-- Each floor of this dungeon has an altar, whose window waits for an answer.
function Roads.AutoPlayGoesAroundAltars()
  MarloxLib.Qs.PlayerPrefs.SetInt("dungeon_info_8", 3)
  Player.ToDungeon(8, 3, 99)
  LetAutoPlayGoOn()
  Player.Tap("Button(Auto)")
  Player.Until(function()
    local game = Player.Game()
    if not game then return false end
    local hero = Player.Hero()
    hero.hitPoint, hero.satiety = hero.maxHitPoint, 90
    local cell = game:GetMapData(hero.position.x, hero.position.y)
    Expect(cell.eventCommand:find("OpenAltar"), nil)
    return game.stageNo == 4
  end, 600)
end

-- The title asks when the game ended while a run came up. "No" there costs the run.
function Roads.EscapeAtTheTitlesQuestionKeepsTheRun()
  Player.ToDungeon(1)
  Player.CloseWindow()
  MarloxLib.Qs.PlayerPrefs.SetBool("is_auto_load", true)
  Player.ToTitle()
  Player.Tap("Touch")
  Player.Await("CommonDialog")
  Player.Back()
  Expect(Player.Reads("Do you want to leave the game?"), true)
  Player.Tap("CommonDialog/Cancel2Button")
  Player.Tap("Touch")
  Player.Tap("CommonDialog/Ok2Button")
  Player.AwaitScene("03_Game")
end
