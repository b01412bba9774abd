#pragma once

// This folder has what home does in the player's place or for a beginner: parties and tutorials.

#include <cstddef>
#include <cstdint>
#include <vector>

struct VornParam {
  int32_t value = 0;
  int32_t cost = 0;
};

// The places of the up to three candidates with the greatest value that the limit allows, the
// cheapest first. Of equal parties, and of equal costs, the earlier goes first.
std::vector<size_t> BestParty(const std::vector<VornParam>& candidates, int32_t costLimit);

// The ids of the player's five strongest vorns, for a party battle; 0 where there are fewer.
std::vector<int64_t> StrongestDuelParty();
