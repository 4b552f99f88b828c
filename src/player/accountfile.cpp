// Reads and writes the file with the last login and the settings of this device.
#include <fmt/format.h>
#include <openssl/rand.h>

#include <charconv>
#include <map>
#include <variant>

#include "config/columns.h"
#include "core/Bootstrap.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "core/digests.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "player/LocalCacheData.h"

namespace {

// A value that is encrypted in the account file, such as a password.
struct Secret {
  std::string* text;
};

struct Row {
  const char* key;
  std::variant<std::string*, Secret, int*, bool*, Varne::LoginType*> value;
};

const Row rows[] = {
    {"acc", &LocalCacheData::cacheacc},
    {"password", Secret{&LocalCacheData::cachepwd}},
    {"curLoginType", &LocalCacheData::curLoginType},
    {"agreeXieyi", &LocalCacheData::agreeXieyi},
    {"zhuanpanShifouChongzhi", &LocalCacheData::zhuanpanShifouChongzhi},
    {"finalZhuanpanNum", &LocalCacheData::finalZhuanpanNum},
    {"isBgmOpen", &LocalCacheData::isBgmOpen},
    {"isEffectOpen", &LocalCacheData::isEffectOpen},
    {"isSoundOpen", &LocalCacheData::isSoundOpen},
    {"deviceToken", Secret{&LocalCacheData::deviceToken}},
    {"refresh_token", Secret{&LocalCacheData::refresh_token}},
    {"openid", Secret{&LocalCacheData::openid}},
    {"nickName", &LocalCacheData::nickName},
    {"gender", &LocalCacheData::gender},
    {"isGoServer", &LocalCacheData::isGoServer},
    {"isInvite", &LocalCacheData::isInvite},
    {"Is_OpenTianShu", &LocalCacheData::Is_OpenTianShu},
    {"mengxinBtn", &LocalCacheData::Is_CloseMengXinBtn},
    {"isQuanPing", &LocalCacheData::isQuanPing},
    {"hideTuiTuReward", &LocalCacheData::hideTuiTuReward},
    {"isQuanPing02", &LocalCacheData::isQuanPing02},
    {"loginagreeXieyi", &LocalCacheData::loginagreeXieyi},
};

// --- Secrets ---

constexpr std::string_view enciphered = "enc:", firstLine = "dataName\tvalue";

constexpr size_t bytesOfKey = 16;  // the file has two hexadecimal digits for each

bool IsKey(const std::string& text) {
  return text.size() == 2 * bytesOfKey && text.find_first_not_of("0123456789ABCDEF") == text.npos;
}

// Returns the key that encrypts passwords on this device. If there is none yet, or a damaged one,
// creates it. After the loss of a key, the player must type his password again.
std::string DeviceKey() {
  const std::string path = Files::DataFolder() + "device.key";
  if (const auto key = Files::Read(path); key && IsKey(*key)) return *key;
  char bytes[bytesOfKey];
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes), sizeof bytes) != 1)
    throw std::runtime_error("there are no random numbers for the device's key");
  const std::string key = Hasher::ToHex({bytes, sizeof bytes});
  if (!Files::Write(path, key)) throw std::runtime_error("the device's key can't be saved");
  return key;
}

SDKUser WithSecrets(SDKUser user, std::string (*change)(const std::string&)) {
  for (std::string* secret : {&user.password, &user.token, &user.midToken})
    *secret = change(*secret);
  return user;
}

std::optional<SDKUser> ReadUser(const std::string& json) try {
  return WithSecrets(SDKUser::FromJson(json), &LocalCacheData::Reveal);
} catch (const std::exception& fault) {
  Log::Error("the login in the account file can't be read: {}", fault.what());
  return {};
}

// --- Lines ---

// Replaces tabs and line breaks by \t and \n, because each value must fit into a line of the file.
std::string Escape(std::string_view text) {
  std::string line;
  for (const char letter : text)
    line += letter == '\t'   ? "\\t"
            : letter == '\n' ? "\\n"
            : letter == '\\' ? "\\\\"
                             : std::string(1, letter);
  return line;
}

// Returns the text from which Escape has made this line: \t becomes a tab again, for example.
std::string Unescape(std::string_view line) {
  std::string text;
  while (!line.empty()) {
    const std::string_view code = line.substr(0, 2);
    const bool isCode = code == "\\t" || code == "\\n" || code == "\\\\";
    text += code == "\\t" ? '\t' : code == "\\n" ? '\n' : line[0];
    line.remove_prefix(isCode ? 2 : 1);
  }
  return text;
}

// Returns a value as the text that stands for it in the account file.
std::string Write(const Row& row) {
  struct Writer {
    std::string operator()(const std::string* text) { return Escape(*text); }
    std::string operator()(Secret secret) { return LocalCacheData::Protect(*secret.text); }
    std::string operator()(const int* number) { return std::to_string(*number); }
    std::string operator()(const bool* flag) { return *flag ? "True" : "False"; }
    std::string operator()(const Varne::LoginType* type) { return std::to_string(*type); }
  };
  return std::visit(Writer(), row.value);
}

void ReadNumber(const std::string& text, int& number) {
  std::from_chars(text.data(), text.data() + text.size(), number);
}

// Stores a text from the account file in the variable that belongs to this row.
void StoreIn(const Row& row, const std::string& value) {
  struct Reader {
    const std::string& value;
    void operator()(std::string* text) { *text = Unescape(value); }
    void operator()(Secret secret) { *secret.text = LocalCacheData::Reveal(value); }
    void operator()(int* number) { ReadNumber(value, *number); }
    // The file has "True" or "False", perhaps in small letters.
    void operator()(bool* flag) { *flag = value.starts_with('T') || value.starts_with('t'); }
    void operator()(Varne::LoginType* type) {
      int number = *type;
      ReadNumber(value, number);
      const bool isKnown =
          number >= Varne::LOGIN_TYPE_ACCOUNT && number <= Varne::LOGIN_TYPE_YSDK_YOUKE;
      *type = isKnown ? Varne::LoginType(number) : Varne::LOGIN_TYPE_ACCOUNT;
    }
  };
  std::visit(Reader{value}, row.value);
}

// --- The file ---

// Each line of the file consists of a key, a tab and a value. Returns the values by their keys.
std::map<std::string, std::string> ValuesIn(const std::string& file) {
  std::map<std::string, std::string> values;
  for (const std::string_view line : config::Split(file, '\n'))
    if (const size_t tab = line.find('\t'); tab != line.npos)
      values[std::string(line.substr(0, tab))] = line.substr(tab + 1);
  values.erase("dataName");  // the first line has the titles of the two columns
  return values;
}

// Stores the values from the account file in LocalCacheData.
void StoreValues(std::map<std::string, std::string> values) {
  for (const Row& row : rows)
    if (const auto saved = values.extract(row.key)) StoreIn(row, saved.mapped());
  constexpr int lastFigure = 2;  // new players choose among three figures
  int& gender = LocalCacheData::gender;
  if (gender < 0 || gender > lastFigure) gender = 0;
  if (const auto blocked = values.extract("heimingdan")) {
    const std::string names = Unescape(blocked.mapped());
    LocalCacheData::heimingdan.clear();
    for (const std::string_view name : config::Split(names, '#'))
      if (!name.empty()) LocalCacheData::heimingdan.emplace_back(name);
  }

  const std::string& account = LocalCacheData::cacheacc;
  if (const auto user = values.extract("sdkuser"))
    LocalCacheData::sdkuser = ReadUser(user.mapped());
  // Without an sdkuser, the saved account and its password are enough for the next login.
  else if (LocalCacheData::curLoginType == Varne::LOGIN_TYPE_ACCOUNT && !account.empty())
    LocalCacheData::sdkuser = SDKUser{.userName = account, .password = LocalCacheData::cachepwd};
  // What this version doesn't know is kept as it is, and AccountFile writes it again.
  LocalCacheData::AccountInfo = {values.begin(), values.end()};
}

// Returns the content of the account file, with a line for each setting. Passwords are encrypted.
std::string AccountFile() {
  std::string file = std::string(firstLine) + "\n";
  const auto add = [&](std::string_view key, const std::string& value) {
    file.append(key).append("\t").append(value).append("\n");
  };
  for (const Row& row : rows) add(row.key, Write(row));
  if (LocalCacheData::sdkuser)
    add("sdkuser", WithSecrets(*LocalCacheData::sdkuser, &LocalCacheData::Protect).ToJson());
  add("heimingdan", Escape(fmt::format("{}", fmt::join(LocalCacheData::heimingdan, "#"))));
  // What this version doesn't know is still escaped, as it was in the last file.
  for (const auto& [key, value] : LocalCacheData::AccountInfo) add(key, value);
  return file;
}

}  // namespace

std::string LocalCacheData::Protect(const std::string& text) {
  return text.empty() ? ""
                      : std::string(enciphered) + ToolManager::EncryptString(text, DeviceKey());
}

// Decrypts a secret. Older versions of the game saved secrets as plain text.
std::string LocalCacheData::Reveal(const std::string& text) try {
  if (!text.starts_with(enciphered)) return text;
  return ToolManager::DecryptString(std::string_view(text).substr(enciphered.size()), DeviceKey());
} catch (const std::exception& fault) {
  Log::Warning("a secret of the account file can't be read: {}", fault.what());
  return "";
}

// Saves the login and the settings on the device. Returns false if that fails.
bool LocalCacheData::SaveAccountInfo() {
  bool isSaved = false;
  try {
    isSaved = Files::Write(Files::DataFolder() + "accountInfo.txt", AccountFile());
  } catch (const std::exception& fault) {
    Log::Error("the account file can't be saved: {}", fault.what());
  }
  if (!isSaved) MessageManger::Show("设置数据保存出错！");
  return isSaved;
}

// Reads the login and the settings that this device has saved. Returns false if there are none.
bool LocalCacheData::ReadAccountInfo(const std::string& txtName) {
  // The publisher's build fills the whole screen until the player chooses otherwise.
  if (Bootstrap::bZelphu) isQuanPing = isQuanPing02 = true;
  const std::string path = Files::DataFolder() + txtName + ".txt";
  const auto file = Files::Read(path);
  canLocalLogin = file && file->starts_with(firstLine);
  if (!canLocalLogin) {
    if (file && !file->empty()) Files::SetAside(path, "its first line is missing");
    Log::Info("没有读取到数据！");
    return false;
  }
  StoreValues(ValuesIn(*file));
  return true;
}

void LocalCacheData::SetAccountInfo(const std::string& acc, const std::string& pwd) {
  cacheacc = acc;
  cachepwd = pwd;
}
