#pragma once

#include "engine/object/Component.h"

// The scene "TestDebug": a sample menu, and tests that write what they find to the log.
class DebugManager : public engine::Component {
 public:
  // A family of classes that are made by their keys.
  struct Hoge {
    virtual ~Hoge() = default;
  };
  struct HogeSample : Hoge {};
  struct HogeSample2 : Hoge {};

  void PushClearData();  // shows the sign of a call to the server
  void TestDirection();
  void TestPathFinder();
  void TestRegister();

  void OnStart() override;

  static void Register();
};
