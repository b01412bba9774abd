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

local function IsHeard(id) return prefs.GetBool("story_" .. id, false) end

-- A story that has been heard makes way for what the game does without it, or for `afterwards`. One that answers with
-- false has been cut off, and comes again. Developers skip them all with the setting Story.Skip.
local function Once(id, tell, afterwards)
  if Configure.GetBool("Story.Skip") then return end
  Story[id] = afterwards
  if IsHeard(id) then return end
  Story[id] = function()
    local again = Story[id]
    Story[id] = afterwards
    if tell() == false then
      Story[id] = again
    elseif HomeManager.Instance or GameManager.Instance then -- else the game starts anew
      prefs.SetBool("story_" .. id, true)
      prefs.Flush()
    end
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

-- The floor on which she speaks. At the start it is one on which the game was closed meanwhile.
local kSpeaking = "story_on_floor"
local cutOff = prefs.GetString(kSpeaking, "")

local function NoteSpeaking(id)
  cutOff = nil
  prefs.SetString(kSpeaking, id)
  prefs.Flush()
end

-- The game does not ask when it resumes a run.
function Hooks.UpdateInGameScene()
  Hooks.UpdateInGameScene = nil
  local id = "S" .. RogueLib.MapManager.LoadedStageId
  local isDue = Story[id] and cutOff and (cutOff == id or not IsHeard(id))
  if isDue then StoryManager.Instance:MakeStory("SO:" .. id, nil) end
end

-- Whether she was heard out. What is queued behind her words waits for that.
local function TellOnFloor(id, delay, lines)
  NoteSpeaking(id)
  local start, isOver = ScriptMachine.GetNow() + delay, false
  while ScriptMachine.GetNow() < start do coroutine.yield() end
  if GameManager.Instance then
    ScriptMachine.MessageInGameScene(lines)
    ScriptMachine.DoCommand(function() isOver = true return 0 end)
  end
  while GameManager.Instance and not isOver do coroutine.yield() end
  if isOver then NoteSpeaking("") end
  return isOver
end

for _, stage in ipairs {
  201, 1301, 1401, 301, 2201, 2301, 2401, 3101, 3201, 3301, 3401, 4101, 4201, 4301, 4401, 1501, 1601,
} do
  local id = "S" .. stage
  Once(id, function() return TellOnFloor(id, 2, Lines("Story:FLOOR" .. stage .. "_")) end)
end

for _, stage in ipairs {204, 1405, 2206, 2407, 3208, 3409, 4209, 4410, 402} do
  local id, prefix = "S" .. stage, "Story:BOSS" .. stage .. "_"
  local function Advise() TellOnFloor(id, 0, {table.remove(Lines(prefix))}) end
  Once(id, function() return TellOnFloor(id, 0, Lines(prefix)) end, Advise)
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
