#pragma once

#include <string>
#include <vector>

// Stored settings that the game does not read.
class ARVSettings {
 public:
  static ARVSettings* Instance() { return nullptr; }
  void Init() {}

  std::vector<std::string> ignoreExtentionList;

  static void Register();
};
