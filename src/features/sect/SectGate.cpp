// The panel of the sect's main gate, with the sect's notice and its history.

#include "config/NetManager.h"
#include "config/menpai.h"
#include "core/MessageManger.h"
#include "features/sect/MenpanLogPanel.h"
#include "features/sect/SectFacts.h"
#include "features/sect/sect.h"
#include "login/texts.h"
#include "net/IfDone.h"
#include "player/LocalCacheData.h"
#include "player/records/MenPaiInfo.h"
#include "protocol/sect.h"
#include "rules/posts.h"
#include "ui/BaseUI.h"
#include "ui/PagesAbove.h"
#include "ui/screen.h"

using namespace GameServerMessage;

void MenpanLogPanel::Open(const char* heading, const std::string& name,
                          const std::string& content) {
  SinglePanel::Show();
  bgHeadText.SetText(heading);
  titleText.SetText(name);
  proText.SetText(content);
  view.ScrollToTop();
}

void MenpanLogPanel::Show() {
  Open("门派志", "门派志-" + LocalCacheData::menpaiTitleText, LocalCacheData::menpaiLogText);
}

void MenpanLogPanel::ShowFanwei(const std::string& name, const std::string& content) {
  constexpr const char* heading = "番外篇";
  Open(heading, name, content);
  PagesAbove::SetTitle(uiName, heading);
}

namespace {

// The dialog in which the player writes a notice for all members of his sect.
class FabuMenpaiGonggaoPanel final : public SinglePanel<FabuMenpaiGonggaoPanel> {
  void OnBtnClick();

  Input inputField{this, "InputField", &FabuMenpaiGonggaoPanel::OnBtnClick,
                   "请输入公告，三十字以内"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
  Button sureBtnClick{this, "sureBtn", &FabuMenpaiGonggaoPanel::OnBtnClick, "发布"};
};

// Publishes the typed text as the sect's notice.
void FabuMenpaiGonggaoPanel::OnBtnClick() {
  constexpr size_t mostCharacters = 30;
  const std::string text = inputField.GetText();
  if (text.empty()) return MessageManger::Show("输入内容为空！");
  if (LengthOf(text) > mostCharacters) return MessageManger::Show("输入的文字不能超过三十个字");
  if (const std::string word = NetManager::_instance->CheckStringMingan(text); !word.empty())
    return MessageManger::Show("名字中包含敏感字 " + word + " ，请重新输入");
  Model().CTosIssueMenPaiNotice(text).Then({this, IfDone([this] { inputField.SetText(""); })});
  Hide();
}

// The panel of the sect's main gate. It shows the sect's notice and the player's rank in the sect.
class MenPaiShanMenPanel final : public BaseUI {
  void OnCreate() override {
    UpdateOn({PlayerChange::Sect, VQPROPTYPE_MENPAIJOBINDEX, VQPROPTYPE_MENPAIWEIWANG,
              VQPROPTYPE_GONGXIAN});
  }
  void OnUpdateShow(Any, Args) override;

  Label menpaiName{this, "menpaiName"};
  Label zhangmenName{this, "zhangmenName"};
  Label descText{this, "info/descText"};
  Label leftInfoText{this, "info/leftInfoText"};
  Label myinfoText{this, "my/myinfoText"};
  Label gonggaoText{this, "gonggao/gonggaoText"};
  Label writer{this, "gonggao/writer"};
  Button infoBtn{this, "keys/infoBtn", [] { ShowChronicle(*Player().menpaiInfo); }, "门派志"};
  Button gonggaoBtn{
      this, "keys/gonggaoBtn", [] { MyLauncher::Show("FabuMenpaiGonggaoPanel"); }, "发布公告",
      [] { return Player().menpaiJobIndex < Post::steward ? "执事以上方可发布公告" : ""; }};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

// Shows the facts about the player's sect, and its notice.
void MenPaiShanMenPanel::OnUpdateShow(Any, Args) {
  const ::MenPaiInfo& sect = *Player().menpaiInfo;
  if (!Tables().menpaiData.Find(sect.id)) return;
  const SectFacts facts(sect);
  menpaiName.SetText(facts.row.name);
  zhangmenName.SetText(PlainText(facts.leader));
  descText.SetText(facts.description);
  leftInfoText.SetText(facts.origins);
  myinfoText.SetText(facts.standing);
  gonggaoText.SetText(PlainText(sect.notice));
  writer.SetText(PlainText(facts.writer));
}

}  // namespace

// Empty, because the server sends the new notice before this reply.
void LogicModel::STocIssueMenPaiNotice(const TocIssueMenPaiNotice& /*reply*/) {}

void RegisterSectGate() {
  MyLauncher::Add<MenPaiShanMenPanel>("MenPaiShanMenPanel", "山门");
  MyLauncher::Add<FabuMenpaiGonggaoPanel>("FabuMenpaiGonggaoPanel", "发布公告");
  MyLauncher::Add<MenpanLogPanel>("MenpaiLogPanel", "门派志");
}
