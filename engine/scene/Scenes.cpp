#include "engine/scene/Scenes.h"

#include <algorithm>
#include <utility>

#include "engine/frame/Callback.h"
#include "engine/frame/Schedule.h"
#include "engine/object/Graveyard.h"
#include "engine/system/Clock.h"

namespace engine {
namespace {

struct Loading {
  std::string name;
  bool started = false;  // the scene stands, its start hooks are due
  bool done = false;
};

struct State {
  std::string name;
  std::vector<SceneObject*> roots;
  std::vector<SceneObject*> survivors;
  Scenes::Source source;
  std::shared_ptr<Loading> loading;
  std::string atOnce;
  float loadedAt = 0;
  std::vector<std::pair<int, std::function<void(const std::string&)>>> listeners;
  int listenerCount = 0;
};

State& The() {
  static State state;
  return state;
}

SceneObject* FindShown(SceneObject& object, std::string_view first, std::string_view rest) {
  if (!object.IsShown()) return nullptr;
  if (object.name == first) {
    if (rest.empty()) return &object;
    SceneObject* found = object.Find(rest);
    if (found && found->IsShown()) return found;
  }
  for (SceneObject* child : object.Children()) {
    if (SceneObject* found = FindShown(*child, first, rest)) return found;
  }
  return nullptr;
}

Routine WaitFor(std::shared_ptr<const Loading> loading) {
  co_await Until([loading] { return loading->done; });
}

}  // namespace

void Scenes::SetSource(Source source) { The().source = std::move(source); }
const std::string& Scenes::CurrentName() { return The().name; }
void Scenes::SetCurrentName(std::string name) { The().name = std::move(name); }

RoutineHandle Scenes::Load(std::string name) {
  The().loading = std::make_shared<Loading>(Loading{std::move(name)});
  return Schedule::StartForProcess(WaitFor(The().loading));
}

void Scenes::LoadAtOnce(std::string name) { The().atOnce = std::move(name); }

float Scenes::Progress() {
  const auto& loading = The().loading;
  return !loading || loading->started ? 1.0f : 0.0f;
}

float Scenes::SecondsSinceLoad() { return Clock::Time() - The().loadedAt; }

int Scenes::AddLoadedListener(std::function<void(const std::string&)> listener) {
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

SceneObject* Scenes::Find(std::string_view path) {
  size_t slash = path.find('/');
  std::string_view rest = slash == path.npos ? std::string_view() : path.substr(slash + 1);
  for (SceneObject* root : Roots()) {
    if (SceneObject* found = FindShown(*root, path.substr(0, slash), rest)) return found;
  }
  return nullptr;
}

void Scenes::WakeLoaded() {
  std::shared_ptr<Loading> loading = The().loading;
  if (!loading || loading->started) return;
  loading->started = true;
  Change(loading->name);
}

void Scenes::ChangeAtOnce() {
  if (The().atOnce.empty()) return;
  auto loading = std::make_shared<Loading>(Loading{std::exchange(The().atOnce, {}), true});
  // A load in progress gives way to this one; who waits for it sees it as done.
  if (The().loading) The().loading->done = true;
  The().loading = loading;
  Change(loading->name);
}

void Scenes::Change(const std::string& name) {
  Schedule::SceneLeft();
  for (SceneObject* root : std::vector(The().roots)) {
    if (!root->IsDestroyed()) root->DestroyNow();
  }
  The().name = name;
  The().loadedAt = Clock::Time();
  Clock::SetTimeScale(1);
  Guarded("loading scene " + name, nullptr, [&] {
    if (The().source) The().source(name);
  });
}

void Scenes::ReportLoaded() {
  std::shared_ptr<Loading> loading = The().loading;
  if (!loading || !loading->started) return;
  The().loading = nullptr;
  loading->done = true;
  for (const auto& listener : std::vector(The().listeners)) {
    Guarded("scene listener", nullptr, [&] { listener.second(loading->name); });
  }
}

void Scenes::Clear() {
  Schedule::Clear();
  while (!Roots().empty()) Roots().back()->DestroyNow();
  Graveyard::FreeMemory();
  The() = State();
}

void Scenes::AddRoot(SceneObject& object) { MutableRoots(object).push_back(&object); }
void Scenes::RemoveRoot(SceneObject& object) { std::erase(MutableRoots(object), &object); }

std::vector<SceneObject*>& Scenes::MutableRoots(const SceneObject& object) {
  return object.survives_ ? The().survivors : The().roots;
}

}  // namespace engine
