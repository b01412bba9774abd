/*
 * Turns game data into what the player reads or sees: remaining and elapsed times, event bonuses,
 * mission conditions, element names, colours and sprite names. Time, bonus and mission texts come
 * from `StringManager` by a code, which a chain of checks or a small table picks, so the order of
 * the entries matters. A mission condition goes from its JSON through `kMissions` to a function
 * that reads its one argument. Translated element names are the only state kept here, and a
 * localization reset drops them. Unknown ids, rarities and elements are logged and become empty
 * text instead of errors.
 */
#include "masterdata/TavrolinUtil.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/device/Devices.h"
#include "engine/object/SceneObject.h"
#include "engine/resource/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/system/Log.h"
#include "engine/web/WebRequest.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/locale/pqLang.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/ports/PlayerAccount.h"
#include "foundation/ports/Screen.h"
#include "foundation/text/Text.h"
#include "masterdata/ElementLook.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"

using engine::Colour;
using MarloxLib::Qs::JsonExtension;

namespace {

using Names = OrderedMap<std::string, std::string>;

// Empty until the first lookup and again after a localization reset; `ElementNames` fills it.
std::optional<Names> elementNameByProperty;

const Names& ElementNames() {
  if (!elementNameByProperty) {
    elementNameByProperty.emplace();
    for (const ElementLook& look : ElementLook::All()) {
      (*elementNameByProperty)[std::string(look.element)] = pqLang::T(look.name);
    }
    // The cache holds translated names, so a reset must drop them; the next call then translates
    // them afresh. A reference from `ElementNames` ends with the reset, which is why
    // `PropertyToString` returns a copy.
    pqLocalization::SetReset("TavrolinUtil", [] { elementNameByProperty.reset(); });
  }
  return *elementNameByProperty;
}

}  // namespace

const std::string& TavrolinUtil::GetSceneName() { return engine::Scenes::CurrentName(); }

engine::SceneObject* TavrolinUtil::CreateObjectFromResource(std::string_view path,
                                                            engine::SceneObject* parent) {
  engine::SceneObject* object = engine::Resources::Create(path, parent);
  if (!object) {
    engine::Log::Error("There is no template " + std::string(path));
    return nullptr;
  }
  // Position and scale are relative to the parent and replace whatever the template brought along.
  // The rotation is not touched here.
  object->SetLocalPosition({});
  object->SetLocalScale({1, 1, 1});
  object->SetActive(true);
  return object;
}

// Tries the units from large to small and names only the largest that fits at least once, except
// that minutes also show their seconds. With 26 hours left the text says 1 day; with 125 seconds
// left it gets 2 and 5.
std::string TavrolinUtil::RestTimeString(DateTime date) {
  const int64_t left = date - Port<PlayerAccount>::Get().ServerNow();
  // Integer division drops the fraction, so a unit counts only when it is complete. For a date in
  // the past no quotient reaches 1, and the method falls through to the empty text.
  const auto whole = [&](int64_t unit) { return left / unit; };
  if (whole(DateTime::kTicksPerDay) >= 366) return " ";
  if (const auto days = whole(DateTime::kTicksPerDay); days >= 1) {
    return StringManager::T("System:REST_DAY", {days});
  }
  if (const auto hours = whole(DateTime::kTicksPerHour); hours >= 1) {
    return StringManager::T("System:REST_HOUR", {hours});
  }
  const auto seconds = whole(DateTime::kTicksPerSecond);
  if (const auto minutes = whole(DateTime::kTicksPerMinute); minutes >= 1) {
    return StringManager::T("System:REST_MINUTE_SECOND", {minutes, seconds % 60});
  }
  // The test is on milliseconds, so the last moment still has a text: 400 ms left gives "0
  // seconds" in `REST_SECOND`, and less than 1 ms gives nothing.
  if (whole(DateTime::kTicksPerMillisecond) >= 1) {
    return StringManager::T("System:REST_SECOND", {seconds});
  }
  return "";
}

// Takes the first unit whose count stays below its limit, so the steps must go from small to
// large. 90 seconds fail the first step, since 90 is not below 60, and then count as 1.5 minutes,
// which rounds to 2.
std::string TavrolinUtil::DateToHumanReadable(DateTime date) {
  constexpr struct {
    int64_t unit;
    int below;
    const char* code;
  } kSteps[] = {{DateTime::kTicksPerSecond, 60, "System:BEFORE_SECOND"},
                {DateTime::kTicksPerMinute, 60, "System:BEFORE_MINUTE"},
                {DateTime::kTicksPerHour, 24, "System:BEFORE_HOUR"},
                {DateTime::kTicksPerDay, 30, "System:BEFORE_DAY"}};
  // A date ahead of the device's clock counts as just now instead of giving a negative number.
  const double ago = double(std::max<int64_t>(DateTime::UtcNow() - date, 0));
  for (const auto& [unit, below, code] : kSteps) {
    const double count = ago / double(unit);
    if (count < below)
      return StringManager::T(code, {std::nearbyint(count)});  // a half to the even one
  }
  return StringManager::T("System:BEFORE_OVER_30DAYS");
}

// Checks two tables in turn and returns at the first hit, so an event with several bonuses shows
// only the one listed earliest: burst comes before experience, and both come before the factors
// below.
std::string TavrolinUtil::BonusMessage(const EventRates& rates) {
  constexpr struct {
    int EventRates::*rate;
    int value;
    const char* code;
  } kLines[] = {{&EventRates::BurstRate, 30, "System:DUNGEON_BONUS_BURST35"},
                {&EventRates::BurstRate, 20, "System:DUNGEON_BONUS_BURST20"},
                {&EventRates::BurstRate, 15, "System:DUNGEON_BONUS_BURST15"},
                {&EventRates::ExpRate, 30, "System:DUNGEON_BONUS_EXP30"},
                {&EventRates::ExpRate, 20, "System:DUNGEON_BONUS_EXP20"},
                {&EventRates::ExpRate, 15, "System:DUNGEON_BONUS_EXP15"},
                {&EventRates::DropRate, 30, "System:DUNGEON_BONUS_DROP30"},
                {&EventRates::DropRate, 20, "System:DUNGEON_BONUS_DROP20"},
                {&EventRates::DropRate, 15, "System:DUNGEON_BONUS_DROP15"},
                {&EventRates::GoldRate, 30, "System:DUNGEON_BONUS_GOLD30"},
                {&EventRates::GoldRate, 20, "System:DUNGEON_BONUS_GOLD20"},
                {&EventRates::GoldRate, 15, "System:DUNGEON_BONUS_GOLD15"},
                {&EventRates::StaminaRate, 5, "System:DUNGEON_BONUS_STAMINA5"}};
  // These rates must equal a listed value, as each text is written for one value. A burst rate of
  // 25 matches no line and the search goes on.
  for (const auto& [rate, value, code] : kLines) {
    if (rates.*rate == value) return StringManager::T(code);
  }

  constexpr std::pair<int EventRates::*, const char*> kFactors[] = {
      {&EventRates::ItemRate, "System:DUNGEON_BONUS_ITEM"},
      {&EventRates::ExStackItemRate, "System:DUNGEON_BONUS_EX_STACK_ITEM"},
      {&EventRates::ArmRate, "System:DUNGEON_BONUS_ARM"},
      {&EventRates::OpenSlotRate, "System:DUNGEON_BONUS_OPEN_SLOT"},
      {&EventRates::DragonScaleRate, "System:DUNGEON_BONUS_SCALE"}};
  // These rates are factors in tenths: 15 is shown as 1.5. A rate of 10 would be a factor of 1,
  // thus no bonus, so texts start at 11.
  for (const auto& [rate, code] : kFactors) {
    if (rates.*rate >= 11) return StringManager::Format(code, {rates.*rate / 10.0});
  }
  return "";
}

namespace {

// Returns the empty text so that a caller can log and give its result in one step; `NameList` uses
// it for the log alone.
std::string LeftOut(std::string_view what) {
  engine::Log::Warning("A mission asks for something unknown: " + std::string(what));
  return "";
}

// The rarity is the index into the labels. 0 is known and has an empty label, so it is not logged;
// 7 or a negative number is.
std::string RarityLabel(int rarity) {
  constexpr const char* kLabels[] = {"", "N", "N+", "R", "R+", "SR", "SR+"};
  if (rarity >= 0 && rarity < int(std::size(kLabels))) return kLabels[rarity];
  return LeftOut("rarity " + std::to_string(rarity));
}

// An unknown id gives `nullopt` rather than an empty text, so that `NameList` can tell it from a
// row whose name is empty.
std::optional<std::string> VornName(int cardId) {
  const auto row = Master::VornTemplate::Dict.Find(cardId);
  return row ? std::optional(pqMasterDataPatch::pqNameOrBase(*row)) : std::nullopt;
}

std::optional<std::string> ArmamentName(int armsId) {
  const auto row = Master::ArmamentTemplate::Dict.Find(armsId);
  return row ? std::optional(row->Name) : std::nullopt;
}

// Joins the names of the ids under `key` with the translated text `between`. A missing key gives
// an empty list.
std::string NameList(const Json& json, std::string_view key, const char* between,
                     std::optional<std::string> (*nameOf)(int)) {
  const Json* ids = JsonExtension::Find(json, key);
  std::string list;
  bool first = true;
  for (const Json& id : ids ? JsonExtension::ToJArray(*ids) : Json::array()) {
    const int number = MarloxLib::Qs::JsonUtil::Deserialize<int>(id);
    const auto name = nameOf(number);
    // Skipping comes before `first` is cleared, so an unknown id leaves no separator behind: of
    // three ids with the first unknown, the result is the second name, the separator and the third
    // name.
    if (!name) {
      LeftOut(std::string(key) + " " + std::to_string(number));
      continue;
    }
    if (!std::exchange(first, false)) list += StringManager::T(between);
    list += *name;
  }
  return list;
}

// Also serves as a marker: `MissionJsonToString` compares against its address to see that a text
// has no placeholder to fill.
engine::Value NoArgument(const Json&) { return {}; }
// A condition without "val" counts as 0 here and in `Rarity`.
engine::Value Number(const Json& json) { return JsonExtension::GetOrDefault(json, "val", 0); }
engine::Value Rarity(const Json& json) {
  return RarityLabel(JsonExtension::GetOrDefault(json, "val", 0));
}
engine::Value ElementName(const Json& json) {
  return TavrolinUtil::PropertyToString(JsonExtension::GetOrDefault(json, "property", ""));
}
engine::Value Vorns(const Json& json) {
  return NameList(json, "card_id", "System:MISSION_COND_VORN_OR", VornName);
}
engine::Value Armaments(const Json& json) {
  return NameList(json, "arms_ids", "System:MISSION_COND_ARMS_OR", ArmamentName);
}

// Ties the "type" of a condition to its text and to the function that reads the text's one
// argument from the same JSON. A new kind with a text needs only a new row in `kMissions`.
struct MissionKind {
  std::string_view type;
  const char* code;
  engine::Value (*argument)(const Json& json);
};

constexpr MissionKind kMissions[] = {
    {"cost", "System:MISSION_COND_COST", Number},
    {"item", "System:MISSION_COND_ITEM", NoArgument},
    {"skill", "System:MISSION_COND_SKILL", NoArgument},
    {"sword", "System:MISSION_COND_SWORD", ElementName},
    {"vorn_element", "System:MISSION_COND_VORN_ELEMENT", ElementName},
    {"vorn", "System:MISSION_COND_VORN", Vorns},
    {"over_brave", "System:MISSION_COND_OVER_BRAVE", Number},
    {"under_brave", "System:MISSION_COND_UNDER_BRAVE", Number},
    {"over_rarity", "System:MISSION_COND_OVER_RARITY", Rarity},
    {"under_rarity", "System:MISSION_COND_UNDER_RARITY", Rarity},
    {"team", "System:MISSION_COND_TEAM", ElementName},
    {"no_continue", "System:MISSION_COND_NO_CONTINUE", NoArgument},
    {"no_items", "System:MISSION_COND_NO_ITEM", NoArgument},
    {"over_kill", "System:MISSION_COND_OVER_KILL", Number},
    {"arms_weapon", "System:MISSION_COND_ARMS_WEAPON", ElementName},
    {"arms_shield", "System:MISSION_COND_ARMS_SHIELD", ElementName},
    {"arms_equip", "System:MISSION_COND_ARMS_EQUIP", ElementName},
    {"arms", "System:MISSION_COND_ARMS", Armaments},
    {"weapon_rarity", "System:MISSION_COND_WEAPON_RARITY", Number},
    {"shield_rarity", "System:MISSION_COND_SHIELD_RARITY", Number},
    {"equip_rarity", "System:MISSION_COND_EQUIP_RARITY", Number}};

}  // namespace

std::string TavrolinUtil::MissionJsonToString(const Json& json) {
  const std::string type = JsonExtension::GetOrDefault(json, "type", "");
  const auto kind = std::ranges::find(kMissions, type, &MissionKind::type);
  // Kinds without a text, such as "bag", end here as well as unknown ones, and neither is logged.
  if (kind == std::end(kMissions)) return "";
  if (kind->argument == NoArgument) return StringManager::T(kind->code);
  return StringManager::T(kind->code, {kind->argument(json)});
}

// The views point at string literals, so they stay valid for the whole run of the program.
std::vector<std::string_view> TavrolinUtil::MissionTypes() {
  std::vector<std::string_view> types = {"bag", "continue"};  // these have no text
  for (const MissionKind& kind : kMissions) types.push_back(kind.type);
  return types;
}

// Needs the exact spelling of the tables, such as "FIRE", unlike the sprite names below, which
// accept any letter case.
std::string TavrolinUtil::PropertyToString(std::string_view prop) {
  const auto found = ElementNames().find(prop);
  return found == ElementNames().end() ? LeftOut("element " + std::string(prop)) : found->second;
}

// The number is an index into `ElementLook::All`, so it relies on that list being in the order of
// the elements' numbers. A number outside the list gets the colour of entry 0. The outline is
// opaque black for all elements.
std::array<Colour, 2> TavrolinUtil::ElementFontColors(int element) {
  const auto looks = ElementLook::All();
  const bool isKnown = element >= 0 && element < std::ssize(looks);
  return {looks[isKnown ? size_t(element) : 0].text, Colour{0, 0, 0, 1}};
}

std::string TavrolinUtil::GetVornSpriteNameByProperty(std::string_view property) {
  return ElementLook::OfAny(property).Sprite("vorn_base_");
}

std::string TavrolinUtil::GetVornBackSpriteName(std::string_view property, int rarity) {
  // Two rarities share a background, named after the lower, odd one: 1 and 2 give 1, 3 and 4 give
  // 3, 5 and 6 give 5. For rarity 4 the division gives 3 / 2 = 1, then 1 * 2 + 1 = 3.
  const int step = (rarity - 1) / 2 * 2 + 1;
  return "vorn_icon_back_" + std::string(ElementLook::OfAny(property).mark) + "_" +
         std::to_string(step);
}

void TavrolinUtil::ShowInputDialog(std::string title, std::string message,
                                   std::function<void(bool, const std::string&)> callback,
                                   std::string defaultText) {
  engine::Devices::Get().prompt->Ask(
      {std::move(title), std::move(message), std::move(defaultText), {"Ok", "Cancel"}},
      [callback = std::move(callback)](const std::string& text, const std::string& button) {
        // The prompt answers with text and button, the caller gets success and text. An answer
        // without a button name counts as "Ok".
        callback(button.empty() || button == "Ok", text);
      });
}

OrderedMap<std::string, std::string> TavrolinUtil::ParseQueryString(std::string_view queryStr) {
  OrderedMap<std::string, std::string> query;
  if (queryStr.empty()) return query;
  for (std::string_view piece : Split(queryStr, "&")) {
    std::string pair(piece);
    // Removes question marks anywhere in the piece, not just the leading one; one inside a value
    // has to arrive percent-encoded.
    std::erase(pair, '?');
    const auto parts = Split(pair, "=");
    // Decoding comes after both splits, so an encoded "&" or "=" stays part of its value:
    // "x=1%262" gives "1&2". Keys are not decoded.
    query[std::string(parts[0])] = parts.size() == 1 ? "true" : PercentDecoded(parts[1]);
  }
  return query;
}

// The parameters are taken by value because the coroutine outlives the call; references could
// dangle while it is suspended.
engine::Routine TavrolinUtil::HttpRequestInCoroutine(
    std::string url, std::function<void(const std::string&)> callback) {
  const engine::WebRequest request = engine::WebRequest::Get(std::move(url));
  // `request` lives in the coroutine's frame, so the reference in the lambda holds across the
  // wait.
  co_await engine::Until([&] { return request.IsDone(); });
  callback(request.Body());
}

void TavrolinUtil::OpenOutgoingLink(std::function<void(bool)> callback) {
  if (Configure::GetBool("AppPass")) {
    Port<Screen>::Get().ConfirmOutgoing(std::move(callback));
  } else {
    // Runs before this method returns, so a caller must have finished its own preparations before
    // asking.
    callback(true);
  }
}
