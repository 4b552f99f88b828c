// The panel of the sect's hall, with the sect's resources and its members.

#include "config/menpai.h"
#include "core/Notifier.h"
#include "core/ToolManager.h"
#include "features/sect/SectFacts.h"
#include "features/sect/SectMembers.h"
#include "features/sect/sect.h"
#include "player/records/MenPaiInfo.h"
#include "protocol/sect.h"
#include "rules/posts.h"
#include "ui/BaseUI.h"
#include "ui/CatchesUp.h"
#include "ui/MyLauncher.h"
#include "ui/screen.h"

using namespace GameServerMessage;

// --- The members ---

// Returns the ground for somebody with this office: the leaders of a sect lie on silk, as the best
// in a ranking do.
static const char* GroundFor(int office) {
  if (office == Post::head) return "rank-row 1";
  return office >= Post::deputy ? "rank-row 2" : "sheet";
}

// Shows a member of the sect with his office.
void MenpaiMemberItemUI::SetData(const ::MenPaiMemberInfo& info) {
  id = info.id;
  const MenpaiJobData* post = Tables().menpaiJobData.Find(info.type);
  ground.SetPicture(GroundFor(info.type));
  nameText.SetText(PlainText(info.name) + (info.isNpc ? "（系统）" : ""));
  medal.SetActive(post);
  if (post) medal.SetItem(post->name, post->lv);
  jobText.SetText(post ? post->name : "");
  weiwangText.SetText("威望 {}", info.menpaiweiwang);
  powerText.SetText("战力 {}", info.power);
  timeText.SetText(ToolManager::GetTimeStateStr(info.offlineTime));
}

void MenpaiMemberItemUI::OnBtnClick() {
  constexpr int profile = 1;
  Model().CTosViewOtherInfo(id, profile, /*deleteHaoYouID=*/0).ShowMask();
}

// Returns whether `one` stands before `other` in the list of members. Those who are online
// (offlineTime 0) come first. Those whose offlineTime is below 0 come last, because it isn't known
// when they logged out. Within each of these groups, higher offices come first.
static bool StandsBefore(const Shared<::MenPaiMemberInfo>& one,
                         const Shared<::MenPaiMemberInfo>& other) {
  const auto rank = [](const ::MenPaiMemberInfo& member) {
    const bool isOnline = member.offlineTime == 0, isTimeKnown = member.offlineTime > 0;
    return std::tuple(isOnline, isTimeKnown, member.type,
                      isTimeKnown ? member.offlineTime : member.time);
  };
  return rank(*one) > rank(*other);
}

// Lists the members of the sect. An offlineTime of 0 means that somebody is online.
void SectMembers::Show(const ::MenPaiInfo& sect) {
  members.clear();
  for (const auto& [id, member] : sect.membersDic) members.push_back(member);
  std::ranges::stable_sort(members, StandsBefore);
  const auto online =
      std::ranges::count_if(members, [](const auto& member) { return member->offlineTime == 0; });
  zaixianText.SetText("在线成员：{}/{}", online, members.size());
  list.SetCount(members.size());
}

void SectMembers::FillRow(MenpaiMemberItemUI& row, int index) {
  row.SetData(*members.at(static_cast<size_t>(index)));
}

namespace {

// --- The development ---

class Development final : public Component {
 public:
  void Show(const ::MenPaiInfo& sect);

 private:
  void ShowFacts(const ::MenPaiInfo& sect) const;
  void ShowStores(const ::MenPaiInfo& sect) const;
  void ShowBuildings(const ::MenPaiInfo& sect) const;

  OwnLook look{this, "SectDevelopment"};
  Many<Label> infoList{this, "SectDevelopment/infoList/info1", 6};
  Many<Label> stateList{this, "SectDevelopment/stateList/state1", 8};
  Many<Label> resouceList{this, "SectDevelopment/resouceList/resouce1", 12};
  Label fazhanText{this, "SectDevelopment/fazhan/fazhanText"};
};

void Development::Show(const ::MenPaiInfo& sect) {
  ShowFacts(sect);
  ShowStores(sect);
  ShowBuildings(sect);
}

void Development::ShowFacts(const ::MenPaiInfo& sect) const {
  const MenpaiData* row = Tables().menpaiData.Find(sect.id);
  infoList[1].SetText("门派名字：" + (row ? row->name : ""));
  infoList[2].SetText("当代掌门：" + (row ? PlainText(SectFacts(sect).leaderName) : ""));
  // These are the same for all sects, because the server doesn't tell them.
  infoList[3].SetText("传承代数：第八代");
  infoList[4].SetText("门派名望：0");
  infoList[5].SetText("门派贡献：0");
  infoList[6].SetText("门派发展：破落荒芜");
}

// Shows how much the sect has of each resource. Some have slightly different names on this page.
void Development::ShowStores(const ::MenPaiInfo& sect) const {
  constexpr const char* degrees[] = {"防护", "灵气", "整洁", "丹药",
                                     "炼器", "治安", "香火", "俸禄"};
  constexpr const char* resources[] = {"粮食", "木材", "石料", "布料", "铁矿石", "精金铁",
                                       "灵石", "原药", "药材", "火势", "水",     "晨露"};
  // The types of the resources are in the same order as the names above. Labels count from 1.
  const auto amount = [&](int first, int i) {
    return InStore(sect, CmdMenPaiSourceType(first + i));
  };
  for (int i = 0; i < std::ssize(degrees); ++i)
    stateList[i + 1].SetText("{}：{}", degrees[i], amount(VQMenPaiSourceType_fanghudu, i));
  for (int i = 0; i < std::ssize(resources); ++i)
    resouceList[i + 1].SetText("{}：{}", resources[i], amount(VQMenPaiSourceType_liangshi, i));
}

// Lists the sect's buildings. Their types follow each other in the same order as the names here.
void Development::ShowBuildings(const ::MenPaiInfo& sect) const {
  constexpr const char* buildings[] = {"藏经阁", "门派宝库", "炼器阁", "修炼宝地"};
  std::string levels;
  for (const auto& [type, building] : sect.lvDic) {
    const int index = type - VQMenPaiLevelInfoType_Skill;
    const bool isKnown = index >= 0 && index < std::ssize(buildings);
    if (isKnown && building->lv >= 1)
      levels +=
          fmt::format("{}{}级（当前建设度{}）\n", buildings[index], building->lv, building->exp);
  }
  fazhanText.SetText(levels);
}

// The panel of the sect's hall, with tabs for the sect's development and its members.
class NewMenpaiDaTingPanel final : public BaseUI, public CatchesUp {
  void OnCreate() override { UpdateOn({PlayerChange::Sect}); }
  // Opens the chosen tab again, because this also requests its data.
  void CatchUp() override { OnTab(tabs.Chosen()); }
  void OnShow(Any, Any, Args) override;
  void OnUpdateShow(Any, Args) override;
  void OnTab(int index);

  static constexpr int development = 0, members = 1, diplomacy = 2, events = 3;

  Nested<Development> fazhan{this, "NewFaZhanPanel"};
  Nested<SectMembers> chengyuan{this, "NewMenPaiChengYuanPanel"};
  Label none{this, "none"};
  Choice tabs{this,
              {{"menu/btn01", "发展"},
               {"menu/btn02", "成员"},
               {"menu/btn03", "外交"},
               {"menu/btn04", "大事"}},
              &NewMenpaiDaTingPanel::OnTab};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

void NewMenpaiDaTingPanel::OnShow(Any, Any, Args) {
  tabs.Choose(development);
  OnTab(development);
}

// Shows a tab. The tabs for diplomacy and events are empty, and only say that there is no news.
void NewMenpaiDaTingPanel::OnTab(int index) {
  none.SetActive(index == diplomacy || index == events);
  none.SetText(index == diplomacy ? "本门与各派尚无往来" : "近来山中无大事");
  fazhan.SetActive(index == development);
  chengyuan.SetActive(false);  // until the members have arrived
  const auto showMembers = [this] {
    if (tabs.Chosen() != members) return;
    chengyuan.SetActive(true);
    UpdateShow();  // now with the members
  };
  if (index == members)
    Model().CTosUpdateMenPaiModuleInfo(VQMenPaiInfoType_Member).Then({this, showMembers});
  UpdateShow();
}

void NewMenpaiDaTingPanel::OnUpdateShow(Any, Args) {
  const ::MenPaiInfo& sect = *Player().menpaiInfo;
  if (fazhan.IsActive()) fazhan->Show(sect);
  if (chengyuan.IsActive()) chengyuan->Show(sect);
}

// --- Separate panels for the development and the members of any sect ---

template <class View>
class SectWindow final : public BaseUI {
  void OnShow(Any param1, Any, Args) override {
    if (const auto info = Param<Shared<::MenPaiInfo>>(param1)) sect = info;
    OnUpdateShow({}, {});
  }
  void OnUpdateShow(Any, Args) override {
    const MenpaiData* row = Tables().menpaiData.Find(sect->id);
    menpaiNameText.SetText(row ? row->name : "");
    view->Show(*sect);
  }

  Label menpaiNameText{this, "menpaiNameText"};
  Nested<View> view{this, "view"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  Shared<::MenPaiInfo> sect = std::make_shared<::MenPaiInfo>();
};

}  // namespace

void LogicModel::STocUpdateMenPaiModuleInfo(const TocUpdateMenPaiModuleInfo& reply) {
  if (reply.type != VQMenPaiInfoType_Member) return;
  PlayerInfoForSocket::_instance->menpaiInfo->SetMembersDic(reply.members);
  Notifier::Notify(PlayerChange::Sect);
}

void RegisterSectHall() {
  MyLauncher::Add<NewMenpaiDaTingPanel>("NewMenpaiDaTingPanel", "门派大厅");
  MyLauncher::Add<SectWindow<Development>>("FazhanPanel", "门派发展");
  MyLauncher::Add<SectWindow<SectMembers>>("MenpaiChengyuanPanel", "门派成员");
}
