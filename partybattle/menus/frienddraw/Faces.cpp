/*
 * Fills the plate on which a player or a room is shown, and finds the card id by which the local
 * player appears there.
 */
#include "partybattle/menus/frienddraw/Faces.h"

#include "account/MonsterVorn.h"
#include "account/UserData.h"
#include "engine/ui/Label.h"
#include "home/vorns/cells/MonsterButton.h"
#include "services/widgets/Parts.h"

namespace FriendGacha {

int32_t LeaderCardId() {
  const UserData::VornSet& set = UserData::Instance().EquipVorns;
  return !set.empty() && set[0] ? set[0]->CardId : 0;
}

void ShowFace(engine::SceneObject& plate, const std::string& name, int32_t homeLevel,
              int32_t vornCardId) {
  parts::Part<engine::Label>(plate, "Label(UserName)").SetText(name);
  parts::Part<engine::Label>(plate, "Sprite(HomeLevel)/Label").SetText(std::to_string(homeLevel));
  // The id may come from another player's properties, so it is looked up before a vorn is built
  // from it. An id without a template passes null.
  const bool isKnown = Master::VornTemplate::Dict.Contains(vornCardId);
  parts::Part<MonsterButton>(plate, "Button(Monster01)")
      .SetMonster(0, isKnown ? MonsterVorn::GetDummyMonsterVorn(vornCardId) : nullptr, true, false);
}

}  // namespace FriendGacha
