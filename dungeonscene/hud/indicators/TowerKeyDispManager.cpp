/*
 * Shows the tower keys owned against a limit and offers more for emeralds. The plus button first
 * refreshes the account under a screen lock; only if that brings no new keys does OfferKeys ask
 * whether to buy.
 */
#include "dungeonscene/hud/indicators/TowerKeyDispManager.h"

#include "account/UserData.h"
#include "dungeonscene/hud/HomeWindows.h"
#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/ObservableExtension.h"
#include "foundation/ports/Port.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/EmeraldShopItem.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

void TowerKeyDispManager::OnStart() { parts::ShowStackItem(*iconTowerKey, towerkey_id); }

int TowerKeyDispManager::Owned() {
  return UserData::Instance().FindStackItemById(towerkey_id)->Num;
}

void TowerKeyDispManager::UpdateTowerKeyNum() {
  const int count = Owned();
  const int limit = Configure::IntOr("TowerTicketRecoverMax", 10);
  const std::string owned = std::to_string(count);
  // Only a number above the limit is coloured: 12 of 10 gives "[FF88FF]12[FFFFFF]/10", while 10 of
  // 10 stays plain.
  labelTowerKeyNum->SetText((count > limit ? "[FF88FF]" + owned + "[FFFFFF]" : owned) + "/" +
                            std::to_string(limit));
}

// Those of a new day may have come while the screen stood open. Then they are shown, not sold.
void TowerKeyDispManager::OnPlusTowerKey() {
  // The count is taken before the refresh, so that the later one can be compared with it.
  const auto offer = [shown = Owned()] {
    if (Owned() > shown) return SoundManager::PlaySE("button_on");
    if (!OfferKeys("System:USE_TOWER_KEY_CONFIRM")) {
      engine::Log::Error("shopTowerKey.ActionCommand is NULL");
    }
  };
  // The subscription ends with this component, so a late answer opens no question after it is
  // gone.
  ObservableExtension::ScreenLock(Port<HomeWindows>::Get().RefreshAccount())
      .Subscribe(offer)
      .EndWith(this);
}

bool TowerKeyDispManager::OfferKeys(const std::string& code) {
  std::shared_ptr<Master::EmeraldShopItem> offer;
  // The loop runs to the end, so the last matching row is the one offered.
  for (const auto& row : Master::EmeraldShopItem::List()) {
    if (row->StackItemId == towerkey_id) offer = row;
  }
  if (!offer || !offer->ActionCommand()) return false;

  // The emeralds are compared when the player answers, not when the question opens, and a balance
  // equal to the price is enough. The captured pointer keeps the row alive until then.
  MessageBox::Ask({code, {offer->Price, pqMasterDataPatch::pqNameOrBase(*offer)}}, [offer] {
    HomeWindows& home = Port<HomeWindows>::Get();
    UserData::Instance().Emerald < offer->Price ? home.OpenNoEmeraldDialog()
                                                : home.BuyTicket(offer->Id);
  });
  SoundManager::PlaySE("button_on");
  return true;
}

void TowerKeyDispManager::Register() {
  using C = TowerKeyDispManager;
  engine::Registry::Class<C, engine::Component>("TowerKeyDispManager")
      .Fields<&C::iconTowerKey, &C::labelTowerKeyNum>()
      .Operations<&C::UpdateTowerKeyNum, &C::OnPlusTowerKey>();
}
