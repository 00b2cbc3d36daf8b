/*
 * Builds the editor page by page and writes what is chosen straight into the child's profile.
 * Choices of colour, style and logo go through Choose, which raises Changed and runs refresh to
 * draw the layer anew. A part's button first copies options and photos into before;
 * ReturnToEditHome puts them back or lets the changes stand, and ShowHome drops the copy, so
 * before is set only while a part is open. Purchases run from AttemptUnlock through a popup to
 * UnlockItem, which also alters the copy.
 */
#include "games/dance/Dance_EditMenu.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/shell/Counted.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/SoundManager.h"
#include "app/shell/Texts.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/SameSize.h"
#include "games/dance/Dance_FaceCam.h"
#include "games/dance/Dance_InfiniteScroll.h"
#include "games/dance/Dance_LogicSystem.h"

namespace App {

namespace {

constexpr std::array BoyHair{"_CURLY", "_FLUFFY", "_FRO", "_LONG", "_MULLET", "_SHORT", "_SPIKEY", "_MOHAWK"};
constexpr std::array GirlHair{"_BIG", "_BOB", "_BUNS", "_FLUFFY", "_FRO", "_LONG", "_PLAITS", "_PONYTAIL"};

constexpr int Columns = 5;
constexpr float Spacing = 174;
constexpr float ChoiceSize = 148;

std::vector<Wording> Keys(std::span<const char* const> names) {
    std::vector<Wording> keys;
    for (const char* name : names) keys.push_back(Key(name));
    return keys;
}

// Rows hold five, and a shorter last row is centred: of 7 choices, index 6 is in row 1 with 2 in
// it, so x is 1 - 0.5 = 0.5, or 87 right of the middle, and y is -40 - 174 = -214. index must be
// below count, or the unsigned subtraction may wrap.
Place PlaceOf(std::size_t index, std::size_t count) {
    const std::size_t row = index / Columns;
    const std::size_t inRow = std::min<std::size_t>(Columns, count - row * Columns);
    const float x = static_cast<float>(index % Columns) - static_cast<float>(inRow - 1) / 2;
    return At(Anchor::Top, {Spacing * x, -40 - Spacing * static_cast<float>(row)}, {ChoiceSize, ChoiceSize});
}

}  // namespace

// camera and refresh belong to the page that is destroyed here. A Show method therefore sets them
// after it has opened its page; set earlier, they would be lost again.
Box& Dance_EditMenu::OpenPage() {
    if (page) page->Destroy();
    Box& opened = Put<Box>(Fill());
    page = opened.Object();
    camera = nullptr;
    refresh = nullptr;
    return opened;
}

void Dance_EditMenu::ShowHome() {
    // Without the copy ReturnToEditHome returns false, which tells its caller that the start page
    // is there already.
    before.reset();
    Box& home = OpenPage();
    SameSize names;
    PutPart(home, names, 0, "_TYPE", &Dance_EditMenu::ShowFace);
    PutPart(home, names, 1, "_HAIR", &Dance_EditMenu::ShowHair);
    PutPart(home, names, 2, "_CAMERA", &Dance_EditMenu::ShowCamera);
    PutPart(home, names, 3, "_BODY", &Dance_EditMenu::ShowBody);
    PutPart(home, names, 4, "_LEGS", &Dance_EditMenu::ShowLegs);
    // For a new child moves stays null, and otherwise it points into this very page. GetMoves may
    // therefore be called only for a known child and while the start page is open.
    if (!isNew) moves = &PutPart(home, names, 5, "_MOVES", &Dance_EditMenu::ShowMoves).GetBox();
}

Button& Dance_EditMenu::PutPart(Ground home, SameSize& names, int place, const char* name,
                                void (Dance_EditMenu::*open)()) {
    // The parts form two rows of three: place 4 gives 4 % 3 = 1, so it begins at one third of the
    // width, in the lower half.
    const Vector2 corner{static_cast<float>(place % 3) / 3, place < 3 ? 0.5f : 0.0f};
    Button& button = PutButton(home, Part({corner, {1.0f / 3, 0.5f}}, 12), Wording(), Palette::Mist);
    button.Object().Name = name;
    names.Fit(button.Put<Label>(Along(Anchor::Bottom, 70, 12), Key(name), Texts::Heading), 28, 44);
    // The picture leaves 120 of the height to the name below and the margins, and is no larger
    // than 300 on a big button.
    const Vector2 room = button.GetBox().GetSize() - Vector2(50, 120);
    const float size = std::min({room.X, room.Y, 300.0f});
    Box& square = button.Put<Box>(At(Anchor::Center, {0, 36}, {size, size}));
    const CharacterLook look = child.GetLook();
    // The pictures cover the button, so they let touches through to it.
    const auto show = [&square](const std::string& picture, Color tint = Colors::White) {
        square.Put<Image>(Fill(), GetPicture(picture), tint).CatchesTouches = false;
    };
    const char* gender = look.IsBoy ? "boy" : "girl";
    switch (place) {
        case 0:
            PutHead(square, look);
            break;
        case 1:
            // Hair and fringe are separate pictures, such as figure/hair-girl-3 and
            // figure/fringe-girl-3, and take the same colour.
            for (const char* part : {"hair", "fringe"}) {
                square
                    .Put<Image>(Fill(-26), GetPicture(fmt::format("figure/{}-{}-{}", part, gender, look.HairStyle)),
                                look.Hair)
                    .CatchesTouches = false;
            }
            break;
        case 2:
            show("icons/camera");
            break;
        case 3:
            show("dance/shirt", look.Top);
            break;
        case 4:
            show("dance/trousers", look.Bottom);
            break;
        default:
            show("icons/star");
            break;
    }
    button.Clicked.Add(this, [this, open] {
        GlobalSoundManager::PlayButtonSound(true);
        // Copied before the part opens and can change anything. All three are needed for undoing,
        // because a photo touches the options, the round picture and the new photo.
        before = {child.CharacterOptions, child.profileImage, child.newPhoto};
        (this->*open)();
    });
    return button;
}

// Below lie the ways out: as it was, or as it is now.
Box& Dance_EditMenu::OpenPart() {
    Box& part = OpenPage();
    // The back key undoes the part, just like the button at the left.
    part.Object().Add<BackKey>().Pressed.Add(this, [this] { ReturnToEditHome(false); });
    for (const bool keeps : {false, true}) {
        Button& button =
            PutIconButton(part, At(keeps ? Anchor::BottomRight : Anchor::BottomLeft, {}, {130, 130}),
                          GetPicture(keeps ? "icons/check" : "icons/back"), keeps ? Palette::Leaf : Palette::Plum);
        button.Object().Name = keeps ? "Keep" : "Undo";
        button.Clicked.Add(this, [this, keeps] { ReturnToEditHome(keeps); });
    }
    // The contents end 150 above the bottom, clear of the two buttons, which are 130 high.
    return part.Put<Box>(Fill({.Bottom = 150}));
}

bool Dance_EditMenu::ReturnToEditHome(bool saveChanges) {
    if (!before) return false;
    GlobalSoundManager::PlayButtonSound(saveChanges);
    // A photo that was tried on is taken out of taken either way, so it can't turn up in the next
    // part that is kept.
    const std::shared_ptr<const Bitmap> photo = std::exchange(taken, nullptr);
    if (saveChanges) {
        if (photo != nullptr) child.newPhoto = photo;
    } else {
        child.CharacterOptions = before->Options;
        child.profileImage = before->Photo;
        child.newPhoto = before->NewPhoto;
    }
    // The profile has its final state by now. ShowHome comes after this because it drops before,
    // from which the old look was just restored, and because its pictures are drawn from the
    // profile.
    Changed.Raise();
    ShowHome();
    return true;
}

// Replaces only the layer, so that the arrows above it stay as they are. It lies on the page
// itself and not in the box from OpenPart, and so keeps its own distance from the buttons below
// and from the arrows, which take 100 at the top.
Box& Dance_EditMenu::OpenLayer() {
    if (layer) layer->Destroy();
    Box& opened = page->Get<Box>()->Put<Box>(Fill({.Bottom = 150, .Top = 130}));
    layer = opened.Object();
    return opened;
}

void Dance_EditMenu::ShowFace() {
    constexpr std::array names{"_GENDER", "_SKIN", "_EYES"};
    OpenPart()
        .Put<Dance_InfiniteScroll>(Along(Anchor::Top, 100), Keys(names))
        .Chosen.Add(this, &Dance_EditMenu::ShowFaceLayer);
    ShowFaceLayer(0);
}

void Dance_EditMenu::ShowFaceLayer(int index) {
    // Choose runs this after a choice, which shows the same layer with its mark moved. The index
    // is copied, as the call that set it is long over by then.
    refresh = [this, index] { ShowFaceLayer(index); };
    Box& choices = OpenLayer();
    if (index == 1) return PutColors(choices, LookColors::Skin, Option::SkinColor);
    if (index == 2) return PutColors(choices, LookColors::Eyes, Option::EyeColor);
    SameSize names;
    for (const int type : {0, 1}) {
        Button& button =
            PutButton(choices, At(Anchor::Center, {type == 0 ? -170.0f : 170.0f, 0}, {310, 340}), Wording(),
                      child.CharacterOptions[Option::BodyType] == type ? Palette::Leaf : Palette::Mist);
        // Both heads show the child's own look and differ only in IsBoy. The photo is taken out of
        // the copy, so that the drawn heads can be compared; the profile keeps it.
        CharacterLook look = child.GetLook();
        look.IsBoy = type == 1;
        look.Photo = {};
        PutHead(button.Put<Box>(At(Anchor::Top, {0, -20}, {220, 220})), look);
        names.Fit(button.Put<Label>(Along(Anchor::Bottom, 70, 14), Key(type == 0 ? "_GIRL" : "_BOY"), Texts::Heading),
                  28, 44);
        // No kind of goods is given, so the body type is free and never has a lock.
        PutChoice(button, Option::BodyType, type, {});
    }
}

void Dance_EditMenu::ShowHair() {
    // One number means different hair for the two body types: style 0 is _BIG for a girl and
    // _CURLY for a boy. Both lists need as many names as there are hair styles.
    const auto& names = child.CharacterOptions[Option::BodyType] == 0 ? GirlHair : BoyHair;
    // The stored number picks the name that the arrows begin with, so it is brought into the range
    // of the list first.
    const int style = std::clamp(child.CharacterOptions[Option::HairStyle], 0, CharacterLook::HairStyleCount - 1);
    OpenPart()
        .Put<Dance_InfiniteScroll>(Along(Anchor::Top, 100), Keys(names), style)
        .Chosen.Add(this, [this](int chosen) { Choose(Option::HairStyle, chosen); });
    // Only the colours are drawn anew. The style is chosen with the arrows, outside the layer, and
    // goes to Choose without a question of owning it.
    refresh = [this] { PutColors(OpenLayer(), LookColors::Hair, Option::HairColor, Goods::Hair); };
    refresh();
}

void Dance_EditMenu::ShowBody() {
    constexpr std::array names{"_COLOUR", "_LOGO"};
    OpenPart()
        .Put<Dance_InfiniteScroll>(Along(Anchor::Top, 100), Keys(names))
        .Chosen.Add(this, &Dance_EditMenu::ShowBodyLayer);
    ShowBodyLayer(0);
}

void Dance_EditMenu::ShowBodyLayer(int index) {
    refresh = [this, index] { ShowBodyLayer(index); };
    Box& choices = OpenLayer();
    // Shirt colours and logos are both goods: PutChoice asks for each whether the child owns it,
    // and offers to sell it if not.
    if (index == 0) return PutColors(choices, LookColors::Top, Option::TopColor, Goods::Top);
    for (int logo = 0; logo < CharacterLook::LogoCount; ++logo) {
        Button& button = PutIconButton(choices, PlaceOf(static_cast<std::size_t>(logo), CharacterLook::LogoCount),
                                       GetPicture(fmt::format("figure/logo-{}", logo)), Palette::Mist);
        PutChoice(button, Option::ShirtLogo, logo, Goods::Logo);
    }
}

void Dance_EditMenu::ShowLegs() {
    // There is just one thing to choose here, so a heading stands where other parts have their
    // arrows.
    OpenPart().Put<Label>(Along(Anchor::Top, 100), Key("_LEGS"), Texts::Heading);
    refresh = [this] { PutColors(OpenLayer(), LookColors::Bottom, Option::BottomColor, Goods::Bottom); };
    refresh();
}

// Offers every colour, except that under a photo only the hair colours already owned are left. An
// empty kind never equals Goods::Hair, so isHidden also ensures that kind has a value where it is
// read below.
void Dance_EditMenu::PutColors(Ground choices, std::span<const std::uint32_t> colors, Option option,
                               std::optional<Goods> kind) {
    // Nobody buys what a photo hides.
    const bool isHidden = kind == Goods::Hair && child.GetLook().Photo;
    std::vector<int> offered;
    for (int i = 0; i < std::ssize(colors); ++i) {
        if (!isHidden || child.Owns(*kind, i)) offered.push_back(i);
    }
    for (std::size_t place = 0; place < offered.size(); ++place) {
        // The place in the grid and the number of the colour can differ: if only 0, 3 and 6 are
        // offered, 3 stands at place 1 but is still stored and named by its own number.
        const int color = offered[place];
        Button& button = PutIconButton(choices, PlaceOf(place, offered.size()), Sprite(),
                                       Color::Rgb(colors[static_cast<std::size_t>(color)]));
        button.Object().Name = fmt::format("Colour {}", color + 1);
        PutChoice(button, option, color, kind);
    }
}

// What is worn has a mark, and what isn't owned yet a lock.
void Dance_EditMenu::PutChoice(Button& button, Option option, int value, std::optional<Goods> kind) {
    const bool isOwned = !kind || child.Owns(*kind, value);
    const bool isWorn = child.CharacterOptions[option] == value;
    // The lock comes first: something that is worn but not owned shows a lock and no check mark.
    if (!isOwned || isWorn) {
        Image& sign = button.Put<Image>(At(Anchor::BottomRight, {8, -8}, {58, 58}),
                                        GetPicture(isOwned ? "icons/check" : "icons/lock"));
        sign.CatchesTouches = false;
    }
    // isOwned is fixed when the button is made. After a purchase the layer has to be built anew,
    // or the button would go on asking to unlock.
    button.Clicked.Add(this, [this, option, value, kind, isOwned] {
        GlobalSoundManager::PlayButtonSound(true);
        if (!isOwned) return AttemptUnlock(*kind, value);
        Choose(option, value);
    });
}

// The value is written first, since listeners of Changed and refresh read it from the profile.
// refresh comes last, as it destroys the layer along with the button that was pressed; some pages,
// such as the camera's, have none.
void Dance_EditMenu::Choose(Option option, int value) {
    child.CharacterOptions[option] = value;
    Changed.Raise();
    if (refresh) refresh();
}

void Dance_EditMenu::AttemptUnlock(Goods kind, int item) {
    const int price = Dance_BrusherProfile::GetPrice(prices, kind, item);
    // Coins that match the price exactly are enough. With 30 coins and a price of 50, the alert
    // names 20 as missing.
    if (child.coins < price) {
        return GlobalUIController::ShowTextAlert(
            Key("_UNLOCKFAIL").With("%#MISSING#%", Counted(price - child.coins, "_COINS")));
    }
    // The popup hands back nothing but the answer, so the item has to be remembered until
    // UnlockItem is called.
    wanted = {kind, item};
    GlobalUIController::ShowPopup({.Text = Key("_CONFIRMUNLOCK").With("%#PRICE#%", Counted(price, "_COINS")),
                                   .Header = Key("_UNLOCK"),
                                   .Picture = GetPicture("icons/coin"),
                                   .ConfirmLabel = Key("_GenericText_Yes"),
                                   .CancelLabel = Key("_GenericText_No")},
                                  Receiver(this, &Dance_EditMenu::UnlockItem));
}

void Dance_EditMenu::UnlockItem(PopupAnswer answer) {
    // Buy is reached only after a yes, and when it refuses, nothing is saved, played or put on.
    if (answer != PopupAnswer::Confirm || !child.Buy(prices, wanted.Kind, wanted.Item)) return;
    // A purchase is saved at once and doesn't wait until the part is kept.
    ChildStore::Instance()->SAVE();
    SoundManager::ContinueSound(GetSound("effects/Unlock"));
    // What has just been bought is put on, and stays on.
    const std::array<std::pair<Goods, Option>, 4> worn{{{Goods::Top, Option::TopColor},
                                                        {Goods::Bottom, Option::BottomColor},
                                                        {Goods::Logo, Option::ShirtLogo},
                                                        {Goods::Hair, Option::HairColor}}};
    const auto found = std::ranges::find(worn, wanted.Kind, &std::pair<Goods, Option>::first);
    if (found != worn.end()) {
        // The copy changes too, but only in this option: a child in colour 2 that buys 5 and then
        // goes back by the arrow still wears 5, while its other changes are undone.
        if (before) before->Options[found->second] = wanted.Item;
        return Choose(found->second, wanted.Item);
    }
    // Moves get here, as they are bought but not worn. refresh then shows the check mark in place
    // of the price.
    Changed.Raise();
    if (refresh) refresh();
}

void Dance_EditMenu::ShowMoves() {
    std::vector<Wording> names;
    // The names count from 1 and the moves from 0, so _DANCE1 belongs to move 0.
    for (int move = 1; move <= Dance_BrusherProfile::MoveCount; ++move)
        names.push_back(Key(fmt::format("_DANCE{}", move)));
    OpenPart()
        .Put<Dance_InfiniteScroll>(Along(Anchor::Top, 100), std::move(names))
        .Chosen.Add(this, &Dance_EditMenu::ShowMove);
    ShowMove(0);
}

void Dance_EditMenu::ShowMove(int move) {
    refresh = [this, move] { ShowMove(move); };
    // Raised whenever the layer is built, so also for the move just bought, when UnlockItem runs
    // refresh.
    MoveShown.Raise(move);
    Box& shown = OpenLayer();
    shown.Put<Label>(At(Anchor::Top, {-250, -60}, {240, 70}), Key("_POWER"), Texts::Heading).FitBetween(28, 44);
    const auto bonus = static_cast<float>(Dance_LogicSystem::SuperMoveBonus[static_cast<std::size_t>(move)]);
    // The bar is full at the last bonus in the table, which must be the largest for the others to
    // fit in.
    PutProgressBar(shown, At(Anchor::Top, {130, -70}, {480, 50}), Palette::Sun)
        .SetValue(bonus / Dance_LogicSystem::SuperMoveBonus.back());
    if (child.Owns(Goods::Moves, move)) {
        shown.Put<Image>(At(Anchor::Top, {0, -190}, {150, 150}), GetPicture("icons/check"));
        return;
    }
    Button& buy = PutButton(shown, At(Anchor::Top, {0, -190}, {380, 140}), Wording(), Palette::Sun);
    buy.Object().Name = "Buy";
    buy.Put<Image>(At(Anchor::Left, {40, 0}, {90, 90}), GetPicture("icons/coin")).CatchesTouches = false;
    buy.Put<Label>(Fill({.Left = 130, .Right = 30}),
                   std::to_string(Dance_BrusherProfile::GetPrice(prices, Goods::Moves, move)), Texts::Title);
    buy.Clicked.Add(this, [this, move] { AttemptUnlock(Goods::Moves, move); });
}

void Dance_EditMenu::ShowCamera() {
    Box& part = OpenPart();
    const float side = std::min(part.GetSize().X - 200, part.GetSize().Y - 20);
    camera = &part.Put<Dance_FaceCam>(At(Anchor::Top, {0, 0}, {side, side}));
    // These buttons go on the page itself, since the box from OpenPart ends above the strip where
    // they stand.
    Box& row = *page->Get<Box>();
    Button& snap = PutIconButton(row, At(Anchor::Bottom, {0, 0}, {150, 150}), GetPicture("icons/camera"), Palette::Sun);
    snap.Object().Name = "Take photo";
    snap.Clicked.Add(this, &Dance_EditMenu::TakePhoto);
    if (!child.UsesPhoto()) return;
    Button& remove =
        PutIconButton(row, At(Anchor::Bottom, {190, 10}, {120, 120}), GetPicture("icons/trash"), Palette::Berry);
    remove.Object().Name = "Remove photo";
    remove.Clicked.Add(this, [this] {
        GlobalUIController::ShowPopup({.Text = Key("_DELETEIMAGE"),
                                       .Header = Key("_DeletePhoto"),
                                       .ConfirmLabel = Key("_GenericText_Yes"),
                                       .CancelLabel = Key("_GenericText_No")},
                                      Receiver(this, &Dance_EditMenu::RemovePhoto));
    });
}

void Dance_EditMenu::TakePhoto() {
    Bitmap photo = camera->SnapImage();
    // An empty picture means that there was nothing to snap, and the look stays as it is.
    if (photo.Width() == 0) return;
    SoundManager::ContinueSound(GetSound("effects/Switch"));
    // Has to be copied before Round takes the bitmap over below. For a known child it becomes
    // newPhoto only when the part is kept.
    taken = std::make_shared<const Bitmap>(photo);
    if (isNew) child.newPhoto = taken;  // whose form can end here
    child.profileImage = Dance_Photos::Round(std::move(photo));
    child.CharacterOptions[Option::HasPhoto] = 1;
    Changed.Raise();
}

void Dance_EditMenu::RemovePhoto(PopupAnswer answer) {
    if (answer != PopupAnswer::Confirm) return;
    // taken has to go as well, or ReturnToEditHome(true) would make it the new photo again.
    child.newPhoto = taken = nullptr;
    child.profileImage = {};
    child.CharacterOptions[Option::HasPhoto] = 0;
    ReturnToEditHome(true);
}

}  // namespace App
