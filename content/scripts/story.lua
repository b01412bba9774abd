-- Stories that play by themselves when their moment comes (HOOKS.md). Each is a task: the game goes on when it ends.
-- Their lines stand in tables/string_data-story.txt.

Hooks = Hooks or {}
Story = {}

local prefs = MarloxLib.Qs.PlayerPrefs
local kLastDungeon, kCleared = 44, 3

local function Tell(lines)
  ScriptMachine.MessageInHomeScene(lines)
  repeat coroutine.yield() until ScriptMachine.MessageFinishedInHomeScene()
end

-- The texts PREFIX01, PREFIX02, and so on.
local function Lines(prefix)
  local lines = {}
  for number = 1, 99 do
    local code = string.format("%s%02d", prefix, number)
    if not StringManager.Has(code) then break end
    lines[number] = StringManager.GetString(code)
  end
  return lines
end

local untold = {}

-- A story that has been heard makes way for what the game does without it, or for `afterwards`.
-- Developers skip them all with the setting Story.Skip.
local function Once(id, tell, afterwards)
  if Configure.GetBool("Story.Skip") then return end
  local heard = "story_" .. id
  Story[id] = prefs.GetBool(heard, false) and afterwards or nil
  if prefs.GetBool(heard, false) then return end
  untold[id] = true
  Story[id] = function()
    Story[id], untold[id] = afterwards, nil
    tell()
    if not (HomeManager.Instance or GameManager.Instance) then return end -- the game starts anew
    prefs.SetBool(heard, true)
    prefs.Flush()
  end
end

-- --- at home ---

-- At the door of an area (A) or of a dungeon (D).
for id, prefix in pairs {
  A000001 = "S01", D000002 = "S02", A000002 = "S03", A000003 = "S04", A000004 = "S05", D000044 = "S06",
  A000041 = "STAIR",
} do
  Once(id, function() Tell(Lines("Story:" .. prefix)) end)
  -- Somebody has closed the game meanwhile: the door is new again, and tells it.
  local kind, number = id:match("(%a)0*(%d+)")
  local door = (kind == "A" and "area_info_" or "dungeon_info_") .. number
  if Story[id] and prefs.GetInt(door, 0) == 1 then prefs.SetInt(door, 0) end
end

-- When the last dungeon has been cleared.
Once("Ending", function() Tell(Lines("Story:S07")) end)

function IsStoryOver() return prefs.GetInt("dungeon_info_" .. kLastDungeon, 0) >= kCleared end
-- Who comes home from there hears it. Whoever has moved to another device has heard it before.
function IsEndingDue()
  return Story.Ending and IsStoryOver() and prefs.GetInt("dungeon_id", 0) == kLastDungeon
end

-- Then no tip comes before it.
function Hooks.UpdateInResultScene()
  if IsEndingDue() then prefs.SetBool("is_view_tips", false) end
end

-- During the festival: the first time, and afterwards.
function Story.H0001() Tell(Lines("Story:SE1001")) end
function Story.H0002() Tell({StringManager.GetString("Story:MOON_AGAIN")}) end

-- --- in a dungeon, where the game asks on the first and on the last floor ---

-- What is queued behind her words waits until they have been heard.
local function TellOnFloor(lines)
  local isOver = false
  ScriptMachine.MessageInGameScene(lines)
  ScriptMachine.DoCommand(function() isOver = true return 0 end)
  repeat coroutine.yield() until isOver or not GameManager.Instance
end

-- The game does not ask when it resumes a run, though it may have been closed during a story.
function Hooks.UpdateInGameScene()
  Hooks.UpdateInGameScene = nil
  local id = "S" .. RogueLib.MapManager.LoadedStageId
  if untold[id] then StoryManager.Instance:MakeStory("SO:" .. id, nil) end
end

for _, stage in ipairs {
  201, 1301, 1401, 301, 2201, 2301, 2401, 3101, 3201, 3301, 3401, 4101, 4201, 4301, 4401, 1501, 1601,
} do
  Once("S" .. stage, function()
    local arrived = ScriptMachine.GetNow() + 2
    repeat coroutine.yield() until ScriptMachine.GetNow() >= arrived
    if GameManager.Instance then TellOnFloor(Lines("Story:FLOOR" .. stage .. "_")) end
  end)
end

for _, stage in ipairs {204, 1405, 2206, 2407, 3208, 3409, 4209, 4410, 402} do
  local prefix = "Story:BOSS" .. stage .. "_"
  local function Advise() ScriptMachine.MessageInGameScene({table.remove(Lines(prefix))}) end
  Once("S" .. stage, function() TellOnFloor(Lines(prefix)) end, Advise)
end

-- --- the list in the options ---

-- Shows no chapter before its time. It makes no instance, so New is called whenever the list is shown.
StoryList = {}

function StoryList.New(component)
  local user = UserData.Instance
  local isReached = {
    Story02 = user.AreaNo + user.DungeonNo > 0,
    Story03 = user.AreaNo >= 1, Story04 = user.AreaNo >= 2, Story05 = user.AreaNo >= 3,
    Story06 = IsStoryOver() or prefs.GetBool("story_D000044", false), Story07 = IsStoryOver(),
  }
  for row, shown in pairs(isReached) do
    local isTest = ScriptMachine.GetSceneType() == "Debug"
    ScriptMachine.SetActive(ScriptMachine.FindChild(component.index[0], row), shown or isTest)
  end
end

-- Its first row.
MovieButton = {}

function MovieButton.New()
  return {OnClick = function() ScriptMachine.PlayMovie("opening", true) end}
end
