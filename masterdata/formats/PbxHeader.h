#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// The index of an indexed file: where each key's record begins, counted from the end of the index.
class PbxHeader : public RowOf<PbxHeader> {
 public:
  struct Types {
    class IntIndexEntry : public RowOf<IntIndexEntry> {
     public:
      COLUMN(1, int32_t, Key);
      COLUMN(2, int32_t, Value);
    };

    class StringIndexEntry : public RowOf<StringIndexEntry> {
     public:
      COLUMN(1, std::string, Key);
      COLUMN(2, int32_t, Value);
    };
  };

  COLUMN(1, Rows<Types::IntIndexEntry>, IntIndexList);
  COLUMN(2, Rows<Types::StringIndexEntry>, StringIndexList);
};

}  // namespace Master
