/*
 * Looks up the grades of a duel's two sides in the master data, gives access to the sides by
 * position, and registers the record types. A grade is fetched anew at each call, so the record
 * itself holds only its number.
 */
#include "partybattle/scene/records/PvpHistory.h"

#include <utility>

#include "foundation/json/RegisterRecord.h"
#include "masterdata/tables/meta/PvpGrade.h"

RecordCache<PvpHistory> PvpHistory::Cache;

const std::shared_ptr<Master::PvpGrade>& PvpHistory::HistoryUser::GradeClass() const {
  return Master::PvpGrade::At(Grade);
}

const std::shared_ptr<Master::PvpGrade>& PvpHistory::HistoryUser::GradeClassAfter() const {
  return Master::PvpGrade::At(GradeAfter);
}

const PvpHistory::HistoryUser& PvpHistory::Side(size_t index) const {
  // Static, because the caller gets a reference that must outlive this call. Every missing side
  // shares this one blank user.
  static const HistoryUser nobody;
  return index < Data.Users.size() ? Data.Users[index] : nobody;
}

void PvpHistory::Register() {
  RegisterRecord<HistoryUser>("PvpHistory+HistoryUser")
      .Constructor<>()
      .Property<&HistoryUser::GradeClass>("GradeClass")
      .Property<&HistoryUser::GradeClassAfter>("GradeClassAfter");
  RegisterRecord<HistoryData>("PvpHistory+HistoryData").Constructor<>();
  RegisterRecord<PvpHistory>("PvpHistory")
      .Field("Cache", &std::as_const(Cache))
      .Constructor<>()
      .Operations<&PvpHistory::GetId>();
}
