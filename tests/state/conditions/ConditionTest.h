#pragma once

#include <gtest/gtest.h>

#include "engine/Clock.h"
#include "foundation/Injection.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

// Asks single conditions in a game that has only what a test puts into it.
class ConditionTest : public testing::Test {
 protected:
  ConditionTest() { put<Clock>(InjectionContext::Shell, clock); }
  ~ConditionTest() override {
    for (const auto context : {InjectionContext::Meta, InjectionContext::Gameplay, InjectionContext::Shell})
      Injection::DestroyProvider(context);
  }

  template <class Interface, class T>
  static T& put(InjectionContext context, const Ref<T>& object) {
    Injection::Map<Interface>(context, object);
    return *object;
  }

  static bool holds(const DataCondition& condition) {
    return DataConditionalResolver::Instance().Resolve(condition);
  }

  // The same where the device's clock can't be trusted.
  static bool holdsByServerTime(const DataCondition& condition) {
    const Ref<DataCondition> listed(const_cast<DataCondition*>(&condition));
    return DataConditionalResolver::Instance().Resolve(
        {&listed, 1}, ResolveLogic::All, ResolveOptions::RequireServerTime);
  }

  Ref<SettableClock> clock = make<SettableClock>();
};

}  // namespace mirrowen
