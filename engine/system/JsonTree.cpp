/*
 * Builds a JSON tree from the parser's events and checks the depth of finished trees. Values wait
 * in one flat stack, `items_`, while `open_` notes where the items of each open container begin.
 * Closing a container moves its items into it, and it becomes an item itself. For [1,{"a":2}] the
 * object takes the items from 1 on, then the array those from 0 on, and the root is left as the
 * only item.
 */
#include "engine/system/JsonTree.h"

#include <algorithm>
#include <vector>

#include <nlohmann/json.hpp>

#include "engine/system/Error.h"

namespace engine {
namespace {

using Json = nlohmann::ordered_json;

// What the library's parser reports to. Its function names are the parser's.
class TreeBuilder {
 public:
  bool null() { return Add(nullptr); }
  bool boolean(bool value) { return Add(value); }
  bool number_integer(int64_t value) { return Add(value); }
  bool number_unsigned(uint64_t value) { return Add(value); }
  bool number_float(double value, const std::string& /*text*/) { return Add(value); }
  bool string(std::string& value) { return Add(std::move(value)); }
  bool binary(Json::binary_t& /*value*/) { return false; }  // JSON texts have none

  bool start_object(size_t /*size*/) { return Open(true); }
  bool start_array(size_t /*size*/) { return Open(false); }

  bool key(std::string& name) {
    items_.push_back({std::move(name), nullptr});
    return true;
  }

  bool end_object() {
    const auto first = Close();
    // Checked while the names are still in place. Distinct names are appended without a search;
    // only with duplicates does each insertion look through the members: {"a":1,"b":2,"a":3} gives
    // a = 3, b = 2.
    const bool unique = AreUnique(first);
    Json object = Json::object();
    auto& members = object.get_ref<Json::object_t&>();
    members.reserve(size_t(items_.end() - first));
    for (auto item = first; item != items_.end(); ++item) {
      if (unique) {
        members.emplace_back(std::move(item->name), std::move(item->value));
      } else {
        members[item->name] = std::move(item->value);  // the last one of a name counts
      }
    }
    // Has to come before Add, which, inside an outer object, must find the key of this member on
    // top of the stack.
    items_.erase(first, items_.end());
    return Add(std::move(object));
  }

  bool end_array() {
    const auto first = Close();
    Json array = Json::array();
    auto& elements = array.get_ref<Json::array_t&>();
    elements.reserve(size_t(items_.end() - first));
    for (auto item = first; item != items_.end(); ++item) {
      elements.push_back(std::move(item->value));
    }
    items_.erase(first, items_.end());
    return Add(std::move(array));
  }

  bool parse_error(size_t position, const std::string& /*token*/, const std::exception& /*error*/) {
    // Because this throws, sax_parse returns only after a complete text, and TakeRoot finds its
    // one item.
    throw Error("Malformed JSON at byte " + std::to_string(position));
  }

  Json TakeRoot() { return std::move(items_.front().value); }

 private:
  struct Item {
    std::string name;  // of an object's member
    Json value;
  };
  using Iterator = std::vector<Item>::iterator;

  struct Container {
    size_t first;  // of its items
    bool isObject;
  };

  bool Add(Json value) {
    if (!open_.empty() && open_.back().isObject) {
      items_.back().value = std::move(value);
    } else {
      items_.push_back({{}, std::move(value)});
    }
    return true;
  }

  bool Open(bool isObject) {
    // 200 open containers pass; the next one throws.
    if (open_.size() == size_t{kMostJsonDepth}) throw Error("The JSON is nested too deeply");
    open_.push_back({items_.size(), isObject});
    return true;
  }

  Iterator Close() {
    const auto first = items_.begin() + ptrdiff_t(open_.back().first);
    open_.pop_back();
    return first;
  }

  // Sorting brings equal names together. The views point into `items_` and hold only until it
  // changes.
  bool AreUnique(Iterator first) {
    names_.clear();
    for (auto item = first; item != items_.end(); ++item) names_.push_back(item->name);
    std::ranges::sort(names_);
    return std::ranges::adjacent_find(names_) == names_.end();
  }

  std::vector<Item> items_;      // of the containers that are open, the innermost one's last
  std::vector<Container> open_;  // outermost first
  std::vector<std::string_view> names_;
};

}  // namespace

Json ReadJsonTree(std::string_view text) {
  TreeBuilder builder;
  Json::sax_parse(text, &builder);
  return builder.TakeRoot();
}

bool IsShallow(const Json& tree, int levels) {
  // A scalar passes at any level. [[1]] needs 2 levels: with 1, the inner array meets level 0 and
  // fails, so the recursion ends there too.
  if (!tree.is_structured()) return true;
  return levels > 0 && std::all_of(tree.begin(), tree.end(),
                                   [&](const Json& inner) { return IsShallow(inner, levels - 1); });
}

}  // namespace engine
