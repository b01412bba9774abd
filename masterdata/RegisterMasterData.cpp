#include "masterdata/RegisterMasterData.h"

#include "contentstore/Cfs.h"
#include "engine/object/Registry.h"
#include "masterdata/formats/ExcelDataManager.h"
#include "masterdata/formats/MasterDataManager.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/RegisterRows.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace {

using engine::Component;
using engine::Registry;
using engine::Value;
using Stages = StageDataManager;
using Texts = StringManager;

// Tables go to scripts as maps.
template <auto table>
const auto& MapOf() {
  return (Stages::Instance()->*table).All();
}

// Scripts hand the arguments of a message over one by one.
template <std::string (*show)(std::string_view, Texts::Arguments), class... Values>
std::string Show(const std::string& code, const Values&... values) {
  const std::array<Value, sizeof...(values)> arguments = {values...};
  return show(code, arguments);
}

template <std::string (*show)(std::string_view, Texts::Arguments)>
void RegisterShow(engine::ClassBuilder<Texts>& texts, const char* name) {
  texts.template Operation<&Show<show>>(name);
  texts.template Operation<&Show<show, Value>>(name);
  texts.template Operation<&Show<show, Value, Value>>(name);
  texts.template Operation<&Show<show, Value, Value, Value>>(name);
  texts.template Operation<&Show<show, Value, Value, Value, Value>>(name);
}

void RegisterStages() {
  Registry::Class<Stages, Component>("StageDataManager")
      .ForScripts()
      .Property<&Stages::Instance>("Instance")
      .Field("areas", &Stages::areas)
      .Property<&MapOf<&Stages::areaDataDict>>("areaDataDict")
      .Property<&MapOf<&Stages::dungeonDataDict>>("dungeonDataDict")
      .Property<&MapOf<&Stages::goalSetDataDict>>("goalSetDataDict")
      .Property<&MapOf<&Stages::animDict>>("animDict")
      .Field("stageDataDict", &Stages::stageDataDict)
      .Field("stageSetDataDict", &Stages::stageSetDataDict)
      .Field("roomDataList", &Stages::roomDataList)
      .Field("mapchipNoDataDict", &Stages::mapchipNoDataDict)
      .Field("tmxDataDict", &Stages::tmxDataDict)
      .Field("loadedStages", &Stages::loadedStages)
      .Operation<&Stages::Bind>("Bind")
      .Operation<&Stages::GetDungeonData>("GetDungeonData")
      .Operation<&Stages::GetStageData>("GetStageData")
      .Operation<&Stages::GetStageSetData>("GetStageSetData")
      .Operation<&Stages::GetEnemySetData>("GetEnemySetData")
      .Operation<&Stages::GetItemSetData>("GetItemSetData")
      .Operation<&Stages::GetTrapSetData>("GetTrapSetData")
      .Operation<&Stages::GetMapchipNoData>("GetMapchipNoData")
      .Operation<&Stages::DecodeTmx>("DecodeTmx")
      .Operation<&Stages::ResetTmxBuffer>("ResetTmxBuffer")
      .Operation<&Stages::prepareArea>("prepareArea")
      .Operation<&Stages::GetAreaIdFromDungeonId>("GetAreaIdFromDungeonId");
}

void RegisterTexts() {
  auto texts = Registry::Class<Texts, Component>("StringManager");
  texts.ForScripts()
      .Property<&Texts::Instance>("Instance")
      .Operation<&Texts::Bind>("Bind")
      .Operation<&Texts::EditMessage>("EditMessage");
  RegisterShow<&Texts::GetString>(texts, "GetString");
  RegisterShow<&Texts::T>(texts, "T");
  RegisterShow<&Texts::Format>(texts, "Format");
}

}  // namespace

void RegisterMasterData() {
  Master::RegisterRows();
  RegisterStages();
  RegisterTexts();
  Registry::Class<MasterDataManager, Component>("MasterDataManager");
  Registry::Class<ExcelDataManager, Component>("ExcelDataManager");
  Registry::Enumeration<Species>("Species")
      .ForScripts()
      .Entry("None", Species::None)
      .Entry("Demon", Species::Demon)
      .Entry("God", Species::God)
      .Entry("Dragon", Species::Dragon)
      .Entry("Spirit", Species::Spirit)
      .Entry("Demihuman", Species::Demihuman);
  Cfs::Cfs::ServeTexts();
}
