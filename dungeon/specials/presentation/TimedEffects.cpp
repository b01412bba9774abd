// The ways in which a skill is shown along its scope.

#include <algorithm>
#include <cmath>

#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/specials/SpecialUtil.h"
#include "dungeon/specials/Surroundings.h"
#include "dungeon/specials/presentation/Cues.h"
#include "engine/system/GeneralRandom.h"

namespace RogueLib {
namespace {

using Specials::kFloorFlash;
using Specials::kLight;
using Specials::Play;

constexpr std::string_view kWand = "72_EffectMagicWand";

std::string NameOr(std::string_view name, std::string_view usual) {
  return std::string(name.empty() ? usual : name);
}

// A speed of 0 would hold the scene for ever.
float SpeedOf(float given) { return given > 0 ? given : 1; }

// Plays the sound, and answers the seconds that are added to the time of the effects.
float Begin(std::string_view sound, float delay) {
  Specials::PlaySound(sound);
  // Only exactly -1 means "no delay given"; other values are added as they are.
  return delay == -1 ? 0 : delay;
}

// Every cell of the path, the later the farther it is.
float Ripple(const SpecialScope& scope, std::string_view effect, float speed,
             int (*distance)(const POINT&, const POINT&)) {
  float longest = 0;
  for (const POINT& cell : scope.Path) {
    // A cell at distance 3 starts after 3 * 0.1 / 2 = 0.15 seconds at speed 2. The longest of
    // these is when the last effect starts, not when it ends.
    const float after = static_cast<float>(distance(scope.From, cell)) * 0.1f / SpeedOf(speed);
    Play({NameOr(effect, kFloorFlash), cell, after});
    longest = std::max(longest, after);
  }
  return longest;
}

// In a party battle, whomever light touches seems to be struck.
bool AimsAtMembers(const SpecialScope& scope) {
  using enum SpecialScope::TargetType;
  return (scope.targetType == PVP_ENEMY || scope.targetType == PVP_PLAYER) &&
         !scope.Targets.empty();
}

// From the actor to each target, at the same time, and past those who stand between them.
float LightWaysToTargets(const SpecialScope& scope, std::string_view effect, float step,
                         std::string_view panel) {
  // Shared by all targets, so that a cell on two ways is lit once, at the time of the first.
  std::vector<POINT> lit;
  int longest = 0;
  for (const POINT& target : scope.Targets) {
    const POINT way = target - scope.From;
    const int cells = Specials::Reach(scope.From, target);
    // Spreads the way evenly over the cells. A way of (4, 2) in 4 cells passes (1, 1), (2, 1), (3,
    // 2) and (4, 2), as lround takes halves away from zero. With 0 cells the loop does not run,
    // and nothing is divided by 0.
    const auto share = [cells](int whole, int i) {
      return static_cast<int>(
          std::lround(static_cast<float>(whole * i) / static_cast<float>(cells)));
    };
    for (int i = 1; i <= cells; ++i) {
      const POINT cell = scope.From + POINT(share(way.x, i), share(way.y, i));
      // A cell where someone else stands stays dark but keeps its moment, so the light does not
      // hurry past. Without a map nobody is seen as standing between.
      const bool isPassed = cell != target && scope.map && scope.map->mapArray[cell].enemyNo != 0;
      if (isPassed || std::ranges::count(lit, cell) > 0) continue;
      lit.push_back(cell);
      Play({std::string(panel), cell, static_cast<float>(i - 1) * step});
      Play({std::string(effect), cell, static_cast<float>(i - 1) * step});
    }
    longest = std::max(longest, cells);
  }
  // One step more than the last start: 4 cells at 0.1 start at 0 to 0.3 and answer 0.4.
  return static_cast<float>(longest) * step;
}

}  // namespace

float SpecialUtil::TestEffect(const SpecialScope& scope, std::string_view effect, float step,
                              std::string_view panel) {
  using enum SpecialScope::ScopeType;
  if (scope.Path.empty() || scope.Scope == SELF || scope.Scope == PLAYER) return 0;
  // Asked before the shape of the scope, so that a party battle lights ways to the targets even
  // for a room.
  if (AimsAtMembers(scope)) return LightWaysToTargets(scope, effect, step < 0 ? 0.1f : step, panel);
  // Only the panel is shown here, without effect or sound, and the -1 values leave speed and delay
  // at their defaults.
  if (scope.Scope == AROUND || scope.Scope == ROOM) return ShowRoomEffect(scope, panel, -1, {}, -1);
  // A negative step is chosen by length: 4 cells take 0.2 seconds each, 20 cells 0.05, so the path
  // is done within a second. The path is not empty at this point, so the division holds.
  if (step < 0) step = std::min(1 / static_cast<float>(scope.Path.size()), 0.2f);
  float cells = 0;
  for (const POINT& cell : scope.Path) {
    Play({std::string(panel), cell, cells * step});
    Play({std::string(effect), cell, cells * step});
    ++cells;
  }
  return cells * step;
}

float SpecialUtil::ShowSelfEffect(const SpecialScope& scope, std::string_view effect,
                                  std::string_view sound, float delay) {
  Play({NameOr(effect, kWand), scope.From});
  // Only the delay is answered; the effect's own length is not part of it.
  return Begin(sound, delay);
}

float SpecialUtil::ShowRotateEffect(const SpecialScope& scope, std::string_view effect, int rotate,
                                    int num, float speed, std::string_view sound, float delay) {
  // Without straight paths, one line is still shown.
  const int lines = std::max(static_cast<int>(scope.StraightPaths.size()), 1);
  const float step = 0.3f / SpeedOf(speed);
  float shown = 0;
  for (int round = 0; round < num; ++round) {
    for (int line = 0; line < lines; ++line) {
      // The lines fan out around the facing, 45 degrees apart: three give -45, 0 and 45, two give
      // -45 and 0.
      const int turned = rotate + 45 * (line - lines / 2);
      Play({.name = NameOr(effect, kWand),
            .cell = scope.From,
            .after = shown++ * step,
            .angle = Specials::FacingAngle(scope.Dir) + static_cast<float>(turned)});
    }
  }
  return Begin(sound, delay) + shown * step;
}

float SpecialUtil::ShowWaveEffect(const SpecialScope& scope, std::string_view effect, float speed,
                                  std::string_view sound, float delay) {
  constexpr int kLongestWave = 10;  // cells, the first included
  const float step = 0.2f / SpeedOf(speed);
  float longest = 0;
  for (const POINT2& line : scope.StraightPaths) {
    const DIRECTION direction = DirectionHelper::CalcDirectionLong(line.From, line.To);
    const int cells = std::min(Specials::Reach(line.From, line.To) + 1, kLongestWave);
    POINT cell = line.From;
    for (int i = 0; i < cells; ++i, cell = cell + direction) {
      // The actor's own cell is left out, though its step of time still passes.
      if (cell != scope.From) Play({NameOr(effect, kLight), cell, static_cast<float>(i) * step});
    }
    longest = std::max(longest, static_cast<float>(cells) * step);
  }
  return Begin(sound, delay) + longest;
}

float SpecialUtil::ShowThrowEffect(const SpecialScope& scope, std::string_view effect,
                                   std::string_view hitEffect, bool rotate, float speed,
                                   std::string_view sound, float delay) {
  float longest = 0;
  for (const POINT2& line : scope.StraightPaths) {
    // Seven cells a second at speed 1: 14 cells take 2 seconds, or 1 at speed 2.
    const float flight =
        static_cast<float>(Specials::Reach(line.From, line.To)) / 7 / SpeedOf(speed);
    EffectCue missile = Specials::Missile(NameOr(effect, kLight), line, flight);
    if (rotate) missile.angle = Specials::FacingAngle(line);
    Play(missile);
    // Starts as the missile arrives; an empty name shows nothing.
    Play({std::string(hitEffect), line.To, flight});
    longest = std::max(longest, flight);
  }
  return Begin(sound, delay) + longest + 0.1f;
}

float SpecialUtil::ShowRoomEffect(const SpecialScope& scope, std::string_view effect, float speed,
                                  std::string_view sound, float delay) {
  // Counts steps along both axes, so a diagonal neighbour comes after 0.2 seconds at speed 1, as
  // late as a cell two steps straight ahead.
  const float time = Ripple(scope, effect, speed, [](const POINT& a, const POINT& b) {
    return std::abs(a.x - b.x) + std::abs(a.y - b.y);
  });
  return Begin(sound, delay) + time;
}

float SpecialUtil::ShowAroundEffect(const SpecialScope& scope, std::string_view effect, float speed,
                                    std::string_view sound, float delay) {
  const float time = Ripple(scope, effect, speed, Specials::Reach);
  return Begin(sound, delay) + time;
}

// Rows of a chequerboard sweep over the whole screen, toward the other party. Where members are
// aimed at, that would seem to strike both parties, which soon stand side by side.
float SpecialUtil::ShowTeamWaveEffect(const SpecialScope& scope, std::string_view effect,
                                      float speed, int num, std::string_view sound, float delay) {
  if (AimsAtMembers(scope)) {
    const float step = 0.1f / SpeedOf(speed);
    // The empty panel is dropped by Play, so only the effect lights the way.
    return Begin(sound, delay) + LightWaysToTargets(scope, NameOr(effect, kFloorFlash), step, {});
  }
  // With 0 rows the loop does not run, so share never divides by 0 and only the delay is answered.
  const int rows = num == -1 ? 10 : num;
  const auto share = [rows](int count) {
    return static_cast<float>(count) / static_cast<float>(rows);
  };
  float last = 0;
  for (int row = 0; row < rows; ++row) {
    // At speed 1 the rows start within a second, whatever their number: with ten, the last starts
    // at 0.9.
    last = share(row) / SpeedOf(speed);
    for (int column = 0; column < rows; column += 2) {
      // Odd rows are shifted by one column, which makes the chequerboard: of ten columns, even
      // rows begin at -320 and odd ones at -256, before the random shift of up to 30.
      const float x =
          engine::GeneralRandom::Range(-30.0f, 30.0f) + (share(column + row % 2) - 0.5f) * 640;
      const float y = engine::GeneralRandom::Range(-30.0f, 30.0f) + (0.5f - share(row)) * 1200;
      Play({.name = NameOr(effect, kFloorFlash),
            .after = last,
            .root = EffectCue::Root::Screen,
            .offset = {x, y * static_cast<float>(scope.TeamDir)}});
    }
  }
  return Begin(sound, delay) + last;
}

float SpecialUtil::ShowTeamRotateEffect(const SpecialScope& scope, std::string_view effect,
                                        std::string_view sound, float delay) {
  Play({.name = NameOr(effect, kWand),
        .root = EffectCue::Root::Screen,
        .angle = static_cast<float>(scope.TeamDir * -90 + 90)});
  return Begin(sound, delay);
}

}  // namespace RogueLib
