#include "home/guidance/BestParty.h"

#include <algorithm>
#include <map>

namespace {

// Only the three strongest of each cost can be in the best party, which keeps a box of a thousand
// from being tried in every combination.
std::vector<size_t> Contenders(const std::vector<VornParam>& candidates) {
  std::vector<size_t> byValue(candidates.size());
  for (size_t i = 0; i < byValue.size(); ++i) byValue[i] = i;
  std::ranges::stable_sort(byValue, std::greater(), [&](size_t i) { return candidates[i].value; });
  std::map<int32_t, int> seenOfCost;
  std::vector<size_t> contenders;
  for (const size_t i : byValue) {
    if (seenOfCost[candidates[i].cost]++ < 3) contenders.push_back(i);
  }
  std::ranges::sort(contenders);
  return contenders;
}

}  // namespace

std::vector<size_t> BestParty(const std::vector<VornParam>& candidates, int32_t costLimit) {
  // Two that cost and give nothing stand for the empty slots.
  const size_t empty = candidates.size();
  std::vector<size_t> places = Contenders(candidates);
  places.insert(places.end(), {empty, empty});
  const auto at = [&](size_t i) {
    return places[i] == empty ? VornParam() : candidates[places[i]];
  };

  std::vector<size_t> best;
  int32_t bestValue = 0;
  for (size_t i = 0; i < places.size(); ++i) {
    for (size_t j = i + 1; j < places.size(); ++j) {
      for (size_t k = j + 1; k < places.size(); ++k) {
        const int32_t value = at(i).value + at(j).value + at(k).value;
        if (value <= bestValue || at(i).cost + at(j).cost + at(k).cost > costLimit) continue;
        bestValue = value;
        best = {places[i], places[j], places[k]};
      }
    }
  }
  std::erase(best, empty);
  std::ranges::stable_sort(best, {}, [&](size_t i) { return candidates[i].cost; });
  return best;
}
