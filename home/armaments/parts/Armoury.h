#pragma once

// This folder has what the armament screens are made of. Here are the small steps that all of them
// take.

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "account/Records.h"
#include "engine/stream/Stream.h"
#include "home/vorns/cells/View.h"
#include "services/widgets/lists/RowsInSight.h"

class Armament;
class FrameOption;
struct Ability;

namespace armoury {

using Arm = std::shared_ptr<Armament>;

// --- the account; the server's answers replace records, so all goes by ids ---
Arm Owned(int64_t id);      // none when the player does not own it
bool CanSpare(int64_t id);  // it is owned, and neither locked nor in an equip set
void Lose(int64_t id);

// --- addresses and headers of frames ---
std::string Query(const FrameOption& opt, const std::string& key, const std::string& absent = "");
Arm OwnedByQuery(const FrameOption& opt, const std::string& key);
// The place of `word` among `names`, in any letter case. Throws when it is none of them.
int32_t IndexOfName(std::span<const std::string_view> names, std::string_view word);
void SetHeader(FrameOption& opt, std::string_view titleCode, std::string_view infoCode);

// --- what the name of the pressed button, or of its row, has behind the colon; else they throw ---
std::string PressedKey();
int64_t PressedId();
int32_t PressedSlot();

// --- drawing ---
std::vector<RowsInSight::Entry> RowsOf(const Records<Armament>& arms);  // named "Armament:ID"
void SetFilterButton(engine::Button& button, bool isSet, const std::string& spriteWhenSet);
// Once it is subscribed to. `owner` holds the atlas.
engine::Stream<engine::Unit> LoadLargePicture(view::Sprite sprite, const Armament& arm,
                                              engine::SceneObject& owner);

std::string LevelText(const Ability& ability);  // "3/10", and a word for the highest level
std::string EffectText(const Ability& ability);

}  // namespace armoury
