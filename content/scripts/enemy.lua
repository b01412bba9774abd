-- How single kinds of monsters behave. A monster with the driver parameter "TYPE:Jelly" calls the
-- functions of the table Jelly; it needs only those that it changes.

Jelly = {}

-- Whoever strikes it without killing it has two of them, until the rest is too small.
function Jelly.AfterAttacked(enemy)
  if enemy.hitPoint > 4 then enemy:Split() end
end

Healer = {}

-- In a party battle it fights as long as nobody of its party has lost a fifth of their hit points.
function Healer.OverrideAttackSkillCommand(enemy)
  local party = enemy.pvpData.partyNo
  if party == 0 then return end
  for _, member in pairs(RogueLib.PVPEngine.Instance.characters:FindAliveInParty(party)) do
    local ally = member.enemyClass
    if ally.hitPoint * 5 <= ally.maxHitPoint * 4 then return end
  end
  enemy.decision.bootSkillRate = 0
end
