#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "masterdata/tables/meta/PresentAction.h"

namespace Master {

class ArmamentTemplate;
class StackItemTemplate;
class VornTemplate;

// Chooses what stands for a whole reward on the screen: the first thing offered that can be shown.
// `num` is how many the text tells, `shown` the number beside the picture.
class FirstReward {
 public:
  void OfferAmounts(int32_t emerald, int32_t gold, int32_t scale);
  // Gives the item's row when this is what will be shown.
  std::shared_ptr<StackItemTemplate> OfferStackItem(int32_t id, int32_t num);
  void OfferVorn(int32_t cardId, int32_t num, int32_t shown);
  void OfferArmament(const ArmamentTemplate& row, const std::string& name, int32_t num,
                     int32_t shown);

  // "N Egg of Lessons"
  static std::string NameWithGrade(const VornTemplate& vorn);

  const std::optional<PresentAction::DisplayInfo>& Shown() const { return info_; }

 private:
  void Offer(const char* messageCode, std::string_view spriteName, int32_t amount);
  void Show(std::string itemName, std::string spriteName, int32_t shown);

  std::optional<PresentAction::DisplayInfo> info_;
};

}  // namespace Master
