# For CSkyDome. Layers are drawn from the largest to the smallest, and nothing hides what comes after it.
effect DaySky 30 { layer day_cloth; layer day_hangings }
effect EveningSky 30 { layer evening_cloth; layer evening_hangings }
effect DuskSky 30 { layer dusk_cloth; layer dusk_hangings }
