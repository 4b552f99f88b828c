#pragma once

#include <deque>

#include "features/realm/DuJieEffects.h"
#include "protocol/contest.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

enum class WaitShowMode;
struct LeiJieData;

// The page that replays a tribulation (dujie), a storm of lightning that the player must survive.
class DuJiePanel final : public SinglePanel<DuJiePanel> {
 public:
  void Show() override { ShowWaiting(); }
  void Show(const GameServerMessage::DuJieFightInfo& info);
  bool LoadReplay(const GameServerMessage::DuJieFightInfo& info);  // doesn't open the panel
  void ShowWaiting();      // Shows when a player who has failed the tribulation may try again.
  static bool MustWait();  // whether he has failed it so recently that he can't try again yet
  // If the panel still has the replay of a victory in this tribulation, opens it and returns true.
  bool GoOn(int tribulation);
  void WaitShow(std::string newWord, WaitShowMode mode);

 private:
  using Round = GameServerMessage::DuJieRoundInfo;
  // The steps before the first bolt of lightning. Each bolt is a step, too, counted from 1.
  enum Step { Start = -2, Gathering = -1, Announcement = 0 };
  static constexpr float normalSpeed = 1000;  // one step per second

  void OnFrame(float seconds) override;
  void OnSecond() override;
  void Gather(float seconds);
  void DealTurnFormsg();
  void ShowBolt(const Round& round);
  void TellRound(const Round& round);
  void TellWeapon(const Round& round);
  void TellShield(const Round& round);
  void TellEvilForce(const Round& round);
  void TellWounds(const Round& round);
  void TellXinMo(const Round& round);
  void TellBeginning();
  void AddWord(std::string str);
  std::string GetEquipName(size_t pos) const;
  std::string NamesOf(const std::vector<int32_t>& brokenEquipment) const;
  std::string GetFaBaoName() const;
  void ShowValues(const Round& round);
  void ShowTitle();
  std::string ResistanceLine() const;
  void PlayFlyText(const std::string& str);
  void ShowPage(const Group* result);
  void ShowReplay();
  void End(bool hasWon);
  void ShowFailPanel();
  void ShowSuccessPanel() { ShowResult(true); }
  void ShowResult(bool hasWon);
  void UpdateShowTimeText();
  void OnbingjieBtnClick();
  void OnfeishengBtnClick();

  const LeiJieData* config = nullptr;
  GameServerMessage::DuJieFightInfo fightInfo;
  int actionID = Start, failTime = 0;
  bool bStart = false;  // the replay is running
  float timer = 0, gathered = 0;
  float jiasuRate = normalSpeed;       // the speed of the replay
  Delay result;                        // runs until the result is shown
  std::deque<std::string> gameObList;  // the latest lines of the log
  WaitShowMode replaceable{-1};        // the type of the last line, if the next one can replace it

  Nested<DuJieEffects> effects{this, "effects"};
  Group flyParent{this, "flyParent"};
  Group leiJieInfoPanel{this, "LeijieInfo"};
  Label leijieNameText{this, "LeijieInfo/Text"};
  Bar leijieHPSlider{this, "LeijieInfo/hpSlider"};
  Label leijieHPText{this, "LeijieInfo/hpSlider/hpText"};
  Label myInfoText{this, "GameObject/myInfoText"};
  Group myInfoBg{this, "GameObject"};
  Group textBgPanel{this, "textbg"};
  Rows<Text> chat{this, "textbg/parent"};
  Group dujieFailPanel{this, "failBg02"};
  Label failWords{this, "failBg02/words"};
  Label timeTipsText{this, "failBg02/tipsText"};
  Button zhuanshiBtn{this, "failBg02/zhuanshiBtn", [this] { Hide(); }, "返回"};
  Button bingjieBtn{this, "failBg02/bingjieBtn", &DuJiePanel::OnbingjieBtnClick, "兵解"};
  Group dujieFail03Panel{this, "failBg03"};
  Label failWords03{this, "failBg03/words"};
  Label timeTipsText03{this, "failBg03/tipsText"};
  Button fail03closeBtn{this, "failBg03/backBtn", [this] { Hide(); }};
  Group dujieSuccessPanel{this, "successBg"};
  Button feishengBtn{this, "successBg/feishengBtn", &DuJiePanel::OnfeishengBtnClick, "飞升"};
  Button liaoqueBtn{this, "successBg/liaoqueBtn", [this] { Hide(); }, "了却"};
  Group dujieSuccess03Panel{this, "successBg03"};
  Button success03Btn{this, "successBg03/backBtn", [this] { Hide(); }};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};
