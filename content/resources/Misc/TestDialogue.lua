-- What the scene TestFairyDialog plays. Put the lines that you are working on here.
function TestDialogue()
  ScriptMachine.MessageInTestScene({StringManager.GetString("Story:S0101")})
end
