// All cutscenes, from the ".cut" files of the folder "cutscenes". Times are frames, 30 a second.
//
//     cutscene Finale 180 {
//         camera { … }                         CameraWay.h
//         actor loam at 1 0 60 { … }           Role.h; any number
//     }
//
// An actor is the character of that name, wherever on the disc he stands: a hero ("loam" in the folder "characters") or
// one of the zone's. A zone plays it with one statement, which stands behind its cameras:
//
//     cutscene Finale {
//         trigger boss.seen; finished boss.begin            what a CIGCTrigger reads; "finished" must select a camera
//         extra Bell herald at 0 0 70 { type friend }       a CIGCCharacter from that preset
//     }
//
// That makes the trigger, the camera and a border, and holds the players and hides their display from "Finale.started"
// to its end.
#pragma once

#include "tools/discgen/entities/Presets.h"
#include "tools/discgen/figures/PoseLibrary.h"

namespace discgen {

struct Asset;

class CutsceneLibrary {
public:
    struct Cutscene {
        Statement source;
        int frames = 0, numTracks = 0, trackDataSize = 0;
        std::vector<uint8_t> file{};  // "IGC/" and its name
    };

    CutsceneLibrary(Sources& sources, const PoseLibrary& poses);

    const std::map<std::string, Cutscene>& GetCutscenes() const { return m_cutscenes; }
    bool Make(const std::string& resource, Asset& asset) const;  // false: it is none of theirs

    std::vector<Statement> GetEntities(const Statement& played, const Presets& presets) const;
    std::vector<std::string> Cast(const std::string& character);  // the clips that he attaches
    void CheckCast(Sources& sources) const;                       // tracks that nobody plays would choke their stream

private:
    struct StreamedClip {
        std::vector<uint8_t> data;
        const Skeleton* skeleton = nullptr;
        Statement source;
        std::string actor{};
        bool isCast = false;
    };

    void Add(const Statement& statement, const PoseLibrary& poses);
    void AddClip(const std::string& resource, StreamedClip clip);
    void CheckName(const std::string& id, const Statement& statement, const PoseLibrary& poses) const;

    std::map<std::string, Cutscene> m_cutscenes;
    std::map<std::string, StreamedClip> m_clips;  // by the resource's name
};

}  // namespace discgen
