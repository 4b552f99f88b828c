#include <fmt/format.h>

#include "config/cultivationrows.h"
#include "config/item.h"
#include "core/TextManager.h"
#include "features/realm/DuJiePanel.h"
#include "player/CharacterData.h"
#include "protocol/kinds.h"
#include "rules/tribulation.h"
#include "ui/screen.h"

// The lines of text that the player reads during the replay of a tribulation.

namespace {

std::string Hero() {
  return TextManager::SetColor(Player().playerName, ColorMySelf::Battle_Yellow);
}

std::string Blue(const std::string& text) {
  return TextManager::SetColor(text, ColorMySelf::Battle_Blue);
}

std::string Blue(int number) {
  return Blue(std::to_string(number));
}

}  // namespace

// Returns the name of the equipment in this slot during the tribulation, or an empty text.
std::string DuJiePanel::GetEquipName(size_t pos) const {
  const auto& hero = fightInfo.memInfo;
  if (!hero || pos >= hero->equipIDs.size()) return "";
  const Inventory* row = Tables().inventory.Find(hero->equipIDs[pos]);
  return row ? row->name : "";
}

std::string DuJiePanel::GetFaBaoName() const {
  const auto& hero = Player().character01;
  return hero && hero->magicWeaponItem ? hero->magicWeaponItem->invetory->name : "";
}

// Returns the names of the parts of the body whose equipment broke, such as 护腕、鞋子.
std::string DuJiePanel::NamesOf(const std::vector<int32_t>& brokenEquipment) const {
  std::vector<std::string> names;
  for (const int id : brokenEquipment)
    if (const Inventory* row = Tables().inventory.Find(id)) names.push_back(row->equipTypeName);
  return fmt::format("{}", fmt::join(names, "、"));
}

void DuJiePanel::TellBeginning() {
  AddWord("近日" + Hero() + "夜观天象，见星数异变。掐指一算，原来成仙雷劫就在今日！");
  AddWord("霎时间九天之上，乌云滚滚，电闪雷鸣，彷佛上古的雷神发怒，要轰掉这大千世界一样。");
}

// Tells what one bolt of lightning did in the tribulation.
void DuJiePanel::TellRound(const Round& round) {
  effects->AddOneItemGo();
  const std::string boltsSoFar =
      TextManager::SetColor(std::to_string(actionID) + " ", ColorMySelf::Battle_Red);
  constexpr int large = 22;
  AddWord(TextManager::SetSize("转眼间第 " + boltsSoFar + "道天雷已然劈下。", large));
  TellWeapon(round);
  TellShield(round);
  TellEvilForce(round);
  TellWounds(round);
  TellXinMo(round);
}

// Tells how much of the lightning's force the player's weapon took.
void DuJiePanel::TellWeapon(const Round& round) {
  if (round.weaponDmg <= 0) return;
  effects->ShowSwords();
  constexpr size_t weaponSlot = 0;
  const std::string weapon =
      TextManager::SetColor(GetEquipName(weaponSlot), ColorMySelf::Battle_Pink);
  AddWord(Hero() + "不慌不忙拿出" + weapon + "抵抗下了雷劫，但是" + weapon +
          "光明稍微黯淡了些，灵力值下降了 " + Blue(round.weaponDmg));
}

// Tells how much the shield took that the player's other equipment forms, and which pieces broke.
void DuJiePanel::TellShield(const Round& round) {
  if (round.sumOtherDikangDmg <= 0) return;
  AddWord(Hero() + "御起全身各种灵器，形成光罩进行抵抗掉" + Blue(round.sumOtherDikangDmg) +
          "点雷劫伤害！");
  if (!round.posuiEquips.empty()) {
    AddWord("由于" + TextManager::SetColor(NamesOf(round.posuiEquips), ColorMySelf::Battle_Green) +
            "部位灵力不足，导致光罩不稳，部分神雷穿过了光罩！");
    effects->ShowAttackBodyShanDian();
  }
  AddWord("所有灵器降低" + Blue(round.avgDmg) + "点灵力！");
}

// Tells how an evil force (shaqi) weakened the player's gear, and if a heart demon controls it.
void DuJiePanel::TellEvilForce(const Round& round) {
  const int percentLost = config->shaqiValue / 100;  // the table has hundredths of a percent
  AddWord("神雷肃杀，附带部分煞气，煞气入侵，所有法器被煞气侵袭，损失" +
          Blue(fmt::format("{}%", percentLost)) + "的灵力");
  const int boltsLeft = round.xinmoAction;  // for how many more bolts the demon stays
  const bool isUnderDemon = boltsLeft >= 1 && boltsLeft <= boltsUnderDemon;
  if (isUnderDemon) AddWord("由于受到心魔侵扰，所有法器全部失控，雷劫直扑" + Hero() + "而来");
}

// Tells how the lightning and the player's own guilt hurt him. Their numbers fly up in turn.
void DuJiePanel::TellWounds(const Round& round) {
  if (round.playerLeiJiDmg > 0) {
    effects->ShowWound();
    PlayFlyText(fmt::format("-{}", round.playerLeiJiDmg));
    AddWord(Hero() + "受到神雷击中，情况紧急，情况紧急万分，灵力减少" + Blue(round.playerLeiJiDmg) +
            "点！");
  }
  if (round.playerYeLiDmg > 0) {
    constexpr float afterFirstNumber = 0.35f;
    After(afterFirstNumber, {this, [this, damage = round.playerYeLiDmg] {
                               PlayFlyText(fmt::format("-{}", damage));
                             }});
    effects->ShowYeHuo();
    AddWord(Hero() + "业力较深，业力被神雷诱发，灵力减少" + Blue(round.playerYeLiDmg) + "点！");
  }
}

// Adds lines about the heart demon (xinmo), who attacks before every ninth bolt of lightning. Only
// during his attack, the player's treasure can strike the thundercloud.
void DuJiePanel::TellXinMo(const Round& round) {
  using namespace HeartDemon;
  if (round.actionID >= 1 && BringsDemon(round.actionID)) {
    if (round.bXinmoStartFlag == TakesHim) {
      AddWord(
          fmt::format("心魔来袭，{}虽然尽全力抵抗，但还是中招了，失去了对所有法器的控制{}回合！",
                      Hero(), boltsUnderDemon));
      effects->ShowXinMo();
    } else {
      AddWord("心魔来袭，" + Hero() + "抗性极高，心魔被完全无视了！");
      effects->ShowXinMoIgnore();
    }
    if (round.fabaoDmg > 0)
      AddWord(Hero() + "乘着劫云凝聚的间隙，御使" + GetFaBaoName() +
              "飞向劫云，成功击中劫云，对劫云造成了" + Blue(round.fabaoDmg) + "点伤害！");
  }
  if (round.bXinmoStartFlag == LeavesHim) {
    AddWord(Hero() + "从心魔中恢复了过来！");
    effects->HideXinMo();
  }
}
