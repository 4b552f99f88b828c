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
#include "protocol/bag.h"
#include "rules/forge.h"
#include "ui/screen.h"
#include "ui/uses.h"

std::string RealmLine(std::string_view title, int jingJieLv) {
  const JingJieData* realm = jingJieLv > 0 ? Tables().jingJieData.Find(jingJieLv) : nullptr;
  return realm ? TextManager::SetColor(title, ColorMySelf::Battle_Orange) + realm->name : "";
}

std::string WearLine(const Inventory& gear) {
  if (gear.sanxianLv <= 0) return RealmLine("境界要求：", gear.jingJieLv);
  return TextManager::SetColor("穿戴要求：", ColorMySelf::Battle_Orange) +
         ToolManager::GetNumCN(gear.sanxianLv) + "劫散仙";
}

std::string LimitsLine(const Inventory& gear) {
  const char* limits = gear.noFenJie && gear.noRongLian ? "不可分解、不可熔炼"
                       : gear.noFenJie                  ? "不可分解"
                       : gear.noRongLian                ? "不可熔炼"
                                                        : nullptr;
  return limits ? TextManager::SetColor(limits, ColorMySelf::Red) : "";
}

const DanYaoData* PillOf(const Inventory& item) {
  return UseOf(item) == InfoType::QiFuGuoShi ? Tables().danyaoData.Find(ValueOf(item)) : nullptr;
}

std::string PillLimits(const Inventory& item) {
  const auto red = [](std::string_view text) {
    return fmt::format("\n<color=red>{}</color>", text);
  };
  const DanYaoData* pill = PillOf(item);
  if (!pill) return "";
  const auto swallowed = Player().listDanYaoInfo.find(item.id);
  if (swallowed == Player().listDanYaoInfo.end())
    return red(pill->nums < 0 ? "无上限" : fmt::format("吞服上限：{}", pill->nums));
  const GameServerMessage::PackageItemInfo& record = *swallowed->second;
  if (pill->weekNums < 0) return red(fmt::format("总吞服：{}", record.count));
  return red(fmt::format("总吞服：{}/{}", record.count, pill->nums)) +
         red(fmt::format("本周吞服：{}/{}", record.bindFlag, pill->weekNums));
}

bool IsHadForGood(const Inventory& item) {
  const PlayerInfoForSocket& player = Player();
  const int value = ValueOf(item);
  const auto isActive = [value](const auto& all) {
    const auto own = all.find(value);
    return own != all.end() && own->second->isActive;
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
      const auto study = player.dongfuDataItem.find(value);
      return study != player.dongfuDataItem.end() && study->second->isCanwu;
    }
    case InfoType::PlayerSkillBook: {
      const Skill* skill = Tables().skillData.Find(value);
      return skill && player.character01 &&
             player.character01->learnedSkillList.contains(skill->skillPosTypeId);
    }
    // This item teaches one of the elixir recipes that the player doesn't know yet. It is useless
    // if he knows all of them.
    case InfoType::ElixirPeiFang: {
      for (const auto [id, recipe] : Tables().peifangdata)
        if (!IsForged(*recipe) && !std::ranges::count(player.listPeiFangIDs, id)) return false;
      return true;
    }
    case InfoType::SkillBook: {
      constexpr int mostRounds = 10;
      return value == 1   ? player.tiaozhanTequan > 0
             : value == 2 ? player.bosstequan > 0
             : value == 3 ? player.addHuihe >= mostRounds
             : value == 4 ? player.addSpeed > 0
             : value == 5 ? player.kuaisuTiaozhanTequan > 0
                          : false;
    }
    default:
      return false;
  }
}
