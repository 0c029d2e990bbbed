# A layer, so that no light falls on it: in the other levels it is scenery.
effect GreatCurtain 30 { layer greatcurtain }
