#include "features/welfare/GetTreasureItemUI.h"

#include "config/guide.h"
#include "config/itemnames.h"
#include "config/vip.h"
#include "core/TextManager.h"
#include "features/guide/YinDaoManager.h"
#include "player/itemtexts.h"
#include "player/state/Find.h"
#include "protocol/operations.h"
#include "rules/chests.h"
#include "rules/quality.h"
#include "rules/rechargepacks.h"
#include "ui/screen.h"

namespace {

std::string RechargedText() {
  return fmt::format("当前已充值额度： {} 元", Player().chongzhizuanshi / stonesPerYuan);
}

// Returns what this chest asks for, or how far the player is. Some types have no such line.
std::string ProgressText(const GetTreasure& chest) {
  switch (chest.getTreaSureType) {
    using enum GetTreasureType;
    case LevelTreasure:
      return fmt::format("等级达到 {} 级", chest.value);
    case LoginTreasure:
      return fmt::format("累计登陆 {} 天", chest.value);
    case LeiJiZanzhuTreasure:
      return RechargedText();
    case MeiriChongzhi:
      return fmt::format("今日已充值额度： {} 元", Player().chongzhizuanshiDayly / stonesPerYuan);
    case ShituTreasure:
      return fmt::format("等级达到： {}级", chest.value);
    case MaxMapTreasure:
      return fmt::format("当前已通过： {}级关卡", std::max(MapsBehind(Player().maxMapID), 0));
    default:
      return "";
  }
}

// Returns whether the tutorial must still point at this chest.
bool IsGuideTo(const GetTreasure& chest) {
  constexpr int firstClearReward = 7001, guide = 26;
  const auto step = Find(Player().stepBtrue(), guide);
  return chest.id == firstClearReward && step && !step->bTrue;
}

// A gift that the player gets again and again.
struct GiftKind {
  const RechargePack& pack;
  const char *picture, *contents;  // `contents` can name the pack's first items, see GiftText
  int PlayerPairs::*claimed;
};
const GiftKind smallGift{RechargePacks::thousand, "gift 5", "", &PlayerPairs::lingqu1000times};
const GiftKind largeGift{RechargePacks::tenThousand, "gift 7",
                         "灵石{}万，神兵宝箱{}，强炼石{}，打孔石{}，洗髓丹{}、百年入梦卡{}",
                         &PlayerPairs::lingqu10000times};

const GiftKind& KindOf(RepeatedGift gift) {
  return gift == RepeatedGift::Thousand ? smallGift : largeGift;
}

}  // namespace

// Shows a chest with a reward. The tutorial points at the button of one of them.
void GetTreasureItemUI::SetItemData(const GetTreasure& shown) {
  chest = &shown;
  icon.SetPicture(PictureOf(shown));
  // In the table, the rewards for cleared maps have their condition as their name.
  if (clearRewards.Contain(shown.id))
    ShowTexts(shown.desc, shown.name, "");
  else
    ShowTexts(shown.name, shown.desc, ProgressText(shown));
  const ChestState state = StateOf(shown);
  ShowButton(state);
  if (state == ChestState::Ready && IsGuideTo(shown) && !isGuided) {
    isGuided = true;
    YinDaoManager::AddYingDaoBtn(YinDaoBtnName::ShaoXiaRewardBtn, getBtn);
  }
}

// Shows a gift that the player gets for each thousand or ten thousand yuan after the first 10,000.
void GetTreasureItemUI::SetItemData(RepeatedGift shown) {
  chest = nullptr;  // the row may have shown a chest before
  gift = shown;
  const GiftKind& kind = KindOf(gift);
  const RechargePack& pack = kind.pack;
  const std::string sum = pack.yuan < 10'000 ? fmt::format("{}千", pack.yuan / 1'000)
                                             : fmt::format("{}万", pack.yuan / 10'000);
  const int earned = pack.EarnedBy(Player().chongzhizuanshi), claimed = Player().*kind.claimed;
  icon.SetPicture(kind.picture);
  ShowTexts(
      fmt::format("累充{}万后每累充{}（{}/{}）", pack.startsAfter / 10'000, sum, claimed, earned),
      GiftText(pack.gifts, kind.contents) + "。", RechargedText());
  ShowButton(claimed < earned ? ChestState::Ready : ChestState::Locked);
}

void GetTreasureItemUI::ShowTexts(const std::string& title, const std::string& condition,
                                  const std::string& progress) {
  nameText.SetText(title);
  conditionText.SetText(condition);
  descText.SetText(progress);
  descText.SetActive(!progress.empty());
}

void GetTreasureItemUI::ShowButton(ChestState state) {
  canClaim = state == ChestState::Ready;
  hadGetText.SetActive(state == ChestState::Claimed);
  getBtn.SetActive(state != ChestState::Claimed);
  getBtn.SetText(canClaim ? TextManager::SetQualityColor("领取", Quality::Green)
                          : TextManager::SetQualityColor("未达成", Quality::White));
}

// Claims the chest that this row shows, or else its repeated gift.
void GetTreasureItemUI::OnGetBtnClick() {
  if (chest)
    ClaimChest(*chest);
  else
    Model().CTosYueKaReward(KindOf(gift).pack.operation, /*param=*/0).ShowMask();
}

void GetTreasureItemUI::OnChakanBtnClick() {
  if (chest && !chest->inventoryIDs.empty() && chest->inventoryIDs[0] > 0)
    ToolManager::ShowInventoryCfg(chest->inventoryIDs[0]);
}
