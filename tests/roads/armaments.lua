-- The armaments, by touch. What counts is the account on the server.

local Touch = Player.Touch

local function User() return UserData.Instance end
local function Ok() Touch("CommonDialog/OkButton") end
local function Yes() Touch("CommonDialog/Ok2Button") end
local function No() Touch("CommonDialog/Cancel2Button") end
local function Back() Player.Back() Player.Settle() end
local function Cell(id) return "Armament:" .. id end
local function Hold(name) Player.Tap(name, 0.6) Player.Settle() end
local function CloseDetails() Touch("ArmamentInfo(Clone)/Close") end
local function ExpectTitle(code) Expect(Player.Reads(StringManager.T(code .. "_TITLE")), true, code) Ok() end

local WORN_SWORD, WORN_SHIELD = 1, 2 -- what everybody begins with

local function Owned(id)
  local arms = User().Armaments
  for i = 0, #arms - 1 do
    if arms[i].Id == id then return arms[i] end
  end
end

local function ExpectGone(id)
  Expect(Player.Armament(id), nil, "the armament on the server")
  Expect(Owned(id), nil, "the armament in the game")
end

-- The touch leads to a call that the server refuses; the screen stays locked until that has been read.
local function Refused(call, name)
  local before = Player.Requests(call)
  Player.Deny(call)
  Player.Tap(name)
  Ok()
  Player.Deny("")
  Expect(Player.Requests(call), before + 1, call)
end

local function WatchResult(picture)
  Player.Await("ArmamentMergeEffect(Clone)/Button(Close)")
  Player.Settle()
  if picture then Player.Look(picture) end
  Touch("ArmamentMergeEffect(Clone)/Button(Close)")
end

local function ToArmaments(vorns)
  Player.ToHome(vorns)
  Touch("Button(Armament)")
end

local function GiveFang()
  return Player.GiveArmament{arm_id = 11, level = 29, slot_num = 2, soul_id0 = 124, soul_level0 = 10,
                             soul_id1 = 143, soul_level1 = 3}
end

function Roads.TheBoxIsSortedAndASetIsSavedOnce() -- in both languages
  local fang = GiveFang()
  local shield = Player.GiveArmament{arm_id = 109, level = 30, slot_num = 1, protected = true}
  local unseen = Player.GiveArmament{arm_id = 3}
  for _, id in ipairs({4, 5, 6, 8, 10, 103, 106, 108, 301, 304}) do Player.GiveArmament{arm_id = id} end
  ToArmaments()
  Player.Look("top")
  for _, sign in ipairs({"Sign(Left)", "Sign(Right)"}) do
    Touch(sign .. "/Board")
    Expect(Player.CanTouch("Button(List)"), true, "the hub, after a button that only sounds")
  end

  Touch("Button(List)")
  Player.Look("list")
  Touch("Button(Sort)", "Button:Level")
  Expect(Player.X(Cell(shield)) < Player.X(Cell(fang)), true, "the highest level comes first")
  Touch("Button:Level", "Button:Fire", "Button:Stone")
  Player.Look("sorting")
  Touch("Button(Sort)")
  Expect(Player.Sees(Cell(shield)), false, "a shield of fire")
  Expect(Player.Reads(StringManager.T("System:ARMAMENT_FILTER_ALERT", 6)), true, "the count of the hidden")
  Expect(MarloxLib.Qs.PlayerPrefs.GetString("ArmamentSort__View", ""), '{"sort_key":1,"filter_key":510,"is_desc":false}')

  Touch(Cell(fang), "Button(Lock)", "Button(Lock)", "Button(Lock)")
  Player.Look("details")
  Touch("Slot:0")
  ExpectTitle("System:NATIVE_ABILITY")
  Touch("Slot:3")
  ExpectTitle("System:SEALED_ABILITY")
  CloseDetails()
  Expect(Player.Requests("armament/protect"), 1)
  Expect(Player.Armament(fang).protected, true)
  Expect(Player.Sees(Cell(fang) .. "/Sprite(Lock)"), true)
  Hold(Cell(fang)) -- this way only looks
  Touch("Slot:1")
  CloseDetails()
  Expect(Player.Requests("armament/open"), 1)
  Expect(Player.Requests("armament/protect"), 1)
  Back()

  Touch("ArmamentTop(Clone)/Button(Equip)")
  Back()
  Expect(Player.Requests("user/set_equip_armaments"), 0)
  Touch("ArmamentTop(Clone)/Button(Equip)", "Button(Left)")
  Expect(Player.Text("SetNumber"), "No. 5")
  Touch("Worn:0/Button(Equip)")
  Expect(Player.Sees(Cell(shield)), false, "a shield among the weapons")
  Player.Look("choosing")
  Touch(Cell(WORN_SWORD), "Worn:0/Button(Equip)", Cell(0))
  Player.Look("empty-set")
  Expect(Player.Sees("Worn:0/Label(Blank)"), true)
  Touch("Worn:0/Button(Equip)", Cell(fang), "Worn:1/Button(Equip)", Cell(WORN_SHIELD), "Worn:1/Button(Release)")
  Touch("Worn:1/Button(Equip)", Cell(shield))
  Player.Look("set")
  Back()
  Expect(Player.Requests("user/set_equip_armaments"), 1)
  local sets = Player.Account().armament_sets
  Expect(sets.current, 4)
  Expect(sets.slots[4][0], fang)
  Expect(sets.slots[4][1], shield)

  -- The picture of a weapon that has been taken off again arrives too late.
  Touch("ArmamentTop(Clone)/Button(Equip)", "Button(Left)")
  User().UserArms.EquipArmIds[2][0] = unseen
  for _, step in ipairs({"OnLeftClick", "OnRightClick"}) do Player.Send(Player.Component("ArmamentEquipManager"), step) end
  Player.Settle()
  Expect(Player.Find("ArmamentEquip(Clone)/Weapon"):GetComponent("Sprite").spriteName, "", "the weapon of an empty set")
  Touch("Button(Left)")
  assert(Player.Find("ArmamentEquip(Clone)/Weapon"):GetComponent("Sprite").spriteName:find("^move_"))
end

function Roads.OnlyWhatIsFreeIsSold() -- in both languages
  local locked = Player.GiveArmament{arm_id = 1, protected = true}
  local improved = Player.GiveArmament{arm_id = 2, level = 1}
  local rare = Player.GiveArmament{arm_id = 6}
  local stones = {}
  for i = 1, 9 do stones[i] = Player.GiveArmament{arm_id = 301} end
  ToArmaments()
  local gold = User().Gold
  Touch("Button(Sell)", Cell(locked), Cell(WORN_SWORD))
  Expect(Player.Text("Selected/Value"), "0/10")
  for _, id in ipairs({improved, rare, table.unpack(stones)}) do Player.Tap(Cell(id)) end
  Expect(Player.Text("Selected/Value"), "10/10")
  Player.Look("armaments-sale")

  -- What is marked stays in sight, whatever the filter says.
  Touch("Button(Sort)", "Button:Stone", "Button(Sort)")
  Expect(Player.Sees(Cell(stones[8])), true, "a marked stone")
  Expect(Player.Sees(Cell(stones[9])), false, "a hidden stone")
  Touch("Button(Sort)", "Button:Stone", "Button(Sort)")

  -- Locked after it was chosen.
  Hold(Cell(rare))
  Touch("Button(Lock)")
  CloseDetails()
  Expect(Player.Text("Selected/Value"), "9/10")
  Expect(Player.Text("Price/Value"), "320G")

  Touch("Button(SellNow)")
  Expect(Player.Reads(StringManager.T("System:ARM_SELL_NOTICE_LEVEL_TITLE")), true)
  No()
  Touch("Button(SellNow)")
  Yes()
  Refused("armament/sell", "CommonDialog/Ok2Button")
  Expect(Player.Text("Selected/Value"), "9/10")
  Touch("Button(SellNow)")
  Yes()
  Yes()
  Expect(Player.Sees(Cell(improved)), true, "a sold one, until the notice is closed")
  Ok()
  Expect(Player.Sees(Cell(improved)), false)
  Expect(Player.Account().gold, gold + 320)
  Expect(User().Gold, gold + 320)
  ExpectGone(stones[8])
  for _, id in ipairs({locked, rare, stones[9], WORN_SWORD}) do Expect(Player.Armament(id).id, id) end

  -- The frame closes though the server does not take the lock.
  Hold(Cell(stones[9]))
  Touch("Button(Lock)")
  Refused("armament/protect", "ArmamentInfo(Clone)/Close")
  Expect(Player.Find("ArmamentInfo(Clone)"), nil)
  Back()

  -- Nor can whoever opens the list choose what is kept.
  local option, chosen = WindowManager.GetDefaultOption(), Player.New("ArmamentListManager+Option")
  local free = stones[9]
  Owned(free).Protected = false
  Player.SetField(chosen, "Items", {locked, free, WORN_SWORD, stones[8]})
  option.Param = chosen
  WindowManager.PushFrame("ArmamentList?mode=sell", option)
  Player.Settle()
  Expect(Player.Text("Selected/Value"), "1/10")
  Expect(Player.Find(Cell(free) .. "/Sprite(Mark)"):GetComponent("Sprite").spriteName, "select_mark1")
  Back()

  -- An empty list offers the way back.
  WindowManager.PushFrame("ArmamentList?mode=appendability&type=M", nil)
  Player.Settle()
  Player.Look("empty-list")
  Touch("Button(Leave)")
  Expect(Player.Sees("ArmamentList(Clone)"), false)
end

function Roads.WhetstonesGoInQuickSuccession()
  local base = Player.GiveArmament{arm_id = 2}
  local stones = {Player.GiveArmament{arm_id = 302}, Player.GiveArmament{arm_id = 302}}
  ToArmaments()
  Touch("Button(Merge)", Cell(base), Cell(stones[1]))
  Player.Tap("CommonDialog/Ok2Button")
  WatchResult()
  Player.TapAt(Player.X(Cell(stones[2])), Player.Y(Cell(stones[2])))
  Player.Wait(0.3)
  Expect(Player.Sees("CommonDialog/Ok2Button"), true, "the question about the next one")
end

function Roads.APowerUpEndsAtTheHighestLevel() -- in both languages
  Player.CountHooks "ArmamentGetPowerupInfo"
  local base = Player.GiveArmament{arm_id = 2, level = 8, soul_id0 = 101, soul_level0 = 2}
  local full = Player.GiveArmament{arm_id = 1, level = 10}
  local fang = GiveFang()
  local locked = Player.GiveArmament{arm_id = 3, protected = true}
  local stone = Player.GiveArmament{arm_id = 302}
  ToArmaments()
  Touch("Button(Merge)", Cell(full), Cell(stone))
  Expect(Player.Sees("ArmamentMergeList(Clone)"), false, "a list for what cannot grow")
  Touch(Cell(fang))
  Back()
  Touch(Cell(base))
  Player.Look("materials")
  Expect(Player.Text("ArmamentMergeList(Clone)/Count/Value"), "4")
  Touch(Cell(WORN_SWORD))
  ExpectTitle("System:ARM_EQUIPED")
  for _, isLocked in ipairs({true, false}) do
    Owned(full).Protected = isLocked
    Player.Send(Player.Component("ArmamentMergeListManager"), "RedrawExisting")
    Expect(Player.Sees(Cell(full) .. "/Sprite(Lock)"), isLocked, "the lock on a row that was drawn again")
  end

  Touch(Cell(full))
  Player.Look("using-up")
  Refused("armament/upgrade_arm", "CommonDialog/Ok2Button")
  Expect(Player.Text(Cell(full) .. "/Label(Number)"), "100")
  Touch(Cell(full))
  Player.Tap("CommonDialog/Ok2Button")
  Player.Await("ArmamentMergeEffect(Clone)")
  Player.Wait(0.5)
  Player.TapAt(320, 1000) -- hurries
  Player.Wait(1.4)
  Expect(Player.Sees("ArmamentMergeEffect(Clone)/Button(Close)"), true, "the end of a hurried result")
  WatchResult()
  ExpectGone(full)
  Expect(Owned(base).Level, 9)

  -- At once, where another piece may have been before.
  for _ = 1, 4 do
    Player.TapAt(Player.X(Cell(stone)), Player.Y(Cell(stone)))
    Player.Wait(0.3)
  end
  Expect(Player.CanTouch("CommonDialog/Ok2Button"), false, "a question after impatient taps")
  Player.Wait(0.6)
  Touch(Cell(locked))
  ExpectTitle("System:ARM_PROTECTED")
  Touch("Button(Filter)", "Button:Same", "Button:Star2")
  Player.Look("filter")
  Touch("ArmamentMergeFilter(Clone)/Button(Close)")
  Player.Look("no-materials")
  Expect(Player.Sees("ArmamentMergeList(Clone)/Empty"), true)
  Touch("Button(Filter)", "Button:Same", "ArmamentMergeFilter(Clone)/Button(Close)")
  Expect(MarloxLib.Qs.PlayerPrefs.GetInt("armement_merge_fiter_key", 0), 27)

  Touch(Cell(fang))
  Player.Tap("CommonDialog/Ok2Button")
  Player.Await("ArmamentMergeEffect(Clone)")
  Player.Wait(1.2)
  Player.Look("forging")
  Player.Wait(1)
  Expect(Player.Sees("ArmamentMergeEffect(Clone)/Button(Close)"), false, "the end, at the usual speed")
  WatchResult("unsealed")
  ExpectTitle("System:ARM_MADE_MAX_LEVEL")
  Expect(Player.Sees("ArmamentList(Clone)"), true)
  Expect(Player.Armament(base).level, 10)
  Expect(Owned(base):BlankSlotNum(), 1)
end

function Roads.AListOpensAtWhatCanBeChosen()
  local sword = Player.GiveArmament{arm_id = 8}
  for _ = 1, 40 do Player.GiveArmament{arm_id = 301} end
  ToArmaments()
  for _, way in ipairs({"Button(Ability)", "Button(Merge)"}) do
    Touch(way)
    assert(Player.Y(Cell(sword)) < 900, way .. ": the sword behind the whetstones is out of sight")
    if way == "Button(Ability)" then Back() end
  end
  Touch(Cell(sword))
  assert(Player.Y(Cell(WORN_SWORD)) < Player.Y("Button(Filter)"), "what is worn stands above the materials")
end

function Roads.AnAbilityMovesInAGem() -- in both languages
  local fang = GiveFang()
  local function Gem(ability) return Player.GiveArmament{arm_id = 202, soul_id0 = ability, soul_level0 = 4} end
  local kindred, fitting, forShields = Gem(121), Gem(111), Gem(201)
  ToArmaments()
  Touch("Button(List)", Cell(fang), "Slot:2", "DialogAddAbility(Clone)/Back", "Slot:2", "ByGem")
  Player.Look("no-gem")
  Touch("Button(Gem)")
  Expect(Player.Sees(Cell(forShields)), false)
  Touch(Cell(kindred))
  Player.Look("unfit-gem")
  Expect(Player.Sees("FitsNot"), true)
  Touch("Button(Gem)", Cell(fitting))
  Player.Look("gem")

  -- Locked after it was chosen.
  Hold("Button(Gem)/Gem")
  Touch("Button(Lock)")
  CloseDetails()
  Touch("Button(Start)")
  ExpectTitle("System:ARM_PROTECTED")
  Hold("Button(Gem)/Gem")
  Touch("Button(Lock)")
  CloseDetails()

  Refused("armament/append_soul_by_material", "Button(Start)")
  Player.Tap("Button(Start)")
  WatchResult("added")
  ExpectGone(fitting)
  Expect(Player.Armament(fang).soul_id2, 111)
  Expect(Owned(fang).SoulLevel2, 4)

  local oil = User():FindStackItemById(2024).Num
  Touch(Cell(fang), "Button(Lock)", "Slot:1")
  Yes()
  Player.Tap("CommonDialog/Ok2Button")
  Player.Await("CommonDialog/OkButton")
  ExpectTitle("System:ABILITY_REMOVED")
  Expect(Player.Sees("Slot:1/Label(TapToAppend)"), true, "the emptied slot")
  CloseDetails()
  Expect(Owned(fang).Protected, true, "the lock that was set before the removal")
  Expect(Player.Armament(fang).soul_id1, 0)
  Expect(Player.Armament(forShields + 1).soul_id0, 143)
  Expect(Player.Sees(Cell(forShields + 1)), true, "the new gem")
  Expect(User():FindStackItemById(2024).Num, oil - 1)
end

local function VornCell(id) return ("monster%05d"):format(User():FindVornIndexById(id)) end

local function ExpectVornsGone(ids)
  for _, id in ipairs(ids) do
    Expect(Player.Vorn(id), nil, "the vorn on the server")
    Expect(User():FindVornById(id), nil, "the vorn in the game")
  end
end

local function LockVorn(icon)
  Hold(icon)
  Touch("Button(Lock)", "Button(CloseDetails)")
end

function Roads.VornsRaiseAnAbilityAndGiveOne() -- in both languages
  Player.CountHooks "ArmamentGetAppendAbilityInfo ArmamentGetMergeAbilityInfo"
  local MIGHTY, FIERY, GRAND = 12012, 14041, 15051 -- of 2, 4 and 5 stars; the first two have abilities 101 and 111
  local sword = Player.GiveArmament{arm_id = 8, slot_num = 2, soul_id0 = 111, soul_level0 = 1, soul_id1 = 102, soul_level1 = 10}
  Player.Veteran()
  local teachers, helpers = {}, {}
  for i = 1, 4 do teachers[i], helpers[i] = Player.GiveVorn(FIERY), Player.GiveVorn(GRAND) end
  local giver, spare = Player.GiveVorn(MIGHTY), Player.GiveVorn(MIGHTY)
  ToArmaments()
  Touch("Button(Ability)", Cell(WORN_SWORD), "Button(Start)") -- it has no ability at all
  Player.Look("first-ability")
  Touch("DialogAddAbility(Clone)/Back")
  Back()
  Touch(Cell(sword), "Button(Start)")
  ExpectTitle("System:NO_MERGE_VORN_SELECTED")

  Touch("Button(Materials)")
  Touch(VornCell(giver), "Panel(AbilityUp)/Button(Decide)", "Button(Start)")
  ExpectTitle("System:ARM_VORNS_TEACH_NOTHING")
  Touch("Button(Materials)")
  Touch(VornCell(giver), VornCell(teachers[1]), "Panel(AbilityUp)/Button(Decide)")
  Expect(Player.Text("Ability:0/LevelUpLabel"), "40")
  Expect(Player.Sees("Ability:1/Sprite(BalloonProbability)"), false)
  Touch("Button(Materials)")
  Touch(VornCell(teachers[2]), VornCell(teachers[3]), VornCell(teachers[4]))
  Player.Look("choosing-vorns")
  Touch("Panel(AbilityUp)/Button(Decide)")
  Player.Look("raising")

  LockVorn("Vorn4")
  Touch("Button(Start)")
  Yes()
  ExpectTitle("System:ARM_VORN_KEPT")
  Expect(Player.Requests("armament/upgrade_soul"), 0)
  Expect(Player.Text("Ability:0/LevelUpLabel"), "100")
  Touch("Button(Start)")
  Refused("armament/upgrade_soul", "CommonDialog/Ok2Button")
  Touch("Button(Start)")
  Player.Tap("CommonDialog/Ok2Button")
  WatchResult()
  Expect(Player.Text("Ability:0/LevelLabel"), "2/10")
  Expect(Player.Armament(sword).soul_level0, 2)
  Expect(Player.Vorn(table.remove(teachers)).protected, true)
  ExpectVornsGone(teachers)

  Touch("Ability:1")
  Yes()
  Refused("armament/remove_soul", "CommonDialog/Ok2Button")
  Touch("Ability:1")
  Yes()
  Player.Tap("CommonDialog/Ok2Button")
  Player.Await("CommonDialog/OkButton")
  Ok()
  Touch("Ability:1", "ByVorn", "Button(Helpers)")
  Expect(Player.Reads(StringManager.T("System:ERROR")), true, "helpers without a giver")
  Ok()

  local function Choose(tray, ...)
    Touch(tray)
    for _, id in ipairs({...}) do Touch(VornCell(id)) end
    Touch("Panel(AbilityAdd)/Button(Decide)")
  end
  Choose("Button(Giver)", spare)
  Expect(Player.Text("ArmamentAddAbility(Clone)/Rate"), "10")
  Touch("Button(Giver)")
  Back()
  Expect(Player.Sees("Offer/Hint"), true, "the hint, after backing out")
  Player.Look("no-giver")

  -- A helper does not take the place of a giver who has been locked.
  Choose("Button(Giver)", spare)
  Choose("Button(Helpers)", giver)
  LockVorn("Vorn1")
  Touch("Button(Start)")
  ExpectTitle("System:ARM_VORN_KEPT")
  Expect(Player.Sees("Offer/Hint"), true)

  Choose("Button(Giver)", giver)
  Choose("Button(Helpers)", table.unpack(helpers))
  Expect(Player.Text("ArmamentAddAbility(Clone)/Rate"), "100")
  Player.Look("giving")
  Refused("armament/append_soul_by_vorn", "Button(Start)")
  Player.Tap("Button(Start)")
  WatchResult()
  Expect(Player.Sees("ArmamentList(Clone)"), true)
  Expect(Player.Armament(sword).soul_id1, 101)
  Expect(Owned(sword).SoulId1, 101)
  ExpectVornsGone({giver, table.unpack(helpers)})
  Back()
  Touch("Button(Vorns)")
  Player.Await("Panel(TopMenu)")
  Expect(Player.Sees("Tab(Monster)/Sprite(On)"), true, "the tab of the vorns, lit")
  Touch("Panel(TopMenu)/Button(Armaments)")
  Expect(Player.Sees("Tab(Home)/Sprite(On)"), true, "the tab from which the armaments open, lit")
end

function Roads.EveryResultPlaysAndBadAddressesOpenNothing()
  ToArmaments()
  for query, outcome in pairs({
    ["mode=powerup&fail=1"] = "Before/Failed",
    ["mode=mergeability"] = "Slot:1/Raised",
    ["fail=1"] = "Slot:2/Same",
    ["mode=AppendAbility&fail=1"] = "Slot:2/Failed",
  }) do
    Player.Script(("WindowManager.ShowModalFrameL('ArmamentMergeEffect?debug=1&%s', nil):Subscribe(function() end)"):format(query))
    Player.Await("ArmamentMergeEffect(Clone)/Button(Close)")
    Expect(Player.Sees(outcome), true, outcome)
    WatchResult("sample-" .. query:gsub("%W", ""))
  end

  -- Details that were opened inside the result take it along when they close.
  Player.Script("WindowManager.ShowModalFrameL('ArmamentMergeEffect?debug=1', nil):Subscribe(function() end)")
  Player.Await("ArmamentMergeEffect(Clone)/Button(Close)")
  Touch("Before/Icon")
  Player.Send(Player.Component("ArmamentInfoManager"), "CreateEffect", "Effects/LevelUp")
  Player.Await("ArmamentInfo(Clone)/LevelUp(Clone)")
  Player.Send(Player.Component("ArmamentInfoManager"), "OnSellClick")
  Yes()
  CloseDetails()
  Expect(Player.Sees("ArmamentMergeEffect(Clone)"), false)
  Expect(Player.Requests("armament/sell"), 0)

  -- Closed in the middle, it leaves no lock behind.
  Player.Script("WindowManager.ShowModalFrameL('ArmamentMergeEffect?debug=1', nil):Subscribe(function() end)")
  Player.Await("ArmamentMergeEffect(Clone)")
  Player.Wait(0.3)
  Player.TapAt(320, 1000)
  Player.Script("WindowManager.CloseModalFrame()")
  Player.Settle()
  Expect(Player.Sees("ArmamentMergeEffect(Clone)"), false)

  -- Unlocked from elsewhere, it plays on at the usual speed.
  Player.Script("WindowManager.ShowModalFrameL('ArmamentMergeEffect?debug=1', nil):Subscribe(function() end)")
  Player.Await("ArmamentMergeEffect(Clone)")
  Player.Wait(0.3)
  Player.Script("WindowManager.UnlockScreen()")
  WatchResult()
  Player.Script(("WindowManager.ShowModalFrameL('ArmamentInfo?nolockedit=1&id=%d', nil):Subscribe(function() end)"):format(WORN_SWORD))
  Player.Settle()
  Touch("Button(Lock)")
  CloseDetails()
  Expect(Owned(WORN_SWORD).Protected, false, "a lock that may not be changed")
  Player.Script("Hooks.GetNewArmament = function(frame, rarity) frame.name = 'New' .. rarity end")
  Player.Script(("WindowManager.ShowModalFrameL('ArmamentInfo?effect=1&id=%d', nil):Subscribe(function() end)"):format(WORN_SWORD))
  Player.Settle()
  Touch("New" .. Owned(WORN_SWORD).Rarity .. "/Close")
  local hero = Player.Component("PlayerFigureManager")
  Player.SetField(hero, "Dir", RogueLib.DIRECTION.NORTH)
  Player.SetField(hero, "Anim", 1)
  Player.SetField(hero, "AnimNum", 2)
  Player.Wait(0.1)
  Expect(Player.Find("ArmamentTop(Clone)/Weapon"):GetComponent("Sprite").spriteName, "attack_TC_2", "the pose of the weapon")

  Player.ExpectError("do not know the word")
  Player.Script("WindowManager.PushFrame('ArmamentList?mode=melt', nil)")
  Player.Settle()
  Expect(Player.CanTouch("Button(Sell)"), true)

  Player.Script("WindowManager.ShowModalFrameL('ArmamentInfo?id=999', nil):Subscribe(function() end)")
  Player.Settle()
  Touch("Button(Lock)")
  CloseDetails()
  Expect(Player.Requests("armament/protect"), 0)
end

-- One of each template; between them they carry every ability, at its highest level.
function Roads.TheTextsOfEveryArmamentAndAbilityFit() -- in both languages
  Player.ToHome()
  local abilities, templates, ids, carriers = {}, {}, {}, {}
  for id in pairs(ScriptMachine.AbilityTemplateDict()) do table.insert(abilities, id) end
  for _, template in pairs(ScriptMachine.ArmamentTemplateDict()) do table.insert(templates, template) end
  local count = 0
  local function NextAbility()
    count = count + 1
    return abilities[count % #abilities + 1]
  end
  for _, template in ipairs(templates) do
    local isWorn = template.Kind == "W" or template.Kind == "S"
    local arm = {arm_id = template.Id, level = isWorn and template.MaxLevel or 0, slot_num = isWorn and 3 or 0, unopen = false}
    local hasNewOnes = isWorn and count < #abilities
    for slot = 0, template.Kind == "D" and -1 or arm.slot_num do
      arm["soul_id" .. slot], arm["soul_level" .. slot] = NextAbility(), 10
    end
    table.insert(ids, Player.GiveArmament(arm))
    if hasNewOnes then table.insert(carriers, ids[#ids]) end
  end
  assert(count >= #abilities)
  ToArmaments()
  for _, id in ipairs(ids) do
    Player.Script(("WindowManager.ShowModalFrameL('ArmamentInfo?id=%d', nil):Subscribe(function() end)"):format(id))
    Player.Settle()
    Player.Look()
    Back()
  end
  for _, id in ipairs(carriers) do
    Player.Script(("WindowManager.PushFrame('ArmamentMerge?id=%d', nil)"):format(id))
    Player.Settle()
    Player.Look()
    Touch("Button(Materials)")
    Player.Look(id == carriers[1] and "abilities-at-top" or nil)
    Back()
    Back()
  end
end

function Roads.RandomTouchesLoseNothingThatIsKept()
  local locked = Player.GiveArmament{arm_id = 8, slot_num = 3, soul_id0 = 101, soul_level0 = 1, protected = true}
  local last
  for i = 1, 120 do last = Player.GiveArmament{arm_id = ({2, 5, 104, 301, 303})[i % 5 + 1]} end
  ToArmaments(10)
  Touch("Button(List)")
  Expect(Player.Sees(Cell(last)), true)
  Expect(Player.Sees(Cell(locked)), false, "a row far from the window")
  for _ = 1, 8 do Player.Drag(320, 950, 320, 350) end
  Player.Wait(1)
  Expect(Player.Sees(Cell(last)), false, "a row that has left the window")
  Expect(Player.CanTouch(Cell(locked)), true)

  for seed, url in ipairs({"ArmamentList?mode=sell", "ArmamentMergeList?baseid=" .. locked, "ArmamentMerge?id=" .. locked,
                           "ArmamentEquip"}) do
    Player.Script(("WindowManager.PushFrame('%s', nil)"):format(url))
    Player.TouchAtRandom(150, seed)
  end
  Expect(Player.Armament(locked).id, locked)
end
