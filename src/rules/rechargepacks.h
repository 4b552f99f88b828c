#pragma once

#include <algorithm>

#include "protocol/operations.h"
#include "rules/gifts.h"
#include "rules/goods.h"
#include "rules/recharge.h"

// A gift pack for players who top up. A player gets one pack for every `yuan` yuan that he pays.
struct RechargePack {
  int32_t operation;  // the request that claims the pack
  int32_t yuan;
  Gifts gifts;
  int32_t startsAfter = 0;  // the first yuan, which earn no packs
  // If this is 10, for example, every tenth pack also contains `extra`. If it is 0, no pack does.
  int32_t extraEach = 0;
  Gift extra = {};

  constexpr int32_t EarnedBy(int32_t stones) const {
    return std::max(stones / stonesPerYuan - startsAfter, 0) / yuan;
  }
};

// If you replace an item here, also change its name in rechargepacks.cpp or GetTreasureItemUI.cpp.
namespace RechargePacks {
// The packs `thousand` and `tenThousand` count only what a player has paid beyond this sum.
constexpr int32_t repeatedFrom = 10'000;  // yuan
constexpr Gift inThousand[] = {{Goods::stoneBag, 50},
                               {Goods::coinBag, 10'000},
                               {Goods::skyCrystal, 60},
                               {Goods::soulStone, 200},
                               {Goods::goldMother, 20}};
constexpr RechargePack thousand = {RewardOp::Thousand, 1'000, inThousand, repeatedFrom};
constexpr Gift inTenThousand[] = {{Goods::stoneBag, 300},   {Goods::divineChest, 30},
                                  {Goods::strongStone, 2},  {Goods::punchStone, 5},
                                  {Goods::marrowPill, 750}, {Goods::longDreamCard, 10}};
constexpr RechargePack tenThousand = {RewardOp::TenThousand, 10'000, inTenThousand, repeatedFrom};

constexpr Gift in200[] = {{Goods::yuanPill, 60},      {Goods::dreamCard, 2},
                          {Goods::evolutionPill, 20}, {Goods::immortalStone, 1},
                          {Goods::stoneBag, 5},       {Goods::warPearl, 3},
                          {Goods::goldMother, 1},     {Goods::coinBag, 2'000}};
constexpr RechargePack endless200 = {RewardOp::EndlessOf200, 200, in200, 0, 50,
                                     {Goods::wheelCard, 1}};
constexpr Gift in500[] = {{Goods::stoneBag, 25},   {Goods::coinBag, 10'000},
                          {Goods::goldMother, 10}, {Goods::marrowPill, 30},
                          {Goods::returnPill, 10}, {Goods::materialChest, 5}};
constexpr RechargePack endless500 = {RewardOp::EndlessOf500,    500, in500, 0, 20,
                                     {Goods::longDreamCard, 10}};
constexpr Gift in1000[] = {{Goods::stoneBag, 50},       {Goods::coinBag, 20'000},
                           {Goods::marrowPill, 100},    {Goods::returnPill, 150},
                           {Goods::evolutionPill, 200}, {Goods::dreamCard, 2}};
constexpr RechargePack endless1000 = {RewardOp::EndlessOf1000, 1'000, in1000, 0, 10,
                                      {Goods::marrowPill, 500}};
constexpr Gift in2000[] = {{Goods::stoneBag, 50},    {Goods::marrowPill, 200},
                           {Goods::returnPill, 200}, {Goods::evolutionPill, 200},
                           {Goods::wildCard, 10},    {Goods::oldCoin, 40}};
constexpr RechargePack endless2000 = {RewardOp::EndlessOf2000, 2'000, in2000, 0, 5,
                                      {Goods::wildCard, 50}};

// The pack `monthly` counts only the top-ups of this month.
constexpr Gift inMonthly[] = {{Goods::stoneBag, 10},
                              {Goods::coinBag, 5'000},
                              {Goods::evolutionPill, 50},
                              {Goods::marrowPill, 20},
                              {Goods::returnPill, 5}};
constexpr RechargePack monthly = {RewardOp::OfMonth, 200, inMonthly};
}  // namespace RechargePacks
