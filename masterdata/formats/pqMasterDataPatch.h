#pragma once

// The texts of the tables in the player's language. Some are put over the base columns when the
// tables are loaded; the others are asked for here, whenever they are shown.

#include <string>
#include <string_view>

#include "masterdata/tables/core/Row.h"

namespace Master {
class DungeonData;
class Enemy;
class Item;
class PvpSoul;
class QuestTemplate;
class StageData;
class VornTemplate;
}  // namespace Master

class pqMasterDataPatch {
 public:
  // Once the tables are read. They may run on a worker; the built-in texts of the new language
  // follow on the main thread, in the next frame.
  static void pqPatchMaster();
  static void pqPatchExcel(const Master::Rows<Master::Item>& items);

  // A row's name. These show nothing where the language has a column but no text in it.
  static std::string pqName(const Master::Row& row);
  static std::string pqSerif(const Master::VornTemplate& row);
  static std::string pqSpecialText(const Master::VornTemplate& row);
  static std::string pqDesc(const Master::PvpSoul& row);
  static std::string pqGameDesc(const Master::PvpSoul& row);
  static std::string pqDescription(const Master::DungeonData& row);
  static std::string pqStageTitle(const Master::StageData& row);

  // These show the base text then.
  static std::string pqTitle(const Master::QuestTemplate& row);
  static std::string pqDesc(const Master::QuestTemplate& row);
  static std::string pqEnchantAttackName(const Master::Enemy& row);
  static std::string pqSkillAttackName(const Master::Enemy& row);
  static std::string pqNameOrBase(const Master::Row& row);
  static std::string DungeonName(const Master::DungeonData& row);

  // For other texts of any row: the column `field`, or `base` when the row has no such column, or,
  // in the second form, when it is empty.
  static const std::string& TextIn(const Master::Row& row, std::string_view field,
                                   const std::string& base);
  static const std::string& FilledTextIn(const Master::Row& row, std::string_view field,
                                         const std::string& base);

  // A message out of a room map.
  static std::string pqPatchTmxMessage(std::string_view text);
};
