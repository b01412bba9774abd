#pragma once

#include <functional>
#include <memory>
#include <utility>

namespace engine {

// What device services tell the game. They may do so from any thread; the game hears of it on the
// main thread, when the frame loop calls Deliver().
class DeviceEvents {
 public:
  static void Post(std::function<void()> event);
  static void Deliver();
};

// One event of a service, with a place for the game's handler. Without a handler it is lost, and so
// is one that was raised by a service that has gone since.
template <typename... Arguments>
class DeviceEvent {
 public:
  using Handler = std::function<void(const Arguments&...)>;

  void SetHandler(Handler handler) { *handler_ = std::move(handler); }

  void Raise(Arguments... arguments) const {
    DeviceEvents::Post([place = std::weak_ptr(handler_), ... held = std::move(arguments)] {
      const auto handler = place.lock();
      const Handler current = handler ? *handler : nullptr;  // a copy, since it may replace itself
      if (current) current(held...);
    });
  }

 private:
  std::shared_ptr<Handler> handler_ = std::make_shared<Handler>();
};

}  // namespace engine
