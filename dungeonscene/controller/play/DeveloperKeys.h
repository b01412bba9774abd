#pragma once

class GameManager;

// Keys for developers in a dungeon, each behind a setting.
class DeveloperKeys {
 public:
  static void Poll(GameManager& gm);
};
