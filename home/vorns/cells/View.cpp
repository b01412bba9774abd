/*
 * Fills the widgets that the vorn screens share, and answers small questions about vorns, skills
 * and the scene. Null is an ordinary input here: a missing vorn, ability or text blanks or hides
 * its widget, so what was shown before does not linger. SetPlate builds on the short SetIcon,
 * which finds the frame in the scene tree and leaves the drawing to the long one.
 */
#include "home/vorns/cells/View.h"

#include <cstdlib>

#include "account/MonsterVorn.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/Util.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/MonsterButtonSimple.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/PvpAttribute.h"
#include "services/icons/VornIconManager.h"
#include "services/widgets/Parts.h"

namespace view {

void SetIcon(const Sprite& icon, const Sprite& back, const Vorn& vorn) {
  parts::ShowIconOrBlank(icon, vorn ? "vorn_icon_" + std::to_string(vorn->CardId) : "");
  parts::ShowIconOrBlank(
      back,
      vorn ? VornIconManager::GetVornBackSpriteName(vorn->Property(), vorn->Rarity()) : "enemy");
}

// The frame is taken to be the icon's direct parent. Its long press holder gets the same vorn,
// null included, so that it cannot open the details of the one shown before.
void SetIcon(const Sprite& icon, const Vorn& vorn) {
  if (!icon) return;
  const Object frame = icon->Owner().Parent();
  SetIcon(icon, frame->Get<engine::Sprite>(), vorn);
  if (auto* holder = frame->Get<MonsterButtonSimple>()) holder->SetMonster(vorn);
}

void SetTypeMark(const Sprite& sprite, const std::string& prefix, const Vorn& vorn) {
  const auto type = vorn ? Master::PvpAttribute::TypeMark(vorn->PvpAttributes()) : nullptr;
  parts::Show(sprite, type != nullptr);
  if (type) parts::ShowIconOrBlank(sprite, prefix + type->Id);
}

void SetPlate(engine::SceneObject& plate, const Vorn& vorn, const std::string& text) {
  parts::SetText(Util::FindByName<engine::Label>(plate, "Label(01_Name)"),
                 vorn ? vorn->Name() : "");
  parts::SetText(Util::FindByName<engine::Label>(plate, "Label(02_Dscrpt)"), text);
  SetIcon(Util::FindByName<engine::Sprite>(plate, "Sprite(Icon)"), vorn);
}

// A card without a passive skill counts as no jewel, so callers may read PSkill of a result that
// is not null.
Vorn JewelOf(int32_t soulId) {
  const auto card = MasterDataManager::Instance()->GetVornDataBySoul(soulId);
  const Vorn jewel = card ? MonsterVorn::FromCardId(card->Id) : nullptr;
  return jewel && jewel->PSkill ? jewel : nullptr;
}

// The description is filled in with the ability's amount at level 1.
void SetAbility(const Label& name, const Label& description,
                const Master::AbilityTemplate* ability) {
  parts::SetText(name, ability ? pqMasterDataPatch::pqNameOrBase(*ability) : "");
  const engine::Value amount = ability ? ability->NumOfLevel(1) : 0.0f;
  parts::SetText(description, ability ? CompositeFormat(ability->Desc, {&amount, 1}) : "");
}

void SetSkillName(const Label& label, const std::string& name) {
  parts::SetText(label, name);
  if (label && label->Owner().Parent())
    parts::Show(label->Owner().Parent()->Find("None"), name.empty());
}

void SetSkillNumber(const Label& label, const std::string& number) {
  parts::SetText(label, number);
  parts::ShowHolder(label, !number.empty());
}

// With 30 experience, a gain of 20 and 200 needed, this gives 50 / 200 = 0.25. No skill, or a
// level that needs nothing, gives 0 and avoids a division by zero. The result is not capped, so a
// large gain can pass 1.
float SkillShare(const MonsterVorn& vorn, int32_t gain) {
  const int32_t needed = vorn.Skill ? vorn.Skill->GetExpMax(vorn.SkillLevel) : 0;
  return needed > 0 ? float(vorn.SkillExp + gain) / float(needed) : 0;
}

int PressedSlot() {
  const engine::Button* button = engine::Button::GetCurrent();
  if (!button) return 0;
  const std::string& name = button->Owner().name;
  // Reading starts at the first digit and atoi stops at the bracket, so "03)" gives 3.
  const size_t digits = name.find_first_of("0123456789");
  return digits == std::string::npos ? 0 : std::atoi(name.c_str() + digits);
}

HomeManager& Home() { return *engine::Ref<HomeManager>(HomeManager::Instance()); }

MonsterManager& Box() { return *Home()._monsterManager; }

}  // namespace view
