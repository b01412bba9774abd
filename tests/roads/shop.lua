-- The shop, presents, quests, draws and options, by touch. What counts is the account on the server.

local Touch = Player.Touch

local function User() return UserData.Instance end
local function Ok() Touch("CommonDialog/OkButton") end
local function Yes() Touch("CommonDialog/Ok2Button") end

-- The client has what the server has.
local function ExpectEmeralds(count)
  Expect(Player.Account().emerald, count, "the emeralds on the server")
  Expect(User().Emerald, count, "the emeralds in the game")
end

function Roads.AnItemIsPaidOnceAndARefusalCostsNothing() -- in both languages
  Player.CountHooks ".ShopCheckPack .BuyResult"
  Player.ToHome()
  local emeralds, lunches = User().Emerald, User():FindStackItemById(31).Num
  Touch("ButtonSprite(04_Shop)")
  Player.Look("shop")
  Touch("SpriteButton(01_Items)")
  Player.Look("items")

  Player.Deny("shop/buy_emerald_shop_item")
  Touch("lunch/Button(Change)")
  Player.Tap("CommonDialog/Ok2Button") -- the screen stays locked until the refusal has been read
  Ok()
  ExpectEmeralds(emeralds)
  Player.Deny("")

  Touch("lunch/Button(Change)")
  Yes()
  Player.Look("bought")
  Touch("CommonDialog/Cancel2Button")
  ExpectEmeralds(emeralds - 1)
  Expect(User():FindStackItemById(31).Num, lunches + 1, "the lunches")

  User().Emerald = 1
  Touch("eggs/Button(Change)")
  Yes()
  Expect(Player.Sees("NoEmeraldDialog"), true)
  Expect(Player.Requests("shop/buy_emerald_shop_item"), 2)
end

function Roads.TheShopGrowsABoxAndShowsItsPacks() -- in both languages
  Player.ToHome()
  local emeralds, box = User().Emerald, User().UserArms.ArmamentBox
  Touch("ButtonSprite(04_Shop)", "SpriteButton(05_ArmamentBox)")
  Yes()
  Ok()
  ExpectEmeralds(emeralds - 1)
  Expect(User().UserArms.ArmamentBox > box, true, "a larger box")
  Expect(Player.Told("item_id=armament_box") + Player.Told("fb_content_id=armament_box"), 2, "the reports")

  Player.Set("Shop.MaxPackNo=1")
  Touch("SpriteButton(08_Emerald)", "EmeraldNotice/Buttons/Close")
  Player.Look("emeralds")
  Touch("Button(Back)")
  Expect(Player.Sees("Panel(Emerald)"), false)
  Touch("SpriteButton(08_Emerald)")
  Expect(Player.Sees("EmeraldNotice"), false, "the notice at the second look")
end

function Roads.PresentsAreTakenAndTidiedUp() -- in both languages
  Player.ToHome()
  Player.ChangeAccount{stats = {tutorial_dungeon = 1, story_clear = 1, vorn_draw = 1}}
  Touch("Button(Quest)")
  for quest = 101, 103 do Touch("Quest:" .. quest, "QuestDetail/Back") end -- their rewards are presents
  local emeralds = User().Emerald
  Touch("Button(Back)", "Button(Present)")
  Player.Look("presents")
  local count = User().NewPresent
  Expect(count > 1, true, "several presents")
  Touch(("Present%03d"):format(count))
  Player.Look("present")
  Touch("PresentDialog/Delete", "ResultDialog/Buttons/Close")
  Expect(User().NewPresent, count - 1)

  Touch("Button(AllRead)", "AllReadDialog/Yes", "ResultDialog/Buttons/Close")
  Expect(User().NewPresent, 0)
  ExpectEmeralds(emeralds + 5)
  Expect(User().Gold, Player.Account().gold)
  Expect(Player.Told("TrackEvent emerald, present, , , 5"), 1, "the reports")
  Touch("UnreadOnly")
  Expect(Player.Sees("Present001"), false, "an opened present behind the filter")
  Touch("UnreadOnly", "Button(AllDelete)", "AllDeleteDialog/Yes", "ResultDialog/Buttons/Close")
  Expect(Player.Sees("Present001"), false)
  Player.Look("no-presents")
end

function Roads.AQuestPaysOnce() -- in both languages
  Player.ToHome()
  Player.ChangeAccount{stats = {tutorial_dungeon = 1}}
  Touch("Button(Quest)")
  Player.Look("quests")
  Player.Tap("Quest:101")
  Player.Until(function() return Player.Requests("quests/give_reward") == 1 end)
  Player.Settle()
  Player.Look("quest")
  Touch("QuestDetail/Back", "ViewMode")
  Expect(Player.Requests("quests/list"), 2)
  Touch("Quest:101")
  Player.Wait(4)
  Expect(Player.Requests("quests/give_reward"), 1)
  Touch("QuestDetail/Back", "ViewMode", "Quest:102", "QuestDetail/Jump")
  Player.Await("Dungeon001")
end

function Roads.QuestsLeadWhereTheyAreFulfilled()
  Player.ToHome()
  Player.ChangeAccount{given_quests = {101, 102, 103, 104}}
  Touch("Button(Quest)", "Quest:105", "QuestDetail/Jump")
  Player.Await("ArmamentTop")

  -- Each list begins at its top, whatever the other one has shown.
  Player.ChangeAccount{given_quests = {102, 103, 104, 105, 401, 402, 403, 404}}
  Touch("ButtonSprite(01_Home)", "Button(Quest)")
  local top = Player.Y("RibbonTitle")
  for _ = 1, 3 do
    Touch("ViewMode")
    Expect(math.abs(Player.Y("RibbonTitle") - top) < 1, true, "the first line at the top")
    Player.Drag(320, 800, 320, 500, 0.2)
  end
end

function Roads.AQuestThatIsFulfilledOverItsListCountsThere()
  local stone = Player.GiveArmament{arm_id = 304}
  Player.ToHome()
  Player.ChangeAccount{given_quests = {101, 102, 103, 104}}
  Touch("Button(Quest)", "Quest:105", "QuestDetail/Jump", "Button(Merge)", "Armament:1", "Armament:" .. stone)
  Player.Tap("CommonDialog/Ok2Button")
  Player.Await("ArmamentMergeEffect(Clone)/Button(Close)")
  Player.Settle()
  Touch("ArmamentMergeEffect(Clone)/Button(Close)")
  for _ = 1, 3 do
    Player.Back()
    Player.Settle()
  end
  Player.Deny("quests/list")
  Player.Tap("QuestDetail/Back")
  Ok()
  Touch("Quest:105")
  Expect(User().QuestSummary.Achieved, 1, "the badge, though the list is still the old one")
  Player.Deny("")
  Touch("QuestDetail/Back")
  Expect(Player.Text("Quest:105/Progress/Label"), StringManager.T("System:QUEST_ACHIEVED"))
  Touch("Button(Back)")
  Expect(User().QuestSummary.Achieved, 1, "the badge")
end

function Roads.AQuestOfYesterdayGoes()
  Player.ToHome()
  Player.ChangeAccount{stats = {daily_duel_play = 1}}
  Touch("Button(Quest)")
  Player.PassTime(24 * 60 * 60)
  Player.Tap("Quest:203")
  Ok()
  Touch("QuestDetail/Back")
  Expect(Player.Requests("quests/list"), 2)
end

function Roads.TheDrawWindowFollowsTheAccount() -- in both languages
  Player.ToHome()
  Touch("ButtonSprite(05_Gacha)")
  Player.Look("draws")
  User().Scale = 79
  Player.Wait(0.1)
  Expect(Player.Text("NormalMany/Price"), "60")
  User().Scale = 19
  Touch("NormalOne")
  Expect(Player.Sees("NoScaleDialog"), true)
  Expect(Player.Requests("lot/draw"), 0)
  Touch("NoScaleDialog/Buttons/Close", "PremiumOne")
  Expect(Player.Requests("lot/draw"), 1)
  Player.Until(function() return User():FindStackItemById(1001).Num == 9 end, 30)
end

function Roads.CodesAndANewName() -- in both languages
  Player.ToHome()
  local emeralds = User().Emerald
  Touch("ButtonSprite(06_Etc)")
  Player.Wait(0.3) -- the panel comes in
  Player.Look("options")
  for _ = 1, 2 do
    Player.WillType("  welcome ", "Ok")
    Touch("Button(04_SerialTest)", "SerialDialog/Enter")
    Ok()
    ExpectEmeralds(emeralds + 5)
  end

  Player.WillType("pell", "Ok")
  Touch("Button(05_Invite)")
  Player.Look("invite")
  Touch("EnterCode", "InviteDialog/Enter")
  Ok()
  ExpectEmeralds(emeralds + 10)
  Expect(Player.Sees("EnterCode"), false)
  Expect(Player.Told("TrackEvent emerald, invite, pell, , 5"), 1, "the reports")
  Touch("GetEmeraldDialog/Buttons/Close")

  Player.WillType("A name that is far too long", "Ok")
  Touch("Button(01_Name)")
  Yes()
  Player.WillType(" Wren ", "Ok")
  Ok()
  Ok()
  Expect(Player.Account().name, "Wren")
  Expect(User().Name, "Wren")
end

function Roads.ANameIsTypedIntoAWindow() -- in both languages
  Player.UseMedia()
  Player.ToHome()
  Player.Touch("ButtonSprite(06_Etc)", "Button(01_Name)", "CommonDialog/Ok2Button")
  Player.Type("\b\b\b\bWren")
  Player.Settle()
  Player.Look("name-typed")
  Player.Touch("TextPrompt/Ok")
  Player.Settle()
  Expect(Player.Account().name, "Wren")
end

function Roads.AnAccountMovesToAnotherDevice() -- in both languages
  Player.ToHome()
  local id = User().Id
  Touch("ButtonSprite(06_Etc)", "Button(06_Moving)")
  Player.Look("moving")
  Touch("MovingMain/Info", "Panel(InfoWeb)/Button(Close)")
  Touch("MovingMain/Publish")
  Player.Look("moving-code")
  Player.Copy("MovingPublish/Code/Label")
  Player.ChangeAccount{cleared_dungeons = {1}}

  Player.Set("brenik.FixDeviceId=another-device")
  Player.ToTitle()
  Expect(User().Id ~= id, true, "an account of its own")
  Touch("Option", "TitleMenu/ClearCache")
  Player.Tap("CommonDialog/Ok2Button")
  Player.AwaitScene("00_Initialize")
  Player.AwaitScene("01_Title")
  Touch("Option", "TitleMenu/Moving", "MovingConfirm/Cancel", "TitleMenu/Moving")
  Player.Look("moving-in")
  MarloxLib.Qs.PlayerPrefs.SetInt("dungeon_info_44", 3) -- of somebody else
  MarloxLib.Qs.PlayerPrefs.SetFloat("volumeBGM", 0.5)
  Preferences.SetInt("game_play_config_reverse", 1)
  Preferences.SetInt("did", 1) -- a departure of somebody else
  Player.WillType("no-code", "Ok")
  Touch("MovingConfirm/Enter")
  Ok()
  Expect(Player.Requests("user_moving/execute"), 0)
  Player.WillType("ＮｏＣｏｄｅ１", "Ok")
  Touch("MovingConfirm/Enter")
  Ok()
  Expect(Player.Body("user_moving/execute"), '{"moving_code":"NoCode1"}')
  Player.WillPaste()
  Touch("MovingConfirm/Enter")
  Player.Tap("CommonDialog/OkButton")
  Player.Until(function() return User().Id == id end, 60)
  Expect(MarloxLib.Qs.PlayerPrefs.GetInt("dungeon_info_44", 0), 0, "somebody else's clear")
  Expect(MarloxLib.Qs.PlayerPrefs.GetFloat("volumeBGM", 1), 0.5, "how loud this device is")
  Expect(Preferences.GetInt("game_play_config_reverse"), 1, "the side of the buttons")
  Expect(Preferences.HasKey("did"), false, "somebody else's departure")
  Player.Until(function() return MarloxLib.Qs.PlayerPrefs.GetInt("dungeon_info_1", 0) == 3 end) -- on the other device
end

function Roads.AnAccountThatMovesTakesUpNobodysRun()
  Player.ToHome()
  local id = User().Id
  Touch("ButtonSprite(06_Etc)", "Button(06_Moving)", "MovingMain/Publish")
  Player.Copy("MovingPublish/Code/Label")
  Player.Set("brenik.FixDeviceId=another-device")
  Player.ToTitle()
  Player.ToDungeon(1, 5)
  RogueLib.RogueEngine.Instance:StateSave()
  MarloxLib.Qs.PlayerPrefs.SetBool("is_auto_load", true) -- else the title goes on with it at once
  MarloxLib.Qs.DataPrefs.SetNext("item", 1, "") -- what the fairy has explained to its player
  MarloxLib.Qs.PlayerPrefs.SetInt("minimap_stat", 1)
  Preferences.SetInt("pvp_play_speed_rate", 3)
  Player.ToTitle()
  Touch("Option", "TitleMenu/Moving")
  Player.WillType("", "Ok")
  Player.WillPaste()
  Touch("MovingConfirm/Enter")
  Player.Tap("CommonDialog/OkButton")
  Player.Until(function() return User().Id == id end, 60)
  Player.Wait(3)
  Player.Tap("Touch")
  Player.AwaitScene("02_Home")
  Expect(MarloxLib.Qs.DataPrefs.GetNextNo("item"), 1, "the file of somebody else's finds")
  Expect(MarloxLib.Qs.PlayerPrefs.GetInt("minimap_stat"), 1, "the locked map of this device")
  Expect(Preferences.GetInt("pvp_play_speed_rate"), 3, "the speed of its duels")
end

function Roads.FriendsAreAcceptedFoundAndLeft() -- in both languages
  Player.ToHome()
  Touch("Button(Friend)")
  Player.Look("friends")
  Touch("FriendTop/Friends")
  Player.Look("friends-none")
  Touch("Button(Back)", "FriendTop/Search")
  Player.WillType("100553", "Ok")
  Player.Look("search")
  Touch("FriendSearch/Search")
  Player.Look("friend")
  Touch("FriendInfo/Nothing")
  Ok()
  Touch("Button(Back)", "FriendTop/Requests")
  Player.Look("requests")
  Touch("Friend:551/Vorn1")
  Expect(Player.CanTouch("Button(CloseDetails)"), true, "the details of a friend's vorn")
  Touch("Button(CloseDetails)", "Friend:551/Approve")
  Ok()
  Expect(Player.Sees("Friend:551"), false, "an answered request")
  Touch("Button(Back)", "FriendTop/Friends", "Friend:553", "FriendInfo/Linked")
  Yes()
  Ok()
  Expect(Player.Sees("Friend:551"), true)
  Expect(Player.Sees("Friend:553"), false)

  -- Somebody who has not answered yet, and somebody who has asked.
  Player.ChangeAccount{acquaintances = {{id = 552, status = 1}, {id = 554, status = 2}}}
  User().FriendChanged = true
  Touch("Button(Back)", "FriendTop/Sent", "Friend:552/Withdraw")
  Ok()
  Expect(Player.Sees("Friend:552"), false, "a request that was taken back")
  Touch("Button(Back)", "FriendTop/Requests", "Friend:554", "FriendInfo/Approve")
  Ok()
  Touch("Button(Back)", "FriendTop/Friends")
  Expect(Player.Sees("Friend:554"), true)
end

function Roads.ThePartyForFriendsIsStoredWithoutGaps() -- in both languages
  Player.ToHome()
  local function Stored(a, b, c)
    Expect(Player.Body("user/set_friend_party"), ('{"ids":[[%d,%d,%d]],"current_party":0}'):format(a, b, c))
  end
  Touch("Button(Friend)", "FriendTop/Party", "FriendEquip/Auto")
  Player.Look("friend-party")
  local party = User().FriendPartyVorns[0]
  local first, second, third = party[0].Id, party[1].Id, party[2].Id
  Touch("Button(Back)")
  Expect(Player.Requests("user/set_friend_party"), 1)

  Touch("FriendTop/Party", "Slot:1", "DialogVornMenu/Button(Remove)")
  Player.Tap("Button(Back)")
  Ok()
  Stored(first, third, 0)

  Touch("FriendTop/Party", "Slot:2")
  Player.Look("friend-party-choice")
  for place, vorn in pairs(User().Vorns) do
    if vorn.Id == second then Touch(("monster%05d"):format(place)) end
  end
  Touch("Button(Back)")
  Stored(first, third, second)

  Touch("FriendTop/Party")
  for slot = 0, 2 do Touch("Slot:" .. slot, "DialogVornMenu/Button(Remove)") end
  Player.Deny("user/set_friend_party")
  Player.Tap("Button(Back)")
  Player.Tap("CommonDialog/OkButton")
  Player.Until(function() return Player.Requests("user/set_friend_party") == 4 end)
  Ok()
  Stored(first, third, second)
  Expect(Player.CanTouch("FriendTop/Party"), true)
end
