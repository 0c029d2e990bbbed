# What is thrown, and what is left of it.

effect Marble_SFX 30 {
    model marble
    reach 6
    emitter ball 0 0.06 {
        rate 60; speed 0.2 0.6; size 0.14 0.24; life 7 9; turn 0 90
        particles Spark { colour plain cream clay@0; size 1 0.7 0.1; spin 300 }
    }
    emitter point { rate 60; size 0.55; life 2; particles Glow adds follows { colour straw@18 } }
}
effect Marble_Burst_SFX 6 {
    use bang size=0.7
    emitter ball 0 0.1 {
        burst 10; speed 2.5 5; size 0.18 0.3; life 11 14; turn 0 72
        particles Star { size 1 1 0.8 0; drag 4; gravity 6; spin 400 }
    }
}

# The Top's ring. It trails red: this one hurts.
effect Quoit_SFX 30 {
    model thrown_ring
    reach 6
    emitter ring 0.22 0.04 {
        rate 60; size 0.14 0.22; life 9 11; turn 0 90
        particles Spark { colour clay curtain curtain@0; size 1 0.8 0.1; spin -300 }
    }
}
effect Quoit_Burst_SFX 6 { use poof size=0.36 speed=2.5 colour=rose; use chips count=6 }
