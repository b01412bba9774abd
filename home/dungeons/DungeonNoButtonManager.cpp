/*
 * Lists the dungeons of the opened area, the newest first, and adds an exchange button below them
 * for an event that has one. Build first calls SetDungeonButtons, which hides all buttons and
 * fills those up to TopDungeon, and then CheckAndSetExchangeButton. This order matters: the first
 * step hides the exchange button, and the second puts a new one at the end. Marks come from
 * Progress, and boss gauges from the histories that HomeManager holds.
 */
#include "home/dungeons/DungeonNoButtonManager.h"

#include "account/Progress.h"
#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/store/PlayerPrefs.h"
#include "home/controller/HomeManager.h"
#include "home/dungeons/DungeonButton.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "masterdata/tables/dungeon/DungeonData.h"

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::PlayerPrefs;

namespace {

const Master::AreaData& OpenedArea() {
  // The preference must hold the id of a known area, not its AreaNo.
  return *StageDataManager::Instance()->areaDataDict.At(PlayerPrefs::GetInt("area_no"));
}

// The last one, when the account has several for the area.
const UserData::EventArea* EventOf(const Master::AreaData& area) {
  // The result points into the account's own list, so it is for use at once and not to be kept.
  const UserData::EventArea* last = nullptr;
  for (const auto& event : UserData::Instance().Event.EventAreas) {
    if (event->AreaId == area.Id) last = event.get();
  }
  return last;
}

bool IsNewestArea(const Master::AreaData& area) {
  // Areas of another kind do not count, even with the same AreaNo.
  return area.Kind == "NORMAL" && area.AreaNo == UserData::Instance().AreaNo;
}

// The place of the newest dungeon that is offered; -1 for none.
int TopDungeon(const Master::AreaData& area) {
  const UserData& user = UserData::Instance();
  const auto hasClosed = [&](const auto& event) {
    // The exchange counts as closed from the very moment of its end.
    return event->AreaId == area.Id && event->ExchangeDisabledAt <= user.ServerNow();
  };
  if (area.ExchangeId != 0 && std::ranges::any_of(user.Event.EventAreas, hasClosed)) return -1;
  const bool isOpen = area.Kind == "NORMAL" ? area.AreaNo <= user.AreaNo : EventOf(area) != nullptr;
  if (!isOpen) return -1;  // it may have closed meanwhile
  const int last = int(area.dungeons.size()) - 1;
  // In the newest area, a DungeonNo of 2 offers the first three of five dungeons, and a DungeonNo
  // of 7 is cut to the last place, 4. Other open areas offer all. An area without dungeons gives
  // -1.
  return IsNewestArea(area) ? std::min(user.DungeonNo, last) : last;
}

// A boss of the tower stays wounded for a while.
void ShowBoss(DungeonButton& button) {
  const auto& runs = HomeManager::Instance()->SvSoloDuelHistories;
  if (!runs) return;
  for (const Json& run : *runs) {
    // The first run with this dungeon decides. If it has no boss, no gauge is set.
    if (JsonExtension::GetOrDefault(run, "dungeon_id", 0) != button.GetDungeonID()) continue;
    const Json* bosses = JsonExtension::Find(run, "boss_statuses");
    if (!bosses || !bosses->is_array() || bosses->empty()) return;
    const auto hp = JsonExtension::GetOrDefault(bosses->front(), "hp", 0);
    // Without max_hp the boss counts as unhurt. With 300 of 1200 the rate is 0.25; a maximum of 0
    // gives 0 instead of a division by zero.
    const auto maxHp = JsonExtension::GetOrDefault(bosses->front(), "max_hp", hp);
    return button.SetBossGauge(hp, maxHp > 0 ? float(hp) / float(maxHp) : 0,
                               JsonExtension::GetOrDefault(run, "recovery_date", DateTime()));
  }
}

}  // namespace

void DungeonNoButtonManager::Build() {
  if (!dialogChallenge) dialogChallenge = Util::UIFindName("MissionInfoDialog");
  SetDungeonButtons();
  CheckAndSetExchangeButton();
}

void DungeonNoButtonManager::SetDungeonButtons() {
  const Master::AreaData& area = OpenedArea();
  if (labelArea) labelArea->SetText(pqMasterDataPatch::pqNameOrBase(area));
  HideButtons();
  const int top = TopDungeon(area);
  for (int i = top; i >= 0; --i) {
    // The slot is the place in the area, so the same button serves different dungeons as areas
    // change. Fill therefore has to set again whatever depends on the dungeon.
    Fill(AddButton(i, Composed("Dungeon{0:D3}", i + 1)), *area.dungeons[size_t(i)]);
  }
  if (top >= 0) Announce(area, top);
  Arrange(true);
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.SetDungeonButtons");
}

void DungeonNoButtonManager::Fill(DungeonButton& button, const Master::DungeonData& dungeon) {
  button.SetID(dungeon.Id);
  button.SetDungeonName(pqMasterDataPatch::DungeonName(dungeon));
  button.SetProperty(dungeon.Property, IsSoloDuel);
  button.SetStamina(dungeon.Stamina);
  button.SetBF(dungeon.MaxStage);

  button.dialogChallenge = dialogChallenge;
  // The button may still carry the challenges of the dungeon it showed before.
  button.ClearChallengeButton();
  const auto missions = int32_t(dungeon.mission_jobject().size());
  for (int32_t i = 0; i < missions; ++i) {
    button.SetChallengeButton(i, missions, UserData::Instance().IsMissionAchieved(dungeon.Id, i));
  }

  const int32_t mark = Progress::OfDungeon(dungeon.Id);
  // SetDefault takes off both marks, including those left from an earlier dungeon, so SetClear has
  // to come after it.
  mark < Progress::kEntered ? button.SetNew() : button.SetDefault();
  if (mark >= Progress::kCleared) button.SetClear(IsSoloDuel);
  ShowBoss(button);
}

void DungeonNoButtonManager::Announce(const Master::AreaData& area, int dungeonNo) {
  const int32_t dungeonId = area.dungeons[size_t(dungeonNo)]->Id;
  if (Progress::OfDungeon(dungeonId) != Progress::kUnseen) return;
  // Orders dungeons across areas: place 4 of area 3 is 304, and the first of area 4 is 400. This
  // holds while an area has at most 100 dungeons.
  const int place = area.AreaNo * 100 + dungeonNo;
  // An equal place passes, so the dungeon flashes with each build until it has been seen.
  if (IsNewestArea(area) && place >= PlayerPrefs::GetInt("new_dungeon_no", -1)) {
    GetButton(dungeonNo)->PlayFlash();
    PlayerPrefs::SetInt("new_dungeon_no", place);
    Progress::SetPendingStory(dungeonId);
  }
  // Events get their story without a flash, and leave the stored place alone.
  if (Progress::IsEvent(area)) Progress::SetPendingStory(dungeonId);
}

void DungeonNoButtonManager::CheckAndSetExchangeButton() {
  const Master::AreaData& area = OpenedArea();
  const auto* event = EventOf(area);
  // Renewed with each call, so the address of an earlier area does not linger; an empty one hides
  // the info button.
  infoUrl = event ? area.InfoUrl : "";
  if (infoButton) infoButton->SetActive(!infoUrl.empty());
  if (!event || area.ExchangeId == 0) return;

  // A new one each time: it may have taken the picture of another area.
  if (exchangeButton) exchangeButton->Owner().DestroyNow();
  // Kept outside the slots, so GetButton does not find it. Its name makes a tap open the exchange
  // for the area's id.
  exchangeButton = &NewButton("ExchangeButton");
  PutLast(*exchangeButton);
  exchangeButton->SetID(area.Id);
  exchangeButton->SetName(StringManager::T("System:PORTAL_EXCHANGE_SHOP"));
  exchangeButton->SetDefault();
  exchangeButton->SetEventImage(area.Id, true, -1, nullptr);
  // This is the end of the exchange, which the account keeps apart from the end of the event.
  exchangeButton->SetDisableTime(event->ExchangeDisabledAt);
  // SetDungeonButtons arranged the rows before this one was added.
  Arrange(true);
}

void DungeonNoButtonManager::OnInfoButton() {
  if (!infoUrl.empty()) HomeManager::Instance()->OpenWebView(infoUrl, "");
}

void DungeonNoButtonManager::Register() {
  engine::Registry::Class<DungeonNoButtonManager, DungeonList>("DungeonNoButtonManager")
      .Fields<&DungeonNoButtonManager::IsSoloDuel, &DungeonNoButtonManager::labelArea,
              &DungeonNoButtonManager::infoButton, &DungeonNoButtonManager::dialogChallenge>()
      .Operations<&DungeonNoButtonManager::SetDungeonButtons,
                  &DungeonNoButtonManager::CheckAndSetExchangeButton,
                  &DungeonNoButtonManager::OnInfoButton>();
}
