/*
 * Requests a duel from the server, stores the answer for the battle and changes to its scene.
 */
#include "devtools/pilot/PvpAutoTest.h"

#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/scene/SceneNames.h"
#include "partybattle/scene/records/PVPManagerParam.h"
#include "startup/flow/SceneChanger.h"
#include "webapi/WebApiManager.h"

void PvpAutoTest::OnAwake() {
  // Removing the component here keeps its start routine from sending requests in normal play.
  if (!Configure::GetBool("PvpAutoTest")) engine::SceneObject::DestroyNow(*this);
}

engine::Routine PvpAutoTest::OnStartRoutine() {
  co_await engine::Seconds(3);
  Json body = Json::object();
  // A setting of 0 leaves the field out of the request.
  if (const int32_t rival = Configure::GetInt("PVP.FixDummyId")) body["debug_dummy_id"] = rival;
  WebApiManager::Request("pvp/battle", body, [](const Json& answer) {
    // The duel is stored before the scene changes, so the battle finds it.
    PVPManagerParam::Instance().StartDuel(PVPManagerParamMode::PVPplay, answer.at("history"));
    SceneChanger::Instance()->ChangeScene(scenes::kBattle).Subscribe();
  });
}

void PvpAutoTest::Register() {
  engine::Registry::Class<PvpAutoTest, engine::Component>("PvpAutoTest");
}
