/*
 * Steps a sprite through the atlas names that share a prefix. The sorted list is built at the
 * start and when the prefix changes; each frame adds its time and moves on by at most one picture.
 * After the last the run turns itself off until Reset.
 */
#include "services/widgets/animated/QwidSpriteAnimationEx.h"

#include <algorithm>

#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/ui/Sprite.h"

void QwidSpriteAnimationEx::SetNamePrefix(const std::string& prefix) {
  if (prefix == mPrefix) return;
  mPrefix = prefix;
  RebuildSpriteList();
}

void QwidSpriteAnimationEx::RebuildSpriteList() {
  if (!mSprite) mSprite = Owner().Get<engine::Sprite>();
  mSpriteNames.clear();
  if (!mSprite || !mSprite->GetAtlas()) return;
  for (const engine::AtlasSprite& sprite : mSprite->GetAtlas()->Sprites()) {
    if (sprite.name.starts_with(mPrefix)) mSpriteNames.push_back(sprite.name);
  }
  // The order is that of the characters: "a10" comes before "a2", so numbers need leading zeros.
  std::sort(mSpriteNames.begin(), mSpriteNames.end());
}

void QwidSpriteAnimationEx::Reset() {
  mActive = true;
  mIndex = 0;
  if (!mSpriteNames.empty()) Show();
}

void QwidSpriteAnimationEx::Show() {
  if (!mSprite) return;
  mSprite->SetSpriteName(mSpriteNames[mIndex]);
  mSprite->MakePixelPerfect();
}

void QwidSpriteAnimationEx::OnFrame() {
  // With one sprite or none the run never ends, so the delegate stays silent and isPlaying stays
  // true.
  if (!mActive || frames() <= 1 || mFPS <= 0) return;
  mDelta += engine::Clock::UnscaledDeltaTime();
  const float rate = 1.0f / mFPS;
  if (mDelta <= rate) return;
  // The rest is kept: at 30 a second, a frame of 0.1 s moves on by one picture and leaves 0.067 s.
  mDelta -= rate;
  if (++mIndex < frames()) return Show();

  mIndex = 0;
  mActive = false;
  // A copy is called, so the delegate may replace itself while it runs.
  if (const auto told = endOfPlayDelegate) told();
  if (destroyTarget) destroyTarget->DestroyAfter(0.1f);
}

void QwidSpriteAnimationEx::Register() {
  using Self = QwidSpriteAnimationEx;
  engine::Registry::Class<Self, engine::Component>("QwidSpriteAnimationEx")
      .Fields<&Self::mFPS, &Self::mPrefix, &Self::destroyTarget>()
      .Property<&Self::frames>("frames")
      .Property<&Self::isPlaying>("isPlaying")
      .Operations<&Self::RebuildSpriteList, &Self::Reset>();
}
