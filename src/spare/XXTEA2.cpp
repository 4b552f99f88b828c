/*
 * Adds Base64 to XXTEA in both directions: Encrypt encodes first, so Decrypt has to decrypt first
 * and decode afterwards.
 */
#include "spare/XXTEA2.h"

#include <stdexcept>

#include "core/ToolManager.h"
#include "core/digests.h"
#include "sdk/NetUtils.h"

namespace Zelph {

std::string XXTEA2::GetMd5(std::string_view md5str, int type) {
  const std::string digits = Varne::CMd5::HashString(md5str);
  // A type other than 32 and 16 gives an empty text.
  return type == 32 ? digits : type == 16 ? digits.substr(8, 16) : "";
}

std::string XXTEA2::Encrypt(std::string_view source, const std::string& key) {
  return XXTEA(key).Encrypt(base64Encode(source));
}

std::optional<std::string> XXTEA2::Decrypt(std::string_view source, const std::string& key) {
  // Empty input yields an empty text without using the key.
  if (source.empty()) return "";
  const auto packed = XXTEA(key).Decrypt(source);
  // A failed decryption gives nullopt, but damaged Base64 in its result throws.
  return packed ? std::optional(base64Decode(*packed)) : std::nullopt;
}

std::string XXTEA2::base64Encode(std::string_view data) {
  return ToolManager::ToBase64(data);
}

std::string XXTEA2::base64Decode(std::string_view data) try {
  return ToolManager::FromBase64(data);
} catch (const std::invalid_argument& damaged) {
  throw std::invalid_argument(std::string("Error in base64Decode") + damaged.what());
}

}  // namespace Zelph
