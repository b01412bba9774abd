/*
 * Adds entries to home's developer menu for looking through content. For vorns, CardsWhere first
 * picks the card ids that meet a condition, then ShowInTurn, a routine running on home, opens each
 * detail window and waits for it to close. The other entries refill the list of event areas, list
 * the pictures of the shop's pack atlas, or change the language and reload the scenes. Callbacks
 * run long after the menu is built, so they hold engine::Ref copies instead of plain references.
 */
#include "devtools/cheats/pqDebug.h"

#include "account/MonsterVorn.h"
#include "contentstore/ResourceCache.h"
#include "engine/ui/Label.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/text/Text.h"
#include "home/controller/HomeManager.h"
#include "home/controller/SlidingPanel.h"
#include "home/developer/DeveloperMenu.h"
#include "home/dungeons/DungeonButton.h"
#include "home/dungeons/DungeonButtonEventManager.h"
#include "home/shop/ShopManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "masterdata/TavrolinUtil.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "services/developer/DebugPanel.h"
#include "services/dialogs/MessageBox.h"
#include "services/edition/EditionScenes.h"
#include "services/icons/VornIconManager.h"
#include "services/offers/pqAdsManager.h"
#include "services/widgets/Parts.h"
#include "webapi/Hack.h"

using engine::Routine;

namespace {

// Needs home with its monster manager in place; neither pointer is checked.
MonsterDetailManager& Detail() { return *HomeManager::Instance()->_monsterManager->_detailManager; }

bool HasIcon(int32_t cardId) {
  return VornIconManager::GetAtlas(Composed("vorn_icon_{0}", cardId));
}

// Builds a MonsterVorn for each row of the template table and keeps the order of that table. It
// finishes before any window opens, so conditions may refer to locals of the caller.
std::vector<int32_t> CardsWhere(const std::function<bool(const MonsterVorn&)>& isWanted) {
  std::vector<int32_t> cards;
  for (const auto& [id, row] : Master::VornTemplate::Dict) {
    if (isWanted(*MonsterVorn::FromCardId(id))) cards.push_back(id);
  }
  return cards;
}

// Takes the vector by value, so the routine owns its list while it is suspended between windows.
Routine ShowInTurn(std::vector<int32_t> cards) {
  for (const int32_t cardId : cards) {
    pqDebug::OpenVornDetail(cardId);
    if (!HasIcon(cardId) && Detail().spriteIcon) Detail().spriteIcon->SetSpriteName("");
    // Waits at least one step before looking. A window that is still opening counts as open, or
    // the next card would replace it before it had been seen.
    do {
      co_await engine::NextFixedStep();
    } while (Detail().IsOpen() || Detail().isOpening);
  }
}

// Without home there is nothing to run the routine on, and it is dropped.
void Walk(Routine routine) {
  if (HomeManager* home = HomeManager::Instance()) home->StartRoutine(std::move(routine));
}

// Returns a callback that shows the question when its entry is picked; a cancelled dialog drops
// the answer. `then` is a plain function pointer, so only lambdas without captures fit, and
// `question` must outlive the menu, as a literal does.
std::function<void()> Asking(const char* question, void (*then)(const std::string& answer)) {
  return [=] {
    TavrolinUtil::ShowInputDialog("Debug", question, [then](bool isOk, const std::string& answer) {
      if (isOk) then(answer);
    });
  };
}

void OpenVornMenu() {
  // The name is searched as a part of the text, so an empty answer matches every vorn.
  const auto byName = [](const std::string& name) { Walk(pqDebug::ShowVornByName(name)); };
  const auto byId = [](const std::string& id) {
    // An answer that is no number is ignored here, while fromId below turns it into 0, which means
    // from the first.
    if (ToInt32(id)) Walk(pqDebug::ShowVornByID(*ToInt32(id)));
  };
  const auto fromId = [](const std::string& id) {
    Walk(pqDebug::ShowAllVornDetail(ToInt32(id).value_or(0)));
  };
  DeveloperMenu("Vorn Detail", 0)
      .Add("By Name...", Asking("Show which Vorn?", byName))
      .Add("By ID...", Asking("Show which Vorn?", byId))
      .Add("Show all", [] { Walk(pqDebug::ShowAllVornDetail(0)); })
      .Add("Start from ID...", Asking("Start from where?", fromId))
      .Add("Check missing gfx", [] { Walk(pqDebug::ShowInvalidVorn()); });
}

void OpenEventMenu(HomeManager& home) {
  if (!home.panelEventSelect->IsShown()) home.OnPushButtonGotoEvent();
  const auto list = home._eventManager;
  // Makes the callback for one kind of area. With isExchange 1, only areas that have an ExchangeId
  // are shown.
  const auto showing = [list](const char* kind, int isExchange) {
    return [=] { pqDebug::ShowAllAreaButton(*list, kind, isExchange); };
  };
  DeveloperMenu("Event Button", 0)
      .Add("Show all EVENT", showing("EVENT", 0))
      .Add("Show all SOLODUEL", showing("SOLODUEL", 0))
      .Add("Show all TICKET", showing("TICKET", 0))
      .Add("Show event exchange", showing("EVENT", 1))
      .Add("Debug (Marlox func)", [list] { list->SetDebugEventButtons(); });
}

void OpenLanguageMenu() {
  DeveloperMenu menu("Language", 0);
  for (const char* code : {"zh-tw", "en", "zh-cn", "zh-hk", "jp"}) {
    menu.Add(code, [code] { pqDebug::_SetLocale(code); });
  }
}

void RestoreFeatures() {
  pqHackHomeScene::EnableAll(true);
  Pelquin::Hack::AllowQtFanButton = true;
}

// Once the menu has its own packs, or it would hide these.
Routine ShowPacksOf(engine::Ref<engine::Atlas> atlas, engine::Ref<ShopManager> shop) {
  constexpr float kPitch = 135;
  // The routine's own copy of `shop` keeps this reference valid during the wait.
  co_await engine::Until([&] { return shop->IsEmeraldMenuOpen(); });
  engine::SceneObject& container = *shop->containerPackButton;
  container.SetActive(true);
  float y = 0;
  for (const engine::AtlasSprite& picture : atlas->Sprites()) {
    auto& entry = parts::Place(parts::Child(container, "ButtonPackBase"), container, {0, y, 0});
    auto& sprite = parts::Part<engine::Sprite>(entry, "Background");
    sprite.SetAtlas(atlas);
    sprite.SetSpriteName(picture.name);
    sprite.SetDepth(100);
    sprite.MakePixelPerfect();
    // Entries go downwards, 135 apart: 0, -135, -270. After the loop, y is the next free place,
    // and the emerald buttons are moved there so that they follow the packs; after three pictures
    // that is -405.
    y -= kPitch;
  }
  shop->containerEmeraldButton->SetLocalPosition({0, y, 0});
}

}  // namespace

void pqDebug::AddDebugMenu(HomeManager& home, DebugPanel& panel) {
  pqAdsManager::AddDebugMenu(panel, *panel.Owner().Parent());
  DeveloperMenu(panel)
      .Add("Vorn check", OpenVornMenu)
      .Add("Restore feature", RestoreFeatures)
      .Add("Show Pack items",
           [home = engine::Ref(&home)] {
             // An open dialog is closed first, then the shop slides in and its packs are listed.
             home->CloseDialog(false);
             SlidingPanel::SlideIn(home->panelShop);
             ShowAllPackItems(*home->_shopManager);
           })
      .Add("Event Button", [home = engine::Ref(&home)] { OpenEventMenu(*home); })
      .Add("Language", OpenLanguageMenu);
}

// --- vorns ---

void pqDebug::OpenVornDetail(int32_t cardId) {
  const auto vorn = MonsterVorn::FromCardId(cardId);
  MonsterDetailManager& detail = Detail();
  detail.Open(vorn, MonsterDetailManager::kInList);
  // Open has to come first, since the ids are appended to the text the label has by then. Card 12
  // of enemy 34 adds "  12(34)".
  detail.labelName->SetText(detail.labelName->Text() +
                            Composed("  {0}({1})", cardId, vorn->EnemyNo()));
  ShowPlateAtOnce(detail);
}

Routine pqDebug::ShowVornByName(std::string text) {
  // The search is done at once, in this call; only the showing is a routine.
  return ShowInTurn(
      CardsWhere([&](const MonsterVorn& vorn) { return vorn.Name().find(text) != text.npos; }));
}

Routine pqDebug::ShowVornByID(int32_t cardId) { return ShowInTurn({cardId}); }

Routine pqDebug::ShowAllVornDetail(int32_t startId) {
  bool hasBegun = startId == 0;
  // `hasBegun` stays true once the start card has been met, so that card and all after it in table
  // order are shown. From cards 1, 2, 3 and 5, a start at 3 gives 3 and 5; an id that is not in
  // the table gives none.
  return ShowInTurn(
      CardsWhere([&](const MonsterVorn& vorn) { return hasBegun |= vorn.CardId == startId; }));
}

Routine pqDebug::ShowInvalidVorn() {
  return ShowInTurn(CardsWhere([](const MonsterVorn& vorn) {
    // One lacking resource is enough. The number is padded to four digits, so enemy 57 is looked
    // up as "Enemy0057Atlas".
    return !HasIcon(vorn.CardId) || !CheckResource(Composed("Enemy{0:D4}Atlas", vorn.EnemyNo()));
  }));
}

bool pqDebug::CheckResource(const std::string& bundleName) {
  return ResourceCache::Exists(bundleName);
}

// --- lists ---

void pqDebug::ShowAllAreaButton(DungeonButtonEventManager& list, std::string_view kindPrefix,
                                int isExchange) {
  // The list is emptied before its buttons are destroyed, so it never holds destroyed ones, and
  // the new buttons start from an empty list.
  for (const auto& button : std::exchange(list.dungeonButtons, {})) {
    if (button) button->DestroyNow();
  }
  int slot = 0;
  for (const auto& [id, area] : StageDataManager::Instance()->areaDataDict) {
    if (!area->Kind.starts_with(kindPrefix) || (isExchange == 1 && area->ExchangeId == 0)) continue;
    const std::string name = pqMasterDataPatch::pqNameOrBase(*area);
    // `slot` counts only the areas that pass the filter, so places have no gaps; the object names
    // start at Event001 for slot 0.
    DungeonButton& button = list.AddButton(slot, Composed("Event{0:D3}", slot + 1));
    ++slot;
    button.SetID(id);
    button.SetName(name);
    button.SetProperty("NONE", false);
    button.SetDebug();
    const engine::Ref<engine::Label> label = button.labelName;
    label->SetText(Composed("{0}({1})", name, id));
    label->SetFontSize(26);
    label->SetOutline(1);
    // The callback may run after this loop has moved on, so it holds the label and the list by Ref
    // and arranges the list again once it has the picture.
    button.SetEventImage(id, isExchange == 1, -1, [label, list = engine::Ref(&list)] {
      label->Owner().SetActive(true);
      list->Arrange(false);
    });
  }
  list.Arrange(true);
}

void pqDebug::ShowAllPackItems(ShopManager& shop) {
  // Must come before the loading, because ShowPacksOf waits until this menu is open.
  shop.OpenEmeraldMenu();
  ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>("ShopPackAtlas", shop.Owner())
      .Subscribe([shop = engine::Ref(&shop)](const engine::Ref<engine::Atlas>& atlas) {
        shop->StartRoutine(ShowPacksOf(atlas, shop));
      });
}

void pqDebug::_SetLocale(const std::string& code) {
  // A language this edition lacks changes nothing and only brings up a message.
  if (!pqLocalization::AvailableLocale().contains(code)) {
    return MessageBox::Tell(
        MessageBox::Ready("Language", Composed("This edition has no texts in {0}.", code)));
  }
  pqLocalization::SetLocale(code);
  // The tables are bound after the locale has changed and before the scenes reload, so that the
  // new scenes find the texts of the new language.
  StringManager::Instance()->Bind();
  MasterDataManager::Instance()->Bind();
  engine::Scenes::Reload();
}

std::string pqDebug::GetScenelingPath(const engine::SceneObject& object) {
  return object.PathName();
}
