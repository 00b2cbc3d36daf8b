#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// Sound, tips before a flight, the language, and how the motor of an electric brush runs.
class Sky_SettingUI final : public Widget {
public:
    Event<> Closed;

    // Whether the child that plays gets a tip before each flight.
    static bool WantsTips();

    void OnCreated() override;

private:
    void PutSwitch(Ground panel, float top, const char* picture, Wording text, bool isOn,
                   std::function<void(bool)> changed);
    void Open(const std::function<void(Ground page)>& build);
    void GoBack();

    Ref<GameObject> page;  // over the switches
};

}  // namespace App
