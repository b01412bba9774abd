// The floor's variables: one JSON object of the type "variable" in a cell outside the playable
// area.

#include <charconv>

#include "dungeon/Run.h"
#include "dungeon/map/events/EventText.h"
#include "foundation/json/Json.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

constexpr int kVariableCells = 4;  // from (0, 0) eastward

// Null for a cell that holds something else.
Json VariablesIn(const MAP::FLOOR& cell) {
  const SharedJson object = EventText::Object(cell.eventCommand);
  return object && EventText::Member(*object, "type") == "variable" ? *object : Json();
}

void StoreVariable(std::string_view name, Json value) {
  MapManager& map = run::Map();
  name = Trim(name);
  // The member "type" marks the object as the variables' own. Overwriting it would make
  // VariablesIn pass over the cell, and all variables would be lost.
  if (name == "type") return map.LogMalformed({}, name, "No variable may have this name");
  MapManager::InvalidVariableCahce();

  const auto store = [&](int x, Json variables) {
    variables[std::string(name)] = std::move(value);
    map.mapArray(x, 0).eventCommand = EventText::Write(variables);
  };
  // An existing object is looked for in all the cells before an empty one is taken. If (0, 0) is
  // empty and (1, 0) holds the variables, the value must go to (1, 0), or they would be split over
  // two objects.
  for (int x = 0; x < kVariableCells; ++x) {
    if (Json variables = VariablesIn(map.mapArray(x, 0)); !variables.is_null()) {
      return store(x, std::move(variables));
    }
  }
  for (int x = 0; x < kVariableCells; ++x) {
    if (map.mapArray(x, 0).eventCommand.empty()) return store(x, {{"type", "variable"}});
  }
  // Nothing is stored in this case; the variable keeps its former state.
  map.LogMalformed({}, name, "Commands lie on all cells for variables");
}

std::string Suffixed(std::string_view name, std::string_view suffix) {
  // Trimmed before the suffix is added, since a space between name and suffix would become part of
  // the key.
  return std::string(Trim(name)).append(suffix);
}

float Channel(std::string_view hex, size_t index) {
  uint8_t value = 0;
  // The caller has checked the length, so both digits exist. The end pointer shows whether both
  // were read: "80" gives 128 / 255, about 0.5, while "8x" stops early and gives 0.
  const std::string_view pair = hex.substr(2 * index, 2);
  const bool isRead =
      std::from_chars(pair.data(), pair.data() + 2, value, 16).ptr == pair.data() + 2;
  return isRead ? static_cast<float>(value) / 255.0f : 0.0f;
}

}  // namespace

// Only lowers the flag; the next call of Variables() rebuilds the copy. Code that changes the text
// of a variable cell has to call this, or readers keep seeing the old values.
void MapManager::InvalidVariableCahce() { Instance().isCacheVariable = false; }

void MapManager::GenVariableCahce() {
  MapManager& map = Instance();
  map.variableCacheData.clear();
  for (int x = 0; x < kVariableCells; ++x) {
    const Json variables = VariablesIn(map.mapArray(x, 0));
    // A null Json has no items, so cells that hold something else add nothing.
    for (const auto& [name, value] : variables.items()) {
      if (name != "type") map.variableCacheData.emplace(Trim(name), SkillJson::TextOf(value));
    }
  }
  map.isCacheVariable = true;
}

// The reference leads to the shared cache, whose entries are replaced at the next rebuild.
const OrderedMap<std::string, std::string>& MapManager::Variables() {
  if (!Instance().isCacheVariable) GenVariableCahce();
  return Instance().variableCacheData;
}

void MapManager::SetEventCommandVariable(std::string_view name, int value) {
  StoreVariable(name, value);
}

void MapManager::SetEventCommandVariable(std::string_view name, std::string_view value) {
  StoreVariable(name, value);
}

bool MapManager::IsEventCommandVariable(std::string_view name) {
  return Variables().contains(name);
}

std::string MapManager::GetEventCommandVariableString(std::string_view name) {
  const auto& variables = Variables();
  const auto variable = variables.find(name);
  return variable == variables.end() ? "" : variable->second;
}

int MapManager::GetEventCommandVariable(std::string_view name) {
  // A variable that is missing or holds no whole number reads as 0.
  return ToInt32(GetEventCommandVariableString(name)).value_or(0);
}

engine::Colour MapManager::GetEventCommandVariableColor(std::string_view name) {
  const std::string hex = GetEventCommandVariableString(Suffixed(name, "_col"));
  // Any other length, also that of a missing variable, gives a fully transparent black. Six digits
  // leave out the alpha, which is then 1.
  if (hex.size() != 6 && hex.size() != 8) return {0, 0, 0, 0};
  return {Channel(hex, 0), Channel(hex, 1), Channel(hex, 2), hex.size() == 8 ? Channel(hex, 3) : 1};
}

void MapManager::SetEventCommandVariableColor(std::string_view name, std::string_view rgba) {
  StoreVariable(Suffixed(name, "_col"), rgba);
}

engine::Vector2 MapManager::GetEventCommandVariableVector2(std::string_view name) {
  // The parts are views into this text, so it has to stay in a local variable.
  const std::string text = GetEventCommandVariableString(Suffixed(name, "_vec2"));
  const std::vector<std::string_view> parts = Split(text, ":");
  if (parts.size() < 2) return {};
  return {ToFloat(parts[0]).value_or(0), ToFloat(parts[1]).value_or(0)};
}

void MapManager::SetEventCommandVariableVector2(std::string_view name, float fx, float fy) {
  // The colon is the mark at which the getter splits the two numbers.
  StoreVariable(Suffixed(name, "_vec2"), FloatText(fx) + ':' + FloatText(fy));
}

}  // namespace RogueLib
