/*
 * Keeps the table of registered classes and does the work behind access by name. A lookup goes
 * through FindMember, which merges a class with its bases; the Field or Operation found there is
 * then used by Read, Write or Call, which get the address of the object from Self. Choose ranks
 * overloads with Fit, and HeldBy ties results to the object they came from. Classes must be
 * completely listed before the first lookup of a member, because the merged table is built once
 * and kept.
 */
#include "engine/object/ClassInfo.h"

#include <cmath>
#include <cstdlib>

#include "engine/object/Convert.h"
#include "engine/object/Registry.h"

namespace engine {
namespace {

// The ClassInfo objects are owned elsewhere. The keys of byName are views into ClassInfo::name, so
// a name must stay unchanged once it is entered.
struct Classes {
  std::vector<ClassInfo*> all;
  std::unordered_map<std::string_view, ClassInfo*> byName;
  std::unordered_map<std::type_index, ClassInfo*> byType;
};

Classes& TheClasses() {
  // Made at the first use, so classes can be entered whatever the order in which static objects
  // are set up.
  static Classes classes;
  return classes;
}

// How well a value suits a parameter: 0 not at all, 3 exactly.
int Fit(const Value& value, const TypeInfo& type) {
  if (type.kind == TypeKind::Any) return 1;
  switch (value.content.index()) {
    case 0:
      return type.kind == TypeKind::Reference || type.kind == TypeKind::Function ||
                     type.kind == TypeKind::Text
                 ? 2
                 : 0;
    case 1:
      return type.kind == TypeKind::Truth ? 3 : 0;
    case 2:
      if (type.kind == TypeKind::Integer) return 3;
      return type.kind == TypeKind::Enumeration ? 2 : type.kind == TypeKind::Real ? 1 : 0;
    case 3: {
      if (type.kind == TypeKind::Real) return 3;
      double real = std::get<double>(value.content);
      // A real passes as an integer only when it is whole: 2.0 gives 1, 2.5 gives 0. The low mark
      // lets a form that takes a real win.
      return type.kind == TypeKind::Integer && std::nearbyint(real) == real ? 1 : 0;
    }
    case 4:
      return type.kind == TypeKind::Text ? 3 : 0;
    case 6:
      return type.kind == TypeKind::Function ? 3 : 0;
    default:
      break;
  }
  // What is left is a reference. Its exact class counts 3, and a class it can be viewed as, such
  // as a base, counts 2.
  if (!type.classInfo) return 0;
  const Reference& reference = *value.AsReference();
  const ClassInfo& wanted = type.classInfo();
  return reference.type == &wanted ? 3 : reference.As(wanted) ? 2 : 0;
}

// What an object hands out by plain reference is its own: it lives as long as the object does.
Value HeldBy(const Reference& holder, Value value) {
  auto* part = std::get_if<Reference>(&value.content);
  // A result that already has an owner or a guard keeps it; only a bare pointer takes over the
  // lifetime of the holder.
  if (part && !part->owner && !part->guarded) {
    part->owner = holder.owner;
    part->guard = holder.guard;
    part->guarded = holder.guarded;
  }
  return value;
}

// A record or list of its own in place of one that stands elsewhere.
Value Detached(Value value) {
  auto* part = std::get_if<Reference>(&value.content);
  if (part && !part->owner && part->type->copy) {
    part->owner = part->type->copy(part->pointer);
    // The pointer must move to the copy as well, or the value would still show the original.
    part->pointer = part->owner.get();
  }
  return value;
}

}  // namespace

std::string_view ClassInfo::SimpleName() const {
  // Cuts after the last separator of either kind: "A.B+C" gives "C".
  size_t start = name.find_last_of(".+");
  return start == name.npos ? std::string_view(name) : std::string_view(name).substr(start + 1);
}

bool ClassInfo::IsA(const ClassInfo& other) const {
  for (const ClassInfo* info = this; info; info = info->base) {
    if (info == &other) return true;
  }
  return false;
}

std::vector<const Field*> ClassInfo::AllFields() const {
  std::vector<const Field*> all;
  for (const ClassInfo* info = this; info; info = info->base) {
    for (const Field& field : info->fields) all.push_back(&field);
  }
  return all;
}

const ClassInfo::Member* ClassInfo::FindMember(std::string_view member) const {
  // The table keeps views of the names and indices into the lists, so adding fields or operations
  // afterwards would leave it stale.
  if (members_.empty()) {
    // The own members come first: they hide those of the base.
    for (const ClassInfo* info = this; info; info = info->base) {
      for (size_t i = 0; i < info->fields.size(); ++i) {
        members_.try_emplace(info->fields[i].name, Member{info, static_cast<int>(i), -1, 0});
      }
      for (size_t i = 0; i < info->operations.size(); ++i) {
        auto [at, isNew] = members_.try_emplace(info->operations[i].name,
                                                Member{info, -1, static_cast<int>(i), 0});
        // Counts only overloads of the class that first claimed the name; a field of that name or
        // a derived class hides the rest. FindOperations takes the count as a run, so overloads
        // must stand side by side: two at 2 and 3 give index 2, count 2.
        if (at->second.owner == info && at->second.operation >= 0) ++at->second.overloads;
      }
    }
  }
  auto found = members_.find(member);
  return found == members_.end() ? nullptr : &found->second;
}

const Field* ClassInfo::FindField(std::string_view field) const {
  const Member* member = FindMember(field);
  return member && member->field >= 0 ? &member->owner->fields[member->field] : nullptr;
}

std::span<const Operation> ClassInfo::FindOperations(std::string_view operation) const {
  const Member* member = FindMember(operation);
  if (!member || member->operation < 0) return {};
  return std::span(member->owner->operations).subspan(member->operation, member->overloads);
}

const std::string* ClassInfo::EntryName(int64_t value) const {
  for (const auto& [entry, number] : entries) {
    // When several entries share a number, the one listed first gives the name.
    if (number == value) return &entry;
  }
  return nullptr;
}

const int64_t* ClassInfo::EntryValue(std::string_view entryName) const {
  for (const auto& [entry, number] : entries) {
    if (entry == entryName) return &number;
  }
  return nullptr;
}

Value ClassInfo::Read(const Reference& object, const Field& field) {
  void* self = field.isStatic ? nullptr : Self(object, *field.owner);
  if (field.isProperty) return HeldBy(object, field.get(self));
  // A static field has its own address; for others the offset counts from the part of the object
  // that belongs to the listing class, which is why Self is asked for field.owner.
  void* place = field.fixed ? field.fixed : static_cast<char*>(self) + field.offset;
  Value value = field.type->read(place, object);
  return field.isConstant ? Detached(std::move(value)) : value;
}

void ClassInfo::Write(const Reference& object, const Field& field, const Value& value) {
  void* self = field.isStatic ? nullptr : Self(object, *field.owner);
  if (field.isProperty ? !field.set : field.isConstant || !field.type->write) {
    throw Error(field.owner->name + "." + field.name + " can only be read");
  }
  // Others rely on a shared record that is there, such as the row of a card, to stay there.
  if (!field.isProperty && field.type->kind == TypeKind::Reference && value.IsNone()) {
    const Value old = Read(object, field);
    // An owner marks the shared record. References to engine objects made by ReferTo(Object*)
    // carry a guard and no owner, so such a field may be emptied.
    if (old.AsReference() && old.AsReference()->owner)
      throw Error(field.owner->name + "." + field.name + " cannot be none");
  }
  if (field.isProperty) {
    field.set(self, value);
  } else {
    field.type->write(field.fixed ? field.fixed : static_cast<char*>(self) + field.offset, value);
  }
}

const Operation* ClassInfo::Choose(std::span<const Operation> overloads,
                                   std::span<const Value> arguments) {
  // A single form with the right number of parameters is taken without asking Fit; whether the
  // values can be converted then shows in the call itself.
  if (overloads.size() == 1 && overloads[0].parameters.size() == arguments.size())
    return &overloads[0];
  const Operation* best = nullptr;
  int bestFit = -1;
  for (const Operation& operation : overloads) {
    if (operation.parameters.size() != arguments.size()) continue;
    int fit = 0;
    for (size_t i = 0; i < arguments.size() && fit >= 0; ++i) {
      int one = Fit(arguments[i], *operation.parameters[i]);
      // One unsuitable argument rules the form out, as -1 never beats bestFit. Otherwise the marks
      // add up: for 2 and 1.5, (integer, real) gets 3 + 3 = 6 and (real, real) gets 1 + 3 = 4. On
      // a tie the form listed first stays.
      fit = one == 0 ? -1 : fit + one;
    }
    if (fit > bestFit) best = &operation, bestFit = fit;
  }
  return best;
}

Value ClassInfo::Call(const Reference& object, std::span<const Operation> overloads,
                      std::span<const Value> arguments) {
  const Operation* operation = Choose(overloads, arguments);
  if (!operation) {
    std::string name = overloads.empty() ? "an unknown operation"
                                         : overloads[0].owner->name + "." + overloads[0].name;
    throw ConversionError("no form of " + name + " takes these " +
                          std::to_string(arguments.size()) + " arguments");
  }
  void* self = operation->isStatic ? nullptr : Self(object, *operation->owner);
  return HeldBy(object, operation->call(self, arguments));
}

void* ClassInfo::Self(const Reference& object, const ClassInfo& owner) {
  // IsAlive comes first, because the pointer of a destroyed object must not be followed. An object
  // of an unrelated class ends in the same error.
  void* self = object.IsAlive() ? object.As(owner) : nullptr;
  if (!self) throw MissingReference();
  return self;
}

// --- references ---

Reference ReferTo(Object* object) {
  if (!object) return {};
  const ClassInfo* type = RegisteredClassOf(typeid(*object));
  if (!type) {
    const auto* component = dynamic_cast<Component*>(object);
    // An unregistered component still goes by its own class. Anything else falls back to Object,
    // which the ReferTo template in Convert.h looks for in order to try the static type.
    type = component ? &component->Class() : &ClassOf<Object>();
  }
  // The cast to void* gives the start of the whole object, matching its real class even when
  // Object is not its first base. The object serves as its own guard.
  return {type, dynamic_cast<void*>(object), nullptr, object, true};
}

const ClassInfo* RegisteredClassOf(std::type_index type) {
  auto found = TheClasses().byType.find(type);
  return found == TheClasses().byType.end() ? nullptr : found->second;
}

// --- the registry ---

const ClassInfo* Registry::Find(std::string_view name) {
  auto found = TheClasses().byName.find(name);
  return found == TheClasses().byName.end() ? nullptr : found->second;
}

const std::vector<ClassInfo*>& Registry::All() { return TheClasses().all; }

void Registry::Enter(ClassInfo& info, std::string name) {
  // Refuses both a second name for one class and a second class under one name.
  if (!info.name.empty() || Find(name)) {
    throw std::logic_error("the class " + name + " is registered twice");
  }
  info.name = std::move(name);
  TheClasses().all.push_back(&info);
  // The key must view info.name, which lasts; the parameter has been moved from and ends with this
  // call.
  TheClasses().byName.emplace(info.name, &info);
  TheClasses().byType.emplace(info.type, &info);
}

}  // namespace engine
