#pragma once

#include <cstdlib>
#include <string>

#include "engine/draw/Image.h"
#include "engine/system/Files.h"

// Saves a picture for people to look at, in the folder that TAVROLIN_PICTURES names; without it
// nothing is saved.
inline void SavePicture(const std::string& name, const engine::Image& image) {
  if (const char* folder = std::getenv("TAVROLIN_PICTURES")) {
    engine::Files::Write(engine::Path(folder) / (name + ".png"), image.EncodePng());
  }
}
