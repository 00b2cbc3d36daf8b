#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Widget.h"

namespace App {

// The songs to choose from, each with its picture and its name.
class SongList final : public Widget {
public:
    static constexpr int SongCount = 5;

    Event<int> Chosen;  // from 0

    void OnCreated() override;
};

}  // namespace App
