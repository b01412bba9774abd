// How many items of each kind the player has ever found on this device, so that the fairy explains
// each kind once. Kept in an enciphered file with two slots (see DataPrefs):
//
//   version (1 byte)   entries (2)   each: code, total (2), since the last reset (2), marks (1)
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/collections/OrderedMap.h"

namespace Master {
class Item;
}

namespace GETITEMINFORMATION {

class GetItemCounter {
 public:
  static constexpr int VERSION = 1;
  static constexpr int MAXVALUE = 999999;

  struct ItemInfo {
    int32_t totalCount = 0;
    int32_t nowPlayCount = 0;     // since the last Reset
    bool newGetFlag = false;      // found for the first time ever
    bool newPlayGetFlag = false;  // for the first time since the last Reset
  };

  OrderedMap<std::string, ItemInfo> itemDict;  // by item code

  // Takes what can be read of the file, and adds the kinds that it lacks. Neither throws.
  void Load(const std::vector<std::shared_ptr<Master::Item>>& excelItems);
  bool Save() const;

  // Codes that are not known count for nothing.
  void AddItem(const std::string& itemCode, int32_t count);
  bool IsTotalNewGetItem(const std::string& itemCode) const;
  bool IsPlayingNewGetItem(const std::string& itemCode) const;
  void ResetTotalNewGetItem(const std::string& itemCode);
  void ResetPlayingNewGetItem(const std::string& itemCode);
  OrderedMap<std::string, int32_t> GetAllTotalItemList() const;
  void Reset();

 private:
  ItemInfo* Find(const std::string& itemCode);
  void Read(std::string_view record);
  std::string Record() const;
};

}  // namespace GETITEMINFORMATION
