/*
 * Maps class names to instances without owning them. SetInstance splits a shared owner off into a
 * weak pointer, and GetInstance joins the two again if the instance still lives. Both hold the
 * lock throughout.
 */
#include "foundation/scene/SingletonRepository.h"

#include <mutex>

#include "engine/object/Convert.h"
#include "engine/object/Registry.h"
#include "foundation/collections/OrderedMap.h"

namespace {

struct Entry {
  engine::Reference instance;
  std::weak_ptr<void> owner;  // of a record that somebody shares
  // Tells an expired owner from one that never was, since lock() gives null for both.
  bool owned = false;
};

OrderedMap<std::string, Entry> dict;
std::mutex lock;  // plain singletons may be made on loader threads

}  // namespace

void SingletonRepository::SetInstance(std::string_view className, const engine::Value& instance) {
  const std::scoped_lock hold(lock);
  const engine::Reference* reference = instance.AsReference();
  if (!reference) {
    // A value that holds no reference unlists the class.
    dict.erase(className);
    return;
  }
  Entry entry{*reference, reference->owner, reference->owner != nullptr};
  // Dropped, or the table itself would keep the record alive.
  entry.instance.owner = nullptr;
  dict[std::string(className)] = std::move(entry);
}

engine::Value SingletonRepository::GetInstance(std::string_view className) {
  const std::scoped_lock hold(lock);
  const auto found = dict.find(className);
  if (found == dict.end()) return {};
  const Entry& entry = found->second;
  engine::Reference instance = entry.instance;
  // Held from here on, so the record cannot die between the check and the return.
  instance.owner = entry.owner.lock();
  const bool alive = instance.IsAlive() && (instance.owner || !entry.owned);
  return alive ? engine::ToValue(std::move(instance)) : engine::Value();
}

void SingletonRepository::Register() {
  engine::Registry::Class<SingletonRepository>("SingletonRepository")
      .ForScripts()
      .Operations<&SingletonRepository::SetInstance, &SingletonRepository::GetInstance>();
}
