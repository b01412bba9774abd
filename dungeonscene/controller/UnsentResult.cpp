/*
 * Keeps one flag in the player preferences: putting off sets it and flushes at once, and taking up
 * clears it after reading the old value.
 */
#include "dungeonscene/controller/UnsentResult.h"

#include "foundation/store/PlayerPrefs.h"

using MarloxLib::Qs::PlayerPrefs;

namespace {

constexpr const char* kKey = "is_result_unsent";

}  // namespace

void UnsentResult::PutOff() {
  PlayerPrefs::SetBool(kKey, true);
  PlayerPrefs::Flush();
}

bool UnsentResult::IsWaiting() { return PlayerPrefs::GetBool(kKey, false); }

bool UnsentResult::TakeUp() {
  const bool wasWaiting = IsWaiting();
  PlayerPrefs::SetBool(kKey, false);
  return wasWaiting;
}
