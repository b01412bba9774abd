/*
 * Fetches translation texts and picks one locale out of them. A source that is absent gives an
 * empty text, not an error, and Json2StringTable passes over entries without a text for the
 * locale, so partly translated files are usable.
 */
#include "foundation/locale/pqHelper.h"

#include "foundation/ProgramText.h"
#include "foundation/json/Json.h"
#include "foundation/json/JsonReader.h"
#include "foundation/ports/ContentTexts.h"

std::string pqHelper::LoadPatchData(std::string_view name) {
  const std::string file(name);
  // A downloaded file that exists but is empty still wins, as only its absence leads on to the
  // program's own.
  if (auto text = Port<ContentTexts>::Get().Read(file + ".txt")) return *text;
  return LoadResText("Translate/" + file);
}

std::string pqHelper::LoadResText(std::string_view path) {
  return ReadProgramText(path).value_or("");
}

std::string pqHelper::LoadTextFromCfs(std::string_view path) {
  return Port<ContentTexts>::Get().Read(path).value_or("");
}

OrderedMap<std::string, std::string> pqHelper::Json2StringTable(std::string_view json,
                                                                std::string_view locale) {
  OrderedMap<std::string, std::string> table;
  const Json root = ReadJsonObject(json);
  for (const auto& [source, translations] : root.items()) {
    if (!translations.is_object()) continue;
    const auto found = translations.find(locale);
    if (found == translations.end() || !found->is_string()) continue;
    table.emplace(source, found->get<std::string>());
  }
  return table;
}
