// How the home scene puts a merge on the screen.

#include "account/MonsterVorn.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/SceneObject.h"
#include "engine/resource/Resources.h"
#include "engine/system/Clock.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/merge/MergePlayManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

// By the grade of success.
constexpr std::string_view kMergeClips[] = {"AnimationMergeBaseShort1", "AnimationMergeBaseShort2",
                                            "AnimationMergeBaseShort3"};
// Both tables are indexed by grade minus one, so each needs an entry for all three grades.
constexpr std::string_view kLimitBreakClips[] = {
    "AnimationMergeBaseShort4", "AnimationMergeBaseShort5", "AnimationMergeBaseShort6"};

// Holds game time still for a scope; the destructor sets it going again on every way out.
struct TimeStands {
  TimeStands() { engine::Clock::SetTimeScale(0); }
  ~TimeStands() { engine::Clock::SetTimeScale(1); }
};

}  // namespace

void HomeManager::makeMergePlay(Vorn oldVorn, Vorn newVorn, Records<MonsterVorn> mergedVorns,
                                float success_rate, bool is_limit_break, bool is_skill_success) {
  // A panel still held in _mergeObj refuses a second merge.
  if (!oldVorn || !newVorn || _mergeObj) return;
  {
    const TimeStands whileSettingUp;
    _mergeObj = engine::Resources::Create("Home/Panel(31_MergeAnimeBase)", _panelRoot.Get());
    MergePlayManager& player = *engine::Ref(_mergeObj->Get<MergePlayManager>());
    player.SetSuccess(success_rate);
    // Both states must be in place before SetLevel, which reads their top levels and skills.
    player.SetBeforeParam(oldVorn);
    player.SetAfterParam(newVorn);
    player.SetLevel(oldVorn->Level, oldVorn->ExpRate(), newVorn->Level, newVorn->ExpRate(),
                    is_skill_success);
    player.is_jewel_change = _monsterManager->IsChangeJewel;
  }
  SetActiveAnchorUI(false);
  SoundManager::StopBGM();
  // The routine has its parameters by value, so they outlive this call while it waits.
  StartRoutine(startMerge(oldVorn, std::move(mergedVorns), success_rate, is_limit_break));
}

engine::Routine HomeManager::startMerge(Vorn oldVorn, Records<MonsterVorn> mergedVorns,
                                        float success_rate, bool is_limit_break) {
  if (!oldVorn || !_mergeObj) co_return;
  const engine::Ref player(_mergeObj->Get<MergePlayManager>());
  Records<MonsterVorn> cast = mergedVorns;
  cast.insert(cast.begin(), oldVorn);
  // One figure at a time, because the player has a single IsLoading flag. A number already loaded
  // passes without a wait.
  for (const Vorn& vorn : cast) {
    if (vorn) player->LoadMonster(vorn->EnemyNo());
    while (player->IsLoading) co_await engine::NextFrame();
  }
  // This has to follow the loading: SetMonster leaves out materials whose figure isn't there yet.
  player->SetMonster(oldVorn->EnemyNo(), mergedVorns);
  co_await engine::Seconds(0.2f);
  _mergeObj->SetActive(true);
  // SetMonster ends by resetting the time scale, which hides this label, so it is shown again
  // here.
  parts::Show(_mergeObj->Find("Label(FastForward)"), true);
  if (is_limit_break) playSE_limitbreak();
  // A rate of 1.5 is grade 2 and picks index 1: "AnimationMergeBaseShort2", or
  // "AnimationMergeBaseShort5" for a limit break.
  const int grade = MergePlayManager::GradeOf(success_rate);
  engine::Ref(Object(_mergeObj->Find("MergeAnimeBase"))->Get<engine::ClipPlayer>())
      ->Play((is_limit_break ? kLimitBreakClips : kMergeClips)[grade - 1]);
}

void HomeManager::playSE_limitbreak() { SoundManager::PlaySE("limitbreak"); }
