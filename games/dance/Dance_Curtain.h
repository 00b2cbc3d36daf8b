#pragma once

#include <array>

#include "app/shell/Namespace.h"
#include "engine/core/Task.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Look.h"

namespace App {

// The curtain between the menu and the stage: it closes over the one and opens on the other, whatever
// lies over them meanwhile.
class Dance_Curtain final : public SingleInstance<Dance_Curtain> {
public:
    // Until nothing is seen any longer.
    static Task<> Close();
    static void Open() { Instance()->isClosed = false; }
    static bool IsOpen() { return Instance()->share <= 0; }

    void OnFrame() override;

private:
    void OnFirstCreated() override;

    std::array<GameObject*, 2> halves{};
    bool isClosed = false;
    float share = 0;   // of the stage that is covered
    float waited = 0;  // seconds since it has closed
};

}  // namespace App
