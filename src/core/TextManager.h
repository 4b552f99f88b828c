#pragma once

#include <string>
#include <string_view>

#include "core/ClassNew.h"

class InventoryItem;
class Text;

namespace GameServerMessage {
struct TocTextInfos;
}

// The colours of the game's texts, which were chosen for a dark background. Labels adapt them to
// their own.
enum class ColorMySelf {
  White,
  Red,
  Orange,
  Green,
  Blue,
  Violet,
  Brown,
  Grey,  // in fact a green
  Dark,  // in fact a grey
  SkyBlue,
  Pink,
  VioletRed,
  Battle_Base,
  Battle_Green,
  Battle_Pink,
  Battle_Yellow,
  Battle_Blue,
  Battle_Red,
  Battle_Orange,
  FuQI_Orange,
  MenuBtnUnActive,
  SanXian,
};

// Puts the tags around texts that give them their colours and sizes.
class TextManager : public ClassNew<TextManager> {
 public:
  static std::string SetColor(std::string_view str, ColorMySelf color);
  static std::string SetColor(std::string_view str, std::string_view code);  // "FF9A03"
  // Colours a text by the quality of an item, from 1 to 8: white, blue, green, violet, orange, red,
  // gold, dark red. On another player's item the last one is pink.
  static std::string SetQualityColor(std::string_view str, int quality, bool bChaKan = false);
  static std::string SetRedColor(std::string_view str) { return SetColor(str, ColorMySelf::Red); }
  static std::string SetSize(std::string_view str, int value);
  // Returns so many stars, but never more than a line holds: ★★★
  static std::string Stars(int count, std::string_view star = "★");
  static std::string SetBindText(const InventoryItem& it);

  // Returns the text of an announcement to all players.
  static std::string GetColorTocTextInfos(const GameServerMessage::TocTextInfos& l);
};
