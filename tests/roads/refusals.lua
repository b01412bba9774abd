-- Every request of home: tapped twice while the server is out of reach, and refused when it is back.

local function Home() return HomeManager.Instance end
local function User() return UserData.Instance end

local function Belongings()
  local user, server = User(), Player.Account()
  return table.concat({
    user.Emerald, user.Gold, user.Scale, user.StaminaNow, #user.Vorns, #user.Presents, user.NewPresent, user.MaxFriend,
    user.UserArms.ArmamentBox, user:FindStackItemById(1001).Num, user:FindStackItemById(1009).Num, user.Name,
    server.emerald, server.gold, server.scale,
  }, " ")
end

local function BackToTop()
  for _ = 1, 6 do
    if Player.CanTouch("Button(Dungeon)") then return end
    if not Home().IsButtonBack and WindowManager.HasFrame() then -- the first frame has no way back but the footer
      Player.Tap("ButtonSprite(01_Home)")
    else
      Player.Back()
    end
    Player.Wait(0.3)
    Player.Settle()
  end
  error("the way back is blocked\n" .. Player.Describe())
end

-- A case is the call, its body, and the way there: names to tap, and functions. The last step sends it.
local function Refuse(cases)
  Player.Set("WebApiManager.RetryNum=1")
  Player.ExpectError("Download of") -- what the game fetches meanwhile
  for _, case in ipairs(cases) do
    local call, body = case[1], case[2]
    for i = 3, #case - 1 do
      if type(case[i]) == "string" then Player.Touch(case[i]) else case[i]() end
    end
    local before, sent, last = Belongings(), Player.Requests(call), case[#case]
    Player.Unplug(true)
    if type(last) == "string" then
      Player.Until(function() return Player.CanTouch(last) end)
      local x, y = Player.X(last), Player.Y(last)
      Player.Tap(last)
      Player.TapAt(x, y)
    else
      last()
    end
    Player.Until(function() return Player.CanTouch("CommonDialog/OkButton") end)
    Player.Unplug(false)
    Player.Deny(call)
    Player.Tap("CommonDialog/OkButton")
    Player.Until(function() return Player.Requests(call) > sent end)
    Player.Deny("")
    Player.Touch("CommonDialog/OkButton")
    Expect(Player.Requests(call), sent + 1, "the number of " .. call)
    Expect(Player.Body(call), body, "the body of " .. call)
    Expect(Belongings(), before, "after " .. call .. ", what the player has")
    BackToTop()
  end
end

local function Typing(text) return function() Player.WillType(text, "Ok") end end
local kYes = "CommonDialog/Ok2Button"

function Roads.TheShopAndTheDrawsChargeNothing()
  Player.ToHome()
  Player.ChangeAccount { stamina = { value = 1, changed_at = Player.Account().stamina.changed_at } }
  Home():UpdateUserAllForce()
  local shop, draws = "ButtonSprite(04_Shop)", "ButtonSprite(05_Gacha)"
  Refuse {
    { "shop/buy_emerald_shop_item", '{"id":"lunch"}', shop, "SpriteButton(01_Items)", "lunch/Button(Change)", kYes },
    { "shop/restore_stamina", "{}", "Status/Stamina", kYes },
    { "user/extent_armament_box", "{}", shop, "SpriteButton(05_ArmamentBox)", kYes },
    { "user/extent_max_friend", "{}", shop, "SpriteButton(07_Friends)", kYes },
    { "shop/item_list", "{}", shop, "SpriteButton(08_Emerald)", "EmeraldNotice/Buttons/Close", "Button(Back)",
      "SpriteButton(08_Emerald)" },
    { "lot/draw", '{"num":1,"kind":"TICKET1001"}', draws, "PremiumOne" },
    { "lot/draw", '{"kind":"PREMIUM","num":11}', draws, "PremiumEleven", kYes },
    { "lot/draw", '{"kind":"NORMAL","num":10}', draws, "NormalMany" },
    { "lot/draw", '{"kind":"TICKET1006","num":1}', draws, "Ticket1006" },
    { "lot/draw", '{"num":1,"kind":"TICKET1009"}', function() WindowManager.PushFrameL("ItemBoxManager", nil) end,
      "UseButton:1009", kYes },
    { "lot/draw", '{"num":10,"kind":"EXCHANGE1"}', function() Home():PlayEventGachaMulti("EXCHANGE1:10") end },
  }
end

function Roads.PresentsAndQuestsStayAsTheyAre()
  Player.ToHome()
  Player.FetchPresents()
  Player.Touch("Button(Present)", "Present001", "PresentDialog/Buttons/Close")
  BackToTop()
  Player.ChangeAccount { stats = { tutorial_dungeon = 1 } }
  local box = "Button(Present)"
  Refuse {
    { "presents/read", '{"id":2}', box, "Present002" },
    { "presents/read_by_ids", '{"ids":[2]}', box, "Button(AllRead)", "AllReadDialog/Yes" },
    { "presents/destroy", '{"id":1}', box, "Present001", "PresentDialog/Delete" },
    { "presents/destroy_by_ids", '{"ids":[1]}', box, "Button(AllDelete)", "AllDeleteDialog/Yes" },
    { "presents/read_and_draw", '{"id":2}', function() Home():gachaPresentPlay(1) end },
    { "user/update_all", '{"latest_present_id":2}', function() Home():UpdateUserAllForce() end },
    { "quests/list", "{}", "Button(Quest)" },
    { "quests/give_reward", '{"quest_id":101,"id":101}', "Button(Quest)", "Quest:101" },
    { "quests/update_user_stat", '{"stats":{"=review":1}}', function() Home():OpenUrl("/app_review") end },
    { "query/vorn_info", '{"ids":[1,2]}', function() Home():MakeEventEquipVorn("1,2") end },
    { "user/login_bonus", "{}", function() Home():CheckLoginBonusSheet() end },
    { "game/start", '{"dungeon_id":1}', function() Home():GotoDungeon(1, false) end },
    { "solo_duel/solo_duel_list", "{}", "Button(Tower)", "Tower of Echoes" },
  }
  Expect(Player.Told("app.OpenAddress"), 0, "the visits to the store")
end

function Roads.FriendsAndOptionsStayAsTheyAre()
  Player.ToHome()
  local friends, options = "Button(Friend)", "ButtonSprite(06_Etc)"
  Refuse {
    { "friend/list", '{"status":"signaling"}', friends, "FriendTop/Sent" },
    { "friend/link", '{"target_id":551}', friends, "FriendTop/Requests", "Friend:551/Approve" },
    { "friend/unlink", '{"target_id":551}', friends, "FriendTop/Requests", "Friend:551/Deny" },
    { "friend/search", '{"user_code":"007"}', Typing("007"), friends, "FriendTop/Search", "FriendSearch/Search" },
    { "friend/info", '{"target_id":"553"}', function() Home():OpenUrl("/FriendInfo?id=553") end },
    { "friend/signal", '{"target_id":553}', Typing("100553"), friends, "FriendTop/Search", "FriendSearch/Search",
      "FriendInfo/Nothing" },
    { "solo_duel/friend_list", "{}", function() Home():OpenUrl("/FriendList?mode=solo_duel") end },
    { "user/register_serial_code", '{"serial_code":"a b"}', Typing(" a b "), options, "Button(04_SerialTest)",
      "SerialDialog/Enter" },
    { "user/register_invite_id", '{"invite_id":" c "}', Typing(" c "), options, "Button(05_Invite)", "EnterCode",
      "InviteDialog/Enter" },
    { "user/set_name", '{"name":"Wren"}', Typing("Wren"), options, "Button(01_Name)", kYes },
    { "user_moving/create", "{}", options, "Button(06_Moving)", "MovingMain/Publish" },
    { "user_moving/execute", '{"moving_code":"A1"}', Typing("A1"), options, "Button(06_Moving)", "MovingMain/Use",
      "MovingConfirm/Enter" },
  }
end
