#pragma once

// The ten ailments. Each has three kinds: the plain one, which respects protections; a forced one,
// which rolls "rate" to ignore them; and a brave one, which is the forced one from "need_brave" on.

#include <array>

#include "dungeon/specials/kinds/Kind.h"

namespace RogueLib::Specials {

class Ailment : public Kind {
 public:
  struct Row {
    std::array<std::string_view, 3> protections;  // asked in this order
    bool sparesSleepingPlayer;

    // At the target.
    std::string_view effect;
    std::string_view sound;
    Message message;

    // Along the path; nothing is shown without a panel.
    std::string_view pathEffect;
    std::string_view bravePathEffect;
    std::string_view panel = kFloorFlash;

    float delay = 0.2f;
  };

  const Row& row;

  void EffectToCharacter(CharacterData& target) override;
  void ShowEffect() override;

 protected:
  explicit Ailment(const Row& ailment) : row(ailment) {}

  bool IsResistedBy(CharacterData& target) const;
  void Announce(const CharacterData& target) const;
  virtual void Inflict(CharacterData& target) = 0;
};

class Poison : public Ailment {
 public:
  Poison();
  void Inflict(CharacterData& target) override;
};

class Confuse : public Ailment {
 public:
  Confuse();
  void Inflict(CharacterData& target) override;
};

class Hallucinatory : public Ailment {
 public:
  Hallucinatory();
  void EffectToCharacter(CharacterData& target) override;
  void Inflict(CharacterData& target) override;
};

class Bind : public Ailment {
 public:
  Bind();
  void Inflict(CharacterData& target) override;
};

class Sleep : public Ailment {
 public:
  Sleep();
  void Inflict(CharacterData& target) override;
};

class SleepParalysis : public Ailment {
 public:
  SleepParalysis();
  void Inflict(CharacterData& target) override;
};

class Rust : public Ailment {
 public:
  explicit Rust(std::string_view sound = {});
  void Inflict(CharacterData& target) override;

 private:
  std::string_view sound_;
};

class Silence : public Ailment {
 public:
  Silence();
  void Inflict(CharacterData& target) override;
};

class Blind : public Ailment {
 public:
  Blind();
  void Inflict(CharacterData& target) override;
};

class Slow : public Ailment {
 public:
  Slow();
  void Inflict(CharacterData& target) override;
};

}  // namespace RogueLib::Specials
