/*
 * Looks up a player's saved topics and numbers by key, and encodes him for his file. Data that
 * features opened through Of stays decoded in `states` until ToFile writes it back into `saved`.
 */
#include "sandbox/Player.h"

#include <algorithm>

#include "protocol/describe.h"
#include "sandbox/lists.h"

using namespace GameServerMessage;

MESSAGE(TopicState, REQ(1, name), REQ(2, bytes));
// `daysGone` and `states` aren't listed here, so encoding leaves them out.
MESSAGE(Player, REQ(1, role), REQ(2, props), REP(3, chars), REQ(4, bags), REQ(5, lastItem),
        REP(9, pairs), OPT(14, lastSeen), REP(17, pills), OPT(18, today), OPT(19, progress),
        REP(20, begun), REP(21, saved));

std::string Player::SavedAs(const wire::Schema& schema) const {
  const auto topic = std::ranges::find(saved, schema.name, &TopicState::name);
  return topic == saved.end() ? "" : topic->bytes;
}

int32_t Player::ValueOf(int32_t type) const {
  const auto pair = std::ranges::find(pairs, type, &PropCoupleInfo::proType);
  return pair == pairs.end() ? 0 : pair->proNum;
}

// The result refers into `pairs`, so use it before another type is added.
const PropCoupleInfo& Player::SetValue(int32_t type, int32_t value) {
  PropCoupleInfo& pair = FindOrAdd(pairs, &PropCoupleInfo::proType, type);
  pair.proNum = value;
  return pair;
}

std::string Player::ToFile() {
  // This has to come before Encode, which sees only `saved`. Topics that nobody opened keep their
  // earlier bytes.
  for (const auto& [schema, loaded] : states)
    FindOrAdd(saved, &TopicState::name, schema->name).bytes = loaded.write(loaded.state);
  return Encode(*this);
}
