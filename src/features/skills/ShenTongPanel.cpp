#include <algorithm>
#include <ranges>

#include "config/shentong.h"
#include "core/MessageManger.h"
#include "features/skills/DaotaiProItemUI.h"
#include "features/skills/skills.h"
#include "features/skills/wombs.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "rules/goods.h"
#include "rules/wombs.h"
#include "ui/BaseUI.h"
#include "ui/CommonDutiaoManager.h"
#include "ui/Cost.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/grades.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The details window of one of a partner's abilities (shentai).
class ShenTongSkillInfoDescPanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Characters}); }
  void OnShow(Any param1, Any, Args args) override {
    charater = PartnerFor(param1);
    selectIndex = args.empty() ? 0 : size_t(Param<int>(args[0]));
    UpdateShow();
  }
  // Describes the womb (神胎) in a slot, which is an ability of the partner.
  void OnUpdateShow(Any, Args) override {
    const ShenTaiData* kind = charater ? WombIn(*charater, selectIndex) : nullptr;
    if (!kind) return;
    const WombStars stars(*charater, selectIndex);
    ShowWombIcon(icon, kind);
    nameText.SetText(kind->name);
    starText.SetText(stars.Row());
    expText.SetText(stars.Text());
    descText.SetText(WombEffect(*charater, *kind, stars.star));
  }

  Image icon{this, "icon"};
  Label nameText{this, "name"};
  Label starText{this, "stars"};
  Label expText{this, "exp"};
  Label descText{this, "desc"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  Shared<CharacterData> charater;
  size_t selectIndex = 0;
};

// The panel where the player improves a partner's aptitudes (daotai).
class ShenTongPanel final : public BaseUI {
 public:
  // Pays a pill to replace the partner's aptitudes by random ones. No button does this yet.
  void DealGuijieBtnClick() const {
    if (!character) return;
    if (Player().ComputeInventoryNum(Goods::returnPill) < 1)
      return MessageManger::Show("归劫丹不足，无法归劫");
    Model().CTosShenTongGuiJie(character->index);
  }

 private:
  void OnCreate() override {
    shenTongBgInfo->OnTap({this, &ShenTongPanel::OnSlotClick});
    UpdateOn({PlayerChange::Characters});
  }
  void OnShow(Any param1, Any, Args) override {
    if (param1.has_value() || !character) character = PartnerFor(param1);
    UpdateShow();
  }

  // Shows the womb of power (道胎) of a reborn partner: its level, its grade (guijie), its random
  // bonuses, called aptitudes, and the abilities (神胎) in its slots.
  void OnUpdateShow(Any, Args) override {
    if (!character) return;
    const int value = character->GetZizhiValue();  // of all his aptitudes together
    const Rung& quality = Ladder(daoxinQualities).At(value);
    constexpr const Rung& firstThatGlows = daoxinQualities[4];  // 朝元
    icon.SetPicture("head " + character->name);
    effect.SetActive(quality.from >= firstThatGlows.from);
    ownerText.SetText("归属：{}", character->name);
    nameText.SetText(Ladder(daoxinNames).Name(value));
    qualityText.SetText(Ladder(daoxinQualities).Name(value));
    levelText.SetText("道胎等级：{}", WombLevel(*character));
    guijieText.SetText("{}  {}", GuijieNameOnPage(*character), GuijieProgressOnPage(*character));
    const auto places = std::views::iota(size_t{0}, character->daotaiProIds.size());
    proList.Fill(places, [this](DaotaiProItemUI& row, size_t i) {
      row.SetInfo(*character->daotaiProIds[i], character->daotaiProNums.at(i), character->daotaiLv);
    });
    shenTongBgInfo->onSetInfo(*character);
  }

  void OnSlotClick(int slot) {
    if (WombIn(*character, size_t(slot)))
      MyLauncher::BaseCreatorShow("ShenTongSkillInfoDescPanel", character, {}, {slot});
  }

  // Returns why the level of the partner's womb (道胎) can't rise, or an empty text. There is a
  // highest level, which rises with each rebirth from the second on. The message only says so
  // before the second.
  std::string WhyNoLevel() const {
    if (!character) return "请先选择道侣";
    const int rebirths = character->zhuanshengLv;
    if (rebirths >= std::ssize(Womb::levelCaps)) return "此转生等级尚未开放";
    const int highest = Womb::levelCaps[std::max(rebirths, 0)];
    if (character->daotaiLv >= highest)
      return rebirths < 2 ? fmt::format("{}级以后需2转以后方可修炼", highest) : "已经到达神通上限";
    const int needed = Tables().shentongUpgradeData[character->daotaiLv].exp;
    return character->daotaiExp < needed ? "经验不足，无法升级" : "";
  }

  // The first reset of a partner's aptitudes is free. xisuichongzhiFreeTimes counts the free ones.
  int PriceOfReset() const { return Womb::PillsToWashAnew(character->daotaiLingqi); }
  bool IsResetFree() const { return character->xisuichongzhiFreeTimes == 0; }
  std::string WhyNoReset() const {
    if (!character) return "请先选择道侣";
    if (character->daotaiLingqi < Womb::leastWashed)
      return fmt::format("洗髓值不足{}", Womb::leastWashed);
    return IsResetFree() ? "" : Cost().Item(Goods::returnPill, PriceOfReset()).Lack();
  }

  // Asks whether to set the partner's aptitudes back to their lowest values.
  void OnXiSuiChongZhiClick() {
    std::string question = fmt::format(
        "是否愿意消耗当前洗髓值10%({})的归劫丹，重置洗髓？\n所有资质将降至最低，并返还{}"
        "次免费洗髓。",
        PriceOfReset(), character->daotaiLingqi);
    if (IsResetFree()) question += "\n（当前拥有免费洗髓重置次数1次，将不消耗任何归劫丹直接重置）";
    const auto reset = [partner = character->index] {
      Model().CtosShenTongDingZhiGuiJieIds(partner, WombOp::WashAnew, {}).ShowMask();
    };
    SureDialoguePanel::Show("洗髓重置", question, {this, reset});
  }

  void Open(const char* page) {
    if (character) MyLauncher::BaseCreatorShow(page, character);
  }

  Image effect{this, "head/effect"};
  Image icon{this, "head/icon"};
  Label ownerText{this, "head/owner"};
  Label nameText{this, "head/name"};
  Label qualityText{this, "head/quality"};
  Label guijieText{this, "head/guijie"};
  Label levelText{this, "head/level"};
  Button shengjiBtn{this, "head/shengjiBtn",
                    [this] { Model().CTosShenTongShengJi(character->index).ShowMask(); }, "升级",
                    &ShenTongPanel::WhyNoLevel};
  Rows<DaotaiProItemUI> proList{this, "proList", 2};
  Nested<ShenTongBgInfo> shenTongBgInfo{this, "slots/view"};
  Button guijieBtn{this, "keys/guijieBtn", [this] { Open("GuiJiePanel"); }, "归劫"};
  Button lianxinBtn{this, "keys/lianxinBtn",
                    [this] {
                      Hide();  // XisuiPanel opens this panel again
                      Open("XisuiPanel");
                    },
                    "洗髓"};
  Button shenheBtn{this, "keys/shenheBtn", [this] { Open("ShenHePanel"); }, "神合"};
  Button chongzhiBtn{this, "keys/chongzhiBtn", &ShenTongPanel::OnXiSuiChongZhiClick, "洗髓重置",
                     &ShenTongPanel::WhyNoReset};
  Button lingwuBtn{this, "keys/lingwuBtn", [this] { Open("ShenTongLingWuPanel"); }, "领悟",
                   [this] {
                     return character && character->daotaiLv >= Womb::firstLevelWithAbilities
                                ? ""
                                : fmt::format("道胎等级小于{}", Womb::firstLevelWithAbilities);
                   }};
  Button backBtn{this, "backBtn", [this] { Hide(); }};

  Shared<CharacterData> character;
};

void RerollAptitudes() {
  if (const auto* page = dynamic_cast<ShenTongPanel*>(MyUiManger::GetUI("ShenTongPanel")))
    page->DealGuijieBtnClick();
}

// The panel for a partner's talents (tianfu). It is empty, and nothing opens it yet.
class TianFuPanel final : public SinglePanel<TianFuPanel> {
 private:
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

}  // namespace

// These handlers are empty, because the server sends the changed partner before these replies.
void LogicModel::STocShenTongShengJi(const TocShenTongShengJi&) {}
void LogicModel::STocShenTongGuiJie(const TocShenTongGuiJie&) {}

// Registers the pages about a partner's wombs, which give him aptitudes (道胎) or abilities (神胎).
void RegisterWombs() {
  MyLauncher::Add<ShenTongPanel>("ShenTongPanel", "神通");
  MyLauncher::Add<ShenTongSkillInfoDescPanel>("ShenTongSkillInfoDescPanel", "神胎");
  MyLauncher::Add<TianFuPanel>("TianFuPanel", "天赋");
  // A question or a full progress bar can lead to new, random aptitudes. No page opens either yet.
  SureDialoguePanel::AddAction("guijie", [] {
    // Refuse shows this text as a toast, and the dialog stays open.
    if (Player().ComputeInventoryNum(Goods::returnPill) < 1) return Refuse("归劫丹不足，无法洗髓");
    RerollAptitudes();
    return true;
  });
  CommonDutiaoManager::AddEvent(DUtiaoType::Guijie, [](int) { RerollAptitudes(); });
}
