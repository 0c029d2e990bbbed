/*
 * Keeps the one shared player and passes its calls on to whichever clip is open, found through
 * sCurrentClip.
 */
#include "game/UI/MoviePlayer/Movie.h"

#include "game/System/Core/Debug.h"
#include "game/UI/MoviePlayer/Clip.h"
#include "platform/console/os.h"

namespace Movie {

namespace {

class Player : public IPlayer {
public:
    IClip* CreateClip(const char* file, PlaybackMode mode) override {
        RWS_ASSERT(!sCurrentClip, "Movie::Player::CreateClip - Current clip already set.");
        // The constructor sets sCurrentClip, but only if the file opens, so a failed clip doesn't
        // stand in the way of the next.
        return new Clip(file, mode);
    }
    bool IsPlaying() const override { return GetPlayerActive(); }
};

Player* player = nullptr;

}  // namespace

IPlayer* CreatePlayer() {
    if (!player) player = new Player;
    return player;
}

void DestroyPlayer() {
    delete player;
    player = nullptr;
}

bool GetPlayerActive() { return sCurrentClip && sCurrentClip->GetStatus() == ePlaying; }

void Pause(bool paused) {
    if (sCurrentClip) sCurrentClip->Pause(paused);
}

void GetPlayData(IClip* movie, sPlayData* data) {
    if (kDebug && !data) OSPanic(__FILE__, __LINE__, "Failed assertion data");
    if (kDebug && !movie) OSPanic(__FILE__, __LINE__, "Failed assertion movie");
    *data = sCurrentClip ? sCurrentClip->GetProgress() : sPlayData{};
    // The numbers come from the open clip, the status from the movie passed in: one that failed to
    // open gives zeros and eStopped.
    data->m_status = movie->GetStatus();
}

std::string ProcessMovieName(const char* name) {
    const std::string path = std::string("/FMV/") + name;
    // A name without a dot is kept whole: "intro" also gives "/FMV/intro.mo".
    return path.substr(0, path.rfind('.')) + ".mo";
}

}  // namespace Movie
