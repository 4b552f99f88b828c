#pragma once

#include <deque>
#include <map>
#include <span>

#include "battle/CombatInfo.h"
#include "battle/sides.h"
#include "features/combat/FightEffects.h"
#include "ui/Widgets.h"

struct Buff;

// Shows a fighter with his name, his hit points and the effects (buffs) on him.
class PlayerCharacterUI final : public Component {
 public:
  int pos = 0;  // 1 to 3 on the player's side, 4 to 6 on the other
  Ref<FightEffects> effects;

  void StandAt(Vec2 place);
  void SetHeight(float height);
  void SetSmall(bool isSmall);  // For a smaller stage: shows fewer but larger texts.

  void Show(Shared<CharData> fighter);  // Call it when the fight begins.
  void Hide() { Object().SetActive(false); }

  using Changes = std::vector<GameServerMessage::BuffUpdateInfo>;
  void UpdateShow(const RoundCharData& view, const Changes& changes, bool endsTurn);
  void ChangeHp(float by);  // The next step sets the exact value.
  void UpdateBuff(const Changes& changes);
  void UpdateBuffTimes();

  void PlayFlyText(FlyTextType type, float value);  // Shows nothing for 0.
  void PlayFlyText(FlyTextType type, const std::string& text);
  void ShowSkill(const std::string& name);  // Replaces his name for a moment.
  void ShowAttack();
  void ShowDamaged();
  void Flash();

  const CharData* Fighter() const { return fighter.get(); }
  float Hp() const { return hp; }
  std::vector<const Buff*> Buffs() const;  // the effects that have an icon

  Vec2 Heart() const { return headIcon.Object().ScreenRect().Center(); }
  Vec2 Forward() const { return {IsOwnSide(pos) ? 1.0f : -1.0f, 0}; }

 private:
  // A point in a fighter's movement: after `time` seconds he stands `way` in front of his place.
  struct Stop {
    float time, way;
  };
  struct BuffItem {
    const Buff* buff;
    Ref<SceneObject> icon;
    int times;
  };

  void OnFrame(float seconds) override;
  void OnTap();
  void Move(float seconds);
  void MoveHpBar(float seconds);
  void ShowWaitingText(float seconds);
  Vec2 InFront() const;  // where the numbers fly up
  std::string Caption() const;
  void ShowSkillFor(float seconds);
  void AwaitStroke();
  void ShowHp();
  void ArrangeBuffs();

  Slider hpSlider{this, "hpSlider"};
  Slider magicSlider{this, "magicSlider"};
  Slider xianyuanSlider{this, "xianyuanSlider"};
  Label nameText{this, "NameText"};
  Label hpText{this, "HpText"};
  Image headIcon{this, "HeadIcon"};
  Button headBtn{this, "HeadIcon", &PlayerCharacterUI::OnTap};
  Image flash{this, "HeadIcon/flash"};
  Image bossTips{this, "BossTips"};
  Image skill{this, "skill"};
  Label skillText{this, "skill/Text"};
  Group buffList{this, "BuffList"};

  Shared<CharData> fighter;
  std::map<int, BuffItem> buffs;  // by the number of the effect in this fight
  float hp = 0, hpMax = 1, magicMax = 1, xianyuanMax = 1;
  bool hasFought = false;  // whether he has taken part in a step of a fight
  float hpWait = 0;        // seconds until the new hp is shown, as the attack reaches him
  float skillLeft = 0;     // seconds for which his skill is still shown
  Vec2 origin;
  std::span<const Stop> movement;  // empty while he stands still
  float moved = 0;                 // seconds since the movement began
  float timer = 0;
  std::deque<std::pair<FlyTextType, std::string>> delayShowDic;  // texts that wait to fly up
};
