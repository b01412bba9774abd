-- The screens around duels. The battles themselves are in duel.lua.

local TOP, EQUIP, OK, YES = "Panel(31_PvP)", "Panel(32_PvpEquip)", "CommonDialog/OkButton", "CommonDialog/Ok2Button"

local function Touch(...)
  for _, name in ipairs({...}) do
    Player.Tap(name)
    Player.Settle()
  end
end

local function Pvp() return UserData.Instance.Pvp end
local function Ids(party) return Pvp().Parties[party] end

function Roads.PartiesAreChangedPagedAndSaved() -- in both languages
  Player.ToHome(8)
  Touch("Button(Duel)")
  Player.Look("duelmenus-top0")
  Touch("Equip", "Controls/Auto")
  Player.Look("duelmenus-parties")
  Touch("Button(Back)")
  Player.Look("duelmenus-top")
  Touch("History")
  Player.Look("duelmenus-nohistory")
  Touch("Button(Back)", "Battle")
  Player.Look("duelmenus-ready")
  Pvp().Dp = 0
  Pvp().LastDpChangedAt = UserData.Instance.ServerNow
  Touch("Start")
  Player.Look("duelmenus-restore")
end
