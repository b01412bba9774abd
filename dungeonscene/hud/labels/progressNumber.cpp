/*
 * Copies GameManager's progress into the label of its own object in every frame. While there is no
 * GameManager, the label keeps its last text.
 */
#include "dungeonscene/hud/labels/progressNumber.h"

#include "dungeonscene/controller/GameManager.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "services/widgets/Parts.h"

void progressNumber::OnFrame() {
  const GameManager* game = GameManager::Instance();
  if (game) parts::Part<engine::Label>(Owner()).SetText(std::to_string(game->progressNumber()));
}

void progressNumber::Register() {
  engine::Registry::Class<progressNumber, engine::Component>("progressNumber");
}
