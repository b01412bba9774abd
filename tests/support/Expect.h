#pragma once

// An exception that reaches the log fails the test, unless the test says that it expects some:
//
//   ExpectErrors errors;
//   ...
//   EXPECT_EQ(errors.Count(), 1);

#include <string>
#include <vector>

class ExpectErrors {
 public:
  ExpectErrors();
  ~ExpectErrors();
  int Count();
  const std::vector<std::string>& Lines();

  // Listens for the whole run; called once by the test program.
  static void FailOnOthers();
};
