-- The tower, from home to its treasure. What counts is the run on the server.

local kKeys, kFlask, kTail, kDrum, kFife, kToken, kCandy = 1013, 41, 42, 43, 44, 45, 46
local kHelper = 9 -- after five vorns and the three parts of the warden

local Touch = Player.Touch

local function Ok() Touch("CommonDialog/OkButton") end
local function Yes() Touch("CommonDialog/Ok2Button") end
local function User() return UserData.Instance end
local function Run() return PVPManagerParam.Instance.SoloDuelHistory end
local function Kept() return Player.Account().tower end
local function Owned(item) return Player.Account().items[tostring(item)] or 0 end

local function Members(partyNo)
  local members = {}
  for _, member in pairs(RogueLib.PVPEngine.Instance.enemyManager:FindAllEnemy()) do
    if member.pvpData.partyNo == partyNo and not member.pvpData.outside then table.insert(members, member) end
  end
  return members
end

-- With the strongest five of all cards, and Varko, a stranger whose first vorn bites for four cells of the gauge.
local function ToReady(dungeon, looks)
  local function Look(picture) if looks then Player.Look(picture) end end
  Touch("Button(Tower)")
  Look("towers")
  Touch(Player.Language() == "en" and "Tower of Echoes" or "こだまの塔")
  Look("climbs")
  Touch(dungeon)
  Look("helpers")
  Touch("Friend:556/Select", "SoloDuelReady(Clone)/Auto")
  Look("ready")
end

local function AwaitRest()
  Player.Until(function() return Player.CanTouch("Button(Start)") end, 60)
  Player.Settle()
end

local function Climb(dungeon)
  ToReady(dungeon)
  Player.Tap("Start")
  AwaitRest()
end

local function Use(item)
  Touch("UseButton:" .. User():FindStackItemById(item).Id)
  Yes()
end

local function Fight()
  Player.Tap("Button(Start)")
  Player.AwaitBattle()
end

local function Skip() Player.Tap("Sprite(Result)") end

local function Lose()
  Fight()
  for _, member in ipairs(Members(1)) do member.hitPoint, member.attack, member.defense = 1, 1, 1 end
  for _, member in ipairs(Members(2)) do member.attack, member.defense = 999, 999 end
  Skip()
  Player.Await("DialogGameOver", 30)
  Expect(Player.CanTouch("Container(SupportVorn)/CoverMedal:1"), false, "a call for help after the defeat")
  -- The offer to go on opens where the helpers stand, perhaps under a finger that still calls them.
  local emeralds = User().Emerald
  while not Player.Sees("Window(Continue)") do
    Player.TapAt(Player.X("CoverMedal:1"), Player.Y("CoverMedal:1") - 30)
    Player.Wait(0.2)
  end
  Player.TapAt(Player.X("CoverMedal:1"), Player.Y("CoverMedal:1") - 30)
  Player.Settle()
  Expect(User().Emerald, emeralds, "the emeralds of who taps on")
end

local function GiveUp(picture)
  Touch("Button(GiveUp)")
  if picture then Player.Look(picture) end
  Touch("Confirm/Yes")
end

local function AwaitResult()
  Player.Until(function() return Player.CanTouch("Panel(91_SoloDuelResultDialog)/Button (Home)") end, 60)
end

local function Leave() Player.Tap("Panel(91_SoloDuelResultDialog)/Button (Home)") end

-- A tap hurries the count and the opening.
local function TakeTreasure(picture)
  for _, step in ipairs({"counted", "opened"}) do
    Player.Await("SoloDuelTreasure(Clone)")
    Player.Wait(0.2)
    Player.TapAt(320, 300)
    Player.Settle()
    if picture then Player.Look(picture .. "-" .. step) end
    if step == "counted" then Player.Back() else Player.Tap("Button(Next)") end
  end
  Player.Settle()
end

function Roads.AClimbFromItsKeyToItsTreasure() -- in both languages
  Player.CountHooks [[
    .SetEventButtons .OnSoloDuelMainStart .OnSoloDuelDungeonStart .OnPushFrame .OnFrameActivate .OnFrameDeactivate
    PatchForTowerIntermissionStart .OpenMonsterDetail .CloseMonsterDetail .OnTowerBattleStart
    .OnTowerMonsterDead .SkipEnd .OnTowerBattleEnd .OnTowerContinue CalculateTreasurePoint
  ]]
  Player.ToHome(60)
  ToReady("Dungeon001", true)
  Player.Tap("Start")
  AwaitRest()
  Expect(Owned(kKeys), 9, "the keys")
  Expect(Player.Text("Label(TowerNowStage)"), "1/3")
  local leader = Members(1)[1]
  local attack = leader.attack
  Expect(leader.hitPoint, 2 * leader.maxHitPoint, "the hit points at the start")
  local foe = Members(2)[1]
  Expect(foe.pvpData.vorn.Attack, foe.attack, "what its details say of a foe")

  Use(kFlask) -- nobody is hurt
  Player.Look("no-effect")
  Ok()
  Use(kDrum)
  Player.Look("rest")
  Touch("Container(VornMedal1_IM)/Vorn:1")
  Player.Look("detail")
  Touch("Button(CloseDetails)")
  Use(kDrum) -- the details have not made it forget
  Ok()
  Fight()
  Expect(Members(1)[1].attack >= attack * 6 // 5, true, "a raised attack")
  Expect(Owned(kDrum), 9, "the drums")
  Expect(Owned(kFlask), 10, "the flasks")
  Expect(Kept().stats_info.count_used_items, 1, "the used items")
  Player.Wait(2)
  Player.Look("battle")
  Skip()

  -- A finger that still taps the battle's footer does not begin the next one.
  Player.Until(function()
    Player.TapAt(430, 1060)
    return Player.CanTouch("Button(Start)")
  end, 60)
  Player.Wait(0.6)
  Player.TapAt(430, 1060)
  AwaitRest()
  Expect(Player.Text("Label(TowerNowStage)"), "2/3")
  Expect(Members(1)[1].attack, attack, "the attack on the next floor")
  Lose()
  Player.Look("tower-continue")
  local emeralds = User().Emerald
  Player.Battle():ContinueSoloDuel()
  Player.Battle():ContinueSoloDuel()
  AwaitRest()
  Expect(Player.Account().emerald, emeralds - 1, "the emeralds on the server")
  Expect(User().Emerald, emeralds - 1, "the emeralds in the game")
  Expect(Player.Text("Label(TowerNowStage)"), "2/3")
  Expect(Members(1)[1].hitPoint, Members(1)[1].maxHitPoint, "the hit points after a continue")
  Fight()
  Skip()
  Player.Until(function() return Player.Battle():IsGameOver() end)
  Run().VornStatuses[0].Hp, Run().VornStatuses[1].Hp = 10, 0

  AwaitRest()
  Player.Look("recovered")
  Expect(Player.Sees("Label(ItemDesc)"), true, "the balloon of the recovery")
  leader = Members(1)[1]
  Expect(leader.hitPoint, 10 + leader.maxHitPoint // 5, "the hit points after a rest")
  Use(kFlask)
  Expect(leader.hitPoint > leader.maxHitPoint // 2, true, "a draught from the flask")
  Expect(Members(1)[2].hitPoint, 0, "what the fallen get of it")
  Use(kTail)
  Use(kFife)
  local whole, defense = Members(1)[2].maxHitPoint, leader.defense
  Fight()
  Expect(Kept().vorn_statuses[1].hp, whole, "the hit points on the server")
  Expect(Members(1)[1].defense >= defense, true, "a raised defence")
  Run().OverkillScore = Run().OverkillScore + 500 -- for the one challenge that this run can meet
  Skip()
  AwaitResult()
  Player.Look("cleared")
  Leave()
  TakeTreasure("treasure")
  Player.Look("helper")
  Touch("FriendInfo(Clone)/Back")
  Player.Look("challenge")
  Player.Tap("CommonDialog/OkButton")
  Player.AwaitHome()
  Expect(Kept(), nil, "the run")
  Expect(User().Gold, Player.Account().gold, "the gold")
  for index, isMet in pairs({[0] = false, false, true}) do
    Expect(User():IsMissionAchieved(51, index), isMet, "challenge " .. index)
  end
end

function Roads.AHugeBossKeepsItsWoundsAndFallsToAnAssist() -- in both languages
  Player.CountHooks [[
    .AppearBoss .StartSkillFever .BOSSDEAD .BossDead StoneWarden.setup StoneWarden.CreateAfter
    StoneWarden.AppearMotion StoneWarden.TurnStart StoneWarden.BeforeTurnStart
    StoneWarden.OverrideAttackSkillCommand StoneWarden.OverridePvpSkillCommand StoneWarden.OverrideMoveAction
    StoneWarden.BeforeSkillAttack StoneWarden.OnProtect StoneWarden.AfterAttacked StoneWarden.AfterAddDamage
    StoneWarden.DamageMotion StoneWarden.DeadMotion StoneWarden.EndSSAnimation
  ]]
  Player.ToHome(60)
  Climb("Dungeon003")
  Fight()
  Player.Wait(1)
  Player.Look("warden")
  Expect(Configure.GetBool("QT-3334", false), true, "what strikes a fist strikes the warden")
  for _, part in ipairs(Members(2)) do part.hitPoint, part.attack, part.defense = 700, 999, 999 end
  Skip()
  Player.Await("Window(Continue)", 30)
  GiveUp("withdraw")
  AwaitResult()
  Player.Look("withdrawn")
  Player.Deny("solo_duel/clear")
  Leave()
  Ok()
  Touch("CommonDialog/Cancel2Button")
  Player.Deny("")
  Leave()
  TakeTreasure()
  Player.Tap("FriendInfo(Clone)/Back")
  Player.AwaitHome()
  local left = Player.Account().wounded_bosses[0].boss_statuses[0].hp
  Expect(left <= 700, true, "a wound")

  Touch("Button(Tower)", Player.Language() == "en" and "Tower of Echoes" or "こだまの塔")
  Player.Look("wounded")
  Touch("ButtonSprite(01_Home)")
  Climb("Dungeon003")
  Expect(Members(2)[1].hitPoint, left, "the boss's hit points in the next run")

  -- The helper's shot is the last blow, and everybody catches the fever.
  Player.Set("SoloDuel.SkillFeverForceAllCombo=true")
  Use(kToken)
  Use(kCandy)
  Use(kCandy)
  Expect(Player.Reads(StringManager.T("System:SOLE_DUEL_ALREADY_USE_TITLE")), true, "why there is no second candy")
  Ok()
  Members(1)[1].hitPoint = 0
  Fight()
  Expect(RogueLib.PVPEngine.Instance.UsedCandy, 30, "the candy in the battle")
  local carried = RogueLib.PVPEngine.Instance:PushInfo().VornStatuses
  carried[0].MaxHp, carried[0].Hp = 999999, 999999
  RogueLib.PVPEngine.Instance:ResetBaseHp(carried)
  Expect(carried[0].Hp < 999999 and carried[0].Hp == carried[0].MaxHp, true, "a script's list is cut back in place")
  for _, member in ipairs(Members(1)) do member.attack, member.defense = 1, 999 end
  for _, part in ipairs(Members(2)) do part.hitPoint = 150 end
  local roster = RogueLib.PVPEngine.Instance.enemyManager
  local helper = roster:FindEnemy(kHelper)
  helper.attack = 400
  Player.Wait(1)
  local gauge = Run().AssistGauge
  Player.Tap("Container(SupportVorn)/CoverMedal:1")
  Expect(Run().AssistGauge, gauge - 400, "the gauge")
  Player.Look("armed")
  Player.Until(function() return Util.UIFindName("EffectAssistSkill(Clone)") end, 60)
  Player.Wait(0.8)
  Player.Look("assist")
  local function Place(no) return Player.Battle():GetEnemyObjectArray(no).position end
  Player.Until(function() return math.abs(Place(kHelper).x - Place(2).x) < 1 end, 5)
  roster:FindEnemy(kHelper + 1).pvpData.IsAssistPvpSkill = true -- called and paid just before the last blow
  gauge = Run().AssistGauge
  Player.Await("Panel(20_OverKill)", 30)
  Expect(Run().AssistGauge, gauge + 400, "the gauge once the fever brings everybody")
  Expect(Run().OverkillScore, 0, "the score of the last blow, which has struck several parts")
  for _, member in ipairs(Members(1)) do member.attack = 100 end
  Player.Wait(2)
  Player.Look("fever")
  Run().AssistGauge = 1200
  for i = 1, 3 do Player.Tap("Container(SupportVorn)/CoverMedal:" .. i) end
  Expect(Run().AssistGauge, 1200, "the gauge after helpers who come by themselves")
  Player.TapAt(320, 600)
  Player.Wait(0.2)
  Expect(Player.Sees("Label(Souls)"), false, "a tap shows the souls, which are too large now")
  Expect(Player.Battle().MessageWindowText ~= "", true, "a word on the fever")
  local score = Run().OverkillScore
  Player.Until(function() return Run().OverkillScore > score end, 30)
  Player.Wait(0.4)
  Player.Look("over-kill")

  -- Called when the last of the party has the turn, a helper does not come, and is not paid.
  Player.Until(function() return roster.nowTurnEnemyNo == #Members(1) end, 60)
  helper.pvpData.IsUsePvpSkill, helper.pvpData.IsAssistPvpSkill = false, false
  Player.Tap("Container(SupportVorn)/CoverMedal:1")
  Expect(Run().AssistGauge, 800, "the gauge after a late call")
  Player.Until(function() return Player.Battle():IsGameOver() end, 90)
  Player.Wait(1)
  Player.Look("tower-fallen")
  AwaitResult()
  local kept = Kept()
  Expect(kept.assist_gauge, 1200, "the gauge on the server")
  Expect(kept.overkill_score, Run().OverkillScore, "the score on the server")
  Expect(kept.stats_info.count_killed_boss, 1, "the bosses")
  Expect(#Player.Account().wounded_bosses, 0, "the wounded bosses")
end

function Roads.ARunIsResumedRefusedAndGivenUp()
  Player.ToHome(60)
  Player.Deny("solo_duel/start")
  ToReady("Dungeon001")
  Player.Tap("Start")
  Ok()
  Player.Deny("")
  Player.Tap("Start")
  AwaitRest()
  Expect(Owned(kKeys), 9, "the keys")

  -- A refused intermission is the same one again: the drum stays used, and is paid once.
  Use(kDrum)
  Player.Deny("solo_duel/inter_mission")
  Player.Tap("Button(Start)")
  Player.Tap("CommonDialog/OkButton")
  Player.Deny("")
  AwaitRest()
  Fight()
  Expect(Owned(kDrum), 9, "the drums")
  Expect(Kept().stats_info.count_used_items, 1, "the used items")

  -- A refused result is sent again before the next floor.
  Player.Deny("solo_duel/result")
  Skip()
  Player.Await("CommonDialog/OkButton", 60)
  Player.Deny("")
  Player.Tap("CommonDialog/OkButton")
  AwaitRest()
  local gauge = Run().AssistGauge
  Use(kDrum)
  local attack = Members(1)[1].attack
  Fight()

  -- Closed in the middle of the second floor, it begins that floor again, with what was used for it.
  Player.Start()
  Player.AwaitScene("05_Pvp")
  AwaitRest()
  Expect(Player.Text("Label(TowerNowStage)"), "2/3")
  Expect(Run().AssistGauge, gauge, "the gauge")
  Expect(Members(1)[1].attack, attack, "the raised attack")
  Use(kDrum)
  Ok()
  Expect(Owned(kDrum), 8, "the drums")
  Expect(MarloxLib.Qs.PlayerPrefs.GetBool("is_auto_load"), false, "the guard against a crash")

  -- Closed with the party down, it offers the continue.
  Lose()
  Player.Start()
  Player.Await("Window(Continue)", 60)
  Player.Deny("solo_duel/do_continue")
  Player.Tap("Button(Continue)")
  Ok()
  User().Emerald = 0
  Touch("Button(Continue)", "NoEmerald/Ok")
  Expect(Player.Requests("solo_duel/do_continue"), 1)
  GiveUp("give-up")
  AwaitResult()
  Player.Look("lost")
  Player.Deny("solo_duel/retire")
  Leave()
  Ok()
  Player.Look("unreported")
  Touch("CommonDialog/Cancel2Button")
  Player.Deny("")
  Leave()
  Player.AwaitHome()
  Expect(Kept(), nil, "the run")

  Climb("Dungeon001")
  Touch("Button(Retire)")
  Player.Look("retire")
  Player.Tap("CommonDialog/Ok2Button")
  Player.AwaitHome()
  Expect(Kept(), nil, "the run")
  Expect(Player.Account().emerald, 1000, "the emeralds")
end

function Roads.ClosingTheGameInTheTowerGivesAndTakesNothing()
  local function Outcome()
    local ahead = Player.Battle().outcome
    return table.concat({ahead.p1hp, ahead.p2hp, ahead.turn, ahead.mvpVornId}, " ")
  end
  Player.ToHome(60)
  Climb("Dungeon001")
  Player.Start()
  AwaitRest()
  Expect(Members(1)[1].hitPoint, 2 * Members(1)[1].maxHitPoint, "the hit points at the start")
  Fight()
  Skip()
  Player.Until(function() return Player.Battle():IsGameOver() end)
  Run().VornStatuses[0].Hp = 10
  AwaitRest()
  local rested = Members(1)[1].hitPoint
  Expect(rested < Members(1)[1].maxHitPoint, true, "room for more")
  Fight()
  local outcome = Outcome()
  Player.Start()
  Player.AwaitScene("05_Pvp")
  AwaitRest()
  Expect(Members(1)[1].hitPoint, rested, "the hit points after the same rest")
  Fight()
  Expect(Outcome(), outcome, "the outcome of the same battle")

  -- Lost, though everybody stands.
  RogueLib.PVPEngine.Instance.rule.maxTurn = 1
  for _, member in ipairs(Members(1)) do member.attack, member.defense = 1, 999 end
  for _, foe in ipairs(Members(2)) do foe.maxHitPoint, foe.hitPoint, foe.attack = 9999, 9999, 1 end
  Skip()
  Player.Await("Window(Continue)", 30)
  Expect(Members(1)[1].hitPoint > 0, true, "somebody who stands")
  Player.Start()
  Player.Await("Window(Continue)", 60)
  Player.Settle()
  local emeralds = Player.Account().emerald
  Player.Tap("Button(Continue)")
  Player.Until(function()
    local isOffered = Player.Sees("DialogGameOver/Shade")
    assert(isOffered or Player.Sees("Panel(Loading)"), "the lost battle flashes")
    return not isOffered
  end)
  AwaitRest()
  Expect(Player.Account().emerald, emeralds - 1, "the emeralds")
  local luck = MarloxLib.Qs.PlayerPrefs.GetInt("tower_battle_seed")
  Fight()
  Expect(MarloxLib.Qs.PlayerPrefs.GetInt("tower_battle_seed") ~= luck, true, "another luck for the price")
end

-- Its luck could be drawn again.
function Roads.NoBattleOfAClimbBeginsOnAFullDisk()
  Player.ToHome(60)
  Climb("Dungeon001")
  Player.ExpectError("cannot ") -- write, delete
  Player.FillDisk(true)
  Player.Tap("Button(Start)")
  Player.Await("CommonDialog(Clone)")
  Expect(Player.Reads("make room"), true, "that the game asks for room")
  Player.FillDisk(false)
  Player.Start()
  AwaitRest()
  Fight()
end

function Roads.ClosingTheGameInTheFirstBattleDoublesNothingAgain()
  Player.ToHome(60)
  Climb("Dungeon001")
  local start = Members(1)[1].hitPoint
  Fight()
  Player.Start()
  Player.AwaitScene("05_Pvp")
  AwaitRest()
  Expect(Members(1)[1].hitPoint, start, "the hit points")
  Fight()
end

function Roads.ATowerWithoutContinuesOffersNone()
  Player.ToHome(60)
  StageDataManager.Instance:GetDungeonData(51).NoContinue = true
  Climb("Dungeon001")
  Fight()
  for _, member in ipairs(Members(1)) do member.hitPoint, member.attack, member.defense = 1, 1, 1 end
  for _, member in ipairs(Members(2)) do member.attack, member.defense = 999, 999 end
  Skip()
  AwaitResult()
  Leave()
  Player.AwaitHome()
  Expect(Kept(), nil, "the run")
end

-- Closed before its treasure, a run that is decided comes back to its end, and to no battle.
function Roads.ARunThatIsDecidedKeepsItsTreasure()
  Player.ToHome(60)
  Climb("Dungeon003")
  Lose()
  for _ = 1, 2 do
    Player.Start()
    Player.Await("Window(Continue)", 60)
    Player.Settle()
  end
  GiveUp()
  AwaitResult()
  Expect(Player.Sees("Withdrawn"), true, "a withdrawal from a huge boss")
  Leave()
  TakeTreasure()
  Player.Tap("FriendInfo(Clone)/Back")
  Player.AwaitHome()

  Climb("Dungeon003")
  Fight()
  for _, part in ipairs(Members(2)) do part.hitPoint, part.defense = 1, 1 end
  Members(1)[1].maxHitPoint, Members(1)[1].hitPoint = 900, 450 -- hurt, though it has more than it came with
  Skip()
  AwaitResult()
  for _ = 1, 2 do
    Player.Start()
    AwaitResult()
  end
  Expect(Player.Sees("Won"), true, "the victory")
  Leave()
  TakeTreasure()
  Expect(Player.Body("solo_duel/clear"):match('"=tower_full_hp",(%d)'), "0", "whether all were whole")
  Player.Tap("FriendInfo(Clone)/Back")
  Ok() -- a challenge is met
  Player.AwaitHome()
  Expect(Player.Account().stats.tower_clear, 1, "the climbs")
end

-- After a start that never reached the tower, the title asks.
function Roads.TheTitleAsksAboutARunThatMayHaveCrashed()
  local function Answer(button)
    MarloxLib.Qs.PlayerPrefs.SetBool("is_auto_load", true)
    Player.ToTitle()
    Player.Tap("Touch")
    Player.Tap("CommonDialog/" .. button)
  end
  Player.ToHome(60)
  Climb("Dungeon001")
  local id = Kept().id
  Answer("Ok2Button")
  Player.AwaitScene("05_Pvp")
  AwaitRest()
  Expect(Run().Id, id, "the run that is resumed")
  Answer("Cancel2Button")
  Player.AwaitHome()
  Expect(Player.Body("solo_duel/retire"), ('{"id":%d}'):format(id))
  Expect(Kept(), nil, "the run")
end

-- For scripts and developers: a stage without its intermission, and the timed choice of an assist.
function Roads.ScriptsHearOfTheRunAndMaySkipTheIntermission()
  Player.ToHome(60)
  Player.Script([[
    local heard = {}
    for _, name in ipairs({"OnSoloDuelMainStart", "OnSoloDuelDungeonStart", "OnTowerBattleEnd", "OnTowerContinue"}) do
      Hooks[name] = function() heard[name] = true end
    end
    function PatchForTowerIntermissionStart() heard.Patch = true end
    function CalculateTreasurePoint() return { 7, "none of these is a bonus" } end
    function Heard(count)
      for _ in pairs(heard) do count = count - 1 end
      assert(count == 0, "a hook was not called")
    end]])
  Climb("Dungeon003")
  Lose()
  Player.Tap("Button(Continue)")
  AwaitRest()
  Player.Script("Heard(5)")

  Preferences.SetString("tower_battle_param_save_data", "saved")
  Preferences.SetInt("dev_duel_assist_mode", 1)
  Player.Set("Dev=true")
  Player.LoadScene("05_Pvp")
  Player.AwaitBattle()
  Expect(Player.Requests("solo_duel/inter_mission"), 2)
  Player.Until(function() return Player.CanTouch("Container(SupportVorn2)/CoverMedal:1") end)
  Player.Look("timed-assist")
  Player.Until(function() return not Player.CanTouch("Container(SupportVorn2)/CoverMedal:1") end)
  for _, part in ipairs(Members(2)) do part.attack = 999 end
  Skip()
  Player.Until(function() return Preferences.GetString("tower_battle_param_save_data") == "" end, 30)
  Player.Await("Window(Continue)", 30)
  GiveUp()
  AwaitResult()
  Leave()
  Player.Await("SoloDuelTreasure(Clone)")
  Player.Settle()
  Expect(Player.Text("Points/Value"), "0")
end

function Roads.TheTowersHaveTheirOwnSkyEachTime()
  Player.ToHome()
  for _ = 1, 2 do -- the second time, their screen is at hand at once
    Touch("Button(Tower)")
    Expect(Player.Sees("Sprite (WindowBack):solo_duel"), true, "the sky of the towers")
    Touch("ButtonSprite(01_Home)")
  end
end

function Roads.KeysThatHaveComeBackAreNotSold()
  Player.ToHome(60)
  Touch("Button(Tower)")
  User():FindStackItemById(kKeys).Num = 0 -- as yesterday, when the screen was opened
  Touch("Keys/Plus")
  Expect(Player.Sees("CommonDialog/Ok2Button"), false, "an offer")
  Expect(Player.Text("Keys/Label"), "10/10")

  Player.ChangeAccount{items = {}}
  User():FindStackItemById(kKeys).Num = 0
  Touch("Keys/Plus")
  Yes()
  Ok()
  Expect(Owned(kKeys), 3, "the keys")
end

function Roads.KeysAndAPartyComeBeforeTheStart()
  Player.ToHome(60)
  Touch("Button(Tower)", "Button(Equip)")
  Player.Back()
  Player.Settle()
  Touch("Button(About)")
  local isShown = false
  for _, call in pairs(Player.DeviceCalls()) do isShown = isShown or call:find("about_tower/") ~= nil end
  Expect(isShown, true, "the page about the tower")
  Player.Back()
  Player.Settle()
  Touch("Spire of Storms")
  Player.Look("spire")
  Touch("Button(Assist)", "ButtonSprite(01_Home)")
  ToReady("Dungeon002")
  Touch("Right", "Start") -- the second party is empty
  Ok()
  Touch("Left")
  Player.ChangeAccount{items = {}}
  User():FindStackItemById(kKeys).Num = 0
  Touch("Start")
  Player.Look("no-keys")
  Yes()
  Ok()
  Expect(Owned(kKeys), 3, "the keys")
  Expect(Player.Requests("solo_duel/start"), 0)

  -- A link knows no friend, and starts nothing.
  Touch("ButtonSprite(01_Home)")
  Player.Script('WindowManager.PushFrameL("SoloDuelReady", nil)')
  Player.Settle()
  Touch("Start")
  Expect(Player.Requests("solo_duel/start"), 0)

  -- Closed while it hurries, the treasure leaves time as it was.
  Touch("ButtonSprite(01_Home)")
  local function Pace() -- the game time of one frame
    local times = {}
    Player.Until(function()
      table.insert(times, ScriptMachine.GetNow())
      return #times == 3
    end)
    return times[3] - times[2]
  end
  local usual = Pace()
  Player.Script('WindowManager.ShowModalFrameL("SoloDuelTreasure", nil):Subscribe(function() end)')
  Player.Wait(1)
  Player.TapAt(320, 300)
  Expect(Pace() > 5 * usual, true, "a hurry")
  WindowManager.CloseModalFrame()
  Player.Settle()
  Expect(Pace() < 2 * usual, true, "the usual pace")

  -- The server has some again, since a new day has begun; and a look at the duels on the way does no harm.
  ToReady("Dungeon001")
  WindowManager.PushFrameL("PvpReady", nil)
  Player.Settle()
  Player.Back()
  Player.Settle()
  User():FindStackItemById(kKeys).Num = 0
  Player.Tap("Start")
  AwaitRest()
  Player.TouchAtRandom(900, 27)
end

function Roads.ScriptsHearOfFistsAndOfAFallInAFever()
  Player.CountHooks "WardenFist.AttackMotion StoneWarden.Pound .DEAD1"
  Player.ToHome(60)
  Climb("Dungeon003")
  Fight()
  for _, member in ipairs(Members(1)) do member.attack, member.defense = 1, 999 end
  local function Calls(name) return MarloxLib.Qs.PlayerPrefs.GetInt("calls of " .. name, 0) end
  Player.Until(function() return Calls("WardenFist.AttackMotion") > 0 end, 90)
  RogueLib.PVPEngine.Instance:SendOverKillTurnStart()
  for _, member in ipairs(Members(1)) do member.hitPoint, member.defense = 1, 1 end
  Player.Until(function() return Calls("Hooks.DEAD1") > 0 end, 90)
end

function Roads.AFeverThatIsSkippedLeavesNothingOnTheNextFloor()
  Player.ToHome(60)
  Climb("Dungeon001")
  Fight()
  RogueLib.PVPEngine.Instance.OverKillNoList = {1, 2, 3}
  Player.Queue("NOTIFICATION", "A12", {target = 1})
  Player.Queue("NOTIFICATION", "E100", {target = 1})
  -- Whom the fever throws back is struck there by the rest of it.
  local ghost = Members(2)[1]
  ghost.hitPoint, ghost.IsGhost = 0, true
  local figure, from = Player.Battle():GetEnemyObjectArray(ghost.enemyNo), ghost.position
  local x = figure.position.x
  Player.Battle():UpdateEnemy(ghost.enemyNo, from, RogueLib.POINT(from.x + 1, from.y))
  Player.Until(function() return figure.position.x == x + 100 end, 1)
  Player.Wait(0.1)
  Player.Battle():OnResult()
  AwaitRest()
  Expect(Player.Sees("AuraObject"), false, "a star")
end
