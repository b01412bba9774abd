/*
 * Works out where the portraits of a dialogue stand. layerData lists them with layer and depth,
 * and its order decides who takes which mark; bamiruPosition holds at index n - 1 the marks for n
 * portraits. A position therefore follows from two counts: how many share the layer, which picks
 * the set, and how many of these come earlier in the list, which picks the mark. Changing places
 * just reorders the list, and a direct position overrides the result.
 */
#include "scripting/fairy/stage/FairyDialogStageData.h"

#include <algorithm>

#include "foundation/log/Debug.h"
#include "scripting/fairy/script/Numbers.h"

static constexpr int kUsualDepth = 11;

void FairyDialogStageData::SetPosition(std::string_view count, std::string_view marks) {
  std::vector<float> numbers = NumbersOf(marks);
  // An odd count gets a 0 at the end: "1,2,3" becomes the marks (1, 2) and (3, 0).
  numbers.resize(numbers.size() + numbers.size() % 2);
  std::vector<Position> set;
  for (size_t i = 0; i < numbers.size(); i += 2) set.push_back({numbers[i], numbers[i + 1]});

  const auto heads = static_cast<size_t>(std::max(ToInt32(count).value_or(0), 0));
  // Fewer marks than heads would leave someone without a place, so such a setting is ignored.
  if (heads == 0 || set.size() < heads) return;
  // Fewer heads that have no marks yet take the first of these.
  while (bamiruPosition.size() < heads) {
    // With no sets so far, "3" and the marks A, B, C first add A, then A B, then A B C.
    bamiruPosition.emplace_back(set.begin(), set.begin() + std::ssize(bamiruPosition) + 1);
  }
  bamiruPosition[heads - 1] = set;
}

void FairyDialogStageData::SetPositionEx(const std::string& key, std::string_view place) {
  const std::vector<float> numbers = NumbersOf(place);
  if (numbers.size() == 2) directPositonData[key] = {numbers[0], numbers[1]};
}

int FairyDialogStageData::GetLayerEnum(std::string_view name) {
  constexpr std::string_view kNames[] = {"LEFT", "RIGHT", "CENTER", "BG"};
  const auto* found = std::ranges::find(kNames, name);
  // The order of kNames has to match the LAYER constants: "RIGHT" is at 1 and gives 1 + 1 = 2.
  return found == std::end(kNames) ? 0 : LAYER_LEFT + static_cast<int>(found - kNames);
}

size_t FairyDialogStageData::IndexOf(std::string_view key) const {
  return static_cast<size_t>(std::ranges::find(layerData, key, &Data::key) - layerData.begin());
}

void FairyDialogStageData::SetLayer(const std::string& key, int layer) {
  const size_t index = IndexOf(key);
  if (index == layerData.size()) {
    // A background starts at depth 0, behind the others. A key already listed keeps its depth and
    // its place in the order when its layer changes.
    layerData.push_back({key, layer, layer == LAYER_BG ? 0 : kUsualDepth});
  }
  layerData[index].layer = layer;
}

int FairyDialogStageData::GetLayer(std::string_view key) const {
  const size_t index = IndexOf(key);
  return index < layerData.size() ? layerData[index].layer : 0;
}

void FairyDialogStageData::RemoveLayer(std::string_view key) {
  std::erase_if(layerData, [&](const Data& data) { return data.key == key; });
}

void FairyDialogStageData::SetDepth(const std::string& key, std::string_view depth) {
  // The depth needs an entry to go to; an unknown key would index past the end of the list.
  if (GetLayer(key) == 0) SetLayer(key, LAYER_LEFT);
  layerData[IndexOf(key)].depth = ToInt32(depth).value_or(kUsualDepth);
}

int FairyDialogStageData::GetDepth(std::string_view key) const {
  const size_t index = IndexOf(key);
  return index < layerData.size() ? layerData[index].depth : 0;
}

int FairyDialogStageData::GetBamiruIndex(int layer) const {
  return std::max(static_cast<int>(std::ranges::count(layerData, layer, &Data::layer)) - 1, 0);
}

const FairyDialogStageData::Position* FairyDialogStageData::Mark(size_t set, size_t index) const {
  const bool exists = set < bamiruPosition.size() && index < bamiruPosition[set].size();
  return exists ? &bamiruPosition[set][index] : nullptr;
}

FairyDialogStageData::Position FairyDialogStageData::GetPosition(const std::string& key) const {
  // Holds even for a key that is on no layer.
  if (directPositonData.contains(key)) return directPositonData.at(key);
  const int layer = GetLayer(key);
  if (layer == 0) return {};
  const auto self = layerData.begin() + static_cast<ptrdiff_t>(IndexOf(key));
  // With A left, B right and C left, C has one before it among two, so it takes mark 1 of set 1.
  const auto before = std::ranges::count(layerData.begin(), self, layer, &Data::layer);
  const Position* mark =
      Mark(static_cast<size_t>(GetBamiruIndex(key)), static_cast<size_t>(before));
  return mark ? *mark : Position();
}

FairyDialogStageData::Positions FairyDialogStageData::Marks(int layer,
                                                            std::string_view without) const {
  // Leaving one out gives the places as if it had gone: of A, B and C without B, set 2 - 1 = 1
  // serves, and A and C take its marks 0 and 1.
  const auto set = static_cast<size_t>(std::max(GetBamiruIndex(layer) - !without.empty(), 0));
  Positions positions;
  for (const Data& data : layerData) {
    if (data.layer != layer || data.key == without) continue;
    if (const Position* mark = Mark(set, positions.size())) {
      positions.emplace_back(data.key, *mark);
    } else {
      Marlox::Qs::Debug::Log("positionデータ不足");
    }
  }
  return positions;
}

int FairyDialogStageData::ChangePosition(std::string_view keys) {
  const std::vector<std::string_view> pair = Split(keys, ",");
  // The centre layer is also the answer when nothing could be swapped.
  if (pair.size() < 2 || GetLayer(pair[0]) == 0 || GetLayer(pair[1]) == 0) return LAYER_CENTER;
  // Whole entries trade places, so both keep their layer and depth; on a shared layer they
  // exchange marks.
  std::swap(layerData[IndexOf(pair[0])], layerData[IndexOf(pair[1])]);
  return GetLayer(pair[0]);
}

void FairyDialogStageData::ChangePosition(std::string_view key, std::string_view index) {
  const int layer = GetLayer(key);
  if (layer == 0) return;
  // It goes before the one that has this place now, or last.
  int toPass = ToInt32(index).value_or(0);
  auto place = layerData.begin();
  while (place != layerData.end() && (place->layer != layer || toPass-- > 0)) ++place;

  const auto self = layerData.begin() + static_cast<ptrdiff_t>(IndexOf(key));
  if (self < place) {
    std::rotate(self, self + 1, place);
  } else {
    // Rotating moves the one entry and keeps the order of the rest: for A, B, C on one layer, C to
    // "0" gives C, A, B.
    std::rotate(place, self, self + 1);
  }
}

std::string FairyDialogStageData::ToString() const {
  std::string text;
  for (size_t i = 0; i < bamiruPosition.size(); ++i) {
    text += std::to_string(i) + " ";
    for (const Position& mark : bamiruPosition[i]) {
      text += "x:" + FloatText(mark.x) + " y:" + FloatText(mark.y) + " ";
    }
    text += "\n";
  }
  return text;
}
