#include "foundation/locale/pqLang.h"

#include "foundation/locale/pqHelper.h"
#include "foundation/locale/pqLocalization.h"

namespace {

// A later file wins where two translate the same text.
constexpr const char* kEmbeddedFiles[] = {"pqHardCodeText", "pqDebugText", "pqAssetText",
                                          "pqPatchMapEventMsg"};

bool enabled = false;

OrderedMap<std::string, std::string>& Translations() {
  static OrderedMap<std::string, std::string> translations;
  return translations;
}

}  // namespace

void pqLang::Enable(bool on) {
  enabled = on;
  if (on) LoadEmbedTable(pqLocalization::Locale());
}

void pqLang::LoadEmbedTable(std::string_view locale) {
  Translations().clear();
  for (const char* file : kEmbeddedFiles) {
    for (const auto& [text, translation] :
         pqHelper::Json2StringTable(pqHelper::LoadPatchData(file), locale)) {
      if (!translation.empty()) Translations()[text] = translation;
    }
  }
}

std::string pqLang::T(std::string_view text) {
  if (enabled) {
    const auto found = Translations().find(text);
    if (found != Translations().end()) return found->second;
  }
  return std::string(text);
}

std::vector<std::string> pqLang::T(const std::vector<std::string>& texts) {
  std::vector<std::string> translated;
  for (const std::string& text : texts) translated.push_back(T(text));
  return translated;
}

const OrderedMap<std::string, std::string>& pqLang::Table() { return Translations(); }
