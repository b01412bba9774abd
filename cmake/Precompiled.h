// What nearly every file has the compiler instantiate. Written out here, that work is done once, in
// the precompiled header. Nothing calls it.

#include <functional>
#include <string>
#include <vector>

#include <nlohmann/json.hpp>

inline void InstantiateCommonTemplates(nlohmann::ordered_json& json) {
  const nlohmann::ordered_json other = {{"a", 1}, {"b", "text"}, {"c", 1.5}, {"d", true}};
  json = other;
  json["a"] = json.at("b").get<std::string>() + json.dump();
  json.push_back(json.at(0).get<int>() + json.get<float>() > 0 && json.get<bool>());
  if (json == other || json.contains("a") || json.find("b") != json.end()) json.erase("a");
  for (const auto& member : other.items()) json[member.key()] = member.value();

  std::vector<std::string> texts = {"a"};
  std::vector<int> numbers = {1};
  texts.push_back(std::to_string(numbers.emplace_back(2)));
  json = {texts, numbers};
  const std::function<void()> call = [] {};
  call();
}
