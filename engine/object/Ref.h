#pragma once

// Everything that the engine owns (scene objects, components, loaded resources) is an Object.
// Others never keep a pointer to one, only a Ref: it costs two words, can be copied freely, also to
// other threads, and reads as none from the moment that its object is destroyed.
//
//   Ref<SceneObject> panel = SceneObject::Create("Panel");
//   if (panel) panel->SetActive(false);   // an empty one throws MissingReference when used
//
// Plain pointers and references are for arguments and results that are used at once.

#include <cstddef>
#include <cstdint>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/system/Error.h"

namespace engine {

class Object;

class MissingReference : public Error {
 public:
  MissingReference() : Error("missing reference: the object has been destroyed or was never set") {}
};

// The place that tells whether an object lives. Places are used again, each time with a new number,
// and their memory is never given back.
struct LifePlace {
  Object* object;
  uint64_t number;

  static LifePlace nothing;
  static LifePlace* Take(Object* object);
  void Release();
};

// What ends with an object, such as the subscription to a stream.
class Bound {
 public:
  virtual ~Bound() = default;
  virtual void End() = 0;
};

class Object {
 public:
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  virtual ~Object();

  bool IsDestroyed() const { return place_->number != number_; }
  // Ends `bound` when this object is destroyed, or now if it has been.
  void Bind(const std::shared_ptr<Bound>& bound);

 protected:
  Object() : place_(LifePlace::Take(this)), number_(place_->number) {}

  // From now on all references read as none. The owner frees the memory later.
  void EndLife();

 private:
  template <class T>
  friend class Ref;

  LifePlace* place_;
  uint64_t number_;
  std::unique_ptr<std::vector<std::weak_ptr<Bound>>> bound_;
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) {
    if (object) place_ = object->place_, number_ = object->number_;
  }
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(Ref<U> other)
      : place_(other.place_), number_(other.number_) {}

  T* Get() const { return place_->number == number_ ? static_cast<T*>(place_->object) : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (place_->number != number_) throw MissingReference();
    return *static_cast<T*>(place_->object);
  }
  explicit operator bool() const { return place_->number == number_; }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

 private:
  template <class U>
  friend class Ref;

  LifePlace* place_ = &LifePlace::nothing;
  uint64_t number_ = 0;
};

}  // namespace engine
