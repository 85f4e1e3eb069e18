-- What the game's scripts take their templates, sounds and effects from.
local kit = require("game_kit").new("duckcrossing")

kit:Need("%s.template", "country", "road", "duckling", "car", "truck", "bus", "snake", "snake-skin", "feathers")
kit:Places { [1] = "seasons/summer", [4] = "seasons/autumn", [7] = "seasons/winter", [10] = "seasons/spring" }
kit:Need("%s.csv", "levels")
kit:Need("common/sounds/%s.wav", "open", "close", "horn", "brake", "splash", "quack", "hurt", "sigh", "cheer", "jump", "star-1", "star-2", "star-3")
kit:Need("common/effects/%s.template", "confetti", "sparkle")

return kit
