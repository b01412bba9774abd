#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "account/FriendInfo.h"
#include "engine/object/SceneObject.h"
#include "partybattle/menus/frienddraw/Seat.h"

namespace engine {
class Button;
class Label;
struct RoomEvent;
}  // namespace engine
namespace FriendGacha {
class GameClient;
class GamePlayer;
}  // namespace FriendGacha
class CustomButton;
class FriendGachaPreManager;

// One room of the draw among friends: who is there, who bets, and the draw itself. The screen
// follows the room's state in every frame; hiding it leaves the room.
class FriendGachaRoomManager : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using Label = engine::Ref<engine::Label>;
  using Player = FriendGacha::GamePlayer;

  static constexpr int32_t friend_ticket_id = 1006;
  static constexpr int32_t kBetEmeralds = 5;  // for who has no ticket
  static constexpr int32_t kHighestBonusLevel = 10;

  // --- set in the scene ---
  Label labelNewMeet;
  Object dialogDraw, dialogLeave, dialogKick;
  Object panelNetworking, panelDemoWait, noticeHomeLevel;
  engine::Ref<CustomButton> buttonBanner;

  // --- entering, staying and leaving (FriendGachaRoomManager.cpp) ---
  void OpenRoom(std::shared_ptr<FriendGacha::GameClient> client);
  void OnOpenConfirm();
  void OnCloseConfirm();
  void ExitRoom();
  void SetKickUser();  // the one on whose plate the pressed button is
  void KickUser();
  int32_t GetBonusLevel() const { return nowBonusGachaLevel; }

  void OnAwake() override;
  void OnEnable() override { is_owner = false; }
  void OnFrame() override;
  void OnDisable() override;

  // --- bets and the draw (FriendGachaRoomManagerDraw.cpp) ---
  void BetGacha();
  void ClearBet();
  void DrawGacha();
  void TakeCommand(const engine::RoomEvent& event);  // of the owner; a malformed one does nothing
  void EndGacha();                                   // the player has seen the result

  static void Register();

 private:
  void FollowRoom();
  void TakeOwnersRole();
  void FollowBonusLevel(int32_t carried);
  void KeepBackKey();
  bool IsRoomOpen() const;
  bool MayLeave() const;

  // --- the players (FriendGachaRoomManagerPlates.cpp) ---
  void FollowPlayers();
  void makePlayerButton(const Player& player);
  void ShowKickButton(engine::SceneObject& plate) const;
  void adjustButtonPosition();
  void updateGachaCount(engine::SceneObject& plate) const;
  void updateRelations();
  void TakeRelations(const Json& answer);
  bool HasNeverDrawnWith(int32_t userId, int32_t targetId) const;
  void CheckFriendInfo();
  Player* FindPlayerByDeviceId(const std::string& deviceId) const;
  Player* FindPlayerByUserId(int32_t userId) const;

  void CheckFriendTicket();
  void ShowOwnBet();
  void PassOn(const Json& answer);
  static void TakeOwnShare(const Json& answer);
  void LookForLostDraw();  // of an owner who has disappeared
  void TakeStock(const FriendLotResult::VornInfo& drawn);
  void TakeDraw(const std::vector<FriendLotResult::UserInfo>& users);
  static int32_t CarriedBonusLevel();

  std::shared_ptr<FriendGacha::GameClient> Client;
  std::vector<Object> playerButtons;
  std::vector<std::string> nowPlayers;  // their device ids, by which the plates are named
  Object myPlayerPlate;
  int32_t now_user_num = 0;
  int32_t bet_count = 0;
  int32_t nowBonusGachaCount = -1, nowBonusGachaLevelBase = 0;  // what the level was made of
  int32_t nowBonusGachaLevel = -1;
  std::map<int32_t, std::map<int32_t, Friendship>> relations;  // by user, then by target
  bool is_ticket_use = false, is_my_bet = false;
  bool is_demo = false;        // somebody watches a result
  bool is_working = false;     // not in the room yet
  bool is_owner = false;       // this screen has taken the owner's role
  bool is_gacha_demo = false;  // the owner's draw is under way, and keeps the room closed
  std::string kick_user_device_id;
  FriendGacha::Seat seat_;

  Object plateBase_, emeraldIcon_, ticketIcon_;
  engine::Ref<engine::Button> betButton_, goButton_;
  Label bonusLabel_, usersLabel_, emeraldLabel_, ticketLabel_;
  engine::Ref<FriendGachaPreManager> shrines_;
};
