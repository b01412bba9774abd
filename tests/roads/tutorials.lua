-- The fairy's dialogues, and her lessons for new players.

local function Fairy() return TutorialController.fairyDialog end

-- Where the last walk has reached the room that the fairy waits for.
local reached

-- Hears her out, and looks at each line.
local function Listen(picture)
  Player.Until(function() return Fairy() and Fairy().IsRunning end, 30)
  Player.Wait(2)
  if picture then Player.Look(picture) end
  while Fairy() and Fairy().IsRunning do
    Player.TapAt(320, 900)
    Player.Wait(0.1)
  end
  if reached then
    Player.Wait(0.7)
    Expect(Player.Hero().position.y, reached, "where the hero stands when she has spoken")
    reached = nil
  end
end

local function Spotlight(picture)
  Player.Await("FilterTutorial")
  Player.Wait(0.5)
  if picture then Player.Look(picture) end
end

local function Acknowledge(picture, target)
  Spotlight(picture)
  if target then Expect(Player.Y("TutorialTarget"), Player.Y(target), "the frame around " .. target) end
  Player.TapAt(20, 700)
  Player.Wait(0.2)
end

-- A framed button answers the first tap.
local function Press(button, picture)
  Spotlight(picture)
  Player.TapAt(Player.X(button), Player.Y(button))
  Player.Wait(0.2)
end

-- The rooms of a lesson lie in a line to the north. Taps go far ahead, as players' do; whoever stands in the
-- way is struck. Where the fairy has something to say, the walk ends.
local function WalkToRoom(room)
  local row, far
  for _ = 1, 60 do
    if Player.Game().inRoomNo == room then
      reached = Player.Hero().position.y
      return
    end
    far = Player.Hero().position.y ~= row
    row = Player.Hero().position.y
    Player.TapCell(0, far and -4 or -1)
    Player.Wait(0.3)
    Player.Until(function()
      return Player.Game().inRoomNo == room or not (Player.Game().isDemo or Player.Game():IsCheckDemo())
    end)
  end
  error("the hero does not reach room " .. room)
end

local function TakeStairs()
  WalkToRoom(2)
  reached = nil
  Player.AwaitTurn()
  Player.Wait(0.5)
  Player.TapCell(0, -1)
  Player.Tap("Dialog(Stair)/Button(Yes)")
end

local Lessons = {}

Lessons[0] = function()
  Listen("welcome")
  Spotlight("walk")
  Player.TapCell(1, 0)
  Player.Wait(0.5)
  Expect(Player.Sees("FilterTutorial"), true, "the spotlight after a tap beside it")
  Player.TapCell(0, -2)
  Listen()
  WalkToRoom(2)
  Acknowledge("monster", "MapRoot/Enemy0103(Clone)")
  Listen()
  Acknowledge("strike", "MapRoot/Enemy0103(Clone)")
  Acknowledge("hp")
  Listen()
  WalkToRoom(3)
  Expect(Player.Hero().experience > 0, true, "that the mole has been beaten")
  Acknowledge("goal", "MapRoot/Goal(Clone)")
  Listen()
end

Lessons[1] = function()
  Listen()
  Spotlight("pick-up")
  Player.TapCell(0, -2)
  Listen()
  TakeStairs()
  Listen()
  WalkToRoom(1)
  Listen("scroll")
  Press("Button(Item)", "lesson-bag")
  Player.Await("Page(Items)")
  Player.Tap("Button(Close)")
  WalkToRoom(2)
  Listen()
end

Lessons[2] = function()
  Listen()
  Press("Medal1", "vorn")
  Player.Tap("DialogActiveSkill/Close")
  Listen()
  Expect(Player.Hero().equippedVorns[0].skillCooldown <= 1, true, "that one blow charges the first skill")
  WalkToRoom(3)
  Press("Medal1", "lesson-skill")
  Player.Tap("Button(Use)")
  Player.Until(function() return Fairy().IsRunning end, 30)
  Expect(Player.Sees("Enemy0104(Clone)"), false, "a goblin that still stands when she speaks")
  Listen()
  WalkToRoom(4)
  Listen("elements")
end

Lessons[3] = function()
  Listen()
  Player.Tap("SpriteButton(00_Open)")  -- which the fairy is still to show
  WalkToRoom(2)
  Listen("traps")
  WalkToRoom(3)
  Listen()
  Spotlight("actions")
  Player.Tap("SpriteButton(00_Open)")
  Player.Wait(0.5)
  local arrows = Player.Hero().arrow
  Press("SpriteButton(03_Arrow)", "arrows")
  Player.AwaitTurn()
  Expect(Player.Hero().arrow, arrows - 1)
  WalkToRoom(4)
  Listen()
end

Lessons[4] = function()
  Listen()
  Acknowledge("turns")
  Listen()
  Player.ToStairs()
  Player.Tap("Dialog(Stair)/Button(Yes)")
  Player.AwaitScene("04_Result")
  Player.Until(function()
    if Player.CanTouch("Button (Next)") then Player.Tap("Button (Next)") else Player.TapAt(320, 170) end
    Player.Wait(1)
    return Player.Scene() ~= "04_Result"
  end, 90)
  Player.AwaitScene("02_Home")
  Player.Wait(1)
  if Player.Sees("TipsDialog(Clone)") then Player.Tap("TipsDialog(Clone)/Ok") end
  Player.Until(function() return Fairy() and Fairy().IsRunning end, 30)
  Player.Wait(1)
  Expect(Player.Requests("user/login_bonus"), 0, "the bonus before a lesson has ended")
  Listen("back")
end

local function Follow(target, picture)
  Spotlight(picture)
  Player.Tap(target)
  Player.Wait(0.2)
end

-- As Follow does, into the next spotlight: the screen does not flash on the way.
local function FollowOn(target, picture)
  Follow(target, picture)
  Player.Until(function()
    local isLit = Player.Sees("FilterTutorial")
    assert(isLit or Player.Sees("Dusk(Clone)"), "the screen flashes after " .. target)
    return isLit
  end)
end

local function Owned()
  local cards = {}
  for _, vorn in pairs(UserData.Instance.Vorns) do
    assert(Player.Vorn(vorn.Id), "the server knows nothing of vorn " .. vorn.Id)
    table.insert(cards, vorn.CardId)
  end
  table.sort(cards)
  return table.concat(cards, " ")
end

Lessons[5] = function(isAgain)
  local emeralds, vorns = Player.Account().emerald, #UserData.Instance.Vorns
  Listen()
  Follow("ButtonSprite(05_Gacha)", "draw-tab")
  Listen()
  Follow("PremiumOne", "draw-button")
  Listen("draw-result")
  Follow("Button(CloseDetails)", "draw-close")
  Listen()
  Player.Settle()
  Expect(Player.Account().emerald, emeralds)
  Expect(#UserData.Instance.Vorns, vorns + (isAgain and 0 or 1))
  assert(Owned():find("13021"), "the fairy's gift is missing")
end

Lessons[6] = function()
  local owned, gold = Owned(), Player.Account().gold
  Listen()
  Follow("ButtonSprite(03_Monster)")
  Acknowledge("merge-party")
  Listen()
  FollowOn("Button(Merge)")
  FollowOn("monster00000", "merge-base")
  FollowOn("Feeds/Button(Monster01)", "merge-place")
  FollowOn("monster00001", "merge-material")
  Follow("Button(Start)", "merge-start")
  Player.Await("MergeAnimeBase")
  Player.Until(function()
    Player.TapAt(320, 300)
    Player.Wait(0.5)
    return not Player.Sees("MergeAnimeBase")
  end, 30)
  Listen("merge-done")
  Player.Settle()
  Expect(Player.Requests("query/dummy_merge"), 1)
  Expect(Owned(), owned, "the box after the lesson")
  Expect(Player.Account().gold, gold)
end

Lessons[7] = function()
  Listen()
  Acknowledge()
  Acknowledge()
  Acknowledge("adventure")
  Listen()
end

local function AcceptTheTerms()
  Player.ToTitle()
  Player.Tap("Touch")
  Player.Tap("Accept")
  Player.AwaitScene("02_Home")
  Player.Await("TutorialConfirmDialog")
  Player.Wait(0.5)
end

local function ExpectToBeFree()
  Player.Tap("TutorialEndConfirmDialog/Button(Go)")
  Player.Settle()
  Expect(TutorialController.isTutorial, false)
  Expect(Player.Sees("FilterTutorial"), false)
  Expect(MarloxLib.Qs.PlayerPrefs.GetBool("is_tutorial_continue", true), false)
end

function Roads.ANewPlayerTakesAllLessons() -- in both languages
  AcceptTheTerms()
  Player.Look("first")
  Player.Tap("TutorialConfirmDialog/Button(Start)")
  for no = 0, 6 do
    if no >= 1 and no <= 4 then Listen() end -- at the door
    Lessons[no]()
    Player.Await("NextTutorialDialog", 60)
    Player.Settle()
    Expect(Player.Text("NextTutorialDialog/Progress"), (no + 1) .. " / 8")
    Player.Look("next")
    Player.Tap("NextTutorialDialog/Button(Next)")
  end
  Lessons[7]()
  Player.Until(function() return not TutorialController.isTutorial end)
  Spotlight("last-way") -- shows where the lessons are from now on
  Player.Await("Button(Go)")
  Player.Wait(0.5)
  Player.Look("last")
  ExpectToBeFree()
end

function Roads.TheFirstLessonIsOfferedUntilItHasEndedAndTheNextUntilLater()
  AcceptTheTerms()
  local function CloseAndReturn()
    Player.ToTitle()
    Player.Tap("Touch")
    Player.AwaitScene("02_Home")
  end
  CloseAndReturn()
  for _ = 1, 2 do
    Player.Tap("TutorialConfirmDialog/Button(Start)")
    Listen()
    Spotlight()
    CloseAndReturn()
  end
  Player.Tap("TutorialConfirmDialog/Button(Start)")
  Listen()
  Player.Game():Retire()
  Player.AwaitScene("02_Home")
  Player.Await("NextTutorialDialog")
  CloseAndReturn()
  Player.Tap("NextTutorialDialog/Button(Later)")
  CloseAndReturn()
  Player.Await("Sprite(SealAnim)")
end

function Roads.GivingUpALessonLeadsHomeAndOffersTheNext()
  AcceptTheTerms()
  Player.Tap("TutorialConfirmDialog/Button(Start)")
  Listen()
  Spotlight()
  Player.TapCell(0, -2)
  Listen()
  Player.Game():Retire()
  Player.AwaitScene("02_Home")
  Player.Tap("NextTutorialDialog/Button(Later)")
  ExpectToBeFree()
end

function Roads.ADialogueHasPortraitsAChoiceAndATip() -- in both languages
  Player.ToDungeon()
  local ask = Player.Language() == "en" and "Ready?[SELECT:go,Let's go!][SELECT:stay,Not yet]"
    or "準備はいい？[SELECT:go,行こう！][SELECT:stay,まだ待って]"
  ScriptMachine.MessageInHomeScene {
    StringManager.GetString("Tutorial:L001"),
    "[SELECT:TYPE:1]" .. ask,
    "[LABEL:stay][END:][LABEL:go][C1:SHADER:BACK/1][BLN:GUEST/RIGHT:]" .. StringManager.GetString("Tutorial:L002"),
    "OPEN:Tutorial:L003",
  }
  Player.Wait(2)
  Player.Look("dialogue")
  Player.TapAt(320, 900)
  Player.Await("Choice0")
  Player.Look("choice")
  Player.Tap("Choice0")
  Player.Wait(2)
  Player.Look("guest")
  Player.TapAt(320, 900)
  Player.Await("TipsDialogManager")
  Player.Wait(0.5)
  Player.Look("tip")
  Player.Tap("TipsDialogManager/Next")
  Player.Wait(0.5)
  Player.TapCell(0, 0)
  Expect(Player.CanTouch("Button(Menu)"), true)
end

function Roads.TheLessonsAtHomeCanBeTakenAgain()
  Player.ToHome()
  for _, no in ipairs {5, 6} do
    Player.Touch("Button (08_Tutorial)")
    Player.Tap(StringManager.GetString("Tutorial:NAME" .. no - 1))
    Lessons[no]()
    Player.Until(function() return not TutorialController.isTutorial end)
    Expect(Player.Sees("NextTutorialDialog"), false)
  end

  -- The gift comes once.
  local owned = Owned()
  Player.Touch("Button (08_Tutorial)")
  Player.Tap(StringManager.GetString("Tutorial:NAME4"))
  Lessons[5](true)
  Player.Until(function() return not TutorialController.isTutorial end)
  Expect(Owned(), owned)
end

function Roads.ALessonThatIsTakenAgainCanBeLeftAndLeavesNothingBehind() -- in both languages
  Player.ToHome()
  local function Begin(no)
    Player.Touch("Button (08_Tutorial)")
    Player.Tap(StringManager.GetString("Tutorial:NAME" .. no - 1))
    Listen()
  end
  local function Leave(picture)
    Spotlight(picture)
    Player.Tap("FilterTutorial/Skip")
    Player.Settle()
    Expect(TutorialController.isTutorial, false)
    Expect(Player.Sees("FilterTutorial"), false)
    Expect(Player.CanTouch("Button(Dungeon)"), true)
  end
  local owned = Owned()
  Begin(6)
  Leave("lesson-skip")

  Begin(6)
  Follow("ButtonSprite(03_Monster)")
  Acknowledge()
  Listen()
  Leave("lesson-skip-below") -- while its vorns stand in for the player's
  Expect(Owned(), owned)

  Begin(5)
  Follow("ButtonSprite(05_Gacha)")
  Listen()
  Follow("PremiumOne")
  Listen()
  Leave() -- while what was drawn lies in front
end

function Roads.NobodyTakesALessonAlone()
  Player.ToHome()
  Player.Touch("ButtonSprite(03_Monster)", "Button(Party)", "Controls/Button(Right)") -- an empty party
  Player.Touch("ButtonSprite(01_Home)", "Button (08_Tutorial)")
  Player.BreakDown("game/start")
  Player.Tap(StringManager.GetString("Tutorial:NAME1"))
  Player.Await("CommonDialog/OkButton", 60)
  Player.Wait(25) -- the lesson waits for whoever takes his time
  Player.BreakDown("")
  Player.Tap("CommonDialog/OkButton")
  Player.AwaitScene("03_Game")
  Expect(Player.Hero().maxHitPoint > 5, true, "the strength of a party")
  Expect(TutorialController.isTutorial, true, "the fairy's company")
end

function Roads.ALessonThatLastsUntilTheNextDayEndsBeforeItsStamp()
  Player.ToHome()
  Player.Touch("Button (08_Tutorial)")
  Player.Tap(StringManager.GetString("Tutorial:NAME3"))
  Player.Set("Home.NoViewInfo=false")
  Player.PassTime(24 * 60 * 60)
  Listen() -- at the door
  Lessons[4]()
  Player.Await("Sprite(SealAnim)")
end

function Roads.ALessonIsNotDisturbed()
  Player.ToHome()
  Player.Touch("Button (08_Tutorial)")
  Player.Tap(StringManager.GetString("Tutorial:NAME6"))
  Player.OpenLink("tavrolin://emerald")
  ScriptMachine.StartTutorial(5)
  Lessons[7]()
  Player.Until(function() return not TutorialController.isTutorial end)
  Player.Await("Panel(04_Shop)")
end

function Roads.TheNextLessonWaitsForTheEndOfThisOne()
  Player.ToHome()
  Player.ChangeAccount{pref = {tutorial_no = 5}}
  Player.ToTitle()
  Player.Tap("Touch")
  Player.AwaitHome()
  ScriptMachine.StartTutorial(7)
  Player.Until(function() return TutorialController.isTutorial end)
  Player.Send(Util.UIFindName("NextTutorialDialog"):GetComponent("NextTutorialDialogManager"), "OnYes")
  Lessons[7]()
  Player.Until(function() return TutorialController.isTutorial and TutorialController.tutorialNo == 6 end)
end

-- On a new floor, the controls can be touched for a moment before she speaks.
function Roads.WhatALessonFramesLiesBehindNoWindow()
  AcceptTheTerms()
  Player.Tap("TutorialConfirmDialog/Button(Start)")
  Player.Until(function() return Player.Scene() == "03_Game" and Player.CanTouch("Button(Menu)") end, 60)
  Player.TapAt(Player.X("Button(Menu)"), Player.Y("Button(Menu)"))
  Expect(Player.Sees("ItemMenuManager"), true, "the menu")
  Listen()
  Spotlight()
  local row = Player.Hero().position.y
  Player.TapAt(Player.X("TutorialTarget"), Player.Y("TutorialTarget"))
  Player.Until(function() return Player.Hero().position.y ~= row end, 5)
end

function Roads.WhatIsOpenedInTheLastStepHidesNothingThatALessonFrames()
  Player.ToHome()
  Player.Touch("Button (08_Tutorial)")
  Player.Tap(StringManager.GetString("Tutorial:NAME1"))
  Listen() -- at the door
  Listen()
  Press("Medal1")
  Player.Tap("DialogActiveSkill/Close")
  Listen()
  -- To the north, until he steps into the third room, which begins at row 16: in the middle of a walk.
  Player.Until(function()
    local way = Player.Hero().position.y - 16
    Player.TapCell(0, way > 0 and way <= 3 and -way or -1)
    Player.Until(function()
      return Player.Game().inRoomNo == 3 or not (Player.Game().isDemo or Player.Game():IsCheckDemo())
    end)
    if Player.Game().inRoomNo ~= 3 then Player.Wait(0.3) end
    return Player.Game().inRoomNo == 3
  end, 60)
  Player.TapAt(Player.X("Button(Item)"), Player.Y("Button(Item)"), 0.2)
  Press("Medal1")
  Player.Await("DialogActiveSkill", 3)
end

function Roads.NothingCanBeTouchedOnceTheFairyHasSpoken()
  Player.ToHome()
  Player.Touch("Button (08_Tutorial)")
  Player.Tap(StringManager.GetString("Tutorial:NAME5"))
  Listen()
  Follow("ButtonSprite(03_Monster)")
  Acknowledge()
  Player.Until(function() return Fairy().IsRunning end, 5)
  local x, y = Player.X("ButtonSprite(01_Home)"), Player.Y("ButtonSprite(01_Home)")
  Player.Send(Player.Component("FairyDialogManager"), "OnPressClose")
  Player.TapAt(x, y)
  Spotlight()
  Expect(Player.CanTouch("Button(Merge)"), true, "the way to the merge")
end

function Roads.ALessonEndsWithItsRun()
  local function Begin()
    Player.Touch("Button (08_Tutorial)")
    Player.Tap(StringManager.GetString("Tutorial:NAME0"))
    Listen() -- at the door
    Player.AwaitScene("03_Game")
  end
  local function ExpectToBeHome()
    Player.AwaitScene("02_Home")
    Player.Until(function() return Player.CanTouch("Button(Dungeon)") end, 20)
    Expect(TutorialController.isTutorial, false)
  end
  Player.ToHome()
  Player.DamageContent("enemy.lua.txt")
  Player.ExpectError("enemy.lua.txt")
  Begin()
  Player.Tap("CommonDialog/OkButton")
  ExpectToBeHome()

  Begin()
  Listen()
  Player.Game():Retire()
  ExpectToBeHome()
end
