// The stream of the cutscene that is playing. None ever is.
#pragma once

struct RtAnimKeyFrameHeader;

namespace IGC {

class cIGCStream {
public:
    static cIGCStream* Instance() { return nullptr; }

    // The two keys of a track around a time. False, and the pointers stay, without a stream or such a track.
    static bool GetAnimTrackPair(unsigned /*track*/, unsigned /*keyFrameSize*/, float /*time*/,
                                 RtAnimKeyFrameHeader*& /*key1*/, RtAnimKeyFrameHeader*& /*key2*/) {
        return false;
    }
};

}  // namespace IGC
