#pragma once

#include <memory>
#include <string>

#include "engine/stream/Stream.h"

namespace engine {

class Texture;

// The bytes at an address, asked for anew by each subscriber, until it ends the subscription. Any
// failure is an engine::Error with the request's error text.
Stream<std::string> Download(std::string address);

// The same as a picture, PNG or JPEG.
Stream<std::shared_ptr<Texture>> DownloadPicture(std::string address);

}  // namespace engine
