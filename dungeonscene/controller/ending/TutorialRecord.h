#pragma once

// The highest tutorial that the player has finished, which the game server keeps.
class TutorialRecord {
 public:
  static void NoteEnd();  // of the one that is running
  static bool IsComplete();
};
