/*
 * Lists the numbered fields of the request to train a child and its reply.
 */
#include "protocol/child.h"

#include "protocol/describe.h"

namespace GameServerMessage {

MESSAGE(TosTrainChild, REQ(1, talent), REQ(2, item), REQ(3, count));
MESSAGE(TocTrainChild, REQ(1, talent), REQ(2, gain), REQ(3, bSuccess));

}  // namespace GameServerMessage
