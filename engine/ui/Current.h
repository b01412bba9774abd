#pragma once

#include <string_view>
#include <utility>

#include "engine/object/Handlers.h"

namespace engine {

// For components with handlers: while these run, T::Current() is the component that they hear from.
template <class T>
class Current {
 public:
  static T* GetCurrent() { return current_.Get(); }

 protected:
  static void Tell(T& source, std::string_view event, const Handlers& handlers,
                   const Value& told = {}) {
    const Ref<T> before = std::exchange(current_, Ref<T>(&source));
    handlers.Call(event, source.Owner(), told);
    current_ = before;
  }

 private:
  static inline Ref<T> current_;
};

}  // namespace engine
