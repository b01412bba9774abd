#pragma once

// A window with a title and a list of buttons: developers' menus, and the choices of the first
// start. What it does is up to the buttons' callbacks:
//
//   DebugPanel& menu = DebugPanel::Create("Cheats", engine::Scenes::Find("Camera"));
//   menu.HistoryCount = 5;
//   menu.AddButton("Heal", [] { Heal(); });
//
// It remembers the labels that were pressed last. When a panel of the same title gets a button with
// such a label, the button stands once more at the top, in yellow.

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"

class DebugButton;

class DebugPanel : public engine::Component {
 public:
  using Action = std::function<void()>;

  struct ButtonInfo {
    engine::Ref<DebugButton> Button;
    std::string Text;
    int32_t SortKey;
    Action Callback;
  };

  // Throws when the program has no template for it.
  static DebugPanel& Create(const std::string& title, engine::SceneObject* parent);
  // The same with another template.
  static DebugPanel& CreateFrom(std::string_view path, const std::string& title,
                                engine::SceneObject* parent);

  std::string Title() const { return TitleLabel->Text(); }
  void SetTitle(const std::string& title) { TitleLabel->SetText(title); }

  void AddButton(const std::string& text, Action callback);
  void Click(int32_t index);  // in the order of adding; the yellow ones count, each after its own
  void Close();
  void OnBackButtonPushed() { Close(); }
  void Show(bool visible) { Owner().SetActive(visible); }
  void RequireChoice();  // takes its back button away

  const std::vector<std::string>& History();  // the newest first

  engine::Ref<engine::Panel> ScrollView;
  engine::Ref<engine::SceneObject> View;  // the buttons stand below it
  engine::Ref<engine::Widget> Dragger;    // where the list can be dragged
  engine::Ref<engine::Label> TitleLabel;
  std::vector<ButtonInfo> Buttons;
  Action OnClose;
  int32_t HistoryCount = 0;  // how many labels it remembers
  int32_t RowSize = 64;
  bool IsClosed = false;

  static std::string Encode(std::string_view text);  // in Base64
  static std::string Decode(std::string_view text);

  void OnStart() override;
  void OnLateFrame() override;

  static void Register();

 private:
  ButtonInfo& AddButtonInfo(const std::string& text, Action callback);
  void AddHistory(const std::string& text);
  void RelocateButtons();
  std::string HistoryKey() const;
  std::vector<ButtonInfo> ButtonsCopy() const { return Buttons; }  // scripts add by AddButton

  std::optional<std::vector<std::string>> history_;
};
