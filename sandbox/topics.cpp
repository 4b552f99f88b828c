/*
 * Turns one list of feature names into both the declarations of their handler functions and the
 * calls that register them, so the two can't drift apart. The list is a macro that applies
 * whatever TOPIC means at that moment to each name. A new feature therefore needs one entry here
 * and a matching global function elsewhere.
 */
#include "sandbox/GameServer.h"

// The features with request handlers. At login they send their data in this order.
#define TOPICS(TOPIC)  \
  TOPIC(Login)         \
  TOPIC(Looks)         \
  TOPIC(Titles)        \
  TOPIC(Items)         \
  TOPIC(Wearing)       \
  TOPIC(Treasures)     \
  TOPIC(Ancient)       \
  TOPIC(Gear)          \
  TOPIC(Seals)         \
  TOPIC(Furnace)       \
  TOPIC(Tasks)         \
  TOPIC(Others)        \
  TOPIC(Friends)       \
  TOPIC(Mails)         \
  TOPIC(Chats)         \
  TOPIC(Mentors)       \
  TOPIC(Couples)       \
  TOPIC(Births)        \
  TOPIC(Stars)         \
  TOPIC(Fights)        \
  TOPIC(Dungeons)      \
  TOPIC(Bosses)        \
  TOPIC(Rooms)         \
  TOPIC(TeamBosses)    \
  TOPIC(Expeditions)   \
  TOPIC(RuinsTeams)    \
  TOPIC(ExpeditionMap) \
  TOPIC(HelpBosses)    \
  TOPIC(Quiz)          \
  TOPIC(Towers)        \
  TOPIC(Gate)          \
  TOPIC(Trial)         \
  TOPIC(Ladder)        \
  TOPIC(Contest)       \
  TOPIC(Growth)        \
  TOPIC(Skills)        \
  TOPIC(DharmaBody)    \
  TOPIC(Wombs)         \
  TOPIC(Arts)          \
  TOPIC(Trials)        \
  TOPIC(Partners)      \
  TOPIC(WorldMap)      \
  TOPIC(Evening)       \
  TOPIC(Posts)         \
  TOPIC(Ruins)         \
  TOPIC(Home)          \
  TOPIC(Garden)        \
  TOPIC(Furnaces)      \
  TOPIC(Retreat)       \
  TOPIC(Zither)        \
  TOPIC(Realm)         \
  TOPIC(Tribulation)   \
  TOPIC(Peaches)       \
  TOPIC(Palace)        \
  TOPIC(Buildings)     \
  TOPIC(Beasts)        \
  TOPIC(Patrol)        \
  TOPIC(Mansions)      \
  TOPIC(BlessedLand)   \
  TOPIC(Sects)         \
  TOPIC(Shops)         \
  TOPIC(Luck)          \
  TOPIC(Storehouse)    \
  TOPIC(Auction)       \
  TOPIC(Welfare)       \
  TOPIC(Chests)        \
  TOPIC(Packs)         \
  TOPIC(Payments)      \
  TOPIC(Membership)    \
  TOPIC(Heritage)      \
  TOPIC(Pass)          \
  TOPIC(RiverLanterns) \
  TOPIC(Fair)          \
  TOPIC(WishingTree)   \
  TOPIC(Copybooks)     \
  TOPIC(GameMaster)

// Login becomes `void AnswerLogin(GameServer& server);`. If no function with this exact signature
// is defined, the error appears only at linking.
#define TOPIC(name) void Answer##name(GameServer& server);
// The semicolons come from TOPIC, so none follows the list.
TOPICS(TOPIC)
#undef TOPIC

void GameServer::AddTopics() {
// TOPIC needs a new meaning here: the former one would merely declare functions and register
// nothing. `#name` passes the name as text, such as "Login".
#define TOPIC(name) AddTopic(#name, Answer##name);
  // Runs from AddTopic("Login", AnswerLogin) down to GameMaster, so moving an entry changes the
  // order of registration.
  TOPICS(TOPIC)
#undef TOPIC
}
