#pragma once

#include <string_view>

#include "protocol/envelopes.h"

namespace Proto {

// The older server's messages by their ids. It knows no root and no main id on the way back, and
// some of its answers look like their requests.
struct ProtoDic {
  static bool ContainProtoId(int protoId) { return GetProtoTypeByProtoId(protoId); }
  static const wire::Schema* GetProtoTypeByProtoId(int protoId);  // nullptr for none
  static int GetProtoIdByProtoType(const wire::Schema& type);     // the first one; 0 for none
  static Received Open(std::string_view content);  // what follows the length field of a frame
};

}  // namespace Proto
