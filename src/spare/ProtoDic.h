#pragma once

#include <string_view>

#include "protocol/envelopes.h"

namespace Proto {

// The messages of the older server by their ids. Its replies come without root and main id, and
// some have the type of their request.
struct ProtoDic {
  static bool ContainProtoId(int protoId) { return GetProtoTypeByProtoId(protoId); }
  static const wire::Schema* GetProtoTypeByProtoId(int protoId);  // nullptr for none
  static int GetProtoIdByProtoType(const wire::Schema& type);     // the lowest id, or 0
  static Received Open(std::string_view content);  // decodes what follows the length of a frame
};

}  // namespace Proto
