#pragma once

#include <vector>

#include "ui/Widgets.h"

// A bolt that strikes out of its own cloud, segment by segment, and then destroys itself.
class AttackLeiDianItemUI final : public Component {
 public:
  void Show();

 private:
  void OnHuiMie() { Object().Destroy(); }
};

// Everything that moves on the page of a tribulation: gathering clouds, lightning in the
// background, the player's figure and what happens to it. It only shows the course of the
// tribulation.
class DuJieEffects final : public Component {
 public:
  void ResetClouds();  // clears the sky, so that the clouds gather anew
  void AddOneItemGo();

  void ShowAttackBodyShanDian();  // bolts get through the shield
  void ShowXinMo();               // the heart demon takes control of the player
  void ShowXinMoIgnore();         // the heart demon fails
  void HideXinMo();
  void ShowYeHuo();  // the player's old deeds hurt him
  void SetShield(bool isThere);
  void ShowFailRen();  // the figure of a player who has failed trembles
  // Shows the figure at the end, of a player who has passed or of one who has failed.
  void ShowVictor(bool hasWon);
  void ShowFighter();

 private:
  void OnCreate() override;
  void OnFrame(float seconds) override;

  void ShowShanDian();
  void ShowJieYunEffect();
  void Flash(SceneObject& image, float rise, float fall, float brightest = 1);
  void StrikeOfXinMo();

  using Images = std::vector<Ref<SceneObject>>;
  Images leidianList, leiJieEffectlist, leiyunAnims, touguoShanDianList;

  bool bShowLeiYun = true;
  int leiyunIndex = 0;
  float timer_leiyun = 0, timer_shandian = 0, nextRate = 1;

  Group clouds{this, "clouds"};
  Group cloudFlashes{this, "cloudFlashes"};
  Group bolts{this, "bolts"};
  Image shandianMask{this, "shandianMask"};
  Group parentLei{this, "parentLei"};
  Group prefabLei{this, "prefabLei"};
  Group ren{this, "ren"};
  Image renFigure{this, "ren/figure"};
  Image ren02{this, "ren/ren02"};
  Image guangzhao01{this, "ren/guangzhao01"};
  Image guangzhao02{this, "ren/guangzhao02"};
  Group strikes{this, "ren/strikes"};
  Image xinmo02{this, "ren/xinmo02"};
  Image failRen{this, "failRen"};
  Image renPanel{this, "renPanel"};
  Image xinmoMask{this, "xinmoMask"};
  Image xinmo{this, "xinmo"};
};
