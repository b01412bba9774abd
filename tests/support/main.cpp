// The main program of every test program. Each case gets empty folders of its own, which are
// removed after it.

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

#include <gmock/gmock.h>

#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "tests/support/Expect.h"

namespace {

class OwnFolders : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override {
    std::string pattern = temporary_ / "tavrolin-test-XXXXXX";
    if (!mkdtemp(pattern.data())) throw std::runtime_error("no temporary folder for tests");
    top_ = pattern;
    for (const char* name : {"persistent", "cache", "temporary"}) {
      std::filesystem::create_directory(top_ / name);
    }
    setenv("TMPDIR", (top_ / "temporary").c_str(), 1);
    CopyProgramFolder();
    engine::Files::SetFolders(top_ / "persistent", top_ / "cache", top_ / "program");
  }

  // A test may add to what came with the program, and change it. The game's settings stay behind:
  // a test says itself which ones it needs, and holds when the game is tuned.
  void CopyProgramFolder() const {
    namespace fs = std::filesystem;
    fs::create_directory(top_ / "program");
    if (!fs::exists(program_)) return;
    for (const auto& entry : fs::directory_iterator(program_)) {
      const fs::path copy = top_ / "program" / entry.path().filename();
      if (copy.filename() == "Misc") continue;
      const bool isLarge = copy.filename() == "fonts" || copy.filename() == "store";
      if (isLarge) {
        fs::create_directory_symlink(entry.path(), copy);
      } else {
        fs::copy(entry.path(), copy, fs::copy_options::recursive);
      }
    }
  }

  void OnTestEnd(const testing::TestInfo&) override {
    engine::Log::Deliver();
    std::filesystem::remove_all(top_);
  }

  const std::filesystem::path temporary_ = std::filesystem::temp_directory_path();
  const std::filesystem::path program_ = engine::Files::ProgramFolder();
  std::filesystem::path top_;
};

}  // namespace

// Where there is a display but no D-Bus session, libdbus leaves a block behind.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus"; }

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new OwnFolders);
  ExpectErrors::FailOnOthers();
  return RUN_ALL_TESTS();
}
