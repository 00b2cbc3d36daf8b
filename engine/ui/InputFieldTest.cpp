/*
 * Drives a text field as a user would, by taps, typing and keys on a hidden window whose time is
 * virtual, and checks its text, its caret and what it tells. AddField leaves its field focused, so
 * a test can type at once. What Changed and Ended tell lands in one list, the latter after "end ",
 * so that the order between the two shows as well.
 */
#include "engine/ui/InputField.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>

#include "engine/core/Text.h"
#include "engine/ui/Look.h"
#include "engine/ui/Runtime.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Visitor.h"

namespace Engine {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

class InputFieldTest : public testing::Test {
protected:
    InputFieldTest()
        : canvas(runtime.Scene.Build(nullptr, [](GameObject& root) -> Canvas& { return root.Add<Canvas>(); })) {}

    InputField& AddField(InputField::Kind kind = InputField::Kind::Text) {
        InputField& field = PutInputField(canvas, At(Anchor::Center, {}, {600, 100}), "Name", kind);
        field.Changed.Add(&field, [this](const std::string& text) { changes.push_back(text); });
        field.Ended.Add(&field, [this](const std::string& text) { changes.push_back("end " + text); });
        visitor.Tap("Name");
        return field;
    }

    Runtime runtime{{.VirtualTime = true, .Seed = 1}, {.Width = 1920, .Height = 1080, .IsHidden = true}};
    Canvas& canvas;
    Visitor visitor;
    std::vector<std::string> changes;
};

TEST_F(InputFieldTest, TypingAndKeysChangeTheTextByWholeCharacters) {
    const InputField& field = AddField();
    visitor.Type("Zoë");
    visitor.Press(KeyCode::Left);
    // Left has put the caret between o and ë, so this takes the o. A step of one byte would have
    // split the ë, which has two.
    visitor.Press(KeyCode::Backspace);
    visitor.Type("ł");
    EXPECT_EQ(field.GetText(), "Złë");
    visitor.Press(KeyCode::Delete);
    visitor.Press(KeyCode::Delete);
    EXPECT_EQ(field.GetText(), "Zł");
    // The true keeps the other end of the selection in place, so all of "Zł" is selected and the
    // next letter replaces it.
    visitor.Press(KeyCode::Home, true);
    visitor.Type("歯");
    EXPECT_EQ(field.GetText(), "歯");
    visitor.Press(KeyCode::SelectAll);
    visitor.Press(KeyCode::Copy);
    visitor.Press(KeyCode::End);
    visitor.Press(KeyCode::Paste);
    EXPECT_EQ(field.GetText(), "歯歯");
    changes.clear();
    visitor.Press(KeyCode::Enter);
    EXPECT_THAT(changes, ElementsAre("end 歯歯"));
    visitor.Type("more");
    EXPECT_EQ(field.GetText(), "歯歯") << "nobody is listening any more";
}

TEST_F(InputFieldTest, WhatIsBeingComposedIsShownAndTypedOnceTheUserGoesOn) {
    InputField& field = AddField();
    const InputField& other = PutInputField(canvas, At(Anchor::Top, {}, {600, 100}), "E-mail");
    // Selects the 안 and composes 녕 in its place. The field then shows "녕a", while its text stays
    // "안a" and no change is told until the composing is over.
    const auto compose = [this] {
        visitor.Press(KeyCode::Home);
        visitor.Press(KeyCode::Right, true);
        runtime.Screen.TextComposed.Raise("녕");
    };
    const std::function<void()> ways[] = {
        [this] { visitor.TapAt({960 + 200, 540}); },
        [this] { visitor.Tap("E-mail"); },
        [this] { visitor.Press(KeyCode::Tab); },
        [this] { visitor.Press(KeyCode::Back); },
    };
    for (const auto& goOn : ways) {
        field.Focus();
        field.SetText("안a");
        changes.clear();
        compose();
        EXPECT_TRUE(visitor.Sees("녕a"));
        EXPECT_EQ(field.GetText(), "안a");
        EXPECT_THAT(changes, testing::IsEmpty()) << "pages would tidy it";
        goOn();
        EXPECT_EQ(field.GetText(), "녕a");
        // The change is told ahead of any "end", and the letter lands in the field where it was
        // composed, not in the one that was tapped.
        EXPECT_EQ(changes.front(), "녕a");
        EXPECT_EQ(other.GetText(), "");
    }
    field.Focus();
    compose();
    // Switching the object off in the middle of composing must give up the focus as well.
    field.Object().SetActive(false);
    EXPECT_EQ(runtime.Input.GetFocus(), nullptr);
}

TEST_F(InputFieldTest, EachKindTakesWhatBelongsInIt) {
    struct Case {
        InputField::Kind Kind;
        std::size_t Most;
        std::string Typed;
        std::string Taken;
        std::string Shown;
    };
    // The limit counts characters, not bytes: "Ądam " is five of them in six bytes. Refused
    // characters use up no room: from "19a8 77" the a and the blank drop out, and the first four
    // digits stay. Full-width digits and signs become plain ones.
    const Case cases[] = {
        {InputField::Kind::Text, 5, "Ądam and Eve", "Ądam ", "Ądam "},
        {InputField::Kind::Number, 4, "19a8 77", "1987", "1987"},
        {InputField::Kind::Number, 4, "１９８７", "1987", "1987"},
        {InputField::Kind::Email, 0, "ａnnä＠ｚ～", "annä@z~", "annä@z~"},
        {InputField::Kind::Email, 0, "anna @example.com\n", "anna@example.com", "anna@example.com"},
        {InputField::Kind::Hidden, 0, "pä ss", "pä ss", "•••••"},
    };
    for (const Case& given : cases) {
        InputField& field = AddField(given.Kind);
        field.MostCharacters = given.Most;
        visitor.Type(given.Typed);
        EXPECT_EQ(field.GetText(), given.Taken);
        EXPECT_TRUE(visitor.Sees(given.Shown)) << given.Shown;
        EXPECT_FALSE(visitor.Sees("Name"));
        field.IsEditable = false;
        visitor.Type("1");
        visitor.Press(KeyCode::Backspace);
        EXPECT_EQ(field.GetText(), given.Taken);
        field.Object().Parent()->Destroy();
    }
}

// As the profile pages do: every change is cleaned up at once.
TEST_F(InputFieldTest, ChangingTheTextWhileItsChangeIsToldDoesNotLoop) {
    InputField& field = AddField();
    // Calls SetText from within the telling. Typing b tells "A!b"; the field then becomes "A!b!",
    // and that second change is not told, or this listener would call itself without end.
    field.Changed.Add(&field, [&](const std::string& text) { field.SetText(text + "!"); });
    visitor.Type("A");
    EXPECT_EQ(field.GetText(), "A!");
    visitor.Type("b");
    EXPECT_EQ(field.GetText(), "A!b!");
    EXPECT_THAT(changes, ElementsAre("A", "A!b"));
    field.SetText("A!b!");
    EXPECT_EQ(changes.size(), 2u) << "no change";
}

TEST_F(InputFieldTest, WhoMendsTheFirstLetterOfANameStaysThere) {
    InputField& field = AddField();
    // Replaces the whole text at each change, and the caret must keep its place. Without the M,
    // "ina" is mended to "Ina" with the caret at the start; the t then gives "tIna", mended to
    // "Tina". A caret thrown to the end would give "Inat".
    field.Changed.Add(&field, [&field](const std::string& typed) {
        std::string name = ToLower(typed);
        if (!name.empty()) name[0] = ToUpper(name).front();
        field.SetText(name);
    });
    visitor.Type("Mina");
    visitor.Press(KeyCode::Home);
    visitor.Press(KeyCode::Delete);
    visitor.Type("t");
    EXPECT_EQ(field.GetText(), "Tina");
    visitor.Press(KeyCode::End);
    visitor.Press(KeyCode::Backspace);
    visitor.Type("e");
    EXPECT_EQ(field.GetText(), "Tine");
}

TEST_F(InputFieldTest, AFieldThatIsNotReadyYetKeepsTheUserAndNoOtherIsTold) {
    InputField& first = AddField();
    InputField& second = PutInputField(canvas, At(Anchor::Top, {}, {600, 100}), "E-mail");
    second.Ended.Add(&second, [this] { changes.emplace_back("second"); });
    // Takes the focus back while it is being moved. The second field then does not begin to be
    // edited, so it has nothing to end.
    first.Ended.Add(&first, [&] { first.Focus(); });
    visitor.Tap("E-mail");
    EXPECT_TRUE(first.IsFocused());
    EXPECT_THAT(changes, Not(Contains("second")));
}

TEST_F(InputFieldTest, AFingerThatScrollsOverAFieldDoesNotBeginToType) {
    ScrollView& list = canvas.Put<ScrollView>(Fill());
    list.SetContentSize({0, 3000});
    const InputField& field = PutInputField(list.Content(), At(Anchor::Top, {0, -600}, {600, 100}), "Name");
    visitor.Drag("Name", {0, 200});
    EXPECT_FALSE(field.IsFocused());
    visitor.Tap("Name");
    EXPECT_TRUE(field.IsFocused());
}

TEST_F(InputFieldTest, ANarrowFieldStillSaysWhatBelongsInIt) {
    InputField& field = PutInputField(canvas, At(Anchor::Center, {}, {205, 130}), "Leeftijd");
    EXPECT_THAT(FindFaults(), testing::IsEmpty());
    field.SetPlaceholder("Életkor");
    EXPECT_THAT(FindFaults(), testing::IsEmpty());
}

TEST_F(InputFieldTest, ATouchPutsTheCaretAndTheTextFollowsIt) {
    InputField& field = AddField();
    visitor.Type("mmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmmm");
    // The text is wider than the field, and the view has followed the caret to its end. The field
    // reaches from 660 to 1260, so 1160 meets one of the later letters.
    visitor.TapAt({960 + 200, 540});
    EXPECT_GT(field.GetCaret(), 25u) << "the end of the text is in view";
    visitor.Press(KeyCode::Home);
    visitor.TapAt({960 - 265, 540});
    EXPECT_LE(field.GetCaret(), 1u);
    visitor.DragFrom({960 - 265, 540}, {200, 0});
    EXPECT_GT(field.GetCaret(), field.GetSelectionStart() + 3);
    visitor.TapAt({100, 100});
    EXPECT_FALSE(field.IsFocused());
}

}  // namespace
}  // namespace Engine
