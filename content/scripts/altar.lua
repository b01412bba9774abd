-- The altar of the Ruzudud dungeons (the frame "RuzududChangeVorn"): a bursted vorn is given up for another, and
-- leaves a fifth of its strength with the hero.

-- For the cell of the altar (maps/event_altar.map). A run without a screen has nobody to ask.
function OpenAltar()
  local game = GameManager and GameManager.GetInstance()
  if game then game:SelectSacrificeVorn() end
end

RuzududChangeVorn = {}
RuzududChangeVorn.__index = RuzududChangeVorn

function RuzududChangeVorn.New() return setmetatable({}, RuzududChangeVorn) end

local function Legacy(slot)
  local vorn = slot.vorn
  if not (vorn and slot.bursted) then return 0, 0, 0 end
  return vorn.Hp // 5, vorn.Attack // 5, vorn.Defense // 5
end

-- What the hero has with his present vorns.
local function Totals(hero)
  local team, bonus = Master.PlayerElementInfo.Create(), hero.adjust
  return team.vorn_hp + team.arm_hp + bonus.maxHP + bonus.maxHP2,
      team.vorn_attack + team.arm_attack + bonus.attack + bonus.attackItem,
      team.vorn_defense + team.arm_defense + bonus.defense + bonus.defenseItem
end

local kAdjusted = {"maxHP", "maxHP2", "attack", "attackItem", "defense", "defenseItem", "satiety", "critical", "miss",
                   "sneak", "cureRate", "getGold"}

-- The offered vorn takes its own share of his strength with it, so only totals tell the truth. They are found by trying
-- the other vorn on.
function ChangeStatusMessage(_, slot, newVorn)
  local hero = RogueLib.PlayerManager.Instance.playerClass
  local before, legacy = {Totals(hero)}, {Legacy(slot)}
  local vorn, bursted, adjusted = slot.vorn, slot.bursted, {}
  for _, name in ipairs(kAdjusted) do adjusted[name] = hero.adjust[name] end
  slot.vorn, slot.bursted = newVorn, false
  RogueLib.PlayerManager.Instance:CalcStatusByVornSkillL()
  local after = {Totals(hero)}
  slot.vorn, slot.bursted = vorn, bursted
  for name, value in pairs(adjusted) do hero.adjust[name] = value end

  local changes = {}
  for i = 1, 3 do changes[i] = before[i] .. " → " .. after[i] + legacy[i] end
  return StringManager.T("System:SACRIFICE_CHANGE", newVorn.Name, table.unpack(changes))
end

function RuzududChangeVorn:SacrificeVorn(hero, index, newVorn)
  local slot = hero.equippedVorns[index]
  local hp, attack, defense = Legacy(slot)
  if slot.bursted then
    hero.countSacrifice = hero.countSacrifice + 1
    hero.vorn = hero.vorn + 1 -- the souls that the record counts
  end
  hero.adjust.maxHP2 = hero.adjust.maxHP2 + hp
  hero.adjust.attack = hero.adjust.attack + attack
  hero.adjust.defense = hero.adjust.defense + defense

  slot:Reset()
  slot:SetVorn(newVorn)
  slot.burstCost = slot.baseBurstCost
  hero:AddUsedVornId(newVorn.Id)
  hero:UpdateElement()
  RogueLib.PlayerManager.Instance:CalcStatusByVornSkillL()
  RogueLib.PlayerManager.Instance:calcEquipPlayer()

  local game = GameManager.GetInstance()
  game._playerManager:loadVornMonster()
  game.medalManager:Redraw()
  game.medalManager:UpdateBurstPoint(true)
  game:UpdateStatusAll()
end

-- The list from which the other vorn is picked (the frame "WindowVornList"). It needs no steps of its own.
WindowVornList = {}
WindowVornList.__index = WindowVornList

function WindowVornList.New() return setmetatable({}, WindowVornList) end
