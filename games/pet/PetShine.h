#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"

namespace App {

// A gleam that crosses its box every six seconds, as over glass.
class PetShine final : public Widget {
public:
    void OnCreated() override;
    void OnFrame() override;

private:
    Box* reflectionObj = nullptr;
    float waitbetweeneachreflection = 0;
};

}  // namespace App
