#pragma once

#include <array>

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Look.h"

namespace App {

// Asks for stars after a brushing that went well: every three months at most, until somebody has given
// many. Those go on to the store; few stars lead to an e-mail to the makers.
class RateAppPopup final : public SingleInstance<RateAppPopup> {
public:
    static void ShowRateAppPopup();
    static void Hide();  // without an answer

private:
    static constexpr int MostStars = 5;

    void OnFirstCreated() override { Object().Name = "RateAppPopup"; }
    void Build();
    void ButtonAction_StarClick(int star);
    void ButtonAction_Continue();
    void ClosePopup();

    int starRating = 0;  // 0: none yet
    Ref<GameObject> page;
    Image* nubo = nullptr;
    std::array<Image*, MostStars> stars{};
    Label* errorMessage = nullptr;
};

}  // namespace App
