/*
 * Forwards the events of a clip to the MergePlayManager among the object's parents, or answers
 * them with a sound. Several of them stay silent while the box has IsLimitBreakMerge set. The
 * event for the result also ends the hurrying, so that what follows runs at normal speed.
 */
#include "home/vorns/merge/MonsterMergeAnimeManager.h"

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "home/vorns/box/MonsterManager.h"
#include "home/vorns/cells/View.h"
#include "home/vorns/merge/MergePlayManager.h"
#include "services/edition/pqSceneModifier.h"
#include "services/sound/SoundManager.h"

// Looked up anew at each call and dereferenced, so the events need a MergePlayManager above this
// object.
MergePlayManager& MonsterMergeAnimeManager::Player() const {
  return *engine::Ref(Owner().GetInParents<MergePlayManager>());
}

// A limit break has one long sound of its own.
void MonsterMergeAnimeManager::PlayUnlessLimitBreak(std::string_view sound) {
  if (!view::Box().IsLimitBreakMerge) SoundManager::PlaySE(sound);
}

void MonsterMergeAnimeManager::OnAwake() { pqSceneModifier::LocalizeChildSprite(&Owner()); }

void MonsterMergeAnimeManager::RotateFeed() {
  if (!view::Box().IsLimitBreakMerge) Player().SetRotateFeed();
}

void MonsterMergeAnimeManager::PlaySE_Result() {
  constexpr float kRestOfLimitBreak = 2.2f;
  Player().ResetSkipTimeScale();
  // This must follow the reset, which clears the same flag; in the other order taps could speed up
  // the result.
  Player().IsNotSkipTimeScale = true;
  // In a limit break the sound is held back by 2.2, otherwise the delay is zero.
  SoundManager::PlaySEdeley("mergeresult", view::Box().IsLimitBreakMerge ? kRestOfLimitBreak : 0);
}

void MonsterMergeAnimeManager::MakeMagicPrefab() { Player().MakeMagicPrefab(); }
void MonsterMergeAnimeManager::AnimateResultMonster() { Player().SetAnimateResultMonster(); }
void MonsterMergeAnimeManager::StartLevelupAnime() { Player().StartGauge(); }

void MonsterMergeAnimeManager::Register() {
  using C = MonsterMergeAnimeManager;
  engine::Registry::Class<C, engine::Component>("MonsterMergeAnimeManager")
      .Operations<&C::RotateFeedInit, &C::RotateFeed, &C::PlaySE_Collision, &C::PlaySE_BaseUpStop,
                  &C::PlaySE_Result, &C::MakeMagicPrefab, &C::AnimateResultMonster,
                  &C::StartLevelupAnime>();
}
