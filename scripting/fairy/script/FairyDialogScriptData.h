#pragma once

#include <string_view>
#include <vector>

#include "scripting/fairy/script/FairyDialogTextData.h"

class FairyDialogMacroData;

// The commands of the dialogue that is being played, and how far it has come.
class FairyDialogScriptData {
 public:
  using Data = FairyDialogTextData::Data;

  // Empties `lines` into a new program, with macros defined and expanded. False when they want no
  // prologue, by "[NOUSEDEFAULT]".
  bool Build(FairyDialogTextData& lines, FairyDialogMacroData& macros);
  void Prepend(FairyDialogTextData& prologue);  // empties it; macros are not handled
  void Add(const Data& data) { scriptList.push_back(data); }
  void Add(const std::vector<Data>& data);
  void Finish() { programCounter = scriptList.size(); }
  void Clear();

  bool IsEnd() const { return programCounter >= scriptList.size(); }
  const Data* Next() const { return IsEnd() ? nullptr : &scriptList[programCounter]; }
  // The next command to execute, after labels and jumps. Null at the end, which is also where a
  // jump in a circle leads.
  const Data* Get();
  void Jump(std::string_view label);  // an unknown one is passed over
  // What would still be executed, each command once. The program is at its end afterwards.
  std::vector<Data> TakeRest();

  int LineNo() const { return lineNo; }  // of the command fetched last
  const std::vector<Data>& Commands() const { return scriptList; }

 private:
  std::vector<Data> scriptList;
  size_t programCounter = 0;
  int lineNo = 0;
};
