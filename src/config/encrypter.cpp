#include "config/encrypter.h"

#include <algorithm>
#include <string_view>

const std::string Encrypter::marker = "\xff\xfe\xee\xef";
std::string Encrypter::CSV_KEYS = TABLE_KEY;
std::string Encrypter::Keys = CACHE_KEY;

namespace {

// Scrambles a text, or restores it, since XOR undoes itself. The key must not be empty.
void XorWithKey(char* bytes, size_t size, std::string_view key) {
  std::string keys;  // the key several times, because long blocks are faster
  while (keys.size() < std::min<size_t>(size, 4096)) keys += key;
  for (size_t start = 0; start < size; start += keys.size()) {
    const size_t length = std::min(keys.size(), size - start);
    for (size_t i = 0; i < length; ++i) bytes[start + i] ^= keys[i];
  }
}

}  // namespace

void Encrypter::EncodeCsv(std::string& buffer) {
  if (buffer.starts_with(marker))
    XorWithKey(buffer.data() + marker.size(), buffer.size() - marker.size(), CSV_KEYS);
}

void Encrypter::EncodeXor(std::string& buffer) {
  XorWithKey(buffer.data(), buffer.size(), Keys);
}
