#pragma once

// Resources are what people make for the game: texts, templates, clips, pictures, sounds. Those
// that came with the program are named by their path in its folder, without the ending:
//
//   std::shared_ptr<const Clip> clip = Resources::Load<const Clip>("Clips/Jump");
//   SceneObject* barrier = Resources::Create("Common/Barrier", camera);
//
// Each is loaded once and kept. What the content store delivers comes in bundles (Bundle.h). Every
// kind of resource is entered here once; those of the engine stand in ResourceKinds.cpp.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/Convert.h"
#include "engine/stream/Stream.h"

namespace engine {

class SceneObject;

// A text among other resources.
struct TextResource {
  std::string text;
};

class Resources {
 public:
  // What the engine owns is held by a Ref, all else is shared.
  template <class T>
  using Held = std::conditional_t<std::is_base_of_v<Object, T>, Ref<T>, std::shared_ptr<T>>;
  // Finds what a resource refers to by name.
  using Finder = std::function<Value(const ClassInfo& type, std::string_view name)>;

  struct Kind {
    const ClassInfo* type;
    std::vector<std::string> endings;  // ".png"
    // Throws an Error for what is no such thing.
    std::function<Value(std::string bytes, const std::string& name, const Finder& find)> read;
    // It refers to no others and touches nothing of the engine, so that a pool thread can read it.
    bool onAnyThread = false;
  };
  static void AddKind(Kind kind);
  static const Kind* KindOf(std::string_view ending);

  // At once. None when there is no such resource; one that is damaged is logged, and none as well.
  // A component type gives that component of a template.
  template <class T>
  static Held<T> Load(std::string_view path) {
    return Find(ClassOf<std::remove_const_t<T>>(), path).template To<Held<T>>();
  }
  static Value Find(const ClassInfo& type, std::string_view path);
  // A copy of the template at the path (see Copy.h), below `parent` or as a root of the scene; null
  // when there is no such template.
  static SceneObject* Create(std::string_view path, SceneObject* parent = nullptr);
  // Reads it anew each time, on any thread: workers load tables and translations with it.
  static std::optional<std::string> LoadText(std::string_view path);

  // Of any type, in a later frame unless it is loaded already. An unknown path ends without a
  // value.
  static Stream<Value> LoadLater(std::string path);
  static bool Exists(std::string_view path);

  // Tests: delays what is loaded already by a frame as well, to catch those who cannot cope with
  // either. All streams that deliver resources go through Result.
  static void SetResultsDelayed(bool delayed);
  template <class T>
  static Stream<T> Result(const Stream<T>& stream) {
    return AreResultsDelayed() ? stream.Delay(0) : stream;
  }

  static void Clear();  // forgets all that is loaded, and destroys its templates

  // Of a resource that is given up.
  static void Destroy(const Value& resource);
  // What a component type means to a template; everything else is itself.
  static Value SeenAs(const ClassInfo& type, const Value& resource);

 private:
  static bool AreResultsDelayed();
};

// Enters all kinds that the engine knows; done at program start.
void AddResourceKinds();

}  // namespace engine
