/*
 * Finds out which FairyCommand a parsed line of dialogue means. CommandOf picks out the messages
 * that open tips, then goes down a fixed table that compares target, command and param, and takes
 * the first row in which all three fit. A line that fits no row is Unknown.
 */
#include "scripting/fairy/script/FairyCommand.h"

#include <string_view>

namespace {

// The first row that fits holds. "*" is anything, "+" anything but the empty text.
struct CommandRow {
  std::string_view target, command, param;
  FairyCommand meaning;
};

// Several rows can fit one line, so their order matters. Target "FADE" with command "OFF" is a
// Fade, because that row stands above the one for "OFF"; likewise "SE" with "WAIT" is a Sound. A
// new row has to stand above any wider one that would catch its lines.
constexpr CommandRow kCommandRows[] = {
    {"*", "MESSAGE", "+", FairyCommand::Text},
    {"*", "MESSAGE", "", FairyCommand::Nothing},
    {"*", "BLN", "*", FairyCommand::Balloon},
    {"*", "MOVIE", "*", FairyCommand::Movie},
    {"*", "ARROW", "*", FairyCommand::Arrow},
    {"MESSAGE", "*", "*", FairyCommand::TextSetting},
    {"BLN", "*", "*", FairyCommand::BalloonByFlags},
    {"POSITION", "*", "*", FairyCommand::Marks},
    {"SETPOSITION", "*", "*", FairyCommand::SetPlace},
    {"DELETEPOSITION", "*", "*", FairyCommand::DeletePlace},
    {"MOVEPOSITION", "*", "*", FairyCommand::Move},
    {"*", "UPDATE", "*", FairyCommand::Update},
    {"", "*", "LEFT", FairyCommand::Layer},
    {"", "*", "RIGHT", FairyCommand::Layer},
    {"", "*", "BACK", FairyCommand::Layer},
    {"+", "LEFT", "*", FairyCommand::Layer},
    {"+", "RIGHT", "*", FairyCommand::Layer},
    {"+", "BACK", "*", FairyCommand::Layer},
    {"*", "CHANGE", "*", FairyCommand::Swap},
    {"SELECT", "*", "*", FairyCommand::Choice},
    {"*", "TYPE", "*", FairyCommand::Choice},
    {"*", "CUTIN", "*", FairyCommand::CutIn},
    {"*", "CUTOUT", "*", FairyCommand::CutOut},
    {"*", "OUT", "*", FairyCommand::Out},
    {"*", "TRANSITION", "*", FairyCommand::Transition},
    {"*", "ANIMATION", "*", FairyCommand::Nothing},
    {"SE", "*", "*", FairyCommand::Sound},
    {"*", "WAIT", "*", FairyCommand::Wait},
    {"*", "PTN", "*", FairyCommand::Pose},
    {"*", "SHADER", "*", FairyCommand::Shader},
    {"*", "DEPTH", "*", FairyCommand::Depth},
    {"FADE", "*", "*", FairyCommand::Fade},
    {"*", "OFF", "*", FairyCommand::Off},
    {"*", "ON", "*", FairyCommand::On},
    {"*", "1", "*", FairyCommand::On},
    {"*", "REWARD", "*", FairyCommand::Reward},
    {"*", "LOGINBONUS", "*", FairyCommand::LoginBonus},
};

// Texts are compared whole and with their case, so "left" does not fit "LEFT".
bool FitsPattern(std::string_view pattern, std::string_view text) {
  return pattern == "*" || (pattern == "+" ? !text.empty() : pattern == text);
}

}  // namespace

FairyCommand CommandOf(const FairyDialogTextData::Data& data) {
  // This must come before the table, whose first row would take "OPEN:" and what follows as
  // ordinary text.
  if (data.command == "MESSAGE" && data.param.starts_with("OPEN:")) return FairyCommand::Tips;
  for (const CommandRow& row : kCommandRows) {
    if (FitsPattern(row.target, data.target) && FitsPattern(row.command, data.command) &&
        FitsPattern(row.param, data.param)) {
      return row.meaning;
    }
  }
  return FairyCommand::Unknown;
}
