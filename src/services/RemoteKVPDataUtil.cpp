/*
 * Sorts raw remote keys into those for this game and those to leave out, each with a reason.
 * Evaluate cuts a key at its underscores, lets the prefix checks drop or use up segments, and
 * joins the rest into the final key.
 */
#include "services/RemoteKVPDataUtil.h"

#include <unordered_set>

#include "engine/Regex.h"
#include "services/TitleDataPrefix.h"

namespace mirrowen {
namespace {

enum class MatchResult { None, Success, Skip };

MatchResult matchDisabled(std::string_view segment) {
  static const TitleDataPrefix disabled("disabled");
  return disabled.match(segment) ? MatchResult::Skip : MatchResult::None;
}

// A version may also stand without the name before it. The dots are any character: keys in use rely on it.
MatchResult matchVersionNumber(std::string_view segment) {
  static const TitleDataPrefix versionNumber("versionNumber");
  static const engine::Regex version("^([0-9]+).([0-9]+).([0-9]+)");
  // With a colon, the segment has to carry the name of the prefix; without one, the whole segment
  // is tried as a version.
  if (segment.find(':') != segment.npos) {
    const auto value = versionNumber.match(segment);
    if (!value) return MatchResult::None;
    segment = *value;
  }
  const auto number = version.find(segment);
  if (!number) return MatchResult::None;
  // Another version is a reason to skip, not merely no match.
  return *number == MIRROWEN_VERSION ? MatchResult::Success : MatchResult::Skip;
}

struct Prefix {
  MatchResult (*match)(std::string_view segment);
  const char* reason;
};
// In this order, a key that is both disabled and for another version is reported as disabled.
constexpr Prefix prefixes[] = {{matchDisabled, "Skipped due to prefix TitleDataDisabledPrefix"},
                               {matchVersionNumber, "Skipped due to prefix TitleDataVersionNumberPrefix"}};

// Takes out the segments that decide. Null, or why the key is not for this game.
const char* findReasonToSkip(std::vector<std::string_view>& segments) {
  for (const Prefix& prefix : prefixes) {
    for (auto segment = segments.begin(); segment != segments.end(); ++segment) {
      const MatchResult result = prefix.match(*segment);
      if (result == MatchResult::Skip) return prefix.reason;
      if (result == MatchResult::None) continue;
      // Erasing makes the iterator invalid, so the loop has to end here. Each prefix thus uses up
      // one segment at most, and a second version would stay in the key.
      segments.erase(segment);
      break;
    }
  }
  return nullptr;
}

}  // namespace

RemoteKVPDataUtil::Evaluation RemoteKVPDataUtil::Evaluate(const std::vector<std::string>& rawKeys) {
  Evaluation result;
  std::unordered_set<std::string> names;
  for (const std::string& rawKey : rawKeys) {
    std::vector<std::string_view> segments;
    std::string_view name = rawKey;
    // "a_b_c" gives the segments "a" and "b" and the name "c". The name itself isn't checked for
    // prefixes. The views point into rawKey, which outlives them.
    for (size_t end; (end = name.find('_')) != name.npos; name.remove_prefix(end + 1)) {
      segments.push_back(name.substr(0, end));
    }
    if (const char* reason = findReasonToSkip(segments)) {
      result.rejectedKeys.emplace_back(rawKey, reason);
      continue;
    }
    std::string key;
    for (std::string_view segment : segments) key.append(segment) += '_';
    key += name;
    // The first raw key to give a name keeps it; later ones with the same result are rejected, so
    // the order of the input decides.
    if (names.insert(key).second) {
      result.acceptedKeys.push_back({rawKey, std::move(key)});
    } else {
      result.rejectedKeys.emplace_back(rawKey, "Key has been overwritten.");
    }
  }
  return result;
}

}  // namespace mirrowen
