// Steps that the rules leave to the scene. They say nothing.

#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/controller/Scenery.h"
#include "dungeonscene/controller/presentation/Catalogue.h"
#include "dungeonscene/controller/presentation/CommandText.h"
#include "dungeonscene/effects/EffectAutoMoveManager.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/map/MiniMapManager.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "services/movies/MoviePlayerManager.h"

namespace Catalogue {
namespace {

using Pace = GameManager::MOVE_PLAYER_MODE;

// The parameter "0" is a comma-separated list of string codes. Each code is turned into its text,
// and all the texts go to Speak in one call, in the order of the codes.
void LetFairySpeak(Showing& s) {
  const std::string codes = CommandText(s.command.paramJson).Text("0");
  std::vector<std::string> lines;
  for (const std::string_view code : Split(codes, ",")) {
    lines.push_back(StringManager::GetString(code));
  }
  scenery::Speak(s.gm, lines, scenery::Speech::Talk);
}

void StartTurn(Showing& s) {
  s.Hero().CheckAutoMoveAvailable();
  s.gm.UpdateBraveCursor();
}

// The flags in the parameters choose whose icons change. The player's branch returns first, so a
// command flagged for both updates only the player, and "enemyNo" is not read for it.
void ShowStatusIcons(Showing& s) {
  const CommandText counters(s.command.paramJson);
  if (counters.Flag("player")) return s.Hero().UpdateStatusIcon(&counters.Members());
  EnemyManager* figure = s.gm.EnemyFigure(counters.Int("enemyNo"));
  if (figure && counters.Flag("enemy")) figure->UpdateStatusIcon(&counters.Members());
}

void PlayMovie(Showing& s) {
  const CommandText movie(s.command.paramJson);
  const std::string name = movie.Text("fileName");
  if (!name.empty()) MoviePlayerManager::PlayMovie(name, movie.Flag("skip"));
}

void RedrawEnemyStatus(Showing& s) {
  if (s.Target()) s.gm.UpdateEnemyStatusIcon(s.command.targetNo);
}

// The rules have turned him already.
void TurnHero(Showing& s) {
  s.Hero().SetDirection(s.command.direction);
  // RESET has no suffix of its own in SpeedSuffix, so this brings back the plain "TimeScale.Game"
  // speed after a pace set by MarkWalk.
  s.gm.SetTimeScale(Pace::RESET);
}

void MarkWalk(Showing& s) {
  constexpr int kByTap = 1, kByAutoPlay = 9;
  const CommandText walk(s.command.dataJson);
  const int steps = walk.Int("count");
  if (steps < 1) return;
  // A tapped walk of one step is SHORT and a longer one LONG, while auto play is AUTO whatever the
  // count. Other values of "auto" leave the pace as it is.
  if (walk.Int("auto") == kByTap) s.gm.SetTimeScale(steps > 1 ? Pace::LONG : Pace::SHORT);
  if (walk.Int("auto") == kByAutoPlay) s.gm.SetTimeScale(Pace::AUTO);

  // The string needs a name because the views from Split point into it.
  const std::string cells = walk.Text("data");
  const std::vector<std::string_view> numbers = Split(cells, ",");
  std::vector<RogueLib::POINT> path{s.command.fromPosition};
  // Numbers are read as x,y pairs behind the starting cell, up to "count" steps. With a count of
  // 2, "3,4,3,5,3,6" adds (3,4) and (3,5), then stops at three points. An unpaired last number is
  // dropped, and an unreadable one counts as 0.
  for (size_t i = 0; i + 1 < numbers.size() && std::ssize(path) <= steps; i += 2) {
    path.emplace_back(ToInt32(numbers[i]).value_or(0), ToInt32(numbers[i + 1]).value_or(0));
  }
  if (EffectAutoMoveManager* markers = EffectAutoMoveManager::Instance()) markers->Add(path);
}

constexpr Row kSteps[] = {
    {Message::ResetInputWait, [](Showing&) { run::Engine().ResetInputWait(); }, {}, kGoOn},
    {Message::PlayerTurned, TurnHero},
    {Message::EnemyWoke, RedrawEnemyStatus, {}, kGoOn},
    {Message::WalkStarted, MarkWalk, {}, kGoOn},
    {Message::GoalsChanged, [](Showing& s) { s.gm.ReUpdateGoal(); }, {}, kGoOn},
    {Message::FairySpeaks, LetFairySpeak},
    {Message::TurnStarted, StartTurn, {}, kGoOn},
    {Message::Pause, nullptr, 0.6f, kGoOn},
    {Message::EndOfWalk},
    {Message::StatusIcons, ShowStatusIcons, {}, kGoOn},
    {Message::Movie, PlayMovie, {}, kGoOn},
    {Message::MiniMapChanged, [](Showing& s) { s.gm.miniMapManager->draw(); }, {}, kGoOn},
    {Message::PositionError, [](Showing& s) { s.gm.ShowErrorDialog("SYSTEM ERROR"); }, {}, kGoOn},
};

}  // namespace

// The table has static storage, so the span stays valid after the return.
std::span<const Row> Steps() { return kSteps; }

}  // namespace Catalogue
