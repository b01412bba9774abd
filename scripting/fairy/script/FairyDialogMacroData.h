#pragma once

#include <map>
#include <string>

#include "scripting/fairy/script/FairyDialogTextData.h"

// Named runs of commands: "[Greet:MACRO:C1:PTN:2,SE:hello]" defines one, "[MACRO:Greet]" uses it.
class FairyDialogMacroData {
 public:
  void Add(const std::string& keyName, std::string message);
  bool IsMacro(const std::string& keyName) const { return macroData.contains(keyName); }
  FairyDialogTextData::MessageData Get(const std::string& keyName) const;  // empty when unknown
  void Clear() { macroData.clear(); }

 private:
  std::map<std::string, FairyDialogTextData::MessageData> macroData;
};
