/*
 * Calls each class's own static Register, where its fields and operations are named, so a new
 * script class needs a line here too.
 */
#include "partybattle/battle/RegisterPartyBattle.h"

#include "partybattle/battle/PVPEngine.h"

void RegisterPartyBattle() {
  RoguePVP::Character::Register();
  RoguePVP::Characters::Register();
  RoguePVP::Party::Register();
  RoguePVP::Partys::Register();
  RoguePVP::Rule::Register();
  RoguePVP::TowerStatuses::Register();
  RogueLib::PVPEnemyManager::Register();
  RogueLib::PVPPlayerManager::Register();
  RogueLib::PVPEngine::Register();
}
