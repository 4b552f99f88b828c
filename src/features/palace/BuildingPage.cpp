#include "features/palace/BuildingPage.h"

#include "config/counted.h"
#include "config/home.h"
#include "config/item.h"
#include "features/palace/grounds.h"
#include "player/records/palacerecords.h"
#include "ui/screen.h"

void XiaoHaoItem::SetInfo(const Part& part) {
  name.SetText(part.item ? Tables().inventory[part.item].name + "：" : part.label);
  const int64_t held = part.item ? Player().ComputeInventoryNum(part.item) : part.held;
  count.SetText("{}/{}", held, part.needed);
  bar.Set(part.needed > 0 ? double(held) / double(part.needed) : 1);  // full if none needed
}

// Returns what it costs to raise a building from its present level to the level `target`.
static std::vector<XiaoHaoItem::Part> PartsOfPrice(const JIanZaoData& row,
                                                   const JIanZaoData& target) {
  std::vector<XiaoHaoItem::Part> parts;
  for (const auto& [id, amount] : Counted(target.ids, target.nums))
    parts.push_back({.item = id, .needed = amount});
  if (target.diamond > 0)
    parts.push_back({.label = "灵石：", .held = Player().diamond, .needed = target.diamond});
  // animaValue is what the building occupies in all, so only the difference is needed.
  const int anima = target.animaValue - row.animaValue;
  parts.push_back({.label = "灵气：", .held = Player().daochangAnima, .needed = anima});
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
  // At the highest level, this level's own price is shown.
  items.Fill(PartsOfPrice(row, next ? *next : row), &XiaoHaoItem::SetInfo);
}

void BuildingFacts::Clear() {
  for (const Label* text : {&playerName, &animaValue, &newEffect, &nextEffect}) text->SetText("");
  items.Fill(std::vector<XiaoHaoItem::Part>(), &XiaoHaoItem::SetInfo);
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
