/*
 * Switches one widget between two states: the button of the current language, and the row of
 * languages below "ButtonRoot". OnPrompt opens the row and OnCancel closes it, while isOpen_ keeps
 * their pushes and pops on AndroidBackKeyManager in balance. The OnSelect methods all go through
 * _SetLocale, which closes the row and, for a real change, sets the locale, binds the texts again
 * and reboots.
 */
#include "services/dialogs/pqDialogLocaleSelect.h"

#include <utility>

#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqConstant.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/SceneFlow.h"
#include "foundation/scene/Util.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"

namespace {

constexpr const char* kCurrent = "Sprite(Locale-current)";

}  // namespace

void pqDialogLocaleSelect::OnAwake() {
  const bool isAllowed = Configure::GetBool("Pelquin.AllowLocaleSelect");
  Owner().SetActive(isAllowed);
  if (!isAllowed) return;
  Prompt4Select(false);
  if (auto* button = Util::FindByName<engine::Button>(Owner(), kCurrent)) {
    const bool isValid = pqLocalization::IsValidLocale();
    // The locale code serves as the sprite's name. As long as no valid locale is set, the Japanese
    // one stands in.
    button->SetNormalSprite(isValid ? pqLocalization::Locale() : pqConstant::LocaleJP);
  }
}

void pqDialogLocaleSelect::OnPrompt() {
  Prompt4Select(true);
  // A second OnPrompt while the row is open pushes nothing, since OnCancel pops only once.
  if (!std::exchange(isOpen_, true)) AndroidBackKeyManager::Push(Owner(), "OnCancel");
}

void pqDialogLocaleSelect::OnCancel() {
  Prompt4Select(false);
  // _SetLocale comes through here too, perhaps with the row closed; then there is no handler to
  // pop.
  if (std::exchange(isOpen_, false)) AndroidBackKeyManager::Pop(Owner());
}

void pqDialogLocaleSelect::OnSelectEN() { _SetLocale(pqConstant::LocaleEN); }
void pqDialogLocaleSelect::OnSelectTW() { _SetLocale(pqConstant::LocaleTW); }
void pqDialogLocaleSelect::OnSelectHK() { _SetLocale(pqConstant::LocaleHK); }
void pqDialogLocaleSelect::OnSelectCN() { _SetLocale(pqConstant::LocaleCN); }
void pqDialogLocaleSelect::OnSelectJP() { _SetLocale(pqConstant::LocaleJP); }

void pqDialogLocaleSelect::Prompt4Select(bool show) {
  engine::SceneObject* all = Util::FindByName(Owner(), "ButtonRoot");
  engine::SceneObject* current = Util::FindByName(Owner(), kCurrent);
  if (all) {
    all->SetActive(show);
    // The children are matched by name, so each must be called exactly like its locale code. One
    // whose language is not available stays hidden even in the open row.
    for (engine::SceneObject* button : all->Children())
      button->SetActive(pqLocalization::AvailableLocale().contains(button->name));
  }
  if (current) current->SetActive(!show);
}

void pqDialogLocaleSelect::_SetLocale(const std::string& code) {
  // Comes before the check, so that choosing the current language simply closes the row, and the
  // back key's handler is gone before a reboot.
  OnCancel();
  if (code == pqLocalization::Locale() || !pqLocalization::AvailableLocale().contains(code)) return;
  pqLocalization::SetLocale(code);
  // Has to follow SetLocale, so that the texts are bound under the new locale.
  if (StringManager* texts = StringManager::Instance()) texts->Bind();
  Port<SceneFlow>::Get().Reboot();
}

void pqDialogLocaleSelect::Register() {
  engine::Registry::Class<pqDialogLocaleSelect, engine::Component>("pqDialogLocaleSelect")
      .Operations<&pqDialogLocaleSelect::OnPrompt, &pqDialogLocaleSelect::OnCancel,
                  &pqDialogLocaleSelect::OnSelectEN, &pqDialogLocaleSelect::OnSelectTW,
                  &pqDialogLocaleSelect::OnSelectHK, &pqDialogLocaleSelect::OnSelectCN,
                  &pqDialogLocaleSelect::OnSelectJP>();
}
