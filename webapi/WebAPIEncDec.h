#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace WebApiManagerLib {

// The enciphered form of the texts that travel between the game and its server. What cannot be
// opened throws an engine::Error.
class WebAPIEncDec {
 public:
  static constexpr const char* kContentType = "application/marloxrune";

  static std::string Encrypt(std::string_view text, int32_t sequence);
  static std::string Decrypt(std::string_view bytes);

  // The server's half.
  struct Message {
    int32_t sequence = 0;
    std::string text;
  };
  static Message OpenRequest(std::string_view bytes);
  static std::string SealAnswer(std::string_view text);
};

}  // namespace WebApiManagerLib
