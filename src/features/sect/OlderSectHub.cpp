// An older version of the list of sects in SectList.cpp. Nothing opens it.

#include "config/menpai.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "features/sect/SectChoice.h"
#include "features/sect/SectFacts.h"
#include "features/sect/sect.h"
#include "features/skills/SkillLearnPanel.h"
#include "player/records/MenPaiInfo.h"
#include "ui/BaseUI.h"
#include "ui/screen.h"

namespace {

// Shows the sect that is passed as its parameter, or by default the player's own.
class MenPaiPanel final : public BaseUI {
  // Registers the changes that redraw the panel: news about a sect and a change of the player's
  // own sect id.
  void OnCreate() override {
    UpdateOn({PlayerChange::Sect, GameServerMessage::VQPROPTYPE_MENPAIID});
  }
  // Decides which of the two views is shown. An id below 1 means that there is no sect to show, as
  // for a player who hasn't joined one, so the list of sects comes first. The flag must be set
  // before OnUpdateShow, which reads it.
  void OnShow(Any param1, Any, Args) override {
    localInfo = Param<Shared<MenPaiInfo>>(param1, Player().menpaiInfo);
    isChoosing = localInfo->id < 1;
    OnUpdateShow({}, {});
  }
  void OnUpdateShow(Any, Args) override;
  // Needs a localInfo whose id has a row in menpaiData. OnUpdateShow checks this before the call.
  void ShowSect();
  void OnBackBtnClick();
  void OnBtnClick(int number);
  void OpenOwn(const char* panel) const;
  // Passes localInfo on, so the opened panel can show a sect that isn't the player's own. OpenOwn
  // passes nothing and refuses other sects.
  void OpenAny(const char* panel) const { MyLauncher::BaseCreatorShow(panel, localInfo); }

  Nested<SectChoice> menpaiChoosePanel{this, "menpaiChoosePanel"};
  Group menpaiInfopanel{this, "menpaiInfopanel"};
  Label nameText{this, "menpaiInfopanel/nameText"};
  Label zhangmenText{this, "menpaiInfopanel/zhangmenText"};
  Label descText{this, "menpaiInfopanel/info/descText"};
  Label impotantText{this, "menpaiInfopanel/info/impotantText"};
  Label infoText{this, "menpaiInfopanel/my/infoText"};
  Label gonggaoText{this, "menpaiInfopanel/gonggao/gonggaoText"};
  Label gonggaoWriter{this, "menpaiInfopanel/gonggao/gonggaoWriter"};
  // The order of these captions must match the array `panels` in OnBtnClick, because only the
  // button's number links the two.
  Many<Button> menu{
      this,
      "menpaiInfopanel/menu/btn01",
      {"门派技能", "门派商店", "门派事务", "门派职位", "门派任务", "炼器阁", "门派禁地"},
      &MenPaiPanel::OnBtnClick};
  Button gonggaoBtn{this, "menpaiInfopanel/keys/gonggaoBtn",
                    [this] { OpenOwn("FabuMenpaiGonggaoPanel"); }, "公告"};
  Button guanliBtn{this, "menpaiInfopanel/keys/guanliBtn", [this] { OpenOwn("MenpaiGuanLiPanel"); },
                   "管理"};
  Button chengyuanBtn{this, "menpaiInfopanel/keys/chengyuanBtn",
                      [this] { OpenAny("MenpaiChengyuanPanel"); }, "成员"};
  Button fazhanBtn{this, "menpaiInfopanel/keys/fazhanBtn", [this] { OpenAny("FazhanPanel"); },
                   "发展"};
  Button lingdiBtn{this, "menpaiInfopanel/keys/lingdiBtn",
                   [] { MyLauncher::Show("menpaiChangJingPanel"); }, "领地"};
  Button lingquBtn{this, "menpaiInfopanel/keys/lingquBtn",
                   [this] {
                     // Pay needs both a post and the page of the player's own sect; otherwise the
                     // click does nothing.
                     if (OwnPost() && IsOwnSect(*localInfo)) MyLauncher::Show("MenPaiFengLuPanel");
                   },
                   "俸禄"};
  Button infoBtn{this, "menpaiInfopanel/keys/infoBtn", [this] { ShowChronicle(*localInfo); },
                 "门派志"};
  Button joinBtn{this, "menpaiInfopanel/keys/joinBtn",
                 [this] { JoinSect(localInfo->id, /*isShowDialogue=*/true); }, "加入",
                 [this] { return WhyNotJoin(localInfo->id); }};
  Button helpBtn{this, "helpBtn", ShowSectHelp, "?"};
  Button backBtn{this, "#backBtn", &MenPaiPanel::OnBackBtnClick};

  // The sect on display. It changes only in OnShow, so a redraw keeps showing a foreign sect that
  // the player is looking at.
  Shared<MenPaiInfo> localInfo = Player().menpaiInfo;
  // True while the list of sects is shown in place of one sect's page.
  bool isChoosing = false;
};

void MenPaiPanel::OnUpdateShow(Any, Args) {
  menpaiChoosePanel.SetActive(isChoosing);
  menpaiInfopanel.SetActive(!isChoosing);
  menpaiChoosePanel->UpdateShow();
  // Without a row for the id, the labels keep their former texts.
  if (Tables().menpaiData.Find(localInfo->id)) ShowSect();
}

// Shows what is known about the sect (localInfo), which needn't be the player's own.
void MenPaiPanel::ShowSect() {
  const SectFacts facts(*localInfo);
  nameText.SetText(facts.row.name);
  zhangmenText.SetText(PlainText(facts.leader));
  descText.SetText(facts.description);
  impotantText.SetText(facts.origins);
  infoText.SetText(facts.standing);
  gonggaoText.SetText(PlainText(localInfo->notice));
  gonggaoWriter.SetText(PlainText(facts.writer));
  joinBtn.SetActive(!IsOwnSect(*localInfo));
}

void MenPaiPanel::OnBackBtnClick() {
  // From the list or the player's own sect, the button closes the panel. From another sect's page
  // it leads back to the list.
  if (isChoosing || IsOwnSect(*localInfo)) return Hide({});
  isChoosing = true;
  OnUpdateShow({}, {});
}

void MenPaiPanel::OpenOwn(const char* panel) const {
  if (!IsOwnSect(*localInfo)) return MessageManger::Show("未加入门派，不可操作");
  MyLauncher::Show(panel);
}

// Opens a panel for members. The one for skills must know which skills the sect teaches.
void MenPaiPanel::OnBtnClick(int number) {
  // For example, the third button, 门派事务, has number 3 and opens panels[2], "ShiwuPanel".
  constexpr const char* panels[] = {
      "SkillLearnPanel",      "MenpaiShopPanel",      "ShiwuPanel",           "MenpaiDiweiPanel",
      "MenpanFinalTaskPanel", "MenpaiLianbaogePanel", "MenPaiJinDiFinalPanel"};
  // A std::string, so that the comparison below compares the text and not two pointers.
  const std::string panel = panels[number - 1];  // the buttons are numbered from 1
  const MenpaiData* sect = Tables().menpaiData.Find(localInfo->id);
  // Also covers a missing row, so `sect` can't be null once the next check has been passed.
  const bool isOwn = sect && IsOwnSect(*localInfo);
  // In another sect, OpenOwn says that only members may do this.
  if (panel != "SkillLearnPanel" || !isOwn) return OpenOwn(panel.c_str());
  // An id below 1 means that the sect has no list of skills to open.
  if (sect->skillList < 1) return MessageManger::Show("该门派技能尚未准备好！");
  SkillLearnPanel::Open(sect->skillList, SkillPosItemType::MenPai);
}

}  // namespace

void RegisterOlderSectHub() {
  MyLauncher::Add<MenPaiPanel>("MenPaiPanel", "门派");
}

// Registers all pages about sects (menpai). Players join one to learn its skills and do its duties.
void RegisterSect() {
  RegisterSectList();
  RegisterSectScene();
  RegisterSectGate();
  RegisterSectHall();
  RegisterSectPosts();
  RegisterSectRewards();
  RegisterSectTasks();
  RegisterSectPavilion();
  RegisterSectForge();
  // The menu in MenPaiPanel opens the panel for duties by its alias "ShiwuPanel", and the one for
  // the forbidden ground by "MenPaiJinDiFinalPanel". Both aliases must stay registered for those
  // buttons.
  RegisterSectAffairs();
  RegisterForbiddenGround();
  RegisterOlderSectHub();
}
