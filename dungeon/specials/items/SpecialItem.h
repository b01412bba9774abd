#pragma once

// What happens to items when something happens to an item: it is thrown, breaks, goes into a folder
// or comes out of one. The "action" of its row names a command, or several, for each such event:
//
//   {"put_away": [{"command": "appraisal"}, {"command": "lost", "param": {"count": 1, "rate": 5}}]}
//
//   if (auto chain = SpecialItemUtil::CreateSpecial(row->ActionCommand("put_away"))) {
//     chain->ItemTarget = SpecialItem::ITEM_TARGET::PLAYERBAG;
//     chain->ItemNo = {itemNo};
//     chain->ExecuteStart();
//   }
//
// Only the first command of a chain learns which items are meant.

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "dungeon/core/grid/POINT.h"
#include "dungeon/specials/SkillJson.h"

namespace RogueLib {

class SpecialItem : public std::enable_shared_from_this<SpecialItem> {
 public:
  enum class ITEM_TARGET : int { NONE = 0, PLAYERBAG = 1, MAPITEM = 2 };

  // The keys of an item's "action".
  static constexpr std::array<std::string_view, 8> kEvents = {
      "put_on",           "throw",       "throw_hit", "broken", "put_away",
      "take_from_folder", "start_stage", "new_stage"};

  virtual ~SpecialItem() = default;

  // By its exact id. An id that no kind has gives the scripted kind.
  static std::shared_ptr<SpecialItem> Create(std::string_view type);

  std::shared_ptr<SpecialItem> Next;
  SharedJson Param;  // none for a command without parameters

  ITEM_TARGET ItemTarget = ITEM_TARGET::NONE;
  int FolderItemNo = 0;
  std::vector<int> ItemNo;
  POINT Position;                  // where a skill is used; the player's cell while it is unset
  std::string OverwriteCheckName;  // a flag that "appraisal" sets on what it identifies

  // This command, then the rest of the chain. One that fails is logged and ends the chain.
  void ExecuteStart();
  virtual void Execute() {}

  // A missing parameter is empty, 0 or false.
  std::string ParamString(std::string_view name) const;
  int ParamInt(std::string_view name) const;
  float ParamFloat(std::string_view name) const;
  bool ParamBool(std::string_view name) const;

  // "3", or "1~3" for one draw from 1 to 3. Throws for any other text but the empty one.
  static int ParamIntParse(std::string_view text);
  static std::optional<std::pair<int, int>> BoundsOf(std::string_view text);

  static void Register();

 private:
  const Json* FindParam(std::string_view name) const;
  std::shared_ptr<SpecialItem> GetNext() const { return Next; }  // scripts cannot close a ring
  Json ParamCopy() const;
  void SetParamCopy(Json object);
};

class SpecialItemUtil {
 public:
  // The chain of an action: one command object or an array of them. None when it has no command.
  // The chain keeps its own copy of the parameters.
  static std::shared_ptr<SpecialItem> CreateSpecial(const Json* action);
};

}  // namespace RogueLib
