#include "services/developer/N3dsUtil.h"

#include <string>

#include "engine/object/ClassInfo.h"
#include "foundation/log/Debug.h"
#include "foundation/ports/Neighbours.h"

using Marlox::Qs::Debug;

namespace {

constexpr const char* kNotPrinted = "Template";

std::string FieldTexts(const engine::Reference& object) {
  std::string text;
  for (const engine::Field* field : object.type->AllFields()) {
    if (field->isStatic || field->isProperty || field->name == kNotPrinted) continue;
    const engine::Value value = engine::ClassInfo::Read(object, *field);
    text += value.IsNone() ? field->name + ": is null\n"
                           : "  v::" + field->name + ":" + MessageTexts::TextOf(value) + "\n";
  }
  return text;
}

}  // namespace

void N3dsUtil::Debug::DebugPrintObjectVars(const engine::Value& obj) {
  if (!::Debug::IsEnable()) return;
  if (obj.IsNone()) {
    ::Debug::Log("DebugPrintObjectVars::object is null", ::Debug::LEVEL::Warning);
    return;
  }
  ::Debug::Log("DebugPrintObjectVars::type " + obj.KindName());
  const engine::Reference* object = obj.AsReference();
  if (!object) return;
  if (const engine::ListOperations* list = object->type->list) {
    for (int i = 0; i < list->size(object->pointer); ++i) {
      DebugPrintObjectVars(list->get(object->pointer, i, *object));
    }
  }
  if (const std::string fields = FieldTexts(*object); !fields.empty()) ::Debug::Log(fields);
}
