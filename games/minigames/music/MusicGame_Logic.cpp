/*
 * Shows the music game: first a list of songs, then notes that sink along four lanes to a stage
 * with a band and an audience. Choreography holds the rules and is made only in SelectSong, so
 * code that runs earlier has to check dance. Play steps it and adds the same seconds to played,
 * from which Animate places the notes and the token, so picture and rules stay together. notes
 * holds the bars still kept, and passedNotes is the index of the first.
 */
#include "games/minigames/music/MusicGame_Logic.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/SharedUI.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/Game.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/SoundManager.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"
#include "games/minigames/music/SongList.h"

namespace App {

namespace {

// A note of five seconds is eight beats long.
constexpr float BeatsPerSecond = 96.0f / 60;  // of every song
constexpr float StageShare = 0.295f;          // of the height; notes end at its edge
constexpr float NoteGap = 0.5f;
constexpr Color LightOff = Color::Rgb(0x8a5a35);
constexpr int LightCount = 9;

constexpr int LaneOrder = -10;
constexpr int NoteOrder = 0;
constexpr int TokenOrder = 5;
constexpr int LightOrder = 10;
constexpr int BandOrder = 20;
constexpr int AudienceOrder = 30;
constexpr int AudienceCount = 8;

// By side.
constexpr std::array Players{"bear", "fox", "cat", "rabbit"};

float StageEdge() {
    const Rect area = Playground::Area();
    return area.Position.Y + StageShare * area.Size.Y;
}

}  // namespace

void MusicGame_Logic::Build(GameObject& root) {
    root.Add<MusicGame_Logic>(root.Add<Playground>("grounds/music"));
}

// MiniGame::OnStart is not called here, so the session waits until SelectSong does it.
void MusicGame_Logic::OnStart() {
    AddStage();
    Canvas& page = AddCanvas(Object().AddChild("Songs"));
    songs = &page.Put<SongList>(At(Anchor::Center, {0, -90}, {840, 1540}));
    songs->Chosen.Add(this, &MusicGame_Logic::SelectSong);
}

void MusicGame_Logic::SelectSong(int song) {
    GlobalSoundManager::PlayButtonSound(true);
    // The list counts from 0 and the tracks from 1, so song 0 is Minigame_05_BGM_01.
    SoundManager::PrepareNextCustomTrack(fmt::format("Minigame_05_BGM_{:02}", song + 1));
    songs->Object().SetActive(false);
    SharedUI::Instance()->ShowBrushingProgressArea(true, 0);
    dance.emplace(static_cast<float>(Chronos::GetPlayTime()), Loop::Current().GetRandom());
    dance->NoteDrawn.Add(this, &MusicGame_Logic::OnNoteDrawn);
    // The first note was drawn in the constructor, before the handler was added, so it is passed
    // on by hand.
    OnNoteDrawn(dance->GetCurrent());
    // Comes last, so that the track, the dance and its first note are there when the session
    // starts.
    MiniGame::OnStart();
}

float MusicGame_Logic::LaneOf(Direction side) const {
    const Rect area = Playground::Area();
    // The middle of a lane: bar 0 lies at 1/8 of the width and bar 3 at 7/8.
    return area.Position.X + area.Size.X * (static_cast<float>(SharedUI::BarOf(side)) + 0.5f) / SideCount;
}

void MusicGame_Logic::AddStage() {
    const Rect area = Playground::Area();
    for (int i = 0; i < LightCount; ++i) {
        const float x = area.Position.X + area.Size.X * (static_cast<float>(i) + 0.5f) / LightCount;
        lights.push_back(&ground.AddPicture(Shapes::Circle(), {x, StageEdge() - 0.75f}, LightOrder));
        lights.back()->Size = Vector2(0.36f, 0.36f);
    }
    for (const Direction side : SharedUI::BarOrder) {
        SpriteRenderer& lane =
            ground.AddPicture(Shapes::Rounded(1), {LaneOf(side), (StageEdge() + area.End().Y) / 2}, LaneOrder);
        lane.Size = Vector2(0.05f * area.Size.X / SideCount, area.End().Y - StageEdge());
        lane.Tint = Palette::Paper.WithAlpha(0.16f);
        // The player has no picture or place yet, because MoveBand sets both anew in each call.
        ForSide(band, side) = &ground.AddPicture({}, {}, BandOrder);
    }
    for (std::size_t i = 0; i < tones.size(); ++i) {
        ParticleSystem& rising = ground.Object().AddChild().Add<ParticleSystem>();
        rising.OrderInLayer = BandOrder + 1;
        rising.Sprite = GetPicture(fmt::format("music/tone-{}", i));
        // ShowMusic starts and stops the tones along with the music.
        rising.PlaysOnStart = false;
        rising.Rate = 2;
        rising.BirthArea = {1.4f, 0.4f};
        rising.Direction = {60, 120};
        rising.Speed = {2, 4};
        rising.LifeTime = {0.8f, 1.4f};
        rising.Size = {0.6f, 1.1f};
        rising.Spin = {-60, 60};
        tones[i] = &rising;
    }
    for (int i = 0; i < AudienceCount; ++i) audience.push_back(&ground.AddPicture({}, {}, AudienceOrder));
    const Vector2 edge{area.Position.X, StageEdge()};
    // The area reaches from the edge of the stage to the upper corner, and its order puts the
    // sparkles behind the lanes.
    sparkles = &ground.AddRising(GetPicture("frog/firefly"), {edge, area.End() - edge}, LaneOrder - 1);
    token = &ground.AddToken(TokenOrder);
}

void MusicGame_Logic::OnNoteDrawn(Direction side) {
    const Sprite picture({.Picture = GetPicture("music/note")->Picture, .Border = {40, 40, 40, 40}});
    // The height is only a start, since MoveNotes works out the real one.
    SpriteRenderer& bar = ground.AddPicture(picture, {LaneOf(side), 100}, NoteOrder);
    bar.IsSliced = true;
    notes.push_back({side, &bar});
    // Bars already taken away count too, so this is the number of notes drawn so far. Every third
    // one, at index 2, 5, 8 and so on, gets a token if one can still be collected.
    const int number = passedNotes + static_cast<int>(notes.size());
    if (number % Choreography::NotesPerToken != 0 || !MiniGameNuboTokenManagement::Instance()->CanCollect()) return;
    // Notes with a token are 15 seconds apart and are drawn less than 6 seconds before their token
    // passes, so one picture serves them all.
    noteWithToken = number - 1;
    token->Object().SetActive(true);
}

void MusicGame_Logic::Play(const Brushing& brushing) {
    brushed = brushing.Side;
    played += brushing.Seconds;
    // True if played was 0 before this call. The first note needs this, as no change of notes
    // announces it.
    const bool isFirst = played == brushing.Seconds;
    // Read before Step, which may go on to the next note.
    const Direction before = dance->GetCurrent();
    dance->Step(brushed, brushing.Seconds);
    if (isFirst || before != dance->GetCurrent()) Session().AskFor(dance->GetCurrent());
    // Only the growth since the last call is added, and score keeps the new total.
    AddScore(dance->GetScore() - std::exchange(score, dance->GetScore()));
    SoundManager::SetBGMVolume(dance->GetVolume());
}

void MusicGame_Logic::Animate(float seconds) {
    time += seconds;
    MoveBand();
    MoveAudience();
    sparkles->Rate = 16 * GetFinale();
    // Band and audience are already moving while a song is chosen, but notes and token need the
    // dance.
    if (!dance) return;
    MoveNotes(seconds);
    MoveToken();
}

// Each note is as long as the screen is high, and passes the edge of the stage in its five seconds.
void MusicGame_Logic::MoveNotes(float seconds) {
    const Rect area = Playground::Area();
    const float lane = area.Size.X / SideCount;
    const float perNote = area.Size.Y;
    for (std::size_t i = 0; i < notes.size(); ++i) {
        const Note& note = notes[i];
        const float index = static_cast<float>(passedNotes) + static_cast<float>(i);
        // With played at 0 the first bar ends half a unit below one height of the area, and the
        // second begins at that height. After 2.5 seconds both have sunk by half a height.
        const float upper = StageEdge() + (index + 1 - played / Choreography::NoteSeconds) * perNote - NoteGap;
        // The lower end stops at the edge of the stage, so a bar shrinks while it passes and is
        // gone just before its five seconds are over.
        const float lower = std::max(StageEdge(), upper - perNote + NoteGap);
        const bool isLit = dance->IsOnBeat() && note.Side == brushed;
        const float beat = std::abs(std::cos(Pi * BeatsPerSecond * played));
        const float width = lane * (isLit ? 0.6f + 0.06f * beat : 0.2f);
        // A bar without a size starts at the width it should have, and later changes glide. The
        // cap at 1 keeps a long frame from going too far.
        const Vector2 before = note.Bar->Size.value_or(Vector2(width, 0));
        note.Bar->Size =
            Vector2(before.X + (width - before.X) * std::min(1.0f, 14 * seconds), std::max(0.0f, upper - lower));
        const Color color = AppSystem::DirectionColor(note.Side);
        note.Bar->Tint = isLit ? color : Mix(Palette::Paper, color, 0.55f);
        note.Bar->Object().Transform.Position = {LaneOf(note.Side), (lower + upper) / 2};
    }
    // A bar is taken away one note after it has passed, the first at 10 seconds. It is the front
    // one, and passedNotes grows with it, so the index of the others stays right.
    if (played < static_cast<float>(passedNotes + 2) * Choreography::NoteSeconds) return;
    notes.front().Bar->Object().Destroy();
    notes.pop_front();
    ++passedNotes;
}

void MusicGame_Logic::MoveToken() {
    if (!token->Object().IsActive()) return;
    // The token lies in the middle of its note: with index 2 it reaches the edge after 2.5 * 5 =
    // 12.5 seconds.
    const float way = static_cast<float>(noteWithToken) + 0.5f - played / Choreography::NoteSeconds;
    const Vector2 place{LaneOf(dance->GetNotes()[noteWithToken]), StageEdge() + way * Playground::Area().Size.Y};
    token->Object().Transform.Position = place;
    token->Tint = brushed != Direction::NONE ? Colors::White : Palette::Stone;
    if (place.Y > StageEdge() + 0.5f) return;
    // Only who plays along at this moment catches it.
    if (dance->IsOnBeat()) ground.GiveToken(place);
    // Once given, the token is switched off, so the check at the top keeps it from being given
    // twice. Off the beat it stays until half a unit below the edge, which leaves a last chance to
    // catch it.
    token->Object().SetActive(!dance->IsOnBeat() && place.Y > StageEdge() - 0.5f);
}

// Whoever is asked hops until the child plays along.
void MusicGame_Logic::MoveBand() {
    // IsOnBeat holds on for a quarter of a second after the brushing stops, so the side is checked
    // as well.
    const bool isPlaying = dance && dance->IsOnBeat() && brushed != Direction::NONE;
    const float beat = std::abs(std::sin(Pi * BeatsPerSecond * played));
    for (const Direction side : AllSides) {
        SpriteRenderer& player = *ForSide(band, side);
        const bool plays = isPlaying && side == brushed;
        const bool isCalled = !isPlaying && side == GetAskedSide();
        // Eight pictures make two beats.
        const float pictures = 4 * BeatsPerSecond * (plays ? 2 * played : isPlaying ? played : 0);
        // Whoever plays moves at double speed, eight pictures in one beat, and without music the
        // band stands at picture 0.
        player.Sprite = GetPicture(fmt::format("music/{}-{}", ForSide(Players, side), static_cast<int>(pictures) % 8));
        GameObject& object = player.Object();
        // The hops of the called player run on time, because played grows only in Play and stands
        // still while a song is chosen.
        const float jump = isCalled ? 0.9f * std::abs(std::sin(5 * time)) : plays ? 0.25f * beat : 0;
        object.Transform.Position = {LaneOf(side), Playground::Area().Position.Y + 2.1f + jump};
        const float size = object.Transform.Scale.X;
        // Each call closes three tenths of the gap, so the player grows and shrinks softly.
        object.Transform.SetScale(size + ((plays ? 1.7f : 1.35f) - size) * 0.3f);
        if (!plays) continue;
        for (ParticleSystem* rising : tones) {
            // Only the brushed side gets this far, so the tones gather at one player. They are
            // moved before ShowMusic starts them.
            rising->Object().Transform.Position = object.Transform.Position + Vector3(0, 1.6f);
        }
    }
    ShowMusic(isPlaying);
}

// They come one by one, and jump as long as there is music. At the end they wave their lights.
void MusicGame_Logic::MoveAudience() const {
    const Rect area = Playground::Area();
    const bool isPlaying = dance && dance->IsOnBeat() && brushed != Direction::NONE;
    // i is the order in which they come. The eight fans take the places 3, 4, 2, 5, 1, 6, 0 and 7.
    for (int i = 0; i < AudienceCount; ++i) {
        SpriteRenderer& fan = *audience[static_cast<std::size_t>(i)];
        // From the middle to the edges.
        const int place = (i % 2 == 0 ? AudienceCount - 1 - i : AudienceCount + i) / 2;
        // Fan 0 rises in the first ninth of the progress and fan 7 in the eighth, so all are there
        // before the end.
        const float here = std::clamp(GetProgress() * (AudienceCount + 1) - static_cast<float>(i), 0.0f, 1.0f);
        const float beat =
            std::abs(std::sin(Pi * BeatsPerSecond * (HasEnded() ? time : played) + static_cast<float>(i % 2)));
        const bool isGlad = HasEnded() || GetFinale() > 0 || (isPlaying && beat > 0.7f);
        fan.Sprite = GetPicture(fmt::format("music/fan-{}-{}", i % 3, isGlad ? 1 : 0));
        const float sway = 0.25f * GetFinale() * std::sin(Pi * BeatsPerSecond * time);
        fan.Object().Transform.Position = {
            area.Position.X + area.Size.X * (static_cast<float>(place) + 0.5f) / AudienceCount + sway,
            area.Position.Y + 0.5f - 1.5f * (1 - here) + (isPlaying || HasEnded() ? 0.3f * beat : 0)};
    }
}

void MusicGame_Logic::Cheer() {
    ground.Celebrate();
}

void MusicGame_Logic::ShowMusic(bool isPlaying) {
    for (std::size_t i = 0; i < lights.size(); ++i) {
        // Neighbouring lights differ, and the pattern flips every half beat, 3.2 times a second.
        const bool isOn = isPlaying && (static_cast<int>(2 * BeatsPerSecond * played) + i) % 2 == 0;
        lights[i]->Tint = isOn ? Palette::Sun : LightOff;
    }
    for (ParticleSystem* rising : tones) {
        // This runs again and again while the music lasts, so only tones that stand still are
        // started.
        if (isPlaying && !rising->IsPlaying()) rising->Play();
        if (!isPlaying) rising->Stop();
    }
}

void AddMusicGame(AppScenes& app) {
    // The firefly is listed by itself because the sparkles need it and it lies outside the music
    // pictures.
    app.Add({.State = AppState::Game5,
             .Scene = {.Build = MusicGame_Logic::Build,
                       .Pictures = {"grounds/music", "music", "frog/firefly"},
                       .PictureScale = 1.56f},
             .Name = "_Minigame_Game5_Name",
             .Picture = "music",
             .ScreenName = "MAKING MUSIC",
             .Difficulty = DifficultyLevel::MEDIUM,
             .Age = 6,
             .Needs = Game::Need::Brush,
             .Tutorial = "_GameTutorial_Music",
             // The bars come once a song is chosen.
             .Hud = {.ShowsBars = false, .Edge = Anchor::Bottom, .BarsMiddle = 560, .AlertTop = 1425}});
}

}  // namespace App
