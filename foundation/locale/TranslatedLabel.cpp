/*
 * Takes the text of the Label on the same owner as the key, and writes back what pqLang::T
 * returns.
 */
#include "foundation/locale/TranslatedLabel.h"

#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/locale/pqLang.h"

void TranslatedLabel::OnStart() {
  auto& label = *Owner().Get<engine::Label>();
  label.SetText(pqLang::T(label.Text()));
}

void TranslatedLabel::Register() {
  engine::Registry::Class<TranslatedLabel, engine::Component>("TranslatedLabel");
}
