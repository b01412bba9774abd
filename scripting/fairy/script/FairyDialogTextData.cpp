/*
 * Turns the text of a dialogue into a queue of commands. Add parses a line into an entry of tags
 * and the texts between them, and GetCommand takes the commands off from the front, one at a time
 * and in script order. A plain text becomes a command as well, COMMAND_MESSAGE with the text as
 * its parameter, so the reader handles one kind of item.
 */
#include "scripting/fairy/script/FairyDialogTextData.h"

#include <utility>

#include "foundation/text/Text.h"

// "[C1:ON]" and "[SE:jingle]" name a target, "[WAIT:1]" a command: short heads are keys.
static FairyDialogTextData::Data ReadTag(int line, std::string head, std::string_view body) {
  if (const size_t colon = body.find(':'); colon != std::string_view::npos) {
    // A second colon settles the parts, and further ones stay in the parameter: "C1:MOVE:1:2"
    // gives C1, MOVE and "1:2".
    return {line, std::move(head), std::string(body.substr(0, colon)),
            std::string(body.substr(colon + 1))};
  }
  if (CodePoints(head).size() == 2 || head.starts_with("BG")) {
    return {line, std::move(head), std::string(body), {}};
  }
  return {line, {}, std::move(head), std::string(body)};
}

std::string FairyDialogTextData::Data::ToString() const {
  return "l:" + std::to_string(lineCount) + " t:" + target + " c:" + command + " p:" + param;
}

std::string FairyDialogTextData::Cleaned(std::string_view message) {
  std::string line(message);
  std::erase(line, '\t');
  // "\r\n" has to come first, or such a line end would turn into two "[br]".
  for (const char* lineEnd : {"\r\n", "\n", "\r", "\\n"}) ReplaceAll(line, lineEnd, "[br]");
  return line;
}

FairyDialogTextData::MessageData FairyDialogTextData::Parse(int lineCount,
                                                            std::string_view message) {
  constexpr size_t kNone = std::string_view::npos;
  MessageData line;
  const auto addText = [&](std::string_view text) {
    if (text.empty()) return;
    line.data.push_back({lineCount, {}, std::string(COMMAND_MESSAGE), std::string(text)});
  };

  size_t textStart = 0;
  for (size_t open = message.find('['); open != kNone;) {
    const size_t close = message.find(']', open);
    if (close == kNone) break;
    const std::string_view inside = message.substr(open + 1, close - open - 1);
    // Brackets without a colon, such as "[br]", belong to the text: textStart stays, so
    // "Hi[br]you[SE:x]" gives the text "Hi[br]you" and then the tag.
    if (const size_t colon = inside.find(':'); colon != kNone) {
      addText(message.substr(textStart, open - textStart));
      line.data.push_back(
          ReadTag(lineCount, std::string(inside.substr(0, colon)), inside.substr(colon + 1)));
      textStart = close + 1;
    }
    open = message.find('[', close);
  }
  addText(message.substr(textStart));
  return line;
}

const FairyDialogTextData::MessageData& FairyDialogTextData::Add(std::string_view message) {
  return Add(lineCount++, message);
}

const FairyDialogTextData::MessageData& FairyDialogTextData::Add(int lineNumber,
                                                                 std::string_view message) {
  return messageQueue.emplace_back(Parse(lineNumber, message));
}

// A line that parsed to nothing still sits in the queue, so IsEmpty can be false while this
// returns nullopt.
std::optional<FairyDialogTextData::Data> FairyDialogTextData::GetCommand() {
  while (!IsEnpty() && messageQueue.front().data.empty()) messageQueue.pop_front();
  if (IsEnpty()) return std::nullopt;
  std::vector<Data>& commands = messageQueue.front().data;
  Data first = std::move(commands.front());
  commands.erase(commands.begin());
  if (commands.empty()) messageQueue.pop_front();
  return first;
}

void FairyDialogTextData::Clear() {
  messageQueue.clear();
  lineCount = 0;
}
