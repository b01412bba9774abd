/*
 * Shows one other player and offers the actions that fit the relation. The player comes as Param
 * from a list, or is fetched by the id in the address; both ways end in Redraw, which picks the
 * panel by mode and status. The click handlers pass the change on to FriendRelation, which closes
 * the frame through CloseFriendInfo once the notice has been read.
 */
#include "home/friends/FriendInfoManager.h"

#include "engine/object/Registry.h"
#include "foundation/json/Json.h"
#include "home/friends/FriendRelation.h"
#include "masterdata/formats/StringManager.h"
#include "services/dialogs/MessageBox.h"
#include "services/sound/SoundManager.h"
#include "webapi/WebApiManager.h"

namespace {

void CloseFriendInfo() { WindowManager::PopFrame(); }

}  // namespace

engine::Stream<engine::Unit> FriendInfoManager::OnFrameStart(std::shared_ptr<FrameOption> opt) {
  opt->HeaderTitle = StringManager::T("System:FRIEND_INFO_TITLE");
  opt->HeaderDesc = "";
  // A copy, so that the lookups with [] can add a missing key without touching the option's own
  // parameters.
  FrameOption::UrlParam query = *opt->urlParam;
  if (query["mode"] == "solo_duel") mode = Mode::SoloDuel;
  friend_ = opt->Param.To<std::shared_ptr<Master::FriendInfo>>();
  // Drawn before the answer as well, so that the panels for the relation are hidden while no
  // friend is known.
  Redraw();
  if (!friend_) {
    // The frame does not wait for this answer and may be closed before it comes.
    const auto take = [self = engine::Ref(this)](const Json& answer) {
      if (!self) return;
      self->friend_ = Master::FriendInfo::Read(answer.at("friend"));
      self->Redraw();
    };
    const Json body = {{"target_id", query["id"]}};
    WebApiManager::Demand("friend/info", body, take).Subscribe();
  }
  return engine::Done();
}

void FriendInfoManager::Redraw() {
  using Master::FriendStatus;
  // At most one status panel shows. In SoloDuel mode, or without a friend, none of the four does.
  const auto is = [this](FriendStatus status) {
    return mode == Mode::Normal && friend_ && friend_->Status == status;
  };
  nothingPanel->SetActive(is(FriendStatus::Nothing));
  signalingPanel->SetActive(is(FriendStatus::Signaling));
  signaledPanel->SetActive(is(FriendStatus::Signaled));
  linkedPanel->SetActive(is(FriendStatus::Linked));
  soloDuelPanel->SetActive(mode == Mode::SoloDuel);
  if (!friend_) return;
  friendItem->SetFriend(friend_);
  for (size_t slot = 0; slot < vorns.size(); ++slot) vorns[slot]->SetVorn(friend_->VornAt(slot));
}

void FriendInfoManager::OnCloseClick() {
  SoundManager::PlaySE("cancel");
  CloseFriendInfo();
}

// Needs friend_ to be set, as do the other handlers for the relation.
void FriendInfoManager::OnSignalingClick() {
  SoundManager::PlaySE("button_on");
  FriendRelation::Ask(friend_->Id, this, CloseFriendInfo);
}

void FriendInfoManager::OnLinkedClick() {
  SoundManager::PlaySE("button_on");
  FriendRelation::Accept(friend_->Id, this, CloseFriendInfo);
}

// Serves a request that is still open as well as a friendship; ending a friendship alone asks for
// confirmation first.
void FriendInfoManager::OnUnlinkClick() {
  SoundManager::PlaySE("button_on");
  // Keeps its own pointer to the player, so the one shown at the click is the one unlinked after
  // the question.
  const auto unlink = [this, other = friend_] {
    FriendRelation::End(other->Id, other->Status, this, CloseFriendInfo);
  };
  if (friend_->Status != Master::FriendStatus::Linked) return unlink();
  MessageBox::Ask("System:CONFIRM_UNLINK_FRIEND", this, unlink);
}

void FriendInfoManager::Register() {
  using Frame = FriendInfoManager;
  engine::Registry::Class<Frame, FrameWindowBase>("FriendInfoManager")
      .Fields<&Frame::friendItem, &Frame::vorns, &Frame::nothingPanel, &Frame::signalingPanel,
              &Frame::signaledPanel, &Frame::linkedPanel, &Frame::soloDuelPanel>()
      .Operations<&Frame::OnCloseClick, &Frame::OnSignalingClick, &Frame::OnLinkedClick,
                  &Frame::OnUnlinkClick>();
}
