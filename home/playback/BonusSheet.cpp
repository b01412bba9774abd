/*
 * Builds a login bonus card from the tables: Create finds the sheet's row, loads a template, and
 * copies one cell into it for each day. RewardOf supplies the picture and amount of a day, and
 * ShowReward puts them on a cell. Both also serve callers that want a single reward without a
 * card.
 */
#include "home/playback/BonusSheet.h"

#include "contentstore/ResourceCache.h"
#include "engine/layout/Copy.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/Util.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/LoginBonus.h"
#include "masterdata/tables/meta/LoginSheet.h"
#include "services/widgets/Parts.h"

using engine::SceneObject;

namespace {

constexpr int32_t kDaysInRow = 5;

// The place of the template is the step from one column and row to the next.
SceneObject& AddDay(SceneObject& sheet, int32_t day, const BonusSheet::Reward& reward) {
  const SceneObject& base = parts::Child(sheet, "Sprite(Plate)/Container/Sprite(Bonus)Base");
  SceneObject& cell = engine::Copy(base, base.Parent());
  // Day 7 is column 2, row 1: with the template at x 100 and y -120, its cell goes to 200, -120.
  // Day 0 lands on the origin.
  const int32_t column = day % kDaysInRow, row = day / kDaysInRow;
  cell.SetLocalPosition(
      {base.LocalPosition().x * float(column), base.LocalPosition().y * float(row), 0});
  cell.SetActive(true);
  if (reward) BonusSheet::ShowReward(cell, *reward);
  return cell;
}

}  // namespace

void BonusSheet::ShowReward(SceneObject& cell, const Reward::value_type& reward) {
  auto& picture = parts::Part<engine::Sprite>(cell, "Sprite(Reward)");
  picture.SetAtlas(reward.atlas);
  picture.SetSpriteName(reward.spriteName);
  // A single item shows no number; three show x3.
  parts::Part<engine::Label>(cell, "Label(Reward)")
      .SetText(reward.num > 1 ? "x" + std::to_string(reward.num) : "");
}

BonusSheet::Reward BonusSheet::RewardOf(const std::string& sheetId, int32_t day) {
  const auto row = Master::LoginSheet::Dict.Find(sheetId);
  // The cast turns a negative day into a huge one, so day -1, from a sheet with no stamps yet,
  // gives none as well.
  if (!row || size_t(day) >= row->Bonuses.size()) return std::nullopt;
  return row->Bonuses[size_t(day)]->Action->GetDisplayInfo();
}

engine::Stream<engine::Ref<SceneObject>> BonusSheet::Create(const Element& sheet,
                                                            SceneObject& parent, Stamp stamp,
                                                            std::string dayCode) {
  const auto row = Master::LoginSheet::Dict.Find(sheet.SheetId);
  if (!row || row->Bonuses.empty()) return {};
  const std::string own = "BonusSheet_" + row->Id;
  // Runs once the template is there, so it keeps copies of what it needs and holds the parent
  // through a Ref.
  const auto fill = [=, stamps = sheet.Num,
                     place = engine::Ref(&parent)](engine::Ref<SceneObject> object) {
    object->SetParent(&*place, engine::Keep::LocalValues);
    if (auto* title = Util::FindByName<engine::Label>(*object, "Label(SheetName)")) {
      title->SetText(pqMasterDataPatch::pqNameOrBase(*row));
    }
    for (int32_t day = 0; day < std::ssize(row->Bonuses); ++day) {
      SceneObject& cell = AddDay(*object, day, RewardOf(row->Id, day));
      parts::Part<engine::Label>(cell, "Label(Day)").SetText(StringManager::T(dayCode, {day + 1}));
      // Stamps count from 1 and days from 0. With 3 stamps, Today animates day 2 and marks days 0
      // and 1 as done; Done marks all three and animates none.
      const bool isToday = stamp == Stamp::Today && day == stamps - 1;
      parts::Child(cell, "Sprite(SealAnim)").SetActive(isToday);
      parts::Child(cell, "Sprite(SealDone)").SetActive(!isToday && day < stamps);
    }
    return object;
  };
  return ResourceCache::Create(ResourceCache::Exists(own) ? own : "Home/BonusSheet").Map(fill);
}
