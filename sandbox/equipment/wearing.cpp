// Puts equipment and treasures (fabao) on characters, takes them off, and locks them against sale.

#include "config/csvmanager.h"
#include "config/item.h"
#include "config/magicweapon.h"
#include "player/CharacterData.h"
#include "player/itemtexts.h"
#include "protocol/bag.h"
#include "protocol/gearwork.h"
#include "protocol/ids.h"
#include "rules/divinegear.h"
#include "rules/gearlevel.h"
#include "sandbox/GameServer.h"
#include "sandbox/pairs.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Equipment or treasures: the bag with those that nobody wears, and the field that updates them.
template <class Piece>
struct PieceKind {
  std::vector<Piece> TocPackageAll::*bag;
  std::vector<Piece> TocUpdatePackageMul::*update;
};
constexpr PieceKind<EquipInfo> equipmentKind{&TocPackageAll::Equips, &TocUpdatePackageMul::Equips};
constexpr PieceKind<MagicWeaponInfo> treasureKind{&TocPackageAll::MagicWeapons,
                                                  &TocUpdatePackageMul::MagicWeapons};

// A divine weapon (shenbing) takes the slot of the usual weapon.
CmdEquipPosType SlotOf(CmdEquipPosType type) {
  return type == VQEQUIPTYPE_SHENBING ? VQEQUIPTYPE_WEAPON : type;
}

bool IsForTreasures(CmdEquipPosType slot) {
  return slot >= VQEQUIPTYPE_MAGICWEAPON && slot != VQEQUIPTYPE_SHENBING;
}

template <class Piece>
void PushInBag(Visit& visit, const PieceKind<Piece>& kind, CmdPackageUpdateType change,
               const Piece& piece) {
  TocUpdatePackageMul push{.Updatetype = change};
  (push.*kind.update).push_back(piece);
  visit.Push(push);
}
void PushWorn(Visit& visit, int32_t charIndex, CmdPackageUpdateType change,
              const EquipInCharData& piece) {
  visit.Push(TocUpdateCharInfo{.Updatetype = change, .charIndex = charIndex, .equips = {piece}});
}

// Treasures aren't checked: they have a bag of their own, and the client chooses the right slot.
bool FitsSlot(const Inventory& row, CmdEquipPosType slot) {
  return IsForTreasures(slot) || SlotOf(CmdEquipPosType(row.EquipType)) == SlotOf(slot);
}
bool FitsJob(const Inventory& row, const CharMainData& character) {
  const bool isMain = character.configID == CharacterData::mainCharacter;
  const EquipJobType job = isMain ? EquipJobType::MainChar : EquipJobType::HuoBan;
  return row.job == EquipJobType::None || row.job == job;
}

// Refuses if the character can't wear this piece in this slot.
void CheckWearable(const Visit& visit, const CharMainData& character, const EquipInCharData& piece,
                   CmdEquipPosType slot) {
  const Inventory* row = visit.server.tables.inventory.Find(piece.configID);
  if (!row) throw Refusal{RET_ITEM_CANNOTFINDEQUIP};
  if (!FitsSlot(*row, slot) || !FitsJob(*row, character)) throw Refusal{RET_ITEM_EQUIPPOSERROR};
  if (piece.fengYinFlag == Seal::Closed || character.zhuanshengLv < RebirthsToHold(*row))
    throw Refusal{RET_FAIL};
  if (character.lv < LevelToWear(*row)) throw Refusal{RET_LEVEL_NOT_ENOUGH};
  const int32_t realm = visit.player.props->JingjieLevel;
  const int32_t looseImmortal = visit.ValueOf(Paired::sanxianLv);  // his level as a loose immortal
  const bool isRealmTooLow = row->magicWeapon && realm < row->magicWeapon->requiredJingejieLv;
  if (isRealmTooLow || !ToolManager::MeetsWearLimit(*row, realm, looseImmortal))
    throw Refusal{RET_FAIL};
}

// Puts the piece in this slot, if any, back into the bag. Usual and divine weapons share a slot.
template <class Piece>
void TakeOff(Visit& visit, CharTotalData& character, const PieceKind<Piece>& kind,
             CmdEquipPosType slot) {
  const auto worn = std::ranges::find(character.equips, SlotOf(slot),
                                      [](const auto& each) { return SlotOf(each.pos); });
  if (worn == character.equips.end()) return;
  Piece piece;
  CopySame(*worn, piece);
  piece.isDressed = false;
  piece.count = 1;
  PushWorn(visit, character.mainData->id, VQPACKAGEUPDATETYPE_DEL, *worn);
  PushInBag(visit, kind, VQPACKAGEUPDATETYPE_UPDATE, piece);
  character.equips.erase(worn);
  ((*visit.player.bags).*kind.bag).push_back(std::move(piece));
}

// Puts a piece from the bag on the character. What he wore in this slot goes back into the bag.
template <class Piece>
void PutOn(Visit& visit, CharTotalData& character, const PieceKind<Piece>& kind, int64_t index,
           CmdEquipPosType slot) {
  std::vector<Piece>& bag = (*visit.player.bags).*kind.bag;
  EquipInCharData worn;  // the piece as the character's data contains it
  CopySame(Find(bag, &Piece::index, index, RET_ITEM_CANNOTFINDEQUIP), worn);
  CheckWearable(visit, *character.mainData, worn, slot);
  TakeOff(visit, character, kind, slot);
  // TakeOff may have changed the bag, so the piece must be found again.
  const auto piece = std::ranges::find(bag, index, &Piece::index);
  PushInBag(visit, kind, VQPACKAGEUPDATETYPE_DEL, *piece);
  bag.erase(piece);
  worn.isDressed = true;
  worn.bindFlag = Binding::Bound;
  if (IsForTreasures(slot)) worn.playerName = visit.player.props->ActorName;  // its owner
  worn.pos = slot;
  PushWorn(visit, character.mainData->id, VQPACKAGEUPDATETYPE_UPDATE, worn);
  character.equips.push_back(std::move(worn));
}

template <class Piece>
const Piece& ToggleLock(std::vector<Piece>& pieces, int64_t index) {
  Piece& piece = Find(pieces, &Piece::index, index, RET_FAIL);
  piece.isSuoding = !piece.isSuoding;
  return piece;
}

// Locks or unlocks a piece against sale. If `charIndex` is 0, it is in the bag, otherwise worn.
template <class Piece>
void LockOrUnlock(Visit& visit, const PieceKind<Piece>& kind, int32_t charIndex, int64_t index) {
  if (charIndex >= 1)
    PushWorn(visit, charIndex, VQPACKAGEUPDATETYPE_UPDATE,
             ToggleLock(visit.Character(charIndex).equips, index));
  else
    PushInBag(visit, kind, VQPACKAGEUPDATETYPE_UPDATE,
              ToggleLock((*visit.player.bags).*kind.bag, index));
}

// Puts a piece of equipment on a character, or takes it off.
void ChangeEquipment(Visit& visit, const TosCharEquip& ask) {
  if (IsForTreasures(ask.pos)) throw Refusal{RET_ITEM_EQUIPPOSERROR};
  CharTotalData& character = visit.Character(ask.charIndex);
  if (ask.isEquip)
    PutOn(visit, character, equipmentKind, ask.equipIndex, ask.pos);
  else
    TakeOff(visit, character, equipmentKind, ask.pos);
  visit.PushStats(character);
}

void ChangeManyPieces(Visit& visit, const TosCharEquips& ask) {
  CharTotalData& character = visit.Character(ask.charIndex);
  if (ask.isEquip && ask.equipIndex.size() != ask.pos.size()) throw Refusal{RET_FAIL};
  if (std::ranges::any_of(ask.pos, IsForTreasures)) throw Refusal{RET_ITEM_EQUIPPOSERROR};
  for (size_t i = 0; i < ask.pos.size(); ++i)
    if (ask.isEquip)
      PutOn(visit, character, equipmentKind, ask.equipIndex[i], ask.pos[i]);
    else
      TakeOff(visit, character, equipmentKind, ask.pos[i]);
  visit.PushStats(character);
}

// Puts a treasure or a part of one on a character, or takes it off.
void ChangeTreasure(Visit& visit, const TosCharMagicWeapon& ask) {
  if (!IsForTreasures(ask.pos)) throw Refusal{RET_ITEM_EQUIPPOSERROR};
  CharTotalData& character = visit.Character(ask.charIndex);
  if (ask.isEquip)
    PutOn(visit, character, treasureKind, ask.magicWeaponIndex, ask.pos);
  else
    TakeOff(visit, character, treasureKind, ask.pos);
  visit.PushStats(character);
}

}  // namespace

// Registers all that the server does about putting on equipment.
void AnswerWearing(GameServer& server) {
  server.On(ChangeEquipment);
  server.On(ChangeManyPieces);
  server.On(ChangeTreasure);
  server.On(&TosEquipOp::opType, VQEQUIPOPPTYPE_SUODING,
            [](Visit& visit, const TosEquipOp& ask, TocEquipOp&) {
              LockOrUnlock(visit, equipmentKind, ask.charIndex, ask.index);
            });
  server.On(&TosMagicWeaponOp::opType, VQMAGICWEAPONOPTYPE_SUODING,
            [](Visit& visit, const TosMagicWeaponOp& ask, TocMagicWeaponOp&) {
              LockOrUnlock(visit, treasureKind, ask.charIndex, ask.index);
            });
}
