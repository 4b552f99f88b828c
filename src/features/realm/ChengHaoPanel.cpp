#include "features/realm/ChengHaoPanel.h"

#include "config/cultivationrows.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/realm/realm.h"
#include "features/realm/titletexts.h"
#include "player/records/dress.h"
#include "player/state/Find.h"
#include "protocol/welfare.h"
#include "rules/quality.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;

namespace {

int SecondsLeft(const ChenghaoItem& title) {
  return title.activeTime + title.chenghaoData->lastTime - Main::_instance->GetGameServerTime();
}

// Returns whether the player has this title now and loses it after some time.
bool IsForATime(const ChenghaoItem& title) {
  return title.isActive && title.chenghaoData->lastTime > 0;
}

}  // namespace

// Returns the picture of a title: its emblem on silk.
static std::string PictureOf(const ChenghaoData& title) {
  return fmt::format("honour {} {}", int{Quality::Orange}, title.name);
}

// Shows a title (称号). Some are only valid for a time.
void ChenghaoItemUI::SetInfo(const Shared<ChenghaoItem>& title) {
  icon.SetPicture(PictureOf(*title->chenghaoData));
  nameText.SetText(title->chenghaoData->name);
  itemMask.SetActive(!title->isActive);
  equipTips.SetActive(title->isDressd);
  leftTimeText.SetActive(IsForATime(*title));
  if (!IsForATime(*title)) return;
  const int minutesLeft = std::max(SecondsLeft(*title), 0) / 60;
  leftTimeText.SetText("{}小时 {}分后到期", minutesLeft / 60, minutesLeft % 60);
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

// Lists the titles (称号) that the player can earn and wear.
void ChengHaoPanel::UpdateShow() {
  std::vector<Shared<ChenghaoItem>> listed;  // in the order of the table
  for (const auto [id, row] : Tables().chenghaoData)
    if (const auto title = Find(Player().chenghaoItem, id)) listed.push_back(title);
  if (!Player().chenghaoItem.contains(chosen)) chosen = listed.empty() ? 0 : listed[0]->id;
  titles.Fill(listed, [this](ChenghaoItemUI& item, const Shared<ChenghaoItem>& title) {
    item.SetInfo(title);
    item.SetChosen(title->id == chosen);
  });
  noneText.SetActive(listed.empty());
  ShowWorn();
  if (chosen) ShowChosen(*Player().chenghaoItem.at(chosen));
  ReportExpired();
}

void ChengHaoPanel::OnTitleTap(Shared<ChenghaoItem> title) {
  isTapped = true;
  Choose(title->id);
}

// Shows the title that the player wears, and the skills that it gives him.
void ChengHaoPanel::ShowWorn() {
  const Shared<ChenghaoItem>& worn = Player().dressChenghaoItem;
  const bool wearsOne = worn && worn->chenghaoData;
  titleChenghaoIcon.SetActive(wearsOne);
  if (!wearsOne) return titleProInfoText.SetText(TextManager::SetRedColor("尚未装备称号"));
  titleChenghaoIcon.SetPicture(PictureOf(*worn->chenghaoData));
  wornName.SetText(worn->chenghaoData->name);
  // `zero` is for the 0 that titles without skills have in the table, `none` for an empty list.
  const std::string noSkills = TextManager::SetQualityColor("无", Quality::White);
  titleProInfoText.SetText(TitleSkills(*worn->chenghaoData, /*zero=*/noSkills, /*none=*/"无\n"));
}

// Shows what the selected title brings, and how the player earns it.
void ChengHaoPanel::ShowChosen(const ChenghaoItem& title) {
  const ChenghaoData& row = *title.chenghaoData;
  addProInfoText.SetText(TitleEffect(row));
  equipProinfoText.SetText("佩戴效果：" + TitleSkills(row, /*zero=*/"无", /*none=*/"无"));
  getConditionText.SetText(
      row.desc + (title.isActive ? TextManager::SetQualityColor("（已激活）", Quality::Green)
                                 : TextManager::SetRedColor("（尚未激活）")));
}

// Reports each expired title once to the server, which then takes it from the player.
void ChengHaoPanel::ReportExpired() {
  for (const auto& [id, title] : Player().chenghaoItem) {
    const bool hasExpired = title->chenghaoData && IsForATime(*title) && SecondsLeft(*title) <= 0;
    if (!hasExpired) continue;
    const bool isNew = ended.insert({id, title->activeTime}).second;
    if (isNew) Model().CTosChengHaoOp(id, VQDRESSOPTYPE_UNACTIVE);
  }
}

std::string ChengHaoPanel::WhyNotWearable() const {
  const auto title = Find(Player().chenghaoItem, chosen);
  if (!title || !title->isActive) return "称号未激活，无法佩戴";
  return title->isDressd ? "正佩戴着这个称号" : "";
}

void ChengHaoPanel::OnEquipBtnClick() {
  Model().CTosChengHaoOp(chosen, VQDRESSOPTYPE_DRESSON);
}

// Tells the player that he has earned, put on or lost a title.
void LogicModel::STocChengHaoOp(const TocChengHaoOp& reply) {
  const ChenghaoData* row = Tables().chenghaoData.Find(reply.id);
  const std::string name = row ? row->name : "";
  if (!reply.bSuccess) return MessageManger::Show("称号操作错误：" + name);
  const auto title = Find(Player().chenghaoItem, reply.id);
  if (!title || reply.opType == VQDRESSOPTYPE_DRESSOFF) return;
  if (reply.opType == VQDRESSOPTYPE_ACTIVE) {
    if (!title->isActive) return;  // after a lost connection, it may be over before this arrives
    MessageManger::Show("称号 " + name + " 激活成功");
  }
  if (reply.opType == VQDRESSOPTYPE_DRESSON) MessageManger::Show("佩戴成功");
  if (reply.opType == VQDRESSOPTYPE_UNACTIVE) MessageManger::Show("称号 " + name + " 已到期，失效");
  if (ChengHaoPanel::_instance) ChengHaoPanel::_instance->ShowNews(reply.id);
}

void RegisterTitles() {
  MyLauncher::Add<ChengHaoPanel>("ChengHaoPanel", "称号");
  OnItemUse(InfoType::Chenghao, [](const auto& it) {
    Model().CTosChengHaoOp(ValueOf(*it->invetory), VQDRESSOPTYPE_ACTIVE);
    return ItemUsed::Done;
  });
}
