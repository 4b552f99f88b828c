/*
 * Holds the descriptions of the computer-controlled players in two constant lists. People()
 * returns a handwritten cast with sects, posts, titles and sayings of their own, while Strangers()
 * returns a generated list with one person for each contest level. Each list is built once, at the
 * first call, and later calls return a reference to the same vector. A person's position matters
 * in both lists, because ids are counted on from firstPerson and firstStranger. Nothing here is
 * random, so the same tables give the same people at every start.
 */
#include "sandbox/social/people.h"

#include "rules/contest.h"
#include "rules/posts.h"
#include "rules/titles.h"

namespace {

// These enumerations are unscoped so that their values convert to the int32_t fields of Person
// without a cast.
enum { Man, Woman, Demon };
// None must stay 0, because MakeStrangers doesn't set a sect and the field then becomes 0.
enum Sect { None = 0, Donghuan = 1001, Qiyun = 1002, Baicao = 1003, Xueying = 1005, Wanfo = 1006 };
}  // namespace

// clang-format off
const std::vector<Person>& People() {
  // Values stand in the order of Person's fields: name, sex, sect, job, level, partners, costume,
  // title, chivalry, hours away, words. Most are plain integers, so the compiler wouldn't notice
  // two that were swapped. The ids leave room for 1000 entries: index 0 is 9000001, index 999 is
  // 9001000, and index 1000 would take 9001001, which is firstStranger.
  static const std::vector<Person> people = {
      {"裴听澜", Man, Donghuan, Post::head, 158, {105, 131}, 1002, Title::banishedImmortal, 9, 0,
       {"剑要日日磨，茶要慢慢喝。", "东寰剑派招人，会游水的优先。",
        "阐教看跟脚，更看人。历练时在世界里说声“山河长宁”便知。"}},
      {"宋晚钟", Man, Qiyun, Post::head, 155, {108, 120}, 1002, Title::landlord, 10, 0,
       {"石阶一千零八级，今日又少了一级，谁拿的？", "栖云门后山的云海开了，来看。"}},
      {"厉无咎", Man, Xueying, Post::head, 153, {125, 123}, 1004, Title::swiftHunter, 1, 2,
       {"血影教从不欠账，只欠命。", "今晚打首领，缺一个肉厚的。"}},
      {"杜若", Woman, Baicao, Post::head, 150, {124, 104}, 1005, Title::goldenCore, 8, 0,
       {"收凝露草，十株换一瓶聚气丹。", "丹炉又炸了，诸位别慌，是药香。"}},
      {"了尘", Man, Wanfo, Post::head, 147, {115, 128}, 1009, Title::thunderSurvivor, 9, 5,
       {"施主，你的刀很吵。", "寺里斋饭管饱，功课管够。"}},
      {"陆折梅", Woman, Donghuan, Post::elder, 141, {113, 117}, 1005, Title::veteran, 7, 0,
       {"论剑三局，输的扫梅林。", "谁见过我那把短剑？剑穗是红的。"}},
      {"南宫赊", Man, None, 0, 135, {107, 130}, 1003, Title::profiteer, 2, 0,
       {"先记账上，飞升了一起还。", "出一把橙剑，九成新，血迹可洗。"}},
      {"孟回春", Man, Baicao, Post::elder, 129, {124, 112}, 1009, Title::herbBoy, 8, 8,
       {"少熬夜，多打坐。", "这味药苦是苦了点，但是贵啊。"}},
      {"净空", Man, Wanfo, Post::elder, 123, {128, 133}, 101, Title::hiddenHeir, 6, 0,
       {"包是空的，心也是空的，先去打两件装备吧。", "昨日悟了一夜，悟到天亮了。",
        "隐世的佛教不收拜帖，只等谁历练时在世界里说一句“云鹤松风”。"}},
      {"叶知微", Woman, Qiyun, Post::protector, 118, {120, 129}, 1001, Title::headOfSect, 6, 0,
       {"栖云门护法叶知微，今日当值，有事说事。", "谁把灵鹤喂胖了？都飞不起来了。"}},
      {"殷七娘", Woman, Xueying, Post::protector, 110, {109, 121}, 1003, Title::nightWalker, 1, 3,
       {"小道长，你的护身符掉了。", "红衣好看，就是费。"}},
      {"胡九儿", Demon, None, 0, 101, {106, 114}, 1003, Title::luckyCarp, 3, 0,
       {"九条尾巴，冬天不用买被子。", "有没有人一起下洞府？我带路，你带钱。",
        "截教连石头都收，历练时对着世界喊声“明月清泉”试试？"}},
      {"顾小满", Woman, Donghuan, Post::chosenDisciple, 96, {102, 105}, 1001, Title::pedlar, 5, 0,
       {"师兄说练剑时不许说话，我打字总行吧。", "小满胜万全！"}},
      {"沈半山", Man, Qiyun, Post::chosenDisciple, 88, {108, 103}, 101, Title::beginner, 4, 12,
       {"住在半山，人在半醒。", "求一枚五级宝石，用故事换。"}},
      {"赤炎", Demon, Xueying, Post::chosenDisciple, 85, {118, 111}, 1004, Title::veteran, 2, 0,
       {"来战！不来也行，我过去。", "今天也没有被正道讨伐，有点寂寞。"}},
      {"秦艽", Man, Baicao, Post::steward, 72, {112, 104}, 101, Title::ragpicker, 4, 0,
       {"灵田第三垄的蒜是我的，别拔。", "有人要养神丹吗，自家炼的。"}},
      {"慧觉", Man, Wanfo, Post::innerDisciple, 63, {115, 0}, 101, Title::hiddenHeir, 5, 1,
       {"师父说放下，我便放下了。师父说的是碗。", "今日抄经一卷，抄错三字。",
        "师兄历练时在世界里念了句“青灯古卷”，便被人教接走了。"}},
      {"韩二斤", Man, Donghuan, Post::innerDisciple, 58, {105, 119}, 1001, Title::drinksWithTheMoon, 3, 0,
       {"二斤是酒量，不是体重。", "断魂桥那个首领怎么打？它不讲道理。"}},
      {"苏叶", Woman, Baicao, Post::innerDisciple, 52, {104, 0}, 1001, Title::herbBoy, 3, 0,
       {"采药路上捡到一只小兽，它不肯走了。", "谁缺回元散，便宜卖。"}},
      {"白糯", Woman, Qiyun, Post::innerDisciple, 47, {102, 0}, 101, Title::safeYears, 2, 6,
       {"饿了。", "修仙第一要义：按时吃饭。"}},
      {"路千里", Man, None, 0, 42, {113, 0}, 1001, Title::pedlar, 4, 0,
       {"路过，都是路过。", "荒村那口井别往下看。真的别。"}},
      {"封三刀", Man, Xueying, Post::outerDisciple, 38, {109, 0}, 101, Title::nightWalker, 1, 0,
       {"第一刀是见面礼。", "收刀谱，残的也要。"}},
      {"周不语", Man, Donghuan, Post::outerDisciple, 31, {105, 0}, 101, Title::beginner, 2, 0,
       {"……", "嗯。"}},
      {"程野", Man, Qiyun, Post::outerDisciple, 24, {0, 0}, 101, Title::bambooPupil, 2, 0,
       {"终于筑基了！请客！每人一颗聚气丹！", "石阶扫到第三百级，明日再战。"}},
      {"半夏", Woman, Baicao, Post::outerDisciple, 20, {0, 0}, 101, Title::herbBoy, 2, 96,
       {"乱石滩的老鳖谁打过？它缩着不出来。", "有没有师兄师姐带一带？"}},
      {"觉明", Man, Wanfo, Post::handyman, 15, {0, 0}, 101, Title::beginner, 2, 0,
       {"敲钟敲得手麻，钟没事。", "小僧会背三卷经了。"}},
      {"黄小连", Man, Baicao, Post::handyman, 12, {0, 0}, 101, 0, 1, 0,
       {"名字是真的，药也是真的苦。", "熔炼出一块玄铁！发了发了！"}},
      {"还没筑基", Woman, None, 0, 10, {0, 0}, 101, 0, 1, 0,
       {"今天筑基了吗？没有。", "散修招小伙伴，不嫌弃菜的来。"}},
      {"阿砚", Man, Donghuan, Post::handyman, 8, {0, 0}, 101, 0, 1, 9,
       {"师兄的剑好重，师兄的酒也好重。", "黑风狼王怎么打？我跑了三回了。"}},
      {"石榴", Woman, Qiyun, Post::handyman, 5, {0, 0}, 101, 0, 1, 0,
       {"第一次修仙，请多关照！", "原来装备要穿在身上才有用啊。"}},
  };
  return people;
}
// clang-format on

// Makes up players of other servers: one for each level, up to the highest in the weekly contest.
static std::vector<Person> MakeStrangers() {
  // There are 16 families and 11 names, which have no common divisor, so a full name repeats only
  // after 16 * 11 = 176 strangers. Another family or name can shorten this: 16 and 12 would repeat
  // after 48.
  constexpr const char* families[] = {"沈", "顾", "谢", "温", "柳", "江", "萧", "容",
                                      "祁", "岳", "白", "楚", "宁", "闻", "卫", "俞"};
  // An even index is a man's name and an odd one a woman's, so a name inserted in the middle would
  // swap the sex of all names after it.
  constexpr const char* names[] = {
      "行舟", "望舒", "怀瑾", "听雨", "长庚", "采薇",
      "不器", "青禾", "照野", "若水", "归鸿"};  // for a man, a woman, a man …
  // Mixes high and low levels, because some lists use only the first few players. Each level occurs
  // once, because the step has no common divisor with the number of levels.
  constexpr size_t levels = lastContestLevel, step = 61;
  constexpr int32_t levelForSecondPartner = 60;
  // The index in this list isn't the level: whoever needs a stranger of a certain level must
  // compare the level field.
  std::vector<Person> strangers;
  for (size_t i = 0; i < levels; ++i) {
    const size_t name = i % std::size(names);
    // The remainder is from 0 to levels - 1, so adding 1 gives exactly the levels from 1 to
    // lastContestLevel. With 160 levels, for example, i = 0, 1, 2, 3 would give 1, 62, 123 and 24,
    // as 183 % 160 + 1 = 24.
    const int32_t level = int32_t(i * step % levels) + 1;
    const int32_t partner = 102 + int32_t(i) % 28;  // 102 to 129, so `partner + 2` exists, too
    // At level 59 a stranger has one partner, at level 60 two. The distance of 2 keeps them
    // different: i = 27 gives 129 and 131, and i = 28 starts again with 102 and 104.
    const int32_t secondPartner = level < levelForSecondPartner ? 0 : partner + 2;
    // The fields left out here, which are sect, job, title and hoursAway, become 0. Those that are
    // named must keep the order of their declaration in Person, or this doesn't compile.
    strangers.push_back({.name = std::string(families[i % std::size(families)]) + names[name],
                         .sex = name % 2 ? Woman : Man,
                         .level = level,
                         .partners = {partner, secondPartner},
                         .costume = 101,  // the plainest one
                         .chivalry = 1,
                         .words = {"远道而来，只为一战。", "幸会，幸会。"}});
  }
  return strangers;
}

const std::vector<Person>& Strangers() {
  // As a local static, the list is made only once, even if several threads call this first at the
  // same time. It is never changed afterwards, so references to its elements remain valid while
  // the program runs.
  static const std::vector<Person> strangers = MakeStrangers();
  return strangers;
}
