#include "home/shop/ShopManager.h"

#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/Port.h"
#include "foundation/ports/ScriptHooks.h"
#include "home/controller/HomeManager.h"
#include "home/controller/SlidingPanel.h"
#include "home/presents/Rewards.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/PackItem.h"
#include "services/dialogs/DialogController.h"
#include "services/dialogs/MessageBox.h"
#include "services/offers/PlacementManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "webapi/LockedCall.h"
#include "webapi/URL.h"

namespace {

using MarloxLib::Qs::JsonExtension;

constexpr float kPackPitch = 135;

bool HasNumberedPack() {
  return UserData::Instance().PackNo < Configure::IntOr("Shop.MaxPackNo", 0);
}
bool HidesOfferWall() { return Configure::GetBool("TapjoyHideShopOfferWall"); }
bool IsPassEdition() { return Configure::Get("Platform", "") == "app_pass"; }

void ShowBanner(engine::Sprite& sprite, const engine::Ref<engine::Atlas>& atlas,
                const std::string& name) {
  sprite.SetAtlas(atlas);
  sprite.SetSpriteName(name);
  sprite.MakePixelPerfect();
}

}  // namespace

void ShopManager::OnStart() {
  if (offerWallButton) offerWallButton->SetActive(!HidesOfferWall());
  if (regalButton) regalButton->SetActive(IsPassEdition());
  if (debugButton) debugButton->SetActive(Configure::GetBool("Dev"));
  CheckPack();
}

void ShopManager::OpenEmeraldMenu() {
  SoundManager::PlaySE("button_on");
  if (!std::exchange(is_disp_warning, true)) dialogWaring->OpenDialog();
  LockedCall("shop/item_list", Json(), this, [this](const Json& answer) {
    SlidingPanel::SlideIn(panelEmerald);
    is_emerald_open = true;
    pack_items = JsonExtension::Get<std::vector<std::string>>(answer, "pack_items");
    std::erase_if(pack_items, [](const auto& id) { return !Master::PackItem::Dict.Contains(id); });
    CheckPack();
    containerPackButton->GetInParents<engine::ScrollView>()->ResetToStart();
  });
}

void ShopManager::CloseEmeraldMenu(bool is_imediate) {
  PlacementManager::Show("LeaveShop");
  const bool wasOpen = std::exchange(is_emerald_open, false);
  if (is_imediate) {
    SlidingPanel::Hide(panelEmerald);
  } else if (wasOpen) {
    SlidingPanel::SlideOut(panelEmerald);
  }
}

void ShopManager::SetTopMenuMode() {
  if (is_emerald_open) CloseEmeraldMenu(false);
}

void ShopManager::CheckPack() {
  if (!containerPackButton || !containerEmeraldButton) return;
  atlasLoading_.Dispose();
  for (const Object& entry : std::exchange(button_packs, {})) entry->DestroyNow();

  const int rows = int(pack_items.size()) + HasNumberedPack();
  if (rows > 0) {
    atlasLoading_ =
        ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>("ShopPackAtlas", Owner())
            .Subscribe([this](const engine::Ref<engine::Atlas>& atlas) { ShowPacks(atlas); });
  }
  const float top = HidesOfferWall() && !IsPassEdition() ? 180 : 100;
  containerPackButton->SetActive(rows > 0);
  containerEmeraldButton->SetLocalPosition({0, top - kPackPitch * float(rows), 0});
  containerPackButton->GetInParents<engine::ScrollView>()->RestrictWithinBounds(true);
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.ShopCheckPack");
}

void ShopManager::ShowPacks(const engine::Ref<engine::Atlas>& atlas) {
  spritePackButton->Owner().Parent()->SetActive(HasNumberedPack());
  if (HasNumberedPack()) {
    const engine::Value number = UserData::Instance().PackNo + 1;
    const std::string name = CompositeFormat("banner_pack{0:D2}", {&number, 1});
    spritePackButton->Owner().Get<engine::Button>()->SetNormalSprite(name);
    ShowBanner(*spritePackButton, atlas, name);
  }
  float y = HasNumberedPack() ? 5 : 140;
  for (const std::string& id : pack_items) {
    const auto pack = Master::PackItem::Dict.Find(id);
    engine::SceneObject& entry = parts::Place(parts::Child(*containerPackButton, "ButtonPackBase"),
                                              *containerPackButton, {0, y, 0});
    entry.name = pack->ProductId;
    ShowBanner(parts::Part<engine::Sprite>(entry, "Background"), atlas, pack->Image);
    parts::Part<engine::Label>(entry, "Name")
        .SetText(pqMasterDataPatch::FilledTextIn(
            *pack, pqLocalization::CurrentLocaleInfo().NameTableField, pack->Name));
    button_packs.emplace_back(&entry);
    y -= kPackPitch;
  }
}

void ShopManager::OpenPackURL() {
  const std::string key = "Shop.PackUrl0" + std::to_string(UserData::Instance().PackNo + 1);
  if (const auto url = Configure::Get(key)) HomeManager::Instance()->OpenUrl(*url);
}

void ShopManager::OpenPackSpUrl() {
  const std::string product = engine::Button::Pressed().Owner().Parent()->name;
  for (const std::string& id : pack_items) {
    const auto pack = Master::PackItem::Dict.Find(id);
    if (pack->ProductId == product && !pack->InfoUrl.empty()) {
      HomeManager::Instance()->OpenUrl(pack->InfoUrl);
    }
  }
}

void ShopManager::showOfferWall() { PlacementManager::Show("ShopOfferWall"); }

void ShopManager::OnRegalButtonCLick() {
  HomeManager::Instance()->OpenUrl(Pelquin::URL::WebViewBase() + "tokutei/");
}

void ShopManager::ExtentArmamentBox() {
  SoundManager::PlaySE("button_on");
  MessageBox::Ask("System:EXTENT_ARMBOX_CONFIRM", this, [this] { GrowArmamentBox(); });
}

void ShopManager::GrowArmamentBox() {
  UserData& user = UserData::Instance();
  if (user.Emerald < 1) return MessageBox::Tell("System:EXTENT_ARMBOX_NO_EMERALD");
  if (user.UserArms.ArmamentBox >= Configure::IntOr("ArmamentBoxMax", 500)) {
    return MessageBox::Tell("System:EXTENT_ARMBOX_ALREADY_MAX");
  }
  LockedCall("user/extent_armament_box", Json(), this, [&user](const Json& answer) {
    SoundManager::PlaySE("playerLevelup");
    const int32_t size = JsonExtension::Get<int32_t>(answer, "armament_box");
    const int32_t before = std::exchange(user.UserArms.ArmamentBox, size);
    user.Emerald = JsonExtension::Get<int32_t>(answer, "emerald");
    HomeManager::Instance()->updateStaminaInfo(true);
    Rewards::ReportSpending("armament_box", 1);
    MessageBox::Tell({"System:EXTENT_ARMBOX", {before, size}});
  });
}

void ShopManager::DebugPlusEmerald() {
  if (!Configure::GetBool("Dev")) return;
  const Json body = {{"emerald", 5}, {"scale", 100}, {"gold", 1000}};
  LockedCall("user/add", body, this, [](const Json& answer) {
    UserData& user = UserData::Instance();
    user.Emerald = JsonExtension::Get<int32_t>(answer, "emerald");
    user.Scale = JsonExtension::Get<int32_t>(answer, "scale");
    user.Gold = JsonExtension::Get<int32_t>(answer, "gold");
    HomeManager::Instance()->updateStaminaInfo(true);
    SoundManager::PlaySE("buyEmerald");
  });
}

void ShopManager::Register() {
  using Shop = ShopManager;
  engine::Registry::Class<Shop, engine::Component>("ShopManager")
      .ForScripts()
      .Fields<&Shop::dialogWaring, &Shop::panelEmerald, &Shop::containerPackButton,
              &Shop::containerEmeraldButton, &Shop::spritePackButton, &Shop::offerWallButton,
              &Shop::regalButton, &Shop::debugButton>()
      .Operations<&Shop::OpenEmeraldMenu, &Shop::CloseEmeraldMenu, &Shop::SetTopMenuMode,
                  &Shop::CheckPack, &Shop::OpenPackURL, &Shop::OpenPackSpUrl, &Shop::showOfferWall,
                  &Shop::OnRegalButtonCLick, &Shop::ExtentArmamentBox, &Shop::CloseShopPanel,
                  &Shop::DebugPlusEmerald>();
}
