#include "home/controller/HomeManager.h"

void HomeManager::CheckLoginBonusSheet() {}
void HomeManager::CheckLoginBonusNow() {
  is_tutorial_end_now = true;
  HomeSequence(true);
}
void HomeManager::ListenToDeveloperKeys() {}
void HomeManager::gachaTicketPlay(std::string_view) {}
