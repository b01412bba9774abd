#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/math/Vector.h"
#include "engine/object/Component.h"
#include "masterdata/tables/meta/PresentCommand.h"

class Armament;
class MonsterVorn;

// What a run or a draw has given, as closed boxes that open one after the other. A card that the
// player has never had stops them with its details. Make the cells, then call StartOpenVorn.
class VornGetResultManager : public engine::Component {
 public:
  using ObjectRef = engine::Ref<engine::SceneObject>;
  using StackItem = std::shared_ptr<Master::PresentCommand::Types::StackItem>;

  ObjectRef scrollView;        // above the cells
  ObjectRef vornDetail;        // while it is open
  ObjectRef objectVorn11th;    // may be absent
  ObjectRef resultItemPrefab;  // a cell
  ObjectRef spriteVornPrefab;  // a cell that opens by tweens instead of a clip
  float spriteVornMakeDuration = 0.6f;
  float vorn_open_durationtime = 0.6f;
  bool isFinish = false;  // all are open

  // Five to a row; `top` is above the rows, `single` in their middle.
  void MakeResultItem(int index, std::shared_ptr<MonsterVorn> vorn,
                      std::shared_ptr<Armament> armament, bool top, bool single);
  // Without an item it shows `spriteName`, or gold. No cell shows its amount.
  void MakeResultStackItem(int index, bool single, StackItem item, int amount,
                           const std::string& spriteName);
  // The same from `spriteVornPrefab`; its items stand on pages of ten, side by side.
  void MakeResultVornSprite(int index, std::shared_ptr<MonsterVorn> vorn, bool top, bool single);
  void MakeResultStackItemSprite(int index, bool single, StackItem item, int amount,
                                 const std::string& spriteName);
  void SetActiveVorn11thObject(bool shown);

  void StartOpenVorn();
  bool IsVornOpenAnimation() const { return opening_.IsRunning(); }
  bool IsBusy() const { return IsVornOpenAnimation() || vornDetail; }
  void SetSkipTimeScale() { SetSpeed(5); }  // of the whole game
  void ResetSkipTimeScale() { SetSpeed(1); }

  // These hide cells.
  void ClearItem();
  void ClearItemVorn(int64_t id);
  void ClearItemArm(int64_t id);

  // Buttons.
  void OpenItemDetail();
  void CloseDialog();  // hurries the opening, while that runs

  static void CreateEffect(ObjectRef target, const std::string& effectName);
  static void Register();

 private:
  struct Cell {
    ObjectRef object;
    std::shared_ptr<MonsterVorn> vorn;
    std::shared_ptr<Armament> armament;
  };

  Cell& MakeCell(int index, const ObjectRef& model, engine::Vector3 place);
  void PrepareTweens(engine::SceneObject& cell, int index, int turn) const;
  void SetSpeed(float speed);
  engine::Routine OpenAll();
  void Open(const Cell& cell);
  engine::Routine Introduce(Cell cell);
  engine::Routine ScrollTwoRows();

  std::vector<Cell> cells_;
  engine::RoutineHandle opening_;
  float resultTimeScale = 1;
  bool is_11th = false;  // a cell stands above the rows, so they do not scroll
};
