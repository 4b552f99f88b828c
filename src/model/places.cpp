#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/ruins.h"

// What the server tells by itself of the places of the world.

void LogicModel::STocUpdateCastleInfo(const TocUpdateCastleInfo& reply) {
  auto& castles = PlayerInfoForSocket::_instance->mapCastleInfos[reply.worldMapID];
  castles.clear();
  for (const CastleInfo& info : reply.infos) castles[info.id] = std::make_shared<CastleInfo>(info);
}

namespace {

// Of these the home has one at most.
template <class Info>
void Replace(std::vector<Info>& known, const Maybe<Info>& info) {
  if (info) known.assign(1, *info);
}

template <class Info>
void Replace(Shared<Info>& known, const Maybe<Info>& info) {
  known = info ? std::make_shared<Info>(*info) : nullptr;
}

void Count(Dictionary<int, int>& counters, const std::vector<GameServerMessage::ItemInfo>& infos) {
  for (const auto& info : infos) counters[info.id] = info.count;
}

}  // namespace

void LogicModel::STocUpdateJiaYuanInfo(const TocUpdateJiaYuanInfo& reply) {
  enum Part { Garden = 1, Furnace, Recipes = 5, Debts, Bed, Servant, Zither, Furniture, All = 101 };
  const auto tells = [&](Part part) { return reply.type == part || reply.type == All; };
  auto& home = *PlayerInfoForSocket::_instance;
  if (tells(Garden)) Replace(home.listYaoYuanInfo, reply.yaoyuan);
  if (tells(Furnace)) Replace(home.listLianHuaLuData, reply.danlu);
  if (tells(Recipes)) {
    if (reply.type == All || !reply.peifangids.empty()) home.listPeiFangIDs = reply.peifangids;
    Count(home.peifangDaZaoTimes, reply.peifangDazaoitems);
    Count(home.jingjieZhiDingZhuRuTimes, reply.leijiZhuRuitems);
    Count(home.jingjieZhiDingChuanChengTimes, reply.leijiChuanChengitems);
  }
  if (tells(Debts)) Replace(home.qianfeiInfo, reply.qianfeiInfo);
  if (tells(Bed)) Replace(home.hanyuchuang, reply.hanyuchuang);
  if (tells(Servant)) Replace(home.lingPuInfo, reply.lingpu);
  if (tells(Zither)) Replace(home.shiQinInfo, reply.shiqin);
  if (tells(Furniture)) home.jiajuIDs = reply.jiajuIDs;
}
