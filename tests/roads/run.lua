function Roads.Enter()
  Player.ToDungeon(1, 5)
  Player.Look("run-start")
end
