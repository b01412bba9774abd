#pragma once

// The current scene and the way to the next one, and the search for objects in all of it.
//
//   RoutineHandle loading = Scenes::Load("02_Home");
//   co_await loading;             // its start hooks have run by then
//   SceneObject* header = Scenes::Find("Panel(Header)/Label");
//
// A scene is the layout "Scenes/NAME" of the program's folder. One that cannot be read is logged,
// and the present scene stays. When a scene is left, it is destroyed completely before the next one
// wakes; roots that are marked to survive stay. Every load sets the time scale back to 1.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

namespace engine {

class Scenes {
 public:
  // Tests, and scenes that code makes: is called instead of reading the layout, when the scene is
  // entered, and creates its objects.
  using Source = std::function<void(const std::string& name)>;
  static void SetSource(Source source);

  static const std::string& CurrentName();
  static void SetCurrentName(std::string name);  // tests, and runs without a scene file

  static RoutineHandle Load(std::string name);  // within the next frames
  static void LoadAtOnce(std::string name);     // at the end of this frame
  static void Reload() { LoadAtOnce(CurrentName()); }
  static float Progress();          // how much of the next scene has been read, 0 to 1
  static float SecondsSinceLoad();  // of game time
  // Called with the scene's name after each load, when its start hooks have run. Returns a number.
  static int AddLoadedListener(std::function<void(const std::string&)> listener);
  static void RemoveLoadedListener(int number);

  // The roots of the current scene, then those that survive, each in their order.
  static std::vector<SceneObject*> Roots();

  // --- finding: hidden objects are skipped ---
  // A name at any depth, or a chain whose first object stands at any depth.
  static SceneObject* Find(std::string_view path);
  template <class T>
  static T* FindFirst() {
    for (SceneObject* root : Roots()) {
      if (T* found = root->GetInChildren<T>()) return found;
    }
    return nullptr;
  }

  // --- for the frame and the tree ---
  static void WakeLoaded();    // a load that is ready takes effect
  static void ReportLoaded();  // its start hooks have run
  static void ChangeAtOnce();  // "at once" is the end of the frame
  static void Clear();         // destroys everything, survivors included
  static void AddRoot(SceneObject& object);
  static void RemoveRoot(SceneObject& object);
  static std::vector<SceneObject*>& MutableRoots(const SceneObject& object);

 private:
  static SceneObject* FindShown(SceneObject& object, std::string_view first, std::string_view rest);
};

}  // namespace engine
