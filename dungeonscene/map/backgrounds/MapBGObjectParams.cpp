#include "dungeonscene/map/backgrounds/MapBGObjectParams.h"

#include "dungeonscene/map/backgrounds/MapBGObjects.h"
#include "engine/object/Registry.h"

void MapBGObjectParamRandom::OnAnimationEvent() {
  if (auto* behaviour = Owner().Get<MapBGObjectRandom>()) behaviour->OnAnimationEvent();
}

void RegisterMapBGObjectParams() {
  using engine::Registry;
  using Param = MapBGObjectParam;
  Registry::Class<Param, engine::Component>("MapBGObjectParam")
      .Field("objectName", &Param::objectName);
  Registry::Class<MapBGObjectParamAlphaChange, Param>("MapBGObjectParamAlphaChange")
      .Field("time", &MapBGObjectParamAlphaChange::time);
  Registry::Class<MapBGObjectParamColorChange, Param>("MapBGObjectParamColorChange")
      .Field("time", &MapBGObjectParamColorChange::time);
  Registry::Class<MapBGObjectParamAnimation, Param>("MapBGObjectParamAnimation");

  using Random = MapBGObjectParamRandom;
  Registry::Class<Random, Param>("MapBGObjectParamRandom")
      .Field("activeFunctionFlag", &Random::activeFunctionFlag)
      .Field("time", &Random::time)
      .Operation<&Random::OnAnimationEvent>("OnAnimationEvent");

  using Scroll = MapBGObjectParamScroll;
  Registry::Class<Scroll, Param>("MapBGObjectParamScroll")
      .Field("activeFunctionFlag", &Scroll::activeFunctionFlag)
      .Field("scrollSpeed", &Scroll::scrollSpeed)
      .Field("rangeFloor", &Scroll::rangeFloor);
  Registry::Class<MapBGObjectParamScroll2, Scroll>("MapBGObjectParamScroll2")
      .Field("adjustUV", &MapBGObjectParamScroll2::adjustUV);

  using Spawn = MapBGObjectParamSpawnObject;
  Registry::Class<Spawn, Param>("MapBGObjectParamSpawnObject")
      .Field("activeFunctionFlag", &Spawn::activeFunctionFlag)
      .Field("spawnObjects", &Spawn::spawnObjects)
      .Field("randomFlag", &Spawn::randomFlag)
      .Field("time", &Spawn::time)
      .Field("count", &Spawn::count)
      .Field("rangeFloor", &Spawn::rangeFloor)
      .Operation<&Spawn::OnAnimationEvent>("OnAnimationEvent");
}
