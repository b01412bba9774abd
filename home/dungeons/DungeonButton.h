#pragma once

// One entry of a list: an area, an event, a dungeon, a practice dungeon or an exchange. The name of
// its object says which ("Area001", "Event002", "Dungeon001"), and so what a tap does. It keeps its
// own times and counts current while it is shown.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "account/UserRecords.h"
#include "engine/frame/Routine.h"
#include "engine/object/SceneObject.h"

namespace engine {
class Button;
class Label;
class Sprite;
}  // namespace engine
namespace Master {
class AreaData;
}

class DungeonButton : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  engine::Ref<engine::Label> labelName, labelStamina, labelBF, labelRecommendLevel;
  engine::Ref<engine::Label> labelDropUp, labelRest;  // an event's bonus, and the time that is left
  engine::Ref<engine::Sprite> spriteButton, spriteButtonCover, spriteFlash, spriteLock;
  engine::Ref<engine::Sprite> spriteIcon, spriteClear;  // of templates without a gate
  engine::Ref<engine::Button> buttonDungeon;
  Object containerIcon, containerBossGauge, stackItem, challengeButton, dialogChallenge;
  bool IsTutorial = false;
  DateTime enableDate, disableDate;  // by the server's clock

  // --- what it shows ---
  void SetID(int32_t arg_id) { id = arg_id; }
  int32_t GetDungeonID() const { return id; }
  void SetName(const std::string& name);
  void SetDungeonName(const std::string& name);  // and what the dungeon asks of the player
  void SetStamina(int32_t stamina);
  void SetBF(int32_t bf);
  void SetProperty(const std::string& prop, bool is_tower);
  void SetNew() { ShowMark(true, false); }
  void SetDefault() { ShowMark(false, false); }
  void SetClear(bool is_tower);
  void PlayFlash();
  void ActiveButton();
  void EnableButton();
  void DisableButton();
  void SetChallengeButton(int32_t idx, int32_t num, bool achieve);
  void ClearChallengeButton();
  void SetBossGauge(int32_t hp, float hprate, DateTime recovery_time);

  // --- events ---
  void SetBonus(const std::string& message, const std::string& rest, float adj_x, float adj_y,
                float adj_y2);
  void SetEnableTime(DateTime enable_date);
  void SetDisableTime(DateTime dis_date);
  bool IsWaiting() const;  // its time has not begun
  // Gives the height that the button has from now on. `target_no` is its place among the account's
  // event areas, or -1.
  float SetEventImage(int32_t arg_id, bool is_exchange, int32_t target_no,
                      std::function<void()> callback);
  std::shared_ptr<UserRecords::StackItem> GetRequireStackItem() const;

  static std::string getAreaNameFrom(std::shared_ptr<Master::AreaData> area);

  // --- taps ---
  void ClickButton();
  void SetChallengeDialog();
  void unlockEvent(int32_t area_id, int32_t stack_item_id);

  // --- for developers ---
  void SetDebug();
  void DebugClearDispStoryFlag();

  void OnEnable() override { endClick = false; }
  void OnDisable() override { ActiveButton(); }  // a flash may have been cut short
  void OnFrame() override;

  static void Register();

 private:
  bool Is(std::string_view kind) const { return Owner().name.find(kind) != std::string::npos; }
  void ShowMark(bool isNew, bool isCleared);
  void ShowStackItem(int32_t itemId);
  void ShowPicture(const std::string& atlas, const std::string& sprite,
                   std::function<void()> shown);
  void ShowTimes();
  void ShowEventBonus();
  engine::Routine Flash();

  void StartPractice();
  void OpenEvent();
  void OfferUnlock(const Master::AreaData& area);
  void ChooseDungeon();

  int32_t id = 0;
  std::string property = "NONE";
  int32_t stackItemId = 0;  // whose count the corner shows
  bool isOpenTime = false;
  bool isLimitTime = false;
  bool isAllView = false;
  bool endClick = false;
  int64_t checkSecond = 0;  // when it has last looked at the clock
  DateTime bossRecovery;
  std::vector<Object> challengeButtons;
};
