#pragma once

#include <string>
#include <string_view>

// Digests, as text of hexadecimal digits, and packing.

// MD5 with large letters, as the lists of resources have it.
class Hasher {
 public:
  static std::string CalcHash(std::string_view bytes);
  static std::string ToHex(std::string_view bytes);
  static std::string CalcFileHash(const std::string& filePath);  // empty when there is no such file
  static bool CompareFileHash(std::string_view hash, const std::string& filePath);
};

namespace Varne {

// MD5 with small letters.
class CMd5 {
 public:
  static std::string HashString(std::string_view sourceString);
  static bool CheckMd5(std::string_view srcString, std::string_view md5PlatStr);
};

}  // namespace Varne

// Packs and unpacks data. Both leave data alone that is packed, or isn't packed, already. Damaged
// data throws.
class GZipUtil {
 public:
  static bool IsGZip(std::string_view src);
  static std::string Compression(std::string src);  // always the same for the same bytes
  static std::string Uncompression(std::string src);
};
