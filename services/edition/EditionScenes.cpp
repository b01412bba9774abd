#include "services/edition/EditionScenes.h"

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Log.h"
#include "services/edition/pqSceneModifier.h"

namespace {

// Below "Camera/Anchor(01_Top)".
constexpr std::string_view kHiddenAtHome[] = {
    "Panel(01_Home)/Button (15_Comm)",
    "Panel(04_Shop)/Container(TopMenu)/Container(Button)/Scroll View/SpriteButton(06_Soundtrack)",
    "Panel(04_Shop)/Container(TopMenu)/Container(Button)/Scroll View/SpriteButton(04_GetEmerald)",
    "Panel(40_VornEquip)/MonsterSwordManager/Panel(Start)/Button(Start)/Label(not rec)"};
constexpr auto kEmptiedAtHome = std::span(kHiddenAtHome).last<1>();

// Below the status frame of either detail window.
constexpr std::string_view kDetailWindows[] = {"Panel(35_MonsterDetailDIalog)",
                                               "LegacyPanel(35_MonsterDetailDIalog)"};
constexpr std::string_view kHiddenInDetails[] = {"02_Button(PVP)", "Container(Luck)"};
constexpr pqSceneModifier::Pair kSwappedInDetails[] = {{"02_Button(PVP)", "05_Button(Ability)"}};

}  // namespace

void pqHackHomeScene::OnAwake() {
  THIS = this;
  pqSceneModifier::LocalizeChildSprite(
      Owner(), "Camera/Anchor(01_Top)/Panel(01_Home)/Container(DungeonButtons)", {});
}

void pqHackHomeScene::CutFeature(bool cut) {
  engine::Log::Write("pqHackHomeScene.CutFeature");
  engine::SceneObject* top = Owner().Find("Camera/Anchor(01_Top)");
  if (!top) return;
  pqSceneModifier::ShowObject(*top, kHiddenAtHome, !cut);
  pqSceneModifier::RemoveLabel(*top, kEmptiedAtHome);
}

void pqHackHomeScene::EnableAll(bool enable) {
  if (THIS) THIS->CutFeature(!enable);
}

void pqHackResultScene::CutFeature(bool cut) {
  for (const auto window : kDetailWindows) {
    engine::SceneObject* frame = Owner().Find(
        "Camera/Anchor/Panel(10_Result)/ResultManager/" + std::string(window) +
        "/MonsterDetail/Container(Bottom)/Sprite(03_StatusPlate)/Sprite(01_StatusFrame)");
    if (!frame) continue;
    pqSceneModifier::ShowObject(*frame, kHiddenInDetails, !cut);
    pqSceneModifier::SwapObject(*frame, kSwappedInDetails);
  }
}

void pqHackResultScene::EnableAll(bool enable) {
  if (THIS) THIS->CutFeature(!enable);
}

void pqHackGameScene::OnAwake() {
  pqSceneModifier::LocalizeChildSprite(
      Owner(), "Camera/Anchor(02_Center)/Panel(15_GameOver)/DialogContinue", {});
}

void RegisterEditionScenes() {
  using engine::Component, engine::Registry;
  Registry::Class<pqHackHomeScene, Component>("pqHackHomeScene");
  Registry::Class<pqHackResultScene, Component>("pqHackResultScene");
  Registry::Class<pqHackGameScene, Component>("pqHackGameScene");
}
