-- What is seen on the map: floors, figures and their effects.

local function Figure() return Player.Game()._playerManager end

-- Puts the hero beside an enemy, and answers with that and the way to it.
local function Approach(isWanted)
  for _, enemy in pairs(Player.Game():GetLiveEnemys()) do
    for _, way in ipairs { { 1, 0 }, { -1, 0 }, { 0, -1 }, { 0, 1 } } do
      local x, y = enemy.position.x - way[1], enemy.position.y - way[2]
      local cell = Player.Game():GetMapData(x, y)
      if cell.isWalkBit ~= 0 and cell.enemyNo == 0 and (not isWanted or isWanted(enemy)) then
        Player.Hero():MoveToFromLua(x, y, 0)
        Player.AwaitTurn()
        return enemy, way[1], way[2]
      end
    end
  end
  error("there is no enemy to stand beside")
end

local function ToStage(dungeon, stage)
  Player.ToDungeon(dungeon, 5)
  RogueLib.MapManager.Instance:SetNextStageId(stage)
  Player.Game():StairDown()
  Player.Until(function() return Player.Game().stageNo == stage % 100 end)
  Player.Wait(3)
  Player.AwaitTurn()
end

local function Visit(dungeon, picture)
  Player.ToDungeon(dungeon, 5)
  Approach()
  Player.Wait(2)
  Player.Look("field-" .. picture)
end

function Roads.EmbersRiseOverTheAsh()
  Visit(3, "ash")
  Player.Await("Ember(Clone)")
end

function Roads.EmbersFillASmallWindow()
  Player.Resize(320, 568)
  Player.ToDungeon(3, 5)
  Player.Until(function() return Player.Sees("Ember(Clone)") and Player.X("Ember(Clone)") < 60 end, 60)
end

function Roads.TheMusicOfAnAmbushOutlastsTheFloors()
  Player.ToDungeon(1, 5)
  Player.Script("local music = RogueLib.COMMAND.Helper music.AddBGMFade('bgm_wood') music.AddBGM('monsterhouse')")
  Player.Wait(1)
  Expect(SoundManager.IsPlay("monsterhouse"), true)
end

function Roads.MistLiesInTheWood()
  Visit(4, "wood")
  Player.Await("bgFront_0")
end

function Roads.ABossWaitsInItsDen()
  ToStage(2, 204)
  Approach(function(enemy) return enemy:IsDriverParam("BOSS") end)
  Player.Wait(1)
  Player.Look("field-boss")
end

function Roads.WhoHidesAsAThingLooksLikeOne()
  Player.ToDungeon(1, 5)
  local game = Player.Game()
  for _, enemy in pairs(game:GetLiveEnemys()) do enemy:AddDriverParam("TRAPGOLD") end
  game:prepareGame()
  local things = {[0] = "gold", "wand", "potion", "book", "arrow"}
  for _, enemy in pairs(game:GetLiveEnemys()) do
    local thing = game.enemyObjectArray[enemy.enemyNo]:Find("Item(Clone)")
    Expect(thing:GetComponent("Sprite").spriteName, "mc_item_" .. things[enemy.enemyNo % 5])
  end
end

function Roads.TheAltarOpensUnderfoot()
  Player.ToDungeon(8, 7)
  for _, enemy in pairs(Player.Game():GetLiveEnemys()) do Expect(enemy.gold, 0, "what a monster carries") end
  local floor = RogueLib.MapManager.Instance
  Expect(Player.FindCell(function(_, x, y) return floor:IsItemGold(x, y) end), nil, "gold that nobody can take")
  local x, y = Player.FindCell(function(cell) return cell.eventCommand:find("OpenAltar") end)
  Player.Hero():MoveToFromLua(x, y + 1, 0)
  Player.AwaitTurn()
  Player.Look("field-altar")
  Player.TapCell(0, -1)
  Player.Await("Vorn:1")
end

function Roads.ADarkFloorIsLitAroundTheHero()
  ToStage(3, 304)
  Player.Look("field-dark-room")
  local x, y = Player.FindCell(function(cell) return cell.roomNo == 0 and cell.walkMoveBit ~= 0 end)
  Player.Hero():MoveToFromLua(x, y, 0)
  Player.AwaitTurn()
  Player.Wait(1)
  Player.Look("field-dark-corridor")
end

function Roads.ABlowIsSeenAndItsEffectsGo()
  Player.ToDungeon(1, 5)
  local enemy, dx, dy = Approach()
  Player.TapCell(dx, dy)
  Player.Until(function() return Figure():IsAnimation() end, 0.2)
  Player.Await("DamageNumber(Clone)", 0.5)
  Player.Wait(0.1)
  Player.Look("field-blow")
  Player.AwaitTurn()
  Player.AwaitGone("DamageNumber(Clone)", 2)
  Player.AwaitGone("Effect196_NewEffectHit(Clone)", 1)

  Figure():SetDamage(12, 1)
  Player.Wait(0.15)
  Player.Look("field-struck")
end

-- The rules are ahead of the screen: they can have emptied the place of the dead before it shows
-- what he did.
function Roads.WhoeverHasDiedSinceStillActs()
  Player.ToDungeon(4, 5)
  local game, enemy = Player.Game(), Approach()
  local figure = game:GetEnemyObjectArray(enemy.enemyNo)
  local from, x, kind = enemy.position, figure.position.x, enemy.excelId
  enemy.excelId = 0
  game:UpdateEnemy(enemy.enemyNo, from, RogueLib.POINT(from.x + 1, from.y))
  Player.Wait(0.5)
  Expect(figure.position.x, x + 100)
  Player.Queue("MESSAGE", "E05", {target = enemy.enemyNo})
  local picture = figure:Find("Sprite"):GetComponent("Sprite")
  Player.Until(function() return picture.spriteName:find("^special_") end, 0.5)
  enemy.excelId = kind
end

function Roads.MissilesFlyAndSkillsCutIn()
  Player.ToDungeon(1, 5)
  local effects, at = Player.Game().m_effectCreator, Player.Hero().position
  Figure():SetArrow(0)
  effects:MakeArrow(false, at.x, at.y, at.x - 3, at.y - 3)
  effects:MakeArrow(true, at.x, at.y, at.x + 3, at.y)
  Player.Wait(0.17)
  Player.Look("field-arrows")
  Expect(effects:MakeItemThrow(1, at.x, at.y, at.x, at.y + 5) > 0.7, true, "the wait for a throw")
  Player.AwaitGone("EffectItemThrow(Clone)", 1)
  effects:MakeSkillCutin(0)
  Figure():SetVornAttack(0)
  Player.Wait(0.3)
  Player.Look("field-cutin")
end

function Roads.ThunderStrikesOneAfterTheOther()
  Player.ToDungeon(1, 5)
  Player.Game().m_effectCreator:CreateEffectOnEffectRoot("51_EffectThunderMulti", nil)
  Player.Await("47_EffectThunder(Clone)", 0.3)
  Expect(Player.Sees("47_EffectThunder(Clone)#5"), false)
  Player.Await("47_EffectThunder(Clone)#5", 0.6)
  Player.Look("field-thunder")
  Player.AwaitGone("51_EffectThunderMulti(Clone)", 1.5)
end

function Roads.EffectsAreTriedOnADummyWithoutATurn() -- in both languages
  Player.ToDungeon(1, 5)
  Player.Component("EffectPlayerManager").owner.active = true
  for _ = 1, 2 do
    Player.Tap("EffectPlayer/Attack")
    Player.Await("Enemy05(Clone)/DamageNumber(Clone)", 0.5)
    Player.Wait(1.5)
    Player.Look("field-dummy")
  end
  Expect(Player.Sees("Enemy05(Clone)#2"), false)
  Expect(math.floor(Player.Y("Enemy05(Clone)") + 0.5), 568, "one cell south")
  Player.Tap("EffectPlayer/Wand")
  Expect(Figure():IsAnimation(), true)
  Player.Tap("EffectPlayer/Second")
  Player.Tap("EffectPlayer/Thunder")
  for _, isConfused in ipairs { true, false } do
    Player.Tap("EffectPlayer/Confuse")
    Expect(Player.Sees("Dizzy"), isConfused)
  end
  Player.Tap("EffectPlayer/Close")
  Expect(Player.Sees("EffectPlayer"), false)
end

function Roads.TheMapAndTheTurnArrowsOpen() -- in both languages
  Player.ToDungeon(1, 5)
  Player.TapCell(0, 0)
  Player.Await("TurnArrows")
  Player.Look("field-turn")
  Player.TapCell(1, 0)
  Player.AwaitGone("TurnArrows")
  Approach()
  Player.Tap("Button(MapLock)")
  Player.Wait(0.3)
  Player.Look("field-overlay")
  -- The full map is open only while its button is held.
  Player.Component("UIController").enabled = false
  Player.Game():SetMapMode(true, false)
  Player.Wait(0.2)
  Player.Look("field-map")
  Expect(Player.Sees("SpriteButton(00_Open)"), false)  -- it would lie on the legend
  Player.Game():SetMapMode(false, false)
  Expect(Player.Sees("SpriteButton(00_Open)"), true)
end
