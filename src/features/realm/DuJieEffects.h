#pragma once

#include <vector>

#include "ui/Widgets.h"

// A bolt that strikes, piece by piece, out of a cloud of its own. It is gone when that has faded.
class AttackLeiDianItemUI final : public Component {
 public:
  void Show();

 private:
  void OnHuiMie() { Object().Destroy(); }
};

// All that moves on the page of a tribulation: clouds that gather, lightning that never rests, the
// figure below it, and what befalls him. None of it changes the course of things.
class DuJieEffects final : public Component {
 public:
  void ResetClouds();  // the sky is clear, and they gather anew
  void AddOneItemGo();

  void ShowAttackBodyShanDian();  // bolts go through the shield
  void ShowXinMo();               // the heart demon takes him
  void ShowXinMoIgnore();         // it tries to
  void HideXinMo();
  void ShowYeHuo();  // old deeds burn
  void SetShield(bool isThere);
  void ShowFailRen();  // he trembles on the ground
  // Who stands there in the end: one who has made it, or one who hasn't.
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
