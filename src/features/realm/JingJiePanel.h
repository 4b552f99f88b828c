#pragma once

#include "features/realm/JingJieTaskItemUI.h"
#include "features/realm/WuXing.h"
#include "rules/realms.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

struct JingJieData;
struct LingGenData;
struct SanxianData;

// The page of the player's realm (jingjie), with the tasks that lead to the next realm.
class JingJiePanel final : public SinglePanel<JingJiePanel> {
 public:
  void UpdateShow() override;

  static int CheckTaskOver();          // the first task of the realm that isn't done, or 0
  static bool CheckZhuanShi();         // whether the player was reborn and climbs the realms again
  static float GetZhuanShiCostRate();  // how many times cheaper the realms are for him then
  // Whether he can pay for the next realm and has reached its map. Its other tasks don't count.
  static bool IsRipe();
  static bool IsDuJiePending();   // whether a tribulation stands before his next realm
  static void OnHuiguBtnClick();  // replays the last attempt
  std::map<int, WuxingData>& Elements() { return WuXingDic; }

 private:
  enum class Section { Tasks, ZhuanShi, DuJie, DaCheng };

  void OnCreate() override;
  void ShowRealm(const JingJieData& realm);
  void ShowLingGen();
  void ShowLooseImmortal(const SanxianData& level, const JingJieData& realm);
  void ShowPeak(const JingJieData& realm);
  void ShowAscent();
  void ShowRebirth(const JingJieData& realm);
  void ShowNext(const JingJieData& realm);
  void ShowDuJie(const std::string& stage);
  void ShowTasks(const std::vector<int32_t>& taskIDs);
  void ShowSection(Section section);
  static bool IsDaCheng();  // whether he has reached all that mortals can, and may ascend
  static std::string WhyNoBreakthrough();
  void OnTupoBtnClick();
  void OnXiulianBtnClick();
  void OnGetBtnClick();

  std::map<int, WuxingData> WuXingDic = WuxingData::All();

  Label jingjieName{this, "jingjieNameBg/Text"};
  Image jingjieIcon{this, "jingjieIcon"};
  Label descText{this, "desc"};
  Label xiuweText{this, "lines/xiuweText"};
  Button getBtn{this, "lines/xiuweText/getBtn", &JingJiePanel::OnGetBtnClick, "获取"};
  Label daohangText{this, "lines/daohangText"};
  Label xiulianText{this, "lines/xiulianText"};
  Label jieduanText{this, "lines/jieduanText"};
  Button huiguBtn{this, "lines/jieduanText/chakanBtn", OnHuiguBtnClick, "回顾"};
  Label proText{this, "shuxingBg/desc"};
  Label lingenTipsText{this, "shuxingBg/tips"};
  Button xiulianBtn{this, "xiulianBtn", &JingJiePanel::OnXiulianBtnClick, "灵根"};
  Group taskPanel{this, "ListBg/taskBg"};
  Rows<JingJieTaskItemUI> tasks{this, "ListBg/taskBg/list"};
  Label noneText{this, "ListBg/taskBg/noneText"};
  Image meditating{this, "ListBg/taskBg/meditating"};
  Group zhuanshiPanel{this, "ListBg/zhuanshiBg"};
  Group dujieFailPanel{this, "ListBg/dujieBg"};
  Label dujieText{this, "ListBg/dujieBg/Text"};
  Label dujiecostText{this, "ListBg/dujieBg/dujiecostText"};
  Group dachengPanel{this, "ListBg/dachengBg"};
  Button tupoBtn{this, "tupoBtn", &JingJiePanel::OnTupoBtnClick, "突破", WhyNoBreakthrough};
  Button closeBtn{this, "backBtn", [this] { Hide(); }};
};
