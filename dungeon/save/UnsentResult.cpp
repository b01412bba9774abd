/*
 * Keeps a flag and a dungeon id in PlayerPrefs and flushes after each change. PutOff sets both;
 * TakeUp clears the flag and, unless the player departs, makes the saved dungeon the one to open.
 */
#include "dungeon/save/UnsentResult.h"

#include "foundation/store/PlayerPrefs.h"

using MarloxLib::Qs::PlayerPrefs;

namespace {

constexpr const char* kKey = "is_result_unsent";
constexpr const char* kDungeonKey = "unsent_result_dungeon";
constexpr const char* kOpenDungeonKey = "dungeon_id";  // the tower writes its own there

}  // namespace

void UnsentResult::PutOff(int dungeonId) {
  PlayerPrefs::SetBool(kKey, true);
  PlayerPrefs::SetInt(kDungeonKey, dungeonId);
  PlayerPrefs::TryFlush();
}

bool UnsentResult::IsWaiting() { return PlayerPrefs::GetBool(kKey, false); }

bool UnsentResult::TakeUp(bool isDeparture) {
  if (!IsWaiting()) return false;
  const int dungeonId = PlayerPrefs::GetInt(kDungeonKey, 0);
  // An id of 0 counts as none, and the open dungeon then stays as it is.
  if (!isDeparture && dungeonId != 0) PlayerPrefs::SetInt(kOpenDungeonKey, dungeonId);
  PlayerPrefs::SetBool(kKey, false);
  PlayerPrefs::TryFlush();
  return true;
}
