// The best that was ever reached in a level.
#pragma once

#include <cstdint>
#include <string>

namespace ProgressTracking {

class LevelStats {
public:
    explicit LevelStats(std::string name) : m_name(std::move(name)) {}

    const char* GetName() const { return m_name.c_str(); }
    int GetTopScore() const { return mTopScore; }
    int GetSurvivalTime() const { return mSurvivalTime; }  // seconds
    int GetNumCollectedEggs() const { return mNumCollectedEggs; }
    int GetNumCollectedGoldenEggs() const { return mNumCollectedGoldenEggs; }
    int GetNumCollectedJigsawPieces() const { return mNumCollectedJigsawPieces; }
    int GetNumKills() const { return mNumKills; }
    int GetNumCrystals() const { return mNumCrystals; }
    int GetScore() const { return mScore; }
    int GetBestZone() const { return mBestZone; }  // counted from 0
    int GetHealth() const { return mHealth; }      // of the first player, the last time
    float GetHitCountMeter() const { return mHitCountMeter; }
    bool GetLevelFinished() const { return mLevelFinished; }

    void SetTopScore(int value) { mTopScore = value; }
    void SetSurvivalTime(int value) { mSurvivalTime = value; }
    void SetNumCollectedEggs(int value) { mNumCollectedEggs = value; }
    void SetNumCollectedGoldenEggs(int value) { mNumCollectedGoldenEggs = value; }
    void SetNumCollectedJigsawPieces(int value) { mNumCollectedJigsawPieces = value; }
    void SetNumKills(int value) { mNumKills = value; }
    void SetNumCrystals(int value) { mNumCrystals = value; }
    void SetScore(int value) { mScore = value; }
    void SetBestZone(int value) { mBestZone = value; }
    void SetHealth(int value) { mHealth = value; }
    void SetHitCountMeter(float value) { mHitCountMeter = value; }
    void SetLevelFinished(bool value) { mLevelFinished = value; }

    void Clear() { *this = LevelStats(std::move(m_name)); }  // all but the name
    // Keeps the better of each, and the newer health and hit-count meter.
    void Merge(const LevelStats& result);

    // In the full group of the persistent data. What isn't there reads as 0.
    void Save() const;
    void Load();

private:
    // Calls the function with the saved key's ending and the member, for each.
    template <class Self, class Function>
    static void ForEachValue(Self& self, Function function);

    std::string m_name;
    int mTopScore = 0, mSurvivalTime = 0;
    int mNumCollectedEggs = 0, mNumCollectedGoldenEggs = 0, mNumCollectedJigsawPieces = 0;
    int mNumKills = 0, mNumCrystals = 0, mScore = 0, mBestZone = 0, mHealth = 0;
    float mHitCountMeter = 0;
    bool mLevelFinished = false;
};

}  // namespace ProgressTracking
