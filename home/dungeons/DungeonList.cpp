/*
 * Keeps one button object per slot and reuses it from build to build. A build in a derived class
 * hides everything, asks AddButton for the slots it needs in the order of display, and ends with
 * Arrange. Slots that are not asked for stay hidden.
 */
#include "home/dungeons/DungeonList.h"

#include <algorithm>

#include "engine/layout/Copy.h"
#include "engine/object/Registry.h"
#include "engine/ui/Grid.h"
#include "engine/ui/ScrollView.h"
#include "home/dungeons/DungeonButton.h"
#include "services/widgets/Parts.h"

DungeonButton* DungeonList::GetButton(int index) const {
  if (index >= 0) {
    const bool isThere = size_t(index) < dungeonButtons.size() && dungeonButtons[size_t(index)];
    return isThere ? dungeonButtons[size_t(index)]->Get<DungeonButton>() : nullptr;
  }
  for (auto button = dungeonButtons.rbegin(); button != dungeonButtons.rend(); ++button) {
    if (*button && (*button)->IsShown()) return (*button)->Get<DungeonButton>();
  }
  return nullptr;
}

void DungeonList::OnStart() {
  isLoad = true;
  Build();
}

void DungeonList::OnEnable() {
  // Before OnStart there is nothing to renew; the first build belongs to it.
  if (isLoad) Build();
}

void DungeonList::HideButtons() {
  // Goes through the children and not the slots, so a button outside dungeonButtons is hidden too.
  for (engine::SceneObject* button : Owner().Children()) button->SetActive(false);
}

DungeonButton& DungeonList::NewButton(std::string name) {
  engine::SceneObject& button = engine::Copy(parts::Child(Owner(), "DungeonButtonBase"), &Owner());
  button.name = std::move(name);
  return *button.Get<DungeonButton>();
}

DungeonButton& DungeonList::AddButton(int slot, std::string name) {
  // Only grows: asking for slot 4 first makes five slots, four of them still empty. An existing
  // button keeps its old name.
  dungeonButtons.resize(std::max(dungeonButtons.size(), size_t(slot) + 1));
  auto& object = dungeonButtons[size_t(slot)];
  if (!object) object = &NewButton(std::move(name)).Owner();
  DungeonButton& button = parts::Part<DungeonButton>(*object);
  PutLast(button);
  return button;
}

void DungeonList::PutLast(DungeonButton& button) {
  button.Owner().SetSiblingIndex(Owner().Children().size() - 1);
  button.Owner().SetActive(true);
}

void DungeonList::Arrange(bool scrollsToStart) {
  // The rows must be in place before the view is told of its new content.
  Owner().Get<engine::Grid>()->Arrange();
  auto& view = *Owner().GetInParents<engine::ScrollView>();
  view.ContentChanged();
  if (scrollsToStart) view.ResetToStart();
}

void DungeonList::Register() {
  engine::Registry::Class<DungeonList, engine::Component>("DungeonList")
      .ForScripts()
      .Fields<&DungeonList::dungeonButtons>()
      .Operations<&DungeonList::GetButton>();
}
