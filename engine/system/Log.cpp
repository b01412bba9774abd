#include "engine/system/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/system/LogOutput.h"

namespace engine {
namespace {

struct Line {
  std::string text;
  std::string stack;
  LogKind kind;
};

struct Entry {
  int number;
  Log::Listener listener;
};

// Listeners belong to the main thread; `waiting` and `hasListeners` to whoever holds the mutex.
struct State {
  std::vector<Entry> listeners;
  int lastNumber = 0;

  std::mutex mutex;
  std::vector<Line> waiting;
  bool hasListeners = false;
};

// Never destroyed: destructors of other statics may still log.
State& Shared() {
  static State& state = *new State;
  return state;
}

std::atomic<LogKind> leastPrinted = LogKind::Normal;

// A terminal would show the tags of rich text as they are.
std::string WithoutTags(std::string text) {
  for (const char* tag : {"<b>", "</b>", "<color=", "</color>"}) {
    for (size_t at = text.find(tag); at != text.npos; at = text.find(tag, at)) {
      const size_t end = text.find('>', at);
      if (end == text.npos) break;
      text.erase(at, end + 1 - at);
    }
  }
  return text;
}

void Print(const Line& line) {
  if (line.kind < leastPrinted) return;
  static constexpr const char* kMarks[] = {"", "warning: ", "error: ", "exception: "};
  const std::string where = line.stack.empty() ? "" : "\n    in " + line.stack;
  std::fprintf(stderr, "%s%s%s\n", kMarks[static_cast<int>(line.kind)],
               WithoutTags(line.text).c_str(), where.c_str());
}

std::string TextOfCurrentException() {
  try {
    throw;
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "unknown exception";
  }
}

void Call(int number, const Line& line) {
  State& state = Shared();
  for (const Entry& entry : state.listeners) {
    if (entry.number != number) continue;
    const Log::Listener listener = entry.listener;  // it may remove itself
    try {
      listener(line.text, line.stack, line.kind);
    } catch (...) {
      // Printed only: passed on, it would come back to the same listener for ever.
      Print({TextOfCurrentException(), "a listener of the log", LogKind::Exception});
    }
    return;
  }
}

}  // namespace

void PrintLogFrom(LogKind least) { leastPrinted = least; }

void Log::Write(std::string_view text, LogKind kind, std::string_view stack) {
  Line line{std::string(text), std::string(stack), kind};
  Print(line);
  State& state = Shared();
  const std::lock_guard lock(state.mutex);
  if (state.hasListeners) state.waiting.push_back(std::move(line));
}

void Log::Exception(std::string_view where) {
  Write(TextOfCurrentException(), LogKind::Exception, where);
}

int Log::AddListener(Listener listener) {
  Deliver();  // what was written before is not for the new one
  State& state = Shared();
  state.listeners.push_back({++state.lastNumber, std::move(listener)});
  const std::lock_guard lock(state.mutex);
  state.hasListeners = true;
  return state.lastNumber;
}

void Log::RemoveListener(int number) {
  State& state = Shared();
  std::erase_if(state.listeners, [=](const Entry& entry) { return entry.number == number; });
  const std::lock_guard lock(state.mutex);
  state.hasListeners = !state.listeners.empty();
  if (!state.hasListeners) state.waiting.clear();
}

void Log::Deliver() {
  State& state = Shared();
  std::vector<Line> lines;
  {
    const std::lock_guard lock(state.mutex);
    lines.swap(state.waiting);
  }
  if (lines.empty()) return;
  std::vector<int> numbers;
  for (const Entry& entry : state.listeners) numbers.push_back(entry.number);
  for (const Line& line : lines) {
    for (const int number : numbers) Call(number, line);
  }
}

}  // namespace engine
