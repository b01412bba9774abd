-- The tower: how a huge boss comes and goes, and what a run is worth. Each hundred points makes one of the eight
-- boxes a better one.

Hooks = Hooks or {}

local function Wait(seconds)
  local over = ScriptMachine.GetNow() + seconds
  while ScriptMachine.GetNow() < over do coroutine.yield() end
end

function Hooks.AppearBoss(manager, param)
  manager:AddMessage(StringManager.T("System:TOWER_BOSS_APPEARS"))
  SoundManager.PlaySE("thunder")
  Wait(0.6)
end

local function Capped(count, each, most) return math.min(count * each, most) end

-- How much of a boss is gone, also by earlier runs, from 0 to 1.
local function Wounds(run)
  for _, boss in pairs(run.BossStatuses) do
    if boss.MaxHp > 0 then return 1 - boss.Hp / boss.MaxHp end
  end
  return 0
end

function CalculateTreasurePoint(param, party, dungeon)
  local run, bonuses = param.SoloDuelHistory, {}
  local stats = run.StatsInfo
  local isCleared = run.StageId == 0
  local function Add(name, points, isEarned)
    if isEarned == false or points < 1 then return end
    local bonus = TreasureBonus()
    bonus.Name, bonus.Point = StringManager.T("System:TREASURE_" .. name), math.floor(points)
    table.insert(bonuses, bonus)
  end

  Add("FLOORS", 40 * (isCleared and dungeon.MaxStage or run.StageNum - 1))
  Add("BOSS", 200 * Wounds(run))
  Add("FEVER", math.min(math.sqrt(math.max(run.OverkillScore, 0)) / 3, 200), isCleared)
  Add("SKILL_FINISH", Capped(stats.CountSkillFinished, 20, 100))
  Add("ASSIST", Capped(stats.CountUseAssistSkill, 10, 50))
  Add("NO_DEAD", 60, isCleared and party.IsNoDead)
  Add("FULL_HP", 40, isCleared and param.IsMaxHitPointLastBattle)
  Add("SAME_ELEMENT", 80, isCleared and party.IsMaxMember and party.IsSameProperty)
  Add("NO_ITEMS", 50, isCleared and stats.CountUsedItems == 0)
  Add("NO_CONTINUE", 50, isCleared and stats.CountUsedContinue == 0)
  return bonuses
end
