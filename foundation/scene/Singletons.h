#pragma once

// Bases for classes of which there is one. They differ in how the instance is found when none has
// reported itself, and in what happens to a second one:
//
//   ScnSingleton          the newer one takes over; else the UI object named as the class
//   ScnSingletonByName    the UI object named as the class
//   ScnAutoSingleton      made at first use, on an object of its own
//   SoleComponent         the first one stays; the objects of later ones are destroyed as they wake
//   ScnImortalSingleton   the same, and scripts find it by name
//   SingletonScenelet     the first shown one in the scene; later ones are removed as they wake
//   MarloxLib::Qs::Singleton   no component: made at first use, lives as long as the program
//
//   class ShopManager : public ScnSingleton<ShopManager> { ... };
//   if (ShopManager* shop = ShopManager::Instance()) shop->Open();
//
// A class with hooks of its own calls those of the base too. None of the bases lets an object
// survive a change of scene: who must, stands below one that does. Main thread only, apart from the
// last.

#include <atomic>
#include <mutex>
#include <type_traits>

#include "engine/object/Convert.h"
#include "engine/object/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "foundation/TypeName.h"
#include "foundation/scene/SingletonRepository.h"
#include "foundation/scene/Util.h"

template <class T>
class ScnSingletonByName : public engine::Component {
 public:
  static T* Instance() {
    if (!instance_) instance_ = Util::FindUIComponent<T>(SimpleTypeName(typeid(T)));
    return instance_.Get();
  }
  static bool HasInstance() { return bool(instance_); }

  void OnDestroy() override {
    if (instance_ == static_cast<T*>(this)) instance_ = nullptr;
  }

 protected:
  static inline engine::Ref<T> instance_;
};

template <class T>
class ScnSingleton : public ScnSingletonByName<T> {
 public:
  void OnAwake() override {
    T* self = static_cast<T*>(this);
    if (this->instance_ == self) return;
    this->instance_ = self;
    SingletonRepository::SetInstance(SimpleTypeName(typeid(T)), self);
  }

  // Unlists the class even when a newer instance lives: leave the old scene first.
  void OnDestroy() override {
    ScnSingletonByName<T>::OnDestroy();
    SingletonRepository::SetInstance(SimpleTypeName(typeid(T)), nullptr);
  }
};

template <class T>
class ScnAutoSingleton : public engine::Component {
 public:
  static T* Instance() {
    if (!instance_) {
      const std::string name = "ScnAutoSingleton<" + FullTypeName(typeid(T)) + ">";
      instance_ = &engine::SceneObject::Create(name)->template Add<T>();
    }
    return instance_.Get();
  }
  static bool HasInstance() { return bool(instance_); }

  void OnDestroy() override { instance_ = nullptr; }

 private:
  static inline engine::Ref<T> instance_;
};

template <class T>
class SoleComponent : public engine::Component {
 public:
  static T* Instance() { return instance_.Get(); }
  static bool HasInstance() { return bool(instance_); }

  void OnAwake() override {
    if (instance_) {
      Owner().DestroyNow();
    } else {
      instance_ = static_cast<T*>(this);
    }
  }

 private:
  static inline engine::Ref<T> instance_;
};

template <class T>
class ScnImortalSingleton : public SoleComponent<T> {
 public:
  void OnAwake() override {
    const bool isFirst = !this->HasInstance();
    SoleComponent<T>::OnAwake();
    if (isFirst) SingletonRepository::SetInstance(SimpleTypeName(typeid(T)), this->Instance());
  }
};

template <class T>
class SingletonScenelet : public engine::Component {
 public:
  static T* Instance() {
    if (!instance_) instance_ = engine::Scenes::FindFirst<T>();
    return instance_.Get();
  }

  void OnAwake() override { CheckInstance(); }

  // False for a second one, which is removed from its object.
  bool CheckInstance() {
    if (Instance() == static_cast<T*>(this)) return true;
    engine::SceneObject::Destroy(*this);
    return false;
  }

 private:
  static inline engine::Ref<T> instance_;
};

namespace MarloxLib::Qs {

// T has a constructor without arguments that only this class, its friend, can reach.
template <class T>
class Singleton {
 public:
  static T& Instance() { return GetInstance(); }

  static T& GetInstance() {
    T* made = instance_.load(std::memory_order_acquire);
    return made ? *made : CreateInstance();
  }

 private:
  static T& CreateInstance() {
    const std::scoped_lock hold(initLock_);
    if (T* made = instance_.load(std::memory_order_relaxed)) return *made;
    const std::string name = SimpleTypeName(typeid(T));
    if constexpr (std::is_default_constructible_v<T>) {
      throw engine::Error(name +
                          " has at least one accesible ctor making it impossible to enforce "
                          "singleton behaviour");
    } else {
      T* made = new T();
      instance_.store(made, std::memory_order_release);
      SingletonRepository::SetInstance(name, made);
      return *made;
    }
  }

  static inline std::atomic<T*> instance_ = nullptr;
  static inline std::mutex initLock_;
};

}  // namespace MarloxLib::Qs
