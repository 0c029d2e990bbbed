// A creature that has been won, to be turned, brought nearer, and made to dance by a shake of the remote.
//
// Who opens it names the creature before. It leads back to the gallery, or to the map if the way began there.
#pragma once

#include "game/Controllers/Gestures/Gesture.h"
#include "game/Objects/CrystalConsole/PuzzleTables.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/System/Audio/EventSource.h"
#include "game/UI/WiiUIScreen.h"
#include "platform/rw/core/OwnedPtr.h"

class CUI3DLayer;

class VanityScreen : public WiiUIScreen {
public:
    VanityScreen();
    ~VanityScreen() override;

    void SetPuzzleId(TilePuzzleNames::eThumbID puzzle) { mPuzzleId = puzzle; }

    void LoadXamlWindow() override;
    void UnloadXamlWindow() override;
    void PreActivate() override;
    void SetPopScreenID(EScreen cameFrom) override;
    void OnActivate(int padId) override;
    void OnDeactivate(int padId) override;
    void Update(float seconds) override;

private:
    using Sound = RWS::WeakPtr<Audio::EventSource>;

    void SetLayer(CUI3DLayer* layer);
    void UpdateDance(float seconds);
    void ChangeAnimation(unsigned index, bool loops, const char* music, const char* sound);
    void Zoom(float stick, float seconds);
    void Turn(float stick, float seconds);
    static void Stop(Sound& sound);

    OwnedPtr<CUI3DLayer> m3DChar;  // goes with the window, whatever became of the change that brought it
    InputDevices::Gesture mGesture;
    float mAlternateAnimTimer = 0;  // seconds that are left of the dance
    TilePuzzleNames::eThumbID mPuzzleId = TilePuzzleNames::eThumbID_First;
    int mActivatingPad = -1;
    Sound mAudioHandleZoom, mAudioHandleRotate;
    bool mbIsZoomIn = false;
};
