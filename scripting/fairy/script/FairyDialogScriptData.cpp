/*
 * Holds a dialogue as a flat list of commands and plays it by a counter. Build drains the parsed
 * lines into the list and expands macros on the way, Prepend can put a prologue in front, and Get
 * then hands out one command at a time, following jumps itself.
 */
#include "scripting/fairy/script/FairyDialogScriptData.h"

#include <algorithm>
#include <utility>

#include "scripting/fairy/script/FairyDialogMacroData.h"

// Assets have been asked for when their line was added.
static bool IsPlayed(const FairyDialogTextData::Data& data) {
  return !data.command.empty() && data.command != "ASSET";
}

bool FairyDialogScriptData::Build(FairyDialogTextData& lines, FairyDialogMacroData& macros) {
  Clear();
  bool allowsPrologue = true;
  while (std::optional<Data> data = lines.GetCommand()) {
    // With a target the line defines a macro, without one it uses it. The definition must come
    // first, as an unknown name expands to nothing.
    if (data->command == "MACRO" && !data->target.empty() && !data->param.empty()) {
      macros.Add(data->target, data->param);
    } else if (data->command == "MACRO") {
      for (Data& inner : macros.Get(data->param).data) {
        // Expanded commands take the line number of their use, which LineNo then reports.
        inner.lineCount = data->lineCount;
        Add(inner);
      }
    } else if (data->command == "MESSAGE" && data->param == "[NOUSEDEFAULT]") {
      allowsPrologue = false;
    } else if (IsPlayed(*data)) {
      Add(*data);
    }
  }
  lines.Clear();
  return allowsPrologue;
}

void FairyDialogScriptData::Add(const std::vector<Data>& data) {
  scriptList.insert(scriptList.end(), data.begin(), data.end());
}

void FairyDialogScriptData::Prepend(FairyDialogTextData& prologue) {
  // The counter is not shifted, so a prologue belongs in front before the first Get.
  const std::vector<Data> own = std::exchange(scriptList, {});
  while (const std::optional<Data> data = prologue.GetCommand()) {
    if (IsPlayed(*data)) Add(*data);
  }
  prologue.Clear();
  Add(own);
}

void FairyDialogScriptData::Clear() { *this = {}; }

// The pointer leads into scriptList and may dangle once commands are added or cleared.
const FairyDialogScriptData::Data* FairyDialogScriptData::Get() {
  // More entries than there are means that one has come twice.
  for (size_t taken = 0; !IsEnd() && taken < scriptList.size(); ++taken) {
    const Data& data = scriptList[programCounter++];
    lineNo = data.lineCount;
    if (data.command == "END") break;
    if (data.command == "JUMP") {
      Jump(data.param);
    } else if (data.command != "LABEL" && !data.command.empty()) {
      return &data;
    }
  }
  Finish();
  return nullptr;
}

// The counter stops on the label itself, which Get passes over. Of several equal labels the first
// is taken.
void FairyDialogScriptData::Jump(std::string_view label) {
  const auto found = std::ranges::find_if(
      scriptList, [&](const Data& data) { return data.command == "LABEL" && data.param == label; });
  if (found != scriptList.end()) programCounter = static_cast<size_t>(found - scriptList.begin());
}

std::vector<FairyDialogScriptData::Data> FairyDialogScriptData::TakeRest() {
  std::vector<Data> rest;
  std::vector<bool> seen(scriptList.size());
  while (const Data* data = Get()) {
    // Get ends only circles without a command to execute. One that holds a command would go on
    // forever, so the first repeated index ends the collection.
    if (seen[programCounter - 1]) break;
    seen[programCounter - 1] = true;
    rest.push_back(*data);
  }
  Finish();
  return rest;
}
