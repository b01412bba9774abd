// Lines of a vorn and of the fairy's dialogue, by their "code".

#include "account/MonsterVorn.h"
#include "dungeon/specials/kinds/Kind.h"

namespace RogueLib::Specials {
namespace {

// The action runs later, from the scene's queue, so it holds copies of the code and the flag. The
// text is looked up only then.
void Speak(const std::string& code, bool fades) {
  WhenShown([=](RunPort& scene) { scene.PlayDialogue({StringManager::GetString(code)}, fades); });
}

class VornMessage final : public Kind {
  void EffectToCharacter(CharacterData& target) override {
    // Without a vorn there is no name to put into the line, so nothing is said.
    if (!targetVorn) return;
    SpecialUtil::ShowMessage(Text("code", IdOf(Message::VornSpoke)),
                             {target.Name(), targetVorn->Name()});
  }
};

class Serif final : public Kind {
  void EffectToCharacter(CharacterData&) override { Speak(Text("code"), Flag("fade", true)); }
};

// An enemy says each such line once.
class SerifOneshot final : public Kind {
  void EffectToCharacter(CharacterData&) override {
    const std::string code = Text("code");
    // Only an enemy caster is held to saying it once; for others the line is spoken each time.
    if (code.empty() || (CastingEnemy() && CastingEnemy()->IsFindSerifOneShot(code))) return;
    // Only the exact word "True" fades, so a missing "fade" means no fading here, while Serif
    // fades by default.
    Speak(code, Text("fade") == "True");
  }
};

}  // namespace

SpecialKinds SpeechKinds() {
  using namespace Key;
  const SkillKey code = Of(Form::Message, "code");
  return {
      {Listed<VornMessage>("vorn_message"), {code}},
      {Listed<Serif>("serif"), {code.Needed(), Truth("fade")}},
      {Listed<SerifOneshot>("serif_oneshot"), {code.Needed(), Word("fade", {"True", "False"})}},
  };
}

}  // namespace RogueLib::Specials
