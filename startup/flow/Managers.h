#pragma once

// Fills the game's tables at the title, and keeps what outlives scenes and reboots: whether the
// title may resume a run by itself, and objects by name. A component of the first scene; the
// managers of the master data stand on the same object or below it.

#include <string_view>

#include "engine/object/Convert.h"
#include "engine/stream/Stream.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/scene/Singletons.h"
#include "masterdata/tables/meta/SpecialCutinOption.h"

class Managers : public SoleComponent<Managers> {
 public:
  // Loads all tables in the way that the setting "LoadMasterMode" says (MasterLoader.h), the icons
  // and the game's scripts. Starts when it is subscribed to, and gives one value at the end. Fails
  // when a table does.
  engine::Stream<engine::Unit> Bind();

  // Whether the title may resume a run without asking.
  static bool AutoLoadFlag();
  static void SetAutoLoadFlag(bool flag);

  static engine::Value GetCacheData(std::string_view name);  // none when there is nothing
  static void SetCacheData(std::string_view name, engine::Value data);
  static void ClearCacheData(std::string_view name);
  static void ClearAllCacheData();  // and all cached resources, whoever uses them
  static void ResetCache() {}

  static const auto& SpecialCutinOptionDict() { return Master::SpecialCutinOption::Dict; }

  void OnAwake() override;

  static void Register();

 private:
  static Managers& Live();

  bool isAutoLoadFlag_ = true;
};
