#pragma once

#include <functional>
#include <string>

#include "foundation/ExecutionQueue.h"

namespace mirrowen {

// A step that calls a function. When that fails, the error is logged behind `context` and the queue goes on.
class CallFunctionQueueItem final : public AbstractQueueItem {
 public:
  CallFunctionQueueItem(std::function<void()> callback, std::string context)
      : m_callback(std::move(callback)), m_context(std::move(context)) {}

 protected:
  void Execute() override;

 private:
  const std::function<void()> m_callback;
  const std::string m_context;
};

}  // namespace mirrowen
