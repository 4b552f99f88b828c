#include "features/palace/BuildingPage.h"

#include "config/counted.h"
#include "config/home.h"
#include "config/item.h"
#include "features/palace/grounds.h"
#include "player/records/palacerecords.h"
#include "ui/screen.h"

// Shows one part of the price of the level after `row`: anima, spirit stones, or the item with this
// index in the price. At the highest level, shows what that level has cost, and 0 for the anima.
void XiaoHaoItem::SetInfo(const JIanZaoData& row, int index) {
  const JIanZaoData* next = Tables().jianzaodata.Find(row.NextID);
  const JIanZaoData& target = next ? *next : row;
  int64_t held = 0, needed = 0;
  if (index == Anima) {
    name.SetText("灵气：");
    held = Player().daochangAnima;
    // animaValue is what the building occupies in all, so only the difference is needed.
    needed = target.animaValue - row.animaValue;
  } else if (index == Stones) {
    name.SetText("灵石：");
    held = Player().diamond;
    needed = target.diamond;
  } else {
    const auto [id, amount] = Counted(target.ids, target.nums).at(size_t(index));
    name.SetText("{}：", Tables().inventory[id].name);
    held = Player().ComputeInventoryNum(id);
    needed = amount;
  }
  count.SetText("{}/{}", held, needed);
  if (needed > 0)
    bar.Set(double(held), double(needed));
  else
    bar.Set(1);
}

// Returns the parts of a level's price, as XiaoHaoItem numbers them.
static std::vector<int> CostsOf(const JIanZaoData& level) {
  std::vector<int> costs;
  for (int item = 0; item < std::ssize(Counted(level.ids, level.nums)); ++item)
    costs.push_back(item);
  if (level.diamond > 0) costs.push_back(XiaoHaoItem::Stones);
  costs.push_back(XiaoHaoItem::Anima);
  return costs;
}

// Shows what the building gives now and at its next level, and what the next level costs. With
// `tellsHighest`, it also says which level is the highest.
void BuildingFacts::SetInfo(const JianZaoInfo& building, bool tellsHighest) {
  const JIanZaoData& row = building.GetNewData();
  const JIanZaoData* next = building.GetNextData();
  playerName.SetText("建筑等级：{}{}", row.lv,
                     tellsHighest ? fmt::format("(满级{})", row.MaxLv) : "");
  animaValue.SetText("占据灵气：{}", row.animaValue);
  newEffect.SetText("当前效果：" + row.desc);
  nextEffect.SetText("下级效果：" + (next ? next->desc : "已达到最高等级"));
  // XiaoHaoItem::SetInfo gets the present level, and finds the next one itself.
  items.Fill(CostsOf(next ? *next : row),
             [&row](XiaoHaoItem& line, int cost) { line.SetInfo(row, cost); });
}

void BuildingFacts::Clear() {
  for (const Label* text : {&playerName, &animaValue, &newEffect, &nextEffect}) text->SetText("");
  items.Fill(std::vector<int>(), [](XiaoHaoItem&, int) {});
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
