#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"

namespace Engine {
class PageStrip;
}

namespace App {

// What adults see before their first login: in three pages, what brush and app do together. It lies
// over the login and goes by itself.
class AdultOnboarding final : public Widget {
public:
    // Whether nobody has seen it on this phone.
    static bool IsDue();

    void OnCreated() override;

private:
    void Continue();

    PageStrip* strip = nullptr;
};

}  // namespace App
