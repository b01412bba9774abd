function Roads.ADuelIsShown()
  Player.AsDuellist()
  Player.ToBattle(PVPManagerParamMode.PVPplay, Player.NewDuel())
  for i = 1, 8 do Player.Wait(1.1) Player.Look("duel-a" .. i) end
  Player.AwaitBattle()
  for i = 1, 12 do Player.Wait(4.1) Player.Look("duel-b" .. i) end
  Player.Until(function() return Player.Battle():IsGameOver() end, 400)
  for i = 1, 8 do Player.Wait(1.5) Player.Look("duel-c" .. i) end
end
