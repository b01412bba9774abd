#pragma once

// The lines of a dialogue that have been added and not yet played, each read into commands.

#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class FairyDialogTextData {
 public:
  static constexpr std::string_view COMMAND_MESSAGE = "MESSAGE";

  // A tag, "[target:command:param]", or the text between tags.
  struct Data {
    int lineCount = 0;
    std::string target, command, param;

    std::string ToString() const;
  };
  struct MessageData {
    std::vector<Data> data;
  };

  static bool IsComment(std::string_view message) { return message.starts_with("//"); }
  static std::string Cleaned(std::string_view message);  // no tabs, and "[br]" for line ends
  static MessageData Parse(int lineCount, std::string_view message);

  const MessageData& Add(std::string_view message);  // under the next line number
  const MessageData& Add(int lineNumber, std::string_view message);
  void NextLine() { ++lineCount; }
  std::optional<Data> GetCommand();  // takes it off the queue
  bool IsEnpty() const { return messageQueue.empty(); }
  void Clear();

 private:
  std::deque<MessageData> messageQueue;
  int lineCount = 0;
};
