/*
 * Turns the rate text of a spawn entry into an enemy row with adjusted stats. The state letters
 * are taken out first, what remains is read as the rate, and all changes go through one Builder.
 */
#include "masterdata/tables/dungeon/Enemy.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "foundation/text/Text.h"
#include "masterdata/tables/core/DefineRow.h"

namespace Master {
namespace {

// Single precision, cut toward zero: floors are balanced for these exact numbers.
int32_t Scale(float value, float rate) {
  using Limits = std::numeric_limits<int32_t>;
  const float scaled = value * rate;
  // As a float the upper limit is 2147483648, one more than int32_t holds, so a value that reaches
  // it must be caught before the cast.
  if (scaled >= static_cast<float>(Limits::max())) return Limits::max();
  if (scaled <= static_cast<float>(Limits::min())) return Limits::min();
  return static_cast<int32_t>(scaled);
}

void Scale(int32_t& column, float rate) { column = Scale(static_cast<float>(column), rate); }

std::optional<float> ToPlainNumber(std::string_view text) {
  text = Trim(text);
  // Signs and exponents are refused, so "-2" and "1e3" give no number.
  return text.find_first_not_of("0123456789.") == text.npos ? ToFloat(text) : std::nullopt;
}

// "10" or "10-15". Another text stays as it is.
void ScaleGold(std::string& gold, float rate) {
  // With a rate of 1.5, "10-15" becomes "15-22", as 22.5 is cut.
  const std::vector<std::string_view> pieces = Split(gold, "-");
  std::string scaled;
  for (size_t i = 0; i < std::min<size_t>(pieces.size(), 2); ++i) {
    const auto amount = ToFloat(pieces[i]);
    // The result is built aside, so leaving here keeps gold whole.
    if (!amount) return;
    if (i > 0) scaled += '-';
    scaled += std::to_string(Scale(*amount, rate));
  }
  gold = scaled;
}

}  // namespace

template class RowOf<Enemy>;

std::shared_ptr<Enemy> Enemy::UpdateMagnification(std::string_view rateString) {
  Builder scaled(shared_from_this());
  std::string text(rateString);
  for (char state : {'s', 'd', 'a'}) {
    // Of several letters the last in this order wins: "sa1.5" stores 'a' and scales by 1.5.
    if (std::erase(text, state) > 0) scaled.Change().ExtraData = state;
  }
  const float rate = ToPlainNumber(text).value_or(0);
  // Text without a usable number counts as 0 and scales nothing, but a state letter still takes
  // effect.
  if (rate == 0 || rate == 1) return scaled.Build();

  Enemy& enemy = scaled.Change();
  const auto params = Split(DriverParam, ",");
  if (std::find(params.begin(), params.end(), "notMagnificationHP") == params.end()) {
    Scale(enemy.HitPoint, rate);
  }
  Scale(enemy.AttackAdjust, rate);
  Scale(enemy.DefenseAdjust, rate);
  Scale(enemy.Experience, rate);
  ScaleGold(enemy.DropGold, rate);
  return scaled.Build();
}

}  // namespace Master
