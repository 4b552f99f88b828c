// The scene of the player's sect, and the menu where he can leave the sect.

#include "config/menpai.h"
#include "core/MessageManger.h"
#include "features/sect/SectFacts.h"
#include "features/sect/sect.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/PagesAbove.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

// A building in the scene. A tap opens its panel. Three more places are only scenery.
struct Building {
  std::string_view path;
  const char *name, *panel;
};
constexpr const char *skillPavilion = "CangJingGePanel", *salaryHall = "MenPaiFengLuPanel";
constexpr Building buildings[] = {{"cangjingge", "藏经阁", skillPavilion},
                                  {"menpaijindi", "门派禁地", "NewMenPaiJinDiPanel"},
                                  {"jiange", "炼器阁", "NewMenpaiLianbaogePanel"},
                                  {"menpaidating", "门派大厅", "NewMenpaiDaTingPanel"},
                                  {"taskBtn", "俸禄堂", salaryHall},
                                  {"guanliBtn", "门派管理", "NewMenpaiGuanLiPanel"},
                                  {"tiangangdian", "天罡殿", "NewMenpaiDiweiPanel"},
                                  {"shiwutang", "事务堂", "NewShiwuPanel"},
                                  {"shanmen", "山门", "MenPaiShanMenPanel"},
                                  {"fenglutang", "任务堂", "NewMenpanFinalTaskPanel"},
                                  {"baoku", "门派宝库", "NewMenpaiShopPanel"}};

// The scene with the buildings of the player's sect. A tap opens a building's panel.
class MenpaiChangJingPanel final : public BaseUI, public CatchesUp {
  void OnCreate() override;
  void CatchUp() override {  // the reply to leaving the sect may have been lost
    if (Player().menpaiId < 1) Hide();
  }
  void Enter(const Building& building) const;

  std::vector<Button> btnList;
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

void MenpaiChangJingPanel::OnCreate() {
  for (const Building& building : buildings)
    btnList.emplace_back(this, building.path, [this, &building] { Enter(building); });
}

// Opens the page of a building that the player has tapped in the scene of his sect.
void MenpaiChangJingPanel::Enter(const Building& building) const {
  const MenpaiData* sect = Tables().menpaiData.Find(Player().menpaiId);
  if (!sect) return MessageManger::Show("未加入门派，不可操作");
  const std::string panel = building.panel;
  const bool hasSkills = sect->skillList > 0;
  if (panel == skillPavilion && !hasSkills) return MessageManger::Show("该门派技能尚未准备好！");
  // The salary depends on the player's office and his sect, which the server may not have sent yet.
  const bool isSalaryKnown = OwnPost() && IsOwnSect(*Player().menpaiInfo);
  if (panel == salaryHall && !isSalaryKnown) return;
  if (panel == "NewMenpaiGuanLiPanel") return MyLauncher::Show(panel);  // a menu, not a page
  PagesAbove::Open(panel, building.name);
}

// The menu with the list of other sects and the button for leaving this one.
class MenpaiGuanliPanel final : public SinglePanel<MenpaiGuanliPanel> {
  void OnBtnClick(int number);

  static constexpr int others = 1, leave = 6;  // the buttons between these have no function yet
  Many<Button> keys{
      this,
      "keys/btn01",
      {"其他门派", "门派外交", "门派征讨", "门派建设", "门派联姻", "叛出师门"},
      &MenpaiGuanliPanel::OnBtnClick,
      [](int key) { return key == others || key == leave ? "" : "功能正在开发中！"; }};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

void MenpaiGuanliPanel::OnBtnClick(int number) {
  Hide();
  if (number == leave) return LeaveSect();
  PagesAbove::Open("NewMenpaiListPanel");
}

// Asks one question after the other. The player leaves his sect if he has agreed to all of them.
void AskToLeave(size_t question) {
  static constexpr const char* questions[] = {
      "你确定要叛出师门吗？你忘记师傅临终前交代的遗言了吗？",
      "你确定要叛出师门吗？你忘记自己曾经的诺言了吗？你曾经言之凿凿要带领门派发扬光大？",
      "你确定要叛出师门吗？好，这些都不管，那师傅的女儿呢？你能不管吗？就这样一走了之？",
      "你确定要叛出师门吗？好，实在是狠心之人！再问一次，确定吗？"};
  if (question < std::size(questions))
    return SureDialoguePanel::Show("退出门派", questions[question],
                                   {&Model(), [=] { AskToLeave(question + 1); }});
  // Afterwards the player has no sect, so OpenSect shows the list of those that he can join.
  Model().CTosLeaveMenPai().ShowMask().Then({&Model(), [] {
                                               MyLauncher::HideUi("menpaiChangJingPanel");
                                               OpenSect();
                                             }});
}

}  // namespace

void LeaveSect() {
  AskToLeave(0);
}

void RegisterSectScene() {
  MyLauncher::Add<MenpaiChangJingPanel>("menpaiChangJingPanel", "门派")
      .Alias("MenpaiChangJingPanel");
  MyLauncher::Add<MenpaiGuanliPanel>("NewMenpaiGuanLiPanel", "门派管理").Alias("MenpaiGuanLiPanel");
}
