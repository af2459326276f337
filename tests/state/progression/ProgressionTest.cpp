/*
 * Checks how a ProgressionEvaluator turns content into timelines of nodes, keeps those nodes over
 * a rebuild, and starts and ends responders as steps are completed. Small definitions stand for
 * content, and a type index says which node or responder is made for which definition. RebuildAll
 * has to run after the content is set, since it makes the nodes that tests look up. From then on a
 * test moves a stub path by hand, whose events reach the responders and the other timelines.
 */
#include <gtest/gtest.h>

#include "content/data/story/ProgressionResponders.h"
#include "state/progression/ProgressionEvaluator.h"
#include "state/progression/ProgressionFrameworkItemIndex.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

// Fills the whole guid with one character, so names with the same first letter get the same guid.
Guid guidOf(char digit) {
  Guid guid;
  guid.bytes.fill(uint8_t(digit));
  return guid;
}

struct Definition : Object, IProgressionDefinition {
  // Reads this->name, because the parameter of the same name has already been moved from.
  explicit Definition(std::string name) : name(std::move(name)) { ownGuid = guidOf(this->name[0]); }
  const Guid& guid() const override { return ownGuid; }
  const std::string& id() const override { return name; }
  std::vector<IProgressionDefinition*> GetChildren() const override { return {items.begin(), items.end()}; }
  std::vector<ProgressionNodeStateCondition> stateConditions() const override { return conditions; }

  std::string name;
  Guid ownGuid;
  std::vector<IProgressionDefinition*> items;
  std::vector<ProgressionNodeStateCondition> conditions;
  std::vector<ProgressionResponderDefinition*> responders;
};

// An item known by its place alone.
struct Item : Definition, IProgressionItemTemporaryGuid {
  using Definition::Definition;
  // Hides the guid made from the name, so an Item is known by the one that GetGuidFromSource
  // writes into temporaryGuid.
  const Guid& guid() const override { return temporaryGuid; }
};

// The cast holds because the fixture's type index makes a Day for a Definition and for no other
// kind of content.
struct Day : ProgressionNode {
  std::vector<ProgressionResponderDefinition*> responderDefinitions() const override {
    return static_cast<const Definition&>(*definition).responders;
  }
};
struct Task : ProgressionNode {};
struct End : ProgressionNode {
  bool isEndOfPath() const override { return true; }
};
struct AreaResponder : ProgressionResponder {};

// Stands where it is told to.
struct Path : IProgressionPath {
  ProgressionNode* currentNode() const override { return current.get(); }
  // Just two steps exist here, Visible before Completed; -1 marks a step that isn't on this path.
  int32_t GetStepIndex(ProgressionStep step) const override {
    return step == ProgressionStep::Visible ? 0 : step == ProgressionStep::Completed ? 1 : -1;
  }
  bool IsResponderDisabled(const Guid& guid) const override { return guid == disabled; }
  // Counts its calls, so that tests can tell which timelines were evaluated, and announces the
  // current node even if it is the same as before.
  void Evaluate() override {
    ++evaluated;
    onCurrentNodeChanged.raise(current.get());
  }
  // Moves without raising an event, unlike Evaluate.
  void EvaluateTo(ProgressionNode& node) override { current = &node; }
  void RespondToExternalStepEvent(ProgressionNode& node, ProgressionStep) override { heard = &node; }

  // Sets the step before raising the event, so that listeners find the node already in its new
  // state.
  void take(ProgressionNode& node, ProgressionStep step) {
    node.SetCompletedStep(step);
    onStepExecuted.raise(step, node);
  }

  // Weak, so that the path keeps no node alive which a rebuild has dropped.
  Weak<ProgressionNode> current, heard;
  Guid disabled;
  int evaluated = 0;
};

struct Timeline : ProgressionTimeline {
  struct Content : IProgressionTimelineDefinition {
    const std::string& id() const override { return name; }
    std::vector<IProgressionDefinition*> GetProgressionNodes() const override { return days; }
    std::string name;
    std::vector<IProgressionDefinition*> days;
  };

  // The base class gets the path, and testPath casts it back to the type made here. The content is
  // built after the base, so it can't be read during the base's construction.
  explicit Timeline(Ref<const ProgressionFrameworkItemIndex> types)
      : ProgressionTimeline(make<Path>(), std::move(types)) {}
  const IProgressionTimelineDefinition& GetDefinition() const override { return content; }
  Path& testPath() { return static_cast<Path&>(path()); }
  Content content;
};

class ProgressionTest : public testing::Test {
 protected:
  ProgressionTest() {
    // An Item is also a Definition, yet its own entry has to win, so that it becomes a Task and
    // not a Day. The entry for Timeline gives the node that ends a path.
    types->Add<Definition, Day>();
    types->Add<Item, Task>();
    types->Add<Timeline, End>();
    types->Add<AreaUnlockResponderDefinition, AreaResponder>();
    story = make<Timeline>(types);
    levels = make<Timeline>(types);
    evaluator->AddProgressionTimeline(story);
    evaluator->AddProgressionTimeline(levels);
    // The gap is there on purpose: a null child must be passed over without using up a place.
    monday.items = {&intro, nullptr, &task};
    story->content.days = {&monday, &tuesday};
  }

  // The ids along the path, with each node's place among its siblings.
  std::string pathOf(const Timeline& timeline) {
    std::string path;
    for (const auto& node : timeline.nodeIndex.GetAllNodes()) {
      path += node->definition->id() + std::to_string(node->index) + " ";
    }
    return path;
  }

  // The positions lead down from the node that owns the responder: {1} is its second child.
  static Ref<ProgressionResponderLocation> at(std::vector<int32_t> positions, ProgressionStep step) {
    Ref<ProgressionResponderLocation> location = make<ProgressionResponderLocation>();
    location->m_index = std::move(positions);
    location->m_step = step;
    return location;
  }

  Ref<ProgressionFrameworkItemIndex> types = make<ProgressionFrameworkItemIndex>();
  Ref<ProgressionEvaluator> evaluator = make<ProgressionEvaluator>();
  Ref<Timeline> story, levels;
  Definition monday{"monday"}, tuesday{"tuesday"};
  Item intro{"intro"}, task{"Task"};
  ConsoleRecorder console;
};

TEST_F(ProgressionTest, MakesATreeAndAPathFromContent) {
  evaluator->RebuildAll();
  // A parent comes before its children, and they come before its next sibling. The task has place
  // 1, not 2, as the null before it doesn't count.
  EXPECT_EQ(pathOf(*story), "monday0 intro0 Task1 tuesday1 ");
  ProgressionNode* day = story->nodeIndex.GetNode(&monday);
  ProgressionNode* item = story->nodeIndex.GetNode(&task);
  EXPECT_EQ(item->parent, day);
  EXPECT_EQ(item->previousSibling, story->nodeIndex.GetNode(1));
  // After the last child the path goes on with the parent's next sibling.
  EXPECT_EQ(item->nextInPath, day->nextSibling);
  EXPECT_EQ(&item->GetTopLevelNode(), day);
  // The end comes right after the four nodes, with index 4, but can't be reached by that index.
  EXPECT_EQ(story->nodeIndex.GetEndOfPath()->pathIndex, 4);
  EXPECT_EQ(story->nodeIndex.GetNode(4), nullptr);

  const ProgressionNode& root = story->nodeIndex.GetRoot();
  EXPECT_EQ(root.findDescendant(std::vector{0, 1}), item);
  // A place past the last child, a negative one and an empty list each give null; the empty list
  // doesn't mean the root.
  EXPECT_EQ(root.findDescendant(std::vector{0, 2}), nullptr);
  EXPECT_EQ(root.findDescendant(std::vector{-1}), nullptr);
  EXPECT_EQ(root.findDescendant({}), nullptr);
}

TEST_F(ProgressionTest, GuidsFollowFromTheParentAndThePlace) {
  Guid parent, expected;
  ASSERT_TRUE(Guid::parse("aaaaaaaa-bbbb-cccc-dddd-eeeeeeeeeeee", parent));
  // A fixed text and not a second calculation, so a change in how guids are derived shows up here.
  ASSERT_TRUE(Guid::parse("5c0b0aae-cd07-f731-97a8-cbf559135544", expected));
  EXPECT_EQ(GetGuidFromSource({}, &task, parent, 4), expected);
  EXPECT_EQ(task.guid(), expected);
  // In another place it is somebody else.
  EXPECT_NE(GetGuidFromSource(task.guid(), &task, parent, 3), expected);
}

TEST_F(ProgressionTest, NodesOutliveNewContentWithoutTheirProgress) {
  evaluator->RebuildAll();
  const Weak<ProgressionNode> day = story->nodeIndex.GetNode(&tuesday),
                              item = story->nodeIndex.GetNode(&task);
  const Weak<ProgressionNode> first = story->nodeIndex.GetNode(&intro);
  // Gives the node some progress, which the rebuild has to drop although the node itself stays.
  day->SetState(true);

  Definition newDay("Monday, new");
  // Another object with another name, but with Monday's guid. The intro in it has the same parent
  // guid and the same place as before, so it gets its old guid and with it its old node.
  newDay.ownGuid = monday.ownGuid;
  newDay.items = {&intro};
  story->content.days = {&tuesday, &newDay};
  evaluator->RebuildAll();
  EXPECT_EQ(pathOf(*story), "tuesday0 Monday, new1 intro0 ");
  EXPECT_EQ(story->nodeIndex.GetNode(&tuesday), day.get());
  EXPECT_EQ(story->nodeIndex.GetNode(&intro), first.get());
  EXPECT_FALSE(day->isCompleted());
  // The task is no longer in content, so nobody holds its node and the weak reference is empty.
  EXPECT_EQ(item, nullptr);
}

// Two days under one guid must not become one node, which would follow itself.
TEST_F(ProgressionTest, ADoubledGuidGetsANodeOfItsOwn) {
  Definition copy("copy");
  copy.ownGuid = monday.ownGuid;
  story->content.days = {&monday, &copy, &tuesday};
  // The second rebuild starts with the nodes of the first, and must neither mix up the two days
  // nor stay silent about them.
  for (int i = 0; i < 2; ++i) {
    console.errors.clear();
    evaluator->RebuildAll();
    EXPECT_EQ(pathOf(*story), "monday0 intro0 Task1 copy1 tuesday2 ");
    EXPECT_EQ(console.errors.size(), 1u);
    int length = 0;
    // The limit of 10 stops the walk if a node should follow itself; the five nodes of the path
    // are expected.
    for (const ProgressionNode* node = story->nodeIndex.GetNode(0); node && length < 10;
         node = node->nextInPath)
      ++length;
    EXPECT_EQ(length, 5);
  }
}

TEST_F(ProgressionTest, CompletedCountsForEveryStep) {
  evaluator->RebuildAll();
  ProgressionNode& node = *story->nodeIndex.GetNode(0);
  EXPECT_TRUE(node.HasCompletedStep(ProgressionStep::None));
  node.SetCompletedStep(ProgressionStep::Visible);
  node.SetCompletedStep(ProgressionStep::Seen);  // not a step of this path
  // A step that isn't on the path is passed along with the ones around it, while completedStep
  // stays at the last real one.
  EXPECT_TRUE(node.HasCompletedStep(ProgressionStep::Seen));
  EXPECT_EQ(node.completedStep(), ProgressionStep::Visible);
  // Not on this path either, and not counted before Completed is reached.
  EXPECT_FALSE(node.HasCompletedStep(ProgressionStep::Started));
  node.SetCompletedStep(ProgressionStep::Completed);
  EXPECT_TRUE(node.HasCompletedStep(ProgressionStep::Started));
}

TEST_F(ProgressionTest, ANodeWaitsForAnotherTimeline) {
  Definition level("level 2");
  levels->content.days = {&level};
  // Two conditions on one node, and content is built twice, yet the level must list the day that
  // depends on it just once.
  tuesday.conditions = {{ProgressionStep::Visible, &level, ProgressionStep::Completed},
                        {ProgressionStep::Unlocked, &level, ProgressionStep::Completed}};
  evaluator->RebuildAll();
  evaluator->RebuildAll();
  const ProgressionNode& day = *story->nodeIndex.GetNode(&tuesday);
  EXPECT_TRUE(day.IsBlockedOnStep(ProgressionStep::Visible));
  // No condition names this step, so the level doesn't hold it up.
  EXPECT_FALSE(day.IsBlockedOnStep(ProgressionStep::Completed));

  ProgressionNode& required = *evaluator->GetNode(&level);
  ASSERT_EQ(required.dependingNodes.size(), 1u);
  EXPECT_EQ(required.dependingNodes[0], &day);
  levels->testPath().take(required, ProgressionStep::Completed);
  EXPECT_FALSE(day.IsBlockedOnStep(ProgressionStep::Visible));
  // The timeline with the waiting node hears of the step. The one where it happened isn't told of
  // it as an external event.
  EXPECT_EQ(story->testPath().heard, &required);
  EXPECT_EQ(levels->testPath().heard, nullptr);
}

TEST_F(ProgressionTest, EvaluatingOneTimelineToANodeEvaluatesTheOthers) {
  evaluator->RebuildAll();
  story->EvaluateTo(*story->nodeIndex.GetNode(0));
  // The others may depend on where story now stands, so they are evaluated; story itself was just
  // placed and isn't evaluated again.
  EXPECT_EQ(levels->testPath().evaluated, 1);
  EXPECT_EQ(story->testPath().evaluated, 0);
  // A timeline that belongs to one evaluator can't be added to a second.
  EXPECT_THROW(make<ProgressionEvaluator>()->AddProgressionTimeline(story), std::logic_error);
}

TEST_F(ProgressionTest, ATimelineMayLeaveWhileAllAreEvaluated) {
  // Takes story out of the list while EvaluateAll is going through it; levels must still get its
  // one turn.
  evaluator->onChange.add(*evaluator, [this](auto&...) { evaluator->RemoveProgressionTimeline(*story); });
  evaluator->EvaluateAll();
  EXPECT_EQ(levels->testPath().evaluated, 1);
}

TEST_F(ProgressionTest, RespondersStartAndEndWithTheStepsOfNodes) {
  using enum ProgressionStep;
  // The area opens with the first task for good. One camera gives way to the next when the task is completed.
  AreaUnlockResponderDefinition area;
  area.m_startLocation = at({1}, Visible);
  CameraPositionResponderDefinition harbour, market, nowhere;
  harbour.m_startLocation = at({0}, Completed);
  harbour.m_endLocation = at({1}, Completed);
  market.m_startLocation = at({1}, Completed);
  nowhere.m_startLocation = at({7}, Completed);
  monday.responders = {&area, &harbour, &nowhere, &market};
  evaluator->RebuildAll();

  // Four are defined, but {7} leads to no child of Monday, so the one that starts there isn't
  // made.
  ASSERT_EQ(story->responderIndex.GetAllResponders().size(), 3u);
  const Ref<ProgressionResponder> responder = story->responderIndex.GetAllResponders()[0];
  EXPECT_EQ(evaluator->GetResponder(area.responderGuid()), responder.get());

  std::string events;
  const auto nameOf = [&](const ProgressionResponder& r) {
    return r.definition == &area ? "area " : r.definition == &harbour ? "harbour " : "market ";
  };
  evaluator->onResponderActivated.add(
      *evaluator, [&](auto&, auto& r, auto&, auto) { events += std::string("+") + nameOf(r); });
  evaluator->onResponderDeactivated.add(
      *evaluator, [&](auto&, auto& r, auto&, auto) { events += std::string("-") + nameOf(r); });

  ProgressionNode& first = *story->nodeIndex.GetNode(&intro);
  ProgressionNode& second = *story->nodeIndex.GetNode(&task);
  story->EvaluateTo(first);
  EXPECT_TRUE(story->responders.GetActiveResponders().empty());
  story->testPath().take(first, Completed);
  story->testPath().take(second, Visible);
  EXPECT_EQ(story->responders.GetActiveResponders().size(), 2u);
  EXPECT_EQ(story->responders.GetActiveResponders<AreaResponder>().size(), 1u);
  story->testPath().take(second, Completed);
  // When one step ends a responder and starts another, the end is told first, so the two cameras
  // are never announced as active together.
  EXPECT_EQ(events, "+harbour +area -harbour +market ");
  EXPECT_EQ(story->responders.GetActiveResponders().size(), 2u);

  // From a saved place the same responders are in force, without a word.
  events.clear();
  // Both starting steps lie before Tuesday and harbour's end does too, which leaves area and
  // market.
  story->EvaluateTo(*story->nodeIndex.GetNode(&tuesday));
  EXPECT_EQ(story->responders.GetActiveResponders().size(), 2u);
  EXPECT_TRUE(responder->isActive);
  // Disabling takes effect at the next Evaluate, and as silently as the jump to a saved place.
  story->testPath().disabled = responder->guid();
  story->responders.Evaluate();
  EXPECT_FALSE(responder->isActive);
  EXPECT_EQ(events, "");
}

}  // namespace
}  // namespace mirrowen
