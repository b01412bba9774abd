#pragma once

#include <string_view>

#include "engine/object/Component.h"

class MergePlayManager;

// Answers the events of the merge's clips: with a sound, or by telling the MergePlayManager above.
class MonsterMergeAnimeManager : public engine::Component {
 public:
  void RotateFeedInit() { PlayUnlessLimitBreak("mergecollision"); }
  void RotateFeed();
  void PlaySE_Collision() { PlayUnlessLimitBreak("mergecollision"); }
  void PlaySE_BaseUpStop() { PlayUnlessLimitBreak("item_wall"); }
  void PlaySE_Result();
  void MakeMagicPrefab();
  void AnimateResultMonster();
  void StartLevelupAnime();

  void OnAwake() override;

  static void Register();

 private:
  static void PlayUnlessLimitBreak(std::string_view sound);
  MergePlayManager& Player() const;
};
