/*
 * Encrypts and decrypts texts with AES-GCM through OpenSSL, converts to and from Base64, and makes
 * random codes. EncryptString joins a nonce, the encrypted bytes and a tag, and DecryptString cuts
 * the same three pieces apart again. Both use a Cipher in a fixed order: construct it, call Run
 * once, then Finish or Verify.
 */
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

#include "core/ToolManager.h"
#include "engine/Files.h"
#include "engine/Log.h"

namespace {

// These 28 bytes are added to each text: 5 bytes become 33, and 44 characters in Base64.
constexpr size_t nonceSize = 12, tagSize = 16;

unsigned char* Bytes(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

std::string RandomBytes(size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(Bytes(bytes), static_cast<int>(count)) != 1)
    throw std::runtime_error("the device gives no random numbers");
  return bytes;
}

std::string KeyFromHex(const std::string& digits) {
  std::string key(digits.size() / 2, '\0');
  size_t size = 0;
  if (!OPENSSL_hexstr2buf_ex(Bytes(key), key.size(), &size, digits.c_str(), /*separator=*/'\0'))
    throw std::invalid_argument("a key is made of pairs of hexadecimal digits");
  return key;
}

// Encrypts or decrypts a single text with AES-GCM. Make a new object for each text.
class Cipher {
 public:
  Cipher(std::string_view hexKey, std::string_view nonce, bool isEncrypting)
      : context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free) {
    const std::string key = KeyFromHex(std::string(hexKey));
    // The length of the key picks the variant: 32 hexadecimal digits are 16 bytes and mean
    // AES-128.
    const EVP_CIPHER* kind = key.size() == 16   ? EVP_aes_128_gcm()
                             : key.size() == 24 ? EVP_aes_192_gcm()
                             : key.size() == 32 ? EVP_aes_256_gcm()
                                                : nullptr;
    if (!kind) throw std::invalid_argument("a key has 16, 24 or 32 bytes");
    // No nonce length is set, because 12 bytes is OpenSSL's default for GCM.
    Check(EVP_CipherInit_ex(context.get(), kind, nullptr, Bytes(key), Bytes(nonce), isEncrypting));
  }

  // GCM doesn't pad, so the result is exactly as long as the input.
  std::string Run(std::string_view text) {
    std::string result(text.size(), '\0');
    int size = 0;
    Check(EVP_CipherUpdate(context.get(), Bytes(result), &size, Bytes(text),
                           static_cast<int>(text.size())));
    return result;
  }

  std::string Finish() {
    std::string tag(tagSize, '\0');
    // The tag can be read only after the final step.
    End();
    Check(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, tagSize, tag.data()));
    return tag;
  }
  // The expected tag has to be set before End(), whose final step compares it with the computed
  // one and fails if they differ.
  void Verify(std::string tag) {
    Check(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, tagSize, tag.data()));
    End();
  }

 private:
  void End() {
    unsigned char none[1];
    int size = 0;
    Check(EVP_CipherFinal_ex(context.get(), none, &size));
  }
  static void Check(int isDone) {
    if (!isDone) throw std::runtime_error("the text was not enciphered with this key");
  }

  std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context;
};

}  // namespace

std::string ToolManager::EncryptString(std::string_view data, std::string_view key) {
  // GCM must not see the same nonce twice under one key, so each call draws a new random one.
  // Equal texts therefore give different results.
  const std::string nonce = RandomBytes(nonceSize);
  Cipher cipher(key, nonce, /*isEncrypting=*/true);
  const std::string text = cipher.Run(data);
  return ToBase64(nonce + text + cipher.Finish());
}

// `data` consists of a nonce, the encrypted text, and a tag that shows whether they were changed.
std::string ToolManager::DecryptString(std::string_view data, std::string_view keystr) {
  const std::string bytes = FromBase64(data);
  // Keeps the subtraction below from wrapping around. Exactly 28 bytes are an encrypted empty
  // text.
  if (bytes.size() < nonceSize + tagSize) throw std::invalid_argument("too short a text");
  const std::string_view nonce(bytes.data(), nonceSize);
  Cipher cipher(keystr, nonce, /*isEncrypting=*/false);
  std::string text = cipher.Run({bytes.data() + nonceSize, bytes.size() - nonceSize - tagSize});
  // Run has already decrypted the text, but it leaves this function only if the tag matches.
  cipher.Verify(bytes.substr(bytes.size() - tagSize));
  return text;
}

std::string ToolManager::GenerateCheckCode(int codeCount) {
  constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
  // Only bytes below this limit are used. Higher ones would make the first letters more likely,
  // because 256 isn't a multiple of 36.
  constexpr int fair = 256 / letters.size() * letters.size();
  std::string code;
  // Each round asks only for the characters still missing, since bytes from 252 up are dropped.
  // Byte 37 gives B, as 37 % 36 is 1.
  while (static_cast<int>(code.size()) < codeCount)
    for (const unsigned char byte : RandomBytes(codeCount - code.size()))
      if (byte < fair) code += letters[byte % letters.size()];
  return code;
}

std::string ToolManager::ToBase64(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4, '\0');
  // EVP_EncodeBlock also writes a zero after the text. A std::string always has room for it.
  EVP_EncodeBlock(Bytes(text), Bytes(bytes), static_cast<int>(bytes.size()));
  return text;
}

std::string ToolManager::FromBase64(std::string_view text) {
  std::string bytes(text.size() / 4 * 3, '\0');
  const int size = EVP_DecodeBlock(Bytes(bytes), Bytes(text), static_cast<int>(text.size()));
  if (size < 0) throw std::invalid_argument("this is no Base64 text");
  // OpenSSL also counts the bytes that only fill the last group of three.
  const size_t filled = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  // TQ== decodes to three bytes, of which two are filling, so one stays.
  bytes.resize(size - std::min<size_t>(size, filled));
  return bytes;
}

std::string ToolManager::ImgToBase64String(const std::string& path) {
  const auto file = Files::Read(path);
  if (file) return ToBase64(*file);
  Log::Error("ImgToBase64String 转换失败:{}", path);
  return {};
}
