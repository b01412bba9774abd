#pragma once

// The little lists that stand inside text columns. Whoever reads such a column, in whatever room,
// reads it with these. Blanks around a piece do not count. A malformed text throws engine::Error.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Master {

// "3", or "3-8" with the separator '-'. Both ends belong to it; the empty text is 0.
struct IntRange {
  int32_t first = 0;
  int32_t last = 0;
};
IntRange ParseRange(std::string_view text, char separator);

std::vector<int32_t> ParseIntegers(std::string_view text, char separator);

// "herb,12,sword,3": names by weight, as item drops and the items of goals have them.
struct WeightedNames {
  std::vector<std::string> names;
  std::vector<int32_t> weights;

  int32_t Total() const;  // of the weights
};
WeightedNames ParseWeightedNames(std::string_view text);

// Room maps to choose from. One name alone has no weight: there is nothing to draw.
WeightedNames ParseLayouts(std::string_view text);

// Where the exits of a stage lead: "20,105,12,106,3" is a total of 20, then stages by weight. What
// the weights lack of the total is the share of stage 0, the end of the dungeon.
struct NextStages {
  int32_t total = 0;
  std::vector<int32_t> stages;
  std::vector<int32_t> weights;

  int32_t At(int32_t number) const;  // counted from 1; 0 when there is none
};
NextStages ParseNextStages(std::string_view text);

// "(3:5:12)", with or without the brackets.
std::vector<int32_t> ParseRoomGroups(std::string_view text);

// Seeds of a stage: "17,4711". None: each floor gets a fresh one. What is no number is passed over.
std::vector<int32_t> ParseSeeds(std::string_view text);

// The entries of spawn sets. "12:1.5" is an enemy and its rate, "HERB,1~3" an item and its amount.
struct EnemyEntry {
  int32_t id = 0;
  std::string rate;  // for Enemy::UpdateMagnification
};
EnemyEntry ParseEnemyEntry(std::string_view text);

struct ItemEntry {
  std::string code;
  IntRange amount;
};
ItemEntry ParseItemEntry(std::string_view text);

}  // namespace Master
