// The credits: the lines of "credits.xml" roll up at the picture's right edge, over whatever is there.
//
//     <time duration="0.5"/>        minutes, until the last line has left
//     <heading text="THE STAGE"/>   a line; headings look like names
//     <name text="Pine and paper"/>
//     <mobilogo/>                   the place of the logo
//
// The texts are 8-bit. A, pressed while B is held, ends the roll.
#pragma once

namespace HUD {

class Credits {
public:
    static void Play(bool endAtOnce);  // nothing while it plays; it always ends without a fade
    static void EndSequence();         // also lets the game go on
    static bool IsPlaying();
    static void Update(float seconds);  // it also draws
    static void Destroy();              // forgets the file and frees the logo
};

}  // namespace HUD
