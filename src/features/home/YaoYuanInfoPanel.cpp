#include <map>

#include "config/elixir.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "features/home/YaoYuanPanel.h"
#include "features/home/herbs.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "rules/goods.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;
using namespace GardenOp;

namespace {

// Tells the player how many herbs of each kind he has harvested.
void TellHarvest(const std::vector<ItemInfo>& items) {
  std::map<int32_t, int64_t> herbs;
  for (const ItemInfo& item : items) herbs[item.id] += item.count;
  for (const auto& [id, count] : herbs) {
    const Inventory* kind = Tables().inventory.Find(id);
    if (!kind) continue;
    std::string name = kind->name;
    constexpr std::string_view seed = "种子";  // the server may name the seed, not the herb
    while (name.find(seed) != name.npos) name.erase(name.find(seed), seed.size());
    MessageManger::Show(fmt::format("获得：{}x{}", name, count));
  }
}

}  // namespace

void YaoYuanInfoPanel::Show(int plot) {
  index = plot;
  Show();
}

const YaoTianSingleInfo* YaoYuanInfoPanel::Info() const {
  if (index < 0 || index >= std::ssize(Plots())) return nullptr;
  const YaoTianSingleInfo& plot = Plots()[size_t(index)];
  return plot.startTime != 0 ? &plot : nullptr;
}

// Shows the herb that grows on this plot of the garden.
void YaoYuanInfoPanel::UpdateShow() {
  const YaoTianSingleInfo* info = Info();
  const Inventory* seed = info ? Tables().inventory.Find(info->zhongziID) : nullptr;
  const YaoCaiData* herb = info ? RowOfSeed(info->zhongziID) : nullptr;
  if (!seed || !herb) return Hide();  // nothing grows on this plot now
  constexpr const char* elements[] = {"金", "土", "火", "木", "水"};  // herb->type is 1 to 5
  icon.SetItem(herb->name, seed->quality);
  wuxingIcon.SetItem(elements[std::clamp(herb->type, 1, 5) - 1], /*quality=*/0);
  herbsText.SetText(herb->name);
  orderText.SetText("{}品", herb->order);
  animaText.SetText("{}", herb->animaaMin);
  const std::string grown = ToolManager::GetGameTimeStrForSub(GrownFor(*info));
  timeText.SetText("种植时间：{}", grown.empty() ? "不足一天" : grown);
  cunhuoText.SetText("当前存货：{}", Ripened(*info) - info->shouQuNum);
  jiasuText.SetText("加速次数：{}/{}", SpeedUps(*info), herb->yearadd);
  descText.SetText("描述：{}", seed->des);
}

void YaoYuanInfoPanel::HideFor(int plot) {
  if (index == plot && IsShown()) Hide();
}

void YaoYuanInfoPanel::OnUprootClick() {
  if (!Info()) return MessageManger::Show("尚无可铲除的药草");
  SureDialoguePanel::Show("铲除药草", "你确定要铲除这片药田的药草嘛？铲除药草不会获得任何奖励",
                          "chanchu", {.parama = index});
}

std::string YaoYuanInfoPanel::IsUnripe() const {
  const YaoTianSingleInfo* info = Info();
  return !info || Ripened(*info) <= info->shouQuNum ? "请等待当前药草成熟" : "";
}

void YaoYuanInfoPanel::OnHarvestClick() {
  if (Model().Awaits<TosYaoYuanOP>()) return;  // It may harvest this plot as well.
  Model().CTosYaoYuanOP(index, Harvest, 1);
}

std::string YaoYuanInfoPanel::WhyNoSpeedUp() const {
  const YaoTianSingleInfo* info = Info();
  if (!info) return "没有药草可加速";
  if (const char* limit = SpeedUpLimit(*info)) return limit;
  return Player().ComputeInventoryNum(Goods::dragonBlood) < SpeedUpPrice() ? "道具不足" : "";
}

// Asks whether to pay for making the herb on this plot grow faster.
void YaoYuanInfoPanel::OnSpeedUpClick() {
  // Each purchase raises the price, so the next one must wait for the server's reply.
  if (Model().Awaits<TosYaoYuanOP>()) return;
  SureDialoguePanel::Show(
      "药草加速",
      fmt::format("是否愿意花费{}真龙魔血，增加药草生长时间（今日加速次数：{}/{}）", SpeedUpPrice(),
                  Player().YaoYuanAddSpeedTimes, SpeedUpsADay()),
      "addspeed", {.parama = index});
}

void YaoYuanInfoPanel::OnFormationClick() {
  MessageManger::Show("天空一声霹雳响");
  MessageManger::Show("阵法天君闪亮登场");
}

// Tells the player how his work in the herb garden has gone.
void LogicModel::STocYaoYuanOP(const TocYaoYuanOP& reply) {
  if (!reply.bSuccess) return MessageManger::Show("药田操作错误");
  static const std::map<int, const char*> toasts = {
      {Sow, "种植成功"},       {Harvest, "收获成功"}, {SpeedUp, "加速成功"},
      {Open, "开辟成功"},      {Extend, "扩充成功"},  {HarvestAll, "一键收获成功"},
      {Uproot, "铲除药草成功"}};
  TellHarvest(reply.items);
  if (const auto toast = toasts.find(reply.type); toast != toasts.end())
    MessageManger::Show(toast->second);
  const auto& details = YaoYuanInfoPanel::_instance;
  if (details && (reply.type == Harvest || reply.type == Uproot)) details->HideFor(reply.index);
}
