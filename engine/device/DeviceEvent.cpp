#include "engine/device/DeviceEvent.h"

#include <mutex>
#include <vector>

#include "engine/frame/Callback.h"

namespace engine {
namespace {

struct Waiting {
  std::mutex mutex;
  std::vector<std::function<void()>> events;
};

// Never destroyed: a service's thread may still report while the program ends.
Waiting& Shared() {
  static Waiting& waiting = *new Waiting;
  return waiting;
}

}  // namespace

void DeviceEvents::Post(std::function<void()> event) {
  const std::lock_guard lock(Shared().mutex);
  Shared().events.push_back(std::move(event));
}

void DeviceEvents::Deliver() {
  std::vector<std::function<void()>> events;
  {
    const std::lock_guard lock(Shared().mutex);
    events.swap(Shared().events);
  }
  for (const auto& event : events) Guarded("device event", nullptr, event);
}

}  // namespace engine
