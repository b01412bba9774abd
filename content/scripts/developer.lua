-- What the entries "Lua" and "URL Serial" of the developers' menus do. A tool that is added here needs no compiler.

Hooks = Hooks or {}

local kTestGround, kSampleLesson = 99, 90

-- Each entry is a caption and a task.
local function Offer(entries)
  local panel = DebugPanel.Create("Lua", Util.UIFindName("Camera"))
  for _, entry in ipairs(entries) do
    panel:AddButton(entry[1], function()
      panel:Close()
      ScriptMachine.ExecuteThreadWithFuncionFromLua(entry[2])
    end)
  end
end

-- For writers of dialogues.
local function ShowPoses()
  local lines = {}
  for pose = 1, 9 do lines[pose] = ("[PTN:%d]PTN %d"):format(pose, pose) end
  ScriptMachine.MessageInHomeScene(lines)
end

function Hooks.OnHomeDebugMenu()
  Offer {
    { "Fairy's poses", ShowPoses },
    { "Forget notices", ForgetNotices },
  }
end

local function Hero() return RogueLib.RogueEngine.Instance.playerManager.playerClass end

local function PlaySampleLesson()
  local x, y = 11, 12 -- where the room's start is
  if Hero().position.x ~= x or Hero().position.y ~= y then Hero():MoveToFromLua(x, y, 0) end
  TutorialController.Start(kSampleLesson)
  repeat
    coroutine.yield()
    if not RogueLib.RogueEngine.Instance then return end
  until Hero().position.x == x + 1
  MarloxLib.Qs.PlayerPrefs.SetInt("sample_lesson", 2)
end

-- For makers of rooms and lessons, whose steps name cells.
local function TellCell()
  ScriptMachine.MessageInGameScene { ("x %d, y %d"):format(Hero().position.x, Hero().position.y) }
end

local function ShowSparePieces()
  GameManager.Instance.m_effectCreator:CreateEffectOnUIRoot("Developer/SparePieces", function() end)
end

function Hooks.OnGameDebugMenu()
  ScriptMachine.SendCommand(Util.UIFindName("DebugWindow"), "OnClose", "")
  local entries = { { "Hero's cell", TellCell }, { "Spare pieces", ShowSparePieces } }
  if GameManager.Instance.currentDungeonId == kTestGround then table.insert(entries, { "Sample lesson", PlaySampleLesson }) end
  Offer(entries)
end

-- The link passes no code on, so the dialog asks for one. Those that pay stand in server/codes.txt.
function Hooks.SendSerial()
  ScriptMachine.SendCommand(HomeManager.Instance.serialDialogManager, "startDialog", "")
end
