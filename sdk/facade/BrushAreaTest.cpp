/*
 * Runs through all areas and all keys and checks that both reach the same full set of regions.
 */
#include "sdk/facade/BrushArea.h"

#include <gtest/gtest.h>

#include <set>
#include <string_view>

namespace Molarix::Mobile::UIKit {
namespace {

TEST(BrushArea, LeavesOutNoRegionOfTheMouth) {
    std::set<SDK::Core::BrushingRegion> ofAreas;
    // 18 areas make 16 regions, since each of the two outer fronts is there twice.
    for (int area = 0; area < 18; ++area) ofAreas.insert(GetRegionFromArea(static_cast<BrushArea>(area)));
    EXPECT_EQ(ofAreas.size(), 16u);
    EXPECT_FALSE(ofAreas.contains(SDK::Core::BrushingRegion::None));

    std::set<SDK::Core::BrushingRegion> ofKeys;
    for (const char key : std::string_view("0123456789ABCDEF")) {
        const IsKeyHeld isHeld = [key](char asked) { return asked == key; };
        ofKeys.insert(GetRegionFromKeyboardInput(isHeld));
        EXPECT_NE(GetDirectionFromKeyboardInput(isHeld), SDK::Core::BrushingDirection::None) << key;
    }
    // As 16 keys yield 16 regions, no two keys can share one.
    EXPECT_EQ(ofKeys, ofAreas);
    EXPECT_EQ(GetRegionFromKeyboardInput([](char) { return false; }), SDK::Core::BrushingRegion::None);
}

}  // namespace
}  // namespace Molarix::Mobile::UIKit
