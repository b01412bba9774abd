#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "contentstore/Cfs.h"
#include "contentstore/ServedFiles.h"
#include "engine/web/WebRequest.h"
#include "foundation/cipher/FileHash.h"
#include "tests/contentstore/TestLocale.h"

// A content server at "test://" while it lives, with the files that a test adds to it. Install()
// makes a store that has downloaded nothing yet the store of the game.
class TestContentServer {
 public:
  TestContentServer() {
    UseTestLocales();
    engine::WebRequest::AnswerWith([this](const engine::WebCall& call) { return Answer(call); });
  }
  ~TestContentServer() {
    engine::WebRequest::AnswerWith(nullptr);
    _G::Cfs = nullptr;
  }

  const Cfs::FileInfo& Add(const std::string& name, const std::string& content,
                           Cfs::ContentAttr attributes = Cfs::ContentAttr::None) {
    const std::string hash = Keep(content, attributes);
    const auto size = static_cast<int32_t>(engine::Files::Size(folder_ / hash).value());
    return bucket_.Files[name] = {name, size, hash, int32_t(content.size()), "", attributes};
  }

  // The hash of the index.
  std::string Publish() {
    const std::string hash = Keep(bucket_.ToText(), Cfs::ContentAttr::All);
    engine::Files::Write(folder_ / "index", hash + "\n");
    return hash;
  }

  void Install(const std::string& bucketPath = "index") {
    Publish();
    _G::Cfs =
        std::make_shared<Cfs::Cfs>(engine::Files::CacheFolder() / "cfs", kAddress, bucketPath);
  }

  static constexpr const char* kAddress = "test://";
  std::vector<std::string> asked;             // paths
  std::map<std::string, int> failures;        // how often a path still fails
  std::map<std::string, std::string> forged;  // what comes instead, by path
  bool isSilent = false;                      // answers come later

 private:
  std::string Keep(const std::string& content, Cfs::ContentAttr attributes) {
    const std::string bytes = Cfs::Encode(content, attributes, Cfs::ContentKey::OfSettings());
    const std::string hash = FileManager::FileHash::CalcMD5(bytes);
    engine::Files::Write(folder_ / hash, bytes);
    return hash;
  }

  std::optional<engine::WebAnswer> Answer(const engine::WebCall& call) {
    if (isSilent) return std::nullopt;
    const std::string path = call.address.substr(std::string(kAddress).size());
    asked.push_back(path);
    if (failures[path]-- > 0) return engine::WebAnswer{503, "503 Busy"};
    if (forged.contains(path)) return engine::WebAnswer{200, "", {}, forged[path]};
    const auto bytes = Cfs::ReadServed(folder_, path);
    return bytes ? engine::WebAnswer{200, "", {}, *bytes} : engine::WebAnswer{404, "404 Not Found"};
  }

  const engine::Path folder_ = engine::Files::CacheFolder() / "server";
  Cfs::Bucket bucket_;
};
