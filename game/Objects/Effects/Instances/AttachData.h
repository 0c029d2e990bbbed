// The text by which an effect's clump says which animations of its owner start it, and where it sits.
//
//     land@9997;punch@12@1;swing@12~13;Constant@3
//
// An entry is NAME@PLACE or NAME@PLACE@LINKED; blanks count. The name is an animation's without its ending, or
// "Constant" for what lasts as long as its owner. LINKED is a digit: not 0 ties the effect to the animation's end.
//
//     place     12       on the bone with this tag; only the number's lowest 8 bits count
//               9997     where the owner stood
//               9998     on tag 0
//               9999     on the owner, at no bone
//               -1       at the matrix that its creator gives
//               12~13    a trail between up to 8 bones; always linked, never constant
#pragma once

#include <string>
#include <vector>

#include "game/Objects/Effects/Instances/SFX_type.h"

struct RpAtomic;
struct RpClump;
struct RwFrame;

namespace Effects {

struct AttachEntry {
    std::string name;
    SFX_type type;  // only its tags
};

// Entries that make no sense are reported and left out.
std::vector<AttachEntry> ParseAttachText(const char* text);

// It lies in a frame's user data, in an array whose name is any two characters and "sfx_attach_data". Null without one.
const char* GetSFXInfoFromFrame(const RwFrame* frame);
const char* FindSFXInfo(const RpAtomic* atomic);   // on the frames above its own
const char* FindAttachText(const RpClump* clump);  // on its root, else above its atomics; without a label in front

}  // namespace Effects
