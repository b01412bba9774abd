/*
 * Runs the last stage of loading and keeps a few values for the whole run. Bind hands the sounds
 * to the table loader, and only when the tables are through does FinishLoading bind the icons, run
 * the scripts and collect garbage. The auto-load flag lives in the one instance that survives
 * scene loads, so it needs that instance to exist; the cache calls go to static stores and do not
 * touch it.
 */
#include "startup/flow/Managers.h"

#include "contentstore/ObjectCache.h"
#include "contentstore/ResourceCache.h"
#include "engine/object/Registry.h"
#include "foundation/Configure.h"
#include "masterdata/formats/MasterLoader.h"
#include "scripting/host/ScriptMachine.h"
#include "services/icons/VornIconManager.h"
#include "services/sound/SoundManager.h"

using engine::Stream;
using engine::Unit;
using engine::Value;

namespace {

void LoadScripts() {
  ScriptMachine& host = *ScriptMachine::Instance();
  host.LoadFile("all.lua");
  // Optional, but no hook: the tables may be there before the title scene has faded in.
  if (host.HasFunction("MasterLoading")) host.Execute("MasterLoading");
}

Unit FinishLoading(Unit /*tablesAreThere*/) {
  // Only the order differs: with "TwoThread" the scripts run before the icons are bound, with
  // another value or none they run after.
  const bool scriptsFirst = Configure::Get("LoadMasterMode", "") == "TwoThread";
  if (scriptsFirst) LoadScripts();
  VornIconManager::Bind();
  if (!scriptsFirst) LoadScripts();
  ScriptMachine::Instance()->Execute("collectgarbage");  // it holds the rows of earlier tables
  return {};
}

}  // namespace

void Managers::OnAwake() {
  SoleComponent::OnAwake();
  // A reboot loads the first scene again, so a second component can awake; only the registered
  // instance is kept.
  if (Instance() == this) Owner().SurviveSceneLoads();
}

Managers& Managers::Live() {
  if (!Instance()) throw engine::Error("There is no Managers object yet");
  return *Instance();
}

Stream<Unit> Managers::Bind() {
  const auto bindSounds = [sounds = SoundManager::Instance()] { sounds->Bind(); };
  return MasterLoader::Load(bindSounds).AtEnd().Map(FinishLoading);
}

bool Managers::AutoLoadFlag() { return Live().isAutoLoadFlag_; }
void Managers::SetAutoLoadFlag(bool flag) { Live().isAutoLoadFlag_ = flag; }

Value Managers::GetCacheData(std::string_view name) { return ObjectCache::Get(name); }

void Managers::SetCacheData(std::string_view name, Value data) {
  ObjectCache::Set(name, std::move(data));
}

void Managers::ClearCacheData(std::string_view name) { ObjectCache::Remove(name); }

void Managers::ClearAllCacheData() {
  ObjectCache::Clear();
  ResourceCache::ReleaseAllForce();
}

void Managers::Register() { engine::Registry::Class<Managers, engine::Component>("Managers"); }
