/*
 * Works out how the player and his lover stand to each other from the player's loverData, friend
 * list and activity counters. Nothing is cached, so each call reads the present state. In the
 * functions that read loverData here, a missing bond gives None, false or nullptr. Agreement uses
 * none of this and only picks a message to show.
 */
#include "features/bonds/couple.h"

#include "config/couple.h"
#include "core/MessageManger.h"
#include "core/ToolManager.h"
#include "player/state/Find.h"
#include "protocol/friends.h"
#include "protocol/marriage.h"
#include "ui/screen.h"

using namespace GameServerMessage;

Couple::Relation Couple::Stands() {
  const auto& bond = Player().loverData;
  // A level above Lovers counts as Married.
  if (!bond || bond->relaTionLv < Lovers) return None;
  return bond->relaTionLv == Lovers ? Lovers : Married;
}

int Couple::LoverID() {
  return Player().GetMarryTargetID();
}

Shared<FriendInfo> Couple::Lover() {
  return Find(Player().friendInfoDic, LoverID());
}

std::string Couple::NameOf(int actorID) {
  const auto known = Find(Player().friendInfoDic, actorID);
  return known ? PlayerName(known->name) : "";
}

std::string Couple::LoverName() {
  return NameOf(LoverID());
}

bool Couple::IsHusband() {
  // The check for a positive actorID keeps an unset id of 0 from matching an empty manID.
  return Player().loverData && Player().actorID > 0 &&
         Player().loverData->manID == Player().actorID;
}

bool Couple::IsWife() {
  return Player().loverData && Player().actorID > 0 &&
         Player().loverData->womenID == Player().actorID;
}

KangLiInfo Couple::CounterOf(int activity) {
  const auto known = Find(Player().kangLiInfo, activity);
  // An activity without a counter gets one with only its id set.
  return known ? *known : KangLiInfo{.id = activity};
}

const KangLiData* Couple::Running() {
  const auto& bond = Player().loverData;
  return bond && bond->fuQiShiwuID > 0 ? Tables().kangliData.Find(bond->fuQiShiwuID) : nullptr;
}

const HuaiYunInfo* Couple::Pregnancy() {
  const auto& bond = Player().loverData;
  // This points into the player's own data, so it must not be kept after that changes.
  return bond && bond->huaiYunInfo ? &*bond->huaiYunInfo : nullptr;
}

void Agreement::Tell(bool hasAsked, bool agrees) const {
  // If only the two refusals are filled in, an acceptance shows nothing.
  const std::string& words = hasAsked ? (agrees ? askerYes : askerNo) : agrees ? otherYes : otherNo;
  if (!words.empty()) MessageManger::Show(words);
}
