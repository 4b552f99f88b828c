#include "features/realm/DuJieSurePanel.h"

#include "config/cultivationrows.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/realm/DuJiePanel.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "player/gameparam.h"
#include "protocol/operations.h"
#include "rules/parameters.h"
#include "rules/tribulation.h"
#include "ui/screen.h"

namespace {

// The player types this sentence to begin the tribulation.
constexpr const char* oath = "本尊确定以及肯定要渡劫";

// Returns the spiritual energy of the player and his equipment, which protects him from lightning.
float OwnSpirit() {
  float sum = Player().ComputDuJieLingLi();
  for (const auto& [pos, worn] : Player().character01->equipInCharacterItemData)
    if (worn->it && worn->it->invetory->InventoryType == InventoryType::Equip)
      sum += float(worn->it->GetDuJieLingQiZhi());
  return sum;
}

}  // namespace

void DuJieSurePanel::OnCreate() {
  // The page of the player's realm already has a button that replays his previous tribulation.
  Btn_checkBtn.SetActive(false);
  Text_tipsText.SetText("请输入“{}”，以明渡劫之志", oath);
  UpdateOn({GameServerMessage::VQPROPTYPE_XIUWEI, PlayerChange::Tribulation});
}

void DuJieSurePanel::Show(int leijieID) {
  const LeiJieData* row = Tables().leiJieData.Find(leijieID);
  if (!row) return;
  leijieData = row;
  InputField_InputField.SetText("");
  Show();
}

int DuJieSurePanel::PriceOf(const LeiJieData& row) {
  return AttemptPrice(row, Player().GetDuJieTimes(row.id),
                      GameParamNumber(Parameter::PaidTribulations));
}

// Describes the next tribulation, and what the attempt costs.
void DuJieSurePanel::UpdateShow() {
  if (!leijieData || !Player().character01) return;
  const LeiJieData& row = *leijieData;
  Text_name.SetText(row.name);
  failTimes.SetText("（累计失败次数：{}）", Player().GetDuJieTimes(row.id));
  Text_lingli.SetText("灵力值：{}   [当前{:.0f}]", row.lingqi, OwnSpirit());
  Text_descText.SetText(row.desc);
  const int paidAttempts = GameParamNumber(Parameter::PaidTribulations);
  Text_failText.SetText("{}\n只有前{}次雷劫会消耗修为。", row.failtips, paidAttempts);
  leijieNum.SetText("重数：{}", row.num);
  shaqi.SetText("煞气威力：{}%", row.shaqiValue / 100);  // from hundredths of a percent
  yeli.SetText("业力加成：{}", row.yeliValue);
  xinmo.SetText("心魔能力：{}   [当前{}，过半即可]", row.xinmoValue,
                Player().character01->GetAllKangXing());
  if (const int price = PriceOf(row); price == 0)
    costText.SetText("渡劫已满{}次，不消耗修为", paidAttempts);
  else if (Player().jingjieCurrentXiuwei < price)
    costText.SetText(TextManager::SetRedColor(fmt::format("修为消耗：{}(修为不足够)", price)));
  else
    costText.SetText(
        TextManager::SetColor(fmt::format("修为消耗：{}(当前足够)", price), ColorMySelf::Green));
}

// Starts the tribulation if the player has typed the oath, or shows how long he must still wait.
void DuJieSurePanel::OnButton_dujieBtnClick() {
  const std::string& typed = InputField_InputField.GetText();
  if (typed != oath) return MessageManger::Show("输入正确方可渡劫！");
  if (!leijieData) return;
  if (Player().jingjieCurrentXiuwei < PriceOf(*leijieData))
    return MessageManger::Show("修为不足！");
  if (DuJiePanel::MustWait())
    DuJiePanel::Instance().ShowWaiting();
  else
    Model().CTosDuJieDeal(leijieData->id, ThunderOp::Fight, "");
  Hide();
}

void DuJieSurePanel::OnButton_closeBtnClick() {
  JingJiePanel::Instance().Show();
  Hide();
}
