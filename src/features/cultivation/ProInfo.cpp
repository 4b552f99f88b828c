/*
 * Builds the whole profile of the main character as one rich text and shows it beside his picture.
 * UpdateShow reads the hero's BattleProperty and passes it to one function for each section, while
 * these take the account's own values from Player() directly. Small helpers at the top turn
 * numbers into text and add size or colour. Lines and headings bring their own line breaks in
 * front, so sections can be joined without separators, and a function can drop a line by returning
 * an empty text.
 */
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "core/Main.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/cultivation/Portrait.h"
#include "features/cultivation/cultivation.h"
#include "features/home/InquireElixirPanel.h"
#include "player/CharacterData.h"
#include "rules/luck.h"
#include "rules/quality.h"
#include "rules/years.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

constexpr int smallText = 18;  // the size of the notes behind the values

// Keeps up to seven significant digits and drops zeros at the end, which hides the noise of a
// float: 0.1f gives 0.1 and 12.50 gives 12.5. From ten million on, the text changes to the form
// 1e+07.
std::string Real(double value) {
  return fmt::format("{:.7g}", value);
}

// Takes thousandths, so 125 becomes 12.5%. Values that are already in percent must not pass
// through here.
std::string Percent(double thousandths) {
  return Real(thousandths / 10) + "%";
}

// Cuts the decimals off towards zero, so 99.9 shows as 99 and a value never looks higher than it
// is, as long as it is positive. It has to fit into 64 bits, since the cast is undefined beyond
// that.
std::string Truncated(float value) {
  return fmt::format("{}", static_cast<int64_t>(value));
}

// Rounds halves away from zero before formatting: 2.5 gives 3, while the format alone would round
// the tie to the even 2.
std::string Rounded(float value) {
  return fmt::format("{:.0f}", std::round(value));
}

// The first break ends the line before, and the second leaves an empty line above the heading.
std::string Heading(std::string_view text) {
  return "\n\n" + TextManager::SetSize(text, 26);
}

// Colours the value alone and leaves the label in the text's normal colour, whereas Plain colours
// both.
std::string Line(std::string_view label, std::string_view value, int quality = Quality::White) {
  return fmt::format("\n{}：{}", label, TextManager::SetQualityColor(value, quality));
}

std::string Plain(std::string_view label, std::string_view value, ColorMySelf color) {
  return TextManager::SetColor(fmt::format("\n{}：{}", label, value), color);
}

// Returns a line with today's count and its limit, such as 3/10. An unknown limit is left out.
std::string OfToday(std::string_view label, int count, int most) {
  // The line disappears only if both numbers are below 1. A count of 0 with a limit of 10 still
  // shows 0/10, and a count of 3 without a limit shows 3.
  if (count < 1 && most < 1) return "";
  return Plain(label, most < 1 ? std::to_string(count) : fmt::format("{}/{}", count, most),
               ColorMySelf::Dark);
}

// Returns a line with the player's reputation, which his deeds can make good or bad.
std::string Reputation() {
  const int value = Player().mingshengValue;
  const auto line = [value](const char* rank) {
    return fmt::format("\n名声值：{} [{}]", value, rank);
  };
  const auto good = [&](const char* rank, int quality) {
    return TextManager::SetQualityColor(line(rank), quality);
  };
  // The steps run from the highest bound down and the first match wins, so their order matters:
  // 1'000 fails the first two tests and gets the violet rank.
  if (value >= 100'000) return good("万世师表", Quality::Red);
  if (value >= 10'000) return good("千古流芳", Quality::Orange);
  if (value >= 1'000) return good("名声极好", Quality::Violet);
  if (value >= 100) return good("小有名气", Quality::Green);
  // From here on the bounds are exclusive, which mirrors the good side: 100 is the first good
  // value, and -100 is the first bad one.
  if (value > -100) return line("名声一般");
  if (value > -1'000) return TextManager::SetColor(line("名声不好"), ColorMySelf::Dark);
  if (value > -10'000) return TextManager::SetColor(line("名声极差"), ColorMySelf::Dark);
  return TextManager::SetRedColor(line("遗臭万年"));
}

// Returns what the player gains in addition for each monster during the current events.
std::string EventBonuses() {
  // This is a double so that the division keeps the tenths: a rate of 15 shows as 1.5, not 1.
  constexpr double perPercent = 10;  // the rates are in thousandths
  const std::pair<const char*, int> rates[] = {{"经验", Player().totalExpRate},
                                               {"金币", Player().totalCoinRate},
                                               {"掉率", Player().totalEquipRate}};
  std::string lines;
  for (const auto& [what, rate] : rates)
    if (rate >= 1)
      lines += TextManager::SetColor(
          fmt::format("\n打怪{}加成 + {} %", what, Real(rate / perPercent)), ColorMySelf::Green);
  const std::string heading = "\n活动加成：";
  // The heading appears even without a bonus, followed by a grey line that says there is none.
  std::string text = lines.empty() ? heading + TextManager::SetColor("\n无", ColorMySelf::Dark)
                                   : TextManager::SetQualityColor(heading, Quality::White) + lines;
  // This flag doesn't depend on the rates, so its line can follow the bonuses as well as the note
  // that there are none.
  if (Player().eyunFlag == 1) text += TextManager::SetColor("\n厄运缠身", ColorMySelf::Dark);
  return text;
}

// Returns the first part of the hero's profile: his levels, his reputation and today's deeds.
std::string Identity(const CharacterData& hero) {
  using enum ColorMySelf;
  // Each of these three lookups can return null for a level without a row. The lines below then
  // show 0 or an empty name instead of reading through the pointer.
  const UpGradeData* level = Tables().upGradeData.Find(hero.lv);
  const XiuweiData* insight = Tables().xiuweiData.Find(Player().level);
  const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
  // Only full years count, because the conversion to int drops the rest: 2.9 years show as 2.
  const int years = (Main::_instance->GetGameServerTime() - Player().chushengTime) / secondsPerYear;
  constexpr int large = 26;
  std::string text = TextManager::SetQualityColor(
      TextManager::SetSize(fmt::format("{}级 {}", hero.lv, Player().playerName), large),
      Quality::Blue);
  text += Plain("修炼", fmt::format("{}年", years), White);
  text += Plain(
      "经验",
      fmt::format("{}/{} [封印等级：{}]", hero.exp, level ? level->upExp : 0, Player().worldLevel),
      White);
  text += Plain("阅历", insight ? insight->name : "", White);
  text += Plain("境界", realm ? realm->name : "", White);
  text += Plain("侠义值", std::to_string(Player().xiayiValue), White);
  text += Reputation();
  text += Plain("文采值", std::to_string(Player().wencaiValue), White);
  text += Plain("战斗力", std::to_string(Player().power), White);
  text += Plain("今日杀怪数", std::to_string(Player().todayDaguaiNum), Dark);
  // A time below 1 leaves out the whole line, unlike the count of monsters above, which shows even
  // a 0.
  if (Player().PlayerDayTime >= 1)
    text += Plain("今日在线", ToolManager::GetCommonTimeStateStr(Player().PlayerDayTime), Dark);
  text += OfToday("今日熔红数", Player().todayRedEquipNum, Player().DAYMAXREDNUM);
  text += OfToday("今日分解红装获得太元魂晶数", Player().DAYTAIYUANNUM, Player().DAYMAXTAIYUANNUM);
  return text + EventBonuses();
}

// Returns the lines with the basic attributes, and what each of them improves.
std::string Attributes(const BattleProperty& stats) {
  // Puts the value in white and the effect behind it in small letters and square brackets.
  const auto line = [](const char* label, double value, const std::string& effect) {
    return Line(label, Real(value)) + " " + TextManager::SetSize("[" + effect + "]", smallText);
  };
  std::string text = Heading("一级属性");
  text += line("臂力", stats._str, "提升攻击和暴击率");
  text += line("内息", stats._int, "提升真元上限");
  text += line("身法", stats._agi, "提升速度和闪避率");
  text += line("体魄", stats._con, "提升气血上限");
  text += line("经脉", stats._jingm, "提升防御和抗暴率");
  text += line("罡气", stats._gangq, "提升化解率和化解值");
  // The division turns luck straight into percent, since luckPerPercent is the luck that makes one
  // percent. So the result goes through Real and not through Percent, which would divide by ten
  // again.
  text += line("福缘", stats._lucky, "提升掉宝率" + Real(stats._lucky / luckPerPercent) + "%");
  // The line above shows his present luck. For loot, the highest that he ever had counts.
  const std::string note = TextManager::SetSize("(按照最大福缘生效)", smallText);
  return text + TextManager::SetQualityColor(
                    fmt::format("\n最大福缘记录：{}{}", Player().maxLucky, note), Quality::Red);
}

// Returns the lines with the attributes that count in fights, in four chapters.
std::string CombatValues(const BattleProperty& stats) {
  using Lines = std::initializer_list<std::pair<const char*, std::string>>;
  // The entries of an initializer list live only until the end of the call, so the lambda copies
  // everything into its text and keeps no reference to them.
  const auto chapter = [](const char* heading, const Lines& lines) {
    std::string text = Heading(heading);
    for (const auto& [label, value] : lines) text += Line(label, value);
    return text;
  };
  return chapter("控制能力", {{"眩晕能力", Real(stats._xuanyunValue)},
                              {"虚弱能力", Real(stats._xuruoValue)},
                              {"魅惑能力", Real(stats._meihuoValue)},
                              {"昏睡能力", Real(stats._hunshuiValue)},
                              {"禁法能力", Real(stats._jinfaValue)}}) +
         chapter("角色抗性", {{"眩晕抗性", Real(stats._xuanyunKangxing)},
                              {"虚弱抗性", Real(stats._xuruoKangxing)},
                              {"魅惑抗性", Real(stats._meihuoKangxing)},
                              {"昏睡抗性", Real(stats._hunshuiKangxing)},
                              {"禁法抗性", Real(stats._jinfaKangxing)}}) +
         chapter("基础属性", {{"攻击", Truncated(stats._atkMin) + "-" + Truncated(stats._atkMax)},
                              {"防御", Truncated(stats._crdt)},
                              {"气血", Truncated(stats._hpMax)},
                              {"真元", Truncated(stats._magicMax)},
                              {"仙元力", Truncated(stats.xianyuanliMax)},
                              {"速度", Real(stats._speed)},
                              {"命中等级", Rounded(stats._final_HitRate)},
                              {"闪避等级", Rounded(stats._final_DodgeRate)},
                              {"暴击等级", Rounded(stats._final_CriteRate)},
                              {"抗暴等级", Rounded(stats._final_ToughRate)}}) +
         chapter("高级属性", {{"爆伤增加", Percent(stats._critDamageUp)},
                              {"爆伤减免", Percent(stats._critDamageDown)},
                              {"穿透", Percent(stats._damageDeepen)},
                              {"免伤", Percent(stats._physicalDamageDown)},
                              {"化解率", Percent(stats._final_BlockRate)},
                              {"化解值", Real(stats._blockValue)},
                              {"吸血", Real(stats._suckBlood)},
                              {"气血回复", Real(stats._relife)},
                              {"击杀气血回复", Real(stats._killRelife)},
                              {"击中气血回复", Real(stats._hitRelife)},
                              {"真元回复", Real(stats._reMagic)},
                              {"击杀真元回复", Real(stats._killRemagic)},
                              {"击中真元回复", Real(stats._hitRemagic)},
                              {"仙元力回复", Real(stats.reXianYuan)}});
}

// Returns a line with a bonus of the whole party, and the shares of the hero and of his partners.
std::string PartyBonus(const char* label, const BattleProperty& hero,
                       float BattleProperty::*bonus) {
  // The pointer to a member lets one function add up whichever bonus the caller names. With 120
  // for the hero and 30 and 50 for the partners, the line shows 20%, with shares of 12% and 8%.
  float partners = 0;
  // Either partner can be missing, and then adds nothing to the sum.
  for (const auto& partner : {Player().character02, Player().character03})
    if (partner) partners += partner->battleProperty.*bonus;
  const std::string shares =
      fmt::format("[主角:{} 道侣:{}]", Percent(hero.*bonus), Percent(partners));
  return Line(label, Percent(hero.*bonus + partners)) +
         TextManager::SetSize(TextManager::SetQualityColor(shares, Quality::Green), smallText);
}

// Returns a line in small letters, or an empty text if the player doesn't have this bonus.
std::string SmallBonus(int quality, const char* label, int value, const char* unit) {
  // Only 0 hides the line; a negative value would still be shown.
  if (value == 0) return "";
  const std::string text = fmt::format("{}：{}{}", label, value, unit);
  return "\n" + TextManager::SetSize(TextManager::SetQualityColor(text, quality), smallText);
}

// Returns the lines with the bonuses to what the player gains.
std::string Bonuses(const BattleProperty& hero) {
  // Here the division is between integers and drops the tenths: 125 becomes 12, and a total below
  // 10 becomes 0, for which SmallBonus returns no line.
  constexpr int perPercent = 10;  // the total bonuses are in thousandths
  // The two party lines always appear, while the small ones below vanish at 0. Of those, only the
  // two totals are divided; the others are printed as they are stored.
  return PartyBonus("经验加成", hero, &BattleProperty::_expUp) +
         PartyBonus("金钱加成", hero, &BattleProperty::_coinUp) +
         SmallBonus(Quality::Violet, "经验最终总加成", Player().expTotalUp / perPercent, "%") +
         SmallBonus(Quality::Violet, "金钱最终总加成", Player().coinTotalUp / perPercent, "%") +
         SmallBonus(Quality::Orange, "修为增加", Player().xiuweiAdd, "") +
         SmallBonus(Quality::Orange, "潜修室炼丹产出提升", Player().liandaoProUp, "%") +
         SmallBonus(Quality::Orange, "潜修室打坐效果提升", Player().dazuoProUp, "%");
}

// Returns the lines with the hero's attack and defence for each of the five elements.
std::string Elements(const BattleProperty& stats) {
  const std::tuple<const char*, float, float> elements[] = {
      {"金", stats.wuxingAtk_jin, stats.wuxingDef_jin},
      {"木", stats.wuxingAtk_mu, stats.wuxingDef_mu},
      {"水", stats.wuxingAtk_shui, stats.wuxingDef_shui},
      {"火", stats.wuxingAtk_huo, stats.wuxingDef_huo},
      {"土", stats.wuxingAtk_tu, stats.wuxingDef_tu}};
  std::string text = Heading("五行属性");
  // Defence follows attack in each tuple, and both lose their decimals.
  for (const auto& [name, attack, defence] : elements)
    text += fmt::format("\n{}属性：攻击{}，防御{}", name, Truncated(attack), Truncated(defence));
  return text;
}

// Returns the lines with the privileges that the player has for fights, such as quicker ones.
std::string Privileges() {
  std::string text = Heading("被动技能");
  if (Player().tiaozhanTequan == 1) text += "\n连续战斗-挑战：可以一直连续挑战挑战类玩法直到失败";
  if (Player().bosstequan == 1)
    text += "\n连续战斗-个人boss：可以一直连续挑战个人Boss类玩法直到失败";
  if (Player().addSpeed == 1) text += "\n身随心动：战斗速度+1";
  // This line has no condition, so the chapter is never empty, even for a player without
  // privileges.
  text += fmt::format("\n战斗回合增加：{}", Player().addHuihe);
  if (Player().kuaisuTiaozhanTequan == 1)
    text += "\n快速挑战：挑战类玩法战斗速度可以跟副本一样快速";
  return text;
}

// The window with all attributes of the main character, in one long text.
class ProInfo final : public SinglePanel<ProInfo> {
 public:
  void Show() override {
    SinglePanel::Show();
    // Scrolling belongs to the opening of the window and not to UpdateShow, so that a mere refresh
    // doesn't send the reader back to the top.
    view.ScrollToTop();
  }
  void UpdateShow() override {
    const CharacterData* hero = Player().character01.get();
    // Without a hero the text and both pictures stay as they were.
    if (!hero) return;
    const BattleProperty& stats = hero->battleProperty;
    // Identity comes first because it alone starts without a line break. Bonuses has no heading of
    // its own, so its lines continue the chapter that CombatValues ends with.
    proText.SetText(Identity(*hero) + Attributes(stats) + CombatValues(stats) + Bonuses(stats) +
                    Elements(stats) + Privileges());
    // The terrace follows the player's realm and the figure his worn costume, so both are set
    // again on each refresh.
    terrace.SetPicture("framed " + Portrait::TerraceOf(Player().jingjieLevel));
    figure.SetPicture(Portrait::OfPlayer());
  }
  // Nothing calls this yet.
  static std::string GetDanYaoStr() {
    return Heading("丹药信息") + "\n" + InquireElixirPanel::TakenElixirs();
  }

 private:
  Group view{this, "Scroll View/Viewport"};
  Label proText{this, "Scroll View/Viewport/proText"};
  Image terrace{this, "Scroll View/Viewport/hero/terrace"};  // the place where he stands
  Image figure{this, "Scroll View/Viewport/hero/figure"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

}  // namespace

// The first name is the key for MyLauncher, so code that opens the window has to use exactly this
// spelling.
void RegisterProInfo() {
  MyLauncher::Add<ProInfo>("ProInfoBg", "详细属性");
}
