#pragma once

// What changed in the player's state, for the panels that show it and the red dots that depend on
// it: Notifier::Reg(PlayerChange::Bag, {this, &PackagePanel::UpdateShow}).
//
// Single values have their own events: the CmdPropType of a property, such as VQPROPTYPE_POWER, and
// the PropCouple of a paired value. These come once the whole message is stored.
enum class PlayerChange {
  Reset,       // the role is gone
  Title,       // what the title bar shows: name, level, experience, realm, money, main character
  Tips,        // mail that is unread, tasks that wait for their reward
  Bag,         // the content of any bag
  Storehouse,  // the content of the storehouse, or a move between it and the bag
  Level,       // of any character
  Characters,  // any character: its level, what it wears, its abilities
  Skills,      // the skills of any character
  Combat,      // combat stats of any character
  Tasks,
  FriendRequests,
  ShiTu,      // master and apprentice
  Fuben,      // dungeons for one
  Duoren,     // dungeons for several
  Challenge,  // towers
  YinDao,     // steps of the guide
};

// The paired values that panels and red dots wait for.
enum class PropCouple {
  XianYuanRewardFlag = 34,
  lingqu200times = 62,
  lingqu500times = 81,
  zhanLingLv = 88,
  wuxianlingqu1000times = 102,
  wuxianlingqu2000times = 123,
};
