/*
 * Applies status ailments to characters, each driven by a constant row that names its protections,
 * effects, message and delay. The base class decides whether a target is spared or resists, and
 * only then calls Inflict, which shows the effect and changes the target. Two templates build
 * variants on top: Forced replaces that decision with a roll that can override protections, and
 * Brave hands a plain and a forced instance to ExecuteBraveStatus. AilmentKinds lists them all
 * under their skill names, with the keys they take.
 */
#include "dungeon/specials/kinds/Ailments.h"

namespace RogueLib::Specials {
namespace {

constexpr std::string_view kWoodFlash = "23_EffectFloorFlashWood";
constexpr std::string_view kWaterFlash = "23_EffectFloorFlashWater";
constexpr std::string_view kDizzy = "37_EffectConfuse";
constexpr std::string_view kDrowsy = "Effect210_NewDamageSleep";

// clang-format off
constexpr Ailment::Row
  //                protections                    spares  effect, sound, message; path effects
  kPoison        = {{"POISON"},                    true,  "Effect197_NewDamagePoison", "",
                    Message::None,                 kLight, kFloorFlash},
  kConfuse       = {{"CONFUSE"},                   true,  kDizzy, "trapPitfall",
                    Message::Confused,             kLight, kLight, kWoodFlash},
  kHallucinatory = {{"HALLUCINATORY"},             true,  "25_EffectHallucinatory", "trapPitfall",
                    Message::Hallucinating,        kLight, kFloorFlash},
  kBind          = {{"BIND"},                      true,  "Effect194_NewTrapBind", "",
                    Message::Bound,                kWoodFlash, kWoodFlash},
  kSleep         = {{"SLEEP"},                     false, kDrowsy, "trapRust",
                    Message::FellAsleep,           kFloorFlash, kFloorFlash},
  kParalysis     = {{"SLEEP_PARALYSIS"},           true,  kDrowsy, "bindAttack",
                    Message::SleepParalysed,       "", "", ""},
  kRust          = {{"ACID", "RUST", "WEAKENDED"}, false, "Effect198_NewTrapCleaning", "",
                    Message::Weakened,             kWaterFlash, kFloorFlash},
  kSilence       = {{"SILENCE"},                   true,  "86_EffectSkillSeal", "bindAttack",
                    Message::Silenced,             kLight, kLight},
  kBlind         = {{"BLIND"},                     true,  "33_EffectSilence", "enemySkill2",
                    Message::Blinded,              kLight, kLight},
  kSlow          = {{"SLOW"},                      true,  kDizzy, "enemySkill2",
                    Message::Slowed,               kLight, kFloorFlash, kFloorFlash, 0.3f};
// clang-format on

}  // namespace

// The sleeping player is spared before his protections are asked, so they are not consulted for
// him at all.
void Ailment::EffectToCharacter(CharacterData& target) {
  if (row.sparesSleepingPlayer && IsPlayer(&target) && target.IsSleep()) return;
  if (!IsResistedBy(target)) Inflict(target);
}

void Ailment::ShowEffect() {
  // A row with an empty panel, as sleep paralysis has, shows nothing along the path and leaves
  // Delay as it was.
  if (!row.panel.empty()) Delay = ShowAlongPath(row.pathEffect, row.panel);
}

bool Ailment::IsResistedBy(CharacterData& target) const {
  // Stops at the first protection that holds, so the later ones are not asked. Most rows name one
  // protection and leave the other two slots of the array empty, and those must be skipped.
  return std::ranges::any_of(row.protections, [&](std::string_view protection) {
    return !protection.empty() && target.IsProtected(protection, true);
  });
}

void Ailment::Announce(const CharacterData& target) const {
  QueueEffect(target.position, row.effect, row.sound, row.delay,
              TextOf(row.message, target.Name()));
}

// An enemy is not poisoned: it loses half of its hit points at once.
Poison::Poison() : Ailment(kPoison) {}
void Poison::Inflict(CharacterData& target) {
  SpecialUtil::ShowEffect(target.position, GetEffectName(row.effect), {}, row.delay);
  if (IsPlayer(&target)) {
    // A poison that is already running is not started again, but the message is queued all the
    // same.
    if (!target.IsPoison()) target.UpdatePoison(turn);
    COMMAND::DATA(Message::PlayerPoisoned, Params(target.Name()))
        .FromDirection(target.position, target.direction)
        .Queue();
    return;
  }
  if (target.hitPoint < 1) return;  // the one point that is left would bring back even a ghost
  // The hit points are written directly instead of through AddDamage, so the hooks before and
  // after an attack have to be called by hand, on either side of the change.
  target.BeforeWasAttacked();
  // The fraction is dropped and at least one point stays: 7 becomes 3, and 1 stays 1 instead of
  // falling to 0. Poison alone therefore never kills an enemy.
  target.hitPoint = std::max(Calculation::Truncate(static_cast<float>(target.hitPoint) * 0.5f), 1);
  COMMAND::DATA(Message::EnemyPoisoned, Params(target.Name()))
      .FromToDirection(target.position, target.position, target.direction)
      .Queue();
  target.OnAfterDamaged(target);
}

Confuse::Confuse() : Ailment(kConfuse) {}
void Confuse::Inflict(CharacterData& target) {
  // Two separate choices: the scene decides the wording, while the skill's own "effect" of
  // "strong" decides which effect is shown.
  const Message message = run::Scene().IsUnity() ? Message::ConfusedStrongly : row.message;
  SpecialUtil::ShowEffect(
      target.position,
      effectName == "strong" ? "78_EffectConfuseStrong" : GetEffectName(row.effect),
      GetSoundName(row.sound), row.delay, TextOf(message, target.Name()));
  if (IsPlayer(&target)) target.SkipTurn(0);
  target.UpdateConfuse(turn);
  target.UpdateStatusIcon();
}

// Only the forced kind reaches the player.
Hallucinatory::Hallucinatory() : Ailment(kHallucinatory) {}
// An awake player gets only the message. A sleeping one goes on to the base method, which spares
// him silently because the row says so. The forced kind overrides this method as a whole, which is
// how it gets past this check.
void Hallucinatory::EffectToCharacter(CharacterData& target) {
  if (IsPlayer(&target) && !target.IsSleep())
    return SpecialUtil::ShowMessage(Message::HallucinationShrugged);
  Ailment::EffectToCharacter(target);
}
void Hallucinatory::Inflict(CharacterData& target) {
  Announce(target);
  target.UpdateHallucinatory(turn);
  target.UpdateStatusIcon();
}

Bind::Bind() : Ailment(kBind) {}
void Bind::Inflict(CharacterData& target) {
  Announce(target);
  target.UpdateBind(turn);
  target.UpdateStatusIcon();
}

// Sleep ends the player's other ailments, but does not make a running sleep longer.
Sleep::Sleep() : Ailment(kSleep) {}
void Sleep::Inflict(CharacterData& target) {
  Announce(target);
  if (IsPlayer(&target)) {
    // Kept across the reset, which ends the other ailments, and put back before UpdateSleep, so
    // that UpdateSleep still finds the count of a sleep already under way.
    const int running = target.sleepRateCount;
    target.ResetStatusAilmentForSleep();
    target.sleepRateCount = running;
    target.UpdateSleep(turn);
    WhenShown([](RunPort& scene) { scene.SetSleep(0); });
  } else {
    target.UpdateDeepSleep(turn);
  }
  target.SkipTurn(0);
  target.UpdateStatusIcon();
}

// Never the player, though his protections are asked and speak.
SleepParalysis::SleepParalysis() : Ailment(kParalysis) {}
void SleepParalysis::Inflict(CharacterData& target) {
  // This check stands in Inflict, after the decision about protections, so it also stops the
  // forced and brave kinds. The player gets neither effect nor message from it.
  if (IsPlayer(&target)) return;
  Announce(target);
  target.UpdateSleepParalysis(turn);
  target.SkipTurn(-1);
  target.UpdateStatusIcon();
}

// It ends a power-up, or else weakens.
Rust::Rust(std::string_view sound) : Ailment(kRust), sound_(sound) {}
void Rust::Inflict(CharacterData& target) {
  // Does not go through Announce, which would play the sound of the row. The row has none, and
  // acid_force passes its own through the constructor.
  QueueEffect(target.position, row.effect, sound_, row.delay, TextOf(row.message, target.Name()));
  // A target that still had a power-up loses only that; it takes a second hit to weaken it.
  if (!target.ClearPowerUp()) target.UpdateWeakened(turn);
  target.UpdateStatusIcon();
}

Silence::Silence() : Ailment(kSilence) {}
void Silence::Inflict(CharacterData& target) {
  Announce(target);
  target.UpdateSilence(turn);
}

Blind::Blind() : Ailment(kBlind) {}
void Blind::Inflict(CharacterData& target) {
  Announce(target);
  target.UpdateBlind(turn);
}

Slow::Slow() : Ailment(kSlow) {}
void Slow::Inflict(CharacterData& target) {
  Announce(target);
  target.RetryTurn(false);
  target.UpdateSlow(turn);
}

namespace {

// It draws for every target, spares no sleeper, and asks no protection after a good roll.
template <class Plain>
class Forced : public Plain {
 public:
  using Plain::Plain;

  void EffectToCharacter(CharacterData& target) override {
    // Without a "rate" the chance is 50. The protections are asked only when the roll fails.
    // Plain's own EffectToCharacter is never called, so whatever it checks first does not apply
    // here. The members need "this->" because the base class depends on a template parameter.
    const bool breaksThrough = run::Dice().Probability(this->Int("rate", 50));
    if (breaksThrough || !this->IsResistedBy(target)) this->Inflict(target);
  }
};

// Force can be given separately because the forced form of Rust is acid_force, which has a sound
// of its own. Both types must be constructible without arguments.
template <class Plain, class Force = Forced<Plain>>
class Brave final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    // Both are made anew for each target, so nothing they store carries over from one target to
    // the next.
    Plain plain;
    Force force;
    ExecuteBraveStatus(plain, force, target);
  }
  void ShowEffect() override {
    // The temporary Plain is gone after this line, but its row member is itself a reference to one
    // of the constants above, so the reference taken here stays valid. The brave kinds use the
    // second path effect of the row; for slow that is the floor flash instead of the light.
    const Ailment::Row& row = Plain().row;
    if (!row.panel.empty()) Delay = ShowAlongPath(row.bravePathEffect, row.panel);
  }
};

using poison_force = Forced<Poison>;
using confuse_force = Forced<Confuse>;
using hallucinatory_force = Forced<Hallucinatory>;
using bind_force = Forced<Bind>;
using sleep_force = Forced<Sleep>;
using sleepparalysis_force = Forced<SleepParalysis>;
using silence_force = Forced<Silence>;
using blind_force = Forced<Blind>;
using slow_force = Forced<Slow>;
// Fixes the sound in a default constructor, since Brave creates its Force without arguments.
struct acid_force final : Forced<Rust> {
  acid_force() : Forced("trapPitfall") {}
};

using BravePoison = Brave<Poison>;
using BraveConfuse = Brave<Confuse>;
using BraveHallucinatory = Brave<Hallucinatory>;
using BraveBind = Brave<Bind>;
using BraveSleep = Brave<Sleep>;
using BaveSleepparalysis = Brave<SleepParalysis>;
using BraveSilence = Brave<Silence>;
using Bravesleep = Brave<Blind>;
using BraveSlow = Brave<Slow>;
using BraveAcid = Brave<Rust, acid_force>;

}  // namespace

// Mind the aliases: BraveSleep puts to sleep, while Bravesleep, which differs only in one capital,
// is the blinding kind. Only the confusing kinds take "effect", as only Confuse looks for
// "strong". Where two names share an entry, as "rust" and "acid" do, they run the same class.
SpecialKinds AilmentKinds() {
  const SkillKey rate = Key::Chance("rate");
  const SkillKey look = Key::Effect("effect", {"strong"});
  return {
      {Listed<Poison>("poison")},
      {Listed<poison_force>("poison_force"), {rate}},
      {Listed<BravePoison>("brave_poison"), {rate}},
      {Listed<Confuse>("confuse"), {look}},
      {Listed<confuse_force>("confuse_force"), {rate, look}},
      {Listed<BraveConfuse>("brave_confuse"), {rate, look}},
      {Listed<Hallucinatory>("hallucinatory")},
      {Listed<hallucinatory_force>("hallucinatory_force"), {rate}},
      {Listed<BraveHallucinatory>("brave_hallucinatory"), {rate}},
      {Listed<Bind>("bind")},
      {Listed<bind_force>("bind_force"), {rate}},
      {Listed<BraveBind>("brave_bind"), {rate}},
      {Listed<Sleep>("sleep")},
      {Listed<sleep_force>("sleep_force"), {rate}},
      {Listed<BraveSleep>("brave_sleep"), {rate}},
      {Listed<SleepParalysis>("sleep_paralysis", "sleep_paralysis2")},
      {Listed<sleepparalysis_force>("sleep_paralysis_force"), {rate}},
      {Listed<BaveSleepparalysis>("brave_sleep_paralysis"), {rate}},
      {Listed<Rust>("rust", "acid")},
      {Listed<acid_force>("acid_force"), {rate}},
      {Listed<BraveAcid>("brave_acid"), {rate}},
      {Listed<Silence>("silence")},
      {Listed<silence_force>("silence_force"), {rate}},
      {Listed<BraveSilence>("brave_silence"), {rate}},
      {Listed<Blind>("blind")},
      {Listed<blind_force>("blind_force"), {rate}},
      {Listed<Bravesleep>("brave_blind"), {rate}},
      {Listed<Slow>("slow")},
      {Listed<slow_force>("slow_force"), {rate}},
      {Listed<BraveSlow>("brave_slow"), {rate}},
  };
}

}  // namespace RogueLib::Specials
