#pragma once

// Who stands where. The portraits of a layer take, in their order, the marks that the script has
// set for that many. Texts that are no numbers count as 0.

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/math/Vector.h"

class FairyDialogStageData {
 public:
  static constexpr int LAYER_LEFT = 1;
  static constexpr int LAYER_RIGHT = 2;  // mirrored
  static constexpr int LAYER_CENTER = 3;
  static constexpr int LAYER_BG = 4;

  using Position = engine::Vector2;
  using Positions = std::vector<std::pair<std::string, Position>>;

  void SetPosition(std::string_view count, std::string_view marks);    // "2", "x,y,x,y"
  void SetPositionEx(const std::string& key, std::string_view place);  // holds over the marks
  void DeletePositionEx(const std::string& key) { directPositonData.erase(key); }

  static int GetLayerEnum(std::string_view name);  // 0 for none
  void SetLayer(const std::string& key, int layer);
  int GetLayer(std::string_view key) const;
  void RemoveLayer(std::string_view key);
  void SetDepth(const std::string& key, std::string_view depth);
  int GetDepth(std::string_view key) const;

  Position GetPosition(const std::string& key) const;
  Positions GetPositions(int layer) const { return Marks(layer, {}); }
  Positions GetPositionsOffTarget(std::string_view key) const { return Marks(GetLayer(key), key); }
  int GetBamiruIndex(int layer) const;  // of the set of marks in use
  int GetBamiruIndex(std::string_view key) const { return GetBamiruIndex(GetLayer(key)); }

  int ChangePosition(std::string_view keys);  // swaps "A,B"; returns the layer of A
  void ChangePosition(std::string_view key, std::string_view index);  // within its layer

  void Clear() { *this = {}; }
  std::string ToString() const;

 private:
  struct Data {
    std::string key;
    int layer, depth;
  };

  size_t IndexOf(std::string_view key) const;  // the size of the list for an unknown one
  const Position* Mark(size_t set, size_t index) const;
  Positions Marks(int layer, std::string_view without) const;

  std::vector<Data> layerData;
  std::map<std::string, Position> directPositonData;
  std::vector<std::vector<Position>> bamiruPosition;
};
