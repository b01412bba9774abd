-- Scripts are downloaded content: whatever they pass, the game must not end. See HostileScript.h.

function Roads.NoMemberCrashesTheGameAtHome()
  Player.ToHome()
  Player.PlayHostileScript()
end

function Roads.NoMemberCrashesTheGameInADungeon()
  Player.ToDungeon(1, 7)
  Player.PlayHostileScript()
end

function Roads.NoMemberCrashesTheGameInAPartyBattle()
  Player.ToBattle("Debug", Player.NewDuel(Player.AsDuellist()))
  Player.AwaitBattle()
  Player.PlayHostileScript()
end

-- What the members of all things give, and what is in the lists among that.
local function KeepAll()
  Player.ExpectError("") -- some questions make no sense
  local kept = {}
  local function Keep(got)
    if type(got) == "userdata" then table.insert(kept, {got, Player.HarmlessMembers(got):ToTable()}) end
  end
  for _, thing in pairs(Player.ThingsForScripts()) do
    for _, name in pairs(Player.HarmlessMembers(thing)) do
      pcall(function()
        local got = thing[name]
        if type(got) == "function" then got = got(thing) end
        Keep(got)
        for _, inner in pairs(got) do Keep(inner) end
      end)
    end
  end
  Expect(#kept > 1000, true, "plenty to keep")
  return kept
end

-- An error is fine, a crash is not.
local function TouchAll(kept)
  for _, one in ipairs(kept) do
    local thing, members = one[1], one[2]
    for _, name in ipairs(members) do pcall(function() return tostring(thing[name]) end) end
    pcall(function() for key, inner in pairs(thing) do return tostring(inner.name), thing[key] end end)
  end
end

function Roads.WhatScriptsKeepFromHomeCanBeTouchedForEver()
  Player.ToHome()
  local labels = Util.FindNames(Util.UIFindName("Panel(01_Home)"), "Label")
  local kept = KeepAll()
  ScriptMachine.SetActive(labels[0], false)
  Player.Wait(0.1)
  TouchAll(kept)
  Player.Depart(1, 7)
  Player.AwaitScene("03_Game")
  Player.AwaitTurn()
  TouchAll(kept)
  Expect(labels[0], nil, "a label of home")
end

function Roads.WhatScriptsKeepFromAFloorCanBeTouchedForEver()
  Player.ToDungeon(1, 7)
  local kept = KeepAll()
  Player.Game():StairDown()
  Player.AwaitTurn()
  TouchAll(kept)
  kept = KeepAll()
  Player.Game():GoToHome()
  Player.AwaitScene("04_Result")
  TouchAll(kept)
end

function Roads.WhatScriptsKeepFromAPartyBattleCanBeTouchedForEver()
  Player.ToBattle("Debug", Player.NewDuel(Player.AsDuellist()))
  Player.AwaitBattle()
  local enemies = Player.Battle().pvpengine.enemyManager:FindAllEnemy()
  local kept = KeepAll()
  Player.LoadScene("02_Home")
  Player.AwaitHome()
  TouchAll(kept)
  Expect(#enemies > 0 and enemies[0] == nil, true, "that the fighters are gone")
end

-- Published scripts rely on these names.
local CLASSES = [[
  Configure SingletonRepository MarloxLib.Qs.SystemPrefs MarloxLib.Qs.DataPrefs MarloxLib.Qs.PlayerPrefs
  ResourceCache WebApiManager Util Species ScriptMachine ScriptMachine.Subscriber pqLua WindowManager DialogManager
  DialogManagerOption DialogMode DialogOption CommonDialog DebugPanel StringManager SoundManager MoviePlayerManager
  LocationWrapper UserData UserData.StackItem UserData.Mission UserData.FriendStatInfo UserData.QuestSummaryClass
  UserData.FriendSummaryClass UserPvp SoloDuelHistory PvpHistory PvpLeagueRanking HomeManager
  HomeManager.DrawGachaOption DialogLoginBonusManager DungeonButton DungeonButtonEventManager DungeonButtonManager
  MonsterDetailManager MonsterManager SpecialCutin DialogPvpEventsManager DialogRewardManager PvpReadyManager
  PvpReplayManager SoloDuelReadyManager PVPVornMedalManager PVPManagerParam PVPManager TreasureBonus
  GameEffectCreator GameManager ResultManager StageDataManager RogueLib.COMMAND.ACTION RogueLib.COMMAND.Helper
  RogueLib.EnemyDecisionData RogueLib.Calculation RogueLib.CharacterType RogueLib.DIRECTION RogueLib.DirectionHelper
  RogueLib.DIRECTIONExtension RogueLib.ItemData RogueLib.SpecialItem RogueLib.POINT RogueLib.POINTINT
  RogueLib.POINTSTRING RogueLib.POINTHelper RogueLib.RECT RogueLib.MAP.CONST RogueLib.PathFinder RogueLib.PVPEngine
  RogueLib.RogueDataManager RogueLib.RogueEngine RogueLib.SpecialScope.TargetType RogueLib.SpecialScope.ScopeType
  RogueLib.Special RogueLib.SpecialUtil
]]
local SERVICES = [[
  GetInstance GetLua Require RequireIfExist ExecuteFunction ExecuteThreadFromLua ExecuteThreadWithFunctionName
  ExecuteThreadWithFunction ExecuteThreadWithFuncionFromLua ConvertObservableUnitToObject UpdateReady JsonSelect
  JsonFromString WaitForSecondL IsVersionReady GetSceneType GetOs GetNow Puts Rand IsTutorial StartTutorial
  VornTemplateDict SkillDict PassiveSkillDict PvpSkillDict PvpSoulDict StackItemTemplateDict PvpUnificationRuleDict
  ArmamentTemplateDict AbilityTemplateDict LockScreen UnlockScreen FindChild SetActive SendCommand SetUITexture
  PlayBGM PlaySE StopBGM PlayMovie OpenPresentReward MapBGRefresh MessageInGameScene MessageInGameSceneWithOptions
  MessageInHomeScene MessageFinishedInHomeScene MessageInTestScene DoCommand Run PlayEffect UseSkillForPlayer
]]

function Roads.ScriptsReachWhatTheyWerePromised()
  Player.ToTitle()
  local missing = {}
  for name in (CLASSES .. SERVICES:gsub("%S+", "ScriptMachine.%0")):gmatch("%S+") do
    local isThere, found = pcall(function()
      local value = _G
      for part in name:gmatch("[^.]+") do value = value[part] end
      return value
    end)
    if not isThere or found == nil then table.insert(missing, name) end
  end
  Expect(table.concat(missing, " "), "", "what is missing")
  Expect(table.concat(ResourceCache.SplitResourceName("Tutorial#Ring"):ToTable(), " "), "Tutorial Ring")
  Expect(pcall(function() PvpHistory.Cache = PvpHistory.Cache end), false, "a script replaces the cache")

  ScriptMachine.OpenPresentReward("For you", '{"gold":120}'):Subscribe(function() end)
  Player.Until(function() return Player.Reads("For you") and Player.Reads("120") end)
end

-- The hooks that no other road comes by; those roads count theirs.
function Roads.TheRarerHooksOfHomeAreCalled()
  Player.CountHooks [[
    .OnEnterHomeScene .OnSupport .PlayFairyLoginBonus .LoginBonusSheet .OnPopFrame .OnFrameFinish
    .OnHomeDebugMenu .SendSerial
  ]]
  Player.Set("TapjoyPlacements=AfterHome\nDev=true")
  Player.HasOffer("AfterHome")
  Player.ToHome()
  Player.Touch("Button(Debug)", "Lua", "Forget notices")
  Player.Touch("Button(Debug)", "URL Serial", "SerialDialog/Close")
  Player.Touch("Quests")
  Player.Back()
  Player.Settle()
  Player.Touch("ButtonSprite(06_Etc)", "Button(14_Support)")
  HomeManager.Instance:CloseWebView()
  HomeManager.Instance:CheckLoginBonusNow()
  Player.Until(function()
    for _, button in ipairs {"Sprite(Plate)/Close", "Button (Next)"} do
      if Player.CanTouch(button) then Player.Tap(button) end
    end
    return MarloxLib.Qs.PlayerPrefs.GetInt("calls of Hooks.OnEnterHomeScene", 0) > 0
  end, 40)
end

function Roads.TheRarerHooksOfADungeonAreCalled()
  Player.CountHooks [[
    .PlayerThrowAndBrokenFolder .OnGameDebugMenu Specials.FallingStar Effects.sparkle WhenIdle
    Jelly.UpdateAttackFlag Jelly.AfterMovedPosition
  ]]
  Player.ToDungeon(1, 8)
  Player.Game().IdleExecuteLuaFuctionName = "WhenIdle"
  ScriptMachine.UseSkillForPlayer '{"scope":"self","effect":{"type":"sparkle"},"special":{"type":"lua","lua_type":"FallingStar"}}'
  Player.AwaitTurn()
  Expect(RogueLib.Special.Create("lua").effect, GameEffectCreator.GetInstance())
  RogueLib.RogueEngine.Instance:ItemAdd("F04")
  Player.AwaitTurn()
  Player.Touch("Button(Item)", "ItemButtonLine0/Left/Throw")
  Player.AwaitTurn()
  for _ = 1, 5 do
    Player.TapCell(1, 0)
    Player.AwaitTurn()
    Player.TapCell(-1, 0)
    Player.AwaitTurn()
  end
  ScriptMachine.SetActive(Util.UIFindName("Button(Debug)"), true)
  Player.Touch("Button(Debug)", "Other", "Lua", "Hero's cell")
  Player.Until(function() return Player.Reads(("x %d, y"):format(Player.Hero().position.x)) end)
end
