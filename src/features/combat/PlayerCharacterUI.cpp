#include "features/combat/PlayerCharacterUI.h"

#include <cmath>

#include "battle/BuffItem.h"
#include "config/ability.h"
#include "config/character.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "engine/Layout.h"
#include "engine/Schedule.h"
#include "features/combat/Adventure.h"
#include "features/combat/unitinfo.h"
#include "player/CharacterData.h"

namespace {

float Share(float value, float whole) {
  return whole > 0 ? value / whole : 0;
}

std::string PictureOf(const CharData& fighter) {
  if (fighter.IsMonster()) return "foe " + fighter.name;
  const CharacterLocalInfo* hero = Tables().characterLocalInfo.Find(fighter.id);
  const bool isPlayer = !hero || fighter.id == CharacterData::mainCharacter;
  return "fighter " + (isPlayer ? fighter.combatIcon : hero->name);
}

void Blink(SceneObject& icon) {
  FadeTo(icon, 0.3f, 0.4f).SetLoops(Tween::forever, true);
}

// Adds an icon for an effect, in purple if it is bad, or in green.
SceneObject& AddIcon(SceneObject& list, const Buff& buff) {
  SceneObject& icon = list.Make("buff");
  const char* kind = buff.ConTainTag(BuffTag::Harmful) ? "bad " : "good ";
  icon.Add<Picture>().SetName(kind + buff.name);
  if (buff.times == 1) Blink(icon);  // it lasts for only one turn
  return icon;
}

}  // namespace

void PlayerCharacterUI::StandAt(Vec2 feet, float height, int depth) {
  body->StandAt(feet, height, Forward(), depth);
  Object().SetPosition(feet);
  constexpr float widthOfBody = 0.6f;  // as a part of his height
  headBtn.Object().SetPosition({0, height / 2});
  headBtn.SetSize({widthOfBody * height, height});
}

void PlayerCharacterUI::Hide() {
  Object().SetActive(false);
  body->Object().SetActive(false);
}

// On a smaller stage, larger letters keep the name readable, and the hit points make room for it.
void PlayerCharacterUI::SetSmall(bool isSmall) {
  Text& name = *nameText.Object().Get<Text>();
  TextStyle style = name.Style();
  style.size = isSmall ? 21 : 15;
  name.SetStyle(style);
  hpText.SetActive(!isSmall);
  ArrangeName(/*widest=*/isSmall ? 215 : 145);
}

// Shows a new fighter. In a trial, the enemies are stronger than usual and named after their floor.
void PlayerCharacterUI::Show(Shared<CharData> newFighter) {
  fighter = std::move(newFighter);
  const Trial* trial = IsOwnSide(pos) ? nullptr : Adventure::CurrentTrial();
  Object().SetActive(true);
  StopTweens(Object());
  Object().SetAlpha(1);
  // In their pictures, people look to the right and monsters to the left.
  const bool looksRight = !fighter->IsMonster();
  body->Show(PictureOf(*fighter), /*isMirrored=*/looksRight != IsOwnSide(pos));
  bossTips.SetActive(fighter->monsterType > 0);
  nameText.SetText(trial ? trial->Name() : Caption());
  hp = fighter->hp;
  // `hp` is already that of the trial, but the server sends the monster's usual maximum.
  hpMax = fighter->hpMax * (trial ? trial->Strength() : 1);
  magicMax = fighter->magicMax;
  xianyuanMax = fighter->xianyuanMax;
  magicSlider.Set(Share(fighter->magic, magicMax));
  xianyuanSlider.Set(Share(fighter->xianyuan, xianyuanMax));
  hpSlider.Set(Share(hp, hpMax));
  ShowFallen(/*hasFallen=*/false, /*seconds=*/0);
  ShowHp();
  // Nothing stays from the previous fight: no effects, no name of a skill and no waiting texts.
  for (const auto& [index, buff] : buffs) buff.icon->Destroy();
  buffs.clear();
  ShowSkillFor(/*seconds=*/0);
  delayShowDic.clear();
}

// Places the mark of a boss before his name, and makes the stroke behind them as long as both.
void PlayerCharacterUI::ArrangeName(float widest) {
  constexpr float gap = 4, ends = 24;  // the stroke is so much longer than the texts on it
  const float mark = bossTips.IsActive() ? bossTips.Object().Size().x + gap : 0;
  const float name = std::min(nameText.PreferredWidth(), widest - mark);
  const float height = nameText.Object().Get<Text>()->Style().size + 9;
  const float y = nameText.Object().GetPlacement().position.y;
  nameText.SetSize({name + 1, height});
  nameText.Object().SetPosition({mark / 2, y});
  bossTips.Object().SetPosition({-(name + gap) / 2, y});
  nameStroke.SetSize({mark + name + ends, height});
  struck.SetSize({name + ends, struck.Object().Size().y});
}

void PlayerCharacterUI::ForgetFallen() {
  if (hp <= 0) FadeTo(Object(), 0, 0.4f);
}

// Returns the fighter's name, after his realm or, if he has none, his level.
std::string PlayerCharacterUI::Caption() const {
  const std::string rank = fighter->jingJieLv > 0
                               ? ToolManager::GetBigJingJieStr(fighter->jingJieLv) + "期"
                               : fmt::format("{}级", fighter->level);
  return rank + " " + PlainText(fighter->name);
}

// Shows what a step has changed. If it ends his turn, the effects on him have one turn less left.
void PlayerCharacterUI::UpdateShow(const RoundCharData& view, const Changes& changes,
                                   bool endsTurn) {
  hasFought = true;
  magicSlider.Set(Share(view.mp, magicMax));
  xianyuanSlider.Set(Share(view.xianyuan, xianyuanMax));
  if (hp != view.hp) AwaitStroke();  // the bar only moves when the blow is seen
  hp = view.hp;
  hpMax = std::max(hpMax, hp);  // some skills increase it
  UpdateBuff(changes);
  if (endsTurn) UpdateBuffTimes();
}

void PlayerCharacterUI::ChangeHp(float by) {
  if (by == 0) return;
  hp = std::max(std::min(hp + by, hpMax), 0.0f);
  AwaitStroke();
}

// The fighter's new hit points appear only when the attack, a stroke of ink, has reached him.
void PlayerCharacterUI::AwaitStroke() {
  if (hpWait <= 0) hpWait = FightEffects::flight;
}

void PlayerCharacterUI::ShowHp() {
  hpWait = 0;
  hpText.SetText("{}/{}", ToolManager::FightNumShow(hp), ToolManager::FightNumShow(hpMax));
  ShowFallen(/*hasFallen=*/hp <= 0, /*seconds=*/0.4f);
}

// A fallen fighter loses his bars, and his name is struck out. He may be revived later.
void PlayerCharacterUI::ShowFallen(bool hasFallen, float seconds) {
  body->SetFallen(hasFallen);
  for (SceneObject* bar : {&hpSlider.Object(), &hpText.Object(), &magicSlider.Object(),
                           &xianyuanSlider.Object(), &bossTips.Object()})
    FadeTo(*bar, hasFallen ? 0 : 1, seconds);
  FadeTo(struck, hasFallen ? 1 : 0, seconds);
}

// Adds an icon for each effect that begins, and removes it when the effect ends.
void PlayerCharacterUI::UpdateBuff(const Changes& changes) {
  for (const auto& change : changes) {
    const Buff* buff = Tables().buffData.Find(change.id);
    const auto shown = buffs.find(change.index);
    const bool isAdded = change.cmdType == GameServerMessage::VQPACKAGEUPDATETYPE_UPDATE;
    if (isAdded && buff && buff->isShow && shown == buffs.end()) {
      buffs[change.index] = {buff, &AddIcon(body->Marks(), *buff), buff->times};
    } else if (!isAdded && shown != buffs.end()) {
      shown->second.icon->Destroy();
      buffs.erase(shown);
    }
  }
  ArrangeBuffs();
}

// Makes many icons of effects smaller, so that they need at most two lines above his head.
void PlayerCharacterUI::ArrangeBuffs() {
  constexpr float width = 114, largest = 19;
  const int count = static_cast<int>(buffs.size());
  const int columns = count > 6 ? (count + 1) / 2 : std::max(1, count);
  auto& layout = *body->Marks().Object().Get<Layout>();
  Layout::Settings grid = layout.Get();
  grid.columns = columns;
  layout.Set(grid);
  const float size = std::min(largest, width / static_cast<float>(columns));
  for (const auto& [index, buff] : buffs) buff.icon->SetSize({size, size});
  const int lines = count > columns ? 2 : 1;
  body->Marks().SetSize({size * static_cast<float>(columns), size * static_cast<float>(lines)});
}

std::vector<const Buff*> PlayerCharacterUI::Buffs() const {
  std::vector<const Buff*> rows;
  for (const auto& [index, item] : buffs) rows.push_back(item.buff);
  return rows;
}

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

void PlayerCharacterUI::PlayFlyText(FlyTextType type, const std::string& text) {
  if (type == FlyTextType::RelifeHp || type == FlyTextType::RelifeMp)
    delayShowDic.emplace_back(type, text);
  else
    effects->FlyText(type, text, body->Crown());
}

void PlayerCharacterUI::OnTap() {
  if (!hasFought) return MessageManger::Show("无法查看普通战斗目标信息");
  ShowUnitInfo(*this);
}

void PlayerCharacterUI::ShowSkill(const std::string& name) {
  skillText.SetText(name);
  ShowSkillFor(0.8f);
}

void PlayerCharacterUI::ShowSkillFor(float seconds) {
  skillLeft = seconds;
  const float part = std::clamp(skillLeft / 0.15f, 0.0f, 1.0f);
  skill.Object().SetAlpha(part);
  nameText.Object().SetAlpha(1 - part);
  skill.SetActive(part > 0);
}

void PlayerCharacterUI::OnFrame(float seconds) {
  MoveHpBar(seconds);
  if (skillLeft > 0) ShowSkillFor(skillLeft - seconds);
  ShowWaitingText(seconds);
}

// The bar glides to the fighter's new hit points, as soon as the attack has reached him.
void PlayerCharacterUI::MoveHpBar(float seconds) {
  if (hpWait > 0) {
    hpWait -= seconds;
    if (hpWait > 0) return;
    ShowHp();
  }
  const float gap = Share(hp, hpMax) - hpSlider.Value();
  if (gap == 0) return;
  constexpr float invisible = 0.004f, speed = 9;  // the wider the gap is, the faster it closes
  const float part = std::abs(gap) < invisible ? 1 : std::min(1.0f, speed * seconds);
  hpSlider.Set(hpSlider.Value() + gap * part);
}

// Lets the next text fly up, but not too soon after the previous one, which it would cover.
void PlayerCharacterUI::ShowWaitingText(float seconds) {
  constexpr float secondsBetween = 0.2f;
  timer -= seconds;
  if (timer > 0 || delayShowDic.empty()) return;
  timer = secondsBetween;
  const auto [type, text] = delayShowDic.front();
  delayShowDic.pop_front();
  effects->FlyText(type, text, body->Crown());
}
