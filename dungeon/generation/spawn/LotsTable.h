#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <vector>

#include "dungeon/Run.h"
#include "dungeon/core/run/RogueDataManager.h"

namespace RogueLib::MAP::Spawn {

// Choices by weight. A new T is the blank: nothing comes of it.
template <class T>
class LotsTable {
 public:
  int lotsMax = 0;  // the sum of the weights

  LotsTable() = default;
  LotsTable(const std::vector<T>& choices, const std::vector<int>& weights) {
    for (size_t i = 0; i < choices.size(); ++i) Add(choices[i], weights.at(i));
  }

  void Add(T choice, int weight) {
    weight = std::clamp(weight, 0, std::numeric_limits<int>::max() - lotsMax);
    choices_.push_back(std::move(choice));
    weights_.push_back(weight);
    lotsMax += weight;
  }

  // What the weights lack of `total` goes to the blank.
  void FillUpTo(int total) {
    if (lotsMax < total) Add(T{}, total - lotsMax);
  }

  // Always one draw.
  T Draw() const {
    const size_t index = run::Dice().ListLots(weights_, lotsMax);
    return index < choices_.size() ? choices_[index] : T{};
  }

 private:
  std::vector<T> choices_;
  std::vector<int> weights_;
};

}  // namespace RogueLib::MAP::Spawn
