#pragma once

#include <string_view>

#include "protocol/envelopes.h"

namespace Proto {

// Converts between the types of messages and the ids that an older game server used for them.
struct ProtoDic {
  static bool ContainProtoId(int protoId) { return GetProtoTypeByProtoId(protoId); }
  static const wire::Schema* GetProtoTypeByProtoId(int protoId);  // nullptr for none
  static int GetProtoIdByProtoType(const wire::Schema& type);     // the lowest id, or 0
  static Received Open(std::string_view content);  // decodes a frame without its length
};

}  // namespace Proto
