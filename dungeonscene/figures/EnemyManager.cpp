/*
 * Builds enemy figures from one shared template and a picture bundle for each number, then
 * animates them. Loading goes through LoadAsync, which hands the finished figure to a callback.
 * From then on setters raise flags and note a start time, and OnFrame picks one motion by those
 * flags; its step turns the time passed into an index in a list of poses and lowers the flag when
 * an attack or a special runs out. Pictures go through ShowPose, which copes with atlases that
 * lack some directions. Facing, status icons, the cursor and the team's bar are kept here too.
 */
#include "dungeonscene/figures/EnemyManager.h"

#include <algorithm>

#include "contentstore/ResourceRefcountBehaviour.h"
#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/enemy/EnemyClass.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/figures/DebugOverlays.h"
#include "dungeonscene/figures/Facing.h"
#include "dungeonscene/figures/PVPTeamIconManager.h"
#include "dungeonscene/hud/StatusIconManager.h"
#include "dungeonscene/map/ElementCode.h"
#include "engine/layout/Copy.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/system/ErrorText.h"
#include "engine/system/Log.h"
#include "masterdata/tables/dungeon/EnemyAnim.h"
#include "masterdata/tables/dungeon/EnemyAnimDistance.h"
#include "masterdata/tables/dungeon/EnemyAnimSprite.h"
#include "services/icons/EnemyFigureManager.h"

using engine::Clock;
using engine::SceneObject;
using engine::Vector3;
using RogueLib::DIRECTION;

namespace {

using BundlePointer = std::shared_ptr<ResourceCache::Resource>;

constexpr Vector3 kSpriteRest{0, 40, 0};
constexpr int kStandInFigure = 1;

const std::vector<std::string>& PosesOf(const std::shared_ptr<Master::EnemyAnimSprite>& row) {
  // Callers get a reference, so the empty list for a missing row has to outlive the call.
  static const std::vector<std::string> none;
  return row ? row->TableList : none;
}

void KeepTemplate(const BundlePointer& bundle) {
  // Two loads may both end here. The second must neither replace the template nor take another
  // reference to a bundle.
  if (EnemyManager::EnemyTemplate) return;
  bundle->IncRef();  // for good
  EnemyManager::EnemyTemplate = bundle->FindObject<SceneObject>("Enemy");
}

// Without a bundle it has no pictures.
SceneObject& MakeFigure(int no, const BundlePointer& bundle) {
  const std::string atlasName = EnemyFigureManager::AtlasName(no);
  const auto holder = bundle ? bundle->FindObject<SceneObject>(atlasName) : nullptr;
  SceneObject& object = engine::Copy(*EnemyManager::EnemyTemplate);
  // Cuts the name before its last "Atlas", so "FooAtlas" becomes "Foo"; a name without that word
  // is kept whole.
  object.name = atlasName.substr(0, atlasName.rfind("Atlas"));
  // Scaled to nothing, the new figure cannot be seen until a scale is set, as SetEnemyScale does.
  object.SetLocalScale({});
  object.Add<ResourceRefcountBehaviour>().SetTargetResource(bundle);
  auto& figure = object.GetOrAdd<EnemyManager>();
  figure.prefabNo = no;
  // A null atlas is allowed: ShowPose then changes nothing.
  figure._spriteEnemy->SetAtlas(holder ? holder->Get<engine::Atlas>() : nullptr);
  figure._spriteEnemy->SetSpriteName("move_BC_1");
  figure._spriteEnemy->MakePixelPerfect();
  return object;
}

void LoadFigure(int no, const std::function<void(EnemyManager::ObjectRef)>& callback) {
  const auto standIn = [no, callback](std::exception_ptr error) {
    engine::Log::Error("<color=red><b>cannot load Enemy No=" + std::to_string(no) +
                       " errorMessage=" + engine::TextOf(error) + "</b></color>");
    // Number 57 that cannot be loaded falls back to figure 1. If that fails as well, a figure
    // without pictures is made, which ends the chain and still gives the callback an object.
    no == kStandInFigure ? callback(&MakeFigure(no, nullptr))
                         : LoadFigure(kStandInFigure, callback);
  };
  ResourceCache::LoadBundle(EnemyFigureManager::AtlasName(no))
      .Map([no](const BundlePointer& bundle) { return engine::Ref(&MakeFigure(no, bundle)); })
      .Subscribe(callback, standIn);
}

// The child that a copy has brought along, or else a new one.
SceneObject* ChildFromTemplate(SceneObject& parent, const std::string& name) {
  SceneObject* child = parent.Find(name + "(Clone)");
  return child ? child : engine::Resources::Create("Game/" + name, &parent);
}

}  // namespace

// --- loading ---

void EnemyManager::LoadTemplate() {
  // Just a head start: LoadAsync loads the template itself if it is still missing.
  if (!EnemyTemplate) ResourceCache::LoadBundleAcrossScenes("Enemy").Subscribe(KeepTemplate);
}

void EnemyManager::LoadAsync(int no, std::function<void(ObjectRef)> callback) {
  if (EnemyTemplate) return LoadFigure(no, callback);
  const auto goOn = [no, callback](const BundlePointer& bundle) {
    KeepTemplate(bundle);
    LoadFigure(no, callback);
  };
  const auto giveUp = [callback](std::exception_ptr error) {
    engine::Log::Error("the template of all figures cannot be loaded: " + engine::TextOf(error));
    callback(nullptr);
  };
  ResourceCache::LoadBundle("Enemy").Subscribe(goOn, giveUp);
}

void EnemyManager::OnAwake() {
  _spriteEnemy->MakePixelPerfect();
  if (SceneObject* icon = ChildFromTemplate(_spriteEnemy->Owner(), "Sprite(StatusIcon)")) {
    iconManager = icon->Get<StatusIconManager>();
  }
  if (iconManager) iconManager->Mode = StatusIconManager::MODE::ENEMY;
  cursor = ChildFromTemplate(Owner(), "Sprite(Cursor)");
  // Comes after the search for the icon, because SetDepth also moves the icon to one above the
  // figure.
  SetDepth(_spriteEnemy->Depth());
}

void EnemyManager::OnStart() { _enemyAnimStartTime = Clock::Time(); }

// The row is looked up once and kept, so prefabNo has to be set before the first call. A missing
// row is replaced by that of figure 1, and if there is none either by an empty one; the reference
// is therefore valid in each case.
const Master::EnemyAnim& EnemyManager::anim() {
  if (!_anim) _anim = Master::EnemyAnim::Dict.Find(prefabNo);
  if (!_anim) {
    engine::Log::Warning("EnemyAnimationが設定されていません");
    _anim = Master::EnemyAnim::Dict.Find(kStandInFigure);
  }
  if (!_anim) _anim = std::make_shared<Master::EnemyAnim>();
  return *_anim;
}

// --- pictures ---

void EnemyManager::ShowPose(const std::string& southPose, const std::string& lastResort) {
  const engine::Atlas* atlas = _spriteEnemy->GetAtlas();
  const auto show = [&](const std::string& name, bool isMirrored) {
    if (!atlas || !atlas->Has(name)) return false;
    _spriteEnemy->SetSpriteName(name);
    // Set with each picture found, or a flip from the former one would remain.
    _spriteEnemy->SetMirroredX(isMirrored);
    return true;
  };
  if (show(PoseFacing(southPose, _enemyDirection), false)) return;
  if (show(PoseFacing(southPose, EnemyFigureManager::MirrorOf(_enemyDirection)), true)) return;
  if (!show(southPose, false)) show(lastResort, false);
}

void EnemyManager::ShowMovePicture() {
  // An _enemyAnimNo of 0 gives "move_BC_1" and 1 gives "move_BC_2".
  ShowPose("move_BC_" + std::to_string(_enemyAnimNo + 1), "move_BC_1");
}

// A forced turn passes over the tests for CanTurn, sleep and freezing, and redraws the picture
// even when the direction stays the same.
void EnemyManager::SetDirection(DIRECTION dir, bool is_force) {
  if (!is_force) {
    if (!CanTurn()) return;
    // A dormant figure does not turn; the call moves its looping special motion on instead.
    if (iconManager && iconManager->IsDormant()) return StepSpecial(true);
    if (iconManager && iconManager->IsFreeze()) return;
  }
  // Stored before the early return, so that a differing wish from before is overwritten and
  // StepIdle does not turn the figure to it.
  _setDirection = dir;
  if (!is_force && dir == _enemyDirection) return;
  _enemyDirection = dir;
  ShowMovePicture();
  _spriteEnemy->MakePixelPerfect();
}

// The figure faces the way it travels and takes toDirection on arrival. Without a way, as when
// both points are the same, it takes toDirection at once. Neither turn is forced, so a figure that
// cannot turn slides as it stands.
void EnemyManager::Move(Vector3 fromPosition, Vector3 toPosition, DIRECTION toDirection) {
  const DIRECTION way = RogueLib::DirectionHelper::calcDirectionVector(
      fromPosition.x, fromPosition.y, toPosition.x, toPosition.y);
  SetDirection(way == DIRECTION::NONE ? toDirection : way);
  Slide(fromPosition, toPosition).finished.Set([this, toDirection] { SetDirection(toDirection); });
}

engine::Tween& EnemyManager::Slide(Vector3 from, Vector3 to) {
  auto& tween = Owner().GetOrAdd<engine::PositionTween>();
  tween.from = from;
  tween.to = to;
  // The handler of an interrupted move must not fire at the end of this one. Callers therefore set
  // their own after Slide has returned.
  tween.finished.Clear();
  tween.Restart();
  return tween;
}

// --- motions ---

void EnemyManager::OnFrame() {
  // Done before the tests that stop the figure, so the text stays current while it is paused or
  // the game is over.
  if (EnemyDebugPrefab::IsWanted() && Record()) {
    if (auto* overlay = Owner().GetInChildren<EnemyDebugPrefab>()) overlay->UpdateInfo(*Record());
  }
  if (is_stop) return;
  // At home no game is asked for, so a game that is over does not halt the figure.
  GameManager* game = is_home_mode ? nullptr : GameManager::Instance();
  if (game && game->IsGameOver()) return;
  // The order of these tests decides which motion wins: a figure that is struck dead during its
  // attack finishes the attack, and its death starts after that.
  if (is_attack) return StepAttack();
  if (is_special) return StepSpecial(false);
  if (is_hit || is_hit_wait) return StepHit();
  if (is_ghost) return StepGhost();
  is_dead ? StepDeath() : StepIdle();
}

void EnemyManager::StepIdle() {
  if (iconManager && iconManager->IsDormant()) return StepSpecial(true);
  if (iconManager && iconManager->IsFreeze()) return;
  // A missing picture or a new direction is drawn at once and leaves the timer alone; otherwise
  // the two walking pictures change places when Duration has passed.
  if (_spriteEnemy->SpriteName().empty() || _setDirection != _enemyDirection) {
    _enemyDirection = _setDirection;
    ShowMovePicture();
  } else if (_spriteEnemy->GetAtlas() && Clock::Time() > _enemyAnimStartTime + anim().Duration) {
    _enemyAnimStartTime = Clock::Time();
    _enemyAnimNo = 1 - _enemyAnimNo;
    ShowMovePicture();
  }
}

// The flag is up from the start, but the poses wait: with a wait_frame of 5 the start lies five
// motion frames ahead, and StepAttack returns on negative frames until then.
void EnemyManager::SetAttack(bool suburi, int wait_frame, bool stand) {
  is_attack = true;
  is_suburi = suburi;
  is_stand = stand;
  // Forgets the last pose drawn, so that the first one is drawn even if it has the same name.
  shownPose_.clear();
  attack_anime_start_time = Clock::Time() + static_cast<float>(wait_frame) * kMotionFrame;
}

void EnemyManager::StepAttack() {
  const int frame = MotionFramesSince(attack_anime_start_time);
  if (frame < 0) return;
  const auto& poses = PosesOf(anim().AttackSprite);
  const auto count = static_cast<int>(poses.size());
  // Also ends an attack without poses on its first frame. The picture has to go back to its rest,
  // since a lunge may have left it elsewhere, and a stand ends invisible.
  if (frame >= count) {
    is_attack = false;
    ShowMovePicture();
    _spriteEnemy->Owner().SetLocalPosition(kSpriteRest);
    if (is_stand) _spriteEnemy->SetAlpha(0);
    return;
  }

  const auto index = static_cast<size_t>(frame);
  // Neighbouring frames may name the same pose, and it is then not drawn again.
  if (poses[index] != shownPose_) ShowPose(shownPose_ = poses[index], "move_BC_1");
  if (!is_suburi && anim().AttackDistance) {
    const auto reach = static_cast<float>(anim().AttackDistance->GetTable(index));
    const Vector3 step = ScreenStep(_enemyDirection);
    // The lunge is measured from the rest position, so it does not add up over frames. A direction
    // without a step goes straight down: from (0, 40, 0) a reach of 10 leads to (0, 30, 0), and
    // for a stand, which goes twice as far, to (0, 20, 0).
    _spriteEnemy->Owner().SetLocalPosition(kSpriteRest +
                                           (step == Vector3() ? Vector3{0, -1, 0} : step) *
                                               (is_stand ? 2 * reach : reach));
  }
  if (is_stand) {
    // Fades in over the first frames and out over the last three. With ten poses the quarters run
    // 1, 2, 3, 4, 4, 4, 4, 3, 2, 1, so the opacity starts and ends at 0.25.
    const int quarters = frame >= count - 3 ? count - frame : std::min(frame + 1, 4);
    _spriteEnemy->SetAlpha(static_cast<float>(quarters) / 4);
  }
}

// False means that the figure has no special poses and nothing was changed; a caller must not wait
// for a motion then.
bool EnemyManager::SetSpecial() {
  if (PosesOf(anim().SpecialSprite).empty()) return false;
  is_special = true;
  shownPose_.clear();
  special_anime_start_time = Clock::Time();
  return true;
}

void EnemyManager::StepSpecial(bool is_loop) {
  const auto& poses = PosesOf(anim().SpecialSprite);
  // Clamped before the cast, because a negative count would become a huge index.
  auto frame = static_cast<size_t>(std::max(MotionFramesSince(special_anime_start_time), 0));
  if (frame >= poses.size()) {
    // A loop starts over at frame 0, but an empty list has no frame 0 and so ends here in either
    // case.
    if (!is_loop || poses.empty()) {
      is_special = false;
      return ShowMovePicture();
    }
    special_anime_start_time = Clock::Time();
    frame = 0;
  }
  const auto& attackPoses = PosesOf(anim().AttackSprite);
  // An empty entry borrows the attack pose of the same frame, if the attack list is long enough.
  const std::string& pose =
      poses[frame].empty() && frame < attackPoses.size() ? attackPoses[frame] : poses[frame];
  if (pose != shownPose_) ShowPose(shownPose_ = pose, "move_BC_1");
}

// --- how it is shown ---

void EnemyManager::SetDepth(int depth) {
  SetPriority(depth);
  auto* icon = iconManager ? iconManager->Owner().Get<engine::Widget>() : nullptr;
  if (icon) icon->SetDepth(depth + 1);
}

void EnemyManager::SetHidden() {
  _spriteEnemy->Owner().SetActive(false);
  if (dummySprite) dummySprite->SetActive(false);
  cursor->SetActive(false);
}

// Tells whether the figure's own picture was shown. With a dummySprite that one is shown in its
// place, and picture and cursor are left as they are.
bool EnemyManager::SetVisible() {
  if (dummySprite) {
    dummySprite->SetActive(true);
    return false;
  }
  _spriteEnemy->Owner().SetActive(true);
  cursor->SetActive(is_cursor && !is_home_mode && !is_dead);
  return true;
}

void EnemyManager::SetHomeMode() {
  is_home_mode = true;
  cursor->SetActive(false);
}

void EnemyManager::SetPauseImage(int prio) {
  is_stop = true;
  // A slide from the present place to itself takes over the tween of a running move and drops its
  // finishing turn, which would otherwise change the pause picture.
  Slide(Owner().LocalPosition(), Owner().LocalPosition()).Reset();
  SetPriority(prio);
  SetDirection(DIRECTION::SOUTHWEST);
  cursor->SetActive(false);
}

void EnemyManager::SetCursor(int prop, bool is_boss) {
  auto& sprite = cursor->GetOrAdd<engine::Sprite>();
  sprite.SetSpriteName("map_cursor_emeny_" + std::string(ElementCode(prop)) +
                       (is_boss ? "_boss" : ""));
  sprite.MakePixelPerfect();
}

void EnemyManager::SetEnemyScale(Vector3 scale) {
  enemyScale = scale;
  Owner().SetLocalScale(scale);
}

// --- statuses and bars ---

void EnemyManager::UpdateStatusIcon(const Json* json) {
  if (iconManager) {
    iconManager->EnemyNo = enemyObjectArrayIdx;
    // A null json is allowed and picks the update without an argument.
    json ? iconManager->UpdateStatusIcon(*json) : iconManager->UpdateStatusIcon();
  }
  if (const RogueLib::EnemyClass* record = Record()) haveVornNo = record->haveVornNo;
}

void EnemyManager::UpdateStatusIcon(const RogueLib::EnemyClass& enemyObject) {
  if (iconManager) iconManager->UpdateEnemyStatusIcons(enemyObject);
  haveVornNo = enemyObject.haveVornNo;
  // The bar and the aura follow the figure's own record and not the argument, and are skipped
  // without a team icon or a record.
  const RogueLib::EnemyClass* record = Record();
  if (!teamIconManager || !record) return;
  ShowHitPoint(record->hitPoint, record->maxHitPoint);
  teamIconManager->SetAura(!record->pvpData.IsUsePvpSkill && record->pvpData.skillTurn == 0);
}

void EnemyManager::SetEnemyTeamNo(int team_no) {
  pvp_team_no = team_no;
  // These rings tell the side; those of a dungeon have the sign of an element.
  cursor->GetOrAdd<engine::Sprite>().SetAtlas(
      engine::Resources::Load<engine::Atlas>("Pvp/BattleAtlas"));
  // The icon is made once; a later call changes just the number and the atlas of the ring.
  if (teamIconManager) return;
  const SceneObject* icon = engine::Resources::Create(
      "Game/TeamIcon" + std::to_string(team_no) + "Prefab", &_spriteEnemy->Owner());
  teamIconManager = icon ? icon->Get<PVPTeamIconManager>() : nullptr;
  if (!teamIconManager) return;
  teamIconManager->SetTeam(team_no);
  if (const RogueLib::EnemyClass* record = Record()) {
    ShowHitPoint(record->hitPoint, record->maxHitPoint);
  }
}

// Needs a teamIconManager, which both callers test. Hit points above the maximum raise the full
// mark for good: 150 of 100 fills the bar, and 120 afterwards gives 120 / 150 = 0.8. Negative
// points count as 0, and the 1 in the divisor prevents a division by zero.
void EnemyManager::ShowHitPoint(int hitPoint, int maxHitPoint) {
  demo_last_hp = std::max(hitPoint, 0);
  if (hitPoint > maxHitPoint) raisedHitPoint_ = std::max(raisedHitPoint_, hitPoint);
  teamIconManager->SetHPGaugeRate(static_cast<float>(demo_last_hp) /
                                  static_cast<float>(std::max({raisedHitPoint_, maxHitPoint, 1})));
}

void EnemyManager::HideTeamIcon() {
  // Shrunk and not destroyed, so that GetTeamIconManager still finds it and later updates of the
  // bar still work.
  if (teamIconManager) teamIconManager->Owner().SetLocalScale({});
}

PVPTeamIconManager* EnemyManager::GetTeamIconManager() const { return teamIconManager.Get(); }

void EnemyManager::Register() {
  using Self = EnemyManager;
  // SetHit is registered by itself because Taking has to name the argument types of the form that
  // is meant.
  engine::Registry::Class<Self, engine::Component>("EnemyManager")
      .Fields<&Self::_enemyNo, &Self::_spriteEnemy, &Self::heightOffset, &Self::hitPrefab,
              &Self::criticalPrefab, &Self::effectDamage, &Self::effectDamageMiss,
              &Self::effectVornDrop, &Self::effectDefeat, &Self::dummySprite, &Self::is_cursor,
              &Self::isStan, &Self::isDirFixed, &Self::prefabNo, &Self::enemyObjectArrayIdx,
              &Self::is_home_mode>()
      .Operations<&Self::SetDirection, &Self::SetAttack, &Self::SetSpecial, &Self::IsDemo,
                  &Self::SetHidden, &Self::SetVisible>()
      .Operation<engine::Taking<const std::string&, int, bool, int>(&Self::SetHit)>("SetHit")
      .Operations<&Self::SetDead, &Self::SetGhost>();
}
