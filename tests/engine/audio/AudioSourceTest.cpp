/*
 * Checks how components that play sounds behave when their object is hidden or destroyed: an
 * AudioSource falls silent with its object, while a ClickSound plays on.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/ClickSound.h"
#include "engine/layout/Layout.h"
#include "engine/object/Calls.h"
#include "engine/object/SceneObject.h"

namespace engine {
namespace {

TEST(AudioSourceTest, PlaysByNameAndStopsWhenHidden) {
  RegisterEngine();
  SceneObject* object = SceneObject::Create("Voice");
  AudioSource& source = object->Add<AudioSource>();
  // One second of silence, long enough that only hiding the object can end it here.
  source.SetClip(std::make_shared<AudioClip>("", std::vector<float>(8000), 1, 8000));
  Send(*object, "Play");
  EXPECT_TRUE(source.IsPlaying());
  object->SetActive(false);
  EXPECT_FALSE(source.IsPlaying());
  object->DestroyNow();
}

// A click is heard to its end, though its object goes at once.
TEST(ClickSoundTest, OutlivesItsObject) {
  RegisterEngine();
  SceneObject* object =
      Layout::ReadTemplate("object Close\n  ClickSound\n    volume: 0.5\n", "close", {});
  ClickSound& sound = *object->Get<ClickSound>();
  sound.clip = std::make_shared<AudioClip>("", std::vector<float>(4, 0.5f), 1, 48000);
  sound.OnClick();
  object->DestroyNow();
  std::vector<float> heard(8);
  Voice::Mix(heard, 48000);
  // Eight values are four stereo frames. Each of the four mono samples goes to both sides, at 0.5
  // times the volume 0.5.
  EXPECT_EQ(heard, std::vector<float>(8, 0.25f));
}

}  // namespace
}  // namespace engine
