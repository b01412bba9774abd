/*
 * Holds typed preferences in one table, which the first access loads from the newest slot file and
 * Flush writes back as encrypted text. Getters and setters reach the table through Prefs(), and
 * Store, DeleteKey and DeleteAll mark it as changed; without that mark Flush does nothing. Flush
 * writes the slot that DataPrefs names next and records it only afterwards, so that loading can
 * step back to the earlier slot when the newest is refused. Scripts use partly the same methods,
 * partly wrappers that refuse certain keys.
 */
#include "foundation/store/PlayerPrefs.h"

#include <algorithm>

#include "engine/frame/Callback.h"
#include "engine/object/Registry.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/cipher/FileHash.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/FileIOManager.h"
#include "foundation/store/PlainCopy.h"
#include "foundation/store/StoreCipher.h"
#include "foundation/text/Text.h"

template <>
struct engine::Convert<MarloxLib::Qs::PlayerPrefs::Value> {
  using Stored = MarloxLib::Qs::PlayerPrefs::Value;

  static Value From(const Stored& value) {
    return std::visit([](const auto& content) { return Value(content); }, value);
  }
  // Numbers arrive from the engine as 64-bit integers or doubles and are narrowed to the two kinds
  // the table knows. Whatever is neither truth value nor number is asked for as text.
  static Stored To(const Value& value) {
    if (std::holds_alternative<bool>(value.content)) return value.To<bool>();
    if (std::holds_alternative<int64_t>(value.content)) return value.To<int32_t>();
    if (std::holds_alternative<double>(value.content)) return value.To<float>();
    return value.To<std::string>();
  }
};

namespace MarloxLib::Qs {

namespace {

using Table = PlayerPrefs::Table;
using Value = PlayerPrefs::Value;

constexpr const char* kSlots = "user";
constexpr const char* kBetweenEntries = " ; ";
constexpr const char* kBetweenFields = " : ";
// Looked up with Value::index(), so the order must follow the alternatives of the variant. The
// names also stand in the stored file, where GetTypeValue compares them; a changed name would make
// old entries unreadable.
constexpr const char* kTypeNames[] = {"String", "Int32", "Single", "Boolean"};  // as Value has them

const StoreCipher& Cipher() {
  static const StoreCipher cipher("PlayerPrefs");
  return cipher;
}

// Slot 2 is "user2", which gives the file "user2.dat" and the plain copy "user2.txt".
std::string SlotName(int no) { return kSlots + std::to_string(no); }

std::string SlotPath(int no) {
  return FileManager::FileIOManager::PersistentDataPath() + SlotName(no) + ".dat";
}

void LogFile(const char* what, const std::string& path) {
  Configure::Log("SaveLoad.DebugLog.FileName",
                 "<color=red><b>[" + std::string(what) + "] " + path + "</b></color>");
}

// Reads what Serialize writes. An entry with fewer than three fields, or whose value does not fit
// its type, is passed over and the rest still count. A key that is already in the table gets the
// later value.
void AddEntries(Table& table, std::string_view text) {
  for (std::string_view entry : Split(text, kBetweenEntries)) {
    const auto fields = Split(entry, kBetweenFields);
    if (fields.size() < 3) continue;
    const auto value =
        PlayerPrefs::GetTypeValue(fields[2], PlayerPrefs::DeEscapeNonSeperators(fields[1]));
    if (value) table[PlayerPrefs::DeEscapeNonSeperators(fields[0])] = *value;
  }
}

// The values of the newest slot; none when its file is not what was written there.
std::optional<Table> LoadSlot() {
  const auto entry = DataPrefs::GetNow(kSlots);
  // No entry means that nothing was ever recorded, as at a first start. That is an empty store and
  // not a refusal, so Load does not step back.
  if (!entry) return Table();
  const std::string path = SlotPath(entry->no);
  std::string reason = "missing or damaged";
  if (const auto bytes = DataPrefs::LoadFile(path, *entry)) {
    try {
      const std::string text = Cipher().Decrypt(*bytes);
      Table table;
      AddEntries(table, text);
      // An empty text is valid: it is what a store with all keys deleted writes. A text with
      // content that yields no entry at all is treated as damaged.
      if (!table.empty() || text.empty()) {
        LogFile("load", path);
        return table;
      }
    } catch (const CryptographicError& error) {
      reason = error.what();
    }
  }
  engine::Log::Warning("Preferences refused: " + path + ": " + reason);
  return std::nullopt;
}

bool StepBack() {
  try {
    // False when there is no older entry to turn to. MovePrev drops the newest entry before it
    // writes, which is why the failure below still counts as a step.
    return DataPrefs::MovePrev(kSlots);
  } catch (const engine::Error& error) {
    engine::Log::Warning(error.what());
    return true;  // it has stepped back, but could not write that down
  }
}

// One step back is enough, as there are two slots. When neither can be used, the preferences start
// empty.
Table Load() {
  Cipher();  // a missing secret is an error, not an empty store
  if (auto table = LoadSlot()) return *table;
  if (StepBack()) {
    if (auto table = LoadSlot()) return *table;
  }
  return {};
}

struct State {
  Table table = Load();
  bool isChanged = false;
};

std::optional<State> loaded;

// Creating the State runs Load. If that throws, `loaded` stays empty and the next access tries
// again.
State& Prefs() {
  if (!loaded) loaded.emplace();
  return *loaded;
}

void Store(std::string_view key, Value value) {
  Prefs().table[std::string(key)] = std::move(value);
  Prefs().isChanged = true;
}

// The pointer leads into the table itself, so use it before the next change to the table.
const Value* Find(std::string_view key) {
  const auto found = Prefs().table.find(key);
  return found == Prefs().table.end() ? nullptr : &found->second;
}

// Serves both the file and GetString, so a stored number 5 can be read as the text "5". The texts
// must remain readable for GetTypeValue.
std::string TextOf(const Value& value) {
  if (const auto* text = std::get_if<std::string>(&value)) return *text;
  if (const auto* number = std::get_if<int32_t>(&value)) return std::to_string(*number);
  if (const auto* real = std::get_if<float>(&value)) return FloatText(*real);
  return std::get<bool>(value) ? "True" : "False";
}

// Null when the key is missing. A value of another kind throws and is not converted: GetInt on a
// stored float fails, even if it is 2.0.
template <class T>
const T* FindAs(std::string_view key) {
  const Value* value = Find(key);
  if (!value) return nullptr;
  if (const T* typed = std::get_if<T>(value)) return typed;
  throw PlayerPrefs::InvalidCast("The preference '" + std::string(key) + "' is of the kind " +
                                 kTypeNames[value->index()]);
}

// A missing key is stored with the default, so a mere read can mark the store as changed and make
// HasKey true from then on.
template <class T>
T Get(std::string_view key, T defaultValue) {
  if (const T* value = FindAs<T>(key)) return *value;
  Store(key, defaultValue);
  return defaultValue;
}

// Unlike Get with a default, this leaves the table as it is when the key is missing.
template <class T>
T GetOrZero(std::string_view key) {
  const T* value = FindAs<T>(key);
  return value ? *value : T{};
}

// An equal value is not stored again, so that it does not mark the store as changed. FindAs throws
// for a value of another kind, so these setters cannot change the kind of a preference.
template <class T>
void Set(std::string_view key, T value) {
  const T* old = FindAs<T>(key);
  if (!old || *old != value) Store(key, value);
}

// The preferences of a version that kept them elsewhere.
void DeleteOldStore() {
  // Runs after the new preferences are saved, so a failure here must not look like a failed save.
  try {
    if (engine::Files::Delete(engine::Files::PersistentFolder() / "tavrolin")) {
      engine::Log::Write("<color=red><b>[delete] tavrolin</b></color>");
    }
  } catch (const std::exception&) {
    // The next flush tries again.
  }
}

}  // namespace

bool PlayerPrefs::HasKey(std::string_view key) { return Find(key); }

void PlayerPrefs::DeleteKey(std::string_view key) {
  // Deleting a missing key changes nothing and so leaves the mark alone.
  if (Prefs().table.erase(key)) Prefs().isChanged = true;
}

void PlayerPrefs::DeleteAll() {
  if (Prefs().table.empty()) return;
  Prefs().table.clear();
  Prefs().isChanged = true;
}

std::optional<std::string> PlayerPrefs::GetString(std::string_view key) {
  const Value* value = Find(key);
  return value ? std::optional(TextOf(*value)) : std::nullopt;
}

// The default is stored as text when the key is missing; a number or truth value that is there is
// only turned into text.
std::string PlayerPrefs::GetString(std::string_view key, std::string_view defaultValue) {
  if (const Value* value = Find(key)) return TextOf(*value);
  Store(key, std::string(defaultValue));
  return std::string(defaultValue);
}

// Compares as text and accepts any kind. Over a stored number 5, "5" changes nothing and the
// number stays, while "6" replaces it with a text; GetInt then throws.
void PlayerPrefs::SetString(std::string_view key, std::string_view value) {
  const Value* old = Find(key);
  if (!old || TextOf(*old) != value) Store(key, std::string(value));
}

int32_t PlayerPrefs::GetInt(std::string_view key) { return GetOrZero<int32_t>(key); }
float PlayerPrefs::GetFloat(std::string_view key) { return GetOrZero<float>(key); }
bool PlayerPrefs::GetBool(std::string_view key) { return GetOrZero<bool>(key); }

int32_t PlayerPrefs::GetInt(std::string_view key, int32_t defaultValue) {
  return Get(key, defaultValue);
}
float PlayerPrefs::GetFloat(std::string_view key, float defaultValue) {
  return Get(key, defaultValue);
}
bool PlayerPrefs::GetBool(std::string_view key, bool defaultValue) {
  return Get(key, defaultValue);
}

void PlayerPrefs::SetInt(std::string_view key, int32_t value) { Set(key, value); }
void PlayerPrefs::SetFloat(std::string_view key, float value) { Set(key, value); }
void PlayerPrefs::SetBool(std::string_view key, bool value) { Set(key, value); }

// This is the live table, not a copy. Changes made through the reference do not set the mark that
// Flush looks for.
Table& PlayerPrefs::GetHashtable() { return Prefs().table; }
bool PlayerPrefs::IsChanged() { return Prefs().isChanged; }

// The order matters: choose the slot, write its file, then record it. If slot 1 is the newest,
// "user2.dat" is written; when that throws, the entry still names slot 1 and its file is
// untouched.
void PlayerPrefs::Flush() {
  if (!IsChanged()) return;
  const std::string plain = Serialize();
  const int no = DataPrefs::GetNextNo(kSlots);
  WritePlainCopy(SlotName(no) + ".txt", plain);

  const std::string path = SlotPath(no);
  const std::string data = Cipher().Encrypt(plain);
  WriteFile(path, data);
  LogFile("save", path);
  // Size and MD5 are those of the encrypted data, because LoadFile compares them with the raw
  // bytes of the file.
  DataPrefs::SetNext(kSlots, int(data.size()), FileManager::FileHash::CalcMD5(data));
  DeleteOldStore();
}

void PlayerPrefs::TryFlush() { engine::Guarded("preferences", nullptr, &PlayerPrefs::Flush); }

// Gives for example "volume : 5 : Int32 ; title : A\:B : String". Key and value are escaped, the
// type names need no escaping.
std::string PlayerPrefs::Serialize() {
  std::string text;
  for (const auto& [key, value] : Prefs().table) {
    if (!text.empty()) text += kBetweenEntries;
    text += EscapeNonSeperators(key);
    text += kBetweenFields;
    text += EscapeNonSeperators(TextOf(value));
    text += kBetweenFields;
    text += kTypeNames[value.index()];
  }
  return text;
}

// Adds to the table and overwrites equal keys, but does not mark the store as changed.
void PlayerPrefs::Deserialize(std::string_view text) { AddEntries(Prefs().table, text); }

// The separators have a space on both sides of the sign. A value "a : b" becomes "a \: b", in
// which " : " no longer occurs, so Split cannot cut it there.
std::string PlayerPrefs::EscapeNonSeperators(std::string_view text) {
  std::string result(text);
  ReplaceAll(result, ":", "\\:");
  ReplaceAll(result, ";", "\\;");
  return result;
}

std::string PlayerPrefs::DeEscapeNonSeperators(std::string_view text) {
  std::string result(text);
  ReplaceAll(result, "\\:", ":");
  ReplaceAll(result, "\\;", ";");
  return result;
}

// Accepts type names with or without "System.", whose 7 characters are cut off: "System.Int32" is
// read like "Int32". An unknown type or a value that does not fit it gives none.
std::optional<Value> PlayerPrefs::GetTypeValue(std::string_view typeName, std::string_view value) {
  if (typeName.starts_with("System.")) typeName.remove_prefix(7);
  if (typeName == "String") return std::string(value);
  if (typeName == "Int32") {
    if (const auto number = ToInt32(value)) return *number;
  } else if (typeName == "Single") {
    if (const auto real = ToFloat(value)) return *real;
  } else if (typeName == "Boolean") {
    if (EqualIgnoringCase(value, "True")) return true;
    if (EqualIgnoringCase(value, "False")) return false;
  }
  return std::nullopt;
}

bool PlayerPrefs::WriteFile(const std::string& fileName, std::string_view bytes) {
  engine::Files::Replace(fileName, bytes);
  return true;
}

void PlayerPrefs::Reset() { loaded.reset(); }

namespace {

// The login, and the line with the code by which pages know the player: scripts could send them
// away.
constexpr std::string_view kClosedKeys[] = {"DeviceId", "user_no_text2"};

// Hands the key back, so that the check can stand inside the call that uses it.
std::string_view OpenKey(std::string_view key) {
  if (std::ranges::count(kClosedKeys, key) > 0)
    throw engine::Error("this preference is not for scripts");
  return key;
}

std::optional<std::string> GetOpenString(std::string_view key) {
  return PlayerPrefs::GetString(OpenKey(key));
}
std::string GetOpenStringOr(std::string_view key, std::string_view defaultValue) {
  return PlayerPrefs::GetString(OpenKey(key), defaultValue);
}

// The setter is a template argument, so one wrapper serves all four kinds of value and each
// instance can be registered as a plain function.
template <auto set, class T>
void SetOpen(std::string_view key, T value) {
  set(OpenKey(key), value);
}

Table OpenTable() {
  // Works on a copy, so that erasing the closed keys leaves the player's own table whole.
  Table table = PlayerPrefs::GetHashtable();
  for (const std::string_view key : kClosedKeys) table.erase(key);
  return table;
}

}  // namespace

// Several operations share a name and differ in their parameters; engine::Taking picks the
// overload that is meant. "Flush" is bound to TryFlush here, not to the method of that name.
void PlayerPrefs::Register() {
  using Text = std::string_view;
  engine::Registry::Class<PlayerPrefs>("MarloxLib.Qs.PlayerPrefs")
      .ForScripts()
      .Property<&PlayerPrefs::IsChanged>("IsChanged")
      .Operations<&PlayerPrefs::HasKey, &PlayerPrefs::DeleteKey, &PlayerPrefs::DeleteAll>()
      .Operation<&GetOpenString>("GetString")
      .Operation<&GetOpenStringOr>("GetString")
      .Operation<&SetOpen<&PlayerPrefs::SetString, Text>>("SetString")
      .Operation<engine::Taking<Text>(&PlayerPrefs::GetInt)>("GetInt")
      .Operation<engine::Taking<Text, int32_t>(&PlayerPrefs::GetInt)>("GetInt")
      .Operation<&SetOpen<&PlayerPrefs::SetInt, int32_t>>("SetInt")
      .Operation<engine::Taking<Text>(&PlayerPrefs::GetFloat)>("GetFloat")
      .Operation<engine::Taking<Text, float>(&PlayerPrefs::GetFloat)>("GetFloat")
      .Operation<&SetOpen<&PlayerPrefs::SetFloat, float>>("SetFloat")
      .Operation<engine::Taking<Text>(&PlayerPrefs::GetBool)>("GetBool")
      .Operation<engine::Taking<Text, bool>(&PlayerPrefs::GetBool)>("GetBool")
      .Operation<&SetOpen<&PlayerPrefs::SetBool, bool>>("SetBool")
      .Operation<&OpenTable>("GetHashtable")
      .Operation<&PlayerPrefs::TryFlush>("Flush");
}

}  // namespace MarloxLib::Qs
