/*
 * Leads from one scene to the next, in steps that the frame calls. Load leaves a Loading behind;
 * WakeLoaded reads it in portions and, in a later call, enters it; ReportLoaded then marks it as
 * done and tells the listeners. LoadAtOnce only notes a name, which ChangeAtOnce reads and enters
 * in one go. The routine returned by Load watches the stage of its own Loading, so each way out
 * has to end in Stage::Done.
 */
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/frame/Callback.h"
#include "engine/frame/Schedule.h"
#include "engine/layout/Assembly.h"
#include "engine/layout/LayoutReader.h"
#include "engine/object/Graveyard.h"
#include "engine/resource/Resources.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

// A frame reads so many components of the next scene, and the loading screen goes on moving.
constexpr int kComponentsPerFrame = 200;

// The order counts, since stages are compared with < and >.
enum class Stage {
  Asked,
  Reading,
  Read,     // its objects exist, but not in the scene
  Entered,  // its start hooks are due
  Done
};

struct Loading {
  std::string name;
  Stage stage = Stage::Asked;
  std::unique_ptr<LayoutReader> reader;
  std::vector<SceneObject*> trees;

  // Destroys trees that were read but never entered, as when another load came in between. Enter
  // takes the trees out, so nothing is left to destroy after a normal load.
  ~Loading() {
    for (SceneObject* tree : trees) tree->DestroyNow();
  }
};

struct State {
  std::string name;
  std::vector<SceneObject*> roots;
  std::vector<SceneObject*> survivors;
  Scenes::Source source;
  std::shared_ptr<Loading> loading;
  // Empty when no change is asked for.
  std::string atOnce;
  float loadedAt = 0;
  std::vector<std::pair<int, std::function<void(const std::string&)>>> listeners;
  int listenerCount = 0;
};

State& The() {
  static State state;
  return state;
}

// Takes its own share of the Loading, which must outlive its place in State: ReportLoaded and
// Replace let go of it there before this routine looks again.
Routine WaitFor(std::shared_ptr<const Loading> loading) {
  co_await Until([&] { return loading->stage == Stage::Done; });
}

std::unique_ptr<LayoutReader> Open(const std::string& name) {
  const std::string file = "Scenes/" + name + ".layout";
  std::optional<std::string> text = Files::Read(Files::ProgramFolder() / file);
  if (!text) throw Error("there is no scene " + name);
  return std::make_unique<LayoutReader>(std::move(*text), file, Resources::Find);
}

void ReadOn(Loading& loading, int components) {
  if (!loading.reader) loading.reader = Open(loading.name);
  loading.stage = Stage::Reading;
  for (; loading.reader->ReadOn(); --components) {
    // The reader keeps its position and the stage stays at Reading, so the next call goes on from
    // here.
    if (components == 0) return;
  }
  loading.trees = loading.reader->Take();
  loading.stage = Stage::Read;
}

// The present scene stays when the next one cannot be read.
void Read(Loading& loading, int components) {
  if (The().source) {
    // A source makes its objects only in Enter, so there is nothing to read.
    loading.stage = Stage::Read;
  } else if (!Guarded("loading a scene", nullptr, [&] { ReadOn(loading, components); })) {
    // Skips Entered, by which ReportLoaded can tell a failed load from a finished one.
    loading.stage = Stage::Done;
  }
}

// Who waits for a load that gives way to another one sees it as done.
void Replace(std::shared_ptr<Loading> loading) {
  if (The().loading) The().loading->stage = Stage::Done;
  The().loading = std::move(loading);
}

// The order matters. Old objects are destroyed while the name is still that of their scene, and
// before the new trees enter, so the two scenes never stand side by side. The source comes last,
// so that what it creates lands among the new roots.
void Enter(Loading& loading) {
  loading.stage = Stage::Entered;
  Schedule::SceneLeft();
  // With all that its last hooks make.
  while (!The().roots.empty()) The().roots.front()->DestroyNow();
  The().name = loading.name;
  The().loadedAt = Clock::Time();
  Clock::SetTimeScale(1);
  Assembly::Enter(std::exchange(loading.trees, {}));
  if (The().source) Guarded("scene source", nullptr, [&] { The().source(loading.name); });
}

}  // namespace

void Scenes::SetSource(Source source) { The().source = std::move(source); }
const std::string& Scenes::CurrentName() { return The().name; }
void Scenes::SetCurrentName(std::string name) { The().name = std::move(name); }

RoutineHandle Scenes::Load(std::string name) {
  auto loading = std::make_shared<Loading>();
  loading->name = std::move(name);
  Replace(loading);
  return Schedule::StartForProcess(WaitFor(loading));
}

// A second request in the same frame replaces the first.
void Scenes::LoadAtOnce(std::string name) { The().atOnce = std::move(name); }

float Scenes::Progress() {
  if (!The().loading) return 1;
  const Loading& loading = *The().loading;
  // The stage is asked first because with a source there is no reader, and such a load would
  // otherwise show 0 although it is ready.
  return loading.stage > Stage::Reading ? 1 : loading.reader ? loading.reader->Progress() : 0;
}

float Scenes::SecondsSinceLoad() { return Clock::Time() - The().loadedAt; }

int Scenes::AddLoadedListener(std::function<void(const std::string&)> listener) {
  // Numbers start at 1 and are not given out again after a removal, so an old number can't hit a
  // newer listener.
  The().listeners.emplace_back(++The().listenerCount, std::move(listener));
  return The().listenerCount;
}

void Scenes::RemoveLoadedListener(int number) {
  std::erase_if(The().listeners, [=](const auto& listener) { return listener.first == number; });
}

std::vector<SceneObject*> Scenes::Roots() {
  std::vector<SceneObject*> roots = The().roots;
  roots.insert(roots.end(), The().survivors.begin(), The().survivors.end());
  return roots;
}

// For "Panel(Header)/Label", `first` is "Panel(Header)" and `rest` is "Label". An object with the
// right name but no such Label below it does not end the search, which goes on among its children.
// A hidden object shuts out its whole subtree.
SceneObject* Scenes::FindShown(SceneObject& object, std::string_view first, std::string_view rest) {
  if (!object.IsShown()) return nullptr;
  if (object.name == first) {
    if (rest.empty()) return &object;
    if (SceneObject* found = object.FindBelow(rest, false)) return found;
  }
  for (SceneObject* child : object.Children()) {
    if (SceneObject* found = FindShown(*child, first, rest)) return found;
  }
  return nullptr;
}

SceneObject* Scenes::Find(std::string_view path) {
  size_t slash = path.find('/');
  std::string_view rest = slash == path.npos ? std::string_view() : path.substr(slash + 1);
  for (SceneObject* root : Roots()) {
    if (SceneObject* found = FindShown(*root, path.substr(0, slash), rest)) return found;
  }
  return nullptr;
}

void Scenes::WakeLoaded() {
  // Held, since a hook may ask for the next load.
  const std::shared_ptr<Loading> loading = The().loading;
  if (!loading) return;
  // The call that finishes reading doesn't enter the scene; that is left to the next one, so both
  // costs don't fall into one frame.
  if (loading->stage < Stage::Read) {
    Read(*loading, kComponentsPerFrame);
  } else if (loading->stage == Stage::Read) {
    Enter(*loading);
  }
}

void Scenes::ChangeAtOnce() {
  if (The().atOnce.empty()) return;
  auto loading = std::make_shared<Loading>();
  // Taken out before anything runs, so a name set by a hook during this change is kept for the
  // next call.
  loading->name = std::exchange(The().atOnce, {});
  Read(*loading, std::numeric_limits<int>::max());
  // Replace comes only after this check: when the scene can't be read, a load that is already
  // under way goes on undisturbed.
  if (loading->stage != Stage::Read) return;
  Replace(loading);
  Enter(*loading);
}

void Scenes::ReportLoaded() {
  const std::shared_ptr<Loading> loading = The().loading;
  if (!loading || loading->stage < Stage::Entered) return;
  const bool isEntered = std::exchange(loading->stage, Stage::Done) == Stage::Entered;
  // Let go before the listeners run, so that a listener can ask for the next load without having
  // it wiped out here.
  The().loading = nullptr;
  if (!isEntered) return;
  // A copy, since listeners may add or remove listeners.
  for (const auto& listener : std::vector(The().listeners)) {
    Guarded("scene listener", nullptr, [&] { listener.second(loading->name); });
  }
}

void Scenes::Clear() {
  Schedule::Clear();
  while (!Roots().empty()) Roots().back()->DestroyNow();
  Graveyard::FreeMemory();
  // Comes last, as destroying objects still uses the lists of roots. Source, listeners and a
  // pending load go as well.
  The() = State();
}

void Scenes::AddRoot(SceneObject& object) { MutableRoots(object).push_back(&object); }
void Scenes::RemoveRoot(SceneObject& object) { std::erase(MutableRoots(object), &object); }

// The flag must be the same when a root is added and when it is removed, or RemoveRoot searches
// the wrong list and leaves a dangling pointer in the other.
std::vector<SceneObject*>& Scenes::MutableRoots(const SceneObject& object) {
  return object.survives_ ? The().survivors : The().roots;
}

}  // namespace engine
