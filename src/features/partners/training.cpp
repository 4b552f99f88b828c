#include <fmt/format.h>

#include <optional>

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
#include "player/state/Find.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "rules/partnergrowth.h"
#include "rules/quality.h"
#include "ui/BaseUI.h"
#include "ui/HelpPanel.h"
#include "ui/Rows.h"
#include "ui/SegmentedSlider.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

// A partner's skills are known by their positions: the ids of their rows in skillPosTypeData. Each
// level of a skill is a row of its own in skillData.

// Returns the partner's record of the skill at this position, or nullptr if he hasn't learned it.
const SkillPosTypeData* LearnedOf(const CharacterData& partner, int position) {
  return Find(partner.learnedSkillList, position).get();
}

// Returns whether the partner has learned this skill. The id 0 means that none is required.
bool HasLearned(const CharacterData& partner, int skillID) {
  const Skill* row = skillID > 0 ? Tables().skillData.Find(skillID) : nullptr;
  if (!row) return true;
  const SkillPosTypeData* learned = LearnedOf(partner, row->skillPosTypeId);
  return learned && learned->localSkillId >= skillID;
}

// Returns the level that the partner has learned, or nullptr if there is none.
const Skill* LevelOf(const CharacterData& partner, int position) {
  const SkillPosTypeData* learned = LearnedOf(partner, position);
  return learned ? Tables().skillData.Find(learned->localSkillId) : nullptr;
}

// Returns the next level that the partner can learn, or nullptr after the last one.
const Skill* NextOf(const CharacterData& partner, int position) {
  if (!LearnedOf(partner, position))
    return Tables().skillData.Find(Tables().skillPosTypeData[position].skillID);
  const Skill* now = LevelOf(partner, position);
  return now && now->nextSkillID > 0 ? Tables().skillData.Find(now->nextSkillID) : nullptr;
}

// Returns how many training points unlock this skill, or nothing for a base skill.
std::optional<int> PointsThatUnlock(int position) {
  const int row = Tables().skillPosTypeData[position].xiulianLvLimitd;
  const CharacterXiulianData* unlocked = Tables().characterXiulianData.Find(row);
  return unlocked ? std::optional<int>(unlocked->value) : std::nullopt;
}

// Some skills need a number of training points, and another skill that the partner has learned.
bool IsLocked(const CharacterData& partner, int position) {
  const SkillPosTypeData& kind = Tables().skillPosTypeData[position];
  if (kind.skillPosItemType != SkillPosItemType::ChongwuXiulianLockSkill) return false;
  const std::optional<int> points = PointsThatUnlock(position);
  if (points && partner.xiulianSkillPointNum < *points) return true;
  return !HasLearned(partner, Tables().skillData[kind.skillID].upRequiredskillID);
}

// Returns what this level costs: lines with 天书点 (a kind of points), other values and items.
std::string PriceOf(const Skill& next) {
  std::string text;
  if (next.tianshuPoint > 0)
    text += "需要天书点" + TextManager::SetColor(fmt::format("{}点\n", next.tianshuPoint),
                                                 ColorMySelf::Battle_Orange);
  std::vector<std::string> parts;
  const auto add = [&parts](const std::string& part) {
    parts.push_back(TextManager::SetColor(part, ColorMySelf::Green));
  };
  if (next.reqXiuWei > 0) add(fmt::format("修为{}", next.reqXiuWei));
  if (next.reqExp > 0) add(fmt::format("经验{}", next.reqExp));
  if (next.reqCoin > 0) add("金钱" + ToolManager::NumShow(next.reqCoin));
  if (!parts.empty()) text += fmt::format("需要 {}\n", fmt::join(parts, "、"));
  const std::string items = ItemNames(Counted(next.inventoryIDs, next.inventoryNums), Ink::Quality);
  if (!items.empty()) text += "需要 " + items + "\n";
  return text;
}

// Returns a line with how many the player has of each item that this level costs.
std::string OwnedFor(const Skill& next) {
  std::vector<std::pair<int, int>> owned;
  for (const auto& [id, count] : Counted(next.inventoryIDs, next.inventoryNums))
    owned.emplace_back(id, Player().ComputeInventoryNum(id));
  const std::string names = ItemNames(owned);
  return names.empty() ? "" : "(当前拥有：" + names + ")";
}

// Skills that are unlocked together have icons of the same colour.
std::string PictureOf(const std::string& name, const SkillPosTypeData& kind) {
  constexpr int colours = 6;
  return fmt::format("skill {} {}", Quality::Blue + kind.xiulianLvLimitd % colours, name);
}

// A skill that the partner can train, with its level. Locked skills are darker.
class ChongwuxiulianskillInfo final : public Component {
 public:
  void SetInfo(int typeID, const CharacterData& partner, bool isChosen, Callback<int> onTap) {
    skillposTypeID = typeID;
    tapped = std::move(onTap);
    const SkillPosTypeData& kind = Tables().skillPosTypeData[typeID];
    const std::string& name = Tables().skillData[kind.skillID].name;
    skillIcon.SetPicture(PictureOf(name, kind));
    nameText.SetText(name);
    const SkillPosTypeData* learned = LearnedOf(partner, typeID);  // his copy, with the level
    const Skill* level = learned ? Tables().skillData.Find(learned->GetFinalSkillID()) : nullptr;
    skillLvText.SetText("{}", level ? level->lv : 0);
    makbg.SetActive(IsLocked(partner, typeID));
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

// The tables write a 0 for a position without a skill.
std::vector<int> WithoutGaps(std::vector<int> positions) {
  std::erase_if(positions, [](int position) { return position < 1; });
  return positions;
}

// Returns the skills in this row, by their ids in skillPosTypeData. Most are the same for all
// partners. But characterSkillPosArr puts some of this partner's own skills (xzSkillIDArr) into the
// row: {0, 2}, for example, means that his second skill stands at the second place.
std::vector<int> SkillsIn(const CharacterXiulianData& row, const CharacterData& partner) {
  std::vector<int> skills = row.skillIDs;
  const std::vector<int>& own = partner.config->xzSkillIDArr;
  for (size_t place = 0; place < row.characterSkillPosArr.size(); ++place) {
    const int number = row.characterSkillPosArr[place];  // of his own skills, from 1; 0 is none
    const bool hasSkill = number >= 1 && number <= std::ssize(own);
    const int ownSkill = hasSkill ? own[size_t(number) - 1] : 0;
    if (ownSkill < 1) continue;
    skills.resize(std::max(skills.size(), place + 1));
    skills[place] = ownSkill;
  }
  return WithoutGaps(std::move(skills));
}

// A row of skills that are unlocked by the same number of training points.
class CharacterXiuLianSkillListItemUI final : public Component {
 public:
  void SetInfo(const CharacterXiulianData& row, const CharacterData& partner) {
    const bool isOpen = partner.xiulianSkillPointNum >= row.value;
    const auto paint = [&](const std::string& text) {
      return isOpen ? TextManager::SetQualityColor(text, row.quality)
                    : TextManager::SetColor(text, ColorMySelf::Dark);
    };
    numText.SetText(paint(fmt::format("{}点", row.value)));
    nameText.SetText(paint(row.name));
  }
  Slots& Skills() { return skillList; }

 private:
  Label numText{this, "head/numText"};
  Label nameText{this, "head/nameText"};
  Slots skillList{this, "skills"};
};

// The page where the player trains a partner's skills. Training base skills unlocks others.
class ChongwuXiulianPanel final : public BaseUI {
  void OnCreate() override {
    UpdateOn({PlayerChange::Skills, PlayerChange::Characters, PlayerChange::Bag});
  }
  void OnShow(Any param1, Any, Args args) override;
  void OnUpdateShow(Any, Args) override;
  void Fill(Slots& slots, const std::vector<int>& positions) {
    slots.Fill(positions, [this](ChongwuxiulianskillInfo& slot, int position) {
      slot.SetInfo(position, *character, position == chosen, {this, &ChongwuXiulianPanel::Choose});
    });
  }
  void ShowProgress();
  void SetSkillInfo();
  std::string Conditions(const Skill& next) const;
  void Choose(int position) {
    chosen = position;
    UpdateShow();
  }
  std::string WhyNoNextLevel() const;
  void _onButton_upgradeBtnClick() {
    Model().CTosSkillLearn(character->index, NextOf(*character, chosen)->id).ShowMask();
  }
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
                           &ChongwuXiulianPanel::WhyNoNextLevel};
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

// Opens the page on which the partner `param1` trains skills, and selects his first one.
void ChongwuXiulianPanel::OnShow(Any param1, Any, Args args) {
  character = Param<Shared<CharacterData>>(param1);
  chosen = character && !character->config->xiulianSkillIDArr.empty()
               ? character->config->xiulianSkillIDArr[0]
               : 0;
  view.ScrollToTop();
  OnUpdateShow({}, args);
}

// Shows the skills that a partner can train. The points that he puts into them unlock more rows.
void ChongwuXiulianPanel::OnUpdateShow(Any, Args) {
  if (!character) return;
  character->RefreshXiulianSkillPointValue();
  const int reborn = character->zhuanshengLv;
  Text_nameText.SetText(character->name + (reborn > 0 ? fmt::format(" {}转", reborn) : ""));
  Text_touruskillInfo.SetText("已修炼总点数：{}", character->xiulianSkillPointNum);
  ShowProgress();

  std::vector<const CharacterXiulianData*> rows;
  for (const auto [number, row] : Tables().characterXiulianData) rows.push_back(row);
  Fill(baseSkills, WithoutGaps(character->config->xiulianSkillIDArr));
  listItemUIs.Fill(rows, [this](CharacterXiuLianSkillListItemUI& line, const auto* row) {
    line.SetInfo(*row, *character);
    Fill(line.Skills(), SkillsIn(*row, *character));
  });
  SetSkillInfo();
}

// Sets the slider to the partner's training points. Its marks show how many unlock each row.
void ChongwuXiulianPanel::ShowProgress() {
  // Partners can collect more points than the last row needs, so the slider goes on after it.
  constexpr float endOfSlider = 480;  // in training points
  std::vector<float> marks{0};
  for (const auto [number, row] : Tables().characterXiulianData) marks.push_back(float(row->value));
  marks.push_back(endOfSlider);
  Slider_expSlider.Init(marks);
  Slider_expSlider.SetValue(float(character->xiulianSkillPointNum));
}

// Returns a skill's name, with the partner's level, the highest level and his bonus levels.
std::string TitleOf(const Skill& skill, int level, int bonus) {
  const std::string title =
      fmt::format("{}  {}/{}", TextManager::SetColor(skill.name, ColorMySelf::Battle_Blue), level,
                  skill.maxLevel);
  if (bonus <= 0) return title;
  return title + TextManager::SetColor(fmt::format("+{}", bonus), ColorMySelf::Green);
}

// Shows the chosen skill, with its next level and what that costs.
void ChongwuXiulianPanel::SetSkillInfo() {
  const SkillPosTypeData* kind = Tables().skillPosTypeData.Find(chosen);
  if (!kind) return;
  const SkillPosTypeData* learned = LearnedOf(*character, chosen);
  const Skill* now = LevelOf(*character, chosen);
  const Skill* next = NextOf(*character, chosen);
  // The name, type and highest level are the same in the rows of all levels, so any row will do.
  // `now` and `next` are both nullptr if the server has sent a level that isn't in the table.
  const Skill& anyLevel = next ? *next : now ? *now : Tables().skillData[kind->skillID];
  Image_skillIcon.SetPicture(PictureOf(anyLevel.name, *kind));
  Text_skillName.SetText(TitleOf(anyLevel, now ? now->lv : 0, learned ? learned->addlevel : 0));

  std::string text = ToolManager::GetSkillTypeStr(anyLevel.activeSkillType) + "\n";
  if (now) text += now->descRead + "\n";
  if (next)
    text += TextManager::SetColor("下一阶：", ColorMySelf::Battle_Red) + "\n" + next->descRead +
            "\n" + (now ? "升级条件：\n" : "学习条件：\n") + Conditions(*next);
  Text_skillContent.SetText(text);
  Text_itemnumnow.SetText(next ? OwnedFor(*next) : "");
}

// Returns the conditions of this level, green if they are met and otherwise red, and its price.
std::string ChongwuXiulianPanel::Conditions(const Skill& next) const {
  constexpr char green[] = "35FF47FF", red[] = "FF0000FF";
  std::string text;
  const auto add = [&](std::string_view what, bool isMet, const std::string& needed) {
    text += fmt::format("{}达到<color=#{}>{}\n</color>", what, isMet ? green : red, needed);
  };
  if (next.characterLv > 0)
    add("等级", character->lv >= next.characterLv, fmt::format("{}级", next.characterLv));
  if (const std::optional<int> points = PointsThatUnlock(chosen))
    add("已修炼总点数", character->xiulianSkillPointNum >= *points, fmt::format("{}点", *points));
  if (const JingJieData* realm = Tables().jingJieData.Find(next.jingjieLv))
    add("主角境界", Player().jingjieLevel >= next.jingjieLv, realm->name);
  text += PriceOf(next);
  if (const Skill* before = Tables().skillData.Find(next.upRequiredskillID))
    add(before->name, HasLearned(*character, before->id), fmt::format("{}级", before->lv));
  return text + ToolManager::GetTianShuSkillDesStr(next);
}

// Returns why the partner can't train the chosen skill, or an empty text.
std::string ChongwuXiulianPanel::WhyNoNextLevel() const {
  if (!character || !Tables().skillPosTypeData.Find(chosen)) return "请先选择功法";
  const Skill* next = NextOf(*character, chosen);
  if (!next) return "已达到最高等级";
  if (character->lv < next->characterLv) return "等级不足";
  const std::optional<int> points = PointsThatUnlock(chosen);
  if (points && character->xiulianSkillPointNum < *points)
    return fmt::format("已修炼总点数不足{}点", *points);
  if (Player().jingjieLevel < next->jingjieLv) return "境界不足";
  const auto hasLearned = [this](int id) { return HasLearned(*character, id); };
  if (!hasLearned(next->upRequiredskillID) || !std::ranges::all_of(next->needSkillIDs, hasLearned))
    return "请先升级前置技能";
  if (Player().tianshuPoint < next->tianshuPoint) return "天书点不足";
  for (const auto& [id, count] : Counted(next->inventoryIDs, next->inventoryNums))
    if (Player().ComputeInventoryNum(id, &Player().daojuItemList) < count) return "道具不足";
  if (Player().coin < next->reqCoin) return "金钱不足";
  return Player().jingjieCurrentXiuwei < next->reqXiuWei ? "修为不足" : "";
}

// Returns the ids and counts of all items that the partner's training has cost. The levels of a
// skill have consecutive ids. The first of them also stands for the skill itself.
std::vector<std::pair<int, int>> ChongwuXiulianPanel::Spent() const {
  Dictionary<int, int> spent;
  const auto addPriceOf = [&](int skill) {
    const SkillPosTypeData* learned = skill > 0 ? LearnedOf(*character, skill) : nullptr;
    if (!learned) return;
    for (int id = skill; id <= learned->localSkillId; ++id)
      if (const Skill* level = Tables().skillData.Find(id))
        for (const auto& [item, count] : Counted(level->inventoryIDs, level->inventoryNums))
          spent[item] += count;
  };
  const CharacterLocalInfo& config = *character->config;
  for (const int baseSkill : config.xiulianSkillIDArr) addPriceOf(baseSkill);
  for (const int ownSkill : config.xzSkillIDArr) addPriceOf(ownSkill);
  for (const auto [number, row] : Tables().characterXiulianData)
    for (const int commonSkill : row->skillIDs) addPriceOf(commonSkill);
  return {spent.begin(), spent.end()};
}

// Asks whether the partner shall forget his training, for which a part of the items comes back.
void ChongwuXiulianPanel::_onButton_resetBtnClick() {
  if (!character) return;
  std::vector<std::pair<int, int>> back = Spent();
  if (back.empty()) return MessageManger::Show("当前没有学习技能，无需重置");
  for (auto& [item, count] : back) count = int(int64_t{count} * percentBackOfTraining / 100);
  SureDialoguePanel::Show(
      "修炼重置",
      fmt::format("是否重置当前道侣所有修炼技能，重置后所有修炼技能归零，返还{}%消耗道具：{}",
                  percentBackOfTraining, ItemNames(back)),
      {this, [this, index = character->index] {
         Model()
             .CTosSkillReset(index, ArtsOf::Training)
             .ShowMask()
             .Then({this, &ChongwuXiulianPanel::OnReset});
       }});
}

// The page with a partner's level of cultivation. Nothing opens it yet.
class ChongwuXiuLianBg final : public BaseUI {
  void OnShow(Any param1, Any, Args args) override {
    character = Param<Shared<CharacterData>>(param1);
    OnUpdateShow({}, args);
  }
  // Shows the partner's own realm, and the resistances and attributes that it gives him.
  void OnUpdateShow(Any, Args) override {
    if (!character) return;
    const int stage = character->jieduanLv;
    Text_prodesc.SetText(
        "抗性加成：眩晕抗性+{0} 虚弱抗性+{0} 魅惑抗性+{0} 昏睡抗性+{0} 禁法抗性+{0}\n"
        "属性加成：攻击+{1} 防御+{1} 气血+{2} 真元+{3} 速度+{4}",
        stage, 500 * stage, 5000 * stage, 2000 * stage, 400 * stage);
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
