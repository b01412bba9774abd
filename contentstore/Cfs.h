#pragma once

#include "contentstore/marloxCfs.h"

namespace Cfs {

// The store as the game makes it. Files that are read without the store may have a variant for the
// player's language: "dir/" + its ExtraCfs + name.
class Cfs : public marloxCfs {
 public:
  using marloxCfs::marloxCfs;

  static std::string GetLocaleOverridePath(std::string_view filename);
  const FileInfo& LocalInfo(std::string_view filename) const override;

  // Lets earlier libraries read texts out of the store. Called once at program start.
  static void ServeTexts();

  static void Register();
};

}  // namespace Cfs

// Where everybody finds the one store. There is none before the first login.
struct _G {
  static inline std::shared_ptr<::Cfs::Cfs> Cfs;
};
