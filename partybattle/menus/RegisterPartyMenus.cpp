/*
 * Calls the static Register of each menu class for duels, the draw among friends, parties and the
 * tower, so that one call at program start covers them. Nothing is discovered by itself: a new
 * menu class needs its include and its own line here.
 */
#include "partybattle/menus/RegisterPartyMenus.h"

#include "partybattle/menus/duel/DuelStartFrame.h"
#include "partybattle/menus/duel/PvpHistoryItemManager.h"
#include "partybattle/menus/duel/PvpHistoryManager.h"
#include "partybattle/menus/duel/PvpMainManager.h"
#include "partybattle/menus/duel/PvpReadyManager.h"
#include "partybattle/menus/duel/PvpReplayManager.h"
#include "partybattle/menus/frienddraw/FriendGachaClientManager.h"
#include "partybattle/menus/frienddraw/FriendGachaPreManager.h"
#include "partybattle/menus/frienddraw/FriendGachaRoomListManager.h"
#include "partybattle/menus/frienddraw/FriendGachaRoomManager.h"
#include "partybattle/menus/parties/PvpEquipManager.h"
#include "partybattle/menus/parties/PvpEquipPartyManager.h"
#include "partybattle/menus/tower/SoloDuelFrames.h"
#include "partybattle/menus/tower/SoloDuelReadyManager.h"

void RegisterPartyMenus() {
  // This class has pure virtual methods and is no frame by itself; it registers the fields and
  // operations that the frames built on it share.
  DuelStartFrame::Register();
  PvpHistoryItemManager::Register();
  PvpHistoryManager::Register();
  PvpMainManager::Register();
  PvpReadyManager::Register();
  PvpReplayManager::Register();
  FriendGachaClientManager::Register();
  FriendGachaPreManager::Register();
  FriendGachaRoomListManager::Register();
  FriendGachaRoomManager::Register();
  PvpEquipManager::Register();
  PvpEquipPartyManager::Register();
  SoloDuelFrame::Register();
  SoloDuelReadyManager::Register();
}
