/*
 * Leads from a button press to the scene of a duel or a replay. In the mode "play", StartPvp
 * checks party and duel points, saves the party and asks the server for an opponent; the answer
 * fills PVPManagerParam, and the derived frame's StartPvpScene goes on from there. In any other
 * mode the record from Record() fills PVPManagerParam without a request. Both ways share
 * requestSent, which keeps a second press from starting twice. Restoring duel points does not
 * start the duel; the player has to press again.
 */
#include "partybattle/menus/duel/DuelStartFrame.h"

#include "account/UserData.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/ObservableExtension.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "home/controller/HomeManager.h"
#include "home/vorns/cells/View.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "services/dialogs/GenericDialog.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "webapi/LockedCall.h"
#include "webapi/WebApiManager.h"

namespace {

constexpr int32_t kDuelPotion = 2003;
constexpr int kEmeraldButton = 1, kPotionButton = 2;  // of the dialog

}  // namespace

// Has to run before anything asks IsDuel(), since it sets the mode. A "mode" in the url wins over
// the frame's usual one.
void DuelStartFrame::Begin(FrameOption& opt, const std::string& usualMode) {
  opt.Background = "pvp";
  opt.BackgroundColor = {0.5f, 0.5f, 0.5f, 1};
  mode = opt.urlParam->contains("mode") ? opt.urlParam->at("mode") : usualMode;
  changed = false;
}

engine::Stream<engine::Unit> DuelStartFrame::OnFrameActivate() {
  HomeManager& home = view::Home();
  if (IsDuel()) {
    home.ShowTitle("System:PVP_MAIN_START_DUEL_CONFIRM_TITLE",
                   "System:PVP_MAIN_START_DUEL_CONFIRM");
  } else {
    home.ShowTitle("System:PVP_REPLAY_CONRIM_TITLE", "System:PVP_REPLAY");
  }
  home.ShowInformation(false);
  Redraw();
  return engine::Done();
}

engine::Stream<engine::Unit> DuelStartFrame::OnFrameFinish() {
  // Covers leaving the frame without a duel; a duel saves the party before its request.
  SaveChangedParty();
  return engine::Done();
}

// --- the party ---

int32_t& DuelStartFrame::PartyNo() const { return UserData::Instance().Pvp.CurrentParty; }

void DuelStartFrame::Redraw() {
  ShowChoice(IsDuel());
  confirmLabel->Owner().SetActive(IsDuel());
  // Null both for a duel and for a replay without a record. Either way the opponent's part is
  // hidden; the duel then shows the current party, the replay an empty one.
  const std::shared_ptr<PvpHistory> record = IsDuel() ? nullptr : Record();
  engine::Ref(opponentLabel->Owner().Parent())->SetActive(record != nullptr);
  if (!record)
    return ShowParty(IsDuel() ? UserData::Instance().Pvp.GetParty(PartyNo()) : UserPvp::Party());
  ShowParty(record->Owner().Vorns);
  opponentLabel->SetText("VS  " + record->Opponent().Name);
  ShowOnButtons(opponentButtons, record->Opponent().Vorns);
}

// --- the start ---

void DuelStartFrame::OnBattleClick() {
  SoundManager::PlaySE("button_on");
  StartPvp(PVPManagerParamRecordMode::None);
}

void DuelStartFrame::StartPvp(PVPManagerParamRecordMode recordMode) {
  // The recordMode that came in is dropped here: a replay started this way runs with None.
  if (!IsDuel()) return StartPvpReplay(PVPManagerParamRecordMode::None);
  if (requestSent) return;
  const UserPvp& pvp = UserData::Instance().Pvp;
  const UserPvp::Party party = pvp.GetParty(pvp.CurrentParty);
  // The first place decides: a party with that place empty is refused even if later places are
  // filled.
  if (party.empty() || !party[0]) {
    return MessageBox::Tell("System:NO_EQUIP");
  }
  // Checked before saving and asking, so without a duel point no request goes out and the restore
  // dialog opens instead.
  if (pvp.DpNow() < 1) return ConfirmRestoreDp();
  SaveChangedParty();
  AskForOpponent(recordMode);
}

void DuelStartFrame::AskForOpponent(PVPManagerParamRecordMode recordMode) {
  Json body = Json::object();
  // With 0, also the default, the field is left out of the request.
  if (const int32_t dummy = Configure::IntOr("PVP.FixDummyId", 0)) body["debug_dummy_id"] = dummy;
  const auto take = [recordMode](const Json& answer) {
    PVPManagerParam& param = PVPManagerParam::Instance();
    param.StartDuel(PVPManagerParamMode::PVPplay, answer.at("history"));
    param.RecordMode = recordMode;
  };
  // Shared by both callbacks, which outlive this call. The closing one copies it into requestSent:
  // after an answer the lock stays on while the scene changes, without one the player can try
  // again.
  const auto isAnswered = std::make_shared<bool>(false);
  const auto start = [this, isAnswered] {
    *isAnswered = true;
    StartPvpScene();
  };
  requestSent = true;
  ObservableExtension::ScreenLock(WebApiManager::Demand("pvp/battle", body, take))
      .Subscribe(start, {}, [this, isAnswered] { requestSent = *isAnswered; })
      .EndWith(this);
}

void DuelStartFrame::StartPvpReplay(PVPManagerParamRecordMode recordMode) {
  // The order matters: without a record the exchange is not reached, so the press does not lock
  // the frame.
  if (!Record() || std::exchange(requestSent, true)) return;
  PVPManagerParam& param = PVPManagerParam::Instance();
  param.StartDuel(PVPManagerParamMode::PVPreplay, Record());
  param.RecordMode = recordMode;
  StartPvpScene();
}

// --- duel points ---

void DuelStartFrame::ConfirmRestoreDp() {
  ResourceCache::CreateAsComponent<GenericDialog>("PvpReadyConfirmRestoreCp")
      .Then([](const engine::Ref<GenericDialog>& dialog) { return dialog->Open(); })
      .Subscribe([this](int button) {
        // Any other button number closes the matter without spending anything.
        if (button == kPotionButton) RestoreByPotion();
        if (button == kEmeraldButton) RestoreByEmerald();
      })
      .EndWith(this);
}

void DuelStartFrame::RestoreByPotion() {
  UserData& user = UserData::Instance();
  const auto potions = user.FindStackItemById(kDuelPotion);
  if (potions->Num < 1) return MessageBox::TellError("System:NO_DUEL_POSTION");
  user.UseItem(potions, true);
  Track("DP", "potion", 1);
}

void DuelStartFrame::RestoreByEmerald() {
  if (UserData::Instance().Emerald < 1) {
    return MessageBox::Ask({"System:PVP_READY_NOT_ENOUGH_EMERALD", {}, "System:ERROR"},
                           [] { view::Home().OpenUrl("/shop"); });
  }
  const auto restore = [this] {
    LockedCall("user/restore_dp", Json(), this,
               [this](const Json& answer) { TakeRestoredDp(answer); });
  };
  MessageBox::Ask({"System:PVP_MAIN_USE_EMERALD", {}, "System:CONFIRM_TITLE"}, this, restore);
}

void DuelStartFrame::TakeRestoredDp(const Json& answer) {
  UserData& user = UserData::Instance();
  // Points and emeralds are taken over from the answer, not counted down here, so the client shows
  // the server's figures. The two Track calls note one emerald spent and one restore gained.
  user.Pvp.TakePoints(answer);
  user.Emerald = MarloxLib::Qs::JsonExtension::Get<int32_t>(answer, "emerald");
  SoundManager::PlaySE("recoveryHp");
  Track("emerald", "restore_DP", -1);
  Track("DP", "emerald", 1);
  view::Home().updateStaminaInfo(true);
  MessageBox::Tell("System:PVP_MAIN_DP_RESTORED");
}

void DuelStartFrame::Register() {
  using Frame = DuelStartFrame;
  // StartPvpScene is registered through the base, yet being virtual it runs the derived frame's
  // version.
  AddFields(engine::Registry::Class<Frame, FrameWindowBase>("DuelStartFrame"))
      .ForScripts()
      .Fields<&Frame::startButtonLabel, &Frame::confirmLabel, &Frame::opponentLabel,
              &Frame::opponentButtons>()
      .Operations<&Frame::OnBattleClick, &Frame::StartPvp, &Frame::StartPvpReplay,
                  &Frame::StartPvpScene, &Frame::ConfirmRestoreDp>();
}
