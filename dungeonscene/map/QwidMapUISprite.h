#pragma once

// A grid of square pictures out of one atlas, drawn as a single widget: a layer of the map, the
// darkness, the mini map. Cells hold sprite numbers, which index the atlas's list; -1 is empty.
// Animations list chip ids, which are one more. Cells outside the grid are ignored.

#include <map>
#include <string_view>
#include <vector>

#include "engine/ui/Atlas.h"
#include "engine/ui/Widget.h"
#include "foundation/collections/OrderedMap.h"

class QwidMapUISprite : public engine::Widget {
 public:
  using Chips = std::vector<int32_t>;
  using Animations = OrderedMap<int32_t, Chips>;  // by the chip that they take the place of

  static constexpr int RotatePatNon = 0;
  static constexpr int RotatePatL90 = 1;  // a quarter turn clockwise
  static constexpr int RotatePat180 = 2;
  static constexpr int RotatePatR90 = 3;

  // On a new object, placed so that the middle of cell (0, 0) is the origin of `parent`.
  static QwidMapUISprite& CreateLayer(std::string name, engine::SceneObject& parent,
                                      engine::Ref<engine::Atlas> atlas, int chipSize, int depth);

  void Initialize(engine::Ref<engine::Atlas> atlas, int mapW, int mapH, int chipW, int chipH);
  // Only a grid that has been given a table, be it empty, plays animations of either kind.
  void SetAnimationDictionary(Animations table);
  void ClearAnimationInfo() { m_mapAnimatioInfoArr.clear(); }
  void SetBoarderedUv(bool flag);

  engine::Atlas* GetAtlas() const { return m_chipAtlas.Get(); }
  int GetMapWidth() const { return m_mapWidth; }
  int GetMapHeight() const { return m_mapHeight; }
  int GetChipWidth() const { return m_mapChipWidth; }
  int GetChipHeight() const { return m_mapChipHeight; }
  int GetDrawableMinX() const { return m_drawableMinX; }
  int GetDrawableMinY() const { return m_drawableMinY; }
  int GetDrawableWidth() const { return m_drawableWidth; }
  int GetDrawableHeight() const { return m_drawableHeight; }

  // Only the cells of this rectangle are drawn.
  void SetDrawXY(int x, int y) { SetDrawRect(x, y, m_drawableWidth, m_drawableHeight); }
  void SetDrawRect(int x, int y, int w, int h);

  // The chip begins its loop, unless the cell's one-shot has been played. One that still runs ends
  // with the chip. Who fills several layers asks IsPlayed once and passes the answer.
  void SetSpriteNo(int x, int y, int n);
  void SetSpriteNo(int x, int y, int n, bool isPlayed);
  void SetSpriteName(int x, int y, std::string_view name);
  int GetSpriteNo(int x, int y) const;
  void SetSpriteRotate(int x, int y, int pattern);
  void ClearAll();

  // 0 is dark; 1, 3, 7 and 9 are dark but for that corner of a keypad; all else is lit.
  void SetMask(int x, int y, int id);

  // A one-shot takes half a second, and its last chip stays. That a cell has had its one-shot is a
  // variable of the floor, which all layers share and saves keep.
  void PlayOneshotAnimation(int x, int y, const Chips& list);
  void ShowOneshotEnd(int x, int y, const Chips& list);
  static bool IsPlayed(int x, int y);
  static void SetPlayed(int x, int y);

  std::shared_ptr<engine::Material> GetMaterial() const override;
  void Fill(std::vector<engine::Vertex>& quads) override;
  void OnFrame() override;

  static void Register();

 private:
  struct AnimationInfo {
    Chips animationList;
    bool oneShotPlay = false;
    float oneshotStartTime = 0;
  };

  bool Contains(int x, int y) const {
    return x >= 0 && x < m_mapWidth && y >= 0 && y < m_mapHeight;
  }
  size_t IndexOf(int x, int y) const { return static_cast<size_t>(y + x * m_mapHeight); }
  void Store(size_t index, int n);
  void SetAnimation(size_t index, int n);
  void FillCell(int x, int y, std::vector<engine::Vertex>& quads) const;

  int m_drawableMinX = 0, m_drawableMinY = 0;
  int m_drawableWidth = 0, m_drawableHeight = 0;
  int m_mapWidth = 0, m_mapHeight = 0;
  int m_mapChipWidth = 0, m_mapChipHeight = 0;
  engine::Ref<engine::Atlas> m_chipAtlas;
  std::vector<int> m_mapSpriteNoArr;
  std::vector<int> m_mapSpriteRotatePat;
  std::map<size_t, AnimationInfo> m_mapAnimatioInfoArr;  // of the cells that move
  Animations m_animationChipDataDict;
  bool isAnimated_ = false;
  float m_timer = 0;
  bool m_boarderedUv = false;
};
