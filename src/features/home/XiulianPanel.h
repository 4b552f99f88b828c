#pragma once

#include "config/home.h"
#include "player/records/artsrecords.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

namespace GameServerMessage {
struct TocDongFuFinish;
}

// The panel where the player starts to study or cultivate, which then takes some hours.
class XiulianPanel final : public SinglePanel<XiulianPanel> {
 public:
  void Show() override;
  void UpdateShow() override;
  void Shine();  // Light breaks out of the player, after a dream or an epiphany.

  // These functions write into the player's diary, which is saved on the device.
  static void AddShowText(const std::string& newWord);
  static void ShowLearnText(int dongfuID);
  static void ShowShiwuText(int dongfuID);
  static void ShowJiesuanText(const GameServerMessage::TocDongFuFinish& reply);

  // Returns how many seconds the study in this queue has taken so far.
  static int Elapsed(const CanWuInfo& queue);
  static bool IsStudying(const CanWuInfo& queue);
  static bool IsStudied(const CanWuInfo& queue);
  static bool IsBusyWith(int study);  // whether one of the queues is used for it
  // Returns whether the server must still confirm a study. Until then, it refuses the next one.
  static bool IsBeginning();

 private:
  void OnCreate() override;
  void OnSecond() override { UpdateShow(); }

  CanWuInfo Chosen() const;
  // Returns the index of the chosen queue, or -1 if it isn't in use.
  int ChosenIfBusy() const { return Chosen().id > 0 ? queues.Chosen() : -1; }
  void ShowQueue();
  void ShowGains();
  void ShowStudy(const CanWuInfo& queue, const DongfuData& row);
  void ShowPractice(const DongfuData& row);
  void ShowRarePill(const char* name, float hoursPerPill);
  void ShowQueueNames();
  static std::string ShortState(int index);
  void ShowDiary();

  static void Offer(DongfuType kind);  // Lists what the player can study or do.
  void OnHelpBtnClick();
  static std::string WhyNoQueue();
  std::string WhyNoRetreat(const char* wish) const;
  std::string WhyNoDream() const;
  std::string WhyNoEpiphany() const;
  void OnYinshiClick();
  void OnRumengClick();
  void OnDunwuClick();
  void OnStopBtnClick();
  void OnBackBtnClick();
  void OnDeleteInfoBtnClick();

  Image player{this, "rest/player"};  // only where there is room for him
  Image light{this, "rest/player/light"};
  Label jingjieText{this, "jingjieText"};
  Label suiyueText{this, "suiyueText"};
  Label xiuweiText{this, "xiuweiText"};
  Label lingqiText{this, "lingqiBg/Text"};
  Button jingjieBtn{this, "jingjieBtn", [] { MyLauncher::Show("JingJieBg"); }, "境界"};
  Button helpBtn{this, "helpBtn", &XiulianPanel::OnHelpBtnClick, "帮助"};
  Choice queues{this,
                {{"stateBg/queue/tog01", "队列1"}, {"stateBg/queue/tog02", "队列2"}},
                &XiulianPanel::UpdateShow};
  Label stateText{this, "stateBg/words/Text"};
  Label biguanTimeText{this, "stateBg/words/timeText"};
  Button stopBtn{this, "stateBg/Button", &XiulianPanel::OnStopBtnClick, "出关"};
  Many<Label> infoTexts{this, "infoTextList/GameObject/infoText01", 11};
  Many<Label> infoTexts_speed{this, "infoTextList/GameObject/infoText01/Text", 11};
  Rows<Text> diary{this, "parent"};
  Button deleteinfoBtn{this, "deleteinfo", &XiulianPanel::OnDeleteInfoBtnClick, "遗忘"};
  Button btn01{this, "buttonList/GameObject/btn01", [] { Offer(DongfuType::Juling); }, "聚灵"};
  Button btn02{this, "buttonList/GameObject/btn02", [] { Offer(DongfuType::XiuLian); }, "修炼"};
  Button btn03{this, "buttonList/GameObject/btn03", [] { Offer(DongfuType::Fuqin); }, "抚琴"};
  Button btn04{this, "buttonList/GameObject/btn04", &XiulianPanel::OnYinshiClick, "吟诗",
               WhyNoQueue};
  Button btn05{this, "buttonList/GameObject/btn05", "参悟"};
  Button btn06{this, "buttonList/GameObject/btn06", [] { Offer(DongfuType::Liandan); }, "炼丹"};
  Button btn07{this, "buttonList/GameObject/btn07", &XiulianPanel::OnRumengClick, "入梦",
               &XiulianPanel::WhyNoDream};
  Button btn08{this, "buttonList/GameObject/btn08", &XiulianPanel::OnDunwuClick, "顿悟",
               &XiulianPanel::WhyNoEpiphany};
  Button backBtn{this, "backBtn", &XiulianPanel::OnBackBtnClick};
};
