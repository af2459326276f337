#pragma once

#include <filesystem>
#include <functional>
#include <typeindex>
#include <vector>

#include "engine/Clock.h"
#include "engine/Worker.h"
#include "foundation/Engine.h"
#include "services/IServiceManager.h"
#include "services/ProviderStorage.h"
#include "services/ServiceAggregates.h"

namespace mirrowen {

class AbstractProvider;

// Owns the providers, each of which ties one outside service to the game. Whoever asks for a service
// interface gets that of the first provider that offers it, in the order in which they were registered.
//
// Lives as long as the program. Whatever blocks runs on its worker.
class ServiceManager final : public Object, public IServiceManager {
 public:
  // Keeps its files below the folder.
  ServiceManager(Ref<const Clock> clock, const std::filesystem::path& dataFolder);
  ~ServiceManager() override;

  // Before Initialize.
  template <class P>
  void RegisterProvider(const Ref<P>& provider) {
    addProvider(typeid(P), provider);
  }
  // `focus` hears true when an outside service takes over the screen, and false when it gives it back.
  void Initialize(std::function<void(bool isTaken)> focus);
  void Enable();
  // Every frame.
  void Update();
  // An outside service has the screen: an ad or a sign-in lies over the game.
  bool isFocusTaken() const { return m_isFocusTaken; }
  // The frames of this run, as services see them.
  int64_t frame() const { return m_frame; }

  // Null when there is none, also where it is not enabled.
  template <class P>
  P* GetProvider() const {
    return static_cast<P*>(findProvider(typeid(P)));
  }
  AbstractProvider* GetProvider(std::string_view name) const;

  ServiceAggregates aggregates;

  // For the providers.
  const Clock& clock() const { return *m_clock; }
  const std::filesystem::path& dataFolder() const { return m_dataFolder; }
  Worker& worker() { return *m_worker; }
  // For what is asked of others: an answer never waits until a file is written.
  Worker& network() { return *m_network; }
  // For large files: neither a sign-in nor a purchase waits for them.
  Worker& downloads() { return *m_downloads; }
  ServiceFrameworkStorage& storage() { return m_storage; }
  // The player has signed in: all services are to know them by this id.
  void UpdateUserId(const std::string& playerId) const;
  void setFocusTaken(bool isTaken) {
    m_isFocusTaken = isTaken;
    if (m_focus) m_focus(isTaken);
  }

 protected:
  void* findService(const std::type_info& interface) const override;

 private:
  void addProvider(const std::type_info& type, Ref<AbstractProvider> provider);
  AbstractProvider* findProvider(const std::type_info& type) const;

  const Ref<const Clock> m_clock;
  const std::filesystem::path m_dataFolder;
  // Goes after the providers: what they still save is written.
  const Ref<Worker> m_worker = make<Worker>();
  const Ref<Worker> m_network = make<Worker>(), m_downloads = make<Worker>();
  ServiceFrameworkStorage m_storage;
  std::function<void(bool)> m_focus;
  bool m_isFocusTaken = false;
  int64_t m_frame = 0;

  struct Registration {
    std::type_index type;
    Ref<AbstractProvider> provider;
  };
  std::vector<Registration> m_providers;
};

}  // namespace mirrowen
