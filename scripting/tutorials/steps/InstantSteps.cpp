// The steps that do their work at once.

#include "engine/object/Calls.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "foundation/scene/Util.h"
#include "foundation/store/PlayerPrefs.h"
#include "scripting/tutorials/steps/RegisterSteps.h"
#include "scripting/tutorials/steps/TutorialBehavior.h"
#include "services/ports/DungeonController.h"

namespace {

class InstantStep : public TutorialBehavior {
 public:
  engine::Routine Run() final {
    Work();
    FinishTutorial(false);
    co_return;
  }

 protected:
  virtual void Work() = 0;

  static void SendTo(engine::SceneObject* object, const std::string& name,
                     const std::string& param) {
    if (!object || name.empty()) return;
    engine::Send(*object, name, param.empty() ? engine::Value() : engine::Value(param));
  }
};

struct TutorialActiveUIObject : InstantStep {
  std::string objectName;
  bool activeFlag = true;
  std::string methodName, param;

  void Work() override {
    const engine::Ref<engine::SceneObject> object = Util::UIFindName(objectName);
    if (object) object->SetActive(activeFlag);
    SendTo(object.Get(), methodName, param);
  }
};

struct TutorialSendMessage : InstantStep {
  std::string objectName, methodName, param;

  void Work() override { SendTo(engine::Scenes::Find(objectName), methodName, param); }
};

struct TutorialButtonControl : InstantStep {
  std::vector<std::string> disableButtons, enableButtons;

  void Work() override {
    SwitchButtons(disableButtons, false);
    SwitchButtons(enableButtons, true);
  }
};

struct TutorialAddItem : InstantStep {
  std::vector<std::string> itemNames;

  void Work() override {
    for (const std::string& code : itemNames) Port<DungeonController>::Get().AddItem(code);
  }
};

struct TutorialMoveRestriction : InstantStep {
  int32_t x = 0, y = 0;

  void Work() override { Port<DungeonController>::Get().RestrictMoves(x, y); }
};

struct TutorialValue : InstantStep {
  std::string prefsName;
  int32_t prefsValue = 0;

  void Work() override {
    MarloxLib::Qs::PlayerPrefs::SetInt(prefsName, prefsValue);
    MarloxLib::Qs::PlayerPrefs::Flush();
  }
};

}  // namespace

void RegisterInstantSteps() {
  using engine::Registry;
  Registry::Class<TutorialActiveUIObject, TutorialBehavior>("TutorialActiveUIObject")
      .Field("objectName", &TutorialActiveUIObject::objectName)
      .Field("activeFlag", &TutorialActiveUIObject::activeFlag)
      .Field("methodName", &TutorialActiveUIObject::methodName)
      .Field("param", &TutorialActiveUIObject::param);
  Registry::Class<TutorialSendMessage, TutorialBehavior>("TutorialSendMessage")
      .Field("objectName", &TutorialSendMessage::objectName)
      .Field("methodName", &TutorialSendMessage::methodName)
      .Field("param", &TutorialSendMessage::param);
  Registry::Class<TutorialButtonControl, TutorialBehavior>("TutorialButtonControl")
      .Field("disableButtons", &TutorialButtonControl::disableButtons)
      .Field("enableButtons", &TutorialButtonControl::enableButtons);
  Registry::Class<TutorialAddItem, TutorialBehavior>("TutorialAddItem")
      .Field("itemNames", &TutorialAddItem::itemNames);
  Registry::Class<TutorialMoveRestriction, TutorialBehavior>("TutorialMoveRestriction")
      .Field("x", &TutorialMoveRestriction::x)
      .Field("y", &TutorialMoveRestriction::y);
  Registry::Class<TutorialValue, TutorialBehavior>("TutorialValue")
      .Field("prefsName", &TutorialValue::prefsName)
      .Field("prefsValue", &TutorialValue::prefsValue);
}
