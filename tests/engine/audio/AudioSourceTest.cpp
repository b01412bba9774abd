#include "engine/audio/AudioSource.h"

#include <gtest/gtest.h>

#include "engine/object/BaseClasses.h"
#include "engine/object/Calls.h"
#include "engine/object/SceneObject.h"

namespace engine {
namespace {

TEST(AudioSourceTest, PlaysByNameAndStopsWhenHidden) {
  RegisterBaseClasses();
  AudioSource::Register();
  SceneObject* object = SceneObject::Create("Voice");
  AudioSource& source = object->Add<AudioSource>();
  source.SetClip(std::make_shared<AudioClip>("", std::vector<float>(8000), 1, 8000));
  Send(*object, "Play");
  EXPECT_TRUE(source.IsPlaying());
  object->SetActive(false);
  EXPECT_FALSE(source.IsPlaying());
  object->DestroyNow();
}

}  // namespace
}  // namespace engine
