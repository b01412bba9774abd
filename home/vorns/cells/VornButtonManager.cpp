/*
 * Keeps one vorn on a small button and redraws it only when needed. SetVorn just stores the vorn
 * and raises a flag; OnLateFrame lowers the flag and fills the widgets, so several changes within
 * a frame cost one redraw. A long press opens the details, if that is switched on, and then tells
 * the listeners.
 */
#include "home/vorns/cells/VornButtonManager.h"

#include <utility>

#include "account/MonsterVorn.h"
#include "dungeonscene/controller/GameManager.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "foundation/scene/SceneNames.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "masterdata/TavrolinUtil.h"
#include "services/widgets/Parts.h"

void VornButtonManager::SetVorn(view::Vorn vorn) {
  // The flag is only ever raised here, so setting the same vorn again does not cancel a redraw
  // that is still due. Pointers are compared, not contents.
  dirty |= vorn != _vorn;
  _vorn = std::move(vorn);
}

void VornButtonManager::OnFrame() {
  if (!press_.Step(Owner())) return;
  if (isOpenDetail) OpenDetail();
  longTapSubject.Emit(this);
}

// The home scene comes first, then a run outside the battle scene; anywhere else nothing opens.
void VornButtonManager::OpenDetail() const {
  if (!_vorn) return;
  if (HomeManager::HasInstance()) {
    view::Box()._detailManager->Open(
        _vorn, othersVorn ? MonsterDetailManager::kOthers : MonsterDetailManager::kOwn);
  } else if (GameManager::HasInstance() && TavrolinUtil::GetSceneName() != scenes::kBattle) {
    GameManager::Instance()->OpenMonsterDetail(_vorn);
  }
}

void VornButtonManager::OnLateFrame() {
  if (!std::exchange(dirty, false)) return;
  view::SetIcon(iconSprite, backSprite, _vorn);
  parts::SetPlusBadge(labelPlus, _vorn ? _vorn->PlusTotal() : 0);
  view::SetTypeMark(attributeSprite, "vorn_icon2_", _vorn);
  parts::ShowIconOrBlank(vornSprite,
                         _vorn ? TavrolinUtil::GetVornSpriteNameByProperty(_vorn->Property()) : "");
  const std::string level = _vorn ? std::to_string(_vorn->Level) : "";
  // At level 50 of 50 the label is "[FFE600]Lv.50[FFFFFF]", at 49 plain "Lv.49".
  const bool isAtTop = _vorn && _vorn->Level == _vorn->MaxLevel;
  parts::SetText(labelLevel, isAtTop ? "[FFE600]Lv." + level + "[FFFFFF]"
                             : _vorn ? "Lv." + level
                                     : "");
}

// The vorn is registered with its setter, so a change made through the property also raises the
// flag.
void VornButtonManager::Register() {
  using C = VornButtonManager;
  engine::Registry::Class<C, engine::Component>("VornButtonManager")
      .Fields<&C::iconSprite, &C::vornSprite, &C::attributeSprite, &C::labelPlus, &C::labelLevel,
              &C::isOpenDetail, &C::index, &C::othersVorn>()
      .Operations<&C::OpenDetail>()
      .Property<&C::vorn, &C::SetVorn>("vorn")
      .Fields<&C::backSprite>();
}
