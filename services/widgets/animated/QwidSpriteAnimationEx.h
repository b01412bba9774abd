#pragma once

// Shows the sprites of an atlas whose names begin with a prefix, once, on unscaled time. The last
// one stays. The widget's own sprite is taken for the first.

#include <functional>
#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {
class Sprite;
}

class QwidSpriteAnimationEx : public engine::Component {
 public:
  int mFPS = 30;
  std::function<void()> endOfPlayDelegate;
  engine::Ref<engine::SceneObject> destroyTarget;  // goes shortly after the end

  int frames() const { return static_cast<int>(mSpriteNames.size()); }
  int framesPerSecond() const { return mFPS; }
  void SetFramesPerSecond(int frames) { mFPS = frames; }
  const std::string& namePrefix() const { return mPrefix; }
  void SetNamePrefix(const std::string& prefix);
  bool isPlaying() const { return mActive; }

  void RebuildSpriteList();
  void Reset();  // plays again

  void OnStart() override { RebuildSpriteList(); }
  void OnFrame() override;

  static void Register();

 private:
  void Show();

  std::string mPrefix;
  engine::Ref<engine::Sprite> mSprite;
  float mDelta = 0;
  int mIndex = 0;
  bool mActive = true;
  std::vector<std::string> mSpriteNames;
};
