// Puts equipment and treasures (fabao) on characters, takes them off, and locks them against sale.

#include <algorithm>

#include "config/csvmanager.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "protocol/partner.h"
#include "rules/divinegear.h"
#include "rules/gearlevel.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

template <class Item>
using Part = std::vector<Item> TocUpdatePackageMul::*;

// Returns the slot for this type of equipment. A divine weapon (shenbing) takes the slot of the
// usual weapon.
CmdEquipPosType PlaceOf(CmdEquipPosType pos) {
  return pos == VQEQUIPTYPE_SHENBING ? VQEQUIPTYPE_WEAPON : pos;
}

// If `isEquip` is true, the character puts on the item with this `index` from the bag. Otherwise,
// he takes off the item in the slot `pos`.
template <class Piece>
void Dress(Visit& visit, CharTotalData& character, std::vector<Piece> TocPackageAll::*bagPart,
           Part<Piece> part, int64_t index, bool isEquip, CmdEquipPosType pos) {
  const bool isForTreasure = pos >= VQEQUIPTYPE_MAGICWEAPON && pos != VQEQUIPTYPE_SHENBING;
  if (isForTreasure != std::is_same_v<Piece, MagicWeaponInfo>)
    throw Refusal{RET_ITEM_EQUIPPOSERROR};
  std::vector<Piece>& bag = (*visit.player.bags).*bagPart;
  const auto push = [&](CmdPackageUpdateType type, const Piece& piece) {
    TocUpdatePackageMul update{.Updatetype = type};
    (update.*part).push_back(piece);
    visit.Push(update);
  };
  const auto pushWorn = [&](CmdPackageUpdateType type, const EquipInCharData& worn) {
    visit.Push(TocUpdateCharInfo{
        .Updatetype = type, .charIndex = character.mainData->id, .equips = {worn}});
  };
  EquipInCharData on;
  if (isEquip) {
    constexpr int32_t looseImmortal = Paired::sanxianLv;
    CopySame(Find(bag, &Piece::index, index, RET_ITEM_CANNOTFINDEQUIP), on);
    const Inventory* kind = visit.server.tables.inventory.Find(on.configID);
    const EquipJobType job = character.mainData->configID == CharacterData::mainCharacter
                                 ? EquipJobType::MainChar
                                 : EquipJobType::HuoBan;
    const bool isElsewhere =
        !isForTreasure && kind && PlaceOf(CmdEquipPosType(kind->EquipType)) != PlaceOf(pos);
    if (isElsewhere || (kind && kind->job != EquipJobType::None && kind->job != job))
      throw Refusal{RET_ITEM_EQUIPPOSERROR};
    if (on.fengYinFlag == Seal::Closed ||
        (kind && character.mainData->zhuanshengLv < RebirthsToHold(*kind)))
      throw Refusal{RET_FAIL};
    const int32_t realm = visit.player.props->JingjieLevel;
    if (kind && character.mainData->lv < LevelToWear(*kind)) throw Refusal{RET_LEVEL_NOT_ENOUGH};
    if (kind && (!ToolManager::MeetsWearLimit(*kind, realm, visit.Pair(looseImmortal)) ||
                 (kind->magicWeapon && realm < kind->magicWeapon->requiredJingejieLv)))
      throw Refusal{RET_FAIL};
  }

  const auto off = std::ranges::find(character.equips, PlaceOf(pos),
                                     [](const auto& worn) { return PlaceOf(worn.pos); });
  if (off != character.equips.end()) {
    Piece piece;
    CopySame(*off, piece);
    piece.isDressed = false;
    piece.count = 1;
    pushWorn(VQPACKAGEUPDATETYPE_DEL, *off);
    push(VQPACKAGEUPDATETYPE_UPDATE, piece);
    character.equips.erase(off);
    bag.push_back(std::move(piece));
  }
  if (!isEquip) return;
  const auto left = std::ranges::find(bag, index, &Piece::index);
  push(VQPACKAGEUPDATETYPE_DEL, *left);
  bag.erase(left);
  on.isDressed = true;
  on.bindFlag = Binding::Bound;
  if constexpr (std::is_same_v<Piece, MagicWeaponInfo>)
    on.playerName = visit.player.props->ActorName;  // a treasure shows its owner's name
  on.pos = pos;
  pushWorn(VQPACKAGEUPDATETYPE_UPDATE, on);
  character.equips.push_back(std::move(on));
}

// Locks a piece of equipment, so that it can't be sold, or unlocks it.
template <class Piece>
void Lock(Visit& visit, std::vector<Piece> TocPackageAll::*bagPart, Part<Piece> part,
          int32_t charIndex, int64_t index) {
  const auto turn = [index](auto& pieces) -> auto& {
    auto& piece = Find(pieces, &std::decay_t<decltype(pieces[0])>::index, index, RET_FAIL);
    piece.isSuoding = !piece.isSuoding;
    return piece;
  };
  if (charIndex >= 1)
    return visit.Push(TocUpdateCharInfo{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                                        .charIndex = charIndex,
                                        .equips = {turn(visit.Character(charIndex).equips)}});
  TocUpdatePackageMul push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
  (push.*part).push_back(turn((*visit.player.bags).*bagPart));
  visit.Push(push);
}

}  // namespace

void AnswerWearing(GameServer& server) {
  server.On([](Visit& visit, const TosCharEquip& ask) {
    CharTotalData& character = visit.Character(ask.charIndex);
    Dress(visit, character, &TocPackageAll::Equips, &TocUpdatePackageMul::Equips, ask.equipIndex,
          ask.isEquip, ask.pos);
    visit.PushStats(character);
  });
  server.On([](Visit& visit, const TosCharEquips& ask) {
    CharTotalData& character = visit.Character(ask.charIndex);
    if (ask.isEquip && ask.equipIndex.size() != ask.pos.size()) throw Refusal{RET_FAIL};
    for (size_t i = 0; i < ask.pos.size(); ++i)
      Dress(visit, character, &TocPackageAll::Equips, &TocUpdatePackageMul::Equips,
            ask.isEquip ? ask.equipIndex[i] : 0, ask.isEquip, ask.pos[i]);
    visit.PushStats(character);
  });
  server.On([](Visit& visit, const TosCharMagicWeapon& ask) {
    CharTotalData& character = visit.Character(ask.charIndex);
    Dress(visit, character, &TocPackageAll::MagicWeapons, &TocUpdatePackageMul::MagicWeapons,
          ask.magicWeaponIndex, ask.isEquip, ask.pos);
    visit.PushStats(character);
  });
  server.On(&TosEquipOp::opType, VQEQUIPOPPTYPE_SUODING,
            [](Visit& visit, const TosEquipOp& ask, TocEquipOp&) {
              Lock(visit, &TocPackageAll::Equips, &TocUpdatePackageMul::Equips, ask.charIndex,
                   ask.index);
            });
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_SUODING,
            [](Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp&) {
              Lock(visit, &TocPackageAll::MagicWeapons, &TocUpdatePackageMul::MagicWeapons,
                   ask.charIndex, ask.index);
            });
}
