// What the player agrees to about his account, items, equipment, skills and partners.

#include "config/NetManager.h"
#include "config/character.h"
#include "config/cultivationrows.h"
#include "core/Main.h"
#include "core/ToolManager.h"
#include "core/WaitServerDataRet.h"
#include "engine/Stage.h"
#include "features/confirmations/confirmations.h"
#include "player/CharacterData.h"
#include "player/stones.h"
#include "protocol/bag.h"
#include "protocol/marriage.h"
#include "ui/Cost.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// Registers `sure` under a key, and `cancel` for a refusal when one is given. A handler may take
// the question or nothing, and may return a bool or nothing. The handlers that check a condition
// first pass on the result of Refuse, or return false themselves.
constexpr auto On = [](const char* methodName, auto sure, SureDialoguePanel::Refusal cancel = {}) {
  SureDialoguePanel::AddAction(methodName, std::move(sure), std::move(cancel));
};

// Counts only within daojuItemList, the list of the player that the costs below are checked
// against too.
int CountProps(int id) {
  return Player().ComputeInventoryNum(id, &Player().daojuItemList);
}

// Gives the index of the character that the question names, or 0 when it names none, so callers
// need no null check.
int WearerOf(const Question& about) {
  return about.character ? about.character->index : 0;
}

// Treasures and their parts have requests of their own.
bool IsEquipment(const InventoryItem& it) {
  // Everything that is not of type Equip takes the other way in Enhance, as a treasure or a part.
  return it.invetory->InventoryType == InventoryType::Equip;
}

void AddAccount() {
  // The number tells how often the client has tried by itself.
  On(
      "duanwangChoanglian",
      [](const Question& about) {
        // A negative number skips the login request: the client goes straight to
        // OnConnectedToServer, without setting the flags or showing the wait display.
        if (about.parama < 0) return Main::_instance->OnConnectedToServer();
        // Both flags are set before the login request is posted, so they already hold when its
        // answer comes.
        Model().bDaunWangChongLian = Model().bSureDialogue = true;
        WaitServerDataRet::Show();
        NetManager::_instance->PostLSLoginUpdate();
      },
      [](auto&) { SureDialoguePanel::ZhuxiaoRightNow(); });
  const auto quit = [](auto&) { Stage::Get().Quit(); };
  On(
      "beiTiXiaXian",
      [] {
        WaitServerDataRet::Show();
        ToolManager::SaveDataExitGame(0.5f);
      },
      quit);
  On("zhuxiao", [] {
    SureDialoguePanel::Zhuxiao();
    return false;  // the answer logs out
  });
  // Agreeing logs out at once through ZhuxiaoRightNow, while "zhuxiao" goes through Zhuxiao. A
  // refusal quits the program.
  On(
      "zhuxiaoForDuanWang", [] { SureDialoguePanel::ZhuxiaoRightNow(); }, quit);
  On("qinghao", [] {
    // Agreeing here only opens a second question, and the request is sent from that panel's
    // callback. The lover is therefore looked up when the callback runs, not when the panel opens.
    // A missing lover or a relation level below 2 lets the request through.
    SureDealPanel::Show("QinghaoSure", {LogicModel::Instance.Get(), [] {
                                          const auto& lover = Player().loverData;
                                          if (lover && lover->relaTionLv >= 2)
                                            return MessageManger::Show("请先解除恋人关系");
                                          Model().CTosQingHaoChongLai().ShowWait();
                                        }});
  });
  // The panel that asks brings what it wants to do.
  for (const char* key : {"Action", "CheckLoginAction", "isbind", "JZGD", "ChongzhiTiaozhan",
                          "deleteTeamPeople", "DeleJianZao"})
    On(key, [](const Question& about) { about.action(); });
}

void AddBag() {
  On("kuochongbeibao", [] { Model().CTosAddInventory(6); });
  On("kuochongcangku", [] { Model().CTosCangKuOp(3, 0, VQPACKAGETYPE_BAOSHI); });
  // Sells the whole stack: the list has a single entry, with the item's index and its full count.
  On("daojuSell", [](const Question& about) {
    Model().CTosSellEquip({{.index = about.it->index, .count = about.it->count}});
  });
  On("jianbaoshuaxinquan", [](const Question& about) { Model().CTosUsePackageItem(*about.it, 1); });
  On("usejianbaoquan", [] {
    // Bound ones first.
    Shared<InventoryItem> ticket;
    for (const int isBind : {1, 0})
      if (const auto found = Player().GetInventoryInfo(96, isBind)) ticket = found;
    // Stops both when no stack was found and when the one found is used up. The null test must
    // come first, since the count is read through the pointer.
    if (!ticket || ticket->count < 1) return MessageManger::Show("道具不足，无法使用！");
    Model().CTosUsePackageItem(*ticket, 1);
  });
  On("xiajia", [](const Question& about) { Model().CTosPullOffJiShouItem(about.index); });
  On("jiesuan", [](const Question& about) { Model().CTosJieSuanJiShouItem(about.index); });
  On("yuekaduihuan", [](const Question& about) { Model().CTosYueKaReward(about.parama, 0); });
  On("yijianjianbao",
     [](const Question& about) { Model().CTosDuShi(about.parama, VQDuShiKeZhan_TenTimes, 1, 0); });
}

// Sends one operation by whichever request fits the item. The two requests have separate codes, so
// the caller passes both and only one is used. The result is always true, which lets a handler end
// with `return Enhance(...)` once its own checks have passed.
bool Enhance(const Question& about, CmdEquipOpType equip, CmdMagicWeaponOpType part,
             std::vector<int> args) {
  if (IsEquipment(*about.it))
    Model().CTosEquipOP(WearerOf(about), *about.it, equip, 0, std::move(args));
  else
    Model().CTosMagicWeaponOp(WearerOf(about), *about.it, part, std::move(args));
  return true;
}

// Runs through the conditions from the item's own state to the player's stones, and the first one
// that fails decides the message. Nothing is sent until all have passed.
bool Reforge(const Question& about) {
  const InventoryItem& it = *about.it;
  if (it.strengthLevel < 30) return Refuse("淬炼等级低于30，资质不够，无法重铸");
  // Each earlier reforging raises the level needed by one: after 4 of them the item must have
  // reached level 34.
  if (it.strengthLevel < it.chongzhuTimes + 30) return Refuse("淬炼等级未满，无法重铸");
  // The second tier begins with the eleventh reforging, when 10 are already done. It needs realm
  // level 100, raises the cap from 40 to 50 and costs two stones instead of one.
  const bool isSecondTier = it.chongzhuTimes >= 10;
  if (isSecondTier && Player().jingjieLevel < 100) return Refuse("金仙期方可进行二次重铸！");
  const int most = isSecondTier ? 50 : 40;
  // The level must stay below the cap, though the check above asks for 30 plus the reforgings
  // done. After 9 of them only level 39 passes, and after 19 only level 49. The item's strengthMax
  // must be below the cap as well.
  if (it.chongzhuTimes > 19 || it.strengthMax >= most || it.strengthLevel >= most)
    return Refuse("重铸达到上限，无法继续重铸");
  const bool isPart = it.invetory->InventoryType == InventoryType::MagicWeaponPart;
  // Parts always take stone 199, and equipment does so only if TakesRareStone says so.
  const int stone = TakesRareStone(*it.invetory) || isPart ? 199 : 198;
  if (CountProps(stone) < (isSecondTier ? 2 : 1)) return Refuse("材料不够，无法重铸");
  return Enhance(about, VQEQUIPOPPTYPE_CHONGZHU, VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU, {});
}

void AddEquipment() {
  On("cuilianguiyuan", [](const Question& about) {
    if (CountProps(200) < 1) return Refuse("淬炼归元石不足，无法归元");
    return Enhance(about, VQEQUIPOPPTYPE_GUIYUAN, VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN, {});
  });
  On("equipFenjie", [](const Question& about) {
    // Only pieces of quality 6 or higher lead to a request.
    if (about.it->invetory->quality >= 6)
      Model().CTosEquipOP(WearerOf(about), *about.it, VQEQUIPOPPTYPE_FENJIE, 0, {});
  });
  On("qianmingtupo", [](const Question& about) {
    Model().CTosEquipOPForTupo(WearerOf(about), *about.it, VQEQUIPOPPTYPE_QIANMING, 1);
  });
  On("dakong", [](const Question& about) {
    // The index is the number of holes present, so an item with 2 holes needs 4 stones for the
    // next one.
    constexpr int stones[] = {1, 2, 4, 8};  // by the holes that are there
    const int holes = about.it->holes;
    // The range test keeps the index within the four entries. Any other number of holes asks for
    // one stone.
    if (CountProps(222) < (holes >= 0 && holes < 4 ? stones[holes] : 1))
      return Refuse("打孔石不足，无法操作！");
    Model().CTosEquipOP(WearerOf(about), *about.it, VQEQUIPOPPTYPE_XIANLIAN, 0, {3});
    return true;
  });
  On("zhuangbeigaizao", [](const Question& about) {
    const int material = TakesRareStone(*about.it->invetory) ? 224 : 223;
    // Two stones are needed only if the question brings exactly two values and the second is 1.
    // The size is tested first, so that args[1] is not read from a shorter list.
    const int stones = about.args.size() == 2 && about.args[1] == 1 ? 2 : 1;
    if (!Cost().Item(material, stones, &Player().daojuItemList).CanPay("{}不足，无法改造"))
      return false;
    if (about.it->strengthLevel < 40) return Refuse("淬炼等级40级以下不可改造！");
    // The request below reads both values, so a list of any other length ends here.
    if (about.args.size() != 2) return true;
    // These are the codes that "cuilianguiyuan" sends with an empty list; here the list has three
    // values. With args {7, 1} it is {1, 7, 1}.
    return Enhance(about, VQEQUIPOPPTYPE_GUIYUAN, VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN,
                   {1, about.args[0], about.args[1]});
  });
  On("equipChongzhu", Reforge);
  On("jiefeng", [](const Question& about) {
    // The flag must be 1 here, whereas "zhurulinghun" needs 2, so no item passes both checks in
    // the same state.
    if (about.it->fengYinFlag != 1) return Refuse("当前装备无法解封");
    Model().CTosSpecialEquipOp(0, *about.it, 4, {});
    return true;
  });
  // 5 would take the piece apart.
  On("chongzhuzhuijia",
     [](const Question& about) { Model().CTosSpecialEquipOp(0, *about.it, 6, {}); });
  On("zhurulinghun", [](const Question& about) {
    if (about.it->fengYinFlag != 2) return Refuse("当前装备无法操作");
    Model().CTosSpecialEquipOp(0, *about.it, 8, {});
    return true;
  });
  On("dianhua", [](const Question& about) { Model().CTosSpecialEquipOp(0, *about.it, 7, {}); });
  On("shuaxinequ", [] { Model().CTosRefreshDaZao(); });
  On("fubenEquipDazao", [] {
    if (CountProps(215) < 1) return Refuse("需催动急急如律令法决，方可启动八卦炉");
    // Exactly 1500 is enough. The check for item 215 comes first, so its message wins when both
    // are lacking.
    if (Player().lianhuaValue < 1500) return Refuse("1500炼化值方可进行打造");
    Model().CTosDaZaoFuBenEquip();
    return false;  // for the next piece
  });
  // Acts on parts only. It sends the same part code as Reforge, but with the number from the
  // question in the list, where Reforge sends an empty one.
  On("fabaofuke", [](const Question& about) {
    if (about.it->invetory->InventoryType == InventoryType::MagicWeaponPart)
      Model().CTosMagicWeaponOp(WearerOf(about), *about.it, VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU,
                                {about.parama});
  });
  // Here and in "peiJianfenjie" the wearer is always 0, whatever character the question names, and
  // the list carries the id from the item's table row.
  On("fabaofenjie", [](const Question& about) {
    Model().CTosMagicWeaponOp(0, *about.it, VQMAGICWEAPONOPTYPE_FENJIE, {about.it->invetory->id});
  });
  On("peiJianfenjie", [](const Question& about) {
    Model().CTosMagicWeaponOp(0, *about.it, VQMAGICWEAPONOPTYPE_PEIJIANFENJIE,
                              {about.it->invetory->id});
  });
}

void AddGrowth() {
  On("tupolinggen", [] {
    // The row of the current level holds both conditions for leaving it: the experience and the
    // number of items 415. Having exactly the amount is enough.
    const LingGenData& row = Tables().lingGenData[Player().linggenLv];
    if (Player().linggenExp < row.exp) return MessageManger::Show("灵根经验不足，无法突破");
    if (CountProps(415) < row.butiandan) return MessageManger::Show("补天丹不足，无法突破");
    Model().CTosLingGenOp(2, 0);
  });
  On("changeDongfuState", [](const Question& about) { Model().CTosDongFuFinish(about.parama); });
  On("rumengJiasu", [](const Question& about) {
    // A negative number means that no seclusion is running, so there is nothing to speed up and no
    // price to check.
    if (about.parama < 0) return MessageManger::Show("没有闭关啊亲，无法加速");
    // The price is 50 for each time counted so far, up to 250: 3 times make 150, and 7 times make
    // 250 rather than 350.
    if (!Cost().Diamond(std::min(Player().rumengTimes * 50, 250)).CanPay("{}不足，无法加速"))
      return;
    Model().CTosDongFuQuick(about.parama);
  });
  On("dongfudunwu", [] { Model().CTosDongfuDunWu(); });
  On("chengxianresult",
     [](const Question& about) { Model().CTosDuJieDeal(102, about.parama, ""); });

  // The ids and amounts of the cost stand in two separate lists of the partner's row. The partner
  // is read without a null test, so the question must bring one.
  On("jihuohuoban", [](const Question& about) {
    const CharacterLocalInfo& partner = *about.charCfg;
    if (!Cost().Items(partner.inventoryIDs, partner.inventoryNum).CanPay("道具不足，无法激活"))
      return false;
    Model().CTosDaoLvJiHuo(partner.id);
    return true;
  });
  for (const char* key : {"LingShouFangSheng", "LingShouPeiYu", "LingShouFanYu"})
    On(key, [](const Question& about) {
      // One handler serves the three keys, because the question's two values say what to do. at()
      // checks the index, so a shorter list raises an exception instead of reading past its end.
      Model().CTosLingShouOP(about.args.at(0), about.args.at(1), {});
    });
  On("YiJianPeiYuLingShou",
     [](const Question& about) { Model().CTosLingShouOP(about.parama, 6, {}); });

  On("ZhidianDuihuan", [] { MessageManger::Show("正在开发中！"); });
  On("keju", [] { MessageManger::Show("功能正在准备中，完成奇遇可得新科状元称号"); });
  // Nothing follows from these.
  for (const char* key : {"lianhuaDazao", "xianji", "qifu", "xuyuan"}) On(key, [] {});
}

}  // namespace

// No key occurs in two of these groups, so none of them depends on running before another.
void AddItemConfirmations() {
  AddAccount();
  AddBag();
  AddEquipment();
  AddGrowth();
}
