/*
 * Plays a merge from two copies of the base, one before and one after. The setters store these and
 * prepare the gauges, LoadMonster gathers hidden figures by number, and SetMonster then places the
 * base and a ring of materials. StartGauge raises two flags, on which OnFrame counts up the levels
 * first and the skill after them. Close ends whichever stage is running and, when none is left,
 * destroys the panel. The speed-up works on the global time scale, so each way out has to restore
 * it.
 */
#include "home/vorns/merge/MergePlayManager.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "account/MonsterVorn.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "engine/layout/Copy.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/detail/MenuFigure.h"
#include "home/vorns/merge/MonsterMergeFeedAnimation.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "services/dialogs/GenericDialog.h"
#include "services/screens/WindowManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"
#include "services/widgets/UITripleProgressBar.h"

namespace {

// The base lies between the near and the far half of the ring. The lights of a material add 2 and
// 3 to its depth, which keeps them inside their own band of ten.
constexpr int kBaseDepth = 55, kFrontFeedDepth = 65, kBackFeedDepth = 45;
constexpr float kSecondsBetweenFeeds = 0.15f;
constexpr float kFigureHeight = -40;
constexpr float kFastForward = 3;

// Empty at the top level, where no next level exists; below it the number is held at zero or more.
std::string ExpStillNeeded(const MonsterVorn& vorn) {
  if (vorn.Level >= vorn.MaxLevel) return "";
  return StringManager::T("System:VORN_NEXT_EXP", {std::max(vorn.ExpNextLevel - vorn.Exp, 0)});
}

}  // namespace

void MergePlayManager::SetSuccess(float success_rate) {
  const std::string grade = std::to_string(GradeOf(success_rate));
  parts::ShowIconOrBlank(spriteSuccess, "success_" + grade);
  parts::SetText(labelSuccess, StringManager::T("System:VORN_MERGE_SUCCESS_" + grade));
}

// A copy is kept, so the count doesn't depend on what later happens to the record. Null leaves the
// earlier state.
void MergePlayManager::SetBeforeParam(const view::Vorn& before) {
  if (before) before_ = *before;
}

void MergePlayManager::SetAfterParam(const view::Vorn& after) {
  if (after) after_ = *after;
}

void MergePlayManager::SetLevel(int base_level, float base_exprate, int achieve_level,
                                float achieve_exprate, bool skill_success) {
  now_level = base_level;
  achieveLevel = achieve_level;
  achieveExprate = achieve_exprate;
  // With a level to gain the first segment runs to a full bar; otherwise it stops at the final
  // share, such as 0.4.
  gaugeResultValue = achieve_level > base_level ? 1 : achieve_exprate;
  // At the final top level the bar is full. A base that stood at its old top, say 50 of 50 with a
  // new top of 55, starts empty whatever its rate says. Other bases start at their own share.
  const bool wasAtTop = before_.Level >= before_.MaxLevel;
  expBar->SetValue(base_level >= after_.MaxLevel ? 1 : wasAtTop ? 0 : base_exprate);
  // While levels are still to come the old need is shown, and UpdateLevelToLast replaces it.
  // Without a gain the new need can stand at once.
  parts::SetText(labelParamExp, ExpStillNeeded(achieve_level > base_level ? before_ : after_));
  now_skill_level = before_.SkillLevel;
  now_skill_exp = view::SkillShare(before_);
  skillSuccess = skill_success;
  UpdateSkillGauge();
}

void MergePlayManager::LoadMonster(int enemy_no) {
  // Returning with IsLoading untouched tells the waiting routine that there is nothing to wait
  // for.
  if (enemy_no < 1 || enemyPrefab.contains(enemy_no)) return;
  IsLoading = true;
  // The panel may be gone when the figure arrives, so it is held by a Ref and tested first.
  // IsLoading falls even when no figure came, or the routine in the home scene would wait forever;
  // the missing entry then makes SetMonster skip that material.
  EnemyManager::LoadAsync(enemy_no,
                          [panel = engine::Ref(this), enemy_no](const view::Object& figure) {
                            if (!panel) return;
                            panel->IsLoading = false;
                            if (!figure) return;
                            PlaceMenuFigure(*figure, panel->Owner(), {}, 0, 0);
                            panel->enemyPrefab[enemy_no] = figure;
                          });
}

void MergePlayManager::PlaceFigure(int enemy_no, const view::Object& holder, float height,
                                   int depth) {
  EnemyManager::LoadAsync(enemy_no, [holder, height, depth](const view::Object& figure) {
    if (!figure) return;
    // Nobody else would take a figure whose holder has gone in the meantime, so it is destroyed
    // here.
    if (!holder) return figure->Destroy();
    PlaceMenuFigure(*figure, *holder, {0, height, 0}, 1, depth).SetPauseImage(depth);
  });
}

void MergePlayManager::SetMonster(int base_no, const view::Vorns& mergedVorns) {
  parts::Show(baseMonster, base_no >= 1);
  // The base gets two figures of its own, one for each holder. The one for the limit break takes
  // its height from the loaded model instead of the fixed -40.
  if (const auto model = enemyPrefab.find(base_no); model != enemyPrefab.end()) {
    PlaceFigure(base_no, baseMonster, kFigureHeight, kBaseDepth);
    PlaceFigure(base_no, baseMonsterLimitBreak,
                model->second->Get<EnemyManager>()->GetAdjustHeight(), kBaseDepth);
  }
  view::Vorns feeds = mergedVorns;
  // Materials without a figure go before counting, so that the ring is divided among those that
  // appear and has no gaps.
  std::erase_if(feeds, [this](const view::Vorn& vorn) {
    return !vorn || !enemyPrefab.contains(vorn->EnemyNo());
  });
  int feedCount = 0;
  for (const view::Vorn& vorn : feeds)
    makeFeedMonster(feedCount++, vorn->EnemyNo(), int(feeds.size()));
  ResetSkipTimeScale();
  SetBaseUpStart();
}

void MergePlayManager::makeFeedMonster(int k, int enemy_no, int n) {
  // The ring starts at 60 degrees and is shared out evenly: three materials stand at 60, 180 and
  // 300. With the default radius 340, rate 0.44 and adjustment 14, the first is at x 170 and y
  // about 144, the third at x 170 and y about -116.
  const float angle = (float(k) * 360 / float(n) + 60) * std::numbers::pi_v<float> / 180;
  const engine::Vector3 place{
      feed_init_rad * std::cos(angle),
      feed_init_y_adjust + feed_init_y_rate * feed_init_rad * std::sin(angle), 0};
  engine::SceneObject& frame = engine::Copy(*feedPrefab, feedPrefab->Parent());
  frame.SetLocalPosition(place);
  // The flight has to start where the frame stands, not where the prefab's tween began.
  engine::Ref(frame.Get<engine::PositionTween>())->from = place;
  MonsterMergeFeedAnimation& flight = *engine::Ref(frame.Get<MonsterMergeFeedAnimation>());
  // Each material waits 0.15 seconds longer than the one before, on top of the prefab's own wait:
  // the third adds 0.3.
  flight.SetFeed(enemy_no, flight.anim_wait + kSecondsBetweenFeeds * float(k));
  // The margin of 1 settles a material level with the centre. At 180 degrees the sine is zero but
  // for rounding, so y is about 14, below 15, and the material counts as near.
  const int depth = place.y < feed_init_y_adjust + 1 ? kFrontFeedDepth : kBackFeedDepth;
  PlaceFigure(enemy_no, frame.Find("Container(Feeds)/Feeds"), kFigureHeight, depth);
  for (const auto& [path, above] : {std::pair{"Container(Feeds)/FeedsLight(Vertical)", 2},
                                    {"Container(Feeds)/FeedsLight(Sphere)", 3}}) {
    view::Sprite(view::Object(frame.Find(path))->Get<engine::Sprite>())->SetDepth(depth + above);
  }
  // Activation comes last because enabling starts the flight, which reads the wait set above.
  frame.SetActive(true);
}

void MergePlayManager::MakeMagicPrefab() {
  SoundManager::PlaySE("mergecollision");
  engine::Copy(*magicCirclePrefab, effectRoot.Get()).SetActive(true);
}

// The top level is taken from after_ for either state, so a raised limit is visible from the start
// of the count.
void MergePlayManager::ShowStats(const MonsterVorn& vorn) {
  parts::SetText(labelParamLevel,
                 std::to_string(vorn.Level) + "/" + std::to_string(after_.MaxLevel));
  parts::SetNumber(labelParamHP, vorn.Hp);
  parts::SetNumber(labelParamAttack, vorn.Attack);
  parts::SetNumber(labelParamDefense, vorn.Defense);
  ShowBonuses(vorn);
}

void MergePlayManager::ShowBonuses(const MonsterVorn& vorn) {
  parts::SetBonus(labelStatusPlusHP, vorn.PlusHp);
  parts::SetBonus(labelStatusPlusAttack, vorn.PlusAttack);
  parts::SetBonus(labelStatusPlusDefense, vorn.PlusDefense);
  // The gain is measured against before_, so showing before_ itself adds no suffix.
  const int32_t luckGained = vorn.Luck - before_.Luck;
  parts::SetText(labelLuck,
                 std::to_string(vorn.Luck) +
                     (luckGained > 0 ? " [00FF00](+" + std::to_string(luckGained) + ")" : ""));
}

void MergePlayManager::SetAnimateResultMonster() {
  if (auto* figure = baseMonster->GetInChildren<EnemyManager>()) {
    figure->SetStop(false);
    figure->SetDirection(RogueLib::DIRECTION::SOUTH);
  }
  ShowStats(before_);
  // Without a level to gain, CountLevel never gets to UpdateLevelToLast, so the new bonuses and
  // luck have to appear here.
  if (now_level == achieveLevel) ShowBonuses(after_);
  parts::SetText(labelName, after_.Name());
  parts::SetPlusBadge(labelPlusHP, after_.BaseHp - before_.BaseHp);
  parts::SetPlusBadge(labelPlusAttack, after_.BaseAttack - before_.BaseAttack);
  parts::SetPlusBadge(labelPlusDefense, after_.BaseDefense - before_.BaseDefense);
  view::SetSkillName(labelVornSkillName, before_.Skill ? before_.Skill->Name : "");
  parts::SetText(labelVornSkillDesc, before_.Skill ? before_.Skill->Desc : "");
}

void MergePlayManager::StartGauge() {
  is_gauge_anime = is_skill_anime = true;
  // The start is dated back by the part already filled, so the bar goes on from where it stands:
  // at 0.4 of a full bar and 0.8 seconds for a level, by 0.32 seconds. A target of zero counts as
  // unfilled, which avoids the division.
  const float filled =
      gaugeResultValue > 0 ? std::min(1.0f, expBar->Value() / gaugeResultValue) : 0;
  gaugeAnimeStartTime = engine::Clock::Time() - gaugeAnimeDurationTime * filled;
}

// Both flags rise together, and this order makes the skill wait until the levels are done.
void MergePlayManager::OnFrame() {
  if (is_gauge_anime) {
    CountLevel();
  } else if (is_skill_anime) {
    CountSkill();
  }
}

// Runs one segment per level and one more for the remainder. From level 3 to 5 the bar fills, the
// level becomes 4, the bar fills again, the level becomes 5, and UpdateLevelToLast sets the final
// share as the target of the last segment. When that is over, the flag falls and the skill begins.
void MergePlayManager::CountLevel() {
  const float part = (engine::Clock::Time() - gaugeAnimeStartTime) / gaugeAnimeDurationTime;
  expBar->SetValue(now_level >= after_.MaxLevel ? 1 : gaugeResultValue * std::min(part, 1.0f));
  if (part <= 1) return;
  if (now_level >= achieveLevel) {
    is_gauge_anime = false;
    return;
  }
  parts::SetNumber(labelParamLevel, ++now_level);
  MakeLevelupPrefab("");
  gaugeAnimeStartTime = engine::Clock::Time();
  if (now_level == achieveLevel) UpdateLevelToLast();
}

void MergePlayManager::UpdateLevelToLast() {
  now_level = achieveLevel;
  // At the top level the target no longer matters, since CountLevel then draws a full bar.
  gaugeResultValue = after_.Level < after_.MaxLevel ? achieveExprate : 0;
  parts::SetText(labelParamExp, ExpStillNeeded(after_));
  ShowStats(after_);
  parts::Show(parameterDialog, true);
}

// The share grows by one whole skill level per second, and the surplus over 1 passes to the next
// level. From level 2 at 0.9 to level 3 at 0.3 takes about 0.4 seconds. If nothing was gained, the
// first call already finds the goal reached.
void MergePlayManager::CountSkill() {
  if (skillSuccess && !spriteSkillSuccess->IsActive()) {
    SoundManager::PlaySE("criticalHit");
    spriteSkillSuccess->SetActive(true);
  }
  now_skill_exp += engine::Clock::DeltaTime();
  // Level and share are tested together, since a high share on a lower level is not yet the goal.
  const bool hasArrived =
      now_skill_level >= after_.SkillLevel && now_skill_exp >= view::SkillShare(after_);
  if (hasArrived || !before_.Skill || now_skill_level >= before_.Skill->LevelMax)
    return FinishSkillCount();
  if (now_skill_exp > 1) {
    now_skill_exp -= 1;
    ++now_skill_level;
    MakeSkillLevelupPrefab();
  }
  UpdateSkillGauge();
}

void MergePlayManager::FinishSkillCount() {
  is_skill_anime = false;
  // Setting the final values removes the overshoot of the last frame, and lets a tap cut the count
  // short.
  now_skill_level = after_.SkillLevel;
  now_skill_exp = view::SkillShare(after_);
  UpdateSkillGauge();
}

void MergePlayManager::UpdateSkillGauge() {
  // With no skill, or one at its top, the bar turns transparent; the number gives way to nothing
  // or to the text for the maximum.
  const bool canGrow = before_.Skill && now_skill_level < before_.Skill->LevelMax;
  view::SetSkillNumber(labelParamSkillLevel, canGrow ? std::to_string(now_skill_level)
                                             : before_.Skill
                                                 ? StringManager::T("System:SKILL_LEVEL_MAX")
                                                 : "");
  skillExpBar->SetAlpha(canGrow ? 1 : 0);
  skillExpBar->SetValue2(0);
  skillExpBar->SetValue(now_skill_exp);
}

// The copy stands beside its model and removes itself, so quick level-ups can overlap. It is
// returned for changes to its picture.
engine::SceneObject& MergePlayManager::Celebrate(const view::Object& model,
                                                 std::string_view sound) {
  SoundManager::PlaySE(sound);
  engine::SceneObject& effect = engine::Copy(*model, model->Parent());
  effect.SetActive(true);
  effect.DestroyAfter(2);
  return effect;
}

void MergePlayManager::MakeLevelupPrefab(const std::string& sp_name) {
  auto* sprite = Celebrate(levelupPrefab, "playerLevelup").Get<engine::Sprite>();
  // An empty name, as CountLevel passes, keeps the prefab's own picture.
  if (!sprite || sp_name.empty()) return;
  sprite->SetSpriteName(sp_name);
  sprite->MakePixelPerfect();
}

void MergePlayManager::MakeSkillLevelupPrefab() { Celebrate(skillLevelupPrefab, "skillLvUp"); }

void MergePlayManager::MakeDialogJewelChange() {
  WindowManager::ShowModalGenericDialog("Home/DialogCompleteChangeJewel").Subscribe();
}

void MergePlayManager::SetBaseUpStart() {
  // A limit break is silent here, as startMerge plays its sound.
  if (!view::Box().IsLimitBreakMerge) SoundManager::PlaySE("mergeBaseUp");
}

void MergePlayManager::SetRotateFeed() { SoundManager::PlaySE("gachaplay"); }
void MergePlayManager::SetBaseUpStop() { SoundManager::PlaySE("item_wall"); }
void MergePlayManager::PlayCollision() { SoundManager::PlaySE("mergecollision"); }
void MergePlayManager::PlayGachaPlay() { SoundManager::PlaySE("gachaplay"); }
void MergePlayManager::PlayResult() { SoundManager::PlaySE("mergeresult"); }

void MergePlayManager::SetSkipTimeScale() {
  // Once the result has begun the clip's events set this flag, and taps no longer speed it up.
  if (IsNotSkipTimeScale) return;
  engine::Clock::SetTimeScale(kFastForward);
  parts::Show(Owner().Find("Label(FastForward)"), false);
}

void MergePlayManager::ResetSkipTimeScale() {
  engine::Clock::SetTimeScale(1);
  parts::Show(Owner().Find("Label(FastForward)"), false);
  // The flag is cleared too, so a caller that wants to forbid the speed-up must set it after this
  // call.
  IsNotSkipTimeScale = false;
}

// The time scale belongs to the whole game, so a panel destroyed while hurrying must not leave it
// at 3.
void MergePlayManager::OnDestroy() { engine::Clock::SetTimeScale(1); }

// During the clip a tap just speeds it up. After that each tap settles one stage: the levels, then
// the skill, then the jewel dialog if one is due, and with nothing left it removes the panel and
// tells the home scene.
void MergePlayManager::Close() {
  if (engine::Ref(Owner().GetInChildren<engine::ClipPlayer>())->IsPlaying())
    return SetSkipTimeScale();
  view::Home().SetActiveAnchorUI(true);
  if (is_gauge_anime) {
    UpdateLevelToLast();
    // The segment is over, so that the gauge stays where it ends.
    gaugeAnimeStartTime = engine::Clock::Time() - gaugeAnimeDurationTime;
    // Called directly so that the bar jumps to its end with this tap, in step with the labels.
    CountLevel();
  } else if (is_skill_anime) {
    FinishSkillCount();
  } else if (std::exchange(is_jewel_change, false)) {
    MakeDialogJewelChange();
  } else {
    ResetSkipTimeScale();
    Owner().SetActive(false);
    Owner().Destroy();
    view::Home().PushMonsterMergeEnd();
  }
}

void MergePlayManager::Register() {
  using C = MergePlayManager;
  engine::Registry::Class<C, engine::Component>("MergePlayManager")
      .Fields<&C::effectRoot, &C::magicCirclePrefab, &C::levelupPrefab, &C::skillLevelupPrefab,
              &C::feedPrefab, &C::baseMonster, &C::parameterDialog, &C::spriteSkillSuccess,
              &C::spriteSuccess, &C::labelSuccess, &C::labelName, &C::labelParamLevel,
              &C::labelParamHP, &C::labelParamAttack, &C::labelParamDefense, &C::labelParamExp,
              &C::labelPlusHP, &C::labelPlusAttack, &C::labelPlusDefense, &C::labelStatusPlusHP,
              &C::labelStatusPlusAttack, &C::labelStatusPlusDefense, &C::labelLuck,
              &C::labelVornSkillName, &C::labelVornSkillDesc, &C::labelParamSkillLevel, &C::expBar,
              &C::skillExpBar, &C::feed_init_rad, &C::feed_init_y_rate, &C::feed_init_y_adjust,
              &C::gaugeAnimeDurationTime>()
      .Operations<&C::Close>()
      .Fields<&C::baseMonsterLimitBreak>()
      .Operations<&C::StartGauge, &C::UpdateLevelToLast, &C::UpdateSkillGauge, &C::SetSkipTimeScale,
                  &C::ResetSkipTimeScale, &C::SetAnimateResultMonster, &C::SetRotateFeed,
                  &C::SetBaseUpStart, &C::MakeLevelupPrefab, &C::MakeSkillLevelupPrefab,
                  &C::MakeDialogJewelChange, &C::MakeMagicPrefab, &C::SetBaseUpStop,
                  &C::PlayCollision, &C::PlayGachaPlay, &C::PlayResult>();
}
