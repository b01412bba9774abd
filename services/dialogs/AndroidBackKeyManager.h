#pragma once

// The back key closes what is in front. Who opens something that it should close pushes a handler,
// and pops it when that closes, whatever closed it:
//
//   AndroidBackKeyManager::Push(Owner(), "OnClose");
//   ...
//   void OnClose() { AndroidBackKeyManager::Pop(Owner()); ... }
//
// With no handler, or when the key is held for more than a second over anything but a message, the
// scene decides: the home screen goes back, the dungeon opens its menu, all others ask whether to
// leave the game.
//
// A scene that wants the back key has one of these on the UI object "AndroidBackKeyManager". In
// other scenes the calls do nothing.

#include <string>
#include <vector>

#include "foundation/scene/Singletons.h"

class AndroidBackKeyManager : public ScnSingleton<AndroidBackKeyManager> {
 public:
  struct NotifyObject {
    engine::Ref<engine::SceneObject> obj;
    std::string message;  // the operation to call on it
  };

  // While a tutorial runs, it alone decides what the back key does, and these leave that alone.
  static void Push(engine::SceneObject& obj, std::string apiName);
  static void Pop(const engine::SceneObject& obj);  // its last handler, wherever that stands
  // For tutorials, and what must close while one runs.
  static void PushForce(engine::SceneObject& obj, std::string apiName);
  static void PopForce(const engine::SceneObject& obj);
  static void Clear();
  static bool HasSomethingToClose();  // also what the key leaves alone while a tutorial runs

  std::vector<NotifyObject> notifyObjectStack;  // the last one is in front
  float downTime = 0;                           // seconds that the key has been held

  void ClearStack() { notifyObjectStack.clear(), opened_.clear(); }

  void OnFrame() override;

  static void Register();

 private:
  // Everything that was pushed and not popped, whether or not a tutorial ran then.
  std::vector<engine::Ref<engine::SceneObject>> opened_;

  void Forget(const engine::SceneObject& obj);
  bool IsMessageInFront() const;
  void OnKeyReleased();
  void CallTop();
};
