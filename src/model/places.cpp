#include "core/Notifier.h"
#include "model/keep.h"
#include "net/LogicModel.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/castle.h"
#include "protocol/kinds.h"
#include "protocol/ruins.h"

// Stores what the server tells without being asked: about the map's castles and the player's home.

void LogicModel::STocUpdateCastleInfo(const TocUpdateCastleInfo& reply) {
  auto& castles = PlayerInfoForSocket::_instance->mapCastleInfos[reply.worldMapID];
  castles.clear();
  for (const CastleInfo& info : reply.infos) castles[info.id] = std::make_shared<CastleInfo>(info);
  Notifier::Notify(PlayerChange::Castles);
}

namespace {

// Replaces the only element of a list if a new one was sent. For example, a home has one garden.
template <class Info>
void ReplaceIfSent(std::vector<Info>& known, const Maybe<Info>& info) {
  if (info) known.assign(1, *info);
}

void SetCounts(Dictionary<int, int>& counts, const std::vector<GameServerMessage::ItemInfo>& sent) {
  for (const auto& info : sent) counts[info.id] = info.count;
}

}  // namespace

// Updates the player's home (jiayuan). `type` says which part of it the message describes.
void LogicModel::STocUpdateJiaYuanInfo(const TocUpdateJiaYuanInfo& reply) {
  using enum HomePart;
  const HomePart told{reply.type};
  const auto tells = [&](HomePart part) { return told == part || told == All; };
  auto& home = *PlayerInfoForSocket::_instance;
  if (told == All) home.listLianHuaLuData.clear();  // the message has no furnace if it is idle
  if (tells(Garden)) ReplaceIfSent(home.listYaoYuanInfo, reply.yaoyuan);
  if (tells(Furnace)) ReplaceIfSent(home.listLianHuaLuData, reply.danlu);
  if (tells(Recipes)) {
    // In a message about the recipes alone, an empty list means that they haven't changed.
    if (told == All || !reply.peifangids.empty()) home.listPeiFangIDs = reply.peifangids;
    SetCounts(home.peifangDaZaoTimes, reply.peifangDazaoitems);
    SetCounts(home.jingjieZhiDingZhuRuTimes, reply.leijiZhuRuitems);
    SetCounts(home.jingjieZhiDingChuanChengTimes, reply.leijiChuanChengitems);
  }
  if (tells(Debts)) ReplaceOrDelete(home.qianfeiInfo, reply.qianfeiInfo);
  if (tells(Bed)) ReplaceOrDelete(home.hanyuchuang, reply.hanyuchuang);
  if (tells(Servant)) ReplaceOrDelete(home.lingPuInfo, reply.lingpu);
  if (tells(Zither)) ReplaceOrDelete(home.shiQinInfo, reply.shiqin);
  if (tells(Furniture)) home.jiajuIDs = reply.jiajuIDs;
  Notifier::Notify(PlayerChange::Home);
}
