#pragma once

#include <string>
#include <string_view>

// Computes MD5 hashes with capital letters, which the lists of resource files use.
class Hasher {
 public:
  static std::string CalcHash(std::string_view bytes);
  static std::string ToHex(std::string_view bytes);
  static std::string CalcFileHash(const std::string& filePath);  // empty if the file doesn't exist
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

// Compresses and uncompresses data with gzip. Uncompression throws if the data is damaged.
class GZipUtil {
 public:
  static bool IsGZip(std::string_view src);
  static std::string Compression(std::string src);  // the same data always gives the same result
  static std::string Uncompression(std::string src);
};
