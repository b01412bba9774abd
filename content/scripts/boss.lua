-- Huge bosses of the tower. Each is a figure of moving parts, named as its table here, which plays a pose for
-- whatever its members do. A motion that is defined here takes the place of the member's own.

StoneWarden = {}

local function Pose(name)
  return function(enemy) enemy:SetSSAnimationNoLoop(name) end
end

StoneWarden.AppearMotion = Pose("special")
StoneWarden.BeforeSkillAttack = Pose("special")
StoneWarden.AttackMotion = Pose("attack")
StoneWarden.DamageMotion = Pose("damage")
StoneWarden.DeadMotion = Pose("dead")

-- At the mark "lua=Pound" of its animation.
function StoneWarden.Pound() SoundManager.PlaySE("thunder") end

function StoneWarden.EndSSAnimation(enemy, animation)
  if animation ~= "dead" then enemy:SetSSAnimation("idle", true) end
end

WardenFist = { AttackMotion = StoneWarden.AttackMotion, DamageMotion = StoneWarden.DamageMotion }
