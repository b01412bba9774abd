/*
 * Loads a bundle in two steps. A pool thread unpacks the file and reads the kinds that allow it;
 * the rest keep their bytes until Reader turns them into values, following references by name from
 * one entry to the next. Names and values then move into the Bundle, which destroys its assets on
 * Unload.
 */
#include "engine/resource/Bundle.h"

#include "engine/resource/BundleFile.h"

namespace engine {
namespace {

struct Entry {
  const Resources::Kind* kind;
  std::string name;  // without the ending
  std::string fullName;
  std::string bytes;
  Value value;
  bool isRead = false;
};

using Entries = std::shared_ptr<std::vector<Entry>>;

// Runs on a pool thread.
Entries ReadFile(const Path& file) {
  const std::optional<std::string> bytes = Files::Read(file);
  if (!bytes) throw Error("there is no bundle " + file.filename().string());
  auto entries = std::make_shared<std::vector<Entry>>();
  for (BundleFile& packed : UnpackBundle(*bytes)) {
    // Without a dot rfind gives npos, which becomes the length: the ending is then empty. "a.b.c"
    // splits into "a.b" and ".c".
    const size_t dot = std::min(packed.name.rfind('.'), packed.name.size());
    const Resources::Kind* kind = Resources::KindOf(std::string_view(packed.name).substr(dot));
    if (!kind) throw Error("unknown kind of resource: " + packed.name);
    Entry& entry = entries->emplace_back(
        Entry{kind, packed.name.substr(0, dot), packed.name, std::move(packed.bytes), {}});
    if (!kind->onAnyThread) continue;
    entry.value = kind->read(std::move(entry.bytes), entry.fullName, nullptr);
    entry.isRead = true;
  }
  return entries;
}

// Reads the others on the main thread. One may refer to another that stands further down.
class Reader {
 public:
  explicit Reader(std::vector<Entry>& entries) : entries_(entries) {}

  const Value& Read(Entry& entry) {
    // Marked before reading, so that entries which refer to each other in a circle do not recurse
    // forever. The inner call gets the value as it stands, still none, and Find looks further.
    if (std::exchange(entry.isRead, true)) return entry.value;
    entry.value = entry.kind->read(
        std::move(entry.bytes), entry.fullName,
        [this](const ClassInfo& type, std::string_view name) { return Find(type, name); });
    return entry.value;
  }

 private:
  Value Find(const ClassInfo& type, std::string_view name) {
    for (Entry& entry : entries_) {
      if (entry.name != name) continue;
      Value found = Resources::SeenAs(type, Read(entry));
      // Entries of different kinds may share a name, so one that cannot be seen as the wanted type
      // does not end the search.
      if (!found.IsNone()) return found;
    }
    return Resources::Find(type, name);
  }

  // Must not grow during reading: nested calls of Read hold references to its elements.
  std::vector<Entry>& entries_;
};

}  // namespace

Stream<std::shared_ptr<Bundle>> Bundle::Load(Path file) {
  auto read = [file = std::move(file)] { return ReadFile(file); };
  return Stream<Entries>::OnPool(read).Map([](const Entries& entries) {
    auto bundle = std::make_shared<Bundle>();
    Reader reader(*entries);
    try {
      for (Entry& entry : *entries) reader.Read(entry);
    } catch (...) {
      // Includes what the pool thread had read, since no Bundle owns these values yet.
      for (Entry& entry : *entries) Resources::Destroy(entry.value);
      throw;
    }
    // Only after all are read, because Find compares the names that are moved away here.
    for (Entry& entry : *entries) {
      bundle->assets_.push_back({std::move(entry.name), std::move(entry.value)});
    }
    return bundle;
  });
}

Value Bundle::Find(std::string_view name, const ClassInfo& type) const {
  for (const Asset& asset : assets_) {
    const Reference* reference = asset.value.AsReference();
    if (asset.name == name && reference && reference->type == &type) return asset.value;
  }
  return {};
}

void Bundle::Unload() {
  // The list is emptied first, so the destructor finds nothing left after an earlier Unload.
  for (const Asset& asset : std::exchange(assets_, {})) Resources::Destroy(asset.value);
}

}  // namespace engine
