-- What the game's scripts take their templates, pictures and sounds from.
local kit = require("game_kit").new("rescueline")

kit:Need("%s.template", "moon", "meteor", "boulder", "mite", "slime", "block", "sign", "volcano", "hydrant", "water")
kit:Places { [1] = "crater", [4] = "clouds", [7] = "glacier", [10] = "dunes" }
kit:Need("%s.csv", "levels")
kit:Need("common/sounds/%s.wav", "tick", "place", "snore", "land", "cheer", "hurt", "sigh", "bounce", "steam")
kit:Need("common/effects/%s.template", "hit", "dust", "sparkle")
kit:Need("common/effects/%s.sprite", "drop")

return kit
