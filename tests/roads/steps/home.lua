-- Steps on the screens of home.

-- For what the sample server never says.
function Player.Alter(call, json)
  Player.Script(([[
    Altered = Altered or {}
    Altered[%q] = %q
    function Hooks.OnRequest(call, _, answer)
      for name, value in pairs(ScriptMachine.JsonFromString(Altered[call] or "{}")) do answer[name] = value end
    end]]):format(call, json))
end

-- How often outside services were asked something that has these words.
function Player.Told(words)
  local count = 0
  for _, call in pairs(Player.DeviceCalls()) do
    if call:find(words, 1, true) then count = count + 1 end
  end
  return count
end

-- The two presents of the day, without their dialog.
function Player.FetchPresents()
  Player.Script([[WebApiManager.RequestStrL("user/login_bonus", "{}"):Subscribe(function() end)]])
  HomeManager.Instance:UpdateUserAllForce()
  Player.Until(function() return UserData.Instance.NewPresent == 2 end)
  Player.Settle()
end

-- Through the details of new vorns, until the draw is over.
function Player.FinishDraw()
  Player.Until(function()
    if Player.CanTouch("Panel(Gacha10Result)/Button(Close)") then
      Player.TapAt(Player.X("Panel(Gacha10Result)/Button(Close)"), Player.Y("Panel(Gacha10Result)/Button(Close)"))
    elseif HomeManager.Instance.now_gacha_play and not Player.Sees("Hokora") and Player.IsIdle() then
      Player.Back()
      Player.Wait(0.5)
    end
    return not HomeManager.Instance.now_gacha_play
  end, 90)
  Player.Settle()
end
