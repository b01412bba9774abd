#pragma once

// The player's side of a run. The engine calls its steps phase by phase; menus and touches leave a
// command or a walk for the next decision; enemies and specials call what strikes the player and
// what his vorns and armaments answer. The calls stand in the order of a turn, each group under the
// name of its source file (here, and in dungeon/combat).
//
// It never draws or waits: what there is to see goes on the command queue or to the RunPort. It
// takes any item, enemy and slot number, and does nothing with one that stands for nothing.

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/damage/PlayerPower.h"
#include "dungeon/player/PlayerClass.h"
#include "engine/object/Ref.h"

namespace Master {
class Item;
}

namespace RogueLib {

class EnemyClass;
class RoutePlanner;
class Special;
namespace MAP::ITEM {
class DATA;
}

class PlayerManager final : public engine::Object {
 public:
  // An item with what is inside it. Those of the bag are copies, which share only their parameters
  // with the slots; those of the floor are the items themselves. Empty for no item.
  using BagItem = std::shared_ptr<PLAYER::BAG>;
  using BagItems = std::vector<BagItem>;
  using FloorItem = std::shared_ptr<MAP::ITEM::DATA>;
  using FloorItems = std::vector<FloorItem>;

  enum class COMMANDLIST : int {
    NONE = 0,
    SWING = 1,
    SHOT = 2,
    PICKUP = 3,
    UNDERFOOT = 4,
    DROP = 5,
    THROW = 6,
    USE = 7,
    SKILL = 8,
    FLOORTHROW = 9,
    FLOORUSE = 10,
    PICKUPANDPUTDOWN = 11,
    PICKUPANDMOVEFOLDER = 12,
    MOVEFOLDER = 13,
  };

  // A passive skill that is in force, with the names for its notice.
  struct SkillSoulInvokeTableData {
    std::string name;  // what it does, such as "SNEAK"
    std::string monster_name;
    std::string skill_name;
    int value = 0;
  };
  using SoulTable = std::vector<SkillSoulInvokeTableData>;

  // A skill that a vorn or one of its souls runs at an event. No member is none.
  struct CollectSkillsResult {
    int Index = 0;  // the vorn's slot
    std::shared_ptr<MonsterVorn> Vorn;
    std::shared_ptr<RogueLib::Special> Special;
    std::shared_ptr<const Json> Param;  // the event's entry
    std::shared_ptr<Master::PassiveSkill> PassiveSkill;
  };
  using SkillFilter = std::function<bool(const CollectSkillsResult&)>;
  using SkillAction = std::function<void(const CollectSkillsResult&)>;

  // A special that is only asked for a value at an event. No member is none.
  struct SpecialVornPair {
    std::shared_ptr<MonsterVorn> Vorn;
    std::shared_ptr<Master::PassiveSkill> PSkill;
    std::shared_ptr<RogueLib::Special> Special;
  };

  struct DamageRate {
    float gurad = 1;  // the product of what lessens a hit
    float weak = 1;   // the sum of what adds to it
  };

  static constexpr int kAllVorns = -1;
  static constexpr int kProtectedByVorn = 1;
  static constexpr int kProtectedByArmament = 2;

  PlayerManager();
  ~PlayerManager() override;

  static PlayerManager& Instance();  // the newest; throws while there is none
  static bool HasInstance();

  PlayerClass playerClass;
  PlayerClass& FindCharacterClass() { return playerClass; }
  int equipVornCount() const;

  bool isGanaratedFlag = false;     // the next Generate is left out
  bool beforeTurnStartFlag = true;  // the floor's first turn has not begun
  bool isStateLoadFlag = false;     // and the floor is one of a resumed run
  bool isOnStartRoomFlag = false;   // just put into a room: its sleepers may wake at the next step
  bool isResetInputWaitFlag = false;    // the next decision waits until no key is held
  bool isEventWaltFlag = false;         // a goal is being shown; the turn waits for its end
  bool isSendDeadCommandFlag = false;   // this defeat has been announced
  bool isPassTillNextTurnFlag = false;  // the rest of the turn is lost
  bool IsRequiredReroute = false;       // walls have changed under a walk
  bool isHellHeim = false;              // the gold counts kills
  SoulTable skillSoulInvokeTableData;

  // The command for the next decision (a COMMANDLIST) and its arguments.
  std::array<int, 4> commandParams{};

  // What the decision has chosen. Passing the turn is a move with isSkipFlag.
  bool isAttackFlag = false;
  bool isMoveFlag = false;
  bool isSkipFlag = false;

  bool IsPassTillNextTurn() const { return isPassTillNextTurnFlag; }
  void SetResetInputWait() { isResetInputWaitFlag = true; }
  void removeEventWait() { isEventWaltFlag = false; }

  // --- runs, floors and the ends of a turn (turn/TurnPhases.cpp) ---
  // A resumed run: Reset(true), which draws nothing, GenerateFromStateLoad, the saved fields,
  // CheckFromStateLoad.
  void Reset(bool isStateLoad = false);
  void Generate();  // puts the player on a new floor
  void GenerateFromStateLoad();
  void CheckFromStateLoad();
  void ResetDecision();  // after a continue: alive, at full hit points

  void turnFirst();  // a floor starts
  bool isEndOfTurn() const { return playerClass.turnCounter < 1; }
  void turnExecuteStatusRecovery();       // before each full turn (turn/StatusRecovery.cpp)
  void turnStart(bool turnRecoveryFlag);  // a full turn gives new actions
  void BeforeTurnStart();                 // once on each floor
  void turnEnd();

  // --- asking for a command; ignored while another one waits (commands/CommandQueue.cpp) ---
  void setItemSwing(int itemNo);  // 0: the equipped staff
  void setItemShot(int itemNo);
  void setItemPickUp();
  void setVornPickUp();  // which setItemPickUp leaves: it ends the run
  void setUnderFoot();
  void setItemDrop(int itemBagNo);
  void setItemThrow(int itemBagNo);
  void setItemUse(int itemBagNo);
  void setSkill(int skillNo);  // a vorn slot
  void setFloorItemThrow();
  void setFloorItemUse();
  void setFloorItemPickupAndPutDownBagItem(int itemNo);
  void setFloorItemPlayerFolderItem(int folderItemNo);
  void setPlayerFolderItem(int targetItemNo, int folderItemNo);

  // At once, without a turn.
  void setItemAdd(std::string_view itemCode);
  void setPlayerFolderItemForSilent(int targetItemNo, int folderItemNo);

  // --- asking for a walk, which becomes emulated keys (turn/AutoMove.cpp) ---
  // Each answers the cells after the first; none when there is no way.
  std::vector<POINT> setAutoNearMove(int x, int y);  // within the screen, around enemies
  std::vector<POINT> setAutoFarMove(int x, int y);
  std::vector<POINT> setAutoMove(const std::vector<POINT>& path);
  void setAutoAttack(DIRECTION direction);
  bool checkReadyAutoMove(const POINT& point, int dx, int dy) const;
  void StopDashMode();

  // --- the decision (turn/Decision.cpp, turn/Facing.cpp) ---
  void turnDecision();                       // sets the phase; leaves it while it waits for input
  bool IsCheckMoveReady() const;             // stands on ground that can be left
  DIRECTION getSearchDirection();            // of the enemy to face; NONE without one
  DIRECTION searchDirection(bool autoFlag);  // with the flag he turns there
  DIRECTION setPlayerDirection(DIRECTION direction, bool turnFlag);  // turnFlag: the opposite one
  DIRECTION IsReadyAttackForEnemy(int dx, int dy) const;
  bool IsEnemyAttackPosition() const;

  // --- the command (commands/) ---
  void turnAction();  // sets the phase, by whether the turn was spent
  std::shared_ptr<Special> executeSpecialItem(const Master::Item& excelItemData,
                                              EnemyClass* target);
  int vornAppendCheck(std::string_view name, bool is_command);
  int WandCheck(bool use_durability);  // the charges that a swing costs
  void shotArrow();
  POINT checkSlingEffectItem(int itemNo, const Master::Item& excelItemData) const;
  void slingEffectItem(int itemNo, const Master::Item& excelItemData);

  // --- the strike and the step (turn/Movement.cpp, turn/Rooms.cpp, turn/Teleport.cpp) ---
  void turnExecuteAttack();
  void turnExecuteMove();  // after every action that spends the turn
  void CheckNewRoom(int room_no, bool eventRoomFlag);
  void CheckNewAisle(int pos_x, int pos_y);
  bool IsOpenedRoom(int room_no) const;
  int calcPlusTurnRecursive(int pos_x, int pos_y);  // the cells of a corridor not walked before

  void positionTeleport(bool showMessage);  // to another room, if there is one
  void positionTeleport(int targetX, int targetY, bool showMessage);
  void positionTeleportFromLua() { positionTeleport(false); }
  void SwapPlayerEnemy(int enemyNo);

  // --- what lies underfoot (turn/Underfoot.cpp, turn/Traps.cpp) ---
  void turnExecuteTrap();
  bool CheckUnderfootForDamageFloor();  // true when the cell is harmless
  bool CheckUnderfootForItem();         // true when there was one
  bool CheckUnderfootForTrap();         // the same
  void turnExecuteEvent();              // sets ENEMY_MOVE, or EVENT_WAIT at a goal
  void CheckExecuteEvent(bool changePhaseFlag);
  void turnExecuteEventWait();  // sets ENEMY_MOVE once isEventWaltFlag is clear

  // --- the bag and its folders (bag/Bag.cpp) ---
  PLAYER::BAG* BagSlot(int itemNo);  // the item itself; none for an empty slot
  const PLAYER::BAG* BagSlot(int itemNo) const;
  int FindNewItemNoForBag() const;        // -1 when there is no room at the top
  int FindNewItemNoForFolderBag() const;  // -1 when all slots are taken
  int GetItemNum() const;                 // at the top
  int FolderCount(int itemNo) const;
  int RemainFolderCount(int itemNo) const;
  std::string getInventoryName(int itemNo) const;
  int getEquipmentItem(std::string_view type) const;

  BagItems FindItemInBag(int itemNo) const;
  BagItem FindItemInBagFolder(int itemNo) const;  // only a folder that has room
  BagItems FindItemInBagAll() const;              // those at the top
  BagItems FindItemAll() const;
  BagItems EnumerationBagItemAll(const std::vector<int>& itemNos) const;  // contents for one alone
  BagItems EnumerationBagItemExclusionFolder() const;

  static BagItem ItemFirst(const BagItems& itemDatas);  // the folder, else the first
  static std::string GetItemName(const BagItems& itemDatas);
  static bool IsPutOnItem(const BagItems& itemDatas);
  static bool IsThrowItem(const BagItems& itemDatas);
  static bool IsUseItem(const BagItems& itemDatas);
  bool IsUnavailableItem(const Master::Item& excelItemData) const;  // on this stage
  // Whether the item of the bag would leave it, and what lies underfoot has room in its place.
  bool CanPutDown(int itemNo) const;
  bool CanThrow(int itemNo) const;

  void RemoveItemInBag(const PLAYER::BAG& itemData);
  void RemoveItemInBag(const BagItems& itemDatas);
  bool deleteInventory(int itemNo, int count, bool allClearFlag);
  bool IntoItem(int targetItemNo, int intoItemNo, bool showMessage);  // into 0: out of its folder
  void ExecuteFolderAction(std::string_view actionName);

  // --- items that enter the bag (bag/Gains.cpp) ---
  bool addInventory(const PLAYER::BAG& item);  // into the slot of its number, when that is free
  bool addInventoryForExternal(PLAYER::BAG& bagItemData);
  bool IsAddItem(const FloorItems& itemDatas) const;
  FloorItems AddItem(const FloorItems& itemDatas);  // answers what did not fit
  // Both answer whether all went in. What did not is left in the records' counts.
  bool AddItemFromEnemy(const FloorItems& itemDatas);
  bool AddItemAndIntoFolder(const FloorItems& itemDatas, const PLAYER::BAG& folderItem);

  // With mapUpdate the item lies on the player's cell, which is cleared when it is taken.
  bool pickupGold(int itemNo, MAP::ITEM::DATA& mapItemData, bool mapUpdate, bool alwaysPickup);
  bool pickupArrow(int itemNo, MAP::ITEM::DATA& mapItemData, bool mapUpdate);
  bool pickupStackItem(int itemNo, MAP::ITEM::DATA& mapItemData, bool mapUpdate);
  void pickupItem(int itemNo, MAP::ITEM::DATA& mapItemData, bool mapUpdate);
  void stealItemFromEnemy();

  // --- items that leave it (bag/Losses.cpp) ---
  bool IsHaveItem() const;  // that can be stolen
  bool IsHaveGold() const { return playerClass.gold > 0; }
  int GetRandomItemNo() const;  // these two draw; 0 when nothing can be lost
  int GetRandomStealItemNo() const;
  int GetStealItemNo(std::string_view itemCode) const;
  int ChangeBagToEnemyItem(int itemNo);  // its new number; 0 when the enemies can carry no more

  void dropItemToFloor(int itemNo, const POINT& itemPosition);
  void dumpItemToFloor(int itemNo);
  void throwSlingItemToFloor(int itemNo, const POINT& itemPosition);
  // The item lands on pointValue, after a flight that ended on pointValueOrg. (0, 0): it is lost.
  void throwItemToFloor(const PLAYER::BAG& bagItemData, const std::string& itemName,
                        const POINT& pointValue, const POINT& pointValueOrg);
  void throwItemToFloor(const FloorItem& mapItemData, const std::string& itemName,
                        const POINT& pointValue, const POINT& pointValueOrg);
  // Answers the number of the item that lay there.
  int putoffItemToFloor(const PLAYER::BAG& bagItemData, const std::string& itemName,
                        const POINT& pointValue);
  void broadcastInventory(int range);

  // --- the player's values (combat/Stats.cpp, combat/VornAbilities.cpp) ---
  void calcEquipPlayer();
  PlayerPower Power() const;  // what the damage formulas take
  int GetStrength() const { return playerClass.strength < 1 ? 1 : playerClass.strength; }
  SoulTable calcStatusByVornSkill(bool isReset, bool isContinue);
  void addStatusByVornSkill(int vorn_no, SoulTable& skillSoulInvokeTableList);
  void CalcStatusByVornSkillL() { calcStatusByVornSkill(false, false); }

  void vornMapCheck();  // these two at the start of a floor
  void vornBowPlus();
  int GetAppendWandNum(const Master::Item& item);
  int VornPowerCheck(std::string_view name);
  bool isSamurai() const;  // all eight cells around him are open
  void ActuateNIGHTEYE();
  void ActuateVIEWINVISIBLE();
  void ActuateVIEWMIMIC(std::string_view monster_name, std::string_view skill_name);

  // --- skills; none, and a line in the log, for one that cannot be built (combat/Skills.cpp) ---
  std::shared_ptr<Special> UseSkill(std::string_view param, bool withEffect, int vornNo);
  std::shared_ptr<Special> UseSkill(const std::string& param, bool withEffect, int vornNo) {
    return UseSkill(std::string_view(param), withEffect, vornNo);
  }
  std::shared_ptr<Special> UseSkill(const char* param, bool withEffect, int vornNo) {
    return UseSkill(std::string_view(param), withEffect, vornNo);
  }
  std::shared_ptr<Special> UseSkill(const Json& param, bool withEffect, int vornNo);
  void UseSkill(const std::shared_ptr<Special>& special, bool withEffect, int vornNo);
  std::shared_ptr<Special> UseSkill(std::string_view skillJson, const POINT& position);  // on all

  // --- passive skills by event, such as "on_kill" (combat/PassiveSkills.cpp) ---
  std::vector<CollectSkillsResult> CollectSkills(std::string_view event_type, int vorn_no);
  // Filters, rolls and runs them; whether any ran. beforeAction takes the place of the notice.
  bool CollectInvokePskills(std::string_view eventName, int vornNo = kAllVorns,
                            const SkillFilter& filter = {}, EnemyClass* target = nullptr,
                            const SkillAction& beforeAction = {});
  std::vector<SpecialVornPair> CollectPassiveSkills(std::string_view event_type, int vorn_no);
  float CollectPassiveSkillSum(std::string_view eventName, bool amplify, bool showInvoke);
  float CollectPassiveSkillMax(std::string_view eventName, const Json& arg);
  bool CheckFloorStartSoulInvoke(std::string_view eventName);
  CollectSkillsResult GetDebugSkill(std::string_view event_type);  // no Vorn without the setting
  SpecialVornPair GetDebugSoul(std::string_view event_type);

  // The notice that a vorn's passive skill acts.
  void soulInvoke(std::string_view monster_name, std::string_view skill_name,
                  const Master::PassiveSkill* skill = nullptr);
  void SoulInvoke(std::string_view monster_name, std::string_view skill_name,
                  const Master::PassiveSkill* skill = nullptr) {
    soulInvoke(monster_name, skill_name, skill);
  }

  // --- the player's hits (combat/Strikes.cpp) ---
  bool IfAttackCriticalHit(int& damage, int enemyexcelId);
  int VornDirectAttackCorrection(int damage, const EnemyClass& enemyObject, bool sleeped);
  int VornSlingAttackCorrection(int damage, const EnemyClass& enemyObject, bool sleeped);
  std::string vornEnchantCheck(bool is_dead, EnemyClass& target);
  void InvokeEnchantSoul(EnemyClass& enemyObject, bool is_dead = false);
  void BootAbilityOnAttack();
  void BootAbilityOnKilledEnemy();
  void BootAbilityOnDamage();
  void explosionDamage(int damage, int range);
  void EnemyDamage(int enemyNo, ELEMENT::TYPE elementType, int damageBase, int damageCount,
                   int damageAdjust, int turn, bool isCheckDead);

  // --- kills; each life of an enemy is booked once (combat/Kills.cpp) ---
  void KilledEnemy(int enemyNo, bool normalFlag, bool killByPlayer);
  void KilledEnemyFromLua(int enemyNo) { KilledEnemy(enemyNo, true, false); }
  void calcKillBonus(int burstPoint);
  void dropEnemyItem(const POINT& dropPosition, int itemNo, bool normalFlag);
  void CheckSkillOnDie(EnemyClass& target);
  void enemyRebirth(int enemyNo);

  // --- the brave chain and bursts (combat/BraveChain.cpp, combat/Bursts.cpp) ---
  void AddBraveChain(int n);
  void CheckBraveSkill();
  void CheckBraveZoneSoul();
  void ResetCombo();  // at the end of the player's step
  void AddBurstPoint(int n);
  void checkBurstRecovery();

  // --- protections and answers (combat/Protections.cpp) ---
  // 0 when nothing protects; else who does, or the count that a vorn's parameter carries.
  int VornProtectCheck(std::string_view name, bool checkAllFlag, bool showInvoke, bool noEffect);
  bool BootAbilityOnProtect(std::string_view name, bool showInvoke);
  bool VornProtectAllCheck(std::string& vornName, std::string& skillName);
  int GetVornProtectBurstRefrect(std::string_view name);  // turns for the attacker; 0 for none
  int vornSkillExplosionRegist();
  void showMessageProtectElement(std::string_view element);
  float VornGuardCheck(const CharacterData* fromCharacter, const Special* special);
  DamageRate GetVornGuardRate(std::string_view key, float gurad, float weak,
                              const std::function<bool(std::string_view)>& filter);
  bool IfDefenseCriticalHit(int enemyexcelId);
  bool CheckVornCounter(EnemyClass& target);
  bool CheckOnRevenge(CharacterData& target, std::string_view protectType);

  // --- hits on the player (combat/Damage.cpp, combat/EnemyEffects.cpp) ---
  void addDamage(const DamageInfo& damage, bool damageMessageFlag);
  void addDamage(PLAYER::DAMAGESOURCE damageSource, int excelid, int damage, bool damageItemFlag,
                 bool instantDeathFlag, bool damageMessageFlag);
  void addDamageNonStop(const DamageInfo& damage, bool isFloor, bool damageMessageFlag,
                        float waitTime);  // a walk goes on
  void EnemySkillAttackDragonBless(int excelid, int damage, std::string_view attribute);
  void EnemySkillAttackShotArrow(int excelid, int damage, std::string_view attribute);
  void EnemySkillAttackCommand(EnemyClass& enemyObject, std::string_view skillAttackCommand);
  bool EnemyEnchantAttack(EnemyClass& enemyObject);  // whether its text names a known effect

  static void Register();

 private:
  const std::unique_ptr<RoutePlanner> routes_;
};

}  // namespace RogueLib
