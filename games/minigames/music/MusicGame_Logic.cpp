#include "games/minigames/music/MusicGame_Logic.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/SharedUI.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/SoundManager.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"
#include "games/minigames/music/SongList.h"

namespace App {

namespace {

constexpr float BeatsPerSecond = 96.0f / 60;  // of every song
constexpr float StageShare = 0.295f;          // of the height; notes end at its edge
constexpr float NoteGap = 0.5f;
constexpr Color Grey{0.5f, 0.5f, 0.5f, 1};

constexpr int LaneOrder = -10;
constexpr int NoteOrder = 0;
constexpr int TokenOrder = 5;
constexpr int StageOrder = 10;
constexpr int BandOrder = 20;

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

void MusicGame_Logic::OnStart() {
    AddBand();
    Canvas& page = AddCanvas(Object().AddChild("Songs"));
    songs = &page.Put<SongList>(At(Anchor::Center, {0, -90}, {840, 1540}));
    songs->Chosen.Add(this, &MusicGame_Logic::SelectSong);
}

void MusicGame_Logic::SelectSong(int song) {
    SoundManager::PlayButtonSound(true);
    SoundManager::PrepareNextCustomTrack(fmt::format("Minigame_05_BGM_{:02}", song + 1));
    songs->Object().SetActive(false);
    dance.emplace(static_cast<float>(Chronos::GetPlayTime()), Loop::Current().GetRandom());
    dance->NoteDrawn.Add(this, &MusicGame_Logic::OnNoteDrawn);
    OnNoteDrawn(dance->GetCurrent());
    MiniGame::OnStart();
}

float MusicGame_Logic::LaneOf(Direction side) const {
    const Rect area = Playground::Area();
    return area.Position.X + area.Size.X * (static_cast<float>(SharedUI::BarOf(side)) + 0.5f) / SideCount;
}

void MusicGame_Logic::AddBand() {
    const Rect area = Playground::Area();
    const float stageHeight = StageShare * area.Size.Y;
    SpriteRenderer& stage = ground.AddPicture(Shapes::Rounded(1), {0, area.Position.Y + stageHeight / 2}, StageOrder);
    stage.Size = Vector2(2 * area.Size.X, stageHeight);
    stage.Tint = Palette::Ink.WithAlpha(0.67f);
    for (const Direction side : SharedUI::BarOrder) {
        SpriteRenderer& lane = ground.AddPicture(Shapes::Rounded(1), {LaneOf(side), 0}, LaneOrder);
        lane.Size = Vector2(0.05f * area.Size.X / SideCount, area.Size.Y);
        lane.Tint = Palette::Paper.WithAlpha(0.16f);
        band[static_cast<std::size_t>(side)] = &ground.AddPicture({}, {LaneOf(side), StageEdge() - 2.4f}, BandOrder);
    }
    token = &ground.AddPicture(GetPicture("icons/token"), {}, TokenOrder);
    token->Size = Vector2(1.6f, 1.6f);
    token->Object().SetActive(false);
}

void MusicGame_Logic::OnNoteDrawn(Direction side) {
    const Sprite picture({.Picture = GetPicture("music/note")->Picture, .Border = {40, 40, 40, 40}});
    SpriteRenderer& bar = ground.AddPicture(picture, {LaneOf(side), 100}, NoteOrder);
    bar.IsSliced = true;
    notes.push_back({side, &bar});
    const int number = passedNotes + static_cast<int>(notes.size());
    if (number % Choreography::NotesPerToken != 0 || !MiniGameNuboTokenManagement::Instance()->CanCollect()) return;
    noteWithToken = number - 1;
    token->Object().SetActive(true);
}

void MusicGame_Logic::Play(const Brushing& brushing) {
    brushed = brushing.Side;
    played += brushing.Seconds;
    dance->Step(brushed, brushing.Seconds);
    AddScore(dance->GetScore() - std::exchange(score, dance->GetScore()));
    SoundManager::SetBGMVolume(dance->GetVolume());
}

void MusicGame_Logic::Animate(float seconds) {
    time += seconds;
    MoveBand();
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
        const float lower = StageEdge() + (index - played / Choreography::NoteSeconds) * perNote;
        const bool isLit = dance->IsOnBeat() && note.Side == brushed;
        const float beat = std::abs(std::cos(Pi * BeatsPerSecond * played));
        const float width = lane * (isLit ? 0.6f + 0.06f * beat : 0.2f);
        const Vector2 before = note.Bar->Size.value_or(Vector2(width, 0));
        note.Bar->Size = Vector2(before.X + (width - before.X) * std::min(1.0f, 14 * seconds), perNote - NoteGap);
        note.Bar->Tint = isLit ? AppSystem::DirectionColor(note.Side) : Grey;
        note.Bar->Object().Transform.Position = {LaneOf(note.Side), lower + perNote / 2};
    }
    if (played < static_cast<float>(passedNotes + 2) * Choreography::NoteSeconds) return;
    notes.front().Bar->Object().Destroy();
    notes.pop_front();
    ++passedNotes;
}

void MusicGame_Logic::MoveToken() {
    if (noteWithToken < passedNotes) return token->Object().SetActive(false);
    const Vector2 place = notes[noteWithToken - passedNotes].Bar->Object().Transform.Position.Flat();
    token->Object().Transform.Position = place + Vector2(0, 0.1f * std::sin(5 * time));
    token->Tint = brushed != Direction::NONE ? Colors::White : Grey;
    const bool isThere = token->Object().IsActive() && std::abs(place.Y - StageEdge()) < 0.5f;
    if (!isThere || !dance->IsOnBeat()) return;
    token->Object().SetActive(false);
    MiniGameNuboTokenManagement::Instance()->Collect();
    ground.ShowToken(place);
}

void MusicGame_Logic::MoveBand() {
    const bool isPlaying = dance && dance->IsOnBeat();
    for (int i = 0; i < SideCount; ++i) {
        const bool plays = isPlaying && static_cast<Direction>(i) == brushed;
        // Eight pictures make two beats.
        const float pictures = 4 * BeatsPerSecond * (plays ? 2 * played : isPlaying ? played : 0);
        band[i]->Sprite = GetPicture(fmt::format("music/{}-{}", Players[i], static_cast<int>(pictures) % 8));
        band[i]->Object().Transform.SetScale(plays ? 1.25f : 1);
    }
}

}  // namespace App
