/*
 * Writes the contents of registered objects and the state of the heap to the log. Objects are read
 * through their class information, so only registered fields appear. The heap figures come from
 * the C library's mallinfo2 and cover the whole process.
 */
#include "services/developer/N3dsUtil.h"

#include <string>

#include <malloc.h>

#include "engine/object/ClassInfo.h"
#include "foundation/log/Debug.h"
#include "foundation/text/ValueText.h"

using Marlox::Qs::Debug;

namespace {

constexpr const char* kNotPrinted = "Template";

std::string FieldTexts(const engine::Reference& object) {
  std::string text;
  for (const engine::Field* field : object.type->AllFields()) {
    // Skipped before the read, so no property is evaluated just for printing.
    if (field->isStatic || field->isProperty || field->name == kNotPrinted) continue;
    const engine::Value value = engine::ClassInfo::Read(object, *field);
    text += value.IsNone() ? field->name + ": is null\n"
                           : "  v::" + field->name + ":" + ValueText(value) + "\n";
  }
  return text;
}

}  // namespace

void N3dsUtil::Debug::DebugPrintObjectVars(const engine::Value& obj) {
  // Inside this class, Debug means the nested class, so the leading :: is needed to reach the
  // logger.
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
      // Calls itself for each element, so lists within lists are printed too.
      DebugPrintObjectVars(list->get(object->pointer, i, *object));
    }
  }
  if (const std::string fields = FieldTexts(*object); !fields.empty()) ::Debug::Log(fields);
}

void N3dsUtil::Debug::PrintMemoryState(std::string_view tag) {
  const size_t size = GcUtil::GetHeapSize();
  // In bytes; the log shows whole KiB, used before size. With 512 of 2048 KiB free, tag "A" gives
  // "[A]1536K2048K".
  const size_t used = size - GcUtil::GetFreeSize();
  ::Debug::Log("[" + std::string(tag) + "]" + std::to_string(used / 1024) + "K" +
               std::to_string(size / 1024) + "K");
}

// Large blocks have pages of their own, which count as used and go back to the system when freed.
size_t N3dsUtil::GcUtil::GetHeapSize() {
  const struct mallinfo2 heap = mallinfo2();
  // arena leaves out the blocks that were mapped on their own, so hblkhd adds them.
  return heap.arena + heap.hblkhd;
}

size_t N3dsUtil::GcUtil::GetFreeSize() { return mallinfo2().fordblks; }

void N3dsUtil::GcUtil::CollectIfFewMemory(size_t requireFreeMemoryKiB, bool) {
  // The shift turns bytes into KiB and rounds down: 1048000 bytes count as 1023, so a demand for
  // 1024 trims the heap.
  if (GetFreeSize() >> 10 < requireFreeMemoryKiB) malloc_trim(0);
}
