/*
 * Describes the fixed binary layout of message headers. The structs are packed to one byte, so
 * fields follow each other without gaps and GetSize equals the sum of their sizes. Most
 * constructors set the leading ids and leave the last one to the caller. A header with ToByte
 * writes its fields one by one to a VarneStream, at the stream's present position, so it has to be
 * written before the content that follows it. Changing the order or width of a field changes the
 * message format.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string_view>

#include "spare/VarneStream.h"

// An older version of the game server began each message with three numbers that told its type.
// They are defined here, but the client no longer uses them.

namespace Varne {

// The numbers count up from 1, so CMD_ROOT_THING is 5 and CMD_ROOT_TEAM is 9. A new name in the
// middle would shift all later ones.
enum DMsgKeyRoot : uint16_t {
  CMD_ROOT_LOGIN = 1,
  CMD_ROOT_SELECTACTOR,
  CMD_ROOT_CHAT,
  CMD_ROOT_MANAGER,
  CMD_ROOT_THING,
  CMD_ROOT_SWITCH,
  CMD_ROOT_ERROR,
  CMD_ROOT_FRIEND,
  CMD_ROOT_TEAM,
  CMD_ROOT_CLAN,
  CMD_ROOT_SIEGE,
  CMD_ROOT_CHESS,
  CMD_ROOT_PAIHANG,
  CMD_ROOT_MAIL,
  CMD_ROOT_SLAVE,
  CMD_ROOT_ARENA,
  CMD_ROOT_SUC,
  // One more than the last root, so 18 here. It stays last to keep that true.
  MD_ROOT_MAX
};

// The second of the three numbers is the topic. The client (CS) and the server (SC) use the same.
enum DMsgKeyMainThing : uint16_t {
// Defines two names with one number: MAIN(TASK, 13) makes ROOTTHING_SC_MAIN_TASK and
// ROOTTHING_CS_MAIN_TASK, both 13.
#define MAIN(name, number) ROOTTHING_SC_MAIN_##name = number, ROOTTHING_CS_MAIN_##name = number
  MAIN(PRIVATECONTEXT, 1),
  MAIN(PUBLICCONTEXT, 2),
  MAIN(COMBAT, 3),
  MAIN(CHANGEMAP, 4),
  MAIN(ACTION, 5),
  MAIN(STORE, 6),
  MAIN(CONTAINER, 7),
  MAIN(MARRY, 8),
  MAIN(INTERACT, 9),
  MAIN(FRIEND, 10),
  MAIN(COUNTFEE, 11),
  MAIN(GAMEWORLD, 12),
  MAIN(TASK, 13),
  MAIN(WAR, 14),
  MAIN(MAZE, 15),
  MAIN(PET, 16),
  MAIN(ORISOUL, 17),
  MAIN(AREABOSS, 18),
  MAIN(TRIALTOWER, 19),
  MAIN(TRANSFORM_ALTER, 20),
#undef MAIN
  MAX_ROOTTHING_MAIN_KEY = 24
};

#pragma pack(push, 1)

// The three ids that tell the type of a message.
struct IdHead {
  uint16_t m_wKeyRoot = 0, m_wKeyMain = 0, m_wKeySub = 0;

  // Gives 6, also for the structs made by HEAD, since they add no fields.
  int GetSize() const { return sizeof *this; }
  void ToByte(VarneStream& lf) const {
    lf.WriteUShort(m_wKeyRoot);
    lf.WriteUShort(m_wKeyMain);
    lf.WriteUShort(m_wKeySub);
  }
};

// Fixes the first two ids, so that the caller passes only the third: CS_THING_TASK_HEAD(7) holds
// 5, 13 and 7.
#define HEAD(Name, main)                                                       \
  struct Name : IdHead {                                                       \
    explicit Name(uint16_t wKeySub) : IdHead{CMD_ROOT_THING, main, wKeySub} {} \
  };
// Names with the same topic produce equal ids for an equal wKeySub. Those with WAR all begin with
// 5, 14, so only the third number can tell their messages apart.
HEAD(CS_THING_TASK_HEAD, ROOTTHING_CS_MAIN_TASK)
HEAD(SC_THING_TASK_HEAD, ROOTTHING_SC_MAIN_TASK)
HEAD(CS_THING_WAR_HEAD, ROOTTHING_CS_MAIN_WAR)
HEAD(CS_ROOT_SUBWAR_HEAD, ROOTTHING_CS_MAIN_WAR)
HEAD(CSC_ROOT_REBATE_HEAD, ROOTTHING_CS_MAIN_WAR)
HEAD(CS_THING_QUESTIONANSWER_HEAD, ROOTTHING_CS_MAIN_WAR)
HEAD(SC_THING_QUESTIONANSWER_HEAD, ROOTTHING_SC_MAIN_WAR)
HEAD(SC_THING_GIFT_HEAD, ROOTTHING_SC_MAIN_WAR)
HEAD(CS_THING_PLATINV_HEAD, ROOTTHING_CS_MAIN_WAR)
HEAD(SC_THING_PLATINV_HEAD, ROOTTHING_SC_MAIN_WAR)
HEAD(CS_THING_PET_HEAD, ROOTTHING_CS_MAIN_PET)
HEAD(SC_THING_PET_HEAD, ROOTTHING_SC_MAIN_PET)
HEAD(CS_THING_ORIGINALSOUL_HEAD, ROOTTHING_CS_MAIN_ORISOUL)
HEAD(SC_THING_ORIGINALSOUL_HEAD, ROOTTHING_SC_MAIN_ORISOUL)
#undef HEAD

#define HEAD(Name)                                                                       \
  struct Name : IdHead {                                                                 \
    Name(uint16_t mainKey, uint16_t subKey) : IdHead{CMD_ROOT_THING, mainKey, subKey} {} \
  };
HEAD(SMessagesSub)
HEAD(SC_ACTION_HEAD)
HEAD(SC_COMBATE_HEAD)
#undef HEAD

struct SC_THING_GAMEWORLD_HEAD {
  // These have no default values, so the creator must set all three.
  uint16_t m_wKeyRoot, m_wKeyMain, m_wKeySub;
};

// This header ends after the second id. The caller chooses that one, and the root is always login
// unless changed later.
struct CS_LOGIN_HEAD {
  explicit CS_LOGIN_HEAD(uint16_t wKeyMain) : m_wKeyMain(wKeyMain) {}
  static int GetSize() { return 4; }
  uint16_t m_wKeyRoot = CMD_ROOT_LOGIN, m_wKeyMain;
};
using SC_LOGIN_HEAD = CS_LOGIN_HEAD;

struct CS_SELECTACTOR_HEAD {
  static int GetSize() { return 4; }
  uint16_t m_wKeyRoot, m_wKeyMain;
};
using SC_THING_HEAD = CS_SELECTACTOR_HEAD;

// Consists of the root alone: ToByte writes 2 bytes, and no topic follows.
struct CS_ROOT_TEAM_HEAD {
  explicit CS_ROOT_TEAM_HEAD(uint16_t /*wKeySub*/) {}
  static int GetSize() { return 2; }
  void ToByte(VarneStream& lf) const { lf.WriteUShort(m_wKeyRoot); }
  uint16_t m_wKeyRoot = CMD_ROOT_TEAM;
};

// The header of a message about an object in the game's world, whose id is m_uidThing.
struct SMessagesSubThing {
  explicit SMessagesSubThing(uint16_t subKey) : m_wKeySub(subKey) {}
  // 2 + 2 + 8 + 2 bytes. Without packing, the compiler could put a gap before the 64-bit id, and
  // this number would no longer fit.
  static int GetSize() { return 14; }
  uint16_t m_wKeyRoot = CMD_ROOT_THING, m_wKeyMain = ROOTTHING_SC_MAIN_ACTION;
  int64_t m_uidThing = 0;
  uint16_t m_wKeySub;
};
using SC_THING_ACTION_HEAD_EX = SMessagesSubThing;

struct SC_THING_ACTION_HEAD : SMessagesSubThing {
  using SMessagesSubThing::SMessagesSubThing;
  // Adds the class id to the 14 bytes of the base. GetSize is static, so a call through the base
  // type still gives 14.
  static int GetSize() { return 16; }
  uint16_t m_wThingClassId = 0;
};

struct SC_THING_BRUSH_HEAD : SC_THING_ACTION_HEAD {
  using SC_THING_ACTION_HEAD::SC_THING_ACTION_HEAD;
  // The 16 bytes of the base come first, then these two numbers of 2 bytes each.
  static int GetSize() { return 20; }
  uint16_t m_type = 0, m_num = 0;
};

struct SC_THING_PRIVATE_HEAD {
  static int GetSize() { return 18; }
  uint16_t m_wKeyRoot, m_wKeyMain;
  int64_t m_uidThing;
  uint16_t m_wThingClassID;
  uint32_t m_wReserved;
};

struct SC_THING_PUBLIC_HEAD : SC_THING_PRIVATE_HEAD {
  // The three zeros are the object's id, its class id and the reserved field. The size stays 18,
  // as no field is added.
  SC_THING_PUBLIC_HEAD(uint16_t key, uint16_t main) : SC_THING_PRIVATE_HEAD{key, main, 0, 0, 0} {}
};

struct SC_THING_CHANAGEMAP_HEAD {
  SC_THING_CHANAGEMAP_HEAD(uint16_t root, uint16_t main) : m_wKeyRoot(root), m_wKeyMain(main) {}
  static int GetSize() { return 36; }
  uint16_t m_wKeyRoot, m_wKeyMain;
  uint32_t m_dwChangeMode = 1;
  int32_t m_nMapID = 0;
  int64_t m_uIdNew = 0;
  int32_t x = 0, y = 0;
  int64_t m_uIdOld = 0;
};

// A text that always takes `width` bytes: it is cut off, or filled up with zeros.
template <size_t width>
struct FixedText : std::array<char, width> {
  // Set relies on these zeros, because it copies only the text's own bytes.
  FixedText() : std::array<char, width>{} {}
  void Set(std::string_view text) {
    // A text that fills the whole width has no zero after it: "abcde" in a FixedText<3> is kept as
    // "abc". Readers must therefore stop at the width.
    std::copy_n(text.begin(), std::min(text.size(), width), this->begin());
  }
  // Writes the zeros as well, so that the next field starts at the same offset for every text.
  void ToByte(VarneStream& lf) const {
    lf.Write({reinterpret_cast<const uint8_t*>(this->data()), width});
  }
};

struct SC_THING_CHANAGEMAP_NEXTZONE {
  // 2 + 2 + 4 + 32 + 2 bytes. Of these fields, only szServerIP starts out as zeros by itself.
  static int GetSize() { return 42; }
  uint16_t m_wKeyRoot, m_wKeyMain;
  uint32_t m_dwChangeMode;
  FixedText<32> szServerIP;
  uint16_t wPort;
};

struct SC_THING_COUNTFEE_HEAD {
  uint16_t m_wKeyRoot, m_wKeyMain;
  uint32_t m_dwCountMode;
  int32_t m_nQdot, m_nSecond;
};

struct CS_SELECTACTOR_SELECT_HEAD {
  // Five texts take 33 * 4 + 20 = 152 bytes, and five numbers take 20.
  static int GetSize() { return 172; }
  FixedText<33> m_szUserName, m_szPassword;
  int32_t m_dwSelActorID = 0;
  FixedText<20> m_szSerialNO;
  int32_t m_lFirstLogin = 0;
  FixedText<33> m_szSureCode;
  int32_t m_platId = 0, m_platUid = 0;
  FixedText<33> m_serverId;
  int32_t m_isYellow = 0;
};

struct CS_SELECTACTOR_LOGIN_CROSS_SERVER_HEAD {
  // Equals what ToByte writes: three texts of 33 bytes and five numbers of 4.
  static int GetSize() { return 119; }
  // Writes the fields in the order in which the older server reads them.
  void ToByte(VarneStream& lf) const {
    lf.WriteInt(nActorID);
    szUserName.ToByte(lf);
    szPassword.ToByte(lf);
    lf.WriteInt(nPlatId);
    szServerId.ToByte(lf);
    for (const int32_t value : {nSceneID, nPosX, nPosY}) lf.WriteInt(value);
  }
  int32_t nActorID = 0;
  FixedText<33> szUserName, szPassword;
  int32_t nPlatId = 0;
  FixedText<33> szServerId;
  int32_t nSceneID = 0, nPosX = 0, nPosY = 0;
};

struct SC_THING_QQPLAT_INFO_CONTENT {
  static int GetSize() { return 74; }
  int32_t nYDLevel = 0, nIsYDYear = 0;
  FixedText<33> inviterOpenID, inviterServerID;
};

struct Points {
  Points(float tempx, float tempy) : x(tempx), y(tempy) {}
  static int GetSize() { return 8; }
  float x, y;
};

#pragma pack(pop)

}  // namespace Varne
