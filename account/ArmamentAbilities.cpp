// The dialogs and the request by which an ability leaves an armament, and the way to adding one.

#include "account/Armament.h"
#include "account/UserData.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "services/dialogs/MessageBox.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "webapi/WebApiManager.h"

namespace {

using ArmamentPointer = std::shared_ptr<Armament>;

// Returns the armament as it is now.
ArmamentPointer TakeRemoval(const Json& answer) {
  using MarloxLib::Qs::JsonExtension;
  const auto after = std::make_shared<Armament>(JsonExtension::Get<Armament>(answer, "arm"));
  const auto gem = std::make_shared<Armament>(JsonExtension::Get<Armament>(answer, "material"));
  UserData& user = UserData::Instance();
  const auto materials = user.FindStackItemById(Armament::kRemovalMaterial);
  // The answer is read for the two armaments only, so the cost is taken off here: 3 becomes 2, and
  // 0 stays 0.
  materials->Num = std::max(0, materials->Num - 1);
  user.UserArms.UpdateArmament(after);
  user.UserArms.UpdateArmament(gem);
  return after;
}

// Gives the armament once the player has closed the notice.
engine::Stream<ArmamentPointer> ShowRemoval(const std::string& abilityName, ArmamentPointer after) {
  // Everything is captured by value, since the callbacks may run after this function has returned.
  return engine::Stream<ArmamentPointer>::From([=](const engine::Observer<ArmamentPointer>& to) {
    const auto closed = [=] {
      to.Next(after);
      to.Complete();
    };
    WindowManager::ShowModalFrame("Effect241_RemoveAbilityGem").Subscribe([=](const auto&) {
      SoundManager::PlaySE("gachaRarity1");
      MessageBox::Tell({"System:ABILITY_REMOVED", {abilityName}}, closed);
    });
  });
}

}  // namespace

engine::Stream<bool> Armament::ConfirmRemoveAbility(int32_t /*slot*/) const {
  return engine::Stream<bool>::From([](const engine::Observer<bool>& listener) {
    // Each way through the dialogs ends here, so a listener gets one answer and then the end of
    // the stream.
    const auto finish = [listener](bool isConfirmed) {
      listener.Next(isConfirmed);
      listener.Complete();
    };
    const int32_t owned = UserData::Instance().FindStackItemById(kRemovalMaterial)->Num;
    MessageBox::Choose({"System:USE_MATERIAL_CONFIRM", {owned}}, [=](bool isYes) {
      if (!isYes) return finish(false);
      // True takes two yeses and at least one material in hand; with none, the player is told so
      // and the answer is false once the notice closes.
      if (owned > 0) {
        return MessageBox::Choose({"System:USE_MATERIAL_CONFIRM_TWICE", {owned}}, finish);
      }
      MessageBox::Tell({"System:NO_MATERIAL", {owned}}, [=] { finish(false); });
    });
  });
}

engine::Stream<ArmamentPointer> Armament::RemoveAbility(int32_t slot) const {
  const Json body = {{"base_id", Id}, {"slot_idx", slot}, {"stack_item_id", kRemovalMaterial}};
  // Taken before the request, while this record still holds the ability. A slot outside 0 to 3, a
  // negative one included, makes at() throw.
  const std::string name = AbilitiesWithEmpty().at(size_t(slot)).Name();
  // The request passes on no value of its own, so `take` leaves the new record in this shared
  // holder for the step after it.
  const auto after = std::make_shared<ArmamentPointer>();
  const auto take = [after](const Json& answer) { *after = TakeRemoval(answer); };
  return WebApiManager::Demand("armament/remove_soul", body, take).Then([=](engine::Unit) {
    return ShowRemoval(name, *after);
  });
}

void Armament::JumpToAppendAbility(int32_t slot) const {
  const std::string query = "?id=" + std::to_string(Id) + "&slot=" + std::to_string(slot);
  WindowManager::ShowModalGenericDialog("DialogAddAbility").Subscribe([query](int button) {
    // Any other button leaves the screens as they are. Button 1 leads to, for example,
    // "ArmamentAddAbility?id=7&slot=2", button 2 to the other screen with the same query.
    if (button != 1 && button != 2) return;
    WindowManager::PopFrame();
    WindowManager::PushFrame((button == 1 ? "ArmamentAddAbility" : "ArmamentAddAbilityByMaterial") +
                             query);
  });
}
