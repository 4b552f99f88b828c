#include "features/palace/BuildingPage.h"

#include "config/counted.h"
#include "config/home.h"
#include "config/item.h"
#include "features/palace/grounds.h"
#include "player/records/palacerecords.h"
#include "rules/quality.h"
#include "ui/screen.h"

// Returns the level whose price is shown: the one after `row` or, at the top, `row` itself.
static const JIanZaoData& PricedLevel(const JIanZaoData& row) {
  const JIanZaoData* next = Tables().jianzaodata.Find(row.NextID);
  return next ? *next : row;
}

// Shows one part of the price of the next level: anima, spirit stones, or the item with this index
// in the price. `row` is the building's present level.
void XiaoHaoItem::SetInfo(const JIanZaoData& row, int index) {
  const JIanZaoData& target = PricedLevel(row);
  int64_t held = 0, needed = 0;
  if (index == Anima) {
    name.SetText("灵气：");
    icon.SetItem("灵气", Quality::Blue);
    held = Player().daochangAnima;
    // animaValue is what the building occupies in all, so only the difference is needed.
    needed = target.animaValue - row.animaValue;
  } else if (index == Stones) {
    name.SetText("灵石：");
    icon.SetItem("灵石", Quality::Blue);
    held = Player().diamond;
    needed = target.diamond;
  } else {
    const auto [id, amount] = Counted(target.ids, target.nums).at(size_t(index));
    const Inventory& item = Tables().inventory[id];
    name.SetText("{}：", item.name);
    icon.SetItem(item.name, item.quality);
    held = Player().ComputeInventoryNum(id);
    needed = amount;
  }
  count.SetText("{}/{}", held, needed);
  bar.Set(needed > 0 ? double(held) / double(needed) : 1);  // full if nothing is needed
}

// Returns the parts of which the price of the next level consists. The numbers from 0 stand for the
// items in the price, and the negative numbers Stones and Anima for spirit stones and anima.
static std::vector<int> PartsOfPrice(const JIanZaoData& row) {
  const JIanZaoData& target = PricedLevel(row);
  const int items = int(Counted(target.ids, target.nums).size());
  std::vector<int> parts;
  for (int item = 0; item < items; ++item) parts.push_back(item);
  if (target.diamond > 0) parts.push_back(XiaoHaoItem::Stones);
  parts.push_back(XiaoHaoItem::Anima);
  return parts;
}

// Shows what the building gives now and at its next level, and the parts of the next level's price.
// With `tellsHighest`, it also says which level is the highest.
void BuildingFacts::SetInfo(const JianZaoInfo& building, bool tellsHighest) {
  const JIanZaoData& row = building.GetNewData();
  const JIanZaoData* next = building.GetNextData();
  playerName.SetText("建筑等级：{}{}", row.lv,
                     tellsHighest ? fmt::format("(满级{})", row.MaxLv) : "");
  animaValue.SetText("占据灵气：{}", row.animaValue);
  newEffect.SetText("当前效果：" + row.desc);
  nextEffect.SetText("下级效果：" + (next ? next->desc : "已达到最高等级"));
  items.Fill(PartsOfPrice(row), [&row](XiaoHaoItem& line, int part) { line.SetInfo(row, part); });
  TellHindrance(building.WhyNotRaised());
}

void BuildingFacts::TellHindrance(const std::string& why) {
  hindrance.SetText(why);
  hindrance.SetActive(!why.empty());
}

void BuildingFacts::Clear() {
  for (const Label* text : {&playerName, &animaValue, &newEffect, &nextEffect}) text->SetText("");
  items.Fill(std::vector<int>(), [](XiaoHaoItem&, int) {});
  TellHindrance("");
}

void BuildingPage::OnCreate() {
  UpdateOn({PlayerChange::Palace, PlayerChange::Bag, PlayerChange::Title});
}

void BuildingPage::OnShow(Any building, Any, Args) {
  if (const auto shown = Param<Shared<JianZaoInfo>>(building)) id = shown->id;
  UpdateShow();
}

void BuildingPage::OnUpdateShow(Any, Args) {
  if (const auto building = Building())
    Draw(*building);
  else
    Clear();
}

Shared<JianZaoInfo> BuildingPage::Building() const {
  return Grounds::Find(id);
}

std::string BuildingPage::WhyNotRaised() const {
  const auto building = Building();
  return building ? building->WhyNotRaised() : "";
}

void BuildingPage::Raise() const {
  if (const auto building = Building()) building->UpVerify();
}

void BuildingPage::PullDown() {
  if (const auto building = Building()) building->DeleInfo({this, [this] { Hide(); }});
}
