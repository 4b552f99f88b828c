#pragma once

#include <map>
#include <string>
#include <vector>

#include "net/LogicModel.h"

// For testing requests to the game server. It only logs their names. But if it has the login's
// keys, it sends a TosEnterGame instead of each request.
class TestModel final : public BaseModel<TestModel> {
 public:
  TestModel();

  static inline int userID = 0;
  static inline std::string mtKey, sKey;

  void CTosAddItemProtobuff(const std::string&, int, int) {}
  void CTosReg(const std::string& acc, const std::string& psw);
  void CTosSet(int userid, int head, const std::string& name, int baogui, int chusheng);
  void CTosLogin(const std::string& acc, const std::string& psw);
  void CTosEnterGame(int userid, const std::string& mtKey, const std::string& sKey);
  void CTosFight(int mapID);
  void CTosLeaveReward();
  void CTosFightBoss();
  void CTosEquipOP();
  void CTosCharEquip(int charIndex, int64_t equipIndex, int isEquip, int pos);
  void CTosGM(int configID, int count, int coin, int diamond);
  void CTosSkillSelect(int charIndex, int configID, int pos);
  void CTosSkillSwapPos(int charIndex, int sConfigID, int dConfigID);
  void CTosSkillLearn(int charIndex, int skillID);
  void CTosSkillForget(int charIndex, int configID);
  void CTosSkillBookLearn(int charIndex, int64_t itemIndex);
  void CTosSkillReset(int charIndex);
  void CTosSellEquip(const std::map<int64_t, int>& dicIndexs);
  void CTosAddInventory(int num);
  void CTosEquipRongLian(const std::vector<int64_t>& indexs);
  void CTosFightReward();
  void CTosFightFuBen(int type, int fubenID, const std::vector<int>& listIndex);
  void CTosSaoDangFuBen(int type, int fubenID);
  void CTosChallengeBoss(int bossID);
  void CTosActorWorldBossData(const std::vector<int>& listBossID);
  void CTosGMAddMail(bool bIsAll, const std::vector<int>& listActorIDs);
  void CTosMailOp(int mainIndex, int opType);
  void CTosQuickFight();
  void CTosOpTask(int taskID, int type);
  void CTosShopBuy(int id, int count);
  void CTosOpBox(int id);
  void CTosActorMultipleInstanceTeamData(int fubenID);
  void CTosCreateMultipleInstanceTeam(int fubenID, const std::string& name, const std::string& psw);
  void CTosMultipleInstanceTeamOp(int teamID, int actorID, int opType, const std::string& name,
                                  const std::string& psw);
  void CTosSelfMultipleInstanceTeamInfo();
  void CTosFightDuoRenFuBen(int teamID, const std::vector<int>& listIndexs);

  bool DoMessage(const Received& reply) const;

 private:
  template <class T>
  void SendTos(const T& message);

  std::map<uint16_t, void (*)(const Received& reply)> handlers;
};
