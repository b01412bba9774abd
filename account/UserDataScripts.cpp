// What scripts may use of the account.

#include "account/Armament.h"
#include "account/MonsterVorn.h"
#include "account/SortOption.h"
#include "account/UserData.h"
#include "foundation/json/JsonValue.h"
#include "foundation/json/RegisterRecord.h"

namespace {

// Turns the reference into a pointer for the registry. Inside UserData::Register the bare name
// Instance would mean the member function, so the uses below write ::Instance to reach this one.
UserData* Instance() { return &UserData::Instance(); }
// Reads OnChange from the single instance and takes no object, so it is bound in the same way as
// Instance. Its return type offers the changes to scripts as a plain Stream.
engine::Stream<engine::Unit> Changes() { return UserData::Instance().OnChange; }

}  // namespace

// Binds members of UserData by pointer, so a member that is renamed or removed breaks the build
// here and not a script at run time. Fields and Operations take bare lists, while Property and
// Operation also take the name as text; that text does not follow a rename in C++ and has to be
// kept in step with the scripts.
void UserData::Register() {
  using U = UserData;
  auto user = engine::Registry::Class<U>("UserData");
  // These entries need no UserData object from the script: Instance and GetUserDataInstance are
  // two names for the same function.
  user.ForScripts()
      .Property<&::Instance>("Instance")
      .Operation<&::Instance>("GetUserDataInstance")
      .Fields<&MAX_VORN_SET, &U::Id, &U::UserCode, &U::Name, &U::InviteId, &U::Role, &U::Gold,
              &U::Emerald, &U::Scale, &U::ClearDungeon, &U::NewClearDungeon, &U::NewClearArea,
              &U::StoryClearDungeon, &U::StoryClearArea, &U::WarehouseMax, &U::MonsterBoxMax,
              &U::BagItemMax, &U::Stamina, &U::StaminaMax, &U::CostMax, &U::HouseLevel,
              &U::HouseImage, &U::HouseImagePrev, &U::Exp, &U::CurExpTotal, &U::NextExpTotal,
              &U::NewDungeon, &U::LastStaminaChangedAt, &U::TimeTravel, &U::TimeDiff, &U::AreaNo,
              &U::DungeonNo, &U::Pref, &U::Presents, &U::Event, &U::TimeTables, &U::EquipVorns,
              &U::EquipVornSets, &U::CurrentEquipVornSet, &U::InviteInfo, &U::Settings, &U::Trophy,
              &U::StackItems, &U::Missions, &U::PackNo, &U::CustomButtons, &U::Pvp, &U::RateUpType,
              &U::RateUpDesc, &U::RateUpTypes, &U::RateUpDisabledAt, &U::QuestSummary,
              &U::FriendSummary, &U::QuestChanged, &U::FriendParties, &U::FriendPartyVorns,
              &U::CurrentFriendParty, &U::CurrentSoloDuelPartyIdx, &U::FriendChanged, &U::MaxFriend,
              &U::SoloDuelPlaying, &U::ActivePremiumLoginBonuses, &U::DailyFriendPoint,
              &U::UserArms, &U::Armaments, &U::CfsHash, &U::Stat, &U::LastAdViewTime,
              &U::LastAdViewCount, &U::IsReady, &U::Vorns>()
      .Property<&Changes>("OnChange");
  // Functions such as ServerNow are bound as properties, so a script reads them like values
  // although C++ calls them. Overloaded functions cannot stand in the Operations list, because a
  // bare &U::Sort does not say which one is meant; Taking picks each by its parameter, and both go
  // under one name. The two Sort overloads differ in effect: the one by kind also changes the
  // remembered last option.
  user.Property<&U::FriendPoint>("FriendPoint")
      .Property<&U::NewPresent>("NewPresent")
      .Property<&U::ServerNow>("ServerNow")
      .Property<&U::StaminaNow>("StaminaNow")
      .Property<&U::StaminaRestSeconds>("StaminaRestSeconds")
      .Property<&U::Locale>("Locale")
      .Property<&U::IsRadezuFesta>("IsRadezuFesta")
      .Operations<&U::Clear, &U::Init, &U::Update, &U::UpdateVorns, &U::UpdateStackItem,
                  &U::UpdateStat, &U::UnreadPresents, &U::ReadDonePresents, &U::CheckVersion,
                  &U::IsServerAfter, &U::SavePref, &U::FindTimeTable, &U::GetTimeTableContent,
                  &U::FindEnabledEventDungeon, &U::IsNewDungeon, &U::FindStackItemById, &U::UseItem,
                  &U::IsMissionAchieved, &U::AchieveMission, &U::GetStatById, &U::GetStatByName,
                  &U::GetStatNum, &U::IncreaseStat, &U::FindVornById, &U::FindVornIndexById,
                  &U::ValidateVornCount, &U::VornIsLimitBreakReady, &U::GetSortOption,
                  &U::GetLastSortOption, &U::SetSortOption, &U::AutoEquipFriendVorns,
                  &U::SaveFriendVorns, &U::UpdateFriendVorns>()
      .Operation<engine::Taking<const std::string&>(&U::Sort)>("Sort")
      .Operation<engine::Taking<const SortOption&>(&U::Sort)>("Sort")
      .Operation<engine::Taking<const Vorn&>(&U::IsVornEquiped)>("IsVornEquiped")
      .Operation<engine::Taking<int64_t>(&U::IsVornEquiped)>("IsVornEquiped")
      .Operation<engine::Taking<const Vorn&>(&U::IsPVPVornEquiped)>("IsPVPVornEquiped")
      .Operation<engine::Taking<int64_t>(&U::IsPVPVornEquiped)>("IsPVPVornEquiped")
      .Operation<engine::Taking<const Vorn&>(&U::IsFriendVornEquiped)>("IsFriendVornEquiped")
      .Operation<engine::Taking<int64_t>(&U::IsFriendVornEquiped)>("IsFriendVornEquiped");
}
