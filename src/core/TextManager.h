#pragma once

#include <string>
#include <string_view>

#include "core/ClassNew.h"

class InventoryItem;
class Text;

namespace GameServerMessage {
struct TocTextInfos;
}

// The colours of the game's texts. They suit a dark ground; labels turn them into pigments.
enum class ColorMySelf {
  White,
  Red,
  Orange,
  Green,
  Blue,
  Violet,
  Brown,
  Grey,  // a green
  Dark,  // the grey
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
  // By the quality of an item, from 1 to 8: white, blue, green, violet, orange, red, gold, dark
  // red. On another player's item the last one is pink.
  static std::string SetQualityColor(std::string_view str, int quality, bool bChaKan = false);
  static std::string SetRedColor(std::string_view str) { return SetColor(str, ColorMySelf::Red); }
  static std::string SetSize(std::string_view str, int value);
  // ★★★, and never more than a line may hold.
  static std::string Stars(int count, std::string_view star = "★");
  static std::string SetBindText(const InventoryItem& it);

  // What the server announces to everybody.
  static std::string GetColorTocTextInfos(const GameServerMessage::TocTextInfos& l);
};
