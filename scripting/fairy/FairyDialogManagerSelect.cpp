/*
 * Fills the fairy's answer window from a question and sends the number of the pressed button to
 * the FairyDialogManager above it. Open writes the texts before it shows the window, and a button
 * without an answer is hidden and keeps its old text.
 */
#include "scripting/fairy/FairyDialogManagerSelect.h"

#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/text/Text.h"
#include "scripting/fairy/FairyDialogManager.h"

static void SetChoiceText(engine::Label& label, std::string text) {
  ReplaceAll(text, "[br]", "\n");
  label.SetText(text);
}

void FairyDialogManagerSelect::Open(const FairyDialogSelectData& data) {
  SetChoiceText(*headerText, data.GetHeader());
  headerObject->SetActive(data.IsHeader());
  // An answer's index is its place in selectButton, so the list must stand in the order of
  // OnButton0 to OnButton2 for the text to match the number sent.
  int index = 0;
  for (const auto& [button, buttonText] : selectButton) {
    button->SetActive(data.IsData(index));
    if (data.IsData(index)) SetChoiceText(*buttonText, data.GetText(index));
    ++index;
  }
  Owner().SetActive(true);
}

void FairyDialogManagerSelect::Choose(int buttonNo) {
  if (auto* fairy = Owner().GetInParents<FairyDialogManager>()) fairy->OnButton(buttonNo);
}

void FairyDialogManagerSelect::Register() {
  using Self = FairyDialogManagerSelect;
  engine::Registry::Class<FairyDialogManagerSelectButton>("FairyDialogManagerSelectButton")
      .Fields<&FairyDialogManagerSelectButton::button,
              &FairyDialogManagerSelectButton::buttonText>();
  engine::Registry::Class<Self, Component>("FairyDialogManagerSelect")
      .Fields<&Self::headerText, &Self::headerObject, &Self::selectButton>()
      .Operations<&Self::OnButton0, &Self::OnButton1, &Self::OnButton2>();
}
