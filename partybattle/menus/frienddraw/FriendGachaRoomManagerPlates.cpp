// The plates of a room's players, with what each of them would get from a draw.

#include <algorithm>

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "masterdata/formats/StringManager.h"
#include "partybattle/menus/frienddraw/Faces.h"
#include "partybattle/menus/frienddraw/FriendGachaRoomManager.h"
#include "partybattle/menus/frienddraw/GameClient.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

namespace {

constexpr float kPlateStep = 120;
constexpr int32_t kPremiumMeetings = 10;  // later first meetings bring a bonus draw

void ShowDrawCount(engine::SceneObject& mark, int32_t count) {
  mark.SetActive(count >= 1);
  parts::Part<engine::Label>(mark, "Label").SetText("x" + std::to_string(count));
}

}  // namespace

// Works in two passes: players are added or refreshed first, then the plates of those who have
// left are removed. The lists playerButtons and nowPlayers run in parallel, one index for one
// player, so a change to one needs the same change to the other.
void FriendGachaRoomManager::FollowPlayers() {
  for (const Player* player : Client->Players()) {
    const auto known = std::ranges::find(nowPlayers, player->DeviceId());
    if (known == nowPlayers.end()) {
      makePlayerButton(*player);
      // The newcomer's relations are not known yet, so they are requested anew for the whole room.
      // The bet mark of a new plate is first set on the next call.
      updateRelations();
      continue;
    }
    engine::SceneObject& plate = *playerButtons[size_t(known - nowPlayers.begin())];
    updateGachaCount(plate);
    parts::Child(plate, "Sprite(Bet)").SetActive(player->Bet());
    parts::Child(plate, "Sprite(OwnerFrame)").SetActive(player->IsMaster());
  }
  // Runs backwards so that erasing an entry does not shift those still to be visited. The index is
  // signed: an empty list starts at -1 and skips the loop.
  for (auto i = std::ssize(nowPlayers) - 1; i >= 0; --i) {
    if (FindPlayerByDeviceId(nowPlayers[size_t(i)])) continue;
    playerButtons[size_t(i)]->DestroyNow();
    playerButtons.erase(playerButtons.begin() + i);
    nowPlayers.erase(nowPlayers.begin() + i);
    adjustButtonPosition();
  }
}

void FriendGachaRoomManager::makePlayerButton(const Player& player) {
  engine::SceneObject& plate = parts::Place(*plateBase_, *plateBase_->Parent());
  // The name is the key by which updateGachaCount and TakeRelations find the plate's player again.
  plate.name = player.DeviceId();
  playerButtons.push_back(&plate);
  nowPlayers.push_back(plate.name);
  const bool isMine = &player == &Client->LocalGamePlayer();
  // Has to come before ShowKickButton, which recognises the own plate by it.
  if (isMine) myPlayerPlate = &plate;

  FriendGacha::ShowFace(plate, player.UserName(), player.HomeLevel(), player.VornCardId());
  parts::Child(plate, "Sprite(OwnerFrame)").SetActive(player.IsMaster());
  parts::Part<engine::Sprite>(plate, "Sprite(UserFrame)")
      .SetSpriteName(isMine ? "frame_red" : "frame_green");
  updateGachaCount(plate);
  ShowKickButton(plate);
  adjustButtonPosition();
}

void FriendGachaRoomManager::ShowKickButton(engine::SceneObject& plate) const {
  const bool isOther = myPlayerPlate.Get() != &plate;
  // Worked out at the time of the call; FollowPlayers refreshes the owner's frame but not this
  // button.
  parts::Child(plate, "Button(Info)").SetActive(isOther && Client->LocalPlayer().IsMaster());
}

void FriendGachaRoomManager::adjustButtonPosition() {
  // Every plate is placed again, which closes the gap of one that has gone. The third plate stands
  // at -240.
  for (size_t i = 0; i < playerButtons.size(); ++i) {
    playerButtons[i]->SetLocalPosition({0, -kPlateStep * float(i), 0});
  }
}

// A preview: the server decides.
void FriendGachaRoomManager::updateGachaCount(engine::SceneObject& plate) const {
  const Player* player = FindPlayerByDeviceId(plate.name);
  if (!player) return;
  // Counts the members with whom this player has never drawn, where at least one of the two bets.
  // A target who is no longer in the room is not found and does not count.
  int32_t pairs = 0;
  if (const auto known = relations.find(player->UserId()); known != relations.end()) {
    for (const auto& [targetId, friendship] : known->second) {
      const Player* target = friendship.FriendLotNum == 0 ? FindPlayerByUserId(targetId) : nullptr;
      if (target && (target->Bet() || player->Bet())) ++pairs;
    }
  }
  // First meetings up to the tenth are premium draws and the rest bonus draws. A player with 8
  // meetings has 2 left; with a bet and 3 new pairs that makes 1 + 2 = 3 premium draws, and the
  // third pair adds 1 to the room's bonus count.
  const int32_t left = std::max(kPremiumMeetings - player->FriendStat.FriendLotNum, 0);
  ShowDrawCount(parts::Child(plate, "Sprite(Premium)"),
                int32_t(player->Bet()) + std::min(left, pairs));
  ShowDrawCount(parts::Child(plate, "Sprite(Bonus)"),
                std::max(pairs - left, 0) + nowBonusGachaCount);
}

// --- who has drawn with whom ---

void FriendGachaRoomManager::updateRelations() {
  // The answer comes later, and until then the plates go on counting with the former relations.
  if (!Client || Client->Players().empty()) return;
  Json ids = Json::array();
  for (const Player* player : Client->Players()) ids.push_back(player->UserId());
  WebApiManager::Request("friend/cross_relations", Json{{"ids", ids}})
      .Subscribe([this](const Json& answer) { TakeRelations(answer); })
      .EndWith(this);
}

void FriendGachaRoomManager::TakeRelations(const Json& answer) {
  using MarloxLib::Qs::JsonExtension;
  using Friendships = OrderedMap<std::string, Friendship>;
  using Stats = OrderedMap<std::string, UserRecords::FriendStatInfo>;
  // Starts from nothing, so that pairs from an earlier answer do not linger.
  relations.clear();
  for (const auto& [user, targets] :
       JsonExtension::Get<OrderedMap<std::string, Friendships>>(answer, "relations")) {
    for (const auto& [target, friendship] : targets) {
      // The ids arrive as text because they are keys of JSON objects; std::stoi throws on one that
      // does not begin with a number.
      relations[std::stoi(user)][std::stoi(target)] = friendship;
    }
  }
  const auto stats = JsonExtension::Get<Stats>(answer, "friend_stats");
  const int32_t myId = Client->LocalGamePlayer().UserId();
  for (const Object& plate : playerButtons) {
    engine::SceneObject& mark = parts::Child(*plate, "Sprite(NewMeet)");
    // Switched off first, so a plate whose player has just left does not keep its mark.
    mark.SetActive(false);
    Player* player = FindPlayerByDeviceId(plate->name);
    if (!player) continue;
    const int32_t id = player->UserId();
    // Both directions must be known and at zero, and the own plate is never marked.
    mark.SetActive(plate != myPlayerPlate && HasNeverDrawnWith(id, myId) &&
                   HasNeverDrawnWith(myId, id));
    // A player missing from the answer keeps the former numbers.
    if (const auto stat = stats.find(std::to_string(id)); stat != stats.end()) {
      player->FriendStat = stat->second;
    }
  }
}

// An unknown pair gives false, so false may also mean that nothing is known of the two yet.
bool FriendGachaRoomManager::HasNeverDrawnWith(int32_t userId, int32_t targetId) const {
  const auto user = relations.find(userId);
  if (user == relations.end()) return false;
  const auto target = user->second.find(targetId);
  return target != user->second.end() && target->second.FriendLotNum == 0;
}

void FriendGachaRoomManager::CheckFriendInfo() {
  if (!Client) return;
  // The number is the one last stored by TakeRelations, not one requested here.
  labelNewMeet->SetText(StringManager::T("System:FRIEND_GACHA_USER_NUM",
                                         {Client->LocalGamePlayer().FriendStat.FriendLotNum}));
}

FriendGacha::GamePlayer* FriendGachaRoomManager::FindPlayerByDeviceId(
    const std::string& deviceId) const {
  // Kept in a variable because Players returns a new vector, and the iterator must not outlive it.
  // The pointer returned leads to the room's player, so look it up again instead of storing it.
  const std::vector<Player*> players = Client->Players();
  const auto found = std::ranges::find(players, deviceId, &Player::DeviceId);
  return found == players.end() ? nullptr : *found;
}

FriendGacha::GamePlayer* FriendGachaRoomManager::FindPlayerByUserId(int32_t userId) const {
  const std::vector<Player*> players = Client->Players();
  const auto found = std::ranges::find(players, userId, &Player::UserId);
  return found == players.end() ? nullptr : *found;
}
