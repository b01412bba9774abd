/*
 * Shows one child of the house at a time. SetNowHouse follows the picture the player saw last,
 * while SetChangeHouseDemo plays the change to the new one and marks it as seen.
 */
#include "home/top/HouseManager.h"

#include <algorithm>

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Sprite.h"
#include "masterdata/formats/CompositeFormat.h"
#include "services/widgets/Parts.h"

namespace {

std::string HouseContainer(int32_t picture) { return Composed("Container(House_{0:D2})", picture); }

// The grandest one stands in for those that have no picture.
int32_t NearestHouse(const engine::SceneObject& house, int32_t picture) {
  // The name has two digits, hence 99. If 10 is the highest child, 12 counts down to 10; 1 is
  // returned without a check.
  picture = std::clamp(picture, 1, 99);
  while (picture > 1 && !house.Find(HouseContainer(picture))) --picture;
  return picture;
}

}  // namespace

void HouseManager::SetNowHouse() {
  const int32_t picture = UserData::Instance().HouseImagePrev;
  if (std::exchange(house_image_id, picture) == picture) return;
  ShowOnly(HouseContainer(NearestHouse(Owner(), picture)));
}

void HouseManager::SetChangeHouseDemo() {
  UserData& user = UserData::Instance();
  user.HouseImagePrev = user.HouseImage;
  // The demo hides the house itself, so the next SetNowHouse must not take the picture for
  // unchanged.
  house_image_id = -1;
  engine::SceneObject& change = parts::Child(Owner(), "Container(HouseLevelUp)");
  const auto show = [&](std::string_view path, int32_t picture) {
    parts::Part<engine::Sprite>(change, path)
        .SetSpriteName(Composed("house_{0:D2}", NearestHouse(Owner(), picture)));
  };
  // HouseImagePrev is already overwritten, so the old house is taken as one below the new one; 0
  // becomes 1 in NearestHouse.
  show("Container(Current)/Sprite(Current)", user.HouseImage - 1);
  show("Container(Next)/Sprite(Next)", user.HouseImage);
  ShowOnly(change.name);
  changeAnime = change.Get<engine::ClipPlayer>();
  changeAnime->Play();
}

void HouseManager::ShowOnly(std::string_view child) {
  for (engine::SceneObject* object : Owner().Children()) object->SetActive(object->name == child);
}

void HouseManager::Register() {
  engine::Registry::Class<HouseManager, engine::Component>("HouseManager")
      .Operations<&HouseManager::SetNowHouse, &HouseManager::SetChangeHouseDemo,
                  &HouseManager::IsDemo>();
}
