function Roads.Menus() -- in both languages
  Player.ToHome(10)
  Player.Tap("Button(Tower)") Player.Settle() Player.Look("top")
  Player.Tap(Player.Language()=="en" and "Tower of Echoes" or "こだまの塔") Player.Settle() Player.Look("dungeons")
  Player.Tap("Dungeon001") Player.Settle() Player.Look("friends")
  Player.Tap("SoloDuel/Select") Player.Settle() Player.Look("ready")
end
function Roads.Treasure() -- in both languages
  Player.ToHome(10)
  Player.Script('WindowManager.ShowModalFrameL("SoloDuelTreasure", nil):Subscribe(function() end)')
  Player.Wait(3) Player.Look("a") Player.Settle() Player.Look("b")
  Player.Tap("Button(Next)") Player.Settle() Player.Look("c")
end
