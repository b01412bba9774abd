// Draws: the price as far as the device can tell, the request, and what the answer changes. This
// folder has what home plays to the player: draws, the login bonus and the fairy's notices.

#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/ObservableExtension.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/FiveRocksHelper.h"
#include "services/ports/TutorialState.h"
#include "services/sound/SoundManager.h"
#include "webapi/WebApiManager.h"

using MarloxLib::Qs::JsonExtension;

namespace {

constexpr int kNormal = 0, kPremium = 1, kSeveral = 2;  // the modes of a draw
// In emeralds, for one premium draw and for the draw of eleven.
constexpr int32_t kPremiumPrice = 5, kElevenPrice = 50;

template <class T>
Records<T> RecordsIn(const Json& answer, std::string_view key) {
  // A missing key gives an empty list. With nulls removed, callers can use front() after a test
  // for emptiness alone.
  auto records = JsonExtension::GetOrDefault(answer, key, Records<T>());
  std::erase(records, nullptr);
  return records;
}

void TrackVorn(const MonsterVorn& vorn) {
  FiveRocks::TrackEvent("vorn", "gacha", std::to_string(vorn.CardId), "", 1);
}

Records<MonsterVorn> TakeVorns(const Json& answer) {
  const auto vorns = RecordsIn<MonsterVorn>(answer, "vorns");
  // A lesson that is taken again shows a stand-in, which has its card's number for an id.
  auto owned = vorns;
  std::erase_if(owned, [](const auto& vorn) { return vorn->Id == vorn->CardId; });
  UserData::Instance().UpdateVorns(owned);
  for (const auto& vorn : owned) TrackVorn(*vorn);
  // Comes after UpdateVorns, so that the count includes what was just drawn.
  FiveRocksHelper::Vorn(int32_t(UserData::Instance().Vorns.size()));
  return vorns;
}

void TakeBalance(const Json& answer, std::string_view currency, int32_t& balance) {
  // The balance changes in the account itself, through the reference, and keeps its value if the
  // answer lacks the currency. Going from 50 to 45 is tracked as -5; no change is not tracked.
  const int32_t before =
      std::exchange(balance, JsonExtension::GetOrDefault(answer, currency, balance));
  if (balance != before) FiveRocks::TrackEvent(currency, "gacha", "", "", balance - before);
}

void TakeTicket(const Json& answer) {
  using Ticket = std::shared_ptr<UserData::StackItem>;
  const Ticket ticket = JsonExtension::GetOrDefault(answer, "stack_item", Ticket());
  if (ticket) UserData::Instance().UpdateStackItem(ticket);
}

// Whatever a draw was paid with, the answer has what is left of it.
Records<MonsterVorn> TakeDraw(const Json& answer) {
  // The vorns, balances and ticket are taken over even if the list is empty, so the account
  // follows the answer when there is nothing to play.
  const auto vorns = TakeVorns(answer);
  TakeBalance(answer, "emerald", UserData::Instance().Emerald);
  TakeBalance(answer, "scale", UserData::Instance().Scale);
  TakeTicket(answer);
  return vorns;
}

bool HasPremiumTicket() {
  return UserData::Instance().FindStackItemById(HomeManager::PremiumTicketId)->Num > 0;
}

}  // namespace

// --- entries ---

void HomeManager::gachaNormalPlay() {
  // A tap does nothing while a draw is asked for or playing, or when the scales are too few for
  // one draw.
  if (!now_gacha_play && UserData::Instance().Scale >= ScalePerDraw) execGacha(kNormal);
}

void HomeManager::gachaNormalPlay10() {
  // The price of one draw is enough here, because drawGacha lowers the number to what the player
  // can afford.
  if (!now_gacha_play && UserData::Instance().Scale >= ScalePerDraw) drawGacha(kSeveral);
}

void HomeManager::gachaPremiumPlay() {
  SoundManager::PlaySE("button_on");
  // Either a ticket or the emeralds will do; execGacha prefers the ticket. In the tutorial neither
  // is needed.
  const bool canPay = HasPremiumTicket() || UserData::Instance().Emerald >= kPremiumPrice;
  if (!canPay && !TutorialState::isTutorial) return OpenNoEmeraldDialog();
  execGacha(kPremium);
  OnTutorialHook("");
}

void HomeManager::gachaPremiumPlay10() {
  SoundManager::PlaySE("button_on");
  // Tickets do not count here, as this draw asks for eleven under the kind PREMIUM.
  const bool canPay = UserData::Instance().Emerald >= kElevenPrice;
  canPay || TutorialState::isTutorial ? drawGacha(kPremium) : OpenNoEmeraldDialog();
}

void HomeManager::gachaTicketPlay(std::string_view gacha_code) {
  SoundManager::PlaySE("button_on");
  execTicketGacha(std::string(gacha_code));
}

void HomeManager::gachaTicketPlayMulti(const std::string& gacha_code, int gacha_num) {
  SoundManager::PlaySE("button_on");
  execTicketGachaMulti(gacha_code, gacha_num);
}

void HomeManager::gachaPresentPlay(int index) {
  SoundManager::PlaySE("button_on");
  execPresentGacha(index);
}

void HomeManager::gachaFriendPlay() {
  // The cast also turns away a negative index. Past the last entry the call does nothing, so it
  // can be repeated until the list is used up.
  if (size_t(friendGachaVornsIndex) >= friendGachaVorns.size()) return;
  const FriendGachaVorn& drawn = friendGachaVorns[size_t(friendGachaVornsIndex++)];
  // Types below 1 play as premium; type 1 becomes mode 3, type 2 mode 4, beyond the modes named
  // above.
  makeGachaPlay(drawn.Type < 1 ? kPremium : drawn.Type + 2, drawn.Vorn, false);
}

void HomeManager::PlayEventGacha(const std::string& mode) {
  Configure::Log("Dev", "PlayEventGacha:" + mode);
  CloseWebView();
  gachaTicketPlay(mode);
}

void HomeManager::PlayEventGachaMulti(const std::string& modeandnum) {
  Configure::Log("Dev", "PlayEventGachaMulti: " + modeandnum);
  // Expects a code, a colon and a number: "spring:10" draws ten times with "spring". Without a
  // colon or a readable number it returns before the web view is closed.
  const size_t colon = modeandnum.find(':');
  const auto count =
      colon == std::string::npos ? std::nullopt : ToInt32(modeandnum.substr(colon + 1));
  if (!count) return;
  CloseWebView();
  gachaTicketPlayMulti(modeandnum.substr(0, colon), *count);
}

// --- requests ---

// One at a time, so that a double tap pays once.
bool HomeManager::Draw(std::string_view call, const Json& body, DrawHandler show) {
  // Sets the flag and tests its old value in one step. False means that nothing was sent, and the
  // callers then skip their tracking, so a refused tap is not counted as a draw.
  if (std::exchange(isDrawAsked_, true)) return false;
  now_gacha_play = true;
  // Shared by the two handlers below, which both run after this method's locals are gone. It stays
  // false if no answer is taken.
  const auto isShown = std::make_shared<bool>(false);
  const auto take = [show, isShown](const Json& answer) { *isShown = show(answer); };
  const auto end = [this, isShown] {
    isDrawAsked_ = false;
    // If show has begun to play something, now_gacha_play stays true and goes on blocking the
    // normal draws; otherwise it is released here.
    now_gacha_play = *isShown;
    if (!*isShown) UpdateUserAllForce();  // a ticket is counted off before the server has its say
  };
  // The handlers use this, so the subscription is tied to the manager's life.
  ObservableExtension::ScreenLock(WebApiManager::Demand(call, body, take))
      .Subscribe({}, {}, end)
      .EndWith(this);
  return true;
}

void HomeManager::execGacha(int mode) {
  const bool isLesson = TutorialState::isTutorial;
  const std::string name = mode < kPremium ? "normal" : "premium";
  std::string kind = isLesson ? "TUTORIAL" : AsciiUpper(name);
  // A ticket is spent before emeralds. In the tutorial the kind is TUTORIAL whatever the mode and
  // whatever the player owns.
  if (!isLesson && mode == kPremium && HasPremiumTicket()) {
    kind = "TICKET" + std::to_string(PremiumTicketId);
  }
  const auto show = [this, mode](const Json& answer) {
    const auto vorns = TakeDraw(answer);
    if (!vorns.empty()) makeGachaPlay(mode, vorns.front(), false);
    return !vorns.empty();
  };
  if (!Draw("lot/draw", {{"num", 1}, {"kind", kind}}, show)) return;
  FiveRocks::TrackEvent("gacha", isLesson ? "tutorial" : name,
                        isLesson ? "tutorial" : std::to_string(mode + 1), "", 1);
}

void HomeManager::drawGacha(int mode) {
  // With a price of 200, for example, 1500 scales give 7 draws and 5000 give 10. A premium draw
  // ignores this and asks for 11; a mode that is neither premium nor several asks for one.
  const int32_t affordable = std::min(10, UserData::Instance().Scale / ScalePerDraw);
  DrawSeveral(mode == kPremium ? DrawGachaOption{"PREMIUM", 11, mode}
                               : DrawGachaOption{"NORMAL", mode == kSeveral ? affordable : 1, mode},
              false);
}

void HomeManager::DrawGachaEx(std::shared_ptr<DrawGachaOption> opt) {
  // Scripts fill in the kind, number and mode themselves, and get the single play when just one
  // vorn comes. drawGacha passes false, so it uses the play for several even then.
  if (opt) DrawSeveral(*opt, true);
}

void HomeManager::DrawSeveral(const DrawGachaOption& option, bool playsOneAlone) {
  const auto show = [=, this, mode = option.Mode](const Json& answer) {
    const auto vorns = TakeDraw(answer);
    if (vorns.empty()) return false;
    // Goes by the number of vorns that came, not by the number that was asked for.
    playsOneAlone&& vorns.size() == 1 ? makeGachaPlay(mode, vorns.front(), false)
                                      : makeGachaPlay10(mode, vorns);
    return true;
  };
  if (!Draw("lot/draw", {{"kind", option.Kind}, {"num", option.Num}}, show)) return;
  FiveRocks::TrackEvent("gacha", AsciiLower(option.Kind), std::to_string(option.Mode + 1), "",
                        option.Num);
}

void HomeManager::execTicketGacha(const std::string& mode) {
  const auto show = [this](const Json& answer) {
    // The answer has one of two shapes: presents of any sort, or vorns with the balances. The key
    // decides before anything is taken over.
    if (JsonExtension::Contains(answer, "presents")) return ShowDrawnRewards(answer);
    const auto vorns = TakeDraw(answer);
    if (!vorns.empty()) makeGachaTicketPlay(vorns.front());
    return !vorns.empty();
  };
  if (!Draw("lot/draw", {{"num", 1}, {"kind", mode}}, show)) return;
  FiveRocks::TrackEvent("gacha", "ticket", mode, "", 1);
}

void HomeManager::execTicketGachaMulti(const std::string& mode, int num) {
  const auto show = [this](const Json& answer) {
    if (JsonExtension::Contains(answer, "presents")) return ShowDrawnRewards(answer);
    const auto vorns = TakeDraw(answer);
    // Uses the play for several even if a single vorn came, unlike execTicketGacha.
    if (!vorns.empty()) makeGachaPlay10(kSeveral, vorns);
    return !vorns.empty();
  };
  if (!Draw("lot/draw", {{"num", num}, {"kind", mode}}, show)) return;
  // The number goes along as a label and the event counts once, while DrawSeveral gives the number
  // as the event's value.
  FiveRocks::TrackEvent("gacha", "ticket", mode, std::to_string(num), 1);
}

// Some draws give anything that a present can be.
bool HomeManager::ShowDrawnRewards(const Json& answer) {
  const auto rewards = RecordsIn<UserData::PresentCommandResult>(answer, "presents");
  for (const auto& reward : rewards) {
    // Each reward applies itself to the account, so this has to happen for all of them before they
    // are played. Only the first vorn of a reward is tracked.
    reward->UpdateUserData(UserData::Instance());
    if (!reward->Vorns.empty()) TrackVorn(*reward->Vorns.front());
  }
  TakeTicket(answer);
  if (!rewards.empty()) makeGachaPlayByPresent10(kSeveral, rewards);
  // An empty list returns false, which makes Draw release the flag and load the user again.
  return !rewards.empty();
}

void HomeManager::execPresentGacha(int index) {
  const auto& presents = UserData::Instance().Presents;
  if (size_t(index) >= presents.size()) return;
  // Taken out of the list now, because by the time of the answer the same index may mean another
  // present.
  const auto present = presents[size_t(index)];
  const auto show = [this, present](const Json& answer) {
    const auto vorns = TakeVorns(answer);
    // Marked as read only once the answer is in, so a request that fails leaves the present open.
    present->Read = true;
    if (!vorns.empty()) makeGachaPlay10(kSeveral, vorns);
    return !vorns.empty();
  };
  if (!Draw("presents/read_and_draw", {{"id", present->Id}}, show)) return;
  FiveRocks::TrackEvent("gacha", "ticket", "present", "", 1);
}

void HomeManager::RegisterDraws(Members& members) {
  engine::Registry::Class<DrawGachaOption>("HomeManager+DrawGachaOption")
      .ForScripts()
      .Constructor<>()
      .Fields<&DrawGachaOption::Kind, &DrawGachaOption::Num, &DrawGachaOption::Mode>();
  engine::Registry::Class<FriendGachaVorn>("HomeManager+FriendGachaVorn")
      .ForScripts()
      .Constructor<>()
      .Fields<&FriendGachaVorn::Type, &FriendGachaVorn::Vorn>();
  // These two are registered singly because they carry a flag that the other operations do not
  // have. Each takes one string, which is why the code and the number arrive joined by a colon.
  members.Operation<&HomeManager::PlayEventGacha>("PlayEventGacha", engine::kOpenToLinks)
      .Operation<&HomeManager::PlayEventGachaMulti>("PlayEventGachaMulti", engine::kOpenToLinks)
      .Fields<&HomeManager::now_gacha_play, &HomeManager::now_friend_gacha_play,
              &HomeManager::friendGachaVorns, &HomeManager::friendGachaVornsIndex>()
      .Operations<&HomeManager::gachaNormalPlay, &HomeManager::gachaNormalPlay10,
                  &HomeManager::gachaPremiumPlay, &HomeManager::gachaPremiumPlay10,
                  &HomeManager::gachaTicketPlay, &HomeManager::gachaTicketPlayMulti,
                  &HomeManager::gachaPresentPlay, &HomeManager::gachaFriendPlay,
                  &HomeManager::DrawGachaEx, &HomeManager::execGacha, &HomeManager::drawGacha,
                  &HomeManager::execTicketGacha, &HomeManager::execTicketGachaMulti,
                  &HomeManager::execPresentGacha>();
}
