#pragma once

// Marks the dungeon whose stamina has been paid, until its first floor stands. A marker that is
// still there at the next start means that the player is owed that stamina.
class DungeonInData {
 public:
  static void WriteData(int dungeonId);
  static void DeleteData();
  static int GetData();  // 0 without one

  // Asks the server for the stamina of that dungeon, and deletes the marker when it has come.
  static void RestoreStamina(int dungeonId);
};
