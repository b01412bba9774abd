// The room service, in which players who stand near each other meet:
//
//   roomserver [PORT] [--everybody]    without that word only this machine reaches it

#include <csignal>
#include <cstdint>
#include <exception>
#include <iostream>
#include <string_view>

#include "engine/device/rooms/RoomServer.h"
#include "foundation/text/Text.h"

namespace {

using engine::RoomServer;

volatile std::sig_atomic_t stopped = 0;

}  // namespace

int main(int argumentCount, char** arguments) {
  int port = RoomServer::kUsualPort;
  auto reach = RoomServer::Reach::ThisMachine;
  for (int i = 1; i < argumentCount; ++i) {
    const std::string_view word = arguments[i];
    const int number = ToInt32(word).value_or(-1);
    if (word == "--everybody") {
      reach = RoomServer::Reach::Everybody;
    } else if (number >= 0 && number <= UINT16_MAX) {
      port = number;
    } else {
      std::cerr << "roomserver [PORT] [--everybody]\n";
      return 2;
    }
  }
  std::signal(SIGINT, [](int) { stopped = 1; });
  std::signal(SIGTERM, [](int) { stopped = 1; });
  try {
    RoomServer server(port, reach);
    std::cout << "Rooms on port " << server.Port() << std::endl;
    while (!stopped) server.Serve(1000);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
