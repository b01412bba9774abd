/*
 * Builds a titled list of buttons from templates and keeps the labels pressed last in the
 * preferences. AddButton creates a row, adds a second one if the history has its label, and lays
 * out all rows anew. A press stores the label and then runs the callback. The title is part of the
 * storage key and the history is read only once, so the title has to be set before the first
 * button, as CreateFrom does.
 */
#include "services/developer/DebugPanel.h"

#include <algorithm>
#include <utility>

#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "engine/system/Error.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "foundation/cipher/Base64.h"
#include "foundation/scene/Util.h"
#include "foundation/text/Text.h"
#include "masterdata/TavrolinUtil.h"
#include "services/developer/DebugButton.h"

namespace {

// Ordinary rows have keys from 0 up, so remembered ones sort before them as long as fewer than
// 1000 labels are kept.
constexpr int kHistoryBeforeAll = -1000;
constexpr engine::Colour kRemembered{1, 235 / 255.0f, 4 / 255.0f, 1};
constexpr int kDraggedPerRow = 64;

}  // namespace

DebugPanel& DebugPanel::Create(const std::string& title, engine::SceneObject* parent) {
  return CreateFrom("Common/DebugPanel", title, parent);
}

DebugPanel& DebugPanel::CreateFrom(std::string_view path, const std::string& title,
                                   engine::SceneObject* parent) {
  engine::SceneObject* object = TavrolinUtil::CreateObjectFromResource(path, parent);
  DebugPanel* panel = object ? object->Get<DebugPanel>() : nullptr;
  if (!panel) throw engine::Error("There is no template of the panel");
  panel->SetTitle(title);
  return *panel;
}

void DebugPanel::AddButton(const std::string& text, Action callback) {
  // Passes a copy, because the remembered row may need the callback as well.
  AddButtonInfo(text, callback);
  const std::vector<std::string>& history = History();
  const auto remembered = std::find(history.begin(), history.end(), text);
  if (remembered != history.end()) {
    // The reference points into Buttons and holds only until the next row is added.
    ButtonInfo& copy = AddButtonInfo(text, std::move(callback));
    // The newest label gets -1000, the one before it -999, so the yellow rows stand in the order
    // of the history.
    copy.SortKey = kHistoryBeforeAll + static_cast<int32_t>(remembered - history.begin());
    copy.Button->Owner().Get<engine::Button>()->SetNormalColour(kRemembered);
  }
  RelocateButtons();
}

DebugPanel::ButtonInfo& DebugPanel::AddButtonInfo(const std::string& text, Action callback) {
  engine::SceneObject* object =
      TavrolinUtil::CreateObjectFromResource("Common/DebugButton", View.Get());
  DebugButton* row = object ? object->Get<DebugButton>() : nullptr;
  if (!row) throw engine::Error("There is no template of the panel's buttons");
  row->Label->SetText(text);
  object->Get<engine::Button>()->clicked.Add([this, text, callback] {
    // Stored first, so the label is remembered even if the callback closes the panel or throws.
    AddHistory(text);
    if (callback) callback();
  });
  // The key is the row's index in Buttons, remembered rows included. If the first button is also
  // remembered, its copy takes index 1 and the next button gets key 2.
  const auto count = static_cast<int32_t>(Buttons.size());
  return Buttons.emplace_back(ButtonInfo{row, text, count, std::move(callback)});
}

void DebugPanel::RelocateButtons() {
  // Sorts pointers and leaves Buttons in the order of adding, which Click's index relies on.
  std::vector<const ButtonInfo*> rows;
  for (const ButtonInfo& info : Buttons) rows.push_back(&info);
  std::stable_sort(rows.begin(), rows.end(), [](const ButtonInfo* a, const ButtonInfo* b) {
    return a->SortKey < b->SortKey;
  });
  // Rows go downwards from the top: 0, -64, -128 with a RowSize of 64.
  int32_t y = 0;
  for (const ButtonInfo* row : rows) {
    row->Button->Owner().SetLocalPosition({0, static_cast<float>(y), 0});
    y -= RowSize;
  }
}

void DebugPanel::Click(int32_t index) {
  if (index < 0 || index >= static_cast<int32_t>(Buttons.size())) {
    throw engine::Error("The panel has no such button");
  }
  Buttons[static_cast<size_t>(index)].Button->Owner().Get<engine::Button>()->OnClick();
}

void DebugPanel::Close() {
  // The flag is set before OnClose runs, so a Close from inside that callback returns at once and
  // OnClose runs only once.
  if (std::exchange(IsClosed, true)) return;
  if (OnClose) OnClose();
  Owner().Destroy();
}

void DebugPanel::RequireChoice() {
  if (engine::SceneObject* back = Util::FindByName(Owner(), "BackButton")) back->SetActive(false);
}

std::string DebugPanel::HistoryKey() const { return "DEBUG_MENU:" + Encode(Title()); }

const std::vector<std::string>& DebugPanel::History() {
  // An unset optional means not read yet, which an empty history could not tell apart.
  if (!history_) {
    history_.emplace();
    const std::string stored = Decode(engine::Preferences::GetString(HistoryKey()));
    if (!stored.empty()) {
      for (std::string_view label : Split(stored, "\t")) history_->emplace_back(label);
    }
  }
  return *history_;
}

void DebugPanel::AddHistory(const std::string& text) {
  // With the default count of 0 nothing is stored. This also keeps a negative count from the cast
  // to size_t below.
  if (HistoryCount <= 0) return;
  // The pressed label moves to the front without a duplicate: pressing B with A, B, C stored gives
  // B, A, C, and a count of 2 leaves B, A.
  std::vector<std::string> labels = {text};
  for (const std::string& label : History()) {
    if (label != text) labels.push_back(label);
  }
  labels.resize(std::min(labels.size(), static_cast<size_t>(HistoryCount)));

  std::string joined;
  // History splits at the tab, so a label must not contain one.
  for (const std::string& label : labels) joined += (joined.empty() ? "" : "\t") + label;
  engine::Preferences::SetString(HistoryKey(), Encode(joined));
  engine::Preferences::TrySave();
  history_ = std::move(labels);
}

void DebugPanel::OnStart() { ScrollView->Owner().Get<engine::ScrollView>()->ResetToStart(); }

void DebugPanel::OnLateFrame() {
  const float height = static_cast<float>(Buttons.size()) * kDraggedPerRow;
  // The drag area is at least as high as the visible part, so a short list can be dragged anywhere
  // in it. With 400 visible, 3 rows give 400 and 10 give 640.
  Dragger->SetHeight(static_cast<int>(std::max(height, ScrollView->clipSize.y)));
}

std::string DebugPanel::Encode(std::string_view text) { return ToBase64(text); }
std::string DebugPanel::Decode(std::string_view text) { return FromBase64(text); }

void DebugPanel::Register() {
  engine::Registry::Class<ButtonInfo>("DebugPanel+ButtonInfo")
      .ForScripts()
      .Fields<&ButtonInfo::Text, &ButtonInfo::SortKey>();
  engine::Registry::Class<DebugPanel, engine::Component>("DebugPanel")
      .ForScripts()
      .Fields<&DebugPanel::ScrollView, &DebugPanel::View, &DebugPanel::Dragger,
              &DebugPanel::TitleLabel, &DebugPanel::HistoryCount, &DebugPanel::RowSize,
              &DebugPanel::IsClosed, &DebugPanel::OnClose>()
      .Property<&DebugPanel::Title, &DebugPanel::SetTitle>("Title")
      .Property<&DebugPanel::History>("History")
      .Property<&DebugPanel::ButtonsCopy>("Buttons")
      .Operations<&DebugPanel::Create, &DebugPanel::Encode, &DebugPanel::Decode,
                  &DebugPanel::AddButton, &DebugPanel::Click, &DebugPanel::Close, &DebugPanel::Show,
                  &DebugPanel::OnBackButtonPushed>();
}
