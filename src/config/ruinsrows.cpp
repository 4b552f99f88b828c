/*
 * Maps the columns of several config tables to the fields of their row types. Each ROWS entry
 * gives a row type, its key field and the steps that fill a row: plain columns, columns whose code
 * goes through a converter, and THEN functions that see all cells of the row. The THEN functions
 * cover what a single column can't give, such as a position made of two cells.
 */
#include "config/ruinsrows.h"

#include "config/columns.h"

using namespace config;

namespace {

DitionType ToDitionType(std::string_view cell) {
  return FromCode(cell, {{0, 4, DitionType::NoHave}}, DitionType::None);
}

EffectType ToEffectType(std::string_view cell) {
  // The first range has one code, 0. In the second, 101 is SummonTile and 103 is the second
  // enumerator after it.
  return FromCode(cell, {{0, 0, EffectType::NoHave}, {101, 107, EffectType::SummonTile}},
                  EffectType::None);
}

XmTileType ToTileType(std::string_view cell) {
  return FromCode<XmTileType>(cell, {{0, 13, XmTileType::None}});
}

void ReadPosition(TileData& row, const Cells& cells) {
  row.pos = {Int(cells["posX"]), Int(cells["posY"]), 0};
}

void ReadPosition(YiJiPointData& row, const Cells& cells) {
  row.localPostion = {float(Decimal(cells["xPos"])), float(Decimal(cells["yPos"]))};
}

// Needs mapIDs to be filled already, so that column has to stand before this step in ROWS.
void ReadMapNames(YiJiData& row, const Cells& cells) {
  row.mapsNames = Texts(cells["mapNames"]);
  if (row.mapsNames.size() < row.mapIDs.size()) throw BadTable("a map has no name");
  // Surplus names are blanked, but the list keeps its length: with 2 maps and 3 names, the third
  // becomes "". The check above keeps the start of this range within the list.
  std::fill(row.mapsNames.begin() + row.mapIDs.size(), row.mapsNames.end(), "");
}

}  // namespace

ROWS(EventData, eventID, COLS(eventID, name), COL_AS(ToDitionType, ditionType),
     COL_AS(ToEffectType, effectType), COLS(effectParam1, effectParam2),
     COL(intParam1, "effectArrParam1"), COLS(desc));
ROWS(TileData, tileID, COLS(tileID), COL(tileMapid, "tileMapID"), COLS(name),
     COL_AS(ToTileType, type),
     COLS(xmtileName, initState, bAutoDeal, param1, param2, param3, param4, intArrParam, eventIDs,
          strParam, desc, npcIDs),
     THEN(ReadPosition));
ROWS(YiJiData, id, COLS(id, name, type, param), COL(dayTime, "dayTimes"),
     COLS(weekTimes, monTimes, mapIDs, desc, startMapID), THEN(ReadMapNames));
ROWS(YiJiTanXianData, id,
     COLS(id, name, type, lv, jingjie, jingjieMax, maxNumberOfPeople, pointIDs, castleID, dropID,
          baomingTime, limitTime, desc, spriteName, maxTimes),
     COL_AS(IsOne, vecHuadongFlag), COL_AS(IsOne, horHuadongFlag));
ROWS(YiJiPointData, id,
     COLS(id, yijiID, name, abilityIDPool, starNum, dropID01, dropID02, rewardStr01, rewardStr02,
          type, bossID, rate, desc, desc02, guajiFlag),
     THEN(ReadPosition));
ROWS(XuYuanData, _id, COL(_id, "id"), COL(_name, "name"), COL(_type, "type"),
     COL(_rewardId, "rewardId"), COL(_rewardNum, "rewardNum"), COL(_successRate, "successRate"));
ROWS(DiaoYuData, id, COLS(id, name, rate, ids, nums));
ROWS(DiaoYuPoolData, id, COLS(id, pool, poos, castID));
