#pragma once

#include <string>
#include <string_view>

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"

namespace Engine {
class InputField;
class PageStack;
}  // namespace Engine

namespace App {

// Asks parents for their e-mail address now and then: after every third game of all children, four
// times at most, and never again once they have given it. It stays on this phone.
//
//     EmailCapture::Offer(pages, "Sky_");  // when the menu opens
class EmailCapture final : public Widget {
public:
    // Opens over the page if it is time. The game's settings begin with the prefix.
    static void Offer(PageStack& pages, std::string prefix);
    static bool HasAddress(const std::string& prefix);
    static bool IsAddress(std::string_view text);

    explicit EmailCapture(std::string prefix) : prefix(std::move(prefix)) {}

    void OnCreated() override;

private:
    void Submit();
    void Close();

    const std::string prefix;
    InputField* address = nullptr;
};

}  // namespace App
