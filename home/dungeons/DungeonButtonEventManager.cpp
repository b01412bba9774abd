/*
 * Fills the list with the account's event areas of one kind: those of kind SOLODUEL when
 * IsSoloDuel is set, the others when it is not. SetEventButtons hides the old buttons and passes
 * the areas in order to AddEvent, which uses an event's place in the account's list as its slot. A
 * forced build follows when the list is shown, when the user data changes, and when the next
 * waiting event opens, which OnFrame watches through nextOpening_.
 */
#include "home/dungeons/DungeonButtonEventManager.h"

#include "account/Progress.h"
#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Sprite.h"
#include "foundation/ports/ScriptHooks.h"
#include "home/controller/HomeManager.h"
#include "home/dungeons/DungeonButton.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/dungeon/AreaData.h"
#include "services/widgets/Parts.h"

// The first build waits for the lock's picture, which all copies of the template take over.
void DungeonButtonEventManager::OnStart() {
  const auto renew = [this] {  // an event may have opened or ended, or been unlocked
    // A hidden list can wait, since OnEnable builds it anew once it has started.
    if (Owner().IsShown()) SetEventButtons(true);
  };
  UserData::Instance().OnChange.Subscribe(renew).EndWith(this);
  const auto lock = parts::Part<DungeonButton>(Owner(), "DungeonButtonBase").spriteLock;
  if (!lock) return DungeonList::OnStart();
  const auto arrived = [this, lock](const engine::Ref<engine::Atlas>& atlas) {
    lock->SetAtlas(atlas);
    lock->SetSpriteName("event_lock");
    lock->MakePixelPerfect();
    // A change of the user data may have built the list before the picture came. Those buttons are
    // copies of the template without it, so they are destroyed and the slots start empty.
    for (const auto& button : std::exchange(dungeonButtons, {})) {
      if (button) button->DestroyNow();
    }
    DungeonList::OnStart();
  };
  ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>("EventLockAtlas", Owner())
      .Subscribe(arrived)
      .EndWith(this);
}

void DungeonButtonEventManager::SetEventButtons(bool is_force) {
  if (!is_force && engine::Clock::Time() - last_update_time < 1) return AdjustButtonPosition();
  last_update_time = engine::Clock::Time();
  // AddEvent can only move this time forward to an earlier one, so a past opening has to be
  // cleared first.
  nextOpening_.reset();
  HideButtons();
  int index = 0;
  for (const auto& event : UserData::Instance().Event.EventAreas) AddEvent(index++, *event);
  AdjustButtonPosition();
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.SetEventButtons");
}

void DungeonButtonEventManager::AddEvent(int index, const UserRecords::EventArea& event) {
  const auto area = StageDataManager::Instance()->areaDataDict.Find(event.AreaId);
  // The index has been counted up all the same, so a skipped event leaves its slot unused. With a
  // SOLODUEL area second of three, the event list fills slots 0 and 2.
  if (!area || (area->Kind == "SOLODUEL") != IsSoloDuel) return;
  // A button keeps the picture that it has taken.
  DungeonButton* former = GetButton(index);
  if (former && former->GetDungeonID() != area->Id) former->Owner().DestroyNow();

  DungeonButton& button = AddButton(index, Composed("Event{0:D3}", index + 1));
  button.SetID(area->Id);
  button.SetName(DungeonButton::getAreaNameFrom(area));
  button.SetProperty(area->Property, IsSoloDuel);
  button.SetDefault();
  const float height = button.SetEventImage(area->Id, false, index, [this] { Arrange(false); });
  button.SetEnableTime(event.EnabledAt);
  button.SetDisableTime(event.DisabledAt);
  const std::string rest = TavrolinUtil::RestTimeString(event.DisabledAt);
  // A height of 200 gives an edge of 76, and so the offsets -76 and 92.
  const float edge = height / 2 - 24;
  button.SetBonus("", rest, 266, -edge, 2 * edge - 60);
  if (Progress::OfArea(area->Id) == Progress::kUnseen) Progress::SetPendingStory(area->Id);

  const auto key = button.GetRequireStackItem();
  const bool lacksKey = key->StackItemId != 0 && key->Num < 1;
  // AddButton has shown the button. It is hidden again if no time is left, the needed item is
  // missing or the event has yet to begin.
  button.Owner().SetActive(!rest.empty() && !lacksKey && !button.IsWaiting());
  if (button.IsWaiting()) {
    nextOpening_ = std::min(nextOpening_.value_or(event.EnabledAt), event.EnabledAt);
  }
}

void DungeonButtonEventManager::OnFrame() {
  if (nextOpening_ && UserData::Instance().ServerNow() >= *nextOpening_) SetEventButtons(true);
}

void DungeonButtonEventManager::SetDebugEventButtons() {
  for (const auto& button : dungeonButtons) {
    if (button) parts::Part<DungeonButton>(*button).SetDebug();
  }
  AdjustButtonPosition();
}

void DungeonButtonEventManager::OnEquipButton() { HomeManager::Instance()->OnEquipButton(); }

void DungeonButtonEventManager::Register() {
  using List = DungeonButtonEventManager;
  engine::Registry::Class<List, DungeonList>("DungeonButtonEventManager")
      .ForScripts()
      .Fields<&List::IsSoloDuel>()
      .Operations<&List::SetEventButtons, &List::AdjustButtonPosition, &List::SetDebugEventButtons,
                  &List::OnEquipButton>();
}
