#pragma once

#include <string>

namespace engine {

class ClassInfo;

// All that is registered of a class, one member a line, for people who compare it with what the
// class should have: "Zoo.Dog : Zoo.Animal", then "  int32 age", "  int32 Take(Zoo.Prize)".
std::string MemberList(const ClassInfo& info);

}  // namespace engine
