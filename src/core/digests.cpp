/*
 * Computes MD5, SHA-1 and SHA-256 hashes as hexadecimal text, and packs or unpacks gzip data. Each
 * hash goes through Digest for the raw bytes and then Hex, and differs only in algorithm and
 * letter case. Both gzip directions set up a stream and let RunZlib drive it to its end. They look
 * at the first two bytes to tell whether there is anything to do.
 */
#include "core/digests.h"

#include <openssl/evp.h>
#include <zlib.h>

#include <memory>
#include <stdexcept>

#include "core/ToolManager.h"
#include "engine/Files.h"

namespace {

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr))
    throw std::runtime_error("no digest of this kind");
  return {reinterpret_cast<char*>(digest), size};
}

// Writes each byte as two hexadecimal digits. `digits` are the 16 letters to use for them.
std::string Hex(std::string_view bytes, const char* digits) {
  std::string text;
  for (const unsigned char byte : bytes) {
    // The high half comes first: 0x1f becomes 1f.
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text;
}

constexpr const char *small = "0123456789abcdef", *large = "0123456789ABCDEF";

// Compresses or uncompresses `src` with zlib. `step` is deflate or inflate.
template <class Step>
std::string RunZlib(z_stream& stream, std::string_view src, Step step) {
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(src.data()));
  stream.avail_in = static_cast<uInt>(src.size());
  std::string result;
  char buffer[1 << 14];
  int state = Z_OK;
  while (state == Z_OK) {
    stream.next_out = reinterpret_cast<Bytef*>(buffer);
    stream.avail_out = sizeof buffer;
    state = step(&stream, Z_FINISH);
    // The whole input is there from the start, so a full buffer just means another round: 40000
    // bytes of output take 16384, 16384 and 7232. If there is room left, the input has ended too
    // early, and the loop stops with an error.
    if (state == Z_BUF_ERROR && stream.avail_out == 0) state = Z_OK;  // there is more to come
    result.append(buffer, sizeof buffer - stream.avail_out);
  }
  if (state != Z_STREAM_END) throw std::runtime_error("damaged gzip data");
  return result;
}

// 15 is zlib's largest window, and adding 16 selects the gzip format instead of zlib's own.
constexpr int gzipWindow = 15 + 16;

// Limits the size of the result, because a few malicious bytes could otherwise fill the memory.
int InflateSome(z_stream* stream, int flush) {
  constexpr uLong mostUnpacked = 64 << 20;
  // Checked before each step, so a result can pass 64 MiB by at most one buffer.
  if (stream->total_out > mostUnpacked) throw std::runtime_error("too much gzip data");
  return inflate(stream, flush);
}

}  // namespace

std::string Hasher::CalcHash(std::string_view bytes) {
  return ToHex(Digest(EVP_md5(), bytes));
}

std::string Hasher::ToHex(std::string_view bytes) {
  return Hex(bytes, large);
}

std::string Hasher::CalcFileHash(const std::string& filePath) {
  const auto file = Files::Read(filePath);
  return file ? CalcHash(*file) : "";
}

std::string Varne::CMd5::HashString(std::string_view sourceString) {
  return Hex(Digest(EVP_md5(), sourceString), small);
}

std::string ToolManager::EncryptToSHA1(std::string_view str) {
  return Hex(Digest(EVP_sha1(), str), small);
}

std::string ToolManager::Sha256(std::string_view data) {
  return Hex(Digest(EVP_sha256(), data), large);
}

bool GZipUtil::IsGZip(std::string_view src) {
  return src.starts_with("\x1f\x8b");
}

std::string GZipUtil::Compression(std::string src) {
  // Packed data stays as it is, so a second call adds no second layer.
  if (IsGZip(src)) return src;
  z_stream stream{};
  constexpr int usualMemory = 8;  // zlib's default
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipWindow, usualMemory,
                   Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  // Frees the stream even if RunZlib throws. It is created only after the setup has succeeded.
  const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, deflateEnd);
  return RunZlib(stream, src, deflate);
}

std::string GZipUtil::Uncompression(std::string src) {
  if (!IsGZip(src)) return src;
  z_stream stream{};
  if (inflateInit2(&stream, gzipWindow) != Z_OK) throw std::bad_alloc();
  const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
  return RunZlib(stream, src, InflateSome);
}
