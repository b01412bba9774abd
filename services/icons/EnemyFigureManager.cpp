/*
 * Chooses a monster's sprite by direction, animation and frame number, and sets it at most once a
 * frame. The setters for these store the value and mark the figure dirty; OnLateFrame then builds
 * the name from the latest values, however many have changed. SetEnemyNo loads the monster's
 * atlas, and Show marks the figure dirty once it arrives. OnFrame drives the walk through
 * SetAnimNum.
 */
#include "services/icons/EnemyFigureManager.h"

#include <array>
#include <cstdio>

#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/system/Error.h"

using RogueLib::DIRECTION;

namespace {

// How the sprites of one animation are named. The rows of kPictures must keep the order of the
// Animation values, which serve as their index: Wand is 9 and finds the tenth row.
struct Pictures {
  std::string_view name;
  bool hasDirections;
};

// By animation.
constexpr Pictures kPictures[] = {
    {"move", true},   {"attack", true},   {"arrow", true}, {"damage", false}, {"down", false},
    {"drink", false}, {"vornget", false}, {"read", false}, {"sleep", false},  {"wand", true}};
constexpr float kStepsPerSecond = 2;
constexpr float kScale = 2.5f;

}  // namespace

void EnemyFigureManager::SetDir(DIRECTION value) {
  dir = value;
  dirty = true;
}

// Scripts and layouts may give any number.
void EnemyFigureManager::SetAnim(Animation value) {
  // The cast turns a negative number into a huge one, so a single comparison catches both ends.
  // With ten rows, 0 to 9 pass.
  if (static_cast<size_t>(value) >= std::size(kPictures)) {
    throw engine::Error("a figure has no animation " + std::to_string(static_cast<int>(value)));
  }
  anim = value;
  dirty = true;
}

void EnemyFigureManager::SetAnimNum(int value) {
  animNum = value;
  dirty = true;
}

// Another number may have been set before the atlas arrives.
void EnemyFigureManager::SetEnemyNo(int no) {
  // Stored before all else, because the callback compares against it. After a change to 0, a load
  // begun for 12 no longer matches and cannot bring that monster back.
  _enemyNo = no;
  if (no == 0) return mainSprite->SetAtlas(nullptr);
  const auto show = [this, no](const engine::Ref<engine::Atlas>& atlas) {
    if (_enemyNo == no) Show(atlas);
  };
  // The callback holds a bare `this`, so the subscription has to end with the component.
  ResourceCache::LoadAndRefCountAsComponent<engine::Atlas>(AtlasName(no), Owner())
      .Subscribe(show)
      .EndWith(this);
}

std::string EnemyFigureManager::AtlasName(int no) {
  // 12 becomes "Enemy0012Atlas". Even the longest int, with its sign, leaves room in 32
  // characters.
  std::array<char, 32> name;
  std::snprintf(name.data(), name.size(), "Enemy%04dAtlas", no);
  return name.data();
}

void EnemyFigureManager::Show(engine::Ref<engine::Atlas> atlas) {
  mainSprite->SetAtlas(atlas);
  Owner().SetLocalScale({kScale, kScale, 1});
  isNew = dirty = true;
}

void EnemyFigureManager::OnFrame() {
  animCount += engine::Clock::DeltaTime();
  // At 0.6 seconds, 0.6 * 2 is cut to 1 and gives frame 2; at 1.0 second it is 2 and gives frame 1
  // again. The frames 1 and 2 thus take turns every half second, and a number set from outside
  // does not last while the figure walks.
  if (anim == Animation::Move) SetAnimNum(static_cast<int>(animCount * kStepsPerSecond) % 2 + 1);
}

void EnemyFigureManager::OnLateFrame() {
  if (!std::exchange(dirty, false)) return;
  // As in the dungeon, a monster without pictures for the right shows its left ones mirrored.
  const std::string name = GetSpriteName(dir, anim, animNum);
  const std::string mirrored = GetSpriteName(MirrorOf(dir), anim, animNum);
  const engine::Atlas* atlas = mainSprite->GetAtlas();
  // Facing EAST without "move_MR_1" in the atlas, the figure takes "move_ML_1" and flips it. When
  // both are missing, the plain name is set without mirroring. For directions that MirrorOf
  // returns unchanged the two names are equal, so this is false.
  const bool isMirrored = atlas && !atlas->Has(name) && atlas->Has(mirrored);
  mainSprite->SetSpriteName(isMirrored ? mirrored : name);
  // Set in both cases, to take back the mirroring of an earlier direction.
  mainSprite->SetMirroredX(isMirrored);
  // Waits until the new atlas and the sprite's name are set, as the size comes from the picture.
  // Later changes of frame leave the size alone.
  if (std::exchange(isNew, false)) mainSprite->MakePixelPerfect();
}

std::string EnemyFigureManager::GetSpriteName(DIRECTION direction, Animation animation, int num) {
  const Pictures& pictures = kPictures[static_cast<int>(animation)];
  std::string name(pictures.name);
  if (pictures.hasDirections) name.append("_").append(DirectionToSpriteName(direction));
  return name + "_" + std::to_string(num);
}

std::string_view EnemyFigureManager::DirectionToSpriteName(DIRECTION direction) {
  switch (direction) {
    case DIRECTION::NORTHEAST:
      return "TR";
    case DIRECTION::NORTH:
      return "TC";
    case DIRECTION::NORTHWEST:
      return "TL";
    case DIRECTION::EAST:
      return "MR";
    case DIRECTION::WEST:
      return "ML";
    case DIRECTION::SOUTHEAST:
      return "BR";
    case DIRECTION::SOUTHWEST:
      return "BL";
    // Directions without a case of their own end here, among them NONE, with which a figure
    // starts, so it has a picture before any direction is set.
    default:
      return "BC";
  }
}

// Only the three directions to the right have a counterpart; the others return themselves, which
// means no mirroring.
DIRECTION EnemyFigureManager::MirrorOf(DIRECTION direction) {
  if (direction == DIRECTION::NORTHEAST) return DIRECTION::NORTHWEST;
  if (direction == DIRECTION::EAST) return DIRECTION::WEST;
  if (direction == DIRECTION::SOUTHEAST) return DIRECTION::SOUTHWEST;
  return direction;
}

void EnemyFigureManager::Register() {
  using engine::Registry;
  Registry::Enumeration<Animation>("EnemyFigureManager+Animation")
      .Entry("Move", Animation::Move)
      .Entry("Attack", Animation::Attack)
      .Entry("Arrow", Animation::Arrow)
      .Entry("Damage", Animation::Damage)
      .Entry("Down", Animation::Down)
      .Entry("Drink", Animation::Drink)
      .Entry("VornGet", Animation::VornGet)
      .Entry("Read", Animation::Read)
      .Entry("Sleep", Animation::Sleep)
      .Entry("Wand", Animation::Wand);
  // The properties go through the setters, so that values from outside mark the figure dirty and a
  // wrong animation is refused.
  Registry::Class<EnemyFigureManager, engine::Component>("EnemyFigureManager")
      .Fields<&EnemyFigureManager::mainSprite>()
      .Property<&EnemyFigureManager::Dir, &EnemyFigureManager::SetDir>("Dir")
      .Property<&EnemyFigureManager::Anim, &EnemyFigureManager::SetAnim>("Anim")
      .Property<&EnemyFigureManager::AnimNum, &EnemyFigureManager::SetAnimNum>("AnimNum")
      .Property<&EnemyFigureManager::EnemyNo, &EnemyFigureManager::SetEnemyNo>("EnemyNo");
}
