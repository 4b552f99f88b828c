#include "config/guide.h"
#include "config/item.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "core/words.h"
#include "features/equipment/LingPoPanel.h"
#include "features/skills/dharmabody.h"
#include "features/skills/skills.h"
#include "player/InventoryItem.h"
#include "protocol/operations.h"
#include "rules/dharmabody.h"
#include "rules/goods.h"
#include "ui/Cost.h"
#include "ui/Dropdown.h"
#include "ui/HelpPanel.h"
#include "ui/ItemIcon.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace DharmaOp;
using DharmaBody::lessons;

namespace {

// The panel where the player teaches skills from books to a spirit body (fashen).
class FaShenShenTongPanel final : public SinglePanel<FaShenShenTongPanel> {
 public:
  void ShowFor(int index) {
    if (std::exchange(choseindex, index) != index) modes.Choose(Anywhere);
    NullIt();
    SinglePanel::Show();
  }

  // This page teaches skills from books to the player's dharma body, or to his golden body.
  void UpdateShow() override {
    const Body body(choseindex);
    head.Show(body);
    FillSkills(cells, body);
    tips04.SetText("当前累计打书次数：{}", body.booksUsed);
    tips03.SetText(Rules());
    ListSkillsToReplace(body);
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::DharmaBody, PlayerChange::Bag}); }

  // Puts a skill book on the panel, or none if `book` is empty.
  void SetInfo(const Shared<InventoryItem>& book) {
    it = book;
    if (it)
      bookIcon.Show(*it->invetory);
    else
      bookIcon.Clear("书》");
    tips.SetText(it ? it->invetory->name : "请放入神通");
  }
  void NullIt() { SetInfo(nullptr); }

  // Returns what happens to the body's skills in the chosen mode, and what a lesson costs.
  std::string Rules() const {
    const int owned = Player().ComputeInventoryNum(Goods::crystalShard);
    const int usual = lessons[Anywhere].points;
    const auto [crystals, points] = lessons[modes.Chosen()];
    switch (modes.Chosen()) {
      case Anywhere:
        return fmt::format(
            "打书模式下，学习技能有可能覆盖原技能。\n"
            "如果没有达到神通数量上限，则也有可能打书到新的格子上。\n"
            "每次打书增加{}次累计打书次数。",
            Numeral(usual));
      case NewPlace:
        return fmt::format(
            "开格子模式下，学习技能要么学习到新格子上，要么学习失败。\n"
            "如果达到神通数量上限则不可以使用此模式。\n"
            "需要额外消耗{}个仙晶碎片，且每次操作额外增加{}次累计打书次数。\n"
            "（当前仙晶碎片：{}）",
            crystals, points - usual, owned);
      default:
        return fmt::format(
            "指定模式下，学习技能可直接选择打在指定的格子上。\n"
            "需要仙晶碎片x{}（当前仙晶碎片：{}）",
            crystals, owned);
    }
  }

  // Lists the body's skills in the dropdown, so that the player can choose which one to replace.
  void ListSkillsToReplace(const Body& body) {
    drop.SetActive(modes.Chosen() == ChosenPlace && !body.skills.empty());
    std::vector<std::string> names;
    for (const int id : body.skills) names.push_back(Tables().skillData[id].name);
    if (names == offered) return;  // nothing has changed
    const int before = drop.Chosen();
    drop.SetOptions(names);
    offered = std::move(names);
    if (before < int(offered.size())) drop.Choose(before);
  }

  // Lets the player choose one of his books that can teach this body.
  void OnButton_chooseBtnClick() {
    const bool isGolden = Body(choseindex).isGolden;
    const InfoType own = isGolden ? InfoType::JinShenSkillBook : InfoType::FaShenSkillBook;
    const auto fits = [own](const Inventory& kind) {
      return kind.InventoryType == InventoryType::SkillBook &&
             (UseOf(kind) == own || UseOf(kind) == InfoType::TongYongSkillBook);
    };
    LingPoPanel::Show("神通", fits, {this, &FaShenShenTongPanel::SetInfo});
  }

  // A lesson puts the skill of a book into one of the body's slots: a random one (Anywhere), a new
  // one (NewPlace), or one that the player chooses (ChosenPlace). Returns why it isn't possible, or
  // an empty text. A lesson that can't change anything isn't allowed.
  std::string WhyNoLesson() const {
    if (!it) return "请先放入技能书";
    const Body body(choseindex);
    const int mode = modes.Chosen(), taught = ValueOf(*it->invetory);
    const bool isFull = std::ssize(body.skills) >= body.Row().skillNum;
    const bool hasNoOther = std::ranges::count(body.skills, taught) == std::ssize(body.skills);
    if (mode == Anywhere && isFull && hasNoOther) return "每格都已是这个神通";
    if (mode == NewPlace && isFull) return "神通数量已达上限，无法开格子";
    if (mode == ChosenPlace) {
      if (body.skills.empty()) return "尚无神通可以替换，请先打书";
      if (body.skills.at(size_t(ChosenSlot())) == taught) return "此格已是这个神通";
    }
    return Cost().Item(Goods::crystalShard, lessons[mode].crystals).Lack();
  }

  // Returns the slot that the player has chosen for the mode ChosenPlace, or -1 if there is none.
  int ChosenSlot() const { return Body(choseindex).skills.empty() ? -1 : drop.Chosen(); }

  // Teaches the body the skill of the chosen book. If it knows the skill already, a lesson in a
  // random slot (Anywhere) may cost it another skill and bring nothing new, so this asks first.
  void OnButton_xuexiBtnClick() {
    const auto learn = [this, body = choseindex, book = it->index, mode = modes.Chosen(),
                        slot = ChosenSlot()] {
      Model().CTosFaShenOp(LearnBook, body, book, mode, slot).ShowMask();
      NullIt();  // otherwise the next book of the same stack would appear on the panel
    };
    const int taught = ValueOf(*it->invetory);
    const bool isKnown = taught > 0 && std::ranges::count(Body(choseindex).skills, taught) > 0;
    const bool mustAsk = isKnown && modes.Chosen() == Anywhere;
    if (!mustAsk) return learn();
    SureDialoguePanel::Show("神通打书", "你已经存在该神通了，确定要继续学习这个神通吗？",
                            {this, learn});
  }

  BodyHead head{this};
  Rows<FaShenSkillItemUI> cells{this, "cells"};
  ItemIcon bookIcon{this, "book/icon", &FaShenShenTongPanel::OnButton_chooseBtnClick};
  Label tips{this, "book/tips"};
  Button xuexiBtn{this, "book/xuexiBtn", &FaShenShenTongPanel::OnButton_xuexiBtnClick, "学习",
                  &FaShenShenTongPanel::WhyNoLesson};
  Choice modes{
      this,
      {{"modes/toggle01", "打书"}, {"modes/toggle02", "开格子"}, {"modes/toggle03", "指定"}},
      [this] { UpdateShow(); }};
  Label tips03{this, "tips03"};
  Dropdown drop{this, "drop"};
  Label tips04{this, "tips04"};
  Button helpBtn{this, "helpBtn",
                 [] {
                   HelpPanel::Instance().Show("保底次数公示", "fashenbaodi",
                                              HelpTextLoadType::HelpTextPath);
                 },
                 "规则"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  int choseindex = 0;
  Shared<InventoryItem> it;  // the chosen book
  std::vector<std::string> offered;
};

}  // namespace

void ShowBodySkills(int body) {
  FaShenShenTongPanel::Instance().ShowFor(body);
}

void RegisterBodySkills() {
  MyLauncher::Add<FaShenShenTongPanel>("FaShenShenTongPanel", "神通");
}
