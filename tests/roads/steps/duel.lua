-- Into a party battle, without the menus.

function Player.Battle() return PVPManager.GetPVPInstance() end

-- The server's answer to a call, as a text.
function Player.Ask(call, body)
  local answer
  WebApiManager.RequestStrL(call, body or "{}"):Subscribe(function(text) answer = text end)
  Player.Until(function() return answer ~= nil end)
  return answer
end

-- Logged in, with the first five vorns of the account as the party for duels.
function Player.AsDuellist(furtherVorns)
  Player.Veteran(furtherVorns or 8)
  Player.Set("Home.NoViewInfo=true")
  MarloxLib.Qs.PlayerPrefs.SetBool("first_boot", true)
  Player.ToTitle()
  for slot = 0, 4 do UserData.Instance.Pvp.Parties[0][slot] = UserData.Instance.Vorns[slot].Id end
  UserData.Instance.Pvp:SaveParty()
  Player.Until(function() return Player.Requests("pvp/set_parties") > 0 end)
end

-- The record of a new duel, as a text.
function Player.NewDuel(body) return Player.Ask("pvp/battle", body):match('"history":%s*(%b{})') end

function Player.ToBattle(mode, record)
  PVPManagerParam.StartDuel(mode, record)
  SceneChanger.Instance:ChangeScene("05_Pvp", nil):Subscribe(function() end)
  Player.AwaitScene("05_Pvp")
end

-- Until the opening is over.
function Player.AwaitBattle()
  Player.Until(function() return Player.Battle() and Player.Battle().is_play_game end, 60)
end
