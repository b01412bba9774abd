-- Home: the way to a dungeon and back, and what stands around it.

function Roads.ThePlayerFindsTheWayIntoADungeon() -- in both languages
  Player.ToHome()
  Player.Look("home-top")
  Player.Tap("Button(Dungeon)")
  Player.Settle()
  Player.Await("Area001")
  Player.Wait(1)
  Player.Look("home-areas")
  Player.Tap("Tabs/Button(Event)")
  Player.Wait(1)
  Player.Look("home-events")
  Player.Tap("Tabs/Button(Normal)")
  Player.Wait(1)
  Player.Tap("Area001")
  Player.Wait(1.5)
  Player.Look("home-dungeons")
  Player.Tap("Dungeon001")
  Player.Wait(1)
  Player.Look("home-farewell")
  Player.AwaitScene("03_Game")
end
