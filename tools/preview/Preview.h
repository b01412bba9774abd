#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/system/Files.h"

// How a layout is to be looked at.
struct Preview {
  bool isEnglish = true;
  bool hasCaption = false;
  std::vector<std::pair<std::string, bool>> switches;  // objects to show or hide, by name
  std::vector<float> moments{1};
  engine::Vector2 size{640, 1136};
  float zoom = 1;
  std::string background = "3A2E55";

  // Adds a picture for each moment, and prints what is wrong in the layout or on the screen: then
  // it returns false.
  bool Draw(const engine::Path& layout, std::vector<engine::Image>& pictures) const;
};
