-- What the game's scripts take their templates, meshes and sounds from.
local kit = require("game_kit").new("slaprunner")

kit:Need("%s.template", "race", "street1", "street2", "street3", "roller")
kit:Need("%s.csv", "levels")
kit:Need("art/%s.mesh", "foam-hand", "foam-hand-aqua", "foam-hand-berry", "foam-hand-grape", "foam-hand-leaf", "foam-hand-rose", "foam-hand-tang")
kit:Need("art/fan/%s.clip", "reach-left", "reach-right", "clapped-left", "clapped-right")
kit:Need("common/people/%s.template", "doll", "crowd-1", "crowd-2", "crowd-3", "crowd-4", "crowd-6", "crowd-7", "crowd-8", "crowd-9", "crowd-10")
kit:Need("common/people/doll/%s.clip", "wear-police", "guard", "cheer", "sad")
kit:Need("common/sounds/%s.wav", "punch", "horn", "spring", "hurt", "sigh", "cheer", "explosion-small", "grow", "go", "brake")
kit:Need("common/effects/%s.template", "hit", "confetti", "sparkle")
kit:Places { [1] = "town", [4] = "beach", [7] = "winter" }

return kit
