/*
 * Registers the friend frames and cells with the engine. FriendSearchManager and
 * FriendInfoVornManager have no line here, as FriendTopManager and FriendItemManager register
 * them.
 */
#include "home/friends/RegisterFriends.h"

#include "home/friends/FriendEquipManager.h"
#include "home/friends/FriendInfoManager.h"
#include "home/friends/FriendItemManager.h"
#include "home/friends/FriendListManager.h"
#include "home/friends/FriendTopManager.h"

void RegisterFriends() {
  FriendTopManager::Register();
  FriendItemManager::Register();
  FriendListManager::Register();
  FriendInfoManager::Register();
  FriendEquipManager::Register();
}
