/*
 * Stacks widgets down a scrolling page by keeping a running height. Next hands out the place at
 * that height and moves it on, so the order of the calls is the order on the page, and each place
 * should be asked for once. The Put methods build on Next, and the page's scrollable size grows
 * with every step. List rows and signs further down also choose their look by edition.
 */
#include "app/shell/Form.h"

#include <algorithm>
#include <string>

#include "app/shell/AppStartHook.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/Names.h"
#include "engine/graphics/Pictures.h"
#include "sdk/facade/BrushSdkController.h"

namespace App {

namespace {

constexpr float FieldHeight = 104;

// A keyboard covers the app; brushes stay connected meanwhile.
void Register(InputField& field) {
    // Without an SDK instance there is nobody to tell, and the field works on its own.
    if (auto* sdk = Molarix::Mobile::UIKit::BrushSdkController::Instance()) {
        // The callback may be asked after the field is gone, so it holds a Ref and tests it before
        // use.
        sdk->RegisterInputField([ref = Ref(&field)] { return ref && ref->IsFocused(); });
    }
}

}  // namespace

// On wide screens it stays as narrow as a page that is easy to read.
Form::Form(Engine::Ground page)
    : view(page.Put<ScrollView>(Fill())),
      width(std::min(view.GetBox().GetSize().X - 80, 1000.0f)),
      margin((view.GetBox().GetSize().X - width) / 2) {}

Place Form::Next(float height, float wanted) {
    Place place = Along(Anchor::Top, height);
    place.Position.Y = -used;
    // Takes a margin off both sides of the full width: a view 1200 wide has a width of 1000 and
    // margins of 100, so this is -200.
    place.Size.X = -2 * margin;
    if (wanted > 0) place = At(Anchor::Top, {0, -used}, {std::min(wanted, width), height});
    // The place was fixed above from the old height. A first field of 104 starts at 10 and moves
    // the height on to 138, with the default spacing of 24.
    Advance(height + Spacing);
    return place;
}

void Form::Advance(float height) {
    used += height;
    view.SetContentSize({0, used + 20});
}

Label& Form::PutText(Wording text, const TextStyle& style) {
    // It may be a third longer in another language.
    const float height = TextLayout(text.Text(true), style, width * 0.75f).Size().Y + 4;
    // The height has to be measured before this line, as the text is moved away here.
    Label& label = view.Content().Put<Label>(Next(height), std::move(text), style);
    label.FitBetween(28, style.Size);
    return label;
}

InputField& Form::PutField(Wording placeholder, InputField::Kind kind) {
    InputField& field = PutInputField(*this, Next(FieldHeight), std::move(placeholder), kind);
    Register(field);
    return field;
}

void Form::PutNames(InputField*& first, InputField*& last) {
    // The order of the calls decides who stands on top; both pointers are set either way.
    const bool isFamilyFirst = IsFamilyNameFirst();
    if (isFamilyFirst) last = &PutField(Key("_LN"));
    first = &PutField(Key("_FN"));
    if (!isFamilyFirst) last = &PutField(Key("_LN"));
}

InputField& Form::PutPassword(Wording placeholder) {
    // The row takes one place for field and eye: the eye is a square of 104 at the right, and the
    // field ends 16 before it.
    Box& row = view.Content().Put<Box>(Next(FieldHeight));
    InputField& field =
        PutInputField(row, Fill({.Right = FieldHeight + 16}), std::move(placeholder), InputField::Kind::Hidden);
    Register(field);
    Button& eye = PutIconButton(row, At(Anchor::Right, {}, {FieldHeight, FieldHeight}), GetPicture("icons/eye-closed"));
    eye.Object().Name = "Show password";
    Image& picture = *eye.Object().GetBelow<Image>().back();
    // The lambda keeps its own isShown between clicks, hence mutable. It is flipped in the call to
    // Reveal, so the picture chosen after that already matches the new state.
    eye.Clicked.Add(&field, [&field, &picture, isShown = false]() mutable {
        field.Reveal(isShown = !isShown);
        picture.Sprite = GetPicture(isShown ? "icons/eye" : "icons/eye-closed");
    });
    return field;
}

Label& Form::PutMessage() {
    // Takes its 84 even while empty, so nothing below shifts when a message appears.
    Label& label = view.Content().Put<Label>(Next(84), "", Texts::Centered, CorporateColors::brivonRed);
    label.FitBetween(28, 34);
    return label;
}

Button& Form::PutLink(Wording text) {
    Button& link = view.Content().Put<Button>(Next(88));
    link.Caption = &link.Put<Label>(Fill(), std::move(text), Texts::Centered, Palette::Ink);
    link.Caption->FitBetween(28, 34);
    return link;
}

void BringIntoView(const Widget& part) {
    constexpr float ButtonBelow = 170;
    // Does nothing for a part that lies in no ScrollView.
    if (auto* view = part.Object().GetAbove<ScrollView>()) view->ScrollTo(part.GetBox(), 0.2f, ButtonBelow);
}

ListRow PutListRow(Form& form, std::string_view sign, Wording text) {
    constexpr float Height = 130;
    const Ground ground = form;
    Button& touch = ground.Put<Button>(form.Next(Height));
    Image& sheet = touch.Put<Image>(Fill(), Shapes::Rounded(36), Palette::Paper);
    Image& picture = PutSign(sheet, At(Anchor::Left, {30, 0}, {76, 76}), sign);
    Label& state = sheet.Put<Label>(At(Anchor::Right, {-30, 0}, {150, 80}), "",
                                    TextStyle{.Size = 36, .Alignment = TextAlignment::Right});
    state.FitBetween(28, 36);
    // The text starts at 136: 30 before the sign, 76 for the sign and 30 after it.
    Label& label = sheet.Put<Label>(Fill({.Left = 136, .Right = 30}), std::move(text), TextStyle{.Size = 42});
    label.FitBetween(28, 42);
    return {touch, sheet, picture, label, state};
}

Sprite GetSign(std::string_view name) {
    return GetPicture((IsAdultApp() ? "plain/" : "settings/") + std::string(name));
}

Image& PutSign(Ground ground, const Place& at, std::string_view name) {
    // White leaves the coloured pictures as they are drawn; the adults' ones are tinted with ink.
    const Color tint = IsAdultApp() ? Palette::Ink : Colors::White;
    Image& sign = ground.Put<Image>(at, GetSign(name), tint);
    sign.KeepsAspect = true;
    return sign;
}

}  // namespace App
