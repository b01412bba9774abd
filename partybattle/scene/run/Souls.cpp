/*
 * Tells the player in messages, panels and effects which souls are at work, and gathers their
 * names in active_souls. AnnounceMembers empties that list and goes through the rows of both
 * parties; AnnounceParty adds what one party has in common, so it has to come later, or its names
 * are wiped. Both write through Describe, and ListSouls puts the gathered names on a party's
 * panel. The routines wait between their steps while the scene runs on, so what they read from the
 * battle can change in between.
 */
#include "partybattle/scene/run/Souls.h"

#include "account/MonsterVorn.h"
#include "contentstore/ResourceCache.h"
#include "engine/frame/Callback.h"
#include "engine/stream/StreamWait.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/ScriptHooks.h"
#include "foundation/text/Text.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "partybattle/battle/PVPEngine.h"
#include "partybattle/scene/PVPManager.h"
#include "partybattle/scene/hud/PVPVornMedalManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace Souls {
namespace {

std::string TeamName(int partyNo) {
  return StringManager::T(partyNo == 1 ? "System:PVP_TEAM_OUR" : "System:PVP_TEAM_OTHER");
}

// Says what it does, and adds it to the party's list.
void Describe(PVPManager& scene, const Master::PvpSoul& soul, int partyNo) {
  std::string text = pqMasterDataPatch::FilledTextIn(
      soul, pqLocalization::CurrentLocaleInfo().GameDescTableField, soul.GameDesc);
  const std::string anyTeam = StringManager::GetString("System:PVP_TEAM");
  // The general word for a team inside the description gives way to the name of this party's team.
  // An empty word is not searched for, since there is no place in the text that it marks.
  if (!anyTeam.empty()) ReplaceAll(text, anyTeam, TeamName(partyNo));
  if (!text.empty()) scene.AddMessage(text);
  // Parties count from 1 and the list from 0, so party 2 writes to active_souls[1]. The line break
  // parts the names, and ListSouls trims the last one. The name is added also when the description
  // is empty.
  scene.active_souls[partyNo - 1] += pqMasterDataPatch::pqNameOrBase(soul) + '\n';
}

void ListSouls(PVPManager& scene, int partyNo) {
  if (PVPVornMedalManager* panel = scene.Medals(partyNo)) {
    panel->SetDuelSoulText(std::string(Trim(scene.active_souls[partyNo - 1])));
  }
}

// False when the member at that place has no soul to tell of.
bool Announce(PVPManager& scene, RoguePVP::Character& member, int place) {
  // The mark is cleared in the same step that reads it, so a member is told of once, and a second
  // pass over the row skips him.
  if (!std::exchange(member.enchantOn, false) || !member.vorn) return false;
  const MonsterVorn& vorn = *member.vorn;
  // Rows may be empty, so the first filled one is taken. A vorn with several souls tells of that
  // one alone.
  const auto soul = std::ranges::find_if(vorn.PvpSouls, [](const auto& row) { return bool(row); });
  if (soul == vorn.PvpSouls.end()) return false;

  const std::string who = PVPManager::InPartyColour(vorn.Name(), member.partyNo);
  const std::string name = pqMasterDataPatch::pqNameOrBase(**soul);
  PVPVornMedalManager* panel =
      member.outside ? scene.SupportMedals() : scene.Medals(member.partyNo);
  if (panel) panel->SetEnchantBurst(place, vorn.Property(), name);
  scene.AddMessage(StringManager::T(
      member.outside ? "System:PVP_INVOKE_PVP_SOUL" : "System:PVP_INVOKE_PVP_SKILL", {who, name}));
  Describe(scene, **soul, member.partyNo);
  if (member.outside) {
    scene.AddMessage(StringManager::T("System:PVP_INVOKE_PVP_SOUL_EFFECT", {who}));
  }
  SoundManager::PlaySE("defenseUp");
  return true;
}

// Goes through one row of a party, place by place. A member without a soul costs no time: with
// souls at places 0 and 2 the row takes 0.2 + 0.2 + 0.3 = 0.7 seconds.
engine::Routine AnnounceRow(PVPManager& scene, int partyNo, bool isCover) {
  bool hasAny = false;
  for (size_t place = 0;; ++place) {
    const RoguePVP::Characters& roster = *scene.pvpengine().characters;
    // Asked for again at each place, because the routine has waited since the last one and a kept
    // list could be out of date.
    const auto members = isCover ? roster.FindInCoverParty(partyNo) : roster.FindInParty(partyNo);
    if (place >= members.size()) break;
    if (!Announce(scene, *members[place], int(place))) continue;
    hasAny = true;
    co_await engine::Seconds(0.2f);
  }
  // The cover row shows the list itself. For a plain row that is left to AnnounceParty, which does
  // it after the shared souls have been added.
  if (isCover) ListSouls(scene, partyNo);
  if (hasAny || isCover) co_await engine::Seconds(0.3f);
}

}  // namespace

engine::Routine AnnounceMembers(PVPManager& scene) {
  parts::Show(scene.objSoulHacker, true);
  if (scene.IsSoloDuelMode()) {
    Port<ScriptHooks>::Get().ExecuteSafe("Hooks.OnTowerMonsterDead",
                                         {scene.pvpengine().enemyManager.get()});
  }
  // Must be empty before the rows add to it, or a battle that is shown again would list its souls
  // twice.
  scene.active_souls = {};
  for (const int partyNo : {1, 2}) co_await scene.StartRoutine(AnnounceRow(scene, partyNo, false));
  scene.InitializePartyGauges();
  if (scene.IsSoloDuelMode()) co_await scene.StartRoutine(AnnounceRow(scene, 1, true));

  // Taps made during the rows do not count. From here on a tap or 1.2 seconds ends the wait,
  // whichever comes first.
  scene.IsTapScreen = false;
  const float end = engine::Clock::Time() + 1.2f;
  while (!scene.IsTapScreen && engine::Clock::Time() < end) co_await engine::NextFrame();
  parts::Show(scene.objSoulHacker, false);
  for (PVPVornMedalManager* panel : scene.AllMedals()) panel->ClearEnchantBurst();
  scene.UpdateSkillTexts();
}

engine::Routine AnnounceParty(PVPManager& scene, int partyNo) {
  const RoguePVP::Party* party = scene.FieldParty(partyNo);
  // A copy, since the loop below waits and the party may change meanwhile. Without a party the
  // list is empty, and the loop does nothing.
  const std::vector<int> souls = party ? party->partySoulNo : std::vector<int>();
  PVPManager::ObjectRef effect;
  for (size_t n = 0; n < souls.size(); ++n) {
    const auto soul = Master::PvpSoul::Dict.Find(souls[n]);
    const std::string name = soul ? pqMasterDataPatch::pqNameOrBase(*soul) : "";
    if (soul) {
      scene.AddMessage(StringManager::T("System:PVP_INVOKE_TEAM_SKILL", {TeamName(partyNo), name}));
      Describe(scene, *soul, partyNo);
    }
    const std::string effectName = "PartyPvpSoulEffect" + std::to_string(souls[n]);
    // A soul without an effect of its own number has been told by message, and the loop goes on.
    if (!ResourceCache::Exists(effectName)) continue;
    try {
      const auto made = co_await engine::FirstOf(ResourceCache::Create(effectName));
      if (!made || !*made) continue;
      // Holds the last effect that was made; the wait after the loop is for that one.
      effect = *made;
    } catch (const engine::Error&) {
      engine::ReportError(std::current_exception(), effectName);
      continue;
    }
    // Each over its own half of the field.
    const float row = scene.IsSoloDuelMode() ? float(n) : 2.0f * float(partyNo - 1);
    effect->SetParent(scene._UIEffectRoot.Get(), engine::Keep::LocalValues);
    // Row 1 is the middle. In a duel party 1 has row 0 and stands at -190, party 2 has row 2 and
    // stands at 190. In the tower the row is the number of the soul, so the first three stand at
    // -190, 0 and 190.
    effect->SetLocalPosition({0, 190 * (row - 1), 0});
    effect->SetActive(true);
    parts::SetText(Util::FindByName<engine::Label>(*effect, "Label"), name);
  }
  while (parts::IsOpen(effect)) co_await engine::NextFrame();
  ListSouls(scene, partyNo);
}

}  // namespace Souls
