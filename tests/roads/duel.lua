-- The scene of party battles, by duels and their replays.

local Battle = Player.Battle
local REPORT = "pvp/battle_result"
local WEAKEST_RIVAL, TOUGH_RIVAL = 551, 554
local AT_ONCE = 99 -- a speed at which no wait lasts longer than a frame

local function Total(party) return Battle().pvpengine.partys:Get1(party):GetTotalHitPointNow() end
local function Turn() return Battle().pvpengine.rule.nowTurn end
local function Ending(own, other, turn) return ("%d to %d in turn %d"):format(own, other, turn) end
local function Foreseen() return Ending(Battle().outcome.p1hp, Battle().outcome.p2hp, Battle().outcome.turn) end

local function Reported(key) return tonumber(Player.Body(REPORT):match('"' .. key .. '":"?(-?%d+)')) end

local function WatchToEnd(speed)
  Player.AwaitBattle()
  if speed then Battle():SetSpeedRate(speed) end
  Player.Until(function() return Battle():IsGameOver() end, 3000)
  return Ending(Total(1), Total(2), Turn())
end

-- The record with the first arena and this seed.
local function Fixed(record, seed)
  return (record:gsub('"stage_id":%s*%d+', '"stage_id":9101'):gsub('"seed":%s*"[^"]*"', '"seed":"' .. seed .. '"'))
end

-- How fast game time passes.
local function Pace()
  local start = ScriptMachine.GetNow()
  Player.Wait(0.5)
  return math.floor((ScriptMachine.GetNow() - start) * 4 + 0.5) / 2
end

local function LookAndClose(window, picture)
  Player.Await(window)
  Player.Wait(0.6)
  Player.Look(picture)
  Player.Tap(window .. "/Ok")
  Player.AwaitGone(window)
end

function Roads.AWonDuelIsShownRewardedAndReplayed() -- in both languages
  Player.CountHooks ".PvpEnginePreStart .UpdateInPVPScene .TurnStart .OnSetPvpEvent .OnSetReward"
  local vorns = Player.AsDuellist(60)
  local league = Player.Account().season
  -- This win brings a new grade and the first place of the league.
  Player.ChangeAccount{point = 90, season = {season = league.season, id = league.id, wins = 29}}
  Player.ToBattle("PVPplay", Player.NewDuel(vorns, WEAKEST_RIVAL))
  Player.Await("Opening/VS")
  Player.Wait(0.5)
  Player.Look("duel-opening")
  Expect(Player.Text("Opening/Player/Name"), UserData.Instance.Name, "the player's plate")
  Player.Await("CutinSoulOn(Clone)")
  Player.Wait(1)
  Player.Look("duel-souls")
  Player.AwaitBattle()
  Player.Await("TurnBanner(Clone)")
  Player.Wait(0.4)
  Player.Look("duel-turn")
  Expect(Player.Text("TurnBanner(Clone)/Label(Shadow)"), "TURN 1", "the first banner")

  local gauge, bar = Battle().partyGuage[1], Player.Find("HPGauge2"):GetComponent("UIProgressBar2")
  Player.Until(function() return gauge.Value < gauge.MaxValue end, 60)
  Player.Wait(0.1)
  Expect(bar.RealValue < bar.value, true, "a trail behind the first loss")
  Player.TapAt(320, 560)
  Player.Wait(0.4)
  Player.Look("duel-blow")
  Expect(Battle().IsDispSouls, true, "the souls after a tap")
  Player.TapAt(320, 560)

  Player.Tap("Button(Log)")
  Player.Wait(0.3)
  Player.Look("duel-log")
  Expect(Pace(), 0, "the pace behind the log")
  Player.Back()
  for _, pace in ipairs{1.5, 2, 1} do
    Player.Tap("ButtonSprite(Speed)")
    Player.Wait(0.1)
    Expect(Pace(), pace, "the pace after the speed button")
  end

  local shown = WatchToEnd(AT_ONCE)
  Expect(Reported("winner"), 0, "the reported winner")
  Expect(shown, Foreseen(), "the shown battle")
  Expect(Player.Text("HPGauge1/Label(HitPoint)"):match("%d+"), tostring(Total(1)), "the party's gauge")
  Player.Wait(0.8)
  Player.Look("duel-victory")

  LookAndClose("Panel(PVPRankUp)(Clone)", "duel-promotion")
  LookAndClose("Panel(PVPResult)(Clone)", "duel-league")
  Player.Wait(0.2)
  Expect(Player.Sees("Dusk(Clone)"), true, "the dusk between two windows")
  LookAndClose("PvpResultReward(Clone)", "duel-prize")
  LookAndClose("Panel(90_ResultDialog)/Reward", "duel-reward")
  Player.Look("duel-result")
  Expect(Player.Text("Label(Outcome)"):find(Total(1), 1, true) ~= nil, true, "the winner's hit points in the result")
  Expect(Player.Sees("Label(MVP)"), true, "the mark of the best vorn")
  Expect(Player.Text("Grade/Bar/Label"), "0/200", "the points of the new grade")
  Expect(UserData.Instance.Pvp.Grade, Player.Account().grade, "the grade on the device")

  Player.Tap("Button (Replay)")
  Player.Await("Opening")
  Expect(WatchToEnd(AT_ONCE), shown, "the replay")
  Expect(Player.Requests(REPORT), 1, "the reports")
  Player.Await("Panel(PVPRankUp)(Clone)/Ok") -- the prizes are not announced again
  Expect(Player.Sees("Panel(PVPRankUp)(Clone)/Container/Container(Reward)"), false, "a second prize")
  Player.Tap("Panel(PVPRankUp)(Clone)/Ok")
  Player.Tap("Button (Home)")
  Player.AwaitScene("02_Home")
  Player.Await("Panel(31_PvP)")
  Expect(Pace(), 1, "the pace at home")
end

function Roads.ALostDuelDemotesAndEndsWithATip() -- in both languages
  local vorns = Player.AsDuellist()
  Player.ChangeAccount{grade = 2, best_grade = 2, point = -145}
  Player.ToBattle("PVPplay", Player.NewDuel{vorns[#vorns]})
  Player.AwaitBattle()
  Player.Tap("ButtonSprite(Speed)")
  Player.Tap("Sprite(Result)")
  LookAndClose("Panel(PVPRankDown)(Clone)", "duel-demotion")
  Expect(Pace(), 1, "the pace of the result")
  Player.TapAt(320, 1100)
  Player.Await("Panel(90_ResultDialog)/Reward", 0.5)
  Player.Back()
  Player.Wait(1.5)
  Player.Look("duel-defeat")
  Expect(Player.Sees("Label(MVP)"), false, "a mark on a loser")
  Expect(Player.Account().grade, 1, "the grade")

  -- The log goes on to the end, though nobody has watched it.
  Player.Tap("Button (Log)")
  Player.Wait(0.4)
  Player.Look("duel-skipped-log")
  Expect(Player.Reads(Player.Language() == "en" and "It is decided!" or "決着！"), true, "the last line")
  Player.Back()
  Player.Wait(0.4)

  Player.Tap("Button (Home)")
  Player.Tap("TipsDialog(Clone)/Ok")
  Player.AwaitScene("02_Home")
end

-- Both sides have the same vorns, so that only the colour of a name tells whose it is.
function Roads.ASkippedDuelHasTheLogOfAWatchedOne()
  local record = Fixed(Player.NewDuel(Player.AsDuellist(60), TOUGH_RIVAL), 2)
  local own = record:match('"vorns":%s*%b[]')
  record = record:gsub('"vorns":%s*%b[]', function() return own end)
  local prefs = MarloxLib.Qs.PlayerPrefs
  Player.Script[[
    local prefs = MarloxLib.Qs.PlayerPrefs
    function Hooks.MessagePatch(line) prefs.SetString("log", prefs.GetString("log") .. line .. "\n") end]]
  local function LogOf(Watch)
    prefs.SetString("log", "")
    Player.ToBattle("PVPreplay", record)
    Player.AwaitBattle()
    Watch()
    Player.Until(function() return prefs.GetString("log"):find("It is decided!") end)
    return prefs.GetString("log")
  end
  local watched = LogOf(function() WatchToEnd(AT_ONCE) end)
  Expect(watched:find(" regained ") ~= nil, true, "that somebody was healed")
  local uncoloured = watched:gsub("%[%x+%][^%[]+%[FFFFFF%]", "")
  for _, member in pairs(Battle().pvpengine.characters:FindAll()) do
    Expect(uncoloured:match("[^\n]*" .. member.vorn.Name .. "[^\n]*"), nil, "a name without its side")
  end
  local function SkipTheRest()
    Player.Wait(5)
    Player.Tap("Sprite(Result)")
  end
  Expect(LogOf(SkipTheRest), watched)
end

function Roads.WhoTapsOnStillHearsTheClosingTune()
  Player.ToBattle("PVPplay", Player.NewDuel(Player.AsDuellist(60), WEAKEST_RIVAL))
  WatchToEnd(AT_ONCE)
  Player.Wait(0.5)
  Player.Tap("Sprite(Result)")
  Player.Wait(2)
  Expect(SoundManager.IsPlay("jingle_pvp_win"), true, "the tune behind the result")
  Player.Until(function() return SoundManager.IsPlay("bgm_pvp_result") end, 3)
end

-- TAVROLIN_SETTINGS=Roads.Duels=200 fights that many, each to its end and compared step by step.
-- Without it, that is left to the first of three, and they are short.
function Roads.TheReportedTheShownAndTheReplayedBattleAreTheSame()
  local vorns = Player.AsDuellist(120)
  local duels, seeds = Configure.GetInt("Roads.Duels", 0), {}
  for duel = 1, math.max(duels, 3) do
    Player.Set("Game.DebugPvp.SimurationCheck=" .. tostring(duels > 0 or duel == 1))
    if duels == 0 then Player.Set("PVP.Rule.MaxTurn=" .. 4 - duel) end
    local party = {}
    for slot = 1, 5 do party[slot] = vorns[(duel * 7 + slot * 11) % #vorns + 1] end
    Player.ChangeAccount{grade = duel % 2, point = 0}
    Player.ToBattle("PVPplay", Player.NewDuel(party))
    local shown = WatchToEnd(3 - (duel - 1) % 3)
    local seed = Reported("seed")
    local name = ("duel %d, seed %s"):format(duel, seed)
    Expect(seeds[seed], nil, "an earlier use of " .. name)
    seeds[seed] = duel
    Expect(shown, Foreseen(), name)
    Expect(Reported("turn"), Turn(), "the reported turn of " .. name)
    Expect(Reported("winner"), Total(1) >= Total(2) and 0 or 1, "the reported winner of " .. name)

    Player.ToBattle("PVPreplay", Player.Ask("pvp/histories"):match('"histories":%s*%[%s*(%b{})'))
    Expect(WatchToEnd(AT_ONCE), shown, "the replay of " .. name)
    Expect(Player.Requests(REPORT), duel, "the reports")
  end
end

function Roads.NoFailureLeavesThePlayerBeforeTheCover()
  local vorns = Player.AsDuellist(60)
  local record = Player.NewDuel(vorns, WEAKEST_RIVAL)
  Player.Deny(REPORT)
  Player.ToBattle("PVPplay", record)
  Player.Tap("CommonDialog/OkButton")
  Player.AwaitBattle()
  Player.Tap("Sprite(Result)")
  Player.Await("Button (Home)")
  Expect(Player.Text("Grade/Bar/Label"), "0/100", "the points of a duel that did not count")

  -- A record from before turn limits were kept.
  Player.ToBattle("PVPreplay", (record:gsub('"max_turn":%s*30', '"max_turn":0')))
  Player.AwaitBattle()
  Expect(Battle().pvpengine.rule.maxTurn, 30, "the turn limit")
  Player.TouchAtRandom(400, 3)
  Player.Until(Player.IsIdle)

  Player.ExpectError("Field Generate Error!")
  Player.ToBattle("PVPreplay", (record:gsub('"stage_id":%s*%d+', '"stage_id":1')))
  Player.Await("CommonDialog/OkButton")
  Player.Look("duel-error")
  Player.Tap("CommonDialog/OkButton")
  Player.AwaitScene("02_Home")
  Player.Await("PvpHistory")
end

-- A battle that queues nothing of its own any more.
local function ToStandstill()
  Player.ToBattle("Debug", Player.NewDuel(Player.AsDuellist()))
  Player.AwaitBattle()
  Battle().pvpengine:ExitGame()
end

-- How long the scene takes to show what the function queues.
local function SecondsToShow(queue, ...)
  local start, stop
  ScriptMachine.DoCommand(function() start = ScriptMachine.GetNow() end)
  queue(...)
  ScriptMachine.DoCommand(function() end) -- may still share the frame of a wait
  ScriptMachine.DoCommand(function() stop = ScriptMachine.GetNow() end)
  Player.Until(function() return stop end)
  return stop - start
end

function Roads.EachMessageTakesItsTime()
  ToStandstill()
  local function SecondsOf(action, id, params)
    return SecondsToShow(RogueLib.COMMAND.Helper.Add, RogueLib.COMMAND.ACTION[action], id,
                         params or '{"0":"Somebody","1":"7","2":"7"}', "")
  end
  local waits = {
    {0, "MESSAGE", "A15 E33 P21 P22 P23 P33 P41 P42 P46 P48 P49 P59 P65 P72 P88 P102 P129 P130 P139 P171 P172 P228 "
        .. "P229 NOBODY"},
    {0.2, "MESSAGE", "P63"},
    {0.6, "MESSAGE", "E05 E43 E48 E187 P04 P08 P25 P27 P27@ P28 P37 P51 P51@ P53 P57 P84 P90 P117 P173"},
    {1, "MESSAGE", "P93"},
    {0, "MESSAGE", "P57", '{"1":"3","WaitTime":"soon"}'},
    {2.5, "MESSAGE", "P57", '{"1":"3","WaitTime":"2.5"}'},
    {0, "ATTACK", "E01"},
    {0.6, "ATTACK", "E02 E04 E08 P01 P02 P16 P17"},
    {0, "NOTIFICATION", "A01 A03 A05 A09 A13 A14 E49 E49@ P41 R01 S13 S14"},
    {0.2, "NOTIFICATION", "A12"},
    {0.6, "NOTIFICATION", "A02"},
    {0, "SYSTEM", "S03 S04 S06 S07 S08 S09 S11 S99"},
    {0.6, "SYSTEM", "S12"},
    {1, "SYSTEM", "S19"},
    {2, "SYSTEM", "S18"},
  }
  for _, row in ipairs(waits) do
    for id in row[3]:gmatch("%S+") do
      local late = SecondsOf(row[2], id, row[4]) - row[1]
      if late < 0 or late > 0.19 then error(("%s %s is off by %.2f s"):format(row[2], id, late)) end
    end
  end
  Battle():MessageWait(60)
  Player.Tap("MessageWindow")
  Expect(Battle():IsCheckDemo(), false, "a wait after a tap on the messages")
  Expect(Player.Requests(REPORT), 0, "the reports of a developer's duel")
end

-- None of the sample game's arenas has any of this.
function Roads.ItemsTrapsAndAMovingViewAreShown()
  local POTION, SCROLL = 11, 32
  ToStandstill()
  local map, middle = Battle().pvpengine.mapManager, Battle().pvpengine.CameraPosition
  local here, there = {middle.x, middle.y}, {middle.x + 2, middle.y}
  local shows = {
    {"P25", {item = POTION}, 0.6},
    {"P25", {item = SCROLL}, 0},
    {"P28", {item = POTION}, 0},
    {"P28", {item = SCROLL}, 0.6, "38_EffectScrollInvoke"},
    {"P51", {trap = 1}, 0.6, "39_EffectTrap"},
    {"P51", {trap = 2}, 0.6, "Effect198_NewTrapCleaning"},
    {"P51", {trap = 5}, 0.6, "69_EffectTrapTeleport"},
    {"P51", {trap = 10}, 0},
  }
  for _, show in ipairs(shows) do
    local id, fields, seconds, effect = table.unpack(show)
    local seen = effect and Player.Sees(effect .. "(Clone)")
    Expect(seen or false, false, "an effect ahead of " .. id)
    local start = ScriptMachine.GetNow()
    Player.Queue("MESSAGE", id, fields)
    Player.Wait(0.1)
    Expect(Battle():IsCheckDemo(), seconds > 0, "a wait for " .. id)
    if effect then Player.Await(effect .. "(Clone)", 1.5) end
    Player.Wait(seconds * 2)
  end
  for id, wanted in pairs{P27 = 0.6, P38 = 0.33} do
    local seconds = SecondsToShow(Player.Queue, "MESSAGE", id, {item = POTION, from = here, to = there})
    Expect(math.abs(seconds - wanted) < 0.1, true, ("a flight of %.2f s for %s"):format(seconds, id))
  end

  local function Lies() return Player.Sees("Item(Clone)") end
  Player.DropItem(POTION, middle.x, middle.y)
  SecondsToShow(Player.Queue, "NOTIFICATION", "A03", {to = here})
  Expect(Lies(), true, "a dropped item")
  Player.Look("duel-item")
  map:RemoveItem(map:getItemData(middle.x, middle.y))
  SecondsToShow(Player.Queue, "NOTIFICATION", "A12", {from = here})
  Expect(Lies(), false, "a burnt item")

  local x = Player.X("TeamIcon1Prefab(Clone)")
  Battle():UpdateMap(RogueLib.POINT(middle.x + 1, middle.y), false, false)
  Expect(Battle().isMove, true, "a moving view")
  Player.Until(function() return not Battle().isMove end)
  Player.Wait(0.1)
  Expect(math.floor(x - Player.X("TeamIcon1Prefab(Clone)") + 0.5), 80, "the way of a member on the screen")

  Battle():MakeAnimation(Player.Find("Gear"))
  Expect(Player.Sees("Gear(Clone)"), true, "a script's copy")
  Battle():OnTurnStart()
  Expect(Player.Text("TurnStopBanner(Clone)/Label(Shadow)"), "TURN 1", "a script's banner")
end

function Roads.AStageThatFailsIsBuiltFromOneOtherSeedForEveryPass()
  local record = Player.NewDuel(Player.AsDuellist(), WEAKEST_RIVAL)
  local stage = StageDataManager.Instance:GetStageData(9101)
  stage.DriverParam, stage.Seeds = "duel_glade,50,nowhere,50", "1" -- seed 1 draws the first, 2 the second
  Player.ExpectError("Stage 9101 cannot be built")
  -- A pass that tried again by itself would find no seed that works.
  Player.Script[[function Hooks.PvpEnginePreStart() StageDataManager.Instance:GetStageData(9101).Seeds = "2" end]]
  Player.ToBattle("PVPreplay", Fixed(record, 2))
  Expect(WatchToEnd(AT_ONCE), Foreseen(), "the shown battle")
end

-- Each is ready in the first turn, and nobody falls before all have been seen. With Roads.Duels these are
-- the skills of all vorns; without it, of the ten rarest.
function Roads.TheVornsSkillsAreShown()
  Player.AsDuellist()
  local cards, skills = {}, {}
  for _, card in pairs(ScriptMachine.VornTemplateDict()) do
    if card.PvpSkillId > 0 and card.PvpSkillId < 900 and not skills[card.PvpSkillId] then
      skills[card.PvpSkillId] = true
      table.insert(cards, card.Id)
    end
  end
  table.sort(cards)
  Expect(#cards >= 50, true, "a skill for each vorn")
  local ids = {}
  for _, card in ipairs(cards) do table.insert(ids, Player.GiveVorn(card, 10)) end
  Player.ToTitle()
  Player.Script[[
    function Hooks.PvpEnginePreStart()
      for _, member in pairs(RogueLib.PVPEngine.Instance.characters:FindAll()) do
        local body = member.enemyClass
        body.maxHitPoint, body.hitPoint, body.pvpData.skillTurn = 4000, 2000, 1
      end
    end]]
  local function Record(first)
    local party = {}
    for slot = 1, 5 do party[slot] = UserData.Instance:FindVornById(ids[(first + slot - 2) % #ids + 1]) end
    return Fixed(Player.NewDuel(party), 1)
  end
  for first = Configure.GetInt("Roads.Duels", 0) > 0 and 1 or #ids - 9, #ids, 10 do
    local opponents, side = Record(first + 5):match('"vorns":%s*%b[]'), 0
    Player.ToBattle("PVPreplay", (Record(first):gsub('"max_turn":%s*%d+', '"max_turn":8'):gsub('"vorns":%s*%b[]', function()
      side = side + 1
      return side == 2 and opponents
    end)))
    Player.AwaitBattle()
    Battle():SetSpeedRate(3)
    local awaited = {}
    for _, member in pairs(Battle().pvpengine.characters:FindAll()) do
      awaited[member.vorn.PvpSkill.NameEn] = member.vorn.PvpSkill.Id
    end
    while next(awaited) do
      local name
      Player.Until(function()
        name = Battle().MessageWindowText:match(" used ([^\n]*)!$")
        return awaited[name or ""] or Battle():IsGameOver()
      end, 600)
      Expect(awaited[name or ""] ~= nil, true, "the use of " .. next(awaited))
      Player.Wait(0.3)
      Player.Look()
      local said = Battle().MessageWindowText
      Battle():OnSkipDemo()
      Player.Until(function() return Battle().MessageWindowText ~= said end)
      awaited[name] = nil
    end
    Expect(WatchToEnd(AT_ONCE), Foreseen(), "the shown battle")
  end
  Player.Await("Label(Outcome)")
  Player.Look("duel-by-points")
  Expect(Player.Reads(("After 8 turns you had %d HP, and they %d."):format(Total(1), Total(2))), true, "the reason")
end

function Roads.ADeveloperStopsAtEachTurnAndTestsUnattended()
  local vorns = Player.AsDuellist(60)
  Player.Set("Dev=true\nPvpAutoTest=true\nPVP.Rule.ChargeSkillMode=GAUGE")
  Player.Script[[
    for _, hook in ipairs{"PvpEnginePreStart", "TurnStart", "BossDead"} do
      Hooks[hook] = function() Configure.Parse("Heard." .. hook .. "=" .. Configure.GetInt("Heard." .. hook, 0) + 1) end
    end]]
  Player.ToBattle("PVPplay", Player.NewDuel(vorns, WEAKEST_RIVAL))
  Player.Tap("Sprite(TurnStop)")
  Player.Await("TurnStopBanner(Clone)")
  Player.Wait(0.2)
  Player.Look("duel-stopped")
  Expect(Pace(), 0, "the pace at the start of a turn")
  Player.Tap("Sprite(TurnStop)")
  Player.Tap("Sprite(Pause)")
  Expect(Pace(), 1, "the pace after the pause")
  Player.Tap("Panel(Footer)/Plate")
  Expect(Player.Sees("TeamIcon1Prefab(Clone)/Bar"), false, "the members' bars")
  WatchToEnd(AT_ONCE)
  local calls = {PvpEnginePreStart = 2, TurnStart = Turn() + 1, BossDead = 1}
  Player.AwaitScene("02_Home")
  for hook, count in pairs(calls) do Expect(Configure.GetInt("Heard." .. hook, 0), count, "the calls of " .. hook) end
end
