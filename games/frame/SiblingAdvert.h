#pragma once

#include <string>

#include "app/shell/AppStartHook.h"
#include "engine/ui/Look.h"

namespace Engine {
class PageStack;
}

namespace App {

// Shows a picture of another game or app on some starts of this one: the third, then the 8th, 10th, 18th and
// so on, up to the hundredth. Who says yes comes there, and isn't asked about that game again. The kids'
// app, which has them all, shows none.
//
//     SiblingAdvert::Offer(pages, 'S', "Sky_");  // when the menu opens
class SiblingAdvert final : public Widget {
public:
    // Counts once in each visit. The game goes by its letter; its settings begin with the prefix.
    static void Offer(PageStack& pages, char ownCode, std::string prefix);
    static bool IsDue(int starts);
    // How often the game was opened, with this time.
    static int CountStart(const std::string& prefix);
    // Whichever of the others, for whoever asks.
    static SiblingAdvert& Put(Ground page, char ownCode, const std::string& prefix);
    // Somebody wants to see the game with that letter.
    Event<char> Accepted;

    SiblingAdvert(char code, std::string codes, std::string key)
        : code(code), codes(std::move(codes)), key(std::move(key)) {}

    void OnCreated() override;

private:
    void Answer(bool isYes);

    const char code;
    std::string codes;  // of the games that are still to be shown
    const std::string key;
};

}  // namespace App
