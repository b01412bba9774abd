#include "foundation/SettingLines.h"

#include "engine/system/Log.h"
#include "foundation/DebugBuild.h"
#include "foundation/text/Text.h"

void ReadSettingLines(std::string_view text,
                      const std::function<void(std::string key, std::string_view value)>& add) {
  for (std::string_view line : Split(text, "\n")) {
    line = Trim(line.substr(0, line.find(" #")));
    if (line.empty() || line.front() == '#') continue;
    const size_t equals = line.find('=');
    if (equals != line.npos) {
      add(AsciiLower(Trim(line.substr(0, equals))), Trim(line.substr(equals + 1)));
    } else if (kDebugBuild) {
      engine::Log::Write("invalid config '" + std::string(line) + "'");
    }
  }
}
