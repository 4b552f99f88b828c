#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Zelph {

// Enciphers texts with XXTEA after packing them as Base64.
class XXTEA2 {
 public:
  // Returns all digits of the digest for type 32, the middle ones for type 16, else "".
  static std::string GetMd5(std::string_view md5str, int type);
  static std::string Encrypt(std::string_view source, const std::string& key);
  static std::optional<std::string> Decrypt(std::string_view source, const std::string& key);
  static std::string base64Encode(std::string_view data);
  static std::string base64Decode(std::string_view data);  // throws for damaged data
};

}  // namespace Zelph
