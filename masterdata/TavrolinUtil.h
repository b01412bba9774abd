#pragma once

// The game's own small helpers: the visible texts of times, bonuses and missions, element colours
// and sprite names, prompts, outside links.

#include <array>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/frame/Routine.h"
#include "engine/math/Vector.h"
#include "foundation/DateTime.h"
#include "foundation/collections/OrderedMap.h"
#include "foundation/json/JsonFwd.h"

namespace engine {
class SceneObject;
}

class TavrolinUtil {
 public:
  // "03_Game" is a dungeon run, "05_Pvp" a party battle; tuning settings depend on it.
  static const std::string& GetSceneName();

  // A copy of one of the program's templates, shown, at the origin of `parent`. Null when there is
  // no such template, which is logged.
  static engine::SceneObject* CreateObjectFromResource(std::string_view path,
                                                       engine::SceneObject* parent = nullptr);

  // --- times ---
  // How long until `date` by the server's clock. A blank from 366 days on, nothing once it has
  // passed.
  static std::string RestTimeString(DateTime date);
  // How long ago `date` was by the device's clock.
  static std::string DateToHumanReadable(DateTime date);

  // --- bonuses and missions ---
  // The bonus rates of a dungeon event.
  struct EventRates {
    int StaminaRate = 0, BurstRate = 0, ExpRate = 0, DropRate = 0, GoldRate = 0;
    int ItemRate = 0, ExStackItemRate = 0, ArmRate = 0, OpenSlotRate = 0, DragonScaleRate = 0;
  };
  // Its one line of text, for the first bonus that has one; often empty.
  static std::string BonusMessage(const EventRates& rates);
  template <class EventDungeon>
  static std::string BonusMessage(const EventDungeon& event) {
    return BonusMessage(EventRates{event.StaminaRate, event.BurstRate, event.ExpRate,
                                   event.DropRate, event.GoldRate, event.ItemRate,
                                   event.ExStackItemRate, event.ArmRate, event.OpenSlotRate,
                                   event.DragonScaleRate});
  }
  // What one condition of a dungeon's mission asks for; empty for kinds that have no text. Names
  // that are not known are left out and logged.
  static std::string MissionJsonToString(const Json& json);
  static std::vector<std::string_view> MissionTypes();  // all kinds of conditions

  // --- elements and vorns; `property` is an element's name such as "FIRE" ---
  static std::string PropertyToString(std::string_view prop);  // its display name
  // The colour of an element's texts, then that of their outline.
  template <class Element>
  static std::array<engine::Colour, 2> GetElementFontColors(Element element) {
    return ElementFontColors(int(element));
  }
  static std::string GetVornSpriteNameByProperty(std::string_view property);
  static std::string GetVornBackSpriteName(std::string_view property, int rarity);
  template <class Vorn>
  static std::string GetVornBackSpriteName(const Vorn& vorn) {
    return GetVornBackSpriteName(vorn.Property, vorn.Rarity);
  }

  struct VornTotalParam {
    int32_t Hp = 0, Attack = 0, Defense = 0, Brave = 0, Cost = 0;
  };
  template <class Vorns>
  static VornTotalParam CalcVornTotalParam(const Vorns& vorns) {  // pointers; empty ones count 0
    VornTotalParam total;
    for (const auto& vorn : vorns) {
      if (!vorn) continue;
      total.Hp += vorn->Hp;
      total.Attack += vorn->Attack;
      total.Defense += vorn->Defense;
      total.Brave += vorn->BraveGuage();
      total.Cost += vorn->Cost();
    }
    return total;
  }

  // --- the world outside ---
  // Answers with whether "Ok" was pressed, and the entered text.
  static void ShowInputDialog(std::string title, std::string message,
                              std::function<void(bool, const std::string&)> callback,
                              std::string defaultText = {});
  // "?a=1&b" gives a: "1" and b: "true". The last one of a key counts.
  static OrderedMap<std::string, std::string> ParseQueryString(std::string_view queryStr);
  static engine::Routine HttpRequestInCoroutine(std::string url,
                                                std::function<void(const std::string&)> callback);
  // Answers at once that the app may open an outside link, unless this edition asks the player.
  static void OpenOutgoingLink(std::function<void(bool)> callback);
  static float GetiOSVersion() { return -1; }  // on no platform of ours

 private:
  static std::array<engine::Colour, 2> ElementFontColors(int element);
};
