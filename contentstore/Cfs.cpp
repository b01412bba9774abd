/*
 * Adds the player's language to the store: a lookup first tries the name of the variant and falls
 * back to the plain file. It also offers the store's texts to libraries that know only the
 * ContentTexts port.
 */
#include "contentstore/Cfs.h"

#include "engine/object/Registry.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/ContentTexts.h"

namespace Cfs {
namespace {

class StoredTexts : public ContentTexts {
 public:
  std::optional<std::string> Read(std::string_view fileName) override {
    if (!_G::Cfs || !_G::Cfs->Exists(fileName)) return std::nullopt;
    return _G::Cfs->GetString(fileName);
  }
};

}  // namespace

std::string Cfs::GetLocaleOverridePath(std::string_view filename) {
  std::string path(filename);
  if (!pqLocalization::IsValidLocale()) return path;
  // Without a '/', rfind gives npos and adding 1 wraps to 0, so the insertion is at the front.
  // "stage/map.pb" gives 6, right behind the slash.
  const size_t folderSize = filename.rfind('/') + 1;
  return path.insert(folderSize, pqLocalization::CurrentLocaleInfo().ExtraCfs);
}

const FileInfo& Cfs::LocalInfo(std::string_view filename) const {
  const FileInfo* variant = FindInfo(GetLocaleOverridePath(filename));
  return variant ? *variant : InfoOf(filename);
}

void Cfs::ServeTexts() { Port<ContentTexts>::OpenForGood<StoredTexts>(); }

void Cfs::Register() { engine::Registry::Class<Cfs, marloxCfs>("Cfs.Cfs").ForScripts(); }

}  // namespace Cfs
