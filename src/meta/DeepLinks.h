#pragma once

#include <map>
#include <optional>
#include <string>

#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class GiftLinkDefinition;

// A link as "mirrowen://popup/open?id=store": an action, what of it is wanted, and values by their keys.
struct DeepLinkData {
  std::string mainAction, subAction;
  std::map<std::string, std::string> parameters;

  // Empty for one that isn't there.
  std::string parameter(const std::string& key) const;
};

// Leads to a place in this game, whatever else may be wrong with it.
bool IsDeepLink(const std::string& uri);
// Nothing, with an error in the log, for what is no link of this kind.
std::optional<DeepLinkData> ParseDeepLink(const std::string& uri);
// For whoever shares one.
std::string MakeDeepLink(const std::string& action,
                         const std::string& subAction,
                         const std::string& parameter,
                         const std::string& value);

// Links that open the game at a place, or bring a gift: those with which it was started, those that are
// opened while it runs, and those by which players came to it. The last one waits for a quiet moment, and a
// gift for the next run, if need be. A new action takes a line in DeepLinks.cpp.
class DeepLinkManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void Destroy() override;

  void HandleDeepLink(std::string uri);

 private:
  bool mayAsk() const;
  void waitForTurn();
  void OnDeepLinkPromiseReady();
  void openPopup(const DeepLinkData& link);
  void claimGift(const DeepLinkData& link);
  void checkGift(const GiftLinkDefinition& link);
  void askAgain(GiftLinkDefinition& gift);

  bool m_isGiftAskedFor = false;
  std::string m_promisedDeepLinkUri;
};

}  // namespace mirrowen
