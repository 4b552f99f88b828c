/*
 * Plays the player's dealings with his gear through the real pages: taps on the stage send
 * requests, the server answers, and the checks read the player's data, the buttons or the last
 * toast. The tests share the player, model, server and stage of the fixture, and some change the
 * client's or the server's data directly to set up a case. An answer comes later than its request,
 * so a step that depends on one first passes through Until, Wait or a Tap that is told which
 * answer to expect. The tests of RichTest do the same with an account at the end of the game.
 */
#include "config/monster.h"
#include "features/equipment/EquipChangeList.h"
#include "features/equipment/EquipedBaoshiInfo.h"
#include "features/equipment/equipment.h"
#include "features/equipment/onekey.h"
#include "ingame.h"
#include "look.h"
#include "player/CharacterData.h"
#include "player/sales.h"
#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "rules/titles.h"
#include "sandbox/cultivation/titles.h"
#include "ui/MadeTree.h"

using namespace GameServerMessage;

namespace {

// The first two end in a slash because names are appended to them. firstCell is built from bag, so
// it has to stay behind it in this declaration.
const std::string bag = "Pages/InventoryUI/", gear = "Dialogs/EquipInofo/",
                  firstCell = bag + "Grid/cell(Clone)";

// The inherited constructors let RichTest choose another stage of progress.
class GearTest : public InGameTest {
 protected:
  using InGameTest::InGameTest;

  // A plain sum without weights, good only for comparing the same hero before and after a change.
  // A loss in one stat can hide behind a gain in another.
  float Strength() const {
    const BattleProperty& stats = player.character01->battleProperty;
    return stats._hpMax + stats._crdt + stats._atkMax + stats._magicMax;
  }
  // Binds all pieces, so that no question asks whether one may be bound.
  void BindAll() {
    // Reaches only what the bag holds at this moment; pieces that come into it later need another
    // call.
    for (const auto& [index, it] : player.inventoryItemlist) it->bindFlag = Binding::Bound;
  }
  size_t Worn() const { return player.character01->equipInCharacterItemData.size(); }
};

TEST_F(GearTest, WhatAFightGaveMakesStronger) {
  const size_t before = player.inventoryItemlist.size(), worn = Worn();
  const auto& points = tables->mapData[player.mapID].combatPointIDs;
  // Goes round the map's combat points, so with three points the fifth fight (index 4) is at point
  // 1. It stops at the first fight that puts something into the bag, and 300 fights bound the bad
  // luck.
  for (int fight = 0; fight < 300 && player.inventoryItemlist.size() == before; ++fight) {
    model.CTosNewFightReward(points[static_cast<size_t>(fight) % points.size()]);
    // The bag grows only with the answer, so the loop condition would look at old data without
    // this wait.
    ASSERT_TRUE(Until([&] { return !model.Awaits<TosNewFightReward>(); }));
  }
  ASSERT_GT(player.inventoryItemlist.size(), before);

  const CharacterData& hero = *player.character01;
  const float strength = Strength();
  BindAll();
  // The same piece is put on under four kinds of answer. Refused and Missing must leave the stats
  // as they were, Late and Given must raise them. Given comes last because the steps below need
  // the piece to stay on.
  for (const Answer answer : {Answer::Refused, Answer::Missing, Answer::Late, Answer::Given}) {
    ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
    ExpectReadable(stage.Root().At("Pages/InventoryUI"));
    stage.SavePicture("out/bag.png");
    ASSERT_TRUE(Tap(firstCell));
    ExpectReadable(stage.Root().At("Dialogs/EquipInofo"));
    stage.SavePicture("out/gear.png");
    Tap(gear + "btnList/putonBtn", answer);
    EXPECT_FALSE(IsShown("Dialogs/EquipInofo"));
    // Relies on the order of the values in Answer: those before Late change nothing. The strength
    // compared with is the one from before the loop, so a round must not leave a piece on for the
    // next.
    EXPECT_EQ(Strength() > strength, answer >= Answer::Late);
    model.ForgetRequests();
    // After Late the piece is on and has to come off again, or the next round would start
    // stronger. Taking off all but the weapon must lead back to the count from the start, so this
    // expects a hero who began with nothing but his weapon.
    if (answer != Answer::Late) continue;
    for (const auto& [index, piece] : hero.equipInCharacterItemData)
      if (piece->it->invetory->EquipType != EquipType::Weapon)
        model.CTosCharEquip(index, hero.index, false, piece->pos);
    ASSERT_TRUE(Until([&] { return Worn() == worn; }));
  }

  // The sword is taken off, and put on again from the list of those that the hero can hold.
  const std::string sword = "Pages/CharacterPanelUI/equipBtnList/weaponEquip";
  // Measured with both the sword and the newly found piece on, unlike strength above.
  const float armed = Strength();
  ASSERT_TRUE(Tap("Bars/MenuBtn/CharBtn"));
  ASSERT_TRUE(Tap(sword));
  Tap(gear + "btnList/takeoffBtn", Answer::Given);
  EXPECT_FALSE(hero.weaponInventoryItem);
  // The same slot now opens the list of candidates, because it is empty; with the sword in it, it
  // opened the piece's own dialog.
  ASSERT_TRUE(Tap(sword));
  ExpectReadable(stage.Root().At("Dialogs/EquipChangeListBg"));
  stage.SavePicture("out/compare.png");
  Tap("Dialogs/EquipChangeListBg/list/row(Clone)/Button", Answer::Given);
  EXPECT_GE(Strength(), armed);

  ASSERT_TRUE(Tap("Pages/CharacterPanelUI/charPhoto/qiehuanBtn"));
  stage.SavePicture("out/best.png");
  // The first call missed whatever has come into the bag since, such as pieces that were taken
  // off.
  BindAll();
  Tap("Pages/YiJianHuanZhuangPanel/rules/btn01", Answer::Given);
  EXPECT_GT(Worn(), worn);
  // The rule that chooses the best gear also weighs stats that Strength() leaves out.
  EXPECT_GE(Strength(), 0.9f * armed) << "nothing better is left in the bag";

  // The next fight pays again.
  const int64_t coin = player.coin;
  ASSERT_TRUE(Tap("Bars/MenuBtn/CombatBtn"));
  EXPECT_TRUE(Until([&] { return player.coin > coin; }));
}

// Each piece gets one gem and one soul on the server. One piece is sold and another taken apart,
// so both ways must return what was set in: 1 + 1 = 2 of each kind. The exact count also requires
// that the player owns none of them loose beforehand.
TEST_F(GearTest, WhatWasSetIntoAPieceComesBackWhenItGoes) {
  constexpr int gem = 3005, soul = 21010;
  std::vector<int64_t> pieces;
  server.WithEveryoneOnline([&](Visit& visit) {
    for (EquipInfo& piece : visit.player.bags->Equips) {
      piece.holeIDs = {gem};
      piece.xueJiArr = {soul};
      pieces.push_back(piece.index);
    }
  });
  // One piece is needed for each of the two ways to part with it.
  ASSERT_GE(pieces.size(), 2u);
  model.CTosSellEquip({{.index = pieces[0], .count = 1}});
  model.CTosEquipOP(0, *player.inventoryItemlist.at(pieces[1]), VQEQUIPOPPTYPE_FENJIE, 0, {});
  Wait();
  for (const int set : {gem, soul}) EXPECT_EQ(player.ComputeInventoryNum(set), 2) << set;
}

TEST_F(GearTest, TitlesRaiseThePriceOfGearByWhatThePageSays) {
  const auto piece = std::ranges::find_if(player.inventoryItemlist, [](const auto& entry) {
    return entry.second->invetory->InventoryType == InventoryType::Equip;
  });
  ASSERT_NE(piece, player.inventoryItemlist.end());
  const Inventory& kind = *piece->second->invetory;
  // The price before is read anew for each title, so the second one must raise it above what the
  // first already gave.
  for (const int32_t title : {Title::pedlar, Title::profiteer}) {
    const int64_t before = SalePrice(kind);
    int64_t paid = 0;
    server.WithEveryoneOnline([&](Visit& visit) {
      Award(visit, title);
      // The server's price is taken right after the award, while the client may not know of the
      // title yet. The client must then arrive at the same sum by itself.
      paid = PaidFor(visit, kind, 1);
    });
    EXPECT_TRUE(Until([&] { return SalePrice(kind) > before; })) << title;
    EXPECT_EQ(SalePrice(kind), paid) << title;
  }
}

TEST_F(GearTest, APieceIsOfferedAsSoonAsHeHasGrownIntoIt) {
  constexpr int sword = 4011020;
  server.WithEveryoneOnline([](Visit& visit) { visit.Give({{.id = sword, .count = 1}}); });
  Wait();
  // Set on the client alone, so that the level is the only thing still missing.
  player.jingjieLevel = 7;  // the realm that it asks for
  EquipChangeList::Instance().Show(EquipType::Weapon, player.character01);
  SceneObject& list = stage.Root().At("Dialogs/EquipChangeListBg/list");
  for (const auto& [index, it] : player.inventoryItemlist)
    if (it->invetory->id == sword) ShowPiece(it);
  // The list and the piece's dialog are open together, and their buttons must agree. The row is
  // looked up at each call, since a refresh may have replaced it.
  const auto isOffered = [&] {
    const bool isInList = list.At("row(Clone)/Button").Alpha() == 1;
    EXPECT_EQ(stage.Root().At(gear + "btnList/putonBtn").Alpha() == 1, isInList);
    return isInList;
  };
  EXPECT_FALSE(isOffered());
  // Nothing is reopened after the level-up: the open list and dialog have to follow the pushed
  // data themselves.
  server.WithEveryoneOnline([](Visit& visit) {
    visit.MainCharacter().mainData->exp = 1'000'000;
    visit.LevelUpAndPush(visit.MainCharacter());
  });
  Wait();
  EXPECT_TRUE(isOffered());
}

class RichTest : public GearTest {
 protected:
  RichTest() : GearTest(Progress::End) {}
};

TEST_F(RichTest, WhatIsSparedSurvivesTheSmith) {
  // The player puts on a treasure, and locks the pieces that he wears.
  MyLauncher::Show("CharacterPanelUI");
  Settle();
  ASSERT_TRUE(Tap("Pages/CharacterPanelUI/fabaoList/fabaoEquip"));
  ASSERT_TRUE(Tap("Dialogs/EquipChangeListBg/list/row(Clone)/Button"));
  ASSERT_TRUE(Until([&] { return player.character01->magicWeaponItem != nullptr; }));
  stage.SavePicture("out/character.png");
  ASSERT_TRUE(Tap("Pages/CharacterPanelUI/fabaoList/fabaoEquip"));
  ExpectReadable(stage.Root().At("Dialogs/FabaoInfoBg"));
  stage.SavePicture("out/treasure.png");
  // For a treasure that is already worn this button leads to the list of others, which the next
  // tap closes. The robe's dialog below behaves the same way.
  ASSERT_TRUE(Tap("Dialogs/FabaoInfoBg/btnList/putonBtn"));
  stage.SavePicture("out/treasures.png");
  ASSERT_TRUE(Tap("Dialogs/EquipChangeListBg/backBtn"));
  ASSERT_TRUE(Tap("Pages/CharacterPanelUI/equipBtnList/clothEquip"));
  ExpectReadable(stage.Root().At("Dialogs/EquipInofo"));
  stage.SavePicture("out/worn.png");
  ASSERT_TRUE(Tap(gear + "suodingToggle"));
  EXPECT_TRUE(Until([&] { return player.character01->clothInventoryItem->isSuoding; }));
  ASSERT_TRUE(Tap(gear + "btnList/putonBtn"));
  stage.SavePicture("out/candidates.png");
  ASSERT_TRUE(Tap("Dialogs/EquipChangeListBg/backBtn"));

  // Their fates differ: the first is deselected on the page, the second is sold meanwhile, and the
  // third is taken apart. Only the first may be left at the end.
  std::vector<int64_t> plain;  // those that the first rule finds
  for (const auto& [index, it] : player.inventoryItemlist)
    if (it->invetory->quality == 6 && plain.size() < 3) {
      it->strengthMax = 20;
      plain.push_back(index);
    }
  ASSERT_EQ(plain.size(), 3u);
  ASSERT_TRUE(Tap("Bars/MenuBtn/PackageBtn"));
  stage.SavePicture("out/fullbag.png");
  ASSERT_TRUE(Tap(bag + "keys/fenjieBtn"));
  stage.SavePicture("out/decompose.png");
  const std::string smith = "Pages/YiJianFenJiePanel/";
  SceneObject& first = stage.Root().At(smith + "list/cell(Clone)");
  // Deselects the first cell. The check at the end counts on this cell showing plain[0], the first
  // match in the order of the bag.
  first.Get<TouchArea>()->tapped.Fire();
  Settle();
  // One piece is sold while the page is open, which doesn't keep the others from being taken apart.
  LogicModel::Instance->CTosSellEquip({{.index = plain[1], .count = 1}});
  ASSERT_TRUE(Until([&] { return !player.inventoryItemlist.contains(plain[1]); }));
  Settle();
  ASSERT_TRUE(Tap(smith + "fenjieBtn"));
  ASSERT_TRUE(Tap("Questions/SureDialoguePanel/keys/sureBtn"));
  Wait();
  for (const int64_t index : plain)
    EXPECT_EQ(player.inventoryItemlist.contains(index), index == plain[0]);
  EXPECT_FALSE(IsShown("Pages/YiJianFenJiePanel"));
}

TEST_F(RichTest, AGemIsTakenOutOfItsHole) {
  SceneObject& card = MyUiManger::LayerObject(Layer::Dialog).Make("card");
  MadeTree::MakePanel(card, "宝石", true);
  auto& info = card.Add<EquipedBaoshiInfo>();
  const Shared<InventoryItem> robe = player.character01->clothInventoryItem;
  // Hole 0 is empty and hole 1 holds a gem, so the button to take it out must be hidden for the
  // first and shown for the second.
  robe->holeIDs = {0, 3005};
  const std::string key = "Dialogs/card/info/xiexiaBtn";
  info.Show(robe, 0, player.character01);
  EXPECT_FALSE(IsShown(key));
  info.Show(robe, 1, player.character01);
  Settle();
  ExpectReadable(card);
  stage.SavePicture("out/gem.png");
  ASSERT_TRUE(Tap(key));
  // The sent request is enough here, because the gem was put into the client's copy only.
  EXPECT_TRUE(model.Awaits<TosEquipOp>());
}

TEST_F(RichTest, PartnersHoldDivineWeaponsAndHeDoesNot) {
  constexpr int partnerID = 102;
  const Shared<CharacterData> partner = player.characterData.at(partnerID);
  // A copy, because the loop erases from the player's own map, which would invalidate the iterator
  // it stands on.
  const auto all = player.inventoryItemlist;
  std::vector<Shared<InventoryItem>> divine;
  // Ordinary weapons leave the bag, so that the first row of the partner's list is a divine one.
  // Divine weapons that this partner may not wear stay but aren't collected.
  for (const auto& [index, it] : all)
    if (it->invetory->EquipType == EquipType::Shenbing && MayWear(*it, *partner))
      divine.push_back(it);
    else if (it->invetory->EquipType == EquipType::Weapon)
      player.inventoryItemlist.erase(index);
  ASSERT_FALSE(divine.empty());
  BindAll();

  const int64_t own = player.character01->weaponInventoryItem->index;
  ShowPiece(divine[0]);
  Settle();
  ASSERT_TRUE(Tap(gear + "btnList/putonBtn"));
  // Gives a wrongly sent request the time to take effect, since the check is that nothing has
  // changed.
  Wait();
  EXPECT_EQ(player.character01->weaponInventoryItem->index, own);

  EquipChangeList::Instance().Show(EquipType::Weapon, partner);
  Settle();
  ASSERT_TRUE(Tap("Dialogs/EquipChangeListBg/list/row(Clone)/Button"));
  EXPECT_TRUE(Until([&] {
    // The partner may hold no weapon at all until the answer comes.
    return partner->weaponInventoryItem &&
           partner->weaponInventoryItem->invetory->EquipType == EquipType::Shenbing;
  }));
}

TEST_F(RichTest, TheBestRobeIsOneThatHeMayWear) {
  const CharacterData& hero = *player.character01;
  model.CTosCharEquip(hero.clothInventoryItem->index, hero.index, false, VQEQUIPTYPE_CLOTH);
  ASSERT_TRUE(Until([&] { return !hero.clothInventoryItem; }));
  // Takes the better robes for everybody away, so that the best ones in the bag are for partners.
  std::vector<int64_t> better;
  // Collects the keys first, because erasing inside this loop would break it. The filter covers
  // every kind of gear without a job above level 120, not just robes.
  for (const auto& [index, it] : player.inventoryItemlist)
    if (it->invetory->job == EquipJobType::None && it->invetory->lv > 120) better.push_back(index);
  for (const int64_t index : better) player.inventoryItemlist.erase(index);
  BindAll();
  MyLauncher::Show("YiJianHuanZhuangPanel");
  Settle();
  ASSERT_TRUE(Tap("Pages/YiJianHuanZhuangPanel/rules/btn01"));
  ASSERT_TRUE(Until([&] { return hero.clothInventoryItem != nullptr; }));
  EXPECT_EQ(hero.clothInventoryItem->invetory->job, EquipJobType::None);

  // How far a piece is enhanced counts, not how far others could be.
  const int64_t worn = hero.clothInventoryItem->index;
  // The worn robe stands at 30 of its enhancement and the rest at 0 with room up to 60. A choice
  // by what could become of a piece would swap the robe, a choice by what it is now keeps it.
  hero.clothInventoryItem->strengthLevel = 30;
  for (const auto& [index, it] : player.inventoryItemlist) {
    it->strengthLevel = 0;
    it->strengthMax = 60;
  }
  ToolManager::OneKeyMost();
  Wait();
  EXPECT_EQ(hero.clothInventoryItem->index, worn);

  // When there is nothing to change the player is told so, or which piece would be better with the
  // same work: here the same robe with a gem.
  constexpr int gem = 3001;
  const auto spare = std::ranges::find_if(player.inventoryItemlist, [](const auto& each) {
    return each.second->invetory->EquipType == EquipType::Cloth;
  });
  ASSERT_NE(spare, player.inventoryItemlist.end());
  *spare->second = *hero.clothInventoryItem;
  // The copy also took over the worn robe's index, which has to match the key in the bag again.
  spare->second->index = spare->first;
  // At 0 against 30 the copy is weaker today, but with equal work its gem puts it ahead. So
  // nothing is changed, and the toast names the slot and the promise.
  spare->second->strengthLevel = 0;
  spare->second->strengthMax = 60;
  spare->second->holeIDs = {gem};
  EXPECT_FALSE(ToolManager::OneKeyMost());
  EXPECT_NE(LastToast().find("淬炼后更强"), std::string::npos) << LastToast();
  EXPECT_NE(LastToast().find("衣服+"), std::string::npos) << LastToast();
  // Without room for enhancement no piece can promise to overtake the worn one, so the plain
  // message appears instead.
  for (const auto& [index, it] : player.inventoryItemlist) it->strengthMax = 1;
  EXPECT_FALSE(ToolManager::OneKeyMost());
  EXPECT_EQ(LastToast(), "背包中没有更合适的装备");
}

}  // namespace
