/*
 * Keeps one GameFeature for each id and works out which are on. Loading gives features their
 * definitions, ties children to parents, sorts, reads the backend's title data and then evaluates
 * the conditions; the title data must come first, as the evaluation looks at the overrides. A
 * feature that turns tells its own listeners during the evaluation. The model's event and the
 * ConditionUpdater follow once the whole list is settled.
 */
#include "state/features/FeatureModel.h"

#include <algorithm>

#include "content/data/shared/FeatureDefinition.h"
#include "content/framework/VeskTable.h"
#include "delivery/IPackageDownloadManager.h"
#include "engine/Console.h"
#include "engine/Unicode.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/ITitleDataService.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

bool FeatureModel::IsFeatureActive(const GameFeatureId& featureId) {
  const auto& features = Injection::Need<FeatureModel>().m_featureMap;
  // Looked up with find, so that asking about an unknown id adds no feature.
  const auto found = features.find(featureId);
  return found != features.end() && found->second->IsActive();
}

bool FeatureModel::IsFeatureActive(const FeatureDefinition* definition) {
  if (definition) return IsFeatureActive(definition->id());
  Log::Error("FeatureModel: Passing in null feature definition for IsFeatureActive.");
  return false;
}

GameFeature* FeatureModel::GetFeature(const GameFeatureId& featureId) {
  return featureId.empty() ? nullptr : &Injection::Need<FeatureModel>().findOrAdd(featureId);
}

GameFeature& FeatureModel::findOrAdd(const GameFeatureId& featureId) {
  // A reference to the map's own slot, so filling it registers the new feature as well. The
  // pointer survives growth and sorting of m_allFeatures, since these move the Refs and not the
  // features.
  GameFeature*& feature = m_featureMap[featureId];
  if (!feature) feature = m_allFeatures.emplace_back(make<GameFeature>(featureId)).get();
  return *feature;
}

std::vector<GameFeature*> FeatureModel::GetAllFeatures() const {
  std::vector<GameFeature*> features;
  for (const Ref<GameFeature>& feature : m_allFeatures) features.push_back(feature.get());
  return features;
}

void FeatureModel::LoadFeatures(const VeskTable<FeatureDefinition>& definitions) {
  std::vector<Ref<FeatureDefinition>> rows;
  for (FeatureDefinition& definition : definitions) rows.emplace_back(&definition);
  LoadFeatures(rows);
}

void FeatureModel::LoadFeatures(const std::vector<Ref<FeatureDefinition>>& definitions) {
  std::unordered_set<std::string> loaded;
  for (const Ref<FeatureDefinition>& definition : definitions) {
    // Of two rows with one id the first stays and the second is reported.
    if (loaded.insert(definition->id()).second) {
      findOrAdd(definition->id()).SetDefinition(definition);
    } else {
      Log::Error("There are two features with the id " + definition->id());
    }
  }
  // A second pass, because a parent's row may come after its child's. Features from earlier loads
  // are walked too; tying the same pair again changes nothing.
  for (const GameFeature* feature : GetAllFeatures()) {
    const FeatureDefinition* parent =
        feature->definition() ? feature->definition()->m_parentFeature.value() : nullptr;
    // A parent that the model doesn't know is not made up here; the feature keeps the place it
    // has.
    if (!parent || !m_featureMap.contains(parent->id())) continue;
    if (!findOrAdd(parent->id()).AddChildFeature(findOrAdd(feature->id()))) {
      Log::Error("The feature " + feature->id() + " is among its own parents");
    }
  }
  sortFeatures(loaded);
  UpdateTitleData();
}

// Reports list them in this order: those of the content, what belongs to another behind the rest, then those
// that only code has asked for.
void FeatureModel::sortFeatures(const std::unordered_set<std::string>& loaded) {
  const auto place = [&](const Ref<GameFeature>& feature) {
    if (!loaded.contains(feature->id())) return std::pair(2, std::string());
    const GameFeature* parent = feature->parentFeature();
    return parent ? std::pair(1, parent->id()) : std::pair(0, feature->id());
  };
  // Pairs compare by number first, then by text. With A, B and a child of A, the keys are (0, A),
  // (0, B) and (1, A), which gives A, B, child. Children of one parent share a key and keep their
  // order, as do the rest at 2, because the sort is stable.
  std::ranges::stable_sort(m_allFeatures, {}, place);
}

void FeatureModel::UpdateTitleData() {
  readTitleData();
  EvaluateConditions();
}

void FeatureModel::readTitleData() {
  const auto* titleData = Injection::Get<ITitleDataProvider>();
  // No title data leaves earlier overrides in force, rather than clearing them.
  if (!titleData || titleData->GetAllTitleData().empty()) return;
  std::unordered_map<const GameFeature*, std::optional<bool>> overrides;
  constexpr std::string_view prefix = "feature_";
  for (const auto& [key, text] : titleData->GetAllTitleData()) {
    if (!key.starts_with(prefix)) continue;
    const size_t from = text.find_first_not_of(" \t\r\n");
    // Trims and lowers the text. For " True" and a line break, from is 1 and the last character
    // that counts is at 4, so four characters are taken: "true".
    const std::string value =
        from == text.npos ? "" : lowerCase(text.substr(from, text.find_last_not_of(" \t\r\n") + 1 - from));
    // Ids that content lacks get a feature here too, so an override can arrive before the
    // definition.
    std::optional<bool>& isEnabled = overrides[&findOrAdd(key.substr(prefix.size()))];
    // Any other text leaves the override empty, and content decides.
    if (value == "true" || value == "false") isEnabled = value == "true";
  }
  // Features without a key get an empty override from the map, which takes back one that the
  // backend no longer sends.
  for (const Ref<GameFeature>& feature : m_allFeatures)
    feature->SetRemoteActivationOverride(overrides[feature.get()]);
}

// An override can't turn on a feature without a definition. An empty start list holds at once,
// while an empty end list must not, hence ResolveNotEmpty. When both lists hold, the end wins.
static bool isDue(const GameFeature& feature) {
  const FeatureDefinition* definition = feature.definition();
  if (!definition || !feature.IsEnabled()) return false;
  DataConditionalResolver& resolver = DataConditionalResolver::Instance();
  return resolver.Resolve(definition->m_startConditions, ResolveLogic::All) &&
         !resolver.ResolveNotEmpty(definition->m_endConditions, ResolveLogic::All);
}

void FeatureModel::EvaluateConditions() {
  // Whoever hears of a change may ask again.
  if (std::exchange(m_isEvaluating, true)) return;
  // Walks a copy, since a listener told by SetActive may ask for a new feature and so grow
  // m_allFeatures.
  for (GameFeature* feature : GetAllFeatures()) {
    bool isActive = false;  // also when its conditions can't be answered
    Console::guard([&] { isActive = isDue(*feature); });
    feature->SetActive(isActive);
  }
  // Cleared before the model's event, so that its listeners can start a full evaluation of their
  // own.
  m_isEvaluating = false;
  std::vector<GameFeature*> active = GetAllFeatures();
  // Filtered after the whole pass, as IsActive also depends on parents, which may have turned
  // later than their children.
  std::erase_if(active, [](const GameFeature* feature) { return !feature->IsActive(); });
  // The new list is stored before anybody is told, so a nested evaluation compares with it. Order
  // counts: the same features sorted differently are a change too.
  if (std::exchange(m_activeFeatures, active) == active) return;
  onFeatureActivationChanged.tell();
  if (auto* conditions = Injection::Get<ConditionUpdater>()) conditions->EvaluateFeatureFlagUpdaters();
}

// Where nothing is downloaded, all is there.
bool IsMissingAssets(const IFeaturePackageDependentItem& item) {
  const auto* downloads = Injection::Get<IPackageDownloadManager>();
  return downloads && downloads->IsItemMissingAssets(item);
}

bool IsPendingAssetDownload(const IFeaturePackageDependentItem& item) {
  const auto* downloads = Injection::Get<IPackageDownloadManager>();
  return downloads && downloads->IsItemPendingAssetDownload(item);
}

bool RequireAssets(const IFeaturePackageDependentItem& item) {
  auto* downloads = Injection::Get<IPackageDownloadManager>();
  // Without a download manager the caller goes on at once, instead of waiting for a download that
  // nobody would start.
  return !downloads || downloads->RequireItem(item);
}

}  // namespace mirrowen
