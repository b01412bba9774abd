/*
 * Keeps routines and delayed calls in one list and moves them on when their wait is over. Starting
 * a routine lists it and runs it to its first wait; later, Run asks the waits that belong to its
 * moment, then resumes the routine or calls the action. Ending an entry marks it as over but
 * leaves it in the list, which may be in use further up the stack; it is taken out after the run
 * at the end of the frame. A RoutineHandle shares the Ending with its entry, while a Timer holds a
 * weak pointer.
 */
#include "engine/frame/Schedule.h"

#include <algorithm>
#include <vector>

#include "engine/frame/Callback.h"
#include "engine/object/SceneObject.h"

namespace engine {

enum class Owner { Object, Scene, Process };

struct ScheduleEntry {
  Owner ownerKind = Owner::Process;
  SceneObject* owner = nullptr;  // compared and named, never used after its end
  const Component* component = nullptr;
  Routine routine;
  std::shared_ptr<Ending> ending;
  std::unique_ptr<Wait> wait;  // of a delayed call
  std::function<void()> action;
  // True while the coroutine is on the stack, when it must be neither destroyed nor resumed again.
  bool running = false;
  bool over = false;
};

namespace {

using Entry = std::shared_ptr<ScheduleEntry>;

class UnscaledSeconds final : public Wait {
 public:
  explicit UnscaledSeconds(double seconds) : left_(seconds) {}
  bool IsOver() override {
    // The time of the frame in which the wait began is not counted. At 0.1 s per frame, 0.25 s end
    // in the third frame after it: 0.15, 0.05, then -0.05 left.
    if (Clock::FrameCount() == start_) return false;
    left_ -= static_cast<double>(Clock::UnscaledDeltaTime());
    return left_ <= 0;
  }

 private:
  double left_;
  int start_ = Clock::FrameCount();
};

std::vector<Entry>& Entries() {
  static std::vector<Entry> entries;
  return entries;
}

// The locals of a routine are destroyed here, so they may start or end other entries.
void End(ScheduleEntry& entry, Ending ending) {
  if (entry.over) return;
  // Set before anything is destroyed, so a destructor that ends this entry again gets no further
  // than the check above.
  entry.over = true;
  if (entry.ending) *entry.ending = ending;
  if (entry.running) return;  // it ends itself right now; Resume clears up behind it
  Routine routine = std::move(entry.routine);
  std::function<void()> action = std::move(entry.action);
}

void Resume(ScheduleEntry& entry) {
  Routine::Coroutine coroutine = entry.routine.Get();
  entry.running = true;
  coroutine.resume();
  entry.running = false;
  if (coroutine.done()) {
    std::exception_ptr error = coroutine.promise().error;
    // An entry that was ended while it ran may have lost its owner, so no object is named.
    if (error) ReportError(error, "routine", entry.over ? nullptr : entry.owner);
    End(entry, error ? Ending::Failed : Ending::Returned);
  }
  // Destroys a routine that was ended during its own run, when End had to leave it alone.
  if (entry.over) Routine ended = std::move(entry.routine);
}

void StartRoutine(Owner kind, SceneObject* owner, Routine routine,
                  const std::shared_ptr<Ending>& ending, const Component* component = nullptr) {
  // An empty routine is not listed, and its handle goes on reading as Returned.
  if (!routine.Get()) return;
  *ending = Ending::StillRunning;
  auto entry = std::make_shared<ScheduleEntry>();
  entry->ownerKind = kind;
  entry->owner = owner;
  entry->component = component;
  entry->routine = std::move(routine);
  entry->ending = ending;
  // Listed before it first runs, so it can be stopped from within and stands ahead of what it
  // starts.
  Entries().push_back(entry);
  Resume(*entry);
}

void RunEntry(ScheduleEntry& entry, Moment moment) {
  if (entry.over || entry.running) return;
  Routine::Coroutine coroutine = entry.routine.Get();
  // A routine's wait lives in its coroutine; a delayed call has its wait in the entry.
  Wait* wait = coroutine ? coroutine.promise().wait : entry.wait.get();
  if (wait->LookedAt() != moment) return;
  try {
    if (!wait->IsOver()) return;
    if (coroutine) {
      Resume(entry);
    } else {
      // Taken out first, so a Cancel from within the action does not destroy it while it runs.
      std::function<void()> action = std::move(entry.action);
      entry.over = true;
      action();
    }
  } catch (...) {
    ReportError(std::current_exception(), coroutine ? "routine" : "delayed call", entry.owner);
    End(entry, Ending::Failed);
  }
}

template <class Condition>
void EndAll(Ending ending, Condition condition) {
  // By index: ending an entry destroys a routine's locals, which may start new ones.
  for (size_t i = 0; i < Entries().size(); ++i) {
    // The copy keeps the entry alive even if the list changes meanwhile.
    Entry entry = Entries()[i];
    if (!entry->over && condition(*entry)) End(*entry, ending);
  }
}

}  // namespace

void Timer::Cancel() {
  if (auto entry = entry_.lock()) End(*entry, Ending::Stopped);
}

void RoutineHandle::Stop() {
  if (!IsRunning()) return;
  // The shared Ending identifies the routine, so a copy of the handle can stop it too.
  EndAll(Ending::Stopped, [&](ScheduleEntry& entry) { return entry.ending == ending_; });
}

RoutineHandle Schedule::Start(SceneObject& owner, Routine routine, const Component* component) {
  RoutineHandle handle;
  if (owner.IsDestroyed() || (component && component->IsDestroyed())) {
    *handle.ending_ = Ending::Destroyed;
    return handle;
  }
  owner.scheduled_ = true;
  StartRoutine(Owner::Object, &owner, std::move(routine), handle.ending_, component);
  return handle;
}

RoutineHandle Schedule::StartForScene(Routine routine) {
  RoutineHandle handle;
  StartRoutine(Owner::Scene, nullptr, std::move(routine), handle.ending_);
  return handle;
}

RoutineHandle Schedule::StartForProcess(Routine routine) {
  RoutineHandle handle;
  StartRoutine(Owner::Process, nullptr, std::move(routine), handle.ending_);
  return handle;
}

Timer Schedule::CallAfter(std::unique_ptr<Wait> wait, SceneObject* owner,
                          std::function<void()> action) {
  auto entry = std::make_shared<ScheduleEntry>();
  entry->ownerKind = owner ? Owner::Object : Owner::Process;
  entry->owner = owner;
  entry->wait = std::move(wait);
  entry->action = std::move(action);
  Entries().push_back(entry);
  Timer timer;
  timer.entry_ = entry;
  return timer;
}

Timer Schedule::Call(SceneObject& owner, float seconds, std::function<void()> action) {
  if (owner.IsDestroyed()) return {};
  owner.scheduled_ = true;
  return CallAfter(std::make_unique<Seconds>(seconds), &owner, std::move(action));
}

Timer Schedule::CallUnscaled(double seconds, std::function<void()> action) {
  return CallAfter(std::make_unique<UnscaledSeconds>(seconds), nullptr, std::move(action));
}

void Schedule::Run(Moment moment) {
  // What starts during the run waits for the next one.
  size_t count = Entries().size();
  for (size_t i = 0; i < count; ++i) {
    Entry entry = Entries()[i];
    RunEntry(*entry, moment);
  }
  if (moment == Moment::EndOfFrame) {
    // Waits until the loop is done, since erasing earlier would shift the indices.
    std::erase_if(Entries(), [](const Entry& entry) { return entry->over; });
  }
}

void Schedule::OwnerHidden(SceneObject& owner) {
  // The flag is set when something is scheduled for the object, and spares other objects a search
  // of the list.
  if (!owner.scheduled_) return;
  EndAll(Ending::Hidden, [&](ScheduleEntry& entry) {
    return entry.ownerKind == Owner::Object && entry.owner == &owner && entry.routine.Get();
  });
}

void Schedule::OwnerDestroyed(SceneObject& owner) {
  if (!owner.scheduled_) return;
  EndAll(Ending::Destroyed, [&](ScheduleEntry& entry) {
    return entry.ownerKind == Owner::Object && entry.owner == &owner;
  });
}

void Schedule::ComponentDestroyed(const Component& component) {
  if (!component.Owner().scheduled_) return;
  EndAll(Ending::Destroyed, [&](ScheduleEntry& entry) { return entry.component == &component; });
}

void Schedule::SceneLeft() {
  EndAll(Ending::Destroyed, [](ScheduleEntry& entry) { return entry.ownerKind == Owner::Scene; });
}

void Schedule::Clear() {
  // Ends the entries before dropping them, so that handles read Stopped; what dying locals start
  // is reached by the same loop.
  EndAll(Ending::Stopped, [](ScheduleEntry&) { return true; });
  Entries().clear();
}

int Schedule::Count() {
  return static_cast<int>(std::count_if(Entries().begin(), Entries().end(),
                                        [](const Entry& entry) { return !entry->over; }));
}

}  // namespace engine
