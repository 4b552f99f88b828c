#include "config/NetManager.h"
#include "config/cultivationrows.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "features/skills/skills.h"
#include "player/CharacterData.h"
#include "player/records/artsrecords.h"
#include "player/state/Find.h"
#include "protocol/arts.h"
#include "protocol/friends.h"
#include "rules/masters.h"
#include "rules/quality.h"
#include "rules/realms.h"
#include "ui/BaseUI.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/WindowDialogueData.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr const char* masters[masterCount] = {"独孤求败", "七仙女", "何仙姑", "吕洞宾", "多宝道人"};

int AdviceOf(int master) {
  const int advice[] = {Player().qishu01times, Player().qishu02times, Player().qishu03times,
                        Player().qishu04times, Player().qishu05times};
  return master >= 1 && master <= masterCount ? advice[master - 1] : 0;
}

// The dialog where the player exchanges advice (指点) from a master for advice from a better one.
class ZhiDianDuiHuanPanel final : public BaseUI {
 private:
  void OnCreate() override { InputField.OnChange({this, &ZhiDianDuiHuanPanel::OnTyped}); }
  // `param1` says how much advice the player can exchange, and `param2` from which master it is.
  void OnShow(Any param1, Any param2, Args) override {
    times = Param<int>(param1);
    kind = Param<CmdQiShuDuiHuanType>(param2, VQQiShuDuiHuanTYPE_1To2);
    title.SetText("{0}指点兑换：\n花费{2}次{0}指点可以兑换1次{1}指点。", LesserMaster(),
                  BetterMaster(), adviceForBetter);
    currentTitle.SetText("当前{}指点：{}次", LesserMaster(), times);
    SetCount(1);
  }

  // The kinds of exchange are numbered from 1 (VQQiShuDuiHuanTYPE_1To2), but `masters` from 0.
  const char* LesserMaster() const { return masters[size_t(kind) - 1]; }
  const char* BetterMaster() const { return masters[size_t(kind)]; }
  int Most() const { return times < 100'000 ? times / adviceForBetter : 9999; }
  void SetCount(int count) {
    InputField.SetText(std::to_string(count));
    ShowCost(count);
  }
  void ShowCost(int count) {
    cost.SetText("兑换次数：{}\n需要{}指点次数{}次", count, LesserMaster(),
                 int64_t{count} * adviceForBetter);
  }

  // Corrects a number that is too low or too high. Ignores a text that isn't a number, because the
  // player may still be typing.
  void OnTyped(const std::string& typed) {
    const auto count = ReadWhole(typed);
    if (!count) return;
    const int allowed = std::clamp(*count, 1, std::max(Most(), 1));
    if (allowed != *count)
      SetCount(allowed);
    else
      ShowCost(allowed);
  }
  void Step(int by) {
    const auto count = ReadWhole(InputField.GetText());
    if (count && *count + by > 0) SetCount(std::min(*count + by, Most()));
  }
  void OnSureClick() {
    const auto count = ReadWhole(InputField.GetText());
    if (!count) return;
    if (*count < 1 || *count > times / adviceForBetter) return MessageManger::Show("参数异常");
    Model().CTosQiShuDuiHuan(kind, *count).ShowMask();
    Hide();
  }

  Label title{this, "title"};
  Label currentTitle{this, "currentTitle"};
  Input InputField{this, "InputField"};
  Button jiantimessBtn{this, "steps/jiantimessBtn", [this] { Step(-100); }, "-100"};
  Button jiantimesBtn{this, "steps/jiantimesBtn", [this] { Step(-10); }, "-10"};
  Button jianBtn{this, "steps/jianBtn", [this] { Step(-1); }, "-1"};
  Button addBtn{this, "steps/addBtn", [this] { Step(1); }, "+1"};
  Button addtimesBtn{this, "steps/addtimesBtn", [this] { Step(10); }, "+10"};
  Button addtimessBtn{this, "steps/addtimessBtn", [this] { Step(100); }, "+100"};
  Label cost{this, "times"};
  Button sureBtn{this, "sureBtn", &ZhiDianDuiHuanPanel::OnSureClick, "兑换"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  int times = 0;
  CmdQiShuDuiHuanType kind = VQQiShuDuiHuanTYPE_1To2;
};

// A strange art (qishu), and what its next level requires.
class QiShuItemUI final : public Component {
 public:
  void SetInfo(const QiShuItem* art) {
    qishuItem = art;
    const ::QiShuData& row = Tables().qiShuData[art->id];
    nameText.SetText("{}Lv{}", row.name, Level());
    icon.SetItem(row.name, Quality::Orange);
    descText.SetText("升级条件：{}\n奇术效果：{}{}+{}", Condition(row), TargetOf(row),
                     Effect(row).desc, AmountOf(Effect(row)));
  }

 private:
  static const PassiveSkillData& Effect(const ::QiShuData& row) {
    return Tables().passiveSkillData[row.passiveSkillId];
  }
  int Level() const { return std::max(qishuItem->lv, 1); }

  std::string Condition(const ::QiShuData& row) const {
    const QiShuUpGradeData* level = Tables().qiShuUpGradeData.Find(Level());
    if (!level) return "已经达到等级上限";
    return row.upgradeType == 1 ? level->desc01 : level->desc02;
  }

  static std::string TargetOf(const ::QiShuData& row) {
    if (row.id == 1012 || row.id == 1021) return "所有上阵角色";
    if (row.id == hiddenGates) return "";
    constexpr const char* targets[] = {"所有道侣", "主角", "主战道侣", "辅战道侣"};
    return row.pos >= 0 && row.pos < std::ssize(targets) ? targets[row.pos]
                                                         : fmt::format("{}号位", row.pos);
  }

  std::string AmountOf(const PassiveSkillData& effect) const {
    if (effect.units <= 1) return std::to_string(effect.value1 * Level());
    return fmt::format("{}%", Level() * (effect.value1 * 100 / 1000));
  }

  // Returns why the player can't raise this art, or an empty text. He pays with advice (指点) from
  // masters, and his spirit root (灵根) limits the level.
  std::string WhyNoUpgrade() const {
    if (!qishuItem) return "";  // the panel isn't filled yet
    const QiShuUpGradeData* level = Tables().qiShuUpGradeData.Find(Level());
    if (Level() >= lastLevelOfArt || !level) return "已经达到等级上限，无法再升级";
    const LingGenData* root = Tables().lingGenData.Find(Player().linggenLv);
    if (Level() >= artLevelsPerRoot * (root ? root->lv : 0))
      return "你已达到当前灵根奇术上限，请突破后再来";
    for (const auto& [master, count] : level->PriceOf(Tables().qiShuData[qishuItem->id]))
      if (AdviceOf(master) < count) return "指点不够，无法领悟";
    return "";
  }

  Image icon{this, "icon"};
  Label nameText{this, "name"};
  Label descText{this, "desc"};
  Button btn{this, "btn", [this] { Model().CTosQiShuShengJi(qishuItem->id).ShowMask(); }, "升级",
             &QiShuItemUI::WhyNoUpgrade};

  const QiShuItem* qishuItem = nullptr;
};

// One of the five masters whose advice upgrades the player's skills.
class MasterCell final : public Component {
 public:
  // Only the master whom the player can ask now has a red name, and a light behind him.
  void Show(int master) {
    const std::string name = masters[master - 1];
    const bool isPresent = Player().qishuIndex == master;
    icon.SetPicture("figure " + name);
    light.SetActive(isPresent);
    nameText.SetText(isPresent ? TextManager::SetRedColor(name) : name);
    times.SetText("{}次", AdviceOf(master));
    duihuanBtn.SetActive(master > 1);  // exchanges advice from the master before him
    number = master;
  }

 private:
  // Returns why the player can't exchange the previous master's advice for advice from this one.
  std::string WhyNoTrade() const {
    const int from = number - 1;
    return from > 0 && AdviceOf(from) < leastAdviceToTrade
               ? fmt::format("{}次数大于{}次，才可以兑换", masters[from - 1], leastAdviceToTrade)
               : "";
  }
  void OnDuiHuanBtnClick() {
    const int from = number - 1;
    if (from < 1) return;
    MyLauncher::BaseCreatorShow("ZhiDianDuiHuanPanel", AdviceOf(from), CmdQiShuDuiHuanType(from));
  }

  Image light{this, "light"};
  Image icon{this, "icon"};
  Label nameText{this, "name"};
  Label times{this, "times"};
  Button duihuanBtn{this, "duihuanBtn", &MasterCell::OnDuiHuanBtnClick, "兑换",
                    &MasterCell::WhyNoTrade};

  int number = 1;
};

// The panel where the player asks masters for advice, which upgrades his strange arts (qishu).
class QingJiaoPanel final : public SinglePanel<QingJiaoPanel> {
 public:
  // Shows the masters, what it costs to ask them for advice, and the player's strange arts.
  void UpdateShow() override {
    static_assert(masterCount == 5);
    cells.Fill(std::array{1, 2, 3, 4, 5}, &MasterCell::Show);
    // The button does the same for all players, but for immortals it sounds grander.
    timesBtn.SetText(Player().jingjieLevel > lastMortalRealm ? "超大力请教" : "大力请教");
    qingjiaoBtn.SetText("请教·{}万经验", PriceNow() / 10'000);
    std::vector<const QiShuItem*> arts;
    for (const auto [id, row] : Tables().qiShuData)
      if (const auto art = Find(Player().qiShuItem, id)) arts.push_back(art.get());
    noneText.SetActive(arts.empty());
    list.Fill(arts, &QiShuItemUI::SetInfo);
  }

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::StrangeArts, VQPROPTYPE_QISHU01TIMES, VQPROPTYPE_QISHU02TIMES,
              VQPROPTYPE_QISHU03TIMES, VQPROPTYPE_QISHU04TIMES, VQPROPTYPE_QISHU05TIMES,
              VQPROPTYPE_QISHUINDEX});
  }

  static int PriceNow() {
    return questionPrices[std::clamp(Player().qishuIndex, 1, masterCount) - 1];
  }
  static bool HasExp(int64_t price) {
    return Player().character01 && Player().character01->exp >= price;
  }
  static int PriceOfImmortal() {
    return NetManager::severPlatForm == SeverPlatForm::Iphone ? 500 : priceOfImmortalMaster;
  }
  static std::string WhyNoOfImmortal() {
    if (Player().qishuIndex == immortalMaster) return "吕洞宾就在眼前，直接请教便是";
    return Player().jingjieCurrentXiuwei < PriceOfImmortal() ? "修为不足，无法操作" : "";
  }
  void OnLvdongbinBtnClick() {
    SureDialoguePanel::Show(
        "请教吕洞宾", fmt::format("是否愿意消耗{}修为直接请教吕洞宾", PriceOfImmortal()),
        {this,
         [] { Model().CTosQiShuQingJiao(VQQiShuQingJiao_LvDongBin, /*times=*/1).ShowMask(); }});
  }

  void OnTimesBtnClick() {
    MyLauncher::BaseCreatorShow(
        "WindowDiloagueSlider",
        WindowDialogueData{"大力请教", "请滑动进度条，选择请教次数。", "请教", Consulting()});
  }

  Rows<MasterCell> cells{this, "masters", 5};
  Button lvdongbingBtn{this, "keys/lvdongbingBtn", &QingJiaoPanel::OnLvdongbinBtnClick,
                       "请教吕洞宾", WhyNoOfImmortal};
  Button qingjiaoBtn{
      this, "keys/qingjiaoBtn",
      [] { Model().CTosQiShuQingJiao(VQQiShuQingJiao_PuTong, /*times=*/1).ShowMask(); }, "",
      [] { return HasExp(PriceNow()) ? "" : "经验不足，无法请教"; }};
  Button timesBtn{this, "keys/timesBtn", &QingJiaoPanel::OnTimesBtnClick, "",
                  [] { return HasExp(priceOfAllMasters) ? "" : "经验不足，无法操作"; }};
  Label noneText{this, "noneText"};
  Rows<QiShuItemUI> list{this, "list"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

// Returns the message for a player who has asked a master (preIndex). If this master gave him
// advice, the player begins again with the first one. Otherwise he meets the next one.
std::string AdviceText(const TocQiShuQingJiao& reply) {
  const int asked = reply.preIndex;
  if (asked < 1 || asked > masterCount) return "";
  const std::string name = masters[asked - 1];
  const bool isLast = asked == masterCount;
  const bool gotAdvice = isLast || reply.afterIndex == 1;  // the last master always gives some
  if (!gotAdvice) return fmt::format("你没有得到指点，但是你遇到了 {} ", masters[asked]);
  const bool gotMuch = isLast && reply.isDuoBao;
  return gotMuch ? "福缘深厚，你得到了 " + name + " 的深入指点" : "你得到了 " + name + " 的指点";
}

}  // namespace

// Lets the player choose how often he asks all masters at once, which costs experience.
QuantityOffer Consulting() {
  const auto exp = [] { return Player().character01 ? Player().character01->exp : 0; };
  return {
      .most = exp() / priceOfAllMasters,
      .costLine =
          [](int times) {
            return fmt::format("请教:{}次，消耗:经验x{}", times,
                               ToolManager::NumShow(times * priceOfAllMasters));
          },
      .refusal =
          [=](int times) { return exp() < times * priceOfAllMasters ? "经验不足，无法操作" : ""; },
      .send = [](int times) { Model().CTosQiShuQingJiao(VQQiShuQingJiao_DaLi, times); }};
}

// Tells the player what his question to a master has brought.
void LogicModel::STocQiShuQingJiao(const TocQiShuQingJiao& reply) {
  if (!reply.bSuccess) return;
  std::string text;
  if (reply.type == VQQiShuQingJiao_LvDongBin)
    text = "福缘深厚，你遇见了 吕洞宾 ";
  else if (reply.type == VQQiShuQingJiao_PuTong)
    text = AdviceText(reply);
  else if (reply.type == VQQiShuQingJiao_DaLi)
    text = fmt::format("你花费{}经验，进行了{}次超级大力请教",
                       ToolManager::NumShow(reply.times * priceOfAllMasters), reply.times);
  if (!text.empty()) MessageManger::Show(text);
}

void LogicModel::STocQiShuShengJi(const TocQiShuShengJi& reply) {
  if (reply.bSuccess) MessageManger::Show("升级成功");
}

void LogicModel::STocTocQiShuDuiHuan(const TocQiShuDuiHuan& reply) {
  if (reply.bSuccess) MessageManger::Show("兑换成功！");
}

void RegisterStrangeArts() {
  MyLauncher::Add<QingJiaoPanel>("QingjiaoPanel", "奇术");
  MyLauncher::Add<ZhiDianDuiHuanPanel>("ZhiDianDuiHuanPanel", "兑换指点");
}
