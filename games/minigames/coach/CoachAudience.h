#pragma once

#include <vector>

#include "games/minigames/coach/Jaws.h"

namespace App {

// The friends of areas that were taught already: they look over the upper jaw, more and more of them.
class CoachAudience final : public Component {
public:
    explicit CoachAudience(const Jaws& jaws) : jaws(jaws) {}

    void Join(std::size_t number);
    void SetCheering(bool cheer) { isCheering = cheer; }

    void OnFrame() override;

private:
    struct Fan {
        GameObject* Object;
        float Angle;  // on the jaw's arch
        float Phase;
        float Rise = 0;  // from 0 to 1
    };

    const Jaws& jaws;
    std::vector<Fan> fans;
    float height = 0;  // of the jaw's edge, over the row of teeth
    float time = 0;
    bool isCheering = false;
};

}  // namespace App
