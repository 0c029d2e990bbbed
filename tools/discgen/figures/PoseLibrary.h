// All skeletons (Skeleton.h) and clips (Clip.h) of the folder "poses".
//
// The clip "hero_run" is the resource "hero_run.anm"; "gate@Open.anm" belongs to the state "Open" of an object that has
// several, and "hero_run.Face.dma" is what the clip does to the forms of the piece "Face". What strikes of the skeleton
// "hero" is "hero.capsules". A model says which skeleton it hangs on (ShapeLibrary.h).
#pragma once

#include "tools/discgen/figures/Clip.h"

namespace discgen {

class Sources;

class PoseLibrary {
public:
    explicit PoseLibrary(Sources& sources);

    const Skeleton& FindSkeleton(const std::string& name, const Statement& user) const;
    const Clip& FindClip(const std::string& name, const Statement& user) const;
    const std::map<std::string, Clip>& GetClips() const { return m_clips; }

private:
    void Add(const Statement& statement);

    std::map<std::string, Skeleton> m_skeletons;
    std::map<std::string, Clip> m_clips;
};

}  // namespace discgen
