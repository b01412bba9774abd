/*
 * Finds commands in message texts that would come to nothing. Adding a text splits it into
 * commands: labels and macro definitions go into tables, and what looks like a tag waits in a list
 * with its place. Only Finish judges that list, because a jump or a macro may stand before the
 * text that defines it. So the order of calls matters: first the texts of one language, then
 * Finish.
 */
#include "tools/pack/checks/DialogueCheck.h"

#include <algorithm>
#include <cctype>

#include "foundation/text/Text.h"
#include "scripting/fairy/script/FairyCommand.h"
#include "scripting/fairy/script/FairyDialogMacroData.h"

namespace Packing {
namespace {

using Command = FairyDialogTextData::Data;

// The tags of the tips window.
bool IsForTips(const Command& command) {
  return command.command == "MAPCHIP" || command.command == "GETGOLD";
}

// Other texts have brackets with colons too: lists in JSON, "[Lv: {0}]".
bool LooksLikeTag(const Command& command) {
  // A choice is kept whatever its other parts look like, so that a colon in its text, which leaves
  // SELECT in `target`, can be reported in CheckPlayed.
  if (command.target == "SELECT") return true;
  const std::string& head = command.target.empty() ? command.command : command.target;
  // In "[Lv: {0}]" the name passes, but the blank behind the colon shows that it is no tag.
  return std::ranges::all_of(head, [](unsigned char c) { return std::isalnum(c) || c == '_'; }) &&
         !command.command.starts_with(' ') && !command.param.starts_with(' ');
}

class DialogueCheck {
 public:
  explicit DialogueCheck(const Content& content) : content_(content) {}

  void Add(std::string_view text, const Place& place) {
    if (text.starts_with('{') || FairyDialogTextData::IsComment(text)) return;
    Add(FairyDialogTextData::Parse(0, FairyDialogTextData::Cleaned(text)), place);
  }

  void Finish() const {
    for (const auto& [command, place] : commands_) Check(command, place);
  }

 private:
  void Add(const FairyDialogTextData::MessageData& line, const Place& place) {
    for (const Command& command : line.data) {
      if (command.command == "LABEL") {
        labels_.push_back(command.param);
      } else if (command.command == "MACRO" && !command.target.empty()) {
        // The definition must be added before Get can ask for it. The commands of the body are
        // then kept with the place of the definition, not with those where the macro is used.
        macros_.Add(command.target, command.param);
        Add(macros_.Get(command.target), place);
      } else if (LooksLikeTag(command) && !IsForTips(command)) {
        commands_.emplace_back(command, place);
      }
    }
  }

  void Check(const Command& command, const Place& place) const {
    const auto& [line, target, word, param] = command;
    if (word == "END") return;
    if (word == "JUMP") return CheckLabel(param, place);
    if (word == "SELECT") {
      // Of "yes,Go on" the label is "yes", all that stands before the first comma; later commas
      // belong to the text.
      const size_t comma = param.find(',');
      if (comma == std::string::npos)
        return place.Report("a choice is written [SELECT:label,text]");
      return CheckLabel(param.substr(0, comma), place);
    }
    if (word == "MACRO") {
      // Without a target the tag uses a macro, and `param` is its name.
      if (macros_.IsMacro(param) || content_.ScriptsMention(param)) return;
      return place.Report("no text defines the macro '" + param + "'");
    }
    if (word == "ASSET") {
      const std::vector<std::string>& bundles = content_.sources.bundles;
      place.Expect("bundle", param, {bundles.begin(), bundles.end()});
      return;
    }
    CheckPlayed(command, place);
  }

  void CheckPlayed(const Command& command, const Place& place) const {
    const auto& [line, target, word, param] = command;
    switch (CommandOf(command)) {
      case FairyCommand::Unknown:
        return place.Report("the fairy knows no command '" + word + "'");
      case FairyCommand::Choice:
        if (word != "TYPE") place.Report("the text of a choice cannot have a colon");
        return;
      case FairyCommand::Movie: {
        const std::vector<std::string>& movies = content_.sources.movies;
        return void(place.Expect("movie", param, {movies.begin(), movies.end()}));
      }
      case FairyCommand::Wait:
        if (!ToFloat(param)) place.Report("WAIT needs seconds, not '" + param + "'");
        return;
      case FairyCommand::Pose:
        // Only a number is looked up; a pose that is not one passes without a report.
        if (ToInt32(param) && !HasPose(param))
          place.Report("nobody who speaks has the pose " + param);
        return;
      case FairyCommand::Sound:
        if (word == "SQUEEZE" || word == "STOP" || word == "SERIF") return;
        // BGM and PLAYWAIT carry the sound in `param`; with the others the command word is itself
        // the name of the sound.
        place.Expect("sound", word == "BGM" || word == "PLAYWAIT" ? param : word,
                     content_.Values("sound_list", "name"));
        return;
      default:
        return;
    }
  }

  // A portrait has an object for each, "08".
  bool HasPose(const std::string& pose) const {
    // Pose "8" becomes "object 08" and "12" stays "object 12"; the line break keeps "object 01"
    // from matching "object 012".
    const std::string object = "object " + std::string(pose.size() < 2 ? "0" : "") + pose + "\n";
    bool hasPortrait = false;
    for (const SourceFile& layout : content_.sources.layouts) {
      if (layout.name.find("/Bustup") == layout.name.npos) continue;
      if (layout.text.find(object) != layout.text.npos) return true;
      hasPortrait = true;
    }
    // Without a portrait among the layouts there is nothing to compare with, and the pose passes.
    return !hasPortrait;
  }

  void CheckLabel(const std::string& label, const Place& place) const {
    if (std::ranges::count(labels_, label) > 0 || content_.ScriptsMention(label)) return;
    place.Report("no text has the label '" + label + "'");
  }

  const Content& content_;
  std::vector<std::pair<Command, Place>> commands_;
  std::vector<std::string> labels_;
  FairyDialogMacroData macros_;
};

}  // namespace

void CheckDialogues(const Content& content) {
  // Each language must be whole by itself.
  for (const char* column : {"text", "text_en"}) {
    // A fresh object for each column, so that a label set only in `text` does not excuse a jump in
    // `text_en`.
    DialogueCheck check(content);
    content.ForEach("string_data", column,
                    [&](const std::string& text, const Place& place) { check.Add(text, place); });
    check.Finish();
  }
}

}  // namespace Packing
