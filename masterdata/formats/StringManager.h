#pragma once

// The visible texts of the game by message code, such as "System:ABILITY_ADD" or "E49", in the
// player's language. "\n" in a stored text is a line break.

#include <initializer_list>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <string_view>

#include "engine/object/Convert.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/scene/Singletons.h"

class StringManager : public SoleComponent<StringManager> {
 public:
  using Arguments = std::span<const engine::Value>;
  using ArgumentList = std::initializer_list<engine::Value>;

  // Reads the texts of the current locale. May run on a worker while others show texts.
  void Bind();
  void OnQuit() override;

  static bool Has(std::string_view code);  // for a text that may well be missing or empty

  // Arguments take the place of "{0}", "{1}" and so on. A missing code gives an empty text, but its
  // own name and the arguments from T.
  //
  // They must stay references. When they come by value in a routine's loop, clang 14 for ARM takes
  // the address of a list such as {name} only once, before the loop. After a co_await the list lies
  // elsewhere on the stack, so the text would show garbage, or the game would crash.
  static std::string GetString(std::string_view code);
  static std::string GetString(std::string_view code, const Arguments& arguments);
  // For texts that are shown before the content has been downloaded: one that the program brings
  // along stands in for it.
  static std::string TextOr(std::string_view code, std::string_view builtIn);
  static std::string T(std::string_view code, const Arguments& arguments);
  static std::string T(std::string_view code, const ArgumentList& arguments = {}) {
    return T(code, Arguments(arguments.begin(), arguments.size()));
  }

  // As CompositeFormat does. A text that cannot be formatted comes as it is stored.
  static std::string Format(std::string_view code, const Arguments& arguments);
  static std::string Format(std::string_view code, const ArgumentList& arguments) {
    return Format(code, Arguments(arguments.begin(), arguments.size()));
  }

  // A message of the dungeon, filled from a JSON object {"0": …, "1": …}. A member such as "@05" is
  // itself a code. Without a code it is member "0", or `paramText` as it is.
  static std::string EditMessage(std::string_view code, std::string_view paramText);

  static void Register();

 private:
  using Texts = OrderedMap<std::string, std::string>;
  std::shared_ptr<const Texts> messageDict() const;

  mutable std::mutex mutex_;
  std::shared_ptr<const Texts> messageDict_ = std::make_shared<Texts>();
};
