/*
 * Follows one batch of uploads from its first use to its last release.
 */
#include "sdk/core/host/ResourceSemaphore.h"

#include <gtest/gtest.h>

namespace Molarix::Mobile::SDK::Core {
namespace {

TEST(ResourceSemaphore, IsFreeAgainAfterTheLastAnswerOfABatch) {
    ResourceSemaphore uploads;
    ASSERT_TRUE(uploads.Acquire());
    EXPECT_FALSE(uploads.Acquire());
    // The count goes from 1 to 3, back to 1 and then to 0, where one more release changes nothing.
    uploads.Maintain();
    uploads.Maintain();
    uploads.Release();  // everything is sent
    uploads.Release();
    EXPECT_FALSE(uploads.Acquire());
    uploads.Release();
    uploads.Release();  // an answer too many
    EXPECT_TRUE(uploads.Acquire());
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
