#pragma once

// Lists a JSON record in the registry, with the fields of its member list. Operations and further
// fields are added as for any other class:
//
//   RegisterRecord<UserData::Present>("UserData+Present").Operation<...>("...");

#include <string>

#include "engine/object/Registry.h"
#include "foundation/json/JsonValue.h"
#include "foundation/json/Members.h"

template <MarloxLib::Qs::JsonRecord Record>
engine::ClassBuilder<Record> RegisterRecord(std::string name) {
  auto builder = engine::Registry::Class<Record>(std::move(name));
  builder.ForScripts();
  Record::VisitMembers([&](const char* field, auto member) { builder.Field(field, member); });
  return builder;
}
