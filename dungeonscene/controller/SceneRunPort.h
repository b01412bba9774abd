/*
 * Lets the rules of a run drive the scene through an abstract interface, so that they need not
 * know GameManager. Calls arrive through the virtual methods and are answered for the one scene
 * given at construction. Some bring a value back, such as the polled input, while most only ask
 * for something to be shown. Besides the reference to that scene, the object holds a single
 * counter.
 */
#pragma once

#include "dungeon/core/run/RunPort.h"

// A declaration is enough here, since the class keeps only a reference; code that calls into the
// scene needs the full type.
class GameManager;

// Shows what the rules ask for, on the map, the figures and the HUD of a controller. Whatever the
// scene does not have is passed over, so the port of a party battle can derive from this one.
class SceneRunPort : public RogueLib::RunPort {
 public:
  using POINT = RogueLib::POINT;
  using DIRECTION = RogueLib::DIRECTION;

  // Binds the reference and calls nothing on it, so a port can be made while the scene is still
  // being set up. The scene is not owned and has to outlive the port.
  explicit SceneRunPort(GameManager& scene) : scene_(scene) {}

  std::string DungeonStartUuid() override;
  std::string StageDropVorns() override;
  int PollInput() override;
  void SendLog(const std::string& line) override;

  void updateItemTrap() override;
  void ChangeMapchip(RogueLib::MAP::ChipLayer layer, POINT cell, int chip) override;
  void RemoveMapchip(RogueLib::MAP::ChipLayer layer, POINT cell) override;
  void UpdateFloor(POINT cell, RogueLib::FLOOR::TYPE ground) override;
  void DrawOneshotAnimation2(POINT cell) override;
  void ChangeMapChipAnimationSpeed(float speed) override;
  void ResetMapChipAnimationSpeed() override;
  void RefreshMapBG() override;

  bool IsSkipButtonPress() override;
  void DressPlayer() override;
  void SetBraveGauge(int size, int count, float bonus) override;
  void ShowPlayerSlash(DIRECTION facing) override;
  void EndPlayerSlash() override;
  void ShowVornAttack(int slot, DIRECTION facing) override;
  void UpdateVornBurstPoint(int slot, int points) override;
  void ShowBraveCharge(int count, float bonus) override;
  void ShowBraveChain(int count, float bonus) override;
  void ShowBraveSkill() override;
  void ShowZoneSoul() override;
  void UpdateTrap(const POINT& cell) override;
  void ShowTrapHit() override;
  void SetSlash() override;
  void SetSleep(float wait) override;
  void SetDamegeMotion() override;
  void UpdateStatus() override;
  void UpdateStatusAll() override;
  void updateArrowInfo() override;
  void UpdateBurstPoint(bool withBursts) override;

  void ShowEnemy(int enemyNo, bool isInView) override;
  void TurnEnemy(int enemyNo, DIRECTION facing) override;
  void UpdateEnemyStatusIcon(int enemyNo) override;
  void WarpEnemy(int enemyNo, POINT from, POINT to, bool landsInView) override;
  void ShowEnemyDying(int enemyNo, bool wasInvisible) override;
  void PlayBossPose(const std::string& animName, bool isLoop) override;
  void ShowAllEnemys() override;

  void AddMessage(const std::string& text) override;
  void MessageWait(float seconds) override;
  void PlayEffect(const RogueLib::EffectCue& cue) override;
  void PlaySE(std::string_view name, float after) override;
  void Delay(float seconds, std::function<void()> shown) override;
  void PlayDialogue(const std::vector<std::string>& lines, bool fades) override;
  void BeginScriptWait() override;
  void EndScriptWait() override;
  bool IsUnity() override;

 private:
  // Private, so a derived port cannot reach it and has to keep a reference of its own.
  GameManager& scene_;
  // Starts at zero for each port; two ports on the same scene do not share it.
  int scriptWaits_ = 0;
};
