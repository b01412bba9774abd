/*
 * Keeps macros as parsed commands, turning the commas of a definition into brackets:
 * "C1:PTN:2,SE:hello" is parsed as "[C1:PTN:2][SE:hello]".
 */
#include "scripting/fairy/script/FairyDialogMacroData.h"

#include "foundation/text/Text.h"

void FairyDialogMacroData::Add(const std::string& keyName, std::string message) {
  ReplaceAll(message, ",", "][");
  // A later definition replaces an earlier one of the same name.
  macroData[keyName] = FairyDialogTextData::Parse(0, "[" + message + "]");
}

FairyDialogTextData::MessageData FairyDialogMacroData::Get(const std::string& keyName) const {
  return IsMacro(keyName) ? macroData.at(keyName) : FairyDialogTextData::MessageData();
}
