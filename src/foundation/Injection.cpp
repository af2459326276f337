/*
 * Keeps the shared objects of each context in a fixed table of providers and finds them by type. A
 * provider holds a list of owning references in the order of mapping, and a map from each type to
 * the pointer stored for it. Calls on Injection pick the provider by the context's number, make it
 * on first use, and leave the rest to it.
 */
#include "foundation/Injection.h"

#include <algorithm>
#include <array>
#include <memory>
#include <stdexcept>

#include "engine/TypeName.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

std::array<std::unique_ptr<InjectionProvider>, Injection::MaxProviderCount> providers;
bool creationDisabled = false;

}  // namespace

// Pops one by one, since a vector does not promise in which order it destroys its elements.
InjectionProvider::~InjectionProvider() {
  while (!m_owned.empty()) m_owned.pop_back();
}

void InjectionProvider::map(const std::type_info& type, const Ref<Object>& owner, void* instance) {
  if (!owner) {
    Log::Error("Tried to map a null instance to type " + typeName(type));
  } else if (!m_mappedInstances.try_emplace(type, Mapping{owner.get(), instance}).second) {
    // The first mapping stays untouched and nothing is added to m_owned, so each mapping has
    // exactly one entry there.
    Log::Error("Type " + typeName(type) + " already has an instance mapped.");
  } else {
    m_owned.push_back(owner);
  }
}

void InjectionProvider::unmap(const std::type_info& type) {
  const auto mapping = m_mappedInstances.find(type);
  if (mapping == m_mappedInstances.end()) {
    return Log::Error("Type " + typeName(type) + " doesn't have a mapped instance");
  }
  // Under another type it stays, in the place that it took first.
  const auto owned = std::find(m_owned.rbegin(), m_owned.rend(), mapping->second.owner);
  // Held until the function ends, so an instance that dies here does so after both containers have
  // forgotten it.
  const Ref<Object> released = std::move(*owned);
  // A reverse iterator's base() lies one past its element, hence the extra step: for the last of
  // three, base() alone gives index 3, after the step 2.
  m_owned.erase(std::next(owned).base());
  m_mappedInstances.erase(mapping);
}

void* InjectionProvider::find(const std::type_info& type) const {
  const auto found = m_mappedInstances.find(type);
  // An owner that is marked as destroyed counts as missing, even while m_owned still holds it.
  return found == m_mappedInstances.end() || found->second.owner->destroyed() ? nullptr
                                                                              : found->second.instance;
}

InjectionProvider* Injection::GetProvider(InjectionContext context) {
  // Unsigned, so that one comparison rejects both ends: -1 becomes 4294967295.
  const auto index = uint32_t(context);
  if (index >= MaxProviderCount) {
    Log::Error("The maximum number of contexts is " + std::to_string(MaxProviderCount) +
               ". You are trying access a context with index " + std::to_string(index) + ".");
    return nullptr;
  }
  if (!providers[index] && !creationDisabled) providers[index] = std::make_unique<InjectionProvider>();
  return providers[index].get();
}

void Injection::DestroyProvider(InjectionContext context) {
  // Taken out first: what the instances still ask for while they go is no longer there.
  const auto provider = std::move(providers.at(size_t(context)));
}

void Injection::Disable() { creationDisabled = true; }

static std::string missing(InjectionContext context, const std::type_info& type) {
  return "[InjectProvider:" + std::to_string(int32_t(context)) +
         "] does not have a mapped instance for type " + typeName(type);
}

void Injection::reportMissing(InjectionContext context, const std::type_info& type) {
  Log::Error(missing(context, type));
}

void Injection::throwMissing(InjectionContext context, const std::type_info& type) {
  throw std::logic_error(missing(context, type));
}

}  // namespace mirrowen
