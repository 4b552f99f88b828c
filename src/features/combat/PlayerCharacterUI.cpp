#include "features/combat/PlayerCharacterUI.h"

#include <cmath>

#include "battle/BuffItem.h"
#include "config/ability.h"
#include "config/character.h"
#include "config/csvmanager.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "engine/Layout.h"
#include "engine/Schedule.h"
#include "features/combat/Adventure.h"
#include "features/combat/unitinfo.h"
#include "player/CharacterData.h"
#include "rules/realms.h"
#include "theme/CastShadow.h"

namespace {

float Share(float value, float whole) {
  return whole > 0 ? value / whole : 0;
}

constexpr float secondsToRead = 0.35f;  // for a text that flies up
constexpr float markSize = 28;          // of the icon for an effect on a fighter

void Blink(SceneObject& icon) {
  FadeTo(icon, 0.5f, 0.4f).SetLoops(Tween::forever, true);
}

// Adds an icon for an effect, in purple if it is bad, or in green.
SceneObject& AddIcon(SceneObject& list, const Buff& buff) {
  SceneObject& icon = list.Make("buff");
  icon.SetSize({markSize, markSize});
  const char* kind = buff.ConTainTag(BuffTag::Harmful) ? "bad " : "good ";
  icon.Add<Picture>().SetName(kind + buff.name);
  if (buff.times == 1) Blink(icon);  // it lasts for only one turn
  return icon;
}

}  // namespace

std::string PictureOf(const CharData& fighter) {
  if (fighter.IsMonster()) return "foe " + fighter.name;
  const CharacterLocalInfo* hero = Tables().characterLocalInfo.Find(fighter.id);
  const bool isPlayer = !hero || fighter.id == CharacterData::mainCharacter;
  return "fighter " + (isPlayer ? fighter.combatIcon : hero->name);
}

// Sets how large his name and his bars are. If the whole stage is smaller, they are larger than the
// rest of it, so that they can still be read. In the back row, they are smaller, as he is himself.
void PlayerCharacterUI::ScalePlate(bool isStageSmall, bool isBehind) {
  Object().SetScale((isStageSmall ? 1.2f : 1) * (isBehind ? 0.9f : 1.1f));
}

// Places a fighter on the stage, with his name and his bars below him.
void PlayerCharacterUI::StandAt(Vec2 feet, float height, int depth) {
  body->StandAt(feet, height, Facing(), depth);
  FollowBody();
  ArrangeBuffs();
  // The player can tap a fighter's whole body to read about him.
  constexpr float widthOfBody = 0.6f;                  // as a part of his height
  const float heightHere = height / Object().Scale();  // in the units of this object
  headBtn.Object().SetPosition({0, heightHere / 2});
  headBtn.SetSize({widthOfBody * heightHere, heightHere});
}

// Lets his name and his bars stand right below his picture, which ends a little below his feet.
void PlayerCharacterUI::FollowBody() {
  Object().SetPosition(body->FeetAboveName() -
                       Vec2{0, CastShadow::belowFeet * body->Stance().height});
}

void PlayerCharacterUI::Hide() {
  fighter = nullptr;
  Object().SetActive(false);
  body->Object().SetActive(false);
}

void PlayerCharacterUI::SetCelebrating(bool value) {
  isCelebrating = value;
  if (!isCelebrating) return;
  partHidden = 1;  // at once, since he leaps to another place
  FadeParts();
}

// Shows a new fighter, and nothing any more that belongs to the previous fight. In a trial, the
// enemies are stronger than usual and named after their floor.
void PlayerCharacterUI::Show(Shared<CharData> newFighter, const FighterAlbum::Needs& needs) {
  fighter = std::move(newFighter);
  Object().SetActive(true);
  StopTweens(Object());
  Object().SetAlpha(1);
  ShowBody(needs);
  const Trial* trial = IsOwnSide(pos) ? nullptr : Adventure::CurrentTrial();
  bossTips.SetActive(fighter->monsterType > 0);
  nameText.SetText(trial ? trial->Name() : Caption());
  // `hp` is already that of the trial, but the server sends the monster's usual maximum.
  hpMax = fighter->hpMax * (trial ? trial->Strength() : 1);
  magicMax = fighter->magicMax;
  xianyuanMax = fighter->xianyuanMax;
  ArrangePlate();
  magicSlider.Set(Share(fighter->magic, magicMax));
  xianyuanSlider.Set(Share(fighter->xianyuan, xianyuanMax));
  hp = fighter->hp;
  WriteHp();  // also computes hpShare
  for (const Slider* bar : {&hpSlider, &lostSlider}) bar->Set(hpShare);
  secondsUntilHit = 0;
  FadeParts();
  for (const auto& [index, buff] : buffs) buff.icon->Destroy();
  buffs.clear();
  ArrangeBuffs();
  delayShowDic.clear();  // texts that wait to fly up
}

// Shows the picture of a new fighter, who looks towards his opponents. There is light behind the
// player's own character if he is an immortal.
void PlayerCharacterUI::ShowBody(const FighterAlbum::Needs& needs) {
  // In their pictures, people look to the right and monsters to the left.
  const bool looksRight = !fighter->IsMonster(), mustLookRight = IsOwnSide(pos);
  const bool isImmortal =
      fighter->id == CharacterData::mainCharacter && fighter->jingJieLv > lastMortalRealm;
  body->Show(PictureOf(*fighter), needs, /*isMirrored=*/looksRight != mustLookRight, isImmortal);
}

// Sets where a part of the plate is from left to right. Its height stays.
static void PlaceAcross(SceneObject& part, float middle, float width) {
  part.Arrange([=](Placement& place) {
    place.position.x = middle;
    place.size.x = width;
  });
}

// Gives a fighter's name and his bars the width that they need.
void PlayerCharacterUI::ArrangePlate() {
  constexpr float usualWidth = 134;
  constexpr float widthForBoss = 160;  // with room for the mark of a boss, and for a long name
  plateWidth = bossTips.IsActive() ? widthForBoss : usualWidth;
  PlaceAcross(frame.Object(), 0, plateWidth);
  // All other parts end a little before the frame does.
  for (SceneObject* part : {&lostSlider.Object(), &hpSlider.Object(), &hpText.Object()})
    PlaceAcross(*part, 0, plateWidth - 6);
  ArrangeThinBars(/*room=*/plateWidth - 10);
  ArrangeName(/*widest=*/plateWidth - 24);
}

// Places the bars of a fighter's magic and his xianyuan beside each other. Most monsters have no
// xianyuan. Then the bar of their magic has all the room.
void PlayerCharacterUI::ArrangeThinBars(float room) {
  constexpr float gap = 3;
  const float half = (room - gap) / 2, middleOfHalf = (half + gap) / 2;
  const bool hasBoth = xianyuanMax > 0;
  PlaceAcross(magicSlider.Object(), hasBoth ? -middleOfHalf : 0, hasBoth ? half : room);
  PlaceAcross(xianyuanSlider.Object(), middleOfHalf, half);
  xianyuanSlider.SetActive(hasBoth);
}

// Places a fighter's name in the middle and, if he is a boss, his mark on the left of it. If they
// are wider than `widest` together, the name gets smaller.
void PlayerCharacterUI::ArrangeName(float widest) {
  constexpr float mark = 28, gap = 3;
  const float beforeName = bossTips.IsActive() ? mark + gap : 0;
  const float fullWidth = nameText.PreferredWidth() + 1;
  const float width = std::min(fullWidth, widest - beforeName);
  // 0 is the middle of both together, so the name is on the right of it, and the mark on the left.
  PlaceAcross(nameText.Object(), beforeName / 2, fullWidth);
  nameText.Object().SetScale(width / fullWidth);
  PlaceAcross(bossTips.Object(), -(width + gap) / 2, mark);
}

// Returns the fighter's name, after his realm or, if he has none, his level in smaller letters.
std::string PlayerCharacterUI::Caption() const {
  const std::string rank = fighter->jingJieLv > 0
                               ? ToolManager::GetBigJingJieStr(fighter->jingJieLv) + "期"
                               : fmt::format("{}级", fighter->level);
  return fmt::format("<size=13><color=#ffc93c>{} </color></size>{}", rank,
                     PlainText(fighter->name));
}

// Shows how a fighter is after a step of the fight: his points, and the effects on him that begin
// or end. If the step ends his turn, all effects have one turn less left.
void PlayerCharacterUI::UpdateShow(const RoundCharData& view, const Changes& changes,
                                   bool endsTurn) {
  hasFought = true;
  magicSlider.Set(Share(view.mp, magicMax));
  xianyuanSlider.Set(Share(view.xianyuan, xianyuanMax));
  hpMax = std::max(hpMax, view.hp);  // some skills increase it
  SetHp(view.hp);
  UpdateBuff(changes);
  if (endsTurn) UpdateBuffTimes();
}

void PlayerCharacterUI::ChangeHp(float by) {
  if (by == 0) return;
  SetHp(std::max(std::min(hp + by, hpMax), 0.0f));
}

// Sets his new hit points. They are seen, and he falls, only when the attack has reached him.
void PlayerCharacterUI::SetHp(float newHp) {
  if (hp != newHp && secondsUntilHit <= 0) secondsUntilHit = FightEffects::secondsToHit;
  hp = newHp;
}

void PlayerCharacterUI::WriteHp() {
  hpShare = Share(hp, hpMax);
  hpText.SetText("{}/{}", ToolManager::FightNumShow(hp), ToolManager::FightNumShow(hpMax));
}

// Shows or hides a fighter's name and his bars. They vanish while he is away for an attack, while
// somebody covers them, and when he has fallen. They come back, since he may be revived.
void PlayerCharacterUI::FadeParts() {
  const float opacity = (1 - partHidden) * body->Presence();
  for (SceneObject* part :
       {&frame.Object(), &nameText.Object(), &bossTips.Object(), &lostSlider.Object(),
        &hpSlider.Object(), &hpText.Object(), &magicSlider.Object(), &xianyuanSlider.Object()})
    part->SetAlpha(opacity);
  // A raised weapon of somebody in front of him would reach the marks.
  marks.Object().SetAlpha(body->IsRejoicing() ? 0 : opacity);
}

// Adds an icon for each effect that begins, and removes it when the effect ends.
void PlayerCharacterUI::UpdateBuff(const Changes& changes) {
  for (const auto& change : changes) {
    const Buff* buff = Tables().buffData.Find(change.id);
    const auto shown = buffs.find(change.index);
    const bool isAdded = change.cmdType == GameServerMessage::VQPACKAGEUPDATETYPE_UPDATE;
    if (isAdded && buff && buff->isShow && shown == buffs.end()) {
      buffs[change.index] = {buff, &AddIcon(marks, *buff), buff->times};
    } else if (!isAdded && shown != buffs.end()) {
      shown->second.icon->Destroy();
      buffs.erase(shown);
    }
  }
  ArrangeBuffs();
}

// Shows the effects on a fighter below his bars, or beside them. If there is no room for all icons,
// those of the latest effects are shown, and then a +.
void PlayerCharacterUI::ArrangeBuffs() {
  // In the front row, they are beside the bars, where there is less room.
  const int mostIcons = body->Stance().IsInFrontRow() ? 3 : 4;
  const int count = static_cast<int>(buffs.size());
  // The + needs the place of one icon.
  const int hiddenIcons = count > mostIcons ? count - mostIcons + 1 : 0;
  int number = 0;
  for (const auto& [index, buff] : buffs) {
    buff.icon->SetActive(number >= hiddenIcons);  // the oldest come first
    ++number;
  }
  SceneObject& plus = marks.Object().At("rest");
  plus.SetActive(hiddenIcons > 0);
  plus.SetIndex(static_cast<int>(marks.Object().Children().size()));  // the last one
  ArrangeMarks(std::clamp(count, 1, mostIcons));
}

// Arranges the icons of the effects on a fighter in a row of `count`.
void PlayerCharacterUI::ArrangeMarks(int count) {
  auto& layout = *marks.Object().Get<Layout>();
  Layout::Settings grid = layout.Get();
  grid.columns = count;
  layout.Set(grid);
  const auto columns = static_cast<float>(count);
  marks.SetSize({markSize * columns + grid.gap * (columns - 1), markSize});
  PlaceMarks();
}

// Places the icons of the effects on a fighter below his bars, or beside them.
void PlayerCharacterUI::PlaceMarks() {
  const float widthOfMarks = marks.Object().Size().x;
  // In the front row, there is no room below his bars. So the icons are on the right of them.
  constexpr float gap = 2, besideName = -19, belowBars = -54;
  const Vec2 beside{(plateWidth + widthOfMarks) / 2 + gap, besideName};
  const Vec2 below{(widthOfMarks - plateWidth) / 2 + gap, belowBars};
  marks.Object().SetPosition(body->Stance().IsInFrontRow() ? beside : below);
}

Rect PlayerCharacterUI::Plate() const {
  const Rect name = frame.Object().ScreenRect();
  const SceneObject& lowestPart = buffs.empty() ? magicSlider.Object() : marks.Object();
  const float lowest = lowestPart.ScreenRect().min.y;
  return {{name.min.x, lowest}, {name.size.x, name.Max().y - lowest}};
}

std::vector<const Buff*> PlayerCharacterUI::Buffs() const {
  std::vector<const Buff*> rows;
  for (const auto& [index, item] : buffs) rows.push_back(item.buff);
  return rows;
}

// Counts down the turns that the effects on a fighter still last, and removes those that are over.
void PlayerCharacterUI::UpdateBuffTimes() {
  for (auto& [index, buff] : buffs) {
    if (buff.times > 0) --buff.times;
    if (buff.times == 1) Blink(*buff.icon);  // only one turn is left
    if (buff.times == 0) buff.icon->Destroy();
  }
  std::erase_if(buffs, [](const auto& entry) { return entry.second.times == 0; });
  ArrangeBuffs();
}

void PlayerCharacterUI::PlayFlyText(FlyTextType type, float value) {
  if (value > 0) PlayFlyText(type, fmt::format("{:.0f}", value));
}

// The result of a blow is shown at once. Other texts wait until the previous one has been read.
void PlayerCharacterUI::PlayFlyText(FlyTextType type, const std::string& text) {
  using enum FlyTextType;
  const bool isBlow = type == Damaged || type == Critcal || type == Shanbi;
  if (isBlow)
    ShowText(type, text);
  else
    delayShowDic.emplace_back(type, text);
}

// Lets a text fly up above his head.
void PlayerCharacterUI::ShowText(FlyTextType type, const std::string& text) {
  timer = secondsToRead;  // until the next text may follow
  if (type == FlyTextType::ZhongduHp || type == FlyTextType::Fantan)
    After(FightEffects::secondsToHit, {&*body, &FighterBody::Flinch});  // when the text appears
  latestText = &effectsOnTop->FlyText(type, text, *body);
}

void PlayerCharacterUI::OnTap() {
  if (!hasFought) return MessageManger::Show("无法查看普通战斗目标信息");
  ShowUnitInfo(*this);
}

// Shows a fighter's new hit points when the blow has reached him. His name and his bars go with
// him, and vanish while they are covered or while he celebrates a victory.
void PlayerCharacterUI::OnFrame(float seconds) {
  if (secondsUntilHit > 0) {
    secondsUntilHit -= seconds;
    if (secondsUntilHit <= 0) {
      WriteHp();
      body->SetFallen(hp <= 0);
    }
  }
  MoveHpBars(seconds);
  FollowBody();
  constexpr float secondsToHide = 0.08f;
  const bool hides = isCovered || isCelebrating;
  const float change = (hides ? 1 : -1) * seconds / secondsToHide;
  partHidden = std::clamp(partHidden + change, 0.0f, 1.0f);
  FadeParts();
  ShowWaitingText(seconds);
}

// Called in each frame. Lets a bar glide to a share of its length. The wider the gap is, the faster
// it closes.
static void Glide(Slider& bar, float share, float speed, float frameSeconds) {
  const float gap = share - bar.Value();
  if (gap == 0) return;
  constexpr float invisible = 0.004f;
  const bool isAtEnd = std::abs(gap) < invisible;
  bar.Set(bar.Value() + gap * (isAtEnd ? 1 : std::min(1.0f, speed * frameSeconds)));
}

// Lets the bar glide to the hit points that are written on it. What a blow has taken from the
// fighter stays visible a little longer, in another colour, unless he has none left.
void PlayerCharacterUI::MoveHpBars(float frameSeconds) {
  constexpr float atOnce = 1000;
  Glide(hpSlider, hpShare, /*speed=*/hpShare > 0 ? 9 : atOnce, frameSeconds);
  Glide(lostSlider, hpShare, /*speed=*/hpShare > 0 ? 2.5f : atOnce, frameSeconds);
}

// Lets the next text fly up, but not too soon after the previous one, and only while the fighter is
// in his place.
void PlayerCharacterUI::ShowWaitingText(float frameSeconds) {
  // `timer` has the seconds until the next text may follow, and `delayShowDic` all that wait.
  timer -= frameSeconds;
  if (body->IsRejoicing()) delayShowDic.clear();  // Nobody reads them any more.
  const bool isInPlace = !body->IsRejoicing() && !body->IsElsewhere();
  if (!isInPlace && latestText) {
    FadeTo(*latestText, 0, /*seconds=*/0.05f);
    latestText = {};
  }
  if (!isInPlace || timer > 0 || delayShowDic.empty()) return;
  const auto [type, text] = delayShowDic.front();
  delayShowDic.pop_front();
  ShowText(type, text);
}
