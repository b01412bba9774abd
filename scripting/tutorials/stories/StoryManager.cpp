/*
 * Starts stories by code and retells the main story from a list. MakeStory hands the code to a
 * script thread or creates a story object under the owner, where DestroyChildOnly later finds it.
 * For the list, PlayStoryByButton turns the pressed button's name into a stage, and PlayStory
 * turns that into a text prefix. PlayLines collects the numbered texts with that prefix and gives
 * them to the fairy's dialog.
 */
#include "scripting/tutorials/stories/StoryManager.h"

#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "engine/ui/Button.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/host/ScriptMachine.h"
#include "scripting/tutorials/TutorialController.h"
#include "services/ports/HomeController.h"
#include "services/sound/SoundManager.h"

bool StoryManager::MakeStory(const std::string& story_name, std::function<void()> callback) {
  // Cuts off a lead such as "SO:", so "SO:A000001" gives "A000001". A name with nothing after it
  // is no story.
  constexpr size_t kPrefix = 3;
  if (story_name.size() <= kPrefix) return false;
  const std::string id = story_name.substr(kPrefix);
  ScriptMachine* scripts = ScriptMachine::Instance();
  if (scripts && scripts->HasFunction("Story." + id)) {
    scripts->ExecuteThread("Story." + id, {}, std::move(callback));
    return true;
  }

  const std::string steps =
      StringManager::Has(story_name) ? StringManager::GetString(story_name) : "";
  if (steps == "EMPTY") return true;
  // Without steps the id picks a template of its own. With steps the plain "Story/StoryObject" is
  // created, and its runner loads them below.
  engine::SceneObject* story =
      engine::Resources::Create("Story/StoryObject" + (steps.empty() ? id : ""), &Owner());
  if (!story) return false;
  Util::clearTransform(*story);
  if (auto* runner = story->Get<TutorialController>()) {
    runner->isStory = true;
    // The story may outlast this manager, so the callback holds a reference and tests it before
    // use.
    runner->onStoryEnded = [self = engine::Ref(this)] {
      if (self) self->DestroyChildOnly();
    };
    if (!steps.empty()) runner->LoadJsonFromStringData(story_name);
  }
  // Comes last, so that the runner has its flag, its callback and its steps by the time it is
  // activated.
  story->SetActive(true);
  return true;
}

void StoryManager::DestroyChild() {
  DestroyChildOnly();
  Port<HomeController>::Get().ReturnFromStory();
}

void StoryManager::DestroyChildOnly() {
  TutorialController::ExitTutorial();
  // Takes every child of the owner for a story, so nothing that should last may be placed under
  // it.
  for (engine::SceneObject* story : Owner().Children()) story->Destroy();
}

void StoryManager::OpenStoryList() {
  SoundManager::PlaySE("button_home");
  HomeController& home = Port<HomeController>::Get();
  home.updateHeader(StringManager::T("System:STORY_MANAGER_TITLE"));
  home.SetGuide("");
  home.SetBackButton(true);
  objectStroyList->SetActive(true);
}

// Puts back the title and guide of the options, which OpenStoryList replaced.
void StoryManager::CloseStoryList() {
  HomeController& home = Port<HomeController>::Get();
  home.updateHeader(StringManager::T("System:OPTION_TITLE"));
  home.SetGuide(StringManager::T("System:OPTION_INFO"));
  home.SetBackButton(false);
  objectStroyList->SetActive(false);
}

void StoryManager::PlayStory(int stage_no) {
  // The 0 is fixed text and no padding: stage 3 gives "Story:S03", to which PlayLines adds "01",
  // "02" and so on.
  PlayLines("Story:S0" + std::to_string(stage_no), true);
}

void StoryManager::PlayEventStory(int event_id) {
  PlayLines("Story:SE" + std::to_string(event_id), false);
}

void StoryManager::PlayStoryByButton() {
  const std::string& name = engine::Button::Pressed().Owner().name;
  // The minimum keeps the start from going below zero for names shorter than two characters.
  // "Stage03" gives "03", and "7" stays "7".
  const auto stage = ToInt32(name.substr(name.size() - std::min<size_t>(name.size(), 2)));
  if (!stage) throw engine::Error("the name of a story's button ends in no number: " + name);
  PlayStory(*stage);
}

void StoryManager::PlayLines(const std::string& prefix, bool isTutorial) {
  if (!fairyDialog) fairyDialog = FairyDialogManager::Instance();
  Port<HomeController>::Get().SetGuide("");
  fairyDialog->IsTutorial = isTutorial;
  std::vector<std::string> lines;
  // The numbers must run on without a gap: if 03 is missing, 04 is not reached. Lines after 99 are
  // not looked for.
  for (int i = 1; i <= 99; ++i) {
    const std::string code = prefix + (i < 10 ? "0" : "") + std::to_string(i);
    if (!StringManager::Has(code)) break;
    lines.push_back(StringManager::GetString(code));
  }
  fairyDialog->Say(lines, true);
}

void StoryManager::Register() {
  using Self = StoryManager;
  engine::Registry::Class<Self, engine::Component>("StoryManager")
      .ForScripts()
      .Property<&Self::Instance>("Instance")
      .Fields<&Self::fairyDialog, &Self::objectStroyList>()
      .Operations<&Self::MakeStory, &Self::DestroyChild, &Self::DestroyChildOnly,
                  &Self::OpenStoryList, &Self::CloseStoryList, &Self::PlayStory,
                  &Self::PlayEventStory, &Self::PlayStoryByButton, &Self::PlayEventStoryByButton>();
}
