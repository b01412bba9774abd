/*
 * Runs a frame by calling the clock, the listed services, the component steps and the schedule in
 * a set order. Services sit in one list per step and are called guarded, so one that throws does
 * not keep the next from its turn. The pause flag, set between frames, reaches the clock at the
 * start of the next one.
 */
#include "engine/frame/Frame.h"

#include <array>
#include <utility>
#include <vector>

#include "engine/frame/Beats.h"
#include "engine/frame/Callback.h"
#include "engine/frame/Schedule.h"
#include "engine/frame/Steps.h"
#include "engine/object/Graveyard.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Clock.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"

namespace engine {
namespace {

constexpr float kFixedSeconds = 0.02f;

// Indexed by Step, so the size must match its five values.
std::array<std::vector<std::function<void()>>, 5> services;
float fixedTime = 0;  // game time that fixed steps have not covered yet
bool isPaused = false;
bool isQuitting = false;

void Serve(Frame::Step step) {
  for (const std::function<void()>& service : services[static_cast<size_t>(step)]) {
    Guarded("engine service", nullptr, service);
  }
}

void RunFixedSteps() {
  // With nothing left over, a frame of 0.05 s runs two steps and keeps 0.01 s for the next; one of
  // 0.01 s runs none.
  for (fixedTime += Clock::DeltaTime(); fixedTime >= kFixedSeconds; fixedTime -= kFixedSeconds) {
    Steps::RunFixed();
    Schedule::Run(Moment::FixedStep);
  }
}

}  // namespace

void Frame::Add(Step step, std::function<void()> service) {
  services[static_cast<size_t>(step)].push_back(std::move(service));
}

void Frame::RemoveServices() { services = {}; }

void Frame::Run(double realSeconds) {
  Clock::Advance(realSeconds, isPaused);
  Beats::Advance();
  Serve(Step::Input);
  Log::Deliver();
  Serve(Step::Results);
  Scenes::WakeLoaded();
  Serve(Step::UiEvents);
  Steps::RunStarts();
  Scenes::ReportLoaded();
  RunFixedSteps();
  Serve(Step::Motion);
  Steps::RunMotion();
  Steps::RunFrame();
  Schedule::Run(Moment::Frame);
  Steps::RunStarts();
  Steps::RunLate();
  Graveyard::DestroyDue();
  Serve(Step::Drawing);
  Schedule::Run(Moment::EndOfFrame);
  Scenes::ChangeAtOnce();
  Graveyard::FreeMemory();
}

void Frame::Run(double realSeconds, int times) {
  for (int i = 0; i < times; ++i) Run(realSeconds);
}

void Frame::Pause(bool paused) {
  if (isPaused == paused) return;
  isPaused = paused;
  Steps::Pause(paused);
  // Comes after the OnPause hooks, so what they set is there to be saved.
  if (paused) Preferences::TrySave();
}

void Frame::Focus(bool focused) { Steps::Focus(focused); }

void Frame::Quit() {
  isQuitting = true;
  Steps::Quit();
  Preferences::TrySave();
  isQuitting = false;
}

bool Frame::IsQuitting() { return isQuitting; }
bool Frame::IsPaused() { return isPaused; }

}  // namespace engine
