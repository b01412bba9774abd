// The game server of one machine, which no other machine reaches.
//
//   gameserver                    tells the settings that lead a game here, and serves
//   gameserver GAME [ARGUMENTS]   starts the game with these settings, and ends with it
//
// A game whose own settings name a server is only started.

#include <csignal>
#include <cstdlib>
#include <iostream>
#include <mutex>

#include <fcntl.h>
#include <httplib.h>
#include <sys/prctl.h>
#include <unistd.h>

#include "engine/system/Error.h"
#include "foundation/Configure.h"
#include "tools/gameserver/LocalServer.h"

namespace {

constexpr const char* kHost = "127.0.0.1";
constexpr size_t kLongestCall = 4 << 20;

void Answer(LocalServer& server, const std::string& address, const httplib::Request& request,
            httplib::Response& response) {
  engine::WebCall call{request.method, address + request.target.substr(1), {}, request.body};
  call.headers.assign(request.headers.begin(), request.headers.end());
  const engine::WebAnswer answer = server.Answer(call);
  response.status = answer.status;
  response.body = answer.body;
  for (const auto& [name, value] : answer.headers) response.set_header(name, value);
}

void Become(char** program) {
  execvp(*program, program);
  throw engine::Error("Cannot start " + std::string(*program));
}

int Run(char** program) {
  if (*program && !Configure::Get("Url.HostSettings", "").empty()) Become(program);

  httplib::Server http;
  http.set_socket_options([](int socket) { fcntl(socket, F_SETFD, FD_CLOEXEC); });
  http.set_payload_max_length(kLongestCall);
  const int port = http.bind_to_any_port(kHost);
  if (port < 0) throw engine::Error("There is no free port for the game server");
  const std::string address = "http://" + std::string(kHost) + ":" + std::to_string(port) + "/";

  LocalServer server(address, engine::Files::ProgramFolder() / "store",
                     engine::Files::PersistentFolder() / "gameserver");
  std::mutex oneAtATime;
  const auto answer = [&](const httplib::Request& request, httplib::Response& response) {
    const std::lock_guard lock(oneAtATime);
    Answer(server, address, request, response);
  };
  http.Get(".*", answer);
  http.Post(".*", answer);

  if (!*program) {
    std::cout << server.SettingsOfGame() << std::flush;
    http.listen_after_bind();
    return 0;
  }
  const pid_t game = getpid();  // this process becomes the game, its child serves
  const pid_t child = fork();
  if (child < 0) throw engine::Error("There is no process for the game server");
  if (child == 0) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (getppid() == game) http.listen_after_bind();
    return 0;
  }
  const char* given = std::getenv("TAVROLIN_SETTINGS");
  const std::string settings = (given ? given : "") + ("\n" + server.SettingsOfGame());
  setenv("TAVROLIN_SETTINGS", settings.c_str(), 1);
  Become(program);
  return 1;
}

}  // namespace

int main(int /*argumentCount*/, char** arguments) {
  try {
    return Run(arguments + 1);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
