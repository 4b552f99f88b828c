/*
 * Turns ranks, unit types and colour codes into what the interface displays, and cleans up
 * strings. All functions are static and share no state, so they can be called in any order. A
 * colour travels as six hexadecimal digits without #, because SetTextColor and CreateColor put the
 * # in front themselves. The lookups answer an unknown rank or unit with a default, not with an
 * error.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/Color.h"

namespace Varne {

struct UITextColor {
  static constexpr const char *S_Color_Red = "ff0000", *S_Color_Orange = "ff7f00",
                              *S_Color_Yellow = "ffff00", *S_Color_Green = "00ff00",
                              *S_Color_Blue = "48D1CC", *S_Color_White = "ffffff",
                              *S_Color_Black = "000000", *S_Color_Gray = "c2c2c2",
                              *S_Color_LittleGray = "E8E8E8", *S_Color_Purple = "c703ff",
                              *S_Color_Golden = "daa520", *S_Color_LightBlue = "0099ff",
                              *S_Color_Pink = "FF00FF", *S_Color_Player = "FFBA00",
                              *S_Color_Title = "fff3c3", *S_Color_Normal = "dfbb7d",
                              *S_Color_Title1 = "FFA500", *S_Color_Normal1 = "90EE90",
                              *S_Color_Fight = "f57f00", *S_Color_DeepRed = "e50202",
                              *S_Color_ActorName = "009a0e", *S_Color_World = "e7d595",
                              *S_Color_Map = "ff7e00", *S_Color_Clan = "00d4d7",
                              *S_Color_Team = "ce3b79", *S_Color_System = "d72800",
                              *S_Color_ChatTitle = "f57f00", *S_Color_ChatProp = "dfbb81";

  // "ff0000" and "Hi" give <color=#ff0000>Hi</color>. The text is inserted as it is, so tags in it
  // stay tags.
  static std::string SetTextColor(std::string_view color, std::string_view text);
  // Skips leading spaces and reads at most six characters: " ff7f00aa" counts as ff7f00.
  static Color CreateColor(std::string_view strColor);  // black when the text is no colour
};

// Colours and pictures for the ranks of items, from 1 to 5. All others are white.
struct GoodsRank {
  static const char* GetGoodsColor(int nRank);
  // Accepts a single digit: "3" gives ff7f00, like rank 3, while "12" and an empty text give
  // white.
  static const char* GetGoodsColor(std::string_view strRank);
  // The ids don't rise with the rank: 2 gives 11211 and 3 gives 11210. Other ranks give 0.
  static int GetResIdByGoodsRank(int rank);
  static const char* GetRankString(int rank) { return rank == 0 ? "1" : ""; }
  static const char* GetPetRankString(int rank) { return GetRankString(rank); }
};

// The range for fonts lies inside the range for all UI resources, and both ends belong to it.
struct UIResIdField {
  static constexpr uint32_t MIN_UI_RESOURCE_ID = 70000, MAX_UI_RESOURCE_ID = 70499,
                            MIN_UI_FONT_RES_ID = 70200, MAX_UI_FONT_RES_ID = 70299;
  static bool IsDynamicUIResource(uint32_t /*resId*/) { return true; }
  static bool IsDynamicUIFontResource(uint32_t resId) {
    return resId >= MIN_UI_FONT_RES_ID && resId <= MAX_UI_FONT_RES_ID;
  }
  static const char* GetDynamicUIResouceTypeString(uint32_t /*resId*/) { return "1"; }
};

// Vitality and Prestige have no icon, so GetUnitIcon returns an empty text for them.
enum class eUI_UnitType { Ware = 1, Gift, Honor, Gold, Vitality, Prestige };
struct sUI_UnitIcon {
  static const char* GetUnitIcon(eUI_UnitType type);
};

// Both functions change the string that they are given.
struct StringHelper {
  // Removes the characters whose bool is true: \r, tab, space, \n, "<", ">" and quotation marks.
  static void Strip(std::string& strOut, bool bR, bool bT, bool bSpace, bool bN, bool bLK, bool bRK,
                    bool bC);
  static void StandardPath(std::string& strPath);
};

}  // namespace Varne
