/*
 * Edits one line of UTF-8 text. The caret and the anchor are byte offsets into it, with the
 * selection between them. Keys, typed text and touches change these three, and Refresh then lays
 * out the label, the selection and the caret from them. Changes to the text go through TellChange,
 * which also raises Changed. Input decides which field has the focus and calls BeginEditing and
 * EndEditing. Text still being composed is kept apart and only shown.
 */
#include "engine/ui/InputField.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"

namespace Engine {

namespace {

constexpr std::string_view HiddenLetter = "•";
constexpr float CaretWidth = 4;
constexpr float SmallestPlaceholder = 28;

// Bytes of the form 10xxxxxx continue a UTF-8 character; all others begin one.
bool IsInsideCharacter(char byte) {
    return (static_cast<unsigned char>(byte) & 0xc0) == 0x80;
}

std::size_t CountCharacters(std::string_view text) {
    return static_cast<std::size_t>(std::ranges::count_if(text, [](char byte) { return !IsInsideCharacter(byte); }));
}

// On a Japanese keyboard digits and Latin letters are as wide as the others.
std::string Narrow(std::string_view text) {
    std::string narrow;
    while (!text.empty()) {
        const std::string_view letter = text.substr(0, 3);
        const bool isWide = letter >= "！" && letter <= "～";  // in the order of "!" to "~"
        // The wide forms run from EF BC 81 to EF BD 9E, three bytes each. For "Ａ", EF BC A1, this
        // gives 32 + 0 * 64 + 33 = 65, which is "A". Other characters are copied byte by byte.
        narrow += isWide ? static_cast<char>(' ' + (letter[1] & 3) * 64 + (letter[2] & 63)) : letter[0];
        text.remove_prefix(isWide ? 3 : 1);
    }
    return narrow;
}

}  // namespace

void InputField::OnCreated() {
    const float height = GetBox().GetSize().Y;
    // A field 100 high gets letters of 36 and a margin of 30 on either side. Below, the selection
    // is put in before the text and the caret after it, so they lie under and over the letters.
    const TextStyle style{.Size = std::round(height * 0.36f), .IsRich = false};
    window = &Put<Box>(Fill({.Left = height * 0.3f, .Right = height * 0.3f}));
    window->Object().Add<Mask>();
    selection = &window->Put<Image>(Place{}, Palette::Sun);
    shown = &window->Put<Label>(Fill(), "", style);
    placeholder = &window->Put<Label>(Fill(), placeholderText, style, Palette::Ink.WithAlpha(0.6f));
    caretLine = &window->Put<Image>(Place{}, Palette::Ink);
    for (Image* mark : {selection, caretLine}) mark->CatchesTouches = false;
    for (Label* label : {shown, placeholder}) label->Wraps = false;
    placeholder->FitBetween(std::min(SmallestPlaceholder, style.Size), style.Size);

    Pressed.Add(this, &InputField::PutCaret);
    Dragged.Add(this, &InputField::DragCaret);
    Clicked.Add(this, &InputField::Focus);
    // Text set before this point was only stored, since Refresh does nothing without a label.
    Refresh();
}

void InputField::OnDisabled() {
    // EndEditing follows from this, and raises Ended only if the object is still active.
    if (IsFocused()) Input::Current().SetFocus(nullptr);
}

void InputField::SetText(std::string_view replacement) {
    if (replacement == text) return;
    // Whoever mends what is just being typed leaves the user at the same letter.
    const std::size_t behind = isTelling ? CountCharacters(std::string_view(text).substr(caret)) : 0;
    text = replacement;
    caret = text.size();
    // Keeps as many characters behind the caret as before. If a handler turns "12345" with the
    // caret after "123" into "12,345", the caret goes back two from the end, to after "12,3".
    for (std::size_t i = 0; i < behind; ++i) caret = Before(caret);
    anchor = caret;
    TellChange();
}

void InputField::SetPlaceholder(Wording replacement) {
    placeholderText = std::move(replacement);
    if (placeholder != nullptr) placeholder->SetText(placeholderText);
}

bool InputField::IsFocused() const {
    return Input::Current().GetFocus() == this;
}

void InputField::Focus() {
    if (CanBeUsed()) Input::Current().SetFocus(this);
}

void InputField::BeginEditing() {
    isEdited = true;
    blink = 0;
    Refresh();
}

void InputField::EndEditing() {
    // Lets Ended come once for each editing, even if this is called again.
    if (!std::exchange(isEdited, false)) return;
    anchor = caret;
    Refresh();
    if (Object().IsActive()) Ended.Raise(text);
}

// Counts in bytes. Offsets past the end are cut to it, but ones inside a character aren't moved.
void InputField::Select(std::size_t from, std::size_t to) {
    anchor = std::min(from, text.size());
    caret = std::min(to, text.size());
    Refresh();
}

// Editing begins when the finger goes up again: it may want to scroll a list.
void InputField::PutCaret(const Finger& finger) {
    MoveCaret(OffsetAt(finger), false);
}

void InputField::DragCaret(const Finger& finger) {
    MoveCaret(OffsetAt(finger), true);
}

std::size_t InputField::OffsetAt(const Finger& finger) const {
    return FromShown(shown->OffsetAt(shown->GetBox().FromScreen(finger.Position)));
}

// The anchor stays where a selection began while the caret moves. Where both are equal, nothing is
// selected.
void InputField::MoveCaret(std::size_t to, bool keepsSelection) {
    caret = to;
    if (!keepsSelection) anchor = caret;
    blink = 0;
    Refresh();
}

void InputField::Press(const KeyPress& press) {
    const auto [first, last] = std::minmax(caret, anchor);
    const bool hasSelection = first != last;
    switch (press.Key) {
        case KeyCode::Left:
            // Without Shift an arrow key first collapses a selection to the side it points to,
            // instead of moving on by a letter.
            return MoveCaret(hasSelection && !press.HasShift ? first : Before(caret), press.HasShift);
        case KeyCode::Right:
            return MoveCaret(hasSelection && !press.HasShift ? last : After(caret), press.HasShift);
        case KeyCode::Home:
        case KeyCode::Up:
            return MoveCaret(0, press.HasShift);
        case KeyCode::End:
        case KeyCode::Down:
            return MoveCaret(text.size(), press.HasShift);
        case KeyCode::Backspace:
            // At the start of the text Before gives 0 again, and Erase ignores an empty range.
            return hasSelection ? Erase(first, last) : Erase(Before(caret), caret);
        case KeyCode::Delete:
            return hasSelection ? Erase(first, last) : Erase(caret, After(caret));
        case KeyCode::SelectAll:
            return Select(0, text.size());
        case KeyCode::Cut:
        case KeyCode::Copy:
            // A hidden text can't reach the clipboard.
            if (!hasSelection || kind == Kind::Hidden) return;
            Screen::Current().SetClipboard(text.substr(first, last - first));
            if (press.Key == KeyCode::Cut) Erase(first, last);
            return;
        case KeyCode::Paste:
            return Type(Screen::Current().GetClipboard());
        default:
            return;
    }
}

void InputField::Erase(std::size_t from, std::size_t to) {
    if (!IsEditable || from == to) return;
    text.erase(from, to - from);
    caret = anchor = from;
    TellChange();
}

void InputField::Type(std::string_view typed) {
    if (!IsEditable) return;
    const auto [first, last] = std::minmax(caret, anchor);
    // The selection is about to be replaced, so its characters leave room for new ones.
    const std::size_t others =
        CountCharacters(text) - CountCharacters(std::string_view(text).substr(first, last - first));
    // With at most 10 characters, 8 present and 3 of them selected, 5 others remain and 5 may
    // come. The min keeps the difference from wrapping when SetText has put in more than the
    // limit. Without a limit the number of bytes is enough, as no text has more characters than
    // bytes.
    const std::size_t room = MostCharacters == 0 ? typed.size() : MostCharacters - std::min(others, MostCharacters);
    const bool isLatin = kind == Kind::Number || kind == Kind::Email;
    // Narrowed before it is filtered, or wide digits would be thrown out of a number.
    const std::string allowed = isLatin ? Allowed(Narrow(typed), room) : Allowed(typed, room);
    if (allowed.empty()) return;
    text.replace(first, last - first, allowed);
    caret = anchor = first + allowed.size();
    TellChange();
}

void InputField::Compose(std::string_view unfinished) {
    composed = IsEditable ? unfinished : "";
    blink = 0;
    Refresh();
}

std::string InputField::Allowed(std::string_view typed, std::size_t room) const {
    std::string allowed;
    std::size_t count = 0;
    bool isTaken = false;
    for (const char byte : typed) {
        if (!IsInsideCharacter(byte)) {
            const bool isControl = static_cast<unsigned char>(byte) < ' ' || byte == 0x7f;
            const bool isDigit = byte >= '0' && byte <= '9';
            // Decided at the first byte of a character and kept for the rest, so none is cut in
            // two. With room for 2, "aéb" becomes "aé".
            isTaken =
                !isControl && count < room && (kind != Kind::Number || isDigit) && (kind != Kind::Email || byte != ' ');
            if (isTaken) ++count;
        }
        if (isTaken) allowed += byte;
    }
    return allowed;
}

// In "aé", three bytes long, this leads from 3 to 1, and After leads from 1 back to 3. Both stay
// put at their end of the text.
std::size_t InputField::Before(std::size_t offset) const {
    while (offset > 0 && IsInsideCharacter(text[--offset])) continue;
    return offset;
}

std::size_t InputField::After(std::size_t offset) const {
    if (offset == text.size()) return offset;
    while (++offset < text.size() && IsInsideCharacter(text[offset])) continue;
    return offset;
}

void InputField::TellChange() {
    blink = 0;
    Refresh();
    // A handler of Changed may call SetText, which ends up here again. The field is then redrawn,
    // but Changed isn't raised a second time.
    if (std::exchange(isTelling, true)) return;
    Changed.Raise(text);
    isTelling = false;
}

std::string InputField::ToShown(std::string_view part) const {
    if (!ShowsDots()) return std::string(part);
    std::string dots;
    for (std::size_t i = CountCharacters(part); i > 0; --i) dots += HiddenLetter;
    return dots;
}

std::size_t InputField::FromShown(std::size_t offset) const {
    // Offsets in the label don't fit the text while a word is being composed, so the caret stays
    // where it is.
    if (!composed.empty()) return caret;
    if (!ShowsDots()) return std::min(offset, text.size());
    std::size_t found = 0;
    // A dot takes three bytes. Offset 6 means two dots, and so two characters from the start,
    // however many bytes these have.
    for (std::size_t dots = offset / HiddenLetter.size(); dots > 0; --dots) found = After(found);
    return found;
}

void InputField::Reveal(bool reveal) {
    isRevealed = reveal;
    Refresh();
}

void InputField::Refresh() {
    if (shown == nullptr) return;
    std::string visible = text;
    std::size_t end = caret;
    std::size_t start = anchor;
    if (!composed.empty()) {
        const auto [first, last] = std::minmax(caret, anchor);
        // Changes only the copy that is shown: the word stands in place of the selection, with the
        // caret behind it. The text waits for Type.
        visible.replace(first, last - first, composed);
        start = end = first + composed.size();
    }
    shown->SetText(ToShown(visible));
    const bool isFocused = IsFocused();
    placeholder->Object().SetActive(visible.empty());
    const auto placeOf = [&](std::size_t offset) {
        // The dots of a hidden text have other lengths than its letters, so the offset is
        // converted before the label is asked.
        const std::size_t before = ToShown(std::string_view(visible).substr(0, offset)).size();
        return shown->CaretAt(before).X - shown->GetBox().Area().Position.X;
    };

    // The text moves along under a caret that would leave the field.
    Box& line = shown->GetBox();
    const float width = window->GetSize().X;
    const float caretX = placeOf(end);
    const float spare = std::min(0.0f, width - CaretWidth - shown->WidthOfOneLine());
    float shift = isFocused ? line.GetPosition().X : 0;
    // In a window 200 wide with a text of 300, the caret at the end gives a shift of 200 - 4 - 300
    // = -104. If it then goes to 50, the shift becomes -50, just enough to show it at the left
    // edge.
    shift = std::clamp(shift, -caretX, width - CaretWidth - caretX);
    // Leaves no gap behind a long text, and takes a field without focus back to its beginning.
    line.SetPosition({isFocused ? std::clamp(shift, spare, 0.0f) : 0, 0});

    const float height = shown->GetStyle().Size * 1.3f;
    // The marks are children of the window and not of the label, so the label's shift is added. It
    // has to be set by now.
    const auto put = [&](Image& mark, float from, float to) {
        mark.GetBox().SetPlace({.AnchorMin = Anchor::Left,
                                .AnchorMax = Anchor::Left,
                                .Pivot = Anchor::Left,
                                .Position = {from + line.GetPosition().X, 0},
                                .Size = {to - from, height}});
    };
    const float anchorX = placeOf(start);
    put(*selection, std::min(caretX, anchorX), std::max(caretX, anchorX));
    put(*caretLine, caretX, caretX + CaretWidth);
    selection->Object().SetActive(isFocused && start != end);
    caretLine->Object().SetActive(isFocused);
}

void InputField::OnFrame() {
    if (!IsFocused()) return;
    Screen::Current().SetCaret(caretLine->GetBox().AreaOnScreen());
    blink += FrameSeconds();
    // Lit for 0.6 of each second. Typing and moving set the time back to 0, so the caret is
    // visible right after them.
    caretLine->Object().SetActive(std::fmod(blink, 1.0f) < 0.6f);
}

}  // namespace Engine
