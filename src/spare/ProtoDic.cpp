#include "spare/ProtoDic.h"

#include <fmt/format.h>

#include <array>

#include "protocol/all.h"
#include "protocol/codec.h"
#include "protocol/frame.h"

using namespace GameServerMessage;

namespace Proto {

namespace {

// The message type for each id. Requests without their own type use their reply's type.
constexpr auto types = [] {
  constexpr int last = 186;
  std::array<const wire::Schema*, last + 1> found{};
  const auto isKnown = [](int id) { return id <= 178 || id == 185 || id == last; };
  const auto set = [&](int id, const wire::Schema& type) {
    if (isKnown(id)) found[size_t(id)] = &type;
  };
#define REPLY_AS(envelope, sub, logId, Message, handler) \
  if (sub <= last) set(sub, Message::schema), set(sub - 1, Message::schema);
#include "protocol/envelopes.inc"
#define REQUEST(envelope, sub, logId, Message) \
  if (sub <= last) set(sub, Message::schema);
#include "protocol/envelopes.inc"
  set(32, TosCharEquip::schema);
  set(34, TosGM::schema);
  set(36, TosSkillSelect::schema);
  set(38, TosSkillSwapPos::schema);
  set(42, TosSkillForget::schema);
  set(44, TosSkillBookLearn::schema);
  set(46, TosSkillReset::schema);
  set(107, TosMultipleInstanceInviteInfo::schema);
  set(128, TocCharMagicWeapon::schema);
  set(185, TosUserInfoLoadOK::schema);
  return found;
}();

}  // namespace

const wire::Schema* ProtoDic::GetProtoTypeByProtoId(int protoId) {
  return protoId > 0 && protoId < int(types.size()) ? types[size_t(protoId)] : nullptr;
}

int ProtoDic::GetProtoIdByProtoType(const wire::Schema& type) {
  const auto found = std::ranges::find(types, &type);
  return found == types.end() ? 0 : int(found - types.begin());
}

// Decodes a message from the server. Its first two bytes are the id of its type. A message without
// content is refused, and the complaint says how many bytes it has.
Received ProtoDic::Open(std::string_view content) {
  constexpr size_t sizeOfId = sizeof(uint16_t);
  if (content.size() <= sizeOfId)
    return {.complaint = fmt::format("ms.Length - ms.Position:{}", content.size())};
  const auto id = ReadNumber<uint16_t>(content);
  const wire::Schema* type = GetProtoTypeByProtoId(id);
  if (!type) return {.complaint = "未知协议号"};
  try {
    const auto message = Make(*type);
    Decode(*type, message.get(), content.substr(sizeOfId));
    return {.sub = id, .schema = type, .message = message};
  } catch (const BadMessage& error) {
    return {.complaint = error.what()};
  }
}

}  // namespace Proto
