/*
 * Checks the list of places against the pictures and kinds there are, because Scenery passes over
 * an unknown kind without a word.
 */
#include "games/shooter/Scenery.h"

#include <gtest/gtest.h>

#include "engine/storage/Resources.h"

namespace App {
namespace {

TEST(SceneryTest, EverythingThatLivesInAPlaceExists) {
    const Engine::Resources resources;
    const Scenery::Places places = Scenery::ReadPlaces();
    // Has to be raised together with the list when a place is added.
    EXPECT_EQ(places.size(), 23u);
    for (const auto& [place, things] : places) {
        EXPECT_TRUE(resources.Find("pictures/" + place, {".svg"})) << place;
        EXPECT_FALSE(things.empty()) << place;
        for (const Scenery::Thing& thing : things) {
            EXPECT_TRUE(Scenery::Knows(thing.Kind)) << place << ": " << thing.Kind;
            EXPECT_TRUE(resources.Find("pictures/" + thing.Picture, {".svg"})) << place << ": " << thing.Picture;
        }
    }
}

}  // namespace
}  // namespace App
