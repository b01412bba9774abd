/*
 * Turns the registered description of a class into text. MemberList writes the heading with the
 * base, then entries, fields, constructors and operations, in the order in which they are stored.
 * The two LineOf functions format one member each and leave the naming of types to NameOf.
 */
#include "engine/object/MemberList.h"

#include "engine/object/ClassInfo.h"

namespace engine {
namespace {

std::string NameOf(const TypeInfo& type) {
  // The size is stored in bytes and shown in bits: an Integer of 4 bytes gives "int32".
  const auto bits = [&](const char* name) { return name + std::to_string(type.bytes * 8); };
  const ClassInfo* info = type.classInfo ? &type.classInfo() : nullptr;
  switch (type.kind) {
    case TypeKind::None:
      return "nothing";
    case TypeKind::Truth:
      return "truth";
    case TypeKind::Integer:
      return bits("int");
    case TypeKind::Real:
      return bits("real");
    case TypeKind::Text:
      return "text";
    case TypeKind::List:
      // Element types are named by recursion, so a list of lists of 4-byte integers reads "list of
      // list of int32".
      return "list of " + NameOf(*info->list->element);
    case TypeKind::Map:
      return "map to " + NameOf(*info->map->value);
    case TypeKind::Function:
      return "function";
    case TypeKind::Any:
      return "any";
    default:
      return info->name.empty() ? "unlisted class" : info->name;
  }
}

std::string LineOf(const Field& field) {
  // Only a property without a setter gets the mark; plain fields have no setter either, but are
  // written through their address.
  const bool isReadOnly = field.isProperty && !field.set;
  return "  " + std::string(field.isStatic ? "static " : "") + NameOf(*field.type) + " " +
         field.name + (isReadOnly ? " (read only)\n" : "\n");
}

std::string LineOf(const Operation& operation, const std::string& name) {
  std::string parameters;
  for (const TypeInfo* type : operation.parameters) {
    parameters += (parameters.empty() ? "" : ", ") + NameOf(*type);
  }
  return "  " + name + "(" + parameters + ")" +
         (operation.openToLinks ? " (open to links)\n" : "\n");
}

}  // namespace

std::string MemberList(const ClassInfo& info) {
  std::string text = info.name + (info.base ? " : " + info.base->name : "") + "\n";
  for (const auto& [name, value] : info.entries) {
    text += "  " + name + " = " + std::to_string(value) + "\n";
  }
  for (const Field& field : info.fields) text += LineOf(field);
  for (const Operation& constructor : info.constructors) {
    // A constructor is stored with an empty name, so it is shown under the simple name of its
    // class and without a result.
    text += LineOf(constructor, std::string(info.SimpleName()));
  }
  for (const Operation& operation : info.operations) {
    text += LineOf(operation, (operation.isStatic ? "static " : "") + NameOf(*operation.result) +
                                  " " + operation.name);
  }
  return text;
}

}  // namespace engine
