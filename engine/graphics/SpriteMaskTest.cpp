/*
 * Builds small scenes of masks and coloured squares, then checks the colour at single points and
 * the numbers that the masks received. The numbers come from a table shared by the whole process,
 * so each test relies on earlier masks having given theirs back.
 */
#include "engine/graphics/SpriteMask.h"

#include "engine/graphics/StageTest.h"

namespace Engine {
namespace {

class SpriteMaskTest : public StageTest {
protected:
    SpriteMask& AddMask(GameObject* parent, Vector2 size) { return AddObject({}, parent).Add<SpriteMask>(size); }
};

TEST_F(SpriteMaskTest, MasksLieInEachOtherAndFollowTheOuterOneWhenTheyAreOff) {
    // It reaches 3 units to each side; the inner one reaches 1 sideways and 4.5 up and down, so it
    // sticks out above and below.
    SpriteMask& outer = AddMask(nullptr, {6, 6});
    AddSquare(Red, {}, 9, &outer.Object());
    SpriteMask& inner = AddMask(&outer.Object(), {2, 9});
    AddSquare(Green, {}, 9, &inner.Object());
    outer.Update();
    EXPECT_EQ(outer.GetStencilId(), 128);
    EXPECT_EQ(inner.GetStencilId(), 64);
    EXPECT_EQ(At({0, 0}), Green);
    EXPECT_EQ(At({2, 0}), Red) << "beside the inner mask";
    EXPECT_EQ(At({0, 4}), Black) << "the inner mask ends at the outer one";
    EXPECT_EQ(At({4, 0}), Black);

    // Green now tests for the outer mask's 128 and covers all of its square.
    inner.SetEnabled(false);
    EXPECT_EQ(At({2, 0}), Green) << "all of the outer mask";
    EXPECT_EQ(At({4, 0}), Black);
    inner.SetEnabled(true);
    EXPECT_EQ(At({2, 0}), Red);

    inner.SetEnabled(false);
    inner.Object().SetActive(false);
    // Green is gone with its object, and red, 4.5 units to each side, shows only beyond 3.
    outer.SetInverted(true);
    EXPECT_EQ(At({0, 0}), Black);
    EXPECT_EQ(At({4, 0}), Red);
}

TEST_F(SpriteMaskTest, ObjectsElsewhereAreMaskedAndThoseThatSkipItAreNot) {
    SpriteMask& mask = AddMask(nullptr, {2, 2});
    GameObject& elsewhere = AddSquare(Red, {}, 6).Object();
    // Update drops the empty entry and the mask's own object, which leaves one.
    mask.MaskedObjects = {elsewhere, nullptr, mask.Object()};
    mask.Update();
    EXPECT_EQ(mask.MaskedObjects.size(), 1u);
    EXPECT_EQ(At({0, 0}), Red);
    EXPECT_EQ(At({2, 0}), Black);

    AddSquare(Green, {}, 9, &mask.Object()).Object().Add<SkipMasking>();
    mask.Update();
    EXPECT_EQ(At({3, 0}), Green);
}

TEST_F(SpriteMaskTest, ALevelHas31NumbersAndGivesThemOutAgain) {
    std::vector<SpriteMask*> masks;
    for (int i = 0; i < 32; ++i) masks.push_back(&AddMask(nullptr, {1, 1}));
    EXPECT_EQ(masks[30]->GetStencilId(), 158);
    EXPECT_EQ(masks[31]->GetStencilId(), 0) << "none is left";
    // This mask held 128 + 4, which becomes the only free number of its level.
    masks[4]->SetEnabled(false);
    masks[31]->Update();
    EXPECT_EQ(masks[31]->GetStencilId(), 132);

    SpriteMask* deepest = masks[0];
    // The three get the levels 1, 2 and 2, with the numbers 64, 32 and 33.
    for (int i = 0; i < 3; ++i) deepest = &AddMask(&deepest->Object(), {1, 1});
    EXPECT_EQ(deepest->GetLevel(), 2) << "a fourth level counts as the third";
    EXPECT_EQ(deepest->GetStencilId(), 33);
}

}  // namespace
}  // namespace Engine
