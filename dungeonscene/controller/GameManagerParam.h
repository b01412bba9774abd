#pragma once

// What outlives the scenes of a run: the server's word on the run that is about to start, and the
// table of speeds. Whoever departs for a dungeon hands over, then changes the scene:
//
//   GameManagerParam::Instance().Depart(dungeonId, answer);   // of "game/start"
//   SceneChanger::Instance()->ChangeScene(scenes::kDungeon).Subscribe();

#include <string>
#include <string_view>
#include <vector>

#include "dungeon/generation/spawn/StageDropVorn.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/json/JsonFwd.h"
#include "foundation/scene/Singletons.h"

class GameManagerParam : public MarloxLib::Qs::Singleton<GameManagerParam> {
 public:
  enum class SPEED_MODE { NORMAL = 0, HISPEED = 1, PVP = 2 };
  using Speeds = OrderedMap<std::string, float>;

  int DungeonNo = 0;  // these two are free for scripts
  int AreaNo = 0;
  std::string DungeonStartUuid;
  std::vector<RogueLib::MAP::Spawn::StageDropVorn> StageDropVorns;

  // Takes the id of the run and its drops from the answer, and stores the preference "dungeon_id"
  // and the marker of DungeonInData.
  void Depart(int dungeonId, const Json& startAnswer);

  // "TimeScale.…" are time scales, "TimeWait.…" seconds or factors on them.
  Speeds SpeedValue;
  Speeds BkupSpeedValue;  // as the mode has set them

  void SetSpeedMode(SPEED_MODE mode);
  float Speed(std::string_view name, float missing = 1) const;
  void ChangeSpeed(const std::string& name, float value);
  void ResetSpeed(const std::string& name);

  static void Register();

 private:
  friend class MarloxLib::Qs::Singleton<GameManagerParam>;
  GameManagerParam() { SetSpeedMode(SPEED_MODE::NORMAL); }
};
