#pragma once

// Quests are tasks that the server sets and counts. This folder lists them and claims their
// rewards.

#include <memory>
#include <string>

#include "foundation/json/Members.h"
#include "masterdata/tables/meta/QuestTemplate.h"

namespace Master {

enum class QuestStatus : int32_t { Hidden, Found, Opened, Achieved, Given };

// How far the player has come with one quest.
struct Quest {
  int32_t Id = 0;
  int32_t QuestId = 0;
  QuestStatus Status = QuestStatus::Hidden;
  JSON_MEMBERS(Quest, Id, QuestId, Status)

  // None when the table has no such quest; all below throw then.
  std::shared_ptr<QuestTemplate> Template() const { return QuestTemplate::Dict.Find(QuestId); }
  const std::string& Kind() const { return Row().Kind; }
  const std::string& CondStat() const { return Row().CondStat; }
  int32_t CondNum() const { return Row().CondNum; }
  int32_t Effect() const { return Row().Effect; }
  bool JumpAnytime() const { return Row().JumpAnytime; }
  std::string KindName() const { return Row().KindName(); }
  std::string Title() const;
  std::string Desc() const;
  std::string Url() const { return Row().Url(); }
  const PresentCommand& Reward() const { return *Row().Reward; }

 private:
  const QuestTemplate& Row() const;
};

}  // namespace Master
