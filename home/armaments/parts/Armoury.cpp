/*
 * Gives the armament screens their common lookups: owned armaments by id, values from a frame's
 * address, the id or slot behind a pressed button, and the texts and pictures of armaments. An
 * armament that is not found comes back as null and a missing address value as the caller's
 * default, while PressedKey, PressedId and IndexOfName throw. The owned armaments are read from
 * UserData at each call, so the results follow the account.
 */
#include "home/armaments/parts/Armoury.h"

#include <algorithm>

#include "account/Armament.h"
#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Convert.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/scene/Util.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StringManager.h"
#include "services/screens/FrameOption.h"
#include "services/widgets/Parts.h"

namespace armoury {

Arm Owned(int64_t id) {
  const auto& owned = UserData::Instance().Armaments;
  const auto found = std::ranges::find(owned, id, &Armament::Id);
  return found == owned.end() ? nullptr : *found;
}

bool CanSpare(int64_t id) {
  const Arm arm = Owned(id);
  // An id no longer owned counts as not spare, so the id of an old record may be passed.
  return arm && !arm->Protected && !UserData::Instance().UserArms.IsEquip(*arm);
}

void Lose(int64_t id) {
  // Only the account's entry goes; whoever still holds the record can go on reading it. An unknown
  // id changes nothing.
  std::erase_if(UserData::Instance().Armaments, [id](const Arm& arm) { return arm->Id == id; });
}

std::string Query(const FrameOption& opt, const std::string& key, const std::string& absent) {
  const auto found = opt.urlParam->find(key);
  // A key that is there with an empty value returns the empty value, not absent.
  return found == opt.urlParam->end() ? absent : found->second;
}

Arm OwnedByQuery(const FrameOption& opt, const std::string& key) {
  // Text that is no number becomes 0, which gives null unless a record has that id.
  return Owned(ToInt64(Query(opt, key)).value_or(0));
}

int32_t IndexOfName(std::span<const std::string_view> names, std::string_view word) {
  for (size_t i = 0; i < names.size(); ++i) {
    if (EqualIgnoringCase(names[i], word)) return int32_t(i);
  }
  // Throwing instead of returning -1 means that a result is an index into names.
  throw engine::Error("the armament screens do not know the word " + std::string(word));
}

void SetHeader(FrameOption& opt, std::string_view titleCode, std::string_view infoCode) {
  opt.Background = "armament";
  opt.HeaderTitle = StringManager::T(titleCode);
  opt.HeaderDesc = StringManager::T(infoCode);
}

std::string PressedKey() {
  const auto key = Util::GetStringId(engine::Button::Pressed());
  if (!key) throw engine::Error("the pressed button has no key in its name");
  return *key;
}

int64_t PressedId() {
  const std::optional<int64_t> id = ToInt64(PressedKey());
  if (!id) throw engine::Error("the pressed button has no id in its name");
  return *id;
}

int32_t PressedSlot() { return Util::GetId(engine::Button::Pressed()); }

std::vector<RowsInSight::Entry> RowsOf(const Records<Armament>& arms) {
  std::vector<RowsInSight::Entry> rows;
  // Armament 42 gets the key "Armament:42", and a tap on its row finds the id again through
  // PressedId.
  for (const Arm& arm : arms) rows.push_back({"Armament:" + std::to_string(arm->Id), arm});
  return rows;
}

void SetFilterButton(engine::Button& button, bool isSet, const std::string& spriteWhenSet) {
  parts::SetFace(button, isSet ? spriteWhenSet : "button_round_gray");
  // Label and tick are both optional in the button's layout.
  if (auto* label = Util::FindByName<engine::Label>(button.Owner(), "Label")) {
    label->SetAlpha(isSet ? 1 : 0.6f);
  }
  if (engine::SceneObject* tick = button.Owner().Find("Check")) tick->SetActive(isSet);
}

engine::Stream<engine::Unit> LoadLargePicture(view::Sprite sprite, const Armament& arm,
                                              engine::SceneObject& owner) {
  // ImageId 12 gives "ArmLarge0012Atlas". The number is the template's ImageId, not the armament's
  // ArmId.
  const std::string name = Composed("ArmLarge{0:D4}Atlas", arm.Template()->ImageId);
  return ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>(name, owner)
      .Map([sprite](const engine::Ref<engine::Atlas>& atlas) {
        // The sprite may have gone while the atlas was loading.
        if (sprite) {
          sprite->SetAtlas(atlas);
          sprite->SetSpriteName("armlarge");
        }
        return engine::Unit();
      });
}

std::string LevelText(const Ability& ability) {
  // Level 3 of 10 gives "3/10"; from level 10 on, the text for the highest level stands before
  // "/10".
  const std::string level = ability.Level >= ability.MaxLevel()
                                ? StringManager::T("System:ABILITY_LEVEL_MAX")
                                : std::to_string(ability.Level);
  return level + "/" + std::to_string(ability.MaxLevel());
}

// The description is itself the format, into which Num goes as argument 0.
std::string EffectText(const Ability& ability) { return Composed(ability.Desc(), ability.Num()); }

}  // namespace armoury
