-- Steps that many roads take. Every file of this folder is loaded before each road.

Roads = {}

function Expect(value, wanted, what)
  if value ~= wanted then
    error(("%s is %s, not %s"):format(what or "the value", tostring(value), tostring(wanted)), 2)
  end
end

function Player.TapAt(x, y, seconds) Player.Drag(x, y, x, y, seconds or 0) end

-- Whether these words stand in any text on the screen.
function Player.Reads(words)
  for _, text in pairs(Player.Texts()) do
    if text:find(words, 1, true) then return true end
  end
  return false
end

function Player.Await(name, seconds) Player.Until(function() return Player.Sees(name) end, seconds) end
function Player.AwaitGone(name, seconds) Player.Until(function() return not Player.Sees(name) end, seconds) end

-- Until what has just been touched has had its effect, and the screen takes touches again.
function Player.Settle()
  Player.Wait(0.4)
  Player.Until(Player.IsIdle)
end

-- One after the other, each when the last has had its effect.
function Player.Touch(...)
  for _, name in ipairs { ... } do
    Player.Tap(name)
    Player.Settle()
  end
end

function Player.AwaitScene(scene, seconds)
  Player.Until(function() return Player.Scene() == scene and Player.IsIdle() end, seconds or 60)
end

function Player.ToTitle()
  Player.Start()
  Player.AwaitScene("01_Title")
end

-- Until home has loaded the account, and its footer takes touches.
function Player.AwaitHome()
  Player.AwaitScene("02_Home")
  Player.Until(function()
    local tip = "TipsDialog(Clone)/Ok"
    if Player.CanTouch(tip) then Player.TapAt(Player.X(tip), Player.Y(tip)) end
    return Player.Sees("Panel(01_Home)") and Player.CanTouch("ButtonSprite(01_Home)")
  end)
  Player.Settle()
end

-- As somebody who has the tutorials behind them and much of everything; without login bonus, news and notices.
function Player.ToHome(furtherVorns)
  Player.Veteran(furtherVorns)
  Player.Set("Home.NoViewInfo=true\nStory.Skip=true")
  MarloxLib.Qs.PlayerPrefs.SetBool("first_boot", true)
  MarloxLib.Qs.PlayerPrefs.SetBool("cutin_limit_break", true)
  Player.ToTitle()
  Player.Tap("Touch")
  Player.AwaitHome()
end
