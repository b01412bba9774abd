/*
 * Puts copies of effect templates on the screen, from plain ones at a place to ones that carry
 * data, such as shots, room frames, skill cut-ins and prizes. The short forms of the Create
 * methods fill in a parent, a place or a scale and end in the five-argument CreateEffectOnParent,
 * which places and shows the copy. Where a copy needs data, the Make method hands over a callback
 * that fills it in. That callback may run after the method has returned, so it holds copies of
 * what it needs and looks up the hero or the game only when it runs.
 */
#include "dungeonscene/effects/GameEffectCreator.h"

#include "account/MonsterVorn.h"
#include "contentstore/ResourceCache.h"
#include "dungeon/Run.h"
#include "dungeon/core/commands/JsonText.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/effects/parts/Projectiles.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/labels/DispNumber.h"
#include "dungeonscene/hud/labels/FloorStartController.h"
#include "dungeonscene/map/MapUnits.h"
#include "engine/frame/Schedule.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/scene/SceneNames.h"
#include "masterdata/ElementLook.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "partybattle/battle/PVPEngine.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

// NONE when there is no hero, who may have gone by the time a late effect asks.
RogueLib::DIRECTION FacingOfHero() {
  const PlayerDispManager* hero = PlayerDispManager::Instance();
  return hero ? hero->GetDirection() : RogueLib::DIRECTION::NONE;
}

// What enemies shoot or throw points its own way, too.
RogueLib::DIRECTION FacingOfFlight(RogueLib::POINT from, RogueLib::POINT to) {
  // Two equal cells give no heading, so such a flight takes the hero's direction.
  return from == to ? FacingOfHero() : RogueLib::DirectionHelper::CalcHeadToward(from, to);
}

// Shows the monster as it strikes, twice as large.
void FillCutin(SceneObject& cutin, const MonsterVorn& vorn, const EnemyManager* figure,
               const std::string& skillName) {
  // The cut-in lasts five seconds. Without a figure it still gets its background and the skill's
  // name, and the monster's sprite stays as the template has it.
  cutin.DestroyAfter(5);
  parts::Child(cutin, "Sprite(Back)")
      .GetOrAdd<engine::Sprite>()
      .SetSpriteName(ElementLook::Of(vorn.Property()).Sprite("bg_skill_"));
  parts::Child(cutin, "Label(SkillName)").GetOrAdd<engine::Label>().SetText(skillName);
  if (!figure) return;
  auto& monster = parts::Child(cutin, "Sprite(Monster)").GetOrAdd<engine::Sprite>();
  monster.SetAtlas(figure->_spriteEnemy->GetAtlas());
  monster.SetSpriteName(figure->GetAttackBottomLeftSpriteName(2));
  monster.MakePixelPerfect();
  monster.Owner().SetLocalScale({2, 2, 1});
}

// Empty for a member without a monster and for a monster without a party skill, so callers need no
// check of their own.
std::string PartySkillOf(const RogueLib::EnemyClass& member) {
  const auto& vorn = member.pvpData.vorn;
  return vorn && vorn->PvpSkill ? pqMasterDataPatch::pqNameOrBase(*vorn->PvpSkill) : "";
}

}  // namespace

void GameEffectCreator::OnStart() {
  for (const std::string& name : preloaded) Preload(name);
}

void GameEffectCreator::Preload(const std::string& name) {
  // The load is counted for Owner(), and its result needs no handler here, because a later Create
  // asks for the template by the same name.
  ResourceCache::LoadAndRefCount<SceneObject>(name, Owner()).Subscribe();
}

// --- one effect ---

void GameEffectCreator::CreateEffectOnParent(const std::string& name, ObjectRef parent,
                                             Vector3 position, Vector3 scale, Callback callback) {
  // Without a parent nothing is loaded and the callback does not run.
  if (!parent) return;
  const auto place = [parent, position, scale, callback](const ObjectRef& effect) {
    // The parent comes first, because the position and scale that follow are local to it.
    effect->SetParent(parent.Get(), engine::Keep::LocalValues);
    effect->SetLocalPosition(position);
    effect->SetLocalScale(scale);
    effect->SetActive(true);
    // Runs last, on an effect that is already placed and active, so it can still change the place
    // or the scale.
    if (callback) callback(effect);
  };
  // A copy that is ready goes through `place` within this call. EndWith drops the wait once the
  // parent has gone, so that a late copy is not hung on it.
  ResourceCache::Create(name).Subscribe(place).EndWith(parent);
}

void GameEffectCreator::CreateEffectOnParent(const std::string& name, ObjectRef parent,
                                             Vector3 scale, Callback callback) {
  // A single vector is the scale, not the position; the effect sits at the parent's origin.
  CreateEffectOnParent(name, parent, {}, scale, std::move(callback));
}

void GameEffectCreator::CreateEffectOnParent(const std::string& name, ObjectRef parent,
                                             Callback callback) {
  CreateEffectOnParent(name, parent, {}, kPlainScale, std::move(callback));
}

void GameEffectCreator::CreateEffectOnEffectRoot(const std::string& name, Vector3 scale,
                                                 Callback callback) {
  CreateEffectOnParent(name, m_effectRootObject, {}, scale, std::move(callback));
}

void GameEffectCreator::CreateEffectOnEffectRoot(const std::string& name, Callback callback) {
  CreateEffectOnEffectRoot(name, kPlainScale, std::move(callback));
}

void GameEffectCreator::CreateEffectOnMapRoot(const std::string& name, int x, int y, Vector3 scale,
                                              Callback callback) {
  // The cell becomes a position below the root of the map, so the effect stays on its cell when
  // the map scrolls.
  CreateEffectOnParent(name, m_mapRootObject, PlaceOfCell({x, y}), scale, std::move(callback));
}

void GameEffectCreator::CreateEffectOnMapRoot(const std::string& name, int x, int y,
                                              Callback callback) {
  CreateEffectOnMapRoot(name, x, y, kPlainScale, std::move(callback));
}

void GameEffectCreator::CreateEffectOnUIRoot(const std::string& name, Vector3 scale,
                                             Callback callback) {
  // In a scene without a UI root this does nothing, and the callback is dropped as well.
  CreateEffectOnParent(name, m_UIRootObject, {}, scale, std::move(callback));
}

void GameEffectCreator::CreateEffectOnUIRoot(const std::string& name, Callback callback) {
  CreateEffectOnUIRoot(name, kPlainScale, std::move(callback));
}

void GameEffectCreator::Delay(float seconds, std::function<void()> action) {
  // An empty action is not scheduled, because calling an empty std::function throws.
  if (action) engine::Schedule::Call(Owner(), seconds, std::move(action));
}

// --- what flies ---

float GameEffectCreator::MakeArrow(bool is_magic, int from_x, int from_y, int to_x, int to_y) {
  const RogueLib::POINT from(from_x, from_y), to(to_x, to_y);
  CreateEffectOnMapRoot("EffectArrow", from_x, from_y, [=](const ObjectRef& arrow) {
    const Vector3 start = PlaceOfCell(from), goal = PlaceOfCell(to);
    // A target equal to POINT() counts as none for the heading: `from` is passed twice, and
    // FacingOfFlight falls back on the hero's direction. From (2, 3) to (5, 3) the heading comes
    // from the two cells.
    arrow->GetOrAdd<EffectArrowManager>().Fire(
        FacingOfFlight(from, to == RogueLib::POINT() ? from : to), start.x, start.y, goal.x, goal.y,
        is_magic);
  });
  // A fixed wait. The arrow may arrive only after this has returned, so the time that Fire works
  // out is not used.
  return 0.2f;
}

float GameEffectCreator::MakeItemThrow(int item_id, int from_x, int from_y, int to_x, int to_y) {
  const RogueLib::POINT from(from_x, from_y), to(to_x, to_y);
  // Shared, because the callback may write to it after this method has returned. An item that
  // arrives during the call gives its full time, wind-up and flight; for a later one the caller
  // gets the wind-up alone.
  const auto wait = std::make_shared<float>(EffectItemThrow::kWindUp);
  CreateEffectOnMapRoot("EffectItemThrow", from_x, from_y, [=](const ObjectRef& item) {
    const Vector3 start = PlaceOfCell(from), goal = PlaceOfCell(to);
    *wait = item->GetOrAdd<EffectItemThrow>().Throw(FacingOfFlight(from, to), item_id, start.x,
                                                    start.y, goal.x, goal.y);
  });
  return *wait;
}

// --- rooms and floors ---

float GameEffectCreator::MakeNewRoom(int min_x, int min_y, int max_x, int max_y, int player_x,
                                     int player_y) {
  // The middle between the two corner cells, less the player's place, because the effect root has
  // its origin at the player's cell.
  const Vector3 centre = (PlaceOfCell({min_x, min_y}) + PlaceOfCell({max_x, max_y})) * 0.5f -
                         PlaceOfCell({player_x, player_y});
  // Both corners belong to the room, hence the + 1: from x = 2 to x = 5 there are 4 cells.
  const Vector3 cells{static_cast<float>(max_x - min_x + 1), static_cast<float>(max_y - min_y + 1),
                      1};
  CreateEffectOnParent("50_EffectNewRoom", m_effectRootObject, centre, kPlainScale,
                       [cells](const ObjectRef& frame) {
                         const auto clip = frame->GetOrAdd<engine::ClipPlayer>().defaultClip;
                         // The frame outlives its clip by half a second; without a clip it lasts
                         // half a second in all.
                         frame->DestroyAfter((clip ? clip->length : 0) + 0.5f);
                         parts::Child(*frame, "Container").SetLocalScale(cells);
                       });
  return 0.2f;
}

// The sound and the hero's joy do not wait for the effect, which may still be loading.
void GameEffectCreator::MakeTriumph() {
  SoundManager::PlaySE("jingle_getvorn");
  CreateEffectOnEffectRoot("EffectTriumph");
  if (PlayerDispManager* hero = PlayerDispManager::Instance()) hero->ShowVornsJoy();
}

// Returns as soon as the triumph has begun; LeaveDungeon goes on by itself, and the hero warps out
// about 5 + 0.8 = 5.8 seconds later.
void GameEffectCreator::MakeDungeonOut() {
  MakeTriumph();
  StartRoutine(LeaveDungeon());
}

engine::Routine GameEffectCreator::LeaveDungeon() {
  co_await engine::Seconds(5);
  CreateEffectOnEffectRoot("02_EffectDungeonOut");
  co_await engine::Seconds(0.8f);
  // Looked up after the waits, because the hero's figure may have gone in the meantime.
  if (PlayerDispManager* hero = PlayerDispManager::Instance()) hero->SetWarpOut();
}

void GameEffectCreator::MakeCutinFloorStart(const std::string& dungeonName, bool) {
  // Only the dungeon's name is handed over; the banner finds the floor's title itself.
  CreateEffectOnUIRoot("EffectFloorStart", [dungeonName](const ObjectRef& banner) {
    banner->GetOrAdd<FloorStartController>().SetDungeonName(dungeonName);
  });
}

// --- skills ---

void GameEffectCreator::MakeSkillCutin(int slot) {
  const auto& slots = run::Player().equippedVorns;
  // A slot outside the list shows nothing, and neither does an empty one or a monster without its
  // template.
  if (slot < 0 || slot >= std::ssize(slots)) return;
  const std::shared_ptr<MonsterVorn> vorn = slots[static_cast<size_t>(slot)].vorn;
  if (!vorn || !vorn->Template) return;
  // The shared pointer keeps the monster alive for a cut-in that arrives late, even if the slot
  // has been changed by then. The figure is looked up on arrival and may be missing.
  CreateEffectOnUIRoot("CutinSkill", [vorn, slot](const ObjectRef& cutin) {
    PlayerDispManager* hero = PlayerDispManager::Instance();
    FillCutin(*cutin, *vorn, hero ? hero->VornFigure(slot) : nullptr,
              vorn->Skill ? pqMasterDataPatch::pqNameOrBase(*vorn->Skill) : "");
  });
}

std::string GameEffectCreator::LineOfSkill(int enemyNo) {
  const RogueLib::EnemyClass& member = RogueLib::PVPEnemyManager::Instance().FindEnemy(enemyNo);
  // The member's name comes before the skill's, an order that the text of the message has to
  // match.
  return StringManager::EditMessage(IdOf(RogueLib::Message::PartySkillUsed),
                                    RogueLib::Params(member.Name(), PartySkillOf(member)).Text());
}

void GameEffectCreator::MakeSkillCutinPVP(int enemyNo, bool hidden_enemy) {
  // This test has to stay ahead of the search for the member, which belongs to a party battle.
  if (!RogueLib::PVPEngine::HasInstance()) return;
  const RogueLib::EnemyClass& member = RogueLib::PVPEnemyManager::Instance().FindEnemy(enemyNo);
  const std::shared_ptr<MonsterVorn> vorn = member.pvpData.vorn;
  if (!vorn) return;
  // Party 1 is shifted by -200 in y and any other by 200, which keeps the cut-ins of two sides
  // apart.
  const Vector3 side{0, member.pvpData.partyNo == 1 ? -200.0f : 200.0f, 0};
  // The skill and the line for the log are worked out now, while the member is at hand. The
  // callback keeps these texts, the monster and the number, but no reference to the member.
  const auto fill = [=, skill = PartySkillOf(member),
                     line = LineOfSkill(enemyNo)](const ObjectRef& cutin) {
    GameManager* game = GameManager::Instance();
    FillCutin(*cutin, *vorn, game && !hidden_enemy ? game->EnemyFigure(enemyNo) : nullptr, skill);
    // A hidden enemy must not be recognised: no figure is passed on, the monster's sprite shrinks
    // to nothing, and the skill's name moves to the origin of its parent.
    if (hidden_enemy) {
      parts::Child(*cutin, "Sprite(Monster)").SetLocalScale({});
      parts::Child(*cutin, "Label(SkillName)").SetLocalPosition({});
    }
    // The line joins the log when the cut-in arrives, and not in the dungeon's own scene.
    if (game && TavrolinUtil::GetSceneName() != scenes::kDungeon) game->AddMessage(line);
  };
  CreateEffectOnParent("CutinSkill", m_UIRootObject, side, kPlainScale, fill);
}

// --- prizes ---

void GameEffectCreator::MakeDropVorn(SceneObject& figure, int level, bool isPlusValue) {
  // Level 3 gives the icon mc_item_vorn_r3. The callback holds no reference to the figure, whose
  // position is read during the call, so the figure may vanish before the drop arrives.
  const auto fill = [level, isPlusValue](const ObjectRef& drop) {
    parts::ShowFullIcon(parts::Child(*drop, "VornMoverX/Sprite").GetOrAdd<engine::Sprite>(),
                        "mc_item_vorn_r" + std::to_string(level));
    parts::Child(*drop, "VornMoverX/Sprite/PlusMark").SetActive(isPlusValue);
  };
  CreateEffectOnParent("14_EffectDropVorn", m_mapRootObject, figure.LocalPosition(), kPlainScale,
                       fill);
}

// The number sits at the origin of the floor object it is given; if that is null, nothing appears.
void GameEffectCreator::MakePickupGold(ObjectRef map_floor, int gold_number) {
  CreateEffectOnParent("GoldNumber", map_floor, [gold_number](const ObjectRef& number) {
    number->GetOrAdd<DispNumber>().SetNumber(gold_number);
  });
}

void GameEffectCreator::Register() {
  using engine::Taking;
  using Self = GameEffectCreator;
  using Name = const std::string&;
  // The name of an overloaded method does not tell which form is meant, so Taking picks each by
  // its parameters, and the forms share one registered name. A new overload needs an entry of its
  // own here; methods with a single form can go into Operations.
  engine::Registry::Class<Self, engine::Component>("GameEffectCreator")
      .ForScripts()
      .Fields<&Self::m_effectRootObject, &Self::m_mapRootObject, &Self::m_UIRootObject,
              &Self::preloaded>()
      .Operations<&Self::GetInstance>()
      .Operation<Taking<Name, ObjectRef, Callback>(&Self::CreateEffectOnParent)>(
          "CreateEffectOnParent")
      .Operation<Taking<Name, ObjectRef, Vector3, Callback>(&Self::CreateEffectOnParent)>(
          "CreateEffectOnParent")
      .Operation<Taking<Name, ObjectRef, Vector3, Vector3, Callback>(&Self::CreateEffectOnParent)>(
          "CreateEffectOnParent")
      .Operation<Taking<Name, Callback>(&Self::CreateEffectOnEffectRoot)>(
          "CreateEffectOnEffectRoot")
      .Operation<Taking<Name, Vector3, Callback>(&Self::CreateEffectOnEffectRoot)>(
          "CreateEffectOnEffectRoot")
      .Operation<Taking<Name, int, int, Callback>(&Self::CreateEffectOnMapRoot)>(
          "CreateEffectOnMapRoot")
      .Operation<Taking<Name, int, int, Vector3, Callback>(&Self::CreateEffectOnMapRoot)>(
          "CreateEffectOnMapRoot")
      .Operation<Taking<Name, Callback>(&Self::CreateEffectOnUIRoot)>("CreateEffectOnUIRoot")
      .Operation<Taking<Name, Vector3, Callback>(&Self::CreateEffectOnUIRoot)>(
          "CreateEffectOnUIRoot")
      .Operations<&Self::Delay, &Self::MakeArrow, &Self::MakeItemThrow, &Self::MakeNewRoom,
                  &Self::MakeDungeonOut, &Self::MakeSkillCutin, &Self::MakeSkillCutinPVP,
                  &Self::MakeDropVorn, &Self::MakePickupGold, &Self::MakeFadeOut,
                  &Self::MakeCutinFloorStart>();
}
