/*
 * Gives the request to enter a dungeon its single numbered field.
 */
#include "protocol/dungeonentry.h"

#include "protocol/describe.h"

namespace GameServerMessage {

MESSAGE(TosEnterDungeon, REQ(1, fubenid));

}  // namespace GameServerMessage
