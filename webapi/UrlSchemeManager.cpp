/*
 * Carries a link from a stored preference to an operation of a scene object. LoadPlayerPrefs
 * copies it into the members and marks it as pending with recieveFlag, Parse splits it, and
 * SendRecieve delivers it once nothing holds it back. Until then SetReciever, PauseReciever and
 * the end of a busy spell in OnFrame each try again.
 */
#include "webapi/UrlSchemeManager.h"

#include "engine/frame/Callback.h"
#include "engine/object/Calls.h"
#include "engine/object/Registry.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Preferences.h"
#include "foundation/Configure.h"
#include "foundation/text/Uri.h"
#include "masterdata/TavrolinUtil.h"
#include "services/ports/TutorialState.h"
#include "services/screens/WindowManager.h"

using engine::Preferences;

namespace {

bool IsScreenBusy() { return TutorialState::isTutorial || WindowManager::IsScreenLocked(); }

}  // namespace

void UrlSchemeManager::SetReciever(std::string objectName, std::string funcName) {
  recieverName = std::move(objectName);
  recieverFunction = std::move(funcName);
  SendRecieve();
}

void UrlSchemeManager::PauseReciever(bool pauseFlag) {
  isPauseFlag = pauseFlag;
  SendRecieve();
}

void UrlSchemeManager::OnPause(bool paused) {
  if (!paused) LoadPlayerPrefs();
}

void UrlSchemeManager::OnFocus(bool focused) {
  if (!focused) LoadPlayerPrefs();
}

void UrlSchemeManager::OnFrame() {
  const bool isBusy = IsScreenBusy();
  // The exchange stands on the left so that the state is stored in every frame; only the step from
  // busy to free tries a delivery.
  if (std::exchange(wasBusy_, isBusy) && !isBusy) SendRecieve();
}

// A link that is no address is kept as well: the receiver gets it without its parts, with the next
// delivery.
void UrlSchemeManager::LoadPlayerPrefs() {
  if (!Preferences::HasKey(schemeName)) return;
  schemeData = Preferences::GetString(schemeName);
  Configure::Log("Dev", "urlScheme = " + schemeData);
  recieveFlag = true;
  host_.clear();
  fragment_.clear();
  if (Parse()) SendRecieve();
}

bool UrlSchemeManager::Parse() {
  const Uri link(schemeData);
  if (link.scheme.empty() || schemeData.find_first_of(" \n") != schemeData.npos) return false;
  host_ = link.host;
  fragment_ = link.fragment;
  query = TavrolinUtil::ParseQueryString(link.query);
  return true;
}

void UrlSchemeManager::SendRecieve() {
  if (!recieveFlag || isPauseFlag || IsScreenBusy()) return;
  engine::SceneObject* receiver = engine::Scenes::Find(recieverName);
  // A missing object leaves both the flag and the stored key, so the link is still there for a
  // later try.
  if (!receiver) return;
  // Cleared before the call, as the receiver may itself call SetReciever or PauseReciever, which
  // would deliver the same link again.
  recieveFlag = false;
  engine::Guarded("app link", receiver, [&] { engine::Send(*receiver, recieverFunction); });
  Preferences::DeleteKey(schemeName);
}

std::string UrlSchemeManager::Query(std::string_view queryKey) const {
  const auto found = query.find(queryKey);
  // A missing key and a key with an empty value look alike to the caller.
  return found == query.end() ? "" : found->second;
}

void UrlSchemeManager::Register() {
  engine::Registry::Class<UrlSchemeManager, engine::Component>("UrlSchemeManager");
}
