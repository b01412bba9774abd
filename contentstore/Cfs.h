#pragma once

#include "contentstore/marloxCfs.h"

namespace Cfs {

// The store as the game makes it.
class Cfs : public marloxCfs {
 public:
  using marloxCfs::marloxCfs;
};

}  // namespace Cfs

// Where everybody finds the one store. There is none before the first login.
struct _G {
  static inline std::shared_ptr<::Cfs::Cfs> Cfs;
};
