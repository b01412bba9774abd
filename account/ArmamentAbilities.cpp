// The dialogs and the request by which an ability leaves an armament, and the way to adding one.

#include "account/Armament.h"
#include "account/UserData.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/CommonDialog.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "webapi/WebApiManager.h"

namespace {

using ArmamentPointer = std::shared_ptr<Armament>;

void AskAboutMaterial(const std::string& code, int32_t owned, CommonDialog::Answer answered) {
  CommonDialog::Instance().Open2(StringManager::T(code + "_TITLE"), StringManager::T(code, {owned}),
                                 std::move(answered), "はい", "いいえ");
}

// Returns the armament as it is now.
ArmamentPointer TakeRemoval(const Json& answer) {
  using MarloxLib::Qs::JsonExtension;
  const auto after = std::make_shared<Armament>(JsonExtension::Get<Armament>(answer, "arm"));
  const auto gem = std::make_shared<Armament>(JsonExtension::Get<Armament>(answer, "material"));
  UserData& user = UserData::Instance();
  const auto materials = user.FindStackItemById(Armament::kRemovalMaterial);
  materials->Num = std::max(0, materials->Num - 1);
  user.UserArms.UpdateArmament(after);
  user.UserArms.UpdateArmament(gem);
  return after;
}

// Gives the armament once the player has closed the notice.
engine::Stream<ArmamentPointer> ShowRemoval(const std::string& abilityName, ArmamentPointer after) {
  return engine::Stream<ArmamentPointer>::From([=](const engine::Observer<ArmamentPointer>& to) {
    const auto closed = [=](int) {
      to.Next(after);
      to.Complete();
    };
    WindowManager::ShowModalFrame("Effect241_RemoveAbilityGem").Subscribe([=](const auto&) {
      SoundManager::PlaySE("gachaRarity1");
      CommonDialog::Instance().Open(StringManager::T("System:ABILITY_REMOVED_TITLE"),
                                    StringManager::T("System:ABILITY_REMOVED", {abilityName}),
                                    closed, "閉じる");
    });
  });
}

}  // namespace

engine::Stream<bool> Armament::ConfirmRemoveAbility(int32_t /*slot*/) const {
  return engine::Stream<bool>::From([](const engine::Observer<bool>& listener) {
    const auto finish = [listener](bool isConfirmed) {
      listener.Next(isConfirmed);
      listener.Complete();
    };
    const int32_t owned = UserData::Instance().FindStackItemById(kRemovalMaterial)->Num;
    AskAboutMaterial("System:USE_MATERIAL_CONFIRM", owned, [=](int button) {
      if (button != 0) return finish(false);
      if (owned > 0) {
        return AskAboutMaterial("System:USE_MATERIAL_CONFIRM_TWICE", owned,
                                [=](int again) { finish(again == 0); });
      }
      CommonDialog::Instance().Open(
          StringManager::T("System:NO_MATERIAL_TITLE"),
          StringManager::T("System:NO_MATERIAL", {owned}), [=](int) { finish(false); }, "閉じる");
    });
  });
}

engine::Stream<ArmamentPointer> Armament::RemoveAbility(int32_t slot) const {
  const Json body = {{"base_id", Id}, {"slot_idx", slot}, {"stack_item_id", kRemovalMaterial}};
  const std::string name = AbilitiesWithEmpty().at(size_t(slot)).Name();
  return WebApiManager::Request("armament/remove_soul", body).Then([name](const Json& answer) {
    return ShowRemoval(name, TakeRemoval(answer));
  });
}

void Armament::JumpToAppendAbility(int32_t slot) const {
  const std::string query = "?id=" + std::to_string(Id) + "&slot=" + std::to_string(slot);
  WindowManager::ShowModalGenericDialog("DialogAddAbility").Subscribe([query](int button) {
    if (button != 1 && button != 2) return;
    WindowManager::PopFrame();
    WindowManager::PushFrame((button == 1 ? "ArmamentAddAbility" : "ArmamentAddAbilityByMaterial") +
                             query);
  });
}
