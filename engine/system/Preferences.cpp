/*
 * Keeps a JSON object of small values in memory and mirrors it in one file. Access goes through
 * Values, which loads the file on first use; setters and deletions note a change, and Save writes
 * only then. The shared `store` has no lock, so calls must not overlap between threads.
 */
#include "engine/system/Preferences.h"

#include <nlohmann/json.hpp>

#include "engine/frame/Callback.h"
#include "engine/system/Error.h"
#include "engine/system/Files.h"
#include "engine/system/JsonTree.h"
#include "engine/system/Log.h"

namespace engine {
namespace {

using Json = nlohmann::ordered_json;

struct Store {
  Json values = Json::object();
  bool loaded = false;
  bool changed = false;
};

Store store;

Path File() { return Files::PersistentFolder() / "preferences.json"; }

Json& Values() {
  if (!store.loaded) Preferences::Load();
  return store.values;
}

template <typename T>
void Set(std::string_view key, T value) {
  Json& slot = Values()[std::string(key)];
  // A new key starts as null, which equals no number or string, so it counts as a change.
  if (slot == value) return;
  slot = value;
  store.changed = true;
}

}  // namespace

int32_t Preferences::GetInt(std::string_view key, int32_t missing) {
  const auto entry = Values().find(std::string(key));
  const bool found = entry != Values().end() && entry->is_number_integer();
  return found ? entry->get<int32_t>() : missing;
}

std::string Preferences::GetString(std::string_view key, std::string_view missing) {
  const auto entry = Values().find(std::string(key));
  const bool found = entry != Values().end() && entry->is_string();
  return found ? entry->get<std::string>() : std::string(missing);
}

void Preferences::SetInt(std::string_view key, int32_t value) { Set(key, value); }
void Preferences::SetString(std::string_view key, std::string_view value) { Set(key, value); }

bool Preferences::HasKey(std::string_view key) { return Values().contains(std::string(key)); }

void Preferences::DeleteKey(std::string_view key) {
  if (Values().erase(std::string(key)) > 0) store.changed = true;
}

void Preferences::DeleteAll() {
  // Values() also loads the file if that has not happened yet; otherwise the next use would load
  // it and bring the old values back.
  store.changed = store.changed || !Values().empty();
  store.values = Json::object();
}

void Preferences::DeleteAllBut(const std::function<bool(std::string_view key)>& isKept) {
  // A copy, since DeleteKey erases from the object that would be walked.
  const Json all = Values();
  for (const auto& [key, value] : all.items()) {
    if (!isKept(key)) DeleteKey(key);
  }
}

void Preferences::Save() {
  if (!store.changed) return;
  // Invalid UTF-8 becomes U+FFFD, where the default handler would throw. `changed` is cleared only
  // after success, so a failed save can be tried again.
  Files::Replace(File(), store.values.dump(2, ' ', false, Json::error_handler_t::replace) + "\n");
  store.changed = false;
}

void Preferences::TrySave() { Guarded("saving the preferences", nullptr, &Preferences::Save); }

void Preferences::Load() {
  // Changes not yet saved are dropped here.
  store = {.values = Json::object(), .loaded = true, .changed = false};
  const auto text = Files::Read(File());
  if (!text) return;
  try {
    Json values = ReadJsonTree(*text);
    if (!values.is_object()) throw Error("no object");
    store.values = std::move(values);
  } catch (const Error&) {
    // `changed` is still false, so the unreadable file stays on the disk until a later change is
    // saved.
    Log::Warning("The preferences cannot be read; they start empty.");
  }
}

}  // namespace engine
