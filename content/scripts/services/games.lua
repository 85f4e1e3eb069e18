-- The mini-games that there are, and the levels that the player has done.
local MiniGame = require "mini_game"
local Language = require "language"
local Preferences = Client.Engine.Preferences

--- Each is { name = its folder, card = what its game.json says }.
local Games = { all = {} }

local function keyOf(game, level) return string.format("Done.%s.%d", game.name, level) end

--- Reads the cards of all games. done gets the paths of their pictures.
function Games.load(done)
    local names = MiniGame.names()
    local cards, left = {}, #names
    for _, name in ipairs(names) do
        MiniGame.card(name, function(card)
            cards[name] = card
            left = left - 1
            if left == 0 then
                done(Games.arrange(names, cards))
            end
        end)
    end
end

--- A game whose card can't be read isn't offered.
function Games.arrange(names, cards)
    local pictures = {}
    for _, name in ipairs(names) do
        if cards[name] then
            Games.all[#Games.all + 1] = { name = name, card = cards[name] }
            pictures[#pictures + 1] = cards[name].Picture
        end
    end
    return pictures
end

function Games.find(name)
    for _, game in ipairs(Games.all) do
        if game.name == name then
            return game
        end
    end
end

function Games.title(game) return game.card:TitleIn(Language.current()) end

function Games.isDone(game, level) return Preferences.Has(keyOf(game, level)) end

function Games.setDone(game, level)
    Preferences.SetInt(keyOf(game, level), 1)
    Preferences.Save()
end

function Games.countDone(game)
    local count = 0
    for level = 1, game.card.Levels do
        count = count + (Games.isDone(game, level) and 1 or 0)
    end
    return count
end

--- The first level that isn't done; the first of all, if all are.
function Games.nextLevel(game)
    for level = 1, game.card.Levels do
        if not Games.isDone(game, level) then
            return level
        end
    end
    return 1
end

return Games
