#pragma once

#include "contentstore/ResourceCache.h"
#include "engine/layout/Copy.h"
#include "engine/ui/Label.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/fairy/RegisterFairy.h"
#include "scripting/tutorials/RegisterTutorials.h"
#include "services/text/QwidTEXT.h"
#include "tests/services/dialogs/SmallScreen.h"

// A screen with the fairy's player and the spotlight. The bundles "Bustup0000" and "Guest" are
// portraits with the poses 1 and 2, and "Meadow" is a background.
class FairyScreen : public SmallScreen {
 protected:
  using SceneObject = engine::SceneObject;

  // Dialogues take thousands of frames, too many to draw.
  FairyScreen() : SmallScreen(engine::Engine::Display::None) {
    if (!engine::Registry::Find("FairyDialogManager")) {
      RegisterFairy();
      RegisterTutorials();
    }
    SceneObject* cache = SceneObject::Create("Cache", nullptr, false);
    SceneObject* bundles = SceneObject::Create("Bundles", cache, false);
    for (const char* name : {"Bustup0000", "Guest"}) {
      SceneObject* poses = SceneObject::Create(name, SceneObject::Create(name, bundles));
      SceneObject::Create("01", poses);
      SceneObject::Create("02", poses, false);
    }
    SceneObject::Create("Meadow", bundles);
    cache->Add<ResourceCache>().Container = bundles;
    cache->SetActive(true);

    centre = SceneObject::Create("Anchor(02_Center)", camera);
    engine::Resources::Create("FairyDialog/FairyPanel", camera)->name = "Panel(12_Fairy)";
    engine::Resources::Create("Tutorial/Filter", camera)->name = "FilterTutorial";
    fairy = FairyDialogManager::Instance();
  }

  static void Wait(float seconds) { Step(static_cast<int>(seconds * 64)); }

  // From the middle of the screen, y upward.
  static void TapAt(float x, float y, float seconds = 0) {
    engine::Input::Press({320 + x, 568 + y});
    Step();
    Wait(seconds);
    engine::Input::Release();
    Step(2);
  }
  static void Tap(std::string_view name) {
    Step();
    SceneObject* object = engine::Scenes::Find(name);
    ASSERT_TRUE(object) << name;
    const engine::Vector3 place =
        Util::UIFindName("Anchor(02_Center)")->ToLocal(object->WorldPosition());
    TapAt(place.x, place.y);
  }

  // What the balloon shows so far.
  std::string Said() const {
    std::string text;
    for (auto* label : fairy->textEngineObject->Owner().GetAllInChildren<engine::Label>()) {
      text += label->Text();
    }
    return text;
  }

  SceneObject* centre;
  FairyDialogManager* fairy;
};
