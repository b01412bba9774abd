// The game server of one machine, and the room server beside it.
//
//   gameserver                    tells the settings that lead a game here, and serves
//   gameserver GAME [ARGUMENTS]   starts the game with these settings, and ends with it
//   gameserver --guest GAME ...   starts the game of a second player at the server that runs
//
// A game whose own settings name a server is only started. Several of these may run at once: they
// share the accounts, but only the games of one of them meet in rooms.

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <iostream>
#include <thread>

#include <sys/prctl.h>
#include <unistd.h>

#include "account/RegisterAccount.h"
#include "engine/Engine.h"
#include "engine/device/rooms/RoomServer.h"
#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "engine/system/LogOutput.h"
#include "foundation/Configure.h"
#include "foundation/RegisterFoundation.h"
#include "masterdata/RegisterMasterData.h"
#include "scripting/host/RegisterScripting.h"
#include "tools/gameserver/HttpFront.h"
#include "tools/gameserver/LocalServer.h"

namespace {

// While the port is taken, another game's rooms serve this one too. When that game ends, these take
// their place.
[[noreturn]] void ServeRooms() {
  for (;; std::this_thread::sleep_for(std::chrono::seconds(1))) {
    try {
      engine::RoomServer rooms(engine::RoomServer::kUsualPort);
      for (;;) rooms.Serve(1000);
    } catch (const engine::Error&) {
    }
  }
}

// What the script of the armaments reaches.
void RegisterClasses() {
  engine::RegisterEngine();
  RegisterFoundation();
  RegisterMasterData();
  RegisterScripting();
  RegisterAccount();
}

engine::Path OwnFolder() { return engine::Files::PersistentFolder() / "gameserver"; }

// For a guest: the id of the process that serves, and the settings that lead to it.
engine::Path Signpost() { return OwnFolder() / "serving"; }

// Must be called before there are other threads, which would end the process at once. When a
// desktop session ends, it asks all programs at the same time, but a game still has something to
// send then: its server waits for the request that comes when `game` has ended.
void StopWhenAsked(gameserver::HttpFront& front, pid_t game) {
  sigset_t requests;
  sigemptyset(&requests);
  for (const int request : {SIGTERM, SIGINT, SIGHUP}) sigaddset(&requests, request);
  pthread_sigmask(SIG_BLOCK, &requests, nullptr);
  std::thread([&front, requests, game] {
    int request = 0;
    do {
      sigwait(&requests, &request);
    } while (getppid() == game);
    front.Stop();
  }).detach();
}

[[noreturn]] void Serve(gameserver::HttpFront& front, const std::string& settings,
                        pid_t game = -1) {
  StopWhenAsked(front, game);
  engine::Files::Replace(Signpost(), std::to_string(getpid()) + "\n" + settings);
  if (!Configure::GetBool("Dev")) engine::PrintLogFrom(engine::LogKind::Error);
  RegisterClasses();
  std::thread(ServeRooms).detach();
  {
    LocalServer server(front.Address(), engine::Files::ProgramFolder() / "store", OwnFolder());
    front.Serve([&](const engine::WebCall& call) {
      engine::WebAnswer answer = server.Answer(call);
      engine::Log::Deliver();
      return answer;
    });
  }
  std::quick_exit(0);  // the rooms are still being served
}

void Become(char** program) {
  execvp(*program, program);
  throw engine::Error("Cannot start " + std::string(*program));
}

void AddSettings(const std::string& settings) {
  const char* given = std::getenv("TAVROLIN_SETTINGS");
  setenv("TAVROLIN_SETTINGS", ((given ? given : "") + ("\n" + settings)).c_str(), 1);
}

// Folders of its own make the guest another device, and so another account.
void BecomeGuest(char** program) {
  const std::string signpost = engine::Files::Read(Signpost()).value_or("");
  const pid_t server = std::atoi(signpost.c_str());
  if (server <= 0 || kill(server, 0) != 0) throw engine::Error("Start the first game first");
  AddSettings(signpost.substr(signpost.find('\n') + 1));
  setenv("XDG_DATA_HOME", (engine::Files::PersistentFolder() / "guest").c_str(), 1);
  setenv("XDG_CACHE_HOME", (engine::Files::CacheFolder() / "guest").c_str(), 1);
  Become(program);
}

int Run(char** program) {
  if (*program && *program == std::string_view("--guest") && program[1]) BecomeGuest(program + 1);
  if (*program && !Configure::Get("Url.HostSettings", "").empty()) Become(program);
  // A second game only says that one is running: it must not take the guests from the first.
  if (*program && !engine::Files::TakePersistentFolder()) Become(program);

  gameserver::HttpFront front;
  const std::string settings =
      LocalServer::SettingsOfGame(front.Address()) +
      "RoomService.Address=127.0.0.1:" + std::to_string(engine::RoomServer::kUsualPort) + "\n";
  if (!*program) {
    std::cout << settings << std::flush;
    Serve(front, settings);
  }
  const pid_t game = getpid();  // this process becomes the game, its child serves
  const pid_t child = fork();
  if (child < 0) throw engine::Error("There is no process for the game server");
  if (child == 0) {
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (getppid() != game) return 0;
    setpgid(0, 0);  // Ctrl+C is for the game, which still has something to send then
    Serve(front, settings, game);
  }
  AddSettings(settings);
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
