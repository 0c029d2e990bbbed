// What one figure does in a cutscene: clips, one after the other, each flowing into the next.
//
//     actor loam at 1 0 60 turn 90 {           where he begins, in the zone
//         hero_idle until 20                   up to that frame of the cutscene; else the clip is played once
//         hero_walk to 1 0 66                  faces his way, and takes as long as the clip's speed says
//         hero_jump to 1 1 68 arc 0.8          over a bow of that height
//         hero_bow turn 180
//         hero_idle                            the last one goes on to the end
//     }
#pragma once

#include "tools/assets/motion/ClipWriter.h"
#include "tools/discgen/figures/PoseLibrary.h"

namespace discgen {

class Role {
public:
    Role(const Statement& actor, const PoseLibrary& poses, int frames);

    const Skeleton& GetSkeleton() const { return m_steps.front().clip->GetSkeleton(); }
    std::vector<std::vector<assets::ClipKey>> MakeKeys() const;

private:
    struct Stand {
        RwV3d place;
        float turn = 0;  // degrees
    };
    struct Step {
        const Clip* clip;
        int first, last;  // frames of the cutscene
        Stand from, to;
        float arc = 0;
        float pace = 1;  // frames of the clip for one of the cutscene

        std::vector<assets::ClipKey> PoseAt(int frame) const;
    };

    Step ReadStep(const Statement& line, const PoseLibrary& poses, const Stand& from) const;

    int m_frames;
    std::vector<Step> m_steps;
};

}  // namespace discgen
