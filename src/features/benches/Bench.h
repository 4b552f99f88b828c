#pragma once

#include <functional>
#include <string>

#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "player/state/PlayerBags.h"
#include "protocol/enums.h"
#include "ui/Anvil.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"

// Shows the chosen equipment or soul, or the text `prompt` while nothing is chosen.
class PieceCard final : public Component {
 public:
  void Show(const InventoryItem* piece, const std::string& prompt, const std::string& note = {});
  void Show(const Inventory* soul, const std::string& prompt);

 private:
  ItemIcon icon{this, "icon"};
  Label nameText{this, "words/name"};
  Label factText{this, "words/fact"};
};

// Base class of the panels where the player changes equipment. JieFengPanel is a short example.
class Bench : public BaseUI {
 public:
  using BaseUI::Show;
  void Show(const OwnedPiece& piece);  // Opens the panel from the details window of this equipment.
  void Lay(const Shared<InventoryItem>& piece);  // Shows equipment that the player has chosen.

 protected:
  // While no equipment is chosen, the panel shows `prompt` and `note`. Without a prompt, it closes.
  explicit Bench(std::string title, std::string prompt = {}, std::string note = {});

  void OnCreate() override;
  void OnShow(Any param1, Any param2, Args args) final;
  void OnUpdateShow(Any param1, Args args) final;

  virtual void OnOpen(Any /*param1*/, Any /*param2*/) {}  // Called before the first Draw.
  virtual void Draw() = 0;         // Draws everything except the equipment itself.
  void Redraw() { UpdateShow(); }  // a handler for buttons and the like
  virtual void OnSlotClick() {}
  void SetTexts(const std::string& newTitle, const std::string& newPrompt,
                const std::string& newNote);
  // Called when a panel without a prompt is closed. Opens the equipment's details window again.
  virtual void GoBack(const OwnedPiece& from) const;

  // Returns a function that tells why a button can't be used: `none` while no equipment is chosen,
  // and otherwise the text from `obstacle`, which is empty if the player can use it.
  Hindrance Unless(Hindrance obstacle, std::string none = "请选择装备") const {
    return [=, this] { return it ? obstacle() : none; };
  }
  template <class Page>
  Hindrance Unless(std::string (Page::*obstacle)() const, std::string none = "请选择装备") const {
    return Unless([=, this] { return (static_cast<const Page*>(this)->*obstacle)(); }, none);
  }

  // Opens a list where the player chooses from the equipment for which `fits` returns true.
  using Fits = std::function<bool(const InventoryItem&)>;
  void Pick(const std::string& title, const Fits& fits, const PlayerBags::Bag* bag = nullptr);

  // Some panels have three toggles: for one thing, for another, and for both. The player can choose
  // one of them. ChosenWay returns its number (1 to 3), or 0 if he has chosen none.
  static int ChosenWay(const Many<Toggle>& ways);
  static void SwitchOffOthers(const Many<Toggle>& ways, int chosen);

  friend bool IsOnBench(const std::string& uiName, int64_t equipment);

  Shared<InventoryItem> it;  // nullptr while no equipment is chosen
  int CharIndex() const { return piece.WearerIndex(); }
  const OwnedPiece& Piece() const { return piece; }
  Nested<PieceCard> card{this, "slot"};
  Nested<Anvil> anvil{this, "forge"};
  bool keepsPiece = false;  // the equipment stays chosen when the panel is closed and opened again

 private:
  void OnCloseBtnClick();

  std::string title, prompt, note;
  OwnedPiece piece;

  Label titleText{this, "title"};
  Image titleLine{this, "rule"};
  Button slot{this, "slot", &Bench::OnSlotClick};
  Button closeBtn{this, "closeBtn", &Bench::OnCloseBtnClick};
};

void FitOutBench(SceneObject& page, const std::string& title);

// Asks the server to change a piece of equipment. The meaning of `args` depends on the operation.
void AskWork(const OwnedPiece& piece, GameServerMessage::CmdEquipOpType operation,
             std::vector<int> args = {});
// Sends the operation `equip` for equipment, and `part` for a treasure or a part of one.
void AskWork(const OwnedPiece& piece, GameServerMessage::CmdEquipOpType equip,
             GameServerMessage::CmdMagicWeaponOpType part, std::vector<int> args = {});

// Returns how many of this item the player has, both bound and tradable ones.
int CountOf(int itemID);
// Returns a text with the price and what the player has, such as 淬炼石x2（当前拥有：7）.
std::string Priced(int itemID, int64_t amount);
