/*
 * Turns the bytes of a numbered message into an object, and translates between ids and schemas.
 * The table for this is indexed by id and built at compile time. Open looks up the id, creates an
 * empty message and lets Decode fill it. Malformed content comes back as a complaint, not as an
 * exception.
 */
#include "protocol/ProtoDic.h"

#include <fmt/format.h>

#include <array>

#include "protocol/arts.h"
#include "protocol/castle.h"
#include "protocol/codec.h"
#include "protocol/contest.h"
#include "protocol/dungeon.h"
#include "protocol/fight.h"
#include "protocol/frame.h"
#include "protocol/friends.h"
#include "protocol/loginservice.h"
#include "protocol/marriage.h"
#include "protocol/palace.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/sect.h"
#include "protocol/task.h"
#include "protocol/treasure.h"
#include "protocol/welfare.h"

using namespace GameServerMessage;

namespace Proto {

namespace {

struct Kind {
  const wire::Schema* schema = nullptr;
  std::shared_ptr<void> (*make)() = nullptr;
};

// The shared_ptr<void> still destroys a T, because make_shared remembers the real type.
template <class T>
constexpr Kind kindOf{&T::schema, []() -> std::shared_ptr<void> { return std::make_shared<T>(); }};

// An id without a message of its own has that of its other half.
constexpr auto kinds = [] {
  constexpr int last = 186;
  std::array<Kind, last + 1> found{};
  // Ids 179 to 184 stay empty even if something sets them, so their schema is nullptr.
  const auto isKnown = [](int id) { return id <= 178 || id == 185 || id == last; };
  const auto set = [&](int id, const Kind& kind) {
    if (isKnown(id)) found[size_t(id)] = kind;
  };
#define REPLY_AS(envelope, sub, logId, Message, handler) \
  if (sub <= last) set(sub, kindOf<Message>), set(sub - 1, kindOf<Message>);
#include "protocol/envelopes.inc"
// This pass must come second, so that a request replaces a reply's message at its id.
#define REQUEST(envelope, sub, logId, Message) \
  if (sub <= last) set(sub, kindOf<Message>);
#include "protocol/envelopes.inc"
  set(32, kindOf<TosCharEquip>);
  set(34, kindOf<TosGM>);
  set(36, kindOf<TosSkillSelect>);
  set(38, kindOf<TosSkillSwapPos>);
  set(42, kindOf<TosSkillForget>);
  set(44, kindOf<TosSkillBookLearn>);
  set(46, kindOf<TosSkillReset>);
  set(107, kindOf<TosMultipleInstanceInviteInfo>);
  set(128, kindOf<TocCharMagicWeapon>);
  set(185, kindOf<TosUserInfoLoadOK>);
  return found;
}();

}  // namespace

const wire::Schema* ProtoDic::GetProtoTypeByProtoId(int protoId) {
  return protoId > 0 && protoId < int(kinds.size()) ? kinds[size_t(protoId)].schema : nullptr;
}

int ProtoDic::GetProtoIdByProtoType(const wire::Schema& type) {
  // Compares addresses, as each type has one schema. A message at two ids, say 11 and 12, yields
  // 11.
  const auto found = std::ranges::find(kinds, &type, &Kind::schema);
  return found == kinds.end() ? 0 : int(found - kinds.begin());
}

Received ProtoDic::Open(std::string_view content) {
  // The id takes two bytes, and at least one must follow.
  if (content.size() < 3)
    return {.complaint = fmt::format("ms.Length - ms.Position:{}", content.size())};
  const auto id = ReadNumber<uint16_t>(content);
  const wire::Schema* schema = GetProtoTypeByProtoId(id);
  if (!schema) return {.complaint = "未知协议号"};
  try {
    // A schema was found, so the id is in range and make is set.
    std::shared_ptr<void> message = kinds[id].make();
    Decode(*schema, message.get(), content.substr(2));
    return {.sub = id, .schema = schema, .message = std::move(message)};
  } catch (const BadMessage& error) {
    return {.complaint = error.what()};
  }
}

}  // namespace Proto
