// Gold and items: made, won and stolen.

#include "dungeon/core/grid/DirectionHelper.h"
#include "dungeon/specials/kinds/Kind.h"
#include "foundation/json/Json.h"
#include "masterdata/formats/ExcelDataManager.h"

namespace RogueLib::Specials {
namespace {

using ItemRow = std::shared_ptr<Master::Item>;

// Null when the floor lists no items, so the dice are not asked to draw from an empty list.
// AddItem tests for the null, while TakeFromEnemy looks at the list first and has fallbacks of its
// own.
ItemRow DrawItemOfFloor() {
  const std::vector<ItemRow>& rows = run::Map().floorAvailableItems;
  return rows.empty() ? nullptr : run::Dice().Lots(rows);
}

std::string NameOfItem(int id) {
  return ExcelDataManager::Instance()->GetItemName(id).value_or("");
}

// Ends a failed theft with two lines, 0.2 seconds apart: the reason, told of "subject", then that
// the thief gave up. Callers return it before any gold or item has changed hands. Where the reason
// lies with the thief, it is passed as the subject too.
void GiveUp(Message reason, const CharacterData& subject, const EnemyClass& thief) {
  Say(reason, subject.Name());
  Wait(0.2f);
  Say(Message::ThiefGaveUp, thief.Name());
}

// An attack whose kill pays "rate" percent of the victim's gold, in place of the usual drop.
class Goldup final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    // Protection stops the whole kind, damage as well as gold.
    if (target.IsProtected("GOLDUP", true)) return;
    const bool isRock = target.IsContainsDriverParam("ROCK");
    const bool wasDead = target.IsDead();
    // The purse is empty while the hit lands, so that a death inside Hurt finds no gold to drop.
    // It is filled again right after, whether or not the target died, since a survivor must keep
    // its gold.
    const int gold = std::exchange(target.gold, 0);
    // Hurt has to stand first: with the operands swapped, a target that was already dead would not
    // be hit at all. As written it is hit, but pays nothing.
    const bool isKilled = Hurt(target) && !wasDead;
    target.gold = gold;
    if (!isKilled || isRock || !fromCharacter) return;
    // A victim with 200 gold and a "rate" of 50 pays 100. The message names what AddGold answers,
    // not the sum that was asked for, and is left out when that is 0.
    const int got = fromCharacter->AddGold(Bounded(PercentOf(gold, Int("rate"))));
    if (got > 0) Say(Message::GoldGranted, got);
  }
  void ShowEffect() override { Delay = ShowAlongPath("32_EffectGoldup"); }
};

class Smoky : public Kind {
 protected:
  void Smoke(const POINT& cell, std::string_view message = {}) const {
    QueueEffect(cell, "56_EffectSmoke", "trapBane", 0.5f, message);
  }
};

// The item "code", or any of the floor's, next to the player or else anywhere in his room.
class AddItem final : public Smoky {
  void EffectToCharacter(CharacterData&) override {
    if (!run::InDungeon()) return;
    const std::string code = Text("code");
    const ItemRow row =
        code.empty() ? DrawItemOfFloor() : ExcelDataManager::Instance()->GetItemFromItemCode(code);
    // Both the row and the cells are settled before anything is dropped. An unknown "code", a
    // floor without items and a room without space all end in the same message.
    const std::vector<POINT> cells = FreeCells(run::Player().position);
    if (!row || cells.empty()) return SpecialUtil::ShowMessage(Message::NothingToCreate);
    const POINT cell = run::Dice().Lots(cells);
    run::Engine().DropItem(row->ItemCode, cell, true);
    Smoke(cell, TextOf(Message::ItemCreated, NameOfItem(row->Id)));
  }

  // Tries the player's cell and its eight neighbours first, and leaves out those in no room. The
  // rest of the room is searched only if none of these nine will do. A player in a passage, where
  // roomNo is 0, can therefore get an empty list, and the caller must not draw from that.
  static std::vector<POINT> FreeCells(const POINT& player) {
    const MapManager& floor = run::Map();
    std::vector<POINT> cells = {player};
    for (const POINT& step : DirectionHelper::vec8) cells.push_back(player + step);
    std::erase_if(cells, [&](const POINT& cell) {
      return !floor.IsItemPutDownReady(cell.x, cell.y) || floor.IsInRoom(cell) == 0;
    });
    if (!cells.empty() || floor.mapArray[player].roomNo == 0) return cells;
    for (const POINT& cell : floor.Room(floor.mapArray[player].roomNo).position) {
      const MAP::FLOOR& ground = floor.mapArray[cell];
      if (ground.IsGround() && ground.itemNo == 0 && ground.enemyNo == 0) cells.push_back(cell);
    }
    return cells;
  }
};

// Once for each thief, who then flees in haste. Without "amount" and "rate" it takes all.
class StealGold final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    EnemyClass* thief = CastingEnemy();
    if (!thief || !IsPlayer(&target)) return;
    // The protection goes by two spellings, and either one is enough.
    if (target.IsProtected("STEAL_GOLD", true) || target.IsProtected("STEALGOLD", true)) return;
    if (target.gold <= 0) return GiveUp(Message::PurseEmpty, target, *thief);
    if (thief->IsSteal()) return GiveUp(Message::ThiefAlreadyStole, target, *thief);

    // With 200 gold, a "rate" of 10 and an amount of 5 this is 20 + 5 = 25. The minimum keeps the
    // theft from exceeding the purse.
    int stolen = std::min(target.gold, Bounded(PercentOf(target.gold, Int("rate")) + amount));
    // A sum of 0 stands for the whole purse. The purse is known to hold something here, as an
    // empty one has returned above.
    if (stolen == 0) stolen = target.gold;
    // Set before the gold moves. It is what makes a second attempt by the same thief end in
    // ThiefAlreadyStole.
    thief->StealFlag(true);
    target.AddGold(-stolen);
    thief->AddGold(stolen);
    thief->IsEscapePlayer = true;
    thief->targetPosition.Clear();
    COMMAND::DATA(Message::GoldStolen, Params(thief->Name(), stolen))
        .Target(thief->enemyNo)
        .FromDirection(target.position, target.direction)
        .Queue();
    Hasten(*thief);
    thief->SkipTurn(-1);
    COMMAND::DATA(COMMAND::ACTION::NOTIFICATION, Message::StatusChanged).Queue();
  }

  // Builds a complete "haste" special in memory and executes it from the thief's cell with scope
  // "self", so the haste takes the same way as one from the master data. Its length is this
  // special's own "turn", or ContinuousState when none is given.
  void Hasten(const EnemyClass& thief) const {
    const Json special = {{"type", "haste"}, {"turn", Int("turn", Calculation::ContinuousState)}};
    const auto haste =
        SpecialUtil::BuildSpecial(SkillJson::Share({{"scope", "self"}, {"special", special}}),
                                  run::Map(), SpecialScope::TargetType::ENEMY);
    Wait(0.4f);
    haste->Execute(thief.position, haste->Scope->FindTargets(thief.position, thief.direction),
                   thief.direction);
  }
};

// An enemy takes an item out of the bag and warps away with it. The player gets one of the floor's
// kinds of items, whatever the enemy carries.
class StealItem final : public Smoky {
  void EffectToCharacter(CharacterData& target) override {
    // Only player against enemy and enemy against player do anything. Enemies do not steal from
    // each other.
    if (IsPlayer(fromCharacter.Get()) && !IsPlayer(&target)) {
      if (target.IsProtected("STEALITEM", true) || target.IsProtected("STEAL_ITEM", true)) return;
      Smoke(target.position);
      TakeFromEnemy();
    } else if (CastingEnemy() && IsPlayer(&target)) {
      if (target.IsProtected("STEAL_ITEM", true) || target.IsProtected("STEALITEM", true)) return;
      TakeFromPlayer(*CastingEnemy(), target);
    }
  }

  // Nothing is taken from the enemy's hands: the item is made new from a row of the master data.
  // When the floor lists none, a fixed id is used, and a fixed code if there is still no row.
  static void TakeFromEnemy() {
    constexpr int kUsualItemId = 24;
    PlayerManager& manager = run::PlayerSide();
    const ExcelDataManager& tables = *ExcelDataManager::Instance();
    ItemRow row = run::Map().floorAvailableItems.empty() ? tables.GetItemData(kUsualItemId)
                                                         : DrawItemOfFloor();
    if (!row) row = tables.GetItemFromItemCode("I05");

    PLAYER::BAG item;
    item.itemNo = manager.FindNewItemNoForBag();
    // All refusals come before addInventory, so the bag is either given a complete item or left
    // alone. An unfit draw is not repeated but ends in the message.
    if (!row || !GoesIntoBag(*row) || item.itemNo == -1)
      return SpecialUtil::ShowMessage(Message::NothingReceived);
    item.excelId = row->Id;
    item.durability = row->Durability;
    item.stackCount = PLAYER::BAG::CountOfNew(*row);
    item.SetIsJudge(true);
    manager.addInventory(item);
    COMMAND::DATA(Message::ItemReceived, Params(NameOfItem(row->Id)))
        .Item(item.itemNo)
        .FromDirection(manager.playerClass.position, manager.playerClass.direction)
        .Queue();
  }

  static bool GoesIntoBag(const Master::Item& row) {
    // Looks for the words anywhere within FittingType, so a row that lists several fittings is
    // refused if one of them matches.
    return std::ranges::none_of(std::array{"money", "arrow", "scale"}, [&](const char* fitting) {
      return row.FittingType.find(fitting) != std::string::npos;
    });
  }

  void TakeFromPlayer(EnemyClass& thief, const CharacterData& player) const {
    PlayerManager& manager = run::PlayerSide();
    if (!manager.IsHaveItem()) {
      if (IsPlayerHaveFolder()) return Say(Message::FolderNotStolen, player.Name());
      return Say(Message::NoItemToSteal, player.Name(), thief.Name());
    }
    // The item named by "code" is preferred. The number 0 means that there is none, and then a
    // random one is taken.
    int itemNo = Text("code").empty() ? 0 : manager.GetStealItemNo(Text("code"));
    if (itemNo == 0) itemNo = manager.GetRandomStealItemNo();
    if (thief.haveItemNo != 0) return GiveUp(Message::ThiefHandsFull, thief, thief);
    const PLAYER::BAG* item = manager.BagSlot(itemNo);
    if (!item) return;
    // The hideout is sought before the item changes hands, so a thief with nowhere to go takes
    // nothing.
    const POINT hideout = thief.FindTeleportPoint(true, false);
    if (hideout.IsZero()) return GiveUp(Message::ThiefCannotFlee, thief, thief);

    // The name is copied now because "item" points into the bag, and the next call takes the item
    // out of it.
    const std::string itemName = item->JudgedName();
    thief.haveItemNo = manager.ChangeBagToEnemyItem(itemNo);
    if (thief.haveItemNo == 0) return;
    Smoke(player.position);
    // Queued before AfterTeleport, while thief.position is still the cell of the theft.
    COMMAND::DATA(Message::ItemStolen, Params(thief.Name(), itemName))
        .Target(thief.enemyNo)
        .FromToDirection(thief.position, thief.position,
                         DirectionHelper::InvertDirection(thief.direction))
        .Queue();
    COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::Pause).Queue();
    thief.AfterTeleport(hideout);
    thief.DropHaveItem();
  }

  static bool IsPlayerHaveFolder() {
    return std::ranges::any_of(run::Player().bag, [](const PLAYER::BAG& item) {
      // Slots with the number 0 are empty and are not looked up in the master data.
      const ItemRow row = item.itemNo != 0 ? item.ExcelData() : nullptr;
      return row && row->IsFolder();
    });
  }
};

}  // namespace

// Ties each id to its class and to the keys that its data may carry. Keys marked Needed have to be
// there; the classes read the others with a default or test for them.
SpecialKinds LootKinds() {
  using namespace Key;
  return {
      {Listed<Goldup>("goldup"), {Whole("rate").Needed()}},
      {Listed<AddItem>("add_item"), {Of(Form::ItemCode, "code")}},
      {Listed<StealGold>("steal_gold"), {Chance("rate")}},
      {Listed<StealItem>("steal_item"), {Of(Form::ItemCode, "code")}},
  };
}

}  // namespace RogueLib::Specials
