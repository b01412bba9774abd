#pragma once

// The scenes of the game, by the names that the layouts below content/resources/Scenes/ have.

namespace scenes {

inline constexpr const char* kStart = "00_Initialize";
inline constexpr const char* kTitle = "01_Title";
inline constexpr const char* kHome = "02_Home";
inline constexpr const char* kDungeon = "03_Game";
inline constexpr const char* kResult = "04_Result";
inline constexpr const char* kBattle = "05_Pvp";

}  // namespace scenes
