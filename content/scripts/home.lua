-- Home: the notices that the fairy brings (tables/special_cutin_option.txt), each once and one at a time, and
-- where the button for support leads.

Hooks = Hooks or {}

local kTowerKey, kStairKey = 1013, 22
local kBottom = "dungeon_info_7"

-- Who has come this far has found everything without her, but for what is `forAll`.
local kOldHand = 10

-- Nobody is told of what he has found alone.
local function IsNew(count) return UserData.Instance:GetStatNum(count) == 0 end

local notices = {
  { "gacha_open", function(user) return user.HouseLevel >= 2 and user.Scale >= 20 and IsNew("vorn_draw") end },
  { "duel_open", function(user) return user.HouseLevel >= 3 and #user.Vorns >= 5 and IsNew("duel_play") end },
  { "tower_open", function(user)
    return user.HouseLevel >= 5 and user:FindStackItemById(kTowerKey).Num > 0 and IsNew("tower_play")
  end },
  { "limit_break", function(user)
    local isReady = false
    for _, vorn in pairs(user.Vorns) do
      if vorn.LimitBreakCount > 0 then return false end
      isReady = isReady or vorn.LimitBreakReady
    end
    return isReady
  end, forAll = true },
  { "bottom_open", function(user)
    local isSeen = MarloxLib.Qs.PlayerPrefs.GetInt(kBottom, 0) > 1
    return IsStoryOver() and user:FindStackItemById(kStairKey).Num > 0 and not isSeen
  end, forAll = true },
}

local function Show(id)
  local isClosed = false
  HomeManager.Instance.is_special_cutin_play = true
  SpecialCutin.OpenL(SpecialCutin.Find(id)):Subscribe(function() isClosed = true end)
  repeat coroutine.yield() until isClosed or not HomeManager.Instance
end

function Hooks.OnSpecialCutin()
  local user, prefs = UserData.Instance, MarloxLib.Qs.PlayerPrefs
  if IsEndingDue() then return Story.Ending() end
  if not prefs.GetBool("notification_mission", true) then return end
  -- Only on the home top, where she interrupts nothing.
  if ScriptMachine.IsTutorial() then return end
  if HomeManager.Instance.IsButtonBack or WindowManager.HasFrame() then return end
  if AndroidBackKeyManager.HasSomethingToClose() then return end
  for _, notice in ipairs(notices) do
    local id, isDue = table.unpack(notice)
    local concerns = notice.forAll or user.HouseLevel < kOldHand
    if concerns and isDue(user) and not prefs.GetBool("cutin_" .. id, false) then
      prefs.SetBool("cutin_" .. id, true)
      prefs.Flush()
      return Show(id)
    end
  end
end

-- For developers: she brings them all again.
function ForgetNotices()
  for _, notice in ipairs(notices) do MarloxLib.Qs.PlayerPrefs.SetBool("cutin_" .. notice[1], false) end
end

function Hooks.OnSupport()
  HomeManager.Instance:OpenWebView(Configure.Get("Url.Webview", "") .. "support", StringManager.T("System:SUPPORT"))
end

-- What is in a pack of the shop, for its button "i".
local function TellPack(code)
  local title, message = StringManager.T(code .. "_TITLE"), StringManager.T(code)
  HomeManager.Instance:OpenUrl("/dialog?title=" .. title .. "&msg=" .. message)
end

function TellPackStarter() TellPack("System:PACK_STARTER") end
function TellPackTower() TellPack("System:PACK_TOWER") end
