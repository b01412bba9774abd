#pragma once

// Field values as people write them in layouts, clips and other outlines:
//
//   speed: 2.5                      truth values are yes and no, enumerations their words
//   text: Touch\nto start           the rest of the line; in double quotes to keep outer blanks
//   colour: 1 0.5 0                 records: their numbers in order, the missing ones as they are
//   colour: FFE600                  colours also as their hexadecimal digits
//   target: Panel(Title)/Label      another object, or a component of it
//   frames: 1 2 3                   lists of numbers and words
//   sounds:                         all lists: one "-" for each item
//     - button_on
//   prize:                          records can also have a line for each field
//     amount: 3

#include <functional>
#include <string_view>

#include "engine/layout/Outline.h"
#include "engine/math/Vector.h"
#include "engine/object/Convert.h"

namespace engine {

class FieldText {
 public:
  // Finds what a reference of that type names; none when there is no such thing.
  using Finder = std::function<Value(const ClassInfo& type, std::string_view name)>;

  FieldText(Finder find, TextProblems& problems) : find_(std::move(find)), problems_(problems) {}

  // The line "name: value", with all below it. Throws Error for what fits no value of the type. A
  // record keeps of its present value what the line does not say.
  Value Read(const TypeInfo& type, const OutlineLine& line, const Value& present = {}) const;
  Value Read(const TypeInfo& type, std::string_view text, const Value& present = {}) const;
  template <class T>
  T Read(std::string_view text) const {
    return Read(TypeOf<T>(), text).template To<T>();
  }
  // Degrees; a single number turns on the screen.
  Vector3 ReadAngles(std::string_view text) const;
  // A single number is for all sides.
  Vector3 ReadScale(std::string_view text) const;

  // Sets the field that the line names, of a record or component.
  void SetField(const Reference& object, const OutlineLine& line) const;
  // The same for several; what is wrong becomes a problem.
  void SetFields(const Reference& object, const std::vector<OutlineLine>& lines) const;

 private:
  Value ReadRecord(const ClassInfo& info, std::string_view text, const Value& present) const;
  Value ReadList(const ClassInfo& info, const OutlineLine& line) const;
  Value ReadItem(const TypeInfo& type, const OutlineLine& line) const;

  Finder find_;
  TextProblems& problems_;
};

// A word without a type: yes, no, a number, or else a text.
Value ReadConstant(std::string_view text);

}  // namespace engine
