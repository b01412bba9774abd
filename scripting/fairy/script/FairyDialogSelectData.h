#pragma once

#include <string>
#include <vector>

#include "scripting/fairy/script/FairyDialogScriptData.h"

// A question and its answers, each of which jumps to a label.
class FairyDialogSelectData {
 public:
  // Takes question and answers off the script, which stands behind the header `param`. False when
  // there is nothing to choose.
  bool Register(const FairyDialogTextData::Data& param, FairyDialogScriptData& script);

  int Type() const { return type; }
  bool IsHeader() const { return !header.empty(); }
  const std::string& GetHeader() const { return header; }
  bool IsData(int idx) const { return idx >= 0 && idx < static_cast<int>(data.size()); }
  const std::string& GetText(int idx) const { return data.at(static_cast<size_t>(idx)).text; }
  const std::string& GetLabel(int idx) const { return data.at(static_cast<size_t>(idx)).label; }

 private:
  struct Choice {
    std::string label, text;
  };

  int type = 1;
  std::string header;
  std::vector<Choice> data;
};
