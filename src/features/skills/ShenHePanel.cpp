#include "config/itemnames.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "features/skills/skills.h"
#include "features/skills/wombs.h"
#include "net/refusal.h"
#include "player/CharacterData.h"
#include "protocol/contest.h"
#include "rules/goods.h"
#include "rules/wombs.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/Cost.h"
#include "ui/HeroCard.h"
#include "ui/ItemRows.h"
#include "ui/MyLauncher.h"
#include "ui/grades.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The panel where two partners swap their divine wombs (shentai), which strengthen them.
class ShenHePanel final : public BaseUI, public CatchesUp {
 public:
  static inline Ref<ShenHePanel> _instance;

  const Shared<CharacterData>& First() const { return character01; }

 private:
  void OnCreate() override {
    _instance = this;
    cost.SetText("消耗：" + ItemName(Goods::crystalShard, Womb::crystalsToExchange));
    item02.Object().Get<TouchArea>()->tapped.Add(
        {this, [] { MyLauncher::BaseCreatorShow("ShenHeItemChoosePanel"); }});
    Notifier::Reg("refused", {this, [this] { isAsking = false; }});
  }
  // If the reply was lost, nobody knows whether the two partners have already swapped their powers.
  // Closes the panel, because a second swap would undo the first.
  void CatchUp() override {
    if (!std::exchange(isAsking, false)) return;
    Hide();
    MessageManger::Show("连接中断，请查看结果后再操作");
  }
  void OnShow(Any param1, Any, Args) override {
    isAsking = false;
    character01 = PartnerFor(param1);
    character02 = nullptr;
    Draw();
  }
  // `param1` is the partner whom the player has chosen in ShenHeItemChoosePanel.
  void OnUpdateShow(Any param1, Args) override {
    if (const auto chosen = Param<Shared<CharacterData>>(param1)) character02 = chosen;
    Draw();
  }
  void Draw() {
    ShowIn(*card01, character01);
    ShowIn(*card02, character02);
  }
  static void ShowIn(HeroCard& card, const Shared<CharacterData>& partner) {
    if (partner)
      card.Show(*partner);
    else
      card.Clear();
  }

  std::string WhyNoSwap() const {
    if (!character01 || !character02) return "请选择两个合法的道侣！";
    if (character01->daotaiShentongIds == character02->daotaiShentongIds &&
        character01->daotaiProExPs == character02->daotaiProExPs)
      return "两位道侣的神通并无分别，无需交换";
    return Cost().Item(Goods::crystalShard, Womb::crystalsToExchange).Lack();
  }

  // Swaps the abilities of the two partners. The panel stays open if the server refuses.
  void OnButton_shenheBtnClick() {
    isAsking = true;  // if the connection breaks now, CatchUp closes the panel
    Model()
        .CTosShenTongJiaoHuan(character01->index, character02->index)
        .ShowMask()
        .Then({this, [this] {
                 isAsking = false;
                 if (!isRefusing) Hide();  // LogicModel sets it if the reply is a refusal
               }});
  }

  Nested<HeroCard> card01{this, "item01"};
  Nested<HeroCard> card02{this, "item02"};
  Button item02{this, "item02"};
  Label cost{this, "cost"};
  Button shenheBtn{this, "shenheBtn", &ShenHePanel::OnButton_shenheBtnClick, "神合",
                   &ShenHePanel::WhyNoSwap};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  Shared<CharacterData> character01, character02;
  bool isAsking = false;
};

// The panel where the player chooses a partner for ascension, or to swap powers with another one.
class ShenHeItemChoosePanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Characters}); }
  void OnShow(Any param1, Any, Args) override {
    isForAscension = Param<int>(param1) != 0;
    chooseChar = nullptr;
    UpdateShow();
  }

  bool Fits(const CharacterData& partner) const {
    if (partner.IsMainCharacter() || partner.zhuanshengLv < 1) return false;
    if (isForAscension)
      return partner.zhuanshengLv == 1 && partner.jinhuaLv >= 16 && partner.feishengFlag == 0;
    const auto& pairing = ShenHePanel::_instance;
    return !pairing || !pairing->First() || pairing->First()->id != partner.id;
  }

  // Offers the partners who fit, and describes the chosen one.
  void OnUpdateShow(Any, Args) override {
    std::vector<Shared<CharacterData>> fitting;
    for (const auto& [id, partner] : Player().characterData)
      if (Fits(*partner)) fitting.push_back(partner);
    noneText.SetActive(fitting.empty());
    noneText.SetText(isForAscension ? "道侣须先一转，并进化至16阶" : "没有合适的道侣");
    heroes.Fill(fitting, [this](HeroCard& card, const Shared<CharacterData>& partner) {
      card.Show(*partner);
      card.SetChosen(partner == chooseChar);
    });
    desc.SetText(chooseChar ? DetailsOf(*chooseChar) : "点选一位道侣");
  }

  // For ascension, the partner's levels matter. To swap abilities, only his name is shown.
  std::string HeadingOf(const CharacterData& partner) const {
    if (!isForAscension) return fmt::format("归属：{}", partner.name);
    const int rebirths = partner.zhuanshengLv;
    return fmt::format("名字：{}{}\n等级：{}/{}\n进化：{}", partner.name,
                       rebirths >= 1 ? fmt::format("{}转", rebirths) : "", partner.lv,
                       partner.lvMax, partner.jinhuaLv);
  }

  std::string DetailsOf(const CharacterData& partner) const {
    return HeadingOf(partner) +
           fmt::format("\n道心等级：{}\n道心品质：{}\n归劫等级：{}（{}）", WombLevel(partner),
                       Ladder(daoxinNames).Name(partner.GetZizhiValue()), GuijieNameOnPage(partner),
                       GuijieProgressOnPage(partner));
  }

  void OnHeroClick(const Shared<CharacterData>& partner) {
    chooseChar = partner;
    UpdateShow();
  }

  void OnSureBtnClick() {
    const Shared<CharacterData> chosen = chooseChar;
    Hide();
    MyLauncher::BaseUpdateShow(isForAscension ? "JieYinChiPanel" : "ShenHePanel", chosen);
  }

  ItemRows<HeroCard, Shared<CharacterData>> heroes{this, "list",
                                                   &ShenHeItemChoosePanel::OnHeroClick, 4};
  Label noneText{this, "noneText"};
  Label desc{this, "card/desc"};
  Button sureBtn{this, "sureBtn", &ShenHeItemChoosePanel::OnSureBtnClick, "确定"};
  Button backBtn{this, "closeBtn", [this] { Hide(); }};

  bool isForAscension = false;
  Shared<CharacterData> chooseChar;
};

}  // namespace

void LogicModel::STocShenTongJiaoHuan(const TocShenTongJiaoHuan& reply) {
  if (reply.isSuccess) MessageManger::Show("神通交换成功！");
}

void RegisterPairing() {
  MyLauncher::Add<ShenHePanel>("ShenHePanel", "神合");
  MyLauncher::Add<ShenHeItemChoosePanel>("ShenHeItemChoosePanel", "选择道侣");
}
