#include "model/FightInfoManager.h"

#include "net/LogicModel.h"
#include "protocol/envelopes.h"
#include "protocol/partner.h"

using namespace GameServerMessage;

void FightInfoManager::AddDuoRenMsg(const TocFightDuoRenFuBen& msg) {
  m_dicDuoRenFightMsg.emplace(msg.subIndexID, msg);
}

// The server sends a long fight of a team in several messages. This adds the actions in one of them
// to those before. After the last message, the whole fight is handled.
void FightInfoManager::AddDuoRenSubFightInfo(const TocSubFightInfo& subMsg) {
  const TocFight& part = *subMsg.info;
  const auto held = m_dicDuoRenFightMsg.find(part.idIndex);
  if (part.infos.empty() || held == m_dicDuoRenFightMsg.end()) return;
  auto& actions = held->second.fightInfo->fightInfos.at(0).infos;
  actions.insert(actions.end(), part.infos.begin(), part.infos.end());
  // Only the last message begins with the fight's last round.
  const bool isLastMessage = part.infos.front().roundNum >= part.RoundCount;
  if (!isLastMessage) return;

  auto whole = std::make_shared<TocFightDuoRenFuBen>(std::move(held->second));
  m_dicDuoRenFightMsg.erase(held);
  whole->subIndexID = 0;  // now it looks like a fight that came in one message
  LogicModel::Instance->DoMessage({.sub = envelopeOf<TocFightDuoRenFuBen>.sub,
                                   .schema = &TocFightDuoRenFuBen::schema,
                                   .message = std::move(whole)});
}

void LogicModel::STocSubFightInfo(const TocSubFightInfo& reply) {
  FightInfoManager::AddDuoRenSubFightInfo(reply);
}
