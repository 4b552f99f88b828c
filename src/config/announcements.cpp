#include <fmt/args.h>

#include "config/csvmanager.h"
#include "config/interface.h"
#include "config/itemnames.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "protocol/lines.h"
#include "protocol/welfare.h"

using GameServerMessage::TocTextInfos;

namespace {

// What replaces the placeholders in an announcement. `places` has one letter for each of them:
//
//   G, O, R, p  a parameter from the server, in green, orange, red or without colour
//   i           the list of items
//   s           the name of the panel `screen`
struct Kind {
  Announcement type;
  const char* places;
  const char* screen = "";
};
using enum Announcement;
constexpr Kind kinds[] = {{BossBeaten, "GRi"},  {MonsterCame, "Gs", "屠魔"},
                          {RareFind, "GRi"},    {FieldBossCame, "Gs", "野外首领界面"},
                          {DuelWon, "GOG"},     {Breakthrough, "GO"},
                          {Tribulation, "G"},   {LuckyFind, "GOi"},
                          {WishGranted, "GOi"}, {BossSlain, "GRip"},
                          {Wedding, "RR"},      {NewPupil, "RR"},
                          {PostWon, "GRR"}};

// The table has only a text about demons, so those about the heavenly dog and the snow monster are
// written here. Their first parameter is the monster's name, the second its kind.
std::string MonsterArrivalText(const TocTextInfos& info) {
  const std::string name =
      TextManager::SetColor(PlainText(info.systemParams.at(0)), ColorMySelf::Green);
  const std::string& kind = info.systemParams.at(1);
  const bool isHeavenlyDog = kind == "1", isSnowMonster = kind == "2";
  if (isHeavenlyDog)
    return fmt::format(
        "天狗{}已经来袭，一时间天下黯然失色！众修真者可前往{}挑战天狗，赶走天狗将获得丰厚奖励。",
        name, TextManager::SetColor("活动→天狗界面", ColorMySelf::Orange));
  if (isSnowMonster)
    return fmt::format(
        "雪妖{}出现了，雪人将受到被倾覆的风险！众修真者可前往{}挑战雪妖，赶走雪妖将获得丰厚奖励。",
        name, TextManager::SetColor("庙会→堆雪人界面", ColorMySelf::Orange));
  return info.content;
}

// Colours a parameter. `place` is one of the letters in Kind::places.
std::string Coloured(const std::string& parameter, char place) {
  if (place == 'G') return TextManager::SetColor(parameter, ColorMySelf::Green);
  if (place == 'O') return TextManager::SetColor(parameter, ColorMySelf::Orange);
  if (place == 'R') return TextManager::SetColor(parameter, ColorMySelf::Red);
  return parameter;
}

// Replaces each {} in the pattern by what its letter in `kind.places` stands for. Parameters can be
// names that players have chosen, so PlayerName makes them safe.
std::string Fill(const std::string& pattern, const Kind& kind, const TocTextInfos& info) {
  constexpr char nameOfPanel = 's', listOfItems = 'i';
  fmt::dynamic_format_arg_store<fmt::format_context> values;
  size_t nextParameter = 0;
  for (const char place : std::string_view(kind.places)) {
    if (place == nameOfPanel)
      values.push_back(TextManager::SetColor(kind.screen, ColorMySelf::Orange));
    else if (place == listOfItems)
      values.push_back(ItemNames(info.itemParams, Ink::Quality));
    else
      values.push_back(Coloured(PlayerName(info.systemParams.at(nextParameter++)), place));
  }
  return fmt::vformat(pattern, values);
}

}  // namespace

// Returns the text of an announcement from the server, with its colours.
std::string TextManager::GetColorTocTextInfos(const TocTextInfos& info) {
  const Announcement type{info.systemType};
  const PaoMaDengData* row = CsvManager::_instance->paoMaDengData.Find(info.systemType);
  const auto kind = std::ranges::find(kinds, type, &Kind::type);
  // These two monsters are announced like demons, but a second parameter says what has come.
  const bool isDogOrSnowMonster = type == MonsterCame && info.systemParams.size() == 2;
  try {
    if (isDogOrSnowMonster) return MonsterArrivalText(info);
    if (row && type == ServerCloses) return SetRedColor(row->content);
    if (row && kind != std::end(kinds)) return Fill(row->content, *kind, info);
  } catch (const std::exception& fault) {
    // There are too few parameters for the table's text, so the server's own text is shown.
    Log::Warning("announcement {}: {}", info.systemType, fault.what());
  }
  return info.content;
}
