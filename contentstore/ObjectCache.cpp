/*
 * Keeps values under names in one map for the whole process until they are removed; an unknown
 * name gives an empty value.
 */
#include "contentstore/ObjectCache.h"

#include <map>
#include <string>

// std::less<> lets Get search by string_view without building a string.
static std::map<std::string, engine::Value, std::less<>> keptObjects;

engine::Value ObjectCache::Get(std::string_view name) {
  const auto found = keptObjects.find(name);
  return found == keptObjects.end() ? engine::Value() : found->second;
}

void ObjectCache::Set(std::string_view name, engine::Value data) {
  keptObjects.insert_or_assign(std::string(name), std::move(data));
}

void ObjectCache::Remove(std::string_view name) { keptObjects.erase(std::string(name)); }

void ObjectCache::Clear() { keptObjects.clear(); }
