// The scripture pavilion (cangjingge), where members learn the skills of their sect.

#include <ranges>

#include "config/menpai.h"
#include "config/shop.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "features/sect/sect.h"
#include "features/skills/SkillLine.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "ui/BaseUI.h"
#include "ui/ItemRows.h"
#include "ui/Pager.h"
#include "ui/SetAllActive.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int slotCount = static_cast<int>(std::size(pavilionPlaces));

// Returns the skill in this slot of the pavilion, or nullptr.
Shared<SkillPosTypeData> ArtIn(int slot) {
  const auto& infos = Player().cangjinggeinfos;
  const auto info = std::ranges::find(infos, slot, &CangJingGeSkillInfo::pos);
  if (info == infos.end() || info->skillID == 0 || !Player().character01) return nullptr;
  return Find(Player().character01->learnedSkillList, info->skillID);
}

// Returns whether a slot of the pavilion contains this skill. `skill` is its id at the first level.
bool IsInPavilion(int skill) {
  return std::ranges::count(Player().cangjinggeinfos, skill, &CangJingGeSkillInfo::skillID) > 0;
}

const Skill* RowOf(const Shared<SkillPosTypeData>& art) {
  return art ? &SkillLine(*art).WithBonus() : nullptr;
}

// Returns why the skill in this slot of the sect's pavilion can't rise, or an empty text.
std::string WhyNoUpgrade(int slot) {
  const Shared<SkillPosTypeData> art = ArtIn(slot);
  const Skill* next = art ? SkillLine(*art).Next() : nullptr;
  if (!next) return "功法已修至圆满";
  // For its next level a skill needs the prestige that is written at the present one.
  if (Player().menpaiWeiwang < SkillLine(*art).Own().weiwang) return "门派威望不足";
  if (Player().jingjieLevel < next->jingjieLv) return "境界不足，无法学习";
  return Player().character01->skillPoint < next->skillPointCost ? "技能点不足，无法学习" : "";
}

// Returns whether the skill is a craft, or works in fights by itself or when it is cast.
std::string KindOf(const Skill& skill) {
  if (skill.activeSkillType == ActiveSkillType::LivingSkill) return "生活技能";
  return skill.activeSkillType == ActiveSkillType::AbilitySkill ? "被动技能" : "主动技能";
}

// --- The panel in which the player chooses a skill for a slot ---

class ItemCangJingGeSelect final : public Component {
 public:
  void SetInfo(const Skill* skill) {
    ShowSkill(icon, *skill);
    nameText.SetText(skill->name);
    // The player may know this skill already: crafts can only be upgraded in the pavilion.
    const std::string& effect = SkillLine(skill->skillPosTypeId).Own().desc;
    descText.SetText("{}（威望要求{}）", effect, skill->weiwang);
  }

 private:
  Image icon{this, "icon"};
  Label nameText{this, "nameText"};
  Label descText{this, "descText"};
};

// The panel for choosing a skill. `shelf` is the row of skillShopData with the skills on offer.
class MenPaiCangJingGeSkillPanel final : public SinglePanel<MenPaiCangJingGeSkillPanel> {
 public:
  using SinglePanel::Show;
  void Show(int shelf, Callback<const Skill*> chosen);
  void UpdateShow() override {
    const auto page = pages.Of(listItem);
    list.Fill({page.begin(), page.end()}, &ItemCangJingGeSelect::SetInfo);
    noneText.SetActive(listItem.empty());
  }

 private:
  void OnCreate() override { pages.SayAtEnds("", ""); }
  void OnRowClick(const Skill* skill) {
    Hide();
    std::exchange(action, {})(skill);
  }

  Label noneText{this, "noneText"};
  ItemRows<ItemCangJingGeSelect, const Skill*> list{this, "list",
                                                    &MenPaiCangJingGeSkillPanel::OnRowClick};
  Pager pages{this, 10, "keys/lastBtn", "keys/indexText", "keys/nextBtn", list};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  std::vector<const Skill*> listItem;
  Callback<const Skill*> action;
};

// Offers the skills on this shelf that aren't in any slot yet. `chosen` gets the selected one.
void MenPaiCangJingGeSkillPanel::Show(int shelf, Callback<const Skill*> chosen) {
  action = std::move(chosen);
  listItem.clear();
  // The table names each skill by the id of its first level. 0 stands for an empty place.
  for (const int firstLevel : Tables().skillShopData[shelf].skillPosTypeIdArray) {
    const Skill* skill = firstLevel != 0 ? Tables().skillData.Find(firstLevel) : nullptr;
    if (skill && !IsInPavilion(firstLevel)) listItem.push_back(skill);
  }
  pages.ToFirst();
  Show();
}

// --- The panel of the pavilion ---

class ItemSkillChooseBg final : public Component {
 public:
  void ShowSlot(int index, bool isChosen);

 private:
  Image chosen{this, "chosen"};
  Image icon{this, "icon"};
  Image add{this, "add"};
  Image lock{this, "lock"};
  Label lvText{this, "lvText"};
  Label nameText{this, "nameText"};
};

// Returns whether the slot is empty and needs more prestige than the player has.
bool IsLocked(int slot) {
  return Player().menpaiWeiwang < pavilionPlaces[slot].prestige && !ArtIn(slot);
}

// Shows a slot for a skill of the sect. A locked slot says how much prestige opens it.
void ItemSkillChooseBg::ShowSlot(int index, bool isChosen) {
  const Skill* skill = RowOf(ArtIn(index));
  const bool isLocked = IsLocked(index);
  chosen.SetActive(isChosen);
  lock.SetActive(isLocked);
  add.SetActive(!isLocked && !skill);
  icon.SetActive(skill != nullptr);
  if (skill) ShowSkill(icon, *skill);
  lvText.SetText(skill ? fmt::format("Lv.{}", skill->lv) : "");
  const std::string toOpen = isLocked ? fmt::format("威望{}", pavilionPlaces[index].prestige) : "";
  nameText.SetText(skill ? skill->name : toOpen);
}

class CangJingGePanel final : public BaseUI {
  void OnCreate() override {
    UpdateOn({PlayerChange::Pavilion, PlayerChange::Skills, VQPROPTYPE_MENPAIWEIWANG});
  }
  void OnShow(Any, Any, Args) override;
  void OnUpdateShow(Any, Args) override;
  void ShowDetails();
  void OnSlotClick(int index);
  void Changed();
  void OnChosen(const Skill* skill);
  void OnButton_upgradeBtnClick();

  Rows<ItemSkillChooseBg> list{this, "slots", &CangJingGePanel::OnSlotClick, 5};
  Image icon{this, "details/icon"};
  Label nameText{this, "details/nameText"};
  Label typeText{this, "details/typeText"};
  Label descText{this, "details/descText"};
  Label costText{this, "details/costText"};
  Button changgeBtn{this, "details/changgeBtn", &CangJingGePanel::Changed, "更换"};
  Button upgradeBtn{this, "details/upgradeBtn", &CangJingGePanel::OnButton_upgradeBtnClick, "升级",
                    [this] { return WhyNoUpgrade(selected); }};
  Label weiwangText{this, "weiwangText"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  int selected = 0;  // the slot whose details are shown, and which the two buttons change
};

void CangJingGePanel::OnShow(Any, Any, Args) {
  selected = 0;
  while (selected < slotCount && !ArtIn(selected)) ++selected;
  if (selected == slotCount) selected = 0;
  OnUpdateShow({}, {});
}

// Shows the slots for skills of the sect. The player's prestige opens them.
void CangJingGePanel::OnUpdateShow(Any, Args) {
  weiwangText.SetText("门派威望：{}", Player().menpaiWeiwang);
  list.Fill(std::views::iota(0, slotCount), [this](ItemSkillChooseBg& slot, int index) {
    slot.ShowSlot(index, index == selected);
  });
  ShowDetails();
}

// Describes the skill in the selected slot.
void CangJingGePanel::ShowDetails() {
  const Shared<SkillPosTypeData> art = ArtIn(selected);
  const Skill* skill = RowOf(art);
  SetAllActive({&icon, &changgeBtn, &upgradeBtn}, skill != nullptr);
  if (!skill) {
    for (const Label* label : {&nameText, &typeText, &costText}) label->SetText("");
    return descText.SetText("此处尚无功法，点击上方的空位参阅。");
  }
  const SkillLine line(*art);
  ShowSkill(icon, *skill);
  nameText.SetText(line.Title());
  typeText.SetText(KindOf(*skill));
  descText.SetText(skill->desc);
  const Skill* next = line.Next();
  // The table has the prestige for the next level in the row of the present one.
  costText.SetText(
      next ? fmt::format("升级所需威望:{}，花费技能点:{}", line.Own().weiwang, next->skillPointCost)
           : "功法已修至圆满");
}

void CangJingGePanel::OnSlotClick(int index) {
  if (IsLocked(index))
    return MessageManger::Show(fmt::format("门派威望达到{}解锁", pavilionPlaces[index].prestige));
  selected = index;
  OnUpdateShow({}, {});
  if (!ArtIn(index)) Changed();
}

void CangJingGePanel::Changed() {
  MenPaiCangJingGeSkillPanel::Instance().Show(pavilionPlaces[selected].shelf,
                                              {this, &CangJingGePanel::OnChosen});
}

// Returns a warning that another skill in this slot replaces the present one, or an empty text if
// the player loses no practice by that: he keeps crafts, and learns a first level again at once.
std::string LossInSlot(int slot) {
  const Shared<SkillPosTypeData> art = ArtIn(slot);
  if (!art) return "";
  const Skill& present = SkillLine(*art).Own();
  const bool isCraft = present.activeSkillType == ActiveSkillType::LivingSkill;
  if (isCraft || present.lv <= 1) return "";
  return fmt::format("更换后，{}将从{}级归零，技能点归还，再学须从头练起。", present.name,
                     present.lv);
}

// Returns a warning if a new skill makes the player forget those of his earlier sect, or "".
std::string LossOfEarlierSect() {
  for (const auto& [firstLevel, skill] : Player().character01->learnedSkillList)
    if (skill->skillPosItemType == SkillPosItemType::MenPai && !IsInPavilion(firstLevel))
      return "当前藏经阁技能学习操作将会遗忘旧门派所学技能，";
  return "";
}

// Learns the skill in the selected slot. If the player loses other skills by that, he must confirm.
void CangJingGePanel::OnChosen(const Skill* skill) {
  const auto learn = [id = skill->id, slot = selected] {
    Model().CTosCangJingGeOP(PavilionOp::Fill, id, slot).ShowMask();
  };
  const std::string lost = LossInSlot(selected) + LossOfEarlierSect();
  if (lost.empty()) return learn();
  SureDialoguePanel::Show("技能提示", lost + "是否同意此次操作？", {this, learn});
}

void CangJingGePanel::OnButton_upgradeBtnClick() {
  if (const Skill* skill = RowOf(ArtIn(selected)))
    Model().CTosCangJingGeOP(PavilionOp::Raise, skill->skillPosTypeId, selected).ShowMask();
}

}  // namespace

void LogicModel::STocCangJingGeOP(const TocCangJingGeOP& reply) {
  if (reply.bSuccess)
    MessageManger::Show(reply.type == PavilionOp::Raise ? "升级成功" : "更换成功");
}

void RegisterSectPavilion() {
  MyLauncher::Add<CangJingGePanel>("CangJingGePanel", "藏经阁");
  MyLauncher::Add<MenPaiCangJingGeSkillPanel>("MenPaiCangJingGeSkillPanel", "门派功法");
}
