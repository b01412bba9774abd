#pragma once

class UserData;
namespace Master {
class DungeonData;
}
namespace RogueLib::PLAYER {
class DATA;
}

// What the server's events and the player's own boost multiply the gains of a run by.
struct RunRates {
  float burst = 1, gold = 1, exp = 1, item = 1, arm = 1, stackItem = 1;

  static RunRates Of(int dungeonId, const UserData& user);
  void GiveTo(RogueLib::PLAYER::DATA& player, const Master::DungeonData& dungeon) const;
};
