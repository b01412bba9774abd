// The steps in which the fairy speaks. A line may begin with these marks, in this order:
//
//   !  ends a spotlight     #  hides the picture     {Path}  shows one     @  a message code
//   follows

#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "engine/ui/Picture.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/tutorials/TutorialController.h"
#include "scripting/tutorials/steps/RegisterSteps.h"
#include "scripting/tutorials/steps/TutorialBehavior.h"
#include "services/dialogs/DialogShade.h"

namespace {

// Shared part of the two steps below. A step calls Prepare to hand over the lines, then PlayAs on
// the fairy, then Follow, which acts on the marks of the line she is at. marks_ and her messages
// are filled side by side, so that one line number fits both.
class FairyStep : public TutorialBehavior {
 public:
  std::vector<std::string> messages;

 protected:
  using Loading = engine::Stream<std::shared_ptr<engine::Texture>>;

  // A stream, because the picture may come some frames later; ShowPicture subscribes to it.
  virtual Loading LoadPicture(const std::string& path) {
    return ResourceCache::Load<engine::Texture>(path);
  }

  void Prepare(FairyDialogManager& fairy) {
    fairy.IsTutorial = true;
    fairy.IsOpenTutorial = false;
    fairy.ClearMessage();
    HidePicture();
    marks_.clear();
    for (std::string_view text : messages) {
      // TakeMarks shortens the text in place, so it must come before TextOf, which knows an @ only
      // as the first character. A line without marks gets an entry too, or the line numbers would
      // no longer fit.
      marks_.push_back(TakeMarks(text));
      fairy.AddMessage(TextOf(std::string(text)));
    }
  }

  // Acts on the marks of each line that the fairy comes to, until she has gone.
  engine::Routine Follow(engine::Ref<FairyDialogManager> fairy) {
    int seen = -1;
    while (fairy && fairy->Owner().IsActive()) {
      const int line = fairy->NowStringNo();
      // She can stay on one line for many frames. The event flag is written in each of them, so a
      // line without ! lowers it again, while pictures change only when a new line comes.
      if (line >= seen && line < std::ssize(marks_)) {
        const Marks& marks = marks_[static_cast<size_t>(line)];
        TutorialController::tutorialEvent = marks.isEvent;
        // Hiding goes first: with both marks the old picture goes at once and the new one appears
        // when loaded. Without # the old one stays until then.
        if (line > seen && marks.hidesPicture) HidePicture();
        if (line > seen && !marks.picture.empty()) ShowPicture(marks.picture);
        seen = line;
      }
      co_await engine::NextFrame();
    }
    HidePicture();
  }

 private:
  struct Marks {
    bool isEvent = false, hidesPicture = false;
    std::string picture;
  };

  // Cuts the marks off the front of the text. From "!#{img/a}@HI" the first two go singly; then
  // the brace closes at 6, the picture is the 5 characters "img/a", and "@HI" is left. Marks in
  // another order stay in the text.
  static Marks TakeMarks(std::string_view& text) {
    const auto take = [&](char mark) {
      if (!text.starts_with(mark)) return false;
      text.remove_prefix(1);
      return true;
    };
    Marks marks;
    marks.isEvent = take('!');
    marks.hidesPicture = take('#');
    // Without a closing brace the test fails before take is called, so the { is kept as part of
    // the line.
    if (const size_t close = text.find('}'); close != std::string_view::npos && take('{')) {
      marks.picture = text.substr(0, close - 1);
      text.remove_prefix(close);
    }
    return marks;
  }

  void ShowPicture(const std::string& path) {
    // Drops an earlier load, which could otherwise arrive late and replace this picture.
    loading_.Dispose();
    loading_ = LoadPicture(path).Subscribe([](const std::shared_ptr<engine::Texture>& texture) {
      // Looked up on arrival, as the image may have changed since the request. It is switched on
      // only when it has its new texture.
      engine::SceneObject* image = TutorialController::dialogImage();
      auto* picture = image ? image->Get<engine::Picture>() : nullptr;
      if (!picture || !texture) return;
      picture->SetTexture(texture);
      picture->MakePixelPerfect();
      image->SetActive(true);
    });
    loading_.EndWith(this);
  }

  void HidePicture() {
    // A picture still on its way would otherwise turn up after it was hidden.
    loading_.Dispose();
    if (engine::SceneObject* image = TutorialController::dialogImage()) image->SetActive(false);
  }

  std::vector<Marks> marks_;
  engine::Subscription loading_;
};

struct TutorialFairyDialog : FairyStep {
  bool waitDialog = true;
  float beforeWaitTime = 0, afterWaitTime = 0;
  bool isSkipMode = true;

  // While the lesson waits for her, the screen behind her stays barred. It could be touched for a
  // moment when she has gone, and the next step would not find what it frames.
  engine::Routine Run() override {
    if (!waitDialog) StartTutorial();
    {
      const DialogShade::NextAwaited words;
      co_await LookFor([] { return TutorialController::fairyDialog() != nullptr; });
    }
    const engine::Ref<FairyDialogManager> fairy = TutorialController::fairyDialog();
    if (!fairy) co_return FinishTutorial(!waitDialog);

    Prepare(*fairy);
    // The next step may start while she speaks. Nobody follows her lines in this case, so their
    // marks are cut off but not acted on.
    if (!waitDialog) FinishTutorial(true);
    if (beforeWaitTime > 0) co_await StartRoutine(BarredFor(beforeWaitTime));
    // Checked again, since she may have gone during the wait.
    if (fairy) fairy->PlayAs({.hasCloseButton = isSkipMode, .canBeHurried = isSkipMode});
    if (waitDialog) co_await StartRoutine(Follow(fairy));
    const DialogShade::NextAwaited next;
    if (afterWaitTime > 0) co_await StartRoutine(BarredFor(afterWaitTime));
    if (waitDialog) FinishTutorial(false);
    co_await engine::NextFrame();  // until the next step has begun
  }

  // Adds a barrier of its own and takes it off again, so those pushed by others are left as they
  // were.
  static engine::Routine BarredFor(float seconds) {
    TutorialController::PushScreenBarrierActive(true);
    co_await engine::Seconds(seconds);
    TutorialController::PopScreenBarrierActive();
  }
};

// Shows a dialog and finishes. Once that has called OnClosed, the fairy speaks and the whole
// tutorial ends.
struct IntroductionOfTutorial : FairyStep {
  std::string dialogName;
  bool onClosed = false;

  // Its pictures are part of the program.
  Loading LoadPicture(const std::string& path) override {
    return Loading::Of(engine::Resources::Load<engine::Texture>(path));
  }

  void OnClosed() { onClosed = true; }
  void DestroyThis() {
    TutorialController::ExitTutorial();
    Owner().Destroy();
  }

  engine::Routine Run() override {
    StartTutorial();
    const engine::Ref<engine::SceneObject> dialog = Util::UIFindName(dialogName);
    if (dialog) dialog->SetActive(true);
    FinishTutorial(true);
    // A dialog that is missing, or is switched off without calling OnClosed, ends the wait too.
    co_await engine::Until([&] { return onClosed || !dialog || !dialog->IsActive(); });

    if (FairyDialogManager* fairy = TutorialController::fairyDialog()) {
      Prepare(*fairy);
      fairy->PlayAs({});
      co_await StartRoutine(Follow(fairy));
    }
    if (auto* confirmation = Util::UIFindName("Panel(80_System)/TutorialEndConfirmDialog")) {
      confirmation->SetActive(true);
    }
    DestroyThis();
  }
};

}  // namespace

// The fields listed are those that Serialize writes and Deserialize reads, so onClosed, which
// belongs to a single run, is left out.
void RegisterFairySteps() {
  engine::Registry::Class<TutorialFairyDialog, TutorialBehavior>("TutorialFairyDialog")
      .Fields<&TutorialFairyDialog::messages, &TutorialFairyDialog::waitDialog,
              &TutorialFairyDialog::beforeWaitTime, &TutorialFairyDialog::afterWaitTime,
              &TutorialFairyDialog::isSkipMode>();
  engine::Registry::Class<IntroductionOfTutorial, TutorialBehavior>("IntroductionOfTutorial")
      .Fields<&IntroductionOfTutorial::dialogName, &IntroductionOfTutorial::messages>()
      .Operations<&IntroductionOfTutorial::OnClosed, &IntroductionOfTutorial::DestroyThis>();
}
