/*
 * Turns the words of the sound list into enum values by position, so each array of words must keep
 * the order of its enum.
 */
#include "services/sound/ExcelSoundLists.h"

#include <iterator>

#include "foundation/text/Text.h"

namespace {

// The value of a word is its place in the list, counted from 1.
template <class Type, size_t count>
Type Find(const char* const (&words)[count], std::string_view name) {
  for (size_t i = 0; i < count; ++i) {
    // One is added because 0 is UNKNWON: "voice" stands at index 2 and gives VOICE = 3.
    if (EqualIgnoringCase(name, words[i])) return static_cast<Type>(i + 1);
  }
  return Type::UNKNWON;
}

}  // namespace

ExcelSoundLists::VOLUME_TYPE ExcelSoundLists::volumeType(std::string_view name) {
  return Find<VOLUME_TYPE>({"bgm", "se", "voice"}, name);
}

ExcelSoundLists::DESTROY_TYPE ExcelSoundLists::destroyType(std::string_view name) {
  return Find<DESTROY_TYPE>({"scene", "oneshot", "none"}, name);
}

ExcelSoundLists::OVERLAP_TYPE ExcelSoundLists::overlayType(std::string_view name) {
  return Find<OVERLAP_TYPE>({"bgm", "se", "voice", "none"}, name);
}
