#include <algorithm>

#include "config/inscription.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "engine/Layout.h"
#include "features/benches/Bench.h"
#include "features/benches/BenchCell.h"
#include "features/benches/benches.h"
#include "features/treasures/FaBaoSkillSetPanel.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "player/piecebonuses.h"
#include "player/terms.h"
#include "protocol/gearwork.h"
#include "protocol/operations.h"
#include "rules/inscriptions.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "ui/CommonDutiaoManager.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/Rows.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using Inscribing::mostLines;

Cost PriceOfRoll(const InventoryItem& it, int times = 1) {
  return Cost()
      .Coin(int64_t{Inscribing::coins} * times)
      .Item(Inscribing::Crystal(*it.invetory), times);
}

std::string PriceOfLimit(const QianmingTuPoData& row) {
  constexpr int64_t hundredMillion = 100'000'000;
  return fmt::format("突破签名限制需要{}亿经验，{}亿金币",
                     row.rate * Inscribing::expPerRate / hundredMillion,
                     row.rate * Inscribing::coinsPerRate / hundredMillion);
}

int StarCap(const InventoryItem& it) {
  return Inscribing::StarCap(it.qianmingTupoTimes);
}

int SoulLevel(const InventoryItem& it, size_t soul) {
  return soul < it.specialProRates.size() ? it.specialProRates[soul] : 0;
}

// A piece of equipment has several souls. Returns how many stones the next level of this soul
// costs, or -1 if the soul has the highest level.
int SoulCost(const InventoryItem& it, int soul) {
  const int level = SoulLevel(it, static_cast<size_t>(soul));
  if (level < 1) return Inscribing::soulsToWake[soul];
  const ShenghunLvData* row = Tables().shenghunLvData.Find(level);
  return row && Tables().shenghunLvData.Find(level + 1) ? row->num : -1;
}

// Returns how much a soul of this level strengthens the inscription.
std::string SoulRate(int level, int bonus) {
  const ShenghunLvData* row = level >= 1 ? Tables().shenghunLvData.Find(level) : nullptr;
  if (!row) return "";
  const float raise = static_cast<float>(row->proRate);
  std::string text = fmt::format("签名效果提升{:.1f}%", raise / 100);
  if (bonus > 0) text += fmt::format(" +{:.1f}%", static_cast<float>(bonus) * raise / 10000);
  return text;
}

// The panel where the player inscribes his name on equipment, which gives it attributes.
class EquipQianming final : public Bench {
 public:
  EquipQianming() : Bench("签名") {}

 private:
  void OnCreate() override;
  void OnOpen(Any, Any) override;
  void Draw() override;
  void UpDateShow();
  void UpDateShowShengHun();

  std::string WhyNoSigning() const;
  std::string WhyNoAbsorbing() const;
  std::string WhyNoSoul() const;
  std::string WhyNoLimit() const;
  void OnQianMingBtnClick();
  void DealQianming();
  void SendCtos(CmdEquipOpType op, std::vector<int> args = {}) {
    if (it) Model().CTosEquipOP(CharIndex(), *it, op, 0, std::move(args));
  }
  void OnXiShouBtnClick();
  void OntupoClick();
  void OnShengHunClick(int soul);
  void OnShengHunBtnClick();
  void OnShaiXuanBtnClick() {
    std::vector<int> pools(std::begin(Inscribing::pools), std::end(Inscribing::pools));
    std::erase(pools, 0);
    std::ranges::sort(pools);
    FaBaoSkillSetPanel::Instance().Show(wanted, "签名筛选", pools);
  }
  void OnHelpBtnClick() { HelpPanel::Instance().Show(Tables().helpData[3]); }

  Choice tabs{this, {{"tabs/btn01", "签名"}, {"tabs/btn02", "圣魂"}}, &EquipQianming::Redraw};
  Label pinji{this, "texts/pinji"};
  Label xingji{this, "texts/xingji"};
  Label expText{this, "texts/expText"};
  Rows<BenchCell> shengHunItemUIs{this, "cells", &EquipQianming::OnShengHunClick};
  Label bonusText{this, "texts/bonusText"};
  Label proText{this, "texts/proText"};
  Toggle xishouToggle{this, "options/toggle", &EquipQianming::Redraw, "一次吸收十份"};
  Label costText{this, "cost/costText"};
  Label timesText{this, "cost/timesText"};
  Button qianmingBtn{this, "main/qianmingBtn", &EquipQianming::OnQianMingBtnClick, "签名",
                     Unless(&EquipQianming::WhyNoSigning)};
  Button xishouBtn{this, "main/xishouBtn", &EquipQianming::OnXiShouBtnClick, "吸收",
                   Unless(&EquipQianming::WhyNoAbsorbing)};
  Button shenghunBtn{this, "main/shenghunBtn", &EquipQianming::OnShengHunBtnClick, "",
                     Unless(&EquipQianming::WhyNoSoul)};
  Button shaixuanBtn{this, "keys/shaixuanBtn", &EquipQianming::OnShaiXuanBtnClick, "筛选"};
  Button tupoBtn{this, "keys/tupoBtn", &EquipQianming::OntupoClick, "突破",
                 Unless(&EquipQianming::WhyNoLimit)};
  Button helpBtn{this, "keys/helpBtn", &EquipQianming::OnHelpBtnClick, "说明"};

  Shared<WantedResults> wanted =
      std::make_shared<WantedResults>(WantedResults{.type = SaiXuanType::QianMing});
  int curShengHunIndex = 0;
};

void EquipQianming::OnCreate() {
  Bench::OnCreate();
  // Arranges the cells (shengHunItemUIs) in a grid, so that all of them have the same height.
  auto& layout = shengHunItemUIs.Object().GetOrAdd<Layout>();
  Layout::Settings grid = layout.Get();
  grid.kind = Layout::Kind::Grid;
  grid.columns = int(mostLines);
  layout.Set(grid);
  CommonDutiaoManager::AddEvent(DUtiaoType::Qianming, [](int) {
    if (auto* panel = dynamic_cast<EquipQianming*>(MyUiManger::GetUI("EquipQianmingBg")))
      panel->DealQianming();
    PlayerInfoManager::Instance().SaveData(0);
  });
}

void EquipQianming::OnOpen(Any, Any) {
  tabs.Choose(0);
  curShengHunIndex = 0;
  xishouToggle.Set(false);
}

void EquipQianming::Draw() {
  const bool isFirst = tabs.Chosen() == 0;
  for (const Widget* widget :
       std::initializer_list<const Widget*>{&pinji, &xingji, &expText, &xishouToggle, &timesText,
                                            &qianmingBtn, &xishouBtn, &shaixuanBtn})
    widget->SetActive(isFirst);
  for (const Widget* widget :
       std::initializer_list<const Widget*>{&shengHunItemUIs, &bonusText, &shenghunBtn})
    widget->SetActive(!isFirst);
  const CharacterData* wearer = Piece().character.get();
  proText.SetText(ToolManager::GetQianmingSpecialSkillStr(*it, wearer, Player().playerName));
  tupoBtn.SetActive(isFirst && it->specialSkillLv >= StarCap(*it) &&
                    it->qianmingTupoTimes < std::ssize(Tables().qianmingTuPoData));
  isFirst ? UpDateShow() : UpDateShowShengHun();
}

void EquipQianming::UpDateShow() {
  constexpr const char* grades[] = {"凡", "灵", "仙", "神"};
  const size_t lines = it->specialSkillIDs.size();
  const int stars = it->specialSkillLv;
  const QianmingLvData* row = Tables().qianmingLvData.Find(stars);
  pinji.SetText(stars < 1 ? "尚未签名"
                : lines >= 1 && lines <= std::size(grades)
                    ? fmt::format("签名品级：{}", grades[lines - 1])
                    : "");
  xingji.SetText("签名者：{}　签名星级：{}级", Player().playerName, stars);
  expText.SetText(stars < 1                       ? "签名经验：0/0（吸收增加经验）"
                  : stars >= StarCap(*it) || !row ? "签名经验：0/0（已达到上限）"
                                                  : fmt::format("签名经验：{}/{}（吸收增加经验）",
                                                                it->specialSkillExp, row->exp));
  const std::string many =
      xishouToggle.IsOn() ? "\n一次吸收：" + PriceOfRoll(*it, Inscribing::stepsAtOnce).Line() : "";
  costText.SetText("消耗：\n{}\n金钱x{}（当前拥有：{}）{}",
                   Priced(Inscribing::Crystal(*it->invetory), 1), Inscribing::coins,
                   ToolManager::NumShow(Player().coin), many);
  timesText.SetText(
      lines >= mostLines ? ""
      : lines == 2
          ? fmt::format("继续签名{}次后必定出仙", Inscribing::surelyThree - it->qianmingTimes)
          : fmt::format("继续签名{}次后必定出灵", Inscribing::surelyTwo - it->qianmingTimes));
}

std::string EquipQianming::WhyNoSigning() const {
  if (Player().character01->lv < Inscribing::leastLevel)
    return fmt::format("装备签名功能{}级开启！", Inscribing::leastLevel);
  if (it->specialSkillIDs.size() >= mostLines) return "已是最高品级";
  return PriceOfRoll(*it).Lack("{}不足，无法操作");
}

std::string EquipQianming::WhyNoAbsorbing() const {
  if (it->specialSkillLv < 1) return "尚未签名，无法操作！";
  if (it->specialSkillLv >= StarCap(*it)) return "已经达到星级提升上限！";
  return PriceOfRoll(*it, xishouToggle.IsOn() ? Inscribing::stepsAtOnce : 1)
      .Lack("{}不足，无法操作");
}

void EquipQianming::OnQianMingBtnClick() {
  wanted->Check({it->specialSkillIDs.begin(), it->specialSkillIDs.end()},
                {"当前签名满足您筛选的所有条件,是否仍继续替换？",
                 "当前签名有筛选属性《{}》,是否仍继续替换？"},
                {this, [this] { SendCtos(VQEQUIPOPPTYPE_QIANMING); }});
}

// Inscribes the player's name on the equipment. A progress bar is meant to call this when it is
// full, but no panel shows that bar yet.
void EquipQianming::DealQianming() {
  if (it && WhyNoSigning().empty()) SendCtos(VQEQUIPOPPTYPE_QIANMING);
}

void EquipQianming::OnXiShouBtnClick() {
  SendCtos(VQEQUIPOPPTYPE_XISHOU, xishouToggle.IsOn() ? std::vector{1} : std::vector<int>{});
}

std::string EquipQianming::WhyNoLimit() const {
  const QianmingTuPoData* row = Tables().qianmingTuPoData.Find(it->qianmingTupoTimes);
  if (!row) return "达到签名突破次数上限。";
  if (Player().jingjieLevel < row->jingjieLv)
    return fmt::format("境界达到{}以后才可进行突破", ToolManager::RealmName(row->jingjieLv));
  return Player().character01->exp < row->rate * Inscribing::expPerRate ||
                 Player().coin < row->rate * Inscribing::coinsPerRate ||
                 it->specialSkillLv < StarCap(*it)
             ? PriceOfLimit(*row) + "。"
             : "";
}

void EquipQianming::OntupoClick() {
  const QianmingTuPoData& row = Tables().qianmingTuPoData[it->qianmingTupoTimes];
  SureDialoguePanel::Show("签名突破", PriceOfLimit(row) + "，是否确认突破？", "qianmingtupo",
                          {.it = it, .character = Piece().character});
}

void EquipQianming::UpDateShowShengHun() {
  const int bonus = HolySoulGain(*it);
  bonusText.SetText(bonus ? fmt::format("3条签名圣魂达到{}级，圣魂效果提升{}%", bonus / 2, bonus)
                          : "");
  shengHunItemUIs.Fill(std::vector{0, 1, 2}, [&](BenchCell& cell, int soul) {
    const int level = SoulLevel(*it, static_cast<size_t>(soul));
    cell.Icon().SetItem("魂", level < 1 ? 1 : 5);
    cell.Set(level < 1 ? "尚未激活" : fmt::format("圣魂{}级", level), SoulRate(level, bonus),
             soul == curShengHunIndex);
  });
  const int cost = SoulCost(*it, curShengHunIndex);
  shenghunBtn.SetText(SoulLevel(*it, static_cast<size_t>(curShengHunIndex)) < 1 ? "激活" : "升级");
  costText.SetText(cost < 0
                       ? "已达到最高等级"
                       : fmt::format("消耗：\n{}\n金钱x{}（当前拥有：{}）",
                                     Priced(Goods::holySoulStone, cost), Inscribing::coinsPerSoul,
                                     ToolManager::NumShow(Player().coin)));
}

std::string EquipQianming::WhyNoSoul() const {
  if (it->specialSkillLv < 1) return "尚未签名，圣魂无处可依";
  const int cost = SoulCost(*it, curShengHunIndex);
  if (cost < 0) return "已达到最高等级";
  if (CountOf(Goods::holySoulStone) < cost)
    return SoulLevel(*it, static_cast<size_t>(curShengHunIndex)) < 1 ? "圣魂激活所需材料不足"
                                                                     : "圣魂升级所需材料不足";
  return Cost().Coin(Inscribing::coinsPerSoul).Lack("{}不足，无法操作");
}

void EquipQianming::OnShengHunClick(int soul) {
  curShengHunIndex = soul;
  UpdateShow();
}

void EquipQianming::OnShengHunBtnClick() {
  const bool isAsleep = SoulLevel(*it, static_cast<size_t>(curShengHunIndex)) < 1;
  Model().CTosSpecialEquipOp(CharIndex(), *it, GearOp::RaiseHolySoul,
                             {curShengHunIndex, isAsleep ? HolySoulOp::Wake : HolySoulOp::Raise});
}

}  // namespace

void RegisterEquipQianming() {
  MyLauncher::Add<EquipQianming>("EquipQianmingBg", "签名").LooksLike("Bench");
  SureDialoguePanel::AddAction("qianmingtupo", [](const Question& about) {
    Model().CTosEquipOPForTupo(OwnedPiece{about.it, about.character}.WearerIndex(), *about.it,
                               VQEQUIPOPPTYPE_QIANMING, InscriptionOp::BreakThrough);
  });
}
