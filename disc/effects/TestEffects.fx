# One emitter of every kind, both fields, and all three ways to blend.

# A point: smoke that rolls
effect Chimney 300 {
    reach 5
    emitter point tilt 90 {
        rate 7; cone 22; speed 1.3 1.8; size 0.4 0.55; life 70 76; turn 0 360; picture 0 3
        particles Puffs 4 1 {
            colour cream~night:55 cream~night:25 plain plain; size 0.3 1 1.4 1.6 1.3 0; drag 0.6; gravity -0.2; spin 50
            pull 6 0.9 at -3 4 0
        }
    }
}

# A ball, and a field that pulls: fireflies
effect Fireflies 300 {
    emitter ball 0.5 0.9 {
        rate 24; speed 0.8 1.6; size 0.14 0.28; life 54 60
        particles Glow adds { colour straw@0 straw cream straw moss@0; pull 2.5 6; swirl 2.5 1.5 }
    }
}

# A ring: flames, and soot that takes light away
effect FireRing 300 {
    emitter ring 0.6 0.08 {
        rate 90; size 0.3 0.45; life 15 19
        particles Glow adds { colour cream straw clay curtain@0; gravity -5; size 0.7 1 0.8 0.3; height 1 1.8 }
    }
    emitter ring 0.45 0.1 at 0 0.7 0 {
        rate 18; size 0.6 0.9; life 50 54
        particles Soot subtracts { colour cream@0 cream@14 cream@10 cream@0; gravity -2; size 0.6 1.5 }
    }
}

# Vertices, and a field that swirls: leaves of paper in a whirlwind
effect Whirlwind 300 {
    reach 5
    emitter rim 0.3 60 {
        rate 30; speed 0.6 1.2; size 0.2 0.3; life 60; turn 0 360; picture 0 3
        particles Confetti 4 1 follows {
            gravity -2.5; drag 2; spin 300; size 0.3 1 1 1 1 1 1 0; swirl 8 24 at 0 1.5 0; pull 8 6 at 0 2 0
        }
    }
}

# Particles as sources: rockets that trail sparks
effect Rockets 60 {
    reach 6
    emitter point tilt 90 {
        burst 4; cone 30; speed 6 7.5; size 0.45; life 40; turn 0 72
        particles Star {
            gravity 7; spin 300; size 1 1 1 1 1 0
            emitter each {
                rate 100 to 34; cone 360; speed 0.1 0.5; size 0.16 0.28; life 14 18
                particles Spark { colour cream straw clay curtain@0; gravity 1.5; size 1 0.8 0.2 }
            }
        }
    }
}

# Nothing of it moves but its texture and its colour.
effect Beacon 90 { layer beacon { adds; flows 0 3; colour straw rose sky moss straw } }
