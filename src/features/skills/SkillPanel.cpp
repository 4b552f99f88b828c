#include "config/cultivationrows.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "features/guide/YinDaoManager.h"
#include "features/skills/SkillLearnPanel.h"
#include "features/skills/SkillLine.h"
#include "features/skills/skills.h"
#include "player/CharacterData.h"
#include "ui/SetAllActive.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

const Shared<SkillPosTypeData>& SkillAt(int slot) {
  return Player().character01->posSkillItemDic.at(slot);
}

// A row with a skill that the player can put into a slot or remove from it.
class SkillChooseItemUIShow final : public Component {
 public:
  void SetSkillInfoShow(const SkillPosTypeData& entry, bool isChosen) {
    const SkillLine line(entry);
    ShowSkill(icon, line.WithBonus());
    ShowSkillCard(Object(), line.WithBonus());
    name.SetText(line.Title());
    cost.SetText(line.Cost());
    desc.SetText(line.WithBonus().desc);
    chooseBtn.SetText(isChosen ? "卸下" : "选择");
  }
  void OnChoose(Callback<> action) { choose = std::move(action); }

 private:
  Image icon{this, "icon"};
  Label name{this, "name"};
  Label cost{this, "cost"};
  Label desc{this, "desc"};
  Button chooseBtn{this, "chooseBtn", [this] { choose(); }};

  Callback<> choose;
};

class SkillChoosePanel final : public SinglePanel<SkillChoosePanel> {
 public:
  void ShowFor(int slot) {
    skillPos = slot;
    SinglePanel::Show();
  }

  // Lists the skill in the slot, and below it those that are in no slot.
  void UpdateShow() override {
    if (!Player().character01) return;
    std::vector<Shared<SkillPosTypeData>> fitting;
    for (const auto& [line, learned] : Player().character01->learnedSkillList) {
      const ActiveSkillType type = Tables().skillData[learned->skillID].activeSkillType;
      // Passive skills and crafts aren't cast in fights.
      if (type >= ActiveSkillType::AbilitySkill) continue;
      if (learned->pos == skillPos)
        fitting.insert(fitting.begin(), learned);
      else if (learned->pos < 0)
        fitting.push_back(learned);
    }
    noSkillTipsText.SetActive(fitting.empty());
    list.Fill(fitting, [this](SkillChooseItemUIShow& row, const auto& learned) {
      const bool isChosen = learned->pos == skillPos;
      row.SetSkillInfoShow(*learned, isChosen);
      const auto change = [this, id = learned->localSkillId, isChosen] {
        if (isChosen)
          TakeOff(id);
        else
          Choose(id);
      };
      row.OnChoose({this, change});
    });
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Skills}); }

  void Choose(int id) {
    Model().CTosSkillSelect(Player().character01->index, id, skillPos);
    Hide();
  }
  // Empties the slot without waiting for the reply, because the server never refuses this.
  void TakeOff(int id) {
    CharacterData& hero = *Player().character01;
    Model().CTosSkillSelect(hero.index, id, -1);
    hero.EquipSkillItem(skillPos, nullptr);
    Hide();
  }

  Label noSkillTipsText{this, "noSkillTipsText"};
  Rows<SkillChooseItemUIShow> list{this, "list"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  int skillPos = 0;  // the slot, from 0
};

// A slot for a skill. In fights, skills are cast in the order of their slots.
class SkillShowPanel final : public Component {
 public:
  // The player can use the first `openSlots` slots. In the realm `nextRealm`, he gets another one.
  void Show(int slot, int openSlots, int nextRealm) {
    pos = slot;
    bJieSuo = slot < openSlots;
    posText.SetText("{}", slot + 1);
    fengyinIcon.SetActive(!bJieSuo);
    if (bJieSuo)
      SetSkillInfoShow(SkillAt(slot).get());
    else
      SetWeiJieSuo(nextRealm);
  }
  const Button& SkillBtn() const { return skillBtn; }

 private:
  // Shows the skill in this slot, or an empty slot. The skill in the first slot is cast first.
  void SetSkillInfoShow(const SkillPosTypeData* entry) {
    posBtn.SetText(pos == 0 ? "首先释放" : "上移");
    if (!entry) return ShowFree("点击左侧图标添加技能");
    ShowTexts(/*hasSkill=*/true);
    posText.Object().Get<Picture>()->SetName("corner-seal");
    SetHigh();
    const SkillLine line(*entry);
    ShowSkill(skillImage, line.WithBonus());
    ShowSkillCard(Object(), line.WithBonus());
    skillName.SetText(line.Title());
    cost.SetText(line.Cost());
    desc.SetText(line.WithBonus().desc);
  }

  // Shows that this slot is locked until the player reaches a realm.
  void SetWeiJieSuo(int nextRealm) {
    const JingJieData* realm = Tables().jingJieData.Find(nextRealm);
    ShowFree(fmt::format("技能栏未解锁，境界达到 {} 可解锁！",
                         TextManager::SetRedColor(realm ? realm->name : "")));
    posBtn.SetText("未解锁");
  }

  // Returns whether this is the first of the empty slots, which the player will fill next.
  bool IsNextToFill() const {
    int firstEmpty = 0;
    while (firstEmpty < pos && SkillAt(firstEmpty)) ++firstEmpty;
    return bJieSuo && firstEmpty == pos;
  }

  // Shows a slot without a skill: a dark hollow with a round place for it and a hint. In the next
  // slot to be filled, this place shines.
  void ShowFree(std::string text) {
    const bool isNext = IsNextToFill();
    ShowTexts(/*hasSkill=*/false);
    const bool needsTwoLines = !bJieSuo;  // the hint how to unlock it
    SetLow(isNext || needsTwoLines ? 64 : 50);
    Object().Get<Picture>()->SetName(isNext ? "free-card" : "empty-card");
    skillImage.SetPicture(isNext ? "next-place" : "later-place " + Emblem());
    posText.Object().Get<Picture>()->SetName(isNext ? "corner-seal" : "grey card-button");
    hint.SetText(std::move(text));
    hint.Object().SetAlpha(isNext || !bJieSuo ? 1 : 0.85f);
  }

  // Returns the emblem that is carved into an empty slot, another one in each. If the slot is
  // locked, it has a padlock instead.
  std::string Emblem() const {
    constexpr std::string_view emblems[CharacterData::equipSkillMax] = {
        "palm", "thunderbolt", "snowflake", "moon-cloud", "jian-broad",
        "fire", "great-wave",  "lotus",     "sun",        "wind-gusts"};
    return std::string(bJieSuo ? emblems[pos] : "");
  }

  // Lays out a slot with a skill: a high card with a large icon.
  void SetHigh() const {
    SetHeight(146);
    Put(posText, {12, -12}, {32, 32});
    PutIcon(/*width=*/124);
    Put(posBtn, {-16, 14}, {108, 46});
  }

  // Lays out a slot without a skill: a low card with a hint and a small socket.
  void SetLow(float height) const {
    SetHeight(height);
    constexpr float number = 28, button = 36;  // their heights
    Put(posText, {14, (number - height) / 2}, {number, number});
    PutIcon(/*width=*/height - 8);
    Put(posBtn, {-16, (height - button) / 2}, {108, button});
  }

  // The icons of all slots have their middles below one another.
  void PutIcon(float width) const {
    constexpr float middle = 80;
    Put(skillImage, {middle - width / 2, 0}, {width, width});
  }
  void SetHeight(float height) const {
    Object().Arrange([=](Placement& place) { place.size.y = height; });
  }
  static void Put(const Widget& widget, Vec2 position, Vec2 size) {
    widget.Object().Arrange([=](Placement& place) {
      place.position = position;
      place.size = size;
    });
  }
  void ShowTexts(bool hasSkill) const {
    SetAllActive({&skillName, &cost, &desc}, hasSkill);
    hint.SetActive(!hasSkill);
  }

  void OnSkillBtnClick() {
    if (bJieSuo) SkillChoosePanel::Instance().ShowFor(pos);
  }
  std::string WhyNoMove() const {
    if (!Player().character01) return "";
    if (!bJieSuo) return "技能栏未解锁";
    if (!SkillAt(pos)) return "当前技能位为空";
    return pos == 0 ? "不能再上移了" : "";
  }
  void OnPosBtnClick() { Model().CTosSkillSwapPos(Player().character01->index, pos, pos - 1); }

  Image skillImage{this, "icon"};
  Button skillBtn{this, "icon", &SkillShowPanel::OnSkillBtnClick};
  Image fengyinIcon{this, "icon/fengyinIcon"};
  Label posText{this, "posText"};
  Label skillName{this, "name"};
  Label cost{this, "cost"};
  Label desc{this, "desc"};
  Label hint{this, "hint"};  // in place of the texts above, if there is no skill
  Button posBtn{this, "posBtn", &SkillShowPanel::OnPosBtnClick, "", &SkillShowPanel::WhyNoMove};

  int pos = 0;
  bool bJieSuo = false;
};

// The panel with the slots for the skills that the player's hero casts in fights.
class SkillPanel final : public SinglePanel<SkillPanel> {
 public:
  void UpdateShow() override {
    if (!Player().character01) return;
    skillPointText.SetText("技能点：{}", Player().character01->skillPoint);
    const JingJieData& realm = Tables().jingJieData[Player().jingjieLevel];
    const int open = std::min(realm.skillMaxNum, CharacterData::equipSkillMax);
    std::vector<int> shown;  // the open slots, and the next one that will open
    for (int slot = 0; slot <= open && slot < CharacterData::equipSkillMax; ++slot)
      shown.push_back(slot);
    slots.Fill(shown,
               [&](SkillShowPanel& row, int slot) { row.Show(slot, open, realm.nextSkillMaxLv); });
    // The tutorial can point at the button of the first slot.
    if (isGuided) return;
    isGuided = true;
    YinDaoManager::AddYingDaoBtn(YinDaoBtnName::DressSkill, slots[0].SkillBtn());
  }

 private:
  void OnCreate() override {
    YinDaoManager::AddYingDaoBtn(
        YinDaoBtnName::StudySkill, skillLearnBtn,
        {this, [] { SkillLearnPanel::Open(101, SkillPosItemType::OrlavinSkill); }});
    UpdateOn({PlayerChange::Skills, PlayerChange::Characters, PlayerChange::Title});
  }

  Label skillPointText{this, "skillPointText"};
  Rows<SkillShowPanel> slots{this, "slots"};
  Button skillLearnBtn{this, "skillLearnBtn", "学习功法"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};

  bool isGuided = false;
};

}  // namespace

void RegisterSkillPage() {
  MyLauncher::Add<SkillPanel>("SkillPanel", "功法");
  MyLauncher::Add<SkillChoosePanel>("SkillChoosePanel", "选择功法");
}
