// What the board's world costs: a change with many groups watching, walking a group, a frame in which nothing
// happens, and the life of an item.

#include <benchmark/benchmark.h>

#include "engine/entities/EntitySystem.h"

using namespace engine;

namespace {

// As many components as the items of a board have, half of them flags.
template <int N>
struct Data {
  int32_t value = 0, other = 0;
};
template <int N>
struct Flag {};
template <size_t... N>
auto withAll(std::index_sequence<N...>) -> EntityWith<Data<N>..., Flag<N>...>;

// The contexts differ in their entities.
template <int Context>
class Item : public decltype(withAll(std::make_index_sequence<45>())) {};
template <int Context>
using ItemMatcher = Matcher<Item<Context>>;

// A full board of 7 x 9.
struct Board {
  Board() {
    for (int i = 0; i < 63; ++i) {
      items.push_back(&context.CreateEntity());
      items.back()->add<Data<0>>(i, i);
      items.back()->add<Data<1>>(i, i);
      items.back()->add<Data<2>>(i, i);
    }
  }
  // Ten groups that depend on Data<3>.
  std::vector<const Group<Item<0>>*> watch() {
    using M = ItemMatcher<0>;
    return {&context.GetGroup(M().AllOf<Data<3>, Data<0>>()),
            &context.GetGroup(M().AllOf<Data<3>, Data<1>>()),
            &context.GetGroup(M().AllOf<Data<3>, Data<2>>()),
            &context.GetGroup(M().AllOf<Data<3>, Data<0>, Data<1>>()),
            &context.GetGroup(M().AllOf<Data<3>, Data<0>, Data<2>>()),
            &context.GetGroup(M().AllOf<Data<3>, Data<0>>().NoneOf<Flag<0>>()),
            &context.GetGroup(M().AllOf<Data<3>, Data<1>>().NoneOf<Flag<1>>()),
            &context.GetGroup(M().AllOf<Data<3>, Data<2>>().NoneOf<Flag<0>, Flag<1>>()),
            &context.GetGroup(M().AllOf<Data<3>>().NoneOf<Flag<0>>()),
            &context.GetGroup(M().AllOf<Data<3>>().NoneOf<Flag<1>>())};
  }

  EntityContext<Item<0>> context;
  std::vector<Item<0>*> items;
};

// Each round adds, replaces and removes: a change must stay under 100 ns. The first argument fills the groups
// with all other items; the second puts a collector at each group, which may cost a little more.
void changeWithTenGroupsWatching(benchmark::State& state) {
  Board board;
  std::vector<Ref<Collector<Item<0>>>> collectors;
  for (const Group<Item<0>>* group : board.watch()) {
    if (!state.range(1)) continue;
    collectors.push_back(make<Collector<Item<0>>>());
    collectors.back()->watch(*group);
  }
  if (state.range(0)) {
    for (Item<0>* item : board.items) item->add<Data<3>>(1, 2);
  }
  size_t round = 0;
  for (auto _ : state) {
    Item<0>& item = *board.items[round++ % board.items.size()];
    if (state.range(0)) item.remove<Data<3>>();
    item.add<Data<3>>(1, 2);
    item.set<Data<3>>(3, 4);
    if (!state.range(0)) item.remove<Data<3>>();
    for (const auto& collector : collectors) collector->clear();
  }
  state.SetItemsProcessed(state.iterations() * 3);
}
BENCHMARK(changeWithTenGroupsWatching)->ArgsProduct({{0, 1}, {0, 1}});

void walkAGroupOf63(benchmark::State& state) {
  Board board;
  const Group<Item<0>>& group = board.context.GetGroup(ItemMatcher<0>().AllOf<Data<0>, Data<1>>());
  int64_t sum = 0;
  for (auto _ : state) {
    for (Item<0>* item : group.GetEntities()) sum += item->get<Data<0>>().value;
  }
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(walkAGroupOf63);

template <int Context>
class Idle final : public ReactiveSystem<Item<Context>> {
 public:
  explicit Idle(engine::EntityContext<Item<Context>>& context) {
    this->m_collector.watch(context.GetGroup(ItemMatcher<Context>().template AllOf<Data<3>, Data<4>>()));
  }

 private:
  bool Filter(Item<Context>&) override { return true; }
  void Execute(const std::vector<Item<Context>*>&) override {}
};

template <int Number>
struct World {
  explicit World(SystemGroup& systems) {
    for (int i = 0; i < 63; ++i) context.CreateEntity().template add<Data<3>>(i, i);
    for (int i = 0; i < 12; ++i) systems.Add<Idle<Number>>(context);
  }
  EntityContext<Item<Number>> context;
};

// Must stay under 10 µs.
void frameOf60IdleSystemsOverFiveContexts(benchmark::State& state) {
  SystemGroup systems;
  World<0> a(systems);
  World<1> b(systems);
  World<2> c(systems);
  World<3> d(systems);
  World<4> e(systems);
  for (auto _ : state) {
    systems.Execute();
    systems.Cleanup();
    for (EntityContextBase* context : std::initializer_list<EntityContextBase*>{
             &a.context, &b.context, &c.context, &d.context, &e.context}) {
      context->endFrame();
    }
  }
}
BENCHMARK(frameOf60IdleSystemsOverFiveContexts);

void lifeOfAnItemWith12Components(benchmark::State& state) {
  Board board;
  board.watch();
  for (auto _ : state) {
    Item<0>& item = board.context.CreateEntity();
    item.add<Data<0>>(1, 1);
    item.add<Data<1>>(1, 1);
    item.add<Data<2>>(1, 1);
    item.add<Data<3>>(1, 1);
    item.add<Data<4>>(1, 1);
    item.add<Data<5>>(1, 1);
    item.add<Data<6>>(1, 1);
    item.add<Data<7>>(1, 1);
    item.set<Flag<2>>();
    item.set<Flag<3>>();
    item.set<Flag<4>>();
    item.set<Flag<5>>();
    item.Destroy();
    board.context.endFrame();
  }
}
BENCHMARK(lifeOfAnItemWith12Components);

}  // namespace
