#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Zelph {

// Encodes texts in Base64 and then encrypts them with XXTEA.
class XXTEA2 {
 public:
  // Returns the 32 hexadecimal digits of a text's MD5 digest. If `type` is 16, only the middle 16.
  static std::string GetMd5(std::string_view md5str, int type);
  static std::string Encrypt(std::string_view source, const std::string& key);
  static std::optional<std::string> Decrypt(std::string_view source, const std::string& key);
  static std::string base64Encode(std::string_view data);
  static std::string base64Decode(std::string_view data);  // throws for damaged data
};

}  // namespace Zelph
