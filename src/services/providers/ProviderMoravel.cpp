/*
 * Registers a service that measures the memory of the process and keeps the figure for a second,
 * so that frequent queries don't measure each time.
 */
#include "services/providers/ProviderMoravel.h"

#include <optional>

#include "engine/Device.h"
#include "services/ICrashReportingService.h"

namespace mirrowen {
namespace {

class Moravel_MemoryReporterService final : public ServiceBase<ProviderMoravel>,
                                            public IMemoryReporterService {
 public:
  using ServiceBase::ServiceBase;

  bool isInitialised() const override { return m_isInitialised; }
  void Initialise() override { m_isInitialised = true; }
  // Forgets the figure and its time, so the first query after another Initialise measures at once.
  void Dispose() override {
    m_isInitialised = false;
    m_memoryValue = -1;
    m_lastQueryTime.reset();
  }
  float GetEstimatedMemoryUsageInMegaBytes() override {
    const TimeSpan now = m_provider.serviceManager().clock().steadyNow();
    // Measured at 10.0 s, a query at 11.0 s still gets the old figure, and one at 11.1 s a new
    // one.
    if (m_isInitialised && (!m_lastQueryTime || now - *m_lastQueryTime > TimeSpan::fromSeconds(1))) {
      m_lastQueryTime = now;
      m_memoryValue = measureProcessMemory();
    }
    return m_memoryValue;
  }

 private:
  bool m_isInitialised = false;
  float m_memoryValue = -1;  // megabytes
  std::optional<TimeSpan> m_lastQueryTime;
};

}  // namespace

void ProviderMoravel::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<IMemoryReporterService>(make<Moravel_MemoryReporterService>(*this), false);
}

}  // namespace mirrowen
