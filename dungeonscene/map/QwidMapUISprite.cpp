/*
 * Draws a grid of atlas pictures as one widget, with a quad for each filled cell. A cell holds an
 * index into the atlas's sprites, or -1 for none, while animation lists and their keys count from
 * 1, hence the + 1 and - 1 between them. Setting a chip stores its number and may start a loop;
 * OnFrame steps loops and one-shots through the same Store, and Fill turns the cells inside the
 * draw rectangle into vertices. Initialize comes first, as it sizes the arrays, and it leaves
 * animation off until SetAnimationDictionary is called.
 */
#include "dungeonscene/map/QwidMapUISprite.h"

#include <algorithm>
#include <cmath>

#include "dungeon/core/grid/MapConst.h"
#include "dungeon/map/MapManager.h"
#include "dungeonscene/controller/GameManagerParam.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"

namespace {

constexpr float kLoopSeconds = 2;
constexpr float kOneshotSeconds = 0.5f;

// The number is unique to a cell while y stays below MAX_HEIGHT. It names no layer, so the layers
// share one played mark for each cell.
std::string PlayedVariable(int x, int y) {
  return "MapAnim" + std::to_string(y + x * RogueLib::MAP::CONST::MAX_HEIGHT);
}

}  // namespace

QwidMapUISprite& QwidMapUISprite::CreateLayer(std::string name, engine::SceneObject& parent,
                                              engine::Ref<engine::Atlas> atlas, int chipSize,
                                              int depth) {
  using Floor = RogueLib::MAP::CONST;
  auto& layer = engine::SceneObject::Create(std::move(name), &parent)->Add<QwidMapUISprite>();
  layer.Initialize(atlas, Floor::MAX_WIDTH, Floor::MAX_HEIGHT, chipSize, chipSize);
  layer.SetDepth(depth);
  // Cells are laid out around the widget's centre; this offset brings the centre of cell (0, 0) to
  // the parent's origin. Ten columns of 8 units are 80 wide and the first has its centre at -36,
  // so the layer moves by (80 - 8) / 2 = 36.
  layer.Owner().SetLocalPosition({static_cast<float>(layer.Width() - chipSize) / 2,
                                  static_cast<float>(chipSize - layer.Height()) / 2, 0});
  return layer;
}

void QwidMapUISprite::Initialize(engine::Ref<engine::Atlas> atlas, int mapW, int mapH, int chipW,
                                 int chipH) {
  m_chipAtlas = atlas;
  m_mapWidth = std::max(mapW, 0);
  m_mapHeight = std::max(mapH, 0);
  m_mapChipWidth = chipW;
  m_mapChipHeight = chipH;
  // The index just past the last column serves as the number of cells, which holds while cells are
  // numbered column by column.
  m_mapSpriteNoArr.assign(IndexOf(m_mapWidth, 0), -1);
  m_mapSpriteRotatePat.assign(m_mapSpriteNoArr.size(), RotatePatNon);
  SetAnimationDictionary({});
  // SetAnimationDictionary has just switched animation on, so this has to follow it.
  isAnimated_ = false;
  SetDrawRect(0, 0, m_mapWidth, m_mapHeight);
  SetSize(m_mapWidth * chipW, m_mapHeight * chipH);
}

void QwidMapUISprite::SetAnimationDictionary(Animations table) {
  m_animationChipDataDict = std::move(table);
  isAnimated_ = true;
  ClearAnimationInfo();
}

void QwidMapUISprite::SetBoarderedUv(bool flag) {
  m_boarderedUv = flag;
  Changed();
}

void QwidMapUISprite::SetDrawRect(int x, int y, int w, int h) {
  m_drawableMinX = x;
  m_drawableMinY = y;
  m_drawableWidth = w;
  m_drawableHeight = h;
  Changed();
}

// --- cells ---

void QwidMapUISprite::Store(size_t index, int n) {
  if (std::exchange(m_mapSpriteNoArr[index], n) != n) Changed();
}

void QwidMapUISprite::SetSpriteNo(int x, int y, int n) {
  // Contains is tested before IsPlayed, because a y beyond the map could yield the variable of a
  // cell in the next column.
  SetSpriteNo(x, y, n, isAnimated_ && Contains(x, y) && IsPlayed(x, y));
}

void QwidMapUISprite::SetSpriteNo(int x, int y, int n, bool isPlayed) {
  if (!Contains(x, y)) return;
  const auto moving = m_mapAnimatioInfoArr.find(IndexOf(x, y));
  if (moving != m_mapAnimatioInfoArr.end() && moving->second.oneShotPlay) {
    // A running one-shot is not cut short: the new chip becomes its last frame and so is what
    // remains at the end.
    moving->second.animationList.back() = n + 1;
    return;
  }
  Store(IndexOf(x, y), n);
  if (!isAnimated_) return;
  // A played cell keeps a still chip; otherwise the new chip's loop starts, or the old loop ends
  // if the new chip has none.
  if (isPlayed) {
    m_mapAnimatioInfoArr.erase(IndexOf(x, y));
  } else {
    SetAnimation(IndexOf(x, y), n);
  }
}

void QwidMapUISprite::SetSpriteName(int x, int y, std::string_view name) {
  if (!m_chipAtlas) return;
  const engine::AtlasSprite* sprite = m_chipAtlas->Find(name);
  // Needs Find to return an element of Sprites(), so that the distance from the start is the
  // index. An unknown name empties the cell.
  SetSpriteNo(x, y, sprite ? static_cast<int>(sprite - m_chipAtlas->Sprites().data()) : -1);
}

int QwidMapUISprite::GetSpriteNo(int x, int y) const {
  return Contains(x, y) ? m_mapSpriteNoArr[IndexOf(x, y)] : -1;
}

void QwidMapUISprite::SetSpriteRotate(int x, int y, int pattern) {
  if (!Contains(x, y)) return;
  if (pattern < RotatePatNon || pattern > RotatePatR90) pattern = RotatePatNon;
  if (std::exchange(m_mapSpriteRotatePat[IndexOf(x, y)], pattern) != pattern) Changed();
}

void QwidMapUISprite::ClearAll() {
  // Turns and running animations are kept, so an animated cell gets a chip again in the next
  // frame.
  std::fill(m_mapSpriteNoArr.begin(), m_mapSpriteNoArr.end(), -1);
  Changed();
}

void QwidMapUISprite::SetMask(int x, int y, int id) {
  struct Shade {
    int id;
    std::string_view picture;
    int pattern;
  };
  static constexpr Shade kShades[] = {{0, "map_dark_filter_s", RotatePatNon},
                                      {1, "map_dark_filter_c", RotatePat180},
                                      {3, "map_dark_filter_c", RotatePatL90},
                                      {7, "map_dark_filter_c", RotatePatR90},
                                      {9, "map_dark_filter_c", RotatePatNon}};
  for (const Shade& shade : kShades) {
    if (shade.id != id) continue;
    SetSpriteName(x, y, shade.picture);
    return SetSpriteRotate(x, y, shade.pattern);
  }
  // Ids without an entry, such as the 5 around the player in MapDarkManager, leave the cell
  // unshaded.
  SetSpriteNo(x, y, -1);
}

// --- animations ---

bool QwidMapUISprite::IsPlayed(int x, int y) {
  using RogueLib::MapManager;
  return MapManager::HasInstance() &&
         MapManager::GetEventCommandVariable(PlayedVariable(x, y)) != 0;
}

void QwidMapUISprite::SetPlayed(int x, int y) {
  RogueLib::MapManager::SetEventCommandVariable(PlayedVariable(x, y), 1);
}

void QwidMapUISprite::SetAnimation(size_t index, int n) {
  const auto loop = m_animationChipDataDict.find(n + 1);
  if (loop == m_animationChipDataDict.end() || loop->second.empty()) {
    m_mapAnimatioInfoArr.erase(index);
  } else {
    m_mapAnimatioInfoArr[index] = {loop->second};
  }
}

void QwidMapUISprite::PlayOneshotAnimation(int x, int y, const Chips& list) {
  if (!isAnimated_ || !Contains(x, y) || list.empty()) return;
  // Replaces a loop on the cell. The chip itself changes with the next OnFrame, which measures
  // progress from this start time.
  m_mapAnimatioInfoArr[IndexOf(x, y)] = {list, true, m_timer};
}

void QwidMapUISprite::ShowOneshotEnd(int x, int y, const Chips& list) {
  if (!isAnimated_ || !Contains(x, y) || list.empty()) return;
  // Without this, the next OnFrame would overwrite the end chip with a frame of the animation.
  m_mapAnimatioInfoArr.erase(IndexOf(x, y));
  Store(IndexOf(x, y), list.back() - 1);
}

void QwidMapUISprite::OnFrame() {
  if (m_mapAnimatioInfoArr.empty()) return;
  const float speed = GameManagerParam::Instance().Speed("TimeScale.MapChipAnimation");
  // The timer rests while nothing is animated. The clamp keeps it from running backwards, since a
  // negative part has no defined conversion to size_t.
  m_timer += engine::Clock::DeltaTime() * std::clamp(speed, 0.0f, 1000.0f);
  const float loopPart = std::fmod(m_timer, kLoopSeconds) / kLoopSeconds;
  for (auto cell = m_mapAnimatioInfoArr.begin(); cell != m_mapAnimatioInfoArr.end();) {
    const AnimationInfo& info = cell->second;
    const float part =
        info.oneShotPlay ? (m_timer - info.oneshotStartTime) / kOneshotSeconds : loopPart;
    // SetAnimation and PlayOneshotAnimation turn empty lists away, so the subtraction does not
    // wrap.
    const size_t last = info.animationList.size() - 1;
    // A one-shot of 4 chips has part 0.6 after 0.3 seconds and shows frame 2. From 0.375 seconds
    // it shows frame 3, and min holds it there when a long frame takes part past 1.
    const size_t frame = std::min(last, static_cast<size_t>(static_cast<float>(last + 1) * part));
    Store(cell->first, info.animationList[frame] - 1);
    // A one-shot ends as soon as its last chip is stored, and that chip stays in the cell.
    cell = info.oneShotPlay && frame == last ? m_mapAnimatioInfoArr.erase(cell) : std::next(cell);
  }
}

// --- drawing ---

std::shared_ptr<engine::Material> QwidMapUISprite::GetMaterial() const {
  return m_chipAtlas && m_chipAtlas->GetTexture() ? m_chipAtlas->GetMaterial() : nullptr;
}

void QwidMapUISprite::Fill(std::vector<engine::Vertex>& quads) {
  if (!m_chipAtlas) return;
  // Clips the window to the map: a left edge of -2 with a width of 9 draws columns 0 to 6 at most.
  const int right = std::min(m_drawableMinX + m_drawableWidth, m_mapWidth);
  const int bottom = std::min(m_drawableMinY + m_drawableHeight, m_mapHeight);
  for (int x = std::max(m_drawableMinX, 0); x < right; ++x) {
    for (int y = std::max(m_drawableMinY, 0); y < bottom; ++y) FillCell(x, y, quads);
  }
}

void QwidMapUISprite::FillCell(int x, int y, std::vector<engine::Vertex>& quads) const {
  const int number = m_mapSpriteNoArr[IndexOf(x, y)];
  if (number < 0 || number >= std::ssize(m_chipAtlas->Sprites())) return;
  const engine::AtlasSprite& sprite = m_chipAtlas->Sprites()[static_cast<size_t>(number)];
  engine::Rect pixels{static_cast<float>(sprite.x), static_cast<float>(sprite.y),
                      static_cast<float>(sprite.width), static_cast<float>(sprite.height)};
  if (m_boarderedUv) {
    // Draws the sampled area inward so that filtering does not pick up neighbouring pictures: one
    // 100 pixels wide is read from 0.5 to 99.
    pixels = {pixels.x + 0.5f, pixels.y + 0.5f, pixels.width - 1.5f, pixels.height - 1.5f};
  }

  const auto width = static_cast<float>(m_mapChipWidth);
  const auto height = static_cast<float>(m_mapChipHeight);
  const float left = (static_cast<float>(x) - static_cast<float>(m_mapWidth) / 2) * width;
  const float top = (static_cast<float>(m_mapHeight) / 2 - static_cast<float>(y)) * height;
  // Edges round outward, so that fractional places leave no gap between cells. With 3 columns of 5
  // units the first spans -7.5 to -2.5 and is drawn from -8 to -2, while the second starts at -3.
  const engine::Vector2 corner{std::floor(left), std::floor(top - height)};
  AddRect(quads,
          {corner.x, corner.y, std::ceil(left + width) - corner.x, std::ceil(top) - corner.y},
          m_chipAtlas->TextureRect(pixels), engine::ToColour32(GetColour()));

  // The corners run clockwise: each quarter turn hands the picture's on to the next one.
  engine::Vertex* quad = &quads[quads.size() - 4];
  // The pattern is itself the number of quarter turns; one pass changes the texture corners 0 1 2
  // 3 into 3 0 1 2.
  for (int turn = 0; turn < m_mapSpriteRotatePat[IndexOf(x, y)]; ++turn) {
    for (int i = 3; i > 0; --i) std::swap(quad[i].texture, quad[i - 1].texture);
  }
}

void QwidMapUISprite::Register() {
  engine::Registry::Class<QwidMapUISprite, engine::Widget>("QwidMapUISprite");
}
