/*
 * One listener sorts logged exceptions by a shared flag: they are collected while an ExpectErrors
 * lives, and fail the test otherwise.
 */
#include "tests/support/Expect.h"

#include <gtest/gtest.h>

#include "engine/system/Log.h"

namespace {

bool expecting = false;
std::vector<std::string> lines;

}  // namespace

ExpectErrors::ExpectErrors() {
  // Lines still waiting from before are delivered while the flag is off, so they count as
  // unexpected.
  engine::Log::Deliver();
  expecting = true;
  lines.clear();
}

ExpectErrors::~ExpectErrors() {
  // Must come before the flag drops, or late expected exceptions would fail the test.
  engine::Log::Deliver();
  expecting = false;
}

int ExpectErrors::Count() { return static_cast<int>(Lines().size()); }

const std::vector<std::string>& ExpectErrors::Lines() {
  engine::Log::Deliver();
  return lines;
}

void ExpectErrors::FailOnOthers() {
  engine::Log::AddListener([](std::string_view text, std::string_view, engine::LogKind kind) {
    if (kind != engine::LogKind::Exception) return;
    if (expecting) {
      lines.emplace_back(text);
    } else {
      ADD_FAILURE() << "unexpected exception in a callback: " << text;
    }
  });
}
