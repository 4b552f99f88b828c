#include "features/realm/ChengHaoPanel.h"

#include "config/cultivationrows.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/realm/realm.h"
#include "features/realm/titletexts.h"
#include "player/records/dress.h"
#include "protocol/welfare.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;

namespace {

constexpr int quality = 5;  // of the titles' icons

int SecondsLeft(const ChenghaoItem& title) {
  return title.activeTime + title.chenghaoData->lastTime - Main::_instance->GetGameServerTime();
}

bool IsForATime(const ChenghaoItem& title) {
  return title.isActive && title.chenghaoData->lastTime > 0;
}

}  // namespace

void ChenghaoItemUI::SetInfo(const Shared<ChenghaoItem>& title) {
  icon.SetItem(title->chenghaoData->name, quality);
  nameText.SetText(title->chenghaoData->name);
  itemMask.SetActive(!title->isActive);
  equipTips.SetActive(title->isDressd);
  leftTimeText.SetActive(IsForATime(*title));
  if (!IsForATime(*title)) return;
  const int left = std::max(SecondsLeft(*title), 0);
  leftTimeText.SetText("{}小时 {}分后到期", left / 3600, left % 3600 / 60);
}

void ChengHaoPanel::OnCreate() {
  UpdateOn({PlayerChange::Characters});
}

void ChengHaoPanel::Show() {
  chosen = 0;
  isTapped = false;
  ended.clear();  // a request may have been lost with the connection
  SinglePanel::Show();
}

void ChengHaoPanel::ShowNews(int id) {
  if (!isTapped) Choose(id);
}

void ChengHaoPanel::Choose(int id) {
  chosen = id;
  UpdateShow();
}

void ChengHaoPanel::UpdateShow() {
  std::vector<Shared<ChenghaoItem>> owned;
  for (const auto [id, row] : Tables().chenghaoData)
    if (const auto title = Player().chenghaoItem.find(id); title != Player().chenghaoItem.end())
      owned.push_back(title->second);
  if (!Player().chenghaoItem.contains(chosen)) chosen = owned.empty() ? 0 : owned[0]->id;

  titles.Fill(owned, [this](ChenghaoItemUI& item, const Shared<ChenghaoItem>& title) {
    item.SetInfo(title);
    item.SetChosen(title->id == chosen);
  });
  noneText.SetActive(owned.empty());
  ShowWorn();
  if (chosen) ShowChosen(*Player().chenghaoItem.at(chosen));
  AskToEnd();
}

void ChengHaoPanel::OnTitleTap(Shared<ChenghaoItem> title) {
  isTapped = true;
  Choose(title->id);
}

void ChengHaoPanel::ShowWorn() {
  const Shared<ChenghaoItem>& worn = Player().dressChenghaoItem;
  const bool wearsOne = worn && worn->chenghaoData;
  titleChenghaoIcon.SetActive(wearsOne);
  if (!wearsOne) return titleProInfoText.SetText(TextManager::SetRedColor("尚未装备称号"));
  wornName.SetText(worn->chenghaoData->name);
  titleProInfoText.SetText(
      TitleSkills(*worn->chenghaoData, TextManager::SetQualityColor("无", 1), "无\n"));
}

void ChengHaoPanel::ShowChosen(const ChenghaoItem& title) {
  const ChenghaoData& row = *title.chenghaoData;
  addProInfoText.SetText(TitleEffect(row));
  equipProinfoText.SetText("佩戴效果：" + TitleSkills(row, "无", "无"));
  getConditionText.SetText(row.desc + (title.isActive
                                           ? TextManager::SetQualityColor("（已激活）", 3)
                                           : TextManager::SetRedColor("（尚未激活）")));
}

// Reports expired titles to the server. `ended` prevents repeated reports, because this function
// runs with every redraw.
void ChengHaoPanel::AskToEnd() {
  for (const auto& [id, title] : Player().chenghaoItem)
    if (title->chenghaoData && IsForATime(*title) && SecondsLeft(*title) <= 0 &&
        ended.insert({id, title->activeTime}).second)
      Model().CTosChengHaoOp(id, VQDRESSOPTYPE_UNACTIVE);
}

std::string ChengHaoPanel::WhyNot() const {
  const auto title = Player().chenghaoItem.find(chosen);
  if (title == Player().chenghaoItem.end() || !title->second->isActive)
    return "称号未激活，无法佩戴";
  return title->second->isDressd ? "正佩戴着这个称号" : "";
}

void ChengHaoPanel::OnEquipBtnClick() {
  Model().CTosChengHaoOp(chosen, VQDRESSOPTYPE_DRESSON);
}

void LogicModel::STocChengHaoOp(const TocChengHaoOp& reply) {
  const ChenghaoData* row = Tables().chenghaoData.Find(reply.id);
  const std::string name = row ? row->name : "";
  if (!reply.bSuccess) return MessageManger::Show("称号操作错误：" + name);
  const auto title = Player().chenghaoItem.find(reply.id);
  if (title == Player().chenghaoItem.end()) return;
  // After a lost connection, the message comes late. The title may be over by then.
  if (reply.opType == VQDRESSOPTYPE_ACTIVE && !title->second->isActive) return;
  if (reply.opType == VQDRESSOPTYPE_ACTIVE) MessageManger::Show("称号 " + name + " 激活成功");
  if (reply.opType == VQDRESSOPTYPE_DRESSON) MessageManger::Show("佩戴成功");
  if (reply.opType == VQDRESSOPTYPE_UNACTIVE) MessageManger::Show("称号 " + name + " 已到期，失效");
  if (ChengHaoPanel::_instance && reply.opType != VQDRESSOPTYPE_DRESSOFF)
    ChengHaoPanel::_instance->ShowNews(reply.id);
}

void RegisterTitles() {
  MyLauncher::Add<ChengHaoPanel>("ChengHaoPanel", "称号");
  OnItemUse(InfoType::Chenghao, [](const auto& it) {
    Model().CTosChengHaoOp(ValueOf(*it->invetory), VQDRESSOPTYPE_ACTIVE);
    return ItemUsed::Done;
  });
}
