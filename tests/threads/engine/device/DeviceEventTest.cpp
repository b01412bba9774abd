/*
 * Raises events on a second thread and checks that their handler runs on the main thread, and only
 * during Deliver.
 */
#include <stdexcept>
#include <thread>

#include <gtest/gtest.h>

#include "engine/device/AdvertNetwork.h"
#include "engine/device/DeviceEvent.h"
#include "tests/support/Expect.h"

namespace engine {
namespace {

TEST(DeviceEventTest, EventsOfAnyThreadArriveOnTheMainThread) {
  ExpectErrors errors;
  AdvertNetwork network;
  const std::thread::id main = std::this_thread::get_id();
  double amount = 0;
  network.rewarded.SetHandler([&](const AdvertReward& reward) {
    EXPECT_EQ(std::this_thread::get_id(), main);
    amount += reward.amount;
    // Thrown after the amount is added: both events must still arrive, giving 1.5 + 2 = 3.5 and
    // two logged exceptions.
    throw std::runtime_error("ends this event only");
  });
  std::thread([&] {
    network.rewarded.Raise({.type = "gold", .amount = 1.5});
    network.rewarded.Raise({.type = "gold", .amount = 2});
  }).join();
  // The other thread has ended, yet nothing may have been handled.
  EXPECT_EQ(amount, 0);
  DeviceEvents::Deliver();
  EXPECT_EQ(amount, 3.5);
  EXPECT_EQ(errors.Count(), 2);
}

}  // namespace
}  // namespace engine
