#include <array>

#include "config/character.h"
#include "config/taskrows.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/partners/partners.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "rules/partnerrebirth.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/MyLauncher.h"
#include "ui/Widgets.h"
#include "ui/grades.h"
#include "ui/screen.h"

namespace {

// With this parameter, ShenHeItemChoosePanel only lists the partners who can ascend.
constexpr int forAscension = 1;

std::string Painted(bool isMet, const std::string& text) {
  return TextManager::SetColor(text, isMet ? ColorMySelf::Green : ColorMySelf::Red);
}

std::string Verdict(bool isMet, const char* otherwise) {
  return Painted(isMet, isMet ? "（满足）" : otherwise);
}

// Returns how many of these items the ascension costs.
int Needed(int id) {
  return std::ranges::find(PartnerRebirth::offerings, id, &std::pair<int32_t, int32_t>::first)
      ->second;
}

// Returns what the player must collect and how much he has, such as 收集玄机神石1颗。（0/1）
std::string LineOf(int id, std::string_view what) {
  const int owned = Player().ComputeInventoryNum(id), needed = Needed(id);
  return fmt::format(fmt::runtime(what), needed) +
         Painted(owned >= needed, fmt::format("（{}/{}）", owned, needed));
}

void ShowHints(const char* first, const char* second) {
  MessageManger::Show(first);
  MessageManger::Show(second);
}

// The page of the guiding pool (jieyinchi), where a partner ascends to the world of the immortals.
class JieYinChiPanel final : public BaseUI {
  void OnCreate() override { UpdateOn({PlayerChange::Bag, PlayerChange::Tasks}); }
  void OnShow(Any, Any, Args) override { OnUpdateShow({}, {}); }
  // Redraws the page when the player's items or tasks change, but keeps the chosen partner.
  void UpdateShow() override { Draw(); }
  void OnUpdateShow(Any param1, Args) override {
    character = Param<Shared<CharacterData>>(param1);
    Draw();
  }
  void Draw();
  void ShowPartner(const CharacterData& partner);
  void ShowNobody();
  std::array<std::string, 7> Offerings() const;
  // Returns whether the partner's breath was won, one of the things that his ascension costs.
  bool HasBreath() const {
    const auto task = Find(Player().taskItemDic, PartnerRebirth::BreathTask(character->id));
    return task && task->PanduanWancheng();
  }
  std::string WhyNoAscension() const;

  Image icon{this, "card/icon"};
  Label title{this, "card/title"};
  Label levelText{this, "card/facts/fact01"}, evolutionText{this, "card/facts/fact02"};
  Label rebirthText{this, "card/facts/fact03"}, wombText{this, "card/facts/fact04"};
  Label gradeText{this, "card/facts/fact05"}, heartText{this, "card/facts/fact06"};
  Many<Label> lines{this, "offerings/line01", 7};
  Button chooseBtn{this, "keys/chooseBtn",
                   [] { MyLauncher::BaseCreatorShow("ShenHeItemChoosePanel", forAscension); },
                   "选择道侣"};
  Button jieyinBtn{
      this, "keys/jieyinBtn",
      [this] { Model().CTosDaoLvSpecialOP(character->index, PartnerOp::Ascend, {}).ShowMask(); },
      "接引", &JieYinChiPanel::WhyNoAscension};
  Button xiangqingBtn{this, "offerings/xiangqingBtn",
                      [] { ShowHints("道侣进化至十八阶", "即可获得该道侣的气息"); }, "?"};
  Button xiangqingBtn02{
      this, "offerings/xiangqingBtn02",
      [] { ShowHints("玄机神石藏在仙府遗址尽头", "星宿台·地狱的首领也守着一颗"); }, "?"};
  Button Button_closeBtn{this, "closeBtn", [this] { Hide(); }};

  Shared<CharacterData> character;
};

// In this pool, partners ascend to the immortal world. Shows the chosen one and the price.
void JieYinChiPanel::Draw() {
  // A partner ascends only once. If he has done so since he was chosen, nobody is chosen any more.
  if (character && character->feishengFlag != 0) character = nullptr;
  if (character)
    ShowPartner(*character);
  else
    ShowNobody();
  int number = 1;  // the first label is lines[1]
  for (const std::string& offering : Offerings()) lines[number++].SetText(offering);
}

// Shows the chosen partner, and how far he has come in each kind of growth.
void JieYinChiPanel::ShowPartner(const CharacterData& partner) {
  const int quality = partner.config->quality;
  icon.SetPicture(fmt::format("head {} {}", quality, partner.config->name));
  title.SetText(TextManager::SetQualityColor(partner.config->name, quality));
  const std::string evolved = std::to_string(partner.jinhuaLv);
  const std::string reborn = fmt::format("{}转", partner.zhuanshengLv);
  const std::string womb = std::to_string(partner.daotaiLv);
  levelText.SetText("等级：{}/{}", partner.lv, partner.lvMax);
  evolutionText.SetText("进化：" + TextManager::SetColor(evolved, ColorMySelf::Green));
  rebirthText.SetText("转生：" + TextManager::SetColor(reborn, ColorMySelf::Battle_Blue));
  wombText.SetText("道胎：" + TextManager::SetColor(womb, ColorMySelf::SanXian));
  gradeText.SetText("归劫：" + Ladder(guijieNames).Name(partner.daotaiGuijieLv));
  heartText.SetText("道心：" + Ladder(daoxinNames).Name(partner.GetZizhiValue()));
}

// Shows empty values while no partner is chosen.
void JieYinChiPanel::ShowNobody() {
  icon.SetPicture("slot hero");
  title.SetText(TextManager::SetColor("请选择需要接引的道侣", ColorMySelf::VioletRed));
  const auto dark = [](const char* text) { return TextManager::SetColor(text, ColorMySelf::Dark); };
  levelText.SetText("等级：" + dark("0/30"));
  evolutionText.SetText("进化：" + dark("0"));
  rebirthText.SetText("转生：" + dark("0转"));
  wombText.SetText("道胎：" + dark("0"));
  gradeText.SetText("归劫：" + dark("无"));
  heartText.SetText("道心：" + dark("无"));
}

std::string JieYinChiPanel::WhyNoAscension() const {
  if (!character) return "请先选择道侣";
  Cost price;
  for (const auto& [id, count] : PartnerRebirth::offerings) price.Item(id, count);
  if (const std::string lack = price.Lack(); !lack.empty()) return lack;
  return HasBreath() ? "" : "尚无" + character->config->name + "的气息";
}

// Returns the lines that say what the player must offer for the partner's ascension.
std::array<std::string, 7> JieYinChiPanel::Offerings() const {
  if (!character) {
    std::array<std::string, 7> nothing;
    nothing.fill("无。");
    return nothing;
  }
  using namespace Goods;
  const int materials[] = {darkIron, sacredWood, leather};  // the same number of each
  const bool hasMaterials = std::ranges::all_of(
      materials, [](int id) { return Player().ComputeInventoryNum(id) >= Needed(id); });
  return {LineOf(mysticStone, "收集玄机神石{}颗。"),
          fmt::format("提供神木、玄铁、皮革各{}个。", Needed(darkIron)) +
              Verdict(hasMaterials, "（不足）"),
          LineOf(mistBamboo, "提供金雾竹{}节。"),
          LineOf(colouredStone, "提供五彩神石{}个。"),
          LineOf(dragonBlood, "提供真龙魔血{}份。"),
          LineOf(spiritPearl, "提供天灵珠{}个。"),
          "提供“" + character->config->name + "的气息”1份。" + Verdict(HasBreath(), "（0 / 1）")};
}

}  // namespace

// Registers the pool in which partners ascend. It closes after a successful ascension.
void RegisterGuidingPool() {
  MyLauncher::Add<JieYinChiPanel>("JieYinChiPanel", "接引池");
  Answers<GameServerMessage::TocDaoLvSpecialOP>::On(
      {PartnerOp::Ascend}, [](const GameServerMessage::TocDaoLvSpecialOP&) {
        MessageManger::Show("道侣飞升成功！");
        MyLauncher::HideUi("JieYinChiPanel");
      });
}
