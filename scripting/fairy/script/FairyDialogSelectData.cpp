/*
 * Reads a question's optional message and the SELECT entries behind it into a type, a header and a
 * list of choices, replacing what an earlier call left there.
 */
#include "scripting/fairy/script/FairyDialogSelectData.h"

#include <algorithm>

#include "foundation/text/Text.h"

bool FairyDialogSelectData::Register(const FairyDialogTextData::Data& param,
                                     FairyDialogScriptData& script) {
  const auto comes = [&](std::string_view command) {
    return !script.IsEnd() && script.Next()->command == command;
  };
  type = ToInt32(param.param).value_or(1);
  header = comes(FairyDialogTextData::COMMAND_MESSAGE) ? script.Get()->param : "";
  data.clear();
  while (comes("SELECT")) {
    const std::string& choice = script.Get()->param;
    // Only the first comma divides: "yes,Yes, please" gives the label "yes" and the text "Yes,
    // please".
    const size_t comma = choice.find(',');
    if (comma == std::string::npos) continue;
    const std::string label = choice.substr(0, comma);
    if (std::ranges::count(data, label, &Choice::label) > 0) continue;
    data.push_back({label, choice.substr(comma + 1)});
  }
  return !data.empty() && !script.IsEnd();
}
