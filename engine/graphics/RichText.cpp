/*
 * Splits a text into characters and gives each one a style and the offset in the source where it
 * began. The constructor reads from front to back and offers what stands between angle brackets to
 * Tags, whose stack of open tags yields the current style. Characters refer to the list of styles
 * by index. A tag that is unknown, malformed or closed out of order stays in the text as it was
 * written.
 */
#include "engine/graphics/RichText.h"

#include <charconv>

#include "engine/core/Text.h"
#include "engine/graphics/TextLayout.h"

namespace Engine {

namespace {

// "40" or "80%"; nothing when it is no sensible size.
std::optional<float> ParseSize(std::string_view value, float base) {
    float size = 0;
    const char* end = value.data() + value.size();
    const auto [rest, error] = std::from_chars(value.data(), end, size);
    // The limit holds for the number as written, before any percent sign is applied.
    if (error != std::errc() || !(size > 0) || size > 2000) return std::nullopt;
    if (rest == end) return size;
    // With a base of 20, "80%" gives 16. Any other ending, as in "40px", is refused.
    return std::string_view(rest, end) == "%" ? std::optional(base * size / 100) : std::nullopt;
}

class Tags {
public:
    explicit Tags(const TextStyle& base) : base(base) {
        // The lowest entry carries the base style and is never closed, so Current has something to
        // return at any time.
        open.push_back({{}, {base.Size, base.IsBold, base.IsItalic, base.IsUnderlined, false, {}}});
    }

    const LetterStyle& Current() const { return open.back().Style; }

    // Whether it was a tag; one that is not known stays in the text.
    bool Take(std::string_view tag) {
        if (tag.starts_with('/')) return Close(tag.substr(1));
        const std::size_t equals = tag.find('=');
        const std::string_view name = tag.substr(0, equals);
        const std::string_view value = equals == std::string_view::npos ? std::string_view() : tag.substr(equals + 1);
        // Starts from the enclosing style, so that nested tags add up: an i within a b is bold and
        // italic.
        LetterStyle style = Current();
        if (name == "b" && value.empty()) {
            style.IsBold = true;
        } else if (name == "i" && value.empty()) {
            style.IsItalic = true;
        } else if (name == "u" && value.empty()) {
            style.IsUnderlined = true;
        } else if (name == "nobr" && value.empty()) {
            style.IsUnbroken = true;
        } else if (const auto color = name == "color" ? Color::Parse(value) : std::nullopt) {
            style.Color = color;
        } else if (const auto size = name == "size" ? ParseSize(value, base.Size) : std::nullopt) {
            // Percentages refer to the base size, not to the enclosing tag: 50% within 50% is
            // still half the base.
            style.Size = *size;
        } else {
            return false;
        }
        // The name is a view into the text, which outlives the tags, as they exist during the
        // constructor alone.
        open.push_back({name, style});
        return true;
    }

private:
    struct Tag {
        std::string_view Name;
        LetterStyle Style;  // everything up to this tag taken together
    };

    bool Close(std::string_view name) {
        // Closes just the innermost tag: in "<b><i>x</b>" the last tag stays as text. The check of
        // the size keeps "</>" from matching the base entry, whose name is empty.
        if (open.back().Name != name || open.size() == 1) return false;
        open.pop_back();
        return true;
    }

    const TextStyle& base;
    std::vector<Tag> open;
};

}  // namespace

RichText::RichText(std::string_view text, const TextStyle& base) {
    Tags tags(base);
    std::string_view rest = text;
    const auto add = [&](char32_t character, std::size_t offset) {
        // A style is added when it differs from the last one, so a run of letters shares one
        // entry. One that returns later is added again: "a<b>b</b>c" makes three.
        if (Styles.empty() || Styles.back() != tags.Current()) Styles.push_back(tags.Current());
        Characters.push_back(character);
        Offsets.push_back(offset);
        StyleIndex.push_back(static_cast<std::uint16_t>(Styles.size() - 1));
    };
    while (!rest.empty()) {
        const std::size_t offset = text.size() - rest.size();
        if (base.IsRich && rest.front() == '<') {
            const std::size_t end = rest.find('>');
            // Without a closing bracket, or when Take refuses, the "<" is read as a plain
            // character and reading goes on right behind it.
            if (end != std::string_view::npos) {
                const std::string_view tag = rest.substr(1, end - 1);
                const bool isBreak = tag == "br" || tag == "br/" || tag == "/br";
                const bool isLetter = tag == "lt";
                if (isBreak) add('\n', offset);
                if (isLetter) add('<', offset);
                if (isBreak || isLetter || tags.Take(tag)) {
                    rest.remove_prefix(end + 1);
                    continue;
                }
            }
        }
        // Also shortens the rest, which is what brings the loop to its end.
        const char32_t character = TakeCharacter(rest);
        // Dropped, so that a line ending of "\r\n" counts as a single break.
        if (character != '\r') add(character, offset);
    }
    // One more offset than there are characters, so that the last one has an end as well.
    Offsets.push_back(text.size());
}

}  // namespace Engine
