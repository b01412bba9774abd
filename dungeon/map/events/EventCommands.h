#pragma once

#include <string_view>

#include "dungeon/core/grid/MapKinds.h"
#include "dungeon/core/grid/POINT.h"

namespace RogueLib {

class MapManager;

// One key of a command, when its time has come.
struct EventCall {
  MapManager& map;
  std::string_view value;
  POINT cell;  // from which its offsets count
};

// What the keys of event commands do, each with the form of its value. Lists repeat their group:
// "1,0,-1,0" are two cells. A condition is "true" or one comparison, "count>=3". In values that
// are JSON themselves an at sign stands for a quote.
class EventCommands {
 public:
  // --- cells ---

  // dx,dy,chip. Above 1000: that chip plus 1000; else a place in the stage's list of wall chips.
  template <MAP::ChipLayer layer>
  static void Change(const EventCall& call) {
    ChangeChips(call, layer);
  }
  template <MAP::ChipLayer layer>
  static void Erase(const EventCall& call) {  // dx,dy
    EraseChips(call, layer);
  }
  static void Animation(const EventCall& call);       // dx,dy: plays the cell's animation once
  static void FloorTypeEvent(const EventCall& call);  // dx,dy,kind: floor, water, wall, rock, door
  static void Damagefloor(const EventCall& call);     // {"json":skill,"pos":"dx,dy","refresh":true}
  static void Goal(const EventCall& call);            // a goal command, unless the cell has one

  // --- other commands, and variables ---

  static void EraseEvent(const EventCall& call);  // dx,dy
  static void Clear(const EventCall& call);       // condition,dx,dy: the same
  static void Copy(const EventCall& call);        // condition,type:key=value,dx,dy
  static void Execute(const EventCall& call);     // condition,type: runs it on its own cell
  static void SetValue(const EventCall& call);    // name=expression or name=#text

  // --- characters ---

  // {"enemyId":12 or a scope,"add":"BIND2:5","remove":"FLY","updateStatus":true}
  static void DriverParam(const EventCall& call);
  static void RoomEnemy(const EventCall& call);       // driverParam:name:true or false
  static void EnchantParam(const EventCall& call);    // a skill, used as if by the player
  static void DirectTeleport(const EventCall& call);  // condition,dx,dy or condition,to:name
  static void Teleport(const EventCall& call);        // true or false: whether teleports work

  // --- what is shown and heard ---

  static void Bgm(const EventCall& call);  // "default" is the stage's own
  static void Sound(const EventCall& call);
  static void MessageId(const EventCall& call);
  static void TextMessage(const EventCall& call);
  static void Fairy(const EventCall& call);  // codes of texts, as in "Story:HELLO,Story:BYE"
  static void Movie(const EventCall& call);
  static void MapChipAnimationSpeed(const EventCall& call);  // a factor; else the usual speed
  static void MapBGRefresh(const EventCall& call);           // as SetValue, for the background
  static void LuaCommand(const EventCall& call);             // source text, run over many frames

 private:
  static void ChangeChips(const EventCall& call, MAP::ChipLayer layer);
  static void EraseChips(const EventCall& call, MAP::ChipLayer layer);
};

}  // namespace RogueLib
