#include "contentstore/RegisterContentStore.h"

#include "contentstore/Cfs.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"

using engine::Registry;

namespace {

void RegisterStore() {
  Registry::Enumeration<Cfs::ContentAttr>("Cfs.ContentAttr")
      .ForScripts()
      .Entry("None", Cfs::ContentAttr::None)
      .Entry("Compressed", Cfs::ContentAttr::Compressed)
      .Entry("Crypted", Cfs::ContentAttr::Crypted)
      .Entry("All", Cfs::ContentAttr::All);
  Registry::Class<Cfs::FileInfo>("Cfs.FileInfo")
      .ForScripts()
      .Field("Filename", &Cfs::FileInfo::Filename)
      .Field("Size", &Cfs::FileInfo::Size)
      .Field("Hash", &Cfs::FileInfo::Hash)
      .Field("OrigSize", &Cfs::FileInfo::OrigSize)
      .Field("OrigHash", &Cfs::FileInfo::OrigHash)
      .Field("Attr", &Cfs::FileInfo::Attr);
  Registry::Class<Cfs::Bucket>("Cfs.Bucket").ForScripts().Field("Files", &Cfs::Bucket::Files);
  Registry::Class<Cfs::marloxCfs>("Cfs.marloxCfs")
      .ForScripts()
      .Property<&Cfs::marloxCfs::bucket>("bucket")
      .Operation<&Cfs::marloxCfs::ExistsInBucket>("ExistsInBucket")
      .Operation<&Cfs::marloxCfs::Exists>("Exists")
      .Operation<&Cfs::marloxCfs::GetString>("GetString");
  Registry::Class<Cfs::Cfs, Cfs::marloxCfs>("Cfs.Cfs").ForScripts();
}

}  // namespace

void RegisterContentStore() {
  RegisterStore();
  ResourceCache::Register();
}
