#include "theme/Looks.h"

#include <fmt/format.h>

#include <algorithm>

#include "theme/NameList.h"
#include "theme/Words.h"

namespace {

// Adds the looks that the list of people has for a name, but keeps those that are set already.
// Looks are the settings that a drawing of a person leaves open. For example, the line "monk
// dress=monk man" says that a monk wears a monk's dress, and otherwise looks as the line "man"
// says. So the looks from the line "man" are added last.
void AddMissingLooks(std::string_view name, Options& looks) {
  const NameList& people = ListNamed("people");
  const auto line = people.find(name);
  if (line == people.end()) return;
  const std::vector<std::string>& words = line->second;
  std::vector<std::string_view> otherLines;
  for (const std::string_view word : words) {
    const size_t equals = word.find('=');
    if (equals == word.npos)
      otherLines.push_back(word);
    else
      looks.emplace(word.substr(0, equals), word.substr(equals + 1));
  }
  for (const std::string_view other : otherLines) AddMissingLooks(other, looks);
}

// Adds one of the looks that are called man1, man2 and so on. The same seed always gives the same.
void AddAny(std::string_view kind, unsigned seed, Options& looks) {
  const NameList& people = ListNamed("people");
  unsigned count = 0;
  while (people.contains(fmt::format("{}{}", kind, count + 1))) ++count;
  if (count > 0) AddMissingLooks(fmt::format("{}{}", kind, 1 + seed % count), looks);
}

bool Says(std::string_view name, std::initializer_list<std::string_view> words) {
  return std::ranges::any_of(words, [=](auto word) { return name.find(word) != name.npos; });
}

// Returns what kind of person has this name.
std::string_view KindOf(std::string_view name) {
  const bool isWoman = Says(name, {"女", "娘", "婆", "姑", "姐", "妹", "仙子", "嫂", "夫人"});
  if (Says(name, {"童"})) return isWoman ? "girl" : "boy";
  if (Says(name, {"和尚", "僧", "方丈", "净", "慧"})) return "monk";
  if (Says(name, {"老", "婆", "翁", "爷", "掌门"})) return isWoman ? "old-woman" : "old-man";
  return isWoman ? "woman" : "man";
}

// Adds a face and clothes that are chosen by chance, but always the same for a name.
void AddRandomLooks(std::string_view name, Options& looks) {
  const unsigned seed = HashOf(name);
  AddAny(KindOf(name), seed / 7, looks);  // another seed, so that a face can have any clothes
  AddAny("clothes", seed, looks);
}

// Adds the costume whose number is in the name of the player's picture, such as pifuicon1001nv.
// There, costume1001nv has what is different for women, and costume1001 the rest.
void AddCostume(std::string_view picture, Options& looks) {
  constexpr std::string_view digits = "0123456789";
  picture.remove_prefix(std::min(picture.find_first_of(digits), picture.size()));
  const std::string_view number = picture.substr(0, picture.find_first_not_of(digits));
  AddMissingLooks(fmt::format("costume{}", picture), looks);
  AddMissingLooks(fmt::format("costume{}", number), looks);
}

// Returns whether a picture of the player shows a man, a woman or a demon, who is a woman with fox
// ears. The list of people has a line with this name for each of them.
std::string_view KindOfPlayer(std::string_view picture) {
  if (picture == "headIcon5" || picture.ends_with("nv") || picture == "nv_1") return "player-woman";
  if (picture == "combatphoto25" || picture.ends_with("yao") || picture == "dramanv001")
    return "player-demon";
  return "player-man";
}

}  // namespace

// Returns how a person looks: colours, and the names of parts such as a haircut. `name` is that of
// a character, such as 王老, or that of a picture of the player, such as pifuicon1001nv. An empty
// name also stands for the player.
Options LooksOf(std::string_view name) {
  Options looks;
  AddMissingLooks(name, looks);
  const bool isKnown = !looks.empty();  // The list of people has a line for this name.
  if (isKnown) return looks;
  // The player's pictures have Latin names. Other people have Chinese ones.
  const bool isPlayer = name.empty() || IsLatin(name);
  if (isPlayer) {
    AddCostume(name, looks);
    // Adds what the costume leaves open: the looks of the man, woman or demon in the picture.
    AddMissingLooks(KindOfPlayer(name), looks);
  } else {
    AddRandomLooks(name, looks);
  }
  return looks;
}
