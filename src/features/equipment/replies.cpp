#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"

namespace {

void Wear(CharacterData& character, const GameServerMessage::EquipInCharData& piece) {
  auto& worn = character.equipInCharacterItemData[piece.index];
  worn = std::make_shared<EquipInCharacterItemData>();
  worn->pos = piece.pos;
}

}  // namespace

void LogicModel::STocActorCharData(const TocActorCharData& reply) {
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  for (const CharTotalData& data : reply.chars) {
    auto& character = player.characterData[data.mainData->configID];
    character = std::make_shared<CharacterData>();
    for (const EquipInCharData& piece : data.equips) Wear(*character, piece);
    if (data.mainData->pos == 1) player.character01 = character;
  }
}

void LogicModel::STocUpdateCharInfo(const TocUpdateCharInfo& reply) {
  CharacterData& character = *PlayerInfoForSocket::_instance->character01;
  for (const EquipInCharData& piece : reply.equips) {
    if (reply.Updatetype == VQPACKAGEUPDATETYPE_DEL)
      character.equipInCharacterItemData.erase(piece.index);
    else
      Wear(character, piece);
  }
}
