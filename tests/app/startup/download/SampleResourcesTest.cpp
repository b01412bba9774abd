/*
 * Loads all bundles that the packed index lists and checks that they have assets, so that a broken
 * one is found here by its name.
 */
#include <gmock/gmock.h>

#include "app/RegisterGame.h"
#include "contentstore/Cfs.h"
#include "engine/Engine.h"
#include "engine/resource/Bundle.h"
#include "engine/stream/Pool.h"
#include "masterdata/packing/ContentPacker.h"

namespace {

using engine::Bundle;
using engine::Files;

// What makers of content write is read only when the game needs it: here all of it is.
class SampleResourcesTest : public testing::Test {
 protected:
  SampleResourcesTest() {
    RegisterGame();
    engine::Engine::Start(engine::Engine::Display::None);
    // Without threads, one Deliver after Load is enough to bring the result.
    engine::Pool::UseThreads(false);
  }
  ~SampleResourcesTest() override { engine::Engine::Stop(); }
};

TEST_F(SampleResourcesTest, EveryBundleCanBeLoaded) {
  const engine::Path folder = Files::ProgramFolder() / "store";
  Cfs::marloxCfs store(folder, "", "");
  store.LoadIndex(Packing::PackedIndex(folder));
  int listed = 0, loaded = 0;
  for (const auto& [name, file] : store.bucket().Files) {
    if (!name.ends_with(".ab")) continue;
    SCOPED_TRACE(name);
    ++listed;
    Bundle::Load(folder / file.Hash).Subscribe([&](const std::shared_ptr<Bundle>& bundle) {
      EXPECT_FALSE(bundle->Assets().empty());
      ++loaded;
    });
    engine::Pool::Deliver();
    // Compared inside the loop, so that the trace names the bundle whose loading did not report
    // success.
    EXPECT_EQ(loaded, listed);
  }
  // An index without bundles would otherwise pass unnoticed.
  EXPECT_GT(listed, 0);
}

}  // namespace
