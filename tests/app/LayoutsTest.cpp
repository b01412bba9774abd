// Every layout of the content, as the game reads it: no mistakes, all sprites there, and every text
// translated and in its place in both languages.

#include <set>

#include <gmock/gmock.h>

#include "app/RegisterGame.h"
#include "engine/Engine.h"
#include "engine/layout/Layout.h"
#include "engine/object/Registry.h"
#include "engine/resource/Bundle.h"
#include "engine/resource/BundleFile.h"
#include "engine/screen/ScreenFaults.h"
#include "engine/stream/Pool.h"
#include "engine/ui/Label.h"
#include "foundation/locale/pqLang.h"
#include "foundation/text/Text.h"
#include "tests/support/SourceFolder.h"

namespace engine {
namespace {

class LayoutsTest : public testing::Test {
 protected:
  LayoutsTest() {
    RegisterEngine();
    RegisterGame();
    Pool::UseThreads(false);
    pqLang::Enable(true);
  }
  ~LayoutsTest() override {
    pqLang::Enable(false);
    Resources::Clear();
  }

  static std::vector<Path> LayoutsIn(const Path& folder) {
    std::vector<Path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (entry.path().extension() == ".layout") files.push_back(entry.path());
    }
    return files;
  }

  // A template or a panel may name what only its users have; it is checked with them.
  static std::set<Path> UsedByOthers(const Path& content) {
    std::set<Path> used;
    for (const Path& file : LayoutsIn(content)) {
      const std::string text = *Files::Read(file);
      for (size_t at = 0; (at = text.find(" from ", at)) != text.npos;) {
        at += std::string_view(" from ").size();
        used.insert(content / "resources" /
                    (text.substr(at, text.find('\n', at) - at) + ".layout"));
      }
    }
    return used;
  }

  void ExpectNoFaults(SceneObject& tree) const {
    const std::vector<Label*> labels = tree.GetAllInChildren<Label>(true);
    for (const bool isEnglish : {false, true}) {
      if (labels.empty() && isEnglish) break;
      pqLang::Use(isEnglish ? english : japanese);
      for (Label* label : labels) label->SetPhrase(label->Phrase());
      EXPECT_THAT((ScreenFaults{true, isEnglish}.Of(tree)), testing::IsEmpty());
    }
  }

  const Path content = SourceFolder() / "content";
  const pqLang::Translations english = pqLang::ReadEmbedTable("en");
  const pqLang::Translations japanese = pqLang::ReadEmbedTable("jp");
};

TEST_F(LayoutsTest, ThoseOfTheProgramAreSound) {
  const std::set<Path> used = UsedByOthers(content);
  for (const Path& file : LayoutsIn(content / "resources")) {
    if (used.contains(file)) continue;
    try {
      for (SceneObject* tree : Layout::Read(*Files::Read(file), file.string(), Resources::Find)) {
        ExpectNoFaults(*tree);
        tree->DestroyNow();
      }
    } catch (const TextError& error) {
      ADD_FAILURE() << error.what();
    }
  }
}

TEST_F(LayoutsTest, ThoseOfBundlesAreSound) {
  const Path packed = Files::CacheFolder() / "bundle";
  for (const Path& entry : Files::List(content / "bundles")) {
    if (entry.string().ends_with("Atlas")) continue;  // large, and made by programs
    const bool isFolder = std::filesystem::is_directory(entry);
    if (isFolder ? LayoutsIn(entry).empty() : entry.extension() != ".layout") continue;
    std::vector<BundleFile> files;
    for (const Path& file : isFolder ? Files::List(entry) : std::vector{entry}) {
      files.push_back({file.filename(), Files::Read(file).value_or("")});
    }
    Files::Write(packed, PackBundle(files));
    std::shared_ptr<Bundle> bundle;
    Bundle::Load(packed).Subscribe([&](const std::shared_ptr<Bundle>& read) { bundle = read; });
    Pool::Finish();
    ASSERT_TRUE(bundle) << entry;
    for (const Bundle::Asset& asset : bundle->Assets()) {
      if (const auto tree = bundle->Find<SceneObject>(asset.name)) ExpectNoFaults(*tree);
    }
  }
}

// A class that nothing puts on an object is a screen that was forgotten, or code that can go.
TEST_F(LayoutsTest, EveryComponentStandsInOneOrIsAddedByCode) {
  std::set<std::string, std::less<>> used = {
      "DontDestroyParent", "ResourceRefcountBehaviour", "PlacementManager", "DummyFrame",
      "DialogManager+Singleton", "SoundInfo", "Qwid_RenderQueueManager", "WebApiManager",
      "QwidMapUISprite",
      // Each for its class of parameters, which stands in the layout.
      "MapBGObjectAlphaChange", "MapBGObjectColorChange", "MapBGObjectAnimation",
      "MapBGObjectRandom", "MapBGObjectScroll2", "MapBGObjectSpawnObject"};
  for (const Path& file : LayoutsIn(content)) {
    const std::string text = *Files::Read(file);
    for (std::string_view line : Split(text, "\n")) {
      line = Trim(line);
      // A template may take the class of its frame as this parameter.
      if (line.starts_with("manager: ")) line.remove_prefix(line.find(' ') + 1);
      if (line.find(' ') == line.npos) used.emplace(line);
    }
  }
  for (const ClassInfo* info : Registry::All()) {
    if (info->base) used.insert(info->base->name);
  }
  for (const ClassInfo* info : Registry::All()) {
    if (!info->createComponent) continue;
    EXPECT_TRUE(used.contains(info->name) || used.contains(info->SimpleName())) << info->name;
  }
}

}  // namespace
}  // namespace engine
