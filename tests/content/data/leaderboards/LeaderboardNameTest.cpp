/*
 * Checks how leaderboard names are built from sections, prefixes and suffixes. The helpers wrap a
 * list of options into a section that is sure to be used, so chance matters only where a list has
 * several options. Names made in one test share a scope, which remembers the prefixes already
 * given.
 */
#include <gtest/gtest.h>

#include "content/data/leaderboards/LeaderboardNameDefinitions.h"
#include "engine/Random.h"

namespace mirrowen {
namespace {

class LeaderboardNameTest : public testing::Test {
 protected:
  using Sections = std::vector<Ref<LeaderboardGeneratedNameSection>>;

  static Ref<LeaderboardRandomizedNameDefinition> oneOf(std::vector<std::string> options) {
    auto names = make<LeaderboardRandomizedNameDefinition>();
    names->m_nameOptions = std::move(options);
    return names;
  }

  static Sections from(const Ref<AbstractLeaderboardNameDefinition>& provider) {
    auto element = make<LeaderboardGeneratedNameElement>();
    element->m_weight = 1;
    element->m_nameProvider.setValue(provider.get());
    auto section = make<LeaderboardGeneratedNameSection>();
    // A chance of 1 and a single element leave nothing to luck, so the result rests on the
    // provider alone.
    section->m_chance = 1;
    section->m_elements = {element};
    return {section};
  }

  std::string generate() { return m_name->GenerateName(m_scope, {}); }

  // The fixed seed makes runs repeatable. It has to stand before m_scope, which is initialised
  // from it.
  Random m_random{7};
  LeaderboardNameGenerationScope m_scope{m_random, {}, {}};
  const Ref<LeaderboardGeneratedNameDefinition> m_name = make<LeaderboardGeneratedNameDefinition>();
};

}  // namespace

TEST_F(LeaderboardNameTest, TakesPrefixAndSuffixWhereTheyFit) {
  m_name->m_prefix = from(oneOf({"Sir"}));
  m_name->m_suffix = from(oneOf({"Junior"}));
  EXPECT_EQ(generate(), "") << "nothing stands in the middle";
  m_name->m_sections = from(oneOf({"Fjörd"}));
  // SirFjörd has 8 letters and Junior would make it 14, so a limit of 10 keeps the prefix and
  // drops the suffix.
  m_name->m_maxLength = 10;
  EXPECT_EQ(generate(), "SirFjörd");
  // The call above used up Sir; without clearing, the next name would have to go without it.
  m_scope.usedPrefixes.clear();
  // Zero means no limit, so the suffix fits now.
  m_name->m_maxLength = 0;
  EXPECT_EQ(generate(), "SirFjördJunior");
}

TEST_F(LeaderboardNameTest, GivesNoPrefixTwiceInOneLeaderboard) {
  m_name->m_prefix = from(oneOf({"Sir", "Old"}));
  m_name->m_sections = from(oneOf({"Tom"}));
  std::vector<std::string> names = {generate(), generate(), generate()};
  // Two prefixes serve three names, so one stays bare. Sorting keeps the test from depending on
  // which prefix was drawn first.
  std::sort(names.begin(), names.end());
  EXPECT_EQ(names, (std::vector<std::string>{"OldTom", "SirTom", "Tom"}));
}

TEST_F(LeaderboardNameTest, ChangesLetters) {
  m_name->m_sections = from(oneOf({"Sasha"}));
  auto digits = make<NameGenerationDigitsProcessor>();
  // With each chance at 1 no letter is spared: S and s become 5, a becomes 4, and h, which has no
  // digit here, is raised to H.
  digits->m_chance = digits->m_chanceA = digits->m_chanceS5 = digits->m_chanceSD = 1;
  auto capitals = make<NameGenerationCapitalisationProcessor>();
  capitals->m_chance = 1;
  capitals->m_uppercaseWeight = 1;
  m_name->m_sections[0]->m_processors = {digits, capitals};
  EXPECT_EQ(generate(), "545H4");
}

TEST_F(LeaderboardNameTest, EndsWhereDefinitionsNameEachOther) {
  const auto other = make<LeaderboardGeneratedNameDefinition>();
  // Each definition asks the other for a name, so generating has to break off by itself. The test
  // wants an end and some text, but not a certain one.
  m_name->m_sections = from(other);
  other->m_sections = from(m_name);
  other->m_suffix = from(oneOf({"!"}));
  EXPECT_FALSE(generate().empty());
  other->m_sections.clear();  // they own each other here
}

}  // namespace mirrowen
