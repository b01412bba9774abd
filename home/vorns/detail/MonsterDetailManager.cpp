/*
 * Fills and opens the window with a vorn's details. Open is the way in: it winds up an earlier
 * showing, stores the mode and the vorn, and runs the Show methods, each of which fills one group
 * of widgets from those two. The window is made active only after its texts are set; backgrounds,
 * aura and figure follow. The vorn, viewMode, is_burst and is_pvp_info are the shared state that
 * the methods read, so they must be set before any of them runs.
 */
#include "home/vorns/detail/MonsterDetailManager.h"

#include <utility>

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "dungeon/specials/SkillJson.h"
#include "dungeonscene/map/SkillScopeGridManager.h"
#include "engine/layout/Copy.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/BoxCollider.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/locale/pqLang.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/scene/Util.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/ScopeMap.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/PvpAttribute.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/dialogs/GeneralDialogManager.h"
#include "services/sound/SoundManager.h"
#include "services/text/JapaneseHyphenation.h"
#include "services/widgets/Parts.h"

namespace {

// The place in this list is the number that Species() gives, so the order must not change. Number
// 0 has no name.
constexpr const char* strSpecies[] = {"", "魔族", "神族", "竜族", "精霊族", "亜人族"};
constexpr int kSerifColumns = 18;
// From this height on, the status plate counts as expanded.
constexpr int kLeastExpandedHeight = 480;

// An empty text stays empty instead of becoming a lone colour tag.
std::string SecondLine(const std::string& text) { return text.empty() ? "" : "[431C00]" + text; }

// Of an action skill or a passive one.
template <class Skill>
void DescribeSkill(const Skill* skill, bool isBurst, const view::Label& name,
                   const view::Label& first, const view::Label& second) {
  // Action and passive skills use the same member names, so one template serves both. Without a
  // skill all three texts are cleared.
  view::SetSkillName(name, skill ? skill->Name : "");
  parts::SetText(first, !skill ? "" : isBurst ? skill->BurstDesc : skill->Desc);
  parts::SetText(second, !skill ? "" : SecondLine(isBurst ? skill->BurstDesc2 : skill->Desc2));
}

}  // namespace

void MonsterDetailManager::Open(view::Vorn _vorn, int mode, bool is_pvp,
                                std::function<void()> onCloseAction) {
  // A call made while another opening is still running is dropped. The guard below sets isOpening
  // back on every way out, an exception included, so a failed opening does not block the next one.
  if (!_vorn || isLoading || isOpening) return;
  struct Opening {
    bool& isRunning;
    ~Opening() { isRunning = false; }
  } const opening{isOpening = true};

  // This has to come before the assignments below, while the members still describe the vorn that
  // was shown until now.
  if (isOpen_) {
    EndOpening();
    ReportLock();
  }
  if (mode != kDrawn) SoundManager::PlaySE("button_on");
  viewMode = mode;
  vorn = std::move(_vorn);
  unique_id = vorn->Id;
  // A party may still hold an older record, whose lock is out of date.
  const view::Vorn owned = mode == kOthers ? nullptr : UserData::Instance().FindVornById(unique_id);
  // The card must match as well as the id, or the lock of a different vorn could be copied.
  if (owned && owned->CardId == vorn->CardId) vorn->Protected = owned->Protected;
  // Taken after the correction above, so that it holds the lock as the window first shows it.
  is_protect_init = vorn->Protected;
  // The duel view is sticky: once chosen, it is kept by a later opening that does not ask for it.
  // The modes kDrawn and kDiscovered switch it off, even when is_pvp is true.
  is_pvp_info = (is_pvp_info || is_pvp) && mode != kDrawn && mode != kDiscovered;
  if (onCloseAction) closeAction = std::move(onCloseAction);
  if (_monsterManager) _monsterManager->SetDetailUID(unique_id);

  // This goes first because ShowWords already needs labelSpecies, and ShowSurroundings needs
  // buttonDoll.
  FindUnassigned();
  ShowWords();
  ShowLevel();
  ShowNumbers();
  ShowSkills();
  ShowDuelInfo();
  SetJewelIcon();
  update_protect_button();
  updatePvpInfo();
  parts::Show(Owner().Parent(), true);
  Owner().SetActive(true);
  isOpen_ = true;
  ResetDetailStatus();
  ShowSurroundings();
  // The name must stay the same as that of the operation in Register.
  AndroidBackKeyManager::Push(Owner(), "CloseWindow");
  // Scripts are called last, so they find the window filled and active.
  Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OpenMonsterDetail", {engine::Ref(this)});
}

// Looks up by name what the layout has left unassigned. A member that is already set is kept, so
// later openings skip the search.
void MonsterDetailManager::FindUnassigned() {
  if (!plateStatus) plateStatus = Owner().Find("Container(Bottom)/Sprite(03_StatusPlate)");
  if (!buttonDoll) buttonDoll = Util::FindByName(Owner(), "04_Button(LimitBreakDoll)");
  if (!labelSpecies) labelSpecies = Util::FindByName<engine::Label>(Owner(), "Label(Species)");
}

// Below the top, level 12 of 50 reads "12/50", with the bar at the share of the level gained. At
// the top the bar is full and the remaining experience is hidden.
void MonsterDetailManager::ShowLevel() {
  const bool isAtTop = vorn->Level >= vorn->MaxLevel;
  parts::SetText(labelLevel,
                 isAtTop ? StringManager::T("System:VORN_LEVEL_MAX", {vorn->MaxLevel})
                         : std::to_string(vorn->Level) + "/" + std::to_string(vorn->MaxLevel));
  barExpNext->SetValue(isAtTop ? 1 : vorn->ExpRate());
  // With 1500 needed for the next level and 1200 gained, the label shows 300.
  parts::SetText(labelExpNext, isAtTop ? "" : std::to_string(vorn->ExpNextLevel - vorn->Exp));
  parts::ShowHolder(labelExpNext, !isAtTop);
  // The count of limit breaks sits below the level label in the scene tree and is hidden while it
  // is 0.
  const view::Label breaks =
      parts::Find<engine::Label>(labelLevel->Owner(), "Sprite(ToppaIcon)/Label");
  parts::SetNumber(breaks, vorn->LimitBreakCount);
  parts::ShowHolder(breaks, vorn->LimitBreakCount >= 1);
}

void MonsterDetailManager::ShowNumbers() {
  const std::pair<view::Label, int32_t> numbers[] = {
      {labelCost, vorn->Cost()},   {labelExp, vorn->Exp},         {labelHP, vorn->Hp},
      {labelAttack, vorn->Attack}, {labelDefense, vorn->Defense}, {labelBrave, vorn->BraveGuage()},
      {labelLuck, vorn->Luck}};
  for (const auto& [label, number] : numbers) parts::SetNumber(label, number);
  // The plus values are set as bonuses, apart from the plain numbers above.
  parts::SetBonus(labelPlusHP, vorn->PlusHp);
  parts::SetBonus(labelPlusAttack, vorn->PlusAttack);
  parts::SetBonus(labelPlusDefense, vorn->PlusDefense);
}

void MonsterDetailManager::ShowWords() {
  view::SetIcon(spriteIcon, vorn);
  // In kInGame no figure is loaded, so this still picture shows the vorn there. In the other modes
  // null blanks it. It has no frame, hence the null in the middle.
  view::SetIcon(stillIcon, nullptr, viewMode == kInGame ? vorn : nullptr);
  parts::ShowIconOrBlank(spriteGachaRarity, "text_rarelity_" + std::to_string(vorn->Rarity()));
  parts::SetText(labelName, vorn->Name());
  // As an unsigned number, a negative species also lands beyond the list, so one comparison
  // catches both ends and leaves the label blank.
  const auto species = size_t(vorn->Species());
  parts::SetText(labelSpecies,
                 species < std::size(strSpecies) ? pqLang::T(strSpecies[species]) : "");
  // A special text takes the place of the vorn's line.
  const bool isSpecial = labelSpecialText && !vorn->SpecialText().empty();
  parts::SetText(labelSerif, JapaneseHyphenation().Convert(vorn->Serif(), kSerifColumns, 0));
  // Both texts are filled in either case; only their holders decide which one is seen, and neither
  // is when both are empty.
  parts::ShowHolder(labelSerif, !isSpecial && !vorn->Serif().empty());
  parts::SetText(labelSpecialText, vorn->SpecialText());
  parts::ShowHolder(labelSpecialText, isSpecial);
}

// Here is_burst picks the burst texts and the burst scope over the plain ones, for the action
// skill and the passive one alike.
void MonsterDetailManager::ShowSkills() {
  const Master::ActionSkill* skill = vorn->Skill.get();
  DescribeSkill(skill, is_burst, labelVornSkill, labelVornSkillDscrpt, labelVornSkillDscrpt2);
  DescribeSkill(vorn->PSkill.get(), is_burst, labelMonsSkill, labelMonsSkillDscrpt,
                labelMonsSkillDscrpt2);
  // At skill level 3 of 10 the bar is shown with "3"; at 10 of 10 the bar is hidden and the text
  // for the highest level stands instead. Without a skill the empty text hides the number too.
  const bool canGrow = skill && vorn->SkillLevel < skill->LevelMax;
  parts::Show(&barSkillExp->Owner(), canGrow);
  barSkillExp->SetValue(view::SkillShare(*vorn));
  view::SetSkillNumber(labelVornSkillLevel, canGrow ? std::to_string(vorn->SkillLevel)
                                            : skill ? StringManager::T("System:SKILL_LEVEL_MAX")
                                                    : "");
  view::SetSkillNumber(labelVornSkillTurn,
                       skill ? std::to_string(skill->GetTurn(vorn->SkillLevel)) : "");
  // This is the default sound and must be set before ShowScope, which may replace it with the
  // skill's own.
  skill_se_name = skill ? "monsterSkillAttack" : "";
  ShowScope(!skill ? "" : is_burst ? skill->BurstParam : skill->Param);
}

// The grid is cleared before the text is parsed, so an empty text, or one that is not a JSON
// object, leaves it empty rather than showing the previous skill's scope. Without a grid the
// default sound stays as well.
void MonsterDetailManager::ShowScope(const std::string& skillText) {
  if (!scopeGrid) return;
  scopeGrid->ClearSkillScopeGrid();
  const RogueLib::SharedJson skill = RogueLib::SkillJson::Parse(skillText);
  if (!skill || !skill->is_object()) return;
  using MarloxLib::Qs::JsonExtension;
  skill_se_name = JsonExtension::GetOrDefault(*skill, "skill_sound", skill_se_name);
  // A ready picture named by the skill wins over the grid worked out from its data. That grid is
  // coloured by element, with "NONE" when the skill names none.
  if (JsonExtension::Contains(*skill, "scope_image")) {
    scopeGrid->SetSkillScopeImage(JsonExtension::Get<std::string>(*skill, "scope_image"));
  } else {
    scopeGrid->SetSkillScopeGrid(ScopeMap::Preview(skill),
                                 JsonExtension::GetOrDefault(*skill, "element", "NONE"));
  }
}

// Shows the skill, soul and attributes for party battles. Missing ones empty their widgets in the
// same way as in ShowSkills.
void MonsterDetailManager::ShowDuelInfo() {
  const Master::PvpSkill* skill = vorn->PvpSkill.get();
  view::SetSkillName(labelDSkill, skill ? pqMasterDataPatch::pqNameOrBase(*skill) : "");
  parts::SetText(labelDSkillDscrpt, skill ? skill->Desc : "");
  parts::SetText(labelDSkillDscrpt2, skill ? SecondLine(skill->Desc2) : "");
  view::SetSkillNumber(labelDSkillTurn, skill ? std::to_string(skill->ChargeTurn) : "");
  // Only the first soul is shown. The check for an empty list is needed because front() on one is
  // undefined.
  const auto soul = vorn->PvpSouls.empty() ? nullptr : vorn->PvpSouls.front();
  view::SetSkillName(labelDSoul, soul ? pqMasterDataPatch::pqNameOrBase(*soul) : "");
  parts::SetText(labelDSoulDscrpt, soul ? pqMasterDataPatch::pqDesc(*soul) : "");
  parts::SetText(labelDSoulDscrpt2, soul ? SecondLine(pqMasterDataPatch::pqDesc(*soul)) : "");
  if (!buttonAttrBase) return;
  // Each attribute gets its own copy of the model button, with the attribute's Id as the object's
  // name.
  for (const auto& attribute : vorn->PvpAttributes()) {
    engine::SceneObject& button = MakeFrom(buttonAttrBase, buttonAttr);
    button.name = attribute->Id;
    parts::ShowIconOrBlank(button.Get<engine::Sprite>(), attribute->SpriteName());
  }
}

void MonsterDetailManager::ShowSurroundings() {
  // A doll of another player gets neither button. For the rest the catalogue button is shown in
  // any scene, the other one only while the home scene exists.
  const bool isDoll = vorn->LimitBreakItem() == MonsterVorn::kDoll && viewMode != kOthers;
  parts::Show(buttonDoll, isDoll && HomeManager::HasInstance());
  parts::Show(buttonCatalog, isDoll);
  // Either ability is enough, the one as a weapon or the one as a shield; an id of 0 means none.
  parts::Show(buttonAbility,
              vorn->Template->WeaponAbilityId != 0 || vorn->Template->ShieldAbilityId != 0);
  parts::Show(buttonLimitBreak, LeadsIntoBox() && vorn->LimitBreakReady());
  parts::Show(generalWindow, viewMode != kInGame);
  if (spriteButtonAutoDir) parts::Show(spriteButtonAutoDir->Owner().Parent(), false);
  // The mode doubles as an index: mode 1 shows bgObject[1] and hides the others. In kInGame all of
  // them are hidden.
  for (size_t i = 0; i < bgObject.size(); ++i)
    parts::Show(bgObject[i], int(i) == viewMode && viewMode != kInGame);
  // The white flash plays only for kDiscovered. In other modes it is moved to its end, so that a
  // flash left from before does not cover the window.
  if (auto* flash = Util::FindByName<engine::AlphaTween>(Owner(), "Sprite(00_WhiteFade)")) {
    viewMode == kDiscovered ? flash->Restart() : flash->Finish();
  }
  // The aura and the figure are left out here, as stillIcon takes their place.
  if (viewMode == kInGame) return;
  ShowAura();
  LoadFigure();
}

// A shown copy beside the model.
engine::SceneObject& MonsterDetailManager::MakeFrom(const view::Object& model,
                                                    std::vector<view::Object>& made) {
  // The copy joins the model's parent and is switched on explicitly, since the model itself may be
  // inactive. It is noted in `made`, so that the caller can find it again and remove it.
  engine::SceneObject& copy = engine::Copy(*model, model->Parent());
  copy.SetActive(true);
  made.push_back(&copy);
  return copy;
}

void MonsterDetailManager::SetJewelIcon() {
  // The list is emptied before its icons are destroyed, so it never holds dead ones. Because the
  // old icons go first, this method can be called again after the jewels change without piling up
  // copies.
  for (const view::Object& icon : std::exchange(itemsJewelIcon, {})) icon->DestroyNow();
  if (!widgetJewelIcons || !vorn) return;
  // Without any soul the whole row is hidden, and the loop below makes nothing.
  widgetJewelIcons->SetActive(!vorn->CustomSoulIds.empty());
  for (const int32_t soul : vorn->CustomSoulIds) {
    // The number is padded to four digits: soul 7 gives "icon_jewel_0007".
    const std::string name = Composed("icon_jewel_{0:0000}", soul);
    engine::SceneObject& icon =
        MakeFrom(widgetJewelIcons->Find("Sprite(Back)/JewelIconBase"), itemsJewelIcon);
    // A soul without a picture of its own keeps the model's.
    parts::ShowIcon(parts::Part<engine::Sprite>(icon), name);
  }
}

// The clips are played by the parent of the plate, not by the plate itself.
engine::ClipPlayer& MonsterDetailManager::PlateClips() const {
  return *engine::Ref(view::Object(plateStatus->Parent())->Get<engine::ClipPlayer>());
}

view::Sprite MonsterDetailManager::PlateSprite() const {
  return plateStatus->Get<engine::Sprite>();
}

engine::Ref<engine::BoxCollider> MonsterDetailManager::PlateCollider() const {
  return parts::Find<engine::BoxCollider>(*plateStatus, "ButtonPlate");
}

// The state is read from the sprite's present height and not kept in a flag: 479 counts as folded,
// 480 as expanded.
bool MonsterDetailManager::IsPlateExpanded() const {
  return PlateSprite()->Height() >= kLeastExpandedHeight;
}

void MonsterDetailManager::update_protect_button() {
  if (!vorn) return;
  // Guests and rivals of a run are not the player's to lock.
  const view::Vorn owned = UserData::Instance().FindVornById(unique_id);
  // Another player's vorn is foreign in any case. During a run it is foreign unless the player
  // owns a vorn with the same id and the same card; the id alone does not settle it.
  const bool isForeign =
      viewMode == kOthers || (viewMode == kInGame && (!owned || owned->CardId != vorn->CardId));
  // The parent is hidden, so the whole button goes and not just its picture.
  parts::Show(spriteButtonProtect->Owner().Parent(), !isForeign);
  parts::ShowIconOrBlank(spriteButtonProtect,
                         vorn->Protected ? "btn_monster_locked" : "btn_monster_unlocked");
}

// Swaps between the duel plate and the normal skill header with its scope grid; one side is shown
// exactly when the other is hidden. A layout without the plate or the MVP label is left as it is.
void MonsterDetailManager::updatePvpInfo() {
  if (!vorn || !plateDuel || !labelMVP) return;
  plateDuel->SetActive(is_pvp_info);
  parts::Show(vornSkillHeader, !is_pvp_info);
  if (scopeGrid) parts::Show(scopeGrid->Owner().Parent(), !is_pvp_info);
  // While the duel view is off the button is dimmed to an alpha of 160 / 255, about 0.63.
  if (buttonPVP) buttonPVP->SetNormalColour({1, 1, 1, is_pvp_info ? 1 : 160.0f / 255});
  parts::Show(spriteArrow, is_pvp_info);
  parts::SetNumber(labelMVP, vorn->MvpCount);
  // The MVP count needs the duel view, at least one award and a mode other than kInGame.
  parts::ShowHolder(labelMVP, is_pvp_info && vorn->MvpCount >= 1 && viewMode != kInGame);
}

// Fields are registered under their own names, while Property gives a name to a value that is
// worked out on reading: "spritePlateStatus" calls PlateSprite, which goes through plateStatus.
// Renaming a member here therefore changes a name that layouts and scripts can use.
void MonsterDetailManager::Register() {
  using C = MonsterDetailManager;
  engine::Registry::Class<C, engine::Component>("MonsterDetailManager")
      .ForScripts()
      .Fields<&C::labelName, &C::labelLevel, &C::labelCost, &C::labelExp, &C::labelExpNext,
              &C::labelSpecies, &C::labelHP, &C::labelAttack, &C::labelDefense, &C::labelPlusHP,
              &C::labelPlusAttack, &C::labelPlusDefense, &C::labelLuck, &C::labelBrave,
              &C::labelSerif, &C::labelSpecialText, &C::barExpNext, &C::barSkillExp,
              &C::labelVornSkill, &C::labelVornSkillTurn, &C::labelVornSkillLevel,
              &C::labelVornSkillDscrpt, &C::labelVornSkillDscrpt2, &C::labelMonsSkill,
              &C::labelMonsSkillDscrpt, &C::labelMonsSkillDscrpt2, &C::labelDSkill,
              &C::labelDSkillTurn, &C::labelDSkillDscrpt, &C::labelDSkillDscrpt2, &C::labelDSoul,
              &C::labelDSoulDscrpt, &C::labelMVP, &C::vornSkillHeader, &C::plateDuel,
              &C::buttonAttrBase, &C::buttonPVP, &C::spriteIcon, &C::spriteGachaRarity,
              &C::spriteButtonProtect, &C::spriteButtonAutoDir, &C::bgObject, &C::effectAuraObjects,
              &C::generalWindow, &C::labelLoading, &C::buttonDoll, &C::buttonCatalog,
              &C::buttonLimitBreak, &C::widgetJewelIcons, &C::scopeGrid, &C::dialogAttribute,
              &C::dialogAbility, &C::widgetJewel, &C::widgetCatalog, &C::AbilityNameLabel,
              &C::AbilityDescLabel, &C::Ability2NameLabel, &C::Ability2DescLabel,
              &C::_monsterManager, &C::animeDurationTime>()
      .Property<&C::ShownVorn>("vorn")
      .Fields<&C::unique_id, &C::viewMode, &C::is_burst, &C::is_pvp_info, &C::is_active_animation,
              &C::isLoading, &C::isOpening, &C::is_protect_init, &C::animeStartTime,
              &C::skill_se_name, &C::closeAction, &C::effectAura>()
      .Property<&C::Figure>("enemyObject")
      .Property<&C::PlateSprite>("spritePlateStatus")
      .Property<&C::PlateCollider>("colButtonPlate")
      .Property<&C::Made<&C::buttonAttr>>("buttonAttr")
      .Property<&C::Made<&C::itemsJewelIcon>>("itemsJewelIcon")
      .Property<&C::Made<&C::itemsCatalog>>("itemsCatalog")
      .Operations<&C::Open, &C::SetJewelIcon, &C::ResetDetailStatus, &C::update_protect_button,
                  &C::update_autodir_button, &C::updatePvpInfo, &C::OnEnemyAttack, &C::SetAutoDir,
                  &C::CloseWindow, &C::ProtectMonster, &C::OnOpenDetailStatus, &C::OnPVPInfo,
                  &C::OnPVPAttributeInfo, &C::OnJewelInfoButton, &C::OnJewelChangeButton,
                  &C::OnCatalogButton, &C::OnLimitBreakButton, &C::OnDollDispButton,
                  &C::OnAbility>()
      .Fields<&C::labelDSoulDscrpt2, &C::spriteArrow, &C::plateStatus, &C::stillIcon>()
      .Operations<&C::onFinishTweenAlpha>()
      .Fields<&C::buttonAbility>();
}
