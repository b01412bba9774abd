/*
 * Shows table texts in the player's language in two ways. The two patch functions copy localized
 * columns over the base columns of whole tables, once, after loading. The getters leave the rows
 * as they are and look up the localized column by name at each call, through TextIn or
 * FilledTextIn, with the base member as fallback. Column names come from the current locale,
 * either ready-made or as a base name plus its suffix.
 */
#include "masterdata/formats/pqMasterDataPatch.h"

#include "engine/stream/Pool.h"
#include "foundation/locale/pqLang.h"
#include "foundation/locale/pqLocalization.h"
#include "masterdata/formats/pqCollectionMod.h"
#include "masterdata/formats/pqGenericMod.h"
#include "masterdata/tables/core/ColumnList.h"
#include "masterdata/tables/dungeon/DungeonData.h"
#include "masterdata/tables/dungeon/Enemy.h"
#include "masterdata/tables/dungeon/Item.h"
#include "masterdata/tables/dungeon/StageData.h"
#include "masterdata/tables/meta/PvpGrade.h"
#include "masterdata/tables/meta/QuestTemplate.h"
#include "masterdata/tables/vorn/AbilityTemplate.h"
#include "masterdata/tables/vorn/ActionSkill.h"
#include "masterdata/tables/vorn/ArmamentTemplate.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/PvpAttribute.h"
#include "masterdata/tables/vorn/PvpSkill.h"
#include "masterdata/tables/vorn/PvpSoul.h"
#include "masterdata/tables/vorn/StackItemTemplate.h"
#include "masterdata/tables/vorn/VornTemplate.h"

namespace {

const pqLocalization::LocaleInfo& Locale() { return pqLocalization::CurrentLocaleInfo(); }

// Looks the column up by name, since a plain Row offers no Name member. The static empty string
// gives the returned reference something that outlives the call when the row has no such column.
const std::string& NameOf(const Master::Row& row) {
  static const std::string none;
  const std::string* name = row.Columns().FindText(row, "Name");
  return name ? *name : none;
}

void ReloadBuiltInTexts() {
  // The table is read here, on the calling thread. The shared pointer lets the callback be copied
  // without copying all translations.
  auto texts =
      std::make_shared<pqLang::Translations>(pqLang::ReadEmbedTable(pqLocalization::Locale()));
  // The job is empty, as only its completion callback is wanted. The texts are moved out of the
  // shared table, so the callback is good for one run.
  engine::Pool::Run([] {}, [texts](std::exception_ptr) { pqLang::Use(std::move(*texts)); });
}

}  // namespace

void pqMasterDataPatch::pqPatchMaster() {
  const auto& locale = Locale();
  const std::string& suffix = locale.Suffix;
  // Targets and sources pair up by position: Desc takes DescTableField, Desc2 takes
  // Desc2TableField.
  pqCollectionMod::CopyFields(Master::AbilityTemplate::Dict, {"Desc", "Desc2"},
                              {locale.DescTableField, locale.Desc2TableField});
  pqCollectionMod::CopyField(Master::PvpGrade::List, "RewardDesc", "RewardDesc" + suffix);
  pqCollectionMod::CopyFields(Master::PvpSkill::Dict, {"Desc", "Desc2"},
                              {"Desc" + suffix, "Desc2" + suffix});
  pqCollectionMod::CopyField(Master::StackItemTemplate::Dict, "Desc", "Desc" + suffix);
  pqCollectionMod::CopyFields(Master::PvpAttribute::Dict, {"Name", "Desc"},
                              {locale.NameTableField, locale.DescTableField});

  // Both lists must keep the same order and length. With the suffix "_en", the fourth pair is
  // BurstDesc and BurstDesc_en.
  const std::vector<std::string> columns = {"Name", "Desc", "Desc2", "BurstDesc", "BurstDesc2"};
  const std::vector<std::string> fields = {locale.NameTableField, locale.DescTableField,
                                           locale.Desc2TableField, "BurstDesc" + suffix,
                                           "BurstDesc2" + suffix};
  // ContentPacker makes a file of this name, with the ending .txt, out of the action_skill table:
  // one object per skill, under its key, with the translated columns that are set.
  pqGenericMod<int32_t>::FromFile("pqPatchMasterActiveSkill")
      .PatchFields(Master::ActionSkill::Dict, columns, fields);
  pqGenericMod<int32_t>::FromFile("pqPatchMasterPassiveSkill")
      .PatchFields(Master::PassiveSkill::Dict, columns, fields);

  ReloadBuiltInTexts();
}

void pqMasterDataPatch::pqPatchExcel(const Master::Rows<Master::Item>& items) {
  pqCollectionMod::CopyField(items, "Description", Locale().DescTableField);
}

// The result may be `base` itself, so a caller that keeps the reference must not pass a temporary.
// A column that exists but is empty gives the empty text, not `base`.
const std::string& pqMasterDataPatch::TextIn(const Master::Row& row, std::string_view field,
                                             const std::string& base) {
  const std::string* text = row.Columns().FindText(row, field);
  return text ? *text : base;
}

// With the base "Sword" and an empty column, TextIn gives "" and this gives "Sword". Without the
// column TextIn has already chosen `base`.
const std::string& pqMasterDataPatch::FilledTextIn(const Master::Row& row, std::string_view field,
                                                   const std::string& base) {
  const std::string& text = TextIn(row, field, base);
  return text.empty() ? base : text;
}

std::string pqMasterDataPatch::pqName(const Master::Row& row) {
  return TextIn(row, pqLocalization::GetNameField(row.Columns().RowType()), NameOf(row));
}

std::string pqMasterDataPatch::pqNameOrBase(const Master::Row& row) {
  return FilledTextIn(row, pqLocalization::GetNameField(row.Columns().RowType()), NameOf(row));
}

std::string pqMasterDataPatch::pqSerif(const Master::VornTemplate& row) {
  return TextIn(row, Locale().SerifTableField, row.Serif);
}

std::string pqMasterDataPatch::pqSpecialText(const Master::VornTemplate& row) {
  return TextIn(row, Locale().SpecialTextTableField, row.SpecialText);
}

std::string pqMasterDataPatch::pqDesc(const Master::PvpSoul& row) {
  return TextIn(row, Locale().DescTableField, row.Desc);
}

std::string pqMasterDataPatch::pqGameDesc(const Master::PvpSoul& row) {
  return TextIn(row, Locale().GameDescTableField, row.GameDesc);
}

std::string pqMasterDataPatch::pqDescription(const Master::DungeonData& row) {
  return TextIn(row, Locale().DungeonDescriptionTableField, row.Description);
}

std::string pqMasterDataPatch::pqStageTitle(const Master::StageData& row) {
  return TextIn(row, Locale().StageTitleTableField, row.StageTitle);
}

// Reads the same column as pqDescription; the two differ only where that column is empty.
std::string pqMasterDataPatch::DungeonName(const Master::DungeonData& row) {
  return FilledTextIn(row, Locale().DungeonDescriptionTableField, row.Description);
}

std::string pqMasterDataPatch::pqTitle(const Master::QuestTemplate& row) {
  return FilledTextIn(row, Locale().TitleTableField, row.Title);
}

std::string pqMasterDataPatch::pqDesc(const Master::QuestTemplate& row) {
  return FilledTextIn(row, Locale().DescTableField, row.Desc);
}

// The joined column name is a temporary, which lives until the call has returned, long enough for
// the string_view parameter.
std::string pqMasterDataPatch::pqEnchantAttackName(const Master::Enemy& row) {
  return FilledTextIn(row, "EnchantAttackName" + Locale().Suffix, row.EnchantAttackName);
}

std::string pqMasterDataPatch::pqSkillAttackName(const Master::Enemy& row) {
  return FilledTextIn(row, "SkillAttackName" + Locale().Suffix, row.SkillAttackName);
}

std::string pqMasterDataPatch::pqPatchTmxMessage(std::string_view text) { return pqLang::T(text); }
