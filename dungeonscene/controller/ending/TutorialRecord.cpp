#include "dungeonscene/controller/ending/TutorialRecord.h"

#include "account/UserData.h"
#include "engine/device/Devices.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "services/offers/FiveRocks.h"
#include "services/ports/TutorialState.h"

namespace {

int32_t LastNo() { return Configure::IntOr("Tutorial.EndNo", 8) - 1; }

int32_t FinishedNo(const UserData& user) {
  if (!user.Pref || !user.Pref->is_object()) return -1;
  return MarloxLib::Qs::JsonExtension::GetOrDefault(*user.Pref, "tutorial_no", -1);
}

}  // namespace

bool TutorialRecord::IsComplete() { return FinishedNo(UserData::Instance()) >= LastNo(); }

void TutorialRecord::NoteEnd() {
  UserData& user = UserData::Instance();
  if (!user.Pref || !user.Pref->is_object()) user.Pref = std::make_shared<Json>(Json::object());
  const int32_t finished = FinishedNo(user);
  const int32_t no = TutorialState::tutorialNo;
  (*user.Pref)["tutorial_no"] = std::max(finished, no);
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
