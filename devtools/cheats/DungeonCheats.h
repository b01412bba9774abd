#pragma once

// The menus of cheats in a dungeon. Their switches are settings, and last as long as the program.
class DungeonCheats {
 public:
  static void OpenMain();   // enemies, skills, souls, statuses, switches, other floors
  static void OpenItems();  // any item into the bag
};
