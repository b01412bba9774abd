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
