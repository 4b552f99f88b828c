// The panels for rebirth and enlightenment, which strengthen divine weapons (shenbing).

#include <algorithm>

#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/benches/Bench.h"
#include "features/benches/BenchCell.h"
#include "features/benches/benches.h"
#include "features/equipment/XueJiTanChuangPanel.h"
#include "features/treasures/FaBaoSkillSetPanel.h"
#include "net/Answers.h"
#include "player/terms.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/divinegear.h"
#include "rules/stones.h"
#include "ui/Cost.h"
#include "ui/MyLauncher.h"
#include "ui/Rows.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Returns why the player can't use up this divine weapon to upgrade another one, or "" if he can.
std::string WhyToKeep(const InventoryItem& piece) {
  if (IsAnySet(piece.holeIDs)) return "镶嵌宝石，无法合成";
  if (piece.specialSkillLv >= 1) return "神兵签名，无法合成";
  return piece.isSuoding ? "该装备已锁定，无法放入" : "";
}

// The panel that upgrades a divine weapon by using up four others of its series.
class ShenBingZhuanShengPanel final : public Bench {
 public:
  ShenBingZhuanShengPanel() : Bench("神兵转生", "请选择神兵") {}

 private:
  void OnOpen(Any param1, Any param2) override {
    EmptyPlaces();
    npcID = Param<int>(param1);
    zhuanshengParam = Param<int>(param2);
  }
  void OnSlotClick() override;
  void OnMaterialClick(int place);
  void ChooseMaterial(int place);
  bool CanBeUsedUp(const InventoryItem& piece) const;
  void EmptyPlaces() { given.assign(unbornPerRebirth, nullptr); }
  void ShowGiven();
  void Draw() override;
  bool IsGiven(const InventoryItem& piece) const {
    return std::ranges::find(given, &piece, &Shared<InventoryItem>::get) != given.end();
  }
  std::string WhyNoRebirth() const;
  void OnButton_dazaoBtnClick() {
    std::vector<int64_t> pieces{it->index};
    for (const auto& piece : given) pieces.push_back(piece->index);
    Model().CTosCastleNpcOP(PeopleOp::ForgeRebirth, {npcID}, std::move(pieces));
  }

  Label rules{this, "texts/rules"};
  Rows<BenchCell> cells{this, "cells", &ShenBingZhuanShengPanel::OnMaterialClick};
  Label costText{this, "cost/costText"};
  Button dazaoBtn{this, "main/dazaoBtn", &ShenBingZhuanShengPanel::OnButton_dazaoBtnClick, "转生",
                  Unless(&ShenBingZhuanShengPanel::WhyNoRebirth, "请选择主类型升级装备")};

  // `npcID` is the person who upgrades the weapon. zhuanshengParam says which weapons he accepts:
  // those that were never upgraded, those that were upgraded before, or both.
  enum { OnlyFirstRebirth, AllRebirths, OnlyLaterRebirths };
  int npcID = 0, zhuanshengParam = OnlyFirstRebirth;
  std::vector<Shared<InventoryItem>> given;  // the other weapons, nullptr for an empty place
};

// Opens a list of the weapons that can be reborn. Those for the hero have no further form.
void ShenBingZhuanShengPanel::OnSlotClick() {
  const auto fits = [](const InventoryItem& piece) {
    const bool isDivine = TakesEnlightenment(*piece.invetory);  // nothing else takes it
    const bool isForPartners = piece.invetory->job == EquipJobType::HuoBan;
    return isDivine && isForPartners && piece.strengthMax >= leastCapForRebirth;
  };
  const auto choose = [this](const Shared<InventoryItem>& piece) {
    EmptyPlaces();  // of the weapons to use up, since they must be of the same kind as this one
    Lay(piece);
  };
  XueJiTanChuangPanel::Show("神兵选择", PiecesOf(Player().inventoryItemlist, fits), {this, choose});
}

// Takes the weapon out of the tapped place, or lets the player choose one if the place is empty.
void ShenBingZhuanShengPanel::OnMaterialClick(int place) {
  Shared<InventoryItem>& there = given.at(static_cast<size_t>(place));
  if (!there) return ChooseMaterial(place);
  there = {};
  UpdateShow();
}

// Returns whether this weapon can be used up for the rebirth of the chosen one (it). It must be of
// the same kind, never reborn itself, and its enhancement limit must be high enough.
bool ShenBingZhuanShengPanel::CanBeUsedUp(const InventoryItem& piece) const {
  const bool isInUse = &piece == it.get() || IsGiven(piece);
  const int originalKind = KindBeforeRebirths(*it->invetory);
  return piece.invetory->id == originalKind && piece.strengthMax >= leastCapForRebirth && !isInUse;
}

// Opens a list of the weapons that the player can put into this place, to use them up.
void ShenBingZhuanShengPanel::ChooseMaterial(int place) {
  if (!it) return MessageManger::Show("请选择主神兵");
  const auto fits = [this](const InventoryItem& piece) { return CanBeUsedUp(piece); };
  const auto give = [this, place](const Shared<InventoryItem>& piece) {
    if (const std::string why = WhyToKeep(*piece); !why.empty()) return MessageManger::Show(why);
    given.at(static_cast<size_t>(place)) = piece;
    UpdateShow();
  };
  XueJiTanChuangPanel::Show("神兵合成", PiecesOf(Player().inventoryItemlist, fits), {this, give});
}

// Shows the rules for the rebirth (转生) of a divine weapon, the weapons to use up, and the price.
void ShenBingZhuanShengPanel::Draw() {
  const bool isForFirstRebirth = zhuanshengParam == OnlyFirstRebirth;
  rules.SetText(
      "1、先选择1件{0}的神兵（淬炼上限需要达到{1}）。\n"
      "2、再放入{2}件同名字的淬炼上限{1}的神兵。\n3、消耗对应材料打造，获得转生神兵。\n"
      "4、转生后保留主神兵的附加属性和宝石孔数。",
      isForFirstRebirth ? "未转生" : "已转生", leastCapForRebirth, unbornPerRebirth);
  // Chosen weapons that the player has sold disappear. Bench has already checked the main one (it).
  const bool hasMainWeapon = it != nullptr;  // otherwise, the places for the others become empty
  for (auto& piece : given) piece = hasMainWeapon ? OwnedPiece{.it = piece}.Find() : nullptr;
  ShowGiven();
  std::string price;
  if (hasMainWeapon)
    for (const auto& [id, count] : RebirthCost(*it->invetory)) price += "\n" + Priced(id, count);
  costText.SetText("所需材料：" + price);
  Object().At("cost").SetActive(hasMainWeapon);
}

// Shows the weapons that the player has chosen to use up for the rebirth.
void ShenBingZhuanShengPanel::ShowGiven() {
  cells.SetActive(true);
  cells.Fill(given, [](BenchCell& cell, const Shared<InventoryItem>& piece) {
    if (!piece) {
      cell.Icon().Clear("剑");
      return cell.Set(TextManager::SetColor("放入材料", ColorMySelf::Dark));
    }
    cell.Icon().Show(*piece);
    cell.Set(TextManager::SetQualityColor(piece->invetory->name, piece->invetory->quality));
  });
}

// Returns why the weapon can't be reborn here, or an empty text. Some smiths accept only weapons
// that were never reborn, and others only those that were (zhuanshengParam).
std::string ShenBingZhuanShengPanel::WhyNoRebirth() const {
  if (it->isSuoding) return "主神兵已锁定，请先解锁";
  if (std::ranges::count(given, nullptr) > 0) return "升级材料错误";
  const int rebirths = RebirthsOf(*it->invetory), realm = RealmForRebirth(rebirths);
  if (rebirths >= lastGearRebirth) return fmt::format("{}转暂时未开放", lastGearRebirth + 1);
  if (rebirths == 0 && zhuanshengParam == OnlyLaterRebirths)
    return "此处只做神兵再转，一转请对百炼老人说“神兵转生”";
  if (rebirths >= 1 && zhuanshengParam == OnlyFirstRebirth)
    return "此处只做神兵一转，再转请对百炼老人说“剑真的会说话”";
  if (Player().jingjieLevel < realm)
    return fmt::format("{}转需要境界达到{}方可操作", rebirths + 1,
                       ToolManager::GetBigJingJieStr(realm));
  const int wanted = KindBeforeRebirths(*it->invetory);
  if (!std::ranges::all_of(given, [=](const auto& piece) { return piece->invetory->id == wanted; }))
    return rebirths == 0 ? "请放入同系列神兵" : "请放入同系列未转生神兵";
  const auto price = RebirthCost(*it->invetory);
  const bool hasPrice = !price.empty();  // weapons of some levels can't be reborn
  const bool canPay = std::ranges::all_of(
      price, [](const auto& part) { return CountOf(part.first) >= part.second; });
  return hasPrice && canPay ? "" : "道具不足";
}

// The panel that replaces the skills of a divine weapon by random ones.
class ShenBingDianHuaPanel final : public Bench {
 public:
  ShenBingDianHuaPanel() : Bench("神兵点化", "请选择要点化的神兵", "只收神兵；穿在身上的请先卸下") {
    keepsPiece = true;
  }

 private:
  static Cost Price() {
    Cost price;
    for (const auto& [id, count] : enlightenmentCost) price.Item(id, count);
    return price;
  }

  void OnSlotClick() override {
    Pick("点化", [](const InventoryItem& piece) { return TakesEnlightenment(*piece.invetory); });
  }
  void Draw() override;
  void OnButton_dazaoBtnClick() {
    wanted->Check({it->fengYinSkillIDs.begin(), it->fengYinSkillIDs.end()},
                  {"当前已满足您筛选的所有条件,是否仍继续点化？",
                   "当前满足您筛选的技能《{}》,是否仍继续点化？"},
                  {this, &ShenBingDianHuaPanel::DealDianHua});
  }
  void OnShaiXuanBtnClick() {
    FaBaoSkillSetPanel::Instance().Show(wanted, "技能筛选", {enlightenmentSkills});
  }
  void DealDianHua() {
    SureDialoguePanel::ShowCheckLoginAction(
        "神兵点化", "是否愿意花费 " + Price().Line("{}x{}", "，") + " 点化装备！",
        "checkLogin_dianhua_cost", {this, &ShenBingDianHuaPanel::SendDianHua});
  }
  void SendDianHua() {
    if (!it) return MessageManger::Show("客户端找不到这个装备！");
    Model().CTosSpecialEquipOp(/*charIndex=*/0, *it, GearOp::Enlighten, {});
  }

  Label baseText{this, "texts/baseText"};
  Label costText{this, "cost/costText"};
  Button dazaoBtn{this, "main/dazaoBtn", &ShenBingDianHuaPanel::OnButton_dazaoBtnClick, "点化",
                  Unless([] { return Price().Lack("{}数量不足"); }, "请先放入装备")};
  Button shaixuanBtn{this, "keys/shaixuanBtn", &ShenBingDianHuaPanel::OnShaiXuanBtnClick, "筛选",
                     Unless([] { return ""; }, "请先放入装备")};

  Shared<WantedResults> wanted =
      std::make_shared<WantedResults>(WantedResults{.type = SaiXuanType::PassiveSkill});
};

// Shows the weapon's special effects, and the price of its enlightenment (点化).
void ShenBingDianHuaPanel::Draw() {
  std::string skills;
  for (const int id : it ? it->fengYinSkillIDs : std::vector<int>{})
    if (const PassiveSkillData* skill = Tables().passiveSkillData.Find(id))
      skills += "\n" + skill->name;
  baseText.SetText("附加效果：" + (skills.empty() ? "\n无" : skills));
  costText.SetText("所需材料：\n{}", Price().Lines());
}

}  // namespace

// Registers the panels for divine weapons (神兵). When a weapon was reborn, its panel closes.
void RegisterShenBing() {
  constexpr const char* panel = "ShenBingZhuanShengPanel";
  MyLauncher::Add<ShenBingZhuanShengPanel>(panel).LooksLike("Bench");
  MyLauncher::Add<ShenBingDianHuaPanel>("ShenBingDianHuaPanel").LooksLike("Bench");
  Answers<TocCastleNpcOP>::On({PeopleOp::ForgeRebirth}, [](const TocCastleNpcOP& reply) {
    if (!reply.bSuccess) return;
    MessageManger::Show("打造成功");
    const int64_t rebornWeapon = reply.param64s.at(0);
    if (IsOnBench(panel, rebornWeapon)) MyUiManger::CloseBtnClick(panel);
  });
}
