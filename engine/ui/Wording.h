#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"

namespace Engine {

// A text to be shown: as it stands, or by a key, which is looked up again whenever the language
// changes.
//
//     PutButton(page, at, "OK");
//     PutButton(page, at, Key("_Play"));
//     label.SetText(Key("_Hello").With("%#NAME#%", child.Name));
class Wording {
public:
    Wording() = default;
    Wording(std::string plain) : text(std::move(plain)) {}
    Wording(const char* plain) : text(plain) {}

    // Puts a value in place of a mark in the text. What looks like a tag in a plain value is
    // shown, not obeyed: somebody may have typed it.
    Wording With(std::string mark, Wording value) const;

    // As it reads now. Rich text is written for a label that understands tags.
    std::string Text(bool isRich = false) const;

    bool IsEmpty() const { return text.empty(); }
    bool FollowsLanguage() const;
    bool operator==(const Wording&) const = default;

private:
    friend Wording Key(std::string key);

    std::string text;
    bool isKey = false;
    std::vector<std::string> marks;
    std::vector<Wording> values;  // one for each mark
};

Wording Key(std::string key);

// Where keys find their texts. There is one at a time; the app fills it.
class Vocabulary final : public Tracked {
public:
    using Function = std::function<std::string(std::string_view key)>;

    Vocabulary();
    ~Vocabulary();

    static Vocabulary& Current();

    // To be called again whenever the language changes: all that is shown by a key follows.
    void Use(Function lookUp);
    Event<> Changed;  // for whoever shows texts of another kind

    // Without a function, the key itself.
    std::string Find(std::string_view key) const;
    // Another one after each change.
    int GetRevision() const { return revision; }

private:
    Function lookUp;
    int revision = 0;
};

}  // namespace Engine
