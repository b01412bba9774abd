/*
 * Runs one function of a dialogue script on its own. OnAwake sets the scene type, OnStart switches
 * the network off, loads the common scripts and then the text under test, and OnBack undoes the
 * network switch before it reboots.
 */
#include "startup/dialoguetest/TestFairyDialog.h"

#include "engine/object/Registry.h"
#include "engine/resource/Resources.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "scripting/fairy/FairyDialogManager.h"
#include "scripting/host/ScriptMachine.h"
#include "startup/flow/SceneChanger.h"
#include "webapi/WebApiManager.h"

// Before the list of stories is shown, which has all of them here.
void TestFairyDialog::OnAwake() { ScriptMachine::SceneType = "Debug"; }

void TestFairyDialog::OnStart() {
  WebApiManager::IsUseNetwork() = false;
  Configure::init();
  const engine::Ref<ScriptMachine> scripts = ScriptMachine::Instance();
  scripts->LoadFile("all.lua");
  // A missing resource counts as an empty script, so the log then reports the function as not
  // found.
  scripts->DoExecute(engine::Resources::LoadText(luaFile).value_or(""), "temp buffer");
  if (!scripts->HasFunction(funcName)) return engine::Log::Write("Not Found Function:" + funcName);
  scripts->Execute(funcName);
}

void TestFairyDialog::OnBack() {
  // The flag is static and would outlast this scene, so it is set back before the reboot.
  WebApiManager::IsUseNetwork() = true;
  if (SceneChanger* changer = SceneChanger::Instance()) changer->Reboot();
}

void TestFairyDialog::Register() {
  engine::Registry::Class<TestFairyDialog, engine::Component>("TestFairyDialog")
      .Fields<&TestFairyDialog::dialogFairy, &TestFairyDialog::luaFile,
              &TestFairyDialog::funcName>()
      .Operations<&TestFairyDialog::OnBack>();
}
