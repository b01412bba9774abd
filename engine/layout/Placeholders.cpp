/*
 * Copies a text and puts values in place of what follows each "$". Plain names are looked up and
 * inserted as they are, brackets are computed by recursive descent: Sum calls Product, Product
 * calls Factor, and Factor calls Sum for an inner bracket. They share rest_, the text not yet
 * read, and each takes its part off the front. An error leaves by exception and gives no partial
 * result.
 */
#include "engine/layout/Placeholders.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/layout/Outline.h"

namespace engine {
namespace {

class PlaceholderReader {
 public:
  using Values = std::map<std::string, std::string, std::less<>>;

  PlaceholderReader(std::string_view text, const Values& values) : rest_(text), values_(values) {}

  std::string Filled() {
    std::string result;
    for (size_t sign; (sign = rest_.find('$')) != rest_.npos;) {
      result += rest_.substr(0, sign);
      rest_.remove_prefix(sign + 1);
      if (rest_.starts_with('(')) {
        // The bracket is still in rest_; Factor takes it together with its closing one.
        result += Printed(Factor());
      } else if (IsAtName()) {
        result += Named();
      } else {
        // "$$" gives one sign, and a sign before anything else, as in "$5", stays as it is.
        result += '$';
        if (rest_.starts_with('$')) rest_.remove_prefix(1);
      }
    }
    return result += rest_;
  }

 private:
  static constexpr int kDeepest = 32;

  static bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
  bool IsAtName() const { return !rest_.empty() && IsLetter(rest_[0]); }

  static std::string Printed(double number) {
    // Written with "!" so that NaN is refused as well, as from 0 / 0. Division by zero ends here
    // too. The limit also keeps the result within the 32 characters.
    if (!(std::abs(number) < 1e9)) throw Error("the result is too large");
    char digits[32];
    // Three decimals at most: 2 / 3 gives 0.667, and 16 / 2 just 8.
    const double rounded = std::round(number * 1000) / 1000 + 0.0;  // without "-0"
    return {digits, std::to_chars(digits, std::end(digits), rounded, std::chars_format::fixed).ptr};
  }

  static double TakeNumber(std::string_view& text) {
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc()) throw Error(Quoted(text) + " is no number");
    text.remove_prefix(static_cast<size_t>(end - text.data()));
    return number;
  }

  const std::string& Named() {
    // Digits belong to the name after its first letter, but "_" ends it.
    const auto end =
        std::ranges::find_if(rest_, [](char c) { return !IsLetter(c) && (c < '0' || c > '9'); });
    const std::string_view name(rest_.begin(), end);
    rest_.remove_prefix(name.size());
    const auto found = values_.find(name);
    if (found == values_.end()) throw Error("there is no value " + Quoted(name));
    return found->second;
  }

  // Skips blanks even when the sign is not there. TakeNumber relies on that, as from_chars accepts
  // no leading blank.
  bool Takes(char sign) {
    while (rest_.starts_with(' ')) rest_.remove_prefix(1);
    if (!rest_.starts_with(sign)) return false;
    rest_.remove_prefix(1);
    return true;
  }

  double Sum() {
    // Goes from left to right: 10 - 2 - 3 is 5. Products are complete before they are added, so 2
    // + 3 * 4 is 14.
    for (double sum = Product();;) {
      const bool adds = Takes('+');
      if (!adds && !Takes('-')) return sum;
      sum += adds ? Product() : -Product();
    }
  }

  double Product() {
    for (double product = Factor();;) {
      const bool multiplies = Takes('*');
      if (!multiplies && !Takes('/')) return product;
      product = multiplies ? product * Factor() : product / Factor();
    }
  }

  double Factor() {
    const double sign = Takes('-') ? -1 : 1;
    if (Takes('(')) {
      // Bounds the recursion, since the depth of brackets comes from the text.
      if (++depth_ > kDeepest) throw Error("too many brackets");
      const double sum = Sum();
      if (!Takes(')')) throw Error("\")\" is missing");
      --depth_;
      return sign * sum;
    }
    if (!IsAtName()) return sign * TakeNumber(rest_);
    std::string_view value = Named();
    // Reads from a copy of the view, so the stored value stays whole. Only the number at its
    // beginning counts: "640 80" gives 640.
    return sign * TakeNumber(value);
  }

  std::string_view rest_;
  const Values& values_;
  int depth_ = 0;
};

}  // namespace

std::string FillPlaceholders(std::string_view text,
                             const std::map<std::string, std::string, std::less<>>& values) {
  return PlaceholderReader(text, values).Filled();
}

}  // namespace engine
