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

float Part(float value, float most) {
  return most > 0 ? value / most : 0;
}

std::string PortraitOf(const CharData& fighter) {
  const CharacterLocalInfo* hero = Tables().characterLocalInfo.Find(fighter.id);
  const bool isPlayer = !hero || fighter.id == CharacterData::mainCharacter;
  return fmt::format("head {} {}", hero ? hero->quality : 0,
                     isPlayer ? fighter.combatIcon : hero->name);
}

// Lets the icon of an effect blink, because the effect ends with this turn.
void Blink(SceneObject& icon) {
  FadeTo(icon, 0.3f, 0.4f).SetLoops(Tween::forever, true);
}

}  // namespace

void PlayerCharacterUI::StandAt(Vec2 place) {
  origin = place;
  movement = nullptr;
  Object().SetPosition(place);
}

void PlayerCharacterUI::SetSmall(bool isSmall) {
  Text& name = *nameText.Object().Get<Text>();
  TextStyle style = name.Style();
  style.size = isSmall ? 25 : 18;
  name.SetStyle(style);
  nameText.SetSize(isSmall ? Vec2{250, 28} : Vec2{176, 24});
  nameText.Object().SetPosition({0, isSmall ? -87.0f : -91.0f});
  hpText.SetActive(!isSmall);
}

void PlayerCharacterUI::Show(Shared<CharData> newFighter) {
  fighter = std::move(newFighter);
  const CharData& charData = *fighter;
  const Trial* trial = pos > 3 ? Adventure::CurrentTrial() : nullptr;
  Object().SetActive(true);
  FadeTo(Object(), 1, 0.2f);
  if (charData.charType == 1)
    headIcon.SetPicture("foe " + charData.name);
  else
    headIcon.SetPicture(PortraitOf(charData));
  bossTips.SetActive(charData.monsterType > 0);
  const std::string rank = charData.jingJieLv > 0
                               ? ToolManager::GetBigJingJieStr(charData.jingJieLv) + "期"
                               : fmt::format("{}级", charData.level);
  nameText.SetText(trial ? trial->Name() : rank + " " + PlainText(charData.name));
  hp = charData.hp;
  hpMax = charData.hpMax * (trial ? trial->Strength() : 1);
  magicMax = charData.magicMax;
  xianyuanMax = charData.xianyuanMax;
  magicSlider.Set(Part(charData.magic, magicMax));
  xianyuanSlider.Set(Part(charData.xianyuan, xianyuanMax));
  hpSlider.Set(Part(hp, hpMax));
  ShowHp();
  for (const auto& [index, buff] : std::exchange(buffs, {})) buff.icon->Destroy();
  // Hides the name of a skill from the previous fight.
  ShowSkillFor(0);
  delayShowDic.clear();
}

void PlayerCharacterUI::UpdateShow(const RoundCharData& view, const Changes& changes,
                                   bool endsTurn) {
  hasFought = true;
  magicSlider.Set(Part(view.mp, magicMax));
  xianyuanSlider.Set(Part(view.xianyuan, xianyuanMax));
  if (hp != view.hp) AwaitStroke();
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

// An attack is drawn as a stroke of ink. The fighter's new hit points appear only when the stroke
// reaches him.
void PlayerCharacterUI::AwaitStroke() {
  if (hpWait <= 0) hpWait = FightEffects::flight;
}

void PlayerCharacterUI::ShowHp() {
  hpWait = 0;
  hpText.SetText("{}/{}", ToolManager::FightNumShow(hp), ToolManager::FightNumShow(hpMax));
  // A dead fighter becomes pale but doesn't disappear, because he may be revived.
  FadeTo(Object(), hp > 0 ? 1 : 0.35f, 0.8f);
}

void PlayerCharacterUI::UpdateBuff(const Changes& changes) {
  for (const auto& change : changes) {
    const Buff* buff = Tables().buffData.Find(change.id);
    const auto shown = buffs.find(change.index);
    const bool isAdded = change.cmdType == GameServerMessage::VQPACKAGEUPDATETYPE_UPDATE;
    if (isAdded && buff && buff->isShow && shown == buffs.end()) {
      SceneObject& icon = buffList.Object().Make("buff");
      icon.Add<Picture>().SetName((buff->ConTainTag(BuffTag::Harmful) ? "bad " : "good ") +
                                  buff->name);
      if (buff->times == 1) Blink(icon);
      buffs[change.index] = {buff, &icon, buff->times};
    } else if (!isAdded && shown != buffs.end()) {
      shown->second.icon->Destroy();
      buffs.erase(shown);
    }
  }
  ArrangeBuffs();
}

// Makes the icons of the effects smaller when there are many. Otherwise they would cover the
// fighter's name.
void PlayerCharacterUI::ArrangeBuffs() {
  constexpr float width = 50, height = 88, most = 24;
  auto& layout = *buffList.Object().Get<Layout>();
  Layout::Settings grid = layout.Get();
  const int count = static_cast<int>(buffs.size());
  grid.columns = count > 8 ? 3 : 2;
  layout.Set(grid);
  const int lines = std::max(1, (count + grid.columns - 1) / grid.columns);
  const float size = std::min(
      {most, width / static_cast<float>(grid.columns), height / static_cast<float>(lines)});
  for (const auto& [index, buff] : buffs) buff.icon->SetSize({size, size});
}

std::vector<const Buff*> PlayerCharacterUI::Buffs() const {
  std::vector<const Buff*> rows;
  for (const auto& [index, item] : buffs) rows.push_back(item.buff);
  return rows;
}

void PlayerCharacterUI::UpdateBuffTimes() {
  for (auto entry = buffs.begin(); entry != buffs.end();) {
    BuffItem& buff = entry->second;
    if (buff.times > 0) --buff.times;
    if (buff.times == 1) Blink(*buff.icon);
    if (buff.times == 0) buff.icon->Destroy();
    entry = buff.times == 0 ? buffs.erase(entry) : std::next(entry);
  }
  ArrangeBuffs();
}

void PlayerCharacterUI::PlayFlyText(FlyTextType type, float value) {
  if (value > 0) PlayFlyText(type, fmt::format("{:.0f}", value));
}

void PlayerCharacterUI::PlayFlyText(FlyTextType type, const std::string& text) {
  if (type == FlyTextType::RelifeHp || type == FlyTextType::RelifeMp)
    delayShowDic.emplace_back(type, text);
  else
    effects->FlyText(type, text, Heart() + Forward() * 86);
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

void PlayerCharacterUI::ShowAttack() {
  static constexpr Stop lunge[] = {{0, 0}, {0.1f, 20}, {0.2f, 0}, {}};
  movement = lunge;
  moved = 0;
}

void PlayerCharacterUI::ShowDamaged() {
  static constexpr Stop reel[] = {{0, 0}, {0.25f, 0}, {0.35f, -30}, {0.45f, 15}, {0.55f, 0}, {}};
  movement = reel;
  moved = 0;
}

void PlayerCharacterUI::Flash() {
  After(FightEffects::flight, {this, [this] {
                                 flash.Object().SetAlpha(0.85f);
                                 FadeTo(flash, 0, 0.3f);
                               }});
}

void PlayerCharacterUI::OnFrame(float seconds) {
  if (hpWait > 0 && (hpWait -= seconds) <= 0) ShowHp();
  if (const float gap = Part(hp, hpMax) - hpSlider.Value(); hpWait <= 0 && gap != 0) {
    const bool isNear = std::abs(gap) < 0.004f;
    hpSlider.Set(hpSlider.Value() + (isNear ? gap : gap * std::min(1.0f, 9 * seconds)));
  }
  if (skillLeft > 0) ShowSkillFor(skillLeft - seconds);
  if (movement) Move(seconds);

  constexpr float secondsBetween = 0.2f;
  if ((timer -= seconds) > 0 || delayShowDic.empty()) return;
  timer = secondsBetween;
  const auto [type, text] = delayShowDic.front();
  delayShowDic.pop_front();
  effects->FlyText(type, text, Heart() + Forward() * 86);
}

void PlayerCharacterUI::Move(float seconds) {
  moved += seconds;
  while (movement[1].time > 0 && moved >= movement[1].time) ++movement;
  const Stop from = movement[0], to = movement[1];
  const bool isThere = to.time <= 0;
  const float part = isThere ? 0 : (moved - from.time) / (to.time - from.time);
  const float way = from.way + (to.way - from.way) * std::sin(part * 1.5708f);
  Object().SetPosition(origin + Forward() * way);
  if (isThere) movement = nullptr;
}
