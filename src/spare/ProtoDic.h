#pragma once

#include <string_view>

#include "protocol/envelopes.h"

namespace Proto {

// The types of messages in the older server's protocol, by their ids. Replies contain only this id,
// without the root and main id. Some replies have the type of their request.
struct ProtoDic {
  static bool ContainProtoId(int protoId) { return GetProtoTypeByProtoId(protoId); }
  static const wire::Schema* GetProtoTypeByProtoId(int protoId);  // nullptr for none
  static int GetProtoIdByProtoType(const wire::Schema& type);     // the lowest id, or 0
  static Received Open(std::string_view content);  // decodes a frame without its length
};

}  // namespace Proto
