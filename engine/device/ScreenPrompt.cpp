/*
 * Asks the player for a text with a box built from the engine's own widgets. Ask() starts the
 * routine Question, which waits until no other box is open, then makes a Box and hands it the
 * typing once per frame until a button or the return key has set the pressed caption. The box is
 * gone before the answer is called, so the answer may itself ask the next question.
 */
#include "engine/device/ScreenPrompt.h"

#include <memory>
#include <optional>
#include <utility>

#include "engine/draw/Texture.h"
#include "engine/frame/Callback.h"
#include "engine/frame/Schedule.h"
#include "engine/input/Input.h"
#include "engine/object/SceneObject.h"
#include "engine/screen/Camera.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Picture.h"

namespace engine {
namespace {

constexpr int kOverEverything = 1'000'000;
constexpr int kWidth = 560;
constexpr int kFarBeyondTheScreen = 5000;
constexpr Colour kShade{0, 0, 0, 0.6f};
constexpr Colour kPaper{0.98f, 0.93f, 0.83f, 1};
constexpr Colour kEdge{0.85f, 0.6f, 0.2f, 1};
constexpr Colour kField{1, 1, 1, 1};
constexpr Colour kButton{0.27f, 0.36f, 0.7f, 1};
constexpr Colour kInk{0.27f, 0.17f, 0.11f, 1};

// The box with its text and its buttons, while the player types.
class Box {
 public:
  Box(SceneObject& parent, const PromptQuestion& question) : text_(question.text) {
    SceneObject* object = SceneObject::Create("TextPrompt", &parent);
    object_ = object;
    object->Add<Panel>().SetDepth(kOverEverything);
    // So large that its collider also keeps touches from the game all around the box.
    Rectangle(*object, {}, kFarBeyondTheScreen, kFarBeyondTheScreen, kShade, 0);
    // Twelve more than the paper both ways, which leaves an edge of 6 on each side.
    Rectangle(*object, {}, kWidth + 12, 412, kEdge, 1);
    Rectangle(*object, {}, kWidth, 400, kPaper, 2);
    Rectangle(*object, {0, -30}, kWidth - 60, 56, kField, 3);
    Text(*object, {0, 160}, question.title, 30, 40);
    Text(*object, {0, 65}, question.message, 24, 120);
    field_ = &Text(*object, {0, -30}, "", 28, 40);
    AddButtons(*object, question.buttons);
    Input::SetTyping(true);
    isOpen = true;
    Show();
  }

  ~Box() {
    // This also runs if the routine is dropped while it waits, so that isOpen does not hold up
    // later questions for good.
    Input::SetTyping(false);
    isOpen = false;
    if (object_) object_->Destroy();
  }

  Box(const Box&) = delete;
  Box& operator=(const Box&) = delete;

  static inline bool isOpen = false;  // one at a time

  // The caption of the pressed button, once there is one.
  const std::optional<std::string>& Pressed() const { return *pressed_; }
  const std::string& GetText() const { return text_; }

  void TakeTyped() {
    // Without buttons first_ is empty, but the optional is set all the same, so the box still
    // closes.
    if (Input::TypeInto(text_)) *pressed_ = first_;
    if (!Input::TypedText().empty()) Show();
  }

 private:
  static Picture& Rectangle(SceneObject& parent, Vector3 place, int width, int height,
                            Colour colour, int depth) {
    SceneObject* object = SceneObject::Create("Box", &parent);
    object->SetLocalPosition(place);
    Picture& picture = object->Add<Picture>();
    picture.SetTexture(Texture::White());
    picture.SetSize(width, height);
    picture.SetColour(colour);
    picture.SetDepth(depth);
    // What lies below gets no touch.
    object->Add<BoxCollider>().size = {static_cast<float>(width), static_cast<float>(height), 0};
    return picture;
  }

  static Label& Text(SceneObject& parent, Vector3 place, const std::string& text, int size,
                     int height) {
    SceneObject* object = SceneObject::Create("Label", &parent);
    object->SetLocalPosition(place);
    Label& label = object->Add<Label>();
    // Titles, captions and what the player types appear just as they are.
    label.SetUsesMarkup(false);
    label.SetFontSize(size);
    label.SetSize(kWidth - 80, height);
    label.SetColour(kInk);
    // Above the shade at 0, the edge at 1, the paper at 2, and the field and buttons at 3.
    label.SetDepth(4);
    label.SetText(text);
    return label;
  }

  void AddButtons(SceneObject& parent, const std::vector<std::string>& captions) {
    first_ = captions.empty() ? "" : captions.front();
    const float width = static_cast<float>(kWidth - 60) / static_cast<float>(captions.size());
    // The centre of the first button, counted from the middle of the box. Two buttons get 250 each
    // and stand at -125 and 125; each is drawn 230 wide, which leaves a gap of 20.
    float x = (width - static_cast<float>(kWidth - 60)) / 2;
    for (const std::string& caption : captions) {
      SceneObject& object =
          Rectangle(parent, {x, -130}, static_cast<int>(width) - 20, 70, kButton, 3).Owner();
      object.name = caption;
      // The handler shares the pressed caption instead of pointing to the box, so it does not
      // depend on how long the box lives.
      object.Add<Button>().clicked.Add([pressed = pressed_, caption] { *pressed = caption; });
      Text(object, {}, caption, 26, 40).SetColour(kField);
      x += width;
    }
  }

  void Show() {
    // The underscore marks the cursor and goes to the label only; text_, which becomes the answer,
    // stays without it.
    if (field_) field_->SetText(text_ + "_");
  }

  Ref<SceneObject> object_;
  Ref<Label> field_;
  std::string text_;
  std::string first_;  // the caption that the return key stands for
  const std::shared_ptr<std::optional<std::string>> pressed_ =
      std::make_shared<std::optional<std::string>>();
};

// The parameters are taken by value because the routine goes on after its caller has returned;
// references could point to nothing by then.
Routine Question(Ref<SceneObject> parent, PromptQuestion question, TextPrompt::Answer answer) {
  std::string text;
  std::string button;
  while (Box::isOpen) co_await NextFrame();
  {
    // No wait lies between the test of isOpen and this line, so two questions in line cannot both
    // open a box.
    Box box(*parent, question);
    while (!box.Pressed()) {
      co_await NextFrame();
      box.TakeTyped();
    }
    // Copied out, since both texts go with the box at the end of this block.
    text = box.GetText();
    button = *box.Pressed();
  }
  answer(text, button);
}

}  // namespace

void ScreenPrompt::Ask(PromptQuestion question, Answer answer) {
  // Without a camera for widgets the box would have no parent, so the question goes to the base
  // class.
  const Camera* camera = Camera::ForWidgets();
  if (!camera) {
    TextPrompt::Ask(std::move(question), std::move(answer));
    return;
  }
  Schedule::StartForScene(Question(&camera->Owner(), std::move(question), std::move(answer)));
}

}  // namespace engine
