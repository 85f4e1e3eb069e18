-- What the game's scripts take their templates and sounds from.
local kit = require("game_kit").new("dinomerge")

kit:Need("%s.template", "valley", "dino-1", "dino-2", "dino-3", "dino-4", "dino-5", "man", "thrower", "chief", "mammoth", "glow")
kit:Need("%s.csv", "levels", "fighters")
kit:Need("art/%s.template", "pebble")
kit:Need("common/people/doll/%s.clip", "wear-hair-spikes", "wear-hair-curls", "wear-hair-short")
kit:Need("common/sounds/%s.wav", "pick-up", "place", "merge", "go", "throw", "hit-hard", "hurt", "cheer", "sigh")
kit:Need("common/effects/%s.template", "poof", "hit", "confetti", "sparkle")
kit:Places { [1] = "canyon", [4] = "lagoon", [6] = "desert", [8] = "ice" }

return kit
