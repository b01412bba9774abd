/*
 * Shows the messages that many places share, by a table that gives each an effect, a sound, a
 * function and a wait. A Command is made from a message code or from a row's name, and Execute
 * then runs through the parts of its row. The functions read the same few number fields of the
 * command, but what itemNo, targetNo or eventNo tells depends on the message. Most of them pass
 * over a missing figure, banner or effect maker, so that the rest is still shown.
 */
#include "dungeonscene/controller/presentation/Command.h"

#include <algorithm>

#include "dungeon/Run.h"
#include "dungeonscene/controller/GameManager.h"
#include "dungeonscene/effects/FlashScreen.h"
#include "dungeonscene/effects/GameEffectCreator.h"
#include "dungeonscene/figures/EnemyManager.h"
#include "dungeonscene/figures/PlayerDispManager.h"
#include "dungeonscene/hud/KillBonusManager.h"
#include "dungeonscene/hud/VornMedalManager.h"
#include "services/sound/SoundManager.h"

namespace GameManagerCommandPresentation {

using RogueLib::Message;
using RogueLib::COMMAND::DATA;

// In the order in which they happen.
struct Command::Row {
  // The key for Command::Named, which takes the first row that has it.
  std::string_view name;
  // Every message here leads to the row. A row with none can be reached by its name alone.
  std::vector<Message> messages = {};
  const char* effect = nullptr;  // at the command's first cell
  const char* sound = nullptr;
  // A plain function pointer, so the lambdas in the table can't capture anything; what they need
  // must come from the two arguments.
  void (*show)(GameManager& gm, const DATA& data) = nullptr;
  // Asked for after show has run. At 0 the row asks for no wait, and one that depends on the
  // command is left to its function.
  float wait = 0;
};

namespace {

void EffectAt(const std::string& name, RogueLib::POINT cell) {
  // Without an effect maker the effect is dropped and the caller carries on, so the sound and the
  // wait of a row still come.
  if (auto* effects = GameEffectCreator::Instance())
    effects->CreateEffectOnMapRoot(name, cell.x, cell.y);
}

void EffectOnHero(const std::string& name) {
  if (auto* effects = GameEffectCreator::Instance()) effects->CreateEffectOnEffectRoot(name);
}

void WaitIfAny(GameManager& gm, float seconds) {
  // MessageWait is not called at all for 0 or less, so a row without a wait leaves GameManager's
  // waiting untouched.
  if (seconds > 0) gm.MessageWait(seconds);
}

void RedrawStatus(GameManager& gm, const DATA& data) { gm.UpdateStatus(data.itemNo); }

void RedrawHeroIcons(GameManager& gm, const DATA&) {
  if (gm._playerManager) gm._playerManager->UpdateStatusIcon();
}

// Also of an enemy that an answer to this has killed since.
void ShowEnemySpecial(GameManager& gm, const DATA& data) {
  EnemyManager* figure = gm.EnemyFigure(data.targetNo);
  if (!figure) return;
  // The figure can outlast its enemy in the roster. It then keeps the direction it has, and still
  // makes its motion.
  if (const RogueLib::EnemyClass* enemy = run::Enemy(data.targetNo)) {
    figure->SetDirection(enemy->direction);
  }
  figure->SetSpecial();
}

void ShootArrow(GameManager& gm, const DATA& data) {
  constexpr float kBowIsDrawn = 0.2f;  // seconds after the motion has begun
  ShowEnemySpecial(gm, data);
  if (!gm.m_effectCreator) return;
  // The cells are copied into the function because it runs 0.2 s later, when the command it came
  // from may be gone.
  gm.m_effectCreator->Delay(
      kBowIsDrawn, [effects = gm.m_effectCreator, from = data.fromPosition, to = data.toPosition] {
        effects->MakeArrow(false, from.x, from.y, to.x, to.y);
      });
}

void InvokeSoul(GameManager&, const DATA& data) {
  // Any eventNo but 0 chooses the map's form of the effect.
  EffectOnHero(data.eventNo != 0 ? "36_EffectSoulMap" : "35_EffectSoulInvoke");
}

void EnterRoom(GameManager& gm, const DATA& data) {
  // For this message the first two positions span the room, and exPosition is the hero's cell.
  const RogueLib::POINT first = data.fromPosition, last = data.toPosition, hero = data.exPosition;
  if (gm.m_effectCreator) {
    gm.m_effectCreator->MakeNewRoom(first.x, first.y, last.x, last.y, hero.x, hero.y);
  }
  gm.UpdateStatus(data.itemNo);
  gm.SetNewRoomDoors();
}

void Burst(GameManager& gm, const DATA& data) {
  if (gm.medalManager) gm.medalManager->MakeCutinBurst(data.targetNo, data.itemNo);
  gm.UpdateStatus(0);
}

void EndKillChain(GameManager&, const DATA&) {
  KillBonusManager* banner = KillBonusManager::Instance();
  // The count is read from the run as it is now, not from the command. If kills have been counted
  // by the time this is shown, the banner stays.
  if (banner && run::Player().killCountInTurn == 0) banner->Clear();
}

void ShowKillBonus(GameManager& gm, const DATA& data) {
  // Here itemNo is the type of kill. NORMAL and anything below it get no banner, but the burst
  // points are still updated, since every kill comes this way.
  const bool isPlain = data.itemNo <= int(RogueLib::PLAYER::DATA::KILLTYPE::NORMAL);
  KillBonusManager* banner = KillBonusManager::Instance();
  if (banner && !isPlain) banner->Display(data.itemNo, data.targetNo, data.eventNo);
  if (gm.medalManager) gm.medalManager->UpdateBurstPoint(false);
}

void CarryHero(GameManager& gm, const DATA& data) {
  if (!gm._playerManager) return;
  gm.UpdateMapPlayer(data.toPosition, false, false, true);
  // A damage of -1 is shown as a miss, as in Attacks.cpp. An itemNo of 0 moves the hero without
  // it.
  if (data.itemNo != 0) gm._playerManager->SetDamage(-1, 0);
}

void FallAsleep(GameManager& gm, const DATA& data) {
  EffectOnHero("Effect210_NewDamageSleep");
  if (gm._playerManager) gm._playerManager->SetSleep(0.15f);
  // Comes after the sleep motion has been set, and is the same redraw that waking up uses.
  RedrawHeroIcons(gm, data);
}

void Flinch(GameManager& gm, const DATA& data) {
  // Only an eventNo of exactly 1 makes the hero flinch; the effect and the sound of the row come
  // in either case.
  if (data.eventNo == 1 && gm._playerManager) gm._playerManager->SetDamegeMotion();
}

void ShowEffect(GameManager& gm, const DATA& data) {
  // The command must carry the parameters of this very type, or nothing is shown. Each part is
  // optional, and since the row has no wait of its own, Delay is the only one.
  const auto* param = std::get_if<RogueLib::ShowEffectParam>(&data.obj);
  if (!param) return;
  if (param->EffectName) EffectAt(*param->EffectName, data.fromPosition);
  if (param->SoundName) SoundManager::PlaySE(*param->SoundName);
  if (param->Message) gm.AddMessage(*param->Message);
  WaitIfAny(gm, param->Delay);
}

void Flash(GameManager& gm, const DATA& data) {
  const auto* param = std::get_if<RogueLib::FlashScreenParam>(&data.obj);
  if (!param) return;
  // The effect needs both its name and this child of the effect root. Where either is missing, the
  // sound, the wait and the coloured flash still follow.
  engine::SceneObject* place = gm._effectRoot ? gm._effectRoot->Find("EffectFlash") : nullptr;
  if (param->EffectName && place && gm.m_effectCreator) {
    gm.m_effectCreator->CreateEffectOnParent(*param->EffectName, place);
  }
  if (param->SoundName) SoundManager::PlaySE(*param->SoundName);
  WaitIfAny(gm, param->Delay);
  if (FlashScreen* screen = FlashScreen::Instance()) screen->Flash(param->RGBA, param->Frame);
}

void CallBack(GameManager& gm, const DATA& data) {
  const auto* callback = std::get_if<RogueLib::COMMAND::Callback>(&data.obj);
  // The object has to be a callback and also not an empty one. It is called once for each Execute,
  // and what it returns is the wait in seconds.
  if (callback && *callback) WaitIfAny(gm, (*callback)());
}

void RedrawAll(GameManager& gm, const DATA&) { gm.UpdateStatus(0); }

// The short rows go by position: name, messages, effect, sound, function, wait. Create searches
// from the top, so a message put into two rows would only reach the upper one. Rows with an effect
// show it at the command's first cell; effects on the hero are made by the row's function instead.
const Command::Row kRows[] = {
    {.name = "MessageWaitOnly",
     .messages = {Message::StaffEmpty, Message::SkillNotReady, Message::StillAsleep,
                  Message::Weakened, Message::HeldByBind, Message::CannotAct,
                  Message::TurnedInvisible, Message::PoweredUp, Message::TrapBroke},
     .wait = 0.6f},
    {.name = "MiddleMessageWaitOnly",
     .messages = {Message::EnemiesRevealed, Message::MapRevealed, Message::ItemsRevealed,
                  Message::SensesSharpened, Message::ItemReceived, Message::NothingReceived},
     .wait = 1.0f},
    {.name = "EnemyPoisoned", .messages = {Message::EnemyPoisoned}, .wait = 0.3f},
    {.name = "FailTrap",
     .messages = {Message::TrapFailed},
     .show = [](GameManager& gm, const DATA&) { gm.isWarp = false; },
     .wait = 0.6f},
    {"MessageWaitOnlyAndStatus", {Message::WokeUp}, nullptr, nullptr, RedrawHeroIcons, 0.6f},
    {"Sleeping", {Message::FellAsleep}, nullptr, nullptr, FallAsleep, 0.3f},
    {"EnemyShotArrow", {Message::EnemyShotArrow}, nullptr, nullptr, ShootArrow, 0.6f},
    {"EnemyUsedSkill", {Message::EnemyUsedSkill}, nullptr, nullptr, ShowEnemySpecial, 0.6f},
    {"EnemyStealItem", {Message::ItemStolen}, nullptr, nullptr, ShowEnemySpecial, 1.0f},
    {"SoulInvoke", {Message::SoulInvoked}, nullptr, nullptr, InvokeSoul, 0.3f},
    {"Explosion", {Message::Explosion}, nullptr, nullptr, RedrawAll, 0.5f},
    {.name = "TurnEnd", .messages = {Message::KillChainEnded}, .show = EndKillChain},
    {.name = "KillBonus", .messages = {Message::KillBonus}, .show = ShowKillBonus},
    {.name = "MovePlayerDirect", .messages = {Message::PlayerMovedDirectly}, .show = CarryHero},
    {.name = "ShowEffect", .messages = {Message::ShowEffect}, .show = ShowEffect},
    {.name = "FlashScreenEffect", .messages = {Message::FlashScreen}, .show = Flash},
    {.name = "CallbackCommand", .messages = {Message::Callback}, .show = CallBack},

    {"NewRoom",
     {Message::NewRoom, Message::NewEventRoom},
     nullptr,
     "newRoomEffect",
     EnterRoom,
     0.2f},
    {"NewAisle", {Message::NewAisle}, nullptr, "newRoom", RedrawStatus},
    {"VornBursted", {Message::VornBursted}, nullptr, "vornBurst", Burst, 0.6f},
    {"DecreaseDamage",
     {Message::Guarded, Message::VornProtected},
     nullptr,
     "protected",
     [](GameManager&, const DATA&) { EffectOnHero("Effect238_BounceVorn"); }},
    {"ArmamanetGuard",
     {Message::ArmamentGuarded, Message::ArmamentProtected},
     nullptr,
     "protected",
     [](GameManager&, const DATA&) { EffectOnHero("Effect239_BounceShield"); }},

    {"ElementProtected",
     {Message::EnemyResisted, Message::EnemyResistedKind},
     "19_EffectDefenseUp",
     "protected",
     nullptr,
     0.2f},
    {"SleepBomb", {Message::SleepGas}, "55_EffectMushroomGas", "trapExplosion", nullptr, 0.6f},
    {"Confused", {Message::Confused}, "37_EffectConfuse", "trapPitfall", nullptr, 0.6f},
    {"HpUp", {Message::Healed}, "22_EffectHpUp", "recoveryHp", RedrawAll, 0.2f},
    {"RecoverSatiety", {Message::SatietyRose}, "45_EffectSatiety", "recoveryHp", nullptr, 0.2f},
    {"Bind", {Message::Entangled}, "Effect194_NewTrapBind", nullptr, nullptr, 0.3f},
    {"Swaped",
     {Message::Swapped},
     "44_EffectSwap",
     "teleport",
     [](GameManager&, const DATA& data) { EffectAt("44_EffectSwap", data.toPosition); },
     0.5f},
    {"Convene", {Message::Convened}, "26_EffectConvene", "teleport", nullptr, 0.3f},
    {"Blowback", {Message::BlownBack}, "30_EffectBlowback", "bindAttack", Flinch},
    {"Silence", {Message::Silenced}, "33_EffectSilence", "bindAttack", nullptr, 0.3f},
    {"MultiSlash",
     {Message::MultiSlash},
     "34_EffectMultiSlash",
     "criticalHit",
     [](GameManager& gm, const DATA& data) { WaitIfAny(gm, data.eventNo != 0 ? 0.5f : 0); }},
    {"StrongAttack",
     {Message::StrongAttack},
     "41_EffectStrongAttack",
     "criticalHit",
     nullptr,
     0.3f},

    // No message has these.
    {.name = "Nothing"},
    {.name = "UpdateOnly",
     .show =
         [](GameManager& gm, const DATA&) {
           // The status is brought up to the present moment before it is drawn, and the wait of
           // 0.6 s comes after both.
           gm.UpdateStatusNow();
           gm.UpdateStatus(0);
         },
     .wait = 0.6f},
};

}  // namespace

// A code that fits no row gives nullopt. Catalogue's ShowMessage tries this only after its own
// table, so a message with a row there doesn't get here from it.
std::optional<Command> Command::Create(std::string_view code, const DATA& data) {
  const auto message = static_cast<Message>(RogueLib::Id(code));
  for (const Row& row : kRows) {
    if (std::ranges::count(row.messages, message) > 0) return Command(row, data);
  }
  return std::nullopt;
}

std::optional<Command> Command::Named(std::string_view name, const DATA& data) {
  // Names are compared whole and with case, so a caller must use the table's spelling as it
  // stands.
  const Row* row = std::ranges::find(kRows, name, &Row::name);
  return row == std::end(kRows) ? std::nullopt : std::optional(Command(*row, data));
}

void Command::Execute(GameManager& gm) const {
  // The order is effect, sound, function, wait. For a swap from (3,4) to (7,2) the row puts its
  // effect at (3,4) and plays the sound, the function adds the same effect at (7,2), and then 0.5
  // s are waited.
  if (row_->effect) EffectAt(row_->effect, Data.fromPosition);
  if (row_->sound) SoundManager::PlaySE(row_->sound);
  if (row_->show) row_->show(gm, Data);
  WaitIfAny(gm, row_->wait);
}

}  // namespace GameManagerCommandPresentation
