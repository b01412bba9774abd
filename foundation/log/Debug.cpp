/*
 * Puts the tags for weight and colour around a message and hands it to the engine's log, or throws
 * it as an error. The Log templates of the header end here, with Describe making the text for
 * exceptions.
 */
#include "foundation/log/Debug.h"

#include <cstdlib>
#include <memory>
#include <typeinfo>

#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "foundation/TypeName.h"

namespace Marlox::Qs {

void Debug::LogOut(std::string_view message, LEVEL level, COLOR color, TYPE type) {
  if (level == LEVEL::Exception) throw engine::Error(std::string(message));
  const bool bold = type == TYPE::Bold;
  // White and None add no tag. Bold and red together give "<b><color=red>text</color></b>", closed
  // in reverse order.
  const bool coloured = color == COLOR::Red || color == COLOR::Green;
  std::string line = bold ? "<b>" : "";
  if (coloured) line += color == COLOR::Red ? "<color=red>" : "<color=green>";
  line += message;
  if (coloured) line += "</color>";
  if (bold) line += "</b>";
  engine::Log::Write(line, level == LEVEL::Warning ? engine::LogKind::Warning
                           : level == LEVEL::Error ? engine::LogKind::Error
                                                   : engine::LogKind::Normal);
}

// Goes one level deep: a nested exception gives its message, a nested object of another type
// "unknown", and none at all an empty text.
std::string Debug::Describe(const std::exception& e) {
  std::string inner;
  try {
    std::rethrow_if_nested(e);
  } catch (const std::exception& nested) {
    inner = nested.what();
  } catch (...) {
    inner = "unknown";
  }
  return FullTypeName(typeid(e)) + ": " + e.what() + "\nInnerException : " + inner +
         "\nMessage : " + e.what() + "\nSource : \nStackTrace : \nTargetSite : ";
}

}  // namespace Marlox::Qs
