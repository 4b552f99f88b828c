#include <fmt/args.h>
#include <fmt/format.h>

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

// Tells what replaces the placeholders in the text of an announcement. `places` has one letter for
// each placeholder:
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
constexpr Kind kinds[] = {{BossBeaten, "GRi"},  {DemonCame, "Gs", "屠魔"},
                          {RareFind, "GRi"},    {FieldBossCame, "Gs", "野外首领界面"},
                          {DuelWon, "GOG"},     {Breakthrough, "GO"},
                          {Tribulation, "G"},   {LuckyFind, "GOi"},
                          {WishGranted, "GOi"}, {BossSlain, "GRip"},
                          {Wedding, "RR"},      {NewPupil, "RR"},
                          {PostWon, "GRR"}};

// The table of announcements has only a text about demons. So the texts about two other monsters,
// the heavenly dog and the snow monster, are written here.
std::string Visitor(const TocTextInfos& l) {
  const std::string& who = l.systemParams[1];
  if (who != "1" && who != "2") return l.content;
  const bool isDog = who == "1";
  return (isDog ? "天狗" : "雪妖") +
         TextManager::SetColor(PlainText(l.systemParams[0]), ColorMySelf::Green) +
         (isDog ? "已经来袭，一时间天下黯然失色！众修真者可前往"
                : "出现了，雪人将受到被倾覆的风险！众修真者可前往") +
         TextManager::SetColor(isDog ? "活动→天狗界面" : "庙会→堆雪人界面", ColorMySelf::Orange) +
         (isDog ? "挑战天狗，赶走天狗将获得丰厚奖励。" : "挑战雪妖，赶走雪妖将获得丰厚奖励。");
}

std::string Fill(const std::string& pattern, const Kind& kind, const TocTextInfos& l) {
  fmt::dynamic_format_arg_store<fmt::format_context> values;
  size_t next = 0;
  for (const char place : std::string_view(kind.places)) {
    if (place == 's') {
      values.push_back(TextManager::SetColor(kind.screen, ColorMySelf::Orange));
    } else if (place == 'i') {
      values.push_back(ItemNames(l.itemParams, Ink::Quality));
    } else {
      const std::string text = PlayerName(l.systemParams.at(next++));
      values.push_back(place == 'p'
                           ? text
                           : TextManager::SetColor(text, place == 'G'   ? ColorMySelf::Green
                                                         : place == 'O' ? ColorMySelf::Orange
                                                                        : ColorMySelf::Red));
    }
  }
  return fmt::vformat(pattern, values);
}

}  // namespace

std::string TextManager::GetColorTocTextInfos(const TocTextInfos& l) {
  const Announcement type{l.systemType};
  const PaoMaDengData* row = CsvManager::_instance->paoMaDengData.Find(l.systemType);
  const auto kind = std::ranges::find(kinds, type, &Kind::type);
  try {
    if (type == DemonCame && l.systemParams.size() == 2) return Visitor(l);
    if (row && type == ServerCloses) return SetRedColor(row->content);
    if (row && kind != std::end(kinds)) return Fill(row->content, *kind, l);
  } catch (const std::exception& fault) {
    // The server has sent too few parameters for the table's text, so the server's own text is
    // shown.
    Log::Warning("announcement {}: {}", l.systemType, fault.what());
  }
  return l.content;
}
