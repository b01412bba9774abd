#pragma once

// What the lower rooms ask of rooms that link after them: texts, screens, scripts, the account.
// Each is silent until the room that has it puts its own in its place at program start:
//
//   Neighbours::Get().texts = std::make_unique<MessageTexts>();
//
// So master data and the whole dungeon run without a screen, a server or a script.

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/object/Convert.h"
#include "foundation/DateTime.h"
#include "foundation/json/JsonFwd.h"

// The visible texts of message codes such as "System:REST_DAY", in the player's language. "{0}" and
// the like stand for the arguments.
class MessageTexts {
 public:
  using Arguments = std::span<const engine::Value>;

  virtual ~MessageTexts() = default;

  static std::string TextOf(const engine::Value& value);  // as texts show it; empty for none

  // A code without a text gives itself and its arguments: "System:REST_DAY {3}".
  virtual std::string T(std::string_view messageCode, Arguments arguments);
  virtual std::string Format(std::string_view messageCode, Arguments arguments);

  std::string T(std::string_view messageCode, std::initializer_list<engine::Value> arguments = {}) {
    return T(messageCode, Arguments(arguments.begin(), arguments.size()));
  }
  std::string Format(std::string_view messageCode, std::initializer_list<engine::Value> arguments) {
    return Format(messageCode, Arguments(arguments.begin(), arguments.size()));
  }
};

class Screen {
 public:
  virtual ~Screen() = default;

  // Keeps touches from the screen until the function that it returns is called, once. Locks are
  // counted. That function does nothing when the screen that was locked is gone.
  virtual std::function<void()> Lock() {
    return [] {};
  }

  // Asks the player whether to leave the app. Silent: nobody objects.
  virtual void ConfirmOutgoing(std::function<void(bool)> answer) { answer(true); }
};

class ScriptHooks {
 public:
  virtual ~ScriptHooks() = default;

  // Calls a script's function, such as "Hooks.MessagePatch"; none when no script has it. Errors are
  // logged, not thrown.
  virtual engine::Value ExecuteSafe(std::string_view /*name*/,
                                    std::span<const engine::Value> /*arguments*/) {
    return {};
  }
  engine::Value ExecuteSafe(std::string_view name,
                            std::initializer_list<engine::Value> arguments = {}) {
    return ExecuteSafe(name, std::span(arguments.begin(), arguments.size()));
  }

  // The same, also while scripts are not ready: from when a scene is left until the next one is up.
  virtual engine::Value Execute(std::string_view /*name*/,
                                std::span<const engine::Value> /*arguments*/) {
    return {};
  }
  engine::Value Execute(std::string_view name,
                        std::initializer_list<engine::Value> arguments = {}) {
    return Execute(name, std::span(arguments.begin(), arguments.size()));
  }
};

class Account {
 public:
  virtual ~Account() = default;
  virtual DateTime ServerNow() { return DateTime::Now(); }
};

class GameServer {
 public:
  using Answer = std::function<void(const Json& answer)>;

  virtual ~GameServer() = default;

  // Calls an API such as "user/get_all". Who asks hears of success only: all failures are shown to
  // the player.
  virtual void Request(std::string_view /*apiName*/, const Json& /*body*/, Answer /*onSuccess*/) {}
  // A line for the server's log, once the account is there.
  virtual void SendLog(std::string_view /*message*/, const Json& /*details*/) {}
};

class SceneFlow {
 public:
  virtual ~SceneFlow() = default;
  virtual bool IsChanging() { return false; }  // from one scene to the next
  virtual void Reboot() {}                     // starts the game anew from its first scene
};

// The names of table rows in the player's language; none for an id without a row.
class RowNames {
 public:
  virtual ~RowNames() = default;
  virtual std::optional<std::string> Vorn(int /*cardId*/) { return std::nullopt; }
  virtual std::optional<std::string> Armament(int /*armsId*/) { return std::nullopt; }
};

// Texts among the downloaded content, by their file name.
class ContentTexts {
 public:
  virtual ~ContentTexts() = default;
  virtual std::optional<std::string> Read(std::string_view /*fileName*/) { return std::nullopt; }
};

struct Neighbours {
  std::unique_ptr<MessageTexts> texts = std::make_unique<MessageTexts>();
  std::unique_ptr<Screen> screen = std::make_unique<Screen>();
  std::unique_ptr<ScriptHooks> scripts = std::make_unique<ScriptHooks>();
  std::unique_ptr<Account> account = std::make_unique<Account>();
  std::unique_ptr<GameServer> server = std::make_unique<GameServer>();
  std::unique_ptr<SceneFlow> scenes = std::make_unique<SceneFlow>();
  std::unique_ptr<RowNames> rowNames = std::make_unique<RowNames>();
  std::unique_ptr<ContentTexts> content = std::make_unique<ContentTexts>();

  static Neighbours& Get();
};
