/*
 * Records lines in the mode SET and compares by position in the mode CHECK. Callers record a run,
 * switch with SetMode, which rewinds the count, and send the second run through the same Set
 * calls.
 */
#include "foundation/log/DuplicationChecker.h"

#include <vector>

#include "engine/system/Log.h"
#include "foundation/log/Debug.h"

namespace Marlox::Qs {

namespace {

DuplicationChecker::MODE mode = DuplicationChecker::MODE::SET;
size_t idx = 0;  // lines since the run began
std::vector<std::string> checks;

std::string ErrorText(const std::string& view) {
  return "<color=red><b>Duplication Check Error : " + std::to_string(idx) +
         "</b></color>\n[view]\n" + view;
}

}  // namespace

DuplicationChecker::MODE DuplicationChecker::Mode() { return mode; }

void DuplicationChecker::SetMode(MODE value) {
  mode = value;
  idx = 0;
}

void DuplicationChecker::Reset() {
  idx = 0;
  checks.clear();
}

void DuplicationChecker::Set(const std::string& data) {
  ++idx;
  if (mode == MODE::SET) {
    checks.push_back(data);
    return;
  }
  // The count is already raised, so the first line is compared with index 0. With three recorded
  // lines, a fourth has no partner and the whole record is dumped.
  if (idx <= checks.size() && checks[idx - 1] == data) return;
  if (idx > checks.size()) {
    Debug::Log(ErrorText(data));
    Dump();
  } else {
    Debug::Log(ErrorText(data) + "\n[sim]\n" + checks[idx - 1]);
  }
  // Written directly, so a difference shows even where Debug::Log is silent.
  engine::Log::Write("error exception", engine::LogKind::Exception);
}

void DuplicationChecker::Dump() {
  std::string text = "DuplicationChecker lines=" + std::to_string(idx) + "\n";
  for (const std::string& line : checks) text += line + "\n";
  Debug::Log(text);
}

}  // namespace Marlox::Qs
