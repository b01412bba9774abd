-- Stories that play by themselves when their moment comes (HOOKS.md). Each is a task: the game goes on when it ends.

Story = {}

local function Tell(lines)
  ScriptMachine.MessageInHomeScene(lines)
  repeat coroutine.yield() until ScriptMachine.MessageFinishedInHomeScene()
end

-- The texts PREFIX01, PREFIX02, and so on.
local function Lines(prefix)
  local lines = {}
  for number = 1, 99 do
    local line = StringManager.GetString(string.format("%s%02d", prefix, number))
    if line == "" then break end
    lines[number] = line
  end
  return lines
end

-- At home during the festival: the first time, and afterwards.
function Story.H0001() Tell(Lines("Story:SE1001")) end
function Story.H0002() Tell({StringManager.GetString("Story:MOON_AGAIN")}) end

-- Before the first departure into the Valley of Ash.
function Story.D000003() Tell(Lines("Story:S03")) end

-- The first row of the list of stories.
MovieButton = {}

function MovieButton.New()
  return {OnClick = function() ScriptMachine.PlayMovie("opening", true) end}
end
