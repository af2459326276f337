/*
 * Makes up names for leaderboard opponents. A definition either picks one text from a list or
 * joins sections, each of which draws an element by weight, asks that element's own definition for
 * a text and runs it through its processors. One scope travels through the nested calls with the
 * random source, the depth and the prefixes and suffixes already used, so the same scope has to
 * serve all opponents of a leaderboard.
 */
#include "content/data/leaderboards/LeaderboardNameDefinitions.h"

#include <algorithm>

#include "content/framework/Fields.h"
#include "engine/Random.h"
#include "engine/Unicode.h"
#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"

namespace mirrowen {

MIRROWEN_FIELDS(AbstractLeaderboardNameDefinition)

MIRROWEN_FIELDS(LeaderboardRandomizedNameDefinition, FIELD(1, m_nameOptions))

MIRROWEN_FIELDS(LeaderboardGeneratedNameDefinition,
                FIELD(4, m_maxLength),
                FIELD(2, m_prefix),
                FIELD(1, m_sections),
                FIELD(3, m_suffix))

MIRROWEN_UNION(AbstractLeaderboardNameDefinitionInheritance,
               {&AbstractLeaderboardNameDefinition::Record, 0},
               {&LeaderboardRandomizedNameDefinition::Record, 1},
               {&LeaderboardGeneratedNameDefinition::Record, 2})

MIRROWEN_FIELDS(LeaderboardGeneratedNameElement, FIELD(0, m_weight), FIELD(1, m_nameProvider))

MIRROWEN_FIELDS(AbstractNameGenerationPostProcessor, FIELD(0, m_chance))

MIRROWEN_FIELDS(NameGenerationCapitalisationProcessor,
                FIELD(1, m_normalWeight),
                FIELD(2, m_uppercaseWeight),
                FIELD(3, m_lowercaseWeight),
                FIELD(4, m_randomCaseWeight))

MIRROWEN_FIELDS(NameGenerationDigitsProcessor,
                FIELD(1, m_chanceA),
                FIELD(2, m_chanceE),
                FIELD(3, m_chanceO),
                FIELD(4, m_chanceT),
                FIELD(5, m_chanceS5),
                FIELD(6, m_chanceSD))

MIRROWEN_UNION(AbstractNameGenerationPostProcessorInheritance,
               {&AbstractNameGenerationPostProcessor::Record, 0},
               {&NameGenerationCapitalisationProcessor::Record, 1},
               {&NameGenerationDigitsProcessor::Record, 2})

MIRROWEN_FIELDS(LeaderboardGeneratedNameSection,
                FIELD(0, m_chance),
                FIELD(1, m_elements),
                FIELD(2, m_processors).of(AbstractNameGenerationPostProcessorInheritance))

static constexpr int deepestNesting = 4;

// Takes one draw per call, whatever the chance, so an added or removed call moves the later draws
// of the same random source.
static bool happens(float chance, Random& random) { return random.unit() <= chance; }

// The index of one of the weights, or -1 when there is nothing to choose from.
static int pickByWeight(const std::vector<int32_t>& weights, Random& random) {
  // Summed in 64 bits, as large weights could overflow an int32_t. Negative weights count as 0
  // here and in the loop below, so both agree on the total.
  int64_t sum = 0;
  for (const int32_t weight : weights) sum += std::max(weight, 0);
  if (sum == 0) return -1;
  // The upper bound itself is not drawn, which lets the loop end inside the vector. Weights 1, 0,
  // 3 give a draw from 0 to 3: 0 leads to index 0, and 1 to 3 lead to index 2, as a weight of 0
  // cannot take `left` below zero.
  int32_t left = random.between(0, int32_t(std::min<int64_t>(sum, INT32_MAX)));
  for (int index = 0;; ++index) {
    left -= std::max(weights[size_t(index)], 0);
    if (left < 0) return index;
  }
}

std::string LeaderboardRandomizedNameDefinition::GenerateName(
    LeaderboardNameGenerationScope& scope, const std::vector<std::string>& exclusion) const {
  // A copy, so the definition keeps its full list for the next opponent. With everything excluded
  // the result is empty, and a section then contributes nothing.
  std::vector<std::string> options = m_nameOptions;
  for (const std::string& excluded : exclusion) {
    const auto option = std::ranges::find(options, excluded);
    if (option != options.end()) options.erase(option);
  }
  return options.empty() ? std::string() : options[size_t(scope.random.between(0, int32_t(options.size())))];
}

// The texts as their sources gave them, before any letter was changed, go into `raw`.
static std::string generateSections(const std::vector<Ref<LeaderboardGeneratedNameSection>>& sections,
                                    LeaderboardNameGenerationScope& scope,
                                    const std::vector<std::string>& exclusion,
                                    std::vector<std::string>& raw) {
  std::string name;
  for (const Ref<LeaderboardGeneratedNameSection>& section : sections) {
    // A chance of 1 or more skips the draw altogether, while the processors below draw even then.
    if (!section || (section->m_chance < 1 && !happens(section->m_chance, scope.random))) continue;
    std::vector<int32_t> weights;
    // A null element gets weight 0, which keeps the indices in step with m_elements and is never
    // picked, so the element at `picked` cannot be null.
    for (const auto& element : section->m_elements) weights.push_back(element ? element->m_weight : 0);
    const int picked = pickByWeight(weights, scope.random);
    const auto* provider = picked < 0 ? nullptr : section->m_elements[size_t(picked)]->m_nameProvider.value();
    std::string text = provider ? provider->GenerateName(scope, exclusion) : std::string();
    if (MoravelStringUtil::IsBlank(text)) continue;
    // Recorded before the processors run, because exclusions are compared with the options as
    // written: "Pro" turned into "PR0" would otherwise be offered again.
    raw.push_back(text);
    for (const Ref<AbstractNameGenerationPostProcessor>& processor : section->m_processors) {
      if (processor && happens(processor->m_chance, scope.random))
        text = processor->Process(text, scope.random);
    }
    name += text;
  }
  return name;
}

// Builds all three parts before it decides whether prefix and suffix fit, so these use up draws
// even when they are dropped. The exclusions handed in play no part here.
std::string LeaderboardGeneratedNameDefinition::GenerateName(LeaderboardNameGenerationScope& scope,
                                                             const std::vector<std::string>&) const {
  if (m_sections.empty()) return {};
  // Depth starts at 0, so four definitions can be nested and the fifth gives an empty text. This
  // also ends a chain of definitions that leads back to itself.
  if (scope.depth == deepestNesting) {
    Log::Error("The names of " + m_Id + " are nested too deeply");
    return {};
  }
  ++scope.depth;
  std::vector<std::string> rawPrefix, rawMiddle, rawSuffix;
  const std::string prefix = generateSections(m_prefix, scope, scope.usedPrefixes, rawPrefix);
  std::string name = generateSections(m_sections, scope, {}, rawMiddle);
  const std::string suffix = generateSections(m_suffix, scope, scope.usedSuffixes, rawSuffix);
  --scope.depth;

  // `name` is captured by reference, so the suffix is measured against the name with its prefix.
  // With a limit of 12, a name of 6 and a prefix of 4 make 10, and a suffix of 3 is then dropped.
  const auto fits = [&](const std::string& part) {
    return !MoravelStringUtil::IsBlank(part) &&
           (m_maxLength < 1 || utf16Length(part) + utf16Length(name) <= size_t(m_maxLength));
  };
  if (fits(prefix)) {
    name = prefix + name;
    // Marked as used only when it became part of a name; one that did not fit stays on offer to
    // later opponents.
    scope.usedPrefixes.insert(scope.usedPrefixes.end(), rawPrefix.begin(), rawPrefix.end());
  }
  if (fits(suffix)) {
    name += suffix;
    scope.usedSuffixes.insert(scope.usedSuffixes.end(), rawSuffix.begin(), rawSuffix.end());
  }
  return name;
}

std::string NameGenerationCapitalisationProcessor::Process(const std::string& input, Random& random) const {
  const int treatment =
      pickByWeight({m_normalWeight, m_uppercaseWeight, m_lowercaseWeight, m_randomCaseWeight}, random);
  // 0 is the normal treatment and -1 means that no weight was above 0; both leave the text as it
  // is.
  if (treatment <= 0) return input;
  std::u32string characters = charactersOf(input);
  for (char32_t& character : characters) {
    // Of the treatments left, 1 is upper case, 2 is lower case, and 3 draws anew for each
    // character.
    const bool isUpper = treatment == 1 || (treatment == 3 && !happens(0.5f, random));
    character = isUpper ? upperCase(character) : lowerCase(character);
  }
  return textOf(characters);
}

std::string NameGenerationDigitsProcessor::Process(const std::string& input, Random& random) const {
  const struct {
    char letter, replacement;
    float chance;
  } replacements[] = {
      {'a', '4', m_chanceA},
      {'e', '3', m_chanceE},
      {'o', '0', m_chanceO},
      {'t', '7', m_chanceT},
      {'s', '5', m_chanceS5},
      {'s', '$', m_chanceSD},
  };
  std::string text = input;
  for (char& character : text) {
    // A replaced character matches no further letter, so an s tries $ only after 5 has failed:
    // with both chances at 0.5, $ comes out about a quarter of the time.
    for (const auto& replacement : replacements) {
      // The second comparison catches the capital, 'A' for 'a'.
      const bool isLetter = character == replacement.letter || character == replacement.letter - 'a' + 'A';
      if (isLetter && happens(replacement.chance, random)) character = replacement.replacement;
    }
  }
  return text;
}

}  // namespace mirrowen
