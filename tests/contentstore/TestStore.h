#pragma once

#include <cstdio>
#include <string>

#include "contentstore/Cfs.h"
#include "tests/contentstore/TestLocale.h"

// A content folder that a test fills file by file. Load() gives the store that reads it, Install()
// makes it the store of the game.
class TestStore {
 public:
  TestStore() {
    UseTestLocales();
    key_ = Cfs::ContentKey::OfSettings();
    engine::Files::Delete(root_);
  }
  ~TestStore() { _G::Cfs = nullptr; }

  // A hash of the file's own, as the next file that is added will get it.
  std::string NextHash() const {
    char hash[33];
    std::snprintf(hash, sizeof hash, "%032zx", count_ + 1);
    return hash;
  }

  void Add(const std::string& name, const std::string& content,
           Cfs::ContentAttr attributes = Cfs::ContentAttr::None) {
    const std::string served = Cfs::Encode(content, attributes, key_);
    const std::string hash = NextHash();
    ++count_;
    Writer().writeFile(hash, served, attributes);
    bucket_.Files[name] = {name,      int32_t(served.size()), hash, int32_t(content.size()), hash,
                           attributes};
  }

  std::shared_ptr<Cfs::Cfs> Load() {
    const std::string hash(32, 'f');
    const auto all = Cfs::ContentAttr::All;
    Writer().writeFile(hash, Cfs::Encode(bucket_.ToText(), all, key_), all);
    auto store = std::make_shared<Cfs::Cfs>(root_, "", hash);
    store->LoadIndex(hash);
    return store;
  }
  void Install() { _G::Cfs = Load(); }

 private:
  Cfs::marloxCfs Writer() const { return {root_, "", ""}; }

  Cfs::ContentKey key_;
  const engine::Path root_ = engine::Files::CacheFolder() / "cfs";
  Cfs::Bucket bucket_;
  size_t count_ = 0;
};
