/*
 * Steps a sprite through a sorted list of picture names as time passes. RebuildNames copies the
 * matching names from the atlas, OnMotionStep turns the elapsed time into an index, and Show gives
 * that name to the Sprite on the same object. With fewer than two names, nothing moves.
 */
#include "engine/ui/SpriteAnimation.h"

#include <algorithm>

#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/ui/Sprite.h"

namespace engine {

void SpriteAnimation::SetNamePrefix(const std::string& prefix) {
  if (namePrefix_ == prefix) return;
  namePrefix_ = prefix;
  RebuildNames();
}

void SpriteAnimation::RebuildNames() {
  names_.clear();
  const auto* sprite = Owner().Get<Sprite>();
  if (!sprite || !sprite->GetAtlas()) return;
  for (const AtlasSprite& picture : sprite->GetAtlas()->Sprites()) {
    if (picture.name.starts_with(namePrefix_)) names_.push_back(picture.name);
  }
  // Sorted by characters, so "walk10" comes before "walk2"; numbers need leading zeros.
  std::ranges::sort(names_);
}

void SpriteAnimation::Restart() {
  isPlaying_ = true;
  time_ = 0;
  if (!names_.empty()) Show(0);
}

void SpriteAnimation::Show(size_t index) {
  index_ = index;
  auto* sprite = Owner().Get<Sprite>();
  if (!sprite) return;
  sprite->SetSpriteName(names_[index]);
  if (takesPictureSize) sprite->MakePixelPerfect();
}

void SpriteAnimation::OnMotionStep() {
  if (!isPlaying_ || names_.size() < 2 || framesPerSecond_ <= 0) return;
  const float frame = 1 / static_cast<float>(framesPerSecond_);
  time_ += Clock::UnscaledDeltaTime();
  if (time_ <= frame) return;
  // A slow frame skips pictures; it never falls behind.
  const auto passed = static_cast<size_t>(time_ / frame);
  // The rest is kept, so the rate does not drift: at 10 frames a second, 0.25 seconds pass 2
  // pictures and leave 0.05.
  time_ -= static_cast<float>(passed) * frame;
  size_t next = index_ + passed;
  // With 5 names, 3 + 4 = 7 becomes 2 when it loops; otherwise it stops on 4.
  if (next >= names_.size()) {
    isPlaying_ = loops;
    next = loops ? next % names_.size() : names_.size() - 1;
  }
  Show(next);
}

void SpriteAnimation::Register() {
  Registry::Class<SpriteAnimation, Component>("SpriteAnimation")
      .ForScripts()
      .Property<&SpriteAnimation::FramesPerSecond, &SpriteAnimation::SetFramesPerSecond>(
          "framesPerSecond")
      .Property<&SpriteAnimation::NamePrefix, &SpriteAnimation::SetNamePrefix>("namePrefix")
      .Fields<&SpriteAnimation::loops, &SpriteAnimation::takesPictureSize>()
      .Operations<&SpriteAnimation::Play, &SpriteAnimation::Stop, &SpriteAnimation::Restart>();
}

}  // namespace engine
