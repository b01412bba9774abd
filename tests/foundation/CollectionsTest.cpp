/*
 * Checks searching, shuffling, lookups with a default, and a cache that keeps records by id. The
 * shuffles draw on the shared general generator, so their seed is set first.
 */
#include <gmock/gmock.h>

#include "engine/system/GeneralRandom.h"
#include "foundation/collections/Collections.h"
#include "foundation/collections/RecordCache.h"

namespace {

using testing::UnorderedElementsAreArray;

// The least that the cache needs: an id to file the record under, and a turn to tell two records
// of one id apart.
struct Battle : RecordCacheItem {
  Battle(int64_t id, int turn) : id(id), turn(turn) {}
  int64_t GetId() const override { return id; }
  int64_t id;
  int turn;
};

TEST(Collections, FindAndShuffle) {
  const std::vector<int> numbers = {1, 2, 2, 3, 4, 5, 6, 7, 8, 9};
  EXPECT_EQ(EnumerableExtension::IndexOf(numbers, [](int n) { return n == 2; }), 1);
  EXPECT_EQ(EnumerableExtension::IndexOf(numbers, [](int n) { return n == 0; }), -1);

  engine::GeneralRandom::SetSeed(1);
  const auto shuffled = ArrayExtensions::Shuffle(numbers);
  EXPECT_THAT(shuffled, UnorderedElementsAreArray(numbers));
  EXPECT_NE(shuffled, numbers);
  // The second shuffle goes on from where the first left the generator, so it must give another
  // order.
  EXPECT_NE(ArrayExtensions::Shuffle(numbers), shuffled);
  EXPECT_TRUE(ArrayExtensions::Shuffle(std::vector<int>()).empty());

  const OrderedMap<std::string, int> map = {{"a", 1}};
  EXPECT_EQ(DictionaryExtension::Get(map, std::string_view("a"), 5), 1);
  EXPECT_EQ(DictionaryExtension::Get(map, std::string_view("b"), 5), 5);
}

TEST(Collections, RecordCacheKeepsTheNewest) {
  RecordCache<Battle> cache;
  const auto battle = [](int64_t id, int turn) { return std::make_shared<Battle>(id, turn); };
  // The empty pointer must be passed over, and the large id does not fit into 32 bits.
  cache.Add(std::vector{battle(1, 1), std::shared_ptr<Battle>(), battle(5'000'000'000, 2)});
  cache.Add(std::vector{battle(1, 3)});
  cache.Add(OrderedMap<int32_t, std::shared_ptr<Battle>>{{7, battle(1, 4)}, {8, nullptr}});
  // The record with turn 4 also has id 1 but came under key 7, so it must not replace turn 3 here.
  EXPECT_EQ(cache[1]->turn, 3);
  EXPECT_EQ(cache.Get(5'000'000'000)->turn, 2);
  EXPECT_EQ(cache[7]->turn, 4);  // under the key that it came with
  EXPECT_EQ(cache[8], nullptr);
}

}  // namespace
