/*
 * Lays out a message as a sheet over the page and passes the answer to a receiver. The sheet is
 * never adjusted: a new message, another language or another size of the page destroys it and
 * builds it again from the stored message. Buttons, back key and taps beside them all end in
 * Answer, while Hide closes without telling the receiver.
 */
#include "app/shell/GenericPopupController.h"

#include <algorithm>
#include <utility>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/PopupPanel.h"
#include "engine/ui/BackKey.h"

namespace App {

namespace {

constexpr float Margin = 60;
constexpr float Spacing = 36;
constexpr float PictureHeight = 260;
constexpr float SmallestPicture = 120;
constexpr float ButtonHeight = 120;
constexpr TextStyle BodyStyle{.Size = 42, .Alignment = TextAlignment::Center};
constexpr TextStyle HeaderStyle{.Size = 54, .IsBold = true, .Alignment = TextAlignment::Center};

// An empty text gives 0, by which Build leaves the header and its spacing out.
float HeightOf(const Wording& text, const TextStyle& style, float width) {
    return text.IsEmpty() ? 0 : TextLayout(text.Text(true), style, width).Size().Y + 4;
}

// Puts things below each other.
class Column {
public:
    // Starts at the margin: after a picture 260 high, the next thing stands at 60 + 260 + 36 =
    // 356.
    explicit Column(Ground ground) : ground(ground) {}

    template <typename T, typename... Args>
    T& Put(Vector2 size, Args&&... args) {
        T& put = ground.Put<T>(At(Anchor::Top, {0, -y}, size), std::forward<Args>(args)...);
        y += size.Y + Spacing;
        return put;
    }

private:
    Ground ground;
    float y = Margin;
};

}  // namespace

void GenericPopupController::OnCreated() {
    // Texts of another length take another panel.
    Vocabulary::Current().Changed.Add(this, [this] {
        if (IsShown()) Build();
    });
}

void GenericPopupController::Show(PopupMessage next, Receiver<PopupAnswer> answered) {
    message = std::move(next);
    receiver = std::move(answered);
    // Lets Answer notice that the receiver has shown another message.
    ++showCount;
    Build();
}

void GenericPopupController::OnFrame() {
    if (IsShown() && message.IsSolved && message.IsSolved()) Hide();
    // Asks again whether it is shown, since the line before may have closed it.
    if (IsShown() && GetBox().GetSize() != builtFor) Build();  // another shape of the page
}

void GenericPopupController::Hide() {
    if (sheet) sheet->Destroy();
}

void GenericPopupController::Build() {
    Hide();
    builtFor = GetBox().GetSize();
    const bool hasConfirm = !message.ConfirmLabel.IsEmpty();
    const bool hasCancel = !message.CancelLabel.IsEmpty();
    const float width = PopupWidth(GetBox());
    const float inner = width - 2 * Margin;
    const float headerHeight = HeightOf(message.Header, HeaderStyle, inner - 2 * Margin);
    float rest = 2 * Margin;
    if (headerHeight > 0) rest += headerHeight + Spacing;
    if (hasConfirm || hasCancel) rest += ButtonHeight + Spacing;
    const float room = GetBox().GetSize().Y - Margin - rest;
    const float wantedHeight = HeightOf(message.Text, BodyStyle, inner);
    // When room is short, the picture shrinks first, from 260 down to 120; after that the text
    // gets less height and a smaller font. With one button, no header and a page 1600 high, rest
    // is 276 and room 1264, so a text of 300 leaves the picture its full 260.
    const float pictureHeight = std::clamp(room - wantedHeight - Spacing, SmallestPicture, PictureHeight);
    if (message.Picture) rest += pictureHeight + Spacing;
    const float textHeight = std::min(wantedHeight, GetBox().GetSize().Y - Margin - rest);

    const PopupPanel popup = PutPopupPanel(*this, {width, std::max(textHeight + rest, 320.0f)});
    sheet = popup.Ground.Object();
    sheet->Add<BackKey>().Pressed.Add(this, &GenericPopupController::Exit);
    Column column(popup.Panel);
    if (message.Picture) column.Put<Image>({inner, pictureHeight}, message.Picture).KeepsAspect = true;
    if (headerHeight > 0) {
        column.Put<Label>({inner - 2 * Margin, headerHeight}, message.Header, HeaderStyle).FitBetween(28, 54);
    }
    // Fills the panel up to its least height of 320: with one button and nothing else, rest is 276
    // and the text gets at least 44.
    Label& text = column.Put<Label>({inner, std::max(textHeight, 320 - rest)}, message.Text, BodyStyle);
    text.FitBetween(28, BodyStyle.Size);

    const float share = hasConfirm && hasCancel ? 0.5f : 1;
    const auto putButton = [&](float from, const Wording& label, Color color, PopupAnswer answer) {
        Box& row = popup.Panel.Put<Box>(Along(Anchor::Bottom, ButtonHeight, Margin - 10));
        // A single button is indented by a fifth of the inner width on both sides; two of them
        // share the row.
        const float side = share < 1 ? 12 : inner * 0.2f;
        PutButton(row, Part({{from, 0}, {share, 1}}, {.Left = side, .Right = side}), label, color)
            .Clicked.Add(this, [this, answer] { Answer(answer); });
    };
    const bool isDeletion = message.IsDeletion;
    if (hasCancel) {
        // For a deletion the two change places, so cancelling stands on the right. With a single
        // button, 1 - share is 0 and it keeps the whole row.
        putButton(isDeletion ? 1 - share : 0, message.CancelLabel, isDeletion ? Palette::Leaf : Palette::Plum,
                  PopupAnswer::Cancel);
    }
    if (hasConfirm) {
        putButton(isDeletion ? 0 : 1 - share, message.ConfirmLabel, isDeletion ? Palette::Berry : Palette::Leaf,
                  PopupAnswer::Confirm);
    }
    if (hasConfirm && hasCancel) return;

    // The whole sheet takes the tap, so the cross is just a picture without a handler.
    sheet->Add<TouchArea>().Clicked.Add(this, &GenericPopupController::Exit);
    Image& cross = popup.Panel.Put<Image>(At(Anchor::TopRight, {-28, -28}, {44, 44}), Shapes::Of(Shapes::Icon::Cross));
    cross.Tint = Palette::Stone;
}

void GenericPopupController::Exit() {
    // With two buttons the back key gets here too, and has no effect.
    if (message.ConfirmLabel.IsEmpty() || message.CancelLabel.IsEmpty()) Answer(PopupAnswer::Exit);
}

void GenericPopupController::Answer(PopupAnswer answer) {
    GlobalSoundManager::PlayButtonSound(answer == PopupAnswer::Confirm);
    // The receiver may destroy this popup or call Show, which replaces the stored receiver while
    // it runs. Hence the reference, the copy and the count: if it was 3 and is now 4, the new
    // message stays.
    const Ref<GenericPopupController> self = this;
    const int answeredMessage = showCount;
    const Receiver<PopupAnswer> hears = receiver;
    hears(answer);
    if (self && showCount == answeredMessage) Hide();
}

}  // namespace App
