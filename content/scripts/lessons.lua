-- What the lessons (bundles/Tutorial) need beyond their steps.

Hooks = Hooks or {}

local kSkillLesson = 2

-- The moles of that lesson do not last for the dozen blows that a skill takes, so it is all but ready. Then it fells
-- both goblins, even when chance is against the player.
function Hooks.OnInitPlayer()
  if not ScriptMachine.IsTutorial() or TutorialController.tutorialNo ~= kSkillLesson then return end
  local player = RogueLib.RogueEngine.Instance.playerManager.playerClass
  player.equippedVorns[0].skillCooldown = 1
  player.adjust.attack = player.adjust.attack + 6
end
