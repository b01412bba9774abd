/*
 * Loads one figure by number and lets it act in an endless loop. The number comes from the stored
 * preferences or a step button and goes through LoadEnemy into an asynchronous load, whose result
 * PutInPlace sets on the stage. The routine runs beside this and shares enemyObj and dir with it,
 * so it has to cope with a figure that is replaced between two motions.
 */
#include "devtools/benches/VornViewerManager.h"

#include "dungeon/core/grid/DIRECTIONExtension.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/system/Preferences.h"
#include "engine/ui/Label.h"
#include "masterdata/formats/CompositeFormat.h"
#include "services/screens/FrameOption.h"

namespace {

constexpr const char* kLastFigure = "EnemyPrefabNo";

}  // namespace

engine::Stream<engine::Unit> VornViewerManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->Background = "home";
  opt->HeaderTitle = "Vorn viewer";
  EnemyPrefabNo = engine::Preferences::GetInt(kLastFigure, 1);
  return FrameWindowBase::OnFrameStart(std::move(opt));
}

engine::Stream<engine::Unit> VornViewerManager::OnFrameActivate() {
  LoadEnemy(EnemyPrefabNo);
  return FrameWindowBase::OnFrameActivate();
}

void VornViewerManager::LoadEnemy(int number) {
  EnemyPrefabNo = number;
  EnemyPrefabNoLable->SetText(Composed("{0:D4}", number));
  engine::Preferences::SetInt(kLastFigure, number);
  engine::Preferences::TrySave();
  LoadEnemyPrefab(number, [self = engine::Ref(this), number](const Object& figure) {
    // Loads can finish after the viewer is gone or another number was chosen. Going quickly from 5
    // to 6 to 7, figure 6 arrives while EnemyPrefabNo is already 7 and is destroyed instead of
    // shown.
    const bool isWanted = self && self->Stage && self->EnemyPrefabNo == number;
    isWanted ? self->PutInPlace(figure) : figure->Destroy();
  });
}

void VornViewerManager::LoadEnemyPrefab(int number, std::function<void(Object)> onLoaded) {
  EnemyManager::LoadAsync(number, [onLoaded](const Object& object) {
    object->SetWorldPosition({0, 80, 0});
    if (auto* slide = object->Get<engine::PositionTween>()) {
      // Both ends of the tween are set to the present position, so it cannot carry the figure back
      // to the place it was made with.
      slide->from = slide->to = object->LocalPosition();
    }
    EnemyManager& figure = *object->Get<EnemyManager>();
    figure.SetHomeMode();
    figure.SetPriority(70);
    figure.SetDirection(RogueLib::DIRECTION::SOUTHWEST);
    onLoaded(object);
  });
}

void VornViewerManager::PutInPlace(const Object& figure) {
  // The old figure goes only now that the new one has arrived, so the stage is not empty during a
  // load.
  if (enemyObj) enemyObj->Owner().Destroy();
  figure->SetParent(Stage.Get());
  // Comes after SetParent, because the position is relative to the stage and replaces the one
  // given while loading.
  figure->SetLocalPosition({});
  figure->SetLocalScale({2, 2, 1});
  enemyObj = figure->Get<EnemyManager>();
  enemyObj->SetDirection(dir);
  enemyObj->SetHomeMode();
  PrefabLoadResult->SetText("");
}

engine::Routine VornViewerManager::OnStartRoutine() {
  while (true) {
    while (!enemyObj) co_await engine::NextFrame();
    enemyObj->SetDirection(dir);
    // Advances right after showing, so a figure put in place meanwhile already faces the next
    // direction. One direction lasts 2.5 seconds: 1 for the turn and 0.5 for each of the three
    // motions.
    dir = RogueLib::DIRECTIONExtension::Rotate(dir, 1);
    co_await engine::Seconds(1);
    // Tested again after each pause, since the figure may have been destroyed during the wait.
    if (enemyObj) enemyObj->SetAttack();
    co_await engine::Seconds(0.5f);
    if (enemyObj) enemyObj->SetSpecial();
    co_await engine::Seconds(0.5f);
    if (enemyObj) enemyObj->SetHit("", 99, false, 0);
    co_await engine::Seconds(0.5f);
  }
}

void VornViewerManager::Register() {
  using Viewer = VornViewerManager;
  // The steps are instances of one template, so each gets its operation name spelled out here.
  engine::Registry::Class<Viewer, FrameWindowBase>("VornViewerManager")
      .Fields<&Viewer::EnemyPrefabNoLable, &Viewer::PrefabLoadResult, &Viewer::Stage>()
      .Operations<&Viewer::LoadEnemy>()
      .Operation<&Viewer::Step<-1>>("OnLeftPushed")
      .Operation<&Viewer::Step<-10>>("OnLeft10Pushed")
      .Operation<&Viewer::Step<-100>>("OnLeft100Pushed")
      .Operation<&Viewer::Step<1>>("OnRightPushed")
      .Operation<&Viewer::Step<10>>("OnRight10Pushed")
      .Operation<&Viewer::Step<100>>("OnRight100Pushed");
}
