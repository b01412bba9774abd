#include "foundation/store/Secrets.h"

#include <cstdlib>

#include "engine/system/Error.h"
#include "engine/system/Files.h"
#include "foundation/SettingLines.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/text/Text.h"

namespace {

using Settings = OrderedMap<std::string, std::string>;

// As the set-up finds it.
engine::Path SecretsFile() {
  const auto variable = [](const char* name) -> engine::Path {
    const char* value = std::getenv(name);
    return value ? value : "";
  };
  if (const auto file = variable("TAVROLIN_SECRETS"); !file.empty()) return file;
  const auto folder = variable("XDG_CONFIG_HOME");
  return (folder.empty() ? variable("HOME") / ".config" : folder) / "tavrolin" / "secrets";
}

Settings Read(std::string_view text) {
  Settings settings;
  ReadSettingLines(text, [&](std::string key, std::string_view value) { settings[key] = value; });
  return settings;
}

Settings& All() {
  static Settings settings = Read(engine::Files::Read(SecretsFile()).value_or(""));
  return settings;
}

}  // namespace

const std::string& Secrets::Get(std::string_view name) {
  const auto found = All().find(AsciiLower("secret." + std::string(name)));
  if (found != All().end()) return found->second;
  throw engine::Error("The setting 'Secret." + std::string(name) + "' is missing");
}

void Secrets::Use(std::string_view settings) { All() = Read(settings); }
