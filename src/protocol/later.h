#pragma once

#include <algorithm>

#include "protocol/envelopes.h"
#include "protocol/message.h"

// The ids of newer messages. Few files include this one, so adding a message recompiles little.

namespace GameServerMessage {

#define REQUEST(envelope, sub, logId, Message) ENVELOPE(Message, #envelope, sub, {5, 5, sub}, true)
#define REPLY_WITHOUT_HANDLER(envelope, sub, logId, Message) ENVELOPE(Message, #envelope, sub)
#include "protocol/later.inc"
#undef REQUEST
#undef REPLY_WITHOUT_HANDLER

}  // namespace GameServerMessage

namespace Varne {

// The number that the log shows for each message.
enum NetMessageDefine : uint16_t {
#define REQUEST(envelope, sub, logId, Message) envelope = logId,
#define REPLY_AS(envelope, sub, logId, Message, handler) envelope = logId,
#define BARE(envelope, sub, logId) envelope = logId,
#include "protocol/envelopes.inc"
};

}  // namespace Varne

// The highest id of a reply. Replies have only even ids, so a list of them needs half the entries.
constexpr int lastReply = std::max({
#define REPLY_AS(envelope, sub, logId, Message, handler) sub,
#include "protocol/envelopes.inc"
});
constexpr size_t replyCount = lastReply / 2 + 1;
