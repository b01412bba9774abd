// The sound list is read on a worker while the screens before the title have sounds.

#include <atomic>
#include <thread>

#include "masterdata/tables/meta/SoundList.h"
#include "services/sound/SoundManager.h"
#include "tests/contentstore/TestStore.h"
#include "tests/masterdata/TestRows.h"
#include "tests/services/dialogs/SmallScreen.h"

namespace {

using SoundBindingTest = SmallScreen;

// One thread binds the list again and again while this one plays, stops and looks up sounds, so a
// lookup can fall into the middle of a binding.
TEST_F(SoundBindingTest, DoesNotDisturbWhatPlays) {
  TestStore files;
  files.Add("a-sound_list.pb", ListOf<Master::SoundList>({{{"name", "hit"}, {"filename", "{}"}}}));
  files.Install();
  auto& manager = engine::SceneObject::Create("SoundManager")->Add<SoundManager>();
  // The first binding is done before the worker starts, so "hit" must be found from the first turn
  // of the loop on.
  manager.Bind();
  std::atomic<bool> isBound = false;
  std::thread worker([&] {
    for (int i = 0; i < 100; ++i) manager.Bind();
    isBound = true;
  });
  while (!isBound) {
    SoundManager::PlaySE("hit");
    SoundManager::StopBGM();
    EXPECT_TRUE(manager.GetSoundList("hit"));
  }
  worker.join();
}

}  // namespace
