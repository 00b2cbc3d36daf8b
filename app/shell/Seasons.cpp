/*
 * Chooses and animates decorations by the local date and hour. GetLandscape builds a picture name
 * from season, light and orientation, and PutLandscape lays that picture on a page, with snow if
 * Christmas is available. The components below work on their own object: one picks a sprite once
 * when it starts, the others move it frame by frame.
 */
#include "app/shell/Seasons.h"

#include <algorithm>
#include <array>
#include <string>

#include "app/shell/AppStartHook.h"
#include "app/shell/WallClock.h"
#include "app/shell/Weather.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/ui/Image.h"

namespace App {

using namespace std::chrono;

namespace {

// {24, 12} becomes 24 December of the year in now, and {6, 1, NextYear} becomes 6 January of the
// year after it; other values of Year are taken as they are.
local_days ToDay(const SeasonGraphicSwitch::Date& date, year now) {
    const year wanted = date.Year == SeasonGraphicSwitch::Date::ThisYear   ? now
                        : date.Year == SeasonGraphicSwitch::Date::NextYear ? now + years(1)
                                                                           : year(date.Year);
    return local_days(wanted / date.Month / date.Day);
}

int Hour() {
    return static_cast<int>(floor<hours>(Now() - Today()).count());
}

}  // namespace

bool IsLandscapeDark(Light light) {
    // Night lasts from 20:00 until 5:59. Light::Day is never dark, whatever the hour.
    return light == Light::OfTheHour && (Hour() < 6 || Hour() >= 20);
}

std::string GetLandscape(Light light) {
    constexpr std::array seasons{"winter", "spring", "summer", "autumn"};
    const AppStartHook& hook = AppStartHook::Current();
    const unsigned month = static_cast<unsigned>(year_month_day(Today()).month());
    // December gives 12 % 12 / 3 = 0 and so joins January and February; March gives 1, November 11
    // / 3 = 3. Christmas forces winter in any month.
    std::string name = std::string("backgrounds/") + seasons[hook.IsChristmasAvailable() ? 0 : month % 12 / 3];
    if (IsLandscapeDark(light)) {
        name += "-night";
    } else if (light == Light::OfTheHour && Hour() >= 18) {
        name += "-evening";
    }
    return hook.IsPortrait() ? name : name + "-wide";
}

void PutLandscape(Ground page, Light light) {
    const Sprite picture = GetPicture(GetLandscape(light));
    page.Put<Image>(At(Anchor::Center, {}, picture->Picture->Size()), picture);
    if (AppStartHook::Current().IsChristmasAvailable()) page.Put<Weather>(Fill(), Weather::Kind::Snow);
}

void SeasonGraphicSwitch::OnStart() {
    const local_days today = Today();
    const year year = year_month_day(today).year();
    for (const GraphicSwitch& part : switches) {
        // No break after a match, so a later window overwrites the sprite of an earlier one.
        if (today < ToDay(part.Start, year) || today > ToDay(part.End, year)) continue;
        if (auto* renderer = Object().Get<SpriteRenderer>()) {
            renderer->Sprite = part.NewGraphic;
        } else if (auto* image = Object().Get<Image>()) {
            image->Sprite = part.NewGraphic;
        }
    }
}

void SnowAnimation::OnFrame() {
    struct Layer {
        float Fall;  // in each frame
        float Degrees;
    };
    static constexpr std::array Layers{Layer{0.02f, 2}, Layer{0.022f, 1.8f}, Layer{0.023f, 1.7f}, Layer{0.025f, 2.2f}};
    for (std::size_t i = 0; i < std::min(Layers.size(), Object().ChildCount()); ++i) {
        Transform& snow = Object().Child(i).Transform;
        snow.Position.Y -= Layers[i].Fall;
        snow.Rotate(Layers[i].Degrees);
        // Adding 14 instead of setting a fixed height keeps the overshoot: -5.01 becomes 8.99. At
        // 0.02 a frame a layer needs 700 frames for one round, at 0.025 only 560, so the layers
        // drift apart.
        if (snow.Position.Y < -5) snow.Position.Y += 14;
    }
}

void AmplitudeFlip::OnFrame() {
    count += FrameSeconds();
    if (count <= 0.5f) return;
    count = 0;
    // Half a turn about the upright axis; the second one brings the object back to where it was.
    Object().Transform.Rotation = Object().Transform.Rotation * Quaternion::Around({0, 1, 0}, 180);
}

}  // namespace App
