// From the bet to the result: the owner asks the game server and passes its answer on, and every
// member takes their own share of it.

#include <algorithm>
#include <cmath>
#include <utility>

#include "account/UserData.h"
#include "engine/system/Log.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touching.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/cells/View.h"
#include "partybattle/menus/frienddraw/FriendGachaPreManager.h"
#include "partybattle/menus/frienddraw/FriendGachaRoomManager.h"
#include "partybattle/menus/frienddraw/GameClient.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/FiveRocksHelper.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

using engine::Preferences;
using FriendGacha::PropertyKey;

namespace {

// These two are written together when a draw is taken and read together by CarriedBonusLevel,
// which trusts the level no longer than the time allows.
constexpr const char* kBonusLevelKey = "LastBonusGachaLevel";
constexpr const char* kBonusTimeKey = "LastBonusGachaTime";

// Whole seconds in UTC, so a saved time still compares correctly after the device has changed its
// time zone.
int64_t SecondsSince1970() {
  return (DateTime::UtcNow() - *DateTime::Of(1970, 1, 1)) / DateTime::kTicksPerSecond;
}

// True means that the vorn belongs to this player, even if the box held it already. TakeStock and
// TakeOwnShare rely on this to show or count such a vorn all the same.
bool AddToBox(const FriendLotResult::VornInfo& drawn) {
  UserData& user = UserData::Instance();
  if (drawn.UserId != user.Id || !drawn.Vorn) return false;
  // A refresh of the account may have brought it already.
  if (!user.FindVornById(drawn.Vorn->Id)) user.Vorns.push_back(drawn.Vorn);
  return true;
}

// The player's own entry; none without one that is whole.
const FriendLotResult::UserInfo* OwnEntry(const std::vector<FriendLotResult::UserInfo>& users) {
  const auto own =
      std::ranges::find(users, UserData::Instance().Id, &FriendLotResult::UserInfo::UserId);
  // The end is tested before the entry is read. The item has to be the friend ticket because
  // TakePayment hands it to the account as it is. The pointer returned leads into the caller's
  // vector and lasts no longer than that.
  const bool isWhole = own != users.end() && own->StackItem &&
                       own->StackItem->StackItemId == FriendGachaRoomManager::friend_ticket_id;
  return isWhole ? &*own : nullptr;
}

// The entry carries the new totals, not the price, so taking it twice changes nothing more. The
// ticket is updated before the early return, since a bet paid by ticket leaves the emeralds equal.
// Going from 20 emeralds to 15 is tracked as -5.
void TakePayment(const FriendLotResult::UserInfo& own) {
  UserData& user = UserData::Instance();
  const int32_t before = std::exchange(user.Emerald, own.Emerald);
  user.UpdateStackItem(own.StackItem);
  if (user.Emerald == before) return;
  FiveRocksHelper::Emerald(user.Emerald);
  FiveRocks::TrackEvent("emerald", "gacha", "", "", user.Emerald - before);
}

void TellOfLostDraw(int64_t vorns) { MessageBox::Tell({"System:FRIEND_GACHA_LOST_DRAW", {vorns}}); }

// None when it is of another form.
template <class T>
std::optional<T> PayloadOf(const engine::RoomEvent& event) {
  try {
    // An event without text is parsed as an empty one. What the parser throws ends here as a
    // warning, so one bad message does not break the handling of the room's events.
    return MarloxLib::Qs::JsonUtil::Deserialize<T>(event.text.value_or(""));
  } catch (const std::exception& error) {
    engine::Log::Warning(std::string("A message of the room is malformed: ") + error.what());
    return std::nullopt;
  }
}

}  // namespace

// --- bets ---

// The counters show what will be left: the server takes the bet with the draw.
void FriendGachaRoomManager::CheckFriendTicket() {
  const UserData& user = UserData::Instance();
  const int32_t tickets = user.FindStackItemById(friend_ticket_id)->Num;
  // Set before the labels, which depend on it; BetGacha reads it too. With a bet standing, 3
  // tickets are shown as 2 and the emeralds in full, while no ticket and 12 emeralds are shown as
  // 0 and 7.
  is_ticket_use = tickets > 0;
  ticketLabel_->SetText(std::to_string(tickets - (is_my_bet && is_ticket_use ? 1 : 0)));
  emeraldLabel_->SetText(
      std::to_string(user.Emerald - (is_my_bet && !is_ticket_use ? kBetEmeralds : 0)));
  emeraldIcon_->SetActive(!is_ticket_use);
  ticketIcon_->SetActive(is_ticket_use);
}

void FriendGachaRoomManager::BetGacha() {
  if (!Client) return;
  Player& me = Client->LocalGamePlayer();
  // Only placing a bet needs the means for it; withdrawing one passes this test. With no ticket
  // and 4 emeralds the dialog opens and the bet stays as it was.
  if (!me.Bet() && !is_ticket_use && UserData::Instance().Emerald < kBetEmeralds) {
    SoundManager::PlaySE("button_on");
    AndroidBackKeyManager::Clear();
    return view::Home().OpenNoEmeraldDialog();
  }
  // In a closed room the bet does not change, and the sound and the button below simply repeat its
  // present state.
  if (IsRoomOpen()) me.SetBet(!me.Bet());
  SoundManager::PlaySE(me.Bet() ? "equipItem" : "cancel");
  ShowOwnBet();
}

// Does not ask whether the room is open, unlike BetGacha, because a spent bet has to go in a
// closed room too. The relations are requested again since a draw may have changed who has drawn
// with whom.
void FriendGachaRoomManager::ClearBet() {
  if (!Client) return;
  Client->LocalGamePlayer().SetBet(false);
  ShowOwnBet();
  updateRelations();
}

void FriendGachaRoomManager::ShowOwnBet() {
  // Copies the player's bet into is_my_bet, from which CheckFriendTicket works out the counters,
  // so call this after each SetBet.
  const bool wasBet = std::exchange(is_my_bet, Client->LocalGamePlayer().Bet());
  // The button does the opposite now.
  if (is_my_bet != wasBet) engine::Touching::Renewed(betButton_->Owner());
  parts::Child(betButton_->Owner(), "Background/Sprite(Hokora)").SetActive(!is_my_bet);
  parts::Child(betButton_->Owner(), "Background/Label(Cancel)").SetActive(is_my_bet);
  // The own plate does not exist until FollowPlayers has made it.
  if (myPlayerPlate) parts::Child(*myPlayerPlate, "Sprite(Bet)").SetActive(is_my_bet);
}

// The level of the last draw on this device goes along into other rooms for a while.
int32_t FriendGachaRoomManager::CarriedBonusLevel() {
  // A time that cannot be read as a number counts as 0, and the level is then dropped.
  const int64_t last = ToInt64(Preferences::GetString(kBonusTimeKey, "0")).value_or(0);
  const double keep = std::trunc(Configure::FloatOr("Gacha.BonusGachaTime", 0));
  // With a keeping time of 600 and a draw at 1000, the level holds up to and including 1600 and is
  // erased at 1601. Without the setting the time is 0, so the level does not outlive the second of
  // its draw.
  if (last == 0 || double(last) + keep < double(SecondsSince1970())) {
    Preferences::SetInt(kBonusLevelKey, 0);
    Preferences::SetString(kBonusTimeKey, "");
  }
  return Preferences::GetInt(kBonusLevelKey);
}

// --- the owner ---

void FriendGachaRoomManager::DrawGacha() {
  if (!Client || !Client->LocalPlayer().IsMaster() || is_gacha_demo) return;
  SoundManager::PlaySE("button_on");
  Json users = Json::object();
  // The players are keyed by user code and each bet adds 1. Two users with one bet between them
  // are enough to draw; somebody alone, or a room without bets, gets no further than the button's
  // sound.
  int32_t bettors = 0;
  for (const Player* player : Client->Players()) {
    users[std::to_string(player->UserCode())] = {{"bet", player->Bet()}};
    bettors += player->Bet();
  }
  if (users.size() < 2 || bettors == 0) return;

  FiveRocks::TrackEvent("gacha", "friend", std::to_string(users.size()), std::to_string(bettors),
                        1);
  // Set before the request goes out, so that a second press finds the draw under way and returns
  // above.
  is_gacha_demo = true;
  const auto ended = [this] {
    // SendCommand runs the owner's own handlers before it returns, so a draw taken here has set
    // Demo by now. In that case EndGacha has to wait until the result has been seen.
    if (!Client->LocalGamePlayer().Demo()) EndGacha();  // refused, or nothing to watch
  };
  // Holds a reference that is tested when the answer comes, because the request may outlast this
  // screen.
  const auto take = [self = engine::Ref(this)](const Json& answer) {
    if (self) self->PassOn(answer);
  };
  WebApiManager::Demand("lot/draw_with_friend",
                        Json{{"users", users}, {"level", nowBonusGachaLevel}}, take)
      .Subscribe({}, {}, ended)
      .EndWith(this);
}

// Splits the answer into events whose order matters: Clear empties the queue, each Stock adds to
// it, and Draw opens what has been gathered. Three vorns make five events. Everyone receives all
// of them and picks out their own by user id.
void FriendGachaRoomManager::PassOn(const Json& answer) {
  if (!Client->LocalPlayer().IsMaster()) return TakeOwnShare(answer);
  Client->SendCommand(PropertyKey::Clear, std::nullopt);
  for (const Json& drawn : answer.at("vorns"))
    Client->SendCommand(PropertyKey::Stock, drawn.dump());
  Client->SendCommand(PropertyKey::Draw, answer.at("users").dump());
}

// The room has gone meanwhile, but the draw has taken place.
void FriendGachaRoomManager::TakeOwnShare(const Json& answer) {
  using MarloxLib::Qs::JsonUtil;
  // Both lists are read before anything is changed, so an answer that cannot be parsed leaves the
  // account untouched.
  const auto drawn =
      JsonUtil::Deserialize<std::vector<FriendLotResult::VornInfo>>(answer.at("vorns"));
  const auto users =
      JsonUtil::Deserialize<std::vector<FriendLotResult::UserInfo>>(answer.at("users"));
  if (const auto* own = OwnEntry(users)) TakePayment(*own);
  // The counting itself fills the box: AddToBox runs once for each vorn and is true for the
  // player's own.
  TellOfLostDraw(std::ranges::count_if(drawn, AddToBox));
  view::Home().UpdateUserAllForce();
}

void FriendGachaRoomManager::LookForLostDraw() {
  // The number of vorns is taken now, before the reload, and compared afterwards: 40 before and 42
  // after tell of 2. Without growth the bet stays.
  const auto loaded = [this, before = std::ssize(UserData::Instance().Vorns)](engine::Unit) {
    const int64_t more = std::ssize(UserData::Instance().Vorns) - before;
    if (more <= 0) return;
    ClearBet();  // it has been spent
    TellOfLostDraw(more);
    view::Home().UpdateUserAllForce();
  };
  WebApiManager::ReloadAll().Subscribe(loaded).EndWith(this);
}

// --- every member ---

void FriendGachaRoomManager::TakeCommand(const engine::RoomEvent& event) {
  if (!Client) return;
  HomeManager& home = view::Home();
  // A code outside the enumeration matches no case and is ignored.
  switch (PropertyKey(event.code)) {
    case PropertyKey::Clear:
      home.friendGachaVorns.clear();
      home.friendGachaVornsIndex = 0;
      shrines_->ClearHokoras();
      break;
    case PropertyKey::Stock:
      if (const auto drawn = PayloadOf<FriendLotResult::VornInfo>(event)) TakeStock(*drawn);
      break;
    case PropertyKey::Draw:
      if (const auto users = PayloadOf<std::vector<FriendLotResult::UserInfo>>(event)) {
        TakeDraw(*users);
      }
      break;
    case PropertyKey::Kick:
      // The event reaches every member, and the text names the device that has to go. An event
      // without text matches nobody.
      if (event.text == Client->LocalGamePlayer().DeviceId() && !Client->LocalPlayer().IsMaster()) {
        ExitRoom();
      }
      break;
  }
}

void FriendGachaRoomManager::TakeStock(const FriendLotResult::VornInfo& drawn) {
  // The vorns of the other members end here, so the queue holds just the player's own.
  if (!AddToBox(drawn)) return;
  auto& queue = view::Home().friendGachaVorns;
  auto& entry = queue.emplace_back();
  entry.Type = drawn.Type;
  entry.Vorn = drawn.Vorn;
  // The shrine gets the index of the entry just added, 0 for the first after a Clear, which keeps
  // shrines and queue in step.
  shrines_->MakeResultHokora(int(queue.size()) - 1, drawn.DrawerName, drawn.Type, *drawn.Vorn,
                             drawn.IsFirstLot);
  FiveRocks::TrackEvent("vorn", "gacha", std::to_string(drawn.Vorn->CardId), "", 1);
}

void FriendGachaRoomManager::TakeDraw(const std::vector<FriendLotResult::UserInfo>& users) {
  const FriendLotResult::UserInfo* own = OwnEntry(users);
  if (!own) return;
  Player& me = Client->LocalGamePlayer();
  HomeManager& home = view::Home();
  // Set early because the owner's request looks at Demo when it ends, to know whether a result is
  // being watched.
  me.SetDemo(true);
  home.now_friend_gacha_play = true;
  home.friendRoom = &Owner();

  TakePayment(*own);

  me.SetBonusLevel(nowBonusGachaLevel);
  // Saved by every member with a whole entry, bet or no bet, and the time of keeping starts anew.
  Preferences::SetInt(kBonusLevelKey, nowBonusGachaLevel);
  Preferences::SetString(kBonusTimeKey, std::to_string(SecondsSince1970()));

  shrines_->StartOpenHokora(me.BonusLevel());
  ClearBet();
  AndroidBackKeyManager::Clear();
  // The room is made transparent and not hidden, since hiding it would leave the room. When no
  // shrine is on show there is nothing to wait for, and the draw ends at once.
  if (shrines_->Owner().IsActive()) return Owner().GetOrAdd<engine::Panel>().SetAlpha(0);
  home.now_friend_gacha_play = false;
  EndGacha();
}

void FriendGachaRoomManager::EndGacha() {
  if (!Client) return;
  Client->LocalGamePlayer().SetDemo(false);
  is_gacha_demo = false;
}
