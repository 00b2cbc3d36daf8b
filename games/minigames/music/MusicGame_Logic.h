#pragma once

#include <array>
#include <deque>
#include <optional>
#include <vector>

#include "engine/graphics/ParticleSystem.h"
#include "games/minigames/MiniGame.h"
#include "games/minigames/Playground.h"
#include "games/minigames/music/Choreography.h"

namespace App {

class SongList;

// A band on its stage. Long notes come down to the one whose side is to be brushed, and the music
// plays as long as the child plays along.
class MusicGame_Logic final : public MiniGame {
public:
    static void Build(GameObject& root);

    explicit MusicGame_Logic(Playground& ground) : ground(ground) {}

    // Asks for a song first.
    void OnStart() override;

    // The side whose note is being played; nothing until a song is chosen.
    Direction GetAskedSide() const { return dance ? dance->GetCurrent() : Direction::NONE; }

protected:
    void Play(const Brushing& brushing) override;
    void Animate(float seconds) override;
    void Cheer() override;

private:
    struct Note {
        Direction Side;
        SpriteRenderer* Bar;
    };

    void SelectSong(int song);
    void AddStage();
    void OnNoteDrawn(Direction side);
    void MoveNotes(float seconds);
    void MoveToken();
    void MoveBand();
    void MoveAudience() const;
    void ShowMusic(bool isPlaying);
    float LaneOf(Direction side) const;

    Playground& ground;
    SongList* songs = nullptr;
    std::optional<Choreography> dance;
    std::array<SpriteRenderer*, SideCount> band{};
    std::vector<SpriteRenderer*> lights;
    std::vector<SpriteRenderer*> audience;   // more come while the band plays
    std::array<ParticleSystem*, 2> tones{};  // rise from whoever plays
    std::deque<Note> notes;                  // from the one that is played, or the one before
    int passedNotes = 0;                     // have gone
    ParticleSystem* sparkles = nullptr;      // above the stage, at the end
    SpriteRenderer* token = nullptr;
    int noteWithToken = -1;

    Direction brushed = Direction::NONE;
    float score = 0;
    float played = 0;  // seconds of the song
    float time = 0;
};

void AddMusicGame(AppScenes& app);

}  // namespace App
