// The room service, in which players who stand near each other meet: roomserver [PORT]

#include <csignal>
#include <cstdlib>
#include <exception>
#include <iostream>

#include "engine/device/rooms/RoomServer.h"

namespace {

volatile std::sig_atomic_t stopped = 0;

}  // namespace

int main(int argumentCount, char** arguments) {
  std::signal(SIGINT, [](int) { stopped = 1; });
  std::signal(SIGTERM, [](int) { stopped = 1; });
  try {
    engine::RoomServer server(argumentCount > 1 ? std::atoi(arguments[1])
                                                : engine::RoomServer::kUsualPort);
    std::cout << "Rooms on port " << server.Port() << std::endl;
    while (!stopped) server.Serve(1000);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
