-- What the screens say about arms before the player changes them: who may help, and how likely it is to work.
-- Chances go from 0 to 1.

-- Whetstones sharpen everything; weapons and shields only their own kind. `info.Rate` is the chance of the
-- next "+", in percent. What is locked or equipped is listed all the same; the screen and the server refuse it.
function ArmamentGetPowerupInfo(base, candidate, info)
  local isOfUse = candidate.ArmKind == base.ArmKind or candidate.ArmKind == ArmKind.Stone
  info.Enable = base.IsEquipable and base.Level < base.MaxLevel and candidate.Id ~= base.Id and isOfUse
  info.Rate = math.min(100, 100 * (candidate.Rarity + candidate.Level) // (base.Rarity + base.Level))
end

local function AbilityOf(vorn, base)
  local card = vorn.Template
  return base.ArmKind == ArmKind.Shield and card.ShieldAbilityId or card.WeaponAbilityId
end

-- Each ability learns from the vorns that have the same one.
function ArmamentGetMergeAbilityInfo(base, vorns, chances)
  local slots = base.AbilitiesWithEmpty
  for i = 0, #slots - 1 do
    local slot = slots[i]
    if not slot.IsEmpty and slot.Level < slot.MaxLevel then
      for j = 0, #vorns - 1 do
        if AbilityOf(vorns[j], base) == slot.AbilityId then
          chances[i] = math.min(1, chances[i] + vorns[j].Rarity / 10)
        end
      end
    end
  end
end

-- The first vorn gives its ability, the others help. Nothing carries two abilities of one type, as with gems: what
-- comes off could not go back.
function ArmamentGetAppendAbilityInfo(base, vorns, info)
  if #vorns == 0 then return end
  local ability = ScriptMachine.AbilityTemplateDict()[AbilityOf(vorns[0], base)]
  info.Ability = ability
  info.InvalidKind = not base.IsEquipable
  if not ability then return end

  local abilities = base.Abilities
  for i = 0, #abilities - 1 do
    if abilities[i].Type == ability.Type then info.InvalidKind = true end
  end
  for i = 0, #vorns - 1 do
    info.Probabilities[i] = vorns[i].Rarity / (10 + 10 * ability.Rarity)
    info.TotalProbability = math.min(1, info.TotalProbability + info.Probabilities[i])
  end
end
