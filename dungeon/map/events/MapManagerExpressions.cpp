// The conditions and the arithmetic of event commands.

#include "dungeon/map/MapManager.h"
#include "engine/system/Error.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

// "*" and "/" apply from left to right. "+", "-" and "%" share the lower level and apply from the
// last to the first, so 10-2-3 is 11: floors that exist count on it.
class Expression {
 public:
  explicit Expression(std::string_view text) : rest_(text) {}

  int Evaluate() {
    // Operands and results share one stack. For 2*(3+4), 2 is pushed and "*" waits; the bracket
    // leaves 7 on the stack, and the flush at the end makes 14.
    ReadLevel(0);
    return values_.empty() ? 0 : values_.back();
  }

 private:
  static constexpr int kDeepestBracket = 64;

  // Up to a closing bracket or the end.
  void ReadLevel(int depth) {
    // Each bracket is one recursive call, so the limit protects the call stack.
    if (depth > kDeepestBracket) throw engine::Error("It has too many brackets");
    std::string deferred;
    std::string operand;
    char pending = 0;
    const auto flush = [&] {
      // The right operand must be on the stack before the waiting "*" or "/" is applied. After a
      // bracket the operand text is empty, because the value is already there.
      if (!operand.empty()) values_.push_back(MapManager::CommandExecuteStringValue(operand));
      if (pending != 0) Apply(pending);
      operand.clear();
      pending = 0;
    };
    while (!rest_.empty()) {
      const char c = rest_.front();
      rest_.remove_prefix(1);
      if (c == ')') break;
      if (c == '(') {
        ReadLevel(depth + 1);
      } else if (c == '+' || c == '-' || c == '%') {
        flush();
        deferred += c;
      } else if (c == '*' || c == '/') {
        flush();
        pending = c;
      } else if (c != ' ') {
        operand += c;
      }
    }
    flush();
    // For 10-2-3 the stack holds 10, 2, 3: first 2-3 gives -1, then 10-(-1) gives 11.
    for (; !deferred.empty(); deferred.pop_back()) Apply(deferred.back());
  }

  void Apply(char operation) {
    // "3*" ends here, with one value on the stack.
    if (values_.size() < 2) throw engine::Error("It lacks an operand");
    // In 64 bits no result of two ints can overflow; the cast then keeps the low 32 bits.
    const int64_t right = values_.back();
    values_.pop_back();
    const int64_t left = values_.back();
    if ((operation == '/' || operation == '%') && right == 0)
      throw engine::Error("It divides by 0");
    values_.back() = static_cast<int>(operation == '+'   ? left + right
                                      : operation == '-' ? left - right
                                      : operation == '*' ? left * right
                                      : operation == '/' ? left / right
                                                         : left % right);
  }

  std::string_view rest_;
  std::vector<int> values_;
};

}  // namespace

int MapManager::CommandExecuteStringValue(std::string_view data) {
  const std::optional<int> number = ToInt32(data);
  // What is no number is taken as a variable's name, and an unknown variable counts as 0.
  return number ? *number : GetEventCommandVariable(data);
}

int MapManager::CommandExecuteCalc(std::string_view cmdvalue) {
  try {
    return Expression(cmdvalue).Evaluate();
  } catch (const engine::Error& error) {
    // A faulty expression is logged under cell (0, 0), and its command goes on with 0.
    Instance().LogMalformed({}, cmdvalue, error.what());
    return 0;
  }
}

bool MapManager::CommandExecuteBoolean(std::string_view cmdvalue) {
  if (EqualIgnoringCase(cmdvalue, "true")) return true;
  const size_t sign = cmdvalue.find_first_of("!<=>");
  // Without a comparison sign, or with nothing after it, the condition is false; a variable's bare
  // name is therefore never true.
  if (sign == std::string_view::npos || sign + 1 == cmdvalue.size()) return false;
  // In "a>=3" the sign is ">" and the "=" after it sets orEqual, so the right side starts two
  // characters on. "!" counts only as "!=".
  const bool orEqual = cmdvalue[sign + 1] == '=';
  const int left = CommandExecuteStringValue(cmdvalue.substr(0, sign));
  const int right = CommandExecuteStringValue(cmdvalue.substr(sign + (orEqual ? 2 : 1)));
  if (cmdvalue[sign] == '!') return orEqual && left != right;
  if (left == right) return orEqual;
  // Only unequal values get here, so "==" gives false, and "<=" and ">=" depend on their first
  // character.
  return cmdvalue[sign] == (left < right ? '<' : '>');
}

}  // namespace RogueLib
