-- Into a party battle, without the menus.

function Player.Battle() return PVPManager.GetPVPInstance() end

-- The server's answer to a call, as a text.
function Player.Ask(call, body)
  local answer
  WebApiManager.RequestStrL(call, body or "{}"):Subscribe(function(text) answer = text end)
  Player.Until(function() return answer ~= nil end)
  return answer
end

-- Logged in; returns the account's vorns, the strongest first.
function Player.AsDuellist(furtherVorns)
  Player.Veteran(furtherVorns or 8)
  Player.Set("Home.NoViewInfo=true")
  MarloxLib.Qs.PlayerPrefs.SetBool("first_boot", true)
  Player.ToTitle()
  local vorns = {}
  for _, vorn in pairs(UserData.Instance.Vorns) do
    if vorn.MaxLevel > 1 and not vorn.Template.Unuse then table.insert(vorns, vorn) end
  end
  local function Strength(vorn) return vorn.Hp * vorn.Attack * 1000 + vorn.Id end
  table.sort(vorns, function(a, b) return Strength(a) > Strength(b) end)
  return vorns
end

-- The record of a new duel, as a text. The first five of these vorns fight it, and it costs no point.
-- Without the id of a rival, the server chooses one.
function Player.NewDuel(vorns, rival)
  if rival then Player.ChangeAccount{role = "dev"} end
  for slot = 1, 5 do UserData.Instance.Pvp.Parties[0][slot - 1] = vorns[slot] and vorns[slot].Id or 0 end
  UserData.Instance.Pvp:SaveParty()
  Player.ChangeAccount{dp = {value = 3, changed_at = Player.Account().last_access_at}}
  return Player.Ask("pvp/battle", rival and '{"debug_dummy_id":' .. rival .. '}'):match('"history":%s*(%b{})')
end

function Player.ToBattle(mode, record)
  PVPManagerParam.StartDuel(PVPManagerParamMode[mode], record)
  SceneChanger.Instance:ChangeScene("05_Pvp", nil):Subscribe(function() end)
  Player.AwaitScene("05_Pvp")
end

-- Until the opening is over.
function Player.AwaitBattle()
  Player.Until(function() return Player.Battle() and Player.Battle().is_play_game end, 60)
end
