# What several effects have in common. Nothing fades on this stage if it can shrink instead: it is all paper and wood.

# A cloud that bursts out, stops, rolls and is gone
part poof at=0 size=0.55 speed=4.5 colour=plain {
    emitter ball 0.1 0.3 {
        burst 8 at $at; speed 1.5 $speed; size 0.35 $size; life 15 19; turn 0 360; picture 0 3
        particles Puffs 4 1 { colour $colour; size 0.9 1.7 1.7 1.3 0.6 0; drag 6; gravity -2.5; spin 110 }
        particles Puffs 4 1 { colour $colour; size 0.7 1.5 1.6 1.2 0.5 0; drag 6; gravity -2; spin -130 }
    }
}

part confetti at=0 {
    emitter rim 0.2 55 {
        burst 22 at $at; cone 60; speed 5 10; size 0.2 0.28; life 34 40; turn 0 360; picture 0 3
        particles Confetti 4 1 { gravity 7; drag 4; spin 300; width 1 0.2 1 0.2 1 0.2 1 0.2 1 0.2 1; size 1 1 1 1 1 0 }
    }
}

part bang size=1 {
    emitter point { burst 2; size $size; life 4; turn 0 360; particles Bang { size 0.7 1.1 1 0.6 0.2 } }
}

part sparks count=14 cone=110 {
    emitter point {
        burst $count; cone $cone; speed 5 12; size 0.26 0.42; life 9 12; turn 0 90
        particles Spark { colour plain plain cream clay curtain; size 1.2 1 0.8 0.5 0; drag 5; gravity 7; spin 400 }
    }
}

part chips count=8 {
    emitter point tilt 40 {
        burst $count; cone 120; speed 3 6; size 0.24 0.36; life 16 20; turn 0 360; picture 0 3
        particles Chips 4 1 { gravity 16; drag 1; spin 700; size 1 1 1 1 1 0 }
    }
}

part dust { particles Puffs 4 1 { size 0.6 1.2 1.2 0.8 0; drag 7; gravity -2; spin 120 } }

part splash count=24 speed=5.5 {
    emitter rim 0.25 72 {
        burst $count; cone 25; speed 2.5 $speed; size 0.08 0.2; life 15 19
        particles Drop { gravity 16; size 1 1 1 0.8 0; height 1.7 1.2 1 1.2 1.5 }
    }
    emitter rim 0.2 30 {
        burst 10; speed 1 2.5; size 0.25 0.4; life 11 13; turn 0 360; picture 0 3
        particles Puffs 4 1 { colour plain cream~sky:50; size 0.8 1.2 1 0; drag 5; gravity 3 }
    }
    use ripples
}

# Ovals that face the camera pass for rings on the water
part ripples {
    emitter point at 0 0.2 0 {
        burst 2; burst 2 at 7; size 1.9; life 20
        particles Ripple { colour cream@70 cream@50 cream@0; size 0.2 0.6 0.85 1; height 0.24 }
    }
}
