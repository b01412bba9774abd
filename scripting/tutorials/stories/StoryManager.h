#pragma once

// Stories are short scenes of the fairy that play at fixed moments: "SO:A000001" when area 1 opens,
// "SO:D…" before a dungeon, "SO:S…" on a floor, "SO:H…" at home. The list in the options tells the
// main story again. Both scenes have `object StoryManager from Story/StoryManager`; the home scene
// also `object Panel(StoryList) from Story/StoryList`.

#include <functional>
#include <string>

#include "foundation/scene/Singletons.h"

class FairyDialogManager;

class StoryManager : public ScnSingleton<StoryManager> {
 public:
  engine::Ref<FairyDialogManager> fairyDialog;  // none: that of the scene
  engine::Ref<engine::SceneObject> objectStroyList;

  // Plays the first that there is: the script function "Story.A000001", the list of steps in the
  // code's message text, the template "Story/StoryObjectA000001". False when there is none. Only a
  // script calls `callback`, at its end. The text "EMPTY" counts as a story, and plays nothing.
  bool MakeStory(const std::string& story_name, std::function<void()> callback = {});
  void DestroyChild();  // ends the story objects, and returns to the panel that they interrupted
  void DestroyChildOnly();  // stays where it is

  void OpenStoryList();
  void CloseStoryList();
  void PlayStory(int stage_no);  // the lines "Story:S0301", "Story:S0302", …
  void PlayEventStory(int event_id);
  void PlayStoryByButton();  // whose name ends in the two digits of the stage
  void PlayEventStoryByButton() { PlayEventStory(1001); }

  static void Register();

 private:
  void PlayLines(const std::string& prefix, bool isTutorial);
};
