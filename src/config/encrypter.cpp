#include "config/encrypter.h"

#include <algorithm>
#include <stdexcept>

std::string Encrypter::Keys;
std::string Encrypter::CSV_KEYS;

static void Scramble(char* bytes, size_t size, const std::string& key) {
  if (key.empty()) throw std::logic_error("scrambling before the key is set");
  std::string keys;  // in a row, because long runs are faster
  while (keys.size() < std::min<size_t>(size, 4096)) keys += key;
  for (size_t start = 0; start < size; start += keys.size()) {
    size_t length = std::min(keys.size(), size - start);
    for (size_t i = 0; i < length; ++i) bytes[start + i] ^= keys[i];
  }
}

void Encrypter::EncodeCsv(std::string& buffer) {
  if (buffer.size() > 4 && buffer.starts_with("\xff\xfe\xee\xef"))
    Scramble(buffer.data() + 4, buffer.size() - 4, CSV_KEYS);
}

void Encrypter::EncodeXor(std::string& buffer) {
  Scramble(buffer.data(), buffer.size(), Keys);
}
