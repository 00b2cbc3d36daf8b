/*
 * Builds the text to be shown from a plain text or a key and puts values in place of their marks,
 * each value being a Wording that is read in the same way. Keys go through the one current
 * Vocabulary, which must exist before a text with a key is asked for.
 */
#include "engine/ui/Wording.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace Engine {

namespace {

Vocabulary* current = nullptr;

}  // namespace

Wording Key(std::string key) {
    Wording wording(std::move(key));
    wording.isKey = true;
    return wording;
}

Wording Wording::With(std::string mark, Wording value) const {
    Wording filled = *this;
    // An empty mark would be found at the start of every rest, and the loop in Text would never
    // move on.
    if (mark.empty()) return filled;
    filled.marks.push_back(std::move(mark));
    filled.values.push_back(std::move(value));
    return filled;
}

bool Wording::FollowsLanguage() const {
    return isKey || std::ranges::any_of(values, &Wording::FollowsLanguage);
}

// In one go, so that a value is never searched for marks.
std::string Wording::Text(bool isRich) const {
    const std::string whole = isKey ? Vocabulary::Current().Find(text) : text;
    std::string shown;
    for (std::string_view rest = whole;;) {
        std::size_t next = marks.size();
        std::size_t nearest = rest.size();
        for (std::size_t i = 0; i < marks.size(); ++i) {
            const std::size_t at = rest.find(marks[i]);
            // A mark that is not found gives npos, which is larger than any size, so it drops out
            // here too. Of two marks at the same place the one added first wins.
            if (at >= nearest) continue;
            nearest = at;
            next = i;
        }
        shown.append(rest.substr(0, nearest));
        if (next == marks.size()) return shown;
        std::string value = values[next].Text(isRich);
        if (isRich && !values[next].FollowsLanguage()) Replace(value, "<", "<lt>");
        shown.append(value);
        rest.remove_prefix(nearest + marks[next].size());
    }
}

Vocabulary::Vocabulary() {
    current = this;
}

Vocabulary::~Vocabulary() {
    current = nullptr;
}

Vocabulary& Vocabulary::Current() {
    return *current;
}

void Vocabulary::Use(Function function) {
    lookUp = std::move(function);
    // Raised before the event, so that a listener already sees the new number.
    ++revision;
    Changed.Raise();
}

std::string Vocabulary::Find(std::string_view key) const {
    return lookUp ? lookUp(key) : std::string(key);
}

}  // namespace Engine
