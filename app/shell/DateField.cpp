/*
 * Shows a chosen date or a placeholder, and lets a touch replace it through a calendar on a page
 * of its own. The field and the calendar hold separate days: what is picked there reaches the
 * field on Confirm, while Cancel closes the page and leaves the field as it was. Changed is raised
 * on Confirm but not by SetDate, so code can fill the field without setting off its listeners.
 */
#include "app/shell/DateField.h"

#include <cmath>

#include "app/shell/DatePicker.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Texts.h"
#include "app/shell/WallClock.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"

namespace App {

void DateField::OnCreated() {
    Button& field = Put<Button>(Fill());
    field.Put<Image>(Fill(), Shapes::Rounded(32), Palette::Paper);
    field.Put<Image>(Fill(), Shapes::Frame(32, 6), Palette::Ink);
    field.Put<Image>(At(Anchor::Right, {-30, 0}, {84, 84}), GetPicture("icons/calendar"));
    TextStyle style = Texts::Body;
    // A field 104 high gives 37.44, rounded to 37.
    style.Size = std::round(GetBox().GetSize().Y * 0.36f);  // as in an input field
    text = &field.Put<Label>(Fill({.Left = 40, .Bottom = 8, .Right = 140, .Top = 8}), "", style);
    text->FitBetween(28, style.Size);
    field.Clicked.Add(this, &DateField::OpenCalendar);
    // The label was made without text, so this gives it the placeholder.
    SetDate(date);
}

// Needs the label that OnCreated makes, so it can't be called earlier.
void DateField::SetDate(std::optional<std::chrono::year_month_day> replacement) {
    date = replacement;
    text->SetText(date ? Wording(Format().Date(*date)) : Key("_NewEditProfileplaceholderbirthday_"));
    text->Tint = date ? Palette::Ink : Palette::Ink.WithAlpha(0.6f);
}

void DateField::OpenCalendar() {
    PageStack& stack = *Object().GetAbove<PageStack>();
    stack.OpenOver([&](Box& page) {
        Image& sheet = PutPopupPanel(page, {846, 1230}).Panel;
        sheet.Put<Label>(Along(Anchor::Top, 110, 20), Key("_NewEditProfileselecteddate_"), Texts::Title)
            .FitBetween(32, 56);
        DatePicker& picker = sheet.Put<DatePicker>(Fill({.Left = 30, .Bottom = 200, .Right = 30, .Top = 140}));
        // An empty field opens the calendar on today, which is also the last day on offer.
        picker.Show(date.value_or(std::chrono::year_month_day(Today())), {.AllowsFuture = false});
        const auto close = [&stack, &page] { stack.Close(page); };
        PutButton(sheet, Part({{0, 0}, {0.5f, 0}}, {.Left = 40, .Bottom = 40, .Right = 10, .Top = -160}),
                  Key("_GenericText_Cancel"), Palette::Plum)
            .Clicked.Add(this, close);
        PutButton(sheet, Part({{0.5f, 0}, {0.5f, 0}}, {.Left = 10, .Bottom = 40, .Right = 40, .Top = -160}),
                  Key("_GenericText_Confirm"))
            .Clicked.Add(this, [this, close, &picker] {
                // Stored before Changed is raised, so that listeners read the new day from
                // GetDate.
                SetDate(picker.GetDate());
                close();
                Changed.Raise();
            });
    });
}

}  // namespace App
