// What the player comes to see, for the rest of the floor.

#include "dungeon/specials/kinds/Kind.h"

namespace RogueLib::Specials {
namespace {

// Blindness is cured on whatever it hits, but the sight itself is for the player only. The cure is
// asked first because its answer picks the message.
class NightEye final : public LitKind {
  void EffectToCharacter(CharacterData& target) override {
    const bool wasBlind = target.ClearBlind();
    PlayerClass* player = AsPlayer(&target);
    if (!player) return;
    QueueEffect(target.position, "40_EffectPowerup", "defenseUp", 0.5f,
                TextOf(wasBlind ? Message::BlindnessCured : Message::NightEye));
    player->IsNightEye = true;
    PlayerManager& manager = run::PlayerSide();
    manager.ActuateNIGHTEYE();
    manager.ActuateVIEWINVISIBLE();
    manager.ActuateVIEWMIMIC({}, {});
  }
};

// Base of the kinds that reveal something: targets other than the player are passed over, and
// Reveal does the rest.
class View : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    if (PlayerClass* player = AsPlayer(&target)) Reveal(*player);
  }
  virtual void Reveal(PlayerClass& player) = 0;

 protected:
  // Takes the player's counter by reference, so each kind opens its own eye with the same steps.
  // The counter is set and the draw mode changed before UpdatePlayer runs.
  static void OpenEye(int& counter, std::string_view drawMode) {
    counter = Calculation::ContinuousState;
    run::Map().SetDrawMapMode(drawMode);
    run::Map().UpdatePlayer();
  }
  static void Announce(Message message) {
    Say(message);
    // Queued rather than done at once, so the enemies appear in turn with the message before it.
    WhenShown([](RunPort& scene) { scene.ShowAllEnemys(); });
  }
};

class ViewMap final : public View {
  void Reveal(PlayerClass& player) override {
    OpenEye(player.mapEyeRateCount, "VIEWMAPANDTRAP");
    COMMAND::DATA(COMMAND::ACTION::SYSTEM, Message::MiniMapChanged).Queue();
    Announce(Message::MapRevealed);
  }
};

class ViewEnemy final : public View {
  void Reveal(PlayerClass& player) override {
    OpenEye(player.enemyEyeRateCount, {});
    Announce(Message::EnemiesRevealed);
  }
};

class ViewItem final : public View {
  void Reveal(PlayerClass& player) override {
    OpenEye(player.itemEyeRateCount, "VIEWITEM");
    Announce(Message::ItemsRevealed);
  }
};

// Gives its message first and, unlike its siblings that use Announce, does not have the enemies
// shown.
class ViewTrap final : public View {
  void Reveal(PlayerClass& player) override {
    SpecialUtil::ShowMessage(Message::TrapsRevealed);
    OpenEye(player.trapEyeRateCount, "VIEWTRAP");
  }
};

// Keeps no counter and says nothing here; it makes the same call with which NightEye ends.
class ViewMimic final : public View {
  void Reveal(PlayerClass&) override { run::PlayerSide().ActuateVIEWMIMIC({}, {}); }
};

}  // namespace

SpecialKinds SightKinds() {
  return {
      {Listed<NightEye>("nighteye")},    {Listed<ViewMap>("view_map")},
      {Listed<ViewEnemy>("view_enemy")}, {Listed<ViewItem>("view_item")},
      {Listed<ViewTrap>("view_trap")},   {Listed<ViewMimic>("view_mimic")},
  };
}

}  // namespace RogueLib::Specials
