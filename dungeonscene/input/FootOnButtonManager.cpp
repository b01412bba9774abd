/*
 * Makes one button stand for whatever the hero is standing on, and carries out the press. The
 * three setters go through Show, which switches the button on and notes in IsDropItem whether it
 * stands for an item; OnClick branches on that flag. The item itself is looked up anew on each
 * press, so cell and bag are judged as they are at that moment.
 */
#include "dungeonscene/input/FootOnButtonManager.h"

#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/hud/Parts.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "masterdata/tables/dungeon/Item.h"
#include "services/widgets/Parts.h"

void FootOnButtonManager::SetGoalButton() { Show("button_stair", "先へ進む", false); }

void FootOnButtonManager::SetTrapButton() { Show("button_trap", "罠を踏む", false); }

void FootOnButtonManager::SetItemButton(bool is_full) {
  Show(is_full ? "button_bag" : "button_pickup", is_full ? "交換" : "拾う", true);
}

void FootOnButtonManager::Show(const std::string& sprite, const std::string& word, bool isItem) {
  IsDropItem = isItem;
  Owner().SetActive(true);
  spriteButton->SetSpriteName(sprite);
  // The button holds a normal sprite of its own, so it is set along with the one on show.
  parts::Part<engine::Button>(Owner()).SetNormalSprite(sprite);
  if (caption && caption->Phrase() != word) caption->SetPhrase(word);
}

bool FootOnButtonManager::HasRoomForItemUnderfoot() {
  const auto item = Hud::ItemUnderfoot();
  if (!item) return false;
  const auto& player = run::PlayerSide();
  // A free place takes anything. With a full bag, gold and arrows count only below their own
  // limits, and an ex_stack_item is accepted regardless.
  if (player.GetItemNum() < RogueLib::PLAYER::CONST::MAX_BAGSIZE) return true;
  if (Hud::IsOfType(*item, "money")) return !player.playerClass.IsMaxGold();
  if (Hud::IsOfType(*item, "arrow")) return !player.playerClass.IsMaxArrow();
  return Hud::IsOfType(*item, "ex_stack_item");
}

void FootOnButtonManager::OnClick() {
  GameManager* game = GameManager::Instance();
  if (!game || game->IsCheckDemo()) return;
  auto& rogue = run::Engine();
  if (!IsDropItem) return rogue.playerManager->setUnderFoot();
  const auto item = Hud::ItemUnderfoot();
  const bool isCard = item && Hud::IsOfType(*item, "vorn");  // it ends the run: the bag offers it
  if (!isCard && HasRoomForItemUnderfoot()) return rogue.ItemPickUp();
  // Reached by a card, by an item without room, and when the item has gone since the button was
  // set.
  game->OpenItemMenu(0);
}

void FootOnButtonManager::Register() {
  using C = FootOnButtonManager;
  engine::Registry::Class<C, engine::Component>("FootOnButtonManager")
      .ForScripts()
      .Fields<&C::IsDropItem, &C::spriteButton, &C::caption>()
      .Operations<&C::OnClick>();
}
