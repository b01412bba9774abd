/*
 * Sets the icon of one stack item at the start and writes the number owned in every frame, so a
 * change shows without any call; five read "×5".
 */
#include "dungeonscene/hud/indicators/DuelPotionDispManager.h"

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "services/widgets/Parts.h"

void DuelPotionDispManager::OnStart() { parts::ShowStackItem(*iconDuelPotion, kStackItemId); }

void DuelPotionDispManager::OnFrame() {
  labelDPotionNum->SetText(
      "×" + std::to_string(UserData::Instance().FindStackItemById(kStackItemId)->Num));
}

void DuelPotionDispManager::Register() {
  using C = DuelPotionDispManager;
  engine::Registry::Class<C, engine::Component>("DuelPotionDispManager")
      .Fields<&C::iconDuelPotion, &C::labelDPotionNum>();
}
