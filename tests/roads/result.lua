-- The scene after a cleared run.

-- With two armaments and some loot in the bag, and experience for more than one level.
local function Clear()
  Player.ToDungeon(1, 7)
  for _, code in ipairs({"A01", "A02", "X01", "X02", "I01"}) do RogueLib.RogueEngine.Instance:ItemAdd(code) end
  Player.AwaitTurn()
  Player.Hero().gold = 1234
  Player.Game():GoToHome()
  Player.AwaitScene("04_Result")
end

-- Closes the details of new cards and the rewards as they come.
local function AwaitEnd()
  Player.Until(function()
    if not Player.CanTouch("Button (Next)") and Player.Component("VornGetResultManager").isFinish == false then
      Player.Back()
    end
    return Player.Component("VornGetResultManager").isFinish and Player.CanTouch("Button (Next)")
  end, 60)
end

function Roads.ASkippedResultSellsItsCardsOnce() -- in both languages
  Player.CountHooks ".ResultItemOpen .GetNewArmament"
  Clear()
  Player.TapAt(Player.X("Button (Next)"), Player.Y("Button (Next)")) -- where it will be
  Player.Wait(0.2)
  Expect(Player.Text("02_Label(Gold)"), "1,234")
  AwaitEnd()
  for _, notice in ipairs({"Panel(36_MissionCleared)(Clone)", "Panel(37_GetOtherStackItem)(Clone)"}) do
    Player.Await(notice, 30)
    Player.TapAt(320, 170)
    Player.AwaitGone(notice, 0.5)
    Player.Wait(0.5)
    Expect(Player.Sees("Dusk(Clone)"), false, "dusk long before the next one")
    Player.Tap("View/0/Button") -- what comes next waits until it is closed
    Player.Wait(12)
    Player.Back()
    Player.Settle()
  end
  Player.Look("result")

  local user = UserData.Instance
  local gold, owned = user.Gold, #user.Armaments
  user.Armaments[owned - 1].Level = 2
  Player.Tap("Button (SellAll)")
  Player.Wait(0.5)
  Expect(Player.Reads(StringManager.T("System:ARM_SELL_NOTICE_LEVEL_TITLE")), true, "the warning")
  Player.Look("sale-warning")
  Player.Tap("CommonDialog/Cancel2Button")
  Player.Settle()
  user.Armaments[owned - 1].Level = 0

  Player.Deny("game/sell_result")
  for _, isRefused in ipairs({true, false}) do
    Player.Tap("Button (SellAll)")
    Player.Wait(0.5)
    Player.Look("sale")
    Player.Tap(StringManager.T("System:YES"))
    Player.Settle()
    Expect(#user.Armaments, isRefused and owned or owned - 2)
    if not isRefused then Player.Look("sold") end
    Player.Back()
    Player.Settle()
    Player.Deny("")
  end
  Expect(user.Gold > gold and user.Gold == Player.Account().gold, true, "the sale has paid")
  Expect(Player.Sees("Button (SellAll)"), false)
  Player.Tap("Button (Next)")
  Player.AwaitScene("02_Home")
end

function Roads.ManyCardsScrollAsTheyOpenAndCanBeDraggedBack()
  Clear()
  Player.TapAt(320, 170)
  local cards, vorn = Player.Component("VornGetResultManager"), UserData.Instance.Vorns[0]
  for index = 2, 24 do cards:MakeResultItem(index, vorn, nil, false, false) end
  local top = Player.Y("View/0")
  AwaitEnd()
  Player.Await("Panel(37_GetOtherStackItem)(Clone)", 30)
  Player.AwaitGone("Panel(37_GetOtherStackItem)(Clone)")
  Expect(Player.Y("View/0") < top - 300 and Player.CanTouch("View/24/Button"), true, "the last row is shown")
  Player.Look("many-cards")
  Player.Touch("View/24/Button")
  Expect(Player.Y("Button(CloseDetails)") < 100, true, "a card's details begin at the top of the screen")
  Player.Touch("Button(CloseDetails)")
  for _ = 1, 3 do Player.Drag(13, 720, 13, 930) end
  Player.Wait(1)
  Expect(math.abs(Player.Y("View/0") - top) < 40, true, "the first row is back")

  Player.Touch("View/2/Button", "Button(Lock)")
  Player.CloseWindow()
  Expect(Player.Vorn(vorn.Id).protected, true, "the lock, when the game was closed over it")
end

function Roads.ANewcomerSeesEveryLevelAndReward() -- in both languages
  Player.ToDungeon(1, 7)
  Player.ChangeAccount{exp = 0, cleared_dungeons = {2}}
  RogueLib.RogueEngine.Instance:ItemAdd("X02")
  Player.AwaitTurn()
  Player.Hero().experience = 200
  Player.Game():GoToHome()
  Player.AwaitScene("04_Result")
  for _, notice in ipairs({"LevelUp(Clone)", "Panel(30_FirstCleared)(Clone)",
                           "Panel(36_MissionCleared)(Clone)", "Panel(37_GetOtherStackItem)(Clone)"}) do
    Player.Await(notice, 30)
    Player.Wait(0.5)
    Player.Look(notice:match("%w+%(Clone") and "level" or notice:match("_(%w+)"))
    if notice:find("Mission") then
      Expect(Player.Reads(StringManager.T("System:MISSION_COND_NO_CONTINUE")), true, "what the mission asked for")
    end
    if notice:find("FirstCleared") then
      Player.AwaitGone(notice)
      Player.Wait(0.3)
      Expect(Player.Sees("Dusk(Clone)"), true, "the dusk before the next one")
    end
  end
  Player.Wait(5)
  Expect(Player.Text("03_Label(HomeLv)"), tostring(UserData.Instance.HouseLevel))
  Expect(Player.Sees("04_Label(NoVornMessage)") and not Player.Sees("Button (SellAll)"), true)
  Player.Look("empty")
  Player.Tap("Button (Next)")
  Player.AwaitScene("02_Home")
end

function Roads.TheSampleResultShowsCardsAndPanels() -- in both languages
  Player.ToDungeon(1, 7)
  Player.Set("Result.Test=true")
  Player.Game():GoToHome()
  Player.Await("ArmamentInfo(Clone)", 40) -- one that is new to the player
  Player.Wait(1)
  Player.Look("new-armament")
  Player.Tap("ArmamentInfo(Clone)/Close")
  Player.Await("Panel(35_GetStackItem)(Clone)", 40)
  Player.Wait(0.5)
  Expect(Player.Text("After/Value"), "115")
  Player.Look("stack-item")
  Player.Await("Button (SellAll)", 20)
  Expect(Player.Text("02_Label(Gold)"), "1,000,000")
  Player.Look("cards")
end
