-- The developers' tools.

local Hero, Game = Player.Hero, Player.Game

local function Go(...)
  for _, name in ipairs { ... } do
    Player.Tap(name)
    Player.Wait(0.2)
  end
end

local function AtHome(...)
  Player.Settle()
  Go("Button(Debug)", ...)
end

local function Logged()
  local lines = {}
  for _, line in pairs(Player.Component("Pelquin.LogHandler").logList) do lines[#lines + 1] = line end
  return table.concat(lines, "|")
end

function Roads.CheatsChangeTheRunOnlyForDevelopers()
  Player.ToDungeon(1, 7)
  ScriptMachine.SetActive(Util.UIFindName("Button(Debug)"), true)
  local function More(...) Go("Other", ...) end
  Go("Button(Debug)")
  Player.Look("cheats")

  Hero().hitPoint, Hero().satiety = 1, Hero().maxSatiety - 20
  Player.Set("Dev=false")
  Go("PlusHP")
  Expect(Hero().hitPoint, 1)
  Player.Set("Dev=true")
  Go("PlusBP", "PlusHP", "PlusTurn", "SkillON", "Muteki")
  Expect(Hero().hitPoint, Hero().maxHitPoint)
  Expect(Hero().satiety, Hero().maxSatiety)
  Expect(Hero().equippedVorns[0].burstPoint > 0, true)
  Expect(Hero().equippedVorns[2].skillCooldown, 0)
  Expect(Hero().invincibleRateCount, 127)
  Go("Muteki")
  Expect(Hero().invincibleRateCount, 0)
  Player.Send(Player.Component("DebugWindowManager"), "OnButtonPvpWin") -- not in this scene

  local maximum = Hero().maxHitPoint
  More("HP9999：ON")
  Expect(Hero().hitPoint, 9999)
  More("HP9999：OFF")
  Expect(Hero().hitPoint, maximum)
  More("ダメージ9999：ON")
  More("ダメージ9999：OFF")
  for _, cheat in ipairs { { "乱数", "Game.NoRandom", "true", "false" },
                           { "敵からのダメージ1", "Game.DebugFixEnemyDamage", "1", "0" } } do
    More(cheat[1] .. "：ON")
    Expect(Configure.Get(cheat[2], ""), cheat[3])
    More(cheat[1] .. "：OFF")
    Expect(Configure.Get(cheat[2], ""), cheat[4])
  end
  More("敵情報表示")
  More("千里眼（●ｖ●）")
  More("状態変化", "倍速", "毒", "BackButton")
  Expect(Hero().hasteRateCount + Hero().poisonRateCount, 20)
  local skill = Hero().equippedVorns[1].vorn.Skill.Id
  More("スキル一覧", "スキルID: 0〜", "DebugButton(Clone)#1", "2にセット")
  Expect(Hero().equippedVorns[1].vorn.Skill.Id ~= skill, true)
  More("ソウル一覧", "ソウルID: 100〜", "DebugButton(Clone)#1", "1にセット")

  local gold, carried = Hero().gold, RogueLib.PlayerManager.Instance:GetItemNum()
  Go("Item", "ゴールド", "薬", "DebugButton(Clone)#1", "BackButton")
  Expect(Hero().gold, gold + 10000)
  Expect(RogueLib.PlayerManager.Instance:GetItemNum(), carried + 1)

  local function Foe() return Game():GetLiveEnemys()[0] end
  Foe().hitPoint = 1
  Go("Reset", "Window/Close")
  Player.Wait(3)
  Player.AwaitTurn()
  Expect(Foe().hitPoint, Foe().maxHitPoint, "the hit points of a new floor's enemy")
  local pilot = Player.Component("AutoPilotGameManager")
  pilot:AutoReset()
  Player.Until(function() return pilot.counter == 1 end, 30)
  Player.AwaitTurn()
  Expect(Game().stageNo, 1)
  Go("Button(Debug)")

  Player.Set("Game.DebugPlayer.Position=true\nGame.DebugEnemy.HitPoint=true\nGame.DebugEnemy.ActionMode=true")
  Go("Skip", "Window/Close")
  Player.AwaitTurn()
  Expect(Game().stageNo, 2)
  Expect(Player.Reads(("Position:(%d, %d)"):format(Hero().position.x, Hero().position.y)), true)
  local enemy = Foe()
  Hero():MoveToFromLua(enemy.position.x, enemy.position.y, 0)
  Player.AwaitTurn()
  Expect(Player.Reads(("No:%d(%d)\nMode:"):format(enemy.enemyNo, enemy.excelId)), true)
  Player.Look("overlays")

  Go("Button(Debug)", "Other", "ショートカット")
  Expect(Player.Reads("(103)"), true)
  Go("リザルト")
  Player.AwaitScene("04_Result")
end

function Roads.TheGamePlaysItself()
  Player.CountHooks [[
    FilterDownloadFiles MasterLoading Title.Start GetEyeCatchVorn pqPatchURL .EndSceneChange .OnRequest
    .MessagePatch .UpdateInHomeScene .OnSpecialCutin .SetDungeonButtons .OnInitPlayer .UpdateInGameScene
    .RogueEngineBeforeRun .RogueEngineAfterRun ActionAutoPlay RecordWalkData ClearWalkData .UpdateInResultScene
  ]]
  Player.Set("Dev=true")
  Player.ToHome()
  Player.ChangeAccount { area_no = 0, dungeon_no = 0 }
  AtHome("Autoplay:0")
  AtHome("Autoplay:1")
  MarloxLib.Qs.PlayerPrefs.SetInt("area_info_1", 2) -- a story would keep the pilot from its buttons
  Player.ToTitle()
  Player.Tap("Touch")
  Player.AwaitScene("03_Game")
  Player.Until(function() return Game().IsAutoPlayFlag end, 30)
  -- The pilot's own skips are quicker than playing.
  while Player.Scene() == "03_Game" do
    local pilot = Player.Component("AutoPilotGameManager")
    if pilot and pilot.IsSkipDue then pilot:AutoSkip() end
    Player.Wait(1)
  end
  Player.AwaitScene("02_Home")
  Expect(Player.Requests("game/result"), 1)
  Player.AwaitScene("03_Game")
end

function Roads.HomeShowsTranslatorsAllThereIs()
  Player.Set("Dev=true")
  Player.ToHome()
  AtHome("Event Button", "Show all EVENT")
  Expect(Player.Reads("(41)"), true)
  AtHome("Event Button", "Show event exchange")
  Expect(Player.Reads("(11)") and not Player.Reads("(41)"), true)
  Player.Look("all-events")
  AtHome("Show Pack items", "EmeraldNotice/Buttons/Close")
  Expect(Player.Sees("ButtonPackBase(Clone)#3"), true)
  Player.Look("all-packs")
  Go("ButtonSprite(01_Home)")

  AtHome("位置情報test", "Latitude/Up")
  local real = Player.Text("Latitude/Value")
  Go("Diabled")
  Expect(Player.Text("Latitude/Value"), ("%07.3f"):format(real + 0.001))
  Expect(Player.Text("Longitude/Value"), "139.770")
  Player.Look("location")
  Go("Window/Close")

  AtHome("画面Test", "Vorn viewer", "By100/Up")
  Player.Wait(3)
  Player.Look("viewer")
  Go("ButtonSprite(01_Home)")
  AtHome("画面Test", "Vorn viewer")
  Expect(Player.Text("VornViewer(Clone)/Number"), "0101")

  Go("ButtonSprite(01_Home)")
  Player.WillType("15059")
  AtHome("Vorn check", "Start from ID...")
  Player.Until(function() return Player.Reads("  15059(") end)
  Player.Settle()
  Player.Back()
  Player.Until(function() return Player.Sees("MonsterDetail") and not Player.Reads("  15059(") end)
  Player.ToHome()
  AtHome("Vorn check", "Check missing gfx")
  Expect(Player.Sees("MonsterDetail"), false)

  AtHome("Language", "jp")
  Player.AwaitHome()
  Expect(Player.Reads("ホーム"), true)
end

function Roads.TestScenesTryTheirSubjects()
  Player.Set("Dev=true")
  Player.ToHome()
  AtHome("Test scenes", "TestAgility")
  Player.AwaitScene("TestAgility")
  Go("Enemy/Turn") -- not its turn
  Expect(Player.Text("Player/Title"), "○ Player")
  Go("Player/Haste")
  Expect(Player.Text("Enemy/Status"), "Status:Haste:10")
  Go("Enemy/Slow")
  Expect(Player.Text("Player/Status"), "Status:Slow:5")
  Player.Look("agility")
  Go("Back")

  Player.AwaitHome()
  AtHome("Test scenes", "TestDebug")
  Player.AwaitScene("TestDebug")
  Player.Until(function() return Logged():find("TestSubAsset(Clone)", 1, true) end)
  Go("hoge3", "BackButton", "Register", "Copy", "Copy")
  Expect(Logged():match("hoge3|close!|.*HogeSample|.*HogeSample2|script was enabled") ~= nil, true)
  Expect(Player.Sees("Star(Clone)#2"), true)
  Go("Direction")
  Expect(Logged():match("^6 NORTHWEST|7 NORTH|0 NORTHWEST|.*|7 NORTH$") ~= nil, true)
  Go("PathFinder")
  Expect(Logged():match("%(7, 2%)|.*%(9, 1%)|.*|%d+$") ~= nil, true)
  Player.Component("Pelquin.LogHandler").show = true
  Player.Look("tests")
  Go("Back")

  Player.AwaitHome()
  AtHome("Test scenes", "TestBanner")
  Player.AwaitScene("TestBanner")
  Player.Until(function() return Player.Find("Sheet"):GetComponent("Picture").width == 480 end, 120)
  Player.Look("banner")
end

function Roads.CheatsDecideABattle()
  Player.Set("Dev=true\nPvpAutoTest=true")
  Player.ToBattle("PVPplay", Player.NewDuel(Player.AsDuellist()))
  Player.AwaitBattle()
  local function Members(party) return RogueLib.PVPEngine.Instance.characters:FindInParty(party) end
  local function Cheat(name) Player.Send(Player.Component("DebugWindowManager"), "OnButton" .. name) end
  Go("Button(Debug)")
  Player.Look("battle-cheats")
  for _, name in ipairs { "PlusHP", "Skip", "PvpCharge", "PvpFever", "PvpMuteki", "PvpWeak" } do Cheat(name) end
  for _, member in pairs(Members(1)) do Expect(member.enemyClass.invincibleRateCount, 127) end
  for _, member in pairs(Members(2)) do Expect(member.enemyClass.hitPoint, 1) end
  Expect(Configure.GetBool("SoloDuel.SkillFeverForceAllCombo", false), true)
  for party, name in ipairs { "PvpLose", "PvpWin" } do
    Cheat(name)
    for _, member in pairs(Members(party)) do Expect(member.enemyClass.hitPoint, 0) end
  end
  -- So it ends otherwise than its simulation did, which the unattended test is there to notice.
  Player.AwaitScene("02_Home")
  local report = "Error PVP %[GameOver%]! id:%d+ seed:%-?%d+ cnt:%d+ p1=%d+:0 p2=%d+:0 turn:%d+:%d+</b></color>\n$"
  Expect(Player.File("pvplog.txt"):find(report) ~= nil, true, Player.File("pvplog.txt"))
end

function Roads.DuelsFollowEachOtherUnattended()
  Player.Set("PvpAutoTest=true")
  Player.AsDuellist()
  Player.Tap("Touch")
  Player.Until(function() return Player.Requests("pvp/battle_result") == 2 end, 600)
  Expect(Player.File("pvplog.txt"), nil, "the differences")
end

function Roads.TheSamplesForMakersWork()
  local function Part(name, class) return Player.Find(name):GetComponent(class) end
  local function Changes(what, read)
    local first = read()
    for _ = 1, 25 do
      Player.Wait(0.1)
      if read() ~= first then return end
    end
    error(what .. " stands still")
  end
  Player.Set("Dev=true")
  Player.ToHome()
  Changes("home's sky", function() return Part("Clouds", "Picture").textureRect.x end)
  Player.Look("clouds")
  AtHome("Lua", "Fairy's poses")
  Player.Until(function() return Player.Reads("PTN 1") end)
  Go("FairyDialogManager/Skip")
  AtHome("Test scenes", "TestWidgets")
  Player.AwaitScene("TestWidgets")
  Player.Wait(0.5)
  Player.Look("widgets")
  for _, moving in ipairs {
    { "Size/Bar", "Sprite", "width" }, { "Frames/Zoom", "Sprite", "spriteName" },
  } do
    Changes(moving[1], function() return Part(moving[1], moving[2])[moving[3]] end)
  end
  Changes("the tint", function() return Part("Tint/Disc", "Sprite").colour.r end)
  Changes("the ball's shape", function() return Player.Find("Ball").scale.y end)
  Player.Wait(2)
  Changes("the rewound animation", function() return Part("Rank", "Sprite").spriteName end)
  Expect(Part("Stars", "Sprite").spriteName, "stars_6")
  Expect(Part("Follower", "Sprite").depth, 17)
  Go("Again")
  Changes("the animation that plays again", function() return Part("Stars", "Sprite").spriteName end)
  Go("Equip", "Lower", "Invert", "Chime", "Show")
  Expect(Player.Sees("Spark") and Player.Sees("Worn") and not Player.Sees("Panes/Story"), true)
  Player.Look("widgets-touched")
  Player.AwaitGone("Spark")
  Go("Back")

  Player.AwaitHome()
  AtHome("Stage", "99:Test Ground")
  Player.Touch("Departures/Button(Start)")
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
  Changes("the rain", function() return Part("bgFront_0", "Picture").textureRect.y end)
  Expect(Part("bgFront_1", "ClipPlayer").isPlaying, true)
  Player.Look("storm")
  Go("Button(Debug)", "Other", "Lua", "Sample lesson")
  Player.Await("TipsDialogManager")
  Expect(Player.IsGrey("Button(Item)"), true)
  Player.Look("sample-lesson")
  Player.Touch("TipsDialogManager/Next")
  Player.TapCell(-1, 0)
  Player.AwaitTurn()
  Expect(Hero().position.x, 11, "the hero's column after a forbidden step")
  Player.TapCell(1, 0)
  Player.Touch("DebugWindow/Close")
  Player.Until(function() return Player.Reads("ends the sample") end)
  Go("FairyDialogManager/Skip")
  Player.Until(function() return not TutorialController.isTutorial end)
  Expect(Player.CanTouch("Button(Item)"), true)
  -- That step was onto the plate that turns the rain red and stops the lightning.
  Expect(Part("bgFront_0", "Picture").colour.b < 0.5, true)
  Expect(Part("bgFront_1", "ClipPlayer").isPlaying, false)
end
