/*
 * Lists objects of the scenes by path and has pqSceneModifier hide, empty, swap or localize them.
 * The home scene localizes its dungeon buttons on waking and cuts its features on start, the
 * result scene waits for a call, and the game scene only localizes its window for continuing. In
 * the first two, THIS lets the static EnableAll reach the component that woke last.
 */
#include "services/edition/EditionScenes.h"

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Log.h"
#include "services/edition/pqSceneModifier.h"

namespace {

using Paths = std::vector<std::string>;

// Ends in a slash so that a button's name can follow directly. It must stay above HideTargets,
// which is built from it: objects of one file are initialized from top to bottom.
const std::string kShopButtons =
    "Camera/Anchor(01_Top)/Panel(04_Shop)/Container(TopMenu)/Container(Button)/Scroll View/";
const std::string kRecordingLabel =
    "Camera/Anchor(01_Top)/Panel(BeltDialog)/MonsterSwordManager/Controls/Departures/NoRec";

// Below the status frame of the result's detail window: "Panel" or "LegacyPanel".
std::string InDetails(const std::string& window, const std::string& name) {
  // The window's name runs straight into the bracket, so "LegacyPanel" gives
  // "LegacyPanel(35_MonsterDetailDIalog)". Paths go by the objects' names, so the odd capital has
  // to stay.
  return "Camera/Anchor/Panel(10_Result)/ResultManager/" + window +
         "(35_MonsterDetailDIalog)/MonsterDetail/Container(Bottom)/Sprite(03_StatusPlate)/"
         "Sprite(01_StatusFrame)/" +
         name;
}

}  // namespace

const Paths pqHackHomeScene::HideTargets = {"Camera/Anchor(01_Top)/Panel(01_Home)/Button (15_Comm)",
                                            kShopButtons + "SpriteButton(06_Soundtrack)",
                                            kShopButtons + "SpriteButton(04_GetEmerald)",
                                            kRecordingLabel};
// The label is hidden as well as emptied, so it remains blank even when EnableAll shows it again.
const Paths pqHackHomeScene::RemoveText = {kRecordingLabel};
// Empty, so the swap in CutFeature moves nothing in this scene.
const std::vector<pqSceneModifier::Pair> pqHackHomeScene::SwapTargets;

const Paths pqHackResultScene::HideTargets = {
    InDetails("Panel", "02_Button(PVP)"), InDetails("Panel", "Container(Luck)"),
    InDetails("LegacyPanel", "02_Button(PVP)"), InDetails("LegacyPanel", "Container(Luck)")};
// The ability button takes the place of the PVP button, which HideTargets hides.
const std::vector<pqSceneModifier::Pair> pqHackResultScene::SwapTargets = {
    {InDetails("Panel", "02_Button(PVP)"), InDetails("Panel", "05_Button(Ability)")},
    {InDetails("LegacyPanel", "02_Button(PVP)"), InDetails("LegacyPanel", "05_Button(Ability)")}};

void pqHackHomeScene::OnAwake() {
  THIS = this;
  // The empty suffix asks for that of the player's language.
  pqSceneModifier::LocalizeChildSprite(
      Owner(), "Camera/Anchor(01_Top)/Panel(01_Home)/Container(DungeonButtons)", {});
}

void pqHackHomeScene::CutFeature(bool cut) {
  engine::Log::Write("pqHackHomeScene.CutFeature");
  pqSceneModifier::ShowObject(Owner(), HideTargets, !cut);
  pqSceneModifier::RemoveLabel(Owner(), RemoveText);
  pqSceneModifier::SwapObject(Owner(), SwapTargets);
}

void pqHackHomeScene::EnableAll(bool enable) {
  // Enabling is the opposite of cutting. Without a living home scene the call does nothing.
  if (THIS) THIS->CutFeature(!enable);
}

void pqHackResultScene::CutFeature(bool cut) {
  pqSceneModifier::ShowObject(Owner(), HideTargets, !cut);
  // A swap does not look at `cut`: a second one puts the buttons back. Calls must therefore
  // alternate, starting with a cut, for places and visibility to agree.
  pqSceneModifier::SwapObject(Owner(), SwapTargets);
}

void pqHackResultScene::EnableAll(bool enable) {
  if (THIS) THIS->CutFeature(!enable);
}

void pqHackGameScene::OnAwake() {
  pqSceneModifier::LocalizeChildSprite(
      Owner(), "Camera/Anchor(02_Center)/Hud/DialogGameOver/Window(Continue)", {});
}

void RegisterEditionScenes() {
  using engine::Component, engine::Registry;
  Registry::Class<pqHackHomeScene, Component>("pqHackHomeScene");
  Registry::Class<pqHackResultScene, Component>("pqHackResultScene");
  Registry::Class<pqHackGameScene, Component>("pqHackGameScene");
}
