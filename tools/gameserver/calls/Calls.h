#pragma once

// Every call of the game, with the function that answers it. A handler checks, changes the accounts
// of its world and returns the answer; when it throws, nothing has changed.

#include <span>
#include <string_view>

#include "tools/gameserver/calls/Call.h"

namespace gameserver {

// Anybody: also before the login. Customers: players whose game has the present content,
// and so its prices and odds.
enum class Callers { Anybody, Players, Customers, Developers };

struct Handler {
  std::string_view name;
  Json (*answer)(Call& call);
  Callers callers = Callers::Players;
};

std::span<const Handler> AllHandlers();

// StartCalls.cpp
Json Version(Call& call);
Json Login(Call& call);
Json UnsetRole(Call& call);
Json GetAll(Call& call);
Json UpdateAll(Call& call);
Json Acknowledge(Call& call);

// AccountCalls.cpp
Json SavePref(Call& call);
Json SetName(Call& call);
Json AddCurrencies(Call& call);
Json UseItem(Call& call);
Json StampLoginSheets(Call& call);
Json RegisterSerialCode(Call& call);
Json RegisterInviteId(Call& call);
Json CreateMovingCode(Call& call);
Json ExecuteMoving(Call& call);

// DungeonCalls.cpp
Json StartRun(Call& call);
Json FinishRun(Call& call);
Json ContinueRun(Call& call);
Json SellResult(Call& call);
Json UnlockArea(Call& call);
Json NoteFall(Call& call);
Json RefundRun(Call& call);
Json UpdateTrophy(Call& call);

// VornCalls.cpp
Json MergeVorns(Call& call);
Json ReplaceJewel(Call& call);
Json SellVorns(Call& call);
Json OpenVorn(Call& call);
Json ProtectVorn(Call& call);
Json SetVornSets(Call& call);
Json SetFriendParty(Call& call);
Json SetParties(Call& call);
Json DescribeStandIns(Call& call);
Json MergeStandIns(Call& call);

// ArmamentCalls.cpp
Json OpenArmament(Call& call);
Json ProtectArmament(Call& call);
Json SellArmaments(Call& call);
Json PowerUpArmament(Call& call);
Json RaiseAbilities(Call& call);
Json AppendAbilityByVorn(Call& call);
Json AppendAbilityByGem(Call& call);
Json RemoveAbility(Call& call);
Json SetArmamentSets(Call& call);

// DrawCalls.cpp
Json Draw(Call& call);
Json TakeSeat(Call& call);
Json DrawWithFriends(Call& call);

// ShopCalls.cpp
Json ListPacks(Call& call);
Json BuyShopItem(Call& call);
Json RefillStamina(Call& call);
Json RefillDuelPoints(Call& call);
Json GrowVornBox(Call& call);
Json GrowArmamentBox(Call& call);
Json GrowFriendList(Call& call);
Json RewardVideo(Call& call);
Json RewardOffer(Call& call);

// PresentCalls.cpp
Json ReadPresent(Call& call);
Json ReadPresents(Call& call);
Json ReadPresentOfVorns(Call& call);
Json DestroyPresent(Call& call);
Json DestroyPresents(Call& call);

// QuestCalls.cpp
Json ListQuests(Call& call);
Json ClaimQuest(Call& call);
Json UpdateStatistics(Call& call);

// FriendCalls.cpp
Json ListFriends(Call& call);
Json DescribeFriend(Call& call);
Json SearchFriend(Call& call);
Json AskForFriendship(Call& call);
Json AcceptFriendship(Call& call);
Json EndFriendship(Call& call);
Json ListRelations(Call& call);

// DuelCalls.cpp
Json StartDuel(Call& call);
Json FinishDuel(Call& call);
Json ListDuels(Call& call);
Json QueryDuels(Call& call);
Json ListRivals(Call& call);

// TowerCalls.cpp
Json ListWoundedBosses(Call& call);
Json ListHelpers(Call& call);
Json StartTower(Call& call);
Json RestoreTower(Call& call);
Json RestInTower(Call& call);
Json FinishTowerStage(Call& call);
Json ContinueTower(Call& call);
Json RetireFromTower(Call& call);
Json FinishTower(Call& call);

}  // namespace gameserver
