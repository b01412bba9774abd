/*
 * Keeps the number of the furthest finished tutorial in the account's Pref object and derives from
 * it whether the player is new or done. Giving up the first tutorial is a flag of its own beside
 * that number.
 */
#include "dungeonscene/controller/ending/TutorialRecord.h"

#include "account/UserData.h"
#include "engine/device/Devices.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "services/offers/FiveRocks.h"
#include "services/ports/TutorialState.h"

namespace {

constexpr const char* kGaveUpFirst = "first_tutorial_given_up";

// Numbers start at zero, so an end number of 8 makes 7 the last.
int32_t LastNo() { return Configure::IntOr("Tutorial.EndNo", 8) - 1; }

int32_t FinishedNo(const UserData& user) {
  // -1 lies below tutorial 0, so "none finished" needs no case of its own in the comparisons.
  if (!user.Pref || !user.Pref->is_object()) return -1;
  return MarloxLib::Qs::JsonExtension::GetOrDefault(*user.Pref, "tutorial_no", -1);
}

Json& PrefOf(UserData& user) {
  if (!user.Pref || !user.Pref->is_object()) user.Pref = std::make_shared<Json>(Json::object());
  return *user.Pref;
}

}  // namespace

bool TutorialRecord::IsFirstOpen() {
  const UserData& user = UserData::Instance();
  return FinishedNo(user) < 0 && !(user.Pref && user.Pref->contains(kGaveUpFirst));
}

bool TutorialRecord::IsComplete() { return FinishedNo(UserData::Instance()) >= LastNo(); }

void TutorialRecord::NoteEnd() {
  UserData& user = UserData::Instance();
  const int32_t finished = FinishedNo(user);
  const int32_t no = TutorialState::tutorialNo;
  // The higher number stays: replaying tutorial 1 after finishing 3 keeps 3, is tracked as
  // "already" and returns below without saving. For this, the old number is read before the write.
  PrefOf(user)["tutorial_no"] = std::max(finished, no);
  FiveRocks::TrackEvent("tutorial", "end", std::to_string(no + 1), finished < no ? "" : "already",
                        1);
  if (finished >= no) return;

  const engine::Devices& devices = engine::Devices::Get();
  if (no >= LastNo()) devices.analytics->Track("tutorial_complete");
  devices.analytics->SetProperty("tutorial_no", std::to_string(no));
  devices.appEvents->Track("fb_mobile_tutorial_completion",
                           {{"fb_content_id", std::to_string(no)}});
  user.SavePref({});
}

// The later ones are offered again, whichever way they have ended.
void TutorialRecord::NoteGivenUp() {
  // Counts just for the first tutorial, and once.
  if (!TutorialState::isTutorial || TutorialState::tutorialNo != 0 || !IsFirstOpen()) return;
  UserData& user = UserData::Instance();
  PrefOf(user)[kGaveUpFirst] = true;
  user.SavePref({});
}
