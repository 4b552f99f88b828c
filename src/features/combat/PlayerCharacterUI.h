#pragma once

#include <deque>
#include <map>

#include "battle/CombatInfo.h"
#include "battle/sides.h"
#include "features/combat/FightEffects.h"
#include "features/combat/FighterBody.h"
#include "ui/Widgets.h"

struct Buff;

std::string PictureOf(const CharData& fighter);  // how he stands in a fight

// Shows a fighter's name, his hit points and the effects (buffs) on him, at the feet of his body.
class PlayerCharacterUI final : public Component {
 public:
  int pos = 0;  // 1 to 3 on the player's side, 4 to 6 on the other
  Ref<FightEffects> effectsOnTop;
  Ref<FighterBody> body;
  bool isCovered = false;  // by an attacker in front of his name and his bars

  void ScalePlate(bool isStageSmall, bool isBehind);  // Call it before StandAt.
  void StandAt(Vec2 feet, float height, int depth);   // the same as for FighterBody

  // Call it when the fight begins.
  void Show(Shared<CharData> fighter, const FighterAlbum::Needs& needs);
  void Hide();  // Nobody stands here in this fight.
  // Hides his name and his bars while he celebrates a victory together with his party.
  void SetCelebrating(bool value);

  using Changes = std::vector<GameServerMessage::BuffUpdateInfo>;
  void UpdateShow(const RoundCharData& view, const Changes& changes, bool endsTurn);
  void ChangeHp(float by);  // The next step sets the exact value.
  void UpdateBuff(const Changes& changes);
  void UpdateBuffTimes();

  void PlayFlyText(FlyTextType type, float value);  // Shows nothing for 0.
  void PlayFlyText(FlyTextType type, const std::string& text);

  const CharData* Fighter() const { return fighter.get(); }  // nullptr while nobody stands here
  float Hp() const { return hp; }
  std::vector<const Buff*> Buffs() const;  // the effects that have an icon
  // Where his name and his bars are on the screen, also with the marks of effects.
  Rect Plate() const;
  float Facing() const { return IsOwnSide(pos) ? 1 : -1; }

 private:
  struct BuffItem {
    const Buff* buff;
    Ref<SceneObject> icon;
    int times;
  };

  void ShowBody(const FighterAlbum::Needs& needs);
  void OnFrame(float seconds) override;
  void OnTap();
  void MoveHpBars(float frameSeconds);
  void ShowWaitingText(float frameSeconds);
  void ShowText(FlyTextType type, const std::string& text);
  std::string Caption() const;
  void SetHp(float newHp);
  void WriteHp();
  void FadeParts();
  void FollowBody();
  void ArrangePlate();
  void ArrangeThinBars(float room);
  void ArrangeName(float widest);
  void ArrangeBuffs();
  void ArrangeMarks(int count);
  void PlaceMarks();

  Slider hpSlider{this, "hpSlider"};
  Slider lostSlider{this, "lostSlider"};  // behind it: what the latest blow has taken from him
  Slider magicSlider{this, "magicSlider"};
  Slider xianyuanSlider{this, "xianyuanSlider"};
  Image frame{this, "frame"};  // behind his name and all bars
  Label nameText{this, "NameText"};
  Label hpText{this, "HpText"};
  Button headBtn{this, "HeadIcon", &PlayerCharacterUI::OnTap};
  Group marks{this, "marks"};  // of the effects on him, below his bars
  Image bossTips{this, "BossTips"};

  Shared<CharData> fighter;
  float plateWidth = 0;           // of his bars
  std::map<int, BuffItem> buffs;  // by the number of the effect in this fight
  float hp = 0, hpMax = 1, magicMax = 1, xianyuanMax = 1;
  float hpShare = 1;  // of hpMax, as it is written on his bar
  bool isCelebrating = false;
  bool hasFought = false;     // whether he has taken part in a step of a fight
  float secondsUntilHit = 0;  // until the attack on him reaches him
  float partHidden = 0;       // how far his name has vanished, from 0 to 1
  float timer = 0;            // seconds until the next text may fly up
  std::deque<std::pair<FlyTextType, std::string>> delayShowDic;  // texts that wait to fly up
  Ref<SceneObject> latestText;
};
