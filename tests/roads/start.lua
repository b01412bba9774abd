-- From the start of the program to home.

function Roads.AReturningPlayerGoesHome() -- in both languages
  Player.ToHome()
  Expect(UserData.Instance.Name, Player.Account().name)
  Player.Look("start-home")
end

function Roads.ARefusedLoginStartsTheGameAnew()
  Player.Deny("login")
  Player.Start()
  Player.Await("CommonDialog")
  Player.Deny("")
  Player.Tap("CommonDialog/OkButton")
  Player.AwaitScene("01_Title")
  Expect(Player.Requests("login"), 2)
  Player.Look("start-title")
end

function Roads.WhoeverLeavesAtTheFirstPictureIsAskedInTheirLanguage()
  Player.Start()
  Player.Back()
  Player.Await("CommonDialog(Clone)")
  Expect(Player.Reads("Do you want to leave the game?"), true)
end
