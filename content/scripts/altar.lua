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

function ChangeStatusMessage(index, slot, newVorn)
  return StringManager.T("System:SACRIFICE_CHANGE", newVorn.Name, Legacy(slot))
end

function RuzududChangeVorn:SacrificeVorn(hero, index, newVorn)
  local slot = hero.equippedVorns[index]
  local hp, attack, defense = Legacy(slot)
  if slot.bursted then hero.countSacrifice = hero.countSacrifice + 1 end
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
