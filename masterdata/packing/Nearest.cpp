/*
 * Measures how many slips lie between two words by filling a table of the costs of their
 * beginnings, and offers the closest known word as a hint.
 */
#include "masterdata/packing/Nearest.h"

#include <algorithm>
#include <string>

#include "foundation/text/Text.h"

namespace Packing {
namespace {

size_t Slips(std::string_view word, std::string_view other) {
  const std::string a = AsciiLower(word);
  const std::string b = AsciiLower(other);
  std::vector<std::vector<size_t>> slips(a.size() + 1, std::vector<size_t>(b.size() + 1));
  for (size_t i = 0; i <= a.size(); ++i) {
    for (size_t j = 0; j <= b.size(); ++j) {
      // The cost of turning the first i letters into the first j; at worst all i are left out and
      // all j put in.
      size_t& best = slips[i][j] = i + j;
      if (i == 0 || j == 0) continue;
      best = std::min(
          {slips[i - 1][j] + 1, slips[i][j - 1] + 1, slips[i - 1][j - 1] + (a[i - 1] != b[j - 1])});
      // Swapped neighbours cost one slip instead of two: "stgae" is 1 from "stage".
      if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1]) {
        best = std::min(best, slips[i - 2][j - 2] + 1);
      }
    }
  }
  return slips.back().back();
}

}  // namespace

std::string_view Nearest(std::string_view word, const Words& known, size_t most) {
  const auto nearest =
      std::ranges::min_element(known, {}, [&](std::string_view one) { return Slips(word, one); });
  return nearest != known.end() && Slips(word, *nearest) <= most ? *nearest : "";
}

// Allows a third of the letters, rounded up: 1 slip for 3 letters, 2 for 4.
std::string DidYouMean(std::string_view word, const Words& known) {
  // Of numbers the nearest says nothing.
  const std::string_view nearest = ToInt32(word) ? "" : Nearest(word, known, (word.size() + 2) / 3);
  return nearest.empty() ? "" : "; did you mean '" + std::string(nearest) + "'?";
}

}  // namespace Packing
