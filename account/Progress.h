#pragma once

// What the device remembers of the player's way: how far he has come with each area and dungeon,
// and whose story is to be told next.

#include <cstdint>
#include <string>

namespace Master {
class AreaData;
class DungeonData;
}  // namespace Master

class Progress {
 public:
  enum Mark : int32_t { kUnseen, kTold, kEntered, kCleared };

  static int32_t OfArea(int32_t areaId);
  static int32_t OfDungeon(int32_t dungeonId);
  static void MarkArea(int32_t areaId, Mark mark);
  static void MarkDungeon(int32_t dungeonId, Mark mark);
  static void MarkEntered(const Master::DungeonData& dungeon);  // with its area, but for lessons

  static int32_t PendingStory();  // the id of an area or of a dungeon; 0 for none
  static void SetPendingStory(int32_t id);
  // An area and a dungeon can share a number, but only what has not been seen awaits its story.
  static bool IsPending(int32_t id, int32_t mark);
  static bool IsPendingOfEvent();

  static bool IsEvent(const Master::AreaData& area);  // of any kind
  static bool IsTower(const Master::AreaData& area);  // these stand in a list of their own
  static bool IsLocked(int32_t areaId);               // an event that wants tickets
  static bool IsOpen(const Master::AreaData& area);   // the player may look at its dungeons
  static int32_t LastOpenArea();      // its place among the story areas, as the server allows
  static bool HasUnenteredDungeon();  // in the newest area
  static bool IsStoryOver();
  // Of the story; null when that is over, or goes on in an area that is still closed.
  static const Master::DungeonData* NextDungeon();
};
