#include "config/character.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "rules/lineup.h"
#include "sandbox/newplayers.h"
#include "sandbox/partners/parts.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

bool IsPartner(const Player& player, int32_t hero) {
  return std::ranges::any_of(
      player.chars, [=](const CharTotalData& each) { return each.mainData->configID == hero; });
}

void Activate(Visit& visit, const TosDaoLvJiHuo& ask, TocDaoLvJiHuo&) {
  const CharacterLocalInfo* hero = visit.server.tables.characterLocalInfo.Find(ask.id);
  if (!hero || IsPartner(visit.player, ask.id)) throw Refusal{RET_DAOLV_HADACTIVED};
  TakeAll(visit, ToItems(Counted(hero->inventoryIDs, hero->inventoryNum)));
  Join(visit, ask.id);
}

// Tells the client who fights for the player. A changed place can change a character's stats.
void PushLineUp(Visit& visit, const std::vector<CharTotalData>& changed) {
  visit.Push(TocActorCharData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                              .chars = changed,
                              .chuzhanCharIDs = LineUp(visit.player)});
  for (const CharTotalData& character : changed) visit.PushStats(character);
}

// Takes a partner out of the line-up. Those who stand after him move up, so that there is no gap.
void Withdraw(Visit& visit, const TosDaoLvShangZhen& ask, TocDaoLvShangZhen&) {
  const CharMainData& partner = *PartnerOf(visit, ask.id).mainData;
  const int32_t freePlace = partner.pos;
  if (freePlace == 0) throw Refusal{RET_FAIL};
  std::erase(visit.player.Of<Partners>().order, partner.configID);
  std::vector<CharTotalData> changed;
  for (CharTotalData& character : visit.player.chars) {
    int32_t& place = character.mainData->pos;
    if (place < freePlace) continue;
    place = place == freePlace ? 0 : place - 1;
    changed.push_back(character);
  }
  PushLineUp(visit, changed);
}

// The main character always has the first place. A partner gets the next free one.
void SendToFight(Visit& visit, const TosDaoLvShangZhen& ask, TocDaoLvShangZhen&) {
  CharTotalData& partner = PartnerOf(visit, ask.id);
  const int32_t place = ask.pos;
  const auto isTaken = [&](int32_t which) {
    return std::ranges::any_of(visit.player.chars, [=](const CharTotalData& character) {
      return character.mainData->pos == which;
    });
  };
  const bool isFighting = partner.mainData->pos != 0;
  if (isFighting || place < 2 || place > mostFighters || isTaken(place) || !isTaken(place - 1))
    throw Refusal{RET_FAIL};
  partner.mainData->pos = place;
  PushLineUp(visit, {partner});
}

void SetOrder(Visit& visit, const TosSetChuZhanCharIDs& ask, TocSetChuZhanCharIDs&) {
  if (!std::ranges::is_permutation(ask.chuzhanCharIDs, LineUp(visit.player)))
    throw Refusal{RET_FAIL};
  visit.player.Of<Partners>().order = ask.chuzhanCharIDs;
  PushLineUp(visit, {});
}

}  // namespace

bool Join(Visit& visit, int32_t hero) {
  if (IsPartner(visit.player, hero)) return false;
  CharTotalData partner = NewCharacter(visit.server.tables, visit.player, hero, 1);
  partner.mainData->pos = 0;
  visit.PushCharacter(visit.player.chars.emplace_back(std::move(partner)));
  return true;
}

// Returns the heroes who fight for the player, in the order that he has set. Those who have joined
// since then aren't in his order yet. They come last, sorted by their places.
std::vector<int32_t> LineUp(const Player& player) {
  const std::vector<int32_t>& order = player.Of<Partners>().order;
  std::vector<const CharMainData*> fighting;
  for (const CharTotalData& character : player.chars)
    if (character.mainData->pos > 0) fighting.push_back(&*character.mainData);
  std::ranges::sort(fighting, {}, [&](const CharMainData* hero) {
    const auto rank = std::ranges::find(order, hero->configID) - order.begin();
    return std::tuple(rank, hero->pos, hero->configID);
  });
  std::vector<int32_t> heroes;
  for (const CharMainData* hero : fighting) heroes.push_back(hero->configID);
  return heroes;
}

void AnswerRoster(GameServer& server) {
  // A beginner has the items that he needs to recruit his first partner.
  server.AtStart([&server](Player& player, Progress progress) {
    if (progress != Progress::Beginner) return;
    const CharacterLocalInfo& hero = server.tables.characterLocalInfo[firstFriend];
    for (const auto& [id, count] : Counted(hero.inventoryIDs, hero.inventoryNum))
      EnsureOwned(server.tables, player, id, count);
  });
  server.On(Activate);
  server.On(&TosDaoLvShangZhen::pos, 0, Withdraw);  // place 0 is outside the line-up
  server.On(SendToFight);
  server.On(SetOrder);
}
