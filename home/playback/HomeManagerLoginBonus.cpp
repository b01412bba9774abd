// Asks for the bonus of the day, and holds the home sequence while it is shown.

#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Panel.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonUtil.h"
#include "home/controller/HomeManager.h"
#include "home/playback/BonusSheet.h"
#include "home/playback/DialogLoginBonusManager.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/dialogs/GenericDialog.h"
#include "services/screens/DialogManager.h"
#include "webapi/WebApiManager.h"

// The flag goes up before the routine starts, so a second call does nothing while the first is
// still asking or showing.
void HomeManager::CheckLoginBonusSheet() {
  if (!std::exchange(is_disp_login_bonus, true)) StartRoutine(ShowLoginBonus());
}

engine::Routine HomeManager::ShowLoginBonus() {
  // A shared_ptr with a deleter runs it even for a null pointer, so the flag is cleared on each
  // co_return and when the frame is destroyed. The Ref is tested because the home may be gone by
  // then.
  const std::shared_ptr<void> releasesOnEveryExit(nullptr, [home = engine::Ref(this)](void*) {
    if (home) home->is_disp_login_bonus = false;
  });
  // The callback holds its own share of the result, so it has somewhere to write whenever it runs.
  const auto result = std::make_shared<LoginBonusResult>();
  const auto take = [result](const Json& answer) {
    *result = MarloxLib::Qs::JsonUtil::Deserialize<LoginBonusResult>(answer);
  };
  if (!co_await engine::FirstOf(WebApiManager::Demand("user/login_bonus", Json(), take))) co_return;
  // The account is refreshed after each successful request, also when there turns out to be no
  // bonus.
  UpdateUserAllForce();
  if (!result->HasBonus) co_return;

  const engine::Ref<GenericDialog> dialog = *co_await engine::FirstOf(
      ResourceCache::CreateAsComponent<GenericDialog>("Home/DialogLoginBonus"));
  const engine::Stream<int> closed = dialog->Open();
  constexpr int kBelowFairy = 480;
  dialog->Owner().Get<engine::Panel>()->SetDepth(kBelowFairy);
  // The barrier lies at 479, one below the dialog's own panel at 480.
  DialogManager::SetBarrier(kBelowFairy - 1);
  dialog->Owner().Get<DialogLoginBonusManager>()->Show(*result);

  // Waiting here keeps is_disp_login_bonus set until the dialog has closed.
  co_await engine::EndOf(closed);
  if (fairyDialog->IsRunning) fairyDialog->ForceClose();
}

void HomeManager::CheckLoginBonusNow() {
  is_tutorial_end_now = true;
  ShowInformation(!IsButtonBack());
  HomeSequence(true);
}

// Each active sheet with this id is opened, as the loop does not stop at the first; without a
// match nothing happens.
void HomeManager::DispLoginBonusSheet(const std::string& target) {
  for (const auto& sheet : UserData::Instance().ActivePremiumLoginBonuses) {
    if (sheet->SheetId != target) continue;
    engine::SceneObject& front = *Util::UIFindName("Panel(85_SystemModal)");
    BonusSheet::Create(*sheet, front, BonusSheet::Stamp::Done, "System:DAY_COUNT")
        .Subscribe([](const Object& object) { object->Get<GeneralDialogManager>()->OnOpen(); })
        .EndWith(this);
  }
}

void HomeManager::RegisterLoginBonus(Members& members) {
  members.Operations<&HomeManager::CheckLoginBonusSheet, &HomeManager::CheckLoginBonusNow,
                     &HomeManager::DispLoginBonusSheet>();
}
