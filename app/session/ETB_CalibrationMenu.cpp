/*
 * Measures for a fixed time how hard the brush is pressed and shows the average on a gauge.
 * OnFrame waits for the motor to start; that or the button calls ShowCalibrationPage, which swaps
 * the gauge for the timer and hands Calibrating to the task scope. While the scope holds a task,
 * OnFrame does no drawing, so the task alone writes the timer. Afterwards ShowResult draws the
 * gauge from Result() and lastFailure, which a run leaves behind.
 */
#include "app/session/ETB_CalibrationMenu.h"

#include <algorithm>
#include <cmath>

#include "app/account/UserAccount.h"
#include "app/session/ETB_ModeSelect.h"
#include "app/session/MXConnectUI.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/KeepAwake.h"
#include "app/shell/Sdk.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/SameSize.h"

namespace App {

using Molarix::Mobile::UIKit::BatteryLevel;
using Molarix::Mobile::UIKit::BrushingPressure;

namespace {

constexpr float RunTime = 10;
constexpr float PicturesASecond = 10;
constexpr float Scale = 10;  // of a result

// From light to hard.
constexpr std::array SegmentColors{Color::Rgb(0xe8cb55), Color::Rgb(0x649755), Color::Rgb(0xa03865)};
constexpr std::array SegmentKeys{"_Settings_Kestrel_Calibration_Result_GaugeLevel_Low",
                                 "_Settings_Kestrel_Calibration_Result_GaugeLevel_Mid",
                                 "_Settings_Kestrel_Calibration_Result_GaugeLevel_High"};

// The middle of the segment that stands for it.
float PlaceOf(BrushingPressure pressure) {
    // The formula takes levels that count from 1, one for each segment: the second gives 1.5 * 10
    // / 3 = 5.
    return (static_cast<float>(pressure) - 0.5f) * Scale / static_cast<float>(SegmentColors.size());
}

}  // namespace

void ETB_CalibrationMenu::OnCreated() {
    Image& panel = PutPanel(*this, At(Anchor::Top, {0, -20}, {800, 1000}));
    header = &panel.Put<Label>(At(Anchor::Top, {0, -40}, {720, 80}), Wording(), Texts::Heading);
    header->FitBetween(30, Texts::Heading.Size);
    instructions = &panel.Put<Label>(At(Anchor::Top, {0, -125}, {700, 150}), Wording(), Texts::Centered);
    instructions->FitBetween(28, Texts::Centered.Size);

    gauge = &panel.Put<Box>(At(Anchor::Top, {0, -360}, {560, 280}));
    const Place round = Place{.AnchorMin = Anchor::Bottom, .AnchorMax = Anchor::Bottom, .Size = {560, 560}};
    // Each is a sixth of a full circle, turned to 90, 30 and -30 degrees, so the three fill the
    // half circle that the needle sweeps. SegmentColors and SegmentKeys go by the same index and
    // must keep this order.
    for (std::size_t i = 0; i < segments.size(); ++i) {
        segments[i] = &gauge->Put<Image>(round, Shapes::Circle());
        segments[i]->FillKind = Image::Fill::Round;
        segments[i]->FillAmount = 1.0f / 6;
        segments[i]->Object().Transform.SetAngle(90 - 60 * static_cast<float>(i));
    }
    Place middle = round;
    middle.Size = {300, 300};
    gauge->Put<Image>(middle, Shapes::Circle(), Palette::Paper);
    needle = &gauge->Put<Image>(
        Place{.AnchorMin = Anchor::Bottom, .AnchorMax = Anchor::Bottom, .Pivot = Anchor::Bottom, .Size = {22, 220}},
        Shapes::Rounded(11), Palette::Ink);
    Place hub = round;
    hub.Size = {56, 56};
    gauge->Put<Image>(hub, Shapes::Circle(), Palette::Ink);
    const std::array<Place, 3> places{At(Anchor::BottomLeft, {-70, -80}, {240, 60}),
                                      At(Anchor::Top, {0, 62}, {300, 56}),
                                      At(Anchor::BottomRight, {70, -80}, {240, 60})};
    SameSize levels;
    for (std::size_t i = 0; i < places.size(); ++i) {
        levels.Fit(gauge->Put<Label>(places[i], Key(SegmentKeys[i]), Texts::Centered), 28, Texts::Centered.Size);
    }

    timer = &panel.Put<Box>(At(Anchor::Top, {0, -310}, {600, 600}));
    timer->Put<Image>(Fill(), Shapes::Circle(), Palette::Mist);
    passed = &timer->Put<Image>(Fill(), Shapes::Circle(), Palette::Leaf);
    passed->FillKind = Image::Fill::Round;
    timer->Put<Image>(Fill(40), Shapes::Circle(), Palette::Paper);
    const bool isAdultApp = IsAdultApp();
    if (!isAdultApp) {
        friendWhoBrushes = &timer->Put<Image>(At(Anchor::Center, {0, 50}, {314, 340}));
        friendWhoBrushes->Object().Add<BlinkAnimator>();
    }
    secondsLeft =
        &timer->Put<Label>(isAdultApp ? Fill(60) : At(Anchor::Bottom, {0, 66}, {200, 100}), Wording(), Texts::Title);

    start = &PutButton(panel, At(Anchor::Bottom, {0, 60}, {460, 130}), Wording());
    start->Clicked.Add(this, &ETB_CalibrationMenu::ShowCalibrationPage);
    PutFeedbackSwitch(*this, 1060);
}

// The first reason found wins, and the order counts: the later questions make sense only for a
// connected brush with a motor. OnFrame locks the button by the answer, ShowResult explains it.
Wording ETB_CalibrationMenu::FindObstacle() {
    if (!CanSetUpBrush()) return GetSetUpObstacle();
    if (!Sdk().CanSensePressure(1)) return Key("_Settings_Pressure_NotFelt");
    if (!Sdk().IsPressureSensingEnabled(1)) {
        if (Sdk().GetBatteryLevel(1) <= BatteryLevel::Low) {
            return Wording("%1\n%2")
                .With("%1", Key("_Settings_Pressure_WeakBattery"))
                .With("%2", Key("_Text_MenuMessage_FirmwareUpdate_LowBattery_2"));
        }
        if (Sdk().IsAdults(1) && Sdk().GetMotorMode(1) != MotorMode::Power) {
            return Key("_Settings_Pressure_OtherMode").With("%#BRUSHMODE#%", Key(LabelOf(MotorMode::Power)));
        }
        return Key("_Settings_Pressure_ConnectAgain");
    }
    return UserAccount::Instance()->GetHideFeedbackMessages() ? ForReader("_Settings_Pressure_TipsOff") : Wording();
}

void ETB_CalibrationMenu::OnEnabled() {
    // A motor has to be seen at rest before its start counts. ShowResult below also brings the
    // gauge back if the page was closed in the middle of a run, with the timer showing.
    wasMotorRunning = true;
    lastFailure = {};
    ShowResult();
}

// Gives a reference, so that reading and writing reach the same place. Ask for it anew each time,
// since the place depends on whether MXConnectUI has an instance just then.
std::optional<float>& ETB_CalibrationMenu::Result() {
    MXConnectUI* brushes = MXConnectUI::Instance();
    return brushes != nullptr ? brushes->CalibratedPressure : ownResult;
}

void ETB_CalibrationMenu::OnFrame() {
    const MotorMode mode = Sdk().GetMotorMode(1);
    // The exchange stands first so that it is carried out on each frame, also without a brush.
    if (std::exchange(motorMode, mode) != mode || !CanSetUpBrush()) ownResult.reset();
    if (!run.IsEmpty()) return;
    // From here on wasMotorRunning holds the present state and wasRunning the one before, so
    // hasStarted is true only on the frame in which the motor goes from off to on.
    const bool wasRunning = std::exchange(wasMotorRunning, Sdk().IsMotorRunning(1));
    const bool hasStarted = wasMotorRunning && !wasRunning;
    start->IsInteractable = FindObstacle().IsEmpty();
    ShowResult();
    // Comes last, because ShowResult would hide the timer again.
    if (hasStarted) ShowCalibrationPage();
}

void ETB_CalibrationMenu::ShowCalibrationPage() {
    if (!FindObstacle().IsEmpty() || !run.IsEmpty()) return;
    GlobalSoundManager::PlayButtonSound(true);
    header->SetText(Key("_Settings_Kestrel_Calibration_ProgressHeader"));
    instructions->SetText(ForReader("_Settings_Kestrel_Calibration_ProgressMessage"));
    instructions->GetBox().SetPosition({0, -125});
    gauge->Object().SetActive(false);
    start->Object().SetActive(false);
    timer->Object().SetActive(true);
    run.Start(Calibrating());
}

// Takes one sample a frame and averages those in which pressure was felt: two frames at 5 and one
// at 8.33 give 6.11. Frames without pressure use up time but do not pull the average down.
Task<> ETB_CalibrationMenu::Calibrating() {
    const KeepAwake screen;
    float sum = 0;
    int count = 0;
    bool hasRun = false;
    for (float time = 0; time < RunTime; time += FrameSeconds()) {
        passed->FillAmount = time / RunTime;
        // Rounded up, so it begins at 10 and still shows 1 when 9.2 seconds have passed.
        secondsLeft->SetText(std::to_string(static_cast<int>(std::ceil(RunTime - time))));
        if (friendWhoBrushes != nullptr) {
            const int picture = static_cast<int>(time * PicturesASecond) % 8;
            friendWhoBrushes->Sprite = GetPicture("nubo-moves/brush-" + std::to_string(picture));
        }
        co_await NextFrame();
        hasRun |= Sdk().IsMotorRunning(1);
        const BrushingPressure pressure = Sdk().GetPressure(1);
        if (pressure == BrushingPressure::None) continue;
        sum += PlaceOf(pressure);
        ++count;
    }
    // A run that felt nothing also wipes out the earlier result. hasRun then tells a motor that
    // ran without pressure from one that was off throughout.
    Result() = count > 0 ? std::optional(sum / static_cast<float>(count)) : std::nullopt;
    lastFailure = count > 0 ? Wording() : Key(hasRun ? "_Settings_Pressure_NotFelt" : "_Settings_Pressure_MotorOff");
    // OnFrame did not look at the motor during the run. Without this, a motor switched on
    // meanwhile would seem to have just started and would set off another run at once.
    wasMotorRunning = Sdk().IsMotorRunning(1);
}

void ETB_CalibrationMenu::ShowResult() {
    const std::optional<float> result = Result();
    timer->Object().SetActive(false);
    gauge->Object().SetActive(true);
    start->Object().SetActive(true);
    needle->Object().SetActive(result.has_value());
    // A result of 0 turns the needle to 90 degrees, 5 leaves it upright, and 10 turns it to -90.
    if (result) needle->Object().Transform.SetAngle(90 - 180 * std::clamp(*result / Scale, 0.0f, 1.0f));
    for (std::size_t i = 0; i < segments.size(); ++i) segments[i]->Tint = result ? SegmentColors[i] : Palette::Stone;
    header->SetText(result ? ForReader("_Settings_Kestrel_Calibration_Result_PressureLevel") : Wording());
    const Wording obstacle = FindObstacle();
    // A result goes first, then what stands in the way now, then why the last run failed.
    instructions->SetText(result                   ? Wording()
                          : !obstacle.IsEmpty()    ? obstacle
                          : !lastFailure.IsEmpty() ? lastFailure
                                                   : ForReader("_Settings_Kestrel_Calibration_CalibrateInstructions"));
    instructions->GetBox().SetPosition({0, -80});  // without a header
    start->Caption->SetText(
        Key(result ? "_Settings_Kestrel_Calibration_Button_Restart" : "_Settings_Kestrel_Calibration_Button_Start"));
}

}  // namespace App
