#include "partybattle/menus/frienddraw/Seat.h"

#include "foundation/json/Json.h"
#include "webapi/WebApiManager.h"

namespace FriendGacha {

void Seat::Keep(int32_t ownerId, bool bets) {
  constexpr int64_t kRenewalTicks = 240 * DateTime::kTicksPerSecond;  // well before it runs out
  const bool isDue = ownerId != 0 && DateTime::UtcNow() - sentAt_ > kRenewalTicks;
  if (ownerId == ownerId_ && bets == bets_ && !isDue) return;

  Json body = {{"owner_id", ownerId}};
  // A standing bet is never repeated: a draw may have spent it without a word to this game.
  if (!bets || !bets_) body["bet"] = bets;
  ownerId_ = ownerId;
  bets_ = bets;
  sentAt_ = DateTime::UtcNow();
  WebApiManager::Request("lot/take_seat", body).Subscribe();
}

void Seat::Leave() { Keep(0, false); }

}  // namespace FriendGacha
