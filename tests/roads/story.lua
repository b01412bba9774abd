-- The story, from the first door to its end.

local function Fairy() return TutorialController.fairyDialog end

-- Hears her out and takes the last answer of each choice. Returns how many pictures there were to see: `shown`
-- has the numbers of those lines, counted from 1.
local function Hear(name, shown)
  Player.Until(function() return Fairy() and Fairy().IsRunning end, 30)
  local lines = 0
  Player.Until(function()
    local line = Fairy().NowStringNo + 1
    lines = math.max(lines, line)
    if line == shown then
      shown = nil
      Player.Wait(4)
      Player.Look("story-" .. name)
      if name == "A000003" then Expect(Player.X("Bustup0503") < 500, true, "a guest in full sight") end
    end
    if Player.Sees("Choice1") then Player.Tap("Choice1") else Player.TapAt(320, 300) end
    return not Fairy().IsRunning
  end, 120)
  Player.Wait(0.1)
  return lines
end

local function ToHomeWithStories()
  Player.ToHome()
  Player.Set("Story.Skip=false")
  ScriptMachine.Require("story.lua")
end

function Roads.EveryChapterIsToldToItsEnd() -- in both languages
  ToHomeWithStories()
  for _, door in ipairs {
    {"A000041", 3, 2}, {"A000001", 7, 5}, {"D000002", 4}, {"A000002", 6, 4}, {"A000003", 5, 1}, {"A000004", 5, 2},
    {"D000044", 6},
  } do
    local id, lines, shown = table.unpack(door)
    Expect(StoryManager.Instance:MakeStory("SO:" .. id, nil), true, id)
    Expect(Hear(id, shown), lines, "the lines of " .. id)
    Expect(StoryManager.Instance:MakeStory("SO:" .. id, nil), false, id .. " for the second time")
  end

  Player.Touch("ButtonSprite(06_Etc)", "Button(Story)")
  Expect(Player.Sees("Story07"), false, "the last chapter before the end")
  Player.Look("story-list")
end

function Roads.TheLastFireEndsTheStoryAndLeadsToTheOldStair() -- in both languages
  Player.Veteran()
  Player.ChangeAccount{
    items = {}, cleared_dungeons = {41, 42, 43}, stats = {story_clear = 15}, given_quests = {106, 407, 408},
  }
  Player.Set("Home.NoViewInfo=true")
  MarloxLib.Qs.PlayerPrefs.SetBool("first_boot", true)
  Player.ToTitle()
  Player.Tap("Touch")
  Player.AwaitHome()
  Player.Depart(44)
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
  Player.Game():GoToHome()
  Player.AwaitScene("04_Result")
  Player.Until(function()
    if Player.CanTouch("Button (Next)") then Player.Tap("Button (Next)") else Player.TapAt(320, 170) end
    Player.Wait(0.3)
    return Player.Scene() == "02_Home"
  end, 90)
  Expect(Hear("ending", 11), 11) -- at once, without a tip before it
  Player.Settle()
  Expect(Player.Text("Button(Dungeon)/Next"), StringManager.T("System:HOME_STORY_IS_TOLD"))

  -- Where she sends the player, the key is in sight, and with it she shows the way.
  Player.Touch("Button(Quest)")
  Player.Look("story-quests")
  Expect(Player.Y("Quest:405") < 900, true, "the invitation among the first quests")
  Player.Touch("Quest:405")
  Player.Until(function() return Player.Requests("quests/give_reward") == 1 end)
  Player.Touch("ButtonSprite(01_Home)", "Button(Present)", "Present004", "Window/Close", "Window/Close")
  Player.Await("Notice/Button(Close)")
  Player.Look("story-stair")
  Player.Touch("Notice/Button(Close)")
  Player.Await("Event004") -- the door to the stair
end

function Roads.EachNewEventHasItsStoryAndLinksLeadAwayFromIt()
  ToHomeWithStories()
  -- Both events are new, and only one can be remembered.
  for _, door in ipairs { { 41, 42, "shop", "Panel(04_Shop)" }, { 2, 2, "/ItemBoxManager", "ItemBoxManager" } } do
    local area, pending, link, screen = table.unpack(door)
    MarloxLib.Qs.PlayerPrefs.SetInt("disp_story", pending)
    Player.Touch("ButtonSprite(01_Home)", "Button(Dungeon)")
    HomeManager.Instance:OpenDungeonSelect(area)
    Player.Until(function() return Fairy() and Fairy().IsRunning end, 30)
    Player.OpenLink("tavrolin://" .. link)
    Hear()
    Player.Settle()
    Expect(Player.Sees(screen) and not Player.Sees("Panel(03_DifficultySelect)"), true, screen .. " alone")
  end
end

function Roads.ANewPlayerHearsTheBeginningAtTheFirstDoor()
  Player.CountHooks "Title.Pause Bustup0000.SetActive SceneCaves.SetActive"
  Player.ToTitle()
  Player.Tap("Touch")
  Player.Tap("Accept")
  Player.AwaitScene("02_Home")
  Player.Await("TutorialConfirmDialog")
  HomeManager.Instance:CloseTutorialConfirm()
  Player.Touch("ButtonSprite(02_Dungeon)")
  Player.Tap("Area001")
  Expect(Hear(), 7)
  Player.Settle()
  Expect(Player.Reads("Mouth of the Caves"), true)
end

function Roads.TheFairySpeaksOnFloorsAndBossesAnswer() -- in both languages
  ToHomeWithStories()
  Player.Depart(14, 1)
  Player.AwaitScene("03_Game")
  Expect(Hear("floor", 1), 1)
  for _, stage in ipairs {1405, 2407, 3409, 4410} do
    for _, lines in ipairs {3, 1} do -- later she only gives her advice
      Expect(StoryManager.Instance:MakeStory("SO:S" .. stage, nil), true)
      Expect(Hear(stage, lines == 3 and stage == 1405 and 1 or nil), lines)
    end
  end
  Player.AwaitTurn()
end

function Roads.WhoLeavesTheGameForAWhileHearsTheRest()
  ToHomeWithStories()
  Player.Depart(14, 1)
  Player.AwaitScene("03_Game")
  Hear()
  Expect(StoryManager.Instance:MakeStory("SO:S1405", nil), true)
  Player.Until(function() return Fairy().IsRunning end)
  Player.Wait(1)
  Player.Pause(true)
  Player.Pause(false)
  Expect(Fairy().NowStringNo, 0, "the line that he left at")
  Expect(Hear(), 3)
end

function Roads.AfterAStoryTheWayGoesOn()
  ToHomeWithStories()
  local prefs = MarloxLib.Qs.PlayerPrefs
  prefs.SetInt("area_info_1", 2)
  Player.Touch("ButtonSprite(02_Dungeon)", "Area001")
  prefs.SetInt("disp_story", 2)
  Player.Tap("Goblin Diggings")
  Hear()
  Player.Await("Button(Start)")

  Player.Touch("ButtonSprite(01_Home)", "Events")
  prefs.SetInt("disp_story", 42)
  Player.Touch("Hall of Altars", "TipsDialogManager/Next")
  Expect(Player.Reads("Trial of Souls"), true)
  Expect(ScriptMachine.IsTutorial(), false)

  -- An area with the number of a cleared dungeon waits for its story.
  prefs.SetInt("dungeon_info_2", 3)
  prefs.SetInt("disp_story", 2)
  Player.Touch("ButtonSprite(01_Home)", "Button(Dungeon)", "Tabs/Button(Normal)", "Area001", "Goblin Diggings")
  Expect(prefs.GetInt("dungeon_info_2"), 3)
end

function Roads.AStoryThatWasCutOffIsToldAgain()
  ToHomeWithStories()
  local prefs = MarloxLib.Qs.PlayerPrefs
  for _, mark in ipairs {"area_info_1", "dungeon_info_1", "dungeon_info_2"} do prefs.SetInt(mark, 0) end
  local function OpenDoor()
    prefs.SetInt("disp_story", 1)
    Player.Touch("ButtonSprite(02_Dungeon)", "Area001")
    Player.Until(function() return Fairy().IsRunning end)
  end
  OpenDoor()
  Player.Set("Story.Skip=false")
  Player.ToTitle()
  Player.Tap("Touch")
  Player.AwaitHome()
  OpenDoor()

  -- The back key ends what she says, and nothing behind her.
  Player.Back()
  Player.Settle()
  Expect(Fairy().IsRunning, false)
  Player.Await("Dungeon001")
  Expect(StoryManager.Instance:MakeStory("SO:A000001", nil), false, "the story for another time")
end

function Roads.AStoryThatWasCutOffOnAFloorIsToldWhenTheRunGoesOn()
  ToHomeWithStories()
  Player.Depart(14, 1)
  local function GoOn(isTelling)
    Player.AwaitScene("03_Game")
    if isTelling then Player.Until(function() return Fairy() and Fairy().IsRunning end, 30) end
    Player.Wait(0.5)
    Player.Start()
    Player.Set("Story.Skip=false")
    Player.AwaitScene("03_Game")
  end
  local function ExpectSilence()
    GoOn()
    Player.Wait(5)
    Expect(Fairy().IsRunning, false, "what has been heard")
  end
  GoOn(true)
  GoOn(true)
  Expect(Hear(), 1)
  ExpectSilence()

  local function MeetTheBoss()
    RogueLib.MapManager.Instance:SetNextStageId(1405)
    Player.Game():StairDown()
  end
  MeetTheBoss()
  Expect(Hear(), 3)
  MeetTheBoss()
  GoOn(true)
  Expect(Hear(), 1, "her advice")
  ExpectSilence()
end

function Roads.HomeHasRoomForTheNameOfEveryNextDungeon() -- in both languages
  Player.ToHome()
  local user, label, names = UserData.Instance, Player.Find("Button(Dungeon)/Next"), {}
  local function NameAt(place)
    user.AreaNo, user.DungeonNo = place // 4, place % 4
    ScriptMachine.SetActive(label, false)
    ScriptMachine.SetActive(label, true)
    return Player.Text("Button(Dungeon)/Next")
  end
  for place = 0, 15 do
    local name = NameAt(place)
    Expect(names[name], nil, "an earlier " .. name)
    names[name] = place
    Player.Look()
  end
  Expect(NameAt(16), "", "what is next in a land that is still closed")
end
