/*
 * Builds small scenes by hand to check the components that tie animations, panels and sounds
 * together. Each test adds components to fresh objects, then runs frames of a chosen length or
 * calls an event directly, and looks at what changed. Volumes come from the player's stored
 * settings, which are written before the components that depend on them are added.
 */
#include "engine/audio/AudioSource.h"
#include "engine/audio/ClickSound.h"
#include "engine/motion/ClipPlayer.h"
#include "foundation/store/PlayerPrefs.h"
#include "services/sound/MarloxVoice.h"
#include "services/sound/UIPlaySoundVolume.h"
#include "services/widgets/AnimationExtension.h"
#include "services/widgets/MoveEndClose.h"
#include "tests/services/dialogs/SmallScreen.h"

namespace {

using namespace engine;
using MarloxLib::Qs::PlayerPrefs;

using SoundComponentsTest = SmallScreen;

TEST_F(SoundComponentsTest, TellsTheEndOfAnAnimationOnceToEachWhoWaits) {
  SceneObject* effect = SceneObject::Create("Effect");
  auto& player = effect->Add<ClipPlayer>();
  player.clips = {Clip::Read("length: 0.3\n", "Fade")};
  auto& extension = effect->Add<AnimationExtension>();
  int told = 0;
  int heard = 0;
  extension.OnFinished.Add([&] { ++told; });
  const auto hear = [&] { ++heard; };

  player.Play("Fade");
  // Taken while the clip plays but subscribed to after its end. Such a late subscriber is told at
  // once, so with the direct one heard comes to 2.
  const auto late = extension.Finished();
  extension.Finished().Subscribe(hear);
  Frame::Run(0.25);
  EXPECT_EQ(heard, 0);
  Frame::Run(0.25);
  // At 0.5 s the clip of 0.3 s is over; this extra frame would show it being told a second time.
  Frame::Run(0.25);
  late.Subscribe(hear);
  EXPECT_EQ(heard, 2);
  EXPECT_EQ(told, 1);

  // An animation that stands already has ended.
  extension.Finished().Subscribe(hear);
  Frame::Run(0.1);
  EXPECT_EQ(heard, 3);
}

TEST_F(SoundComponentsTest, SlidingPanelsHideOrShowSomethingElse) {
  SceneObject* panel = SceneObject::Create("Panel");
  SceneObject* next = SceneObject::Create("Next", nullptr, false);
  auto& end = panel->Add<MoveEndClose>();
  end.OnMoveEnd();
  EXPECT_TRUE(panel->IsActive());
  end.autoActiveObject = next;
  end.isClose = true;
  end.OnMoveEnd();
  EXPECT_FALSE(panel->IsActive());
  EXPECT_FALSE(next->IsActive());
  // The first call used up isClose, so the same call now leaves the panel up and shows next.
  panel->SetActive(true);
  end.OnMoveEnd();
  EXPECT_TRUE(panel->IsActive());
  EXPECT_TRUE(next->IsActive());
}

TEST_F(SoundComponentsTest, ClicksAndVoicesFollowTheVolumesOfThePlayer) {
  PlayerPrefs::Reset();
  PlayerPrefs::SetFloat("volumeSE", 0.3f);
  SceneObject* button = SceneObject::Create("Button");
  auto& click = button->Add<ClickSound>();
  button->Add<UIPlaySoundVolume>().targetType = UIPlaySoundVolume::TargetType::SE;
  Frame::Run(0.1);
  EXPECT_EQ(click.volume, 0.3f);

  for (const float volume : {0.01f, 0.0f}) {
    PlayerPrefs::SetFloat("volumeVOICE", volume);
    SceneObject* fairy = SceneObject::Create("Fairy");
    auto& source = fairy->Add<AudioSource>();
    // One second of samples, so a frame of 0.1 s cannot reach the end and be mistaken for a source
    // that did not start.
    source.SetClip(std::make_shared<AudioClip>("", std::vector<float>(8000), 1, 8000));
    fairy->Add<MarloxVoice>();
    Frame::Run(0.1);
    EXPECT_EQ(source.IsPlaying(), volume > 0);
    EXPECT_EQ(source.Volume(), 1);
  }
}

}  // namespace
