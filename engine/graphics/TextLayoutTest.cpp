#include "engine/graphics/TextLayout.h"

#include <gtest/gtest.h>

#include "engine/graphics/RichText.h"

namespace Engine {
namespace {

// One line in each of the app's languages, with the letters that only it has.
constexpr std::string_view Languages[] = {
    "Brush your teeth!",
    "Putz dir gründlich die Zähne, Größe zählt!",
    "Bravo, ça c'est un cœur léger où Noël fête août !",
    "¡Cepíllate los dientes, niño! ¿Qué tal?",
    "Чисти зубы, подъезжай, ёжик! Эй, щётка!",
    "Poets je tanden, één keer, coördinatie!",
    "Zażółć gęślą jaźń, łódź i ćma",
    "歯をみがこう！ブラシの電池が少なくなっています。「残り」",
    "양치질을 해요! 칫솔의 배터리가 부족합니다.",
    "Lavati i denti, perché è così più bello",
    "Чисть зуби, їжачку! Ґудзик є, їхати",
    "Četkaj zube, đače! Šećer, žvakaća guma, ćup",
    "Mosd meg a fogad, őrült tűzoltó! Árvíztűrő",
};

TEST(TextLayout, EveryLanguageFindsAllItsLettersInEveryStyle) {
    for (const std::string_view text : Languages) {
        for (const char32_t character : RichText(text, {}).Characters) {
            for (const int style : {0, 1, 2, 3}) {
                const Fonts::Choice font = Fonts::Installed().FaceFor(character, (style & 1) != 0, (style & 2) != 0);
                EXPECT_TRUE(font.Face->Has(character)) << text << ": " << static_cast<unsigned>(character);
            }
        }
    }
}

TEST(TextLayout, LinesBreakBetweenWordsAndStayInsideTheirWidth) {
    for (const std::string_view text : Languages) {
        const TextLayout layout(text, {.Size = 30}, 200);
        EXPECT_GT(layout.LineCount(), 1u) << text;
        EXPECT_LE(layout.Size().X, 200.1f) << text;
    }
    // Each pair fits on one line together, but not with its neighbours.
    const float pair = TextLayout("wide wide", {}).Size().X;
    EXPECT_EQ(TextLayout("wide wide wide wide", {}, pair + 1).LineCount(), 2u);
    EXPECT_EQ(TextLayout("wide <nobr>wide wide</nobr> wide", {}, pair + 1).LineCount(), 3u);
    EXPECT_EQ(TextLayout("one<br>two\nthree", {}).LineCount(), 3u);
    // French sets a blank before the mark, which goes to the next line with its word.
    const TextLayout question("wide wide ?", {}, pair + 1);
    ASSERT_EQ(question.LineCount(), 2u);
    EXPECT_EQ(question.Letters()[5].Position.X, 0);
    const TextLayout mail("wide e-mail", {}, TextLayout("wide e-", {}).Size().X + 1);
    ASSERT_EQ(mail.LineCount(), 2u);
    EXPECT_EQ(mail.Letters()[5].Position.X, 0);
    // No line begins with a full stop, even where it is the one letter too many.
    const float three = TextLayout("歯歯歯", {}).Size().X;
    const TextLayout stop("歯歯歯。", {}, three);
    ASSERT_EQ(stop.LineCount(), 2u);
    EXPECT_EQ(stop.Letters()[2].Position.X, 0);
}

// What is one word stays on one line, though no blank tells it.
TEST(TextLayout, JapaneseLinesBreakBetweenPhrases) {
    struct Case {
        const char* Text;
        const char* Fits;  // a little more than that, and less than the whole
        std::size_t NextLine;
    };
    for (const auto& [text, fits, next] : {Case{"このハブラシ", "このハブ", 2},
                                           {"新しい替えブラシ", "新しい替えブ", 3},
                                           {"あと2分", "あと2", 2},
                                           {"次に、お子さま", "次に、お子", 3},
                                           {"できたね！またあした", "できたね！また", 5}}) {
        const TextLayout layout(text, {}, TextLayout(fits, {}).Size().X + 1);
        ASSERT_EQ(layout.LineCount(), 2u) << text;
        EXPECT_EQ(layout.Letters()[next].Position.X, 0) << text;
    }
    // Nor is it parted for lines of similar length.
    const float fits = TextLayout("はじめてのときや、", {}).Size().X + 1;
    const TextLayout middle("はじめてのときや、しみる歯に", {.Alignment = TextAlignment::Center}, fits);
    EXPECT_EQ(middle.Letters()[8].Position.Y, middle.Letters()[0].Position.Y);
}

TEST(TextLayout, TagsChangeTheLookAndAreNotSeen) {
    const TextStyle plain{.Size = 20};
    EXPECT_EQ(TextLayout("a<b></b>b", plain).Size(), TextLayout("ab", plain).Size());
    EXPECT_GT(TextLayout("<b>wwwww</b>", plain).Size().X, TextLayout("wwwww", plain).Size().X);
    EXPECT_FLOAT_EQ(TextLayout("<size=200%>a</size>", plain).Size().X, 2 * TextLayout("a", plain).Size().X);
    const TextLayout colored("a<color=#ff0000>b</color>c<u>de</u>", plain);
    EXPECT_EQ(colored.Letters()[0].Color, std::nullopt);
    EXPECT_EQ(colored.Letters()[1].Color, Color::Rgb(0xff0000));
    EXPECT_EQ(colored.Letters()[2].Color, std::nullopt);
    ASSERT_EQ(colored.Underlines().size(), 1u);
    // What is no tag stays, whatever a child calls itself.
    for (const std::string_view name : {"<3", "a<b", "</b>", "<color=red>", "<size=-5>", "\xff\xfe"}) {
        EXPECT_GT(TextLayout(name, plain).Letters().size(), 0u) << name;
        EXPECT_EQ(TextLayout(name, plain).Letters().size(),
                  TextLayout(name, {.Size = 20, .IsRich = false}).Letters().size())
            << name;
    }
}

// Whatever somebody calls a child.
TEST(TextLayout, TextsInOtherScriptsAreSetToo) {
    for (const std::string_view text : {"דוד ושרה", "اسم الطفل", "ab דוד cd", "नमस्ते", "👩‍👩‍👧 Zoë"}) {
        const TextLayout layout(text, {.IsRich = false}, 60);
        EXPECT_GT(layout.LineCount(), 1u) << text;
        EXPECT_EQ(layout.OffsetAt(layout.CaretAt(text.size())), text.size()) << text;
    }
}

TEST(TextLayout, FindsTheLargestSizeThatFits) {
    const Vector2 box{300, 80};
    const float size = TextLayout::FittingSize("Brush your teeth every morning", {}, box, 10, 60);
    EXPECT_GT(size, 10);
    EXPECT_LT(size, 60);
    EXPECT_LE(TextLayout("Brush your teeth every morning", {.Size = size}, box.X).Size().Y, box.Y);
    EXPECT_EQ(TextLayout::FittingSize("Hi", {}, box, 10, 40), 40);
    EXPECT_EQ(TextLayout::FittingSize("Brush", {}, {5, 5}, 10, 40), 10);
    // A phrase that children find between blanks is a word.
    const float phrase = TextLayout("やじるしを", {.Size = 30}).Size().X;
    EXPECT_NEAR(TextLayout::FittingSize("やじるしを みて！", {}, {phrase, 200}, 10, 40), 30, 1);
}

TEST(TextLayout, ACaretStandsBeforeEachCharacter) {
    const std::string_view text = "łódź fi\nőr";
    const TextLayout layout(text, {.Alignment = TextAlignment::Center, .IsRich = false}, 400);
    for (const std::size_t offset : {0, 2, 4, 5, 7, 8, 9, 10, 11, 13, 14}) {
        const Vector2 caret = layout.CaretAt(offset);
        EXPECT_EQ(layout.OffsetAt(caret - Vector2(0, 5)), offset);
    }
    EXPECT_LT(layout.CaretAt(11).Y, layout.CaretAt(10).Y);
    EXPECT_EQ(TextLayout("", {}).CaretAt(0), Vector2());
}

}  // namespace
}  // namespace Engine
