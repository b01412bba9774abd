/*
 * Turns skill JSON into specials and queues messages and effects for the scene. An active skill
 * gets a scope and a special that are joined at the end, while passive entries get a special
 * alone. The building steps throw on bad data; the two public creators catch this and log it, so
 * that a faulty skill costs only itself. The showing functions change no game state: they pack
 * their arguments into a command and queue it.
 */
#include "dungeon/specials/SpecialUtil.h"

#include "dungeon/specials/Surroundings.h"
#include "engine/system/Log.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/text/Text.h"

namespace RogueLib {
namespace {

using MarloxLib::Qs::JsonExtension;

std::shared_ptr<Special> CreateWithParam(std::string_view type, SharedJson object) {
  std::shared_ptr<Special> special = Special::Create(type);
  special->SetParam(std::move(object));
  return special;
}

void LogUnbuildable(const Json& json, const std::exception& error) {
  engine::Log::Error("no special can be built: " + std::string(error.what()) + ": " +
                     SkillJson::TextOf(json));
}

std::optional<std::string> NoneIfEmpty(std::string_view text) {
  return text.empty() ? std::nullopt : std::optional<std::string>(text);
}

}  // namespace

// The scope comes first, so a bad "target" or "next" throws before any special exists. "effect",
// "prob" and "is_arrow" are read from the skill itself, beside "special" and not inside it.
std::shared_ptr<Special> SpecialUtil::BuildSpecial(const SharedJson& param, IScopePathFinder& map,
                                                   SpecialScope::TargetType targetType) {
  auto scope = std::make_shared<SpecialScope>(map, param, targetType);
  const SharedJson object = SkillJson::Member(param, "special");
  if (!object) throw engine::Error("\"special\" is missing");
  // An array becomes a single special of the type "mix": [a, b] is wrapped as {"specials": [a,
  // b]}. For a single object the type is put in lower case first, so "Heal" and "heal" are the
  // same.
  const std::shared_ptr<Special> special =
      object->is_array()
          ? CreateWithParam("mix", SkillJson::Share(Json::object({{"specials", *object}})))
          : CreateWithParam(AsciiLower(JsonExtension::Get<std::string>(*object, "type")), object);
  special->Effect = SkillJson::Member(param, "effect");
  special->Prob = JsonExtension::GetOrDefault(*param, "prob", 100);
  special->IsArrow = JsonExtension::GetOrDefault(*param, "is_arrow", false);
  special->SetScope(std::move(scope));
  return special;
}

// Only the special returned gets targetVorn here; those further down its chain are not touched.
std::shared_ptr<Special> SpecialUtil::CreateSpecialFromSkillJson(
    const SharedJson& param, IScopePathFinder& map, SpecialScope::TargetType targetType,
    std::shared_ptr<MonsterVorn> targetVorn) {
  if (!param) return nullptr;
  try {
    std::shared_ptr<Special> special = BuildSpecial(param, map, targetType);
    special->targetVorn = std::move(targetVorn);
    return special;
  } catch (const std::exception& error) {
    LogUnbuildable(*param, error);
    return nullptr;
  }
}

std::vector<std::shared_ptr<Special>> SpecialUtil::CreatePassiveSpecial(
    const SharedJson& param, CharacterData* fromCharacter) {
  std::vector<std::shared_ptr<Special>> specials;
  for (const Json& entry : SkillJson::Entries(param.get())) {
    // The try stands inside the loop, so if the second of three entries fails, the other two are
    // still returned. The special is complete before push_back runs, so a failure leaves no
    // half-made entry.
    try {
      specials.push_back(CreateWithParam(JsonExtension::Get<std::string>(entry, "type"),
                                         SkillJson::Inside(param, entry)));
      specials.back()->fromCharacter = fromCharacter;
    } catch (const std::exception& error) {
      LogUnbuildable(entry, error);
    }
  }
  return specials;
}

Special& SpecialUtil::copyFieldsToInheritedClass(const Special& source, Special& target) {
  // The cast limits the assignment to the SpecialParameters part. The target stays the kind it is
  // and keeps what Special and its subclasses add.
  static_cast<SpecialParameters&>(target) = source;
  return target;
}

// Outside a dungeon the chain counts as 0, so only a need of 0 or less is met there.
bool SpecialUtil::CheckNeedBrave(int needBrave) { return Specials::BraveChain() >= needBrave; }

// Unlike Say, these two give a message without texts an empty object for them.
void SpecialUtil::ShowMessage(Message message, const std::vector<std::string>& texts) {
  ShowMessage(IdOf(message), texts);
}

void SpecialUtil::ShowMessage(std::string_view code, const std::vector<std::string>& texts) {
  JsonText params;
  // The texts are added by position, so their order has to match the places in the message.
  for (const std::string& text : texts) params.Argument(text);
  COMMAND::DATA(MessageCode(std::string(code)), params).Queue();
}

void SpecialUtil::ShowEffect(const POINT& cell, std::string_view effectName,
                             std::string_view soundName, float delay, std::string_view message) {
  // The braces fill the fields by position, and three of them have the same type: swapped names
  // would still compile.
  ShowEffectParam shown{NoneIfEmpty(effectName), NoneIfEmpty(soundName), delay,
                        NoneIfEmpty(message)};
  COMMAND::DATA(Message::ShowEffect).From(cell).With(std::move(shown)).Queue();
}

void SpecialUtil::ShowFlashScreen(std::string_view rgba, int frame, std::string_view effectName,
                                  std::string_view soundName, float delay) {
  // The order differs from that of the parameters: the names come before the colour and the
  // frames. The colour is passed on even when empty, while an empty name becomes none.
  FlashScreenParam flash{NoneIfEmpty(effectName), NoneIfEmpty(soundName), std::string(rgba), frame,
                         delay};
  COMMAND::DATA(Message::FlashScreen).With(std::move(flash)).Queue();
}

}  // namespace RogueLib
