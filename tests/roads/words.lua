-- Pages, movies, tips and stories.

local function OpenTerms()
  Player.UseMedia()
  Player.ToTitle()
  Player.Tap("Touch")
  Player.Await("Terms")
  Player.Settle()
end

function Roads.ANewPlayerCanReadTheTerms() -- in both languages
  OpenTerms()
  Player.AwaitGone("WebViewObject/Loading")
  Expect(Player.Sees("WebViewObject/Failure"), false)
  Player.Look("words-terms")
  Player.Tap("Terms/Refuse")
  Player.AwaitGone("WebViewObject")
end

function Roads.AMarketIsAnsweredByNobodyWhoOnlyTapsOn() -- in both languages
  Player.UseMedia()
  Player.ToHome()
  Player.Touch("Button(Dungeon)", "Tabs/Button(Event)", "Event001", "ExchangeButton")
  Player.Wait(2)
  for _ = 1, 3 do
    Player.TapAt(508, 366)
    Player.Wait(0.6)
  end
  Player.Look("words-market")
  Expect(Player.Account().stats.exchange, nil, "what was bought")
  Player.TapAt(200, 350)
  Player.Until(function() return Player.Account().stats.exchange end, 2)
end

function Roads.AMovieTakesTheScreenUntilItIsTapped()
  Player.UseMedia()
  Player.ToTitle()
  local movies = MoviePlayerManager.Instance
  ScriptMachine.PlayMovie("none", true)
  Expect(movies.isPlay, false)

  ScriptMachine.PlayMovie("opening", false)
  Player.Wait(0.2)
  Player.TapAt(320, 500)
  Player.Back()
  Player.Wait(1)
  Expect(movies.isPlay, true, "a movie that cannot be skipped")
  Expect(Player.Sees("CommonDialog"), false, "the back key behind a movie")
  Expect(Player.Sees("Terms"), false)

  movies:PlayForHome("opening", "tavrolin://movie?mode=Full&pauseBGM=1&filename=opening&mode=Odd")
  Player.Wait(1.5)
  Player.Tap("MovieScreen/Pause")
  Player.Wait(10)
  Expect(SoundManager.Instance.IsLock, true)
  Player.Look("words-movie")
  Player.Tap("MovieScreen/Skip")
  Player.Until(function() return not movies.isPlay end, 1)
  Expect(SoundManager.Instance.IsLock, false)

  ScriptMachine.PlayMovie("opening", true)
  Expect(Player.Find("MovieScreen/Anywhere"):GetComponent("Picture").colour.a, 0, "what covers the movie")
  Player.Tap("MovieScreen/Anywhere")
  Player.Until(function() return not movies.isPlay end, 1)

  ScriptMachine.PlayMovie("opening", true)
  Player.Wait(0.2)
  Player.Back()
  Player.Until(function() return not movies.isPlay end, 1)
end

local function HearOut()
  for _ = 1, 40 do
    if not Player.Sees("FairyDialogManager") then return end
    Player.TapAt(320, 300)
    Player.Wait(0.4)
  end
  error("the fairy does not stop")
end

local function ToTheFairy()
  Player.ToTitle()
  Player.LoadScene("TestFairyDialog")
  Player.Await("FairyDialogManager")
  HearOut()
end

function Roads.TheFairyTellsStoriesAndTips() -- in both languages
  ToTheFairy()
  Player.Look("words-stories")
  for _, row in ipairs({"Story02", "EventStory"}) do
    Player.Tap(row)
    Player.Await("FairyDialogManager")
    HearOut()
  end
  Player.UseMedia()
  Player.Tap("Prologue")
  Player.Await("MovieScreen")
  Player.Tap("MovieScreen/Anywhere")
  Player.AwaitGone("MovieScreen")

  local closed = 0
  TipsDialog.Instance:OpenRandombyGroup("Tips:NONE", function() closed = closed + 10 end)
  Expect(Player.Sees("TipsDialog"), false)
  TipsDialog.Instance:OpenRandom(function() closed = closed + 1 end)
  Player.Wait(1)
  Player.Look("words-tip")
  Player.Back()
  Player.Back()
  Player.Wait(0.6)
  Expect(Player.Sees("TipsDialog"), false, "a tip that has faded keeps touches back")
  Expect(closed, 1)
end

function Roads.EveryTipFitsItsWindow() -- in both languages
  ToTheFairy()
  local longest = Player.Language() == "jp" and 14 or math.huge -- Japanese lines break where they are told to
  for _, group in ipairs({"Tips:TIPS", "Tips:DTIPS"}) do
    for number = 0, 99 do
      local title, message = StringManager.GetString(("%s%04d"):format(group, number)):match("(.-):(.*)")
      if title then
        TipsDialog.Instance:Open(title, message, nil, "閉じる")
        Player.Wait(0.4)
        Player.Look("words-last-tip")
        for line in message:gmatch("[^\n]+") do Expect(utf8.len(line) <= longest, true, line .. " in one line") end
      end
    end
  end
end

function Roads.TheTipsWindowShowsItsLinesInTurn() -- in both languages
  ToTheFairy()
  local tips = TipsDialogManager.Instance
  tips:ClearMessage()
  tips:AddMessage("[MAPCHIP:mc_item_emerald]1")
  for line = 2, 18 do tips:AddMessage(tostring(line)) end
  tips:DispMessage()
  Expect(Player.Sees("TipsDialogManager/Next"), false)
  Player.Await("TipsDialogManager/Next")
  Player.Look("words-present")
  for line = 1, 18 do
    Expect(Player.Text("TipsDialogManager/Message"), tostring(line))
    Player.Tap("TipsDialogManager/Next")
  end
  Expect(Player.Sees("TipsDialogManager"), false)
end

function Roads.AStoryIsAScriptOrAListOfSteps()
  ToTheFairy()
  local stories, ended = StoryManager.Instance, 0
  local function End() ended = ended + 1 end
  Expect(stories:MakeStory("SO:A999999", End), false)

  Expect(stories:MakeStory("SO:D000002", End), true)
  Player.Await("FairyDialogManager")
  Expect(ended, 0)
  HearOut()
  Player.Until(function() return ended == 1 end, 1)

  Expect(stories:MakeStory("SO:A000042", End), true)
  Player.Await("TipsDialogManager")
  Expect(ScriptMachine.IsTutorial(), true)
  Expect(Player.Reads("Hall of Altars"), true)
  Player.Tap("TipsDialogManager/Next")
  Player.Until(function() return not ScriptMachine.IsTutorial() end, 2)
  Expect(ended, 1)
end

-- Plays these steps as a story of the present scene.
local function Steps(json)
  local story = StoryManager.Instance
  Expect(story:MakeStory("SO:A000042", nil), true)
  local runner = Player.Component("TutorialController")
  runner:ClearTutorial()
  runner.json = '{"steps":[' .. json .. ']}'
  runner:DeserializeJson()
  Player.Wait(0.1)
end

function Roads.MoviesPlayInDialoguesStepsAndBeforeAScreen()
  Player.UseMedia()
  Player.ToHome()
  local movies = MoviePlayerManager.Instance
  ScriptMachine.MessageInHomeScene {"[MOVIE:opening]Afterwards"}
  Player.Await("MovieScreen")
  Player.TapAt(320, 300)
  Player.Until(function() return not movies.isPlay end, 60)
  Expect(Player.Reads("Afterwards"), true, "the line behind the movie")
  HearOut()

  local gold = Player.Account().gold
  Steps([[{"type":"TutorialMoviePlayer","fileName":"opening","isSkip":true},
    {"type":"TutorialTipsDialog","messages":["[GETGOLD:70]Yours"]}]])
  Player.Wait(1)
  Expect(Player.Sees("TipsDialogManager"), false, "the step after the movie")
  Player.Tap("MovieScreen/Anywhere")
  Player.Touch("TipsDialogManager/Next")
  Expect(Player.Account().gold, gold + 70)
  Expect(UserData.Instance.Gold, gold + 70)

  movies:PlayForHome("opening", "onNext=Gacha")
  Player.Tap("MovieScreen/Anywhere")
  Player.Await("PremiumOne")
end

function Roads.AStepLeavesTheHeroOneCellToGoTo()
  Player.ToDungeon(61)
  local function Place() return Player.Hero().position.x .. "," .. Player.Hero().position.y end
  local x, y, start = Player.Hero().position.x, Player.Hero().position.y, Place()
  Steps(('{"type":"TutorialMoveRestriction","x":%d,"y":%d}'):format(x + 1, y))
  Player.TapCell(-1, 0)
  Player.AwaitTurn()
  Expect(Place(), start)
  Player.TapCell(1, 0)
  Player.AwaitTurn()
  Expect(Place(), x + 1 .. "," .. y)
  Expect(Player.Scene(), "03_Game", "the scene after a story")
end
