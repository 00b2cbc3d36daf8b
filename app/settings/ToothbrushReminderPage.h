#pragma once

#include <chrono>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

class DatePicker;

// How long the brush head still lasts: two months from the day on which it was put on.
class ToothbrushReminderPage final : public Widget {
public:
    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void ShowToothbrushReminderPage();
    void Reset();

    // The date is only kept when it is confirmed.
    void Button_Reminder_ShowSetManualPopup();
    void Confirm();
    void ClosePopup();

    std::chrono::local_days shownDay;
    Label* subheaderText = nullptr;
    Image* gauge = nullptr;
    Image* brushHead = nullptr;
    Image* wear = nullptr;  // over it, for adults
    Label* dayCount = nullptr;
    Label* sessionCount = nullptr;
    Label* tipText = nullptr;
    Ref<GameObject> popup;
    DatePicker* datePicker = nullptr;
};

}  // namespace App
