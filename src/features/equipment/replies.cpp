#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "protocol/bag.h"

void LogicModel::STocActorCharData(const TocActorCharData& reply) {
  auto& worn = PlayerInfoForSocket::_instance->worn;
  worn.clear();
  for (const CharTotalData& character : reply.chars)
    if (character.mainData->pos == 1)
      for (const EquipInCharData& piece : character.equips) worn[piece.pos] = piece.index;
}

void LogicModel::STocUpdateCharInfo(const TocUpdateCharInfo& reply) {
  auto& worn = PlayerInfoForSocket::_instance->worn;
  for (const EquipInCharData& piece : reply.equips) {
    if (reply.Updatetype == VQPACKAGEUPDATETYPE_DEL)
      worn.erase(piece.pos);
    else
      worn[piece.pos] = piece.index;
  }
}
