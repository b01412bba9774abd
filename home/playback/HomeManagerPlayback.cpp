// What a draw looks like: the shrine, and then the new vorn or the grid of all that was drawn.

#include <algorithm>

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "dungeonscene/result/VornGetResultManager.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "engine/stream/StreamWait.h"
#include "engine/system/GeneralRandom.h"
#include "engine/ui/ParticleEffect.h"
#include "foundation/ObservableExtension.h"
#include "home/controller/HomeManager.h"
#include "home/controller/SlidingPanel.h"
#include "home/playback/GachaAnimeManager.h"
#include "home/top/WindowBackManager.h"
#include "home/vorns/detail/MonsterDetailManager.h"
#include "services/dialogs/AndroidBackKeyManager.h"
#include "services/sound/SoundManager.h"
#include "services/widgets/Parts.h"

namespace {

using Reward = UserRecords::PresentCommandResult;

// Places in the grid count from zero, so the eleventh result has number 10.
constexpr int kEleventh = 10;

// A mode below 1 gives the normal clips: rarity 2 plays the first, rarity 3 the second. In the
// other modes a rarity below 5 always plays the first premium clip. From 5 up, the second plays
// when gold is forced or the roll is 0 to 50, and the third for a roll of 51 or more. No number is
// rolled when gold is forced.
std::string_view ClipOfDraw(int mode, int rarity, bool isGoldForced) {
  if (mode < 1) return rarity < 3 ? "AnimationGachaNormal1" : "AnimationGachaNormal2";
  if (rarity < 5) return "AnimationGachaPremium1";
  // The third begins like a lesser draw, and turns.
  const bool isGoldAtOnce = isGoldForced || engine::GeneralRandom::Range(0, 100) < 51;
  return isGoldAtOnce ? "AnimationGachaPremium2" : "AnimationGachaPremium3";
}

engine::Stream<engine::Unit> LockedFor(float seconds) {
  return ObservableExtension::ScreenLock(ObservableExtension::Delay(engine::Done(), seconds));
}

// This follows the order in StartRewardCell, where stack items come before vorns: a reward with
// both shows the item in its cell, so its light ball gets no vorn either.
std::shared_ptr<MonsterVorn> VornShownFor(const Reward& reward) {
  return reward.Action.StackItems.empty() && !reward.Vorns.empty() ? reward.Vorns.front() : nullptr;
}

VornGetResultManager& GridOf(const HomeManager& home) {
  return *engine::Ref(home.DialogGacha10Result->Get<VornGetResultManager>());
}

// A reward of several things shows the first of them, in this order.
void StartRewardCell(HomeManager& home, int no, bool isAlone, const Reward& reward) {
  // The cells are made after 2 seconds, before PlayResultGrid shows the dialog at 2.4, so the grid
  // is already filled when it appears. Keep this the shorter of the two.
  constexpr float kWait = 2;
  const PresentCommand2& given = reward.Action;
  if (!given.StackItems.empty()) {
    home.StartRoutine(home.makeResultStackItemSprite(no, isAlone, given.StackItems.front(), kWait));
  } else if (!reward.Vorns.empty()) {
    home.StartRoutine(home.makeResultVornSprite(no, isAlone, reward.Vorns.front(), kWait));
  } else if (!reward.Arms.empty()) {
    home.StartRoutine(home.makeResultArmSprite(no, isAlone, reward.Arms.front(), kWait));
  } else if (given.Gold > 0) {
    home.StartRoutine(home.makeResultGoldSprite(no, isAlone, given.Gold, kWait));
  } else if (given.Emerald > 0) {
    home.StartRoutine(home.makeResultEmeraldSprite(no, isAlone, given.Emerald, kWait));
  } else if (given.Scale > 0) {
    // A reward with none of these gets no cell, and its number in the grid stays unused.
    home.StartRoutine(home.makeResultScaleSprite(no, isAlone, given.Scale, kWait));
  }
}

}  // namespace

// Both kinds of draw begin here. The music stops and is started again by ClosePanelGachaPlay; a
// shrine left from an earlier draw is destroyed first, so that PanelGachaPlay refers to the new
// one alone.
GachaAnimeManager& HomeManager::OpenShrine(std::string_view layout, int mode) {
  SoundManager::StopBGM();
  SoundManager::PlaySE("gachaplay");
  if (PanelGachaPlay) PanelGachaPlay->DestroyNow();
  PanelGachaPlay = engine::Resources::Create(layout, _panelRoot.Get());
  GachaAnimeManager& shrine = parts::Part<GachaAnimeManager>(*PanelGachaPlay);
  shrine.SetMode(mode);
  return shrine;
}

// --- one vorn ---

void HomeManager::makeGachaPlay(int mode, Vorn vorn, bool force_gold) {
  // The test comes before OpenShrine, so that a missing vorn neither stops the music nor leaves an
  // empty shrine on the screen.
  if (!vorn) return;
  OpenShrine("Home/Panel(07_GachaAnime)", mode);
  StartRoutine(PlaySingleDraw(vorn, std::string(ClipOfDraw(mode, vorn->Rarity(), force_gold))));
}

void HomeManager::makeGachaTicketPlay(Vorn vorn) {
  if (!vorn) return;
  OpenShrine("Home/Panel(07_GachaAnimeTicket)", 0);
  // Two rarities share a clip: 1 and 2 give 1, 3 and 4 give 2, 5 and 6 give 3. The clamp keeps 0
  // at clip 1 and 7 at clip 3.
  const int grade = std::clamp((vorn->Rarity() + 1) / 2, 1, 3);
  StartRoutine(PlaySingleDraw(vorn, "AnimationGachaTicket" + std::to_string(grade)));
}

// The vorn and the clip name are taken by value, because the routine goes on after its caller has
// returned.
engine::Routine HomeManager::PlaySingleDraw(Vorn vorn, std::string clip) {
  // Kept in a field because playSEGachaResult takes no arguments and reads the rarity from there.
  gacha_vorn_rarity = vorn->Rarity();
  parts::Part<GachaAnimeManager>(*PanelGachaPlay).SetVorn(*vorn);
  auto& player = parts::Part<engine::ClipPlayer>(*PanelGachaPlay, "01_AnimationGacha");
  player.Play(clip);
  const float length = player.Length(clip);
  // The shrine lasts for the whole clip, but the window opens one second before its end. With a
  // clip of 5 seconds the window comes at 4 and covers the change.
  PanelGachaPlay->DestroyAfter(length);

  co_await engine::EndOf(LockedFor(length - 1));
  // When it closes, it ends the draw.
  MonsterDetailManager& window = *DialogMonsterDetail->GetInChildren<MonsterDetailManager>(true);
  window.Open(vorn, MonsterDetailManager::kDrawn);
  window.Owner().Get<engine::ClipPlayer>()->Play();
  playSEGachaResult();
}

// The sound is numbered by halves as the ticket clips are, but without a clamp: rarity 5 plays
// gachaRarity3 and rarity 7 plays gachaRarity4. The field must hold the rarity of the vorn being
// shown.
void HomeManager::playSEGachaResult() {
  SoundManager::PlaySE("gachaRarity" + std::to_string((gacha_vorn_rarity + 1) / 2));
  particleAppear->Play();
}

// --- several results ---

void HomeManager::makeGachaPlay10(int mode, Records<MonsterVorn> vorns) {
  Records<Reward> rewards;
  for (Vorn& vorn : vorns) {
    if (vorn) rewards.emplace_back(std::make_shared<Reward>())->Vorns = {std::move(vorn)};
  }
  makeGachaPlayByPresent10(mode, std::move(rewards));
}

void HomeManager::makeGachaPlayByPresent10(int mode, Records<Reward> presents) {
  // Nulls must go first: the rewards are dereferenced below, and their places in the list become
  // the cell numbers, which should have no gaps.
  std::erase(presents, nullptr);
  GachaAnimeManager& shrine = OpenShrine("Home/Panel(07_GachaAnimex10)", mode);
  // The shrine removes itself after 5 seconds, unless ClosePanelGachaPlay does so earlier because
  // the player has closed the grid.
  shrine.Owner().DestroyAfter(5);
  // The balls follow each other by a tenth of a second: the first at 0.66, the eleventh at about
  // 1.66, still before the cells are made.
  float wait = 0.66f;
  for (const auto& reward : presents) {
    shrine.SetLightBall(wait, VornShownFor(*reward));
    wait += 0.1f;
  }
  // The list is moved away only here, after the loop has read it.
  StartRoutine(PlayResultGrid(mode, std::move(presents)));
}

// Starts one routine for each cell, then shows the grid, opens its vorns and waits until the
// player closes it. The routine owns the rewards, so they outlive the call that started it.
engine::Routine HomeManager::PlayResultGrid(int mode, Records<Reward> rewards) {
  for (size_t i = 0; i < rewards.size(); ++i) {
    // A single reward is marked as alone, and the cell makers pass that on to the grid.
    StartRewardCell(*this, int(i), rewards.size() == 1, *rewards[i]);
  }
  GridOf(*this).SetActiveVorn11thObject(mode == 1);
  co_await engine::EndOf(LockedFor(2.4f));  // its window would cover the shrine
  DialogGacha10Result->SetActive(true);
  // The push is matched by the pop below, once the dialog is no longer shown; the two must stay
  // paired.
  AndroidBackKeyManager::Push(*DialogGacha10Result, "CloseDialog");
  // With the 2.4 seconds above, the vorns begin to open 3 seconds after the start, and input is
  // locked until then.
  co_await engine::EndOf(LockedFor(0.6f));
  startOpenVorn();
  // What ends the draw waits for the dialog to be hidden, in whatever way that happens.
  co_await engine::Until([&] { return !DialogGacha10Result->IsShown(); });
  AndroidBackKeyManager::Pop(*DialogGacha10Result);
  ClosePanelGachaPlay();
}

engine::Routine HomeManager::makeResultVornSprite(int make_no, bool disp_one, Vorn vorn,
                                                  float wait) {
  co_await engine::Seconds(wait);
  // The grid is looked up after the wait, not before it. A vorn and an arm go through the same
  // call, each with null in the other's place.
  GridOf(*this).MakeResultItem(make_no, vorn, nullptr, make_no == kEleventh, disp_one);
}

engine::Routine HomeManager::makeResultArmSprite(int make_no, bool disp_one,
                                                 std::shared_ptr<Armament> arm, float wait) {
  co_await engine::Seconds(wait);
  GridOf(*this).MakeResultItem(make_no, nullptr, arm, make_no == kEleventh, disp_one);
}

engine::Routine HomeManager::makeResultStackItemSprite(int make_no, bool disp_one,
                                                       StackItem stackitem, float wait) {
  co_await engine::Seconds(wait);
  GridOf(*this).MakeResultStackItem(make_no, disp_one, stackitem, 0, "");
}

engine::Routine HomeManager::makeResultGoldSprite(int make_no, bool disp_one, int getgold,
                                                  float wait) {
  co_await engine::Seconds(wait);
  // Gold, emerald and scale have no item record: they pass null with an amount and a sprite name,
  // where a stack item passes itself with 0 and no name.
  GridOf(*this).MakeResultStackItem(make_no, disp_one, nullptr, getgold, "mc_item_gold");
}

engine::Routine HomeManager::makeResultEmeraldSprite(int make_no, bool disp_one, int getemerald,
                                                     float wait) {
  co_await engine::Seconds(wait);
  GridOf(*this).MakeResultStackItem(make_no, disp_one, nullptr, getemerald, "mc_item_emerald");
}

engine::Routine HomeManager::makeResultScaleSprite(int make_no, bool disp_one, int getscale,
                                                   float wait) {
  co_await engine::Seconds(wait);
  GridOf(*this).MakeResultStackItem(make_no, disp_one, nullptr, getscale, "mc_item_scale01");
}

// PlayResultGrid calls this when its last lock ends; it is also registered as an operation of its
// own.
void HomeManager::startOpenVorn() { GridOf(*this).StartOpenVorn(); }

// --- the end ---

void HomeManager::ClosePanelGachaPlay() {
  // The shrine may have destroyed itself by its timer already, hence the test.
  if (PanelGachaPlay) PanelGachaPlay->DestroyNow();
  if (isTutorial) {
    SlidingPanel::Hide(panelGacha);
    windowBack->StartFadeOut();
    OnTutorialHook("4");
  }
  now_gacha_play = false;
  // A friend draw that is still going on keeps the home music off.
  if (!now_friend_gacha_play) PlayBgm("bgm_home");
}

void HomeManager::PlayVornParticle() { _particleVornAppear->Play(); }
void HomeManager::PlayGachaParticle() { _particleGachaAppear->Play(); }

void HomeManager::RegisterPlayback(Members& members) {
  members.Fields<&HomeManager::_mergeObj>()
      .Operations<&HomeManager::makeGachaPlay, &HomeManager::makeGachaTicketPlay,
                  &HomeManager::makeGachaPlay10, &HomeManager::makeGachaPlayByPresent10,
                  &HomeManager::makeMergePlay, &HomeManager::playSE_limitbreak,
                  &HomeManager::playSEGachaResult, &HomeManager::makeResultVornSprite,
                  &HomeManager::makeResultArmSprite, &HomeManager::makeResultStackItemSprite,
                  &HomeManager::makeResultGoldSprite, &HomeManager::makeResultEmeraldSprite,
                  &HomeManager::makeResultScaleSprite, &HomeManager::startOpenVorn,
                  &HomeManager::ClosePanelGachaPlay, &HomeManager::PlayVornParticle,
                  &HomeManager::PlayGachaParticle>();
}
