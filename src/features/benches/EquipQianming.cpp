#include <algorithm>
#include <optional>

#include "config/inscription.h"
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
#include "rules/quality.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "ui/CommonDutiaoManager.h"
#include "ui/Cost.h"
#include "ui/HelpPanel.h"
#include "ui/Rows.h"
#include "ui/SetAllActive.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using Inscribing::mostLines;

// Each attempt to inscribe equipment, and each step that improves the inscription, costs the same.
Cost StepPrice(const InventoryItem& it, int steps = 1) {
  return Cost()
      .Coin(int64_t{Inscribing::coins} * steps)
      .Item(Inscribing::Crystal(*it.invetory), steps);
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

// The more attributes an inscription has, the higher is its grade.
std::string GradeText(const InventoryItem& it) {
  constexpr const char* grades[] = {"凡", "灵", "仙", "神"};
  const size_t attributes = it.specialSkillIDs.size();
  if (it.specialSkillLv < 1) return "尚未签名";
  if (attributes < 1 || attributes > std::size(grades)) return "";
  return fmt::format("签名品级：{}", grades[attributes - 1]);
}

std::string ExperienceText(const InventoryItem& it) {
  if (it.specialSkillLv < 1) return "签名经验：0/0（吸收增加经验）";
  const QianmingLvData* row = Tables().qianmingLvData.Find(it.specialSkillLv);
  if (it.specialSkillLv >= StarCap(it) || !row) return "签名经验：0/0（已达到上限）";
  return fmt::format("签名经验：{}/{}（吸收增加经验）", it.specialSkillExp, row->exp);
}

// Returns after how many more attempts the inscription is certain to get a higher grade.
std::string AttemptsToNextGrade(const InventoryItem& it) {
  const size_t attributes = it.specialSkillIDs.size();
  if (attributes >= mostLines) return "";
  if (attributes == 2)
    return fmt::format("继续签名{}次后必定出仙", Inscribing::surelyThree - it.qianmingTimes);
  return fmt::format("继续签名{}次后必定出灵", Inscribing::surelyTwo - it.qianmingTimes);
}

// Returns the level of one of the equipment's three holy souls, or 0 if it isn't activated yet.
int SoulLevel(const InventoryItem& it, int soul) {
  return soul < std::ssize(it.specialProRates) ? it.specialProRates[size_t(soul)] : 0;
}

// Returns how many stones this holy soul's next level costs, or nothing if it has the highest one.
std::optional<int> SoulCost(const InventoryItem& it, int soul) {
  const int level = SoulLevel(it, soul);
  if (level < 1) return Inscribing::stonesToWake[soul];
  const ShenghunLvData* row = Tables().shenghunLvData.Find(level);
  if (!row || !Tables().shenghunLvData.Find(level + 1)) return {};
  return row->num;
}

// Returns how much a soul of this level strengthens the inscription, plus `bonus` percent of that.
std::string SoulEffect(int level, int bonus) {
  const ShenghunLvData* row = level >= 1 ? Tables().shenghunLvData.Find(level) : nullptr;
  if (!row) return "";
  const float percent = static_cast<float>(row->proRate) / 100;
  std::string text = fmt::format("签名效果提升{:.1f}%", percent);
  if (bonus > 0) text += fmt::format(" +{:.1f}%", static_cast<float>(bonus) * percent / 100);
  return text;
}

// The panel where the player inscribes his name on equipment, which gives it attributes.
class EquipQianming final : public Bench {
 public:
  EquipQianming() : Bench("签名") {}

 private:
  enum Tab { Inscription, HolySouls };

  void OnCreate() override;
  void ArrangeSoulsInGrid();
  void OnOpen(Any, Any) override {
    tabs.Choose(Inscription);
    curShengHunIndex = 0;
    xishouToggle.Set(false);
  }
  void Draw() override;
  void UpDateShow();
  void UpDateShowShengHun();

  std::string WhyNoSigning() const;
  std::string WhyNoAbsorbing() const;
  std::string WhyNoSoul() const;
  std::string WhyNoBreakthrough() const;
  void OnQianMingBtnClick() {
    wanted->Check({it->specialSkillIDs.begin(), it->specialSkillIDs.end()},
                  {"当前签名满足您筛选的所有条件,是否仍继续替换？",
                   "当前签名有筛选属性《{}》,是否仍继续替换？"},
                  {this, [this] { SendCtos(VQEQUIPOPPTYPE_QIANMING); }});
  }
  // Inscribes the equipment when a progress bar is full. But no panel shows that bar yet.
  void DealQianming() {
    if (it && WhyNoSigning().empty()) SendCtos(VQEQUIPOPPTYPE_QIANMING);
  }
  void SendCtos(CmdEquipOpType op, std::vector<int> args = {}) {
    if (it) AskWork(Piece(), op, std::move(args));
  }
  void OnXiShouBtnClick() {
    // Any parameter asks for ten steps at once.
    SendCtos(VQEQUIPOPPTYPE_XISHOU, xishouToggle.IsOn() ? std::vector{1} : std::vector<int>{});
  }
  void OntupoClick() {
    const QianmingTuPoData& row = Tables().qianmingTuPoData[it->qianmingTupoTimes];
    SureDialoguePanel::Show("签名突破", PriceOfLimit(row) + "，是否确认突破？", "qianmingtupo",
                            {.it = it, .character = Piece().character});
  }
  void OnShengHunClick(int soul) {
    curShengHunIndex = soul;
    UpdateShow();
  }
  void OnShengHunBtnClick() {
    const bool isAsleep = SoulLevel(*it, curShengHunIndex) < 1;
    Model().CTosSpecialEquipOp(CharIndex(), *it, GearOp::RaiseHolySoul,
                               {curShengHunIndex, isAsleep ? HolySoulOp::Wake : HolySoulOp::Raise});
  }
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
                 Unless(&EquipQianming::WhyNoBreakthrough)};
  Button helpBtn{this, "keys/helpBtn", &EquipQianming::OnHelpBtnClick, "说明"};

  Shared<WantedResults> wanted =
      std::make_shared<WantedResults>(WantedResults{.type = SaiXuanType::QianMing});
  int curShengHunIndex = 0;  // the chosen holy soul
};

// Prepares the page, and what happens when the progress bar for an inscription is full.
void EquipQianming::OnCreate() {
  Bench::OnCreate();
  ArrangeSoulsInGrid();
  CommonDutiaoManager::AddEvent(DUtiaoType::Qianming, [](int) {
    // This page may be gone by then.
    if (auto* panel = dynamic_cast<EquipQianming*>(MyUiManger::GetUI("EquipQianmingBg")))
      panel->DealQianming();
    // Saves the offline game on this device, without a toast. The server saves the online game.
    PlayerInfoManager::Instance().SaveData(/*manner=*/0);
  });
}

// In a grid, all cells have the same height.
void EquipQianming::ArrangeSoulsInGrid() {
  auto& layout = shengHunItemUIs.Object().GetOrAdd<Layout>();
  Layout::Settings grid = layout.Get();
  grid.kind = Layout::Kind::Grid;
  grid.columns = int(mostLines);
  layout.Set(grid);
}

// Draws the chosen tab: the inscription (UpDateShow), or the holy souls that strengthen it.
void EquipQianming::Draw() {
  const bool showsInscription = tabs.Chosen() == Inscription;
  SetAllActive({&pinji, &xingji, &expText, &xishouToggle, &timesText, &qianmingBtn, &xishouBtn,
                &shaixuanBtn},
               showsInscription);
  SetAllActive({&shengHunItemUIs, &bonusText, &shenghunBtn}, !showsInscription);
  const auto& [equipment, wearer] = Piece();
  proText.SetText(
      ToolManager::GetQianmingSpecialSkillStr(*equipment, wearer.get(), Player().playerName));
  const bool needsBreakthrough = equipment->specialSkillLv >= StarCap(*equipment);
  const bool hasOneLeft = equipment->qianmingTupoTimes < std::ssize(Tables().qianmingTuPoData);
  tupoBtn.SetActive(showsInscription && needsBreakthrough && hasOneLeft);
  if (showsInscription)
    UpDateShow();
  else
    UpDateShowShengHun();
}

// Draws the tab for the inscription. With xishouToggle, the player improves it ten steps at once.
void EquipQianming::UpDateShow() {
  pinji.SetText(GradeText(*it));
  xingji.SetText("签名者：{}　签名星级：{}级", Player().playerName, it->specialSkillLv);
  expText.SetText(ExperienceText(*it));
  const std::string priceOfTenSteps =
      xishouToggle.IsOn() ? "\n一次吸收：" + StepPrice(*it, Inscribing::stepsAtOnce).Line() : "";
  costText.SetText("消耗：\n{}\n金钱x{}（当前拥有：{}）{}",
                   Priced(Inscribing::Crystal(*it->invetory), 1), Inscribing::coins,
                   ToolManager::NumShow(Player().coin), priceOfTenSteps);
  timesText.SetText(AttemptsToNextGrade(*it));
}

std::string EquipQianming::WhyNoSigning() const {
  if (Player().character01->lv < Inscribing::leastLevel)
    return fmt::format("装备签名功能{}级开启！", Inscribing::leastLevel);
  if (it->specialSkillIDs.size() >= mostLines) return "已是最高品级";
  return StepPrice(*it).Lack("{}不足，无法操作");
}

std::string EquipQianming::WhyNoAbsorbing() const {
  if (it->specialSkillLv < 1) return "尚未签名，无法操作！";
  if (it->specialSkillLv >= StarCap(*it)) return "已经达到星级提升上限！";
  return StepPrice(*it, xishouToggle.IsOn() ? Inscribing::stepsAtOnce : 1).Lack("{}不足，无法操作");
}

// A breakthrough allows an inscription more stars. Returns why there can't be one now, or "".
std::string EquipQianming::WhyNoBreakthrough() const {
  const QianmingTuPoData* row = Tables().qianmingTuPoData.Find(it->qianmingTupoTimes);
  if (!row) return "达到签名突破次数上限。";
  if (Player().jingjieLevel < row->jingjieLv)
    return fmt::format("境界达到{}以后才可进行突破", ToolManager::RealmName(row->jingjieLv));
  const bool canPay = Player().character01->exp >= row->rate * Inscribing::expPerRate &&
                      Player().coin >= row->rate * Inscribing::coinsPerRate;
  const bool hasAllStars = it->specialSkillLv >= StarCap(*it);
  return canPay && hasAllStars ? "" : PriceOfLimit(*row) + "。";  // it names all that is needed
}

// Draws the tab with the three holy souls, and the price of the chosen one's next level.
void EquipQianming::UpDateShowShengHun() {
  const int bonus = HolySoulGain(*it);
  const int levelOfBonus = bonus / 2;  // 20% at level 10, 40% at level 20, 60% at level 30
  bonusText.SetText(bonus ? fmt::format("3条签名圣魂达到{}级，圣魂效果提升{}%", levelOfBonus, bonus)
                          : "");
  shengHunItemUIs.Fill(std::vector{0, 1, 2}, [&](BenchCell& cell, int soul) {
    const int level = SoulLevel(*it, soul);
    cell.Icon().SetItem("魂", level < 1 ? Quality::White : Quality::Orange);
    cell.Set(level < 1 ? "尚未激活" : fmt::format("圣魂{}级", level), SoulEffect(level, bonus),
             soul == curShengHunIndex);
  });
  shenghunBtn.SetText(SoulLevel(*it, curShengHunIndex) < 1 ? "激活" : "升级");
  const std::optional<int> stones = SoulCost(*it, curShengHunIndex);
  if (!stones) return costText.SetText("已达到最高等级");
  costText.SetText("消耗：\n{}\n金钱x{}（当前拥有：{}）", Priced(Goods::holySoulStone, *stones),
                   Inscribing::coinsPerSoul, ToolManager::NumShow(Player().coin));
}

// Returns why the chosen holy soul can't get its next level, or an empty text.
std::string EquipQianming::WhyNoSoul() const {
  if (it->specialSkillLv < 1) return "尚未签名，圣魂无处可依";
  const std::optional<int> stones = SoulCost(*it, curShengHunIndex);
  if (!stones) return "已达到最高等级";
  if (CountOf(Goods::holySoulStone) < *stones)
    return SoulLevel(*it, curShengHunIndex) < 1 ? "圣魂激活所需材料不足" : "圣魂升级所需材料不足";
  return Cost().Coin(Inscribing::coinsPerSoul).Lack("{}不足，无法操作");
}

}  // namespace

void RegisterEquipQianming() {
  MyLauncher::Add<EquipQianming>("EquipQianmingBg", "签名").LooksLike("Bench");
  SureDialoguePanel::AddAction("qianmingtupo", [](const Question& about) {
    Model().CTosEquipOPForTupo(OwnedPiece{about.it, about.character}.WearerIndex(), *about.it,
                               VQEQUIPOPPTYPE_QIANMING, InscriptionOp::BreakThrough);
  });
}
