/*
 * Makes small changes to objects found by path: their visibility, their text, their place or the
 * language of their sprite. The LocalizeSprite that takes an object does the work for all four
 * localizing methods; the others find that object by its path or walk through everything below it.
 */
#include "services/edition/pqSceneModifier.h"

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "foundation/locale/pqLocalization.h"
#include "foundation/text/Text.h"

void pqSceneModifier::ShowObject(Object& root, Paths paths, bool show) {
  for (const auto& path : paths) {
    if (Object* found = root.Find(path)) found->SetActive(show);
  }
}

void pqSceneModifier::RemoveLabel(Object& root, Paths paths) {
  for (const auto& path : paths) {
    const Object* found = root.Find(path);
    if (auto* label = found ? found->Get<engine::Label>() : nullptr) label->SetText("");
  }
}

void pqSceneModifier::SwapObject(Object& root, std::span<const Pair> pairs) {
  for (const auto& [firstPath, secondPath] : pairs) {
    Object* first = root.Find(firstPath);
    Object* second = root.Find(secondPath);
    // With one of the two missing, the other stays where it is.
    if (!first || !second) continue;
    // Places are relative to the parent, so a pair trades places on the screen only if both have
    // the same parent or parents that are placed alike.
    const engine::Vector3 place = first->LocalPosition();
    first->SetLocalPosition(second->LocalPosition());
    second->SetLocalPosition(place);
  }
}

void pqSceneModifier::LocalizeSprite(Object* object, std::string_view suffix) {
  auto* sprite = object ? object->Get<engine::Sprite>() : nullptr;
  if (!sprite || !sprite->GetAtlas()) return;
  std::string candidate = sprite->SpriteName();
  // A given suffix is appended as it is and must bring its own underscore. The language's gets one
  // and is put in lower case, so a suffix "EN" turns "start" into "start_en".
  if (!suffix.empty()) {
    candidate += suffix;
  } else if (pqLocalization::IsValidLocale()) {
    candidate += "_" + AsciiLower(pqLocalization::CurrentLocaleInfo().Suffix);
  }
  // Without a suffix or a valid locale the candidate is still the old name. A second run would
  // look for "start_en_en" and, unless the atlas has that, change nothing.
  if (sprite->GetAtlas()->Has(candidate)) sprite->SetSpriteName(candidate);
}

void pqSceneModifier::LocalizeSprite(Object& root, std::string_view path, std::string_view suffix) {
  LocalizeSprite(root.Find(path), suffix);
}

void pqSceneModifier::LocalizeChildSprite(Object* object, std::string_view suffix) {
  if (!object) return;
  object->Visit([suffix](Object& below) {
    LocalizeSprite(&below, suffix);
    return true;
  });
}

void pqSceneModifier::LocalizeChildSprite(Object& root, std::string_view path,
                                          std::string_view suffix) {
  LocalizeChildSprite(root.Find(path), suffix);
}
