#pragma once

// How far the player has come in the tutorials, which the game server keeps.
class TutorialRecord {
 public:
  // Of the one that is running.
  static void NoteEnd();
  static void NoteGivenUp();

  static bool IsFirstOpen();  // neither finished nor given up: it may have been cut off
  static bool IsComplete();
};
