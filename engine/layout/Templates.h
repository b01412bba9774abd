#pragma once

// What lets layouts use each other instead of copying. Any layout of the program's folder can be a
// template; content/SCREENS.md teaches this by example.
//
//   object Yes from Kit/Button     all that the template has, under this name
//     width: 252                   a parameter of the template
//     position: 0 -120
//     Sprite                       a component that it has gets these fields; others are added
//       colour: $gold
//     inside Caption/Label         the same for one of its inner objects, which can be renamed
//       name: Label(Yes)
//     without Caption/Icon         an inner object, or a component
//     object Mark                  one more child
//
//   object Button                  the template
//     parameters
//       width: 280                 with what holds when nothing is said
//     Sprite
//       use kit                    the lines of these styles
//       width: $(width - 2 * 8)    "$name" is a value, "$(...)" is computed, "$$" is the sign
//       itself
//
// A template that is itself made from another hands on the parameters that it does not know.
// Styles, and the values that all layouts share, stand in "Kit/Theme.txt".

#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/layout/Outline.h"

namespace engine {

class Templates {
 public:
  // Below a renamed object: the name by which the lines of its own file still reach it.
  static constexpr std::string_view kFormerName = "formerName";

  explicit Templates(TextProblems& problems) : problems_(problems) {}

  // The outline of a layout with plain objects, components and fields alone. Its texts live as long
  // as this does.
  OutlineLine Expand(OutlineLine top);

 private:
  using Lines = std::vector<OutlineLine>;
  using Values = std::map<std::string, std::string, std::less<>>;

  const OutlineLine* File(const std::string& name);
  void ReadTheme();
  std::string_view Keep(std::string text) { return texts_.emplace_back(std::move(text)); }

  void Fill(OutlineLine& root, Lines& given);
  void Substitute(Lines& lines, const Values& values);
  void Resolve(OutlineLine& object);
  OutlineLine Use(std::string_view path, Lines changes);
  void ResolveAdded(OutlineLine& change);
  void Change(OutlineLine& object, OutlineLine change);
  void Rename(OutlineLine& object, std::string_view name);

  TextProblems& problems_;
  std::deque<std::string> texts_;
  std::map<std::string, OutlineLine> files_;
  Values shared_;
  std::map<std::string_view, Lines> styles_;
  std::vector<std::string_view> using_;  // the templates at work, one inside the other
};

}  // namespace engine
