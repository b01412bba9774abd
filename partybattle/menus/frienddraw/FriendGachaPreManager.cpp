/*
 * Shows the results of a draw as shrines that are opened one after another. The calls come in a
 * fixed order: ClearHokoras, then MakeResultHokora for each vorn, then StartOpenHokora. After that
 * a tap or the skip button opens a shrine through OpenNext, and OnFrame decides when its time is
 * over and what follows. The counter and the highest number tell together whether a closed shrine
 * is left; once none is, isFinish turns the next tap into Close.
 */
#include "partybattle/menus/frienddraw/FriendGachaPreManager.h"

#include <array>

#include "account/MonsterVorn.h"
#include "dungeonscene/hud/Parts.h"
#include "engine/motion/Tweens.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/cells/View.h"
#include "partybattle/menus/frienddraw/FriendGachaRoomManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

constexpr const char* kGradeSprites[] = {"quil_icon_gacha_rank_s", "quil_icon_gacha_rank_a",
                                         "quil_icon_gacha_rank_b", "quil_icon_gacha_rank_c"};

// The light flares, then the shrine fades and the vorn appears.
struct Transition {
  engine::Tween& tween;
  float delay;
};
// The result holds references to the tweens of this shrine, so it must not be kept beyond the
// shrine's life.
std::array<Transition, 3> TransitionsOf(const engine::SceneObject& hokora) {
  return {{{parts::Part<engine::ScaleTween>(hokora, "Sprite(Light)"), 0},
           {parts::Part<engine::AlphaTween>(hokora, "Sprite(Hokora)"), 0.5f},
           {parts::Part<engine::AlphaTween>(hokora, "Sprite(VornResult)"), 0.5f}}};
}

// A negative type is a premium draw and has no grade. Types 0 to 3 pick a grade sprite; the cast
// to size_t makes a negative type too large for the table, so one test covers both ends.
void ShowClosedShrine(engine::Sprite& shrine, int type, bool isFirst) {
  shrine.SetSpriteName(type < 0 ? "icon_premium" : "icon_bonus");
  auto& grade = parts::Part<engine::Sprite>(shrine.Owner(), "Sprite(Grade)");
  grade.Owner().SetActive(type >= 0);
  if (size_t(type) < std::size(kGradeSprites)) grade.SetSpriteName(kGradeSprites[type]);
  parts::Child(shrine.Owner(), "Sprite(New)").SetActive(isFirst);
}

void ShowDrawnVorn(engine::Sprite& icon, const MonsterVorn& vorn) {
  Hud::ShowVorn(icon, parts::Part<engine::Sprite>(icon.Owner(), "Sprite(Back)"), vorn);
  parts::SetPlusBadge(&parts::Part<engine::Label>(icon.Owner(), "Sprite(PlusBase)/Label(Plus)"),
                      vorn.PlusTotal());
}

}  // namespace

void FriendGachaPreManager::MakeResultHokora(int make_no, const std::string& uname, int type_gacha,
                                             const MonsterVorn& mf, bool is_first) {
  // There are 8 places. Number 5 is place 5: 5 % 4 = 1 gives x = 300, and 5 / 4 = 1 gives y = -90.
  // Number 8 starts again at the place of number 0.
  const int place = make_no % (column * row);
  engine::SceneObject& hokora =
      parts::Place(*spriteHokoraPrefab, *scrollView,
                   {float(145 + 155 * (place % row)), float(130 - 220 * (place / row)), 0});
  objHokoras.push_back(&hokora);
  // The number is used later as an index into objHokoras, so after a clearing the numbers must run
  // 0, 1, 2 without a gap.
  hokora_open_max = make_no;

  parts::Part<engine::Label>(hokora, "Sprite(NameBase)/Label").SetText(uname);
  ShowClosedShrine(parts::Part<engine::Sprite>(hokora, "Sprite(Hokora)"), type_gacha, is_first);
  ShowDrawnVorn(parts::Part<engine::Sprite>(hokora, "Sprite(VornResult)"), mf);
  for (const auto& [tween, delay] : TransitionsOf(hokora)) {
    tween.delay = delay;
    tween.Reset();
  }
}

void FriendGachaPreManager::ClearHokoras() {
  for (const Object& hokora : std::exchange(objHokoras, {})) {
    if (hokora) hokora->Destroy();
  }
  hokora_open_counter = 0;
  // With the counter at 0 and the maximum at -1, HasClosedOne() is false for an empty field.
  hokora_open_max = -1;
  is_open = is_skip_demo = false;
  isFinish = true;  // so that a tap closes a field that is still shown
}

void FriendGachaPreManager::StartOpenHokora(int bonus_level) {
  if (hokora_open_max < 0) return;
  isFinish = is_open = is_skip_demo = false;
  hokora_open_starttime = engine::Clock::Time();
  Owner().SetActive(true);
  labelBonusLevel->SetText("Lv." + std::to_string(bonus_level));
  buttonSkip->SetActive(true);
}

void FriendGachaPreManager::openHokora(int no) {
  for (const auto& [tween, delay] : TransitionsOf(*objHokoras.at(size_t(no)))) tween.PlayForward();
  SoundManager::PlaySE("appearDungeon");
}

// Needs a closed shrine, which the callers check with HasClosedOne(). The counter moves on at
// once, so the test below already asks about the shrine after this one.
void FriendGachaPreManager::OpenNext() {
  is_open = true;
  openHokora(hokora_open_counter++);
  hokora_open_starttime = engine::Clock::Time();
  if (!HasClosedOne()) buttonSkip->SetActive(false);
}

void FriendGachaPreManager::OnNext() {
  if (isFinish) return Close();
  if (!is_open && HasClosedOne()) OpenNext();
}

// The first press opens one shrine at once, even while another is still opening, and leaves the
// rest to OnFrame. With nothing left to skip it counts as a tap.
void FriendGachaPreManager::AllSkip() {
  buttonSkip->SetActive(false);
  if (is_skip_demo || !HasClosedOne()) return OnNext();
  is_skip_demo = true;
  OpenNext();
}

void FriendGachaPreManager::OnFrame() {
  if (!is_open || isFinish) return;
  if (engine::Clock::Time() - hokora_open_starttime <= hokora_open_durationtime) return;
  // Without skipping, each shrine waits for its own tap, and home plays the draw in between. While
  // skipping, is_open stays set, so taps are ignored and the next shrine opens every 0.6 seconds.
  if (!is_skip_demo) {
    is_open = false;
    hokora_open_starttime = engine::Clock::Time();
    view::Home().gachaFriendPlay();
  } else if (HasClosedOne()) {
    OpenNext();
  }
  isFinish = !HasClosedOne();
}

void FriendGachaPreManager::Close() {
  ClearHokoras();
  Owner().SetActive(false);
  HomeManager& home = view::Home();
  home.UpdateUserAllForce();
  home.PlayBgm("bgm_home");
  home.now_friend_gacha_play = false;
  // By its alpha: showing and hiding that panel is entering and leaving the room.
  home.friendRoom->GetOrAdd<engine::Panel>().SetAlpha(1);
  // This comes last, when the field is gone and the room's panel is visible again.
  engine::Ref(home.friendRoom->Get<FriendGachaRoomManager>())->EndGacha();
}

void FriendGachaPreManager::Register() {
  using Field = FriendGachaPreManager;
  engine::Registry::Class<Field, engine::Component>("FriendGachaPreManager")
      .Fields<&Field::scrollView, &Field::buttonSkip, &Field::spriteHokoraPrefab,
              &Field::labelBonusLevel>()
      .Operations<&Field::OnNext, &Field::AllSkip>();
}
