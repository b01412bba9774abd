/*
 * Runs the whole game inside a benchmark, on temporary folders and against a server in the same
 * process. Building a Visitor brings the game to the title; ToHome and then ToFirstFloor lead on
 * from there. Waiting means running frames of a fixed length until a condition holds, and the time
 * spent in the server is subtracted from the work. Engine, folders and web hook belong to the
 * process, so only one Visitor may live at a time.
 */
#pragma once

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <functional>

#include <unistd.h>

#include "app/RegisterGame.h"
#include "contentstore/Cfs.h"
#include "dungeonscene/controller/DungeonInData.h"
#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/input/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/stream/Pool.h"
#include "engine/system/Files.h"
#include "engine/system/LogOutput.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/scene/SceneNames.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/controller/HomeManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/screens/WindowManager.h"
#include "startup/flow/SceneChanger.h"
#include "tests/tools/gameserver/TestServer.h"

namespace at_home {

using Stopwatch = std::chrono::steady_clock;
using Duration = std::chrono::duration<double>;

inline constexpr double kFrame = 1 / 30.0;

inline double SecondsOf(const std::function<void()>& work) {
  const auto start = Stopwatch::now();
  work();
  return Duration(Stopwatch::now() - start).count();
}

// The name alone is not enough: the change of scene must have ended and the screen must take
// touches. Before there is a changer the answer is no.
inline bool StandsIn(std::string_view scene) {
  const SceneChanger* changer = SceneChanger::Instance();
  return engine::Scenes::CurrentName() == scene && changer &&
         changer->State() == SceneChangerState::NONE && !WindowManager::IsScreenLocked();
}

// In milliseconds; `step` counts as a part of its frame.
inline double LongestFrame(int frames, const std::function<void(int frame)>& step) {
  Duration longest{};
  for (int frame = 0; frame < frames; ++frame) {
    const auto start = Stopwatch::now();
    step(frame);
    engine::Frame::Run(kFrame);
    // The type is named because the clock's difference has another one, and max needs both alike.
    longest = std::max<Duration>(longest, Stopwatch::now() - start);
  }
  return 1000 * longest.count();
}

// A veteran with that many vorns on a device of their own.
class Visitor {
 public:
  explicit Visitor(int32_t vorns = 300) {
    for (const char* name : {"persistent", "cache"})
      std::filesystem::create_directories(folder_ / name);
    // Set before anything is registered or started, so that the game does not touch the real
    // folders.
    engine::Files::SetFolders(folder_ / "persistent", folder_ / "cache",
                              engine::Files::ProgramFolder());
    engine::PrintLogFrom(engine::LogKind::Error);
    RegisterGame();
    server_.emplace();
    server_->PrepareVeteran(vorns);
    // The hook holds this object's address, so a Visitor must stay where it was built.
    engine::WebRequest::AnswerWith([this](const engine::WebCall& call) {
      engine::WebAnswer answer;
      inServer_ += SecondsOf([&] { answer = server_->Answer(call); });
      return answer;
    });
    engine::Pool::UseThreads(false);  // so that their work is counted
    engine::Engine::Start(engine::Engine::Display::None);
    Configure::Parse(std::string("MinEyecatchWait=0\nHome.NoViewInfo=true\nbrenik.FixDeviceId=") +
                     TestServer::kDevice);
    pqLocalization::SetLocale("en");
    MarloxLib::Qs::PlayerPrefs::SetBool("first_boot", true);
    engine::Scenes::LoadAtOnce(scenes::kStart);
    Play([] { return StandsIn(scenes::kTitle); });
  }
  ~Visitor() {
    // The order matters: the pool and the engine end while the server can still answer, and the
    // folder goes when nobody uses it any more.
    engine::Pool::Finish();
    engine::Engine::Stop();
    _G::Cfs = nullptr;
    server_.reset();
    std::filesystem::remove_all(folder_);
  }

  double ToHome() {
    engine::Input::Press({320, 400});
    // A frame between press and release, so that the game sees the finger down.
    engine::Frame::Run(kFrame);
    engine::Input::Release();
    return Play(
        [] { return StandsIn(scenes::kHome) && HomeManager::Instance()->panelHome->IsActive(); });
  }

  double ToFirstFloor() {
    HomeManager::Instance()->GotoDungeon(1, false);
    return Play([] {
      // The home may be gone already while the scene changes, so it is checked before its dialog
      // is closed.
      const HomeManager* home = HomeManager::Instance();
      if (home && home->fairyDialog->IsRunning) home->fairyDialog->ForceClose();
      return StandsIn(scenes::kDungeon) && DungeonInData::GetData() == 0;
    });
  }

  // These two return the seconds of work, without the server's.
  double Time(const std::function<void()>& work) {
    // Starts from zero with each call, so calls must not be nested. Work of 0.50 seconds with 0.12
    // of them in the server returns 0.38.
    inServer_ = 0;
    const double seconds = SecondsOf(work);
    return seconds - inServer_;
  }

  // Takes a plain function pointer, so a lambda passed here cannot capture. It gives up after
  // about 3000 frames, which are 100 seconds of game time.
  double Play(bool (*isThere)()) {
    return Time([isThere] {
      for (int frame = 0; !isThere(); ++frame) {
        if (frame > 3000) throw engine::Error("stuck in " + engine::Scenes::CurrentName());
        engine::Frame::Run(kFrame);
      }
    });
  }

 private:
  // The process id keeps benchmarks that run side by side out of each other's folders.
  engine::Path folder_ =
      std::filesystem::temp_directory_path() / ("tavrolin-bench-" + std::to_string(getpid()));
  // Optional, because it is made only after the folders are set and the game is registered.
  std::optional<TestServer> server_;
  double inServer_ = 0;
};

}  // namespace at_home
