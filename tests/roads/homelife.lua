-- What home shows of a server with events, banners and rewards, and what it asks of the device.

local function Home() return HomeManager.Instance end
local function User() return UserData.Instance end
local Prefs = MarloxLib.Qs.PlayerPrefs

local function Refresh(json)
  Player.Alter("user/update_all", json)
  Home():UpdateUserAllForce()
  Player.Settle()
end

local function Page()
  local address
  for _, call in pairs(Player.DeviceCalls()) do address = call:match("^webView.Load (.*)") or address end
  return address
end

local function PageIs(path)
  Expect(Page():sub(-#path), path, "the end of the page's address")
  Player.Touch("Panel(InfoWeb)/Button(Close)")
end

function Roads.EventsOpenCloseAndAreUnlocked() -- in both languages
  Player.ToHome()
  Player.Script([[
    local area = StageDataManager.Instance.areaDataDict[11]
    area.UnlockStackItemId, area.UnlockStackItemNum, area.UnlockTime, area.InfoUrl = 1001, 2, 30, "tavrolin://dialog?title=a&msg=rules"]])
  local function Events(locked)
    local begun, far = "2026-04-01T00:00:00Z", "2026-04-09T00:00:00Z"
    Refresh(([[{"event": {"event_areas": [
      {"id": 1, "area_id": 11, "enabled_at": "B", "disabled_at": "2026-04-01T14:00:00Z", "exchange_disabled_at": "F", "locked": L},
      {"id": 2, "area_id": 41, "enabled_at": "2026-04-01T13:00:00Z", "disabled_at": "F", "exchange_disabled_at": "F"}],
      "event_dungeons": [{"area_id": 1, "stamina_rate": 5, "enabled_at": "B", "disabled_at": "F"}]},
      "rate_up_types": ["event", "normal"], "rate_up_desc": "x2", "rate_up_disabled_at": "F"}]])
      :gsub('"B"', '"' .. begun .. '"'):gsub('"F"', '"' .. far .. '"'):gsub("L}", tostring(locked) .. "}"))
  end
  Events(true)
  Player.Touch("Button(Dungeon)")
  Expect(Player.Text("Area001/Label(DropUp)") ~= "" and Player.Sees("Panel(ItemBonus)"), true, "the bonuses")
  Player.Look("areas-with-bonus")
  Player.Touch("Tabs/Button(Event)")
  Expect(Player.Sees("Event001/Sprite(Lock)") and not Player.Sees("Event002"), true, "one locked event")
  Player.Look("event-locked")
  Player.Touch("ButtonSprite(01_Home)", "SpriteButtonBannerBase#2")
  Player.Wait(1)
  Expect(Player.CanTouch("Event001"), true, "the locked event after a link to it")
  Home():CloseWebViewAndOpenDungeonSelect("11")
  Player.Wait(1)
  Expect(Player.CanTouch("Event001"), true, "and after one on a page")

  Player.Deny("game/unlock_area")
  Player.Touch("Event001")
  Player.Look("event-unlock")
  Player.Tap("CommonDialog/Ok2Button")
  Player.Touch("CommonDialog/OkButton")
  Expect(Player.Body("game/unlock_area"), '{"area_id":11}')
  Expect(Player.Told("TrackEvent dungeon, unlock, 11, , -1"), 1)
  Events(false)
  Player.Touch("Event001", "Panel(03_DifficultySelect)/Container(Button)")
  Player.Await("rules")
  Player.Touch("CommonDialog/OkButton", "Button(Back)")

  Player.PassTime(3600)
  Player.Await("Event002")
  local refreshes = Player.Requests("user/update_all")
  Player.PassTime(3600)
  Player.AwaitGone("Event001")
  Player.Settle()
  Expect(Player.Requests("user/update_all"), refreshes + 1)
end

function Roads.ALinkLeadsAsFarAsTheButtonOfItsEvent()
  Player.ToHome()
  local past, far = "2026-03-01T00:00:00Z", "2026-04-09T00:00:00Z"
  local function Event(ends, exchangeEnds, locked)
    return ([[{"id": 1, "area_id": 11, "enabled_at": "%s", "disabled_at": "%s", "exchange_disabled_at": "%s", "locked": %s}]])
      :format(past, ends, exchangeEnds, tostring(locked or false))
  end
  for _, case in ipairs {
    { Event(past, far), "Dungeon001" },  -- its button is gone, but what it gave can still be exchanged
    { Event(far, past), "ExchangeButton" },
    { Event(far, past) .. "," .. Event(far, far), "ExchangeButton" },
    { Event(far, far) .. "," .. Event(far, far, true), "Event001" },
  } do
    Home():OpenUrl("/home")
    Player.Settle()
    Player.Alter("user/update_all", ('{"event": {"event_areas": [%s], "event_dungeons": []}}'):format(case[1]))
    Home():OpenUrl("/event?area_id=11")
    Player.Await(case[2])
    Player.Wait(1)
    Expect(Player.CanTouch(case[2]) and Player.Sees("Dungeon001") == (case[2] == "Dungeon001"), true, case[1])
  end
end

function Roads.ATowerThatWasUnlockedLosesItsChains()
  Player.ToHome()
  for _, locked in ipairs { true, false } do
    Refresh(([[{"event": {"event_areas": [{"id": 1, "area_id": 21, "enabled_at": "2026-04-01T00:00:00Z",
      "disabled_at": "2026-04-09T00:00:00Z", "exchange_disabled_at": "2026-04-09T00:00:00Z", "locked": %s}],
      "event_dungeons": []}}]]):format(locked))
    if locked then Home():OpenUrl("/event?area_id=21") end
    Player.Await("Panel(21_SelectSoloDuelArea)")
    Player.Settle()
    Expect(Player.Sees("Event001/Sprite(Lock)"), locked, "the chains")
  end
end

function Roads.BannersTurnAndSnap()
  Player.ToHome()
  local picture, list = User():GetTimeTableContent("home_banners"):match('"image_url":"(.-)"'), {}
  for i = 1, 3 do
    list[i] = ([[{\"image_url\":\"%s\",\"href\":\"tavrolin://dialog?title=a&msg=banner%d\"}]]):format(picture, i)
  end
  Refresh(([[{"time_tables": [{"key": "home_banners", "content": "[%s]",
    "enabled_at": "2026-01-01T00:00:00Z", "disabled_at": "2027-01-01T00:00:00Z"}]}]]):format(table.concat(list, ",")))
  Player.Await("BannerBase0002")
  local function Shown(number)
    Player.Wait(0.5)
    Player.TapAt(320, 286)
    Player.Await("banner" .. number, 1)
    Player.Touch("CommonDialog/OkButton")
  end
  Shown(1)
  Player.Drag(100, 286, 540, 286, 0.4)
  Shown(3)
  Player.Drag(400, 286, 340, 286, 1)
  Shown(3)
  Player.Wait(3.5)
  Shown(1)
  for _, turn in ipairs { { "Right", 2 }, { "Left", 1 } } do
    Player.TapAt(turn[1] == "Right" and 600 or 40, 286)
    Shown(turn[2])
  end
end

function Roads.EveryKindOfRewardHasItsCell() -- in both languages
  Player.ToHome()
  local user = User()
  local totals = ('"emerald": %d, "gold": %d, "scale": %d'):format(user.Emerald, user.Gold, user.Scale)
  local rewards = {}
  for i, action in ipairs { '"gold": 5', '"emerald": 1', '"scale": 2', '"stack_items": [{"id": 31, "num": 1}]', "" } do
    rewards[i] = ('{%s, "action": {%s}}'):format(totals, action)
  end
  Player.Alter("lot/draw", ('{"presents": [%s]}'):format(table.concat(rewards, ",")))
  Home():gachaTicketPlayMulti("TICKET1006", 5)
  local grid = Player.Component("VornGetResultManager")
  Player.Await("Panel(Gacha10Result)")
  grid:MakeResultVornSprite(5, user.Vorns[0], false, false)
  grid:MakeResultStackItemSprite(6, false, nil, 3, "mc_item_emerald")
  Player.Until(function() return grid.isFinish end)
  Player.Wait(1)
  Player.Look("reward-cells")
  for cell, sprite in pairs { ["0/Sprite(Reward)"] = "mc_item_gold", ["3/Sprite(Reward)"] = "mc_stack_item31",
    ["6/Sprite(VornResult)"] = "mc_item_emerald", ["5/Sprite(VornResult)"] = "vorn_icon_" .. user.Vorns[0].CardId } do
    Expect(Player.Find("Panel(Gacha10Result)/" .. cell):GetComponent("Sprite").spriteName, sprite)
  end
  Expect(Player.Sees("Panel(Gacha10Result)/4"), false, "the cell of an empty reward")
  Player.FinishDraw()
  Expect(Player.Told("TrackEvent gacha, ticket, TICKET1006, 5, 1"), 1)
end

function Roads.TheBonusesOfADayComeOneByOne() -- in both languages
  Player.ToHome()
  local bonus = '{"name": "%s", "atlas_name": "Kit/Atlas", "sprite_name": "icon_gift", "action": {%s}}'
  Player.Alter("user/login_bonus", ('{"login_sheets": [{"sheet_id": "welcome", "num": 3}, {"sheet_id": "gone"}], "bonuses": [%s, %s, %s]}')
    :format(bonus:format("A", '"gold": 5'), bonus:format("B", ""), bonus:format("C", '"emerald": 2')))
  Home():CheckLoginBonusSheet()
  Player.Until(function() return Home().fairyDialog.IsRunning end)
  Player.Wait(1.5)
  Player.Look("bonus-banners")
  Player.Until(function()
    Player.TapAt(320, 60)
    return Player.Sees("bonus0")
  end)
  Player.Settle()
  Player.Look("bonus-panel")
  Player.Touch("bonus0/Close")
  Expect(Player.Text("bonus1/Name"), "C")
  Player.Touch("bonus1/Close", "Button (Next)")
  Expect(Home().is_disp_login_bonus, false)
end

function Roads.TheOptionsLeadToPagesAndSwitches() -- in both languages
  Player.Set("Platform=app_pass\nUpdateUrl=https://store.example/app")
  Player.ToHome()
  Player.Touch("ButtonSprite(06_Etc)")
  for _, entry in ipairs {
    { "09_Kouryaku", "guide" }, { "02_Help", "help" }, { "03_Info", "app_info" }, { "14_Support", "support" },
    { "07_Credit", "credit/" }, { "10_Terms", "terms-and-conditions/" }, { "11_Privacy", "privacy-policy/" },
  } do
    Player.Touch("Button(" .. entry[1] .. ")")
    PageIs(entry[2])
  end
  Player.Look("options-below")
  Player.Touch("Button(16_Review)", "Button(17_MoreGames)", "Button(18_About)")
  Expect(Player.Told("clipboard.SetText " .. User().InviteId:upper()) + Player.Told("OpenAddress https://store.example/app"), 2)
  Player.Look("about")
  Player.Back()

  Player.Touch("Button(13_Notify)")
  Player.Look("notifications")
  Player.Touch("Missions/On")
  Expect(Prefs.GetBool("notification_mission", true), false)
  Player.Back()

  Player.Touch("ButtonSprite(04_Shop)", "SpriteButton(Legal)")
  PageIs("tokutei/")
  Player.Alter("shop/item_list", '{"pack_items": ["tower", "gone", "starter"]}')
  Player.Touch("SpriteButton(08_Emerald)", "EmeraldNotice/Buttons/Close")
  Player.Look("packs")
  Expect(Player.Text("pack_starter/Name"), Player.Language() == "en" and "Traveller's Pack" or "旅立ちパック")
  Player.Touch("pack_starter/Info")
  Expect(Player.Reads(Player.Language() == "en" and "Lunches" or "弁当"), true)
  Player.Touch("CommonDialog/OkButton")

  Player.Send(Player.Component("MaintenanceDialogManager"), "startDialog")
  Player.Settle()
  Player.Look("maintenance")
end

function Roads.OnlyOwnPagesAreHeard()
  Player.ToHome()
  Player.Set("CodeRedeem.Url=https://game.example/redeem")
  Home():OnSerialDialog()
  PageIs("/redeem")
  Home():OpenWebView("", "")
  local own = Page()
  Player.PageSays("https://game.example/pages/app_info", "tavrolin://reset")
  Player.PageSays("https://game.example/pages/app_info", "SendMessage,_HomeManager,PlayEventGacha,NORMAL")
  Player.PageSays(own, "SendMessage,_HomeManager,gachaPremiumPlay10")
  Player.PageSays(own, "file:///etc/passwd")
  Player.Settle()
  Expect(Player.Sees("Panel(InfoWeb)") and Player.Requests("lot/draw") + Player.Told("OpenAddress"), 0)

  Home():CloseWebView()
  Player.Touch("Quests")
  Home():OpenWebView("", "")
  Player.PageSays(own, "SendMessage,_HomeManager,CloseWebViewAndOpenDungeonSelect,1")
  Player.Await("Dungeon001")
  Expect(Player.Sees("Quest"), false, "the quests over the dungeons")
  Home():OpenUrl("/home")
  Home():OpenWebView("", "")
  Player.PageSays(own, "SendMessage,_HomeManager,PlayEventGacha,TICKET1006")
  Player.Await("Hokora")
  Player.FinishDraw()
  Expect(User():FindStackItemById(1006).Num, 9)
end

function Roads.OtherEditionsHaveMoreOnTheHomeTop() -- in both languages
  Player.Set("TapjoyPlacements=Home\nLobi.Rec=true\nPatch.Android=true\nHome.HomeWidget=HouseObject\nCommunity.Url=https://square.example/")
  Player.HasOffer("Home")
  Player.ToHome()
  Expect(Player.Told("offers.Show Home") + Player.Told("SetUserLevel 20") + Player.Told("offers.SetUser " .. User().UserCode), 3)
  Player.Find("Panel(01_Home)"):Find("Button (15_Comm)").active = true
  Player.Touch("Button (15_Comm)")
  Home():SetTutorialFilter(0)
  Home():SetTutorialFilter(3)
  Player.Wait(0.3)
  Player.Look("edition")
  Player.Touch("Button(Chat)", "Button (15_Comm)", "Button(Recordings)")
  Home():OpenTavrolinWebView()
  Expect(Player.Told("OpenAddress https://square.example/") == 1 and Player.Sees("GetEmeraldDialog"), true)
  Player.Back()

  local house = Player.Find("HouseObject(Clone)/Base"):GetComponent("Sprite")
  Expect(house.spriteName .. tostring(Player.Sees("Windmill")), "house_13true")
  User().HouseLevel = 0
  Player.Send(Player.Component("HouseObjectManager"), "UpdateHouseObject")
  Player.Wait(1)
  Expect(house.spriteName .. tostring(Player.Sees("HouseObject(Clone)/Base")), "house_01true")
end

function Roads.TheLongestNamesAndEmptyListsFit() -- in both languages
  Player.ToHome()
  local name = Player.Language() == "en" and ("W"):rep(12) or ("龍"):rep(12)
  User().Name, User().Gold, User().Emerald = name, 999999999, 99999
  Player.Alter("friend/list", ([[{"friends": [{"id": 1, "name": "%s", "status": "linked", "grade": 99, "home_level": 50},
    {"id": 2, "name": "[FF0000]red", "status": 3, "grade": -1}]}]]):format(name))
  Player.Touch("Button(Friend)", "FriendTop/Friends")
  Expect(Player.Find("Friend:2/Name"):GetComponent("Label").usesMarkup, false)
  Player.Look("friends-long")
  Player.Alter("friend/list", '{"friends": []}')
  Player.Touch("Button(Back)", "FriendTop/Sent")
  Player.Look("friends-none")
  Player.ChangeAccount{stats = {get_gold = 99999}}
  Player.Alter("quests/list", '{"quests": [{"id": 404, "quest_id": 404, "status": 2}]}')
  Player.Touch("ButtonSprite(01_Home)", "Button(Quest)")
  Player.Look("quests-long")
  Player.Alter("quests/list", '{"quests": []}')
  Player.Touch("ButtonSprite(01_Home)", "Button(Quest)")
  Player.Look("quests-none")
  Refresh('{"event": {"event_areas": [], "event_dungeons": []}}')
  Player.Touch("ButtonSprite(01_Home)", "Button(Event)")
  Player.Look("events-none")
  Player.Touch("ButtonSprite(06_Etc)", "Button(01_Name)")
  Player.Look("name-long")
  Player.Touch("CommonDialog/Cancel2Button", "ButtonSprite(01_Home)")

  Player.ExpectError("invalid mode")
  Home():OpenUrl("/FriendList?mode=enemies")
  Player.Settle()
  Expect(Player.CanTouch("Button(Dungeon)"), true)
end

function Roads.TheNextDayInTheOtherLanguageEverythingIsAsItWas()
  Player.ToHome()
  Player.FetchPresents()
  Player.Touch("Button(Present)", "Present001", "PresentDialog/Buttons/Close", "UnreadOnly")
  Player.Back()
  Player.Touch("ButtonSprite(04_Shop)", "SpriteButton(01_Items)", "lunch/Button(Change)", "CommonDialog/Ok2Button",
    "CommonDialog/Cancel2Button")
  Player.Back()
  Player.Touch("ButtonSprite(05_Gacha)", "NormalOne")
  Player.FinishDraw()
  Player.WillType("welcome", "Ok")
  Player.Touch("ButtonSprite(06_Etc)", "Volume(BGM)", "Button(04_SerialTest)", "SerialDialog/Enter", "CommonDialog/OkButton")
  for _, event in ipairs {
    "TrackEvent emerald, buy_ticket, lunch, , -1", "fb_content_id=lunch", "item_id=lunch", "TrackEvent gacha, normal, 1, , 1",
    "TrackEvent scale, gacha, , , -20", "TrackEvent others, register_serial_code, welcome, , 1",
    "TrackEvent emerald, serialcode, welcome, , 5",
  } do Expect(Player.Told(event), 1, event) end

  local function State()
    local user = User()
    return table.concat({ user.Emerald, user.Gold, user.Scale, #user.Vorns, user.NewPresent, user:FindStackItemById(31).Num,
      Player.Find("Volume(BGM)"):GetComponent("Slider").value }, " ")
  end
  local before = State()
  Expect(Prefs.GetFloat("volumeBGM", 1) < 0.6, true, "softer music")
  Player.PassTime(24 * 60 * 60)
  Player.ToTitle()
  Player.Touch("Sprite(Locale-current)", "ButtonRoot/jp")
  Player.AwaitScene("01_Title")
  Player.Tap("Touch")
  Player.AwaitHome()
  Player.Touch("ButtonSprite(06_Etc)")
  Expect(State(), before)
  Expect(Player.Sees("音楽"), true)
  Player.Touch("ButtonSprite(01_Home)", "Button(Present)")
  Expect(Player.Sees("Present002") and not Player.Sees("Present001"), true, "the filter of presents")
end

function Roads.TheDevelopersMenusWork()
  Player.Set("Dev=true\nTapjoyPlacements=OfferWall")
  Player.ToHome()
  Player.Touch("Button(Debug)", "Autoplay:0", "Button(Debug)", "Autoplay:1", "Button(Debug)", "Autoplay:2")
  Player.Touch("Button(Debug)", "自動Vorn set", "Button(Debug)", "Story既読Clear")
  Expect(Player.Requests("user/set_equip_vorns") + Player.Requests("pvp/set_parties"), 2)
  Player.Touch("Button(Debug)", "Common AssetBundle", "CommonTest(Clone)")
  Player.Touch("Button(Debug)", "画面Test", "Quest画面(Debug)", "Quest:101")
  Player.Await("QuestDetail")
  Player.Touch("ButtonSprite(01_Home)")
  HomeManager.DebugOfferWall()
  Player.HasOffer("OfferWall")
  Player.Touch("オファーウォール")
  Expect(Player.Told("offers.Show OfferWall"), 1)

  Player.ChangeAccount { role = "dev" }
  local vorns = #User().Vorns
  Player.Touch("Button(Debug)", "Duel gacha test 演出")
  Player.FinishDraw()
  Expect(#User().Vorns, vorns + 10)
  Player.Script('StageDataManager.Instance.areaDataDict[1].Kind = "DEBUG"')
  Player.Touch("Button(DebugDungeons)")
  Player.Look("debug-dungeons")
  Player.Back()
  Player.Touch("Button(Debug)", "Sound test", "停止", "Volume調整", "戻る", "BackButton")
  Player.Send(Home(), "DebugShowAllvorn")
  local seen = {}
  for card = 1, 2 do
    Player.Settle()
    seen[card] = Player.Component("MonsterDetailManager").vorn.CardId
    Player.Touch("Button(CloseDetails)")
  end
  Expect(seen[1] ~= seen[2], true, "the next card")
  Player.LoadScene("02_Home")
  Player.AwaitHome()
  Player.Touch("Button(Debug)", "PVP")
  Player.Tap("対戦開始")
  Player.Until(function() return Player.Requests("pvp/battle") == 1 end)
  Expect(Player.Body("pvp/battle"), '{"debug_dummy_ids":[1,1],"debug_stage_id":940101}')
end

function Roads.ScriptsLeadThroughEveryStepOfTheFairy() -- in both languages
  Player.ToHome()
  local fairy, emeralds = Home().fairyDialog, User().Emerald
  for step in ("1 2 3 4 5 6 7 8 9 10 11 DS1 DS2 DS3 DS4 DS5 DS5_2 DS5_3 DS5_4 DS5_5"):gmatch("%S+") do
    Home()["dispTutorialMessage" .. step](Home())
    Player.Until(function() return fairy.IsRunning end)
    Player.Wait(0.5)
    if step == "3" then Player.Look("step-hint") end
    fairy:ForceClose()
    Player.Wait(0.5)
  end
  Expect(User().Emerald, emeralds + 5)

  Prefs.SetBool("firstStarting", true)
  User().Pref.tutorial_no = -1
  Home().ClearTutorial()
  Expect(Player.Told("TrackEvent firststart, end, 1, , 1") == 1 and Prefs.GetBool("firstStarting", false), true)
  Home().ClearTutorial()
  Expect(Player.Told("TrackEvent tutorial, end, 1, already") == 1 and not Prefs.GetBool("firstStarting", true), true)
end

function Roads.RarerWaysOfPresentsWork() -- in both languages
  Player.ToHome()
  local presents = {}
  for id = 1, 101 do
    presents[id] = ('{"id": %d, "read": false, "message": "%s", "created_at": "2026-04-01T10:00:00Z", "action": {}}')
      :format(id, "A gift for you\\nwith a second line")
  end
  for _ = 1, 2 do Refresh(('{"presents": [%s]}'):format(table.concat(presents, ","))) end
  Expect(#User().Presents, 101)
  Player.Touch("Button(Present)")
  Expect(Player.Text("Label(PresentOver)") ~= "" and not Player.Reads("second line"), true)
  Player.Look("presents-over")
  Player.Drag(320, 800, 320, 400, 0.3)
  Player.Wait(2)
  local place = Player.Y("Present094")
  Player.Send(Player.Component("PresentListManager"), "SetPresentButtons")
  Player.Settle()
  Expect(math.abs(Player.Y("Present094") - place) < 1, true, "the same place in the list after a present")
  Player.Component("PresentDialogManager"):OpenDialog(100, Player.Component("PresentListManager"), false, true)
  Player.Settle()
  Player.Look("present-draw")
  Player.Tap("PresentDialog/Draw")
  Player.Touch("CommonDialog/OkButton")
  Expect(Player.Body("presents/read_and_draw"), '{"id":101}')

  Player.Script([[PresentRewardManager.Open("Prize", '{"emerald": 3}'):Subscribe(function() UserData.Instance.Gold = 7 end)]])
  Player.Await("Prize")
  Player.Settle()
  Player.Look("reward")
  Player.Touch("PresentReward/Ok")
  Expect(User().Gold, 7)

  Refresh('{"active_premium_login_bonuses": [{"sheet_id": "daily", "num": 1}, {"sheet_id": "fullmoon", "num": 2}]}')
  Home():DispLoginBonusSheet("fullmoon")
  Player.Await("Sprite(SealDone)#2")
  Player.Touch("Sprite(Plate)/Close")
end

function Roads.DeletingTheDataStartsAnew()
  Player.ToHome()
  Player.Touch("ButtonSprite(06_Etc)", "Button(12_Cache)")
  Player.Tap("ClearCacheDialog/Yes")
  Expect(Player.IsIdle(), false, "a screen that takes touches")
  Player.AwaitScene("01_Title")
  Player.Tap("Touch")
  Player.AwaitHome()
end

function Roads.AFestivalBeginsWithItsStory()
  Player.ToHome()
  Refresh([[{"time_tables": [{"key": "costup_festa", "content": "1",
    "enabled_at": "2026-01-01T00:00:00Z", "disabled_at": "2027-01-01T00:00:00Z"}]}]])
  Player.Alter("user/login_bonus", '{"has_bonus": false}')
  Home():CheckLoginBonusNow()
  Player.Until(function() return Home().fairyDialog.IsRunning end)
  Player.Until(function() return Player.Account().pref.radezu_message_shown end)
  Expect(Player.Sees("Panel(InfoWeb)"), false, "the news after the last lesson")
end

function Roads.TheFullMoonComesAndGoesWhileAPartyIsShown()
  Player.ToHome()
  Player.Touch("ButtonSprite(03_Monster)", "Button(Party)")
  local usual = User().CostMax
  for _, step in ipairs { { 23, usual + 10 }, { 3, usual } } do
    Player.PassTime(step[1] * 24 * 60 * 60)
    Player.Settle()
    Expect(Player.Text("MonsterEquipManager1/Totals/Cost/Value"):match("%d+$"), tostring(step[2]))
  end
end

function Roads.AnEventHalvesTheStaminaOfADeparture()
  Player.ToHome()
  Refresh([[{"event": {"event_areas": [], "event_dungeons": [{"area_id": 1, "stamina_rate": 5,
    "enabled_at": "2026-01-01T00:00:00Z", "disabled_at": "2027-01-01T00:00:00Z"}]}}]])
  local stamina, cost = User().StaminaNow, StageDataManager.Instance.dungeonDataDict[2].Stamina
  Player.Deny("game/start")
  Home():GotoDungeon(2, false)
  Expect(User().StaminaNow, stamina - cost // 2)
  Player.Touch("CommonDialog/OkButton")
  Expect(User().StaminaNow, stamina)
  Expect(Player.Body("game/start"), '{"dungeon_id":2}')
end

function Roads.WhatAnEventOrALessonLendsGoesBack()
  Player.Set("Lobi.Rec=true")
  Player.ToHome()
  local own, count = User().EquipVorns[0].Id, #User().Vorns
  Home():MakeTutorialBoxVorn("11001,11002")
  Player.Until(function() return #User().Vorns == 2 end)
  Home():RestoreTutorialBoxVorn()
  Expect(#User().Vorns, count)

  Home():MakeEventEquipVorn("13023")
  Player.Await("Button(Start)")
  Expect(User().EquipVorns[0].CardId, 13023)
  Home():CheckVornEquipAndGoToGameWithRec()
  Player.Touch("AcceptRecDialog/Go", "ButtonSprite(03_Monster)")
  Expect(Prefs.GetBool("accept_rec", false), true)
  Expect(User().EquipVorns[0].Id, own)
  Expect(Player.Account().vorn_sets.slots[0][0], own, "the leader on the server")
end
