/*
 * Keeps a local copy of a sect in step with the server's messages. A full message goes through
 * MenPaiInfo::SetData, which starts afresh when the sect id differs and then merges each list into
 * its dictionary, while a single change touches just the part that its type names. Both routes
 * hand members to MergeMembers, so the leader's id is set from the same messages as the member
 * records.
 */
#include "player/records/MenPaiInfo.h"

#include "config/csvmanager.h"
#include "config/menpai.h"
#include "core/ToolManager.h"
#include "player/serverlist.h"
#include "protocol/sect.h"

namespace proto = GameServerMessage;

// Overwrites all four fields, so a record that is filled again keeps nothing of its former state.
void LevelInfo::SetData(const proto::LevelInfo& info) {
  type = info.type;
  lv = info.lv;
  exp = info.exp;
  time = info.time;
}

void SourceInfo::SetData(const proto::SourceInfo& info) {
  type = info.type;
  value = info.value;
}

void MenPaiTaskInfo::SetData(const proto::MenPaiTaskInfo& info) {
  taskID = info.id;
  count = info.count;
  name = info.name;
  type = info.type;
  endTime = info.endtime;
}

// Takes over a member of the sect. `type` is his post, and `index` the rank of this post.
void MenPaiMemberInfo::SetData(const proto::MenPaiMemberInfo& info) {
  id = info.id;
  type = info.type;
  isNpc = info.isNpc;
  name = ToolManager::GetUTF8Str(info.name);
  power = info.power;
  jingjieLv = info.jingjieLv;
  time = info.time;
  offlineTime = info.offlineTime;
  menpaiweiwang = info.menpaiweiwang;
  // Looks up the post with the type that was just stored, so the assignment above must come first.
  // A post that the table doesn't contain gets rank 0.
  const MenpaiJobData* job = CsvManager::_instance->menpaiJobData.Find(type);
  index = job ? job->index : 0;
}

void MenPaiZhuShouInfo::SetData(const proto::MenPaiZhuShouInfo& info) {
  pos = info.pos;
  id = info.id;
  isNpc = info.isNpc;
  endTime = info.endTime;
}

// Takes over what the server tells about a sect (menpai).
void MenPaiInfo::SetData(const proto::MenPaiInfo& info) {
  // This must come before the merging, or it would wipe the new records. If the id goes from 5 to
  // 7, the dictionaries, the notice and the leader are emptied; if it stays 5, the lists are
  // merged into what is already there.
  if (id != info.id) *this = {.id = info.id};  // another sect, so nothing of the old one is kept
  MergeEach(lvDic, info.lvs, &proto::LevelInfo::type, "sect building");
  MergeMembers(info.members);
  MergeEach(sourceDic, info.sources, &proto::SourceInfo::type, "sect resource");
  MergeEach(taskDic, info.tasks, &proto::MenPaiTaskInfo::id, "sect task");
  MergeEach(zhushouDic, info.zhushouInfos, &proto::MenPaiZhuShouInfo::pos, "sect assistant");
  notice = ToolManager::GetUTF8Str(info.gonggao);
  writer = ToolManager::GetUTF8Str(info.gonggaongfabuer);
}

// Takes over a change in one part of the sect. `change.type` says which part this is.
void MenPaiInfo::SetData(const proto::TocUpdateMenPaiSingleInfo& change) {
  const auto updateType = change.updateType;
  switch (change.type) {
    case proto::VQMenPaiInfoType_LvInfo:
      UpdateEach(updateType, lvDic, change.lvs, &proto::LevelInfo::type, "sect building");
      break;
    case proto::VQMenPaiInfoType_Source:
      UpdateEach(updateType, sourceDic, change.sources, &proto::SourceInfo::type, "sect resource");
      break;
    case proto::VQMenPaiInfoType_Task:
      UpdateEach(updateType, taskDic, change.tasks, &proto::MenPaiTaskInfo::id, "sect task");
      break;
    case proto::VQMenPaiInfoType_Member:
      if (updateType == proto::VQPACKAGEUPDATETYPE_UPDATE)
        MergeMembers(change.members);  // also finds out who leads the sect now
      else
        EraseEach(membersDic, change.members, &proto::MenPaiMemberInfo::id);
      break;
    case proto::VQMenPaiInfoType_ZhuShou:
      UpdateEach(updateType, zhushouDic, change.zhushouInfos, &proto::MenPaiZhuShouInfo::pos,
                 "sect assistant");
      break;
    case proto::VQMenPaiInfoType_GongGao:
      // Replaces the text alone; writer keeps its value from the last full message.
      notice = ToolManager::GetUTF8Str(change.gonggao);
      break;
    default:
      break;
  }
}

// Clears first, so that members absent from infoList disappear.
void MenPaiInfo::SetMembersDic(const std::vector<proto::MenPaiMemberInfo>& infoList) {
  membersDic.clear();
  MergeMembers(infoList);
}

void MenPaiInfo::MergeMembers(const std::vector<proto::MenPaiMemberInfo>& members) {
  // CheckZhangMen acts on the head's post alone: a list without a head leaves zhangmen unchanged,
  // and with several the last one counts.
  for (const auto& member : members) CheckZhangMen(member.type, member.id);
  MergeEach(membersDic, members, &proto::MenPaiMemberInfo::id, "sect member");
}
