#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

class AppScenes;
class Form;

// For testers: the brush, the log, and other backends. Production builds have none.
class DebugMenu final : public Widget {
public:
    // Over all pages, until it is closed.
    static void Show(Scene& scene);
    // Says along the lower edge which build this is.
    static void AddBuildInfo(AppScenes& app);

    void OnCreated() override;
    void OnFrame() override;

private:
    void PutOverrides(Form& form);
    void PutLog(Form& form);
    void SaveOverrides();
    void Close() const;

    Label* brush = nullptr;
    Label* memory = nullptr;
    Label* events = nullptr;
    Label* log = nullptr;
    InputField* apiRoot = nullptr;
    InputField* userId = nullptr;
    float sinceLogRead = 1;  // seconds
};

}  // namespace App
