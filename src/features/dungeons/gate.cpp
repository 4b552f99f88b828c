// The golden-core gate, a tower where wounded heroes don't recover between the floors.

#include "rules/gate.h"

#include "config/character.h"
#include "config/cultivationrows.h"
#include "config/monster.h"
#include "config/trial.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/words.h"
#include "features/combat/Adventure.h"
#include "features/dungeons/dungeons.h"
#include "player/CharacterData.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "player/state/Find.h"
#include "protocol/arts.h"
#include "protocol/partner.h"
#include "ui/HeroCard.h"
#include "ui/ItemRows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using Fighter = GameServerMessage::TianJiZhiZhengCharData;

namespace {

constexpr const char* dead = "已阵亡";

const TianJiZhiZhengInfo& Gate() {
  return *Player().tianJiZhiZhengInfo;
}

// Returns the realm that a player must have reached to enter the gate: 金丹期 (golden core).
std::string StageOfGate() {
  return Tables().jingJieData[gateRealm].bigName + "期";
}

bool HasGoldenCore() {
  return Player().jingjieLevel >= gateRealm;
}

std::string NoGoldenCore() {
  return HasGoldenCore() ? "" : StageOfGate() + "方可进行操作！";
}

// Returns whether a reset would change nothing: first floor, and no hero wounded.
bool IsAtBeginning() {
  const auto isWhole = [](const auto& entry) {
    return entry.second->tianjiHp >= entry.second->tianjiMaxHp;
  };
  return Gate().index == 0 && std::ranges::all_of(Gate().selfAllChars, isWhole);
}

std::string WhyNoReset() {
  if (const std::string why = NoGoldenCore(); !why.empty()) return why;
  if (IsAtBeginning()) return "尚在第一层，无需重置";
  return Player().tianjiChongzhiTimes < 1 ? "次数不够，无法重置！" : "";
}

// Returns why the player can't fight at the heavenly gate, or an empty text. Behind the gate are
// floors with an opponent each, and the heroes keep their wounds from floor to floor.
std::string WhyNoFight() {
  if (!HasGoldenCore()) return "该活动达到" + StageOfGate() + "方可参加";
  const auto lives = [](const auto& entry) { return entry.second->tianjiHp > 0; };
  const TianJiZhiZhengInfo& gate = Gate();
  if (gate.index >= gateFloors) return "已经通过最高层，请重置后再来";
  const bool areHeroesKnown = !gate.selfAllChars.empty();  // the server sends them after the login
  if (areHeroesKnown && std::ranges::none_of(gate.selfAllChars, lives))
    return "你的队友全死亡了无法战斗";
  if (std::ranges::none_of(gate.shangzhenChars, lives)) return "请先选择战斗单位";
  return gate.data ? "" : "请先寻找对手";
}

std::string LabelOf(const Monster& monster) {
  return fmt::format("{}级 {}", monster.monsterLv, monster.name);
}

// Returns the level and name of a fighter in another player's party.
std::string LabelOf(const Fighter& fighter,
                    const GameServerMessage::TianJiZhiZhengMainActorData& player) {
  if (fighter.configID == CharacterData::mainCharacter)
    return fmt::format("{}级 {}", player.lv, PlayerName(player.name));
  return fmt::format("{}级 {}", fighter.lv, Tables().characterLocalInfo[fighter.configID].name);
}

int HpPercentOf(const Fighter& fighter) {
  const auto most = static_cast<float>(std::max<int64_t>(fighter.tianjiMaxHp, 1));
  return static_cast<int>(static_cast<float>(fighter.tianjiHp) * 100 / most);
}

void ShowFighter(HeroCard& card, const Fighter& fighter) {
  // The hero may have reached a higher level since the server sent `fighter`.
  const auto hero = Find(Player().characterData, fighter.configID);
  const int level = hero ? hero->lv : fighter.lv;
  card.Show(HeroCard::Hero{.id = fighter.configID, .level = level});
  if (fighter.tianjiHp < 1) card.SetCover(dead);
}

// One of the player's heroes, with his hit points.
class TianJiCharacterUI final : public Component {
 public:
  void SetInfo(const Fighter& fighter) {
    ShowFighter(*card, fighter);
    hpSlider.SetActive(true);
    hpSlider.Set(static_cast<double>(fighter.tianjiHp), static_cast<double>(fighter.tianjiMaxHp));
  }
  void Clear() {
    card->Clear();
    hpSlider.SetActive(false);
  }

 private:
  Nested<HeroCard> card{this, "card"};
  Bar hpSlider{this, "hpSlider"};
};

// The row with the three heroes who fight for the player.
class Lineup {
 public:
  Lineup(Component* panel, const std::string& path)
      : places(panel, path + "/char01", gateFighters) {}
  void Clear() const {
    for (int pos = 1; pos <= gateFighters; ++pos) places[pos]->Clear();
  }
  void Set(int pos, const Fighter& fighter) const {
    if (pos >= 1 && pos <= gateFighters) places[pos]->SetInfo(fighter);
  }

 private:
  Many<Nested<TianJiCharacterUI>> places;
};

// The page of the gate.
class RanshaoJindanPanel final : public SinglePanel<RanshaoJindanPanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override {
    UpdateOn({PlayerChange::Gate, GameServerMessage::VQPROPTYPE_LEFTTIANJIZHIZHENGTIMES,
              GameServerMessage::VQPROPTYPE_JIYUANVALUE});
    searchText.SetText("天机{}关，伤者不能复原，阵亡者不得再战。", Numeral(gateFloors));
  }
  bool CheckData() const { return Gate().data && !Gate().data->charData.empty(); }
  void ShowOpponent() const;
  void ShowUnits(const CombatPoint* monsters) const;
  void OnChongzhiBtnClick();

  Group panel_Info{this, "Info"};
  Label titleText{this, "Info/nameText"};
  Label jiangliText{this, "Info/jiangliText"};
  Many<Label> monsterInfoTexts{this, "Info/units/pos01charInfo", gateFighters};
  Group search{this, "search"};
  Label searchText{this, "search/words"};
  Button serchBtn{this, "search/serchBtn", [] { Model().CTosStartTianJiZhiZheng().ShowMask(); },
                  "寻找对手", NoGoldenCore};
  Lineup zhenrong{this, "zhenrongBg"};
  Label noLineup{this, "noLineup"};
  Label jiyuanText{this, "btnMenu/jiyuanText"};
  Label leftTimesText{this, "btnMenu/leftTimesText"};
  Button duihuanBtn{this, "keys/duihuanBtn",
                    [] { MyLauncher::BaseCreatorShow("JiyuanShopPanel", 104); }, "兑换"};
  Button chongzhiBtn{this, "keys/chongzhiBtn", &RanshaoJindanPanel::OnChongzhiBtnClick, "重置",
                     WhyNoReset};
  Button tiaozhengzhenrongBtn{this, "keys/tiaozhengBtn",
                              [] { MyLauncher::Show("TianjiChoosePanel"); }, "阵容", NoGoldenCore};
  Button tiaozhanBtn{this, "keys/tiaozhanBtn", [] { Fights::OnTianjiZhizhengBtnClick().Watch(); },
                     "挑战", WhyNoFight};
};

// Shows the player's line-up, and the opponent or else the button that searches for one.
void RanshaoJindanPanel::UpdateShow() {
  const bool hasOpponent = CheckData();
  panel_Info.SetActive(hasOpponent);
  search.SetActive(!hasOpponent);
  jiyuanText.SetText("机缘：{}", Player().jiyuan);
  leftTimesText.SetText("今日剩余次数：{}", Player().tianjiChongzhiTimes);
  zhenrong.Clear();
  for (const auto& [hero, fighter] : Gate().shangzhenChars) zhenrong.Set(fighter->pos, *fighter);
  noLineup.SetActive(Gate().shangzhenChars.empty());
  if (hasOpponent) ShowOpponent();
}

// Shows the opponent on the next floor: a group of monsters from the table or another player.
void RanshaoJindanPanel::ShowOpponent() const {
  const int floor = std::min(Gate().index, gateFloors - 1) + 1;
  const TianJiCombatInfo* row = Tables().tianJiCombatInfo.Find(floor);
  jiangliText.SetText("本关奖励：" + (row ? row->desc : ""));
  for (int i = 1; i <= gateFighters; ++i) monsterInfoTexts[i].SetText("无");
  const auto& who = Gate().data->actorData;
  if (!who) return titleText.SetText("暂未开放，{}开放", StageOfGate());
  const CombatPoint* monsters = who->bIsNpc ? &Tables().combatPoint[who->id] : nullptr;
  const std::string name = monsters ? monsters->name : PlayerName(who->name);
  titleText.SetText("{} 第{}层(共{}层)", name, floor, gateFloors);
  ShowUnits(monsters);
}

// Shows the opponent's fighters with their hit points. If he is a player, `monsters` is nullptr.
void RanshaoJindanPanel::ShowUnits(const CombatPoint* monsters) const {
  const std::vector<Fighter>& units = Gate().data->charData;
  size_t count = std::min<size_t>(units.size(), gateFighters);
  if (monsters) count = std::min(count, monsters->monsteridArray.size());
  for (size_t i = 0; i < count; ++i) {
    const std::string label = monsters ? LabelOf(Tables().monster[monsters->monsteridArray[i]])
                                       : LabelOf(units[i], *Gate().data->actorData);
    monsterInfoTexts[static_cast<int>(i) + 1].SetText("{}\n血量：{}({}%)", label, units[i].tianjiHp,
                                                      HpPercentOf(units[i]));
  }
}

// Asks whether to begin again at the first floor, which uses up one of the day's resets. The button
// calls this only if WhyNoReset allows it. That can change while the question is open.
void RanshaoJindanPanel::OnChongzhiBtnClick() {
  if (Adventure::Manner() == CombatManner::Challenge)
    return MessageManger::Show("正在挑战活动中，请挑战完毕再进行重置！");
  const auto reset = [] {
    if (const std::string why = WhyNoReset(); !why.empty()) return MessageManger::Show(why);
    Model().CTosResetTianJiZhiZheng().ShowMask();
  };
  SureDialoguePanel::Show(
      "重置天机", "确定重置当前的天机之争挑战状态吗？重置会消耗一次重置次数，重置后从第一层开始。",
      {this, reset});
}

// The panel where the player chooses his line-up.
class TianjiChoosePanel final : public SinglePanel<TianjiChoosePanel> {
 public:
  void Show() override {
    unconfirmedLineup.reset();
    SinglePanel::Show();
  }
  void UpdateShow() override;

 private:
  void OnCreate() override { UpdateOn({PlayerChange::Gate, PlayerChange::Characters}); }
  void RestoreUnconfirmedLineup();
  void OnHeroTap(Shared<Fighter> fighter);
  void OnSureBtnClick();

  Lineup zhenrong{this, "zhenrongBg"};
  ItemRows<HeroCard, Shared<Fighter>> heroes{this, "list", &TianjiChoosePanel::OnHeroTap, 4};
  Button sureBtn{this, "sureBtn", &TianjiChoosePanel::OnSureBtnClick, "确定"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};

  std::optional<decltype(PlayerInfoForSocket::chosenDataDic)> unconfirmedLineup;
};

// Returns the heroes who can enter the gate, in the order of the table of characters.
std::vector<Shared<Fighter>> FightersOfGate() {
  std::vector<Shared<Fighter>> fighters;
  for (const auto& [hero, character] : Player().characterData)
    if (const auto fighter = Find(Gate().selfAllChars, hero)) fighters.push_back(fighter);
  std::ranges::stable_sort(fighters, {}, [](const Shared<Fighter>& fighter) {
    return Tables().characterLocalInfo[fighter->configID].index;
  });
  return fighters;
}

// Brings back the line-up that the player hasn't confirmed yet, without heroes who have fallen.
void TianjiChoosePanel::RestoreUnconfirmedLineup() {
  for (const auto& [hero, fighter] : Gate().selfAllChars)
    if (fighter->tianjiHp < 1) unconfirmedLineup->erase(fighter->id);
  PlayerInfoForSocket::_instance->chosenDataDic = *unconfirmedLineup;
}

// Lists the heroes who can fight at the heavenly gate, and shows the chosen line-up.
void TianjiChoosePanel::UpdateShow() {
  // Each message about the gate has replaced the player's new line-up by the one on the server.
  if (unconfirmedLineup) RestoreUnconfirmedLineup();
  const auto& lineup = Player().chosenDataDic;
  const std::vector<Shared<Fighter>> fighters = FightersOfGate();
  heroes.Fill(fighters, [&lineup](HeroCard& card, const Shared<Fighter>& fighter) {
    ShowFighter(card, *fighter);
    card.SetChosen(lineup.contains(fighter->id));
  });
  zhenrong.Clear();
  for (const auto& [id, chosen] : lineup)
    for (const Shared<Fighter>& fighter : fighters)
      if (fighter->id == id) zhenrong.Set(chosen->pos, *fighter);
}

// Returns the first free place of the line-up, or gateFighters + 1 if it is full. After a hero's
// death, a place between two others can be free.
int FirstFreePlace() {
  const auto isTaken = [](int place) {
    return std::ranges::any_of(Player().chosenDataDic,
                               [place](const auto& entry) { return entry.second->pos == place; });
  };
  int place = 1;
  while (isTaken(place)) ++place;
  return place;
}

// Adds the tapped hero to the line-up, or removes him from it. Keeps a copy, because messages from
// the server reset the line-up as long as the player hasn't confirmed it.
void TianjiChoosePanel::OnHeroTap(Shared<Fighter> fighter) {
  if (fighter->tianjiHp < 1) return MessageManger::Show("角色已经死亡，无法再选择上阵");
  const auto& lineup = Player().chosenDataDic;
  const int place = FirstFreePlace();
  if (!lineup.contains(fighter->id) && place > gateFighters)
    return MessageManger::Show("已经上阵" + Numeral(gateFighters) + "个角色了，无法再上阵了");
  PlayerInfoForSocket::_instance->SetChosenDataList(fighter->id, place);  // adds or removes him
  unconfirmedLineup = lineup;
  UpdateShow();
}

void TianjiChoosePanel::OnSureBtnClick() {
  std::vector<GameServerMessage::TianJiCharData> lineup;
  for (const auto& [index, chosen] : Player().chosenDataDic) lineup.push_back(*chosen);
  std::ranges::sort(lineup, {}, &GameServerMessage::TianJiCharData::pos);
  Model().CTosSetTianJiZhiZhengChars(std::move(lineup)).ShowMask();
  Hide();
}

}  // namespace

void RegisterGate() {
  MyLauncher::Add<RanshaoJindanPanel>("RanshaoJindanPanel", "天机之争");
  MyLauncher::Add<TianjiChoosePanel>("TianjiChoosePanel", "天机阵容");
}
