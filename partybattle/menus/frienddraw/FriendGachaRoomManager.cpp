/*
 * Runs the screen of one room, from joining to leaving. The list opens it with a shared client;
 * OnFrame then derives nearly everything shown from the client's players: who owns the room, how
 * many have bet, whether somebody still watches a draw, and the bonus level. Every player computes
 * this alone, while the owner also opens and locks the room. Hiding the object is what leaves the
 * room, since OnDisable tells the client and clears what belongs to that stay. Each change of
 * dialog must also replace the entry on the back key's stack.
 */
#include "partybattle/menus/frienddraw/FriendGachaRoomManager.h"

#include <algorithm>

#include "account/UserData.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ParticleEffect.h"
#include "engine/ui/Sprite.h"
#include "foundation/Configure.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/top/CustomButton.h"
#include "home/vorns/cells/View.h"
#include "masterdata/formats/StringManager.h"
#include "partybattle/menus/frienddraw/FriendGachaPreManager.h"
#include "partybattle/menus/frienddraw/GameClient.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

void FriendGachaRoomManager::OnAwake() {
  // "Container(User)" leads to "Container(Top)/Container(User)/Sprite(Frame)/Label(Num)". The
  // paths in this method must match the scene.
  const auto counter = [this](const std::string& name) {
    return &parts::Part<engine::Label>(Owner(),
                                       "Container(Top)/" + name + "/Sprite(Frame)/Label(Num)");
  };
  usersLabel_ = counter("Container(User)");
  emeraldLabel_ = counter("Container(Emerald)");
  ticketLabel_ = counter("Container(Ticket)");
  plateBase_ = &parts::Child(Owner(), "Container/Container(UserBase)");

  const engine::SceneObject& bottom = parts::Child(Owner(), "Container(Bottom)");
  betButton_ = &parts::Part<engine::Button>(bottom, "Container(Buttons)/Button(EnterGachaPremium)");
  goButton_ = &parts::Part<engine::Button>(bottom, "Container(Buttons)/Button(Go)");
  bonusLabel_ = &parts::Part<engine::Label>(bottom, "Sprite(BonusIcon)/Label(Level)");
  emeraldIcon_ = &parts::Child(betButton_->Owner(), "Background/Sprite(Hokora)/Sprite(Emerald)");
  ticketIcon_ = &parts::Child(betButton_->Owner(), "Background/Sprite(Hokora)/Sprite(Ticket1)");
  engine::SceneObject& counterIcon =
      parts::Child(Owner(), "Container(Top)/Container(Ticket)/Sprite(Frame)/Icon");
  for (engine::SceneObject* icon : {&counterIcon, &*ticketIcon_}) {
    parts::ShowStackItem(parts::Part<engine::Sprite>(*icon), friend_ticket_id);
  }
  // The shrines are on a sibling panel, so they are looked up from the parent.
  shrines_ =
      &parts::Part<FriendGachaPreManager>(*Object(Owner().Parent()), "Panel(46_FriendGachaPre)");
  CheckFriendTicket();
}

void FriendGachaRoomManager::OpenRoom(std::shared_ptr<FriendGacha::GameClient> client) {
  SoundManager::PlaySE("button_on");
  Client = std::move(client);
  Owner().SetActive(true);
  // The level may be negative here, and 0 is shown in its place.
  bonusLabel_->SetText(std::to_string(std::max(nowBonusGachaLevel, 0)));
  Client->LocalGamePlayer().SetBonusLevel(CarriedBonusLevel());
  AndroidBackKeyManager::Push(Owner(), "OnOpenConfirm");
  buttonBanner->SetButton(std::string(Configure::Get("Gacha.FriendGachaBanner", "")), true);
  ClearBet();

  const int32_t leastLevel = Configure::IntOr("Gacha.FriendGachaHomeLevelLimit", 1);
  // This only shows or hides the notice; the bet button does not depend on it in this method.
  noticeHomeLevel->SetActive(UserData::Instance().HouseLevel < leastLevel);
  std::string message(Configure::Get("Gacha.FriendGachaHomeLevelLimitMessage", ""));
  // The setting holds a backslash and an "n" as two characters, which become a real line break
  // here.
  ReplaceAll(message, "\\n", "\n");
  parts::Part<engine::Label>(*noticeHomeLevel, "Label").SetText(message);
}

// --- in every frame ---

void FriendGachaRoomManager::OnFrame() {
  // The screen opens while the client is still entering, so there is no room at first. Until there
  // is one the networking panel is shown and FollowRoom, which dereferences the room, is not
  // called.
  is_working = !Client || !Client->CurrentRoom();
  if (!is_working) FollowRoom();
  CheckFriendTicket();
  CheckFriendInfo();
  panelDemoWait->SetActive(is_demo);
  panelNetworking->SetActive(is_working);
  KeepBackKey();
}

void FriendGachaRoomManager::FollowRoom() {
  const std::vector<Player*> players = Client->Players();
  if (now_user_num != std::ssize(players)) {
    now_user_num = int32_t(players.size());
    usersLabel_->SetText(StringManager::T("System:FRIEND_GACHA_ROOM_USERS", {now_user_num}));
  }
  const bool isMaster = Client->LocalPlayer().IsMaster();
  goButton_->Owner().SetActive(isMaster);
  // Ownership can pass to this player during the stay, so it is tested in every frame; is_owner
  // makes the step happen once.
  if (isMaster && !is_owner) TakeOwnersRole();
  if (const auto owner = std::ranges::find_if(players, &Player::IsMaster); owner != players.end()) {
    // Asked before Keep is given the present owner and bet, so the answer still rests on what was
    // kept earlier. A bet placed under another owner leads to a search for a draw that this player
    // may have missed.
    const bool hasLostOwner = seat_.HasBetElsewhere((*owner)->UserId());
    seat_.Keep((*owner)->UserId(), Client->LocalGamePlayer().Bet());
    if (hasLostOwner) LookForLostDraw();
  }

  bet_count = int32_t(std::ranges::count_if(players, &Player::Bet));
  is_demo = std::ranges::any_of(players, &Player::Demo);
  int32_t carried = 0;
  // The highest level that any player brings counts for the whole room; the levels are not added
  // up.
  for (const Player* player : players) carried = std::max(carried, player->BonusLevel());
  FollowPlayers();
  FollowBonusLevel(std::min(carried, kHighestBonusLevel));

  // Nobody comes, goes or changes a bet while the owner decides.
  if (isMaster) Client->CurrentRoom()->SetOpen(!dialogDraw->IsActive() && !is_gacha_demo);
  betButton_->SetEnabled(IsRoomOpen());
  // A draw needs the owner, at least one bet and at least two players, whether or not the second
  // one has bet.
  goButton_->SetEnabled(isMaster && bet_count >= 1 && players.size() >= 2);
  // The owner may lock the room while this dialog is open. It is then closed in the usual way,
  // which also puts the back key's entry right.
  if (dialogLeave->IsActive() && !MayLeave()) OnCloseConfirm();
}

// The plates that already exist get their kick button here. The room then takes over the new
// owner's name, vorn and level, the three properties from which the room list draws its buttons.
void FriendGachaRoomManager::TakeOwnersRole() {
  is_owner = true;
  for (const Object& plate : playerButtons) ShowKickButton(*plate);
  const Player& me = Client->LocalGamePlayer();
  Client->CurrentRoom()->SetProperties(
      {{"DisplayName", me.name}, {"VornCardId", me.VornCardId()}, {"HomeLevel", me.HomeLevel()}});
}

void FriendGachaRoomManager::FollowBonusLevel(int32_t carried) {
  // Plates and label are touched only if the bets or the carried level have changed, not in every
  // frame.
  if (bet_count == nowBonusGachaCount && carried == nowBonusGachaLevelBase) return;
  nowBonusGachaCount = bet_count;
  nowBonusGachaLevelBase = carried;
  for (const Object& plate : playerButtons) updateGachaCount(*plate);

  // Each bet adds one level to the carried one: 3 bets on a carried 2 give 5, as far as the
  // highest level allows.
  const int32_t level = std::min(bet_count + carried, kHighestBonusLevel);
  // The exchange stores the new level and compares it with the old one. A rise from 4 to 5 plays
  // the effects; a fall from 5 to 4 only changes the label.
  if (level > std::exchange(nowBonusGachaLevel, level)) {
    const engine::SceneObject& icon = *bonusLabel_->Owner().Parent();
    engine::Ref(icon.Get<engine::ClipPlayer>())->Play();
    parts::Part<engine::ParticleEffect>(icon, "EffectStarBurst").Play();
  }
  bonusLabel_->SetText(std::to_string(level));
}

// A draw and the notice of missing emeralds empty the stack. Left so, the key would close the
// screens that lie below the room.
void FriendGachaRoomManager::KeepBackKey() {
  const AndroidBackKeyManager* keys = AndroidBackKeyManager::Instance();
  if (!keys || !keys->notifyObjectStack.empty()) return;
  const Object view = view::Home().friendRoomListDialog->Parent();
  // The order matters: the entry for the list goes below and the room's on top, so the key asks
  // about leaving the room first.
  AndroidBackKeyManager::Push(*Object(view->Parent()), "OnClose");
  AndroidBackKeyManager::Push(Owner(), "OnOpenConfirm");
}

bool FriendGachaRoomManager::IsRoomOpen() const {
  return Client && Client->CurrentRoom() && Client->CurrentRoom()->IsOpen();
}

// --- leaving, and being sent away ---

// Not while the owner decides. Somebody who still watches has a draw behind him that everybody here
// has got, so who has seen his own results need not wait for him.
bool FriendGachaRoomManager::MayLeave() const {
  // Without a client IsRoomOpen() is false. The player's own state is read last, after the first
  // bracket has held.
  return (IsRoomOpen() || (is_demo && !is_working)) && !Client->LocalGamePlayer().Demo();
}

void FriendGachaRoomManager::OnOpenConfirm() {
  if (!MayLeave()) return;
  SoundManager::PlaySE("button_on");
  // The room's entry is exchanged for one that closes the dialog, so the back key answers the
  // question with no. OnCloseConfirm swaps them back.
  AndroidBackKeyManager::Pop(Owner());
  dialogLeave->SetActive(true);
  AndroidBackKeyManager::Push(Owner(), "OnCloseConfirm");
}

void FriendGachaRoomManager::OnCloseConfirm() {
  SoundManager::PlaySE("button_on");
  AndroidBackKeyManager::Pop(Owner());
  AndroidBackKeyManager::Push(Owner(), "OnOpenConfirm");
  dialogLeave->SetActive(false);
}

void FriendGachaRoomManager::ExitRoom() {
  SoundManager::PlaySE("button_on");
  // Hiding the object leads to OnDisable, which leaves the room, so nothing is sent from here.
  Owner().SetActive(false);
  AndroidBackKeyManager::Pop(Owner());
}

void FriendGachaRoomManager::OnDisable() {
  if (Client) Client->LeaveRoom();
  if (!Owner().IsActive()) {  // a scene that ends sends nothing more
    // Read before Leave() and before is_gacha_demo is reset below. A player who leaves with a bet
    // placed, and is not watching its draw, has the result looked up afterwards.
    const bool leavesBet = seat_.HasBetElsewhere(0) && !is_gacha_demo;
    seat_.Leave();
    if (leavesBet) LookForLostDraw();
  }
  for (const Object& dialog : {dialogLeave, dialogDraw, dialogKick}) {
    // When a scene ends the dialogs may be gone before this object, so each is tested.
    if (!dialog) continue;
    AndroidBackKeyManager::Pop(*dialog);
    dialog->SetActive(false);
  }
  for (const Object& plate : std::exchange(playerButtons, {})) {
    if (plate) plate->Destroy();
  }
  nowPlayers.clear();
  myPlayerPlate = nullptr;
  is_demo = is_gacha_demo = false;
}

void FriendGachaRoomManager::SetKickUser() {
  // The button sits directly on the player's plate, whose name serves as the id to send.
  const Object plate = engine::Button::Pressed().Owner().Parent();
  kick_user_device_id = plate->name;
}

void FriendGachaRoomManager::KickUser() {
  // Ownership is checked again at the moment of sending. Receivers check it too: the list passes
  // on only those events that come from the owner.
  if (!Client || !Client->LocalPlayer().IsMaster()) return;
  Client->SendCommand(FriendGacha::PropertyKey::Kick, kick_user_device_id);
}

void FriendGachaRoomManager::Register() {
  using Room = FriendGachaRoomManager;
  engine::Registry::Class<Room, engine::Component>("FriendGachaRoomManager")
      .Fields<&Room::labelNewMeet, &Room::dialogDraw, &Room::dialogLeave, &Room::dialogKick,
              &Room::panelNetworking, &Room::panelDemoWait, &Room::noticeHomeLevel,
              &Room::buttonBanner>()
      .Operations<&Room::OnOpenConfirm, &Room::OnCloseConfirm, &Room::ExitRoom, &Room::SetKickUser,
                  &Room::KickUser, &Room::GetBonusLevel, &Room::BetGacha, &Room::ClearBet,
                  &Room::DrawGacha, &Room::EndGacha>();
}
