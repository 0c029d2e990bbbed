// The key frames of the cutscene that is playing, read from the disc while it plays.
//
// Until the buffer is full for the first time the game runs paused frames. From then on nothing waits: a track that
// gets no keys keeps its last ones, and after half a second the stream has failed. Tracks that nobody plays stay in the
// buffer, and starve the others when they have filled it. The static functions bear that there is no stream.
#pragma once

#include <string>
#include <vector>

#include "game/Objects/IGC/BlockBuffer.h"
#include "game/Objects/IGC/CWiiStreamingLoader.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

struct RtAnimKeyFrameHeader;

namespace IGC {

class cIGCStream : public RWS::CEventHandler {
public:
    // Of the file "IGC/name"; null without a name. `trackDataSize`: the bytes of one key of each track.
    static cIGCStream* CreateStream(const char* name, float length, int maxTracks, int trackDataSize);
    void Stop() { delete this; }

    static cIGCStream* Instance() { return s_Current; }
    static bool StreamOk() { return !s_Current || s_Current->Ready(); }
    static bool StreamFail() { return s_Current && s_Current->m_FailState; }
    static float GetSyncModifier() { return s_Current ? s_Current->CalcSyncModifier() : 1; }

    // Moves the caller's keys closer to the time, where the stream has better ones. They stay valid until the track is
    // asked again. False, and the pointers stay, without a stream or room for the track.
    static bool GetAnimTrackPair(unsigned track, unsigned keyFrameSize, float time, RtAnimKeyFrameHeader*& key1,
                                 RtAnimKeyFrameHeader*& key2);

    void HandleEvents(RWS::CMsg& msg) override;
    bool Ready();  // once, then for good
    void WarnSkip() {}
    bool PullTimeKeeper(float& time);  // when one lies in front
    float GetLength() const { return m_Length; }
    int GetAudioTrackId() const { return m_AudioTrackId; }

private:
    struct StAnimTrackItem {
        RtAnimKeyFrameHeader *Key1 = nullptr, *Key2 = nullptr;  // the earlier and the later
        unsigned ItemSize = 0;
        unsigned numKeys = 0;  // that have come
    };

    cIGCStream(std::string path, float length, int maxTracks, int trackDataSize);
    ~cIGCStream() override;

    float CalcSyncModifier() const { return 1; }
    unsigned ReadPiece();
    StAnimTrackItem* FindTrack(unsigned track, unsigned itemSize);
    bool GetNewKey(unsigned track, StAnimTrackItem& item);

    static inline cIGCStream* s_Current = nullptr;

    std::string m_Pathname;
    float m_Length;
    CWiiStreamingLoader m_loader;
    BlockBuffer m_blocks;
    std::vector<StAnimTrackItem> m_TrackTable;
    std::vector<uint8_t> m_TrackData;
    size_t m_TrackDataUsed = 0;
    uint32_t m_FileSize = 0, m_DataTotalRead = 0;
    int m_AudioTrackId = 0;
    bool m_ReadDone = false, m_ReadyDeclared = false, m_FailState = false;
};

}  // namespace IGC
