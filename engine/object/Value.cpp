/*
 * Takes values apart again: each conversion looks at which alternative the variant holds and
 * returns it, converts it, or throws a ConversionError that names what was found and what was
 * wanted. References go through ToPointer, which relies on Reference::As to find the right
 * address.
 */
#include "engine/object/Value.h"

#include <cmath>
#include <limits>

#include "engine/object/ClassInfo.h"

namespace engine {
namespace {

[[noreturn]] void Fail(const Value& value, std::string_view wanted) {
  throw ConversionError(value.KindName() + " where " + std::string(wanted) + " is needed");
}

std::string NameOf(const ClassInfo& info) {
  if (!info.name.empty()) return info.name;
  return info.list ? "a list" : info.map ? "a map" : "an object";
}

}  // namespace

void* Reference::As(const ClassInfo& target) const {
  if (!pointer || type == &target) return pointer;
  void* at = pointer;
  for (const ClassInfo* info = type; info; info = info->base) {
    if (info == &target) return at;
    // A base may lie at another address within the object, so the pointer is adjusted at every
    // step up.
    if (info->toBase) at = info->toBase(at);
  }
  // Classes of the engine need not be registered to be told apart.
  Object* object = target.fromObject && guarded ? guard.Get() : nullptr;
  // The guard may be just the object that the thing belongs to. Only when its complete object
  // starts at this pointer is it the thing itself.
  if (object && dynamic_cast<void*>(object) == pointer) return target.fromObject(object);
  return type->become ? type->become(pointer, target) : nullptr;
}

std::string Value::KindName() const {
  if (const Reference* reference = AsReference()) {
    return NameOf(*reference->type);
  }
  // In the order of the alternatives in Content; the empty name stands at the place of Reference,
  // handled above.
  constexpr const char* kNames[] = {"none", "a truth value", "an integer", "a real", "a text",
                                    "",     "a function"};
  return kNames[content.index()];
}

int64_t Value::ToInteger() const {
  if (auto* integer = std::get_if<int64_t>(&content)) return *integer;
  if (auto* real = std::get_if<double>(&content)) {
    // 2.0 passes and 2.5 fails. NaN equals nothing, and the bound keeps infinity and reals beyond
    // int64_t from the cast.
    if (std::nearbyint(*real) == *real && std::abs(*real) < 9.0e18)
      return static_cast<int64_t>(*real);
  }
  Fail(*this, "an integer");
}

double Value::ToReal() const {
  if (auto* real = std::get_if<double>(&content)) return *real;
  if (auto* integer = std::get_if<int64_t>(&content)) return static_cast<double>(*integer);
  Fail(*this, "a number");
}

int64_t Value::ToInteger(size_t bytes) const {
  const int64_t integer = ToInteger();
  if (bytes >= sizeof integer) return integer;
  // One byte gives 256, so -128 to 255 pass. Eight bytes have returned already, as a shift by 64
  // is undefined.
  const int64_t limit = int64_t{1} << (8 * bytes);
  if (integer >= limit || integer < -limit / 2)
    throw ConversionError(std::to_string(integer) + " is too large here");
  return integer;
}

double Value::ToBoundedReal() const {
  const double real = ToReal();
  // Written so that NaN, for which the comparison is false, throws too.
  if (std::abs(real) <= std::numeric_limits<float>::max()) return real;
  throw ConversionError("a real that is too large, or no number");
}

bool Value::ToTruth() const {
  if (auto* truth = std::get_if<bool>(&content)) return *truth;
  Fail(*this, "a truth value");
}

const std::string& Value::ToText() const {
  if (auto* text = std::get_if<std::string>(&content)) return *text;
  static const std::string empty;
  if (IsNone()) return empty;
  Fail(*this, "a text");
}

const Function* Value::ToFunction() const {
  if (auto* function = std::get_if<std::shared_ptr<const Function>>(&content))
    return function->get();
  if (IsNone()) return nullptr;
  Fail(*this, "a function");
}

void* Value::ToPointer(const ClassInfo& type) const {
  if (IsNone()) return nullptr;
  const Reference* reference = AsReference();
  if (!reference) Fail(*this, NameOf(type));
  // A destroyed object gives null whatever its type; a living one of the wrong type throws.
  if (!reference->IsAlive()) return nullptr;
  void* pointer = reference->As(type);
  if (!pointer) Fail(*this, NameOf(type));
  return pointer;
}

std::shared_ptr<void> Value::ToShared(const ClassInfo& type) const {
  void* pointer = ToPointer(type);
  if (!pointer) return nullptr;
  // Shares the owner's count but points at the converted address. With an empty owner the result
  // keeps nothing alive.
  return {AsReference()->owner, pointer};
}

}  // namespace engine
