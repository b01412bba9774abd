-- What the lessons (bundles/Tutorial) need beyond their steps.

Hooks = Hooks or {}

local kSkillLesson = 2

-- The moles of that lesson do not last for the dozen blows that a skill takes.
function Hooks.OnInitPlayer()
  if not ScriptMachine.IsTutorial() or TutorialController.tutorialNo ~= kSkillLesson then return end
  RogueLib.RogueEngine.Instance.playerManager.playerClass.equippedVorns[0].skillCooldown = 1
end
