#pragma once

#include <string>
#include <vector>

#include "engine/object/SceneObject.h"

namespace engine {
class Label;
}
class MonsterVorn;

// What a draw among friends has brought: a field of closed shrines, one for each vorn. A tap opens
// the next one, and home plays its draw; a tap after the last leads back to the room.
class FriendGachaPreManager : public engine::Component {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  static constexpr int column = 2, row = 4;  // the places: two down, four across
  static constexpr float hokora_open_durationtime = 0.6f;

  // --- set in the scene ---
  Object scrollView, buttonSkip, spriteHokoraPrefab;
  engine::Ref<engine::Label> labelBonusLevel;

  // `make_no` is the vorn's place in home's queue.
  void MakeResultHokora(int make_no, const std::string& uname, int type_gacha,
                        const MonsterVorn& mf, bool is_first);
  void ClearHokoras();
  void StartOpenHokora(int bonus_level);  // does nothing without a shrine
  void OnNext();
  void AllSkip();

  void OnFrame() override;

  static void Register();

 private:
  void openHokora(int no);
  void OpenNext();
  bool HasClosedOne() const { return hokora_open_counter <= hokora_open_max; }
  void Close();

  std::vector<Object> objHokoras;
  int hokora_open_max = -1;     // the last shrine
  int hokora_open_counter = 0;  // the next one to open
  bool is_open = false;         // one has just been opened; taps do nothing meanwhile
  float hokora_open_starttime = 0;
  bool is_skip_demo = false;
  bool isFinish = false;
};
