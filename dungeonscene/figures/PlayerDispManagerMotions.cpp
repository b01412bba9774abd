/*
 * Runs the player's timed motions. A Set method raises a flag and notes where the motion starts;
 * StepMotion finds the first raised flag and calls its step, which as a rule lowers the flag and
 * restores the body when the motion is over. Some motions count steps through BeginSteps and
 * TakeStep, others work out a frame from the time since their start. Fading in, death and the
 * slash have step methods that StepMotion does not call. Warp and sleep last until EndWarp or
 * UnsetSleep.
 */
#include "dungeonscene/figures/Facing.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/StatusIconManager.h"
#include "engine/frame/Schedule.h"
#include "engine/motion/Tweens.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

using engine::Clock;

namespace {

constexpr float kQuickStep = 0.1f;
constexpr int kUseSteps = 6;
constexpr int kFadeInSteps = 15;
constexpr int kLastGetStep = 300;
constexpr int kDamageFrames = 15;

}  // namespace

bool PlayerDispManager::StepMotion() {
  using Self = PlayerDispManager;
  // The order is the priority. A motion further down keeps its flag while it waits, but its time
  // runs on: if a 15-frame attack is struck at frame 5, the damage lasts to frame 20 and the
  // attack then ends at its first step.
  static constexpr std::pair<bool Self::*, void (Self::*)()> kMotions[] = {
      {&Self::is_damage, &Self::StepDamage}, {&Self::is_attack, &Self::StepAttack},
      {&Self::is_sleep, &Self::StepSleep},   {&Self::is_read, &Self::StepRead},
      {&Self::is_drink, &Self::StepDrink},   {&Self::is_swing, &Self::StepSwing},
      {&Self::is_arrow, &Self::StepArrow},   {&Self::is_warp, &Self::StepWarp},
      {&Self::is_throw, &Self::StepThrow},   {&Self::is_get, &Self::StepGet},
      {&Self::is_slip, &Self::StepSlip}};
  for (const auto& [runs, step] : kMotions) {
    if (!(this->*runs)) continue;
    (this->*step)();
    // One motion at most is stepped per call; false tells the caller that none was running.
    return true;
  }
  return false;
}

// --- coming and going ---

void PlayerDispManager::ShowSpin(int counter) {
  constexpr const char* kSides[] = {"BC", "MR", "TC", "ML"};
  // Four sides make one turn, so counter 5 shows the same side as counter 1.
  ShowBody(std::string("player_move_") + kSides[counter % 4] + "_1");
}

void PlayerDispManager::SetFadeIn() {
  is_fadein = true;
  is_no_anim_wait = false;
  anime_fadein_counter = 0;
  // Fifteen steps of 0.04 seconds make the spin last about 0.6 seconds.
  BeginSteps(0.04f);
  animName = "player_move_BC_";
  playerDirection = DIRECTION::NONE;
  ShowNumbered(animName);
  hiddenEquipment();
  _spritePlayer->Owner().GetOrAdd<engine::AlphaTween>().Restart();
  SoundManager::PlaySE("dungeonIn");
}

// Until the scene lets him enter he spins, unseen.
void PlayerDispManager::StepFadeIn() {
  if (!TakeStep()) return;
  ShowSpin(++anime_fadein_counter);
  if (anime_fadein_counter >= kFadeInSteps) EndFadeIn();
}

void PlayerDispManager::SetCutIn() {
  animName = "player_move_BC_";
  playerDirection = DIRECTION::NONE;
  // Skips the spin: the fade is brought to its end at once and EndFadeIn does the rest.
  _spritePlayer->Owner().GetOrAdd<engine::AlphaTween>().Finish();
  EndFadeIn();
}

// Into the hole below him. He gets up while the screen is dark.
void PlayerDispManager::SetFall() {
  constexpr float kSeconds = 0.35f, kUntilDark = 1.2f;
  engine::SceneObject& body = _spritePlayer->Owner();
  engine::Tween::Begin<engine::PositionTween>(body, kSeconds, kRestPosition * -1);
  engine::Tween::Begin<engine::ScaleTween>(body, kSeconds, {0, 0, 1}).curve = engine::Curve::EaseIn;
  // The tweens leave the body shrunk to nothing and moved down, so both must be undone before he
  // is seen again. The call is scheduled on the very body it refers to.
  engine::Schedule::Call(body, kUntilDark, [&body] {
    body.SetLocalPosition({});
    body.SetLocalScale({1, 1, 1});
  });
}

void PlayerDispManager::EndFadeIn() {
  is_fadein = false;
  BeginSteps(kWalkStep);
  Turn();
  Restore();
  ShowSquare(true);
}

void PlayerDispManager::SetWarp(int x, int y) {
  SoundManager::PlaySE("teleport");
  // Saved just for the first of two warps in a row. The second would otherwise save the raised
  // depth of 50, and EndWarp would leave him there.
  if (!is_warp) saveDisp = _spritePlayer->Depth();
  is_warp = true;
  warpBeforeX = x;
  warpBeforeY = y;
  anime_warp_counter = 0;
  BeginSteps(kQuickStep);
  ShowNumbered("player_move_BC_");
  hiddenEquipment();
  SetAutoMoveButton(false);
  spriteDirectionArrow->SetActive(false);
  ShowSquare(false);
  _spritePlayer->SetDepth(50);

  auto& rise = Owner().GetOrAdd<engine::PositionTween>();
  rise.from = kRestPosition;
  rise.to = kRestPosition + engine::Vector3{0, 600, 0};
  rise.Restart();
}

void PlayerDispManager::StepWarp() {
  // Spins on without an end of its own; EndWarp lowers the flag.
  if (TakeStep()) ShowSpin(++anime_warp_counter);
}

// One who leaves with his prize does not come down again.
void PlayerDispManager::EndWarp() {
  if (is_get || !is_warp) return;
  is_warp = false;
  RestoreWithNewStep();
  // Takes back the rise of 600 that SetWarp began.
  Owner().SetLocalPosition(kRestPosition);
  spriteDirectionArrow->SetActive(true);
  ShowSquare(true);
  _spritePlayer->SetDepth(saveDisp);
}

void PlayerDispManager::SetGet(const std::string& chipName, int, int duration, int no_wait) {
  auto& prize = spriteVornGet->GetOrAdd<engine::Sprite>();
  if (parts::ShowFullIcon(prize, chipName)) prize.SetDepth(18);
  SetWaitedFor(no_wait);
  is_get = true;
  // Counting starts short of the end by the duration. With 20 it starts at 280, steps 281 to 300
  // keep the pose and step 301 ends it. A negative duration counts as 0 and ends at the first
  // step.
  anime_get_counter = kLastGetStep - std::max(duration, 0);
  animNo = 0;
  BeginSteps(kQuickStep);
  ShowNumbered("player_vornget_");
  hiddenEquipment();
  if (iconManager) iconManager->Owner().SetActive(false);
  UnsetSweat();
  ShowSquare(false);
}

void PlayerDispManager::StepGet() {
  if (!TakeStep()) return;
  is_get = ++anime_get_counter <= kLastGetStep;
  // The prize appears with the first step, not in SetGet, and goes when the motion ends.
  spriteVornGet->SetActive(is_get);
  animNo = 1;
  is_get ? ShowNumbered("player_vornget_") : RestoreWithNewStep();
}

// --- lying down ---

void PlayerDispManager::SetDead(int no_wait) {
  SetWaitedFor(no_wait);
  is_dead = true;
  monsterStatus = 0;
  BeginSteps(0.5f);
  _spritePlayer->Owner().SetActive(true);
  // StepAttack may have left the body partway through a lunge.
  _spritePlayer->Owner().SetLocalPosition({});
  ShowBody("player_down_1");
  hiddenEquipment();
  ShowVorns(false);
  spriteSkipIcon->SetActive(false);
  UnsetSweat();
}

void PlayerDispManager::StepDead() {
  // The first picture holds for half a second; after that the second is simply set again.
  if (TakeStep()) ShowBody("player_down_2");
}

void PlayerDispManager::UnsetDead() {
  is_dead = false;
  BeginSteps(kWalkStep);
  ShowVorns(true);
  Restore();
}

void PlayerDispManager::SetSleep(float wait) {
  if (wait > 0) {
    // The delayed call passes 0 and so takes the other branch, which puts him to sleep without
    // another delay.
    engine::Schedule::Call(Owner(), wait, [this] { SetSleep(0); });
  } else if (!std::exchange(is_sleep, true)) {
    ShowNumbered("player_sleep_");
    hiddenEquipment();
  }
}

void PlayerDispManager::StepSleep() {
  if (TakeStep()) animNo = 1 - animNo;
  ShowNumbered("player_sleep_");
}

void PlayerDispManager::UnsetSleep() {
  // Restores the body just when he was asleep, so a needless call does not break into another
  // motion.
  if (std::exchange(is_sleep, false)) Restore();
}

void PlayerDispManager::SetSlip(int no_wait) {
  SetWaitedFor(no_wait);
  is_slip = true;
  BeginSteps(0.3f);
  ShowBody("player_down_1");
  hiddenEquipment();
}

void PlayerDispManager::StepSlip() {
  const float elapsed = Clock::Time() - animStartTime;
  // He is falling for the first 0.2 seconds and lies flat until a full second has passed.
  if (elapsed >= 0.2f) ShowBody("player_down_2");
  if (elapsed < 1) return;
  is_slip = false;
  Restore();
}

// --- being struck ---

void PlayerDispManager::SetDamegeMotion(int no_wait) {
  SetWaitedFor(no_wait);
  is_damage = true;
  anime_damage_start_time = Clock::Time();
  ShowDamagePose(0);
  hiddenEquipment();
}

void PlayerDispManager::ShowDamagePose(int frame) {
  // The picture of a dead or transformed player must not be replaced by a struck one, though the
  // damage motion still runs its time.
  if (monsterStatus > 0 || is_dead) return;
  // A dragon has a single picture. Otherwise frames 0 to 4 show the first and later ones the
  // second.
  ShowBody(name_prefix + (IsDragon() ? "_damage" : frame < 5 ? "_damage_1" : "_damage_2"));
}

void PlayerDispManager::StepDamage() {
  const int frame = MotionFramesSince(anime_damage_start_time);
  is_damage = frame < kDamageFrames;
  is_damage ? ShowDamagePose(frame) : Restore();
}

// --- using things ---

void PlayerDispManager::SetRead(int no_wait) { BeginUse(is_read, "player_read_", no_wait); }
void PlayerDispManager::SetDrink(int no_wait) { BeginUse(is_drink, "player_drink_", no_wait); }

// Reading and drinking share this; the flag is passed by reference so that the right member is
// set.
void PlayerDispManager::BeginUse(bool& flag, const std::string& stem, int no_wait) {
  SetWaitedFor(no_wait);
  flag = true;
  useSteps_ = 0;
  BeginSteps(kQuickStep);
  ShowNumbered(stem);
  hiddenEquipment();
}

void PlayerDispManager::StepUse(bool& flag, const std::string& stem) {
  if (!TakeStep()) return;
  animNo = 1 - animNo;
  // Steps 1 to 5 swap between the two pictures and the sixth ends the use, after about 0.6
  // seconds.
  flag = ++useSteps_ < kUseSteps;
  flag ? ShowNumbered(stem) : RestoreWithNewStep();
}

void PlayerDispManager::SetSwing(int no_wait) { BeginSequence(is_swing, swingStart_, no_wait); }
void PlayerDispManager::SetArrow(int no_wait) { BeginSequence(is_arrow, arrowStart_, no_wait); }
void PlayerDispManager::SetThrow(int no_wait) { BeginSequence(is_throw, throwStart_, no_wait); }

void PlayerDispManager::BeginSequence(bool& flag, float& startTime, int no_wait) {
  SetWaitedFor(no_wait);
  flag = true;
  startTime = Clock::Time();
  hiddenEquipment();
}

bool PlayerDispManager::StepSequence(float startTime, const std::string& prefix,
                                     const std::vector<std::string>& poses, std::string& last) {
  const auto frame = static_cast<size_t>(MotionFramesSince(startTime));
  // The list holds one name per frame, so its length is the length of the motion. Callers store
  // the false as their flag.
  if (frame >= poses.size()) return false;
  const std::string pose = prefix + poses[frame];
  // A name repeated over several frames holds the pose without setting the body again. The
  // direction is not part of the comparison, so a turn shows with the next new pose.
  if (std::exchange(last, pose) != pose) ShowBody(PoseFacing(pose, playerDirection));
  return true;
}

void PlayerDispManager::StepSwing() {
  is_swing = StepSequence(swingStart_, "", swingAnimeName, playerSwingAnimName);
  if (!is_swing) RestoreWithNewStep();
}

void PlayerDispManager::StepArrow() {
  is_arrow = StepSequence(arrowStart_, "", arrowAnimeName, playerArrowAnimName);
  if (!is_arrow) RestoreWithNewStep();
}

void PlayerDispManager::StepThrow() {
  // Throwing borrows the attack's poses, which need the prefix; the names for swing and arrow are
  // used as they are.
  is_throw = StepSequence(throwStart_, name_prefix, attackAnimeName, playerThrowAnimName);
  if (is_throw) return;
  animDurationTime = kWalkStep;
  Restore();
}

// --- the spinning slash ---

void PlayerDispManager::SetSlash(int no_wait) {
  SetWaitedFor(no_wait);
  is_slash = true;
  anime_slash_start_time = Clock::Time();
  // Shows the first side at once instead of waiting for the next step.
  StepSlash();
}

void PlayerDispManager::StepSlash() {
  constexpr const char* kSides[] = {"TR", "TC", "TL", "ML", "BL", "BC", "BR", "MR"};
  // Each side lasts two frames: frame 5 gives side 2, TL, and at frame 16 all eight are done.
  const auto side = static_cast<size_t>(MotionFramesSince(anime_slash_start_time) / 2);
  is_slash = side < std::size(kSides);
  if (is_slash) return ShowBody(std::string("player_attack_") + kSides[side] + "_2");
  BeginSteps(kWalkStep);
  Turn();
  Restore();
}
