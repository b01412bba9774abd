#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/math/Vector.h"

// How an element looks, wherever something has its colour.
struct ElementLook {
  std::string_view element;  // "FIRE", as in the tables
  const char* name = "";     // in the language that the program is written in
  std::string_view colour;   // in the names of sprites: "red"
  std::string_view mark;     // the same behind vorns and on gates: "vorn_icon_back_1r_3"

  engine::Colour text;   // of numbers
  engine::Colour aura;   // the light around a vorn or an armament
  engine::Colour gauge;  // its part of the chance in the forge
  engine::Colour reach;  // the cells that a skill reaches

  std::string Sprite(std::string_view prefix) const {  // "burst_" gives "burst_red"
    return std::string(prefix) + std::string(colour);
  }

  // What is no element has a blank look: no words, clear colours.
  static const ElementLook& Of(std::string_view element);
  // In any letter case. What is no element looks as "NONE".
  static const ElementLook& OfAny(std::string_view element);
  static std::span<const ElementLook> All();  // in the order of their numbers
};
