-- Pages, movies, tips and stories.

local function OpenTerms()
  Player.UseMedia()
  Player.ToTitle()
  Player.Tap("Touch")
  Player.Await("Terms")
  Player.Settle()
end

function Roads.ANewPlayerCanReadTheTerms() -- in both languages
  OpenTerms()
  Player.AwaitGone("PageView/Loading")
  Expect(Player.Sees("PageView/Failure"), false)
  Player.Look("words-terms")
  Player.Tap("Terms/Refuse")
  Player.AwaitGone("PageView")
end

function Roads.AMovieTakesTheScreenUntilItIsTapped()
  Player.UseMedia()
  Player.ToTitle()
  local movies = MoviePlayerManager.Instance
  ScriptMachine.PlayMovie("none", true)
  Expect(movies.isPlay, false)

  ScriptMachine.PlayMovie("opening", false)
  Player.TapAt(320, 500)
  Player.Wait(1)
  Expect(movies.isPlay, true, "a movie that cannot be skipped")
  Expect(Player.Sees("Terms"), false)

  movies:PlayForHome("opening", "tavrolin://movie?mode=Full&pauseBGM=1&filename=opening&mode=Odd")
  Player.Wait(1.5)
  Player.Tap("MovieScreen/Pause")
  Player.Wait(10)
  Expect(SoundManager.Instance.IsLock, true)
  Player.Look("words-movie")
  Player.Tap("MovieScreen/Skip")
  Player.Until(function() return not movies.isPlay end, 1)
  Expect(SoundManager.Instance.IsLock, false)

  ScriptMachine.PlayMovie("opening", true)
  Player.TapAt(320, 500)
  Player.Until(function() return not movies.isPlay end, 1)
end
