/*
 * Sends a change of relation to the server and shows a notice when the answer arrives. Ask, Accept
 * and End differ in the call and the notice, and share ChangeRelation for the rest.
 */
#include "home/friends/FriendRelation.h"

#include "foundation/json/Json.h"
#include "services/dialogs/MessageBox.h"
#include "webapi/LockedCall.h"

namespace {

void ChangeRelation(std::string_view call, int32_t id, const std::string& noticeCode,
                    FriendRelation::Life life, const FriendRelation::Told& told) {
  // Captures by copy, since the answer comes after this function has returned and its references
  // are gone.
  LockedCall(call, {{"target_id", id}}, life,
             [=](const Json&) { MessageBox::Tell(noticeCode, life, told); });
}

}  // namespace

void FriendRelation::Ask(int32_t id, Life life, Told told) {
  ChangeRelation("friend/signal", id, "System:FRIEND_SIGNAL_OK", life, told);
}

void FriendRelation::Accept(int32_t id, Life life, Told told) {
  ChangeRelation("friend/link", id, "System:FRIEND_LINK_OK", life, told);
}

// The status is not sent: withdrawing, denying and unlinking are the same call. Any status other
// than the two kinds of request gets the unlink notice.
void FriendRelation::End(int32_t id, Master::FriendStatus status, Life life, Told told) {
  using Master::FriendStatus;
  const char* notice = status == FriendStatus::Signaling  ? "System:FRIEND_CANCEL_SIGNALING_OK"
                       : status == FriendStatus::Signaled ? "System:FRIEND_CANCEL_SIGNALED_OK"
                                                          : "System:FRIEND_UNLINK_OK";
  ChangeRelation("friend/unlink", id, notice, life, told);
}
