/*
 * Registers the parameter records of background layers with the fields that can be set on them,
 * and hands a clip's event on to the jumping behaviour. The records hold the settings, while
 * MapBGObjectBase::AddAll creates the behaviours that act on them.
 */
#include "dungeonscene/map/backgrounds/MapBGObjectParams.h"

#include "dungeonscene/map/backgrounds/MapBGObjects.h"
#include "engine/object/Registry.h"

void MapBGObjectParamRandom::OnAnimationEvent() {
  // The event arrives at the record, as the behaviour is added only when the layer is built;
  // before that it has no effect.
  if (auto* behaviour = Owner().Get<MapBGObjectRandom>()) behaviour->OnAnimationEvent();
}

void RegisterMapBGObjectParams() {
  using engine::Registry;
  using Param = MapBGObjectParam;
  // The records below name this one as their base and list just the fields they add.
  Registry::Class<Param, engine::Component>("MapBGObjectParam").Fields<&Param::objectName>();
  Registry::Class<MapBGObjectParamAlphaChange, Param>("MapBGObjectParamAlphaChange")
      .Fields<&MapBGObjectParamAlphaChange::time>();
  Registry::Class<MapBGObjectParamColorChange, Param>("MapBGObjectParamColorChange")
      .Fields<&MapBGObjectParamColorChange::time>();
  Registry::Class<MapBGObjectParamAnimation, Param>("MapBGObjectParamAnimation");

  using Random = MapBGObjectParamRandom;
  Registry::Class<Random, Param>("MapBGObjectParamRandom")
      .Fields<&Random::activeFunctionFlag, &Random::time>()
      .Operations<&Random::OnAnimationEvent>();

  using Scroll = MapBGObjectParamScroll;
  Registry::Class<Scroll, Param>("MapBGObjectParamScroll")
      .Fields<&Scroll::activeFunctionFlag, &Scroll::scrollSpeed, &Scroll::rangeFloor>();
  // Based on the plain scroll record, whose speed and range it shares.
  Registry::Class<MapBGObjectParamScroll2, Scroll>("MapBGObjectParamScroll2")
      .Fields<&MapBGObjectParamScroll2::adjustUV>();

  using Spawn = MapBGObjectParamSpawnObject;
  Registry::Class<Spawn, Param>("MapBGObjectParamSpawnObject")
      .Fields<&Spawn::activeFunctionFlag, &Spawn::spawnObjects, &Spawn::randomFlag, &Spawn::time,
              &Spawn::count, &Spawn::rangeFloor>()
      .Operations<&Spawn::OnAnimationEvent>();
}
