/*
 * Writes a text unencrypted into the persistent folder, but only when build and setting both allow
 * it.
 */
#include "foundation/store/PlainCopy.h"

#include "engine/system/Files.h"
#include "foundation/Configure.h"
#include "foundation/DebugBuild.h"

void WritePlainCopy(std::string_view fileName, std::string_view text) {
  if (!kDebugBuild || !Configure::GetBool("SaveLoad.DebugLog.PlaneData")) return;
  engine::Files::Write(engine::Files::PersistentFolder() / fileName, text);
}
