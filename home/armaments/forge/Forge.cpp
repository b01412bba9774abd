/*
 * Sends one work on an armament to the server, enters the answer in the account and then plays the
 * effect. The frames ask MayUseUp first and then call Send. TakeAnswer updates UserData before the
 * effect opens, so the account has changed even if the calling frame is gone by then.
 */
#include "home/armaments/forge/Forge.h"

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/object/Convert.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/party/PartyMembers.h"
#include "services/dialogs/MessageBox.h"
#include "webapi/LockedCall.h"

namespace forge {
namespace {

armoury::Arm TakeAnswer(const Work& work, const Json& answer) {
  const auto after =
      std::make_shared<Armament>(MarloxLib::Qs::JsonExtension::Get<Armament>(answer, "arm"));
  UserData& user = UserData::Instance();
  user.UserArms.UpdateArmament(after);
  if (work.shown.MergeItem) armoury::Lose(work.shown.MergeItem->Id);
  for (const int64_t id : IdsOf(work.vorns)) {
    std::erase_if(user.Vorns, [id](const view::Vorn& vorn) { return vorn->Id == id; });
  }
  return after;
}

}  // namespace

// work.effectUrl is only a view and is read when the answer comes, so its text must last until
// then; string literals do.
void Send(Work work, const Json& body, engine::Ref<engine::Object> life,
          std::function<void(const armoury::Arm&)> seen) {
  LockedCall(work.call, body, life, [work, life, seen](const Json& answer) {
    const auto shown = std::make_shared<ArmamentMergeEffectManager::Option>(work.shown);
    shown->AfterItem = TakeAnswer(work, answer);
    const auto option = WindowManager::GetDefaultOption();
    option->Param = shown;
    WindowManager::ShowModalFrame(std::string(work.effectUrl), option).Subscribe([=] {
      if (life) seen(shown->AfterItem);
    });
  });
}

bool MayUseUp(const Armament& material) {
  if (armoury::CanSpare(material.Id)) return true;
  // A piece no longer owned is refused without a message. When it is both locked and equipped, the
  // lock is named.
  if (const armoury::Arm owned = armoury::Owned(material.Id)) {
    MessageBox::Tell(owned->Protected ? "System:ARM_PROTECTED" : "System:ARM_EQUIPED");
  }
  return false;
}

bool MayUseUp(view::Vorns& vorns) {
  const PartyMembers parties;
  const size_t kept = std::erase_if(vorns, [&](const view::Vorn& vorn) {
    const view::Vorn owned = UserData::Instance().FindVornById(vorn->Id);
    // A vorn that has left the account is taken out just like one the parties cannot spare.
    return !owned || !parties.CanSpare(*owned);
  });
  if (kept > 0) MessageBox::Tell("System:ARM_VORN_KEPT");
  return kept == 0;
}

std::vector<int64_t> IdsOf(const view::Vorns& vorns) {
  std::vector<int64_t> ids;
  for (const view::Vorn& vorn : vorns) ids.push_back(vorn->Id);
  return ids;
}

view::Vorns SelectedInBox() {
  view::Vorns vorns = UserData::Instance().FindVornsById(view::Box().SelectedVornList);
  // IdsOf and MayUseUp read through each pointer, so no null may get into the list.
  std::erase(vorns, nullptr);
  return vorns;
}

void ShowVorns(const std::vector<engine::Ref<VornButtonManager>>& icons, const view::Vorns& vorns) {
  // With five icons and two vorns, icons 2 to 4 get null; vorns beyond the last icon are not
  // shown.
  for (size_t i = 0; i < icons.size(); ++i)
    icons[i]->SetVorn(i < vorns.size() ? vorns[i] : nullptr);
}

}  // namespace forge
