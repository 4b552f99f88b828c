#include "features/bonds/logs.h"

#include "config/couple.h"
#include "core/ToolManager.h"
#include "features/bonds/couple.h"
#include "protocol/friends.h"
#include "protocol/kinds.h"
#include "protocol/marriage.h"
#include "ui/screen.h"

using namespace GameServerMessage;
using namespace CoupleEvent;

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
  if (event.eventType == Wed) return When(event.time) + name + "和你结为夫妻\n";
  if (event.eventType == FellInLove) return When(event.time) + name + "和你结为恋人\n";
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

  switch (item.eventType * 10 + item.flagParam) {
    case Outing * 10 + Begun:
      return line(name + "和你在《" + outing + "》地图游玩");
    case Outing * 10 + Cancelled:
      return line(isMine ? "你取消与" + name + "的地图的游玩"
                         : name + "取消与你在《" + outing + "》地图的游玩");
    case Outing * 10 + Done:
      return line(name + "和你在《" + outing + "》地图完成了游玩");
    case Poem * 10 + Begun:
      return line(name + "与你开始吟诵《" + outing + "》");
    case Poem * 10 + Cancelled:
      return line(isMine ? "你取消与" + name + "的诗词吟诵"
                         : name + "取消与你吟诵《" + outing + "》");
    case Poem * 10 + Done:
      return line(name + "与你熟读了《" + outing + "》");
    case Rite * 10:
      return line(name + "与你进行了夫妻之礼");
    case SweetTalk * 10:
      return line(name + "与你进行了情话");
    default:
      return "";
  }
}
