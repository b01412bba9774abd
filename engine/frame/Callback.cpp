/*
 * Throws a caught exception again and calls Log::Exception from inside the catch block, where it
 * is the current exception.
 */
#include "engine/frame/Callback.h"

#include <string>

#include "engine/object/SceneObject.h"
#include "engine/system/Log.h"

namespace engine {

void ReportError(std::exception_ptr error, std::string_view callback, const SceneObject* object) {
  std::string where(callback);
  if (object) where += " of " + object->PathName();
  try {
    std::rethrow_exception(error);
  } catch (...) {
    Log::Exception(where);
  }
}

}  // namespace engine
