/*
 * Checks how a player's segments are decided and what of them outlives a restart, both for names
 * told by the segmentation service and for conditions evaluated by the game. The fixture adds the
 * segments manager to the meta game, makes segments that everybody fulfils, and asks the
 * conditional resolver whether the player is in one. The tests change the service's answer or a
 * segment's conditions, restart, and look at what remained.
 */
#include "analytics/PlayerSegmentsManager.h"
#include "content/data/conditions/PlayerConditions.h"
#include "engine/Files.h"
#include "foundation/MoravelSettings.h"
#include "state/conditions/DataConditionalResolver.h"
#include "state/environment/EnvironmentModel.h"
#include "support/StoreGame.h"

namespace mirrowen {
namespace {

class PlayerSegmentsTest : public MetaGame {
 protected:
  void makeManagers() override {
    MetaGame::makeManagers();
    const auto settings = make<MoravelSettings>();
    Injection::Map<MoravelSettings>(settings);
    // The result of readFile is used without a check, so environments.json must lie in the assets
    // folder.
    Injection::Map<EnvironmentModel>(make<EnvironmentModel>(
        Json::parse(*readFile(programPath("assets") / "environments.json")), *settings));
    segments = add<PlayerSegmentsManager>();
  }
  // Everybody belongs to it.
  template <class T>
  Ref<T> everybody(const char* id) {
    // An AnyOf group with nothing in it holds for nobody, so a NoneOf row around it holds for
    // everybody.
    const auto nothing = make<GroupCondition>(), row = make<GroupCondition>();
    nothing->m_logic = ConditionLogic::AnyOf;
    row->m_logic = ConditionLogic::NoneOf;
    row->m_conditions = {nothing};
    const auto segment = make<T>();
    segment->m_Id = segment->m_segmentId = id;
    segment->m_Guid = Guid::unique();
    segment->m_conditions = {row};
    CMS::settings()->m_segmentDefinitions->Add(segment);
    return segment;
  }
  static bool holds(AbstractPlayerSegmentDefinition& segment, SegmentConditionLogic logic) {
    SegmentCondition condition;
    condition.m_segment.setValue(&segment);
    condition.m_logic = logic;
    return DataConditionalResolver::Instance().Resolve(condition);
  }

  PlayerSegmentsManager* segments = nullptr;
};

// The requests return null, and the answer is whatever stands in told. No value means that there
// is no answer, whereas an empty list is an answer: the player is in no segment.
struct Segmentation : Object, ISegmentationService {
  Request<std::vector<SegmentData>> RefreshSegments() override { return nullptr; }
  const std::optional<std::vector<SegmentData>>& GetSegments() const override { return told; }
  Request<bool> UpdateTraits(const PlayerTraits&) override { return nullptr; }

  std::optional<std::vector<SegmentData>> told;
};

TEST_F(PlayerSegmentsTest, TheBackendsNamesStayUntilItNamesNoneAnyMore) {
  const auto backend = make<Segmentation>();
  services->segmentation = backend.get();
  // Returns a copy of the names, taken after the new start, so later restarts don't change what
  // was compared.
  const auto namesAtNextStart = [this] {
    endMeta();
    startMeta();
    return player->segmentation.segments;
  };
  const std::set<std::string> decorators{"Likes Decorating"};
  backend->told = {SegmentData{"decorators", "Likes Decorating"}};
  EXPECT_EQ(namesAtNextStart(), decorators);
  backend->told.reset();  // it can't be asked
  EXPECT_EQ(namesAtNextStart(), decorators);
  // Unlike the missing answer above, an empty list is an answer and takes the old names away.
  backend->told.emplace();
  EXPECT_TRUE(namesAtNextStart().empty());
}

TEST_F(PlayerSegmentsTest, APlayerStaysWhileTheConditionsHoldWhateverTheBackendSays) {
  const auto backend = make<Segmentation>();
  backend->told.emplace();
  services->segmentation = backend.get();
  FakePlayerData data;
  // Excludes payers by name, yet the player is expected to be in it below, so this entry must have
  // no say here.
  data.values[PlayerDataKeys::QA_SegmentsExclude.ToString()] = R"(["payers"])";  // for testers alone
  services->playerData = &data;
  const auto payers = everybody<ClientSegmentDefinition>("payers");
  const auto unclear = everybody<ClientSegmentDefinition>("unclear");
  // A segment without conditions isn't fulfilled by everybody but by nobody.
  unclear->m_conditions.clear();
  const auto isIn = [&](AbstractPlayerSegmentDefinition& segment) {
    return holds(segment, SegmentConditionLogic::UserIsAssigned);
  };
  restart();
  segments->EvaluateConditions();
  EXPECT_TRUE(isIn(*payers));
  EXPECT_FALSE(isIn(*unclear));
  // Nothing is evaluated between this restart and the check, so the membership must come from what
  // was kept.
  restart();
  EXPECT_TRUE(isIn(*payers)) << "before anything is looked at";
  payers->m_conditions.clear();
  segments->EvaluateConditions();
  restart();
  EXPECT_TRUE(holds(*payers, SegmentConditionLogic::UserIsNotAssigned));
}

TEST_F(PlayerSegmentsTest, OnlyKindsThatSayWhoDecidesCount) {
  const auto known = everybody<ClientSegmentDefinition>("known");
  const auto unclear = everybody<AbstractConditionalSegmentDefinition>("unclear");
  endMeta();
  startMeta();
  segments->EvaluateConditions();
  EXPECT_TRUE(holds(*known, SegmentConditionLogic::UserIsAssigned));
  // Both questions are answered with no: where the kind doesn't say who decides, the player is
  // neither in the segment nor known to be outside it.
  EXPECT_FALSE(holds(*unclear, SegmentConditionLogic::UserIsAssigned));
  EXPECT_FALSE(holds(*unclear, SegmentConditionLogic::UserIsNotAssigned));
}

}  // namespace
}  // namespace mirrowen
