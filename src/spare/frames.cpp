// Unfinished panels, most of whose buttons do nothing yet.

#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/item.h"
#include "config/trial.h"
#include "spare/DiaoYuTaiPanel.h"
#include "spare/WindowHint.h"
#include "spare/spare.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// --- The fight of a tribulation ---

class TianJiePanel final : public SinglePanel<TianJiePanel> {
 public:
  // This panel isn't finished, and nothing opens it yet. It has two slots for items, which still
  // have no icons. They say how many the player has: 0, until the table of items has these two.
  void UpdateShow() override {
    // Each pair is a slot and the id of its item: slot 1 shows item 101, slot 2 item 102.
    for (auto [slot, item] : {std::pair(1, 101), std::pair(2, 102)}) {
      const bool isInTable = Tables().inventory.Find(item);
      const int owned = isInTable ? Player().ComputeInventoryNum(item, &Player().daojuItemList) : 0;
      counts[slot].SetText("{}", owned);
      icons[slot].Clear();
    }
  }

 private:
  Label name{this, "BossInfo/name"};
  Label lv{this, "BossInfo/lv"};
  Label hp{this, "BossInfo/hp"};
  Label drop{this, "BossInfo/drop"};
  Label desc{this, "zhenfaBtn/desc"};
  Many<ItemIcon> icons{this, "items/icon01", 2};
  Many<Label> counts{this, "items/Text01", 2};
  Button zhenfaBtn{this, "zhenfaBtn", "阵法"};
  Button atkBtn{this, "atkBtn", "挑战"};
};

// --- Formations ---

class ZhenFaItemUI : public Component {
 public:
  // Takes the picture's name from the fight that is stored under the formation's index. A
  // formation without a fight uses its own name instead.
  void SetInfo(const ZhenFasData* item) {
    const ZhenFaComBatInfo* info = Tables().zhenfacombatinfo.Find(item->index);
    icon.SetPicture(info ? info->name : item->name);
    name.SetText(item->name);
  }

 private:
  Image icon{this, "image"};
  Label name{this, "Text"};
};

class ZhenFaPanel final : public SinglePanel<ZhenFaPanel> {
 public:
  void UpdateShow() override;

 private:
  void LoadZhenFaItem(int index);

  Rows<ZhenFaItemUI> listgo{this, "list", &ZhenFaPanel::LoadZhenFaItem, 4};
  Image Titleicon{this, "Image/icon"};
  Label name{this, "Image/name"};
  Label exp{this, "Image/exp"};
  Label jingjie{this, "Image/jingjie"};
  Label lv{this, "Image/lv"};
  Label desc{this, "zhenfInfo/desc"};
  Label limit{this, "zhenfInfo/limit"};
  Label reward{this, "zhenfInfo/reward"};
  Label atkTimes{this, "atkTimes"};
  Button studyBtn{this, "keys/studyBtn", "学习"};
  Button shengjiBtn{this, "keys/shengjiBtn", "升级"};
  Button atkBtn{this, "keys/atkBtn", "挑战"};

  // Points to entries of the table, in the order given to listgo, so that LoadZhenFaItem can use a
  // row's index here. The vector doesn't own them.
  std::vector<const ZhenFasData*> listdata;
};

void ZhenFaPanel::UpdateShow() {
  // The list is collected anew on each call. Without this line, a second call would add every
  // formation again.
  listdata.clear();
  for (const auto [id, row] : Tables().zhenfasdata) listdata.push_back(row);
  listgo.Fill(listdata, &ZhenFaItemUI::SetInfo);
  // The details begin with the first formation. An empty table has to be skipped, because at(0)
  // would throw.
  if (!listdata.empty()) LoadZhenFaItem(0);
}

// Shows a formation and its fight. No button works yet, so the level and the attempts are always 1.
void ZhenFaPanel::LoadZhenFaItem(int index) {
  // at() throws for an index outside the list, also for a negative one, which becomes a huge
  // size_t.
  const ZhenFasData& item = *listdata.at(static_cast<size_t>(index));
  const ZhenFaComBatInfo& info = Tables().zhenfacombatinfo[item.index];
  // A fight may name a realm that isn't in the table. The pointer is then null, and both texts
  // that use the realm's name say 无.
  const JingJieData* realm = Tables().jingJieData.Find(info.jingjie);
  // Only the first effect is looked up, which fits the fixed level 1 below. If lvIndex is empty or
  // its id is unknown, nothing follows 阵法效果.
  const ZhenFaDesc* firstEffect =
      item.lvIndex.empty() ? nullptr : Tables().zhenfadesc.Find(item.lvIndex[0]);
  // If this item isn't in the table, its amount stands without a name: 3 gives 消耗：3颗.
  const Inventory* cost = Tables().inventory.Find(info.inventoryID);
  const std::string realmName = realm ? realm->name : "无";
  Titleicon.SetPicture(info.name);
  name.SetText("阵法：" + info.name);
  exp.SetText("操控熟练度：{}", item.exp);
  jingjie.SetText("学习境界：" + realmName);
  lv.SetText("当前等级：1级");
  desc.SetText("{}\n阵法效果：{}", info.desc, firstEffect ? firstEffect->desc : "");
  limit.SetText("挑战要求：\n等级：{}\n境界：{}\n战斗力：{}\n消耗：{}颗{}", info.lv, realmName,
                info.power, info.inventoryNum, cost ? cost->name : "");
  reward.SetText("奖励：\n经验：{}\n修为：{}\n阅历：{}\n阵法熟练度：{}", info.charExp, info.xiuwei,
                 info.yueli, info.zhenfaExp);
  atkTimes.SetText("可挑战次数：1");
}

// --- The abyss ---

class ShenYuanPanel final : public BaseUI {
  Label proInfoText{this, "#proInfoText"};
  Label times{this, "#times"};
  Button kuitanBtn{this, "#kuitanBtn", "窥探"};
  // Unlike kuitanBtn, which has only a caption, this button has an action: it hides the panel.
  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};
};

}  // namespace

void RegisterSpare() {
  MyLauncher::Add<TianJiePanel>("TianJiePanel", "天劫");
  MyLauncher::Add<ZhenFaPanel>("ZhenFaPanel", "阵法");
  MyLauncher::Add<ShenYuanPanel>("ShenYuanPanel", "深渊");
  MyLauncher::Add<DiaoYuTaiPanel>("DiaoYuTaiPanel", "钓鱼台");
  // The hint is the only panel here that names its layer.
  MyLauncher::Add<WindowHint>("WindowHint", "提示").On(Layer::Detail);
}
