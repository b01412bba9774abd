// Opens and closes frames.

#include "services/screens/WindowManager.h"

#include "contentstore/ResourceCache.h"
#include "engine/frame/Callback.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Widget.h"
#include "foundation/ObservableExtension.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "services/device/Browser.h"
#include "services/ports/HomeController.h"
#include "services/screens/DialogManager.h"
#include "services/screens/DummyFrame.h"
#include "services/screens/FrameUrl.h"

using engine::Done;
using engine::SceneObject;
using engine::Unit;

namespace {

// Runs under the screen lock, from now on until it is over or the window manager is destroyed. Late
// subscribers get the result as well.
template <class T>
engine::Stream<T> Start(WindowManager& manager, const engine::Stream<T>& change) {
  // The change is subscribed to below, at once, so it runs even when the caller drops the returned
  // stream; this subject passes the outcome on.
  engine::ResultSubject<T> result;
  const auto failed = [result, owner = &manager.Owner()](std::exception_ptr error) {
    // With subscribers the error is theirs to handle. Without any it would go unnoticed, so it is
    // reported here.
    if (!result.HasSubscribers()) engine::ReportError(error, "change of frames", owner);
    result.Fail(error);
  };
  ObservableExtension::ScreenLock(change)
      .Subscribe([result](const T& value) { result.Emit(value); }, failed)
      .EndWith(&manager);
  return result;
}

void OpenWebPage(const std::string& url, const FrameOption::UrlParam& query) {
  HomeController* home = Port<HomeController>::Find();
  const auto target = query.find("_target");
  // The page opens inside the game only while the home scene is up and the address does not ask
  // otherwise: "?_target=blank" goes to the browser, as does everything when there is no home
  // controller.
  if (!home || (target != query.end() && target->second == "blank")) {
    return OpenInBrowser(url);
  }
  const auto title = query.find("title");
  home->OpenWebView(url, title == query.end() ? StringManager::T("System:PORTAL_INFORMATION")
                                              : PercentDecoded(title->second));
}

}  // namespace

// --- calls for the window manager of the scene ---

WindowManager& WindowManager::Get() {
  // For calls that make no sense without a manager. Those that may come in any scene, such as
  // PopFrame and HasFrame, test Instance() themselves and do nothing or answer false.
  WindowManager* manager = Instance();
  if (!manager) throw engine::MissingReference();
  return *manager;
}

// Two changes run here, one inside the other: the outer one makes the object and ends by giving it
// to the caller, while DoPushFrame starts its own for the steps and the slide. Whoever gets the
// object must not take the frame as shown yet.
engine::Stream<WindowManager::SceneObjectRef> WindowManager::PushFrame(const std::string& url,
                                                                       FrameOptionPointer opt) {
  const FrameUrl parsed(url);
  if (parsed.IsWeb()) {
    OpenWebPage(url, parsed.query);
    return engine::Stream<SceneObjectRef>::Of(nullptr);
  }
  if (!opt) opt = GetDefaultOption();
  // The caller's option is changed in place and then kept by the frame, so two frames should not
  // share one; Clone makes another.
  parsed.WriteTo(*opt);
  WindowManager& manager = Get();
  // Known runs while the arguments are built, so an unknown template throws out of PushFrame
  // itself and not through the stream.
  return Start(manager,
               ResourceCache::Create(Known(opt->Name)).Map([&manager, opt](SceneObjectRef panel) {
                 panel->SetActive(false);
                 manager.DoPushFrame(panel, opt);
                 return panel;
               }));
}

const std::string& WindowManager::Known(const std::string& resource) {
  if (!ResourceCache::Exists(resource)) throw engine::Error("Cannot find resource " + resource);
  return resource;
}

void WindowManager::PushFrame(SceneObjectRef panel, FrameOptionPointer opt) {
  Get().DoPushFrame(panel, std::move(opt));
}

engine::Stream<engine::Value> WindowManager::PushFrameL(const std::string& url,
                                                        FrameOptionPointer opt) {
  return PushFrame(url, std::move(opt)).As<engine::Value>();
}

void WindowManager::PushDummyFrame(const std::string& url) { Get().DoPushDummyFrame(url); }

void WindowManager::PushOldTypeFrame(SceneObjectRef panel, FrameOptionPointer opt) {
  Get().DoPushOldTypeFrame(panel, std::move(opt));
}

void WindowManager::PopFrame(FrameOptionPointer) {
  // An open dialog takes precedence and the stack is left as it is. An empty stack needs no test
  // here, since DoPopFrame returns at once.
  if (DialogManager::HasDialog()) {
    CloseModalFrame();
  } else if (WindowManager* manager = Instance()) {
    manager->DoPopFrame();
  }
}

void WindowManager::ClearAllFrame(FrameOptionPointer) {
  if (WindowManager* manager = Instance()) manager->DoClearAllFrame();
}

bool WindowManager::HasFrame() {
  const WindowManager* manager = Instance();
  return manager && !manager->frameStack.empty();
}

bool WindowManager::IsOnTop(const SceneObjectRef& panel) {
  // HasFrame comes before Get, which would throw in a scene without a manager. A closing frame
  // fails the comparison from the start of its closing, because TakeTop has removed it from the
  // stack.
  return panel && HasFrame() && Get().Top()->Panel == panel;
}

WindowManager::FrameOptionPointer WindowManager::GetDefaultOption() {
  auto option = std::make_shared<FrameOption>();
  // FrameOption itself starts with None, so an option that the caller constructs does not slide
  // unless its Style is set.
  option->Style = TransitionStyle::Slide;
  return option;
}

// --- changes of the stack ---

WindowManager::Step WindowManager::DoPushFrame(SceneObjectRef panel, FrameOptionPointer opt) {
  panel->SetParent(rootWindow.Get(), engine::Keep::LocalValues);
  panel->SetLocalScale({1, 1, 1});
  panel->SetLocalPosition({});
  ResizeBorder(*panel);

  // Must be read before the insertion, after which Top() is the new frame. It is null when the
  // stack was empty.
  const Frame covered = Top();
  const Frame frame = NewFrame(panel, std::move(opt));
  // On the stack before its first step runs, so a screen that asks HasFrame or IsOnTop while it
  // starts already finds itself there.
  frameStack.insert(frameStack.begin(), frame);

  // The covered frame is deactivated last, since it can still be seen while the new one comes in.
  // DropFrame stands after the start and the activation, so only a failure in those two takes the
  // frame off again; a later one leaves it on the stack.
  return Start(*this,
               Done()
                   .Then([=, this](Unit) { return StartFrame(frame); })
                   .Then([=, this](Unit) { return ActivateFrame(frame); })
                   .OnError([=, this](std::exception_ptr) { DropFrame(frame); })
                   .Then([=, this](Unit) { return Fadein(frame, covered); })
                   .Then([=, this](Unit) { return covered ? DeactivateFrame(covered) : Done(); })
                   .Map([=](Unit) {
                     Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnPushFrame", {frame});
                     return Unit();
                   }));
}

// Of a frame that has failed before it was shown.
void WindowManager::DropFrame(const Frame& frame) {
  // Removes the frame by identity and not from the front, because another may have been pushed
  // over it meanwhile.
  std::erase(frameStack, frame);
  if (frame->Panel && !frame->Option->DontDestroy) frame->Panel->Destroy();
}

WindowManager::Step WindowManager::DoPopFrame() {
  if (frameStack.empty()) return Done();
  // The stack changes now and the steps follow later. With A over B, A is closed and B is on top
  // at once, so a second call before the slide is over closes B.
  const Frame closed = TakeTop();
  const Frame uncovered = Top();

  // The uncovered frame is activated before the other fades out, so that it is ready when it comes
  // into view. The closed one is destroyed only after its deactivation, and the script hook runs
  // last. When the last frame closes, uncovered is null and nothing is activated.
  return Start(*this, Done()
                          .Then([=, this](Unit) {
                            Tell(closed, "BeforeFrameFinish");
                            return uncovered ? ActivateFrame(uncovered) : Done();
                          })
                          .Then([=, this](Unit) { return Fadeout(uncovered, closed); })
                          .Then([=, this](Unit) { return DeactivateFrame(closed); })
                          .Then([=, this](Unit) { return DestroyFrame(closed); })
                          .Map([=, this](Unit) {
                            UpdateBackKey();
                            Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnPopFrame", {closed});
                            return Unit();
                          }));
}

void WindowManager::DoPushDummyFrame(const std::string& url) {
  if (!frameStack.empty()) return;
  SceneObject* panel = SceneObject::Create("DummyFrame");
  panel->Add<engine::Panel>();
  panel->Add<DummyFrame>();
  // The base gets no start and no activation here. DummyFrame's OnFrameActivate therefore runs
  // only when a frame above is closed, not when the stack is set up.
  frameStack.push_back(NewFrame(panel, nullptr));
  Top()->Option->Name = url;
}

void WindowManager::DoPushOldTypeFrame(SceneObjectRef panel, FrameOptionPointer opt) {
  if (!frameStack.empty()) return;
  frameStack.push_back(NewFrame(panel, std::move(opt)));
  FrameOption& option = *Top()->Option;
  option.FrameType = FrameType::OldType;
  // The panel stays where the scene has it, unlike in DoPushFrame, so its present position is
  // noted as its resting place. The header texts are noted too, as they stand at this moment.
  option.BasePosition = panel->LocalPosition();
  option.Background = "home";
  if (HomeController* home = Port<HomeController>::Find()) {
    option.HeaderTitle = home->HeaderTitle();
    option.HeaderDesc = home->Guide();
  }
}

WindowManager::Frame WindowManager::TakeTop() {
  // The stack must not be empty; both callers check that. The frame moves to leaving, so that
  // OnQuit can still finish it when the game ends in the middle of the closing.
  const Frame top = Top();
  frameStack.erase(frameStack.begin());
  leaving.push_back(top);
  return top;
}

// Covered frames are inactive already, and nobody sees them: only the top one slides out.
void WindowManager::DoClearAllFrame() {
  // The loop does not wait for the steps: the stack is empty when it ends, while the top frame may
  // still be sliding out. The frames in between are never activated.
  for (bool isTop = true; !frameStack.empty(); isTop = false) {
    const Frame frame = TakeTop();
    Tell(frame, "BeforeFrameFinish");
    Step closing = Done();
    if (isTop) {
      closing =
          closing.Then([=, this](Unit) { return Fadeout(nullptr, frame); }).Then([=, this](Unit) {
            return DeactivateFrame(frame);
          });
    }
    closing.Then([=, this](Unit) { return DestroyFrame(frame); }).Subscribe().EndWith(this);
  }
}

// Whoever ends the game leaves what is open: the last steps of a frame save what was changed there.
// Nothing slides out any more.
void WindowManager::OnQuit() {
  // The order matters: DoClearAllFrame also puts its frames into leaving, so the loop over leaving
  // has to come first or those frames would be finished twice. It runs over a copy, which stays
  // whole if finishing a frame changes the list.
  LeaveModalFrames();
  for (const Frame& frame : std::vector(leaving)) DestroyFrame(frame).Subscribe().EndWith(this);
  // Only the top frame needs this, as DoClearAllFrame fades out no other.
  if (const Frame top = Top()) top->Option->Style = TransitionStyle::None;
  DoClearAllFrame();
}

// Goes through PopFrame and not DoPopFrame, so that an open dialog comes before the frames.
void WindowManager::OnBackKeyPushed() { PopFrame(); }

WindowManager::Frame WindowManager::NewFrame(SceneObjectRef panel, FrameOptionPointer opt) {
  // Every frame gets an option here, which is why the code above uses Option without testing it.
  return std::make_shared<FrameInfo>(FrameInfo{panel, opt ? std::move(opt) : GetDefaultOption()});
}

// --- for layouts and scripts ---

void WindowManager::Register() {
  using engine::Registry;
  using engine::Taking;
  using Option = FrameOptionPointer;
  using Text = const std::string&;
  // FrameWindowBase names this class as its base when it registers. Functions with overloads are
  // registered one by one below, where Taking picks the overload by its parameters; both then
  // share one name for scripts.
  Registry::Class<IFrameWindow, engine::Component>("WindowManager+IFrameWindow").ForScripts();
  Registry::Class<FrameInfo>("WindowManager+FrameInfo")
      .ForScripts()
      .Fields<&FrameInfo::Panel, &FrameInfo::Option>();
  Registry::Class<LockScreenOption>("WindowManager+LockScreenOption")
      .ForScripts()
      .Constructor<>()
      .Fields<&LockScreenOption::UnlockOnTap, &LockScreenOption::OnClick,
              &LockScreenOption::OnUnlock>();
  Registry::Class<WindowManager, engine::Component>("WindowManager")
      .ForScripts()
      .Fields<&WindowManager::rootWindow, &WindowManager::backgrounds, &WindowManager::mainBg,
              &WindowManager::ScreenBorder, &WindowManager::backButton>()
      .Operation<Taking<Text, Option>(&WindowManager::PushFrame)>("PushFrame")
      .Operation<Taking<SceneObjectRef, Option>(&WindowManager::PushFrame)>("PushFrame")
      .Operations<&WindowManager::PushFrameL, &WindowManager::PushDummyFrame,
                  &WindowManager::PushOldTypeFrame, &WindowManager::PopFrame,
                  &WindowManager::ClearAllFrame, &WindowManager::HasFrame,
                  &WindowManager::GetDefaultOption, &WindowManager::OnBackKeyPushed,
                  &WindowManager::ShowModalFrame, &WindowManager::ShowModalFrameL,
                  &WindowManager::CloseModalFrame>()
      .Operation<Taking<SceneObjectRef>(&WindowManager::ShowModal)>("ShowModal")
      .Operation<Taking<Text>(&WindowManager::ShowModal)>("ShowModal")
      .Operations<&WindowManager::ShowModalGenericDialog, &WindowManager::ShowDialog,
                  &WindowManager::ShowDialogL, &WindowManager::LockScreen,
                  &WindowManager::UnlockScreen, &WindowManager::IsScreenLocked,
                  &WindowManager::OnLockScreenClick>()
      .Operation<Taking<Text>(&WindowManager::ChangeBackground)>("ChangeBackground")
      .Operation<Taking<Text, engine::Colour>(&WindowManager::ChangeBackground)>(
          "ChangeBackground");
}
