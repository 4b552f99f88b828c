#include <fmt/ranges.h>

#include <algorithm>
#include <span>

#include "config/elixir.h"
#include "core/MessageManger.h"
#include "player/InventoryItem.h"
#include "player/decompose.h"
#include "protocol/bag.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "rules/bag.h"
#include "rules/cards.h"
#include "ui/screen.h"
#include "ui/uses.h"

namespace {

// The texts before and after the amount that an item gives, such as 金钱+100.
struct Gain {
  InfoType use;
  std::string_view before, after = "";
};
constexpr Gain gains[] = {{InfoType::Coin, "金钱+"},
                          {InfoType::Diamond, "灵石+"},
                          {InfoType::Exp, "经验+"},
                          {InfoType::Xiuwei, "阅历+"},
                          {InfoType::LianhuaValue, "炼化值+"},
                          {InfoType::VipExp, "会员经验+"},
                          {InfoType::JingjieXiuwei, "修为+"},
                          {InfoType::ShengwangCard, "名声+"},
                          {InfoType::XiayiValue, "侠义值+"},
                          {InfoType::ShiDei, "师德+"},
                          {InfoType::ZhanHun, "战魂点+"},
                          {InfoType::LeiTaiJiFenQuan, "擂台积分+"},
                          {InfoType::TianShuDian, "天书点+"},
                          {InfoType::RuMengCard, "修炼时间增加", "秒"},
                          {InfoType::JiaoYiCard, "交易点数+"},
                          {InfoType::GongXianCard, "门派贡献+"},
                          {InfoType::JingLiCard, "精力值+"},
                          {InfoType::QiYuanPointCard, "奇缘点+"},
                          {InfoType::LianYuJiFenCard, "炼狱积分+"}};

// The messages for using an item that are always the same.
struct Reply {
  InfoType use;
  std::string_view text;
};
constexpr Reply fixedReplies[] = {{InfoType::JianBao, "鉴宝次数刷新成功"},
                                  {InfoType::QiFuGuoShi, "食用成功！"},
                                  {InfoType::NianShouka, "请前往洞府战斗"},
                                  {InfoType::ZhuanPanReset, "新春赐福重置成功"},
                                  {InfoType::YeWaiTimesAdd, "野外次数卡使用成功！"},
                                  {InfoType::FenShenShu, "学习成功"},
                                  {InfoType::XianYuanKa, "仙缘卡激活成功"}};

// Returns whether the player gets no message about the use of such an item.
bool IsSilent(InfoType use) {
  using enum InfoType;
  constexpr InfoType silent[] = {
      // Other messages say what he has found, or which sect invites him now.
      Cangbaotu, RandomNumTreature, LvBaoXiang, JinqianZanzhuLibao, Mingyunshou, Yaoqinghan,
      // A page or a question has opened, where he goes on.
      ChangeName, ChangeSex, ChongzhiSkill, DongfuShuji, DaoChangGaiMingCard,
      // He can see the effect, such as his new level or title.
      Level, Chenghao, ChuanSongFu, Chongxinzuoren,
      // No item has these uses yet.
      StageLv, Equip, Power, HistroyStageLv, All};
  return std::ranges::count(silent, use) > 0;
}

std::string_view SkillBookText(int value) {
  constexpr std::string_view texts[] = {
      "连续挑战激活成功", "个人boss连续战斗激活成功", "战斗回合数技能书使用成功",
      "战斗速度增加，身随心动技能书使用成功", "挑战神速特权激活成功"};
  return value >= 1 && value <= std::ssize(texts) ? texts[value - 1] : "";
}

void Say(std::string_view text) {
  if (!text.empty()) MessageManger::Show(text);
}

// Returns the names of the recipes that the player has just learned: the last ones in his list.
std::string LatestRecipes(int count) {
  const std::span<const int> known = Player().listPeiFangIDs;
  std::vector<std::string> names;
  for (const int id : known.last(std::min(known.size(), size_t(std::max(count, 0)))))
    if (const PeiFangData* recipe = Tables().peifangdata.Find(id)) names.push_back(recipe->name);
  return fmt::format("{}", fmt::join(names, "、"));
}

// Returns what an item has given the player, such as 金钱+100, or an empty text.
std::string GainText(const Inventory& row, int count) {
  const auto gain = std::ranges::find(gains, UseOf(row), &Gain::use);
  if (gain == std::end(gains)) return "";
  // Some items give an amount of cultivation that depends on the player's realm.
  const bool isByRealm = gain->use == InfoType::JingjieXiuwei && ValueOf(row) == 0;
  const int64_t each = isByRealm ? InsightAt(Player().jingjieLevel) : ValueOf(row);
  return fmt::format("{}{}{}", gain->before, each * count, gain->after);
}

std::string CoinText(int64_t coins) {
  constexpr int64_t hundredMillion = 100'000'000;
  return coins >= hundredMillion ? fmt::format("{:g}亿", double(coins) / hundredMillion)
                                 : fmt::format("{}万", coins / 10'000);
}

}  // namespace

Request LogicModel::CTosUsePackageItem(const InventoryItem& it, int count) {
  return Send(TosUsePackageItem{
      .type = VQPACKAGETYPE_ITEM, .index = it.index, .configID = it.invetory->id, .count = count});
}

// Tells the player what the used item has brought.
void LogicModel::STocUsePackageItem(const TocUsePackageItem& reply) {
  const Inventory* row = Tables().inventory.Find(reply.configID);
  MessageManger::ShowInventory(reply.itemRewards);
  if (!row) return;
  if (const std::string gain = GainText(*row, reply.count); !gain.empty()) return Say(gain);
  const InfoType use = UseOf(*row);
  for (const Reply& fixed : fixedReplies)
    if (fixed.use == use) return Say(fixed.text);
  if (IsSilent(use)) return;
  switch (use) {
    case InfoType::Yueka:
      return Say(fmt::format("月卡使用成功，特权和福利时效增加{}天",
                             int64_t{reply.count} * MonthCard::days));
    case InfoType::SkillBook:
      return Say(SkillBookText(ValueOf(*row)));
    case InfoType::ElixirPeiFang:
      return Say("学会丹方：" + LatestRecipes(reply.count));
    case InfoType::XianDaoShu:
      Say("小友，我之术可开人体五行奥妙");
      return Say("学习成功");
    case InfoType::JiaYuanZhuangShi:
      Say("激活" + row->name);
      return Say(row->tips01);
    default:
      Say("使用成功！");
  }
}

// Tells the player what he got for an item that was taken apart.
void LogicModel::STocItemFenJie(const TocItemFenJie& reply) {
  const Inventory* row = Tables().inventory.Find(reply.configID);
  if (!reply.bSuccess || !row) return;
  // For these two the server names the parts. For others, the client computes them from the table.
  if (row->InventoryType == InventoryType::LingPo || row->InventoryType == InventoryType::SkillBook)
    return MessageManger::ShowInventory(reply.itemRewards, "分解");
  const FenJieGain gain = GetFenJieGain(*row, std::max(reply.times, 1));
  for (const auto& [id, count] : gain.items)
    if (const Inventory* item = Tables().inventory.Find(id))
      Say(fmt::format("分解获得 {}x{}", item->name, count));
  if (gain.coin) Say("分解获得金钱x" + CoinText(gain.coin));
}

void LogicModel::STocSellEquip(const TocSellEquip& reply) {
  MessageManger::Show(fmt::format("金币+{}", reply.coin));
}

void LogicModel::STocAddInventory(const TocAddInventory&) {
  MessageManger::Show(fmt::format("背包上限增加{}", BagRoom::step));
}

void LogicModel::STocEquipSellSet(const TocEquipSellSet& reply) {
  PlayerInfoForSocket::_instance->UpdateEquipSellSetData(reply.setInfos);
}

void LogicModel::STocCangKuAll(const TocCangKuAll& reply) {
  PlayerInfoForSocket::_instance->UpdateChuWu(reply);
}

// The player has put an item into his storage cabinet, taken one out, or bought more room there.
void LogicModel::STocCangKuOp(const TocCangKuOp& reply) {
  if (!reply.bSuccess) return;
  const auto operation = static_cast<CangKuOpType>(reply.optype);
  if (operation == CangKuOpType::Put || operation == CangKuOpType::Out)
    return PlayerInfoForSocket::_instance->NextOutItem(reply.type, operation, reply.index);
  if (operation == CangKuOpType::Extend) MessageManger::Show("扩充成功");
}
