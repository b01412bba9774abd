/*
 * Builds the object text by appending members to an opening brace, which Text() closes on a copy,
 * so more members can follow.
 */
#include "dungeon/core/commands/JsonText.h"

#include <algorithm>

#include "foundation/json/Json.h"

namespace RogueLib {
namespace {

// Several texts are written in every turn, and hardly any needs an escape.
std::string Quoted(std::string_view text) {
  const auto isPlain = [](unsigned char c) {
    return c >= ' ' && c < 0x80 && c != '"' && c != '\\';
  };
  if (std::all_of(text.begin(), text.end(), isPlain)) return '"' + std::string(text) + '"';
  // Non-ASCII characters stay unescaped, and invalid UTF-8 is replaced rather than thrown on.
  return Json(text).dump(-1, ' ', false, Json::error_handler_t::replace);
}

}  // namespace

JsonText& JsonText::Add(std::string_view key, std::string_view text) {
  return AddJson(key, Quoted(text));
}

JsonText& JsonText::Add(std::string_view key, double number) {
  return AddJson(key, Json(number).dump());
}

JsonText& JsonText::AddJson(std::string_view key, std::string_view json) {
  // A length above 1 means that a member already follows the brace, so a comma is due.
  if (members_.size() > 1) members_ += ',';
  members_.append(Quoted(key)).append(":").append(json);
  return *this;
}

}  // namespace RogueLib
