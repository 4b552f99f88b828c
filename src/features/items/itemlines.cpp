#include "features/items/itemlines.h"

#include <algorithm>

#include "config/cultivationrows.h"
#include "config/elixir.h"
#include "config/skill.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "player/records/artsrecords.h"
#include "player/records/dress.h"
#include "player/state/Find.h"
#include "protocol/bag.h"
#include "rules/forge.h"
#include "rules/quality.h"
#include "ui/Widgets.h"
#include "ui/screen.h"
#include "ui/uses.h"

namespace {

std::string RealmLine(int jingJieLv) {
  const JingJieData* realm = jingJieLv > 0 ? Tables().jingJieData.Find(jingJieLv) : nullptr;
  return realm ? TextManager::SetColor("境界要求：", ColorMySelf::Battle_Orange) + realm->name : "";
}

// Some equipment is only for loose immortals (散仙) who have survived enough tribulations.
std::string WearLine(const Inventory& gear) {
  if (gear.sanxianLv <= 0) return RealmLine(gear.jingJieLv);
  return TextManager::SetColor("穿戴要求：", ColorMySelf::Battle_Orange) +
         ToolManager::GetNumCN(gear.sanxianLv) + "劫散仙";
}

std::string LimitsOfGear(const Inventory& gear) {
  const char* limits = gear.noFenJie && gear.noRongLian ? "不可分解、不可熔炼"
                       : gear.noFenJie                  ? "不可分解"
                       : gear.noRongLian                ? "不可熔炼"
                                                        : nullptr;
  return limits ? TextManager::SetColor(limits, ColorMySelf::Red) : "";
}

const Skill* SkillOf(const Inventory& book) {
  return Tables().skillData.Find(ValueOf(book));
}

bool KnowsAllElixirRecipes() {
  for (const auto [id, recipe] : Tables().peifangdata)
    if (!IsForged(*recipe) && !std::ranges::count(Player().listPeiFangIDs, id)) return false;
  return true;
}

// Some books improve the player's fights. The table of items numbers these improvements from 1.
bool HasFightImprovement(int number) {
  constexpr int mostRounds = 10;  // that such books can add to a fight
  const PlayerInfoForSocket& player = Player();
  const bool isOwned[] = {player.tiaozhanTequan > 0, player.bosstequan > 0,
                          player.addHuihe >= mostRounds, player.addSpeed > 0,
                          player.kuaisuTiaozhanTequan > 0};
  return number >= 1 && number <= std::ssize(isOwned) && isOwned[number - 1];
}

}  // namespace

void SetLine(const Label& label, const std::string& text) {
  label.SetText(text);
  label.SetActive(!text.empty());
}

// Returns the line about the item's level, or about what the player needs to use it.
std::string RequirementLine(const Inventory& item) {
  switch (item.InventoryType) {
    case InventoryType::Jewel:
      return fmt::format("宝石等级：{}", item.lv);
    case InventoryType::Haorenka:
    case InventoryType::GuBaoLingChen:
      return fmt::format("物品等级：{}", item.lv);
    case InventoryType::Drag:
    case InventoryType::Card:
      return IsPill(item) ? RealmLine(item.jingJieLv) : "";
    case InventoryType::SkillBook:
      return SkillOf(item) ? RealmLine(SkillOf(item)->jingjieLv) : "";
    case InventoryType::Equip:
      return WearLine(item);
    default:
      return "";
  }
}

std::string LimitsLine(const Inventory& item) {
  if (item.InventoryType == InventoryType::Equip) return LimitsOfGear(item);
  if (item.InventoryType == InventoryType::SkillBook && SkillOf(item))
    return TextManager::SetColor("上限等级：", ColorMySelf::Red) +
           std::to_string(SkillOf(item)->maxLevel);
  return item.noFenJie ? TextManager::SetQualityColor("不可分解", Quality::Orange) : "";
}

std::string SourceLines(const Inventory& item) {
  return "\n\n" + TextManager::SetColor("来源：", ColorMySelf::Battle_Green) + "\n" + item.des02;
}

bool IsPill(const Inventory& item) {
  return UseOf(item) == InfoType::QiFuGuoShi;
}

const DanYaoData* PillOf(const Inventory& item) {
  return IsPill(item) ? Tables().danyaoData.Find(ValueOf(item)) : nullptr;
}

// Says how many of these pills the player may take or, after the first one, how many he has taken.
// Pills can have a limit in all (nums) and one for each week (weekNums). -1 means no limit. Without
// a weekly limit, the other one isn't enforced either.
std::string PillLimits(const Inventory& item) {
  const auto red = [](std::string_view text) {
    return fmt::format("\n<color=red>{}</color>", text);
  };
  const DanYaoData* pill = PillOf(item);
  if (!pill) return "";
  const auto taken = Find(Player().listDanYaoInfo, item.id);
  if (!taken) return red(pill->nums < 0 ? "无上限" : fmt::format("吞服上限：{}", pill->nums));
  const int inAll = taken->count;
  const int thisWeek = taken->bindFlag;  // In this list, the server uses the field for this number.
  if (pill->weekNums < 0) return red(fmt::format("总吞服：{}", inAll));
  return red(fmt::format("总吞服：{}/{}", inAll, pill->nums)) +
         red(fmt::format("本周吞服：{}/{}", thisWeek, pill->weekNums));
}

// Returns whether the player has what this item gives for good. Another one would be wasted.
bool IsOwnedAlready(const Inventory& item) {
  const PlayerInfoForSocket& player = Player();
  const int value = ValueOf(item);
  const auto isActive = [value](const auto& all) {
    const auto own = Find(all, value);
    return own && own->isActive;
  };
  switch (UseOf(item)) {
    case InfoType::XianDaoShu:
      return player.xiandaoshu;
    case InfoType::FenShenShu:
      return player.fenshenshu;
    case InfoType::JiaYuanZhuangShi:
      return std::ranges::count(player.jiajuIDs, item.id) > 0;
    case InfoType::Shizhuang:
      return isActive(player.shizhuangItem);
    case InfoType::Chenghao:
      return isActive(player.chenghaoItem);
    case InfoType::VipExp:
      return !Tables().vipData.Find(player.vipLevel + 1);
    case InfoType::DongfuShuji: {
      const auto study = Find(player.dongfuDataItem, value);
      return study && study->isCanwu;
    }
    case InfoType::PlayerSkillBook: {
      const Skill* skill = Tables().skillData.Find(value);
      return skill && player.character01 &&
             player.character01->learnedSkillList.contains(skill->skillPosTypeId);
    }
    case InfoType::ElixirPeiFang:  // teaches one of the recipes that the player doesn't know yet
      return KnowsAllElixirRecipes();
    case InfoType::SkillBook:
      return HasFightImprovement(value);
    default:
      return false;
  }
}
