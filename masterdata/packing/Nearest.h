#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Packing {

using Words = std::vector<std::string_view>;

// The word that somebody may have meant: empty when none is within so many slips. Letters put in,
// left out, changed, or swapped with their neighbour are slips; case does not count.
std::string_view Nearest(std::string_view word, const Words& known, size_t most);

// "; did you mean 'NAME'?", or nothing.
std::string DidYouMean(std::string_view word, const Words& known);

}  // namespace Packing
