/*
 * Answers how far the player has come by joining three sources: marks in PlayerPrefs, the account
 * in UserData, and the stage tables of StageDataManager. Marks are stored under one key for each
 * area or dungeon, and their values rise with progress, so `<` and `>=` compare how far he is. The
 * questions about the story start from ReachedDungeons, which LastOpenArea limits to what the
 * server allows. Stage data must be loaded before these are asked.
 */
#include "account/Progress.h"

#include <algorithm>

#include "account/UserData.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "services/ports/TutorialState.h"

using MarloxLib::Qs::PlayerPrefs;

namespace {

std::string AreaKey(int32_t id) { return "area_info_" + std::to_string(id); }
std::string DungeonKey(int32_t id) { return "dungeon_info_" + std::to_string(id); }

void Store(std::string_view key, int32_t value) {
  // An unchanged value is not written, which spares the flush that follows each write.
  if (PlayerPrefs::GetInt(key) == value) return;
  PlayerPrefs::SetInt(key, value);
  PlayerPrefs::TryFlush();
}

// Those of the newest area that the player has come to; none while the server keeps it closed.
Master::Rows<Master::DungeonData> ReachedDungeons() {
  const UserData& user = UserData::Instance();
  // LastOpenArea is at most the last index of the table, so this check also keeps the lookup below
  // in range.
  if (user.AreaNo < 0 || user.AreaNo > Progress::LastOpenArea()) return {};
  auto dungeons = StageDataManager::Instance()->areas[size_t(user.AreaNo)]->dungeons;
  // DungeonNo counts from 0: 2 keeps three dungeons and -1 keeps none. The smaller size is taken
  // so that the list never grows by null rows. It is a copy, and the table keeps its full list.
  dungeons.resize(std::min(dungeons.size(), size_t(std::max(user.DungeonNo + 1, 0))));
  return dungeons;
}

}  // namespace

// Its dungeons may have been played on another device.
int32_t Progress::OfArea(int32_t areaId) {
  const int32_t mark = PlayerPrefs::GetInt(AreaKey(areaId));
  const auto area = StageDataManager::Instance()->areaDataDict.Find(areaId);
  const auto isEntered = [](const auto& dungeon) { return OfDungeon(dungeon->Id) >= kEntered; };
  // The stored mark is raised for the answer only and not written back: kTold with an entered
  // dungeon reads as kEntered, and kCleared stays. The unary plus makes an int32_t of the
  // enumerator, as std::max wants two of one type.
  return area && std::ranges::any_of(area->dungeons, isEntered) ? std::max(mark, +kEntered) : mark;
}

int32_t Progress::OfDungeon(int32_t dungeonId) {
  return PlayerPrefs::GetInt(DungeonKey(dungeonId));
}
// Writes the mark as given, even a lower one. Callers who must not lose progress compare first.
void Progress::MarkArea(int32_t areaId, Mark mark) { Store(AreaKey(areaId), mark); }
void Progress::MarkDungeon(int32_t dungeonId, Mark mark) { Store(DungeonKey(dungeonId), mark); }

void Progress::MarkEntered(const Master::DungeonData& dungeon) {
  const auto area = dungeon.area.lock();
  if (area && !TutorialState::isTutorial) MarkArea(area->Id, kEntered);
  // Raises only, so that a cleared dungeon stays cleared when it is entered again.
  if (OfDungeon(dungeon.Id) < kEntered) MarkDungeon(dungeon.Id, kEntered);
}

int32_t Progress::PendingStory() { return PlayerPrefs::GetInt("disp_story"); }
void Progress::SetPendingStory(int32_t id) { Store("disp_story", id); }

bool Progress::IsPending(int32_t id, int32_t mark) {
  return mark == kUnseen && PendingStory() == id;
}

bool Progress::IsEvent(const Master::AreaData& area) { return area.Kind.starts_with("EVENT"); }
bool Progress::IsTower(const Master::AreaData& area) { return area.Kind.starts_with("SOLODUEL"); }

bool Progress::IsLocked(int32_t areaId) {
  const auto isLocked = [=](const auto& event) { return event->AreaId == areaId && event->Locked; };
  return std::ranges::any_of(UserData::Instance().Event.EventAreas, isLocked);
}

bool Progress::IsOpen(const Master::AreaData& area) {
  const UserData& user = UserData::Instance();
  // Both the player's progress and the server's limit count: with AreaNo 7 and a last open area of
  // 5, area 6 is closed.
  if (area.Kind == "NORMAL") return area.AreaNo <= std::min(user.AreaNo, LastOpenArea());
  const int32_t key = area.RequireStackItemId;
  if (IsLocked(area.Id) || (key != 0 && user.FindStackItemById(key)->Num < 1)) return false;
  const DateTime now = user.ServerNow();
  // The start belongs to the time span and the end does not. One matching entry is enough, so an
  // area may be listed several times.
  const auto isOpen = [&](const auto& event) {
    // What it gave may be exchanged for longer.
    const DateTime end = area.ExchangeId == 0
                             ? event->DisabledAt
                             : std::max(event->DisabledAt, event->ExchangeDisabledAt);
    return event->AreaId == area.Id && event->EnabledAt <= now && now < end;
  };
  return std::ranges::any_of(user.Event.EventAreas, isOpen);
}

bool Progress::IsPendingOfEvent() {
  const StageDataManager& stages = *StageDataManager::Instance();
  // The stored number does not say which kind it is. An area that is no event does not settle it,
  // since a dungeon may have the same id.
  const auto area = stages.areaDataDict.Find(PendingStory());
  if (area && IsEvent(*area)) return true;
  const auto dungeon = stages.dungeonDataDict.Find(PendingStory());
  const auto itsArea = dungeon ? dungeon->area.lock() : nullptr;
  return itsArea && IsEvent(*itsArea);
}

int32_t Progress::LastOpenArea() {
  const auto last = int32_t(StageDataManager::Instance()->areas.size()) - 1;
  // Text that gives no number sets no limit. With 12 areas "8" gives 8 and "20" gives 11. Without
  // areas the result is -1, and then no dungeon counts as reached.
  return std::min(ToInt32(UserData::Instance().Settings.MaxAreaNo).value_or(last), last);
}

bool Progress::HasUnenteredDungeon() {
  return std::ranges::any_of(ReachedDungeons(),
                             [](const auto& dungeon) { return OfDungeon(dungeon->Id) < kEntered; });
}

// Where more of the story has come since, its last dungeon leads on when it is cleared once more.
bool Progress::IsStoryOver() {
  const auto dungeons = ReachedDungeons();
  const auto& areas = StageDataManager::Instance()->areas;
  // The list is checked first: when it has entries, AreaNo is not negative and the cast holds.
  // Then the area must be the last, all its dungeons reached, and the last of them cleared.
  return !dungeons.empty() && size_t(UserData::Instance().AreaNo) + 1 == areas.size() &&
         dungeons.size() == areas.back()->dungeons.size() &&
         OfDungeon(dungeons.back()->Id) >= kCleared;
}

const Master::DungeonData* Progress::NextDungeon() {
  const auto dungeons = ReachedDungeons();
  // Gives the furthest dungeon reached, even if earlier ones are not cleared. The caller does not
  // own it; the stage data keeps the row alive after the local list is gone.
  return dungeons.empty() || IsStoryOver() ? nullptr : dungeons.back().get();
}
