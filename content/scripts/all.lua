-- The scripts of the whole game, loaded at the title when the tables are. Monsters have files of their own.

ScriptMachine.Require("armament.lua")
ScriptMachine.Require("story.lua")
ScriptMachine.Require("lessons.lua")
ScriptMachine.Require("home.lua")
ScriptMachine.Require("autoplay.lua")
ScriptMachine.Require("altar.lua")
ScriptMachine.Require("draws.lua")
ScriptMachine.Require("tower.lua")
ScriptMachine.Require("developer.lua")

-- How the game runs a function over many frames: it makes a thread, and resumes it once a frame for as long as
-- it is suspended. coroutine.yield() waits for the next frame.
CoroutineWrapper = {}

function CoroutineWrapper.Create(func, ...)
  local arguments = table.pack(...)
  return coroutine.create(function() func(table.unpack(arguments, 1, arguments.n)) end)
end

function CoroutineWrapper.Status(thread)
  return coroutine.status(thread)
end

function CoroutineWrapper.Resume(thread)
  local ok, problem = coroutine.resume(thread)
  if not ok then error(problem, 0) end
end

-- Those who may show themselves while a scene is loading: everybody who has a skill to show.
local companions = {}

-- The tables are new each time that the title loads them, so nothing of the old ones may be kept.
function MasterLoading()
  companions = {}
  for _, vorn in pairs(ScriptMachine.VornTemplateDict()) do
    if vorn.SkillId > 0 then table.insert(companions, vorn) end
  end
end

function GetEyeCatchVorn()
  return companions[math.random(#companions)]
end

-- Effects of skills that have none of their own in the program: {"type":"lua","lua_type":"FallingStar"}.
Specials = {}

local boons = {
  '{"scope":"self","special":{"type":"heal","max_hp_rate":30}}',
  '{"scope":"self","special":{"type":"powerup","turn":10}}',
  '{"scope":"self","special":{"type":"haste","turn":5}}',
  '{"scope":"self","special":{"type":"protect","turn":10}}',
}

-- A star falls, and one wish comes true. The draw is the run's own, for a replay must see the same star.
function Specials.FallingStar(special, target)
  local skill = ScriptMachine.JsonFromString(boons[ScriptMachine.Rand(#boons) + 1])
  local boon = RogueLib.SpecialUtil.CreateSpecialFromSkillJson(
      skill, special.map, RogueLib.SpecialScope.TargetType.ENEMY, nil)
  boon.fromCharacter = special.fromCharacter
  boon:EffectToCharacter(target)
end
