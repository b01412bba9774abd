#pragma once

// A step of a tutorial or story; content/DIALOGUES.md lists the kinds. The controller enables one
// at a time and starts its Run. A step has finished when it disables itself, and may work on after
// that. None waits for long for something that is not there.

#include <functional>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"
#include "foundation/json/JsonFwd.h"

class TutorialBehavior : public engine::Component {
 public:
  std::string label;  // for the author
  bool alive = true;  // otherwise it is skipped

  virtual engine::Routine Run() = 0;

  std::string Serialize();              // its fields as the lines of a JSON object
  void Deserialize(const Json& entry);  // throws for a value that does not fit its field

  static std::string TextOf(const std::string& text);  // "@CODE" stands for that message

  static void Register();

 protected:
  // Between the steps the screen is barred. StartTutorial opens it, and wants FinishTutorial(true).
  static void StartTutorial();
  void FinishTutorial(bool pushBarrier);

  // Until `isThere`, or for three seconds.
  engine::RoutineHandle LookFor(std::function<bool()> isThere);
  // Ends a spotlight that is still up; takes a frame.
  engine::RoutineHandle SendEvent();
  void SwitchButtons(const std::vector<std::string>& names, bool on);
  // The player has left the road: no further step runs.
  void Abandon() { Owner().DestroyNow(); }
};
