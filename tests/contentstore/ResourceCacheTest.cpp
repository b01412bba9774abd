/*
 * Tests the resource cache from a name such as "Icons#Panel" to the object it yields, with bundles
 * coming from a TestContentServer through the content store. The fixture builds a small scene with
 * a ResourceCache in it, loads the index and leaves the bundles to be fetched by the tests. Get()
 * runs a few frames and hands back what arrived; References() shows how many holders an entry has.
 * The later tests follow those counts through copying, destroying, timed release and a change of
 * scene.
 */
#include <gmock/gmock.h>

#include "contentstore/RegisterContentStore.h"
#include "contentstore/ResourceCache.h"
#include "contentstore/ResourceRefcountBehaviour.h"
#include "engine/Engine.h"
#include "engine/draw/Texture.h"
#include "engine/frame/Frame.h"
#include "engine/layout/Copy.h"
#include "engine/resource/BundleFile.h"
#include "engine/scene/Scenes.h"
#include "engine/stream/Pool.h"
#include "engine/system/Clock.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "tests/contentstore/TestContentServer.h"

namespace {

using engine::Atlas;
using engine::Files;
using engine::Frame;
using engine::Ref;
using engine::Resources;
using engine::SceneObject;
using testing::HasSubstr;

// Exists for its initializer, which runs once while the program's statics are set up. The layouts
// below name components such as Label as text, so these must be registered before a layout is
// read.
const bool registered = [] {
  engine::RegisterEngine();
  RegisterContentStore();
  return true;
}();

constexpr const char* kAtlas = "object Icons\n  Atlas\n";

class ResourceCacheTest : public testing::Test {
 protected:
  ResourceCacheTest() {
    Frame::Add(Frame::Step::Results, &engine::WebRequest::Poll);
    Frame::Add(Frame::Step::Results, &engine::Pool::Deliver);
    // Without worker threads the work does not depend on real time, so a fixed number of frames is
    // enough for results to arrive.
    engine::Pool::UseThreads(false);
    server.Add("Android/icons.ab",
               engine::PackBundle({{"Icons.layout", kAtlas},
                                   {"Panel.layout", "object Panel\n  Label\n    text: plain\n"},
                                   {"Text.txt", "a text"}}));
    // A variant of the bundle for the locale "en", holding only the panel. Its text tells the
    // tests which of the two was loaded.
    server.Add(
        "Android/en_icons.ab",
        engine::PackBundle({{"Panel.layout", "object Panel\n  Label\n    text: English\n"}}));
    server.Install();
    _G::Cfs->DownloadIndex().Subscribe();
    Frame::Run(0.1, 3);
    Files::Write(Files::ProgramFolder() / "Common/Frame.layout", "object Frame\n");

    // The scene stays inactive until Container is set, so the cache finds it when it starts. The
    // child "Barrier" thereby becomes a resource that needs no file.
    SceneObject* scene = SceneObject::Create("Scene", nullptr, false);
    SceneObject* container = SceneObject::Create("Preloaded", scene);
    SceneObject::Create("Barrier", container);
    scene->Add<ResourceCache>().Container = container;
    scene->SetActive(true);
  }
  ~ResourceCacheTest() override {
    // Objects go before the resources they use, and both before the member `server`, whose
    // destructor resets _G::Cfs.
    engine::Scenes::Clear();
    Resources::Clear();
    engine::Clock::Reset();
    Frame::RemoveServices();
  }

  // What arrives within a few frames: none for nothing, and the error in `problem`.
  template <class T>
  std::optional<T> Get(const engine::Stream<T>& stream) {
    std::optional<T> result;
    problem.clear();
    const auto fail = [this](std::exception_ptr error) {
      try {
        std::rethrow_exception(error);
      } catch (const std::exception& known) {
        problem = known.what();
      }
    };
    stream.Subscribe([&](const T& value) { result = value; }, fail);
    Frame::Run(0.01, 6);
    return result;
  }

  static int References(const char* name) {
    const auto& bundles = ResourceCache::Instance()->Bundles;
    const auto found = bundles.find(name);
    // -1 means there is no entry, which differs from 0: loaded, but held by nobody.
    return found == bundles.end() ? -1 : found->second->RefCount;
  }

  TestContentServer server;
  std::string problem;
};

TEST_F(ResourceCacheTest, SplitsNamesAtTheFirstSeparator) {
  using Parts = std::pair<std::string, std::string>;
  // A name without a separator is both bundle and asset. Otherwise the first # or $ splits it and
  // later ones belong to the asset: "A$b#c" gives "A" and "b#c".
  EXPECT_EQ(ResourceCache::SplitResourceName("A/B"), Parts("A/B", "A/B"));
  EXPECT_EQ(ResourceCache::SplitResourceName("A#b#c"), Parts("A", "b#c"));
  EXPECT_EQ(ResourceCache::SplitResourceName("A$b#c"), Parts("A", "b#c"));
}

TEST_F(ResourceCacheTest, FindsBundlesProgramFilesAndObjectsOfTheScene) {
  const auto atlas = Get(ResourceCache::LoadAndRefCountAsComponent<Atlas>(
      "Icons", *ResourceCache::Instance()->Container));
  // Two questions: whether a value came at all, and whether the reference in it points to
  // something.
  ASSERT_TRUE(atlas && *atlas);
  EXPECT_EQ((*Get(ResourceCache::Load<engine::TextResource>("Icons#Text")))->text, "a text");
  EXPECT_EQ((*Get(ResourceCache::Load<SceneObject>("Common/Frame")))->name, "Frame");
  // An object of the scene is copied, and the part after the separator plays no role for it.
  EXPECT_EQ((*Get(ResourceCache::Create("Barrier#any")))->name, "Barrier(Clone)");
  // Asking for the wrong type here gives an empty reference, whereas in a bundle it is an error,
  // as "Icons#Text" shows below.
  EXPECT_FALSE(*Get(ResourceCache::Load<engine::Texture>("Barrier")));
  EXPECT_TRUE((*Get(ResourceCache::LoadBundle("Icons")))->FindComponent<engine::Label>());

  Get(ResourceCache::Load<SceneObject>("Icons#Text"));
  EXPECT_EQ(problem, "asset not Text found in Icons");
  Get(ResourceCache::Create("Nowhere"));
  EXPECT_EQ(problem, "empty resource Nowhere");
  for (const char* name : {"Icons#Text", "Common/Frame", "Barrier"}) {
    EXPECT_TRUE(ResourceCache::Exists(name)) << name;
  }
  EXPECT_FALSE(ResourceCache::Exists("Nowhere"));
}

TEST_F(ResourceCacheTest, DownloadsABundleOnceAndInThePlayersLanguage) {
  // Forgets the requests for the index, so that the count below covers bundles only.
  server.asked.clear();
  pqLocalization::SetLocale("en");
  const auto first = ResourceCache::CreateAsComponent<engine::Label>("Icons#Panel");
  const auto second = Get(ResourceCache::Load<SceneObject>("Icons#Panel"));
  EXPECT_EQ((*Get(first))->Text(), "English");
  EXPECT_TRUE(*second);
  // Both loads need the same bundle and share one request.
  EXPECT_EQ(server.asked.size(), 1u);
}

TEST_F(ResourceCacheTest, WhatIsLoadedArrivesInsideTheCallUnlessResultsAreDelayed) {
  Get(ResourceCache::LoadBundle("Icons"));
  bool arrived = false;
  const auto load = [&] {
    // Set back on each call, so that true can only come from a callback that ran inside Subscribe.
    arrived = false;
    ResourceCache::LoadBundle("Icons").Subscribe([&](const auto&) { arrived = true; });
    return arrived;
  };
  EXPECT_TRUE(load());
  Resources::SetResultsDelayed(true);
  EXPECT_FALSE(load());
  Frame::Run(0.1);
  EXPECT_TRUE(arrived);
  // The switch is global and would delay results in later tests.
  Resources::SetResultsDelayed(false);
}

TEST_F(ResourceCacheTest, ADamagedFileIsFetchedOnceMore) {
  Get(ResourceCache::LoadBundle("Icons"));
  // Drops the loaded bundle; otherwise the next load would not touch the file.
  ResourceCache::ReleaseAllForce();
  const engine::Path file = _G::Cfs->LocalPathFromFile("Android/icons.ab");
  const std::string bytes = Files::Read(file).value();
  // The same size with other bytes, so the damage shows only on reading. The load then has to
  // fetch the file again, which the last check confirms.
  Files::Write(file, std::string(bytes.size(), 'x'));
  EXPECT_TRUE(Get(ResourceCache::Load<SceneObject>("Icons#Panel"))) << problem;
  EXPECT_EQ(Files::Read(file), bytes);
}

TEST_F(ResourceCacheTest, AFailedDownloadIsAnError) {
  server.forged[Cfs::ServedPath(_G::Cfs->bucket().Files.at("Android/icons.ab").Hash)] = "";
  const auto loading = ResourceCache::LoadBundle("Icons");
  // 3.6 seconds let the attempts run out before Get, whose own frames would be too short.
  Frame::Run(0.3, 12);
  EXPECT_FALSE(Get(loading));
  EXPECT_THAT(problem, HasSubstr("wrong size"));

  server.forged.clear();
  ResourceCache::ReleaseAll(100);  // what has failed does not wait for its time
  EXPECT_TRUE(Get(ResourceCache::LoadBundle("Icons")));
}

TEST_F(ResourceCacheTest, ADownloadThatARestartCancelsEndsWithoutAnError) {
  std::string heard;
  ResourceCache::LoadBundle("Icons").Subscribe([&] { heard += "value"; },
                                               [&](std::exception_ptr) { heard += "error"; },
                                               [&] { heard += "end"; });
  // No frame has run since the load began, so the download is still open. Its listener hears the
  // end alone, neither value nor error.
  _G::Cfs->CancelDownload();
  Frame::Run(0.01, 6);
  EXPECT_EQ(heard, "end");
}

TEST_F(ResourceCacheTest, ReferencesEndWithTheirObjects) {
  const auto made = *Get(ResourceCache::Create("Icons#Panel"));
  EXPECT_EQ(References("Icons"), 1);
  // A copy counts as a holder of its own, so the count rises with it and falls when it is
  // destroyed.
  SceneObject& copy = engine::Copy(*made);
  EXPECT_EQ(References("Icons"), 2);
  SceneObject* owner = SceneObject::Create("Owner", nullptr, false);
  Get(ResourceCache::LoadAndRefCount<SceneObject>("Icons#Panel", *owner));
  EXPECT_EQ(References("Icons"), 3);
  // Changing the target gives up the old bundle and takes the new one: Icons goes from 3 to 2.
  // Barrier goes from 1 to 2, since it has one reference from the start.
  owner->Get<ResourceRefcountBehaviour>()->SetTargetResource(
      ResourceCache::Instance()->Bundles["Barrier"]);
  EXPECT_EQ(References("Icons"), 2);
  EXPECT_EQ(References("Barrier"), 2);

  // The owner is destroyed before this load is listened to, so the result must be dropped quietly
  // and must not leave a reference behind.
  const auto late = ResourceCache::LoadAndRefCount<SceneObject>("Icons#Panel", *owner);
  for (SceneObject* object : {made.Get(), &copy, owner}) object->Destroy();
  Frame::Run(0.01);
  EXPECT_FALSE(Get(late));
  EXPECT_EQ(problem, "");
  EXPECT_EQ(References("Icons"), 0);
  EXPECT_EQ(References("Barrier"), 1);
}

TEST_F(ResourceCacheTest, WhatNobodyHoldsGoesAfterAWhileOrWithTheScene) {
  // What nobody holds goes after 2 seconds, looked for once a second, so it can take about 3.
  Configure::Parse("ResourceCache.AutoReleaseDelay=2\nResouceCache.CheckInterval=1");
  const Ref<SceneObject> panel = *Get(ResourceCache::Load<SceneObject>("Icons#Panel"));
  // 1.5 seconds, short of the delay: the entry stays with no holders. The 8 frames below bring the
  // total to 3.5, past the delay and one interval.
  Frame::Run(0.25, 6);
  EXPECT_EQ(References("Icons"), 0);
  EXPECT_TRUE(panel);
  Frame::Run(0.25, 8);
  EXPECT_EQ(References("Icons"), -1);
  // The reference does not hold the bundle; it turns empty when the panel is unloaded.
  EXPECT_FALSE(panel);
  EXPECT_EQ(References("Barrier"), 1);

  const auto held = *Get(ResourceCache::LoadBundle("Icons"));
  held->IncRef();
  // Neither a release without delay nor one by name may take what is still held.
  ResourceCache::ReleaseAll(0);
  ResourceCache::Release("Icons");
  EXPECT_EQ(References("Icons"), 1);
  held->DecRef();
  ResourceCache::ReleaseAll(0);
  EXPECT_EQ(References("Icons"), -1);
  EXPECT_EQ(References("Barrier"), 1);
  ResourceCache::ReleaseAllForce();
  EXPECT_EQ(References("Barrier"), 1);  // it stands in the scene, and is there again
  // Configure outlives the test, so the long times are set again for the tests that follow.
  Configure::Parse("ResourceCache.AutoReleaseDelay=120\nResouceCache.CheckInterval=120");
}

TEST_F(ResourceCacheTest, AChangeOfSceneEndsTheLoadsOfBundlesThatItsObjectsWaitFor) {
  std::string heard;
  const auto wait = [&](const auto& loading, const std::string& name) {
    // `name` is copied into the callbacks because they run after wait() has returned; `heard`
    // outlives them and is shared.
    loading.Subscribe([&heard, name] { heard += name + " "; }, {},
                      [&heard, name] { heard += name + " ends "; });
  };
  wait(ResourceCache::LoadBundle("Icons"), "bundle");
  wait(ResourceCache::LoadBundle("Common/Frame"), "program");
  ResourceCache::ReleaseAll(0);
  // The end comes inside ReleaseAll, without a frame and without a value. The load of the program
  // file goes on and delivers later.
  EXPECT_EQ(heard, "bundle ends ");
  Frame::Run(0.01, 6);
  EXPECT_EQ(heard, "bundle ends program program ends ");

  heard.clear();
  // This variant survives the release: value and end both arrive, and the bundle is there without
  // a holder.
  wait(ResourceCache::LoadBundleAcrossScenes("Icons"), "bundle");
  ResourceCache::ReleaseAll(0);
  Frame::Run(0.01, 6);
  EXPECT_EQ(heard, "bundle bundle ends ");
  EXPECT_EQ(References("Icons"), 0);
}

TEST_F(ResourceCacheTest, ADownloadMayTakeLongerThanWhatNobodyHoldsIsKept) {
  Configure::Parse("ResourceCache.AutoReleaseDelay=2\nResouceCache.CheckInterval=1");
  server.isSilent = true;
  bool isThere = false;
  ResourceCache::Load<SceneObject>("Icons#Panel").Subscribe([&] { isThere = true; });
  // Five seconds without an answer, more than delay and interval together. A bundle still on its
  // way has no holder either, but must not be released as unused.
  Frame::Run(0.25, 20);
  server.isSilent = false;
  Frame::Run(0.01, 6);
  EXPECT_TRUE(isThere);
  Configure::Parse("ResourceCache.AutoReleaseDelay=120\nResouceCache.CheckInterval=120");
}

}  // namespace
