#include "config/itemnames.h"
#include "config/shentong.h"
#include "core/MessageManger.h"
#include "core/words.h"
#include "features/skills/skills.h"
#include "features/skills/wombs.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "protocol/treasure.h"
#include "rules/goods.h"
#include "rules/wombs.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/Pager.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using namespace PartnerOp;

// A row with an ability that the player can choose.
class ShenTongSelectItemUI final : public Component {
 public:
  void SetInfo(const ShenTaiData* kind) {
    ShowWombIcon(baodiIcon, kind);
    skillName.SetText(kind->name);
    desc.SetText(kind->desc);
  }

 private:
  Image baodiIcon{this, "icon"};
  Label skillName{this, "name"};
  Label desc{this, "desc"};
};

// The panel where the player chooses a new ability (shentai) for his partner.
class ShenTongSelectPanel final : public SinglePanel<ShenTongSelectPanel> {
 public:
  void ShowFor(Callback<const ShenTaiData*> onChoose) {
    action = std::move(onChoose);
    pages.ToFirst();
    SinglePanel::Show();
  }

  void UpdateShow() override {
    listItem.clear();
    for (const auto [id, kind] : Tables().shentaiDatas) listItem.push_back(kind);
    shown = pages.Of(listItem);
    list.Fill(shown, &ShenTongSelectItemUI::SetInfo);
  }

 private:
  void OnTap(int row) {
    const auto choose = std::exchange(action, {});
    const ShenTaiData* chosen = shown[size_t(row)];
    Hide();
    choose(chosen);
  }

  Rows<ShenTongSelectItemUI> list{this, "list", &ShenTongSelectPanel::OnTap};
  Pager pages{this, 10, "keys/upBtn", "keys/page", "keys/nextBtn", list};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  std::vector<const ShenTaiData*> listItem;
  std::span<const ShenTaiData* const> shown;
  Callback<const ShenTaiData*> action;
};

// The panel where the player fills a partner's slots with divine wombs, which strengthen him.
class ShenTongLingWuPanel final : public BaseUI {
 private:
  // Writes the prices, which never change, and lets the page follow changes of the player's data.
  void OnCreate() override {
    constexpr double hundredMillion = 1e8;  // 亿
    starCost.SetText("道胎经验x{}", Womb::expToRaise);
    randomCost.SetText("消耗：道胎经验{}、金钱{}亿、{}\n领悟{}种神胎之一", Womb::expToFill,
                       Womb::coinsToFill / hundredMillion,
                       ItemName(Goods::crystalShard, Womb::crystalsToFill),
                       Numeral(int(std::ssize(Tables().shentaiDatas))));
    shenTongBgInfo->OnTap({this, &ShenTongLingWuPanel::SelectIndex});
    UpdateOn({PlayerChange::Characters, PlayerChange::Bag, PropCouple::shentongLingWuTimes,
              PropCouple::shentongBaoDiTimes});
  }

  // Selects the first filled slot, so that the panel opens with a description.
  void OnShow(Any param1, Any, Args) override {
    character = PartnerFor(param1);
    modes.Choose(randomMode);
    selectIndex = FirstFilledSlot();
    ForgetWantedWomb();
  }

  int FirstFilledSlot() const {
    for (size_t slot = 0; character && slot < Womb::slots; ++slot)
      if (WombIn(*character, slot)) return int(slot);
    return 0;  // all are empty
  }

  // Shows the partner's wombs (神胎). A womb is an ability that fills one of his slots.
  void OnUpdateShow(Any, Args) override {
    if (!character) return;
    levelText.SetText("道胎等级 ：{}", WombLevel(*character));
    shenTongBgInfo->onSetInfo(*character);
    shenTongBgInfo->Choose(selectIndex);
    UpdateShenTongDaoTaiInfo();
    // The panel has two tabs: for random wombs, and for those that the player chooses (baodi).
    randomArea.SetActive(IsRandomTabOpen());
    baodiArea.SetActive(!IsRandomTabOpen());
    ShowBaodi();
  }

  bool IsRandomTabOpen() const { return modes.Chosen() == randomMode; }

  // Shows what is in the selected slot.
  void UpdateShenTongDaoTaiInfo() {
    const ShenTaiData* kind = WombIn(*character, size_t(selectIndex));
    const WombStars stars(*character, size_t(selectIndex));
    ShowWombIcon(icon, kind);
    nameText.SetText(kind ? kind->name : "尚未领悟");
    starText.SetText(kind ? stars.Row() : "");
    expText.SetText(kind ? stars.Text() : "");
    descText.SetText(kind ? WombEffect(*character, *kind, stars.star) : "");
    shengxingBtn.SetActive(kind);
  }

  // Returns how many random abilities count towards the next ones that the player can choose.
  int Progress() const {
    return Player().shentongLingWuTimes - Womb::fillingsPerChoice * Player().shentongBaoDiTimes;
  }

  // A partner learns (领悟) random abilities. After every 30 of them, the player can choose one
  // himself. Shows the ability that he has chosen, and how many choices he has left.
  void ShowBaodi() {
    ShowWombIcon(baodiIcon, baodiData);
    baodiName.SetText(baodiData ? baodiData->name : "请选择要领悟的神通");
    baodiDesc.SetText(baodiData ? baodiData->desc : "");
    const int choices =
        Player().shentongLingWuTimes / Womb::fillingsPerChoice - Player().shentongBaoDiTimes;
    baodiTimes.SetText("剩余保底次数：{}（当前领悟：{}/{}）", choices, Progress(),
                       Womb::fillingsPerChoice);
  }

  void SelectIndex(int slot) {
    selectIndex = slot;
    UpdateShow();
  }
  void OnBaodiIconClick() {
    ShenTongSelectPanel::Instance().ShowFor({this, &ShenTongLingWuPanel::UpdateBaodiLingWu});
  }
  void UpdateBaodiLingWu(const ShenTaiData* chosen) {
    baodiData = chosen;
    ShowBaodi();
  }

  // Returns why the partner can't get a womb (神胎, an ability in one of his slots), or an empty
  // text. Wombs are usually random. After enough random ones, the player can choose one.
  std::string WhyNoWomb() const {
    if (!character) return "请先选择道侣";
    if (!IsRandomTabOpen()) {
      if (!baodiData) return "请选择保底技能";
      return Progress() < Womb::fillingsPerChoice ? "保底次数不足" : "";
    }
    if (character->daotaiExp < Womb::expToFill)
      return fmt::format("道胎经验小于{}", Womb::expToFill);
    return Cost().Coin(Womb::coinsToFill).Item(Goods::crystalShard, Womb::crystalsToFill).Lack();
  }

  std::string WhyNoStar() const {
    if (!character) return "请先选择道侣";
    if (WombStars(*character, size_t(selectIndex)).isTop) return "星级上限";
    return character->daotaiExp < Womb::expToRaise ? fmt::format("道胎经验小于{}", Womb::expToRaise)
                                                   : "";
  }

  // Lets the partner learn an ability in a slot: the wanted one, or a random one if it is nullptr.
  void Learn(int partner, int slot, const ShenTaiData* old, const ShenTaiData* wanted) {
    if (!wanted) return Ask(partner, ComprehendAny, {slot});
    if (wanted == old) return MessageManger::Show("神通重复，无法领悟");
    Ask(partner, ComprehendChosen, {slot, wanted->id});
  }

  // Lets the partner learn an ability in the selected slot. If the slot has one already, first asks
  // whether to replace it. What the player has selected may change before he answers.
  void OnButton_lingwuBtnClick() {
    const ShenTaiData* old = WombIn(*character, size_t(selectIndex));
    const ShenTaiData* wanted = IsRandomTabOpen() ? nullptr : baodiData;
    const Callback<> learn{this, [this, partner = character->index, slot = selectIndex, old,
                                  wanted] { Learn(partner, slot, old, wanted); }};
    if (!old) return learn();
    SureDialoguePanel::Show("神通替换",
                            fmt::format("当前已有神胎技能-{}，是否确认替换？", old->name), learn);
  }

  void Ask(int partner, PartnerOp::Type what, std::vector<int> args) {
    Model()
        .CTosDaoLvSpecialOP(partner, what, std::move(args))
        .ShowMask()
        .Then({this, &ShenTongLingWuPanel::ForgetWantedWomb});
  }
  void ForgetWantedWomb() {
    baodiData = nullptr;
    UpdateShow();
  }

  Label levelText{this, "levelText"};
  Nested<ShenTongBgInfo> shenTongBgInfo{this, "slots/view"};
  Image icon{this, "info/icon"};
  Label nameText{this, "info/name"};
  Label starText{this, "info/stars"};
  Label expText{this, "info/exp"};
  Label descText{this, "info/view/desc"};
  Button shengxingBtn{this, "info/shengxingBtn",
                      [this] { Ask(character->index, RaiseStar, {selectIndex}); }, "升星",
                      &ShenTongLingWuPanel::WhyNoStar};
  Label starCost{this, "info/shengxingBtn/cost"};
  static constexpr int randomMode = 0;
  Choice modes{this,
               {{"modes/togSuiJi", "随机领悟"}, {"modes/togBaoDi", "保底领悟"}},
               &ShenTongLingWuPanel::ForgetWantedWomb};
  Group randomArea{this, "random"};
  Label randomCost{this, "random/cost"};
  Group baodiArea{this, "baodi"};
  Image baodiIcon{this, "baodi/icon"};
  Button baodiBtn{this, "baodi/icon", &ShenTongLingWuPanel::OnBaodiIconClick};
  Label baodiName{this, "baodi/name"};
  Label baodiDesc{this, "baodi/desc"};
  Label baodiTimes{this, "baodi/times"};
  Button lingwuBtn{this, "lingwuBtn", &ShenTongLingWuPanel::OnButton_lingwuBtnClick, "领悟",
                   &ShenTongLingWuPanel::WhyNoWomb};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  Shared<CharacterData> character;
  const ShenTaiData* baodiData = nullptr;
  int selectIndex = 0;
};

}  // namespace

void RegisterComprehension() {
  MyLauncher::Add<ShenTongLingWuPanel>("ShenTongLingWuPanel", "领悟神通");
  MyLauncher::Add<ShenTongSelectPanel>("ShenTongSelectPanel", "选择神通");
  Answers<TocDaoLvSpecialOP>::On({ComprehendAny, ComprehendChosen},
                                 [](const TocDaoLvSpecialOP&) { MessageManger::Show("领悟成功"); });
  Answers<TocDaoLvSpecialOP>::On({RaiseStar},
                                 [](const TocDaoLvSpecialOP&) { MessageManger::Show("吸收成功"); });
}
