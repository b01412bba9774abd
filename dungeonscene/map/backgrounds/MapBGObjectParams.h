#pragma once

// What a background's maker writes on a layer. `objectName` begins the names of the floor's
// variables that steer it; times are seconds.

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

struct MapBGObjectParam : engine::Component {
  std::string objectName;
};

// NAME_alpha, 0 to 255.
struct MapBGObjectParamAlphaChange : MapBGObjectParam {
  float time = 0;
};

// NAME_col, RRGGBB or RRGGBBAA.
struct MapBGObjectParamColorChange : MapBGObjectParam {
  float time = 0;
};

// NAME_anim plays or stops the layer's clip.
struct MapBGObjectParamAnimation : MapBGObjectParam {};

// The picture jumps to a place of its texture by chance. NAME_active.
struct MapBGObjectParamRandom : MapBGObjectParam {
  bool activeFunctionFlag = true;
  float time = 0;  // 0: only when its clip calls OnAnimationEvent

  void OnAnimationEvent();
};

// NAME_active, NAME_col, and NAME_vec2 ("x:y") for the speed.
struct MapBGObjectParamScroll : MapBGObjectParam {
  bool activeFunctionFlag = true;
  engine::Vector2 scrollSpeed;  // textures a second
  engine::Vector2 rangeFloor;   // how far the map moves for one texture; 0: it does not follow
};

struct MapBGObjectParamScroll2 : MapBGObjectParamScroll {
  engine::Vector2 adjustUV;  // in every 30th of a second, whatever the time scale
};

// Sends out copies, which remove themselves. NAME_active.
struct MapBGObjectParamSpawnObject : MapBGObjectParam {
  bool activeFunctionFlag = true;
  std::vector<engine::Ref<engine::SceneObject>> spawnObjects;
  bool randomFlag = true;  // anywhere on the screen
  float time = 0;          // 0: once
  int count = 1;
  engine::Vector2 rangeFloor;  // how far the map moves for one unit of theirs

  void OnAnimationEvent() {}
};

void RegisterMapBGObjectParams();
