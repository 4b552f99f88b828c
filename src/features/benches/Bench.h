#pragma once

#include <functional>
#include <string>

#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "player/state/PlayerBags.h"
#include "ui/BaseUI.h"
#include "ui/ItemIcon.h"

// A slot on a panel where equipment is changed. It shows the chosen equipment or soul with its
// name. While nothing is chosen, it shows the text `prompt`, which asks the player to choose.
class PieceCard final : public Component {
 public:
  void Show(const InventoryItem* piece, const std::string& prompt, const std::string& note = {});
  void Show(const Inventory* soul, const std::string& prompt);

 private:
  ItemIcon icon{this, "icon"};
  Label nameText{this, "words/name"};
  Label factText{this, "words/fact"};
};

// Base class of the panels where the player changes a piece of equipment, for example enhances it.
// Some of these panels are opened from the equipment's details window, which comes back when the
// player closes the panel. On the other panels he chooses equipment from his bag:
//
//   class JieFengPanel final : public Bench {
//    public:
//     JieFengPanel() : Bench("装备解封", "请选择要解封的装备") {}
//    private:
//     void OnSlotClick() override { Pick("解封", IsSealed); }
//     void Draw() override;
//
// The player may sell the equipment or put it on while the panel is open. So Bench looks it up
// again each time before it calls Draw.
class Bench : public BaseUI {
 public:
  using BaseUI::Show;
  void Show(const OwnedPiece& piece);  // Opens the panel from the details window of this equipment.
  void Lay(const Shared<InventoryItem>& piece);  // Shows equipment that the player has chosen.

 protected:
  // `prompt` asks the player to choose equipment. `note` stands below it and says which equipment
  // he can choose. Leave both out if the panel is opened from a details window.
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
  // Called when the player closes a panel that was opened from a details window. Opens that window
  // again.
  virtual void GoBack(const OwnedPiece& from) const;

  // Returns the check for a button that works only when equipment is chosen. The check returns why
  // the button can't be used now: the text `none` if no equipment is chosen, and otherwise what
  // `obstacle` returns. An empty text means that the button can be used.
  Hindrance Unless(Hindrance obstacle, std::string none = "请选择装备") const {
    return [=, this] { return it ? obstacle() : none; };
  }
  template <class Page>
  Hindrance Unless(std::string (Page::*obstacle)() const, std::string none = "请选择装备") const {
    return Unless([=, this] { return (static_cast<const Page*>(this)->*obstacle)(); }, none);
  }

  // Opens a list from which the player chooses equipment: everything in `bag` for which `fits`
  // returns true. Without `bag`, the list is about his bag for equipment.
  using Fits = std::function<bool(const InventoryItem&)>;
  void Pick(const std::string& title, const Fits& fits, const PlayerBags::Bag* bag = nullptr);

  Shared<InventoryItem> it;  // nullptr while no equipment is chosen
  int CharIndex() const { return piece.WearerIndex(); }
  const OwnedPiece& Piece() const { return piece; }
  Nested<PieceCard> card{this, "slot"};
  // Set this to keep the chosen equipment when the panel is closed and opened again.
  bool keepsPiece = false;

 private:
  void OnCloseBtnClick();

  std::string title, prompt, note;
  OwnedPiece piece;

  Label titleText{this, "title"};
  Image rule{this, "rule"};
  Button slot{this, "slot", &Bench::OnSlotClick};
  Button closeBtn{this, "closeBtn", &Bench::OnCloseBtnClick};
};

// Prepares a panel where equipment is changed: shows its title in the status bar, hides its empty
// parts, and lets a tap on an item in the price open the details of that item.
void FitOutBench(SceneObject& page, const std::string& title);

// Sends the request to change a piece of equipment, a treasure (fabao) or a part of a treasure. The
// server has one message for equipment and another one for treasures and their parts. So the caller
// names the change for both messages, with `equip` and with `part`.
void AskWork(const OwnedPiece& piece, GameServerMessage::CmdEquipOpType equip,
             GameServerMessage::CmdMagicWeaponOpType part, std::vector<int> args);

// Returns how many of this item the player has, both bound and tradable ones.
int CountOf(int itemID);
// Returns a line with the price and with how many the player has, such as 淬炼石x2（当前拥有：7）.
std::string Priced(int itemID, int64_t amount);
