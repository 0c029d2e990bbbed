// The zone's sky, which is drawn around the camera. It answers the query "GetSkyDome" by writing itself into the
// CSkyDome* that the payload points to.
#pragma once

struct RpClump;

class CSkyDome {
public:
    explicit CSkyDome(RpClump* clump) : mSkyDome(clump) {}
    RpClump* GetSkyDomeClump() const { return mSkyDome; }

private:
    RpClump* mSkyDome;
};
