
#include "config/character.h"
#include "config/counted.h"
#include "config/cultivationrows.h"
#include "config/guide.h"
#include "config/itemnames.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/partners/partners.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "rules/partnergrowth.h"
#include "ui/BaseUI.h"
#include "ui/HelpPanel.h"
#include "ui/Rows.h"
#include "ui/SegmentedSlider.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

const SkillPosTypeData* LearnedOf(const CharacterData& partner, int position) {
  const auto learned = partner.learnedSkillList.find(position);
  return learned == partner.learnedSkillList.end() ? nullptr : learned->second.get();
}

// Returns whether the partner has learned this skill. For the id 0 returns true, because it means
// that no skill is required.
bool HasLearned(const CharacterData& partner, int skillID) {
  const Skill* row = skillID > 0 ? Tables().skillData.Find(skillID) : nullptr;
  if (!row) return true;
  const SkillPosTypeData* learned = LearnedOf(partner, row->skillPosTypeId);
  return learned && learned->localSkillId >= skillID;
}

const Skill* NextOf(const CharacterData& partner, int position) {
  const SkillPosTypeData* learned = LearnedOf(partner, position);
  if (!learned) return Tables().skillData.Find(Tables().skillPosTypeData[position].skillID);
  const Skill* row = Tables().skillData.Find(learned->localSkillId);
  return row && row->nextSkillID > 0 ? Tables().skillData.Find(row->nextSkillID) : nullptr;
}

// Returns the row that says how many training points unlock this skill. For base skills returns
// nullptr, because they are never locked.
const CharacterXiulianData* OpenedBy(int position) {
  return Tables().characterXiulianData.Find(Tables().skillPosTypeData[position].xiulianLvLimitd);
}

bool IsLocked(const CharacterData& partner, int position) {
  const SkillPosTypeData& kind = Tables().skillPosTypeData[position];
  if (kind.skillPosItemType != SkillPosItemType::ChongwuXiulianLockSkill) return false;
  const CharacterXiulianData* row = OpenedBy(position);
  if (row && partner.xiulianSkillPointNum < row->value) return true;
  return !HasLearned(partner, Tables().skillData[kind.skillID].upRequiredskillID);
}

// A skill that the partner can train, with its level. Locked skills are darker.
class ChongwuxiulianskillInfo final : public Component {
 public:
  void SetInfo(int position, const CharacterData& partner, bool isChosen, Callback<int> onTap) {
    skillposTypeID = position;
    tapped = std::move(onTap);
    const Skill& first = Tables().skillData[Tables().skillPosTypeData[position].skillID];
    const SkillPosTypeData* learned = LearnedOf(partner, position);
    const Skill* row = learned ? Tables().skillData.Find(learned->GetFinalSkillID()) : nullptr;
    skillIcon.SetItem(first.name, 2 + Tables().skillPosTypeData[position].xiulianLvLimitd % 6);
    skillLvText.SetText("{}", row ? row->lv : 0);
    nameText.SetText(first.name);
    makbg.SetActive(IsLocked(partner, position));
    chosen.SetActive(isChosen);
  }

 private:
  Image skillIcon{this, "icon"};
  Image makbg{this, "icon/mask"};
  Image chosen{this, "icon/chosen"};
  Label skillLvText{this, "icon/lv"};
  Label nameText{this, "name"};
  Button skillBtn{this, "", [this] { tapped(skillposTypeID); }};

  int skillposTypeID = 0;
  Callback<int> tapped;
};

using Slots = Rows<ChongwuxiulianskillInfo>;

// A row of skills that are unlocked by the same number of training points.
class CharacterXiuLianSkillListItemUI final : public Component {
 public:
  void SetInfo(const CharacterXiulianData& row, const CharacterData& partner,
               const std::function<void(Slots&, const std::vector<int>&)>& fill) {
    const bool isOpen = partner.xiulianSkillPointNum >= row.value;
    const auto paint = [&](const std::string& text) {
      return isOpen ? TextManager::SetQualityColor(text, row.quality)
                    : TextManager::SetColor(text, ColorMySelf::Dark);
    };
    numText.SetText(paint(fmt::format("{}点", row.value)));
    nameText.SetText(paint(row.name));
    // Some skills in this row depend on the partner. For these, characterSkillPosArr contains the
    // skill's position in the partner's xzSkillIDArr, counted from 1.
    std::vector<int> positions = row.skillIDs;
    const std::vector<int>& own = partner.config->xzSkillIDArr;
    for (size_t i = 0; i < row.characterSkillPosArr.size(); ++i) {
      const int number = row.characterSkillPosArr[i];
      if (number < 1 || size_t(number) > own.size() || own[size_t(number) - 1] < 1) continue;
      positions.resize(std::max(positions.size(), i + 1));
      positions[i] = own[size_t(number) - 1];
    }
    std::erase_if(positions, [](int position) { return position < 1; });
    fill(skillList, positions);
  }

 private:
  Label numText{this, "head/numText"};
  Label nameText{this, "head/nameText"};
  Slots skillList{this, "skills"};
};

// The page where the player trains a partner's skills. Training base skills unlocks others.
class ChongwuXiulianPanel final : public BaseUI {
 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Skills, PlayerChange::Characters, PlayerChange::Bag});
  }
  void OnShow(Any param1, Any, Args args) override;
  void OnUpdateShow(Any, Args) override;
  void Fill(Slots& slots, const std::vector<int>& positions);
  void SetSkillInfo();
  std::string Conditions(const Skill& next, bool isFirst) const;
  void Choose(int position) {
    chosen = position;
    UpdateShow();
  }
  std::string WhyNot() const;
  void _onButton_upgradeBtnClick();
  void _onButton_resetBtnClick();
  std::vector<std::pair<int, int>> Spent() const;
  void OnReset() {
    if (Spent().empty()) Hide();
  }

  Label Text_nameText{this, "nameText"};
  Label Text_touruskillInfo{this, "touruskillInfo"};
  SegmentedSlider Slider_expSlider{this, "expSlider"};
  Image Image_skillIcon{this, "detail/icon"};
  Label Text_skillName{this, "detail/skillName"};
  Label Text_skillContent{this, "detail/texts/skillContent"};
  Label Text_itemnumnow{this, "detail/texts/itemnumnow"};
  Button Button_upgradeBtn{this, "detail/upgradeBtn",
                           &ChongwuXiulianPanel::_onButton_upgradeBtnClick, "修炼",
                           &ChongwuXiulianPanel::WhyNot};
  Group view{this, "view"};
  Slots baseSkills{this, "view/base"};
  Rows<CharacterXiuLianSkillListItemUI> listItemUIs{this, "view/list"};
  Button Button_resetBtn{this, "resetBtn", &ChongwuXiulianPanel::_onButton_resetBtnClick, "重置"};
  Button Button_hlepBtn{this, "hlepBtn",
                        [] {
                          HelpPanel::Instance().Show("伙伴修炼", "huobanxiulian",
                                                     HelpTextLoadType::HelpTextPath);
                        },
                        "说明"};
  Button Button_backBtn{this, "backBtn", [this] { Hide(); }};

  Shared<CharacterData> character;
  int chosen = 0;  // the position of the chosen skill
};

void ChongwuXiulianPanel::OnShow(Any param1, Any, Args args) {
  character = Param<Shared<CharacterData>>(param1);
  chosen = character && !character->config->xiulianSkillIDArr.empty()
               ? character->config->xiulianSkillIDArr[0]
               : 0;
  view.ScrollToTop();
  OnUpdateShow({}, args);
}

void ChongwuXiulianPanel::OnUpdateShow(Any, Args) {
  if (!character) return;
  character->RefreshXiulianSkillPointValue();
  std::vector<const CharacterXiulianData*> rows;
  std::vector<float> steps{0};
  for (const auto [number, row] : Tables().characterXiulianData) {
    rows.push_back(row);
    steps.push_back(float(row->value));
  }
  constexpr float afterAll = 480;
  steps.push_back(afterAll);
  Slider_expSlider.Init(steps);
  Slider_expSlider.SetValue(float(character->xiulianSkillPointNum));

  std::vector<int> base = character->config->xiulianSkillIDArr;
  std::erase_if(base, [](int position) { return position < 1; });
  Fill(baseSkills, base);
  listItemUIs.Fill(rows, [this](CharacterXiuLianSkillListItemUI& line, const auto* row) {
    line.SetInfo(*row, *character,
                 [this](Slots& slots, const std::vector<int>& own) { Fill(slots, own); });
  });
  SetSkillInfo();
}

void ChongwuXiulianPanel::Fill(Slots& slots, const std::vector<int>& positions) {
  slots.Fill(positions, [this](ChongwuxiulianskillInfo& slot, int position) {
    slot.SetInfo(position, *character, position == chosen, {this, &ChongwuXiulianPanel::Choose});
  });
}

void ChongwuXiulianPanel::SetSkillInfo() {
  Text_nameText.SetText(
      "{}{}", character->name,
      character->zhuanshengLv > 0 ? fmt::format(" {}转", character->zhuanshengLv) : "");
  Text_touruskillInfo.SetText("已修炼总点数：{}", character->xiulianSkillPointNum);
  const SkillPosTypeData* kind = Tables().skillPosTypeData.Find(chosen);
  if (!kind) return;
  const SkillPosTypeData* learned = LearnedOf(*character, chosen);
  const Skill* now = learned ? Tables().skillData.Find(learned->localSkillId) : nullptr;
  const Skill* next = NextOf(*character, chosen);
  const Skill& shown = next ? *next : now ? *now : Tables().skillData[kind->skillID];
  Image_skillIcon.SetItem(shown.name, 2 + kind->xiulianLvLimitd % 6);
  std::string title =
      fmt::format("{}  {}/{}", TextManager::SetColor(shown.name, ColorMySelf::Battle_Blue),
                  now ? now->lv : 0, shown.maxLevel);
  if (learned && learned->addlevel > 0)
    title += TextManager::SetColor(fmt::format("+{}", learned->addlevel), ColorMySelf::Green);
  Text_skillName.SetText(title);

  std::string text = ToolManager::GetSkillTypeStr(shown.activeSkillType) + "\n";
  if (now) text += now->descRead + "\n";
  std::string owned;
  if (next) {
    text += TextManager::SetColor("下一阶：", ColorMySelf::Battle_Red) + "\n" + next->descRead +
            "\n" + Conditions(*next, !now);
    for (const auto& [id, count] : Counted(next->inventoryIDs, next->inventoryNums))
      owned += (owned.empty() ? "" : "、") + ItemName(id, Player().ComputeInventoryNum(id));
  }
  Text_skillContent.SetText(text);
  Text_itemnumnow.SetText(owned.empty() ? "" : "(当前拥有：" + owned + ")");
}

std::string ChongwuXiulianPanel::Conditions(const Skill& next, bool isFirst) const {
  std::string text = isFirst ? "学习条件：\n" : "升级条件：\n";
  const auto judged = [](bool isMet, const std::string& condition) {
    return fmt::format("<color=#{}>{}\n</color>", isMet ? "35FF47FF" : "FF0000FF", condition);
  };
  if (next.characterLv > 0)
    text += "等级达到" +
            judged(character->lv >= next.characterLv, fmt::format("{}级", next.characterLv));
  if (const CharacterXiulianData* row = OpenedBy(chosen))
    text += "已修炼总点数达到" +
            judged(character->xiulianSkillPointNum >= row->value, fmt::format("{}点", row->value));
  if (const JingJieData* realm = Tables().jingJieData.Find(next.jingjieLv))
    text += "主角境界达到" + judged(Player().jingjieLevel >= next.jingjieLv, realm->name);
  if (next.tianshuPoint > 0)
    text += "需要天书点" + TextManager::SetColor(fmt::format("{}点\n", next.tianshuPoint),
                                                 ColorMySelf::Battle_Orange);
  std::string price;
  const auto add = [&price](const std::string& part) {
    price += (price.empty() ? "需要 " : "、") + TextManager::SetColor(part, ColorMySelf::Green);
  };
  if (next.reqXiuWei > 0) add(fmt::format("修为{}", next.reqXiuWei));
  if (next.reqExp > 0) add(fmt::format("经验{}", next.reqExp));
  if (next.reqCoin > 0) add("金钱" + ToolManager::NumShow(next.reqCoin));
  if (!price.empty()) text += price + "\n";
  const std::string items = ItemNames(Counted(next.inventoryIDs, next.inventoryNums), Ink::Quality);
  if (!items.empty()) text += "需要 " + items + "\n";
  if (const Skill* before = Tables().skillData.Find(next.upRequiredskillID))
    text += before->name + "达到" +
            judged(HasLearned(*character, before->id), fmt::format("{}级", before->lv));
  return text + ToolManager::GetTianShuSkillDesStr(next);
}

std::string ChongwuXiulianPanel::WhyNot() const {
  if (!character || !Tables().skillPosTypeData.Find(chosen)) return "请先选择功法";
  const Skill* next = NextOf(*character, chosen);
  if (!next) return "已达到最高等级";
  if (character->lv < next->characterLv) return "等级不足";
  if (const CharacterXiulianData* row = OpenedBy(chosen);
      row && character->xiulianSkillPointNum < row->value)
    return fmt::format("已修炼总点数不足{}点", row->value);
  if (Player().jingjieLevel < next->jingjieLv) return "境界不足";
  if (!HasLearned(*character, next->upRequiredskillID) ||
      !std::ranges::all_of(next->needSkillIDs, [&](int id) { return HasLearned(*character, id); }))
    return "请先升级前置技能";
  if (Player().tianshuPoint < next->tianshuPoint) return "天书点不足";
  for (const auto& [id, count] : Counted(next->inventoryIDs, next->inventoryNums))
    if (Player().ComputeInventoryNum(id, &Player().daojuItemList) < count) return "道具不足";
  if (Player().coin < next->reqCoin) return "金钱不足";
  return Player().jingjieCurrentXiuwei < next->reqXiuWei ? "修为不足" : "";
}

void ChongwuXiulianPanel::_onButton_upgradeBtnClick() {
  Model().CTosSkillLearn(character->index, NextOf(*character, chosen)->id).ShowMask();
}

std::vector<std::pair<int, int>> ChongwuXiulianPanel::Spent() const {
  std::vector<std::pair<int, int>> spent;
  const auto add = [&](int position) {
    const SkillPosTypeData* learned = position > 0 ? LearnedOf(*character, position) : nullptr;
    for (int id = position; learned && id <= learned->localSkillId; ++id)
      if (const Skill* step = Tables().skillData.Find(id))
        for (const auto& [item, count] : Counted(step->inventoryIDs, step->inventoryNums)) {
          const auto known = std::ranges::find(spent, item, &std::pair<int, int>::first);
          if (known == spent.end())
            spent.emplace_back(item, count);
          else
            known->second += count;
        }
  };
  for (const int position : character->config->xiulianSkillIDArr) add(position);
  for (const int position : character->config->xzSkillIDArr) add(position);
  for (const auto [number, row] : Tables().characterXiulianData)
    for (const int position : row->skillIDs) add(position);
  return spent;
}

void ChongwuXiulianPanel::_onButton_resetBtnClick() {
  if (!character) return;
  std::vector<std::pair<int, int>> back = Spent();
  if (back.empty()) return MessageManger::Show("当前没有学习技能，无需重置");
  for (auto& [item, count] : back) count = int(int64_t{count} * backOfTraining / 100);
  SureDialoguePanel::Show(
      "修炼重置",
      fmt::format("是否重置当前道侣所有修炼技能，重置后所有修炼技能归零，返还{}%消耗道具：{}",
                  backOfTraining, ItemNames(back)),
      {this, [this, index = character->index] {
         Model()
             .CTosSkillReset(index, ArtsOf::Training)
             .ShowMask()
             .Then({this, &ChongwuXiulianPanel::OnReset});
       }});
}

// The page with a partner's level of cultivation. Nothing opens it yet.
class ChongwuXiuLianBg final : public BaseUI {
 private:
  void OnShow(Any param1, Any, Args args) override {
    character = Param<Shared<CharacterData>>(param1);
    OnUpdateShow({}, args);
  }
  void OnUpdateShow(Any, Args) override {
    if (!character) return;
    const int stage = character->jieduanLv;
    std::string gains = "抗性加成：";
    for (const char* resistance :
         {"眩晕抗性+", " 虚弱抗性+", " 魅惑抗性+", " 昏睡抗性+", " 禁法抗性+"})
      gains += resistance + std::to_string(stage);
    gains += fmt::format("\n属性加成：攻击+{} 防御+{} 气血+{} 真元+{} 速度+{}", 500 * stage,
                         500 * stage, 5000 * stage, 2000 * stage, 400 * stage);
    Text_prodesc.SetText(gains);
    const JingJieData& realm = Tables().jingJieData[stage];
    Text_jieduanText.SetText("境界：{}", realm.name);
    Text_xiuweText.SetText("修为：{}/{}", character->jieduanExp, realm.exp);
    Text_xianyuanText.SetText("仙元：{}/{}", character->xianYuan, realm.reqXianYuan);
  }

  Label Text_jieduanText{this, "jieduanText"};
  Label Text_xiuweText{this, "xiuweText"};
  Label Text_xianyuanText{this, "xianyuanText"};
  Label Text_prodesc{this, "prodesc"};

  Shared<CharacterData> character;
};

}  // namespace

void RegisterPartnerTraining() {
  MyLauncher::Add<ChongwuXiulianPanel>("ChongwuXiulianPanel", "修炼");
  MyLauncher::Add<ChongwuXiuLianBg>("ChongwuXiuLianBg", "修炼境界");
}
