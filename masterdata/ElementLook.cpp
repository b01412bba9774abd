/*
 * Holds one fixed row of names and colours for each element and finds it by the element's name.
 * The two lookups differ in strictness and in what they give for an unknown name. Both return
 * references to constants, which stay valid for the whole run.
 */
#include "masterdata/ElementLook.h"

#include <algorithm>

#include "foundation/text/Text.h"

using engine::Colour;

namespace {

// Turns channels of 0 to 255 into 0 to 1, fully opaque: Rgb(200, 60, 0) is about 0.78, 0.24, 0.
constexpr Colour Rgb(float red, float green, float blue) {
  return {red / 255, green / 255, blue / 255, 1};
}

// clang-format off
constexpr ElementLook kLooks[] = {
    {"NONE", "無", "none", "0n",
     {0.8f, 0.8f, 0.8f, 1}, Rgb(128, 128, 128), Rgb(196, 196, 196), Rgb(90, 90, 90)},
    {"FIRE", "火", "red", "1r",
     {1, 0.25f, 0.25f, 1}, Rgb(200, 60, 0), {1, 0.2f, 0.2f, 1}, Rgb(128, 0, 0)},
    {"WATER", "水", "blue", "2b",
     {0.08f, 0.88f, 0.97f, 1}, Rgb(0, 100, 255), {0.2f, 0.8f, 1, 1}, Rgb(0, 90, 200)},
    {"TREE", "木", "green", "3g",
     {0.25f, 0.99f, 0.25f, 1}, Rgb(40, 150, 0), {75 / 255.f, 1, 0.2f, 1}, Rgb(0, 128, 0)},
    {"LIGHT", "光", "light", "4l",
     {1, 0.96f, 0, 1}, Rgb(100, 100, 0), {1, 232 / 255.f, 0.2f, 1}, Rgb(140, 128, 0)},
    {"DARK", "闇", "dark", "5d",
     {0.9f, 0.22f, 1, 1}, Rgb(60, 0, 230), {193 / 255.f, 0.2f, 1, 1}, Rgb(90, 0, 200)}};
// clang-format on

constexpr Colour kClear{0, 0, 0, 0};
// Empty texts and transparent colours, so an unknown element draws nothing.
constexpr ElementLook kBlank{"", "", "", "", kClear, kClear, kClear, kClear};

}  // namespace

// Case counts here: "FIRE" finds its row, "fire" gets the blank one.
const ElementLook& ElementLook::Of(std::string_view element) {
  const auto* found = std::ranges::find(kLooks, element, &ElementLook::element);
  return found == std::end(kLooks) ? kBlank : *found;
}

const ElementLook& ElementLook::OfAny(std::string_view element) {
  const auto* found = std::ranges::find_if(kLooks, [element](const ElementLook& look) {
    return EqualIgnoringCase(look.element, element);
  });
  // Falls back to the first row, so NONE must stay at the head of the table.
  return found == std::end(kLooks) ? kLooks[0] : *found;
}

// In table order, without the blank row.
std::span<const ElementLook> ElementLook::All() { return kLooks; }
