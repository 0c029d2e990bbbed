# What heroes and foes raise. The program asks for the first three by name.

effect Hit_FX 6 {
    use bang size=1.1
    use sparks
    use chips
    emitter rim 0.15 50 {
        burst 2 at 1; speed 3 4; size 0.36 0.44; life 20; turn 0 20; picture 0 1
        particles Notes 2 1 { size 0.3 1.1 1 1 1 0.9 0; drag 5; gravity -3 }
    }
}

effect Generic_Hit_SFX 6 { use bang size=0.8; use sparks count=10 cone=300 }

# Where a hero vanishes, and where he is back
effect Re_spot_FX 8 {
    use poof size=0.6
    emitter rim 0.5 35 at 0 -0.5 0 {
        burst 12; speed 1.5 3; size 0.24 0.36; life 20 26; turn 0 72
        particles Star { colour plain plain straw; size 0.5 1 1 1 0; drag 2; gravity -4; spin 260; swirl 3 14 }
    }
}

effect Poof_FX 8 { use poof; use confetti }

effect Confetti_FX 20 { reach 4; use confetti; use confetti at=12 }

# When he has come to lie
effect Beaten_FX 42 {
    with bell_die on body; with top_die on body
    use poof at=37 size=0.7
    use confetti at=37
}

# The ring of the super attack keeps pace with what it hurts: from one metre to four in nine frames.
effect Super_FX 6 {
    reach 6
    emitter rim 1 0 at 0 0.25 0 {
        burst 60; speed 10; size 0.55 0.75; life 11; turn 0 360; picture 0 3
        particles Puffs 4 1 { colour plain; size 0.6 1 1.2 1.3 1.3 0; spin 200 }
    }
    emitter rim 1 12 at 0 0.4 0 {
        burst 30; speed 11 14; size 0.3 0.45; life 16 20; turn 0 72
        particles Star { colour plain plain straw; size 0.6 1 1 1 0; drag 2.5; gravity 5; spin 400 }
    }
}

effect Land_FX 6 {
    with hero_land stays
    emitter rim 0.2 6 at 0 0.12 0 { burst 18; speed 2.5 4; size 0.2 0.32; life 10 13; turn 0 360; picture 0 3; use dust }
}

# One for each foot
effect Steps_FX 11 {
    with hero_run
    emitter point at 0 0.1 -0.1 turn 180 tilt 25 {
        burst 2; burst 2 at 6; cone 70; speed 0.6 1.6; size 0.18 0.3; life 9 11; turn 0 360; picture 0 3
        use dust
    }
}

effect Splash_FX 10 { use splash }

# A hero in the lake. It is tall, as the bank hides its foot from the player.
effect Plunge_FX 10 {
    reach 4
    emitter rim 0.45 78 at 0 -0.1 0 {
        burst 46; cone 22; speed 5 10.5; size 0.16 0.34; life 26 32
        particles Drop { gravity 18; size 1 1 1 0.8 0; height 1.8 1.2 1 1.2 1.6 }
    }
    emitter rim 0.5 60 at 0 -0.1 0 {
        burst 18; speed 2 7; size 0.45 0.75; life 16 20; turn 0 360; picture 0 3
        particles Puffs 4 1 { colour plain cream~sky:50; size 0.8 1.2 1 0; drag 3; gravity 7 }
    }
}

effect Stamp_FX 6 {
    with hero_stamp stays
    reach 4
    emitter rim 0.7 0 at 0 0.2 0 { burst 36; speed 9 11; size 0.4 0.55; life 12; turn 0 360; picture 0 3; use dust }
    use chips count=12
}

# The arm that strikes draws its way into the air, from the wind-up until the blow has landed.
effect Swish_FX 12 {
    with hero_hit1 along right_shoulder right_hand
    with hero_hit2 along right_shoulder right_hand; with hero_whirl along right_shoulder right_hand
    trail Swish 0.2 0 0 0 0.4 1 1 1 1 1 0.6 0 0 0
}
effect Swish_Left_FX 12 {
    with hero_hit2 along left_shoulder left_hand; with hero_whirl along left_shoulder left_hand
    trail Swish 0.2 0 0 0 0.4 1 1 1 1 1 0.6 0 0 0
}

# A change of heroes: a comet flies from the old one's chest to the new one's, and stars wind up around him.
effect Swap_Way_FX 10 {
    reach 12
    emitter ball 0 0.12 at 0 0.9 0 {
        rate 120; speed 0.2 0.8; size 0.24 0.4; life 9 13; turn 0 90
        particles Spark { colour plain cream straw; size 1 0.8 0.5 0; spin 300 }
    }
}
effect Swap_Arrival_FX 14 {
    emitter rim 0.55 80 at 0 0.1 0 {
        burst 8; burst 8 at 6; speed 2.5 4; size 0.2 0.32; life 16 20; turn 0 72
        particles Star { colour plain plain straw; size 0.5 1 1 1 0; drag 2; spin 260; swirl 3 14 }
    }
}
