// The room service, in which players who stand near each other meet:
//
//   roomserver [PORT [--everybody]]    without that word only this machine reaches it

#include <csignal>
#include <cstdlib>
#include <exception>
#include <iostream>
#include <string_view>

#include "engine/device/rooms/RoomServer.h"

namespace {

volatile std::sig_atomic_t stopped = 0;

}  // namespace

int main(int argumentCount, char** arguments) {
  std::signal(SIGINT, [](int) { stopped = 1; });
  std::signal(SIGTERM, [](int) { stopped = 1; });
  try {
    using Reach = engine::RoomServer::Reach;
    const int port = argumentCount > 1 ? std::atoi(arguments[1]) : engine::RoomServer::kUsualPort;
    const bool isOpen = argumentCount > 2 && std::string_view(arguments[2]) == "--everybody";
    engine::RoomServer server(port, isOpen ? Reach::Everybody : Reach::ThisMachine);
    std::cout << "Rooms on port " << server.Port() << std::endl;
    while (!stopped) server.Serve(1000);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
