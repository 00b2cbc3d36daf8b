#pragma once

#include <chrono>
#include <optional>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Label;
}

namespace App {

// Asks for somebody's birthday: empty at first, and filled from a calendar that a touch opens. Its
// page lies on a PageStack.
//
//     DateField& birthday = form.Put<DateField>(form.Next(104));
//     birthday.Changed.Add(this, &Page::RefreshNext);
class DateField final : public Widget {
public:
    Event<> Changed;  // by a hand

    std::optional<std::chrono::year_month_day> GetDate() const { return date; }
    void SetDate(std::optional<std::chrono::year_month_day> replacement);

    void OnCreated() override;

private:
    void OpenCalendar();

    std::optional<std::chrono::year_month_day> date;
    Label* text = nullptr;
};

}  // namespace App
