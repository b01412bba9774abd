// The commands of item actions. A new one is a class here and a row at the end.

#include "dungeon/specials/items/SpecialItem.h"
#include "dungeon/specials/kinds/Kind.h"
#include "foundation/json/Json.h"
#include "foundation/json/StringToDictionary.h"
#include "masterdata/tables/dungeon/Item.h"
#include "scripting/host/ScriptMachine.h"

namespace RogueLib::SpecialItems {
namespace {

using BagItems = PlayerManager::BagItems;

PlayerManager& Bag() { return run::PlayerSide(); }

// What `count` means depends on the caller: Growth passes the change, which is negative after a
// loss, and Appraisal the whole stack.
void NoteObtained(const Master::Item& row, int count) {
  COMMAND::DATA(COMMAND::ACTION::NOTIFICATION, Message::ItemObtained, {},
                JsonText().Add("itemCode", row.ItemCode).Add("itemCount", count))
      .Queue();
}

void NoteDestroyed(const ItemData& item) {
  COMMAND::DATA(COMMAND::ACTION::NOTIFICATION, Message::ItemBurned).Item(item.excelId).Queue();
}

class BagCommand : public SpecialItem {
 protected:
  bool RollRate() const { return run::Dice().Probability(ParamInt("rate")); }

  // Copies of what is in the folder, else of the items meant, else of all at the top of the bag;
  // never a folder.
  template <class IsWanted>
  BagItems Candidates(IsWanted isWanted) const {
    // Items elsewhere than in the bag give an empty list, so the commands built on this do nothing
    // for them.
    if (ItemTarget != ITEM_TARGET::PLAYERBAG) return {};
    BagItems items = FolderItemNo != 0 ? Bag().FindItemInBag(FolderItemNo)
                     : !ItemNo.empty() ? Bag().EnumerationBagItemAll(ItemNo)
                                       : Bag().EnumerationBagItemExclusionFolder();
    // This thins out the list, not the bag. Items without a row in the master data go too, so
    // isWanted, and later Grow, can use the row without a test.
    std::erase_if(items, [&](const PlayerManager::BagItem& item) {
      const auto row = item->ExcelData();
      return !row || row->IsFolder() || !isWanted(*row);
    });
    return items;
  }
};

// Adds "val" to a number of each item, by chance. Here "type" and "fitting_type" name those that
// are left alone.
template <int ItemData::*number>
class Growth final : public BagCommand {
  void Execute() override {
    const std::string type = ParamString("type");
    const std::string fitting = ParamString("fitting_type");
    const std::string ignored = ParamString("ignore_item_id");
    // An empty "type" or "fitting_type" excludes nothing. "ignore_item_id" is a list of item codes
    // separated by commas.
    const auto isWanted = [&](const Master::Item& row) {
      return !MarloxLib::Qs::StringToDictionary::FindString(ignored, row.ItemCode, ",") &&
             (type.empty() || type != row.Type) && (fitting.empty() || fitting != row.FittingType);
    };
    for (const auto& candidate : Candidates(isWanted)) {
      // The candidates are copies, so the change has to be made to the item in its slot, looked up
      // by number.
      if (PLAYER::BAG* item = Bag().BagSlot(candidate->itemNo)) Grow(*item);
    }
  }

  void Grow(ItemData& item) const {
    // Each item has its own roll, so one call may change some items and leave others.
    if (!RollRate()) return;
    const int change = ParamIntParse(ParamString("val"));
    if (change == 0) return;
    const auto row = item.ExcelData();
    const int before = item.*number;
    // The sum is formed in 64 bits so that a large "val" cannot overflow, then held between 0 and
    // MergeCount. A stack of 95 with a limit of 99 and a "val" of 10 ends at 99 and reports 4; a
    // stack of 3 with -5 ends at 0 and reports -3.
    item.*number = std::max(std::min(Bounded(int64_t{before} + change), row->MergeCount), 0);
    NoteObtained(*row, item.*number - before);
  }
};

using Stackitem = Growth<&ItemData::stackCount>;
using Durability = Growth<&ItemData::durability>;

// Works only on the numbers in ItemNo. Unlike the bag commands, it does not fall back on the whole
// bag when there are none.
class Appraisal final : public SpecialItem {
  void Execute() override {
    for (const int itemNo : ItemNo) {
      if (ItemTarget == ITEM_TARGET::PLAYERBAG) {
        PLAYER::BAG* item = Bag().BagSlot(itemNo);
        // The order matters: Identify does its work before the notification flag is read. An item
        // that was already announced is still identified, but not announced again.
        if (!item || !Identify(*item) || item->IsGetNotification()) continue;
        item->SetIsGetNotification(true);
        NoteObtained(*item->ExcelData(), item->stackCount);
      } else if (ItemTarget == ITEM_TARGET::MAPITEM && run::Map().itemDict.contains(itemNo)) {
        // An item on the floor is identified without a note that it was obtained. The number is
        // checked first because at() throws for an unknown one.
        Identify(*run::Map().itemDict.at(itemNo));
      }
    }
  }

  // Whether it was unknown until now.
  bool Identify(ItemData& item) const {
    const auto row = item.ExcelData();
    // An item that is known already stops here, so its message is queued only once and the caller
    // sees no change.
    if (!row || item.IsJudge()) return false;
    item.SetIsJudge(true);
    if (!OverwriteCheckName.empty()) item.SetBool(OverwriteCheckName, true);
    COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::ItemIdentified, {},
                  JsonText().Add("itemCode", row->ItemCode))
        .Queue();
    return true;
  }
};

// "count" tries, each by chance, on the items of "type" and "fitting_type". "is_rare" spares the
// exclusive ones.
class Tries : public BagCommand {
  void Execute() override {
    if (ItemTarget != ITEM_TARGET::PLAYERBAG) return;
    const std::string type = ParamString("type");
    const std::string fitting = ParamString("fitting_type");
    BagItems items = Candidates([&](const Master::Item& row) {
      return !(ParamBool("is_rare") && row.IsExclusive) && (type.empty() || type == row.Type) &&
             (fitting.empty() || fitting == row.FittingType);
    });
    const int count = ParamIntParse(ParamString("count"));
    // The list is tested before each roll, so an empty one costs no draw and Try can count on at
    // least one item. With a "count" of 3 there are three separate rolls and between zero and
    // three successes.
    for (int i = 0; i < count && !items.empty(); ++i) {
      if (RollRate()) Try(items);
    }
  }

  // `items` is shared by all the tries of one call: what an override erases cannot be drawn again.
  virtual void Try(BagItems& items) = 0;
};

// Leaves the list as it is, so the same item can be copied more than once. The copies are not in
// the list and are not drawn in the same call.
class Copy final : public Tries {
  void Try(BagItems& items) override {
    if (!Bag().FindItemInBagFolder(FolderItemNo)) return;
    // Taken by value, so the new number and parent below do not affect the original.
    PLAYER::BAG copy = *run::Dice().Lots(items);
    copy.itemNo = Bag().FindNewItemNoForFolderBag();
    // -1 means that no number is free. The player is told so, and nothing is added.
    if (copy.itemNo == -1) return SpecialUtil::ShowMessage(Message::NothingReceived);
    // Puts the copy into the folder. Number and parent must both be set before addInventory takes
    // it.
    copy.parentNo = FolderItemNo;
    Bag().addInventory(copy);
    COMMAND::DATA(Message::ItemReceived, Params(copy.JudgedName()))
        .Item(copy.itemNo)
        .FromDirection(Bag().playerClass.position, Bag().playerClass.direction)
        .Queue();
  }
};

class Lost final : public Tries {
  void Try(BagItems& items) override {
    // Held by value, not as a reference into the list: it is still needed after the item has left
    // the bag, and std::erase must not compare with an element that it is moving.
    const PlayerManager::BagItem item = run::Dice().Lots(items);
    Bag().RemoveItemInBag(*item);
    NoteDestroyed(*item);
    // Without this a later try could draw an item that is already gone.
    std::erase(items, item);
  }
};

// The container uses the skill "json" by chance, and may be lost with all that is in it.
class Skill final : public SpecialItem {
  void Execute() override {
    if (FolderItemNo == 0) return;
    if (ItemTarget == ITEM_TARGET::MAPITEM) {
      const MapManager::Items items = run::Map().FindItem(FolderItemNo);
      // The skill is used inside this condition, so it takes effect even when the container then
      // stays.
      if (items.empty() || !UseAndLose()) return;
      run::Map().RemoveItem(items);
      // The cells refer to items by number, so a removed container has to be cleared from them, or
      // a cell would go on naming an item that no longer exists.
      for (MAP::FLOOR& cell : run::Map().mapArray) {
        if (cell.itemNo == FolderItemNo) cell.itemNo = 0;
      }
      NoteDestroyed(*MapManager::ItemFirst(items));
    } else if (ItemTarget == ITEM_TARGET::PLAYERBAG) {
      const BagItems items = Bag().FindItemInBag(FolderItemNo);
      if (items.empty() || !UseAndLose()) return;
      Bag().RemoveItemInBag(items);
      // The local list still holds the items after their removal. Only the first is reported, not
      // each one lost.
      NoteDestroyed(*PlayerManager::ItemFirst(items));
    }
  }

  // Whether it is lost.
  bool UseAndLose() const {
    // Two rolls in a row: if the first succeeds half the time and the second one time in five, the
    // container is lost one time in ten. A failed first roll ends it, with neither skill nor loss.
    if (!run::Dice().Probability(ParamInt("rate"))) return false;
    if (const std::string skill = ParamString("json"); !skill.empty()) {
      // A zero Position counts as not given, and the skill then starts from the player's cell.
      Bag().UseSkill(skill, Position.IsZero() ? Bag().playerClass.position : Position);
    }
    return run::Dice().Probability(ParamInt("lost_rate"));
  }
};

// Calls "function", or the function that has the command's name, with this command. Data names it,
// so it must be one that a script has defined.
class Lua final : public SpecialItem {
 public:
  explicit Lua(std::string type = {}) : LuaType(std::move(type)) {}

  std::string LuaType;

  void Execute() override {
    // "function" takes precedence over the command's name. A command created as "lua" has an empty
    // LuaType, which is why its row in ItemKinds marks "function" as needed.
    const SharedJson named = SkillJson::Member(Param, "function");
    const std::string function = named ? SkillJson::TextOf(*named) : LuaType;
    const auto host = ScriptMachine::Instance();
    // Without a script host, a name or a scripted function of that name, the command does nothing
    // and raises no error.
    if (!host || function.empty() || !host->GetLua().HasScriptedFunction(function)) return;
    host->Execute(function, {static_cast<SpecialItem*>(this)});
  }
};

// Adds no behaviour to SpecialItem. Its row keeps "change" a known type, which Create would
// otherwise take for the name of a script function.
class Change final : public SpecialItem {};

}  // namespace
}  // namespace RogueLib::SpecialItems

namespace RogueLib {

const SpecialItemKinds& SpecialRegistry::ItemKinds() {
  using namespace Key;
  using namespace SpecialItems;
  using MarloxLib::Qs::Listed;
  // These lists are shared by the rows whose classes read the same keys, so a new parameter in
  // Growth or Tries belongs here once, not in each row.
  const SkillKey rate = Chance("rate").Needed();
  const SkillKeys growth = {Text("type"), Text("fitting_type"), Text("ignore_item_id"), rate,
                            Of(Form::Count, "val").Needed()};
  const SkillKeys tries = {Text("type"), Text("fitting_type"), Truth("is_rare"), rate,
                           Of(Form::Count, "count").Needed()};
  static const SpecialItemKinds kinds = {
      {Listed<Stackitem>("stackitem"), growth},
      {Listed<Durability>("durability"), growth},
      {Listed<Appraisal>("appraisal")},
      {Listed<Copy>("copy"), tries},
      {Listed<Lost>("lost"), tries},
      {Listed<Skill>("skill"), {rate, Of(Form::Skill, "json"), Chance("lost_rate")}},
      {Listed<SpecialItems::Lua>("lua"), {Of(Form::Function, "function").Needed()}},
      {Listed<Change>("change")},
  };
  return kinds;
}

// A type without a row is not refused: it becomes a Lua command that carries the type as its
// function name. A misspelt type therefore shows up only as a command without effect, unless a
// script defines that name.
std::shared_ptr<SpecialItem> SpecialItem::Create(std::string_view type) {
  static const auto container = SpecialRegistry::ContainerOf(SpecialRegistry::ItemKinds());
  if (container.Contains(type)) return container.CreateEmptyObject(type);
  return std::make_shared<SpecialItems::Lua>(std::string(type));
}

}  // namespace RogueLib
