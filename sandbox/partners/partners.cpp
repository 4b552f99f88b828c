/*
 * Gives the request handlers for partners their common steps: they fetch a partner's record by
 * PartnerOf, change it in place through the reference, then push the result to the client.
 * PushMain sends the main data alone, while PushGrowth adds stats. AnswerPartners registers the
 * handlers, topic by topic.
 */
#include "config/csvmanager.h"
#include "config/item.h"
#include "player/CharacterData.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/kinds.h"
#include "protocol/ruins.h"
#include "sandbox/partners/parts.h"

using namespace GameServerMessage;
using namespace QuorinProto;

MESSAGE(Drawn, REQ(1, charIndex), REP(2, ids), REP(3, values));
MESSAGE(PaidLevels, REQ(1, charIndex), REQ(2, coins));
MESSAGE(Partners, REP(1, order), REP(2, aptitudes), REP(3, washed), REP(4, levels));

CharTotalData& PartnerOf(Visit& visit, int32_t charIndex) {
  CharTotalData& partner = visit.Character(charIndex);
  if (partner.mainData->configID == CharacterData::mainCharacter) throw Refusal{RET_FAIL};
  return partner;
}

void PushMain(Visit& visit, const CharTotalData& partner) {
  visit.Push(TocActorCharSingle{.charIndex = partner.mainData->id,
                                .types = {CharacterPart::Main},
                                .mainData = partner.mainData});
}

void PushGrowth(Visit& visit, const CharTotalData& partner) {
  PushMain(visit, partner);
  visit.PushStats(partner);
  // AddSharesOfPartners can pass on a partner's attributes, so the first character's stats are
  // sent again too.
  visit.PushStats(visit.player.chars.at(0));
}

// Makes sure that a new player has at least `count` of an item.
void EnsureOwned(const CsvManager& tables, Player& player, int32_t id, int32_t count) {
  const Inventory* kind = tables.inventory.Find(id);
  if (!kind) return;
  const bool isHerb = kind->InventoryType == InventoryType::Herbs;
  auto& bag = isHerb ? player.bags->skillBooks : player.bags->Items;  // herbs lie with the books
  PackageItemInfo& stack = FindOrAdd(bag, &PackageItemInfo::configID, id);
  // Index 0 means that the stack has no number yet; an existing stack keeps its own.
  if (stack.index == 0) stack.index = ++player.lastItem;
  // This raises the count but doesn't add to it: for `count` 5, a stack of 3 becomes 5 and one of
  // 8 stays 8.
  stack.count = std::max(stack.count, count);
}

// Converts a partner into a CharacterData, which can compute more, such as his highest level.
CharacterData ToCharacterData(const CsvManager& tables, const CharMainData& main) {
  CharacterData partner;
  partner.id = main.configID;
  partner.jinhuaLv = main.jinhuaLv;
  partner.pos = main.pos;
  partner.daotaiLv = main.daotaiLv;
  partner.daotaiGuijieLv = main.daotaiGuijieLv;
  partner.daotaiShentongIds = main.daotaiShentongIds;
  partner.InitLevelData();
  // Ids and values belong together by position, so 3 ids with 2 values give 2 pairs. The pointers
  // lead into `tables`, which must outlive the result.
  for (size_t i = 0; i < main.daotaiProIds.size() && i < main.daotaiProNums.size(); ++i) {
    partner.daotaiProIds.push_back(&tables.passiveSkillData[main.daotaiProIds[i]]);
    partner.daotaiProNums.push_back(main.daotaiProNums[i]);
  }
  return partner;
}

// Registers the handlers of all requests about partners, by topic.
void AnswerPartners(GameServer& server) {
  AnswerRoster(server);
  AnswerPartnerGrowth(server);
  AnswerCards(server);
  AnswerPartnerSkills(server);
  AnswerTraining(server);
  AnswerRebirth(server);
  AnswerAptitudes(server);
}
