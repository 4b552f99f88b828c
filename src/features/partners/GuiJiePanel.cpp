#include <set>

#include "config/character.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/typed.h"
#include "features/partners/partners.h"
#include "features/treasures/FaBaoSkillSetPanel.h"
#include "player/CharacterData.h"
#include "protocol/partner.h"
#include "rules/goods.h"
#include "rules/partneraptitudes.h"
#include "rules/wombs.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/Series.h"
#include "ui/SureDialoguePanel.h"
#include "ui/grades.h"
#include "ui/screen.h"

namespace {

// An aptitude of a partner. The level of his dao womb (daotai), `womb`, multiplies its value.
class GuijieItemUI final : public Component {
 public:
  void SetInfo(const PassiveSkillData& kind, int value, int womb) {
    title.SetText(kind.name);
    number.SetText(AptitudeText(kind, int64_t{value} * womb));
  }

 private:
  Label title{this, "title"};
  Label number{this, "value"};
};

// The page where the player rerolls a partner's aptitudes. This kind of reroll is called guijie.
class GuiJiePanel final : public SinglePanel<GuiJiePanel, BaseUI> {
 public:
  void OnRolled(const GameServerMessage::TocNewShenTongGuiJie& reply);
  void OnAccepted(int charIndex) {
    if (character && character->index == charIndex) Forget();
  }
  void DealGuiJie();

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Characters, PlayerChange::Bag}); }
  void OnShow(Any param1, Any, Args args) override;
  void OnUpdateShow(Any, Args) override;
  void OnHide(Any) override { tiaomuCount = 0; }

  void ShowAptitudes();
  void FitBoxes(size_t rows) const;
  size_t GoodCount() const;
  std::string WhyNoPills(int needed, const char* consequence = "") const;
  void OnGuiJieBtnClick();
  void Roll() {
    asking.Await(Model().CTosNewShenTongGuiJie(character->index, /*toNextGrade=*/false).ShowMask());
  }
  void RollUntilNextGrade() {
    asking.Await(Model().CTosNewShenTongGuiJie(character->index, /*toNextGrade=*/true).ShowMask());
  }
  void Forget();
  void OnTiHuanBtnClick();
  void DealTiHuan() {
    if (!newIdArray.empty())
      asking.Await(Model().CTosShenTongGuiJieConfirm(character->index).ShowMask());
  }
  void OnshengjiBtnClick();
  void OnShaiXuanBtnClick() {
    FaBaoSkillSetPanel::Instance().Show(wanted, "神通筛选", {Aptitudes::pool},
                                        {this, &GuiJiePanel::SetSaiXuanTiaoMuCount});
  }
  // After a lost reply, the server may have other new aptitudes than this panel.
  void OnAnswered(Series::End end) {
    if (end == Series::End::Unanswered) Forget();
  }
  void SetSaiXuanTiaoMuCount(const std::string& typed) {
    constexpr int most = 8;  // aptitudes of a partner
    tiaomuCount = std::clamp(ReadWhole(typed).value_or(most), 1, most);
  }

  Label nameText{this, "nameText"};
  Label gradeText{this, "gradeText"};
  Label costText{this, "costText"};
  Group nowBox{this, "now"}, newBox{this, "new"};
  Rows<GuijieItemUI> proList01{this, "now/list"};
  Rows<GuijieItemUI> proList02{this, "new/list"};
  Label nothingText{this, "new/nothing"};
  Button guijieBtn{this, "keys/guijieBtn", &GuiJiePanel::OnGuiJieBtnClick, "归劫",
                   [this] { return WhyNoPills(1, "，无法归劫"); }};
  Button tihuanBtn{this, "keys/tihuanBtn", &GuiJiePanel::OnTiHuanBtnClick, "替换"};
  Button shengjiBtn{this, "more/shengjiBtn", &GuiJiePanel::OnshengjiBtnClick, "归劫升级",
                    [this] { return WhyNoPills(character ? GuijieLeft(*character) : 0); }};
  Button dingzhiBtn{
      this, "more/dingzhiBtn",
      [this] { MyLauncher::BaseCreatorShow("DaoTaiDingZhiPanel", character); }, "定制",
      [this] {
        const int first = Womb::gradesWithChoice[0];
        return character && character->daotaiGuijieLv >= first
                   ? ""
                   : fmt::format("道胎等级低于{}，无法定制", Ladder(guijieNames).At(first).name);
      }};
  Button shaixuanBtn{this, "more/shaixuanBtn", &GuiJiePanel::OnShaiXuanBtnClick, "筛选"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};

  Shared<CharacterData> character;
  std::vector<int> newIdArray, newProArray;  // the ids and values of the last roll
  Shared<WantedResults> wanted =
      std::make_shared<WantedResults>(WantedResults{.type = SaiXuanType::ShenTong});
  // If the last roll has brought at least this many aptitudes, the player must confirm a new roll.
  // 0 means that he hasn't chosen a number, and GoodCount returns the usual one.
  int tiaomuCount = 0;
  Series asking{this, &GuiJiePanel::OnAnswered};
};

void GuiJiePanel::OnShow(Any param1, Any, Args args) {
  newIdArray.clear();
  newProArray.clear();
  character = Param<Shared<CharacterData>>(param1);
  OnUpdateShow({}, args);
}

// On this page, the player rolls new aptitudes for a partner. Each roll costs a pill.
void GuiJiePanel::OnUpdateShow(Any, Args) {
  if (!character) return;
  nameText.SetText(TextManager::SetQualityColor(character->name, character->config->quality));
  gradeText.SetText("{}（{}）", Ladder(guijieNames).Name(character->daotaiGuijieLv),
                    GuijieProgress(*character));
  costText.SetText("消耗：归劫丹x1（当前拥有{}个）",
                   Player().ComputeInventoryNum(Goods::returnPill));
  ShowAptitudes();
  shengjiBtn.SetActive(character->daotaiGuijieLv < Aptitudes::topGrade);
}

// Shows the partner's aptitudes beside those of the last roll, which the player can accept.
void GuiJiePanel::ShowAptitudes() {
  struct Aptitude {
    const PassiveSkillData* kind;
    int value;
  };
  std::vector<Aptitude> now, rolled;
  for (size_t i = 0; i < character->daotaiProIds.size(); ++i)
    now.push_back({character->daotaiProIds[i], character->daotaiProNums.at(i)});
  for (size_t i = 0; i < newIdArray.size(); ++i)
    if (const PassiveSkillData* kind = Tables().passiveSkillData.Find(newIdArray[i]))
      rolled.push_back({kind, newProArray[i]});

  const auto fillRow = [this](GuijieItemUI& row, const Aptitude& aptitude) {
    row.SetInfo(*aptitude.kind, aptitude.value, character->daotaiLv);
  };
  proList01.Fill(now, fillRow);
  proList02.Fill(rolled, fillRow);
  nothingText.SetActive(rolled.empty());
  tihuanBtn.SetEnabled(!rolled.empty());
  FitBoxes(std::max(now.size(), rolled.size()));
}

// Makes the boxes around both lists high enough for this number of rows.
void GuiJiePanel::FitBoxes(size_t rows) const {
  constexpr float width = 288, aboveAndBelow = 76, perRow = 42;
  const float height = aboveAndBelow + perRow * float(rows);
  for (const Group* box : {&nowBox, &newBox}) box->SetSize({width, height});
}

// Returns how many aptitudes make a roll so good that the player must confirm before the next one
// replaces it. Each roll brings at least as many as the partner's grade, so only more are good.
size_t GuiJiePanel::GoodCount() const {
  constexpr int usual = 6;
  return size_t(tiaomuCount ? tiaomuCount : std::max(usual, character->daotaiGuijieLv + 1));
}

// Returns why the player can't pay these pills, or "". `consequence` is added if he has too few.
std::string GuiJiePanel::WhyNoPills(int needed, const char* consequence) const {
  if (!character) return "请先选择道侣";
  return Cost().Item(Goods::returnPill, needed).Lack(std::string("{}不足") + consequence);
}

// Rolls new aptitudes in place of those of the last roll. If that roll brought many, asks first.
void GuiJiePanel::OnGuiJieBtnClick() {
  if (newIdArray.size() < GoodCount()) return DealGuiJie();
  // The player can switch this question off, separately for the usual number of aptitudes and for
  // a number that he has chosen himself (tiaomuCount).
  const char* dontAsk = tiaomuCount ? "checkLogin_tihuan_tiaomu02" : "checkLogin_tihuan_tiaomu01";
  SureDialoguePanel::ShowCheckLoginAction(
      "神通归劫", fmt::format("当前有{}条属性条目，确定归劫吗？", newIdArray.size()), dontAsk,
      {this, &GuiJiePanel::DealGuiJie});
}

// Rolls new aptitudes, but asks first if the last roll has brought one that the player looks for.
void GuiJiePanel::DealGuiJie() {
  if (!character) return;
  if (wanted->list_SkillID.empty() || newIdArray.empty()) return Roll();
  // Aptitudes that the player has fixed don't count, because the next roll brings them again.
  const std::vector<int>& fixed = character->daotaiDingZhiIds;
  std::set<int> atRisk;
  for (size_t i = 0; i < newIdArray.size(); ++i) {
    const bool isFixed = i < fixed.size() && fixed[i] == newIdArray[i];
    if (!isFixed) atRisk.insert(newIdArray[i]);
  }
  wanted->Check(atRisk,
                {"当前属性满足您筛选的所有条件,是否仍继续归劫？",
                 "当前属性有筛选属性《{}》,是否仍继续归劫？"},
                {this, &GuiJiePanel::Roll});
}

void GuiJiePanel::OnTiHuanBtnClick() {
  if (newIdArray.empty()) return;
  if (newIdArray.size() >= character->daotaiProIds.size()) return DealTiHuan();
  SureDialoguePanel::Show("神通归劫", "你现有的属性条目比要替换的属性条目更多，确定替换吗？",
                          {this, &GuiJiePanel::DealTiHuan});
}

// Asks whether to roll aptitudes until the partner reaches the next grade.
void GuiJiePanel::OnshengjiBtnClick() {
  SureDialoguePanel::Show(
      "归劫升级",
      fmt::format("你当前的道胎归劫等级是{},{}，是否愿意消耗同样数量的归劫丹直接升级到下一级道胎等"
                  "级？",
                  Ladder(guijieNames).Name(character->daotaiGuijieLv), GuijieProgress(*character)),
      {this, &GuiJiePanel::RollUntilNextGrade});
}

// Shows the rolled aptitudes, which the player can accept.
void GuiJiePanel::OnRolled(const GameServerMessage::TocNewShenTongGuiJie& reply) {
  // Until the reply came, the player may have gone to another partner or page.
  const bool isForShown = character && character->index == reply.charIndex && IsShown();
  if (!isForShown || reply.ids.size() != reply.values.size()) return;
  newIdArray = reply.ids;
  newProArray = reply.values;
  UpdateShow();
}

void GuiJiePanel::Forget() {
  newIdArray.clear();
  newProArray.clear();
  UpdateShow();
}

}  // namespace

void LogicModel::STocNewShenTongGuiJie(const GameServerMessage::TocNewShenTongGuiJie& reply) {
  if (!reply.bSuccess) return;
  if (GuiJiePanel::_instance) GuiJiePanel::_instance->OnRolled(reply);
  if (reply.shengjiFlag) MessageManger::Show("升级成功");
}

void LogicModel::STocShenTongGuiJieConfirm(
    const GameServerMessage::TocShenTongGuiJieConfirm& reply) {
  if (reply.bSuccess && GuiJiePanel::_instance) GuiJiePanel::_instance->OnAccepted(reply.charIndex);
}

void RegisterAptitudeRolls() {
  MyLauncher::Add<GuiJiePanel>("GuiJiePanel", "归劫");
  SureDialoguePanel::AddAction("SureGuiJie", [] {
    if (GuiJiePanel::_instance) GuiJiePanel::_instance->DealGuiJie();
  });
}
