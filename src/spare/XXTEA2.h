#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Zelph {

// XXTEA over the Base64 of a text, and the digests and packing that go with it.
class XXTEA2 {
 public:
  // All 32 digits or the 16 in their middle; no other type has any.
  static std::string GetMd5(std::string_view md5str, int type);
  static std::string Encrypt(std::string_view source, const std::string& key);
  static std::optional<std::string> Decrypt(std::string_view source, const std::string& key);
  static std::string base64Encode(std::string_view data);
  static std::string base64Decode(std::string_view data);  // throws
};

}  // namespace Zelph
