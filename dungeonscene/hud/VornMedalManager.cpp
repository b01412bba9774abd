/*
 * Fills a row of medals from the hero's slots, or their pictures from a party of the PVPEngine
 * when pvpPartyNo is not 0. Redraw sets the pictures, while UpdateStatus and UpdateBurstPoint
 * bring gauges, glow and cooldowns up to date. MakeCutinBurst plays the burst of one slot at its
 * medal. ShowGlow, ShowSkill and PopCooldown use slot and medal unchecked, so their callers must
 * have made sure of both.
 */
#include "dungeonscene/hud/VornMedalManager.h"

#include "account/MonsterVorn.h"
#include "dungeon/player/PlayerManager.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/Parts.h"
#include "dungeonscene/hud/VornMedalSprite.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "masterdata/ElementLook.h"
#include "masterdata/formats/StringManager.h"
#include "partybattle/battle/PVPEngine.h"
#include "services/widgets/Parts.h"

namespace {

// restSkill has five places and is indexed by slot, so this must not be more than five.
constexpr int kMedalsInDungeon = RogueLib::PLAYER::CONST::VORN_SLOTS;

void ShowOnMedal(VornMedalSprite& medal, const MonsterVorn& vorn) {
  engine::SceneObject& object = medal.Owner();
  auto& picture = parts::Part<engine::Sprite>(object);
  // Only a medal with this child can show the vorn with its back; another gets the plain icon of
  // the card.
  if (const engine::SceneObject* back = object.Find("Sprite(Back)")) {
    Hud::ShowVorn(picture, parts::Part<engine::Sprite>(*back), vorn);
  } else {
    parts::ShowIcon(picture, "vorn_icon_" + std::to_string(vorn.CardId));
  }
  // The button holds a normal sprite of its own, so it has to be told of the new picture as well.
  if (auto* button = object.Get<engine::Button>()) button->SetNormalSprite(picture.SpriteName());
}

}  // namespace

VornMedalSprite* VornMedalManager::Medal(int slot) const {
  // Null for a slot outside the list. The loops over the slots end there, so a layout may have
  // fewer medals than the hero has slots.
  return slot >= 0 && slot < std::ssize(spriteVorns) ? spriteVorns[slot].Get() : nullptr;
}

void VornMedalManager::OnStart() {
  // A cut-in that is already set is kept; the child is looked up only when there is none, and not
  // for a party battle.
  if (pvpPartyNo == 0 && !cutinBurst) cutinBurst = Owner().Find("CutinBurst");
}

void VornMedalManager::Redraw() {
  if (pvpPartyNo == 0) {
    for (int slot = 0; slot < kMedalsInDungeon && Medal(slot); ++slot) {
      const auto* equipped = Hud::VornSlot(slot);
      if (equipped) ShowOnMedal(*Medal(slot), *equipped->vorn);
      Medal(slot)->Owner().SetActive(equipped != nullptr);
    }
  } else if (RogueLib::PVPEngine::HasInstance() && RogueLib::PVPEngine::Instance().characters) {
    int slot = 0;
    for (const auto& member : RogueLib::PVPEngine::Instance().characters->FindInParty(pvpPartyNo)) {
      // The slot advances for each member, with or without a vorn, so medals keep to the order of
      // the party. Members beyond the last medal are passed over.
      VornMedalSprite* medal = Medal(slot++);
      if (medal && member->vorn) ShowOnMedal(*medal, *member->vorn);
      if (medal && !member->vorn) medal->Owner().SetActive(false);
    }
  }
}

void VornMedalManager::UpdateStatus() {
  for (int slot = 0; slot < kMedalsInDungeon && Medal(slot); ++slot) {
    // Empties the gauge for vacant slots too. UpdateBurstPoint with true fills those of equipped
    // vorns again.
    Medal(slot)->gauge->SetValue(0);
    const auto* equipped = Hud::VornSlot(slot);
    if (equipped && equipped->vorn->Skill) {
      PopCooldown(slot, equipped->skillCooldown);
    } else {
      Medal(slot)->labelRestSkillTurn->SetText("");
    }
  }
}

void VornMedalManager::UpdateBurstPoint(bool is_update_burst) {
  for (int slot = 0; slot < kMedalsInDungeon && Medal(slot); ++slot) {
    const auto* equipped = Hud::VornSlot(slot);
    if (!equipped) continue;
    // With false, gauge and glow stay as they are, and only the skill is brought up to date.
    if (is_update_burst) {
      UpdateVornBurstPoint(slot, equipped->burstPoint);
      ShowGlow(slot);
    }
    ShowSkill(slot);
  }
}

void VornMedalManager::UpdateVornBurstPoint(int vorn_no, int burst_point) {
  const auto* equipped = Hud::VornSlot(vorn_no);
  if (!equipped || !Medal(vorn_no)) return;
  // The points are the caller's and can differ from those in the slot, which serves here to work
  // out the share.
  Medal(vorn_no)->gauge->SetValue(Hud::BurstShare(burst_point, *equipped));
}

void VornMedalManager::ShowGlow(int slot) {
  const auto& equipped = *Hud::VornSlot(slot);
  engine::Sprite& glow = *Medal(slot)->burstEffect;
  glow.Owner().SetActive(equipped.bursted);
  glow.SetSpriteName(ElementLook::Of(equipped.vorn->Property()).Sprite("burst_"));
}

void VornMedalManager::ShowSkill(int slot) {
  const auto& equipped = *Hud::VornSlot(slot);
  VornMedalSprite& medal = *Medal(slot);
  // A vorn without a skill is not charging, so its cooldown is left blank.
  const bool isCharging = equipped.vorn->Skill && !equipped.skillReady();
  medal.spriteSkillReady->Owner().SetActive(equipped.skillReady());
  medal.restSkillTurnObject->SetActive(isCharging);
  if (!isCharging) {
    // With 0 stored, the next cooldown counts as new. A cooldown of 5 then pops once, stays still
    // while it is 5, and pops again at 4.
    restSkill[slot] = 0;
    medal.labelRestSkillTurn->SetText("");
  } else if (restSkill[slot] != equipped.skillCooldown) {
    PopCooldown(slot, equipped.skillCooldown);
  }
}

void VornMedalManager::PopCooldown(int slot, int cooldown) {
  VornMedalSprite& medal = *Medal(slot);
  // Remembered here for both callers, so that ShowSkill does not pop a number again that
  // UpdateStatus has just shown.
  restSkill[slot] = cooldown;
  parts::Part<engine::Label>(*medal.restSkillTurnObject, "Label")
      .SetText(StringManager::T("System:SKILL_TURN_REST", {cooldown}));
  medal.labelRestSkillTurn->SetText(std::to_string(cooldown));
  parts::Part<engine::ScaleTween>(medal.labelRestSkillTurn->Owner()).Restart();
}

void VornMedalManager::MakeCutinBurst(int vorn_no, int burst_point) {
  const auto* equipped = Hud::VornSlot(vorn_no);
  if (!equipped || !Medal(vorn_no) || !cutinBurst) return;
  // Gauge and glow are set first, so the medal is up to date even when the figure for the cut-in
  // is not found.
  UpdateVornBurstPoint(vorn_no, burst_point);
  ShowGlow(vorn_no);

  engine::SceneObject& cutin = parts::Place(*cutinBurst, Medal(vorn_no)->Owner(), {0, -60, 0});
  // The cut-in goes by itself after five seconds, and nothing here keeps hold of it.
  cutin.DestroyAfter(5);
  parts::Part<engine::Sprite>(cutin, "Sprite(Back)")
      .SetSpriteName(ElementLook::Of(equipped->vorn->Property()).Sprite("burst_"));

  const GameManager* game = GameManager::Instance();
  const EnemyManager* figure =
      game && game->_playerManager ? game->_playerManager->VornFigure(vorn_no) : nullptr;
  // Without a figure the cut-in still plays, with the pictures that it already has.
  if (!figure) return;
  for (const char* path : {"Sprite(Monster)/Sprite(Vorn)", "Sprite(MonsterBase)/Sprite(Vorn)"}) {
    auto& picture = parts::Part<engine::Sprite>(cutin, path);
    // The atlas is set before the name because the name belongs to a sprite in it. The size is
    // fitted after both, once the picture is known.
    picture.SetAtlas(figure->_spriteEnemy->GetAtlas());
    picture.SetSpriteName(figure->GetAttackBottomLeftSpriteName(1));
    picture.MakePixelPerfect();
    picture.Owner().SetLocalPosition({0, figure->GetAdjustHeight(), 0});
  }
}

void VornMedalManager::Register() {
  using C = VornMedalManager;
  engine::Registry::Class<C, engine::Component>("VornMedalManager")
      .ForScripts()
      .Fields<&C::spriteVorns, &C::cutinBurst, &C::pvpPartyNo>()
      .Operations<&C::Redraw, &C::UpdateStatus, &C::UpdateBurstPoint, &C::UpdateVornBurstPoint,
                  &C::MakeCutinBurst>();
}
