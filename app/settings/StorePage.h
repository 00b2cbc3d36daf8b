#pragma once

#include "app/shell/AppStartHook.h"
#include "engine/ui/Widget.h"

namespace App {

class Form;

// The makers' other apps, beside the one that runs.
class StorePage final : public Widget {
public:
    void OnCreated() override;

private:
    void PutApp(Form& form, AppType app);
};

}  // namespace App
