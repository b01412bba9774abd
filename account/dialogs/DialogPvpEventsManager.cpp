/*
 * Fills the labels of the league dialog from one ranking and then hands the dialog's object to a
 * script hook. The ranking stays in a field that is registered for scripts, so the hook can read
 * it and fill the labels that the code here leaves alone.
 */
#include "account/dialogs/DialogPvpEventsManager.h"

#include "account/PvpLeagueRanking.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/PvpLeague.h"
#include "services/screens/DialogManager.h"

void DialogPvpEventsManager::SetEvent(std::shared_ptr<PvpLeagueRanking> ranking) {
  // Checked before the field is replaced, so a failed call keeps the earlier ranking.
  if (!ranking) throw engine::Error("there is no ranking to show");
  pvplr = std::move(ranking);
  labelHeader->SetText(pqMasterDataPatch::pqNameOrBase(*pvplr->League()));
  labelPoint->SetText(StringManager::T("System:PVP_CURRENT_POINT", {pvplr->Point}));
  labelRank->SetText(StringManager::T("System:PVP_RANK", {pvplr->Rank}));
  // Last, so that nothing here overwrites what the hook writes.
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnSetPvpEvent", {&Owner()});
}

void DialogPvpEventsManager::OnClose() { DialogManager::Close(); }

void DialogPvpEventsManager::Register() {
  using Self = DialogPvpEventsManager;
  engine::Registry::Class<Self, FrameWindowBase>("DialogPvpEventsManager")
      .ForScripts()
      .Fields<&Self::labelHeader, &Self::labelMessage, &Self::labelPoint, &Self::labelRank,
              &Self::labelRankName, &Self::labelEventDate, &Self::pvplr>()
      .Operations<&Self::SetEvent, &Self::OnClose>();
}
