/*
 * Turns message codes into texts of the current locale and fills in arguments. Bind builds a
 * complete new table on the side and swaps it in under the mutex; readers take a shared pointer to
 * the table under the same mutex and then search it unlocked, so a running lookup keeps the old
 * table alive. T, TextOr, Format and EditMessage go through GetString, which gives an empty text
 * for an unknown code or before a manager exists.
 */
#include "masterdata/formats/StringManager.h"

#include "engine/object/Registry.h"
#include "engine/system/Log.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/json/JsonUtil.h"
#include "foundation/locale/pqLang.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/text/Text.h"
#include "foundation/text/ValueText.h"
#include "masterdata/formats/CompositeFormat.h"
#include "masterdata/formats/PbFile.h"
#include "masterdata/formats/pqMasterDataPatch.h"
#include "masterdata/tables/meta/StringData.h"

namespace {

using Values = std::span<const engine::Value>;

std::string Placeholder(size_t index) { return '{' + std::to_string(index) + '}'; }

void BreakLines(std::string& text) { ReplaceAll(text, "\\n", "\n"); }

// Objects and arrays are shown as JSON: an array of 1 and 2 comes out as [1,2].
std::string TextOf(const Json& token) {
  return token.is_structured() ? token.dump()
                               : MarloxLib::Qs::JsonUtil::Deserialize<std::string>(token);
}

// What stands for a missing text: "System:REST_DAY {3}".
std::string CodeWithArguments(std::string_view code, Values arguments) {
  // Code E49 with the values 3 and 5 gives "E49 {3,5}", and without values "E49 {}". The comma
  // test compares addresses, not values, so that equal arguments are separated too.
  std::string text = std::string(code) + " {";
  for (const engine::Value& argument : arguments) {
    if (&argument != &arguments.front()) text += ',';
    text += ValueText(argument);
  }
  return text + '}';
}

}  // namespace

void StringManager::Bind() {
  const std::string& field = pqLocalization::CurrentLocaleInfo().StringTableField;
  auto texts = std::make_shared<Texts>();
  // The files are read before the lock is taken, so lookups are not held up meanwhile. When two
  // rows have one Id, the later one counts.
  for (const auto& row : PbFile::ReadPbListFiles<Master::StringData>("string_data")) {
    (*texts)[row->Id] = pqMasterDataPatch::FilledTextIn(*row, field, row->Text);
  }
  const std::lock_guard lock(mutex_);
  messageDict_ = std::move(texts);
}

void StringManager::OnQuit() { pqLang::Enable(false); }

std::shared_ptr<const StringManager::Texts> StringManager::messageDict() const {
  const std::lock_guard lock(mutex_);
  return messageDict_;
}

// Unlike GetString, it logs nothing when the code is missing.
bool StringManager::Has(std::string_view code) {
  const StringManager* manager = Instance();
  if (!manager) return false;
  const auto texts = manager->messageDict();
  const auto found = texts->find(code);
  return found != texts->end() && !found->second.empty();
}

std::string StringManager::GetString(std::string_view code) {
  if (const StringManager* manager = Instance()) {
    // This pointer has to live as long as `found`, which points into its table; a Bind on another
    // thread may replace the member meanwhile.
    const auto texts = manager->messageDict();
    const auto found = texts->find(code);
    if (found != texts->end()) {
      std::string text = found->second;
      BreakLines(text);
      return text;
    }
  }
  Configure::Log("Dev", "not found messageCode " + std::string(code));
  return {};
}

std::string StringManager::TextOr(std::string_view code, std::string_view builtIn) {
  const std::string text = GetString(code);
  // A stored but empty text also gives way to the built-in one.
  return text.empty() ? pqLang::T(builtIn) : text;
}

std::string StringManager::GetString(std::string_view code, const Values& arguments) {
  std::string text = GetString(code);
  // An index may occur more than once: "{0} and {0}" with the argument 3 becomes "3 and 3". An
  // index beyond the arguments stays in the text as it is.
  for (size_t i = 0; i < arguments.size(); ++i) {
    ReplaceAll(text, Placeholder(i), ValueText(arguments[i]));
  }
  // The stored text has its line breaks already; this second pass is for those that the arguments
  // bring along.
  BreakLines(text);
  return text;
}

std::string StringManager::T(std::string_view code, const Values& arguments) {
  const std::string text = GetString(code, arguments);
  return text.empty() ? CodeWithArguments(code, arguments) : text;
}

std::string StringManager::Format(std::string_view code, const Values& arguments) {
  const std::string text = GetString(code);
  if (arguments.empty()) {
    Configure::Log("Dev", "Formatデータが無い messageCode:" + std::string(code));
    return text;
  }
  try {
    return CompositeFormat(text, arguments);
  } catch (const engine::Error& error) {
    engine::Log::Error(std::string(code) + ": " + error.what());
    return text;
  }
}

std::string StringManager::EditMessage(std::string_view code, std::string_view paramText) {
  const Json json = ReadJsonObject(paramText);
  const auto member = [&json](size_t index) -> std::optional<std::string> {
    const auto found = json.find(std::to_string(index));
    return found == json.end() ? std::nullopt : std::optional(TextOf(*found));
  };
  if (code.empty()) return member(0).value_or(std::string(paramText));
  std::string text = GetString(code);
  // Stops at the first number that is missing: with members "0" and "2" only, "{2}" is not filled.
  for (size_t i = 0; auto value = member(i); ++i) {
    // Characters count here, not bytes: "@05" has three and is looked up together with its "@",
    // while "@5" has two and is shown as it is. A code without a text leaves an empty place.
    const bool isCode = value->starts_with('@') && CodePoints(*value).size() >= 3;
    ReplaceAll(text, Placeholder(i), isCode ? GetString(*value) : *value);
  }
  BreakLines(text);
  return text;
}

namespace {

// Scripts hand the arguments of a message over one by one.
template <std::string (*show)(std::string_view, const Values&), class... Given>
std::string Show(const std::string& code, const Given&... values) {
  const std::array<engine::Value, sizeof...(values)> arguments = {values...};
  return show(code, arguments);
}

// Gives the same type for any number, so that a sequence of n numbers expands into n parameters.
template <size_t>
using AnyValue = engine::Value;

template <std::string (*show)(std::string_view, const Values&), size_t... place>
void OfferWith(std::index_sequence<place...>, engine::ClassBuilder<StringManager>& texts,
               const char* name) {
  texts.template Operation<&Show<show, AnyValue<place>...>>(name);
}

template <std::string (*show)(std::string_view, const Values&)>
void RegisterShow(engine::ClassBuilder<StringManager>& texts, const char* name) {
  constexpr size_t kMostValues = 10;
  // Offers one operation for each count of values from 0 to 10, eleven under the same name,
  // because each count needs a function of its own.
  [&]<size_t... count>(std::index_sequence<count...>) {
    (OfferWith<show>(std::make_index_sequence<count>(), texts, name), ...);
  }
  (std::make_index_sequence<kMostValues + 1>());
}

}  // namespace

void StringManager::Register() {
  auto texts = engine::Registry::Class<StringManager, engine::Component>("StringManager");
  texts.ForScripts()
      .Property<&StringManager::Instance>("Instance")
      .Operations<&StringManager::Bind, &StringManager::Has, &StringManager::EditMessage>();
  // The parameter type of RegisterShow picks the overload that takes a span of arguments, even for
  // calls without any.
  RegisterShow<&StringManager::GetString>(texts, "GetString");
  RegisterShow<&StringManager::T>(texts, "T");
  RegisterShow<&StringManager::Format>(texts, "Format");
}
