/*
 * Keeps the number of a paid dungeon in the preferences and trades it for stamina at the server.
 * The marker is deleted only by the handler of the answer, so until that has run it stays for
 * another try.
 */
#include "dungeonscene/controller/DungeonInData.h"

#include "account/UserData.h"
#include "engine/system/Preferences.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "webapi/WebApiManager.h"

void DungeonInData::WriteData(int dungeonId) {
  engine::Preferences::SetInt("did", dungeonId);
  // Saved at once, so that the marker outlives a crash soon after the payment.
  engine::Preferences::Save();
}

void DungeonInData::DeleteData() {
  engine::Preferences::DeleteKey("did");
  engine::Preferences::TrySave();
}

int DungeonInData::GetData() { return engine::Preferences::GetInt("did"); }

void DungeonInData::RestoreStamina(int dungeonId) {
  const StageDataManager* stages = StageDataManager::Instance();
  // Without the dungeon's master data the amount is unknown, so nothing is asked and the marker
  // stays.
  if (!stages || !stages->dungeonDataDict.Contains(dungeonId)) return;
  const int stamina = stages->GetDungeonData(dungeonId)->Stamina;
  WebApiManager::Request("user/restore_stamina", {{"stamina", stamina}, {"dungeon_id", dungeonId}},
                         [](const Json& answer) {
                           // The stamina is taken in before the marker goes; an exception on the
                           // way leaves the marker in place.
                           UserData& user = UserData::Instance();
                           user.TakeStamina(answer, user.ServerNow());
                           DeleteData();
                         });
}
