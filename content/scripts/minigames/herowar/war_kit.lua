-- What the game's scripts take their templates, meshes and sounds from, and what both sides look like.
local kit = require("game_kit").new("herowar")
local color = Client.Vesk.LiquidSort.GameHelp.HtmlStringToColor

kit:Need("%s.template", "table", "camp", "way", "soldier", "soldier-foe", "knight", "knight-foe")
kit:Need("%s.csv", "levels")
kit:Need("art/%s.mesh", "camp", "camp-foe", "camp-neutral", "castle", "castle-foe", "castle-neutral")
kit:Need("art/%s.template", "hills", "lake", "serpent", "compass")
kit:Need("common/sounds/%s.wav", "press", "place", "error", "zip", "gate-good", "gate-bad", "grow", "cheer", "sigh", "rope-stretch", "hit-soft")
kit:Need("common/effects/%s.template", "hit", "confetti", "dust")
kit:Places { [1] = "desk", [4] = "beach", [7] = "snow", [9] = "meadow" }

-- The interval is that between two soldiers on a road, in seconds; red has another one in each level.
kit.sides = {
    own = { suffix = "", interval = 0.65, plate = color("#2a5dcb"), road = color("#3b7cef") },
    foe = { suffix = "-foe", plate = color("#c4284a"), road = color("#ea4260") },
    neutral = { suffix = "-neutral", plate = color("#626f94") },
}
kit.blocked = color("#b9c0d3")

return kit
