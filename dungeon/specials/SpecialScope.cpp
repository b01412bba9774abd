/*
 * Finds the cells that a skill reaches and the targets among them. The constructor reads the
 * settings that stay and builds the chained special. Each FindTargets then starts afresh from a
 * cell and a direction: it lays out Path, picks Targets from it, filters, sorts and cuts them, and
 * marks which lines hit. The results are members and describe the latest call. On a board that is
 * not a MapManager the path is still built, but characters are not looked up.
 */
#include "dungeon/specials/SpecialScope.h"

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeon/specials/SpecialUtil.h"
#include "dungeon/specials/Surroundings.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

using MarloxLib::Qs::JsonExtension;

// The position in the table is cast to ScopeType, so the order must be that of the enum.
constexpr std::string_view kScopeNames[] = {"SELF",     "PLAYER",  "DIRECT_ATTACK", "STRAIGHT",
                                            "THREEWAY", "FIVEWAY", "EIGHTWAY",      "AROUND",
                                            "ROOM",     "FLOOR",   "BEAM",          "CROSS"};
// Matched to TargetType by position in the same way.
constexpr std::string_view kTargetNames[] = {"PLAYER", "ENEMY",     "BOTH",
                                             "FLOOR",  "PVP_ENEMY", "PVP_PLAYER"};

// By its name in any case, or by its number.
template <class E>
E EnumOfWord(const std::string& word, std::span<const std::string_view> names, const char* what) {
  // Names are tried before numbers: "straight" and "3" both give the fourth scope. Text that is
  // neither becomes -1 and throws with the word in the message.
  for (size_t i = 0; i < names.size(); ++i) {
    if (EqualIgnoringCase(word, names[i])) return static_cast<E>(i);
  }
  const int number = ToInt32(word).value_or(-1);
  if (number < 0 || number >= std::ssize(names)) throw engine::Error(what + word);
  return static_cast<E>(number);
}

// No character counts as 0, and a name that is listed twice counts twice.
int CountAttributes(const CharacterData* character, const Json* names) {
  if (!character) return 0;
  return static_cast<int>(std::ranges::count_if(SkillJson::Entries(names), [&](const Json& name) {
    return character->HasAttribute(SkillJson::TextOf(name));
  }));
}

// Stable, so equal cells keep their order. That lets the order by priority survive as the
// tie-break of a later sort by hit points.
template <class Key>
void SortDescending(std::vector<POINT>& cells, Key key) {
  std::ranges::stable_sort(cells, std::greater(), key);
}

// A negative count empties the list.
void KeepFirst(std::vector<POINT>& cells, int count) {
  if (std::ssize(cells) > count) cells.resize(std::max(count, 0));
}

}  // namespace

std::span<const std::string_view> SpecialScope::ScopeNames() { return kScopeNames; }
std::span<const std::string_view> SpecialScope::TargetNames() { return kTargetNames; }

// An unknown name answers false. SELF and PLAYER ignore the range, and ROOM takes 0 as unbounded.
bool SpecialScope::NeedsRange(std::string_view scope) {
  constexpr std::string_view kAnyRange[] = {"SELF", "PLAYER", "ROOM", "FLOOR"};
  const auto is = [&](std::string_view name) { return EqualIgnoringCase(name, scope); };
  return std::ranges::any_of(kScopeNames, is) && std::ranges::none_of(kAnyRange, is);
}

// Either map or preview_ is set, never both, and Board relies on that. preview_ is a bare pointer,
// so the board must outlive the scope.
SpecialScope::SpecialScope(IScopePathFinder& board, SharedJson skill, TargetType fallback)
    : map(dynamic_cast<MapManager*>(&board)), param(std::move(skill)), targetType(fallback) {
  if (!param || !param->is_object()) throw engine::Error("a skill is a JSON object");
  if (!map) preview_ = &board;
  if (const Json* target = JsonExtension::Find(*param, "target")) {
    targetType =
        EnumOfWord<TargetType>(SkillJson::TextOf(*target), kTargetNames, "invalid targetType ");
  }
  // Comes after "target" is read, because the chained skill inherits this target type as its
  // fallback.
  if (const SharedJson next = SkillJson::Member(param, "next")) {
    Next = SpecialUtil::BuildSpecial(next, board, targetType);
  }
  ProtectType = JsonExtension::GetOrDefault(*param, "protect_type", "");
  // With "order" but no "limit" a single target is left.
  Limit = JsonExtension::GetOrDefault(*param, "limit", 1);
  if (const Json* order = JsonExtension::Find(*param, "order")) Order = SkillJson::TextOf(*order);
}

// The scope word is parsed here and not in the constructor, so a bad one fails when the skill is
// aimed. The path is appended to, hence the clearing first. MarkLines comes last because it needs
// the final targets.
const std::vector<POINT>& SpecialScope::FindTargets(POINT from, DIRECTION dir, uint8_t mask) {
  From = from;
  Dir = dir;
  if (map && from.IsZero()) ActFromLeader();
  Scope = EnumOfWord<ScopeType>(JsonExtension::GetOrDefault(*param, "scope", ""), kScopeNames,
                                "invalid scope ");
  Range = JsonExtension::GetOrDefault(*param, "range", 0);
  Path.clear();
  StraightPaths.clear();
  lineEnds_.clear();
  Targets.clear();

  BuildPath(mask);
  SelectTargets();
  if (map) {
    FilterByAttributes();
    SortByPriority();
    SortByOrder();
    CutToMaximum();
  }
  MarkLines();
  return Targets;
}

IScopePathFinder& SpecialScope::Board() const { return preview_ ? *preview_ : *map; }

bool SpecialScope::Flag(std::string_view key) const {
  return JsonExtension::GetOrDefault(*param, key, false);
}

// What the player uses from the menu of a solo duel has no cell of its own.
void SpecialScope::ActFromLeader() {
  const PartyBattle* battle = run::Party();
  if (!battle || !battle->IsSoloDuel()) return;
  // The first living member of party 1 lends its cell and direction. If there is none, the zero
  // cell stays.
  for (const CharacterData* member : battle->FindInParty(1)) {
    if (member->IsDead()) continue;
    From = member->position;
    Dir = member->direction;
    return;
  }
}

// --- the cells ---

void SpecialScope::BuildPath(uint8_t mask) {
  // Tested here for the scopes with one line. CastLines tests each turned direction itself, and
  // the remaining scopes ignore the mask.
  const bool canFace = (ToBit(Dir) & mask) != 0;
  switch (Scope) {
    case ScopeType::SELF:
      Path = {From};
      return;
    case ScopeType::PLAYER:
      Path = {MapManager::PlayerCell()};
      return;
    case ScopeType::DIRECT_ATTACK:
      if (canFace)
        AddLine(PathFinder::FindStraight(From, Dir, Range, false, Board().StepFlyable()));
      return;
    case ScopeType::STRAIGHT:
      if (canFace) AddLine(Line(From, Dir));
      return;
    // Turns are in eighths of a circle. Their order is the order of the cells in Path, which the
    // targets follow until something sorts them.
    case ScopeType::THREEWAY:
      return CastLines({0, -1, 1}, mask);
    case ScopeType::FIVEWAY:
      return CastLines({-2, -1, 0, 1, 2}, mask);
    case ScopeType::EIGHTWAY:
      return CastLines({0, 1, 2, 3, 4, 5, 6, 7}, mask);
    case ScopeType::CROSS:
      return CastLines({0, 2, 4, 6}, mask);
    case ScopeType::AROUND:
      Path = PathFinder::FindAround(From, Range, Flag("center"), [&board = Board()](POINT p) {
        return board.FloorIsFlyable(p);
      });
      return;
    case ScopeType::ROOM:
      return CoverRoom();
    case ScopeType::BEAM:
      return CastBeam();
    // The word parses, since it is in the table, but a skill that has it fails here.
    case ScopeType::FLOOR:
      throw engine::Error("invalid scope FLOOR");
  }
}

// It ends on what stops it: a wall, or without "pierce" the first character.
std::vector<POINT> SpecialScope::Line(const POINT& start, DIRECTION dir) const {
  return PathFinder::FindStraight(
      start, dir, Range, true,
      Flag("pierce") ? Board().StepThrowable() : Board().StepThrowableNow());
}

// lineEnds_ keeps the size of Path after each line: lines of 5 and 3 cells give 5 and 8. These are
// indices because a growing Path would invalidate iterators. An empty line is left out everywhere,
// so StraightPaths and lineEnds_ stay parallel.
void SpecialScope::AddLine(const std::vector<POINT>& line) {
  if (line.empty()) return;
  Path.insert(Path.end(), line.begin(), line.end());
  StraightPaths.push_back({From, line.back()});
  lineEnds_.push_back(Path.size());
}

void SpecialScope::CastLines(std::initializer_list<int> turns, uint8_t mask) {
  for (const int eighths : turns) {
    const DIRECTION dir = DIRECTIONExtension::Rotate(Dir, eighths);
    if (ToBit(dir) & mask) AddLine(Line(From, dir));
  }
}

// The lanes go into Path directly and not through AddLine, so a beam has no StraightPaths and no
// hit marks.
void SpecialScope::CastBeam() {
  for (const POINT& side : Lanes()) {
    const std::vector<POINT> lane = Line(From + side, Dir);
    Path.insert(Path.end(), lane.begin(), lane.end());
  }
}

// The outer ones begin on the cells that flank the one ahead.
std::vector<POINT> SpecialScope::Lanes() const {
  if (Scope != ScopeType::BEAM) return {POINT()};
  // The step back makes up for the first step of the lane. Facing (1, 0), the sum (-1, 0) + (1, 1)
  // is (0, 1), beside the actor, and the lane from there begins on (1, 1).
  const POINT behind = POINT() - DIRECTIONExtension::ToPos(Dir);
  return {POINT(), behind + DIRECTIONExtension::Rotate(Dir, 1),
          behind + DIRECTIONExtension::Rotate(Dir, -1)};
}

void SpecialScope::CoverRoom() {
  IScopePathFinder& board = Board();
  // In an aisle there is no room to fill, so the cells around take its place and the range is
  // ignored.
  if (board.FloorIsAisle(From)) {
    Path = PathFinder::FindAround(From, 1, Flag("center"),
                                  [&](POINT p) { return board.FloorIsAnywhere(p); });
    return;
  }
  // Everything but room floor blocks the fill, so it does not run through an aisle into the next
  // room.
  Path = board.GetPathFinder().FindFill(From, Flag("center"), [&](POINT, POINT to) {
    return board.FloorIsRoom(to) ? 1 : PathFinder::kBlocked;
  });
  // A range of 0 covers the whole room. Any other trims it by the reach from the actor, not by the
  // steps that the fill took.
  if (Range == 0) return;
  std::erase_if(Path, [&](const POINT& cell) { return Specials::Reach(From, cell) > Range; });
}

// --- the targets ---

void SpecialScope::SelectTargets() {
  // These two take their cell whatever "target" says, with or without a character on it, and in a
  // preview too.
  if (Scope == ScopeType::SELF || Scope == ScopeType::PLAYER) {
    Targets = Path;
    return;
  }
  if (targetType == TargetType::FLOOR) throw engine::Error("invalid targetType FLOOR");
  if (!map) return;
  PartyBattle* battle = run::Party();
  if (!battle && (targetType == TargetType::PLAYER || targetType == TargetType::BOTH)) {
    const POINT player = MapManager::PlayerCell();
    // One entry for each time that the path has the player's cell, and none if it misses him. With
    // BOTH he comes before the enemies.
    Targets.assign(std::ranges::count(Path, player), player);
  }
  if (targetType == TargetType::ENEMY || targetType == TargetType::BOTH) SelectEnemies();
  if (battle && (targetType == TargetType::PVP_ENEMY || targetType == TargetType::PVP_PLAYER)) {
    SelectMembers(*battle);
  }
}

void SpecialScope::SelectEnemies() {
  const MapManager& floor = *map;
  for (const POINT& cell : Path) {
    if (floor.mapArray[cell].enemyNo == 0) continue;
    const EnemyClass* enemy = run::EnemyOn(cell);
    // A marked cell for which no enemy is found stays a target, without the rock test.
    if (!enemy || PassesRockKeys(*enemy)) Targets.push_back(cell);
  }
}

void SpecialScope::SelectMembers(PartyBattle& battle) {
  // One who acts as it falls no longer stands on its cell.
  const EnemyClass* actor = battle.FindPosition(From);
  // The fallback is the number of the user, so the party is still known when nobody is found on
  // the cell.
  const int ownParty = battle.PartyNo(actor ? actor->enemyNo : UsedEnemyNo);
  TeamDir = ownParty == 2 ? 1 : -1;
  const auto isTarget = [&](const POINT& cell) {
    if (!run::EnemyOn(cell)) return true;
    const EnemyClass* member = battle.FindPosition(cell);
    if (!member || member->IsDriverParam("ExcludeScope")) return false;
    const bool isAlly = battle.PartyNo(member->enemyNo) == ownParty;
    // PVP_PLAYER takes members of the actor's own party, PVP_ENEMY those of the other. The
    // comparison covers both.
    return isAlly == (targetType == TargetType::PVP_PLAYER) && PassesRockKeys(*member);
  };
  for (const POINT& cell : Path) {
    if (map->mapArray[cell].enemyNo != 0 && isTarget(cell)) Targets.push_back(cell);
  }
}

bool SpecialScope::PassesRockKeys(const EnemyClass& enemy) const {
  // A rock is asked about "without_rock", anyone else about "only_rock". The key that applies, if
  // true, shuts the character out.
  return !Flag(enemy.IsDriverParam("ROCK") ? "without_rock" : "only_rock");
}

void SpecialScope::FilterByAttributes() {
  const Json* without = JsonExtension::Find(*param, "without");
  const Json* only = JsonExtension::Find(*param, "only");
  if (!without && !only) return;
  // One match is enough either way: a single name of "without" removes the target, a single name
  // of "only" keeps it. A cell without a character fails "only" but passes "without".
  std::erase_if(Targets, [&](const POINT& cell) {
    const CharacterData* character = map->GetCharacterAt(cell);
    return CountAttributes(character, without) > 0 ||
           (only && CountAttributes(character, only) == 0);
  });
}

void SpecialScope::SortByPriority() {
  const Json* priority = JsonExtension::Find(*param, "priority");
  if (!priority) return;
  SortDescending(Targets,
                 [&](const POINT& cell) { return CountAttributes(run::EnemyOn(cell), priority); });
}

void SpecialScope::SortByOrder() {
  if (!Order) return;
  // The minus turns the descending list around: 10, 50, 30 become 50, 30, 10 and then 10, 30, 50,
  // so a limit of 1 leaves the weakest. An order other than "hp" sorts nothing, but its minus
  // still reverses and the limit still cuts.
  const bool isReversed = Order->starts_with('-');
  if (Order->substr(isReversed ? 1 : 0) == "hp") {
    SortDescending(Targets, [&](const POINT& cell) {
      const CharacterData* character = map->GetCharacterAt(cell);
      return character ? character->hitPoint : 0;
    });
  }
  if (isReversed) std::ranges::reverse(Targets);
  KeepFirst(Targets, Limit);
}

void SpecialScope::CutToMaximum() {
  if (!JsonExtension::Contains(*param, "max_num")) return;
  const int most = std::max(JsonExtension::Get<int>(*param, "max_num"), 0);
  // The list is sorted by then, so the front is kept. Without "priority" chance decides who drops
  // out.
  if (JsonExtension::Contains(*param, "priority")) return KeepFirst(Targets, most);
  while (std::ssize(Targets) > most) {
    // One draw for each target dropped: from 5 down to 2 takes three, over 5, 4 and 3 entries. The
    // upper bound must stay exclusive, since erasing at the end is undefined. Those left keep
    // their order.
    const int dropped = run::Dice().RangeInt(0, static_cast<int>(Targets.size()));
    Targets.erase(Targets.begin() + dropped);
  }
}

// One answer for each entry of StraightPaths, in the same order. With ends 5 and 8 the second line
// is cells 5 to 7. A line whose targets were all filtered or cut away counts as not hit.
void SpecialScope::MarkLines() {
  IsHitStraightPathTargets.clear();
  auto begin = Path.begin();
  for (const size_t lineEnd : lineEnds_) {
    const auto end = Path.begin() + static_cast<ptrdiff_t>(lineEnd);
    IsHitStraightPathTargets.push_back(
        std::find_first_of(begin, end, Targets.begin(), Targets.end()) != end);
    begin = end;
  }
}

}  // namespace RogueLib
