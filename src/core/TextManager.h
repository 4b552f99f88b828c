#pragma once

#include <string>
#include <string_view>

#include "core/ClassNew.h"

class InventoryItem;
class Text;

namespace GameServerMessage {
struct TocTextInfos;
}

// Text colours for dark backgrounds. On a light background, labels darken them automatically.
enum class ColorMySelf {
  White,
  Red,
  Orange,
  Green,
  Blue,
  Violet,
  Brown,
  Grey,  // looks green
  Dark,  // looks grey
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

// Puts texts between tags such as <color=#FF9A03>…</color>, which labels can display.
class TextManager : public ClassNew<TextManager> {
 public:
  static std::string SetColor(std::string_view str, ColorMySelf color);
  static std::string SetColor(std::string_view str, std::string_view code);  // such as "FF9A03"
  // Colours a text by an item's quality, from 1 (white) to 8 (dark red, or pink with bChaKan).
  static std::string SetQualityColor(std::string_view str, int quality, bool bChaKan = false);
  static std::string SetRedColor(std::string_view str) { return SetColor(str, ColorMySelf::Red); }
  static std::string SetSize(std::string_view str, int value);
  static std::string Stars(int count, std::string_view star = "★");  // such as ★★★, at most 30
  static std::string SetBindText(const InventoryItem& it);

  // Returns the text of an announcement to all players.
  static std::string GetColorTocTextInfos(const GameServerMessage::TocTextInfos& l);
};
