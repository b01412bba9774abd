/*
 * Gives developers a window of cheats for the dungeon and for party battles. OnAwake looks at the
 * current scene and keeps either the dungeon's manager or the battle's; the other pointer stays
 * null. The cheat buttons first ask MayCheatInDungeon or MayCheatInBattle, so those of the wrong
 * scene do nothing, as do all of them without the setting "Dev". Most then change the running
 * game's state directly, and the dungeon ones refresh the display where it would lag behind.
 */
#include "devtools/cheats/DebugWindowManager.h"

#include <algorithm>

#include "devtools/cheats/DungeonCheats.h"
#include "dungeon/Run.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/scene/SceneNames.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "services/sound/SoundManager.h"

namespace {

void ToggleInvincibility(RogueLib::CharacterData& character) {
  // ClearInvincible returns false when there was nothing to clear, and only then is the lasting
  // state set. One press switches it on, the next one off.
  if (!character.ClearInvincible()) {
    character.invincibleRateCount = RogueLib::Calculation::ContinuousState;
  }
}

// The button that opens the window: players do not see it.
class DeveloperControl : public engine::Component {
 public:
  // Switches off its own object at the start unless "Dev" is set.
  void OnStart() override { Owner().SetActive(Configure::GetBool("Dev")); }
};

}  // namespace

void DebugWindowManager::OnAwake() {
  if (engine::Scenes::CurrentName() == scenes::kDungeon) {
    gm = GameManager::Instance();
  } else {
    // The cast gives null when the scene's manager is not a PVPManager, which leaves the battle
    // buttons without effect.
    pm = dynamic_cast<PVPManager*>(GameManager::Instance());
  }
}

void DebugWindowManager::OnOpen() {
  if (!Configure::GetBool("Dev")) return;
  SoundManager::PlaySE("button_on");
  Owner().SetActive(true);
}

void DebugWindowManager::OnClose() {
  SoundManager::PlaySE("button_on");
  Owner().SetActive(false);
}

// --- in a dungeon ---

bool DebugWindowManager::MayCheatInDungeon() const { return gm && Configure::GetBool("Dev"); }

void DebugWindowManager::RefreshStatus() {
  // Dereferences gm unchecked, so callers must have passed MayCheatInDungeon first.
  gm->UpdateStatusNow();
  gm->UpdateStatus(0);
}

void DebugWindowManager::OnButtonPlusHP() {
  if (!MayCheatInDungeon()) return;
  run::Player().AddHitPoint(run::Player().maxHitPoint);
  RefreshStatus();
}

void DebugWindowManager::OnButtonPlusBP() {
  if (!MayCheatInDungeon()) return;
  run::PlayerSide().AddBurstPoint(200);
  RefreshStatus();
}

void DebugWindowManager::OnButtonPlusTurn() {
  if (!MayCheatInDungeon()) return;
  RogueLib::PlayerClass& hero = run::Player();
  // Adds 50 but stops at the maximum: with a maximum of 100, 30 becomes 80 and 70 becomes 100.
  hero.satiety = std::min(hero.satiety + 50, hero.maxSatiety);
  RefreshStatus();
}

void DebugWindowManager::OnButtonSkillON() {
  if (!MayCheatInDungeon()) return;
  for (RogueLib::PLAYER::VORN& slot : run::Player().equippedVorns) {
    // Slots without a vorn are left alone.
    if (slot.vorn) slot.skillCooldown = 0;
  }
}

void DebugWindowManager::OnButtonSkip() {
  if (MayCheatInDungeon()) gm->StairDown();
}

void DebugWindowManager::OnButtonReset() {
  if (MayCheatInDungeon()) gm->StairReset();
}

void DebugWindowManager::OnButtonMuteki() {
  if (!MayCheatInDungeon()) return;
  ToggleInvincibility(run::Player());
  // Invincibility shows as an icon, so this is refreshed instead of the status numbers.
  gm->_playerManager->UpdateStatusIcon();
}

void DebugWindowManager::OnButtonOther() {
  if (MayCheatInDungeon()) DungeonCheats::OpenMain();
}

void DebugWindowManager::OnButtonItem() {
  if (MayCheatInDungeon()) DungeonCheats::OpenItems();
}

// --- in a party battle ---

bool DebugWindowManager::MayCheatInBattle() const {
  // HasInstance comes before the setting so that the buttons may call PVPEngine::Instance() once
  // this is true.
  return pm && RogueLib::PVPEngine::HasInstance() && Configure::GetBool("Dev");
}

void DebugWindowManager::SetHitPoints(int partyNo, int hitPoint) {
  if (!MayCheatInBattle()) return;
  for (auto* member : RogueLib::PVPEngine::Instance().FindInParty(partyNo)) {
    // Only the number is written; no defeat is declared here, so the battle itself has to act on a
    // 0.
    member->hitPoint = hitPoint;
  }
}

// Party 1 is the player's own side and party 2 the opponents. Winning sets party 2 to 0, losing
// sets party 1 to 0, and weakening leaves party 2 with 1 point each.
void DebugWindowManager::OnButtonPvpWin() { SetHitPoints(2, 0); }
void DebugWindowManager::OnButtonPvpLose() { SetHitPoints(1, 0); }
void DebugWindowManager::OnButtonPvpWeak() { SetHitPoints(2, 1); }

void DebugWindowManager::OnButtonPvpCharge() {
  if (!MayCheatInBattle()) return;
  auto* medals = Util::FindUIComponent<PVPVornMedalManager>("Container(SupportVorn)");
  // The medals may be absent or hidden, and then there is nothing to charge.
  if (medals && medals->Owner().IsShown()) medals->SetAssistSkillPower(1200);  // in the tower
}

void DebugWindowManager::OnButtonPvpFever() {
  if (!MayCheatInBattle()) return;
  // This changes a setting, not the battle, and nothing in this class sets it back, so a second
  // press has no further effect.
  Configure::Parse("SoloDuel.SkillFeverForceAllCombo=true");
  pm->AddMessage("フィーバー発動率を100%にしました");
}

void DebugWindowManager::OnButtonPvpMuteki() {
  if (!MayCheatInBattle()) return;
  // Each member is toggled by its own state, so a party in which only some are invincible ends up
  // with the two groups swapped.
  for (auto* member : RogueLib::PVPEngine::Instance().FindInParty(1)) ToggleInvincibility(*member);
}

void DebugWindowManager::Register() {
  using Window = DebugWindowManager;
  // Registered here because the class sits in this file's unnamed namespace and cannot be named
  // from elsewhere.
  engine::Registry::Class<DeveloperControl, engine::Component>("DeveloperControl");
  engine::Registry::Class<Window, engine::Component>("DebugWindowManager")
      .Operations<&Window::OnOpen, &Window::OnClose, &Window::OnButtonPlusHP,
                  &Window::OnButtonPlusBP, &Window::OnButtonPlusTurn, &Window::OnButtonSkillON,
                  &Window::OnButtonSkip, &Window::OnButtonReset, &Window::OnButtonMuteki,
                  &Window::OnButtonOther, &Window::OnButtonItem, &Window::OnButtonPvpWin,
                  &Window::OnButtonPvpLose, &Window::OnButtonPvpCharge, &Window::OnButtonPvpFever,
                  &Window::OnButtonPvpMuteki, &Window::OnButtonPvpWeak>();
}
