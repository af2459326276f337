/*
 * Gives delivery tests a device and a net that are both folders in one temporary place, so that
 * publishing means writing a file. Tests move the time and the work themselves: runUntil lets the
 * worker finish and runs a frame, again and again, until the awaited work is done.
 */
#pragma once

#include <gtest/gtest.h>

#include "content/CMSService.h"
#include "delivery/ContentNetwork.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/MoravelSettings.h"
#include "state/environment/EnvironmentModel.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {

// A device with empty content, and a net on which tests publish.
class DeliveryTest : public testing::Test {
 protected:
  DeliveryTest() {
    startDevice();
    CMSService::Initialize();
  }
  ~DeliveryTest() override {
    CMSService::Dispose();
    Injection::DestroyProvider(InjectionContext::Shell);
  }

  // What still was on its way ends, and nobody hears of it.
  void startDevice() {
    // Removes what an earlier call mapped, so a test can start the device again. Folder and clock
    // stay, as they would on a real device.
    Injection::DestroyProvider(InjectionContext::Shell);
    world = make<World>();
    worker = make<Worker>();
    network = make<ContentNetwork>(*clock, *worker, folder.path / "net");
    const auto device = make<Device>();
    device->dataFolder = folder.path / "device";
    Injection::Map<Device>(device);
    Injection::Map<World>(world);
    const auto settings = make<MoravelSettings>();
    Injection::Map<MoravelSettings>(settings);
    Injection::Map<EnvironmentModel>(make<EnvironmentModel>(
        Json::parse(R"([{ "m_environmentId": "prod", "m_engineProjectId": "project", "m_cmsBucketId": "cms",
                          "m_skerrin_remoteDataCdn": "data.invalid" }])"),
        *settings));
    Injection::Map<ContentNetwork>(network);
  }
  void publish(const std::string& url, std::string_view bytes, const std::string& headers = "") {
    const std::filesystem::path path = folder.path / "net" / url.substr(std::string("https://").size());
    replaceFile(path, bytes);
    if (!headers.empty()) replaceFile(path.string() + ".headers", headers);
  }
  template <class Done>
  void runUntil(Done isDone) {
    // At most 500 rounds, so work that doesn't end fails the test instead of blocking it.
    for (int i = 0; i < 500 && !isDone(); ++i) {
      worker->finish();
      world->runFrame({});
    }
    ASSERT_TRUE(isDone());
  }
  bool finish(const Async<bool>& work) {
    runUntil([&] { return work.done(); });
    return work.value();
  }
  // The view doesn't own the bytes; the vector has to live as long as it is used.
  static std::string_view textOf(const std::vector<uint8_t>& bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
  }

  // Declared first and therefore destroyed last, after the members that work on files in it.
  TemporaryFolder folder;
  const Ref<SettableClock> clock = make<SettableClock>();
  Ref<Worker> worker;
  Ref<World> world;
  Ref<ContentNetwork> network;
};

}  // namespace mirrowen
