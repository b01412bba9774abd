-- The screens around duels. What counts is the account on the server.

local TOP, OK, YES = "Panel(31_PvP)", "CommonDialog/OkButton", "CommonDialog/Ok2Button"

local Touch = Player.Touch

local function Pvp() return UserData.Instance.Pvp end
local function Open(link) HomeManager.GetInstance():OpenUrl(link) Player.Settle() end

-- The ids of a party, counted from 1, as the server has them.
local function Saved(party)
  local ids, slots = {}, Player.Account().parties.slots[party - 1]
  for slot = 1, 5 do ids[slot] = slots[slot - 1] end
  return ids
end
local function ExpectSaved(party, ids, what) Expect(table.concat(Saved(party), " "), table.concat(ids, " "), what) end

local function ExpectPage(number)
  Player.Settle()
  Expect(math.floor(Player.X("Slot1#" .. number) + 0.5), 320, "the middle of page " .. number)
end

local function UseUpDuelPoints()
  Player.ChangeAccount{dp = {value = 0, changed_at = Player.Account().last_access_at}}
  Pvp().Dp, Pvp().LastDpChangedAt = 0, UserData.Instance.ServerNow
end

function Roads.PartiesAreChangedPagedAndSaved() -- in both languages
  Player.ToHome(8)
  Touch("Button(Duel)", "Equip")
  Expect(Player.Sees("Controls/Left"), false, "the way left of the first page")
  Touch("Controls/Auto")
  Player.Look("duelmenus-parties")
  Touch("Button(Back)")
  Player.Look("duelmenus-top")
  local best = Saved(1)
  Expect(best[5] > 0, true, "a full party")

  -- A vorn of the party changes places; a gap is closed on leaving.
  Touch("Equip", "Slot3")
  Player.Look("duelmenus-slot")
  Touch("Button(Change)")
  Player.Look("duelmenus-box")
  Touch(("monster%05d"):format(UserData.Instance:FindVornIndexById(best[2])))
  Touch("Slot1/Vorn", "DialogVornMenu/Button(Info)")
  Player.Await("MonsterDetail")
  Player.Wait(1)
  Player.Back()
  Touch("Slot1", "Button(Remove)", "Button(Back)")
  Expect(Player.Reads(StringManager.T("System:VORN_SHIFTED_TITLE")), true, "the notice of the gap")
  Touch(OK)
  ExpectSaved(1, {best[3], best[2], best[4], best[5], 0}, "the changed party")

  -- A slow drag settles on the nearest page, a flick turns it, and the ends hold.
  Open("/Panel(32_PvpEquip)?mode=solo_duel")
  for _, drag in ipairs{{100, 500, 0.2, 1}, {500, 400, 2, 1}, {500, 400, 0.1, 2}, {560, 160, 3, 3}, {300, 400, 0.1, 2}} do
    Player.Drag(drag[1], 600, drag[2], 600, drag[3])
    ExpectPage(drag[4])
  end
  Player.Find("Panel(32_PvpEquip)/View"):GetComponent("ScrollView"):SetDragAmount(0.3, 0) -- as the wheel may leave it
  ExpectPage(2)
  Touch("Controls/Right", "Controls/Right", "Controls/Right")
  Player.Drag(500, 600, 100, 600)
  ExpectPage(5)
  Player.Look("duelmenus-empty-party")
  Touch("Slot2#5", "monster00000", "Button(Back)", OK)
  Expect(Saved(5)[1] > 0, true, "the vorn in the fifth party")
  Expect(Player.Account().tower_party, 4, "the tower's party")
  Expect(Player.Account().parties.current, 0, "the duels' party")
  Player.TouchAtRandom(300, 5)
end

function Roads.ADuelNeedsALeaderAndAPoint() -- in both languages
  Player.CountHooks ".OnPvpMainStart"
  Player.ToHome(8)
  Touch("Button(Duel)")
  Player.Deny("pvp/histories")
  Player.Tap("History")
  Touch(OK)
  Player.Look("duelmenus-no-history")
  Touch("Button(Back)", "Battle", "Right", "Start")
  Expect(Player.Reads(StringManager.T("System:NO_EQUIP_TITLE")), true, "the notice of an empty party")
  Touch(OK, "Auto")
  Expect(Player.Account().parties.current, 1, "the current party")
  Player.Look("duelmenus-ready")

  UseUpDuelPoints()
  Touch("Start")
  Player.Look("duelmenus-restore")
  Touch("Window/Potion", YES)
  if Player.Sees(OK) then Touch(OK) end
  Expect(Pvp().DpNow, 3, "the points after a potion")
  UseUpDuelPoints()
  UserData.Instance:FindStackItemById(2003).Num = 0
  Touch("Start", "Window/Potion")
  Expect(Player.Reads(StringManager.T("System:NO_DUEL_POSTION")), true, "the notice without a potion")
  Touch(OK, "Start", "Window/Emerald", YES, OK)
  Expect(Pvp().DpNow, 3, "the points after an emerald")
  Expect(Player.Account().emerald, 999, "the emeralds")
  for _, event in ipairs{"DP, potion, , , 1", "DP, emerald, , , 1", "emerald, restore_DP, , , -1"} do
    Expect(Player.Told("TrackEvent " .. event), 1, event)
  end
  Expect(Player.Requests("pvp/battle"), 0, "the duels so far")

  Player.Deny("pvp/battle")
  for _ = 1, 2 do
    Player.Tap("Start")
    Touch(OK)
  end
  Expect(Player.Requests("pvp/battle"), 2, "the tries")

  UseUpDuelPoints()
  UserData.Instance.Emerald = 0
  Touch("Start", "Window/Emerald", YES)
  Expect(Player.Sees("Panel(04_Shop)"), true, "the shop")
end

function Roads.LinksAndPagesLeadNowhereWrong()
  Player.ToHome()
  Touch("Button(Duel)")
  for button, path in pairs{Ranking = "api/info/pvp_top", Rewards = "api/info/pvp_reward", Rules = "about_duel/",
                            Exchange = "api/exchange/list/1007", DuelDraw = "api/exchange/list/1009"} do
    Touch(TOP .. "/" .. button)
    local isVisited = false
    for _, call in pairs(Player.DeviceCalls()) do isVisited = isVisited or call:find(path, 1, true) ~= nil end
    Expect(isVisited, true, "a visit to " .. path)
    Player.Back()
  end
  for _, link in ipairs{"PvpReady?mode=replay", "PvpReplay?id=4294967297", "PvpReplay?id=x"} do
    Open("/" .. link)
    Expect(Player.Text("Sums/Hp"), "0", "the party of " .. link)
    Touch("Start", "Button(Back)")
  end
  Open("/PvpReplay?mode=play")
  Player.Set("PVP.FixDummyId=552") -- which the server grants to developers only
  Touch("Auto")
  Player.Tap("Start")
  Touch(OK, "Button(Back)")
  Expect(Player.Body("pvp/battle"), '{"debug_dummy_id":552}')
  Player.OpenLink("tavrolin:///PvpHistory?debug=1")
  Player.Settle()
  Expect(Player.Requests("query/pvp_history") .. " " .. Player.Requests("pvp/histories"), "0 1", "the developers' query")
end

-- A duel on the server alone, with the id that the next one after `lastId` gets.
local function Record(lastId, winner)
  Player.ChangeAccount{last_battle_id = lastId, dp = {value = 3, changed_at = Player.Account().last_access_at}}
  Player.Ask("pvp/battle")
  Player.Ask("pvp/battle_result", ('{"history_id": %d, "winner": %d}'):format(lastId + 1, winner))
end

function Roads.TheHistoryKeepsItsRowsAndServesDevelopers() -- in both languages
  Player.ToHome(8)
  Touch("Button(Duel)", "Battle", "Auto", "Button(Back)")
  for id = 1, 6 do Record(id, 0) end -- more than the screen holds
  Record(10, 0)
  Record(20, 1)
  Record(30, 0)
  Player.PassTime(7200)
  Touch("History")
  Player.Look("duelmenus-history")
  Expect(Player.Y("Item:31") > 200, true, "the newest duel in sight")
  Touch("ReplayButton:21")
  Player.Look("duelmenus-replay")
  Expect(Player.Sees("Auto") or Player.Sees("Right") or Player.Text("Sums/Hp") == "0", false, "a replay that can be changed")
  Touch("Button(Back)")
  Expect(Player.Y("Item:31") < Player.Y("Item:21") and Player.Y("Item:21") < Player.Y("Item:11"), true, "the order of the rows")
  Expect(Player.Sees("Item:21#2"), false, "a second row of one duel")
  Expect(Player.Requests("pvp/histories"), 1, "the requests")
  Player.Set("pvp_version=99")
  Touch("ReplayButton:11")
  Expect(Player.Reads(StringManager.T("System:CANNOT_REPLAY_PVP_HISTORY"):sub(1, 12)), true, "the notice of an old record")
  Touch(OK, "Button(Back)")

  Player.Set("Dev=true\npvp_version=0")
  Player.ChangeAccount{role = "dev"}
  Player.WillType("21")
  Open("/PvpHistory?debug=1&query=1")
  Expect(Player.Sees("Item:21") and not Player.Sees("Item:11"), true, "only the record that was asked for")

  -- Ids have 64 bits.
  Player.Script([[function Hooks.OnRequest(call, _, answer)
    if call == "query/pvp_history" then answer.histories[0].id = 4294967317 end
  end]])
  Open("/PvpHistory?debug=1")
  Touch("ReplayButton:4294967317")
  Expect(Player.Sees("Opponent/Name"), true, "the record behind the row")
  Open("/PvpReplay?id=4294967317")
  Player.Tap("Start")
  Player.Until(function() return Player.Scene() ~= "02_Home" end, 2.5)
  Expect(PVPManagerParam.Instance.PvpHistory.Id, 4294967317, "the record that is replayed")
end

-- Skips to the end of the battle, and closes all that lies over its result.
local function WatchAndGoHome()
  Player.AwaitScene("05_Pvp")
  Player.AwaitBattle()
  Player.Tap("Sprite(Result)")
  Player.Until(function()
    for _, name in ipairs{"Ok", "Button (Home)"} do
      if Player.CanTouch(name) then Player.TapAt(Player.X(name), Player.Y(name)) end
    end
    return Player.Scene() == "02_Home"
  end, 180)
end

function Roads.ADuelIsFoughtListedAndReplayed()
  Player.ToHome(8)
  Player.Set("pvp_version=4") -- what is fought from now on can still be replayed
  Touch("Button(Duel)", "Battle", "Auto")
  Player.Tap("Start")
  Player.Wait(1)
  Player.Send(Player.Component("PvpReadyManager"), "OnBattleClick")
  Expect(Player.Scene(), "02_Home", "the scene during the effect")
  WatchAndGoHome()
  local hasWon = Player.Account().point > 0
  Touch(TOP .. "/History")
  local id = Player.Account().last_battle_id
  Expect(Player.Find("Item:" .. id .. "/Result"):GetComponent("Sprite").spriteName, hasWon and "pvp_icon_win" or "pvp_icon_lose")
  Touch("ReplayButton:" .. id)
  Player.Tap("Start")
  WatchAndGoHome()
  Expect(PVPManagerParam.Instance.PvpHistory.Id, id, "the record that was replayed")
  Player.Await("Item:" .. id)
  Touch("Button(Back)")
  Expect(Player.Text("Banner/Points"):match("^-?%d+"), tostring(Player.Account().point), "the points on the duel top")
  Expect(Player.Requests("pvp/battle") .. " " .. Player.Requests("pvp/battle_result"), "1 1", "duels and reports")
  Expect(Pvp().DpNow, 2, "the duel points")
end
