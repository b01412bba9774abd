// The program that players start.

#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <string_view>

#include "app/RegisterGame.h"
#include "engine/Engine.h"
#include "engine/device/Devices.h"
#include "engine/frame/Frame.h"
#include "engine/object/MemberList.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "engine/system/LogOutput.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqConstant.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/scene/SceneNames.h"
#include "media/Media.h"
#include "services/device/DesktopMeeting.h"
#include "services/dialogs/CommonDialog.h"
#include "services/dialogs/ScreenPrompt.h"
#include "services/screens/WindowManager.h"
#include "startup/boot/InitializeManager.h"

using engine::Engine;

namespace {

constexpr const char* kTitle = "Tavrolin";
constexpr const char* kUsage =
    R"(usage: tavrolin [LINK]           plays in a window, and follows a tavrolin:// link
       tavrolin --picture FILE   plays without a display up to the title, and saves what it shows
       tavrolin --members CLASS  lists what layouts and scripts reach of a class
)";

// Needs the registration only, not a started engine. The full name is tried first; failing that,
// the first class with this simple name wins, because info is set from then on.
int ListMembers(const char* name) {
  RegisterGame();
  const engine::ClassInfo* info = engine::Registry::Find(name);
  for (const engine::ClassInfo* one : engine::Registry::All()) {
    if (!info && one->SimpleName() == name) info = one;  // "EnemyClass" for "RogueLib.EnemyClass"
  }
  if (!info) throw engine::Error("there is no class " + std::string(name));
  std::cout << engine::MemberList(*info);
  return 0;
}

// Each caller has settled the folders before this. The start scene is loaded last, when the
// classes that its layout may name are registered and the media and the prompt are in place.
void Start(Engine::Display display) {
  if (!Configure::GetBool("Dev")) engine::PrintLogFrom(engine::LogKind::Error);
  Engine::Start(display, kTitle);
  RegisterGame();
  Engine::SetIcon("Common/Icon");
  UseMedia();
  UseDesktopMeeting();
  engine::Devices::Get().prompt = std::make_unique<ScreenPrompt>();
  engine::Scenes::LoadAtOnce(scenes::kStart);
}

// A folder for what this game keeps, so that it changes nobody else's.
class OwnFolder {
 public:
  OwnFolder() {
    // mkdtemp writes the real name over the six X's, so it needs a string of its own to change.
    std::string name = std::filesystem::temp_directory_path() / "tavrolin-XXXXXX";
    if (!mkdtemp(name.data())) throw engine::Error("there is no room for a temporary folder");
    folder_ = name;
    engine::Files::SetFolders(folder_ / "persistent", folder_ / "cache",
                              engine::Files::ProgramFolder());
  }
  ~OwnFolder() {
    // The overload with an error code does not throw, which a destructor must not do; a folder
    // that cannot be removed stays behind.
    std::error_code ignored;
    std::filesystem::remove_all(folder_, ignored);
  }

 private:
  engine::Path folder_;
};

int Play() {
  Start(Engine::Display::Window);
  const int status = Engine::Run();
  Engine::Stop();
  return status;
}

int TellThatItRuns() {
  std::cerr << kTitle << ": the game is running already\n";
  // Called for its effect, and before OwnFolder turns the engine to an empty folder, where the
  // player's choice could not be found.
  pqLocalization::Locale();  // as it is set there
  const OwnFolder folder;
  // Has to be set before Play, which loads the first scene.
  InitializeManager::isSecondGame = true;
  return Play();
}

bool IsTitleOpen() {
  return engine::Scenes::CurrentName() == scenes::kTitle && !WindowManager::IsScreenLocked();
}

// Ends the game when nothing has happened for a second: the title is open, or the game tells of a
// problem and waits for an answer that nobody will give.
class QuitWhenStill {
 public:
  // Runs once a frame. While something still goes on, lastChange_ moves along with the clock. If
  // the title opens at 12.0 seconds it stays there, and the first frame after 13.0 quits. Past
  // kPatience the game quits whatever it shows.
  void operator()() {
    const double now = engine::Clock::RealtimeSinceStartup();
    const bool isStill = IsTitleOpen() || engine::Scenes::FindFirst<CommonDialog>();
    if (!isStill) lastChange_ = now;
    const bool isLate = now - start_ > kPatience;
    if (now - lastChange_ > 1 || isLate) engine::Devices::Get().app->Quit();
  }

 private:
  static constexpr double kPatience = 60;
  // Stands before lastChange_, which is initialised from it.
  const double start_ = engine::Clock::RealtimeSinceStartup();
  double lastChange_ = start_;
};

int SavePicture(const char* file) {
  const OwnFolder folder;
  // Nobody is there to choose.
  const bool isJapanese = engine::Devices::Get().app->Language() == "ja";
  pqLocalization::SetLocale(isJapanese ? pqConstant::LocaleJP : pqConstant::LocaleEN);
  Start(Engine::Display::Image);
  // Made only now, so that the time Start takes does not use up the patience.
  engine::Frame::Add(engine::Frame::Step::Results, QuitWhenStill());
  Engine::Run();
  const bool isOpen = IsTitleOpen();
  // Taken before Stop and before the check below, so a run that got stuck leaves its picture too.
  engine::Files::Replace(file, Engine::Picture().EncodePng());
  Engine::Stop();
  if (isOpen) return 0;
  throw engine::Error("the title did not open; the picture shows how far the game came");
}

int Run(int argumentCount, char** arguments) {
  // An option counts only with exactly one value. A lone "--picture" leaves this empty, reaches
  // the usage below and returns 2, while a link does not begin with a dash and passes on to the
  // game.
  const std::string_view option = argumentCount == 3 ? arguments[1] : "";
  if (option == "--members") return ListMembers(arguments[2]);
  if (option == "--picture") return SavePicture(arguments[2]);
  if (argumentCount > 1 && arguments[1][0] == '-') {
    std::cout << kUsage;
    return std::string_view(arguments[1]) == "--help" ? 0 : 2;
  }
  // Two games in the same folders would undo what the other one has saved.
  if (!engine::Files::TakePersistentFolder()) return TellThatItRuns();
  // Stored before Play starts the scenes. A second game has left above, so its link is not
  // followed.
  engine::StoreAppLink(argumentCount, arguments);
  return Play();
}

}  // namespace

int main(int argumentCount, char** arguments) {
  try {
    return Run(argumentCount, arguments);
  } catch (const std::exception& error) {
    std::cerr << kTitle << ": " << error.what() << '\n';
    return 1;
  }
}
