/*
 * Turns the JSON "action" of an item into a linked chain of commands and runs it. CreateSpecial
 * makes one node for each entry that names a command and hangs it on the Next of the node before;
 * ExecuteStart then follows those links from the node it is called on. Commands read their
 * settings through the Param getters, which share one lookup. Register offers the same classes to
 * scripts.
 */
#include "dungeon/specials/items/SpecialItem.h"

#include "dungeon/Run.h"
#include "engine/object/Registry.h"
#include "engine/system/Error.h"
#include "engine/system/Log.h"
#include "foundation/json/JsonExtension.h"
#include "foundation/json/JsonValue.h"
#include "foundation/text/Text.h"

namespace RogueLib {

using MarloxLib::Qs::JsonExtension;
using MarloxLib::Qs::JsonUtil;

// The node must already be owned by a shared_ptr, or shared_from_this throws, which is caught and
// logged like any other failure. Next is read after Execute returns, so a command may still change
// what follows it.
void SpecialItem::ExecuteStart() {
  try {
    for (auto command = shared_from_this(); command; command = command->Next) command->Execute();
  } catch (const std::exception&) {
    engine::Log::Exception("the action of an item");
  }
}

const Json* SpecialItem::FindParam(std::string_view name) const {
  if (!Param) return nullptr;
  // Parameters may lie one level deeper: {"count": 1} and {"param": {"count": 1}} both answer to
  // "count". Once an inner "param" exists, the outer keys are no longer searched.
  const Json* inner = JsonExtension::Find(*Param, "param");
  return JsonExtension::Find(inner ? *inner : *Param, name);
}

std::string SpecialItem::ParamString(std::string_view name) const {
  const Json* value = FindParam(name);
  return value ? SkillJson::TextOf(*value) : "";
}

int SpecialItem::ParamInt(std::string_view name) const {
  const Json* value = FindParam(name);
  return value ? JsonUtil::Deserialize<int>(*value) : 0;
}

float SpecialItem::ParamFloat(std::string_view name) const {
  const Json* value = FindParam(name);
  return value ? JsonUtil::Deserialize<float>(*value) : 0;
}

bool SpecialItem::ParamBool(std::string_view name) const {
  const Json* value = FindParam(name);
  return value && JsonUtil::Deserialize<bool>(*value);
}

std::optional<std::pair<int, int>> SpecialItem::BoundsOf(std::string_view text) {
  const size_t tilde = text.find('~');
  // Without a tilde, substr takes the whole text, so "3" gives the pair 3 and 3, while "1~3" gives
  // 1 and 3.
  const std::optional<int> least = ToInt32(text.substr(0, tilde));
  const std::optional<int> most = tilde == text.npos ? least : ToInt32(text.substr(tilde + 1));
  return least && most ? std::optional(std::pair(*least, *most)) : std::nullopt;
}

int SpecialItem::ParamIntParse(std::string_view text) {
  if (text.empty()) return 0;
  const auto bounds = BoundsOf(text);
  if (!bounds) throw engine::Error("no number and no range: " + std::string(text));
  return run::Dice().RangeInt(bounds->first, bounds->second + 1);
}

std::shared_ptr<SpecialItem> SpecialItemUtil::CreateSpecial(const Json* action) {
  std::shared_ptr<SpecialItem> head;
  // Points at the slot to fill next: first head, then the Next of the newest node. A skipped entry
  // leaves it in place, so the chain has no gaps and keeps the order of the JSON.
  std::shared_ptr<SpecialItem>* link = &head;
  for (const Json& entry : SkillJson::Entries(action)) {
    if (!entry.is_object() || !entry.contains("command")) continue;
    *link = SpecialItem::Create(AsciiLower(SkillJson::TextOf(entry["command"])));
    const Json* param = JsonExtension::Find(entry, entry.contains("param") ? "param" : "params");
    if (param) (*link)->Param = SkillJson::Share(*param);
    link = &(*link)->Next;
  }
  return head;
}

Json SpecialItem::ParamCopy() const { return Param ? *Param : Json(); }

void SpecialItem::SetParamCopy(Json object) {
  // Null stands for no parameters in both directions, so what ParamCopy returns can be set again
  // unchanged.
  Param = object.is_null() ? nullptr : SkillJson::Share(std::move(object));
}

static std::shared_ptr<SpecialItem> ChainOfAction(Json action) {
  return SpecialItemUtil::CreateSpecial(&action);
}

void SpecialItem::Register() {
  engine::Registry::Enumeration<ITEM_TARGET>("RogueLib.SpecialItem+ITEM_TARGET")
      .ForScripts()
      .Entry("NONE", ITEM_TARGET::NONE)
      .Entry("PLAYERBAG", ITEM_TARGET::PLAYERBAG)
      .Entry("MAPITEM", ITEM_TARGET::MAPITEM);
  engine::Registry::Class<SpecialItem>("RogueLib.SpecialItem")
      .ForScripts()
      .Operations<&SpecialItem::Create>()
      .Property<&SpecialItem::GetNext>("Next")
      .Property<&SpecialItem::ParamCopy, &SpecialItem::SetParamCopy>("Param")
      .Fields<&SpecialItem::ItemTarget, &SpecialItem::FolderItemNo, &SpecialItem::ItemNo,
              &SpecialItem::Position, &SpecialItem::OverwriteCheckName>()
      .Operations<&SpecialItem::ExecuteStart, &SpecialItem::Execute, &SpecialItem::ParamString,
                  &SpecialItem::ParamInt, &SpecialItem::ParamFloat, &SpecialItem::ParamBool,
                  &SpecialItem::ParamIntParse>();
  engine::Registry::Class<SpecialItemUtil>("RogueLib.SpecialItemUtil")
      .ForScripts()
      .Operation<&ChainOfAction>("CreateSpecial");
}

}  // namespace RogueLib
