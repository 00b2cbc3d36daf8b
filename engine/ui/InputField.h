#pragma once

#include <string>
#include <string_view>

#include "engine/ui/TouchArea.h"
#include "engine/ui/Wording.h"

namespace Engine {

class Image;
class Label;

// One line of text that the user types.
//
// The text may be changed at any time, also while its change is being told: that is not told
// again.
class InputField final : public TouchArea {
public:
    enum class Kind {
        Text,
        Email,   // no blanks
        Number,  // digits only
        Hidden,  // shown as dots
    };

    explicit InputField(Kind kind = Kind::Text, Wording placeholder = {})
        : kind(kind), placeholderText(std::move(placeholder)) {}

    const std::string& GetText() const { return text; }
    void SetText(std::string_view replacement);
    void SetPlaceholder(Wording replacement);
    Kind GetKind() const { return kind; }
    // Shows what a hidden field holds, or hides it again.
    void Reveal(bool reveal);
    std::size_t MostCharacters = 0;  // 0: any number
    bool IsEditable = true;          // otherwise it can only be read
    bool IsAlone = false;            // Enter ends it and leads nowhere: it is no part of a form

    Event<std::string> Changed;
    Event<std::string> Ended;  // the user is done with it, by the enter key or by going elsewhere

    bool IsFocused() const;
    void Focus();

    // Between the two lies what is selected, counted in bytes.
    std::size_t GetCaret() const { return caret; }
    std::size_t GetSelectionStart() const { return anchor; }
    void Select(std::size_t from, std::size_t to);

    // In a list, a finger on a field that is not being edited scrolls.
    bool TakesDrags() const override { return IsFocused(); }

    void OnCreated() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    friend class Input;

    void BeginEditing();
    void EndEditing();
    void Press(const KeyPress& press);
    void Type(std::string_view typed);
    void Compose(std::string_view unfinished);

    void PutCaret(const Finger& finger);
    void DragCaret(const Finger& finger);
    std::size_t OffsetAt(const Finger& finger) const;
    void MoveCaret(std::size_t to, bool keepsSelection);
    void Erase(std::size_t from, std::size_t to);
    std::string Allowed(std::string_view typed, std::size_t room) const;
    std::size_t Before(std::size_t offset) const;
    std::size_t After(std::size_t offset) const;
    void TellChange();
    void Refresh();
    std::string ToShown(std::string_view part) const;
    std::size_t FromShown(std::size_t offset) const;

    bool ShowsDots() const { return kind == Kind::Hidden && !isRevealed; }

    const Kind kind;
    bool isRevealed = false;
    Wording placeholderText;
    std::string text;
    std::string composed;  // by an input method, and no text yet; shown in place of what is selected
    std::size_t caret = 0;
    std::size_t anchor = 0;  // the other end of the selection
    bool isEdited = false;
    bool isTelling = false;
    float blink = 0;  // seconds

    Box* window = nullptr;
    Label* shown = nullptr;
    Label* placeholder = nullptr;
    Image* selection = nullptr;
    Image* caretLine = nullptr;
};

}  // namespace Engine
