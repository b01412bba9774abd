#pragma once

// Display texts for the members of enumerations. An enumeration gets them beside its declaration:
//
//   template <>
//   template <>
//   inline constexpr auto NameAttribute::labels<TurnOrder> =
//       std::to_array<EnumLabel<TurnOrder>>({{TurnOrder::Random, "random"}, ...});
//
//   NameAttribute::ToString(TurnOrder::Random)

#include <array>
#include <string_view>

template <class E>
struct EnumLabel {
  E member;
  std::string_view text;
};

template <class Kind>
struct LabelAttribute {
  template <class E>
  static constexpr std::array<EnumLabel<E>, 0> labels{};

  // Empty for a member without a text.
  template <class E>
  static constexpr std::string_view ToString(E value) {
    constexpr auto all = labels<E>;  // clang 14 forgets to emit what is only referred to
    for (const EnumLabel<E>& label : all) {
      if (label.member == value) return label.text;
    }
    return {};
  }
};

using NameAttribute = LabelAttribute<struct NameKind>;
using TextAttribute = LabelAttribute<struct TextKind>;
using EnumLabelAttribute = LabelAttribute<struct EnumLabelKind>;  // for the developers' menus
