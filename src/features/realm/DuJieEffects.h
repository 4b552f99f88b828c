#pragma once

#include <vector>

#include "engine/Schedule.h"
#include "ui/Widgets.h"

// A bolt of lightning that strikes the player.
class AttackLeiDianItemUI final : public Component {
 public:
  void Show();

 private:
  void OnHuiMie() { Object().Destroy(); }
};

// The animations on the page of a tribulation, such as clouds and lightning.
class DuJieEffects final : public Component {
 public:
  void ResetClouds();  // removes the clouds, so that they gather again
  void AddOneItemGo();
  void ShowAttackBodyShanDian();  // lightning gets through the player's shield
  void ShowXinMo();               // the heart demon takes control of the player
  void ShowXinMoIgnore();         // the player resists the heart demon
  void HideXinMo();
  void ShowYeHuo();   // the player's karma hurts him
  void ShowSwords();  // his weapon takes a part of the lightning
  void ShowWound();   // lightning hits him
  void SetShield(bool isThere);
  void SetKneeling(bool isKneeling);
  void ShowFailRen();  // makes the figure of a player who has failed tremble
  void ExpectVictory();
  void ShowOutcome(bool hasWon);
  void ShowFighter();

 private:
  void OnCreate() override;
  void OnDisable() override { prepared.clear(); }  // The page stays in memory while it is hidden.
  void OnFrame(float seconds) override;
  void AddClouds(float seconds);
  void ShowShanDian();
  void ShowJieYunEffect();
  void Blow();
  void Flash(SceneObject& image, float rise, float fall, float brightest = 1);
  void StrikeOfXinMo();
  void PrepareNextImage();

  using Images = std::vector<Ref<SceneObject>>;
  Images leidianList;         // lightning in the sky
  Images leiyunAnims;         // clouds
  Images leiJieEffectlist;    // flashes within the clouds
  Images touguoShanDianList;  // lightning that gets through the player's shield

  bool bShowLeiYun = true;  // the clouds are still gathering
  int leiyunIndex = 0;      // of the next cloud
  float timer_leiyun = 0, timer_shandian = 0;
  float nextRate = 1;  // how long the next pause between two flashes is

  Delay recovery;  // runs until he stands firmly again after a blow
  std::vector<std::shared_ptr<const PaintedPicture>> prepared;

  Image calmSky{this, "calmSky"};      // before the storm
  Image goldenSky{this, "goldenSky"};  // after a victory
  Group clouds{this, "clouds"};
  Group cloudFlashes{this, "cloudFlashes"};
  Group bolts{this, "bolts"};
  Image shandianMask{this, "shandianMask"};
  Group parentLei{this, "parentLei"};
  Group prefabLei{this, "prefabLei"};
  Group ren{this, "ren"};
  Image renFigure{this, "ren/figure"};
  Image struck{this, "ren/struck"};            // he himself while lightning hits him
  Image swords{this, "ren/swords"};            // swords of light around him
  Image ren02{this, "ren/ren02"};              // the fire of his karma
  Image guangzhao01{this, "ren/guangzhao01"};  // his shield
  Image guangzhao02{this, "ren/guangzhao02"};  // a second light around a victor
  Group strikes{this, "ren/strikes"};
  Image xinmo02{this, "ren/xinmo02"};  // the heart demon while it controls him
  Image gust{this, "gust"};            // of wind
  Image scorch{this, "scorch"};        // the ground below somebody who has failed
  Image failRen{this, "failRen"};
  Image renPanel{this, "renPanel"};
  Image xinmoMask{this, "xinmoMask"};
  Image xinmo{this, "xinmo"};  // the heart demon when it attacks
};
