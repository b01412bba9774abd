/*
 * Finds resources by path, reads them and keeps them. A path without ending is turned into a Place
 * by trying the endings of the registered kinds; Remember then gives the kept value or reads and
 * stores a new one. Find does this at once, while LoadLater leaves the slow part to a pool thread
 * and comes back to Remember with the outcome. Templates are kept whole, and SeenAs picks the
 * wanted component from them on each request.
 */
#include "engine/resource/Resources.h"

#include <set>
#include <unordered_map>

#include "engine/layout/Copy.h"
#include "engine/layout/Layout.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"

namespace engine {
namespace {

struct State {
  std::unordered_map<std::string, Value> loaded;  // by path with ending; none for damaged ones
  std::set<std::string> loading;                  // to tell resources that refer to themselves
  bool delayed = false;
};

State& The() {
  static State state;
  return state;
}

std::vector<Resources::Kind>& Kinds() {
  static std::vector<Resources::Kind> kinds;
  return kinds;
}

// Names also come from downloaded data; they must not lead out of the folder.
bool IsInside(std::string_view path) { return !path.empty() && Files::StaysInside(path); }

// `kind` points into the vector of Kinds, so a Place holds only as long as no further kind is
// added.
struct Place {
  const Resources::Kind* kind = nullptr;
  std::string name;  // the path with its ending
};

Path FileOf(const std::string& name) { return Files::ProgramFolder() / name; }

// The resource at the path, of a kind with this type or, for null, of any kind.
Place PlaceOf(const ClassInfo* type, std::string_view path) {
  if (!IsInside(path)) return {};
  for (const Resources::Kind& kind : Kinds()) {
    if (type && kind.type != type) continue;
    for (const std::string& ending : kind.endings) {
      std::string name = std::string(path) + ending;
      // What is loaded is found without asking the disk. The first match wins, in the order in
      // which kinds were added and then in that of their endings.
      if (The().loaded.contains(name) || Files::Exists(FileOf(name))) return {&kind, name};
    }
  }
  return {};
}

// The one way into `loaded`. A name that is being read already gives none: if A refers to B and B
// to A, the inner request for A ends here instead of going round forever. That none is not stored,
// so A itself is still kept once it is read.
Value Remember(const std::string& name, const std::function<Value()>& read) {
  auto found = The().loaded.find(name);
  if (found != The().loaded.end()) return found->second;
  if (!The().loading.insert(name).second) return {};
  Value value;
  try {
    value = read();
  } catch (const TextError& error) {
    Log::Error(error.what());  // names file and line itself
  } catch (const std::exception& error) {
    Log::Error(name + ": " + error.what());
  }
  The().loading.erase(name);
  // Failures are stored too, as none. A damaged file is therefore read and logged once, not on
  // each request.
  return The().loaded[name] = value;
}

Value Read(const Place& place, std::string bytes) {
  // Handing on Find lets a reader load what it refers to, which comes back through Remember while
  // the outer name is still in `loading`.
  return place.kind->read(std::move(bytes), place.name, Resources::Find);
}

void Deliver(const Value& value, const Observer<Value>& to) {
  if (!value.IsNone()) to.Next(value);
  to.Complete();
}

// Files are read, and pictures unpacked, while the frames go on.
void ReadLater(const Place& place, const Observer<Value>& to) {
  struct Work {
    std::string bytes;
    Value value;
  };
  using Shared = std::shared_ptr<Work>;
  // State has no lock, so this job works on copies of the place and the file path and leaves
  // `loaded` and `loading` to the functions below.
  auto read = [place, file = FileOf(place.name)]() -> Shared {
    // A file that can't be read goes on as empty bytes, and the reader of its kind decides what
    // these mean.
    auto work = std::make_shared<Work>(Work{Files::Read(file).value_or(""), {}});
    if (place.kind->onAnyThread) work->value = Read(place, std::move(work->bytes));
    return work;
  };
  auto finish = [=](const Shared& work) {
    // Someone may have loaded the same name in the meantime. Then Remember gives the kept value
    // and the work done here is dropped, so that all share one resource.
    Deliver(Remember(place.name,
                     [&] {
                       return place.kind->onAnyThread ? work->value
                                                      : Read(place, std::move(work->bytes));
                     }),
            to);
  };
  auto fail = [=](std::exception_ptr error) {
    // Thrown again inside Remember, so that a failure on the pool is logged and stored like one in
    // Find.
    Deliver(Remember(place.name, [&]() -> Value { std::rethrow_exception(error); }), to);
  };
  Stream<Shared>::OnPool(read).Subscribe(finish, fail);
}

}  // namespace

void Resources::AddKind(Kind kind) { Kinds().push_back(std::move(kind)); }

const Resources::Kind* Resources::KindOf(std::string_view ending) {
  for (const Kind& kind : Kinds()) {
    for (const std::string& own : kind.endings) {
      if (own == ending) return &kind;
    }
  }
  return nullptr;
}

Value Resources::Find(const ClassInfo& type, std::string_view path) {
  Place place = PlaceOf(&type, path);
  // No kind is registered for a component type, so the template at the path is looked up instead.
  if (!place.kind && type.fromObject) place = PlaceOf(&ClassOf<SceneObject>(), path);
  if (!place.kind) return {};
  return SeenAs(type, Remember(place.name, [&] {
                  return Read(place, Files::Read(FileOf(place.name)).value_or(""));
                }));
}

SceneObject* Resources::Create(std::string_view path, SceneObject* parent) {
  const auto original = Load<SceneObject>(path);
  return original ? &Copy(*original, parent) : nullptr;
}

// Uses neither `loaded` nor `loading`, which is why it can run beside the main thread. It does
// walk the kinds, so these must all be entered before workers start.
std::optional<std::string> Resources::LoadText(std::string_view path) {
  if (!IsInside(path)) return std::nullopt;
  for (const Kind& kind : Kinds()) {
    if (kind.type != &ClassOf<TextResource>()) continue;
    for (const std::string& ending : kind.endings) {
      if (auto text = Files::Read(FileOf(std::string(path) + ending))) return text;
    }
  }
  return std::nullopt;
}

Stream<Value> Resources::LoadLater(std::string path) {
  return Stream<Value>::From([path = std::move(path)](const Observer<Value>& to) {
    const Place place = PlaceOf(nullptr, path);
    if (!place.kind) {
      Done().Delay(0).Subscribe([to] { Deliver({}, to); });
    } else if (The().loaded.contains(place.name)) {
      Result(Done()).Subscribe([=] { Deliver(The().loaded[place.name], to); });
    } else {
      ReadLater(place, to);
    }
  });
}

bool Resources::Exists(std::string_view path) { return PlaceOf(nullptr, path).kind; }

void Resources::SetResultsDelayed(bool delayed) { The().delayed = delayed; }
bool Resources::AreResultsDelayed() { return The().delayed; }

void Resources::Clear() {
  // The state is emptied before the first template is destroyed, so code that runs meanwhile can't
  // change the map under this loop. This also sets `delayed` back to false.
  for (const auto& [name, value] : std::exchange(The(), {}).loaded) Destroy(value);
}

void Resources::Destroy(const Value& resource) {
  const Reference* reference = resource.AsReference();
  // Only templates need destroying by hand; other resources are shared and go with their last
  // holder.
  if (!reference || reference->type != &ClassOf<SceneObject>() || !reference->IsAlive()) return;
  resource.To<SceneObject*>()->DestroyNow();
}

Value Resources::SeenAs(const ClassInfo& type, const Value& resource) {
  const Reference* reference = resource.AsReference();
  // Shared resources and none are no references and pass unchanged, as does a template that is
  // asked for as an object.
  if (!reference || reference->type == &type) return resource;
  if (reference->type != &ClassOf<SceneObject>() || !reference->IsAlive()) return {};
  return Layout::SeenAs(type, *resource.To<SceneObject*>());
}

}  // namespace engine
