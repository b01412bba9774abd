#pragma once

#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqCollectionMod.h"

// Takes texts for message codes and replaces them by their messages.
class pqStringManagerMod : public pqCollectionMod {
 public:
  std::optional<std::string> LookupString(const std::string& key) const override {
    return StringManager::T(key);
  }
};
