-- The draw among friends, between two games, the room server and the game server.

local DRAW, STOCK, CLEAR, KICK = 1, 2, 3, 4
local LIST, ROOM, SHRINES = "Panel(44_FriendGachaTop)", "Panel(45_FriendGachaRoom)", "Panel(46_FriendGachaPre)"
local BET, GO, OK = "Button(EnterGachaPremium)", "Button(Go)", "CommonDialog/OkButton"
local LEVEL = "Sprite(BonusIcon)/Label(Level)"
local Other = Player.Other

-- Steps that the second game takes as well.
Rooms = {}

function Rooms.ToList()
  Player.Tap("ButtonSprite(05_Gacha)")
  Player.Tap("WithFriends")
  Player.Await(LIST)
  Player.AwaitGone("Connecting")
end

function Rooms.Open()
  Player.Tap("Create")
  Player.Await("Container/" .. UserData.Instance.Name)
end

function Rooms.Enter(owner)
  Player.Tap("Rooms/" .. owner)
  Player.Await("Container/" .. owner)
end

function Rooms.Leave(picture)
  Player.Back()
  if picture then Player.Settle() Player.Look(picture) end
  Player.Tap("LeaveDialog/Yes")
  Expect(Player.Sees(ROOM), false, "the room after leaving")
end

function Rooms.SkipShrines()
  Player.Tap(SHRINES .. "/Skip")
  Player.Wait(3)
  Player.TapAt(320, 900)
  Expect(Player.Sees(SHRINES), false, "the shrines after the last tap")
end

-- Emeralds, tickets and vorns, as the game has them.
function Rooms.Wealth()
  local user = UserData.Instance
  return ("%d %d %d"):format(user.Emerald, user:FindStackItemById(1006).Num, #user.Vorns)
end

local function DrawOf(user, emeralds)
  return ([=[[{"user_id": %d, "emerald": %d, "stack_item": {"stack_item_id": 1006, "num": 0}}]]=]):format(user, emeralds)
end

local function AwaitCounts(premium, bonus)
  Player.Until(function() return Player.Sees("Sprite(Premium)/" .. premium) and Player.Sees("Sprite(Bonus)/" .. bonus) end)
end

function Roads.TwoGamesDrawTogetherAndOneTakesOver() -- in both languages
  Player.OpenRooms()
  Player.ToHome()
  local vorns = #UserData.Instance.Vorns
  Rooms.ToList()
  Player.Look("frienddraw-no-rooms")
  Player.Back()
  Expect(Player.Sees("Dusk(Clone)"), false, "the shade of a dialog after a full page")
  Player.Look("frienddraw-entry")
  Player.Tap("WithFriends")
  Rooms.Open()
  Player.Tap(BET)
  Expect(Player.Find(GO):GetComponent("Button").enabled, false, "a draw alone")

  -- The guest has no ticket, and pays emeralds.
  Other("Player.ToHome() Player.ChangeAccount{items = {}} UserData.Instance:FindStackItemById(1006).Num = 0")
  Other("Rooms.ToList() Player.Await('Rooms/Mira') Player.Look('frienddraw-rooms') Rooms.Enter('Mira')")
  Expect(Other("return Player.Sees('Button(Go)') or Player.Sees('Button(Info)')"), false, "the owner's buttons at the guest")
  Other(("Player.Tap('%s') Player.Wait(1) Player.Look('frienddraw-guest')"):format(BET))
  AwaitCounts("x2", "x2")
  Player.Await("Sprite(NewMeet)")
  Player.Wait(1)
  Player.Look("frienddraw-room")
  Expect(Player.Sees("0123456789abcdef0123456789abcdef"), false, "a plate that is named by the login")

  -- What a guest forges does nothing. Its next bet comes after it, so it has arrived by then.
  local me, before = UserData.Instance.Id, Rooms.Wealth()
  local plate = Player.Find("Container/Mira").parent.name
  for _, forged in ipairs{
    {STOCK, ([[{"user_id": %d, "type": -1, "vorn": {"id": 999, "card_id": 13021, "level": 1}}]]):format(me)},
    {DRAW, DrawOf(me, 1)},
    {KICK, plate},
  } do Other(("Player.RaiseInRoom(%d, %q)"):format(forged[1], forged[2])) end
  Other(("Player.Tap('%s')"):format(BET))
  AwaitCounts("x2", "x1")
  Expect(Rooms.Wealth(), before, "the account after a forged draw")
  -- Nor does what the owner sends in another form.
  before = Other("return Rooms.Wealth()")
  for _, code in ipairs{STOCK, DRAW} do Player.RaiseInRoom(code, [[{"type": "draw"}]]) Player.RaiseInRoom(code, "[[") end
  Other(("Player.Tap('%s')"):format(BET))
  AwaitCounts("x2", "x2")

  -- A refused draw opens the room again.
  Player.Deny("lot/draw_with_friend")
  Player.Tap(GO)
  Player.Settle()
  Player.Look("frienddraw-confirm")
  Player.Tap("DrawDialog/Yes")
  Player.Tap(OK)
  Player.Until(function() return Player.Find(BET):GetComponent("Button").enabled end)
  Player.Deny("")
  Expect(Other("Player.Wait(0.5) return Rooms.Wealth()"), before, "the guest's account without a draw")

  Player.Tap(GO)
  Player.Tap("DrawDialog/Yes")
  Player.Await(SHRINES)
  Expect(Rooms.Wealth(), "1000 9 " .. vorns + 4, "the owner's account")

  -- Who has seen his own results need not wait for the others, who keep theirs.
  Other(("Player.Await('%s') Player.Back() Rooms.SkipShrines()"):format(SHRINES))
  Other("Player.Await('OthersWatch') Player.Look('frienddraw-waiting') Rooms.Leave('frienddraw-leave-early') Player.Settle()")
  Expect(Other("return Rooms.Wealth()"), "995 0 " .. vorns + 4, "the guest's account")
  Expect(Other("return Player.Account().emerald"), 995, "the guest's emeralds on the server")
  Player.Settle()
  Player.TapAt(320, 900)
  Player.TapAt(320, 900) -- too early for a second shrine
  Player.Wait(1)
  Player.Settle()
  Player.Await("MonsterDetail")
  Player.Wait(2)
  Player.Back()
  Player.AwaitGone("MonsterDetail")
  Player.Wait(0.5)
  Player.Look("frienddraw-shrines")
  Expect(HomeManager.GetInstance().friendGachaVornsIndex, 1, "the draws that were played")
  Expect(UserData.Instance:FindVornById(HomeManager.GetInstance().friendGachaVorns[0].Vorn.Id) ~= nil, true, "the vorn is his")
  Rooms.SkipShrines()
  Other("Rooms.Enter('Mira')")
  Player.Await("Container/Odo")
  Player.AwaitGone("Sprite(NewMeet)")
  Expect(Player.Told("TrackEvent gacha, friend, 2, 2, 1") .. " " .. Player.Told("TrackEvent vorn, gacha"), "2 4", "the tries and vorns reported")
  Expect(Other("return Player.Told('TrackEvent emerald, gacha, , , -5')"), 1, "the guest's payments reported")

  -- The owner's word alone costs the guest nothing.
  Player.Script(([[WebApiManager.RequestStrL("lot/draw_with_friend", '{"users": {"%d": {}, "%d": {"bet": true}}}'):Subscribe(function() end)]])
    :format(UserData.Instance.UserCode, Other("return UserData.Instance.UserCode")))
  Player.Await(StringManager.T("System:REFUSED_NO_SEAT"))
  Player.Look("frienddraw-no-bet")
  Player.Tap(OK)
  Expect(Other("return Player.Account().emerald"), 995, "the guest's emeralds after a draw without a bet")

  -- The ninth shrine stands where the first does.
  local guest = Other("return UserData.Instance.Id")
  Player.RaiseInRoom(CLEAR, "")
  for i = 1, 9 do
    Player.RaiseInRoom(STOCK, ([[{"user_id": %d, "type": %d, "drawer_name": "No%d", "vorn": {"id": %d, "card_id": 13021, "level": 1, "plus_hp": %d}}]])
      :format(guest, i % 6 - 1, i, 900 + i, i - 1))
  end
  Player.RaiseInRoom(DRAW, DrawOf(guest, 995))
  Other(("Player.Await('%s')"):format(SHRINES))
  Player.Await("OthersWatch")
  Expect(Player.CanTouch(GO), false, "a draw while the guest watches")
  Other(("Player.Tap('%s/Skip') Player.Wait(3) Player.Look('frienddraw-many')"):format(SHRINES))
  Expect(Other("return Player.X('No9') == Player.X('No1') and Player.Y('No9') == Player.Y('No1') and Player.Y('No5') > Player.Y('No4')"), true, "the shrines' places")
  Other(("Player.Wait(3) Player.TapAt(320, 900) Player.AwaitGone('%s')"):format(SHRINES))

  -- Who gets no vorn sees no shrines, and keeps nobody waiting.
  Player.RaiseInRoom(CLEAR, "")
  Player.RaiseInRoom(DRAW, DrawOf(guest, 990))
  Other(("Player.Until(function() return UserData.Instance.Emerald == 990 end) Expect(Player.Sees('%s'), false)"):format(SHRINES))
  Other(("Player.Tap('%s')"):format(BET))
  Player.Await("Sprite(Bet)")
  Expect(Player.Sees("OthersWatch"), false, "waiting for somebody without shrines")

  -- The room takes the guest's name, and the level of the draw goes along.
  Rooms.Leave("frienddraw-leave")
  Other("Player.Await('Button(Go)')")
  Rooms.Enter("Odo")
  Other("Rooms.Leave()")
  Player.Await(GO)
  Expect(Player.Text(LEVEL), "2", "the level that is carried")
  Other("Rooms.Enter('Mira')")
  Player.Await("Container/Odo")
  Player.Wait(0.2)
  Player.AwaitGone("Sprite(Bet)", 5) -- the guest left with a bet, which does not come along
  Expect(Other("Player.Settle() return Player.Account().seat.bets"), false, "that bet on the server")
  Player.Tap("Button(Info)")
  Player.Settle()
  Player.Look("frienddraw-kick")
  Player.Tap("KickDialog/Yes")
  Other(("Player.AwaitGone('%s') Player.Await('Rooms/Mira')"):format(ROOM))
  Player.AwaitGone("Container/Odo")

  -- A room that is deciding, and a full one, let nobody in.
  local function ExpectRefusal(code)
    Other(("Player.Tap('Rooms/Mira') Player.Await(StringManager.T('%s')) Player.Tap('%s')"):format(code, OK))
    Expect(Other(("return Player.Sees('%s') and not Player.Sees('%s')"):format(LIST, ROOM)), true, "the list after " .. code)
  end
  Player.AddStranger("Wendelin Oak")
  Player.Tap(BET)
  Player.Await("Container/Wendelin Oak")
  Player.Tap(GO)
  Player.Settle()
  ExpectRefusal("System:FRIEND_GACHA_ROOM_LOCKED")
  Player.Back()
  Player.AddStranger("Pia")
  Player.AddStranger("[FF0000]Rook")
  Player.Await("Container/Pia")
  Player.Await("Container/[FF0000]Rook")
  Player.Look("frienddraw-full")
  ExpectRefusal("System:FRIEND_GACHA_OVER_JOIN")

  -- Rooms that are too far away are not listed.
  Other("Player.Back() Player.Set('Location.Latitude=35.503') Player.Tap('WithFriends') Player.Await('NoRooms')")
  Other("Player.Wait(0.5) Expect(Player.Sees('Rooms/Mira'), false) Player.Set('Location.Latitude=35.5013') Player.Await('Rooms/Mira')")
end

-- The owner disappears between the draw and its answer.
function Roads.ADrawOutlivesItsRoom() -- in both languages
  Player.OpenRooms()
  Player.ToHome()
  Rooms.ToList()
  Rooms.Open()
  Player.Tap(BET)
  Other("Player.ToHome() Player.ChangeAccount{items = {}} UserData.Instance:FindStackItemById(1006).Num = 0")
  Other("Rooms.ToList() Player.Await('Rooms/Mira') Rooms.Enter('Mira')")
  Other(("Player.Tap('%s')"):format(BET))
  AwaitCounts("x2", "x2")
  local vorns, guests = #UserData.Instance.Vorns, Other("return #UserData.Instance.Vorns")
  local room = Player.Component("FriendGachaRoomManager")
  Player.Send(room, "DrawGacha")
  Player.Send(room, "ExitRoom")
  Player.Await(OK)
  Player.Settle()
  Player.Look("frienddraw-lost")
  Expect(#UserData.Instance.Vorns, vorns + 4, "the owner's vorns")
  Other(("Player.Await('%s') Player.Settle() Player.Tap('%s')"):format(OK, OK))
  Expect(Other("return #UserData.Instance.Vorns"), guests + 4, "the guest's vorns")
  Expect(Other("return UserData.Instance.Emerald"), 995, "the guest's emeralds")
  Expect(Other("return Player.Sees('Sprite(Bet)')"), false, "a bet that is spent")
end

function Roads.LevelsExpireAndNothingStaysOpenWithoutEmeraldsOrRooms()
  Player.OpenRooms()
  Player.ToHome()
  Player.Set("Gacha.FriendGachaHomeLevelLimit=99\nGacha.FriendGachaHomeLevelLimitMessage=Low\\nlevel")
  Player.Set('Gacha.FriendGachaBanner={"image": "https://game/banners/fullmoon.png", "parent": "this", "pos_y": 0}')
  Rooms.ToList()
  Preferences.SetInt("LastBonusGachaLevel", 10)
  Preferences.SetString("LastBonusGachaTime", "1775044800") -- the noon at which roads begin
  Rooms.Open()
  Expect(Player.Text("HomeLevelNotice/Label"), "Low\nlevel")
  Player.Until(function() return Player.CanTouch(ROOM .. "/Banner") end)
  Player.Look("frienddraw-banner")
  UserData.Instance:FindStackItemById(1006).Num = 0
  UserData.Instance.Emerald = 5
  Player.Tap(BET)
  Expect(Player.Text("Container(Emerald)/Label(Num)"), "0", "the emeralds after the bet")
  Expect(Player.Text(LEVEL), "10", "the highest level with a bet on top")
  Player.Settle()
  Player.PassTime(300)
  Player.Wait(0.5)
  Expect(Player.Body("lot/take_seat"), ('{"owner_id":%d}'):format(UserData.Instance.Id), "a seat that is kept, without a second bet")
  Player.Tap(BET)
  UserData.Instance.Emerald = 4
  Player.Tap(BET)
  Player.Tap("NoEmeraldDialog/Close")
  Player.Back()
  Player.Touch("LeaveDialog/Stay")
  Rooms.Leave() -- the back key still belongs to the room
  Player.PassTime(3700)
  Rooms.Open()
  Expect(Player.Text(LEVEL), "0", "the level after an hour")
  Player.Tap(BET)
  Player.Tap("NoEmeraldDialog/Go")
  Player.Settle()
  Expect(Player.Sees(ROOM) or Player.Sees(LIST), false, "the rooms over the shop")
  Expect(Player.Account().seat.owner_id, 0, "the seat of who has left")

  Rooms.ToList()
  local way = Vector3()
  way.y = 500 -- as a longer list was left
  Player.Find(LIST .. "/View"):GetComponent("ScrollView"):MoveBy(way)
  Player.AddHost("Stranger", "https://elsewhere/api")
  Player.AddHost("Neighbour", WebApiManager.WEBAPI_URL)
  Player.Await("Rooms/Neighbour")
  Expect(Player.Y("Rooms/Neighbour") > 400, true, "the only room is in sight")
  Expect(Player.Sees("Rooms/Stranger"), false, "a room of another game server")
  Rooms.Open()
  Player.CloseRooms()
  Player.Await(StringManager.T("System:NETWORK_ERROR"))
  Player.Tap(OK)
  Expect(Player.Sees(ROOM) or Player.Sees(LIST), false, "the rooms without their server")
  Player.Tap("WithFriends")
  Player.Tap(OK)
  Expect(Player.Sees(LIST), false, "the list without its server")

  Player.OpenRooms()
  Player.Set("DeferInitLocation=true")
  Player.Tap("WithFriends")
  Player.Tap("CommonDialog/Ok2Button") -- the game may know the place
  Player.Tap("Container(Button)")
  Player.Await("Panel(InfoWeb)")
  Player.Back()
  Rooms.Open()
  Player.AddStranger("Pia")
  Player.TouchAtRandom(400, 3)
end

-- The plain window has no objects: its buttons are touched by their places.
function Roads.DevelopersWorkARoomByHand()
  local function BetIsPossible() return Player.Find(BET):GetComponent("Button").enabled end
  Player.OpenRooms()
  Player.ToHome()
  Player.Set("brenik=true")
  HomeManager.GetInstance():OpenUrl("/FriendGachaClient")
  HomeManager.OpenFriendDraw()
  Player.Await("NoRooms")
  Player.Until(function() -- the plain window may reach the lobby later than the screen
    Player.TapAt(235, 70) -- makes a room
    Player.Wait(0.5)
    return Player.CanTouch("Rooms/Join")
  end)
  Player.Tap("Rooms/Join")
  Player.Await("Container/Mira#2")
  Player.Wait(0.2)
  Player.Look("frienddraw-developer")
  Player.TapAt(40, 204) -- bets
  Player.Await("Sprite(Bet)")
  Player.TapAt(40, 242) -- locks
  Player.Until(function() return not BetIsPossible() end)
  Player.TapAt(40, 280) -- draws, in a form that the game does not take
  Player.TapAt(40, 242) -- unlocks
  Player.Until(BetIsPossible)
  Expect(Player.Sees(SHRINES), false, "shrines after a developer's draw")
  Player.TapAt(40, 280) -- leaves
  Player.Await(GO)
end
