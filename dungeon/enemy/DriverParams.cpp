/*
 * Keeps an enemy's parameters as a list of keys with text values, read from text such as
 * "FLY,KEEP_DISTANCE:d=3&p=60". Add splits that text into items, but a value stays text and is
 * taken apart again at each lookup. Changes to single entries go through Update, which writes the
 * whole value anew and hands it back to Add.
 */
#include "dungeon/enemy/DriverParams.h"

#include <algorithm>

#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

// The text up to the separator, which is taken off with it.
std::string_view TakeUntil(std::string_view& text, char separator) {
  // Without a separator, the whole text is the piece and nothing is left. "BIND2:5" gives "BIND2"
  // and leaves "5"; the next call gives "5" and leaves an empty text.
  const size_t end = text.find(separator);
  const std::string_view piece = text.substr(0, end);
  text.remove_prefix(end == std::string_view::npos ? text.size() : end + 1);
  return piece;
}

template <class Visit>
void ForEachPiece(std::string_view text, char separator, Visit visit) {
  // There is one piece more than separators, so "a,,b" gives three, the middle one empty, and an
  // empty text gives one empty piece.
  for (auto left = std::ranges::count(text, separator); left >= 0; --left) {
    visit(TakeUntil(text, separator));
  }
}

// Calls `visit(name, value)`.
template <class Visit>
void ForEachEntry(std::string_view key, std::string_view value, Visit visit) {
  // A plain value counts as an entry named after its key: "BIND2:5" is visited as BIND2 with 5.
  if (value.find_first_of("&=") == std::string_view::npos) return visit(key, value);
  ForEachPiece(value, '&', [&](std::string_view piece) {
    const std::string_view name = TakeUntil(piece, '=');
    visit(name, TakeUntil(piece, '='));
  });
}

}  // namespace

const DriverParams::Item* DriverParams::Find(std::string_view key) const {
  for (const Item& item : items_) {
    if (item.key == key) return &item;
  }
  return nullptr;
}

void DriverParams::Add(std::string_view text) {
  const std::string own(Trim(text));  // `text` may be one of our values
  ForEachPiece(own, ',', [this](std::string_view item) {
    const std::string_view key = TakeUntil(item, ':');
    // Stops at a second colon; what follows it is dropped.
    const std::string_view value = TakeUntil(item, ':');
    if (key.empty()) return;
    const auto known = std::ranges::find(items_, key, &Item::key);
    if (known != items_.end()) {
      // A known key keeps its place in the list and takes the new value, even an empty one.
      known->value = value;
    } else {
      items_.push_back({std::string(key), std::string(value)});
    }
  });
}

void DriverParams::Remove(std::string_view key) {
  const auto known = std::ranges::find(items_, key, &Item::key);
  if (known != items_.end()) items_.erase(known);
}

void DriverParams::Update(std::string_view key, const Entries& entries) {
  std::string text = std::string(key) + ':';
  const char* separator = "";
  for (const auto& [name, value] : entries) {
    text += std::exchange(separator, "&") + name + '=' + value;
  }
  // Removing first moves the key to the end of the list. With no entries, the key stays with an
  // empty value.
  Remove(key);
  Add(text);
}

bool DriverParams::HasPrefix(std::string_view prefix) const {
  return std::ranges::any_of(items_,
                             [&](const Item& item) { return item.key.starts_with(prefix); });
}

DriverParams::Entries DriverParams::EntriesOf(std::string_view key) const {
  Entries entries;
  if (const Item* item = Find(key)) {
    ForEachEntry(key, item->value, [&](std::string_view name, std::string_view value) {
      // Entry refuses a name that occurs twice, so such names are left out.
      if (Entry(key, name)) entries.emplace(name, value);
    });
  }
  return entries;
}

// Gives a value only when the name occurs exactly once: "d=3&d=4" has no answer for d. The view
// points into the stored item, so it must not outlive a change to it.
std::optional<std::string_view> DriverParams::Entry(std::string_view key,
                                                    std::string_view name) const {
  const Item* item = Find(key);
  if (!item) return std::nullopt;
  std::string_view found;
  int count = 0;
  ForEachEntry(key, item->value, [&](std::string_view entryName, std::string_view value) {
    if (entryName != name) return;
    found = value;
    ++count;
  });
  return count == 1 ? std::optional(found) : std::nullopt;
}

std::optional<int> DriverParams::Number(std::string_view key, std::string_view name) const {
  const auto entry = Entry(key, name);
  return entry ? ToInt32(*entry) : std::nullopt;
}

// Accepts the number bare or under `name`: "NotCOUNTER:5" and "NotCOUNTER:turn=5" both give 5 for
// turn. If several fit, the last readable one wins.
std::optional<int> DriverParams::NumberFor(std::string_view key, std::string_view name) const {
  const Item* item = Find(key);
  std::optional<int> last;
  if (!item) return last;
  ForEachEntry(key, item->value, [&](std::string_view entryName, std::string_view) {
    if (entryName != key && entryName != name) return;
    if (const auto number = Number(key, entryName)) last = number;
  });
  return last;
}

// Other entries are kept, but a name that stood twice is lost on the way through EntriesOf.
void DriverParams::SetNumber(std::string_view key, const std::string& name, int number) {
  Entries entries = EntriesOf(key);
  entries[name] = std::to_string(number);
  Update(key, entries);
}

std::string DriverParams::ToString() const {
  std::string text;
  const char* separator = "";
  for (const Item& item : items_) {
    text += std::exchange(separator, ",") + item.key;
    // A key without a value is written bare, with no colon, and Add reads it back the same way.
    if (!item.value.empty()) text += ':' + item.value;
  }
  return text;
}

}  // namespace RogueLib
