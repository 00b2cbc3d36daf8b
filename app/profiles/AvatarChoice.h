#pragma once

#include <vector>

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
}

namespace App {

// Lets a child choose its picture: a large one with arrows, and all of them below to tap.
class AvatarChoice final : public Widget {
public:
    explicit AvatarChoice(int avatar) : avatar(avatar) {}
    // The first that nobody else here has.
    static int ForNewChild();

    int GetAvatar() const { return avatar; }

    void OnCreated() override;

private:
    void Show(int index);

    int avatar;
    Image* ring = nullptr;
    Image* preview = nullptr;
    std::vector<Image*> frames;
};

}  // namespace App
