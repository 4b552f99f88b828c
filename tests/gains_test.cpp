/*
 * Checks what a player gains from levels, equipment, treasures, titles, fights and cultivation,
 * and that the tables offer no gain that breaks the game's economy. Most tests share a fixture
 * with one prepared player and call the server's functions directly on his record, without a
 * client. They usually take a number, change one thing and compare the difference with the row of
 * the table it should come from. The last test goes through requests instead, and compares the
 * player's whole record before and after each one.
 */
#include <gtest/gtest.h>

#include "config/ability.h"
#include "config/counted.h"
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "config/home.h"
#include "config/magicweapon.h"
#include "config/monster.h"
#include "config/shop.h"
#include "config/skill.h"
#include "game.h"
#include "newfolder.h"
#include "noon.h"
#include "player/CharacterData.h"
#include "player/decompose.h"
#include "protocol/bag.h"
#include "protocol/contest.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"
#include "rules/goods.h"
#include "rules/practice.h"
#include "sandbox/GameServer.h"
#include "sandbox/combat/abilities.h"
#include "sandbox/combat/arena.h"
#include "sandbox/cultivation/growth.h"
#include "sandbox/cultivation/titles.h"
#include "sandbox/drops.h"
#include "sandbox/newplayers.h"
#include "sandbox/pairs.h"
#include "sandbox/stats.h"
#include "sandbox/treasures/treasures.h"
#include "server.h"

using namespace GameServerMessage;
using enum BattleInfoType;

namespace {

constexpr int gourd = 8001, stopper = 9001, rope = 9002;  // a treasure and its two parts
constexpr int root = Paired::linggenLv;

// Tests what the stand-in server gives a player for growing.
class Gains : public GameTest {
 protected:
  Gains() {
    server.now = FromNoon;
    visit.player = NewPlayer(*tables, {.userID = 1, .Name = "云舟"}, Progress::Middle, 1);
    server.Prepare(visit.player);
    visit.player.Of<TocUpdataChengHaoData>() = {};  // titles would add to the numbers
  }

  CharTotalData& Hero() { return visit.player.chars.at(0); }
  // The new index comes from the player's own counter, so no two pieces share one. Callers use the
  // returned reference only until they give the same character another piece, because adding one
  // may move the others.
  EquipInCharData& Wear(CharTotalData& character, EquipInCharData piece) {
    piece.index = ++visit.player.lastItem;
    return character.equips.emplace_back(std::move(piece));
  }
  // Looks for the line of an art rather than its ID, since the ID differs from level to level. The
  // result points into the character's list and must be fetched again after LendArts has changed
  // it. It is null if he has no art of this line.
  const CharLearnedSkillData* ArtOf(const CharTotalData& character, int line) {
    for (const CharLearnedSkillData& art : character.skills)
      if (tables->skillData[art.skillID].skillPosTypeId == line) return &art;
    return nullptr;
  }

  // The server is declared before the visit, which is built from it. Both need the tables, which
  // the suite has loaded before a fixture is constructed.
  GameServer server{NewFolder("gains"), *tables};
  Visit visit{server};
};

TEST_F(Gains, WhatAPageShowsIsCounted) {
  ActorProps& props = *visit.player.props;
  const int realmShare = 50 * (props.JingjieLevel - 1);
  visit.player.SetValue(root, 1);
  Wear(Hero(), {.configID = gourd, .lv = 45});
  // Both parts stay one level below 30, so that a later case can cross this threshold.
  for (const int part : {stopper, rope}) Wear(Hero(), {.configID = part, .strengthLevel = 29});
  // Counts from the end: 1 is the rope, 2 the stopper, 3 the gourd. It looks the piece up at each
  // call, so no reference is kept while pieces are added.
  const auto worn = [&](size_t fromLast) -> EquipInCharData& {
    return Hero().equips.at(Hero().equips.size() - fromLast);
  };
  const PassiveSkillData& hidden =
      tables->passiveSkillData[tables->proPoolData[3001].skillIDs.at(1)];
  worn(2).extraProIDs = {hidden.id};
  // The case about the parts measures Crdt. If the rope raised it as well, the gain would be more
  // than half of the hidden skill.
  ASSERT_EQ(hidden.battleType, Crdt);
  ASSERT_NE(tables->magicWeaponPart[rope].battleType, Crdt);

  // The changes are not undone, so each case builds on the ones before it. The gain is measured
  // against the moment just before its own change.
  struct Case {
    const char* what;
    float BattleProperty::*stat;
    std::function<void()> change;
    float gain;
  };
  const auto wholes = [&](BattleInfoType type) {
    return StatsOf(*tables, visit.player, Hero()).GetCharacterProValue(type);
  };
  const float before = wholes(Gangq);
  visit.player.SetValue(root, 5);
  // With JingjieLevel 11 the realm gives 50 * 10 = 500, and raising the root from 1 to 5 adds a
  // fifth of that, 100.
  EXPECT_EQ(wholes(Gangq) - before, float(realmShare / 5))
      << "the root raises what the realm gives";

  // In the last case the root is still 5 from above. A new realm brings 50 and the root 50 / 5 =
  // 10 more, and 1.25 times these 60 is 75.
  for (const auto& [what, stat, change, gain] :
       {Case{"an ascended treasure gives essence", &BattleProperty::xianyuanliMax,
             [&] { worn(3).specialSkillLv = 1; }, float(tables->magicWeapon[gourd].xianyuanli)},
        Case{"both parts at +30 wake half as much again of what they hide", &BattleProperty::_crdt,
             [&] { worn(2).strengthLevel = worn(1).strengthLevel = 30; }, float(hidden.value1 / 2)},
        Case{"the strength of a new realm, and of its root, adds to the attack",
             &BattleProperty::_atkMax, [&] { ++props.JingjieLevel; }, 1.25f * (50 + 50 / 5)}}) {
    const float earlier = StatsOf(*tables, visit.player, Hero()).*stat;
    change();
    EXPECT_EQ(StatsOf(*tables, visit.player, Hero()).*stat - earlier, gain) << what;
  }

  props.ActorLevel = 1;
  const float untaught = wholes(Con);
  props.ActorLevel = 2;
  // The second level adds the difference between its row and the first one, not the whole of its
  // own row.
  EXPECT_EQ(wholes(Con) - untaught, float(tables->xiuweiData[2]._con - tables->xiuweiData[1]._con))
      << "the first step of experience, too";
}

TEST_F(Gains, TreasuresGrowWithTheFightsOfTheParty) {
  struct Case {
    int level, exp, growth, newLevel, newExp;
  };
  // The experience that leads from this level to the next one.
  const auto need = [&](int level) { return tables->magicWeaponUpgradeData[level].upExp; };
  CharTotalData& partner = visit.player.chars.at(1);
  GrowTreasures(visit, 5, true);  // nobody wears one yet
  Wear(partner, {.configID = gourd, .lv = 1});
  GrowTreasures(visit, 5, true);
  EXPECT_EQ(TreasureOf(*tables, partner)->exp, 0)
      << "the treasures of partners grow only while the hero wears one, too";
  EquipInCharData& treasure = Wear(Hero(), {.configID = gourd});
  // The cases are a plain gain, a step that leaves a rest (one short plus 7 leaves 6), two levels
  // at once with a rest of 3, and level 35, where experience gathers beyond the need without
  // raising the level.
  for (const auto& [level, exp, growth, newLevel, newExp] :
       {Case{1, 0, 7, 1, 7}, Case{1, need(1) - 1, 7, 2, 6}, Case{1, 0, need(1) + need(2) + 3, 3, 3},
        Case{35, need(35), 7, 35, need(35) + 7}}) {
    treasure.lv = level;
    treasure.exp = exp;
    GrowTreasures(visit, growth, true);
    EXPECT_EQ(treasure.lv, newLevel) << "level " << level;
    EXPECT_EQ(treasure.exp, newExp) << "level " << level;
  }
  // The partner's treasure had stayed at 0, and has grown in the same calls since the hero wears
  // one.
  EXPECT_GT(TreasureOf(*tables, partner)->exp, 0);
}

// A worn treasure has an art of its own and raises others. Both end when it is taken off.
TEST_F(Gains, TreasuresLendTheirArts) {
  const int line = tables->magicWeapon[gourd].skillPosTypeId;
  constexpr int swords = 101001, raisesSwords = 302;
  for (const size_t who : {0, 1}) {
    SCOPED_TRACE(who);
    CharTotalData& character = visit.player.chars.at(who);
    // The hero's arts leave place 1 free between them, so a treasure's art that was simply put at
    // the end would be noticed.
    if (who == 0)
      character.skills = {{.pos = 0, .skillID = swords + 9}, {.pos = 2, .skillID = 101021}};
    const std::vector<CharLearnedSkillData> before = character.skills;
    Wear(character, {.configID = gourd,
                     .lv = 1,
                     .magicSkillLocalLevel = 2,
                     .abilityArray = {raisesSwords, raisesSwords + 1}});
    // LendArts goes by what is worn at the moment, so it is called again after each change of
    // equipment.
    LendArts(visit);
    const CharLearnedSkillData* art = ArtOf(character, line);
    ASSERT_TRUE(art);
    EXPECT_EQ(art->skillID, line + 1);
    EXPECT_EQ(art->pos, who == 0 ? 1 : 0) << "the player's first free place, a partner's first";
    // The partner's art of the treasure goes to place 0, and whatever was there has to move,
    // because two arts may not share a place.
    for (const CharLearnedSkillData& other : character.skills)
      EXPECT_EQ(std::ranges::count(character.skills, other.pos, &CharLearnedSkillData::pos), 1);
    if (who == 0) {
      EXPECT_EQ(ArtOf(character, 101021)->AddLevel, 1);
      const int levels = ArtOf(character, swords)->AddLevel;
      // The sword art is at 101010 already. If the treasure added one level, row 101011 would have
      // to exist and belong to the same line, since the next ID could also be the start of another
      // art.
      const Skill* highest = tables->skillData.Find(swords + 9 + levels);
      ASSERT_TRUE(highest);
      EXPECT_EQ(highest->skillPosTypeId, swords)
          << "the treasure adds no level beyond the last one";
    }
    // The treasure was put on last, so this takes off exactly that piece.
    character.equips.pop_back();
    LendArts(visit);
    EXPECT_FALSE(ArtOf(character, line));
    EXPECT_EQ(character.skills.size(), before.size());
  }
}

TEST_F(Gains, SuitsAndEffectsWorkInFights) {
  // Builds a new fighter for each question, so that it reflects what the hero wears now.
  const auto has = [&](int ability) {
    const Shared<CharacterData> fighter = Fighter(*tables, visit.player, Hero());
    return std::ranges::count(fighter->abilityList, ability, &Ability::abilityID) > 0;
  };
  // A piece from the start could belong to the suit and wake its skills too early.
  Hero().equips.clear();
  const auto abilityOf = [&](int skill) { return tables->passiveSkillData[skill].abilityID; };
  const EquipSuitData& suit = tables->equipSuitData[tables->magicWeapon[gourd].suitID];
  Wear(Hero(), {.configID = gourd, .lv = 1});
  // One piece of the suit wakes nothing, two wake its first skill and three the second.
  EXPECT_FALSE(has(abilityOf(suit.skillIDs[0])));
  Wear(Hero(), {.configID = stopper});
  EXPECT_TRUE(has(abilityOf(suit.skillIDs[0])));
  EXPECT_FALSE(has(abilityOf(suit.skillIDs[1])));
  Wear(Hero(), {.configID = rope});
  EXPECT_TRUE(has(abilityOf(suit.skillIDs[1])));

  constexpr int robe = 4111001, effect = 7017;
  EquipInCharData& piece = Wear(Hero(), {.configID = robe});
  EXPECT_FALSE(has(abilityOf(effect)));
  // The robe alone lacks the ability. It comes from the effect on this one piece.
  piece.fengYinSkillIDs = {effect};
  EXPECT_TRUE(has(abilityOf(effect)));
}

TEST_F(Gains, LuckAndTheRootCountInEachFight) {
  // This is a copy, so the changed drop doesn't reach the table that other tests use.
  CombatPoint point = tables->combatPoint[100101];
  point.dropID = 301;  // always brings the same number of things
  const size_t plain = Draw(*tables, server.dice, point.dropID).size();
  // Luck 500 doubles the number of things, and the root adds its own share to the cultivation. The
  // first case is the measure without luck.
  for (const auto& [luck, level, times] : {std::tuple(0, 1, 1), {500, 5, 2}}) {
    visit.player.SetValue(greatestLuck, luck);
    visit.player.SetValue(root, level);
    const TocFightReward reward = server.RewardVictory(visit, point);
    EXPECT_EQ(reward.itemRewards.size(), times * plain) << luck;
    EXPECT_EQ(reward.props->JingjieCurrentXiuwei,
              point.realXiuwei + tables->lingGenData[level].addXiuWei);
  }
  // PushStats writes the computed luck over the value set here, cut to a whole number.
  visit.player.SetValue(greatestLuck, 0);
  visit.PushStats(Hero());
  EXPECT_EQ(visit.ValueOf(greatestLuck), int(StatsOf(*tables, visit.player, Hero())._lucky));
}

TEST_F(Gains, MisfortuneWeakensEachBlow) {
  constexpr int32_t misfortune = Paired::eyunFlag, fights = 10;
  const auto harm = [this] {
    // The sum of ten fights is compared, each with the same dice in both rounds, so the misfortune
    // alone can make the difference.
    server.dice = Dice(1);  // the same luck otherwise
    int64_t sum = 0;
    for (int32_t i = 0; i < fights; ++i)
      sum += server.Fight(visit.player, tables->combatPoint[100101], 1e9f).curDmg;
    return sum;
  };
  const int64_t usual = harm();
  visit.player.SetValue(misfortune, 1);
  EXPECT_LT(harm(), usual);
}

// An hour of cultivation brings no less than an hour of fights, at the realm where its method is
// found.
TEST_F(Gains, ARetreatIsWorthItsTime) {
  constexpr int fightsAnHour = 90, levelsPerRealm = 2;
  for (const auto [id, method] : tables->dongfuData) {
    if (method->type != DongfuType::XiuLian) continue;
    const MapData* place = nullptr;
    // The first map of this type is taken in any case, so that a place is found even for the
    // lowest realm. Later rows replace it while their level fits: a method for realm 5 looks at
    // maps up to level 10.
    for (const auto [map, row] : tables->mapData)
      if (row->type == MapType::Tavrin &&
          (!place || row->level <= levelsPerRealm * method->reqJingJieLv))
        place = row;
    const int fight = tables->combatPoint[place->combatPointIDs.at(0)].realXiuwei;
    EXPECT_GE(CultivationGain(method->xiuwei, method->reqJingJieLv, nullptr), fightsAnHour * fight)
        << method->name;
  }
}

TEST_F(Gains, WhatIsTakenApartLeavesThingsThatExist) {
  for (const auto [id, kind] : tables->inventory)
    for (const auto& [part, count] : GetFenJieGain(*kind, 1).items) {
      EXPECT_TRUE(tables->inventory.Find(part)) << kind->name << " leaves " << part;
      EXPECT_GT(count, 0) << kind->name;
    }
}

TEST_F(Gains, NothingIsBoughtToBeTakenApartForMoreMoney) {
  // Both sides are multiplied out, which avoids the rounding of a division. If 10 pieces cost 300,
  // and taking apart has a cost of 5 and a gain of 100, then 300 * 5 = 1500 must exceed 100 * 10 =
  // 1000. The 64 bits keep the products from overflowing.
  for (const auto [id, offer] : tables->shopItemData)
    for (const auto& [item, count] : Counted(offer->inventoryIDs, offer->inventoryNums)) {
      const Inventory* kind = tables->inventory.Find(item);
      if (!kind || offer->saleType != ShopSaleType::Coin) continue;
      EXPECT_GT(int64_t{offer->price} * GetFenJieCost(*kind),
                GetFenJieGain(*kind, 1).coin * int64_t{count})
          << offer->name;
      // Selling the goods straight back must not pay either.
      EXPECT_GT(offer->price, int64_t{kind->salePrice} * count) << offer->name;
    }
}

// All turns of the wheel together bring more than a player could recharge in a year. So no drop box
// has the card that begins it anew.
TEST_F(Gains, TheWheelBeginsAnewForRechargesAlone) {
  for (const auto [id, group] : tables->dropGoodGroup)
    EXPECT_EQ(std::ranges::count(group->itemInfoArray_id, Goods::wheelCard), 0) << id;
}

TEST_F(Gains, TheTitleOfTheLuckyMakesLuckGrow) {
  const float before = StatsOf(*tables, visit.player, Hero())._lucky;
  Award(visit, 1014);
  // The five percent count for the title's own 100 as well: from 0, the luck becomes 105.
  EXPECT_FLOAT_EQ(StatsOf(*tables, visit.player, Hero())._lucky, (before + 100) * 1.05f);
}

TEST_F(Gains, ATitleThatIsOverIsEarnedAgain) {
  constexpr int drinker = 1122, jars = 10;
  const auto& titles = visit.player.Of<TocUpdataChengHaoData>().infos;
  CountToward(visit, drinker, jars);
  ASSERT_EQ(titles.size(), 1);
  visit.player.Of<TocUpdataChengHaoData>().infos[0].bActive = false;
  // Nine more jars would be enough if the ten old ones still counted.
  CountToward(visit, drinker, jars - 1);
  EXPECT_FALSE(titles[0].bActive) << "the count begins anew";
  CountToward(visit, drinker);
  EXPECT_TRUE(titles[0].bActive);
  // The old entry is renewed, and no second one is added.
  EXPECT_EQ(titles.size(), 1);
}

using GainsServer = ServerTest;

TEST_F(GainsServer, WhatBringsNothingTakesNothing) {
  const int32_t actorID = Find<TocEnterGame>(Enter(1, Progress::End))->Info->ActorID;
  constexpr int32_t thunder = 102, lastMortal = 72, book = 900'000'001, womb = 101, art = 107001;
  // He gets far more money, experience and cultivation than he needs, and is at the end of each
  // path. So a request is refused because it would bring nothing, not because he can't pay.
  server.WithPlayer(actorID, [&](Visit& visit) {
    Player& player = visit.player;
    ActorProps& props = *player.props;
    props.JingjieCurrentXiuwei = props.Coin = 9'000'000'000;
    player.chars.at(0).mainData->exp = 9'000'000'000;
    player.chars.at(0).mainData->lv = 150;
    props.JingjieLevel = 117;  // the last
    props.Qishu01times = 999;
    player.SetValue(root, 12);
    player.Of<FaShenInfo>() = {.lv = 1, .skillIDs = {art}};
    player.bags->skillBooks.push_back({.index = book, .configID = 2101, .count = 1});
    player.chars.at(1).mainData->daotaiShentongIds.at(0) = womb;
    player.Of<TocUpdateDongFuCanWuInfo>() = {.id = 152, .bIsLearn = true, .startTime = 1};
  });
  // Compares the complete record as text, so a loss in any part of it is found, whatever the
  // request was about.
  const auto takesNothing = [&](const auto& ask) {
    std::string before, after;
    server.WithPlayer(actorID, [&](Visit& visit) { before = visit.player.ToFile(); });
    Answers(ask);
    server.WithPlayer(actorID, [&](Visit& visit) { after = visit.player.ToFile(); });
    return before == after;
  };
  // Gives him the titles that he has earned, which would change his record later.
  Answers(TosOPLevelUP{.type = VQPROPTYPE_MAINCHARLEVEL});
  EXPECT_TRUE(takesNothing(TosLingGenOp{.opType = 1})) << "he has the last root already";
  EXPECT_TRUE(takesNothing(TosQiShuDuiHuan{.type = VQQiShuDuiHuanTYPE_1To2, .count = 1}));
  EXPECT_TRUE(takesNothing(TosDongfuDunWu{})) << "the book is understood";
  EXPECT_TRUE(takesNothing(TosJiaYuanOP{.type = 103, .params = {1}})) << "there is no next realm";
  EXPECT_TRUE(takesNothing(TosDaoLvSpecialOP{.charIndex = 2, .type = 4, .params = {0, womb}}));
  EXPECT_TRUE(takesNothing(TosFaShenOp{.opType = 4, .param2 = book}))
      << "the only ability would be replaced by itself";
  EXPECT_TRUE(takesNothing(TosSkillBookLearn{.opType = 1, .charIndex = 1, .itemIndex = book}))
      << "this book is for dharma bodies, not for heroes";
  server.WithPlayer(actorID, [&](Visit& visit) {
    visit.player.props->JingjieLevel = lastMortal;
    visit.player.Of<TocUpdatePlayerDuJieInfo>().info->CurDuJieID = thunder;
  });
  // Repeats the request from above, so that a title which may be due after the change of realm
  // doesn't disturb the comparison.
  Answers(TosOPLevelUP{.type = VQPROPTYPE_MAINCHARLEVEL});
  EXPECT_TRUE(takesNothing(TosOPLevelUP{.type = VQPROPTYPE_JINGJIELV}))
      << "he has already paid for this breakthrough";
}

}  // namespace
