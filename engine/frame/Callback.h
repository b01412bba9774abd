#pragma once

// An exception ends only the callback that it comes from: whoever calls hooks, handlers, routines,
// subscribers or scripts catches it there and reports it here.

#include <exception>
#include <functional>
#include <string_view>

namespace engine {

class SceneObject;

// Logs the error with the name of the callback and the object's path.
void ReportError(std::exception_ptr error, std::string_view callback,
                 const SceneObject* object = nullptr);

// Runs the callback; false when it ended with an exception, which is then reported.
template <class Callback>
bool Guarded(std::string_view name, const SceneObject* object, Callback&& callback) {
  try {
    callback();
    return true;
  } catch (...) {
    ReportError(std::current_exception(), name, object);
    return false;
  }
}

}  // namespace engine
