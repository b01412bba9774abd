#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A way to the room server and back: lines of text, in order, none lost while it is open.
class RoomLink {
 public:
  virtual ~RoomLink() = default;
  virtual void Send(std::string_view line) = 0;
  virtual std::optional<std::string> Receive() = 0;  // none when nothing waits
  virtual bool IsOpen() = 0;
};

// Where to find the room server of a region. This one knows none.
class RoomService {
 public:
  virtual ~RoomService() = default;
  virtual std::unique_ptr<RoomLink> Connect(std::string_view /*region*/) { return nullptr; }
};

}  // namespace engine
