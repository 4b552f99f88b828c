// The panel of the player's child, where he can train the child's talents.

#include "protocol/child.h"

#include "config/couple.h"
#include "config/item.h"
#include "config/menpai.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/bonds/bonds.h"
#include "net/Answers.h"
#include "player/terms.h"
#include "protocol/castle.h"
#include "rules/birth.h"
#include "rules/years.h"
#include "ui/ItemIcon.h"
#include "ui/ItemRows.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

const ChildrenInfo* Child() {
  return Player().children.get();
}
// The child's stage (actionID) says how much about it can be shown.
bool HasTalents(const ChildrenInfo* child) {
  return child && child->actionID >= 1;
}
bool HasParticulars(const ChildrenInfo* child) {
  return child && child->actionID >= 2;
}

// --- The talents ---

struct Talent {
  std::string name;
  int value, most;
};

// The child's `proValues` are first the talents that the player can train, and then its manners.
std::vector<Talent> TalentsOf(const ChildrenInfo& child) {
  std::vector<Talent> talents;
  const auto add = [&](const std::string& name, int most) {
    const size_t place = talents.size();
    const int value = place < child.proValues.size() ? child.proValues[place] : 0;
    talents.push_back({name, value, most});
  };
  for (const auto [id, row] : Tables().babyskilldata) add(row->name, talentAtMost);
  constexpr int mannerAtMost = 100;
  for (const char* manner : {"诗", "书", "礼", "乐", "射"}) add(manner, mannerAtMost);
  return talents;
}

// The row for one talent in the panel about the player's child.
class ZiNvSkillItemUi final : public Component {
 public:
  void SetInfo(const Talent& talent) {
    name.SetText(talent.name);
    slider.SetCount(talent.value, talent.most);
  }

 private:
  Label name{this, "name"};
  Bar slider{this, "slider"};
};

class ZiNvInfoPanel final : public Component {
 public:
  // Shows the child's talents, and how fast it grows.
  void UpdataShow() {
    const ChildrenInfo* child = Child();
    if (!HasTalents(child)) return;  // then the panel hides this page
    list.Fill(TalentsOf(*child), &ZiNvSkillItemUi::SetInfo);
    // How fast the child grows, and how fast it would with full health. 1 is the usual speed.
    constexpr float usualSpeed = 1000;
    constexpr int fullHealth = 100;
    const float speed = float(child->groupRate) / usualSpeed;
    const float highestSpeed = float(GrowthOfChild(fullHealth)) / usualSpeed;
    growth.SetText("成长：{:.2f}/{:.1f}", speed, highestSpeed);
  }

 private:
  Rows<ZiNvSkillItemUi> list{this, "list", 2};
  Label growth{this, "growth"};
};

// --- The training ---

class ZiNvPeiYangItemUi final : public Component {
 public:
  void SetInfo(const BaBySkillData* kind, bool isChosen) {
    name.SetText(kind->name);
    chosen.SetActive(isChosen);
  }

 private:
  Image chosen{this, "chosen"};
  Label name{this, "name"};
};

// An item that the player can give to his child to improve the chosen talent.
class ZinvinventoryItemUi final : public Component {
 public:
  void SetInfo(int item, bool isChosen) {
    chosen.SetActive(isChosen);
    const Inventory* row = Tables().inventory.Find(item);
    if (!row) return icon.Clear();
    icon.Show(*row, Player().ComputeInventoryNum(item));
  }

 private:
  Image chosen{this, "chosen"};
  ItemIcon icon{this, "icon"};
};

// The page where the player gives items to his child. Each item improves one talent.
class PeiYangPanel final : public Component {
 public:
  void UpdataShow();

 private:
  void Choose(const BaBySkillData* chosen) {
    baby = chosen;
    index = 0;
    UpdataShow();
  }
  void ChooseItem(int place) {
    index = place;
    UpdataShow();
  }
  void Train(int times) {
    if (!baby) return;
    Model()
        .Send(TosTrainChild{.talent = baby->id, .item = ItemToGive(), .count = times})
        .ShowMask();
  }
  int ItemToGive() const { return baby->inventorys.at(size_t(index)); }
  std::string WhyNoTraining(int times) const;

  ItemRows<ZiNvPeiYangItemUi, const BaBySkillData*> kinds{this, "kinds", &PeiYangPanel::Choose, 5};
  Rows<ZinvinventoryItemUi> items{this, "items", &PeiYangPanel::ChooseItem, 4};
  Label inventoryDesc{this, "inventoryDesc"};
  Label tishengdesc{this, "tishengdesc"};
  Button peiyangBtn{this, "keys/peiyangBtn", [this] { Train(1); }, "培养一次",
                    [this] { return WhyNoTraining(1); }};
  Button peiyangsBtn{this, "keys/peiyangsBtn", [this] { Train(10); }, "培养十次",
                     [this] { return WhyNoTraining(10); }};

  const BaBySkillData* baby = nullptr;  // the chosen talent
  int index = 0;                        // the position of the chosen item
};

// Returns why the child can't train the chosen talent (baby) so many times, or an empty text. Each
// time uses up an item.
std::string PeiYangPanel::WhyNoTraining(int times) const {
  if (!baby || !Child()) return "你当前没有子女！";
  const std::vector<int32_t>& talents = Child()->proValues;
  const size_t place = size_t(baby->id) - 1;  // the ids count from 1
  if (place < talents.size() && talents[place] >= talentAtMost) return baby->name + "天赋已满";
  const bool hasEnough = Player().ComputeInventoryNum(ItemToGive()) >= times;
  return hasEnough ? "" : Tables().inventory[ItemToGive()].name + "不足";
}

// Lists the talents that a child can train, and the items that train the chosen talent (baby).
void PeiYangPanel::UpdataShow() {
  std::vector<const BaBySkillData*> rows;
  for (const auto [id, row] : Tables().babyskilldata) rows.push_back(row);
  if (!baby && !rows.empty()) baby = rows.front();
  kinds.Fill(rows, [this](ZiNvPeiYangItemUi& cell, const BaBySkillData* kind) {
    cell.SetInfo(kind, kind == baby);
  });
  if (!baby) return;
  int place = 0;
  items.Fill(baby->inventorys,
             [&](ZinvinventoryItemUi& cell, int item) { cell.SetInfo(item, place++ == index); });
  inventoryDesc.SetText(baby->desc);
  tishengdesc.SetText("每次提升：{}天赋+{}", baby->name, baby->addnumber.at(size_t(index)));
}

// --- The panel, which contains these pages ---

class ZiNvPanel final : public SinglePanel<ZiNvPanel> {
 public:
  void Show() override {
    views.Choose(0);
    Panel::Show();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Child, PlayerChange::Bag}); }
  void UpdateParticulars();

  Label noneText{this, "noneText"};
  Image ground{this, "bg"};
  Group menu{this, "menu"};
  Image photo{this, "photo"};
  static constexpr int facts = 10;
  Many<Label> Texts{this, "facts/Text01", facts};
  Choice views{
      this, {{"menu/infoBtn", "天赋"}, {"menu/cultureBtn", "培养"}}, &ZiNvPanel::UpdateShow};
  Button workBtn{this, "menu/workBtn", [] { MessageManger::Show("暂时没有工作可以胜任"); }, "工作"};
  Nested<ZiNvInfoPanel> info{this, "info"};
  Nested<PeiYangPanel> culture{this, "culture"};
};

// Shows the couple's child: its picture with some facts, and below them the page of the chosen tab.
void ZiNvPanel::UpdateShow() {
  enum { Talents, Training };  // the tabs
  UpdateParticulars();         // shows the picture and the facts, which belong to both tabs
  const bool hasChild = HasTalents(Child()), isTraining = views.Chosen() == Training;
  noneText.SetActive(!hasChild);
  workBtn.SetReady(false);  // there is no work for children yet
  ground.SetActive(hasChild);
  menu.SetActive(hasChild);
  info.SetActive(hasChild && !isTraining);
  culture.SetActive(hasChild && isTraining);
  if (isTraining)
    culture->UpdataShow();
  else
    info->UpdataShow();
}

// Shows the child's picture and some facts about it, or nothing if there is no such child yet.
void ZiNvPanel::UpdateParticulars() {
  const ChildrenInfo* child = Child();
  photo.SetActive(HasParticulars(child));
  if (!HasParticulars(child)) {
    for (int line = 1; line <= facts; ++line) Texts[line].SetText("");
    return;
  }
  const MenpaiData* sect = Tables().menpaiData.Find(child->menpaiID);
  constexpr int yearsAsBaby = 3;
  const int years = (Main::_instance->GetCurrentTime() - child->bornTime) / secondsPerYear;
  const char* grown = child->sex ? "figure 女童" : "figure 男童";
  photo.SetPicture(years < yearsAsBaby ? "baby" : grown);
  Texts[1].SetText("名称：{}", PlayerName(child->name));
  Texts[2].SetText("性别：{}", child->sex ? "女" : "男");
  Texts[3].SetText("年龄：{}岁", years + 1);  // a newborn counts as one year old
  Texts[4].SetText("门派：{}", sect ? sect->name + "二代弟子" : "");
  Texts[5].SetText("血脉：{}血脉", ToolManager::RealmName(child->xueMaiLv));
  Texts[6].SetText("境界：{}", ToolManager::RealmName(child->jingJieLv));
  Texts[7].SetText("名声：{}", child->mingShengValue);
  Texts[8].SetText("天赋：{}", child->tianFuSkillID);
  Texts[9].SetText("母亲亲密度：{}", child->womenQinMiValue);
  Texts[10].SetText("父亲亲密度：{}", child->manQinMiValue);
}

}  // namespace

// Registers the panel for a couple's child. A toast tells what the child has gained by training.
void RegisterChild() {
  MyLauncher::Add<ZiNvPanel>("ZiNvPanel", "子女");
  Answers<TocTrainChild>::On([](const TocTrainChild& reply) {
    const BaBySkillData* kind = Tables().babyskilldata.Find(reply.talent);
    if (reply.bSuccess && kind)
      MessageManger::Show(fmt::format("{}天赋+{}", kind->name, reply.gain));
  });
}
