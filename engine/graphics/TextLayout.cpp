/*
 * Turns a text into placed letters, underlines and carets. The constructor hands the work to a
 * Setter, which takes one paragraph after the other: Shape() makes letters of it, EndOfLine()
 * finds where lines break, and PutLine() places them from the top down. Align() comes last, since
 * without a width the box is as wide as the widest line. Breaking a word sets breaksWords, by
 * which FittingSize() rejects a size when it lays out the text again and again. CaretAt() and
 * OffsetAt() only read the carets, which lie in the order of the text.
 */
#include "engine/graphics/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/graphics/RichText.h"

namespace Engine {

namespace {

// Japanese breaks between any two characters, but for these, within a foreign word, and between a number and what it
// counts.
constexpr std::u32string_view NeverFirst =
    U"、。，．・：；？！）」』】〕〉》”’ー〜…ぁぃぅぇぉっゃゅょァィゥェォッャュョ";
// Opening brackets and quotes, which belong to what follows them.
constexpr std::u32string_view NeverLast = U"（「『【〔〈《“‘";

constexpr std::u32string_view Points = U"、。！？";

// These stay with the word before them, even after the blank that French and Russian put there.
constexpr std::u32string_view NeverAlone = U"!?:;»…—";

// Wider than its name: kana, Japanese punctuation and full-width forms count too, even the wide
// blank 0x3000. Where blanks matter, IsBlank() has to be asked as well.
bool IsIdeographic(char32_t c) {
    return (c >= 0x3000 && c <= 0x30ff) || (c >= 0x3400 && c <= 0x9fff) || (c >= 0xff00 && c <= 0xffef) ||
           (c >= 0x20000 && c <= 0x3ffff);
}

bool IsBlank(char32_t c) {
    return c == ' ' || c == '\t' || c == 0x3000;
}

bool IsDigit(char32_t c) {
    return c >= '0' && c <= '9';
}

// Of which foreign words are made.
bool IsKatakana(char32_t c) {
    // The middle dot 0x30fb is left out, so a line may break after it between two foreign words.
    return (c >= 0x30a1 && c <= 0x30fa) || c == U'ー';
}

// The first rule that applies decides, so their order matters. No line breaks before a blank,
// which keeps blanks at the end of a line and lets the next begin with a letter.
bool CanBreakBetween(char32_t before, char32_t after) {
    if (IsBlank(after)) return false;
    if (IsBlank(before) && NeverAlone.contains(after)) return false;
    if (IsBlank(before) || before == '-' || before == 0x2013 || before == 0x200b) return true;
    // Latin words hold together, and so do a digit and what it counts: no break in "3個", but one
    // is possible in "A個".
    if (!IsIdeographic(before) && (!IsIdeographic(after) || IsDigit(before))) return false;
    if (IsKatakana(before) && IsKatakana(after)) return false;
    return !NeverFirst.contains(after) && !NeverLast.contains(before);
}

// Children read Japanese with a blank after each phrase, which then is like a word.
bool HasBlanksAfterPhrases(std::u32string_view text) {
    // A blank after a point is no sign of this way of writing, so only one after another Japanese
    // character counts.
    for (std::size_t i = 1; i < text.size(); ++i) {
        if (text[i] == ' ' && IsIdeographic(text[i - 1]) && !Points.contains(text[i - 1])) return true;
    }
    return false;
}

// Where one takes a breath: Japanese writes no blanks there, but a phrase ends in hiragana or a point, and
// the next one begins with something else. After some a word goes on, as in "替えブラシ" and "お子さま".
bool IsEndOfPhrase(char32_t before, char32_t after) {
    // Asked only where a break is possible. In "本を読む" a phrase ends between を and 読, hiragana
    // before kanji. After anything that is not Japanese, a possible break always ends a phrase.
    const auto isHiragana = [](char32_t c) { return c >= 0x3041 && c <= 0x309f; };
    if (!IsIdeographic(before) || IsBlank(before) || Points.contains(before)) return true;
    constexpr std::u32string_view MidWord = U"えおご";
    return isHiragana(before) && !MidWord.contains(before) && !isHiragana(after);
}

}  // namespace

// Sets the lines, one paragraph after the other.
class TextLayout::Setter {
public:
    Setter(TextLayout& layout, std::string_view text, const TextStyle& style, float width)
        : layout(layout), text(text, style), style(style), width(width) {}

    void Run() {
        const std::u32string& characters = text.Characters;
        std::size_t begin = 0;
        for (;;) {
            // After the last newline find() gives npos, which becomes the end of the text. A text
            // that ends in a newline gets one more, empty paragraph, and an empty text gets one
            // line.
            const std::size_t end = std::min(characters.find('\n', begin), characters.size());
            Shape(begin, end);
            SetParagraph(begin, end);
            if (end == characters.size()) break;
            begin = end + 1;
        }
        layout.size.Y = -top;
        Align();
    }

private:
    struct Shaped {
        ShapedLetter Letter;
        Fonts::Choice Font;
        float Size;

        float Advance() const { return Letter.Advance * Size; }
    };
    // Only the beginnings are kept; a line ends where the next one begins.
    struct SetLine {
        std::size_t FirstLetter;
        std::size_t FirstUnderline;
        std::size_t FirstCaret;
        float Width;
    };

    // Cuts the paragraph where font or style changes.
    void Shape(std::size_t begin, std::size_t end) {
        shaped.clear();
        while (begin < end) {
            const LetterStyle& look = text.StyleOf(begin);
            const Fonts::Choice font = FontOf(begin);
            std::size_t next = begin + 1;
            while (next < end && text.StyleIndex[next] == text.StyleIndex[begin] && FontOf(next) == font) ++next;
            run.clear();
            // Gets the whole text with a range, not a piece of it, as the clusters of the letters
            // are used as indices into text.Characters.
            font.Face->Shape(text.Characters, begin, next, run);
            for (const ShapedLetter& letter : run) shaped.push_back({letter, font, look.Size});
            begin = next;
        }
    }

    Fonts::Choice FontOf(std::size_t character) const {
        const LetterStyle& look = text.StyleOf(character);
        return Fonts::Installed().FaceFor(text.Characters[character], look.IsBold, look.IsItalic);
    }

    // Short texts in the middle get lines of similar length, but none that parts a phrase for it.
    void Balance() {
        // Halves the range between width / 2 and the full width until a fiftieth is left. For 100
        // it tries 75, then 62.5 if that went well or 87.5 if not. breakWidth goes back after each
        // failure, so it ends as a width that keeps the number of lines.
        constexpr int Most = 4;
        const auto countLines = [this] {
            int count = 1;
            // EndOfLine() counts up partedPhrases and may set breaksWords. Both are side effects
            // of merely trying a width, so the one starts anew here and the other is put back
            // after each try.
            partedPhrases = 0;
            for (std::size_t first = EndOfLine(0); first < shaped.size() && count <= Most; first = EndOfLine(first))
                ++count;
            return count;
        };
        const bool brokeWords = layout.breaksWords;
        const int count = countLines();
        const int parted = partedPhrases;
        if (count == 1 || count > Most || layout.breaksWords) return;
        float tooNarrow = width / 2;
        while (breakWidth - tooNarrow > width / 50) {
            const float wide = std::exchange(breakWidth, (breakWidth + tooNarrow) / 2);
            const bool isSame = countLines() == count && !layout.breaksWords && partedPhrases <= parted;
            layout.breaksWords = brokeWords;
            if (!isSame) tooNarrow = std::exchange(breakWidth, wide);
        }
    }

    void SetParagraph(std::size_t begin, std::size_t end) {
        // Balance() may have narrowed it for the paragraph before.
        breakWidth = width;
        hasPhrases = HasBlanksAfterPhrases(std::u32string_view(text.Characters).substr(begin, end - begin));
        if (style.Alignment == TextAlignment::Center && width != NoLimit) Balance();
        std::size_t first = 0;
        // Runs at least once, so that an empty paragraph still gets its line and a caret.
        do {
            const std::size_t last = EndOfLine(first);
            // A line owns the characters up to the first one of the next line, including blanks at
            // its end. This counts on clusters that rise from letter to letter.
            const std::size_t from = first == 0 ? begin : shaped[first].Letter.Cluster;
            const std::size_t to = last < shaped.size() ? shaped[last].Letter.Cluster : end;
            PutLine(first, last, from, to);
            first = last;
        } while (first < shaped.size());
    }

    // Looks at the character before, so it must not be asked for the first one. A break at either
    // edge of an unbroken part is allowed, as both neighbours have to belong to it.
    bool CanBreakBefore(std::size_t character) const {
        const std::u32string& all = text.Characters;
        const bool isUnbroken = text.StyleOf(character).IsUnbroken && text.StyleOf(character - 1).IsUnbroken;
        // As in "e-mail".
        const bool isAfterOneLetter =
            all[character - 1] == '-' && (character < 3 || IsBlank(all[character - 3]) || all[character - 3] == '\n');
        return CanBreakBetween(all[character - 1], all[character]) && !isUnbroken && !isAfterOneLetter;
    }

    // The letter that begins the next line.
    std::size_t EndOfLine(std::size_t first) {
        // While lastBreak or lastPhrase equals first, none has been found. The result lies beyond
        // first whenever there are letters, without which SetParagraph() would never end.
        float used = 0;
        std::size_t lastBreak = first;
        std::size_t lastPhrase = first;
        for (std::size_t i = first; i < shaped.size(); ++i) {
            const std::size_t character = shaped[i].Letter.Cluster;
            // Letters of one cluster, such as a base and its accent, offer no break between them.
            if (i > first && character != shaped[i - 1].Letter.Cluster && CanBreakBefore(character)) {
                lastBreak = i;
                if (IsEndOfPhrase(text.Characters[character - 1], text.Characters[character])) lastPhrase = i;
            }
            used += shaped[i].Advance();
            // A hair's breadth more, for a text in a box of its own measured width.
            if (used <= breakWidth * 1.0001f || IsBlank(text.Characters[character])) continue;
            if (lastPhrase > first) return lastPhrase;
            // A single letter wider than the line is put there all the same.
            if (i == first) continue;
            // Reached only if no phrase ended in this line. Where blanks part the phrases,
            // breaking inside one counts as breaking a word.
            layout.breaksWords |= hasPhrases || lastBreak == first;
            ++partedPhrases;
            // Without any possible break the word is cut before the letter that is too much: at a
            // width of 100 and advances of 30, the fourth letter begins the next line.
            return lastBreak > first ? lastBreak : i;
        }
        return shaped.size();
    }

    void PutLine(std::size_t first, std::size_t last, std::size_t from, std::size_t to) {
        // An empty line is as high as the character before it, or as the style says at the very
        // beginning.
        float tallest = from < to ? 0 : from > 0 ? text.StyleOf(from - 1).Size : style.Size;
        for (std::size_t i = from; i < to; ++i) tallest = std::max(tallest, text.StyleOf(i).Size);
        const float height = tallest * (Fonts::Ascent + Fonts::Descent) * style.LineSpacing;
        // Puts the letters in the middle of the line's height, so that LineSpacing adds equally
        // above and below. With a spacing of 1 this is top - tallest * Ascent.
        const float baseLine = top - (height + tallest * (Fonts::Ascent - Fonts::Descent)) / 2;

        lines.push_back({layout.letters.size(), layout.underlines.size(), layout.carets.size(), 0});
        float x = 0;
        float inkEnd = 0;
        std::size_t nextCaret = from;
        for (std::size_t i = first; i < last; ++i) {
            const Shaped& letter = shaped[i];
            const std::size_t character = letter.Letter.Cluster;
            // If one letter stands for several characters, as a ligature does, the later ones get
            // their caret at its right end, together with the character that follows.
            for (; nextCaret <= character; ++nextCaret) AddCaret(nextCaret, x);
            const LetterStyle& look = text.StyleOf(character);
            const float advance = letter.Advance();
            layout.letters.push_back({letter.Font.Face, letter.Letter.Glyph,
                                      Vector2(x, baseLine) + letter.Letter.Offset * letter.Size, letter.Size,
                                      letter.Font.IsSlanted, look.Color});
            if (look.IsUnderlined) Underline(x, baseLine, advance, look);
            x += advance;
            // Blanks at the end do not count for the width, or they would push a centred line to
            // the left.
            if (!IsBlank(text.Characters[character])) inkEnd = x;
        }
        for (; nextCaret < to; ++nextCaret) AddCaret(nextCaret, x);
        // Only the end of a paragraph gets a caret here. Where a line was merely broken, the
        // character belongs to the next line, which adds it.
        if (to == text.Characters.size() || text.Characters[to] == '\n') AddCaret(to, x);

        lines.back().Width = inkEnd;
        layout.size.X = std::max(layout.size.X, inkEnd);
        layout.lineHeight = height;
        ++layout.lineCount;
        top -= height;
    }

    // The character may be one past the last, so Offsets needs an entry for the end too.
    void AddCaret(std::size_t character, float x) { layout.carets.push_back({text.Offsets[character], {x, top}}); }

    void Underline(float x, float baseLine, float advance, const LetterStyle& look) {
        // At size 40 it lies between 6 and 3.6 below the base line.
        const Rect area{{x, baseLine - look.Size * 0.15f}, {advance, look.Size * 0.06f}};
        // Letters side by side share one underline, but never across lines: one from an earlier
        // line is not touched.
        if (layout.underlines.size() > lines.back().FirstUnderline) {
            TextLayout::Line& last = layout.underlines.back();
            const bool continues =
                std::abs(last.Area.End().X - x) < 0.01f && last.Color == look.Color && last.Area.Size.Y == area.Size.Y;
            if (continues) {
                last.Area.Size.X += advance;
                return;
            }
        }
        layout.underlines.push_back({area, look.Color});
    }

    void Align() {
        if (style.Alignment == TextAlignment::Left) return;
        const float box = width == NoLimit ? layout.size.X : width;
        const float share = style.Alignment == TextAlignment::Center ? 0.5f : 1.0f;
        // An end for the last real line, since the loop always looks at the next one.
        lines.push_back({layout.letters.size(), layout.underlines.size(), layout.carets.size(), 0});
        for (std::size_t i = 0; i + 1 < lines.size(); ++i) {
            const SetLine& line = lines[i];
            const SetLine& next = lines[i + 1];
            // For a line of 120 in a box of 200 this is 40 in the middle and 80 on the right.
            const float shift = (box - line.Width) * share;
            for (std::size_t n = line.FirstLetter; n < next.FirstLetter; ++n) layout.letters[n].Position.X += shift;
            for (std::size_t n = line.FirstUnderline; n < next.FirstUnderline; ++n) {
                layout.underlines[n].Area.Position.X += shift;
            }
            for (std::size_t n = line.FirstCaret; n < next.FirstCaret; ++n) layout.carets[n].Top.X += shift;
        }
    }

    TextLayout& layout;
    const RichText text;
    const TextStyle& style;
    const float width;
    float breakWidth = NoLimit;  // of the present paragraph
    bool hasPhrases = false;     // in it
    int partedPhrases = 0;
    float top = 0;
    std::vector<Shaped> shaped;
    std::vector<ShapedLetter> run;
    std::vector<SetLine> lines;
};

TextLayout::TextLayout(std::string_view text, const TextStyle& style, float width) {
    Setter(*this, text, style, width).Run();
}

// Expects that a text which fits at one size also fits at any smaller one. The smallest size is
// returned untested if nothing above it fits.
float TextLayout::FittingSize(std::string_view text, TextStyle style, Vector2 box, float smallest, float largest) {
    const auto fits = [&](float size) {
        style.Size = size;
        const TextLayout layout(text, style, box.X);
        const Vector2 needed = layout.Size();
        return !layout.breaksWords && needed.X <= box.X * 1.0001f && needed.Y <= box.Y * 1.0001f;
    };
    if (fits(largest)) return largest;
    // From 10 to 50 this takes seven layouts after the first and ends less than 0.5 below the
    // limit.
    while (largest - smallest > 0.5f) {
        const float middle = (smallest + largest) / 2;
        (fits(middle) ? smallest : largest) = middle;
    }
    return smallest;
}

Vector2 TextLayout::CaretAt(std::size_t offset) const {
    if (carets.empty()) return {};
    // An offset within a character of several bytes goes on to the next caret, and one past the
    // end to the last. The search needs carets sorted by offset, as PutLine() adds them.
    const auto found = std::ranges::lower_bound(carets, offset, {}, &Caret::Offset);
    return found != carets.end() ? found->Top : carets.back().Top;
}

// Of several in one place the last one counts, so that no letter is parted from its accent.
std::size_t TextLayout::OffsetAt(Vector2 point) const {
    const Caret* nearest = nullptr;
    Vector2 best;
    for (const Caret& caret : carets) {
        const Vector2 distance{std::abs(caret.Top.X - point.X), std::abs(caret.Top.Y - lineHeight / 2 - point.Y)};
        // The line counts first, measured to its middle, and the distance across only within the
        // same line. A point far to the right of a short line thus stays in that line.
        if (nearest == nullptr || distance.Y < best.Y - 0.01f ||
            (distance.Y <= best.Y + 0.01f && distance.X <= best.X)) {
            nearest = &caret;
            best = distance;
        }
    }
    return nearest != nullptr ? nearest->Offset : 0;
}

}  // namespace Engine
