/*
 * Runs the dialog for a larger vorn box, from opening it to taking the server's answer. Each way
 * out goes through Hide, whose result tells whether the dialog was open, so a second tap on either
 * button does nothing. The new size and the emeralds left come from the answer and are not
 * reckoned here.
 */
#include "home/vorns/sale/MonsterBoxExpandManager.h"

#include <utility>

#include "account/UserData.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/cells/View.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/offers/FiveRocks.h"
#include "services/offers/FiveRocksHelper.h"
#include "services/offers/PlacementManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/WebApiManager.h"

void MonsterBoxExpandManager::OnAwake() {
  // The member's own value is the fallback, so the limit stays at 1000 unless the configuration or
  // the layout's owner sets another.
  monsterBoxMax = Configure::IntOr("MonsterBoxMax", monsterBoxMax);
}

void MonsterBoxExpandManager::OpenDialog() {
  // An open dialog must not push a second back key entry, because Hide pops only one.
  if (Owner().IsActive()) return;
  SoundManager::PlaySE("button_on");
  Owner().SetActive(true);
  const UserData& user = UserData::Instance();
  // A box already at the limit shows the notice.
  const bool canGrow = user.MonsterBoxMax < monsterBoxMax;
  if (canGrow) view::Home().GachaToShop();
  parts::Show(objectMonsterBoxMaxLimit, !canGrow);
  parts::SetText(labelSize, StringManager::T("System:VORN_BOX_REST_AND_MAX",
                                             {int32_t(user.Vorns.size()), user.MonsterBoxMax}));
  AndroidBackKeyManager::Push(Owner(), "CloseDialog");
}

bool MonsterBoxExpandManager::Hide() {
  if (!Owner().IsActive()) return false;
  Owner().SetActive(false);
  AndroidBackKeyManager::Pop(Owner());
  return true;
}

void MonsterBoxExpandManager::CloseDialog() {
  if (!Hide()) return;
  SoundManager::PlaySE("button_on");
  PlacementManager::Show("VornBoxCanceled");
}

void MonsterBoxExpandManager::SetExpand() {
  // Hides the dialog before the request goes out, so a second tap cannot order twice. CloseDialog
  // is not used, since its sound and placement belong to a cancelled purchase.
  if (!Hide()) return;
  // Only having no emerald at all is caught here.
  if (UserData::Instance().Emerald < 1) return view::Home().OpenNoEmeraldDialog();
  // Captures nothing, so the answer can be taken even when this component is gone.
  const auto take = [](const Json& answer) {
    using MarloxLib::Qs::JsonExtension;
    UserData& user = UserData::Instance();
    // exchange stores the new size and hands back the old one, which the result text needs. The
    // emeralds go the same way: 10 before and 9 after are tracked as 1 spent.
    const int32_t before =
        std::exchange(user.MonsterBoxMax, JsonExtension::Get<int32_t>(answer, "vorn_box"));
    const int32_t emeralds =
        std::exchange(user.Emerald, JsonExtension::Get<int32_t>(answer, "emerald"));
    FiveRocksHelper::Emerald(user.Emerald);
    FiveRocks::TrackEvent("emerald", "vorn_box", std::to_string(user.MonsterBoxMax), "",
                          emeralds - user.Emerald);
    view::Home().OpenResultDialog(
        StringManager::T("System:VORN_BOX_EXPANDED_TITLE"),
        StringManager::T("System:VORN_BOX_EXPANDED", {before, user.MonsterBoxMax}), true);
    SoundManager::PlaySE("playerLevelup");
    view::Home().UpdateUserAllForce();
  };
  WebApiManager::Demand("user/extent_vorn_box", Json::object(), take).Subscribe();
}

void MonsterBoxExpandManager::Register() {
  using C = MonsterBoxExpandManager;
  engine::Registry::Class<C, engine::Component>("MonsterBoxExpandManager")
      .Fields<&C::objectMonsterBoxMaxLimit, &C::labelSize>()
      .Operations<&C::OpenDialog, &C::CloseDialog, &C::SetExpand>();
}
