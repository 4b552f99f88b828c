#include "config/item.h"
#include "config/story.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/home/DongfuChooseListPanel.h"
#include "features/home/XiulianPanel.h"
#include "player/LocalCacheData.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/partner.h"
#include "rules/retreat.h"
#include "rules/years.h"
#include "ui/screen.h"

using namespace GameServerMessage;

// Writes into the player's diary what he has studied and practised.

namespace {

constexpr size_t maxChatNums = 20;

// Returns what the diary calls a practice, as in 你开始闭关 修炼长生.
std::string NameOf(DongfuType kind) {
  static const std::map<DongfuType, const char*> words = {
      {DongfuType::Juling, "布阵聚灵"}, {DongfuType::XiuLian, "修炼长生"},
      {DongfuType::Fuqin, "抚琴"},      {DongfuType::Yinshi, "苦读"},
      {DongfuType::Canwu, "参悟"},      {DongfuType::Liandan, "炼丹"}};
  const auto word = words.find(kind);
  return word == words.end() ? "" : word->second;
}

// Writes into the diary whether the player has learned what he studied.
void TellStudy(const DongfuData& row, const TocDongFuFinish& reply, int seconds) {
  if (reply.errCode == QuorinProto::RET_DONGFU_HAVENOTITEM)
    return XiulianPanel::AddShowText("丢失法决，" + row.name + "没有参悟成功");
  if (seconds < row.canwuHours * 3600)
    return XiulianPanel::AddShowText("闭关时间太短，" + row.name + "没有参悟成功");
  XiulianPanel::AddShowText(fmt::format("恭喜出关，你闭关 {} 天", seconds / secondsPerDay));
  XiulianPanel::AddShowText("闭关结束 你成功参悟了 " +
                            TextManager::SetColor(row.name, ColorMySelf::Orange));
}

// Writes what practising has brought. The heading comes last, since the newest line is at the top.
void TellPractice(const DongfuData& row, const TocDongFuFinish& reply, int seconds) {
  const std::vector<CmdPropType> stats =
      reply.props ? reply.props->propTypes : std::vector<CmdPropType>{};
  for (const CmdPropType stat : stats)
    XiulianPanel::AddShowText(ToolManager::GetCmdPropTypeAndValue(stat, *reply.props));
  for (const ItemInfo& item : reply.itemRewards) {
    const Inventory* kind = Tables().inventory.Find(item.id);
    if (kind) XiulianPanel::AddShowText(fmt::format("{}+ {}", kind->name, item.count));
  }
  if (stats.empty() && reply.itemRewards.empty())
    XiulianPanel::AddShowText("闭关时间太短，并没有获得任何收获");
  XiulianPanel::AddShowText(
      fmt::format("恭喜出关，你闭关 {} 天，获得收益如下：", seconds / secondsPerDay));
  const std::string practice = row.type == DongfuType::XiuLian ? "修炼" : NameOf(row.type);
  XiulianPanel::AddShowText(TextManager::SetColor(practice + " 闭关结束", ColorMySelf::Orange));
}

void CloseChoices(int study) {
  if (XiulianPanel::_instance) XiulianPanel::_instance->UpdateShow();
  if (DongfuChooseListPanel::_instance) DongfuChooseListPanel::_instance->CloseAfter(study);
}

}  // namespace

void XiulianPanel::AddShowText(const std::string& newWord) {
  auto& lines = LocalCacheData::dongfuStrList;
  if (lines.size() >= maxChatNums) lines.erase(lines.begin());
  lines.push_back(newWord);
  LocalCacheData::SaveSoon(LocalCacheData::SaveDongFu);
  if (_instance) _instance->ShowDiary();
}

// Shows the newest line at the top, without the empty lines that follow it in the diary.
void XiulianPanel::ShowDiary() {
  const auto& lines = LocalCacheData::dongfuStrList;
  std::vector<std::string> shown(lines.rbegin(), lines.rend());
  const auto newest = std::ranges::find_if(shown, [](const auto& line) { return !line.empty(); });
  shown.erase(shown.begin(), newest);
  // A text without letters has no height, so an empty line is shown as a blank.
  diary.Fill(shown,
             [](Text& text, const std::string& line) { text.Set(line.empty() ? " " : line); });
  diary.ScrollToTop();
  deleteinfoBtn.SetActive(lines.size() > 1);  // a single line is only a greeting
}

void XiulianPanel::OnDeleteInfoBtnClick() {
  if (LocalCacheData::dongfuStrList.size() < 2) return;
  LocalCacheData::dongfuStrList.clear();
  LocalCacheData::SaveDongFu();
  MessageManger::Show("道友，您遗忘了之前的闭关记忆。");
  ShowDiary();
}

void XiulianPanel::ShowLearnText(int dongfuID) {
  AddShowText("你开始参悟 " + Tables().dongfuData[dongfuID].name);
  AddShowText(TextManager::SetRedColor("你开始闭关 "));
  AddShowText("");
}

// Writes that the player begins to practise something.
void XiulianPanel::ShowShiwuText(int dongfuID) {
  const DongfuData& row = Tables().dongfuData[dongfuID];
  AddShowText(row.word);
  const ShiciData* poem = Tables().shiciData.Find(dongfuID);
  if (poem && row.type == DongfuType::Yinshi)
    AddShowText(TextManager::SetColor(poem->desc, ColorMySelf::Grey));
  AddShowText(TextManager::SetRedColor("你开始闭关 " + NameOf(row.type)));
  AddShowText("");
}

// Writes what the player has learned or gained by a study or practice that he has just ended.
void XiulianPanel::ShowJiesuanText(const TocDongFuFinish& reply) {
  if (!reply.finishInfo) return;
  const TocUpdateDongFuCanWuInfo& info = *reply.finishInfo;
  const DongfuData& row = Tables().dongfuData[info.id];
  // startTime02 is when the study ended, or 0 if it ends now. Skipped time (addTime) counts, too.
  const int seconds = info.startTime02
                          ? info.startTime02 + info.addTime - info.startTime
                          : Elapsed({.startTime = info.startTime, .addTime = info.addTime});
  if (info.bIsLearn)
    TellStudy(row, reply, seconds);
  else
    TellPractice(row, reply, seconds);
  AddShowText("");
}

void LogicModel::STocDongFuLearn(const TocDongFuLearn& reply) {
  if (!reply.bSuccess) return;
  CloseChoices(reply.id);
  XiulianPanel::ShowLearnText(reply.id);
}

void LogicModel::STocDongFuCanWu(const TocDongFuCanWu& reply) {
  if (!reply.bSuccess) return;
  CloseChoices(reply.id);
  XiulianPanel::ShowShiwuText(reply.id);
}

// The player has paid for a dream, which skips hours of his study. Ends the study if it's complete.
void LogicModel::STocDongFuQuick(const TocDongFuQuick& reply) {
  if (!reply.bSuccess) return;
  MessageManger::Show(fmt::format("时光匆匆，从睡梦中溜走，你加速了{}个小时", hoursOfDream));
  if (XiulianPanel::_instance) {
    XiulianPanel::_instance->UpdateShow();
    XiulianPanel::_instance->Shine();
  }
  const auto& queues = Player().dongFuCanWuInfo->infos;
  if (reply.duilieID < 0 || reply.duilieID >= std::ssize(queues)) return;
  if (XiulianPanel::IsStudied(queues[size_t(reply.duilieID)])) CTosDongFuFinish(reply.duilieID);
}

void LogicModel::STocDongFuFinish(const TocDongFuFinish& reply) {
  if (XiulianPanel::_instance) XiulianPanel::_instance->UpdateShow();
  XiulianPanel::ShowJiesuanText(reply);
}

// The player has paid for an epiphany, which may skip hours of his study. An hour is called a year.
void LogicModel::STocDongfuDunWu(const TocDongfuDunWu& reply) {
  if (!reply.bSuccess) return;
  if (reply.result == Epiphany::Nothing) {
    MessageManger::Show("顿悟失败，灵气溃散！");
  } else if (reply.result == Epiphany::Progress) {
    XiulianPanel::AddShowText(fmt::format("顿悟成功，修炼进度+{}年", hoursOfEpiphany));
  } else {
    XiulianPanel::AddShowText("冥冥中，你仿佛悟到了什么！");
    XiulianPanel::AddShowText(fmt::format("修炼进度+{}年", hoursOfGreatEpiphany));
  }
  if (!XiulianPanel::_instance) return;
  XiulianPanel::_instance->UpdateShow();
  if (reply.result != Epiphany::Nothing) XiulianPanel::_instance->Shine();
}
