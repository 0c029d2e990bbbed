# What rises from a sounding board
effect Notes_FX 6 {
    emitter rim 0.15 75 {
        burst 2; speed 3 4.5; size 0.4 0.5; life 24; turn 0 20; picture 0 1
        particles Notes 2 1 { size 0.3 1.1 1 1 1 0.9 0; drag 4; gravity -2 }
    }
}

# The Metronome's
effect Stamps_FX 6 {
    reach 5
    emitter rim 1.1 0 at 0 0.2 0 { burst 36; speed 8 11; size 0.55 0.8; life 14; turn 0 360; picture 0 3; use dust }
}
effect Blow_FX 12 {
    with metronome_falls_right on mark; with metronome_falls_left on mark
    reach 5
    emitter rim 0.6 0 at 0 0.2 0 { burst 44 at 5; speed 13 16; size 0.5 0.7; life 12; turn 0 360; picture 0 3; use dust }
}
effect Ball_SFX { model metronome_ball; clip metronome_ball }
