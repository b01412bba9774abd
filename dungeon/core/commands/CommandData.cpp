/*
 * Fills in a presentation command step by step: the constructor sets kind, id and texts, the
 * chained setters change the same object and return it, and Queue hands it to Helper::Add.
 */
#include "dungeon/core/commands/CommandData.h"

#include <utility>

#include "dungeon/Run.h"

namespace RogueLib::COMMAND {
namespace {

std::string FileName(std::string_view name) { return JsonText().Add("filename", name); }

}  // namespace

DATA::DATA(ACTION kind, MessageCode id, std::string param, std::string data)
    : action(kind),
      messageId(std::move(id.text)),
      paramJson(std::move(param)),
      dataJson(std::move(data)) {
  // A command can also be made while no engine exists; hitPoint then stays 0.
  if (RogueEngine::HasInstance()) hitPoint = run::Player().hitPoint;
}

DATA& DATA::BGM(std::string_view bgmName) {
  action = ACTION::BGM;
  paramJson = FileName(bgmName);
  return *this;
}

DATA& DATA::SE(std::string_view soundName) {
  action = ACTION::SOUND;
  paramJson = FileName(soundName);
  return *this;
}

DATA& DATA::FromDirection(const POINT& from, DIRECTION facing) {
  fromPosition = from;
  direction = facing;
  return *this;
}

DATA& DATA::FromTo(const POINT& from, const POINT& to) {
  fromPosition = from;
  toPosition = to;
  return *this;
}

DATA& DATA::FromToDirection(const POINT& from, const POINT& to, DIRECTION facing) {
  direction = facing;
  return FromTo(from, to);
}

// The contents move into the queue, so the object must not be queued or read again afterwards.
void DATA::Queue() { Helper::Add(std::move(*this)); }

}  // namespace RogueLib::COMMAND
