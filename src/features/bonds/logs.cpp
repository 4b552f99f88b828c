#include "features/bonds/logs.h"

#include "config/couple.h"
#include "core/ToolManager.h"
#include "features/bonds/couple.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

std::string When(int time) {
  return ToolManager::LongDateTimeToDateTimeString(time) + " ";
}

std::string Say(const ShiTuEvent& event) {
  const auto line = [&](const char* what) {
    return When(event.opTime) + PlayerName(event.opName) + what;
  };
  switch (event.type) {
    case VQShiTuOpTYPE_JOIN:
      return line("加入了师门\n");
    case VQShiTuOpTYPE_LEAVE:
      return line("离开了师门\n");
    case VQShiTuOpTYPE_CHUSHI:
      return line("出师了\n");
    default:
      return "";
  }
}

std::string Say(const LoverEvent& event) {
  const int partner = event.targetID == Player().actorID ? event.actorID : event.targetID;
  const std::string name = Couple::NameOf(partner);
  if (name.empty()) return "";
  if (event.eventType == 2) return When(event.time) + name + "和你结为夫妻\n";
  if (event.eventType == 1) return When(event.time) + name + "和你结为恋人\n";
  return "";
}

template <class Event>
std::string Join(const std::vector<Event>& events, std::string (*say)(const Event&)) {
  std::string log;
  for (const Event& event : events) log += say(event);
  return log;
}

}  // namespace

std::string SchoolLog(const std::vector<ShiTuEvent>& events) {
  return Join<ShiTuEvent>(events, Say);
}

std::string BondLog(const std::vector<LoverEvent>& events) {
  return Join<LoverEvent>(events, Say);
}

std::string OutingLog(const std::vector<LoverEvent>& events) {
  return Join(events, GetLoverEventKangliInfo);
}

std::string GetLoverEventKangliInfo(const LoverEvent& item) {
  const std::string name = Couple::LoverName();
  const KangLiData* row = Tables().kangliData.Find(item.param);
  const std::string outing = row ? row->name : "";
  const bool isMine = item.actorID == Player().actorID;
  const auto line = [&](const std::string& what) { return When(item.time) + what + "\n"; };

  constexpr int map = 5, poem = 6, rite = 7, sweetTalk = 8;
  constexpr int begun = 0, cancelled = 1, done = 2;
  switch (item.eventType * 10 + item.flagParam) {
    case map * 10 + begun:
      return line(name + "和你在《" + outing + "》地图游玩");
    case map * 10 + cancelled:
      return line(isMine ? "你取消与" + name + "的地图的游玩"
                         : name + "取消与你在《" + outing + "》地图的游玩");
    case map * 10 + done:
      return line(name + "和你在《" + outing + "》地图完成了游玩");
    case poem * 10 + begun:
      return line(name + "与你开始吟诵《" + outing + "》");
    case poem * 10 + cancelled:
      return line(isMine ? "你取消与" + name + "的诗词吟诵"
                         : name + "取消与你吟诵《" + outing + "》");
    case poem * 10 + done:
      return line(name + "与你熟读了《" + outing + "》");
    case rite * 10:
      return line(name + "与你进行了夫妻之礼");
    case sweetTalk * 10:
      return line(name + "与你进行了情话");
    default:
      return "";
  }
}
