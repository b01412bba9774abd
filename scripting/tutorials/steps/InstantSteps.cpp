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

// Runs Work and finishes in one go. It never calls StartTutorial, so the barrier stays as the step
// before left it, and FinishTutorial gets false to keep the count even.
class InstantStep : public TutorialBehavior {
 public:
  engine::Routine Run() final {
    Work();
    FinishTutorial(false);
    co_return;
  }

 protected:
  virtual void Work() = 0;

  // Does nothing without an object or a method name, so steps can pass on what a search returned.
  // An empty param is sent as a value of none, not as an empty text.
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
    // Held as a Ref because switching the object may run code that destroys it; SendTo then gets
    // null and sends nothing.
    const engine::Ref<engine::SceneObject> object = Util::UIFindName(objectName);
    if (object) object->SetActive(activeFlag);
    // Sent after the switch, and also when activeFlag is false.
    SendTo(object.Get(), methodName, param);
  }
};

struct TutorialSendMessage : InstantStep {
  std::string objectName, methodName, param;

  void Work() override { SendTo(engine::Scenes::Find(objectName), methodName, param); }
};

struct TutorialButtonControl : InstantStep {
  std::vector<std::string> disableButtons, enableButtons;

  // Disabling goes first, so a name that is in both lists ends up enabled.
  void Work() override {
    SwitchButtons(disableButtons, false);
    SwitchButtons(enableButtons, true);
  }
};

struct TutorialAddItem : InstantStep {
  std::vector<std::string> itemNames;

  void Work() override {
    // One call for each entry: a code listed twice is added twice. An empty list does not ask for
    // the controller at all.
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
    // Asks for the store to be written now, so the value does not wait for a later save.
    MarloxLib::Qs::PlayerPrefs::TryFlush();
  }
};

}  // namespace

// The text given to Class is the name that Serialize writes as the type of a step, so changing it
// changes the written form.
void RegisterInstantSteps() {
  using engine::Registry;
  Registry::Class<TutorialActiveUIObject, TutorialBehavior>("TutorialActiveUIObject")
      .Fields<&TutorialActiveUIObject::objectName, &TutorialActiveUIObject::activeFlag,
              &TutorialActiveUIObject::methodName, &TutorialActiveUIObject::param>();
  Registry::Class<TutorialSendMessage, TutorialBehavior>("TutorialSendMessage")
      .Fields<&TutorialSendMessage::objectName, &TutorialSendMessage::methodName,
              &TutorialSendMessage::param>();
  Registry::Class<TutorialButtonControl, TutorialBehavior>("TutorialButtonControl")
      .Fields<&TutorialButtonControl::disableButtons, &TutorialButtonControl::enableButtons>();
  Registry::Class<TutorialAddItem, TutorialBehavior>("TutorialAddItem")
      .Fields<&TutorialAddItem::itemNames>();
  Registry::Class<TutorialMoveRestriction, TutorialBehavior>("TutorialMoveRestriction")
      .Fields<&TutorialMoveRestriction::x, &TutorialMoveRestriction::y>();
  Registry::Class<TutorialValue, TutorialBehavior>("TutorialValue")
      .Fields<&TutorialValue::prefsName, &TutorialValue::prefsValue>();
}
