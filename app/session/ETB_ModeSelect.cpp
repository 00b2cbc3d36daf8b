/*
 * Offers two motor modes as cards and keeps them in step with the brush. A tap goes through Select
 * into selected and, in the settings, on to the brush by Apply; at the first run the confirm
 * button does that. OnFrame reads the brush's mode back through FollowBrush and colours the cards
 * from selected. The free functions tell whether a brush can be set up, and if not, why; the
 * calibration page asks them as well.
 */
#include "app/session/ETB_ModeSelect.h"

#include <cmath>
#include <utility>

#include "app/account/UserAccount.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Sdk.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"

namespace App {

using Molarix::Mobile::UIKit::ConnectionState;

// Any mode but Sensitive gets the label of Power.
const char* LabelOf(MotorMode mode) {
    if (mode == MotorMode::Sensitive) return "_Settings_Kestrel_ModeSelect_IconLabel_Sensitive";
    return IsAdultApp() ? "_Settings_Plover_ModeSelect_IconLabel_Clean"
                        : "_Settings_Kestrel_ModeSelect_IconLabel_Power";
}

bool CanSetUpBrush() {
    return Sdk().GetConnectionState(1) == ConnectionState::Ready && Sdk().IsElectric(1);
}

GameObject& ETB_ModeSelect::ShowFirstRun(Ground page) {
    Box& layer = page.Put<Box>(Fill());
    AddCanvas(layer.Object(), Cover::Hud);
    Image& panel = PutPopupPanel(layer, {840, 1040}).Panel;
    // Closing this way sends no mode to the brush. The confirm button looks for the canvas above
    // it and destroys that object, so the canvas must sit on the layer.
    const auto close = [&layer] { layer.Object().Destroy(); };
    panel.Object().Add<BackKey>().Pressed.Add(&panel, close);
    PutIconButton(panel, At(Anchor::TopRight, {-20, -20}, {92, 92}), GetPicture("icons/close"))
        .Clicked.Add(&panel, close);
    panel.Put<ETB_ModeSelect>(Fill(), DisplayMode::FIRSTRUN);
    return layer.Object();
}

// Ask only when CanSetUpBrush is false; for a connected electric brush it would still name the
// missing motor.
Wording GetSetUpObstacle() {
    const bool isThere = Sdk().GetConnectionState(1) == ConnectionState::Ready;
    return isThere ? Key("_Settings_Brush_OnlyElectric")
                   : ForReader("_Settings_Kestrel_ModeSelect_Alert_ButtonInactive");
}

void ETB_ModeSelect::OnCreated() {
    intro = &Put<Label>(At(Anchor::Top, {0, -40}, {570, 110}), Wording(), Texts::Heading);
    intro->FitBetween(30, Texts::Heading.Size);
    question = &Put<Label>(At(Anchor::Top, {0, -160}, {760, 60}),
                           Key(IsAdultApp() ? "_Settings_Kestrel_ModeSelect_SelectHeader_FirstRun"
                                            : "_Settings_Kestrel_ModeSelect_SelectHeader"),
                           Texts::Centered);
    PutCard(cards[0], MotorMode::Sensitive, -1, "icons/motor-sensitive", Key(LabelOf(MotorMode::Sensitive)),
            ForReader("_Settings_Kestrel_ModeSelect_IconCaption_Sensitive"));
    PutCard(cards[1], MotorMode::Power, 1, "icons/motor-power", Key(LabelOf(MotorMode::Power)),
            Key(IsAdultApp() ? "_Settings_Plover_ModeSelect_IconCaption_Clean"
                             : "_Settings_Kestrel_ModeSelect_IconCaption_Power"));
    details = &Put<Label>(At(Anchor::Top, {0, -740}, {760, 90}), Wording(), Texts::Centered);
    details->FitBetween(28, 34);
    if (mode == DisplayMode::FIRSTRUN) {
        details->SetText(ForReader("_Kestrel_FirstRunPopup_BottomCaption"));
        PutButton(*this, At(Anchor::Top, {0, -860}, {460, 130}), Key("_CONFIRMBUTTON")).Clicked.Add(this, [this] {
            Apply();
            GetBox().Object().GetAbove<Canvas>()->Object().Destroy();
        });
    } else if (!IsAdultApp()) {
        PutFeedbackSwitch(*this, 870);
    }
}

// side is -1 or 1: with centres 200 from the middle and cards 370 wide, a gap of 30 remains
// between them. The listener captures of by value, since it is called after PutCard has returned.
void ETB_ModeSelect::PutCard(Card& card, MotorMode of, float side, const char* icon, Wording label, Wording caption) {
    card.Mode = of;
    card.Ground = &Put<Image>(At(Anchor::Top, {side * 200, -240}, {370, 470}), Shapes::Rounded(44), Palette::Mist);
    card.Ground->Put<Image>(At(Anchor::Top, {0, -30}, {190, 190}), GetPicture(icon));
    names.Fit(card.Ground->Put<Label>(At(Anchor::Top, {0, -225}, {330, 70}), std::move(label), Texts::Heading), 30,
              Texts::Heading.Size);
    captions.Fit(card.Ground->Put<Label>(At(Anchor::Top, {0, -300}, {320, 150}), std::move(caption), Texts::Centered),
                 28, 34);
    card.Ground->Object().Add<Button>().Clicked.Add(this, [this, of] { Select(of); });
}

void ETB_ModeSelect::Select(MotorMode chosen) {
    if (!CanSetUpBrush()) return GlobalUIController::ShowTextAlert(GetSetUpObstacle());
    GlobalSoundManager::PlayButtonSound(true);
    selected = chosen;
    if (mode != DisplayMode::SETTINGSMENU) return;
    // Starts the span in which FollowBrush asks again and the brush's old mode does not overwrite
    // the choice.
    choiceAge = 0;
    Apply();
}

void ETB_ModeSelect::Apply() {
    // Empty once the brush was lost, and then nothing is sent.
    if (selected) Sdk().SetMotorMode(*selected, 1);
}

// A brush that is still being set takes no other mode: it is asked again each second. A mode that has
// no card leaves the choice as it was.
void ETB_ModeSelect::FollowBrush() {
    constexpr float Patience = 5;
    const MotorMode now = Sdk().GetMotorMode(1);
    if (choiceAge) {
        // The second try comes when a full second is crossed: a step from 0.98 to 1.01 asks again,
        // one from 1.01 to 1.03 does not.
        const float before = *choiceAge;
        *choiceAge += FrameSeconds();
        if (now != selected && std::floor(*choiceAge) > std::floor(before)) Apply();
        // Gives up after five seconds; from the next frame on the cards follow the mode the brush
        // really has.
        if (*choiceAge >= Patience) choiceAge.reset();
    } else if (now == MotorMode::Sensitive || now == MotorMode::Power) {
        selected = now;
    }
}

void ETB_ModeSelect::OnFrame() {
    // Without a usable brush the choice is dropped, so that a new connection starts from the mode
    // of the brush.
    if (!CanSetUpBrush()) {
        selected.reset();
        choiceAge.reset();
    } else if (mode == DisplayMode::SETTINGSMENU || !selected) {
        // At the first run the brush is read only until something is selected, so it cannot undo a
        // tap. If its mode has no card, Sensitive is marked.
        FollowBrush();
        if (!selected && mode == DisplayMode::FIRSTRUN) selected = MotorMode::Sensitive;
    }
    const bool isManual = Sdk().GetConnectionState(1) == ConnectionState::Ready && !Sdk().IsElectric(1);
    intro->SetText(isManual       ? GetSetUpObstacle()
                   : IsAdultApp() ? Key("_Settings_Plover_ModeSelect_Intro")
                                  : Key("_Settings_Kestrel_ModeSelect_Intro"));
    question->Object().SetActive(!isManual);
    const bool isOnMist = IsAdultApp() && mode == DisplayMode::SETTINGSMENU;
    const Color plain = isOnMist ? Palette::Paper : Palette::Mist;
    for (const Card& card : cards) {
        // An empty selected equals no mode, so no card is marked then.
        card.Ground->Tint = !CanSetUpBrush() ? Palette::Stone : selected == card.Mode ? Palette::Leaf : plain;
    }
    if (mode == DisplayMode::SETTINGSMENU) ShowBrush();
}

// For the settings only: at the first run details holds a caption that this would replace.
void ETB_ModeSelect::ShowBrush() {
    const bool isThere = Sdk().GetConnectionState(1) >= ConnectionState::Ready;
    details->Object().SetActive(isThere);
    if (isThere) {
        details->SetText(Wording("<b>%1:</b> %2\n<b>%3:</b> %4")
                             .With("%1", Key("_Settings_Kestrel_ModeSelect_MolarixDetails_ID"))
                             .With("%2", Sdk().GetSerial(1))
                             .With("%3", Key("_Settings_Kestrel_ModeSelect_MolarixDetails_Firmware"))
                             .With("%4", Sdk().GetFirmwareRevision(1)));
    }
}

// top is the distance below the upper edge, as a positive number. The setting stores the opposite
// of what the switch shows: on means that messages are not hidden, hence the negation both when
// reading and when writing.
void PutFeedbackSwitch(Ground ground, float top) {
    ground
        .Put<Label>(At(Anchor::Top, {-110, -top}, {540, 110}),
                    ForReader("_Settings_Kestrel_Calibration_DisableFeedback"), Texts::Body)
        .FitBetween(28, Texts::Body.Size);
    Toggle& toggle = PutSwitch(ground, At(Anchor::Top, {290, -top - 5}, {190, 100}),
                               !UserAccount::Instance()->GetHideFeedbackMessages());
    toggle.Changed.Add(&toggle, [](bool isOn) { UserAccount::Instance()->SetHideFeedbackMessages(!isOn); });
}

}  // namespace App
