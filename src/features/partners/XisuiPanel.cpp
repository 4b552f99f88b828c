#include <fmt/format.h>

#include "config/character.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "engine/Schedule.h"
#include "features/partners/XiSuiSaiXuanPanel.h"
#include "features/partners/partners.h"
#include "features/skills/DaotaiProItemUI.h"
#include "player/CharacterData.h"
#include "protocol/partner.h"
#include "rules/goods.h"
#include "rules/partneraptitudes.h"
#include "spare/localdb/PlayerInfoManager.h"
#include "ui/BaseUI.h"
#include "ui/CommonDutiaoManager.h"
#include "ui/Series.h"
#include "ui/SureDialoguePanel.h"
#include "ui/grades.h"
#include "ui/screen.h"

namespace {

using Aptitudes::washesAtOnce, Goods::marrowPill;
constexpr char acceptQuestion[] = "XiSuiTiHuan";  // asks whether to accept the new values

int Pills() {
  return Player().ComputeInventoryNum(marrowPill, &Player().daojuItemList);
}

bool IsAnswerDue() {
  return Model().Awaits<GameServerMessage::TosShenTongLianXin>() ||
         Model().Awaits<GameServerMessage::TosShenTongLianXinConfirm>();
}

// The page where the player rerolls the values of a partner's aptitudes (xisui).
class XisuiPanel final : public SinglePanel<XisuiPanel, BaseUI> {
 public:
  void OnWashed(const GameServerMessage::TocShenTongLianXin& reply);
  void OnAccepted(int charIndex);
  void OnTihuanBtnClick();
  void EndCountdown();
  void OnRefused() {
    EndCountdown();
    GoOn();
  }
  void DealXiSuiEvent(int xisuiTimes);

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Characters, PlayerChange::Bag}); }
  void OnShow(Any param1, Any, Args args) override;
  void OnUpdateShow(Any, Args) override;
  void OnHide(Any) override {
    EndCountdown();
    nextWash.Stop();
  }

  std::string GetZizhiDuibi() const;
  std::string GetQualityText() const;
  // daotaiFanhuiLingqi counts the washes that are free for this partner.
  bool CanPay(int times) const {
    return Pills() >= times || character->daotaiFanhuiLingqi >= times;
  }
  std::string WhyNoPill(int times) const {
    if (!character) return "请先选择道侣";
    if (CanPay(times)) return "";
    return times == 1 ? "洗髓丹不足，无法洗髓"
                      : fmt::format("高级洗髓需要{}个洗髓丹方可操作", washesAtOnce);
  }
  bool Wash(int times);
  void OnSetBtnClick();
  void OnCloseBtnClick();

  // --- Automatic washing ---
  void HideCallBack(const WashPlan& wanted);
  bool GetZiDong() const { return !plan.targets.empty(); }  // whether the page washes by itself
  bool WillWashAgain() const {
    return GetZiDong() && plan.xisuiTimes > 0 && CanPay(plan.xisuiType);
  }
  void GoOn();
  void OnUpdate() {
    if (!Wash(plan.xisuiType)) return;
    if (--plan.xisuiTimes == 0) MessageManger::Show("自动洗髓结束");
  }
  void StopWashing() {
    EndCountdown();
    nextWash.Stop();
    plan = {};
  }
  bool AreTargetsMet() const;
  void CountDown(int seconds);
  void OnAnswered(Series::End end);

  Image photo{this, "photo"};
  Label nameText{this, "nameText"};
  Label costText{this, "costText"};
  Label zizhiText{this, "zizhiText"};
  Label qualityText{this, "qualityText"};
  Rows<DaotaiXIsuiProItemUI> proList{this, "list"};
  Button xisuiBtn{this, "keys/xisuiBtn", [this] { Wash(1); }, "洗髓",
                  [this] { return WhyNoPill(1); }};
  Button gaojiXisuiBtn{this, "keys/gaojiXisuiBtn", [this] { Wash(washesAtOnce); }, "洗髓十次",
                       [this] { return WhyNoPill(washesAtOnce); }};
  Button tihuanBtn{this, "keys/tihuanBtn", &XisuiPanel::OnTihuanBtnClick, "替换"};
  Button setBtn{this, "setBtn", &XisuiPanel::OnSetBtnClick, "自动洗髓"};
  Button backBtn{this, "backBtn", &XisuiPanel::OnCloseBtnClick};

  Shared<CharacterData> character;
  std::vector<int> newProArray;  // the values of the last reroll, until the player accepts them
  bool isUnseen = false;         // they came while the page was closed
  WashPlan plan;                 // has no targets unless the page rerolls automatically
  Delay nextWash, countdown;
  // The partner's aptitudes and their values at the time when newProArray came.
  std::vector<const PassiveSkillData*> oldKinds;
  std::vector<int> oldValues;
  Series asking{this, &XisuiPanel::OnAnswered};
};

// Opens the page for the partner `param1`.
void XisuiPanel::OnShow(Any param1, Any, Args args) {
  StopWashing();
  const auto partner = Param<Shared<CharacterData>>(param1);
  // Values that came while the page was closed are kept, because the player has paid for them. They
  // are void if the partner has got other aptitudes since then, or if his values were set back.
  const bool hasUnseen = isUnseen && partner == character && partner->daotaiProIds == oldKinds &&
                         partner->daotaiProNums == oldValues;
  if (!hasUnseen) newProArray.clear();
  isUnseen = false;
  character = partner;
  OnUpdateShow({}, args);
}

// On this page, pills give a partner's aptitudes new values ("washing", 洗髓), which the player can
// accept. Shows the present values beside the new ones.
void XisuiPanel::OnUpdateShow(Any, Args) {
  if (!character) return;
  photo.SetPicture(fmt::format("head {} {}", character->config->quality, character->name));
  nameText.SetText(TextManager::SetQualityColor(character->name, character->config->quality));
  // daotaiFanhuiLingqi is the number of free washes, and daotaiLingqi counts the washes so far.
  costText.SetText("需要：洗髓丹x1（当前拥有{}个）\n返回洗髓值：{}\n洗髓值：{}", Pills(),
                   character->daotaiFanhuiLingqi, character->daotaiLingqi);
  zizhiText.SetText(GetZizhiDuibi());
  qualityText.SetText(GetQualityText());
  size_t place = 0;
  proList.Fill(character->daotaiProIds, [&](DaotaiXIsuiProItemUI& row, const auto* kind) {
    const int now = character->daotaiProNums.at(place);
    row.SetInfo(*kind, now, newProArray.empty() ? now : newProArray.at(place));
    ++place;
  });
  tihuanBtn.SetEnabled(!newProArray.empty());
  setBtn.SetText(WillWashAgain() ? fmt::format("自动 {}", plan.xisuiTimes) : "自动洗髓");
}

// Returns how much the new values are better or worse than the present ones, all in all.
std::string XisuiPanel::GetZizhiDuibi() const {
  if (newProArray.empty()) return TextManager::SetColor("总体资质提升：0.00%", ColorMySelf::Green);
  double change = 0;  // the sum of all changes, each as a part of the aptitude's highest value
  for (size_t i = 0; i < newProArray.size(); ++i)
    if (const int highest = character->daotaiProIds[i]->value2; highest > 0)
      change += double(newProArray[i] - character->daotaiProNums[i]) / highest;
  const std::string percent = fmt::format("{:.3f}%", change * 100);
  return change < 0 ? TextManager::SetRedColor("总体资质降低：" + percent)
                    : TextManager::SetColor("总体资质提升：" + percent, ColorMySelf::Green);
}

std::string XisuiPanel::GetQualityText() const {
  const int zizhi = character->GetZizhiValue();
  const Rung& grade = Ladder(daoxinQualities).At(zizhi);
  return TextManager::SetColor(fmt::format("总资质：{}%，品质：{}", zizhi / 100, grade.name),
                               grade.color);
}

// Requests new values for the partner's aptitudes. Returns false if that isn't possible now.
bool XisuiPanel::Wash(int times) {
  if (!character || IsAnswerDue()) return false;
  if (!CanPay(times)) {
    MessageManger::Show(WhyNoPill(times));
    return false;
  }
  EndCountdown();
  asking.Await(Model().CTosShenTongLianXin(character->index, times));
  return true;
}

void XisuiPanel::OnTihuanBtnClick() {
  EndCountdown();
  if (newProArray.empty() || IsAnswerDue()) return;
  asking.Await(Model().CTosShenTongLianXinConfirm(character->index));
}

// Shows the new values. If the page washes by itself, it then accepts them or washes again.
void XisuiPanel::OnWashed(const GameServerMessage::TocShenTongLianXin& reply) {
  if (!character || character->index != reply.charIndex ||
      reply.values.size() != character->daotaiProIds.size())
    return;
  newProArray = reply.values;
  oldKinds = character->daotaiProIds;
  oldValues = character->daotaiProNums;
  // A closed page shows the values when it's opened again, and doesn't go on washing by itself.
  isUnseen = !IsShown();
  if (isUnseen) return;
  UpdateShow();
  if (!GetZiDong()) return;
  if (!AreTargetsMet()) return GoOn();
  if (plan.tihuanDelay > 0)
    CountDown(plan.tihuanDelay);
  else
    OnTihuanBtnClick();
}

void XisuiPanel::OnAccepted(int charIndex) {
  if (!character || character->index != charIndex) return;
  newProArray.clear();
  UpdateShow();
  GoOn();
}

// Rolls new values for the partner's aptitudes in the offline version, which has no server.
void XisuiPanel::DealXiSuiEvent(int xisuiTimes) {
  if (!character) return;
  // The free washes, which the partner gets by a reset, are used first. Then each costs a pill.
  if (character->daotaiFanhuiLingqi >= xisuiTimes)
    character->daotaiFanhuiLingqi -= xisuiTimes;
  else if (PlayerInfoManager::Instance().InventoryCost(marrowPill, xisuiTimes))
    character->AddDaotaiExp(Aptitudes::expPerPill * xisuiTimes);
  else
    return MessageManger::Show(fmt::format("洗髓丹少于{}个，无法操作", xisuiTimes));
  character->daotaiLingqi += xisuiTimes;
  newProArray = character->ShenTongRndProNumValue(xisuiTimes);
  UpdateShow();
}

void XisuiPanel::OnCloseBtnClick() {
  const Shared<CharacterData> partner = character;
  Hide();
  if (partner) MyLauncher::BaseCreatorShow("ShenTongPanel", partner);
}

// --- Automatic washing ---

void XisuiPanel::OnSetBtnClick() {
  if (!character) return;
  StopWashing();
  XiSuiSaiXuanPanel::Instance().Show(character->daotaiProIds, {this, &XisuiPanel::HideCallBack});
}

void XisuiPanel::HideCallBack(const WashPlan& wanted) {
  if (wanted.targets.empty()) return MessageManger::Show("尚未勾选洗髓属性");
  plan = wanted;
  MessageManger::Show(fmt::format("开启自动洗髓，每{:.1f}一次", plan.xisuiDelay));
  if (const std::string why = WhyNoPill(plan.xisuiType); !why.empty())
    return MessageManger::Show(why);
  GoOn();
}

void XisuiPanel::GoOn() {
  nextWash.Stop();
  if (WillWashAgain() && IsShown())
    nextWash = After(plan.xisuiDelay, {this, &XisuiPanel::OnUpdate});
}

// If a request was refused or its reply was lost, stops the automatic rerolling.
void XisuiPanel::OnAnswered(Series::End end) {
  // After a lost reply, the server may have other new values than this page.
  if (end == Series::End::Unanswered) {
    newProArray.clear();
    UpdateShow();
  }
  const bool hasFailed = end == Series::End::Unanswered || end == Series::End::Refused;
  if (!hasFailed || !GetZiDong()) return;
  StopWashing();
  MessageManger::Show("自动洗髓中断");
  UpdateShow();
}

// Returns whether the new values are as good as the player wants them.
bool XisuiPanel::AreTargetsMet() const {
  return std::ranges::all_of(plan.targets, [this](const auto& entry) {
    const auto& [index, target] = entry;
    const auto place = size_t(index);
    return place < newProArray.size() &&
           target.IsMet(character->daotaiProNums[place], newProArray[place]);
  });
}

// Accepts the new values after some seconds, in which the player can refuse them. The question is
// shown again each second, with the time that is left.
void XisuiPanel::CountDown(int seconds) {
  if (seconds <= 0) return OnTihuanBtnClick();
  std::vector<std::string> changes;
  for (size_t i = 0; i < newProArray.size(); ++i) {
    const PassiveSkillData& kind = *character->daotaiProIds[i];
    const int change = newProArray[i] - character->daotaiProNums[i];
    changes.push_back(kind.name + "：" + AptitudeText(kind, change));
  }
  const std::string text =
      fmt::format("替换后属性增减值：{}\n替换等待：{}", fmt::join(changes, "、"), seconds);
  SureDialoguePanel::Show("洗髓替换", text, acceptQuestion, {.parama = seconds});
  countdown = After(1, {this, [this, seconds] { CountDown(seconds - 1); }});
}

void XisuiPanel::EndCountdown() {
  countdown.Stop();
  if (SureDialoguePanel::Asks(acceptQuestion)) SureDialoguePanel::Instance().Hide();
}

}  // namespace

void LogicModel::STocShenTongLianXin(const GameServerMessage::TocShenTongLianXin& reply) {
  if (reply.bSuccess && XisuiPanel::_instance) XisuiPanel::_instance->OnWashed(reply);
}

void LogicModel::STocShenTongLianXinConfirm(
    const GameServerMessage::TocShenTongLianXinConfirm& reply) {
  if (reply.bSuccess && XisuiPanel::_instance) XisuiPanel::_instance->OnAccepted(reply.charIndex);
}

// Registers the pages for washing, and the question whether to accept the washed values.
void RegisterMarrowWashing() {
  MyLauncher::Add<XisuiPanel>("XisuiPanel", "洗髓");
  MyLauncher::Add<XiSuiSaiXuanPanel>("XiSuiSaiXuanPanel", "自动洗髓");
  // Runs when a progress bar for washing is full. Nothing opens this bar yet.
  CommonDutiaoManager::AddEvent(DUtiaoType::Xisui, [](int times) {
    constexpr int withoutToast = 0;
    XisuiPanel::Instance().DealXiSuiEvent(std::max(1, times));
    PlayerInfoManager::Instance().SaveData(withoutToast);
  });
  SureDialoguePanel::AddAction(
      acceptQuestion,
      [] {
        if (XisuiPanel::_instance) XisuiPanel::_instance->OnTihuanBtnClick();
      },
      [](const Question&) {
        if (XisuiPanel::_instance) XisuiPanel::_instance->OnRefused();
      });
}
