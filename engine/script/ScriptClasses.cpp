/*
 * Registers preferences, an integer list and a number-to-text map for scripts, after the base
 * classes and script streams.
 */
#include "engine/script/ScriptClasses.h"

#include "engine/object/BaseClasses.h"
#include "engine/object/Registry.h"
#include "engine/stream/ScriptStream.h"
#include "engine/system/NumberHash.h"
#include "engine/system/Preferences.h"

namespace engine {
namespace {

// A function pointer carries no default arguments, so this wrapper offers scripts the call with
// the key alone, beside the full one.
int32_t GetInt(std::string_view key) { return Preferences::GetInt(key); }
std::string GetString(std::string_view key) { return Preferences::GetString(key); }

void RegisterPreferences() {
  Registry::Class<Preferences>("Preferences")
      .ForScripts()
      .Operations<&Preferences::GetInt, &GetInt, &Preferences::GetString, &GetString,
                  &Preferences::SetInt, &Preferences::SetString, &Preferences::HasKey,
                  &Preferences::DeleteKey, &Preferences::DeleteAll>()
      .Operation<&Preferences::TrySave>("Save");
}

// Everywhere else a table does. These are for what C++ is to fill or to keep.
void RegisterCollections() {
  using TextByNumber = tsl::ordered_map<int32_t, std::string, NumberHash, std::equal_to<>>;
  Registry::Class<std::vector<int32_t>>("IntList").ForScripts().Constructor<>();
  Registry::Class<TextByNumber>("IntTextMap").ForScripts().Constructor<>();
}

}  // namespace

void RegisterScriptClasses() {
  // RegisterPreferences gives this class its name, so a name already present means that
  // registration has happened, and a second call ends here.
  if (!ClassOf<Preferences>().name.empty()) return;
  RegisterBaseClasses();
  ScriptStream::Register();
  RegisterPreferences();
  RegisterCollections();
}

}  // namespace engine
