/*
 * Turns lists of events into the text of three logs: for a school, for the player's bonds and for
 * what a couple does together. Each log passes its events through Join, which calls one function
 * per event and strings the results together. An event that gives an empty text leaves no trace in
 * the log. Partners' names come from the present list of friends, not from the event.
 */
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

// Returns the line about a pupil in the log of a school, or an empty text for other events.
std::string TextOf(const ShiTuEvent& event) {
  const std::string pupil = When(event.opTime) + PlayerName(event.opName);
  if (event.type == VQShiTuOpTYPE_JOIN) return pupil + "加入了师门\n";
  if (event.type == VQShiTuOpTYPE_LEAVE) return pupil + "离开了师门\n";
  return event.type == VQShiTuOpTYPE_CHUSHI ? pupil + "出师了\n" : "";
}

// Returns the line about a new bond in the player's log, or an empty text for other events.
std::string TextOf(const LoverEvent& event) {
  // Either side of the event can be the player, so this takes the other one. If the player is 9,
  // an event with actorID 7 and targetID 9 gives 7.
  const int partner = event.targetID == Player().actorID ? event.actorID : event.targetID;
  const std::string name = Couple::NameOf(partner);
  if (name.empty()) return "";  // he is no longer a friend
  if (event.eventType == Wed) return When(event.time) + name + "和你结为夫妻\n";
  if (event.eventType == FellInLove) return When(event.time) + name + "和你结为恋人\n";
  return "";
}

// Returns the text without time or line break, which GetLoverEventKangliInfo adds. Only a
// cancelled outing reads differently depending on who acted.
std::string OutingLine(int stage, const std::string& lover, const std::string& place, bool isMine) {
  if (stage == Begun) return lover + "和你在《" + place + "》地图游玩";
  if (stage == Done) return lover + "和你在《" + place + "》地图完成了游玩";
  if (stage != Cancelled) return "";
  return isMine ? "你取消与" + lover + "的地图的游玩"
                : lover + "取消与你在《" + place + "》地图的游玩";
}

// Follows the same stages as OutingLine, and likewise gives an empty text for an unknown stage.
std::string PoemLine(int stage, const std::string& lover, const std::string& poem, bool isMine) {
  if (stage == Begun) return lover + "与你开始吟诵《" + poem + "》";
  if (stage == Done) return lover + "与你熟读了《" + poem + "》";
  if (stage != Cancelled) return "";
  return isMine ? "你取消与" + lover + "的诗词吟诵" : lover + "取消与你吟诵《" + poem + "》";
}

// Returns the line about what the couple did together, or "" for events that the log doesn't tell.
std::string EventLine(const LoverEvent& event) {
  const std::string lover = Couple::LoverName();
  const KangLiData* activity = Tables().kangliData.Find(event.param);
  // An activity that the table doesn't know gets an empty name. The rite and sweet talk don't use
  // the name at all.
  const std::string name = activity ? activity->name : "";
  const bool isMine = event.actorID == Player().actorID;
  if (event.eventType == Outing) return OutingLine(event.flagParam, lover, name, isMine);
  if (event.eventType == Poem) return PoemLine(event.flagParam, lover, name, isMine);
  // Outings and poems are handled before this line because they also tell how they ended. The
  // other events are told only when they begin.
  if (event.flagParam != Begun) return "";
  if (event.eventType == Rite) return lover + "与你进行了夫妻之礼";
  return event.eventType == SweetTalk ? lover + "与你进行了情话" : "";
}

// Keeps the order of the events and adds no separators, so `say` must end its own line.
template <class Event>
std::string Join(const std::vector<Event>& events, std::string (*say)(const Event&)) {
  std::string log;
  for (const Event& event : events) log += say(event);
  return log;
}

}  // namespace

std::string SchoolLog(const std::vector<ShiTuEvent>& events) {
  // The event type selects the TextOf for pupils from the two overloads.
  return Join<ShiTuEvent>(events, TextOf);
}

std::string BondLog(const std::vector<LoverEvent>& events) {
  return Join<LoverEvent>(events, TextOf);
}

std::string OutingLog(const std::vector<LoverEvent>& events) {
  return Join(events, GetLoverEventKangliInfo);
}

std::string GetLoverEventKangliInfo(const LoverEvent& item) {
  const std::string line = EventLine(item);
  // The time is added only to a line with words, or an event that isn't told would leave a bare
  // date in the log.
  return line.empty() ? "" : When(item.time) + line + "\n";
}
