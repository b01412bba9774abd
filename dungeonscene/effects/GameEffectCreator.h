#pragma once

// This folder puts effects on the screen (content/EFFECTS.md tells how they are made), and parts/
// has the components that some of them carry.
//
// An effect is a copy of a template of the content. It arrives during the call when that is loaded,
// else in a later frame, and not at all when its parent has gone. Nobody keeps track of it: it
// removes itself.

#include <functional>
#include <string>
#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "engine/frame/Routine.h"
#include "foundation/scene/Singletons.h"

class GameEffectCreator : public ScnSingleton<GameEffectCreator> {
 public:
  using ObjectRef = engine::Ref<engine::SceneObject>;
  using Callback = std::function<void(ObjectRef)>;
  using Vector3 = engine::Vector3;
  static constexpr Vector3 kPlainScale{1, 1, 1};

  static GameEffectCreator* GetInstance() { return Instance(); }

  ObjectRef m_effectRootObject;        // its origin is the player's cell
  ObjectRef m_mapRootObject;           // scrolls with the map
  ObjectRef m_UIRootObject;            // over the HUD; a scene may have none
  std::vector<std::string> preloaded;  // those that must not be late

  // Keeps it loaded as long as the scene lasts, so that it arrives at once.
  void Preload(const std::string& name);

  // --- one effect ---
  void CreateEffectOnParent(const std::string& name, ObjectRef parent, Callback callback = {});
  void CreateEffectOnParent(const std::string& name, ObjectRef parent, Vector3 scale,
                            Callback callback = {});
  void CreateEffectOnParent(const std::string& name, ObjectRef parent, Vector3 position,
                            Vector3 scale, Callback callback = {});
  void CreateEffectOnEffectRoot(const std::string& name, Callback callback = {});
  void CreateEffectOnEffectRoot(const std::string& name, Vector3 scale, Callback callback = {});
  void CreateEffectOnMapRoot(const std::string& name, int x, int y, Callback callback = {});
  void CreateEffectOnMapRoot(const std::string& name, int x, int y, Vector3 scale,
                             Callback callback = {});
  void CreateEffectOnUIRoot(const std::string& name, Callback callback = {});
  void CreateEffectOnUIRoot(const std::string& name, Vector3 scale, Callback callback = {});

  void Delay(float seconds, std::function<void()> action);

  // --- those that need more than a place. They return the seconds to wait for them ---
  float MakeArrow(bool is_magic, int from_x, int from_y, int to_x, int to_y);
  float MakeItemThrow(int item_id, int from_x, int from_y, int to_x, int to_y);
  float MakeNewRoom(int min_x, int min_y, int max_x, int max_y, int player_x, int player_y);
  void MakeTriumph();  // the run is won
  void MakeDungeonOut();
  void MakeSkillCutin(int slot);
  void MakeSkillCutinPVP(int enemyNo, bool hidden_enemy);
  static std::string LineOfSkill(int enemyNo);  // which the cut-in adds to the log of the battle
  void MakeDropVorn(engine::SceneObject& figure, int level, bool isPlusValue);
  void MakePickupGold(ObjectRef map_floor, int gold_number);
  void MakeFadeOut() { CreateEffectOnEffectRoot("Sprite(FadeOut)"); }
  void MakeCutinFloorStart(const std::string& dungeonName, bool is_last_floor);

  void OnStart() override;

  static void Register();

 private:
  engine::Routine LeaveDungeon();
};
