/*
 * Turns values, lists, rows and maps into one text each and passes it to LogOut with its level and
 * style. Containers add a separator after each piece and cut the last one off at the end. The
 * build check comes before any of this, so without a debug build nothing is formatted and the
 * level Exception does not throw either.
 */
#pragma once

// The developer's log: lines with a level, a colour and weight. Does nothing in builds for players.
// At the level Exception it throws instead of writing.

#include <exception>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "foundation/DebugBuild.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/text/Text.h"

namespace Marlox::Qs {

class Debug {
 public:
  enum class LEVEL { Normal = 0, Warning = 1, Error = 2, Exception = 3 };
  enum class COLOR { None = 0, White = 1, Red = 2, Green = 3 };
  enum class TYPE { None = 0, Bold = 1 };
  enum class FEED { Line = 0, Space = 1 };

  static constexpr bool IsEnable() { return kDebugBuild; }

  // A text or any other single value.
  template <class T>
  static void Log(const T& message, LEVEL level = LEVEL::Normal, COLOR color = COLOR::White,
                  TYPE type = TYPE::None) {
    if (!IsEnable()) return;
    // Decided by the static type, so a caught `const std::exception&` comes here; Describe still
    // finds its dynamic type.
    if constexpr (std::is_base_of_v<std::exception, T>) {
      LogOut(Describe(message), level, color, type);
    } else {
      LogOut(TextOf(message), level, color, type);
    }
  }

  // More specialised than the overload for single values, so vectors come here. An empty one still
  // writes an empty line.
  template <class T>
  static void Log(const std::vector<T>& list, LEVEL level = LEVEL::Normal,
                  COLOR color = COLOR::White, TYPE type = TYPE::None, FEED feed = FEED::Line) {
    if (!IsEnable()) return;
    std::string text;
    for (const T& element : list) text += TextOf(element) + Separator(feed);
    LogOut(WithoutLast(text), level, color, type);
  }

  // Rows of cells, two by two as "a,b".
  template <class T>
  static void Log(const std::vector<std::vector<T>>& array, LEVEL level = LEVEL::Normal,
                  COLOR color = COLOR::White, TYPE type = TYPE::None, FEED feed = FEED::Line) {
    if (!IsEnable()) return;
    std::string text;
    for (const std::vector<T>& row : array) {
      // With the feed Space, the row a, b, c, d, e becomes "a,b c,d e,". The feed stands between
      // pairs only; a row always ends with a line feed, and an empty row adds nothing.
      for (size_t i = 0; i < row.size(); i += 2) {
        text += TextOf(row[i]) + "," + (i + 1 < row.size() ? TextOf(row[i + 1]) : "");
        text += i + 2 < row.size() ? Separator(feed) : '\n';
      }
    }
    LogOut(WithoutLast(text), level, color, type);
  }

  template <class K, class V>
  static void Log(const OrderedMap<K, V>& dictionary, LEVEL level = LEVEL::Normal,
                  COLOR color = COLOR::White, TYPE type = TYPE::None) {
    if (!IsEnable()) return;
    std::string text;
    for (const auto& [key, value] : dictionary) text += TextOf(key) + " = " + TextOf(value) + "\n";
    LogOut(WithoutLast(text), level, color, type);
  }

  // Writes in every build.
  static void LogOut(std::string_view message, LEVEL level, COLOR color, TYPE type);

 private:
  // The order of the branches matters: bool and char are integral too and would come out as
  // numbers further down. A type that fits no branch needs a conversion to std::string, or the
  // call does not compile.
  template <class T>
  static std::string TextOf(const T& value) {
    if constexpr (std::is_same_v<T, bool>) {
      return value ? "True" : "False";
    } else if constexpr (std::is_same_v<T, char>) {
      return std::string(1, value);
    } else if constexpr (std::is_integral_v<T>) {
      return std::to_string(value);
    } else if constexpr (std::is_floating_point_v<T>) {
      // Floats stay single here, so that they are not written with the digits of their double.
      return std::is_same_v<T, float> ? FloatText(float(value)) : DoubleText(value);
    } else if constexpr (requires { value.ToString(); }) {
      return std::string(value.ToString());
    } else {
      return std::string(value);
    }
  }

  static std::string Describe(const std::exception& e);
  static char Separator(FEED feed) { return feed == FEED::Space ? ' ' : '\n'; }
  // The result is a view into the argument, which must outlive it. The check keeps the size of an
  // empty text from wrapping round.
  static std::string_view WithoutLast(std::string_view text) {
    return text.substr(0, text.empty() ? 0 : text.size() - 1);
  }
};

}  // namespace Marlox::Qs
