/*
 * Calls the hooks of components in the order of their creation. Enter puts a component with start
 * or step hooks into a waiting list; RunStarts marks it as started, enters it in the lists for its
 * hooks and then calls OnStart. Each kind of step goes through its own list, and Leave takes a
 * component out again. Entries change places only at the start of a run, so hooks may create, hide
 * and destroy components while it goes on.
 */
#include "engine/frame/Steps.h"

#include <algorithm>
#include <utility>

#include "engine/frame/Callback.h"
#include "engine/frame/Schedule.h"
#include "engine/object/SceneObject.h"

namespace engine {

// Entries stay in place while the list runs: who leaves is blanked out, who comes waits aside.
class Steps::List {
 public:
  void Add(Component& component) {
    // Who is hidden and shown again within a step keeps its turn.
    if (Entry* own = Find(component)) {
      own->component = &component;
      // Counts on an earlier Remove: a component that still stands in its place must not be added
      // again.
      --gaps_;
    } else {
      coming_.push_back({component.order_, &component});
    }
  }

  void Remove(Component& component) {
    if (Entry* own = Find(component)) {
      own->component = nullptr;
      ++gaps_;
    } else {
      std::erase_if(coming_, [&](const Entry& entry) { return entry.component == &component; });
    }
  }

  template <class Call>
  void Run(const char* name, Call call) {
    Settle();
    size_t i = 0;
    // The try block lies outside the inner loop; after an exception the outer one goes on behind
    // the component that failed.
    while (i < entries_.size()) {
      try {
        for (; i < entries_.size(); ++i) {
          if (Component* component = entries_[i].component) call(*component);
        }
      } catch (...) {
        // Null when the component was removed during its own call.
        Component* failed = entries_[i++].component;
        ReportError(std::current_exception(), name, failed ? &failed->Owner() : nullptr);
      }
    }
  }

 private:
  struct Entry {
    uint64_t order;
    Component* component;
    bool operator<(const Entry& other) const { return order < other.order; }
  };

  // The component's place, also when it is blanked out.
  Entry* Find(const Component& component) {
    // Needs entries_ sorted by order, which is why blanked entries keep theirs.
    const auto at = std::lower_bound(entries_.begin(), entries_.end(), Entry{component.order_, {}});
    return at != entries_.end() && at->order == component.order_ ? &*at : nullptr;
  }

  void Settle() {
    if (gaps_ > 0) std::erase_if(entries_, [](const Entry& entry) { return !entry.component; });
    gaps_ = 0;
    if (coming_.empty()) return;
    std::sort(coming_.begin(), coming_.end());
    size_t middle = entries_.size();
    entries_.insert(entries_.end(), coming_.begin(), coming_.end());
    // Both parts are sorted by now: 2, 5, 9 and 3, 7 become 2, 3, 5, 7, 9.
    std::inplace_merge(entries_.begin(), entries_.begin() + middle, entries_.end());
    coming_.clear();
  }

  std::vector<Entry> entries_;
  std::vector<Entry> coming_;
  size_t gaps_ = 0;
};

namespace {

constexpr uint16_t kStarts = kStartHook | kStartRoutineHook;
constexpr uint16_t kSteps = kFixedHook | kMotionHook | kFrameHook | kLateHook;

std::vector<Ref<Component>>& Starting() {
  static std::vector<Ref<Component>> starting;
  return starting;
}

}  // namespace

struct Steps::Lists {
  List fixed, motion, frame, late, life;
};

Steps::Lists& Steps::All() {
  static Lists lists;
  return lists;
}

void Steps::Enter(Component& component) {
  uint16_t hooks = component.Class().hooks;
  // Components with step hooks wait here even without a start hook, so their steps begin only
  // after RunStarts.
  if (!component.started_ && (hooks & (kStarts | kSteps))) {
    Starting().push_back(&component);
    return;
  }
  component.started_ = true;
  if (hooks & kFixedHook) All().fixed.Add(component);
  if (hooks & kMotionHook) All().motion.Add(component);
  if (hooks & kFrameHook) All().frame.Add(component);
  if (hooks & kLateHook) All().late.Add(component);
  if (hooks & kLifeHooks) All().life.Add(component);
}

void Steps::Leave(Component& component) {
  // One that has not started is in no list yet; RunStarts passes over it if it is inactive by
  // then.
  if (!component.started_) return;
  uint16_t hooks = component.Class().hooks;
  if (hooks & kFixedHook) All().fixed.Remove(component);
  if (hooks & kMotionHook) All().motion.Remove(component);
  if (hooks & kFrameHook) All().frame.Remove(component);
  if (hooks & kLateHook) All().late.Remove(component);
  if (hooks & kLifeHooks) All().life.Remove(component);
}

void Steps::RunStarts() {
  // A start hook may create objects that are due at once.
  while (!Starting().empty()) {
    // Emptied first, so what the hooks add comes in the next round.
    std::vector<Ref<Component>> due = std::exchange(Starting(), {});
    std::erase_if(due, [](Ref<Component> component) { return !component; });
    std::stable_sort(due.begin(), due.end(),
                     [](Ref<Component> a, Ref<Component> b) { return a->order_ < b->order_; });
    for (Ref<Component> component : due) {
      // An earlier hook of this round may have destroyed or hidden it, and one that entered twice
      // before its start is listed twice.
      if (!component || !component->active_ || component->started_) continue;
      // In the lists first: the hook may hide the object and show it again.
      component->started_ = true;
      Enter(*component);
      Guarded("OnStart", &component->Owner(), [&] { component->OnStart(); });
      // OnStart may have destroyed the component, so the reference is checked again.
      if (component && (component->Class().hooks & kStartRoutineHook)) {
        Guarded("OnStartRoutine", &component->Owner(),
                [&] { component->StartRoutine(component->OnStartRoutine()); });
      }
    }
  }
}

void Steps::RunFixed() {
  All().fixed.Run("OnFixedStep", [](Component& component) { component.OnFixedStep(); });
}

void Steps::RunMotion() {
  All().motion.Run("OnMotionStep", [](Component& component) { component.OnMotionStep(); });
}

void Steps::RunFrame() {
  All().frame.Run("OnFrame", [](Component& component) { component.OnFrame(); });
}

void Steps::RunLate() {
  All().late.Run("OnLateFrame", [](Component& component) { component.OnLateFrame(); });
}

void Steps::Pause(bool paused) {
  // A component with any of the life hooks is in this one list, and gets the pause, focus and quit
  // calls alike.
  All().life.Run("OnPause", [=](Component& component) { component.OnPause(paused); });
}

void Steps::Focus(bool focused) {
  All().life.Run("OnFocus", [=](Component& component) { component.OnFocus(focused); });
}

void Steps::Quit() {
  All().life.Run("OnQuit", [](Component& component) { component.OnQuit(); });
}

}  // namespace engine
