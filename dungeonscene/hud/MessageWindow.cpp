/*
 * Shows the newest messages and holds them briefly before the next change. The setters store the
 * wrapped text, which goes to the label at once if that is empty, and otherwise when OnFrame finds
 * the holding time over. Texts set in between replace each other, so only the last is shown.
 * ShowText then has FitPlate shrink or grow the plate.
 */
#include "dungeonscene/hud/MessageWindow.h"

#include "engine/frame/Beats.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "services/text/JapaneseHyphenation.h"
#include "services/widgets/Parts.h"

void MessageWindow::SetMessageText(const std::string& text) {
  messageText = JapaneseHyphenation().Convert(text, 20, 3);
  FillEmptyPlate();
}

void MessageWindow::SetMessageText28(const std::string& text) {
  messageText = JapaneseHyphenation().Convert(text, 28, 3);
  messageText.erase(messageText.find_last_not_of('\n') + 1);  // that window is only two lines high
  FillEmptyPlate();
}

void MessageWindow::FillEmptyPlate() {
  if (parts::Part<engine::Label>(*labelObject).Text().empty() && IsActiveAndEnabled()) ShowText();
}

void MessageWindow::OnFrame() {
  if (viewCount > 0) {
    viewCount -= engine::Beats::Passed();
  } else {
    ShowText();
  }
}

void MessageWindow::ShowText() {
  auto& label = parts::Part<engine::Label>(*labelObject);
  if (label.Text() == messageText) return;
  viewCount = 4;
  label.SetText(messageText);

  // Where the label breaks the lines, three messages can be too many: the oldest give way.
  for (size_t end; !label.Fits() && (end = messageText.find('\n')) != std::string::npos;) {
    // messageText itself is shortened along with the label. If they differed, the comparison above
    // would fail and the text would be set anew each time the wait ends.
    label.SetText(messageText.erase(0, end + 1));
  }
  FitPlate(label);
}

// Its lower edge stays where it is, and so does the text below the upper one.
void MessageWindow::FitPlate(engine::Label& label) {
  auto& plate = parts::Part<engine::Sprite>(Owner());
  // Taken once, before the first change of height; later heights are results of this method.
  if (fullHeight == 0) fullHeight = plate.Height();
  const std::string text = label.Text();
  // Trailing line breaks would count as printed height, so they are left out for measuring and put
  // back afterwards.
  label.SetText(text.substr(0, text.find_last_not_of('\n') + 1));
  const int lines = static_cast<int>(label.PrintedSize().y);
  label.SetText(text);

  // With a full height of 100, a label of 60 and 37 of print, 23 is rounded down to 22 and the
  // plate becomes 78.
  const int height = fullHeight - (label.Height() - lines) / 2 * 2;  // even, to keep letters sharp
  // Half the difference, here 11. It is negative when the plate grows, and both objects then move
  // up again.
  const float sunk = static_cast<float>(plate.Height() - height) / 2;
  plate.SetHeight(height);
  for (engine::SceneObject* object : {&Owner(), &label.Owner()}) {
    object->SetLocalPosition(object->LocalPosition() - engine::Vector3{0, sunk, 0});
  }
}

void MessageWindow::OnDisable() {
  messageText.clear();
  // The empty label also lets the next message appear without waiting for viewCount.
  if (labelObject) parts::Part<engine::Label>(*labelObject).SetText("");
}

void MessageWindow::Register() {
  using C = MessageWindow;
  engine::Registry::Class<C, engine::Component>("MessageWindow")
      .ForScripts()
      .Fields<&C::labelObject>()
      .Property<&C::MessageText, &C::SetMessageText>("MessageText")
      .Property<&C::MessageText, &C::SetMessageText28>("MessageText28");
}
