#include "config/cultivationrows.h"
#include "config/menpai.h"
#include "core/ToolManager.h"
#include "features/bonds/couple.h"
#include "features/combat/Fights.h"
#include "features/cultivation/Portrait.h"
#include "features/social/social.h"
#include "features/social/talks.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "player/terms.h"
#include "player/worlds.h"
#include "protocol/friends.h"
#include "protocol/operations.h"
#include "protocol/task.h"
#include "rules/goods.h"
#include "rules/mentors.h"
#include "rules/realms.h"
#include "ui/EquipdBtn.h"
#include "ui/MenuBtn.h"
#include "ui/MyUiManger.h"
#include "ui/PagesAbove.h"
#include "ui/SetAllActive.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The profile of another player, with buttons for a chat, a duel or a gift.
class ChakanInfoPanel final : public SinglePanel<ChakanInfoPanel> {
 public:
  using Panel::Show;
  void Show(const TocViewOtherInfo& other);
  void UpdateShow() override;

 private:
  void OnCreate() override;
  void UpdateShowButtons();

  void OnChatBtnClick();
  void OnTianjiaBtnClick();
  void OnPkBtnClick();
  void OnSongHuaClcik() { Model().CTosSendGift(OtherID(), Player().playerName); }
  void OnChakanBtnClick();
  void OnLaheiBtnClick() { Model().CTosLaHei(OtherID(), SilenceOp::Block); }
  void OnJinyanBtnClcik() { Model().CTosLaHei(OtherID(), SilenceOp::Mute); }
  void OnDaochangBtnClick();
  void Leave();
  int OtherID() const { return l.actorID; }
  bool IsSelf() const { return OtherID() == Player().actorID; }
  bool IsFriend() const { return Player().friendInfoDic.contains(OtherID()); }
  bool IsBlocked() const { return Player().heiMingDanInfoDic.contains(OtherID()); }

  // These functions return why a button can't be used now, or an empty text.
  std::string WhyNoTalk() const;
  std::string WhyNoDuel() const {
    if (OtherID() < 1) return "请先找到要挑战的道友";
    return IsSelf() ? "道友，不可以挑战自己！" : "";
  }
  std::string WhyNoFlower() const;
  std::string WhyNoPupil() const;
  // The player can't block his lover or remove him from his friends.
  std::string WhyInseparable() const {
    return OtherID() > 0 && OtherID() == Couple::LoverID() ? "请先解除恋人关系" : "";
  }
  std::string WhyNoFriendship() const { return IsFriend() ? WhyInseparable() : WhyNoMoreFriends(); }
  std::string WhyNoBlocking() const {
    if (IsBlocked()) return "";  // then the button ends this, also for somebody he loves by now
    const std::string why = WhyInseparable();
    return why.empty() ? WhyNoMoreBlocked() : why;
  }

  Label nameText{this, "nameText"};
  Label jingjieText{this, "jingjieText"};
  Label uidText{this, "uidText"};
  Image terrace{this, "equips/terrace"};
  Nested<Portrait> photo{this, "equips/photo"};
  Image chenghaoImage{this, "equips/chenghaoImage"};
  Label chenghaoText{this, "equips/chenghaoImage/Text"};
  Image jingjieImage{this, "equips/jingjieImage"};
  Label xiuweiText{this, "equips/jingjieImage/Text"};
  std::map<EquipType, Nested<EquipdBtn>> slots;
  Label powerText{this, "powerBg/powerText"};
  Image xiayiImage{this, "powerBg/xiayiImage"};
  Label xiayiText{this, "powerBg/xiayiImage/Text"};

  Button tianjiaBtn{this, "keys/tianjiaBtn", &ChakanInfoPanel::OnTianjiaBtnClick, "私聊",
                    &ChakanInfoPanel::WhyNoTalk};
  Button chatBtn{this, "keys/chatBtn", &ChakanInfoPanel::OnChatBtnClick, "加为好友",
                 &ChakanInfoPanel::WhyNoFriendship};
  Button pkBtn{this, "keys/pkBtn", &ChakanInfoPanel::OnPkBtnClick, "切磋",
               &ChakanInfoPanel::WhyNoDuel};
  Button songhuaBtn{this, "keys/songhuaBtn", &ChakanInfoPanel::OnSongHuaClcik, "送花",
                    &ChakanInfoPanel::WhyNoFlower};
  Button chakanBtn{this, "keys/chakanBtn", &ChakanInfoPanel::OnChakanBtnClick, "收徒",
                   &ChakanInfoPanel::WhyNoPupil};
  Button laheiBtn{this, "keys/laheiBtn", &ChakanInfoPanel::OnLaheiBtnClick, "屏蔽此人",
                  &ChakanInfoPanel::WhyNoBlocking};
  Button jinyanBtn{this, "keys/jinyanBtn", &ChakanInfoPanel::OnJinyanBtnClcik, "禁言此人",
                   [] { return Player().yushiJobFlag == 1 ? "" : "不具备禁言权限！"; }};
  Button daochangBtn{this, "keys/daochangBtn", &ChakanInfoPanel::OnDaochangBtnClick, "拜访道场"};

  TocViewOtherInfo l;  // the reply with the profile
  ViewOtherMainInfo who;
  Shared<CharacterData> character = std::make_shared<CharacterData>();
};

void ChakanInfoPanel::OnCreate() {
  using enum EquipType;
  for (const auto& [name, type] : {std::pair{"weaponEquip", Weapon},
                                   {"ringEquip", Ring},
                                   {"braceletEquip", Bracelet},
                                   {"necklackEquip", Necklace},
                                   {"clothEquip", Cloth},
                                   {"trousersEquip", Trousers},
                                   {"shoesEquip", Shoes},
                                   {"helmEquip", Helm},
                                   {"fabaoEquip", MagicWeapon},
                                   {"fabaoPeijianEquip01", MagicWeaponPart01},
                                   {"fabaoPeijianEquip02", MagicWeaponPart02}})
    slots.emplace(type, Nested<EquipdBtn>(this, std::string("equips/") + name));
  UpdateOn(
      {SocialChange::Friends, SocialChange::Blocked, PlayerChange::Couple, PlayerChange::ShiTu});
}

// Opens the profile of another player. Of his characters, it shows only the main one.
void ChakanInfoPanel::Show(const TocViewOtherInfo& other) {
  l = other;
  who = *other.info->mainInfo;
  character = std::make_shared<CharacterData>();
  for (const CharTotalData& each : other.info->battleChars)
    if (each.mainData && each.mainData->configID == CharacterData::mainCharacter)
      character->SetData(each, /*isNewChar=*/true);
  character->name = ToolManager::GetUTF8Str(who.name);
  Show();
}

// Shows the other player's equipment, titles, level and place in his sect.
void ChakanInfoPanel::UpdateShow() {
  terrace.SetPicture("framed " + Portrait::TerraceOf(who.jingjieLv));
  photo->Show(who.shiZhuangID, who.headIcon);
  for (const auto& [type, slot] : slots) slot->SetInventoryItem(type, character, /*isChakan=*/true);
  powerText.SetText("{}", who.power);
  const ChenghaoData* title = Tables().chenghaoData.Find(who.chengHaoID);
  chenghaoImage.SetActive(title);
  if (title) chenghaoText.SetText(title->name);
  // A player who has points of chivalry, but no level yet, is shown with the first level.
  const XiayiData* chivalry = Tables().xiayiData.Find(std::max(who.xiayiLv, 1));
  xiayiImage.SetActive(who.xiayiValue >= 1 && chivalry);
  if (chivalry) xiayiText.SetText(chivalry->name);
  const XiuweiData* insight = Tables().xiuweiData.Find(who.yueliLV);
  jingjieImage.SetActive(insight);
  if (insight) xiuweiText.SetText(insight->name);
  nameText.SetText("{}级 {}", who.lv, PlayerName(who.name));
  uidText.SetText("玩家ID：{}", who.actorID);
  jingjieText.SetText(PlaceInSect(who));
  UpdateShowButtons();
}

// Shows what this player can do with the other one, who may also be himself.
void ChakanInfoPanel::UpdateShowButtons() {
  SetAllActive({&chatBtn, &laheiBtn}, !IsSelf());
  chatBtn.SetText(IsFriend() ? "删除好友" : "加为好友");
  laheiBtn.SetText(IsBlocked() ? "取消屏蔽" : "屏蔽此人");
  // A censor can silence other players. Everybody else only sees who is silenced.
  const bool isCensor = Player().yushiJobFlag == 1, isMute = who.jinyanFlag == 1;
  jinyanBtn.SetActive((isCensor && !IsSelf()) || isMute);
  jinyanBtn.SetText(!isMute ? "禁言此人" : isCensor ? "解禁此人" : "被禁言");
  // An immortal can visit the grounds of another one while he is in their world.
  const bool isImmortal = Player().XianJieStep == 1,
             isOtherImmortal = who.jingjieLv > lastMortalRealm;
  daochangBtn.SetActive(isImmortal && isOtherImmortal && !IsSelf() && IsInImmortalWorld());
}

// Closes the profile and every other panel that would cover a fight or a chat.
void ChakanInfoPanel::Leave() {
  Hide();
  for (const Layer layer : {Layer::Dialog, Layer::Detail})
    for (Panel* open : MyUiManger::LayerObject(layer).AllBelow<Panel>())
      if (open->IsShown()) open->Hide();
  if (Panel* open = MyUiManger::GetUI("PaihangPanel"); open && open->IsShown()) open->Hide();
}

// In spite of its name, this button begins or ends a friendship.
void ChakanInfoPanel::OnChatBtnClick() {
  if (IsFriend())
    SureDialoguePanel::Show("解除好友", "确定解除你们之间的好友关系吗？", "JieChuHaoyou",
                            {.parama = OtherID()});
  else
    Model().CTosMakeFriendRequest(OtherID(), "道友，不如一起修道乎？");
}

std::string ChakanInfoPanel::WhyNoTalk() const {
  if (IsSelf()) return "不能跟自己聊天！";
  return IsBlocked() ? "对方已被屏蔽，请先取消屏蔽" : "";
}

// In spite of its name, this button opens the private chat with the player.
void ChakanInfoPanel::OnTianjiaBtnClick() {
  Talks::Open({.sendActorID = OtherID(),
               .sendActorName = ToolManager::GetUTF8Str(who.name),
               .shizhuangID = who.shiZhuangID,
               .sexID = who.headIcon,  // the portrait's number says the sex
               .menpaiID = who.menpaiID});
  Leave();
  PagesAbove::Open("GeRenChatPanel", "聊天");
}

void ChakanInfoPanel::OnPkBtnClick() {
  if (!Fights::CheckCurrentFight(CombatManner::Pk, /*returnMsg=*/true)) return;
  Fights::OnPkBtnClick(l);
  MenuBtn::OnCombatBtnClick();
  Leave();
}

std::string ChakanInfoPanel::WhyNoFlower() const {
  if (IsSelf()) return "不能给自己送花";
  if (!IsFriend()) return "对方不是你的好友";
  return Player().ComputeInventoryNum(Goods::rose, &Player().daojuItemList) < 1 ? "鲜花不足" : "";
}

// Returns why the player can't take this other player as his pupil, or an empty text.
std::string ChakanInfoPanel::WhyNoPupil() const {
  const auto& self = Player().character01;
  const auto& school = Player().tocUpdateShiTuInfo;
  const std::vector<ShiTuInfo> pupils = school ? school->tudiInfo : std::vector<ShiTuInfo>();
  if (IsSelf()) return "不能收自己为徒";
  if (std::ranges::count(pupils, OtherID(), &ShiTuInfo::actorID) > 0) return "他已是你的徒弟";
  if (who.lv < lowestLevelOfPupils) return fmt::format("{}级以下不能拜师！", lowestLevelOfPupils);
  if (who.lv > highestLevelOfPupils)
    return fmt::format("{}级以上玩家不可再拜师！", highestLevelOfPupils);
  if (!self || self->lv < lowestLevelOfMasters)
    return fmt::format("{}级以上玩家方可收徒！", lowestLevelOfMasters);
  const int grade = Player().GetMingshiLv(Player().shideValue);
  return std::ssize(pupils) >= PupilsOf(grade) ? "徒弟已满，无法再收徒！" : "";
}

void ChakanInfoPanel::OnChakanBtnClick() {
  Model().CTosShouTuRequest(OtherID(), Player().actorID, Player().playerName,
                            Player().character01->lv, Player().sexIndex, Player().jingjieLevel,
                            Player().shitumingshengLv);
}

void ChakanInfoPanel::OnDaochangBtnClick() {
  Model().CtosUpdateDaoChangInfo(OtherID());
  Leave();
}

void OnProfile(const TocViewOtherInfo& reply) {
  if (Model().HasPlayerLeft() || Model().Awaits<TosViewOtherInfo>()) return;
  if (reply.info && reply.info->mainInfo && reply.info->mainInfo->actorID > 0)
    ChakanInfoPanel::Instance().Show(reply);
}

}  // namespace

std::string PlaceInSect(const ViewOtherMainInfo& who) {
  const MenpaiData* sect = Tables().menpaiData.Find(who.menpaiID);
  if (!sect) return "散修";
  const MenpaiJobData* post = Tables().menpaiJobData.Find(who.menpaidiwei);
  return fmt::format("{}{}（{}修士）", sect->name, post ? post->name : "",
                     ToolManager::RealmName(who.jingjieLv));
}

void RegisterProfile() {
  MyLauncher::Add<ChakanInfoPanel>("ChakanInfoPanel", "道友");
  SureDialoguePanel::AddAction(
      "JieChuHaoyou", [](const Question& about) { Model().CTosJieChuFriend(about.parama); });
  Answers<TocViewOtherInfo>::On({ViewedOn::Profile}, OnProfile);
}
