-- Home: the way to a dungeon and back, and what stands around it.

local function Home() return HomeManager.Instance end
local function User() return UserData.Instance end

local Touch = Player.Touch

-- When the panel that was opened last has come in.
local function LookAtPanel(picture)
  Player.Wait(1)
  Player.Look(picture)
end

local function ToDungeons()
  Touch("Button(Dungeon)")
  Touch("Area001")
end

-- Taps a dungeon, and sets out with the party as it is.
local function Choose(dungeon)
  Touch(dungeon)
  if Player.Sees("Button(Start)") then Player.Tap("Button(Start)") end
end

local function CloseRefusal()
  Player.Tap("CommonDialog/OkButton")
  Player.Deny("")
  Player.Settle()
end

-- From the title, with bonus and news.
local function Visit()
  MarloxLib.Qs.PlayerPrefs.SetBool("first_boot", true)
  Player.ToTitle()
  Player.Tap("Touch")
end

local function CloseNews()
  Player.Tap("Panel(InfoWeb)/Button(Close)")
  Player.AwaitHome()
end

function Roads.ThePlayerFindsTheWayIntoADungeonAndBack() -- in both languages
  Player.ToHome()
  Player.Look("home-top")
  Touch("Button(Dungeon)")
  LookAtPanel("home-areas")
  Touch("Tabs/Button(Event)")
  LookAtPanel("home-events")
  Touch("Event001")
  LookAtPanel("home-event-dungeons")
  Touch("ExchangeButton")
  Touch("Panel(InfoWeb)/Button(Close)")
  Player.Back()
  Player.Wait(1)
  Touch("Tabs/Button(Normal)")
  Touch("Area001")
  LookAtPanel("home-dungeons")
  Touch("Dungeon002/Challenge(Clone)")
  Player.Look("home-challenge")
  local first = Player.Text("Label(No)")
  Touch("Button(Right)")
  Expect(Player.Text("Label(No)") ~= first, true, "the next challenge")
  Touch("Button(Left)")
  Expect(Player.Text("Label(No)"), first)
  Player.Back()

  local stamina = User().StaminaNow
  Choose("Dungeon001")
  Player.AwaitScene("03_Game")
  Expect(User().StaminaNow, stamina - 3)
  Expect(Player.Requests("game/start"), 1)

  Player.AwaitTurn()
  Player.Game():GoToHome()
  Player.AwaitScene("04_Result")
  Player.Until(function()
    if Player.Scene() == "04_Result" then Player.TapAt(320, 1060) end
    return Player.Scene() == "02_Home"
  end, 60)
  Player.AwaitHome()
  Expect(Player.Requests("user/restore_stamina"), 0)
end

-- A dungeon's button comes where that of its area was, and a lesson's where that of the lessons was.
function Roads.WhoKnowsTheWayIsNotKeptWaitingButBeginsNoLesson()
  local function TapTwice(name, pause)
    local x, y = Player.X(name), Player.Y(name)
    Player.TapAt(x, y)
    Player.Wait(pause)
    Player.TapAt(x, y)
    Player.Wait(3)
  end
  Player.ToHome()
  Touch("Button(Dungeon)")
  TapTwice("Area001", 0.5)
  Expect(Player.CanTouch("Departures/Button(Start)"), true, "the party")
  Touch("ButtonSprite(01_Home)")
  TapTwice("Button (08_Tutorial)", 0.35)
  Expect(Player.Scene(), "02_Home")
  Expect(TutorialController.isTutorial, false, "a lesson")
end

function Roads.NoScreenStaysOverAnother()
  Player.ToHome()
  Touch("ButtonSprite(06_Etc)", "Button(Story)")
  Player.Back()
  Player.Settle()
  Expect(Home().IsButtonBack and Player.Sees("Panel(06_Option)"), true, "the options and their way back")
  Touch("Button(Story)", "ButtonSprite(01_Home)")
  Expect(Player.Sees("Panel(StoryList)"), false, "the stories over the home top")

  Touch("ButtonSprite(04_Shop)")
  Player.OpenLink("tavrolin:///ItemBoxManager")
  Player.Await("ItemBoxManager")
  Player.Settle()
  Expect(Player.Sees("Panel(04_Shop)"), false, "the shop below the frame of a link")
  Player.Back()
  Player.Settle()
  Expect(Home().IsButtonBack, false, "a way back from the home top")

  Touch("Quests")
  Player.OpenLink("tavrolin://dialog?title=a&msg=told")
  Touch("CommonDialog/OkButton")
  Expect(WindowManager.HasFrame(), false, "the quests below what a link tells")

  for _, links in ipairs { { "gacha", "home" }, { "presentbox", "duel" } } do
    for _, link in ipairs(links) do
      Player.OpenLink("tavrolin://" .. link)
      Player.Wait(0.3) -- the frame of the first is still opening
    end
    Player.Settle()
    if links[2] == "duel" then Player.Back() Player.Settle() end
    Expect(Player.CanTouch("Button(Dungeon)"), true, "the home top after " .. table.concat(links, " and "))
  end

  User().AreaNo = 0
  Home():OpenUrl("/dungeon?area_id=2")
  Player.Await("Area001")
  Player.Wait(1)
  Expect(Player.CanTouch("Area001") and not Player.Sees("Area002"), true, "the areas so far, for a link ahead of the story")
  Home():OpenDungeonSelect(2)
  Player.Await("Panel(03_DifficultySelect)/Empty")
  Expect(Player.Sees("Dungeon001"), false, "a dungeon ahead of the story")
end

function Roads.ARefusedDepartureCostsNothing()
  Player.ToHome()
  local stamina = User().StaminaNow
  ToDungeons()
  Player.Deny("game/start")
  Choose("Dungeon001")
  CloseRefusal()
  Player.AwaitHome()
  Expect(User().StaminaNow, stamina)
  Expect(MarloxLib.Qs.PlayerPrefs.GetInt("area_info_1") < 2, true, "no mark for an area that nobody has entered")
  ToDungeons()
  Choose("Dungeon001")
  Player.AwaitScene("03_Game")
end

function Roads.OnAFullDiskOnlyADepartureWaits() -- in both languages
  Player.ToHome()
  Player.ExpectError("cannot ") -- write, delete
  Player.LoadScene("01_Title")
  Player.AwaitScene("01_Title")
  local downloader = Player.Component("FileManager.FileDownloader") -- else it is what asks for room
  Player.Until(function() return downloader.State == FileManager.FileDownloaderState.None end)
  Player.FillDisk(true)
  Player.Tap("Touch")
  Player.AwaitHome()
  ToDungeons()
  Choose("Dungeon001")
  Player.Await("CommonDialog(Clone)")
  Expect(Player.Reads(Player.Language() == "en" and "make room" or "空き容量"), true, "that the game asks for room")
  Expect(Player.Requests("game/start"), 0, "the departures that cost stamina")
end

function Roads.StaminaForARunThatNeverBeganComesBackOnce()
  Player.ToHome()
  local stamina = User().StaminaNow
  Player.Script([[
    WebApiManager.RequestStrL("game/start", '{"dungeon_id":2}'):Subscribe(function(answer)
      GameManagerParam.Instance:Depart(2, answer)
    end)]])
  Player.Until(function() return GameManagerParam.Instance.DungeonStartUuid ~= "" end)
  for _ = 1, 2 do
    Visit()
    Player.AwaitHome()
    Expect(Player.Requests("user/restore_stamina"), 1)
    Expect(User().StaminaNow, stamina)
  end
end

function Roads.DamagedContentComesAnew()
  Player.ToHome()
  for _, name in ipairs { "map-content.pbx", "enemy.lua.txt", "Android/enemy.ab" } do Player.DamageContent(name) end
  Player.ExpectError("") -- what each of them breaks
  for try = 1, 3 do
    ToDungeons()
    Choose("Dungeon001")
    Player.AwaitScene("03_Game")
    Player.Until(function() return Player.Sees("CommonDialog") or Player.Game().fairyDialog.IsRunning end, 60)
    if not Player.Sees("CommonDialog") then return Player.AwaitTurn() end
    Player.Tap("CommonDialog/OkButton")
    Player.AwaitHome()
  end
  error("the dungeon stays closed")
end

function Roads.AnUnreadableAnswerIsAskedForAgain() -- in both languages
  Player.ToHome()
  local stamina = User().StaminaNow
  Player.ExpectError("JSON has")
  Player.Alter("game/start", '{"drop_vorns":"many"}')
  ToDungeons()
  Choose("Dungeon001")
  Player.Await("CommonDialog/Ok2Button")
  Player.Settle()
  Player.Look("home-unreadable")
  Player.Touch("CommonDialog/Ok2Button")
  Expect(Player.Requests("game/start"), 2)
  Visit()
  Player.AwaitHome()
  Expect(User().StaminaNow, stamina)
end

function Roads.WhatWasPaidForComesAlsoAfterAnUnreadableAnswer()
  local AGAIN, YES, TITLE = "Try again", "CommonDialog/Ok2Button", "To the title"
  Player.ToHome()
  Player.ExpectError("")
  local function Garble(call, answer, last, ...)
    Touch(...)
    Player.Alter(call, answer)
    Player.Tap(last) -- the screen stays locked meanwhile
    Player.Await(AGAIN)
    Player.Alter(call, "{}")
    Player.Tap(AGAIN)
    Player.Settle()
    Expect(Player.Requests(call), 2, call)
  end
  local emeralds, lunches, vorns = User().Emerald, User():FindStackItemById(31).Num, #User().Vorns
  Garble("shop/buy_emerald_shop_item", '{"present_result":1}', YES, "ButtonSprite(04_Shop)", "SpriteButton(01_Items)",
    "lunch/Button(Change)")
  Touch("CommonDialog/Cancel2Button", "BuyTicketDialog/Close")
  Expect(User().Emerald, emeralds - 1)
  Expect(User():FindStackItemById(31).Num, lunches + 1)
  Garble("lot/draw", '{"stack_item":1}', "PremiumOne", "ButtonSprite(05_Gacha)")
  Player.FinishDraw()
  Expect(#User().Vorns, vorns + 1)
  Touch("ButtonSprite(01_Home)")
  Garble("friend/list", '{"friends":1}', "FriendTop/Requests", "Button(Friend)")
  Expect(Player.Sees("Friend:551"), true)
  Touch("ButtonSprite(01_Home)")
  Garble("pvp/battle", '{"history":1}', "Start", "Button(Duel)", "Battle", "Auto")
  Player.AwaitScene("05_Pvp")

  Player.ToTitle()
  Player.Tap("Touch")
  Player.AwaitHome()
  Player.Alter("friend/list", '{"friends":1}')
  Touch("Button(Friend)")
  Player.Tap("FriendTop/Requests")
  for _, button in ipairs { AGAIN, TITLE } do
    Player.Tap(button)
    Player.Wait(1)
  end
  Player.AwaitScene("01_Title")
end

function Roads.AFullBoxKeepsThePlayerHome() -- in both languages
  Player.ToHome()
  User().MonsterBoxMax = #User().Vorns
  Touch("Button(Dungeon)")
  Expect(Player.Sees("Area001"), false)
  Player.Look("home-box-full")
  Touch("LotsMaxOverDialog/Close")
  Expect(Home().IsButtonBack, false, "a way back from the home top")
  Expect(Player.CanTouch("Button(Dungeon)"), true)
end

function Roads.ATiredPlayerBuysStaminaOnce() -- in both languages
  Player.ToHome()
  Touch("Status/Stamina")
  Player.Look("home-stamina-full")
  Touch("ResultDialog/Close")
  Player.ChangeAccount{stamina = {value = 1, changed_at = Player.Account().stamina.changed_at}}
  Home():UpdateUserAllForce()
  local emeralds = User().Emerald
  ToDungeons()
  Choose("Dungeon001")
  Player.Settle()
  Player.Look("home-stamina-short")
  Touch("CommonDialog/Ok2Button")
  Touch("CommonDialog/OkButton")
  Expect(User().Emerald, emeralds - 1)
  Expect(User().StaminaNow >= User().StaminaMax, true, "rested")
  Expect(Player.Told("emerald, restore_stamina, , , -1") + Player.Told("fb_content_id=stamina"), 2, "the reports")
  Expect(Player.Requests("game/start"), 0)
end

function Roads.EachDayBringsItsStamp() -- in both languages
  Player.Veteran()
  Visit()
  Player.Until(function() return Home() and Home().fairyDialog.IsRunning end, 60)
  Player.Wait(2)
  Player.Look("home-bonus-greeting")
  Player.Until(function()
    if Home().fairyDialog.IsRunning then Player.TapAt(320, 700) end
    if Player.CanTouch("Sprite(Plate)/Close") then
      Player.Look("home-bonus-second-sheet")
      Player.Tap("Sprite(Plate)/Close")
    end
    return not Home().is_disp_login_bonus
  end)
  CloseNews()
  Expect(User().NewPresent > 0, true, "a present")

  Visit()
  CloseNews()

  Player.PassTime(24 * 60 * 60)
  Visit()
  Player.Await("Sprite(SealDone)", 60)
  Player.Back()
  CloseNews()

  -- The next day begins in a dungeon: its stamp comes without the news.
  Player.PassTime(24 * 60 * 60)
  Player.LoadScene("02_Home")
  Player.Await("Sprite(SealDone)", 60)
  Player.Back()
  Player.AwaitHome()
  Expect(Player.Requests("user/login_bonus"), 4)
end

function Roads.HomeOpensWhateverTheServerRefuses()
  Player.Veteran()
  Player.Set("SkipWebView=true")
  for _, call in ipairs { "user/login_bonus", "user/update_all", "user/get_all" } do
    MarloxLib.Qs.PlayerPrefs.SetBool("first_boot", true)
    Player.ToTitle()
    Player.Deny(call)
    Player.Tap("Touch")
    CloseRefusal()
    Player.AwaitHome()
    Player.Set("Home.NoViewInfo=true")
  end
end

function Roads.ADrawOfElevenIsPaidOnce() -- in both languages
  Player.ToHome()
  local emeralds, vorns = User().Emerald, #User().Vorns
  Home():gachaPremiumPlay10()
  Home():gachaPremiumPlay10()
  Player.Await("Hokora")
  Player.Wait(1.9)
  Player.Look("home-draw-eleven")
  Player.Await("Panel(Gacha10Result)")
  local grid = Player.Component("VornGetResultManager")
  Player.Until(function()
    if not Player.CanTouch("Panel(Gacha10Result)/Button(Close)") then Player.Back() end
    return grid.isFinish
  end, 90)
  Player.Look("home-draw-results")
  Player.Back()
  Player.Settle()
  Expect(Home().now_gacha_play, false)
  Expect(User().Emerald, emeralds - 50)
  Expect(#User().Vorns, vorns + 11)
end

function Roads.ANormalDrawFollowsARefusedOneAndAnother()
  Player.ToHome()
  local scale = User().Scale
  Player.Deny("lot/draw")
  Home():gachaNormalPlay()
  CloseRefusal()
  for draws = 1, 2 do
    Home():gachaNormalPlay()
    Player.Await("Hokora")
    Player.Wait(1.6)
    Player.Look("home-draw-one")
    Player.Wait(3)
    Player.Until(function()
      if Home().now_gacha_play then Player.Back() end
      return not Home().now_gacha_play
    end)
    Expect(User().Scale, scale - 20 * draws)
  end
end

function Roads.LinksLeadToTheirScreens()
  Player.ToHome()
  Touch("SpriteButtonBannerBase#2")
  Player.Await("Dungeon001")
  Expect(MarloxLib.Qs.PlayerPrefs.GetInt("area_no"), 11)
  for _, link in ipairs { "tavrolin://dungeon?area_id=1", "/dungeon?area_id=1" } do
    Home():OpenUrl("/home")
    Player.AwaitGone("Panel(03_DifficultySelect)")
    Home():OpenUrl(link)
    Player.Await("Dungeon002")
    Player.Settle()
  end
  Home():OpenUrl("/dungeon?area_id=11")
  Player.Await("Moonlit Wood")
  Touch("Button(Back)")
  Player.Await("Event001")
  Home():OpenUrl("/home")
  for _, idle in ipairs { "/dungeon?area_id=x", "/dialog?title=a", "/Nowhere", "", "/" } do Home():OpenUrl(idle) end
  Player.Wait(1)
  Expect(Player.CanTouch("Button(Dungeon)"), true)
  Home():OpenUrl("/dialog?title=a&msg=b%2520c")
  Player.Await("b c")
end

function Roads.NoNoticeCoversWhereAPageLeads()
  for link, button in pairs { ["dungeon?area_id=1"] = "Dungeon001", presentbox = "UnreadOnly" } do
    Player.ToHome()
    MarloxLib.Qs.PlayerPrefs.SetBool("cutin_limit_break", false)
    User().Vorns[0].Level = User().Vorns[0].MaxLevel -- the fairy has something to say of it
    Home():OpenWebView("", "")
    Home():GotoUrlScheme("tavrolin://" .. link)
    Player.Wait(2)
    Expect(Player.CanTouch(button), true, link)
  end
end

function Roads.ThereIsAWayBackFromALinkedTower()
  Player.ToHome()
  Home():OpenUrl("/event?area_id=21")
  Player.Await("Panel(22_SelectSoloDuel)")
  Player.Settle()
  Touch("Button(Back)")
  Expect(Player.CanTouch("Spire of Storms"), true, "the other tower")
  Touch("Button(Back)")
  Expect(Player.CanTouch("Button(Dungeon)"), true, "the home top")

  Home():OpenUrl("/event?area_id=21")
  Player.Await("Panel(21_SelectSoloDuelArea)")
  Home():OpenUrl("/home")
  Player.Settle()
  Expect(Player.CanTouch("Button(Dungeon)"), true, "the home top after a second link")
end

function Roads.OtherProgramsReachOnlyWhatIsOpenToThem()
  Player.ToHome()
  Player.Script([[
    function Secret() UserData.Instance.Gold = 1 end
    function Gift() UserData.Instance.Gold = 2 end
    LinkFunctions = { Gift = true }]])
  local gold = User().Gold
  for _, link in ipairs {
    "script?func=Secret", "send?msg=OpenAreaSelect", "reset", "tutorial?id=1", "webview?url=https://elsewhere.example/",
    "webview?url=tavrolin://reset", "/House", "/SoloDuelTreasure", "/PresentReward", "/VornPicker",
  } do
    Player.OpenLink("tavrolin://" .. link)
    Player.Wait(1)
    Expect(Player.CanTouch("Button(Dungeon)") and User().Gold == gold and not WindowManager.HasFrame(), true, link)
  end
  Player.OpenLink("tavrolin://script?func=Gift")
  Player.Until(function() return User().Gold == 2 end)
  Home():OpenUrl("/script?func=Secret")
  Expect(User().Gold, 1)
end

function Roads.ALentPartyLeavesEverySetAsItWas()
  Player.ToHome()
  User().CurrentEquipVornSet = 2
  Home():SetAutoEquipVorn()
  Player.Settle()
  local function Sets()
    local ids = {}
    for _, set in pairs(User().EquipVornSets) do
      for _, vorn in pairs(set) do table.insert(ids, vorn and vorn.Id or 0) end
      table.insert(ids, "|")
    end
    return table.concat(ids, " ") .. User().CurrentEquipVornSet
  end
  local before = Sets()
  Home():MakeTutorialEquipVorn("11001,x,0")
  Expect(Sets(), before)
  Home():MakeTutorialEquipVorn(nil)
  Home():MakeTutorialEquipVorn("11002,11003,0")
  Expect(Sets() ~= before and User().CurrentEquipVornSet, 0)
  local requests = Player.Requests("user/set_equip_vorns")
  Home():GotoDungeon(1, true)
  Touch("ButtonSprite(02_Dungeon)")
  Expect(Player.Requests("user/set_equip_vorns"), requests, "the server never hears of it")
  Home():RestoreTutorialEquipVorn()
  Expect(Sets(), before)
end

local function DepartWithLentVorns(cards)
  Home():GotoDungeon(1, true)
  Player.Settle()
  Home():MakeEventEquipVorn(cards)
  Player.Until(function() return User().EquipVorns[0].CardId == 13023 end)
  Player.Tap("Button(Start)")
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
end

function Roads.APartyThatAnEventHasLentFightsToTheEndOfItsRunOnly()
  Player.ToHome()
  local own = User().EquipVorns[0].Id
  DepartWithLentVorns("13023,13021")
  Player.Game():ExitApplication()
  Player.Start()
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
  Expect(Player.Hero().equippedVorns[0].vorn.CardId, 13023)
  Expect(Player.Hero().equippedVorns[1].vorn.CardId, 13021)

  Player.Game():Retire()
  Player.AwaitHome()
  DepartWithLentVorns("13023")
  Player.Deny("user/get_all")
  Player.Game():Retire()
  CloseRefusal()
  Player.AwaitHome()
  Expect(User().EquipVorns[0].Id, own, "the leader, also when the server does not say who it is")
  local requests = Player.Requests("user/set_equip_vorns")
  Home():GotoDungeon(1, true)
  Player.Tap("Button(Start)")
  Player.AwaitScene("03_Game")
  Expect(Player.Requests("user/set_equip_vorns"), requests + 1, "the player's own party is saved again")
end

function Roads.TheSmallDialogsCanBeRead() -- in both languages
  Player.ToHome()
  Touch("Button(House)")
  Player.Look("home-house")
  Player.Back()
  for _, open in ipairs { "PushTrophy", "OpenNoEmeraldDialog", "OpenNoScaleDialog", "OpenNoStaminaMaxDialog" } do
    Home()[open](Home())
    Player.Settle()
    Player.Look("home-" .. open)
    Player.Back()
  end
  Touch("Button (08_Tutorial)")
  Player.Look("home-practice")
  Touch("Button(Back)")
  Expect(Player.CanTouch("Button(Dungeon)"), true)
end

function Roads.DevelopersReachANoticeOfTheFairy() -- in both languages
  Player.Set("Dev=true")
  Player.ToHome()
  Touch("Button(Debug)")
  Touch("Special cutin")
  Touch(Player.Language() == "en" and "The Bottom of the World" or "世界の底")
  Player.Look("home-cutin")
  Touch("Notice/Button(Close)")
  Player.Await("Panel(11_EventSelect)")
end

function Roads.ABeginnerHearsOfEachNoveltyOnce()
  Player.Veteran()
  Player.ChangeAccount{stats = {duel_play = 7, tower_play = 1}}
  Player.ToHome()
  User().HouseLevel = 5 -- duels and the tower are open, but no news to him
  Home():StartCheckSpecialCutin()
  Player.Await("Notice/Button(Close)")
  Player.Settle()
  Player.Back()
  Player.AwaitGone("Notice/Button(Close)")
  Home():StartCheckSpecialCutin()
  Player.Settle()
  Expect(Player.CanTouch("Button(Dungeon)"), true)

  -- Limit breaks come late for some.
  User().HouseLevel = 30
  MarloxLib.Qs.PlayerPrefs.SetBool("cutin_limit_break", false)
  User().Vorns[0].Level = User().Vorns[0].MaxLevel
  Home():StartCheckSpecialCutin()
  Player.Await("Notice/Button(Close)")
  Expect(Player.Reads("Beyond the limit"), true)
end

function Roads.AStepOfTheFairyEndsWithThePracticeDungeons()
  Player.ToHome()
  Home():dispTutorialMessageDS2()
  Player.Await("Panel(12_Fairy)/Dialogue")
  Player.Until(function()
    Player.TapAt(320, 60)
    return Player.Sees("Panel(13_TutorialSelect)")
  end)
end

function Roads.TheServerPlacesAndRemovesButtons()
  Player.ToHome()
  local function Define(buttons)
    Player.Script(("UserData.Instance.CustomButtons = ScriptMachine.JsonFromString('%s')"):format(buttons))
    Player.Send(Player.Component("CustomButtonManager"), "UpdateButtons")
    Player.Settle()
  end
  local picture = User():GetTimeTableContent("home_banners"):match('"image_url":"(.-)"')
  Define(('[{"image":"%s","action":"tavrolin://dialog?title=a&msg=sale","pos_y":100},{"pos_x":"far"}]'):format(picture))
  Player.TapAt(320, 468)
  Player.Await("sale")
  Touch("CommonDialog/OkButton")
  Define("[]")
  Player.TapAt(320, 468)
  Player.Await("HomeLevelDialog")
end

function Roads.TheHouseGrows()
  Player.ToHome()
  MarloxLib.Qs.PlayerPrefs.SetBool("is_house_change", true)
  Player.LoadScene("02_Home")
  Player.Await("Container(Next)")
  Player.Look("home-house-grows")
  Player.Await("Container(House_07)")
end

function Roads.RandomTouchesLeaveHomeUsable()
  Player.ToHome()
  Player.Deny("game/start")
  for seed, link in ipairs { "/home", "/shop", "/gacha", "/Quest", "/FriendTop", "/presentbox", "/event" } do
    if Player.Scene() ~= "02_Home" then return end
    HomeManager.Instance:OpenUrl(link)
    Player.TouchAtRandom(200, 20 + seed)
  end
end
