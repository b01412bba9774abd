/*
 * Turns a content hash into its path below the server's base address, and answers such paths out
 * of a packed store, so that both sides share one layout.
 */
#include "contentstore/ServedFiles.h"

#include "contentstore/Bucket.h"
#include "engine/system/Error.h"

namespace Cfs {
namespace {

constexpr std::string_view kFolder = "data/";
constexpr std::string_view kIndex = "index";
constexpr size_t kFirstPart = 2;  // of a hash

}  // namespace

std::string ServedPath(std::string_view hash) {
  if (!IsHash(hash)) throw engine::Error("Not a content hash: " + std::string(hash));
  std::string path(kFolder);
  return path.append(hash.substr(0, kFirstPart)).append("/").append(hash.substr(kFirstPart));
}

std::optional<std::string> ReadServed(const engine::Path& packedStore, std::string_view path) {
  if (path == kIndex) return engine::Files::Read(packedStore / kIndex);
  const size_t slash = kFolder.size() + kFirstPart;
  if (path.size() <= slash) return std::nullopt;
  std::string hash(path.substr(kFolder.size()));
  // Takes out the inner slash: "0f/3a…" becomes "0f3a…".
  hash.erase(kFirstPart, 1);
  // The cuts above do not look at what they remove. Building the path again rejects a wrong folder
  // or another character in place of the slash.
  if (!IsHash(hash) || ServedPath(hash) != path) return std::nullopt;
  return engine::Files::Read(packedStore / hash);
}

}  // namespace Cfs
