/*
 * Loads the game's tables through Managers::Bind and checks how that ends and whether the scripts
 * have started after it. The fixture opens the packed store and builds the objects that the
 * loading needs. One test exchanges the store for one without files before it binds. The last does
 * not bind at all: it checks that what Managers keeps by name, and its flag, outlive a second
 * Managers.
 */
#include <gmock/gmock.h>

#include "app/RegisterGame.h"
#include "contentstore/Cfs.h"
#include "contentstore/ResourceCache.h"
#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/stream/Pool.h"
#include "engine/system/Files.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLocalization.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/packing/ContentPacker.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "scripting/host/ScriptMachine.h"
#include "services/icons/VornIconManager.h"
#include "services/sound/SoundManager.h"
#include "startup/flow/Managers.h"
#include "tests/support/Expect.h"

using engine::SceneObject;
using engine::Value;

namespace {

// The first scene's managers, with the game's own content.
class ManagersTest : public testing::TestWithParam<const char*> {
 protected:
  ManagersTest() {
    RegisterGame();
    engine::Engine::Start(engine::Engine::Display::None);
    pqLocalization::SetLocale("en");
    const engine::Path folder = engine::Files::ProgramFolder() / "store";
    _G::Cfs = std::make_shared<Cfs::Cfs>(folder, "", "");
    _G::Cfs->LoadIndex(Packing::PackedIndex(folder));
    SceneObject& top = *SceneObject::Create("Managers");
    managers = &top.Add<Managers>();
    top.Add<StringManager>();
    top.Add<MasterDataManager>();
    top.Add<StageDataManager>();
    top.Add<ExcelDataManager>();
    SceneObject::Create("ResourceCache")->Add<ResourceCache>();
    SceneObject::Create("VornIconManager")->Add<VornIconManager>();
    SceneObject::Create("SoundManager")->Add<SoundManager>();
    host = &SceneObject::Create("ScriptMachine")->Add<ScriptMachine>();
  }
  ~ManagersTest() override {
    // The managers go with the engine, before the store they read from is let go.
    engine::Engine::Stop();
    _G::Cfs = nullptr;
  }

  // How the loading has ended.
  std::string Bind() {
    std::string ending;
    managers->Bind().Subscribe([&] { ending += "done"; }, [&](auto) { ending += "failed"; });
    for (int frame = 0; frame < 20 && ending.empty(); ++frame) {
      engine::Frame::Run(0.1);
      // The pool's work is finished after each frame, so the limit does not depend on how fast the
      // threads are.
      engine::Pool::Finish();
    }
    return ending;
  }

  Managers* managers;
  ScriptMachine* host;
};

// Runs once for each way of loading listed below. The order must hold in all of them: a script
// that ran before the tables were there would find no vorn.
TEST_P(ManagersTest, TheScriptsStartWhenAllTablesAreThere) {
  Configure::Parse("LoadMasterMode=" + std::string(GetParam()));
  EXPECT_EQ(Bind(), "done");
  const Value vorn = host->Execute("GetEyeCatchVorn");
  EXPECT_TRUE(vorn.To<Master::VornTemplate*>()) << "MasterLoading has gone through the vorns";
}
INSTANTIATE_TEST_SUITE_P(Ways, ManagersTest, testing::Values("MultiThread", "TwoThread", ""));

TEST_F(ManagersTest, AFileThatIsLostStopsTheTitle) {
  const std::string index = Packing::PackedIndex(_G::Cfs->LocalRoot);
  const auto broken = std::make_shared<Cfs::Cfs>(engine::Files::CacheFolder() / "broken", "", "");
  // The index is copied under the same hash, so that LoadIndex succeeds. The new store then knows
  // the names of all files but has none of them, and the loading fails at the tables.
  engine::Files::Write(broken->localPathFromHash(index),
                       *engine::Files::Read(_G::Cfs->localPathFromHash(index)));
  broken->LoadIndex(index);
  _G::Cfs = broken;
  EXPECT_EQ(Bind(), "failed");
  // The scripts must not have been loaded after such a failure.
  EXPECT_FALSE(host->HasFunction("MasterLoading"));
}

TEST_F(ManagersTest, KeepsThingsByNameAndOutlivesASecondOne) {
  Managers::SetCacheData("fairy", 1);
  // The later value replaces the first, so "fairy" gives 2 below.
  Managers::SetCacheData("fairy", 2);
  Managers::SetCacheData("stage", 3);
  Managers::ClearCacheData("stage");
  // Clearing a name that was not set is allowed and leaves the others alone.
  Managers::ClearCacheData("missing");
  Managers::SetAutoLoadFlag(false);
  const engine::Ref<SceneObject> second = SceneObject::Create("Managers");
  second->Add<Managers>();
  // The Ref turns false when its object is destroyed: the second Managers removes itself, and the
  // first stays.
  EXPECT_FALSE(second) << "a reboot loads the first scene again";
  // Set to false above; a second Managers that set the flag anew would show here.
  EXPECT_FALSE(Managers::AutoLoadFlag());
  EXPECT_EQ(Managers::GetCacheData("fairy"), Value(2));
  EXPECT_TRUE(Managers::GetCacheData("stage").IsNone());
  Managers::ClearAllCacheData();
  EXPECT_TRUE(Managers::GetCacheData("fairy").IsNone());
}

}  // namespace
