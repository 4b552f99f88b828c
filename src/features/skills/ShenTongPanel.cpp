#include <algorithm>
#include <cmath>

#include "config/equipmentrows.h"
#include "config/item.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/mainscreen/PagesAbove.h"
#include "features/skills/DaotaiProItemUI.h"
#include "features/skills/skills.h"
#include "features/skills/wombs.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "protocol/castle.h"
#include "protocol/partner.h"
#include "protocol/treasure.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/Dropdown.h"
#include "ui/OlderPanel.h"
#include "ui/Pager.h"
#include "ui/SureDialoguePanel.h"
#include "ui/grades.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

enum Operation { ComprehendAny = 2, RaiseStar, ComprehendChosen };

std::string LevelOf(const CharacterData& partner) {
  const ShentongUpgradeData* level = Tables().shentongUpgradeData.Find(partner.daotaiLv);
  return fmt::format("{}（经验：{}/{}）", partner.daotaiLv, partner.daotaiExp,
                     level ? level->exp : 0);
}

// --- What one womb does ---

// The sheet of the womb in a slot.
class ShenTongSkillInfoDescPanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Characters}); }
  void OnShow(Any param1, Any, Args args) override {
    charater = PartnerFor(param1);
    selectIndex = args.empty() ? 0 : size_t(Param<int>(args[0]));
    UpdateShow();
  }
  void OnUpdateShow(Any, Args) override {
    const ShenTaiData* kind = charater ? WombIn(*charater, selectIndex) : nullptr;
    if (!kind) return;
    const WombStars stars(*charater, selectIndex);
    ShowWombIcon(icon, kind);
    nameText.SetText(kind->name);
    starText.SetText(stars.Row());
    expText.SetText(stars.Text());
    descText.SetText(WombEffect(*charater, *kind, stars.star, false));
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

// --- The choice of a womb ---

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

// Lets the player choose which womb he wants for sure.
class ShenTongSelectPanel final : public OlderPanel<ShenTongSelectPanel> {
 public:
  void ShowFor(Callback<const ShenTaiData*> onChoose) {
    action = std::move(onChoose);
    pages.ToFirst();
    OlderPanel::Show();
  }

  void UpdateShow() override {
    listItem.clear();
    for (const auto& [id, kind] : Tables().shentaiDatas) listItem.push_back(kind);
    shown = pages.Of(listItem);
    list.Fill(shown, &ShenTongSelectItemUI::SetInfo);
  }

 private:
  void OnTap(int row) {
    const Callback<const ShenTaiData*> choose = std::move(action);
    const ShenTaiData* chosen = shown[size_t(row)];
    action = {};
    Hide();
    choose(chosen);
  }

  Rows<ShenTongSelectItemUI> list{this, "list", &ShenTongSelectPanel::OnTap};
  Pager pages{
      this, 10, "keys/upBtn", "keys/page", "keys/nextBtn", &ShenTongSelectPanel::UpdateShow};
  Button closeBtn{this, "closeBtn", &ShenTongSelectPanel::Hide};

  std::vector<const ShenTaiData*> listItem;
  std::span<const ShenTaiData* const> shown;
  Callback<const ShenTaiData*> action;
};

// --- Comprehension ---

// Fills the slots of a womb, by chance or by choice, and lets them absorb experience.
class ShenTongLingWuPanel final : public BaseUI {
 private:
  static constexpr int perGuarantee = 30;  // comprehensions

  void OnCreate() override {
    shenTongBgInfo->OnTap({this, &ShenTongLingWuPanel::SelectIndex});
    UpdateOn({PlayerChange::Characters, PlayerChange::Bag, PropCouple::shentongLingWuTimes,
              PropCouple::shentongBaoDiTimes});
  }

  // The first slot that is filled is seen first, else the first of all.
  void OnShow(Any param1, Any, Args) override {
    character = PartnerFor(param1);
    selectIndex = 0;
    baodiData = nullptr;
    for (int slot = 4; slot >= 0 && character; --slot)
      if (WombIn(*character, size_t(slot))) selectIndex = slot;
    PagesAbove::SetTitle("ShenTongLingWuPanel", "领悟神通");
    UpdateShow();
  }

  void OnUpdateShow(Any, Args) override {
    if (!character) return;
    levelText.SetText("道胎等级 ：{}", LevelOf(*character));
    shenTongBgInfo->onSetInfo(*character);
    shenTongBgInfo->Choose(selectIndex);
    UpdateShenTongDaoTaiInfo();
    const bool isRandom = modes.Chosen() == 0;
    randomArea.SetActive(isRandom);
    baodiArea.SetActive(!isRandom);
    ShowBaodi();
  }

  void UpdateShenTongDaoTaiInfo() {
    const ShenTaiData* kind = WombIn(*character, size_t(selectIndex));
    const WombStars stars(*character, size_t(selectIndex));
    ShowWombIcon(icon, kind);
    nameText.SetText(kind ? kind->name : "尚未领悟");
    starText.SetText(kind ? stars.Row() : "");
    expText.SetText(kind ? stars.Text() : "");
    descText.SetText(kind ? WombEffect(*character, *kind, stars.star, true) : "");
    shengxingBtn.SetActive(kind);
  }

  int Progress() const {
    return Player().shentongLingWuTimes - perGuarantee * Player().shentongBaoDiTimes;
  }

  void ShowBaodi() {
    ShowWombIcon(baodiIcon, baodiData);
    baodiName.SetText(baodiData ? baodiData->name : "请选择要领悟的神通");
    baodiDesc.SetText(baodiData ? baodiData->desc : "");
    baodiTimes.SetText("剩余保底次数：{}（当前领悟：{}/{}）",
                       Player().shentongLingWuTimes / perGuarantee - Player().shentongBaoDiTimes,
                       Progress(), perGuarantee);
  }

  void SelectIndex(int slot) {
    selectIndex = slot;
    UpdateShow();
  }

  void OnBaodiIconClick() {
    ShenTongSelectPanel::Instance().ShowFor({this, [this](const ShenTaiData* kind) {
                                               baodiData = kind;
                                               ShowBaodi();
                                             }});
  }

  // Asks before it replaces one. What it was about when it was asked counts.
  void OnButton_lingwuBtnClick() {
    if (!character) return;
    const bool isRandom = modes.Chosen() == 0;
    if (isRandom) {
      constexpr int crystal = 7007;
      if (character->daotaiExp < 500) return MessageManger::Show("道胎经验小于500");
      if (!Cost().Coin(100'000'000).CanPay()) return;
      if (!Cost().Item(crystal, 10).CanPay("道具不足")) return;
    } else {
      if (!baodiData) return MessageManger::Show("请选择保底技能");
      if (Progress() < perGuarantee) return MessageManger::Show("保底次数不足");
    }
    const ShenTaiData* present = WombIn(*character, size_t(selectIndex));
    const ShenTaiData* wanted = isRandom ? nullptr : baodiData;
    const Callback<> comprehend{
        this, [this, partner = character->index, slot = selectIndex, present, wanted] {
          if (wanted && wanted == present) return MessageManger::Show("神通重复，无法领悟");
          if (wanted)
            Ask(partner, ComprehendChosen, {slot, wanted->id});
          else
            Ask(partner, ComprehendAny, {slot});
        }};
    if (!present) return comprehend();
    SureDialoguePanel::Show(
        "神通替换", fmt::format("当前已有神胎技能-{}，是否确认替换？", present->name), comprehend);
  }

  void OnButton_shengxingBtnClick() {
    if (!character) return;
    if (character->daotaiExp < 1000) return MessageManger::Show("道胎经验小于1000");
    if (WombStars(*character, size_t(selectIndex)).isTop) return MessageManger::Show("星级上限");
    Ask(character->index, RaiseStar, {selectIndex});
  }

  // A choice is used up by the answer.
  void Ask(int partner, Operation what, std::vector<int> args) {
    Model().CTosDaoLvSpecialOP(partner, what, std::move(args)).ShowMask().Then({this, [this] {
                                                                                  baodiData =
                                                                                      nullptr;
                                                                                  UpdateShow();
                                                                                }});
  }

  Label levelText{this, "levelText"};
  Nested<ShenTongBgInfo> shenTongBgInfo{this, "slots/view"};
  Image icon{this, "info/icon"};
  Label nameText{this, "info/name"};
  Label starText{this, "info/stars"};
  Label expText{this, "info/exp"};
  Label descText{this, "info/view/desc"};
  Button shengxingBtn{this, "info/shengxingBtn", &ShenTongLingWuPanel::OnButton_shengxingBtnClick,
                      "升星"};
  Choice modes{this, {{"modes/togSuiJi", "随机领悟"}, {"modes/togBaoDi", "保底领悟"}}, [this] {
                 baodiData = nullptr;
                 UpdateShow();
               }};
  Group randomArea{this, "random"};
  Group baodiArea{this, "baodi"};
  Image baodiIcon{this, "baodi/icon"};
  Button baodiBtn{this, "baodi/icon", &ShenTongLingWuPanel::OnBaodiIconClick};
  Label baodiName{this, "baodi/name"};
  Label baodiDesc{this, "baodi/desc"};
  Label baodiTimes{this, "baodi/times"};
  Button lingwuBtn{this, "lingwuBtn", &ShenTongLingWuPanel::OnButton_lingwuBtnClick, "领悟"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  Shared<CharacterData> character;
  const ShenTaiData* baodiData = nullptr;
  int selectIndex = 0;
};

// --- Which aptitudes a re-roll shall bring ---

class DaoTaiShenTongPanel final : public BaseUI {
 private:
  static constexpr int aptitudes = 4001;         // the pool that they come from
  static constexpr int fromGrade[] = {4, 6, 7};  // each chooser

  void OnCreate() override { UpdateOn({PlayerChange::Characters}); }
  void OnShow(Any param1, Any, Args) override {
    character = PartnerFor(param1);
    UpdateShow();
  }

  void OnUpdateShow(Any, Args) override {
    if (!character) return;
    const int grade = character->daotaiGuijieLv;
    const int open = int(std::ranges::count_if(fromGrade, [&](int from) { return grade >= from; }));
    gradeText.SetText(Ladder(guijieNames).Name(grade));
    noteText.SetText(open ? fmt::format("(可定制{}条属性)", open) : "(不可定制属性)");

    ids = {0};
    std::vector<std::string> names{"无"};
    for (const int id : Tables().proPoolData[aptitudes].skillIDs) {
      ids.push_back(id);
      names.push_back(Tables().passiveSkillData[id].name);
    }
    for (size_t i = 0; i < std::size(fromGrade); ++i) {
      const Dropdown& chooser = *choosers[i];
      chooser.SetActive(grade >= fromGrade[i]);
      choosers[i]->SetOptions(names);
      const int wanted =
          i < character->daotaiDingZhiIds.size() ? character->daotaiDingZhiIds[i] : 0;
      const auto place = std::ranges::find(ids, wanted);
      choosers[i]->Choose(place == ids.end() ? 0 : int(place - ids.begin()));
    }
  }

  void OnSureClick() {
    if (!character) return;
    std::vector<int> chosen;
    for (size_t i = 0; i < std::size(fromGrade); ++i) {
      const bool isOpen = character->daotaiGuijieLv >= fromGrade[i];
      const int id = isOpen ? ids.at(size_t(choosers[i]->Chosen())) : 0;
      if (id != 0 && std::ranges::count(chosen, id)) return MessageManger::Show("不可重复选择");
      chosen.push_back(id);
    }
    SureDialoguePanel::Show("定制神通", "是否确认定制神通", "dingzhishentong",
                            {.parama = character->index, .args = chosen});
  }

  void OnCancelBtnClick() {
    for (Dropdown* chooser : choosers) chooser->Choose(0);
  }

  Label gradeText{this, "gradeText"};
  Label noteText{this, "noteText"};
  Dropdown typeChoose01{this, "list/typeChoose01"};
  Dropdown typeChoose02{this, "list/typeChoose02"};
  Dropdown typeChoose03{this, "list/typeChoose03"};
  Button sureBtn{this, "keys/sureBtn", &DaoTaiShenTongPanel::OnSureClick, "定制"};
  Button cancelBtn{this, "keys/cancelBtn", &DaoTaiShenTongPanel::OnCancelBtnClick, "重选"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  Dropdown* const choosers[3] = {&typeChoose01, &typeChoose02, &typeChoose03};
  Shared<CharacterData> character;
  std::vector<int> ids;  // of the options
};

// --- The page ---

// A partner's dao womb: its aptitudes, its slots, and the ways to raise them.
class ShenTongPanel final : public BaseUI {
 private:
  void OnCreate() override {
    shenTongBgInfo->OnTap({this, &ShenTongPanel::OnSlotClick});
    UpdateOn({PlayerChange::Characters});
  }
  void OnShow(Any param1, Any, Args) override {
    if (param1.has_value() || !character) character = PartnerFor(param1);
    PagesAbove::SetTitle("ShenTongPanel", "神通");
    UpdateShow();
  }

  void OnUpdateShow(Any, Args) override {
    if (!character) return;
    const int value = character->GetZizhiValue();
    const Ladder quality(daoxinQualities);
    constexpr int glowing = 40000;
    icon.SetPicture(fmt::format("large {}", quality.At(value).name));
    effect.SetActive(value >= glowing);
    ownerText.SetText("归属：{}", character->name);
    nameText.SetText(Ladder(daoxinNames).Name(value));
    qualityText.SetText(quality.Name(value));
    levelText.SetText("道胎等级：{}", LevelOf(*character));
    guijieText.SetText("{}  {}", GuijieNameOnPage(*character), GuijieProgressOnPage(*character));

    std::vector<size_t> places(character->daotaiProIds.size());
    for (size_t i = 0; i < places.size(); ++i) places[i] = i;
    proList.Fill(places, [this](DaotaiProItemUI& row, size_t i) {
      row.SetInfo(*character->daotaiProIds[i], character->daotaiProNums.at(i), character->daotaiLv);
    });
    shenTongBgInfo->onSetInfo(*character);
  }

  void OnSlotClick(int slot) {
    if (WombIn(*character, size_t(slot)))
      MyLauncher::BaseCreatorShow("ShenTongSkillInfoDescPanel", character, {}, {slot});
  }

  void OnShengjiBtnClick() {
    if (!character) return;
    constexpr int caps[] = {20, 20, 30, 40, 50};  // by the rebirths
    const int reborn = character->zhuanshengLv;
    if (reborn >= std::ssize(caps)) return MessageManger::Show("此转生等级尚未开放");
    const int cap = caps[std::max(reborn, 0)];
    if (character->daotaiLv >= cap)
      return MessageManger::Show(cap == 20 ? "20级以后需2转以后方可修炼" : "已经到达神通上限");
    if (character->daotaiExp < Tables().shentongUpgradeData[character->daotaiLv].exp)
      return MessageManger::Show("经验不足，无法升级");
    Model().CTosShenTongShengJi(character->index).ShowMask();
  }

  void OnLingWuClick() {
    if (!character) return;
    if (character->daotaiLv <= 9) return MessageManger::Show("道胎等级小于10");
    MyLauncher::BaseCreatorShow("ShenTongLingWuPanel", character);
  }

  void OnXiSuiChongZhiClick() {
    if (!character) return;
    if (character->daotaiLingqi < 100) return MessageManger::Show("洗髓值不足100");
    const int cost = (character->daotaiLingqi + 9) / 10;
    SureDialoguePanel::Show(
        "洗髓重置",
        fmt::format("是否愿意消耗当前洗髓值10%({})的归结丹，重置洗髓{}", cost,
                    character->xisuichongzhiFreeTimes == 0
                        ? "。（当前拥有免费洗髓重置次数1次，将不消耗任何归劫丹直接重置）"
                        : ""),
        {this, [index = character->index] {
           Model().CtosShenTongDingZhiGuiJieIds(index, 1, {}).ShowMask();
         }});
  }

  // The other pages about this partner.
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
  Button shengjiBtn{this, "head/shengjiBtn", &ShenTongPanel::OnShengjiBtnClick, "升级"};
  Rows<DaotaiProItemUI> proList{this, "proList", 2};
  Nested<ShenTongBgInfo> shenTongBgInfo{this, "slots/view"};
  Button guijieBtn{this, "keys/guijieBtn", [this] { Open("GuiJiePanel"); }, "归劫"};
  Button lianxinBtn{this, "keys/lianxinBtn",
                    [this] {
                      Hide();  // that page comes back here
                      Open("XisuiPanel");
                    },
                    "炼心"};
  Button shenheBtn{this, "keys/shenheBtn", [this] { Open("ShenHePanel"); }, "神合"};
  Button chongzhiBtn{this, "keys/chongzhiBtn", &ShenTongPanel::OnXiSuiChongZhiClick, "洗髓重置"};
  Button lingwuBtn{this, "keys/lingwuBtn", &ShenTongPanel::OnLingWuClick, "领悟"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};

  Shared<CharacterData> character;
};

// The talents of a partner stand on his own sheet. This page and its items do nothing yet.
class TianFuPanel final : public OlderPanel<TianFuPanel> {
 private:
  Button closeBtn{this, "closeBtn", &TianFuPanel::Hide};
};

}  // namespace

// What has changed comes before these, and the pages redraw themselves then.

void LogicModel::STocShenTongShengJi(const TocShenTongShengJi&) {}

void LogicModel::STocShenTongDingZhiGuiJieIds(const TocShenTongDingZhiGuiJieIds& reply) {
  if (reply.isSuccess) MessageManger::Show(reply.opType == 0 ? "定制成功" : "操作成功");
}

void RegisterWombs() {
  MyLauncher::Add<ShenTongPanel>("ShenTongPanel", "神通");
  MyLauncher::Add<ShenTongLingWuPanel>("ShenTongLingWuPanel", "领悟神通");
  MyLauncher::Add<ShenTongSelectPanel>("ShenTongSelectPanel", "选择神通");
  MyLauncher::Add<ShenTongSkillInfoDescPanel>("ShenTongSkillInfoDescPanel", "神胎");
  MyLauncher::Add<DaoTaiShenTongPanel>("DaoTaiDingZhiPanel", "定制");
  MyLauncher::Add<TianFuPanel>("TianFuPanel", "天赋");
  Answers<TocDaoLvSpecialOP>::On({ComprehendAny, ComprehendChosen},
                                 [](const TocDaoLvSpecialOP&) { MessageManger::Show("领悟成功"); });
  Answers<TocDaoLvSpecialOP>::On({RaiseStar},
                                 [](const TocDaoLvSpecialOP&) { MessageManger::Show("吸收成功"); });
}
