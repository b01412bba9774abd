-- A script among the game's own that counts the calls of hooks. The preferences carry the counts to the road.

local COUNTER = [[
  local prefs = MarloxLib.Qs.PlayerPrefs

  -- `wanted` has the whole name of a function, or such a table again, for the members to be watched. Whatever the
  -- game's scripts put there is still called.
  local function Watch(holder, wanted)
    local kept, usual = {}, (getmetatable(holder) or {}).__index
    local function Keep(key, value) kept[key] = type(wanted[key]) == "table" and Watch(value or {}, wanted[key]) or value end
    for key in pairs(wanted) do
      Keep(key, rawget(holder, key))
      rawset(holder, key, nil)
    end
    return setmetatable(holder, {
      __newindex = function(_, key, value)
        if not wanted[key] then return rawset(holder, key, value) end
        if value ~= kept[key] then Keep(key, value) end
      end,
      __index = function(_, key)
        if not wanted[key] then return usual and usual(holder, key) end
        if type(wanted[key]) == "table" then return kept[key] end
        return function(...)
          prefs.SetInt("calls of " .. wanted[key], prefs.GetInt("calls of " .. wanted[key], 0) + 1)
          if kept[key] then return kept[key](...) end
        end
      end,
    })
  end

  local wanted = {}
  for name in NAMES:gmatch("%S+") do
    local holder, member = name:match("(.+)%.(.+)")
    if holder then
      wanted[holder] = wanted[holder] or {}
      wanted[holder][member] = name
    else
      wanted[name] = name
    end
  end
  Watch(_G, wanted)
]]

-- The first line of a road: by its end the game must have called each of these. ".Name" stands for "Hooks.Name".
function Player.CountHooks(names)
  names = (" " .. names):gsub("%s%.", " Hooks.")
  local start = Player.Start
  function Player.Start()
    Player.Start = start
    start()
    Player.Script(("local NAMES = %q\n"):format(names) .. COUNTER)
  end
  function Player.Finish()
    local silent = {}
    for name in names:gmatch("%S+") do
      if MarloxLib.Qs.PlayerPrefs.GetInt("calls of " .. name, 0) == 0 then table.insert(silent, name) end
    end
    Expect(table.concat(silent, " "), "", "the list of hooks that were not called")
  end
end
