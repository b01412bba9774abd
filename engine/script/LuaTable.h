#pragma once

// A table of a script, kept by C++: take a std::shared_ptr<LuaTable> where a script hands one over,
// or ask a Value for it. What only wants the contents takes a list or a map instead.

#include <memory>
#include <vector>

#include "engine/object/ClassInfo.h"

namespace engine {

namespace script {

class Core;

// Keeps a value of a script alive, which its number stands for.
class Hold {
 public:
  Hold(std::shared_ptr<Core> core, int number);
  Hold(const Hold&) = delete;
  Hold& operator=(const Hold&) = delete;
  ~Hold();

  const std::shared_ptr<Core> core;
  const int number;
};

}  // namespace script

class LuaTable : public script::Hold {
 public:
  using Hold::Hold;

  // The value at the key, which metatables may supply, as for the methods of a script's class.
  Value Get(const Value& key) const;

 private:
  friend struct Describe<LuaTable>;
  void* Become(const ClassInfo& target);
  // The lists and maps that it was last asked for.
  std::vector<std::pair<const ClassInfo*, std::shared_ptr<void>>> copies_;
};

// A coroutine of a script; C++ can only keep it and hand it back.
class LuaThread : public script::Hold {
 public:
  using Hold::Hold;
};

template <>
struct Describe<LuaTable> {
  static void In(ClassInfo& info);
};

template <>
struct Describe<LuaThread> {
  static void In(ClassInfo& info);
};

}  // namespace engine
