#include "features/home/DongfuChooseListPanel.h"

#include <span>

#include "config/item.h"
#include "core/TextManager.h"
#include "features/home/XiulianPanel.h"
#include "features/home/home.h"
#include "player/state/Find.h"
#include "ui/screen.h"

using enum DongfuType;

namespace {

std::string TitleOf(const Inventory& book) {
  return book.name.starts_with("《") ? book.name : "《" + book.name + "》";
}

std::string TitleOf(DongfuType type) {
  static const std::map<DongfuType, const char*> titles = {{Juling, "阵法"}, {XiuLian, "功法"},
                                                           {Fuqin, "琴谱"},  {Yinshi, "诗词"},
                                                           {Canwu, "参悟"},  {Liandan, "丹方"}};
  const auto title = titles.find(type);
  return title == titles.end() ? "" : title->second;
}

bool HasBookFor(const DongfuData& subject) {
  return Player().ComputeInventoryNum(subject.inventoryid, &Player().daojuItemList) > 0;
}

}  // namespace

// Shows a subject, which the player must study (canwu) before he can practise it.
void DongfuChooseItemUI::SetInfo(const DongfuDataItem& known) {
  item = known;
  const DongfuData& row = Tables().dongfuData[item.id];
  equipIcon.SetItem(row.name, row.quality);
  if (item.isCanwu)
    ShowKnown(row);
  else
    ShowUnknown(row);
}

// Shows a subject that the player has learned, with the button to practise it.
void DongfuChooseItemUI::ShowKnown(const DongfuData& row) {
  static const std::map<DongfuType, const char*> captions = {
      {Juling, "布阵"}, {XiuLian, "修炼"}, {Fuqin, "弹奏"}, {Liandan, "炼丹"}};
  nameText.SetText(TextManager::SetQualityColor(row.name, row.quality));
  activeText.SetText(TextManager::SetColor("已领悟", ColorMySelf::Orange));
  descText.SetText(row.desc);
  laiyuanText.SetText("");
  const auto caption = captions.find(row.type);
  btn.SetText(caption == captions.end() ? "使用" : caption->second);
  btn.SetActive(true);
}

// Shows a subject that the player hasn't learned. To study it, he needs its book.
void DongfuChooseItemUI::ShowUnknown(const DongfuData& row) {
  constexpr int daysPerHour = 300;  // For an hour of studying the text says 300 days.
  const Inventory& book = Tables().inventory[row.inventoryid];
  const bool hasBook = HasBookFor(row);
  const std::string days =
      TextManager::SetColor(std::to_string(row.canwuHours * daysPerHour), ColorMySelf::VioletRed);
  nameText.SetText(TextManager::SetColor(row.name, ColorMySelf::Dark));
  activeText.SetText(hasBook ? TextManager::SetColor("可领悟", ColorMySelf::Green)
                             : TextManager::SetRedColor("尚未领悟"));
  const std::string desc =
      fmt::format("获得{}后，花费{}天进行参悟，效果：{}", TitleOf(book), days, row.desc);
  descText.SetText(TextManager::SetColor(desc, ColorMySelf::Dark));
  laiyuanText.SetText("（物品来源：{}）", book.des02);
  btn.SetText("参悟");
  btn.SetActive(hasBook);
}

// Returns why the player can't practise the subject now or, if he hasn't learned it, study it.
std::string DongfuChooseItemUI::WhyNoStart() const {
  const DongfuData* row = Tables().dongfuData.Find(item.id);
  if (!row) return "";  // the cell is still empty
  if (item.isCanwu) {
    if (Player().jingjieCurrentXiuwei < row->costxiuwei)
      return fmt::format("修为不够，无法操作（需{}）", row->costxiuwei);
  } else {
    if (XiulianPanel::IsBusyWith(item.id)) return "正在参悟";
    if (!HasBookFor(*row)) return TitleOf(Tables().inventory[row->inventoryid]) + " 不够，无法参悟";
  }
  return Player().dongFuCanWuInfo->GetEmptyDuiLie() < 0 ? "当前洞府队列已满" : "";
}

// Practises the subject or, if the player hasn't learned it, studies it.
void DongfuChooseItemUI::OnBtnClick() {
  if (XiulianPanel::IsBeginning()) return;  // the server hasn't replied to the previous tap yet
  const int queue = Player().dongFuCanWuInfo->GetEmptyDuiLie();  // the button needs a free one
  if (item.isCanwu)
    Model().CTosDongFuCanWu(item.id, queue);
  else
    Model().CTosDongFuLearn(item.id, queue);
}

void DongfuChooseListPanel::Show(DongfuType kind) {
  type = kind;
  index = 1;
  Show();
}

void DongfuChooseListPanel::CloseAfter(int study) {
  const DongfuData* row = Tables().dongfuData.Find(study);
  if (type == Canwu || (row && row->type == type)) Hide();
}

// Returns the records of the subjects in the list, which say whether the player has learned them.
// Canwu stands for all subjects that can be learned from a book. Formations come last among them.
std::vector<DongfuDataItem> DongfuChooseListPanel::Subjects() const {
  std::vector<DongfuDataItem> subjects;
  const auto add = [&](std::initializer_list<DongfuType> types) {
    for (const auto [id, row] : Tables().dongfuData) {
      const auto record = Find(Player().dongfuDataItem, id);  // sent by the server for each subject
      if (record && std::ranges::count(types, row->type)) subjects.push_back(*record);
    }
  };
  if (type != Canwu) {
    add({type});
  } else {
    add({XiuLian, Fuqin, Liandan});
    add({Juling});
  }
  return subjects;
}

// Shows one page of the subjects of this type. `index` is the page, counted from 1.
void DongfuChooseListPanel::UpdateShow() {
  titleText.SetText(TitleOf(type));
  constexpr int perPage = 5;
  const std::vector<DongfuDataItem> subjects = Subjects();
  const int count = int(subjects.size());
  indexLength = std::max(1, (count + perPage - 1) / perPage);
  index = std::min(index, indexLength);
  const int first = (index - 1) * perPage, end = std::min(first + perPage, count);
  listGo.Fill(std::span(subjects.begin() + first, subjects.begin() + end),
              &DongfuChooseItemUI::SetInfo);
  noneText.SetActive(subjects.empty());
  pager.SetActive(indexLength > 1);
  indexText.SetText("第{}页", index);
  lastBtn.SetEnabled(index > 1);
  nextBtn.SetEnabled(index < indexLength);
}

void DongfuChooseListPanel::Turn(int by) {
  if (index + by < 1 || index + by > indexLength) return;
  index += by;
  UpdateShow();
}

void RegisterStudies() {
  MyLauncher::Add<DongfuChooseListPanel>("DongfuChooseListBg").Alias("DongfuChooseListPanel");
}
