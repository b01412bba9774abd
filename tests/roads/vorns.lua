-- The vorn box and all that is done with it, by touch. What counts is the account on the server.

local NEWT, OTHER_COMMON, BOOK, DOLL, OATH_STONE = 11001, 11011, 15071, 13081, 14071
local GREAT, RAINBOW_DROP, EMBER_JEWEL, SPRING_JEWEL, POWDER = 16065, 13071, 14072, 14073, 1012
local GUIDE = 12011 -- its skill shows the whole floor, and in duels it blinds
local IN_RUN = 2 -- the view of the details that loads no figure

local Touch = Player.Touch

local function User() return UserData.Instance end
local function Box() return HomeManager.Instance.monsterManager end
local function Back() Player.Back() Player.Settle() end
local function Hold(name) Player.Tap(name, 0.6) Player.Settle() end
local function CloseDetails() Touch("Button(CloseDetails)") end
local function Number(name) return tonumber(Player.Text(name):match("%d+")) end
local function SpriteOf(name) return Player.Find(name):GetComponent("Sprite").spriteName end
local function Leader() return User().EquipVorns[0].Id end

local function Cell(id)
  local vorns = User().Vorns
  for i = 0, #vorns - 1 do
    if vorns[i].Id == id then return ("monster%05d"):format(i) end
  end
  error("vorn " .. id .. " is not in the box")
end

local function ExpectPickable(id, pickable, what) Expect(not Player.IsGrey(Cell(id)), pickable, what) end

local function ExpectGone(...)
  for _, id in ipairs({...}) do
    Expect(Player.Vorn(id), nil, "the vorn on the server")
    Expect(User():FindVornById(id), nil, "the vorn in the game")
  end
end

local function ReadResult(code)
  Expect(Player.Reads(StringManager.T(code)), true, code)
  Touch("ResultDialog/Close")
end

-- The touch leads to a call that the server refuses.
local function Refused(call, name)
  local before = Player.Requests(call)
  Player.Deny(call)
  Player.Tap(name)
  Touch("CommonDialog/OkButton")
  Player.Deny("")
  Expect(Player.Requests(call), before + 1, "the number of refused requests")
end

-- A veteran who also owns these cards, each a number or {card, level}, in the vorn menu. Returns their ids.
local function OpenMenuWith(cards, furtherVorns)
  Player.Veteran(furtherVorns)
  local ids = {}
  for i, card in ipairs(cards) do
    ids[i] = type(card) == "table" and Player.GiveVorn(card[1], card[2]) or Player.GiveVorn(card)
  end
  Player.ToHome()
  Touch("ButtonSprite(03_Monster)")
  Player.Wait(0.3)
  return table.unpack(ids)
end

local function ToggleLock(id)
  Hold(Cell(id))
  Touch("Button(Lock)")
  CloseDetails()
end

-- Hurries through the animation of a merge, up to where one more tap ends it.
local function WatchMerge(picture)
  Player.Await("Label(FastForward)")
  Player.Wait(0.6)
  if picture then Player.Look(picture .. "-ring") end
  Player.TapAt(320, 300)
  Player.Await("Front/Result")
  Expect(Player.Sees("Label(FastForward)"), false)
  Player.Wait(1.6)
  if picture then Player.Look(picture .. "-result") end
end

local function EndMerge()
  Player.Until(function()
    if Player.Sees("DialogCompleteChangeJewel(Clone)") or not Player.Sees("MergeAnimeBase") then return true end
    Player.TapAt(320, 300)
  end)
  Player.Settle()
end

function Roads.TheBoxIsSortedFilteredAndLookedInto() -- in both languages
  local guide, newt, doll = OpenMenuWith({GUIDE, {NEWT, 7}, DOLL}, 60)
  Player.Look("vorns-menu")
  Touch("Button(List)")
  Expect(Cell(doll), "monster00000", "the cell of the newest")
  Player.Look("vorns-list")

  Touch(Cell(newt))
  Expect(Player.Text("Main/Level"), "7/20")
  Player.Look("vorns-detail")
  Touch("Stage/ButtonPlate", "Button(Turn)", "Button(Lock)", "Sprite(03_StatusPlate)/ButtonPlate")
  Player.Wait(0.3)
  Player.Look("vorns-detail-more")
  Expect(Player.Sees("ScopeImage"), false, "a picture over the drawn reach")
  local window = Box()._detailManager
  Expect(window.colButtonPlate.size.y, window.spritePlateStatus.height, "the touch area of the grown plate")
  Touch("Button(Ability)")
  Player.Look("vorns-abilities")
  Back()
  Touch("Sprite(03_StatusPlate)/ButtonPlate")
  Player.Wait(0.3)
  Touch("Button(Duel)")
  Player.Look("vorns-detail-duel")
  Touch("Attributes/" .. User():FindVornById(newt).Template.PvpAttributes[0].Id)
  Player.Look("vorns-attribute")
  Back()
  Expect(Player.Requests("vorns/protect"), 0, "the requests before the window closes")
  Back()
  Expect(Player.Vorn(newt).protected, true)
  Expect(Player.Vorn(newt).unopen, false)

  Touch(Cell(doll), "Button(Lock)", "Button(Lock)", "Button(Catalog)")
  Player.Look("vorns-catalog")
  Back()
  Expect(Player.Sees("Soul/None"), true, "the word for a missing soul")
  Player.Look("vorns-detail-doll")
  Touch("04_Button(LimitBreakDoll)")
  Expect(Player.Reads(StringManager.T("System:PORTAL_MANEMANE_TARGET")), true, "the page about dolls")
  Back()
  CloseDetails()
  Expect(Player.Requests("vorns/protect"), 1, "the requests after locking and unlocking")

  Touch(Cell(guide), "Sprite(03_StatusPlate)/ButtonPlate")
  Expect(Player.Text("DuelSoulNote"), "[431C00]" .. window.labelDSoulDscrpt.text)
  Expect(Player.Sees("InDuels/Soul/Description"), false, "the same words a second time")
  assert(Player.Text("DuelSkillNote"):find("^%[431C00%].*3"), "how long the blindness lasts")
  Player.Look("vorns-detail-duel-more")
  Touch("Button(Duel)")
  Expect(SpriteOf("ScopeImage"), "skill_scope_floor")
  Player.Look("vorns-detail-floor")

  -- A window that fades away is closed like any other.
  Touch("Button(Lock)")
  Player.Send(Box().panelDetail:GetComponent("AlphaTween"), "Restart")
  Player.Settle()
  Expect(Player.Sees("Panel(VornDetail)"), false)
  Expect(Box().panelDetail:GetComponent("Panel").alpha, 1, "the alpha for its next opening")
  Expect(Player.Vorn(guide).protected, true)

  Touch("Button(Sort)", "Button:Water", "Button:Tree", "Button:Gold")
  Player.Look("vorns-sort")
  Touch("Button:ATTACK")
  local vorns, strongest = User().Vorns, 0
  for i = 0, #vorns - 1 do
    if not vorns[i].Filtered then strongest = math.max(strongest, vorns[i].Attack) end
  end
  Expect(Number("monster00000/Number"), strongest)
  Touch("Button(Sort)", "Button:ATTACK")
  Expect(Number("monster00000/Number"), 1, "the weakest attack")
  for _ = 1, 4 do Player.Drag(320, 900, 320, 400, 0.2) end
  Player.Wait(1.5)
  Expect(User().Vorns[#vorns - 1].Filtered, true)
  Player.Look("vorns-list-end")
  Back()

  -- The parties take the same filter, and say so.
  Touch("Button(Party)", "MonsterEquipManager1/Button(Vorn01)", "Button(Change)")
  local hidden = 0
  for _, vorn in pairs(User().Vorns) do hidden = hidden + (vorn.Filtered and 1 or 0) end
  Expect(Player.Reads(StringManager.T("System:VORN_BOX_VORN_HIDDEN_BY_FILTER", hidden)), true, "a word on the filter")
  Player.Look("vorns-filtered")
  Back()
  Back()
  Back()
  Player.AwaitGone("Panel(05_Monster)")
end

function Roads.TheTextsOfEveryCardFitItsDetails() -- in both languages
  Player.ToHome(200) -- which are all cards, in turn
  local window, seen = Box()._detailManager, {}
  window:Open(User().Vorns[0], IN_RUN, false, nil)
  window:OnOpenDetailStatus()
  Player.Await("Container(Bottom)/More")
  local more = Player.Find("Container(Bottom)/More")
  local notes = window.plateDuel:Find("Notes")
  for _, vorn in pairs(User().Vorns) do
    for _, forDuels in ipairs(seen[vorn.CardId] and {} or {false, true}) do
      window.is_pvp_info = forDuels
      window:Open(vorn, IN_RUN, forDuels, nil)
      ScriptMachine.SetActive(more, true)
      ScriptMachine.SetActive(notes, true)
      window:OnAbility()
      if Player.Sees("Button(Catalog)") then window:OnCatalogButton() end
      Player.Look()
    end
    seen[vorn.CardId] = true
  end

  local odd = User().Vorns[0]
  odd.CustomSoul0 = 77777 -- a soul that the tables do not know
  odd:Recalc()
  window:Open(odd, IN_RUN, false, nil)
  Player.Look()
end

function Roads.AMergeGivesWhatItsPreviewPromised() -- in both languages
  local base, first, second, locked, book, stone = OpenMenuWith({NEWT, NEWT, OTHER_COMMON, OTHER_COMMON, BOOK, OATH_STONE})
  Touch("Button(Merge)")
  ExpectPickable(stone, false, "a material as a base")
  Touch(Cell(base))
  Expect(Player.IsGrey("Button(Start)"), true, "a merge without materials")
  Touch("Feeds/Button(Monster01)")
  ExpectPickable(base, false, "the base as its own material")
  ExpectPickable(Leader(), false, "a party member")
  Touch(Cell(first), "Button(Several)", Cell(second), Cell(locked), Cell(book))

  -- Who is locked leaves; neither that nor a new order frees the base.
  ToggleLock(locked)
  Touch("Button(Sort)", "Button:RANK")
  ExpectPickable(locked, false, "a locked vorn")
  ExpectPickable(base, false, "the base")
  Expect(Player.Text("Panel(MergeMulti)/Count"), "3/5")
  Player.Look("vorns-materials")
  Touch("Button(Decide)")
  Player.Look("vorns-merge")
  Expect(Player.Find("Panel(Merge)/NextExp"):GetComponent("Label").text, "", "what is missing now, beside the level to come")

  local gold, price, exp = Player.Account().gold, Number("Price/Value"), Number("Gain/Value")
  Refused("vorns/merge", "Button(Start)")
  Expect(Player.Account().gold, gold)
  Player.Tap("Button(Start)")
  WatchMerge("vorns-merge")
  EndMerge()
  ExpectGone(first, second, book)
  Expect(Player.Vorn(locked).protected, true)
  Expect(Player.Account().gold, gold - price)
  Expect(User().Gold, gold - price)
  local gained = Player.Vorn(base).exp
  assert(gained == exp or gained == exp * 3 // 2 or gained == exp * 2, gained .. " experience, not " .. exp)
  Expect(Number("Panel(Merge)/Level/Value"), Player.Vorn(base).level, "the level of the base that stays")
  Back()
  Back()
  Player.Await("Panel(TopMenu)")
end

function Roads.ALimitIsBrokenAndItsJewelChanged() -- in both languages
  local base, partner, stranger, ember, spring = OpenMenuWith({{NEWT, 20}, NEWT, OTHER_COMMON, EMBER_JEWEL, SPRING_JEWEL})
  Touch("Button(LimitBreak)")
  ExpectPickable(partner, false, "a base below its top level")
  Expect(SpriteOf("Button(02_LimitBreak)/Background"), "button_general_green")
  Player.Look("vorns-break-bases")
  Touch(Cell(base), "Feeds/Button(Monster01)")
  ExpectPickable(stranger, false, "another card as the partner")
  ExpectPickable(ember, false, "a jewel as the partner")
  Touch(Cell(partner))
  Expect(Player.IsGrey("Button(Start)"), true, "a break without its jewel")
  Touch("Feeds/Button(Monster02)")
  ExpectPickable(stranger, false, "a vorn as the jewel")
  Touch(Cell(ember))
  Player.Look("vorns-break")
  Expect(Player.Sees("SoulStays"), true, "what a jewel does, where one goes")
  local gold = Player.Account().gold - Number("Price/Value")
  Player.Tap("Button(Start)")
  WatchMerge("vorns-break")
  EndMerge()
  ExpectGone(partner, ember)
  Expect(Player.Vorn(base).limit_break_count, 1)
  Expect(Player.Vorn(base).custom_soul0, 901)
  Expect(Player.Account().gold, gold)

  Touch("Button(List)", Cell(base))
  Player.Look("vorns-detail-broken")
  Touch("Button(Jewels)")
  Player.Look("vorns-jewels")
  Touch("Sprite(PlateJewel0)/Button(Change)")
  ExpectPickable(stranger, false, "a vorn as the new jewel")
  Back()
  Touch("Feeds/Button(Monster01)", Cell(spring))
  Player.Look("vorns-jewel-change")
  local exp, price = Player.Vorn(base).exp, Number("Price/Value")
  Player.Send(Box()._mergeManager, "StartMonsterMerge")
  Player.Back() -- while the request is on its way
  WatchMerge()
  EndMerge()
  Player.Look("vorns-jewel-changed")
  Touch("DialogCompleteChangeJewel(Clone)/Close")
  EndMerge()
  Expect(Player.Vorn(base).custom_soul0, 902)
  Expect(Player.Vorn(base).exp, exp)
  Expect(Player.Account().gold, gold - price)
  Expect(User():FindStackItemById(POWDER).Num, 9)

  User():FindStackItemById(POWDER).Num = 0
  Touch("Button(List)", Cell(base), "Button(Jewels)", "Sprite(PlateJewel0)/Button(Change)")
  Player.Look("vorns-no-powder")
  Touch("ToShop")
  Player.Await("Panel(04_Shop)")
end

function Roads.AGreatVornTakesOnlyMaterialsThatCanBeSpared() -- in both languages
  local base, partner, kept, drop = OpenMenuWith({{GREAT, 99}, GREAT, RAINBOW_DROP, RAINBOW_DROP})
  Touch("Button(List)")
  ToggleLock(drop)
  ToggleLock(kept)
  Touch("Tab(Merge)", "Button(02_LimitBreak)", Cell(base), "Feeds/Button(Monster01)", Cell(partner))
  Expect(Player.Sees("NoMaterials") and Player.IsGrey("Button(Start)"), true, "a break with locked materials")
  Player.Look("vorns-break-lacking")
  Back()
  Touch("Tab(List)")
  ToggleLock(drop)
  User().Gold = 0
  Touch(Cell(base), "Tools/Button(LimitBreak)", Cell(base), "Feeds/Button(Monster01)", Cell(partner))
  Expect(Player.Sees("NoGold") and Player.IsGrey("Button(Start)"), true, "a break without gold")
  Expect(Player.Sees("SoulStays"), false, "what a jewel does, where none goes")
  User().Gold = Number("Price/Value")
  Player.Alter("vorns/merge", '{"success_rate": 2, "is_skill_success": true}')
  Touch("Feeds/Button(Monster01)", Cell(partner))
  Player.Tap("Button(Start)")
  WatchMerge("vorns-break-great")
  Expect(Player.Reads(StringManager.T("System:VORN_MERGE_SUCCESS_3")), true)
  EndMerge()
  ExpectGone(partner, drop)
  assert(Player.Vorn(kept))
end

function Roads.ALimitBreakTakesTheLeastGrownKing()
  local KING = 14085
  local base, partner, fresh, trained, _, stone =
    OpenMenuWith({{GREAT, 99}, GREAT, {KING, 1}, {KING, 30}, RAINBOW_DROP, OATH_STONE})
  local record = User():FindVornById(base)
  record.LimitBreakCount = 2
  record:Recalc()
  record.Level = record.MaxLevel
  Touch("Button(LimitBreak)")
  assert(Cell(trained) < Cell(fresh), "the trained king stands first in the box")
  Touch(Cell(base), "Feeds/Button(Monster01)", Cell(partner), "Feeds/Button(Monster02)", Cell(stone))
  Refused("vorns/merge", "Button(Start)")
  local sent = Player.Body("vorns/merge")
  assert(sent:find("%D" .. fresh .. "%D") and not sent:find("%D" .. trained .. "%D"), sent)
end

function Roads.ALimitBreakSaysWhyItIsNotSent()
  local base, partner, doll, stone = OpenMenuWith({{NEWT, 20}, NEWT, DOLL, OATH_STONE})
  local function Refusal(code)
    Player.Send(Box()._mergeManager, "StartMonsterMerge")
    Player.Settle()
    ReadResult(code)
  end
  Touch("Button(LimitBreak)", Cell(base), "Feeds/Button(Monster02)", Cell(stone))
  Refusal("System:CANNOT_LIMITEBREAK_NOT_CONDITION")
  Touch("Feeds/Button(Monster01)", Cell(doll))
  local record = User():FindVornById(base)
  record.LimitBreakDollCount = 2
  Refusal("System:MATERIAL_LIMIT_OVER")
  Touch("Feeds/Button(Monster01)", Cell(partner))
  record.Level = 19
  Refusal("System:CANNOT_LIMITEBREAK_NO_ENOUGH_LEVEL")
  record.Level = 20
  Hold("Feeds/Button(Monster02)")
  Touch("Button(Lock)")
  CloseDetails()
  Refusal("System:CANNOT_LIMITEBREAK_NO_MATERIAL")
  Expect(Player.Requests("vorns/merge"), 0)

  -- An answer may bring a further vorn.
  Back()
  Touch("Tab(Merge)", Cell(base), "Feeds/Button(Monster01)", Cell(partner))
  Player.Alter("vorns/merge", ('{"new_vorn": {"id": 5000000000, "card_id": %d, "level": 1}}'):format(BOOK))
  Player.Tap("Button(Start)")
  WatchMerge()
  for _, sound in ipairs({"PlayCollision", "PlayGachaPlay", "PlayResult", "SetBaseUpStop"}) do
    Player.Send(Player.Component("MergePlayManager"), sound)
  end
  HomeManager.Instance:OpenPresentBox()
  EndMerge()
  Expect(Player.Sees("Panel(PresentBox)"), true, "the presents that a script has opened behind the merge")
  Expect(User():FindVornById(5000000000).CardId, BOOK)
end

function Roads.TheDevelopersPickerGivesAVornOneSlotOnly() -- in both languages
  Player.Set("Dev=true")
  Player.ToHome(8)
  Touch("Button(Debug)", "画面Test", "Vorn picker", "Slots/Slot01")
  local second = User().Vorns[1].CardId
  Expect(SpriteOf("Cell02/Icon"), "icon_l_" .. second)
  Expect(SpriteOf("Cell20/Icon"), "icon_l_blank")
  Touch("Cell02", "Slots/Slot02", "Cell05", "Slots/Slot04")
  Expect(SpriteOf("Slots/Slot01/Sprite(Icon)"), "vorn_icon_" .. second)
  Expect(Player.IsGrey("Cell02") and Player.IsGrey("Cell05"), true, "the vorns of other slots")
  Expect(Player.IsGrey("Cell01") or Player.IsGrey("Cell20"), false, "the other cells")
  Player.Look("vorns-picker")
  Touch("Picking/Close")
  Expect(Player.Sees("Picking"), false)
  Touch("Slots/Slot01")
  Expect(Player.IsGrey("Cell02"), false, "the vorn of the slot that is being filled")
  Touch("Cell20")
  Expect(SpriteOf("Slots/Slot01/Sprite(Icon)"), "")
end

function Roads.ShortcutsAndScriptsReachTheModes()
  local base, feed = OpenMenuWith({NEWT, NEWT})
  local settings = User().Settings
  settings.MergeBonusEnabledAt = User().ServerNow
  Player.PassTime(3600)
  settings.MergeBonusDisabledAt = User().ServerNow
  Player.PassTime(-3600)
  Player.Until(function() return Player.Reads(StringManager.T("System:VORN_MERGE_BONUS_LEVEL")) end)
  Player.Look("vorns-bonus")
  Player.PassTime(3600)
  Player.Until(function() return not Player.Reads(StringManager.T("System:VORN_MERGE_BONUS_LEVEL")) end)

  settings.MergeSkillBonusEnabledAt = User().ServerNow
  Player.PassTime(3600)
  settings.MergeSkillBonusDisabledAt = User().ServerNow
  Player.PassTime(-3600)
  Player.Until(function() return Player.Reads(StringManager.T("System:VORN_MERGE_BONUS_SKILL")) end)
  Player.Look()

  Box():SetDetailUID(feed)
  Box():SetSellModeSelect()
  Player.Settle()
  Expect(Player.Text("Panel(Sell)/Count"), "1/10")
  HomeManager.Instance:OpenMonsterMenuAndSell()
  Player.Until(function() return Player.Sees("Panel(Sell)") and Player.Text("Panel(Sell)/Count") == "0/10" end)
  Box():AvailableFilter(function(vorn) return vorn.Id ~= base end)
  Player.Settle()
  ExpectPickable(base, false, "a vorn that a script has ruled out")
  ExpectPickable(feed, true)
  HomeManager.Instance:OpenMonsterMenuAndMerge()
  Player.Await("LimitBreakModeButtons")
  Box():SetDetailUID(base)
  Box():SetMergeFeedsMultiModeSelected()

  -- A material that has been locked behind the screen's back is not sent.
  Touch("Feeds/Button(Monster03)", Cell(feed))
  User():FindVornById(feed).Protected = true
  Touch("Button(Start)")
  ReadResult("System:NO_VORN_SELECTED")
  Expect(Player.Requests("vorns/merge"), 0)
  User():FindVornById(feed).Protected = false

  -- A lesson's merge costs nothing, and the server keeps all.
  Player.InLesson(true)
  Touch("Feeds/Button(Monster01)", Cell(feed))
  Expect(Player.Text("Price/Value"), "50")
  local gold = User().Gold
  Player.Tap("Button(Start)")
  WatchMerge()
  EndMerge()
  Expect(Player.Body("query/dummy_merge"):match('"base_id":(%d+)'), tostring(NEWT))
  Expect(User().Gold, gold)
  assert(Player.Vorn(feed))
end

function Roads.OnlyWhatCanBeSparedIsSoldAndTheBoxGrows() -- in both languages
  local ids = {OpenMenuWith({NEWT, NEWT, NEWT, NEWT, NEWT, NEWT, NEWT, NEWT, NEWT, NEWT, NEWT, BOOK})}
  Touch("Button(Sale)")
  ExpectPickable(Leader(), false, "a party member")
  for i = 12, 2, -1 do Player.Tap(Cell(ids[i])) end
  Expect(Player.Text("Panel(Sell)/Count"), "10/10")
  ToggleLock(ids[12])
  Touch(Cell(ids[11]))
  Expect(Player.Text("Panel(Sell)/Count"), "8/10")
  Player.Look("vorns-sale")
  local gold, price = Player.Account().gold, Number("Panel(Sell)/First/Value")
  Touch("Button(Decide)")
  Player.Look("vorns-sale-confirm")
  Refused("vorns/sell", "Button(Sell)")
  Expect(Player.Sees("Button(Back)"), true, "the way back after a refusal")

  -- One of them has joined a party since it was picked.
  Touch("Button(Decide)")
  User().EquipVornSets[1][0] = User():FindVornById(ids[3])
  Touch("Button(Sell)")
  ReadResult("System:VORN_SELL_ERROR_EQUIPED")
  User().EquipVornSets[1] = User().EquipVornSets[2]  -- which is empty
  Touch("Button(Sell)")
  ReadResult("System:VRON_SOLD_TITLE")
  Expect(Player.Requests("vorns/sell"), 2)
  Expect(Player.Account().gold, gold + price)
  ExpectGone(table.unpack(ids, 3, 10))
  for _, kept in ipairs({1, 2, 11, 12}) do assert(Player.Vorn(ids[kept])) end

  Back()
  local account = Player.Account()
  Touch("Button(Expand)")
  Player.Look("vorns-expand")
  Refused("user/extent_vorn_box", "VornBoxExpandDialog/Button(Expand)")
  Touch("SpriteButton(03_VornBox)", "VornBoxExpandDialog/Button(Expand)")
  ReadResult("System:VORN_BOX_EXPANDED_TITLE")
  Expect(Player.Account().vorn_box, account.vorn_box + 5)
  Expect(User().MonsterBoxMax, account.vorn_box + 5)
  Expect(Player.Account().emerald, account.emerald - 1)

  User().Emerald, User().MonsterBoxMax = 0, 1000
  Touch("SpriteButton(03_VornBox)")
  Expect(Player.Sees("VornBoxExpandDialog/Limit"), true, "the notice of the largest box")
  Touch("VornBoxExpandDialog/Button(Expand)")
  Player.Await("NoEmeraldDialog")
  Expect(Player.Requests("user/extent_vorn_box"), 2)
end

function Roads.PartySetsAreEditedAndSavedWithoutGaps() -- in both languages
  local newt, great = OpenMenuWith({{NEWT, 20}, {GREAT, 30}})
  local function Saved() return Player.Body("user/set_equip_vorns") end
  Touch("Button(Party)")
  Expect(SpriteOf("MonsterEquipManager1/Button(Vorn01)/Watermark/Sprite(Icon)"), "vorn_icon_" .. User().EquipVorns[0].CardId)
  Player.Look("vorns-party")
  Touch("MonsterEquipManager1/Button(Vorn01)")
  Player.Look("vorns-slot-menu")
  Touch("Button(Info)")
  CloseDetails()
  Touch("MonsterEquipManager1/Button(Vorn01)", "Button(Change)")
  ExpectPickable(Leader(), false, "who is in this set")
  Player.Look("vorns-party-pick")
  Back()

  Touch("Button(Right)")
  Touch("MonsterEquipManager2/Button(Vorn02)", Cell(newt), "MonsterEquipManager2/Button(Vorn03)", Cell(great))
  Touch("MonsterEquipManager2/Button(TakeOut)", "TakeOut02")
  Back()
  ReadResult("System:VORN_SHIFTED")
  assert(Saved():find(('],[%d,0,0],['):format(great), 1, true), Saved())
  Expect(Saved():match('"current_equip_vorn_set":(%d)'), "1")
  Expect(Leader(), great)

  -- A short drag comes back to its page; dragged beyond the last page, the last page stays.
  Touch("Button(Party)")
  Player.Drag(400, 400, 280, 400, 1)
  Player.Wait(0.8)
  Expect(Player.X("MonsterEquipManager2"), 320, "the place of the current page")
  Player.Find("MonsterSwordManager/Pages"):GetComponent("ScrollView"):SetDragAmount(0, 0) -- as a quick wheel may
  Player.Wait(0.8)
  Expect(User().CurrentEquipVornSet, 0)
  for _ = 1, 2 do
    Player.Drag(560, 400, 60, 400, 0.3)
    Player.Wait(0.8)
  end
  Expect(User().CurrentEquipVornSet, 2)
  Touch("Button(Auto)")
  assert(Saved():find(great .. "]]", 1, true), "the dearest of the strongest party stands last: " .. Saved())
  User().CostMax = 5
  Touch("MonsterEquipManager3/Button(Vorn01)", "Button(Remove)", "MonsterEquipManager3/Button(Vorn01)")
  ExpectPickable(great, false, "a vorn that costs too much")
  Touch("ButtonSprite(03_Monster)")
  Expect(Player.Sees("Panel(TopMenu)"), true)

  -- A lesson makes the first set current, and there the pages cannot be dragged.
  Player.InLesson(true)
  User().CurrentEquipVornSet = 0
  Box():SetEquipMode()
  Expect(Player.X("MonsterEquipManager1"), 320, "the place of a lesson's party")
  Player.InLesson(false)
end

function Roads.ALinkOutOfTheBoxLeavesNothingOfItAtHome()
  local newt = OpenMenuWith({NEWT})
  Touch("Button(Sale)", Cell(newt), "Button(Decide)")
  Player.OpenLink("tavrolin:///")
  Player.Settle()
  Expect(Player.Sees("Button(Back)"), false, "a way back from the home top")

  Touch("ButtonSprite(03_Monster)", "Button(List)", "Button(Sort)")
  Player.OpenLink("tavrolin:///")
  Player.Settle()
  Touch("Button:ATTACK")
  Expect(Player.Reads(StringManager.T("System:MONSTER_BOX_LIST_INFO")), false, "the help of the list")
end

function Roads.AChangedPartyIsSavedWhereverThePlayerGoes()
  local newt, great = OpenMenuWith({{NEWT, 20}, {GREAT, 30}})
  for vorn, leave in pairs {
    [newt] = function() Touch("ButtonSprite(04_Shop)") end,
    [great] = function()
      User().CfsHash = "newer"
      Touch("ButtonSprite(04_Shop)") -- and the game tells that it starts anew
    end,
  } do
    Touch("ButtonSprite(03_Monster)", "Button(Party)", "MonsterEquipManager1/Button(Vorn01)", "Button(Change)", Cell(vorn))
    Touch("MonsterEquipManager1/Button(Vorn02)", "Button(Change)") -- the box is in front of the party
    leave()
    Expect(Player.Body("user/set_equip_vorns"):match("%d+"), tostring(vorn), "the leader on the server")
  end
end

function Roads.WhatWasChosenLastOutlastsAClosedWindow()
  local newt = OpenMenuWith({{NEWT, 20}})
  local function PutNewt() Touch(("monster%05d"):format(User():FindVornIndexById(newt))) end
  local function Close()
    Player.CloseWindow()
    local account = Player.Account()
    Player.ToHome()
    return account
  end

  Touch("Button(Party)", "MonsterEquipManager1/Button(Vorn01)", "Button(Change)", Cell(newt))
  Touch("MonsterEquipManager1/Button(Vorn02)", "Button(Change)") -- the box is in front of the party
  Expect(Close().vorn_sets.slots[0][0], newt, "the leader")
  Expect(Player.Requests("user/set_equip_armaments"), 0, "the calls for a set that nobody changed")

  Touch("ButtonSprite(02_Dungeon)", "Area001", "Dungeon001", "Button(Armaments)", "Button(Back)")
  Expect(Player.Account().armament_sets.current, 1, "the set for a departure, after a way back")
  Touch("Dungeon001", "Button(Armaments)")
  Expect(Close().armament_sets.current, 2, "the set for a departure")

  Touch("Button(Armament)", "ArmamentTop(Clone)/Button(Equip)", "Button(Left)", "Button(Left)", "Worn:0/Button(Release)")
  Player.Tap("Button(Back)") -- the screen still slides out
  Expect(Close().armament_sets.slots[0][0], 0, "the weapon")

  Touch("Button(Armament)", "Button(List)", "Armament:1", "Button(Lock)")
  Close()
  Expect(Player.Armament(1).protected, true, "the lock")

  Touch("Button(Duel)", "Equip", "Slot1", "Button(Change)")
  PutNewt()
  Expect(Close().parties.slots[0][0], newt, "the duels' leader")

  Touch("Button(Duel)", "Battle", "Right")
  Expect(Close().parties.current, 1, "the duels' party")

  Touch("Button(Friend)", "FriendTop/Party", "Slot:0", "DialogVornMenu/Button(Change)")
  PutNewt()
  local lent = Close().friend_parties.slots[0]
  Expect(lent[0], newt, "the friends' leader")
  Touch("Button(Friend)", "FriendTop/Party", "Slot:0", "DialogVornMenu/Button(Remove)")
  Expect(Close().friend_parties.slots[0][0], lent[1], "the friends' leader, who has moved up")
end

function Roads.ADrawnVornIsShownAndThePartyConfirmedBeforeADeparture() -- in both languages
  Player.ToHome()
  local home = HomeManager.Instance
  home:gachaNormalPlay()
  Player.Await("Panel(DrawnVorn)")
  Player.Wait(1.5)
  Player.Look("vorns-drawn")
  CloseDetails()
  Expect(home.now_gacha_play, false)

  Touch("ButtonSprite(02_Dungeon)", "Area001", "Dungeon001")
  Player.Look("vorns-departure")
  local hp = 0
  for _, vorn in pairs(User().EquipVorns) do hp = hp + vorn.Hp end
  for _, worn in pairs(User().Armaments) do hp = hp + worn.Hp end
  Expect(Number("MonsterEquipManager1/Totals/Hp"), hp, "the HP of the party and its shield")
  Touch("MonsterEquipManager1/Button(Vorn01)")
  CloseDetails()
  Back()
  Expect(Player.Sees("Panel(BeltDialog)"), false)

  -- No device of ours records, so the road has to show the two buttons itself.
  Player.Set("Lobi.Rec=true")
  Touch("Dungeon001")
  Expect(Player.Sees("NoRec") and not Player.Sees("Button(StartRec)"), true, "the notice in the place of the buttons")
  Expect(Player.X("Button(Start)"), 320, "the place of the button, beside a notice that our edition blanks")
  local departures = Player.Find("Departures")
  for name, isShown in pairs({NoRec = false, ["Button(StartRec)"] = true, ["Button(StartRecNoMic)"] = true}) do
    departures:Find(name).active = isShown
  end
  Player.Settle()
  Player.Look("vorns-recording")
  for _, button in ipairs({"Button(StartRec)", "Button(StartRecNoMic)"}) do
    Touch(button)
    Expect(Player.Sees("AcceptRecDialog"), true, "the question before a recording")
    Back()
  end

  Touch("Button(Armaments)", "Button(Right)", "Button(Start)")
  Expect(User().UserArms.CurrentEquipArmSet, 1)
  Touch("NoEquipDialog/Close")
  Expect(Player.Requests("game/start"), 0, "the departures with an empty party")
  Touch("Button(Left)")
  Player.Tap("Button(Start)")
  Player.AwaitScene("03_Game")
end

function Roads.InARunVornsAreLookedAtAndCalledAtTheAltar() -- in both languages
  Player.Veteran(60)
  local called = Player.GiveVorn(OTHER_COMMON)
  Player.ToDungeon(1, 7)
  local slot = Player.Hero().equippedVorns[0]
  Player.Game():OpenMonsterDetail(slot.vorn)
  Player.Wait(0.3)
  Player.Look("vorns-in-run")
  Back()
  Player.AwaitGone("MonsterDetail")

  slot.bursted = true
  local used = slot.vorn.Id
  Player.Game():SelectSacrificeVorn()
  Touch("RuzududChangeVorn(Clone)/Vorn:1", "CommonDialog/Ok2Button", "WindowVornList(Clone)/Button(Sort)", "Button:Dark", "Button:ID")
  Expect(Player.Sees("WindowVornList(Clone)/Vorn:" .. used), false, "a vorn that has fought in this run")
  Player.Look("vorns-altar-list")
  Expect(Player.Sees("WindowVornList(Clone)/Vorn:" .. called), false, "a row far out of sight")
  Touch("WindowVornList(Clone)/Button(Sort)", "Button:ID", "Vorn:" .. called, "CommonDialog/Ok2Button")
  Player.Until(function() return slot.vorn.Id == called end)
  Expect(Player.Sees("Medal1/Charging"), false, "the charge of the vorn before it, over an egg")
end

function Roads.TheBoxComesBackFromThoseWhoBorrowIt()
  local newt = OpenMenuWith({NEWT})
  Back()
  Touch("Button(Friend)")
  local picks = {}
  Box().onVornSelected = function(vorn) table.insert(picks, vorn and vorn.Id or 0) end
  for _, leave in ipairs({Back, function() Touch(Cell(newt)) end, function() Touch("ButtonSprite(03_Monster)") end}) do
    Box():SetPvPEquipMode(User().EquipVorns)
    Box():PushAsFrame()
    Player.Settle()
    Expect(Player.Sees("ModeTabs"), false, "a way into other modes")
    leave()
    Expect(Player.Sees("Panel(List)"), false)
  end
  Box().onVornSelected = nil
  Expect(table.concat(picks, " "), "0 " .. newt, "what the borrower has heard")
  Touch("Button(List)", "Button(Back)", "Button(Back)")
  Expect(Player.Sees("Panel(05_Monster)"), false)
end

function Roads.RandomTouchesLeaveTheVornsUsable()
  OpenMenuWith({{NEWT, 20}, NEWT, DOLL, EMBER_JEWEL}, 20)
  for seed, tile in ipairs({"Button(Party)", "Button(Merge)", "Button(Sale)"}) do
    Touch(tile)
    Player.TouchAtRandom(250, seed)
    Player.ToHome()
    Touch("ButtonSprite(03_Monster)")
  end
end

function Roads.EveryListBeginsWithWhatCanBePicked()
  local cards = {{NEWT, 20}, NEWT}
  for i = 3, 42 do cards[i] = EMBER_JEWEL end
  local ids = {OpenMenuWith(cards)}
  local base, partner, newest = ids[1], ids[2], ids[42]
  Touch("Button(LimitBreak)")
  Expect(Player.Sees(Cell(base)), true, "the only one that is ready, behind 40 jewels")
  Player.Look("vorns-first-choice")
  Touch(Cell(base), "Feeds/Button(Monster01)", Cell(partner), "Feeds/Button(Monster02)")
  Expect(Player.Sees(Cell(newest)), true, "the first jewel, after the list of partners")
  Back()
  Back()
  Back()
  Touch("Button(Party)", "MonsterEquipManager1/Button(Vorn01)", "Button(Change)")
  Expect(Player.Sees(Cell(partner)), true, "the first one for a party, behind the jewels")

  User().MonsterBoxMax = 150
  Touch("ButtonSprite(03_Monster)", "Button(List)")
  for _ = 1, 9 do Player.Drag(320, 900, 320, 400, 0.2) end
  Player.Settle()
  Expect(Player.Sees(Cell(ids[1])), false, "a vorn among the free places at the end")
  Touch("Button(Sort)", "Button:ID")
  Expect(Player.Sees(Cell(base)), true, "a vorn in the list that is sorted anew")
  for _ = 1, 9 do Player.Drag(320, 900, 320, 400, 0.2) end
  Touch("Button(Back)", "Button(List)")
  Expect(Player.Sees(Cell(base)), true, "a vorn in the list that is opened again")
end

function Roads.AListThatWasLeftAtItsFreePlacesShowsVornsAgain()
  local sword = Player.GiveArmament{arm_id = 8, slot_num = 2, soul_id0 = 111, soul_level0 = 1}
  local cards = {}
  for i = 1, 40 do cards[i] = NEWT end
  local ids = {OpenMenuWith(cards)}
  local rows = (#User().Vorns + 4) // 5
  User().MonsterBoxMax = 5 * (rows + 5) -- so many free ones fill the window but for a few points

  local function Reopen(...)
    Touch(...)
    Box().scrollView:SetDragAmount(0, 1)
    Player.Wait(0.1)
    Expect(Player.Sees("monster00000"), false, "the first vorn, from the free places")
    Back()
    Touch(...)
    Expect(Player.Sees("monster00000"), true, "the first vorn, behind " .. table.concat({...}, ", "))
    Back()
  end
  Reopen("Button(List)")
  Touch("Button(Merge)", Cell(ids[40]))
  Reopen("Feeds/Button(Monster01)")
  Reopen("Button(Several)")
  Touch("ButtonSprite(03_Monster)", "Button(Party)")
  Reopen("MonsterEquipManager1/Button(Vorn01)", "Button(Change)")
  Touch("ButtonSprite(01_Home)", "Button(Duel)", "Equip")
  Reopen("Slot3", "Button(Change)")
  Touch("ButtonSprite(01_Home)", "Button(Armament)", "Button(Ability)", "Armament:" .. sword)
  Reopen("Button(Materials)")
  Touch("Ability:1", "ByVorn")
  Reopen("Button(Giver)")
end

function Roads.ANewFilterShowsWhatItLeaves()
  local cards = {}
  for i = 1, 60 do cards[i] = NEWT end
  OpenMenuWith(cards)
  Touch("Button(List)")
  Box().scrollView:SetDragAmount(0, 0.5)
  Touch("Button(Sort)", "Panel(DialogSort)/Button(Close)")
  Expect(Player.Sees("monster00000"), false, "the first vorn, although nothing has been chosen")
  Touch("Button(Sort)", "Button:Fire", "Panel(DialogSort)/Button(Close)")
  Expect(Player.Sees("monster00000"), true, "the first of those that are left")

  Touch("Tab(Sell)")
  Box().scrollView:SetDragAmount(0, 0.5)
  Touch("Tab(List)")
  Expect(Player.Sees("monster00000"), true, "the first of those that are left, after another list")
end

function Roads.WhoSellsTheLastOfAListSeesThoseBefore()
  local cards = {}
  for i = 1, 30 do cards[i] = NEWT end
  local ids = {OpenMenuWith(cards)}
  Touch("Button(Sale)", "Button(Sort)", "Button:ID") -- the newest come last
  for i = 21, 30 do Touch(Cell(ids[i])) end
  Box().scrollView:SetDragAmount(0, 0.87)
  Player.Wait(0.1)
  Expect(Player.Sees(Cell(ids[30])) and not Player.Sees(Cell(ids[20])), true, "no others in sight")
  Touch("Button(Decide)", "Button(Sell)")
  ReadResult("System:VRON_SOLD_TITLE")
  Expect(Player.Sees(Cell(ids[20])), true, "the last one that is left")
end
