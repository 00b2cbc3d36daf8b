/*
 * Runs the bonus jigsaw of the active child, from the offer of the backend to the finished
 * picture. OnStart loads the child's data and asks for offers; the reply goes through Choose,
 * which leads to a stored picture or a download, and Begin decodes it and enters a new jigsaw into
 * the data. PuzzleCountdownButton then shows eggs, board or countdown, each in the one sheet that
 * OpenSheet makes. Once a completed jigsaw is booked, the offers are asked for again. The steps
 * share data, jigsawName, icon and sheet.
 */
#include "app/menu/PuzzleBonusController.h"

#include <fmt/format.h>

#include <filesystem>
#include <numeric>

#include "app/account/MolarixAPIHandler.h"
#include "app/menu/JigsawCutter.h"
#include "app/menu/PuzzleBoard.h"
#include "app/menu/PuzzleBonusPiece.h"
#include "app/menu/Row.h"
#include "app/profiles/GameData.h"
#include "app/session/RewardPost.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Services.h"
#include "app/shell/SoundManager.h"
#include "app/shell/ToolTipSystem.h"
#include "app/shell/UIAnimator.h"
#include "app/shell/WallClock.h"
#include "engine/core/Waits.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"
#include "engine/ui/Mask.h"

namespace App {

using std::chrono::days;
using std::chrono::floor;

namespace {

constexpr std::string_view Room = "backgrounds/playroom";
constexpr float CheeringScale = 2.7f;  // at most
constexpr float Margin = 40;
constexpr float EggHeight = 1.2f;                             // of its width
// The picture reaches 0.38 of the button's width beyond either side, as -0.38 + 1.76 = 1.38.
constexpr Rect EggPicture{{-0.38f, -0.08f}, {1.76f, 1.63f}};  // about the egg there is room for what comes out
constexpr auto ShownBefore = std::chrono::hours(48);          // the next puzzle is announced

// Each part is cut off, not rounded: 93,780 seconds give "1d 2h 3min", and 59 seconds "0d 0h
// 0min".
std::string TimeText(std::chrono::seconds time) {
    return fmt::format("{}d {}h {}min", time / days(1), time / 1h % 24, time / 1min % 60);
}

// An egg leans from side to side: somebody is in there.
void Rock(GameObject& egg, float seconds) {
    // Starting at -6 makes the swing to 6 and back even on both sides.
    egg.Transform.SetAngle(-6);
    Tween::TurnTo(egg, 6, seconds).SetLoops(Tween::Forever, LoopKind::BackAndForth);
}

}  // namespace

void PuzzleBonusController::OnStart() {
    const BrusherProfile* child = GameData::Instance()->GetActiveProfile();
    // Without an active child nothing is built, and continuationButton is not set.
    if (child == nullptr) return;
    profileID = child->profileID;
    displayName = child->displayName;
    data = BonusGameDataHandler::LoadData(profileID, displayName);
    for (const std::string& ended : JigsawSchedule::EndSeasons(data, floor<days>(Now()))) {
        Save();
        BonusGameDataHandler::ReleasePicture(ended);
    }
    continuationButton = &Put<Button>(At(Anchor::Top, {0, 88}, {230, 76}));
    continuationButton->Object().Name = "Jigsaw";  // under the page's name, where it hides no game
    PutPanel(*continuationButton, Fill(), Palette::Sun);
    continuationButton->Put<Image>(At(Anchor::Left, {22, 0}, {60, 60}), GetPicture("icons/jigsaw"));
    continuationLabel = &continuationButton->Put<Label>(Fill({.Left = 96, .Right = 20}), "", Texts::Centered);
    continuationLabel->FitBetween(28, 38);
    continuationButton->Clicked.Add(this, &PuzzleBonusController::PuzzleCountdownButton);
    continuationButton->Object().SetActive(false);
    RewardPost::Instance()->JigsawBooked.Add(this, &PuzzleBonusController::PuzzleCompletionConfirmed);
    MolarixAPIHandler::Instance()->GetAvailableJigsawsInformation(
        Receiver(this, &PuzzleBonusController::DBJigsawInformationInput));
}

void PuzzleBonusController::OnDestroyed() {
    // The board writes moved pieces into data without saving; CloseJigsawPopup does that, and this
    // covers a page that goes while the sheet is still open.
    if (sheet) Save();
}

// Data belongs to the child of OnStart. A reply may arrive when another child is active, and the
// receivers drop it then.
bool PuzzleBonusController::IsSameChild() const {
    const BrusherProfile* child = GameData::Instance()->GetActiveProfile();
    return child != nullptr && child->displayName == displayName;
}

void PuzzleBonusController::Save() {
    BonusGameDataHandler::SaveData(data, profileID, displayName);
}

void PuzzleBonusController::DBJigsawInformationInput(const Reply<JigsawPuzzlesJSON>& reply) {
    if (!IsSameChild()) return;
    // Without a value the old date stays, and Choose gets null and works from the stored data. A
    // date that can't be read becomes the clock's epoch, which TimeToNext turns into zero, so no
    // puzzle is announced.
    if (reply.Value()) upcoming = FromWallText(reply.Value()->upcoming_puzzle_date).value_or(WallTime());
    Choose(reply.Value());
}

void PuzzleBonusController::Choose(const JigsawPuzzlesJSON* offers) {
    const auto choice = JigsawSchedule::Choose(data, offers, floor<days>(Now()));
    // The set of failed names ends the retries: DownloadCompleted and Begin note the name and call
    // Choose(nullptr), and if the same name is chosen again, it stops here instead of loading once
    // more.
    if (!choice || failedPictures.contains(choice->Name)) {
        isExpected = TimeToNext() > 0s && TimeToNext() < ShownBefore;
        if (isExpected) OpenAutomatically();
        return;
    }
    // Also resets what the last choice left in the other fields. They are filled only for a new
    // offer, as Begin reads them only for a jigsaw that is not in the data yet.
    wanted = {.Name = choice->Name};
    if (choice->New != nullptr) {
        wanted.IsSeasonal = !choice->New->season_end.empty();
        wanted.EndDate = FromWallText(choice->New->season_end).value_or(WallTime());
        wanted.Pieces = choice->New->n_pieces;
    }
    Bytes picture = BonusGameDataHandler::LoadPicture(wanted.Name);
    // A stored picture serves only a jigsaw that isn't a new offer; a new one is downloaded even
    // if a file with its name exists.
    if (!picture.empty() && choice->New == nullptr) return StartRoutine(Begin(wanted.Name, std::move(picture)));
    // The request leaves out the first character of the name. The name must not be empty, or
    // substr throws.
    MolarixAPIHandler::Instance()->GetJigsawsBytes(wanted.Name.substr(1),
                                                   Receiver(this, &PuzzleBonusController::DownloadCompleted));
}

void PuzzleBonusController::DownloadCompleted(const Reply<std::string>& reply) {
    if (!IsSameChild()) return;
    const ByteView picture = reply.Value() ? ToBytes(*reply.Value()) : ByteView();
    if (BonusGameDataHandler::SavePicture(wanted.Name, picture)) {
        // Begin goes on after this reply has been handled, so it gets a copy of the bytes.
        StartRoutine(Begin(wanted.Name, Copy(picture)));
    } else {
        failedPictures.insert(wanted.Name);
        Choose(nullptr);
    }
}

// Both parameters are taken by value because the routine is suspended several times, and the
// caller's arguments or wanted may have changed by then.
Task<> PuzzleBonusController::Begin(std::string name, Bytes file) {
    const std::shared_ptr<Picture> picture = co_await Outside([file = std::move(file)] { return DecodePicture(file); });
    if (picture == nullptr) {
        // Deleted, so that the next start doesn't load the same broken file again.
        BonusGameDataHandler::DeletePicture(name);
        failedPictures.insert(name);
        co_return Choose(nullptr);
    }
    icon = Sprite(picture);
    jigsawName = name;
    // A jigsaw already in the data keeps its pieces and their places; only an unknown name gets a
    // new one, cut into wanted.Pieces.
    if (data.Find(name) == nullptr) {
        JigsawData jigsaw =
            NewJigsaw(name, JigsawGrid(icon->Part.Size, wanted.Pieces), Now(), Loop::Current().GetRandom());
        jigsaw.isSeasonal = wanted.IsSeasonal;
        jigsaw.endDate = wanted.EndDate;
        data.jigsaws.push_back(std::move(jigsaw));
        Save();
    }
    // OpenSheet shows the room and DisplayEggs the cheering figure, so both are loaded before
    // anything may open.
    co_await AppSystem::LoadPictures(std::string(Room));
    for (const char* nubo : {"nubo/cheering", "nubo/cheering-blink"}) {
        co_await AppSystem::LoadPictures(nubo, CheeringScale);
    }
    OpenAutomatically();
}

std::chrono::seconds PuzzleBonusController::TimeToNext() const {
    // Zero while a jigsaw is loaded or the date has passed. PuzzleCompletionConfirmed clears
    // jigsawName, and with that the countdown runs again.
    return jigsawName.empty() ? std::max<std::chrono::seconds>(upcoming - Now(), 0s) : 0s;
}

void PuzzleBonusController::OpenAutomatically() {
    UpdatePuzzleButtonState();
    // True while an opening by itself is still to come. The flag carries the child's name, so each
    // child gets this once in a session.
    isExpected = AppSystem::GetSessionFlag("ViewedPuzzle_" + displayName) == 0;
    if (isExpected) StartRoutine(OpenOnceNothingIsExplained());
}

Task<> PuzzleBonusController::OpenOnceNothingIsExplained() {
    co_await GameTime(1s);
    co_await Until([] { return !ToolTipSystem::IsActive(); });
    isExpected = false;
    // The child may have opened the sheet during the waits. The flag is then left unset, as the
    // sheet has not opened by itself.
    if (sheet) co_return;
    AppSystem::SetSessionFlag("ViewedPuzzle_" + displayName, 1);
    PuzzleCountdownButton();
}

void PuzzleBonusController::UpdatePuzzleButtonState() {
    const JigsawData* jigsaw = data.Find(jigsawName);
    const bool isInPlay = jigsaw != nullptr && !jigsaw->isCompleted;
    const bool isAnnounced = TimeToNext() > 0s && TimeToNext() <= ShownBefore;
    // Hidden behind an open sheet, so whoever sets or clears sheet must call this afterwards. The
    // label reads like "5/12" in play, else it gives the time left.
    continuationButton->Object().SetActive(!sheet && (isInPlay || isAnnounced));
    continuationLabel->SetText(isInPlay ? fmt::format("{}/{}", jigsaw->CountUnlocked(), jigsaw->numOfPieces)
                                        : TimeText(TimeToNext()));
}

void PuzzleBonusController::PuzzleCountdownButton() {
    JigsawData* jigsaw = data.Find(jigsawName);
    if (jigsaw == nullptr || jigsaw->isCompleted) return DisplayCountDownPopup();
    // Every index once, in random order, so that the pieces don't come row by row. With 12 pieces
    // these are 0 to 11, shuffled.
    std::vector<int> pieces(static_cast<std::size_t>(jigsaw->numOfPieces));
    std::iota(pieces.begin(), pieces.end(), 0);
    Loop::Current().GetRandom().Shuffle(pieces);
    JigsawSchedule::UnlockAdditionalPieces(*jigsaw, pieces, Now());
    UpdatePuzzleButtonState();
    // Today's piece waits in an egg until one has been opened.
    const auto today = floor<days>(Now());
    // Eggs need a jigsaw updated today and no egg opened today. OpenEgg stores the date, so the
    // next tap on the same day leads straight to the board.
    if (floor<days>(jigsaw->dateUpdated) == today && floor<days>(data.eggzDateDisplayed) != today) {
        DisplayEggs();
    } else {
        DisplayJigsaw();
    }
}

Image& PuzzleBonusController::OpenSheet(const char* title) {
    // There is one sheet at a time: going from the eggs to the board or the completion replaces
    // it.
    if (sheet) sheet->Destroy();
    const Vector2 size = GetBox().GetSize();
    const PopupPanel popup = PutPopupPanel(*this, {std::min(size.X - 40, 1000.0f), size.Y - 20});
    sheet = popup.Ground.Object();
    UpdatePuzzleButtonState();
    sheet->Add<BackKey>().Pressed.Add(this, &PuzzleBonusController::CloseJigsawPopup);
    constexpr float EdgeWidth = 14;
    Box& room = popup.Panel.Put<Box>(Fill(EdgeWidth));
    // The room's picture is larger than the panel: for a height of 1000 it is 1140 high and 855
    // wide. The mask cuts off what stands out.
    room.Object().Add<Mask>();
    const float height = popup.Panel.GetBox().GetSize().Y * 1.14f;  // the flags would hang behind the title
    room.Put<Image>(At(Anchor::Bottom, {}, {height * 0.75f, height}), GetPicture(Room));
    popup.Panel.Put<Image>(Fill(), Shapes::Frame(48, EdgeWidth), Palette::Paper);  // rounds the room's corners
    if (AppStartHook::Current().IsChristmasAvailable()) {
        popup.Panel.Put<Image>(Row(0, 130, Margin), GetPicture("home/snow"), Palette::Sky);
    }
    popup.Panel.Put<Label>(Row(34, 90, 130), Key(title), Texts::Heading).FitBetween(28, 50);
    Button& close =
        PutIconButton(popup.Panel, At(Anchor::TopRight, {-20, -20}, {100, 100}), Shapes::Of(Shapes::Icon::Cross));
    close.Object().Name = "Close";
    close.Clicked.Add(this, &PuzzleBonusController::CloseJigsawPopup);
    return popup.Panel;
}

void PuzzleBonusController::CloseJigsawPopup() {
    GlobalSoundManager::PlayButtonSound(true);
    Save();
    // The sheet may close in the middle of a hatching; without this, the eggs of the next sheet
    // would ignore every tap.
    isHatching = false;
    if (sheet) sheet->Destroy();
    // Cleared before the update, which would otherwise keep the button hidden.
    sheet = {};
    UpdatePuzzleButtonState();
}

void PuzzleBonusController::DisplayEggs() {
    Image& panel = OpenSheet("_BonusFeat_Eggs_Title");
    panel.Put<Label>(Row(150, 90, Margin), Key("_BonusFeat_Eggs_Descr"), Texts::Heading).FitBetween(28, 60);
    const Vector2 size = panel.GetBox().GetSize();
    const float side = std::min(size.X * 0.75f, size.Y * 0.5f);
    Image& nubo = PutNubo(panel, At(Anchor::Bottom, {0, size.Y * 0.3f}, {side, side * 0.92f}), "cheering");
    UIAnimator::Bounce(nubo.GetBox(), {0, 1}, 1.6f, 14);
    // They lie on the rug, the middle one in front.
    const float width = std::min(size.X * 0.225f, size.Y * 0.17f);
    // The middle egg is put last, and so is drawn over its neighbours. They stand 1.28 widths to
    // either side of it and higher up, at 0.16 of the panel's height instead of 0.08.
    for (const int kind : {0, 2, 1}) {
        const Vector2 place(static_cast<float>(kind - 1) * width * 1.28f, size.Y * (kind == 1 ? 0.08f : 0.16f));
        Button& egg = panel.Put<Button>(At(Anchor::Bottom, place, {width, width * EggHeight}));
        egg.Object().Name = fmt::format("Egg {}", kind + 1);
        eggs[static_cast<std::size_t>(kind)] = egg.Object();
        egg.Put<Image>(Part(EggPicture), GetPicture(fmt::format("rewards/egg-{}-0", kind)));
        egg.Clicked.Add(this, [this, &egg, kind] { OpenEgg(egg, kind); });
        // Swings of 0.5, 0.63 and 0.76 seconds, so that the eggs don't rock in step.
        Rock(egg.Object(), 0.5f + 0.13f * static_cast<float>(kind));
    }
}

void PuzzleBonusController::OpenEgg(Button& egg, int kind) {
    // The first tap sets the flag and goes on; further taps, on whichever egg, end here until the
    // hatching is over or the sheet closes.
    if (std::exchange(isHatching, true)) return;
    // Stored before the animation starts, so an egg counts as opened even if the child leaves
    // halfway.
    data.eggzDateDisplayed = Now();
    Save();
    egg.Object().MoveToFront();
    for (const Ref<GameObject>& other : eggs) {
        if (other && other != egg.Object()) Tween::Scale(*other, 0, 0.3f);  // it makes room
    }
    StartRoutine(HatchAndShow(egg.Object(), kind));
}

// The egg comes nearer and bursts, and out of the light comes the new piece.
Task<> PuzzleBonusController::HatchAndShow(Ref<GameObject> egg, int kind) {
    // This reference is used only before the first wait. Closing the sheet destroys the egg, so
    // after a wait the Ref is tested first and the button fetched anew.
    Box& box = *egg->Get<Box>();
    const Vector2 size = egg->GetBelow<Image>().front()->GetBox().GetSize();
    const Vector2 opening{0, size.Y * 0.24f};
    // Ends the endless rocking, which would work against the turn to 0.
    Tweens::Current().KillAllOf(*egg);
    Tween::TurnTo(*egg, 0, 0.1f);
    Tween::Scale(*egg, 1.5f, 0.5f).SetCurve(Curve::OutBack);
    box.MoveTo({0, sheet->GetBelow<Image>().front()->GetBox().GetSize().Y * 0.3f}, 0.5f);
    SoundManager::ContinueSound(SoundManager::SFXType::Pop);
    co_await GameTime(500ms);
    constexpr int frames = 8;
    // Frame 0 is already shown, so seven pictures follow in 7 * 110 = 770 ms. With the waits
    // before and after, the board comes about 3 seconds after the tap.
    for (int frame = 1; frame < frames && egg; ++frame) {
        egg->GetBelow<Image>().front()->Sprite = GetPicture(fmt::format("rewards/egg-{}-{}", kind, frame));
        co_await GameTime(110ms);
    }
    if (!egg) co_return;
    Button& shell = *egg->Get<Button>();
    Image& rays =
        shell.Put<Image>(At(Anchor::Center, opening, Vector2(size.X, size.X) * 1.6f), GetPicture("rewards/rays"));
    // Put in after the egg's picture, the rays would cover it; they belong behind.
    rays.Object().MoveToBack();
    Tween::Turn(rays.Object(), 60, 3).SetCurve(Curve::Linear);
    Image& sparks =
        shell.Put<Image>(At(Anchor::Center, opening, Vector2(size.X, size.X) * 1.3f), GetPicture("rewards/burst"));
    UIAnimator::Pop(sparks.GetBox(), 0.6f, 0.2f, 1.3f);

    // The jigsaw exists here, as eggs are shown only after PuzzleCountdownButton has found it. The
    // piece was unlocked there, too; the egg only reveals it.
    const JigsawData& jigsaw = *data.Find(jigsawName);
    const auto index = static_cast<std::size_t>(jigsaw.lastPieceUnlocked);
    const JigsawGrid grid(icon->Part.Size, jigsaw.numOfPieces);
    // The piece's cell is half as wide as the egg's picture. Divided by PieceResolution this gives
    // the piece's scale: 200 units for 100 pixels make 2.
    const float side = size.X * 0.5f;
    PuzzleBonusPiece& piece =
        shell.Put<PuzzleBonusPiece>(At(Anchor::Center, opening, {side, side}), jigsaw.lastPieceUnlocked,
                                    jigsaw.pieceHolderEMF[index], icon, grid, side / grid.PieceResolution);
    UIAnimator::Pop(piece.GetBox(), 0.5f, 0.2f, 1.2f);
    SoundManager::ContinueSound(SoundManager::SFXType::Collect);
    co_await GameTime(1800ms);
    isHatching = false;
    // The sheet may have been closed during the last wait, and the board must not open it again.
    if (sheet) DisplayJigsaw();
}

void PuzzleBonusController::DisplayJigsaw() {
    // The board keeps this reference and writes through it, so the jigsaw must stay where it is in
    // data while the sheet is open.
    JigsawData& jigsaw = *data.Find(jigsawName);
    Image& panel = OpenSheet("_BonusFeat_Jigsaw_Title");
    Slider& bar = PutProgressBar(panel, At(Anchor::Top, {0, -134}, {420, 40}));
    bar.SetValue(static_cast<float>(jigsaw.CountUnlocked()) / static_cast<float>(jigsaw.numOfPieces));
    panel
        .Put<Label>(Row(180, 60, Margin),
                    Wording("%1% %2%")
                        .With("%1%", Key("_BonusFeat_Jigsaw_PiecesUnlocked"))
                        .With("%2%", fmt::format("{}/{}", jigsaw.CountUnlocked(), jigsaw.numOfPieces)),
                    Texts::Centered)
        .FitBetween(28, 36);
    PuzzleBoard& board =
        panel.Put<PuzzleBoard>(Fill({.Left = 30, .Bottom = 24, .Right = 30, .Top = 262}), jigsaw, icon);
    board.Completed.Add(this, &PuzzleBonusController::Complete);
}

void PuzzleBonusController::DisplayCountDownPopup() {
    // With no puzzle to wait for, a tap opens nothing.
    if (TimeToNext() <= 0s) return;
    Image& panel = OpenSheet("_BonusFeat_Jigsaw_Title");
    panel.Put<Image>(At(Anchor::Center, {0, 60}, {360, 400}), GetPicture("rewards/egg-1-0")).KeepsAspect = true;
    panel
        .Put<Label>(At(Anchor::Center, {0, -270}, {panel.GetBox().GetSize().X - 120, 220}),
                    Key("_BonusFeat_EggCountDownText").With("%#TIME#%", TimeText(TimeToNext())), Texts::Centered)
        .FitBetween(28, 42);
    PutButton(panel, At(Anchor::Bottom, {0, 50}, {460, 120}), Key("_BonusFeat_BrushNow"))
        .Clicked.Add(this, &PuzzleBonusController::CloseJigsawPopup);
}

void PuzzleBonusController::Complete() {
    JigsawData& jigsaw = *data.Find(jigsawName);
    jigsaw.isCompleted = true;
    // PuzzleCountdownButton compares this date with today. Set back by a day, it lets eggs appear
    // again although one may have been opened today.
    data.eggzDateDisplayed = Now() - days(1);  // the next puzzle begins with eggs at once
    Save();
    BonusGameDataHandler::ReleasePicture(jigsawName);
    continuationButton->Object().SetActive(false);
    SoundManager::ContinueSound(SoundManager::SFXType::Cheer);
    DisplayCompletion();
    // After the sheet is up: JigsawBooked leads to PuzzleCompletionConfirmed, which clears
    // jigsawName, and DisplayCompletion still reads it for the name of the saved picture.
    RewardPost::Instance()->AddJigsaw();
}

void PuzzleBonusController::DisplayCompletion() {
    Image& panel = OpenSheet("_BonusFeat_Completion_Title");
    // Leaves 620 of the height for title, texts and buttons. A panel of 960 by 1480 gives min(840,
    // 860) = 840, and the texts begin at 1010 and 1095.
    const float side = std::min(panel.GetBox().GetSize().X - 120, panel.GetBox().GetSize().Y - 620);
    panel.Put<Image>(At(Anchor::Top, {0, -150}, {side, side}), icon).KeepsAspect = true;
    panel.Put<Label>(Row(170 + side, 80, Margin), Key("_BonusFeat_Completion_Descr"), Texts::Centered)
        .FitBetween(28, 40);
    panel.Put<Label>(Row(255 + side, 60, Margin), Key("_BonusFeat_Completion_Reward"), Texts::Centered)
        .FitBetween(28, 36);
    // The handler holds its own sprite and name, because the next puzzle may replace icon and
    // jigsawName while this sheet is still open. The stem drops folder and ending: "a/cat.png"
    // becomes "cat".
    PutButton(panel, At(Anchor::Bottom, {-205, 50}, {390, 120}), Key("_BonusFeat_SavePicture"), Palette::Sun)
        .Clicked.Add(this, [this, picture = icon, name = std::filesystem::path(jigsawName).stem().string()] {
            SaveImageToGallery(picture, name);
        });
    PutButton(panel, At(Anchor::Bottom, {205, 50}, {390, 120}), Key("_BrushGame_ContinueButton"))
        .Clicked.Add(this, &PuzzleBonusController::CloseJigsawPopup);
}

// There may be another puzzle already.
void PuzzleBonusController::PuzzleCompletionConfirmed() {
    const JigsawData* jigsaw = data.Find(jigsawName);
    // A booking that arrives when a jigsaw is in play must not take it away.
    if (jigsaw != nullptr && !jigsaw->isCompleted) return;
    // With no name set, TimeToNext counts again, and the button can announce the next puzzle if
    // the reply brings none yet.
    jigsawName.clear();
    MolarixAPIHandler::Instance()->GetAvailableJigsawsInformation(
        Receiver(this, &PuzzleBonusController::DBJigsawInformationInput));
}

void PuzzleBonusController::SaveImageToGallery(const Sprite& picture, const std::string& name) {
    Phone& phone = Services::Current().Phone;
    const bool isSaved =
        phone.SaveToGallery(phone.Description().ProductName + " Captures", name, EncodePng(picture->Picture->Pixels()));
    // The child is told either way, with the general error text if saving has failed.
    GlobalUIController::ShowTextAlert(Key(isSaved ? "_ImageSavedPopupText" : "_ServerResponse_Error_Generic"));
}

}  // namespace App
