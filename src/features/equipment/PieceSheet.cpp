#include "features/equipment/PieceSheet.h"

#include "config/monster.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "features/equipment/EquipChangeList.h"
#include "features/equipment/equipment.h"
#include "net/IfDone.h"
#include "player/CharacterData.h"
#include "player/OfRole.h"
#include "player/OwnedPiece.h"
#include "protocol/lines.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// The seconds between two items that a player shows in the chat, and the map that unlocks it.
constexpr int sharePause = 30, firstMapToChat = 1016;
OfRole<int> lastTimerShare;

// Returns after how many seconds the player can show an item in the chat again, or 0 if he can now.
int PauseLeft() {
  const int left = *lastTimerShare + sharePause - Main::_instance->GetCurrentTime();
  return *lastTimerShare > 0 ? std::max(left, 0) : 0;
}

}  // namespace

void PieceSheet::OnCreate() {
  UpdateOn({PlayerChange::Bag, PlayerChange::Characters, PlayerChange::Level});
}

void PieceSheet::Show(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer) {
  it = piece;
  character = wearer;
  info.ScrollToTop();
  Show();
}

// Shows the player's item `it` with all its facts. `character` wears it, or is nullptr.
void PieceSheet::UpdateShow() {
  it = OwnedPiece{it, character}.Find();  // the same item with its newest values
  if (!it) return Hide();                 // the player doesn't have it any more
  const Texts texts = Describe();
  equipIcon.Show(*it);
  nameText.SetText(texts.name);
  facts.Fill(texts.facts, &Text::Set);
  basedescText.SetText("描述：{}", it->invetory->des);
  proText.SetText(texts.properties);
  suodingToggle.Set(it->isSuoding);
  suodingToggle.SetText(it->isSuoding ? TextManager::SetColor("已锁定", ColorMySelf::Orange)
                                      : TextManager::SetColor("未锁定", ColorMySelf::Dark));
  putonBtn.SetText(character ? "更换" : "装备");
  putonBtn.SetReady(character || MayWear(*it, *Player().character01));
  takeoffBtn.SetActive(character != nullptr);
  shareBtn.SetReady(Player().maxMapID >= firstMapToChat);
  ShowShareTime();
  ShowButtons();
}

int PieceSheet::WearerIndex() const {
  return OwnedPiece{it, character}.WearerIndex();
}

void PieceSheet::AskBinding(const std::string& title, const std::string& text,
                            std::function<void()> action) {
  ::AskBinding(*it, title, text, {this, std::move(action)});
}

void AskBinding(const InventoryItem& piece, const std::string& title, const std::string& text,
                const Callback<>& action) {
  if (piece.IsBound() || piece.invetory->InventoryType != InventoryType::Equip) return action();
  SureDialoguePanel::Show(title, text, action);
}

void AskToWear(const InventoryItem& piece, const CharacterData& wearer, const Callback<>& action) {
  if (!MayWear(piece, wearer)) return action();
  AskBinding(piece, "穿戴装备", "穿戴未绑定的装备，会导致装备绑定，是否继续操作？", action);
}

void PieceSheet::AskSelling() {
  if (it->isSuoding) return MessageManger::Show("无法出售，已经锁定");
  SureDialoguePanel::Show("确认出售", "确认要出售该道具吗？出售后，可找不回哦，道友谨慎啊！",
                          "daojuSell", {.it = it});
  Hide();
}

// Puts on the item. If somebody wears it already, lists the items that can replace it.
void PieceSheet::OnPutonBtnClick() {
  if (character) {
    Hide();
    return EquipChangeList::Instance().Show(it->invetory->EquipType, character);
  }
  // Only the main character can put on items here. Other characters have panels of their own.
  const auto putOn = [this, piece = it] {
    const bool isOn = PutOn(*piece, *Player().character01);
    // PutOn says why it refuses. A treasure's window then stays open, with the unmet needs in red.
    const bool isRefusedTreasure = !isOn && piece->magicWeaponItem;
    if (!isRefusedTreasure) Hide();
  };
  AskToWear(*it, *Player().character01, {this, putOn});
}

void PieceSheet::OnTakeoffBtnClick() {
  if (character && TakeOff(*it, *character)) Hide();
}

// Undoes the player's tap. The checkbox only changes when the server has changed the lock.
void PieceSheet::OnSuodingChange() {
  suodingToggle.Set(it->isSuoding);
  Lock();
}

void PieceSheet::ShowShareTime() const {
  const int left = PauseLeft();
  shareBtn.SetText(left > 0 ? fmt::format("分享({})", left) : "分享");
}

// Shows the item to all players in the chat.
void PieceSheet::OnShareBtnClick() {
  if (Player().maxMapID < firstMapToChat) {
    const MapData& last = Tables().mapData[firstMapToChat - 1];
    return MessageManger::Show(fmt::format("通关地图{}-{}才允许聊天", last.index, last.name));
  }
  if (PauseLeft() > 0 || Model().Awaits<TosTextInfos>()) return;
  const auto onShared = [this] {
    *lastTimerShare = Main::_instance->GetCurrentTime();
    ShowShareTime();
    MessageManger::Show("分享成功");
  };
  Model()
      .CTosTextInfos(VQTEXTINFOTYPE_WORLD, /*content=*/"", /*receiveActorID=*/0, ChatLine::ItemLink,
                     /*bKuaFu=*/false, {it->invetory->id, WearerIndex()}, {it->index})
      .Then({this, IfDone(onShared)});
}
