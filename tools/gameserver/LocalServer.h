#pragma once

// The game server of one machine, in place of the real one: the list of servers, the content, the
// information pages and the calls that the start of the game makes. Every other call is answered
// with an error that the game shows. It needs no network itself, so a test plays against it with
//
//   LocalServer server("http://game/", packedStore, folderOfAccounts);
//   Configure::Parse(server.SettingsOfGame());
//   engine::WebRequest::AnswerWith([&](const auto& call) { return server.Answer(call); });

#include <string>

#include "engine/system/Files.h"
#include "engine/web/WebRequest.h"
#include "tools/gameserver/LocalApi.h"

class LocalServer {
 public:
  // `address` is where the game finds it and ends in '/'.
  LocalServer(std::string address, engine::Path packedStore, engine::Path accounts);

  // The settings that point a game here.
  std::string SettingsOfGame() const;

  engine::WebAnswer Answer(const engine::WebCall& call);

 private:
  engine::WebAnswer Get(std::string_view path, bool inJapanese) const;
  std::string ServerList() const;

  std::string address_;
  engine::Path packedStore_;
  LocalApi api_;
};
