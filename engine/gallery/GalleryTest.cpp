/*
 * Drives the whole gallery through a hidden runtime on virtual time, as a visitor who sees words,
 * taps, drags and types. One test turns through the pages on the listed devices and collects
 * layout faults, another uses the controls of four pages in turn, and the last parses the drawings
 * among the resources without any runtime. Titles and captions are looked up as text, so changing
 * a word on those pages breaks a test here.
 */
#include "engine/gallery/Gallery.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/graphics/Picture.h"
#include "engine/storage/Files.h"
#include "engine/storage/Resources.h"
#include "engine/ui/Runtime.h"
#include "engine/ui/Visitor.h"

namespace Engine {
namespace {

using testing::IsEmpty;

struct GalleryTest : testing::Test {
    GalleryTest() {
        runtime.Scene.Load("Gallery", [](GameObject& root) { BuildGallery(root); });
        runtime.Loop.RunFor(100ms);
    }

    void TurnTo(std::string_view title) const {
        // Stops after as many taps as there are pages, which is one full round, so a wrong title
        // fails below instead of looping for ever.
        for (std::size_t i = 0; i < GalleryPages().size() && !visitor.Sees(title); ++i) visitor.Tap("Next");
        ASSERT_TRUE(visitor.Sees(title)) << title;
    }

    // Declared before the visitor, so it is made first and goes last.
    Runtime runtime{{.VirtualTime = true, .Seed = 1}, {.IsHidden = true}};
    Visitor visitor;
};

// Its small print is for developers.
TEST_F(GalleryTest, EveryPageLooksWellOnEveryShapeOfScreen) {
    for (const GalleryPage& page : GalleryPages()) {
        EXPECT_TRUE(visitor.Sees(page.Title)) << page.Title;
        for (const GalleryDevice& device : GalleryDevices()) {
            runtime.Screen.Resize(device.Width, device.Height);
            visitor.Wait(500ms);
            std::vector<std::string> faults = FindFaults();
            std::erase_if(faults, [](const std::string& fault) { return fault.contains("too small"); });
            EXPECT_THAT(faults, IsEmpty()) << page.Title << " on a " << device.Name;
        }
        visitor.Tap("Next");
    }
    // One tap for each page has led past the last one and round to the first.
    EXPECT_TRUE(visitor.Sees(GalleryPages().front().Title));
}

TEST_F(GalleryTest, AVisitorCanUseWhatIsShown) {
    TurnTo("Buttons");
    visitor.Tap("Touch me");
    // Finding this caption already proves that the first tap was counted.
    visitor.Tap("Touched 1");
    visitor.WaitFor("Touched 2");
    visitor.Hold("Hold me", 1s);
    visitor.WaitFor("Thank you!");

    TurnTo("Choices");
    visitor.Tap("English");
    visitor.Drag("Español", {0, 150});
    visitor.Tap("Polski");
    EXPECT_TRUE(visitor.Sees("Polski"));
    // The closed field shows just the choice, so another language in sight would mean an open
    // list.
    EXPECT_FALSE(visitor.Sees("Français")) << "the list is closed";

    TurnTo("Typing");
    visitor.Tap("Your name");
    visitor.Type("Łucja");
    visitor.WaitFor("Hello, Łucja!");

    TurnTo("Lists");
    EXPECT_FALSE(visitor.Sees("Number 12"));
    visitor.Drag("Number 5", {0, 400});
    visitor.WaitFor("Number 12");
    visitor.Drag("Page 1", {-500, 0});
    visitor.WaitFor("2 of 3");
}

TEST(DrawingsTest, EachOfTheAppsDrawingsCanBeShown) {
    const Resources resources;
    const std::vector<std::string> names = resources.List("pictures", ".svg");
    // Without this an empty list would pass, as the loop would check nothing.
    EXPECT_FALSE(names.empty());
    for (const std::string& name : names) {
        const auto drawing = Drawing::Parse(ReadFile(*resources.Find(name, {".svg"})));
        ASSERT_NE(drawing, nullptr) << name;
        EXPECT_GT(std::min(drawing->Size().X, drawing->Size().Y), 0) << name;
    }
}

}  // namespace
}  // namespace Engine
