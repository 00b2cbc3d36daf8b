/*
 * Builds the gallery page and leafs through the kept pictures, starting with the first. OnCreated
 * lays everything out once; after that SetImage alone changes which picture is shown and brings
 * ground, colours, name and arrows in line with it. The name form works on the number that
 * SetImage has left, and a new name goes straight into the active profile and is saved with it.
 */
#include "games/paint/Paint_GalleryManager.h"

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Texts.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Sender.h"
#include "games/paint/Paint_ImageColour.h"
#include "games/paint/Paint_SaveDataManager.h"

namespace App {

namespace {

constexpr std::size_t LongestName = 24;

Paint_PlayerInfo& Player() {
    return *Paint_SaveDataManager::GetActiveProfile();
}

// Pictures count from 0 and the texts from 1: picture 0 shows the text _IN1 for as long as its
// name is "default".
std::string NameOf(int number) {
    const std::string& name = Player().Images[static_cast<std::size_t>(number)].Name;
    return name == "default" ? Text("_IN" + std::to_string(number + 1)) : name;
}

}  // namespace

void Paint_GalleryManager::OnCreated() {
    ground = &Put<PaintGround>(Fill(), 0);
    Image& frame = PutPanel(*this, At(Anchor::Center, {0, 110}, {800, 1150}));
    frame.Put<Image>(Fill(24), Shapes::Frame(30, 14), Palette::Sun).CatchesTouches = false;
    picture = &frame.Put<Paint_ImageColour>(Fill(56));

    Image& plate = PutPanel(*this, At(Anchor::Bottom, {0, 210}, {800, 190}));
    name = &plate.Put<Label>(Part({{0, 0.45f}, {1, 0.55f}}, Borders{110, 0, 110, 14}), Wording(), Texts::Heading);
    name->FitBetween(30, 56);
    plate
        .Put<Label>(Part({{0, 0}, {1, 0.45f}}, Borders{30, 14, 30, 0}),
                    Text("_BY", "%#NAME#%", Player().GetDisplayName()), Texts::Centered)
        .FitBetween(28, 38);
    Button& rename = PutIconButton(plate, At(Anchor::Right, {-14, 0}, {96, 96}), GetPicture("icons/pen"));
    rename.Object().Name = "Rename";
    rename.Clicked.Add(this, &Paint_GalleryManager::OpenNameEntry);

    PutArrow(Anchor::BottomLeft, "Previous picture", -1);
    PutArrow(Anchor::BottomRight, "Next picture", 1);

    // Meanwhile no tap reaches the gallery: the name would go to another picture.
    entry = &Put<Image>(Fill(), Palette::Ink.WithAlpha(0.5f));
    Image& form = PutPanel(*entry, At(Anchor::Center, {0, 300}, {800, 440}));
    form.Put<Label>(Along(Anchor::Top, 110, 24), Key("_CHANGEIMAGENAME"), Texts::Heading).FitBetween(30, 50);
    typed = &PutInputField(form, At(Anchor::Center, {0, 16}, {700, 110}), Wording());
    typed->MostCharacters = LongestName;
    PutSender(form, At(Anchor::Bottom, {190, 30}, {340, 110}), Key("_GenericText_OK"))
        .Clicked.Add(this, &Paint_GalleryManager::SaveImageName);
    PutButton(form, At(Anchor::Bottom, {-190, 30}, {340, 110}), Key("_GenericText_Cancel"), Palette::Plum)
        .Clicked.Add(this, &Paint_GalleryManager::CloseNameEntry);
    entry->Object().Add<BackKey>().Pressed.Add(this, &Paint_GalleryManager::CloseNameEntry);
    entry->Object().SetActive(false);
    // Has to come last, as SetImage uses the widgets made above. Searching forward from -1
    // includes picture 0.
    SetImage(Player().NextSaved(-1, 1));
}

void Paint_GalleryManager::PutArrow(Vector2 edge, const char* called, int direction) {
    Button& arrow = PutIconButton(*this, At(edge, {direction < 0 ? 40.0f : -40.0f, 50}, {140, 140}),
                                  GetPicture(direction < 0 ? "icons/back" : "icons/forward"), Palette::Sun);
    arrow.Object().Name = called;
    // The direction is fixed when the arrow is made, while number is read at the tap, so each tap
    // goes on from the picture then shown.
    arrow.Clicked.Add(this, [this, direction] {
        GlobalSoundManager::PlayButtonSound(true);
        SetImage(Player().NextSaved(number, direction));
    });
    (direction < 0 ? previous : next) = &arrow;
}

void Paint_GalleryManager::SetImage(int replacement) {
    // NextSaved gives a negative number where no kept picture lies that way; the page then stays
    // as it is.
    if (replacement < 0) return;
    number = replacement;
    ground->ShowChapter(number / PaintChapters::PicturesEach);
    picture->ShowImage(number, Player().Images[static_cast<std::size_t>(number)].Colours);
    name->SetText(NameOf(number));
    // An arrow without a further picture on its side disappears, so the gallery ends at both ends
    // and does not go round.
    previous->Object().SetActive(Player().NextSaved(number, -1) >= 0);
    next->Object().SetActive(Player().NextSaved(number, 1) >= 0);
}

void Paint_GalleryManager::OpenNameEntry() {
    GlobalSoundManager::PlayButtonSound(true);
    typed->SetText("");
    entry->Object().SetActive(true);
    typed->Focus();
}

void Paint_GalleryManager::CloseNameEntry() {
    GlobalSoundManager::PlayButtonSound(false);
    entry->Object().SetActive(false);
}

void Paint_GalleryManager::SaveImageName() {
    GlobalSoundManager::PlayButtonSound(true);
    entry->Object().SetActive(false);
    // An empty entry works like a cancel: the form is closed already and the old name stays.
    if (typed->GetText().empty()) return;
    Player().Images[static_cast<std::size_t>(number)].Name = typed->GetText();
    name->SetText(typed->GetText());
    ChildStore::Instance()->SAVE();
}

}  // namespace App
