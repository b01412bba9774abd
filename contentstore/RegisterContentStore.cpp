/*
 * Gathers the registrations of the content store's classes into one call.
 */
#include "contentstore/RegisterContentStore.h"

#include "contentstore/Cfs.h"
#include "contentstore/ResourceCache.h"

void RegisterContentStore() {
  Cfs::Bucket::Register();
  Cfs::marloxCfs::Register();
  Cfs::Cfs::Register();
  ResourceCache::Register();
}
