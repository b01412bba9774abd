/*
 * Keeps the program's settings as text in one shared table, built on first use from two resources
 * and an environment variable, and extended later by LoadFromResource() and Parse(). For the same
 * key the later value wins. Get() prefers the variant of a key that ends in the current platform's
 * name, while GetRaw() passes it over; the typed getters convert the text at every call. The last
 * part opens the class to scripts, with a stricter Parse().
 */
#include "foundation/Configure.h"

#include <cstdlib>
#include <cstring>
#include <deque>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/ProgramText.h"
#include "foundation/SettingLines.h"
#include "foundation/text/Text.h"

namespace {

// Together with KeyEqual this lets the map be searched with a string_view, without building a
// string. The two must agree: keys that KeyEqual calls equal need the same hash.
struct KeyHash {
  using is_transparent = void;

  // Eight letters at a time. Bit 5 tells a capital from a small letter; setting it everywhere makes
  // keys that differ only in case equal, and the few others that it also makes equal do no harm.
  size_t operator()(std::string_view key) const {
    // The mask below turns the zero padding of a short last block into spaces, so "ab" and "ab "
    // give the same letters; starting from the length keeps their hashes apart.
    uint64_t hash = key.size();
    while (!key.empty()) {
      const size_t taken = key.size() < 8 ? key.size() : 8;
      uint64_t letters = 0;
      std::memcpy(&letters, key.data(), taken);
      hash = (hash ^ (letters | 0x2020202020202020)) * 0x9E3779B97F4A7C15;
      // Multiplying carries differences only towards the high bits; this brings them back down to
      // the low ones.
      hash ^= hash >> 32;
      key.remove_prefix(taken);
    }
    return hash;
  }
};

struct KeyEqual {
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const { return EqualIgnoringCase(a, b); }
};

class Table {
 public:
  // The order is the precedence: the second resource overrides the first, and the environment
  // variable, which holds setting lines itself and not a file name, overrides both.
  Table() {
    Load("Misc/config_production");
    Load("Misc/config_android");
    if (const char* given = std::getenv("TAVROLIN_SETTINGS")) Parse(given);
  }

  void Load(std::string_view resource) {
    // A resource that cannot be read is passed over.
    if (const auto text = ReadProgramText(resource)) Parse(*text);
  }

  void Parse(std::string_view text) {
    ReadSettingLines(text, [this](std::string key, std::string_view value) { Set(key, value); });
  }

  // Null also for a key known only through its variant: "speed.android" alone creates an entry
  // "speed" whose `plain` is null.
  const std::string* GetRaw(std::string_view key) const {
    const auto found = settings_.find(key);
    return found == settings_.end() ? nullptr : found->second.plain;
  }

  // With the platform "Android", "speed" at 1 and "speed.android" at 2, this gives 2 for "speed"
  // and GetRaw() gives 1.
  const std::string* Get(std::string_view key) const {
    const auto found = settings_.find(key);
    if (found == settings_.end()) return nullptr;
    return found->second.ofPlatform ? found->second.ofPlatform : found->second.plain;
  }

 private:
  // Each key knows the value of its platform variant too, so that a lookup is one search.
  struct Setting {
    const std::string* plain = nullptr;
    const std::string* ofPlatform = nullptr;
  };

  void Set(const std::string& key, std::string_view value) {
    // A replaced value stays in the deque, whose elements do not move when it grows, so views
    // handed out earlier remain valid.
    const std::string* text = &texts_.emplace_back(value);
    settings_[key].plain = text;
    // A new platform changes which variant counts for every key; any other setting concerns only
    // its own.
    if (key == "platform") {
      UsePlatform("." + AsciiLower(value));
    } else {
      SetVariant(key, text);
    }
  }

  void SetVariant(const std::string& key, const std::string* text) {
    if (key.ends_with(ending_)) {
      // With the ending ".android", "speed.android" is cut to "speed". The entry is created if
      // need be, so the variant may arrive before the plain key.
      settings_[key.substr(0, key.size() - ending_.size())].ofPlatform = text;
    }
  }

  void UsePlatform(std::string ending) {
    ending_ = std::move(ending);
    // Collected first, because SetVariant() may insert into the map, and a rehash would invalidate
    // the iterators of a loop over it.
    std::vector<std::pair<std::string, const std::string*>> all;
    for (auto& [key, setting] : settings_) {
      // Drops the choice made for the previous platform; otherwise keys without a variant for the
      // new one would keep it.
      setting.ofPlatform = nullptr;
      if (setting.plain) all.emplace_back(key, setting.plain);
    }
    for (const auto& [key, text] : all) SetVariant(key, text);
  }

  std::unordered_map<std::string, Setting, KeyHash, KeyEqual> settings_;
  std::deque<std::string> texts_;  // never shrinks: readers keep views of them
  std::string ending_ = ".";
};

Table& Settings() {
  static Table table;
  return table;
}

std::optional<std::string_view> Found(const std::string* text) {
  return text ? std::optional<std::string_view>(*text) : std::nullopt;
}

// For a setting that is present but malformed: the error names the key and the text instead of
// hiding the mistake behind a default.
template <class Number>
Number ToNumber(std::string_view key, std::string_view text, std::optional<Number> number) {
  if (number) return *number;
  throw Configure::FormatError("The setting '" + std::string(key) + "' is no number: '" +
                               std::string(text) + "'");
}

}  // namespace

// Building the table is all there is to do; a getter called earlier would have done it as well.
void Configure::init() { Settings(); }
void Configure::LoadFromResource(std::string_view resourceName) { Settings().Load(resourceName); }
void Configure::Parse(std::string_view text) { Settings().Parse(text); }

std::optional<std::string_view> Configure::GetRaw(std::string_view key) {
  return Found(Settings().GetRaw(key));
}

std::string_view Configure::GetRaw(std::string_view key, std::string_view _default) {
  return GetRaw(key).value_or(_default);
}

std::optional<std::string_view> Configure::Get(std::string_view key) {
  return Found(Settings().Get(key));
}

std::string_view Configure::Get(std::string_view key, std::string_view _default) {
  return Get(key).value_or(_default);
}

// Reads a second table, built from the same sources at the first call. Nothing loaded or parsed
// later reaches it, so it still gives the value the program started with.
std::optional<std::string_view> Configure::GetOwn(std::string_view key) {
  static const Table own;
  return Found(own.Get(key));
}

bool Configure::GetBool(std::string_view key, bool _default) {
  const auto text = Get(key);
  // Only the exact text "true" counts: "True" or "1" give false, and the default serves only a
  // missing key.
  return text ? *text == "true" : _default;
}

int32_t Configure::GetInt(std::string_view key, int32_t _default) {
  const auto text = Get(key);
  return text ? ToNumber(key, *text, ToInt32(*text)) : _default;
}

float Configure::GetFloat(std::string_view key, float _default) {
  const auto text = Get(key);
  return text ? ToNumber(key, *text, ToFloat(*text)) : _default;
}

// Unlike GetInt(), this does not throw: text that is no number gives the default too.
int32_t Configure::IntOr(std::string_view key, int32_t _default) {
  return ToInt32(Get(key, "")).value_or(_default);
}

float Configure::FloatOr(std::string_view key, float _default) {
  return ToFloat(Get(key, "")).value_or(_default);
}

void Configure::Condition(std::string_view key, const std::function<void()>& action) {
  if (GetBool(key)) action();
}

void Configure::Log(std::string_view key, std::string_view message) {
  if (GetBool(key)) engine::Log::Write(message);
}

void Configure::LogWarning(std::string_view key, std::string_view message) {
  if (GetBool(key)) engine::Log::Warning(message);
}

void Configure::LogError(std::string_view key, std::string_view message) {
  if (GetBool(key)) engine::Log::Error(message);
}

namespace {

// Scripts do not say whom the game talks to, or as whom.
void ParseForScript(std::string_view text) {
  // Beginnings of keys, in small letters because each key is lowered before it is compared:
  // "URL.main" is refused by "url.".
  constexpr std::string_view kClosed[] = {"url.", "redirect_", "site_url",
                                          "cfs",  "brenik.",   "roomservice."};
  // All keys are checked before anything is stored, so a text with one closed key changes no
  // setting.
  ReadSettingLines(text, [&](const std::string& key, std::string_view) {
    for (const std::string_view closed : kClosed) {
      if (AsciiLower(key).starts_with(closed))
        throw engine::Error("the setting " + key + " is not for scripts");
    }
  });
  Configure::Parse(text);
}

// A function whose default argument scripts may leave out.
template <auto function>
auto WithoutDefault(std::string_view key) {
  // The empty braces become false for GetBool and 0 for GetInt and GetFloat.
  return function(key, {});
}

}  // namespace

void Configure::Register() {
  using Text = std::string_view;
  // Names listed twice differ in their number of arguments, with and without a default. "Parse"
  // leads to ParseForScript(), not to Configure::Parse().
  engine::Registry::Class<Configure>("Configure")
      .ForScripts()
      .Operations<&Configure::init, &Configure::LoadFromResource>()
      .Operation<&ParseForScript>("Parse")
      .Operation<engine::Taking<Text>(&Configure::GetRaw)>("GetRaw")
      .Operation<engine::Taking<Text, Text>(&Configure::GetRaw)>("GetRaw")
      .Operation<engine::Taking<Text>(&Configure::Get)>("Get")
      .Operation<engine::Taking<Text, Text>(&Configure::Get)>("Get")
      .Operation<&WithoutDefault<&Configure::GetBool>>("GetBool")
      .Operations<&Configure::GetBool>()
      .Operation<&WithoutDefault<&Configure::GetInt>>("GetInt")
      .Operations<&Configure::GetInt>()
      .Operation<&WithoutDefault<&Configure::GetFloat>>("GetFloat")
      .Operations<&Configure::GetFloat, &Configure::Condition, &Configure::Log,
                  &Configure::LogWarning, &Configure::LogError>();
}
