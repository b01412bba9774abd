/*
 * Binds the names of the game's calls to the functions that answer them, and says who may make
 * each. The functions are declared in Calls.h and live in the files named there; this table is
 * what makes them reachable through AllHandlers. It holds no state and checks nothing itself:
 * whoever looks up a call has to compare its caller with the row before running the function.
 */
#include "tools/gameserver/calls/Calls.h"

namespace gameserver {
namespace {

// A row without a third member is for Players, the default in Handler. Rows for Anybody can run
// while Call::caller is still null, so their functions must not use Me() before a login has set
// it. Starting a run or a tower is for Customers, but finishing one is not, so that new content
// doesn't refuse the result of what was already begun. Names belong to the game and often differ
// from the function: "armament/upgrade_soul" is RaiseAbilities. Nothing here notices a name that
// is entered twice.
constexpr Handler kHandlers[] = {
    {"version", Version, Callers::Anybody},
    {"login", Login, Callers::Anybody},
    {"unset_role", UnsetRole, Callers::Anybody},
    {"user/get_all", GetAll},
    {"user/update_all", UpdateAll},
    {"query/log", Acknowledge},

    {"user/save_pref", SavePref},
    {"user/set_name", SetName},
    {"user/add", AddCurrencies},
    {"user/use_item", UseItem},
    {"user/login_bonus", StampLoginSheets},
    {"user/register_serial_code", RegisterSerialCode},
    {"user/register_invite_id", RegisterInviteId},
    {"user_moving/create", CreateMovingCode},
    {"user_moving/execute", ExecuteMoving},

    {"game/start", StartRun, Callers::Customers},
    {"game/result", FinishRun},
    // It comes at every fall, also before a continue: the run stays open.
    {"game/retire", NoteFall},
    {"game/do_continue", ContinueRun},
    {"game/sell_result", SellResult},
    {"game/unlock_area", UnlockArea, Callers::Customers},
    {"user/restore_stamina", RefundRun},
    {"event/ruzudud/update", UpdateTrophy},

    {"vorns/merge", MergeVorns, Callers::Customers},
    {"vorns/replace_jewel", ReplaceJewel, Callers::Customers},
    {"vorns/sell", SellVorns},
    {"vorns/open", OpenVorn},
    {"vorns/protect", ProtectVorn},
    {"user/set_equip_vorns", SetVornSets},
    {"user/set_friend_party", SetFriendParty},
    {"pvp/set_parties", SetParties},
    {"query/vorn_info", DescribeStandIns},
    {"query/dummy_merge", MergeStandIns},

    {"armament/open", OpenArmament},
    {"armament/protect", ProtectArmament},
    {"armament/sell", SellArmaments},
    {"armament/upgrade_arm", PowerUpArmament, Callers::Customers},
    {"armament/upgrade_soul", RaiseAbilities, Callers::Customers},
    {"armament/append_soul_by_vorn", AppendAbilityByVorn, Callers::Customers},
    {"armament/append_soul_by_material", AppendAbilityByGem},
    {"armament/remove_soul", RemoveAbility},
    {"user/set_equip_armaments", SetArmamentSets},

    {"lot/draw", Draw, Callers::Customers},
    {"lot/take_seat", TakeSeat},
    {"lot/draw_with_friend", DrawWithFriends},

    {"shop/item_list", ListPacks},
    {"shop/buy_emerald_shop_item", BuyShopItem, Callers::Customers},
    {"shop/restore_stamina", RefillStamina},
    {"user/restore_dp", RefillDuelPoints},
    {"user/extent_vorn_box", GrowVornBox},
    {"user/extent_armament_box", GrowArmamentBox},
    {"user/extent_max_friend", GrowFriendList},
    {"user/ad_callback", RewardVideo},
    {"user/placement_reward", RewardOffer},

    {"presents/read", ReadPresent},
    {"presents/read_by_ids", ReadPresents},
    {"presents/read_and_draw", ReadPresentOfVorns},
    {"presents/destroy", DestroyPresent},
    {"presents/destroy_by_ids", DestroyPresents},

    {"quests/list", ListQuests},
    {"quests/give_reward", ClaimQuest},
    {"quests/update_user_stat", UpdateStatistics},

    {"friend/list", ListFriends},
    {"friend/info", DescribeFriend},
    {"friend/search", SearchFriend},
    {"friend/signal", AskForFriendship},
    {"friend/link", AcceptFriendship},
    {"friend/unlink", EndFriendship},
    {"friend/cross_relations", ListRelations},

    {"pvp/battle", StartDuel},
    {"pvp/battle_result", FinishDuel},
    {"pvp/histories", ListDuels},
    {"query/pvp_history", QueryDuels, Callers::Developers},
    {"query/pvp_dummy", ListRivals, Callers::Developers},

    {"solo_duel/solo_duel_list", ListWoundedBosses},
    {"solo_duel/friend_list", ListHelpers},
    {"solo_duel/start", StartTower, Callers::Customers},
    {"solo_duel/restore", RestoreTower},
    {"solo_duel/inter_mission", RestInTower},
    {"solo_duel/result", FinishTowerStage},
    {"solo_duel/do_continue", ContinueTower},
    {"solo_duel/retire", RetireFromTower},
    {"solo_duel/clear", FinishTower},
};

}  // namespace

// The span points into the constant table, which lives as long as the program, so it can be kept
// without a copy. Its length follows the table, so a new row needs no count changed.
std::span<const Handler> AllHandlers() { return kHandlers; }

}  // namespace gameserver
