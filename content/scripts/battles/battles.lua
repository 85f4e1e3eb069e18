-- The battles there are, as the levels of one game. "first" is the table battle-first.csv, with battle-first-fighters.csv.
local Tables = require "tables"

local Battles = { names = { "first", "full", "boss", "hamper" } }

--- What the lobby shows.
Battles.game = {
    name = "battles",
    screen = "battle",
    card = {
        Levels = #Battles.names,
        Picture = "common/cards/battle.sprite",
        TitleIn = function(_, language) return Tables.get("texts").Battles[language] end,
    },
}

function Battles.levelOf(name)
    for level, known in ipairs(Battles.names) do
        if known == name then
            return level
        end
    end
end

return Battles
