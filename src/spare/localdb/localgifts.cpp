/*
 * Hands gifts to the offline game as rewards, saving right after, and passes on requests to delete
 * local data.
 */
#include "http/gifts.h"
#include "spare/localdb/PlayerInfoManager.h"

void Gifts::Add(const std::vector<int32_t>& ids, const std::vector<int32_t>& nums) {
  PlayerInfoManager& game = PlayerInfoManager::Instance();
  game.AddReward(ids, nums);
  game.SaveData(0);
}

void Gifts::DeleteFiles() {
  PlayerInfoManager::Instance().DeleteChongzhiLocalData();
}
