/*
 * Keeps two levels, the one on show and the one to come. UpdateHouseObject reads the new level and
 * starts the flash from the old white shape to the new one, but leaves the house itself as it is.
 * ShowAfterHouseObject then has to follow to put the new house in place.
 */
#include "home/top/HouseObjectManager.h"

#include <algorithm>

#include "account/UserData.h"
#include "engine/device/Devices.h"
#include "engine/motion/TweenPlayer.h"
#include "engine/object/Registry.h"
#include "home/controller/HomeManager.h"
#include "masterdata/formats/CompositeFormat.h"

namespace {

// The first two levels share a picture, and so do the last two.
std::string HouseSprite(std::string_view prefix, int32_t level) {
  // If the maximum were 10, level 0 would give 01 and level 10 would give 09.
  return Composed("{0}{1:D2}", prefix, std::clamp(level, 1, HomeManager::HOUSE_LEVEL_MAX - 1));
}

}  // namespace

void HouseObjectManager::OnStart() {
  after_houseLevel = UserData::Instance().HouseLevel;
  ShowAfterHouseObject();
}

void HouseObjectManager::ShowAfterHouseObject() {
  houseLevel = after_houseLevel;
  spriteBaseHouse->SetSpriteName(HouseSprite("house_", houseLevel));
  spriteBaseHouse->MakePixelPerfect();
  spriteBaseHouse->Owner().SetActive(true);
  // The top level shares its picture with the one below, so the windmill tells them apart. A
  // layout may go without it.
  if (spriteWindmill) spriteWindmill->Owner().SetActive(houseLevel >= HomeManager::HOUSE_LEVEL_MAX);
}

void HouseObjectManager::UpdateHouseObject() {
  after_houseLevel = UserData::Instance().HouseLevel;
  engine::Devices::Get().analytics->SetProperty("level", std::to_string(after_houseLevel));
  engine::Devices::Get().offers->SetUserLevel(after_houseLevel);
  // houseLevel still holds the level on show here.
  spriteBeforeHouseFilter->SetSpriteName(HouseSprite("house_white_", houseLevel));
  spriteAfterHouseFilter->SetSpriteName(HouseSprite("house_white_", after_houseLevel));
  auto& player = Owner().GetOrAdd<engine::TweenPlayer>();
  // The player may be left over from an earlier growth and has to begin again.
  player.restartOnPlay = true;
  player.PlayForward();
}

void HouseObjectManager::HideHouseObject() { spriteBaseHouse->Owner().SetActive(false); }

void HouseObjectManager::Register() {
  engine::Registry::Class<HouseObjectManager, engine::Component>("HouseObjectManager")
      .Fields<&HouseObjectManager::spriteBaseHouse, &HouseObjectManager::spriteWindmill,
              &HouseObjectManager::spriteBeforeHouseFilter,
              &HouseObjectManager::spriteAfterHouseFilter>()
      .Operations<&HouseObjectManager::ShowAfterHouseObject, &HouseObjectManager::UpdateHouseObject,
                  &HouseObjectManager::HideHouseObject>();
}
