/*
 * Keeps one table from source text to translation, and looks texts up in it while enabled.
 * ReadEmbedTable fills a table of its own and Use puts it in place whole, so no entry of an
 * earlier locale remains. Files are read from the weakest to the strongest: those under Texts,
 * then kEmbeddedFiles in their order.
 */
#include "foundation/locale/pqLang.h"

#include <utility>

#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "engine/ui/Label.h"
#include "foundation/json/Json.h"
#include "foundation/locale/pqConstant.h"
#include "foundation/locale/pqHelper.h"
#include "foundation/locale/pqLocalization.h"

namespace {

// A later file may translate a text anew, and wins. Those below "Texts" are equals.
constexpr const char* kEmbeddedFiles[] = {"pqHardCodeText", "pqDebugText", "pqAssetText",
                                          "pqPatchMapEventMsg"};

bool enabled = false;

// Says where a file breaks: all that is known of it otherwise is that its texts are not translated.
void CheckTranslations(const engine::Path& file, const std::string& json) {
  try {
    // Only the exception is of interest; its message tells where parsing stopped.
    [[maybe_unused]] const Json texts = Json::parse(json);
  } catch (const Json::exception& error) {
    engine::Log::Error(file.filename().string() + ": " + error.what());
  }
}

pqLang::Translations& InUse() {
  static pqLang::Translations translations;
  return translations;
}

}  // namespace

void pqLang::Enable(bool on) {
  enabled = on;
  // Set even when switching off, since T then hands each text back as it came.
  engine::Label::SetTranslator(T);
  if (on) LoadEmbedTable(pqLocalization::Locale());
}

void pqLang::LoadEmbedTable(std::string_view locale) { Use(ReadEmbedTable(locale)); }

pqLang::Translations pqLang::ReadEmbedTable(std::string_view locale) {
  Translations translations;
  const auto add = [&](const std::string& json, bool isEqual) {
    for (const auto& [text, translation] : pqHelper::Json2StringTable(json, locale)) {
      // With an empty translation skipped, an earlier one stays, or T falls back to the source
      // text. It also means that an empty `before` below marks a text that is new to the table.
      if (translation.empty()) continue;
      const std::string before = std::exchange(translations[text], translation);
      if (!isEqual || before.empty() || before == translation) continue;
      engine::Log::Error("\"" + text + "\" has two translations: \"" + before + "\" and \"" +
                         translation + "\"");
    }
  };
  for (const auto& file : engine::Files::List(engine::Files::ProgramFolder() / "Translate/Texts")) {
    const std::string json = engine::Files::Read(file).value_or("");
    const size_t before = translations.size();
    add(json, true);
    // No new entry may mean broken JSON, or just texts already known, for which the check logs
    // nothing. Japanese is exempt because its texts are the keys and need no translation.
    if (translations.size() == before && locale != pqConstant::LocaleJP) {
      CheckTranslations(file, json);
    }
  }
  for (const char* file : kEmbeddedFiles) add(pqHelper::LoadPatchData(file), false);
  return translations;
}

void pqLang::Use(Translations translations) { InUse() = std::move(translations); }

std::string pqLang::T(std::string_view text) {
  if (enabled) {
    const auto found = InUse().find(text);
    if (found != InUse().end()) return found->second;
  }
  return std::string(text);
}

std::vector<std::string> pqLang::T(const std::vector<std::string>& texts) {
  std::vector<std::string> translated;
  for (const std::string& text : texts) translated.push_back(T(text));
  return translated;
}

const pqLang::Translations& pqLang::Table() { return InUse(); }
