/*
 * Builds rewards from tables, JSON or text, or piece by piece. OfText passes through OfJson to Of,
 * so all spellings end in the same fields.
 */
#include "tools/gameserver/world/Reward.h"

#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/JsonUtil.h"

namespace gameserver {

Reward Reward::Of(const Master::PresentCommand& command) {
  return {command.Emerald,        command.Gold,      command.Scale,
          command.StackItemsList, command.CardsList, command.ArmsList};
}

Reward Reward::OfJson(const Json& command) {
  const auto read =
      MarloxLib::Qs::JsonUtil::Deserialize<std::shared_ptr<Master::PresentCommand>>(command);
  // JSON that yields no command becomes an empty reward, which Send then ignores.
  return read ? Of(*read) : Reward();
}

Reward Reward::OfText(std::string_view command) {
  return command.empty() ? Reward() : OfJson(ReadJson(command));
}

Reward Reward::Emeralds(int32_t count) {
  Reward reward;
  reward.Emerald = count;
  return reward;
}

// Returns the reward itself, so that calls can be chained. Adding the same id twice makes two
// entries.
Reward& Reward::AddItem(int32_t id, int32_t count) {
  if (id == 0 || count <= 0) return *this;
  const auto& item = StackItems.emplace_back(std::make_shared<Types::StackItem>());
  item->Id = id;
  item->Num = count;
  return *this;
}

Reward& Reward::AddCard(int32_t id) {
  const auto& card = Cards.emplace_back(std::make_shared<Types::Vorn>());
  card->CardId = id;
  card->Level = card->Num = 1;
  return *this;
}

// Also true for a reward with nothing in it; IsEmpty builds on that.
bool Reward::HasOnlyCards() const {
  return Emerald == 0 && Gold == 0 && Scale == 0 && StackItems.empty() && Arms.empty();
}

}  // namespace gameserver
