/*
 * Creates and runs the behaviours that fade, animate, shift and populate background layers. AddAll
 * pairs each parameter record with a behaviour, which takes its starting values in
 * LoadedInitialize. Modification then lays the floor's variables over them and, in the behaviours
 * that work by the frame, sets isInitialized, without which OnLateFrame does nothing. Scrolling
 * and spawning both use FollowMap to turn the map's movement into a shift of their own.
 */
#include "dungeonscene/map/backgrounds/MapBGObjects.h"

#include <cmath>
#include <typeinfo>

#include "dungeon/map/MapManager.h"
#include "dungeonscene/map/MapChipManager.h"
#include "dungeonscene/map/backgrounds/MapBGManager.h"
#include "engine/frame/Beats.h"
#include "engine/layout/Copy.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/system/GeneralRandom.h"

using engine::Vector2;
using RogueLib::MapManager;

namespace {

// Gives an empty result when there is no map or no such variable, so that callers can keep their
// present value. `read` runs only for a variable that exists.
template <class Read>
auto FloorVariable(const std::string& name, Read read) -> std::optional<decltype(read(name))> {
  if (!MapManager::HasInstance() || !MapManager::IsEventCommandVariable(name)) return std::nullopt;
  return read(name);
}

bool IsVariableOn(const std::string& name) {
  return MapManager::GetEventCommandVariable(name) != 0;
}

// Into 0 up to `range`.
float Wrapped(float value, float range) { return value - range * std::floor(value / range); }

constexpr Vector2 kScreen{640, 1136};  // in units, whatever size the window has

// Counts `left` down; true each time that a period is over.
bool IsPeriodOver(float& left, float period) {
  left -= engine::Clock::DeltaTime();
  if (left > 0) return false;
  // Adds the period instead of starting afresh, so that the overshoot is not lost: 0.1 left, less
  // a frame of 0.15, becomes -0.05 and then 1.95 for a period of 2. A counter that starts at 0 is
  // over at the first call.
  left += period;
  return true;
}

}  // namespace

template <class Behaviour, class Param>
void MapBGObjectBase::AddFor(engine::SceneObject& layer) {
  // A copy of the list, because Add below puts new components on the same layer.
  for (engine::Component* component : std::vector(layer.Components())) {
    // Compares the exact type: a MapBGObjectParamScroll2 is also a MapBGObjectParamScroll, and a
    // cast would give it both scrolling behaviours.
    if (typeid(*component) != typeid(Param)) continue;
    auto& param = static_cast<Param&>(*component);
    auto& behaviour = layer.Add<Behaviour>();
    MapBGObjectBase& base = behaviour;
    base.objectName = param.objectName;
    base.texture = layer.Get<engine::Picture>();
    // Called only to store the map's present position. Otherwise the first frame would take the
    // whole distance from the origin for a movement.
    base.FollowMap({});
    behaviour.LoadedInitialize(param);
  }
}

// A new kind of record needs a line here, or its layer gets no behaviour for it.
void MapBGObjectBase::AddAll(engine::SceneObject& layer) {
  AddFor<MapBGObjectRandom, MapBGObjectParamRandom>(layer);
  AddFor<MapBGObjectScroll, MapBGObjectParamScroll>(layer);
  AddFor<MapBGObjectScroll2, MapBGObjectParamScroll2>(layer);
  AddFor<MapBGObjectColorChange, MapBGObjectParamColorChange>(layer);
  AddFor<MapBGObjectAlphaChange, MapBGObjectParamAlphaChange>(layer);
  AddFor<MapBGObjectSpawnObject, MapBGObjectParamSpawnObject>(layer);
  AddFor<MapBGObjectAnimation, MapBGObjectParamAnimation>(layer);
}

std::optional<bool> MapBGObjectBase::LoadIsActive() const {
  return FloorVariable(objectName + "_active", IsVariableOn);
}

std::optional<bool> MapBGObjectBase::LoadIsAnim() const {
  return FloorVariable(objectName + "_anim", IsVariableOn);
}

std::optional<Vector2> MapBGObjectBase::LoadVector2() const {
  return FloorVariable(objectName + "_vec2", MapManager::GetEventCommandVariableVector2);
}

std::optional<engine::Colour> MapBGObjectBase::LoadColor() const {
  return FloorVariable(objectName + "_col", MapManager::GetEventCommandVariableColor);
}

std::optional<float> MapBGObjectBase::LoadAlpha() const {
  return FloorVariable(objectName + "_alpha", [](const std::string& name) {
    // 255 becomes 1, and 51 becomes 0.2.
    return static_cast<float>(MapManager::GetEventCommandVariable(name)) / 255;
  });
}

Vector2 MapBGObjectBase::FollowMap(Vector2 rangeFloor) {
  const MapChipManager* map = MapChipManager::Instance();
  const Vector2 position = map ? map->LocalPosition() : Vector2();
  // Stores the new position in the same step, so each movement is counted once per behaviour.
  // Without a map the position is taken as zero.
  const Vector2 way = position - std::exchange(oldPosition, position);
  // A move of 64 with a range of 640 gives 0.1. A range of 0 switches that axis off and avoids the
  // division.
  return {rangeFloor.x == 0 ? 0 : way.x / rangeFloor.x,
          rangeFloor.y == 0 ? 0 : way.y / rangeFloor.y};
}

// --- those that only answer to variables ---

void MapBGObjectAlphaChange::Modification(bool onLoadFlag) {
  if (const auto alpha = LoadAlpha()) {
    // A time of 0 while loading sets the value without a visible fade.
    engine::Tween::Begin<engine::AlphaTween>(Owner(), onLoadFlag ? 0 : time, *alpha);
  }
}

void MapBGObjectColorChange::Modification(bool onLoadFlag) {
  if (const auto colour = LoadColor()) {
    engine::Tween::Begin<engine::ColourTween>(Owner(), onLoadFlag ? 0 : time, *colour);
  }
}

void MapBGObjectAnimation::Modification(bool) {
  auto* player = Owner().Get<engine::ClipPlayer>();
  const auto plays = LoadIsAnim();
  // With no variable the clip goes on as it is, neither started nor stopped.
  if (player && plays) *plays ? player->Play() : player->Stop();
}

// --- jumping ---

void MapBGObjectRandom::LoadedInitialize(const MapBGObjectParamRandom& param) {
  isActiveFlag = param.activeFunctionFlag;
  time = param.time;
}

void MapBGObjectRandom::Modification(bool) {
  // A missing variable leaves the last known state, at first the record's.
  isActiveFlag = LoadIsActive().value_or(isActiveFlag);
  isInitialized = true;
}

void MapBGObjectRandom::OnAnimationEvent() {
  const MapBGManager* manager = MapBGManager::Instance();
  if (!isActiveFlag || !texture || !manager) return;
  const engine::Rect rect = texture->TextureRect();
  // Only the corner moves; width and height keep the size of the cutout.
  texture->SetTextureRect(
      {manager->RandomValue().x, manager->RandomValue().y, rect.width, rect.height});
}

void MapBGObjectRandom::OnLateFrame() {
  // deltaTime holds the time left until the next jump, not the length of a frame. It starts at 0,
  // so the first jump comes in the first frame after Modification.
  if (isInitialized && time != 0 && IsPeriodOver(deltaTime, time)) OnAnimationEvent();
}

// --- scrolling ---

void MapBGObjectScroll::LoadedInitialize(const MapBGObjectParamScroll& param) {
  isActiveFlag = param.activeFunctionFlag;
  scrollSpeed = param.scrollSpeed;
  rangeFloor = param.rangeFloor;
}

void MapBGObjectScroll2::LoadedInitialize(const MapBGObjectParamScroll2& param) {
  // adjustUV stays zero in the plain behaviour, which lets both share one OnLateFrame.
  MapBGObjectScroll::LoadedInitialize(param);
  adjustUV = param.adjustUV;
}

void MapBGObjectScroll::ForceEditorUpdate() {
  // Puts the record's speed and active flag back in place of the floor's, until Modification runs
  // again.
  if (const auto* param = Owner().Get<MapBGObjectParamScroll>()) LoadedInitialize(*param);
}

void MapBGObjectScroll2::ForceEditorUpdate() {
  if (const auto* param = Owner().Get<MapBGObjectParamScroll2>()) LoadedInitialize(*param);
}

void MapBGObjectScroll::Modification(bool) {
  scrollSpeed = LoadVector2().value_or(scrollSpeed);
  if (const auto colour = LoadColor(); colour && texture) texture->SetColour(*colour);
  isActiveFlag = LoadIsActive().value_or(isActiveFlag);
  isInitialized = true;
}

void MapBGObjectScroll::OnLateFrame() {
  if (!isInitialized) return;
  // Worked out before the check for activity, so that FollowMap keeps up with the map while the
  // layer is inactive. Otherwise the picture would leap by the missed distance when switched on
  // again.
  const Vector2 way = FollowMap(rangeFloor) + scrollSpeed * engine::Clock::DeltaTime() +
                      adjustUV * (engine::Beats::kPerSecond * engine::Clock::UnscaledDeltaTime());
  if (!isActiveFlag || !texture) return;
  const engine::Rect rect = texture->TextureRect();
  // Keeps the corner from 0 up to 1, also when moving backwards: 1.2 becomes 0.2, and -0.1 becomes
  // 0.9. The numbers thus stay small however long it scrolls.
  texture->SetTextureRect(
      {Wrapped(rect.x + way.x, 1), Wrapped(rect.y + way.y, 1), rect.width, rect.height});
}

// --- spawning ---

void MapBGObjectSpawnObject::LoadedInitialize(MapBGObjectParamSpawnObject& param) {
  isActiveFlag = param.activeFunctionFlag;
  // Refers to the record instead of copying it, so changes to its time or count take effect
  // directly. Only the active flag is copied, since variables override it.
  param_ = &param;
}

void MapBGObjectSpawnObject::Modification(bool) {
  isActiveFlag = LoadIsActive().value_or(isActiveFlag);
  isInitialized = true;
}

void MapBGObjectSpawnObject::OnLateFrame() {
  if (!isInitialized) return;
  // Runs even while inactive, as copies sent out earlier still have to drift with the map.
  const Vector2 way = FollowMap(param_->rangeFloor);
  if (way != Vector2()) {
    for (engine::SceneObject* child : Owner().Children()) {
      const engine::Vector3 from = child->LocalPosition();
      // Shifts by half a screen so that wrapping works from 0, then shifts back. A copy at x 310
      // moved by 20 gives 650, wraps to 10 and reappears at -310.
      child->SetLocalPosition({Wrapped(from.x + way.x + kScreen.x / 2, kScreen.x) - kScreen.x / 2,
                               Wrapped(from.y + way.y + kScreen.y / 2, kScreen.y) - kScreen.y / 2,
                               from.z});
    }
  }
  // With a time of 0 the first test ends this after the one batch. Otherwise the countdown goes on
  // while inactive too, so the rhythm is kept.
  if ((param_->time == 0 && !isFirst) || !IsPeriodOver(deltaTime, param_->time)) return;
  isFirst = false;
  if (!isActiveFlag || param_->spawnObjects.empty()) return;
  for (int i = 0; i < param_->count; ++i) Spawn();
}

void MapBGObjectSpawnObject::Spawn() {
  using engine::GeneralRandom;
  const auto& originals = param_->spawnObjects;
  const int choice = GeneralRandom::Range(0, static_cast<int>(originals.size()));
  engine::SceneObject& copy = engine::Copy(*originals[static_cast<size_t>(choice)], &Owner());
  // Half the screen each way, x from -320 to 320 and y from -568 to 568; without randomFlag the
  // reach is 0 and copies start in the middle.
  const Vector2 reach = kScreen * (param_->randomFlag ? 0.5f : 0);
  copy.SetLocalPosition(
      {GeneralRandom::Range(-reach.x, reach.x), GeneralRandom::Range(-reach.y, reach.y), 0});
  copy.SetLocalScale({1, 1, 1});
  // Switched on last, once it is placed, since the template may be inactive.
  copy.SetActive(true);
}

void MapBGObjectBase::Register() {
  using engine::Registry;
  using Base = MapBGObjectBase;
  // ForceEditorUpdate is virtual, so entering it here also reaches the overrides of the scrolling
  // behaviours.
  Registry::Class<Base, engine::Component>("MapBGObjectBase")
      .Operations<&Base::ForceEditorUpdate>();
  Registry::Class<MapBGObjectAlphaChange, Base>("MapBGObjectAlphaChange");
  Registry::Class<MapBGObjectColorChange, Base>("MapBGObjectColorChange");
  Registry::Class<MapBGObjectAnimation, Base>("MapBGObjectAnimation");
  Registry::Class<MapBGObjectRandom, Base>("MapBGObjectRandom");
  Registry::Class<MapBGObjectScroll, Base>("MapBGObjectScroll");
  Registry::Class<MapBGObjectScroll2, MapBGObjectScroll>("MapBGObjectScroll2");
  Registry::Class<MapBGObjectSpawnObject, Base>("MapBGObjectSpawnObject");
}
