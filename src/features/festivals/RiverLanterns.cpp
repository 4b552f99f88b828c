// A festival where players write wishes on lanterns and put them on a river.

#include "rules/riverlanterns.h"

#include "config/NetManager.h"
#include "config/calendar.h"
#include "config/item.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/typed.h"
#include "core/words.h"
#include "features/cultivation/Portrait.h"
#include "features/festivals/festivals.h"
#include "login/texts.h"
#include "net/IfDone.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "ui/CatchesUp.h"
#include "ui/Cost.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

using namespace LanternStep;

void NextStep() {
  Model().CtosChangeHeDengStep("").ShowMask();
}

// Shows the wish that a player has written on his lantern.
class PlayerJiYuPanel final : public SinglePanel<PlayerJiYuPanel> {
 public:
  using SinglePanel::Show;
  void Show(const std::string& name, const std::string& wish) {
    playerName.SetText(PlainText(name));
    desc.SetText(PlainText(wish));
    Show();
  }

 private:
  Label playerName{this, "playerName"};
  Label desc{this, "desc"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

// The dialog in which the player writes a wish on his lantern.
class JiYuPanel final : public SinglePanel<JiYuPanel> {
  void OnCreate() override {
    hint.SetText("一到{}个字，河神识字", Numeral(RiverLantern::longestWish));
  }
  // Writes the typed wish on the player's river lantern.
  void OnSureBtnClick() {
    const std::string& text = input.GetText();
    if (IsBlank(text)) return MessageManger::Show("字数长度不够");
    if (LengthOf(text) > RiverLantern::longestWish)
      return MessageManger::Show(fmt::format("字数大于{}，请修改", RiverLantern::longestWish));
    const std::string blocked = NetManager::_instance->CheckStringMingan(text);
    if (!blocked.empty()) return MessageManger::Show("包含敏感字 " + blocked + " 请重新输入");
    Model().CtosChangeHeDengStep(text).ShowMask().Then(
        {this, IfDone([this] { input.SetText(""); })});
    Hide();
  }

  Input input{this, "InputField", &JiYuPanel::OnSureBtnClick, "写下你的心愿"};
  Label hint{this, "hint"};
  Button sureBtn{this, "sureBtn", &JiYuPanel::OnSureBtnClick, "确定"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

// The dialog that asks before a step.
class ActivityDialogPanel final : public SinglePanel<ActivityDialogPanel> {
 public:
  using SinglePanel::Show;
  void Show(const std::string& title, const std::string& text,
            void (ActivityDialogPanel::*sure)()) {
    titleName.SetText(title);
    content.SetText(text);
    action = sure;
    Show();
  }

  void MakeLantern() {
    if (Player().hedengTime != 0) return MessageManger::Show("当前正在制作河灯");
    NextStep();
    Hide();
  }
  void FloatLantern() {
    if (Player().hedengIndex < Float)
      MessageManger::Show("请先完成前步操作");
    else
      NextStep();
    Hide();
  }

 private:
  void OnSureBtnClick() {
    if (action) (this->*action)();
  }

  Label titleName{this, "titleName"};
  Label content{this, "content"};
  Button cancelBtn{this, "keys/cancelBtn", [this] { Hide(); }, "取消"};
  Button sureBtn{this, "keys/sureBtn", &ActivityDialogPanel::OnSureBtnClick, "确定"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  void (ActivityDialogPanel::*action)() = nullptr;
};

std::string StepPrice() {
  return fmt::format("{}万金钱", RiverLantern::priceOfStep / 10'000);
}
std::string StepTime() {
  return Numeral(RiverLantern::secondsOfStep / 60) + "分钟";
}

// The page where the player makes his lantern step by step.
class HeDengTanChuangPanel final : public SinglePanel<HeDengTanChuangPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PropCouple::hedengIndex, PropCouple::hedengTime}); }
  void OnSecond() override { ShowTime(); }
  // Shows which part of the lantern the player makes in this step, and what it costs.
  void ShowWork(int step) {
    const char* work = step < Frame ? "制作托盘" : step < Finishing ? "制作河灯骨架" : "完善河灯";
    stepText.SetText("步骤({}/6){}", step, work);
    makeBtn.SetText("花费{}，{}{}", StepPrice(), StepTime(), work);
  }
  void ShowTime();
  static std::string WhyNoWork() {
    if (Player().hedengIndex >= Wish) return "河灯已经制作完成，请撰写寄语";
    // After the festival the player can finish his lantern, but not begin a new one.
    const bool isNew = Player().hedengIndex == Tray;
    if (isNew && !Period(RiverLantern::activity).IsOpen()) return "活动已结束";
    return Cost().Coin(RiverLantern::priceOfStep).Lack("{}不足无法操作");
  }

  Many<Image> icons{this, "icon01", 3};
  Label stepText{this, "stepText"};
  Group sliderBg{this, "sliderBg"};
  Bar slider{this, "sliderBg/Slider"};
  Label time{this, "sliderBg/time"};
  Button makeBtn{this, "makeBtn",
                 [] {
                   ActivityDialogPanel::Instance().Show(
                       "制作河灯",
                       fmt::format("是否愿意花费{}，等待{}进行此次操作", StepPrice(), StepTime()),
                       &ActivityDialogPanel::MakeLantern);
                 },
                 "", WhyNoWork};
  Button completeBtn{this, "completeBtn", [] { NextStep(); }, "完成"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

// Shows how far the player has made his river lantern, and what he does next.
void HeDengTanChuangPanel::UpdateShow() {
  const int step = Player().hedengIndex;
  // For each part of the lantern the player starts the work in one step, and ends it in the next.
  constexpr int parts = 3, stepsOfPart = 2;
  for (int part = 1; part <= parts; ++part) icons[part].SetActive(step >= stepsOfPart * part);
  if (step < Wish) {
    ShowWork(step);
  } else {
    // The lantern is made. The button has nothing left to do, so it only bears a greeting.
    makeBtn.SetText("新春佳节，合家团圆");
    stepText.SetText(step == Wish ? "步骤：请前往书写寄语" : "步骤：放河灯");
  }
  ShowTime();
}

// Shows how long the player has worked on this part of his lantern, or the button that begins it.
void HeDengTanChuangPanel::ShowTime() {
  const bool isUnderWay = Player().hedengTime != 0;
  const int passed = std::max(Main::_instance->GetCurrentTime() - Player().hedengTime, 0);
  const bool isDone = isUnderWay && passed > RiverLantern::secondsOfStep;
  makeBtn.SetActive(!isUnderWay);
  sliderBg.SetActive(isUnderWay);
  completeBtn.SetActive(isDone);
  if (!isUnderWay) return;
  slider.Set(passed, RiverLantern::secondsOfStep);
  time.SetText(isDone ? "制作完成"
                      : fmt::format("制作时间：{}/{}秒", passed, RiverLantern::secondsOfStep));
}

// A lantern of another player, which drifts across the page.
class HeDengItemUI final : public Component {
 public:
  // Shows the name of the lantern's owner, and lets it drift from the left edge to the right.
  void SetInfo(const std::string& owner, float seconds) {
    name = owner;
    text.SetText(PlainText(owner));
    constexpr float beside = 400;  // where the lantern can't be seen
    const float height = Object().GetPlacement().position.y;
    Object().SetPosition({-beside, height});
    MoveTo(Object(), {beside, height}, seconds).SetEase(Ease::Linear);
  }
  const std::string& Owner() const { return name; }

 private:
  Label text{this, "Text"};

  std::string name;
};

// The page with the river, where the player makes a lantern and writes a wish.
class HeDengQiFuPanel final : public SinglePanel<HeDengQiFuPanel>, public CatchesUp {
 public:
  void Show() override {
    SinglePanel::Show();
    SendLantern();
  }
  void UpdateShow() override {
    myhedeng.SetActive(Player().hedengIndex == Done);
    self.SetPicture("listener " + Portrait::LooksOfPlayer());
  }

  void SetWishes(const TocGetHeDengJiYuList& all) {
    dicstr.clear();
    for (size_t i = 0; i < std::min(all.names.size(), all.words.size()); ++i)
      dicstr.emplace(all.names[i], all.words[i]);  // of a player's wishes, keeps only the first
  }
  void SetWish(const std::string& name, const std::string& wish) { dicstr[name] = wish; }

 private:
  void OnCreate() override { UpdateOn({PropCouple::hedengIndex}); }
  void CatchUp() override { Model().CTosGetHeDengJiYuList(); }
  void OnFrame(float seconds) override {
    time += seconds;
    if (time > secondsToDrift) SendLantern();
  }
  void SendLantern();
  void ShowWishOf(const std::string& name) {
    if (const auto found = dicstr.find(name); found != dicstr.end())
      PlayerJiYuPanel::Instance().Show(name, found->second);
  }
  static std::string WhyUnmade() { return Player().hedengIndex > Wish ? "河灯已制作完成" : ""; }
  static std::string WhyUnwritten() {
    if (Player().hedengIndex < Wish) return "请先制作完河灯";
    return Player().hedengIndex >= Done ? "寄语已经填写完毕" : "";
  }
  static std::string WhyAshore() {
    if (Player().hedengIndex < Float) return "河灯尚未完成";
    return Player().hedengIndex >= Done ? "今天已经点燃过河灯" : "";
  }
  void OnThrowBtnClick() {
    ActivityDialogPanel::Instance().Show("河灯祈福", "点击确定将你制作的河灯放入河中，祈福平安！",
                                         &ActivityDialogPanel::FloatLantern);
  }

  static constexpr float secondsToDrift = 25;

  Nested<HeDengItemUI> drifting{this, "river/lantern"};
  Button wishOfOther{this, "river/lantern/Button", [this] { ShowWishOf(drifting->Owner()); }};
  Image self{this, "self"};  // the player, who watches the lanterns
  Group myhedeng{this, "myhedeng"};
  Image shadowImg{this, "myhedeng/shadowImg"};
  Button myHeDengBtn{this, "myhedeng/myHeDeng/Button", [this] { ShowWishOf(Player().playerName); }};
  Button makeBtn{this, "BtnList/makeBtn", [] { HeDengTanChuangPanel::Instance().Show(); }, "做河灯",
                 WhyUnmade};
  Button writeBtn{this, "BtnList/writeBtn", [] { JiYuPanel::Instance().Show(); }, "写寄语",
                  WhyUnwritten};
  Button throwBtn{this, "BtnList/throwBtn", &HeDengQiFuPanel::OnThrowBtnClick, "放河灯", WhyAshore};
  Button backBtn{this, "backBtn", [this] { Hide(); }};

  tsl::ordered_map<std::string, std::string> dicstr;  // the wishes by the names of their players
  float time = 0;                                     // how many seconds the lantern has drifted
};

// Lets the lantern of another player, chosen at random, drift down the river.
void HeDengQiFuPanel::SendLantern() {
  time = 0;
  std::vector<std::string> others;
  for (const auto& [name, wish] : dicstr)
    if (name != Player().playerName) others.push_back(name);
  drifting.SetActive(!others.empty());
  if (others.empty()) return;
  const int chosen = ToolManager::RandomRange(0, static_cast<int>(others.size()));
  drifting->SetInfo(others[static_cast<size_t>(chosen)], secondsToDrift);
}

// Tells the player what he gets for the lantern that he has put on the river.
void TellFloated(const std::vector<ItemInfo>& rewards) {
  if (!rewards.empty()) MessageManger::Show("祈福成功！");
  for (const ItemInfo& item : rewards)
    if (const Inventory* row = Tables().inventory.Find(item.id))
      MessageManger::Show(fmt::format("获得 {}x{}", row->name, item.count));
}

}  // namespace

// Gives the page the wishes of all players. Doesn't open it, because the player may have closed it.
void LogicModel::STocGetHeDengJiYuList(const TocGetHeDengJiYuList& reply) {
  HeDengQiFuPanel::Instance().SetWishes(reply);
}

// The player has worked on his river lantern, written his wish on it, or put it on the river.
void LogicModel::STocChangeHeDengStep(const TocChangeHeDengStep& reply) {
  if (!reply.isSuccess) return;
  if (HeDengTanChuangPanel::_instance) HeDengTanChuangPanel::_instance->UpdateShow();
  if (HeDengQiFuPanel::_instance) HeDengQiFuPanel::_instance->UpdateShow();
  if (reply.preStep >= Done) return;  // the lantern was already on the river
  const bool hasWritten = !reply.word.empty();
  // In the step Float, the player can change his wish before he puts the lantern on the river.
  const bool hasFloated = reply.preStep == Float && !hasWritten;
  if (hasFloated) return TellFloated(reply.itemRewards);
  if (hasWritten && HeDengQiFuPanel::_instance)
    HeDengQiFuPanel::_instance->SetWish(Player().playerName, reply.word);
  MessageManger::Show("操作成功！");
}

void RegisterRiverLanterns() {
  MyLauncher::Add<HeDengQiFuPanel>("HeDengPanel", "河灯祈福");
  MyLauncher::Add<HeDengTanChuangPanel>("HeDengTanChuangPanel", "制作河灯");
  MyLauncher::Add<ActivityDialogPanel>("ActivityDialogPanel", "活动");
  MyLauncher::Add<JiYuPanel>("JiYuPanel", "书写寄语");
  MyLauncher::Add<PlayerJiYuPanel>("qitajiyuBg", "河灯寄语");
}
