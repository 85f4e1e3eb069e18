-- What games written in Lua have in common. A game names what it needs, and then has it by short names:
--
--   local GameKit = require "game_kit"
--   local kit = GameKit.new("gempicker")                    -- its folder
--   kit:Need("%s.template", "meadow", "gem")                -- from that folder; the first one becomes kit.root
--   kit:Need("common/sounds/%s.wav", "pop", "cheer")        -- from the kit of all games
--   return kit:Game(function(level) ... end)                -- begins a level whose objects are there
local Engine, Base = Client.Engine, Client.Vesk.MiniGameBase
local Vector3, Quaternion = Client.System.Numerics.Vector3, Client.System.Numerics.Quaternion
local Scene, Tweens = Engine.Scene, Engine.Tweens

local GameKit = {}
GameKit.__index = GameKit

function GameKit.new(name) return setmetatable({ folder = "casualgame/" .. name .. "/", paths = {}, found = {} }, GameKit) end

--- Has assets loaded before a level begins.
function GameKit:Need(pattern, ...)
    for _, name in ipairs { ... } do
        local path = pattern:format(name)
        if not path:find("^common/") then
            path = self.folder .. path
        end
        self.paths[#self.paths + 1] = path
        self.found[name .. path:match("%.%w+$")] = path
    end
end

--- Of things by the first level that has them, that of a level.
local function choose(things, level)
    local first = 0
    for from in pairs(things) do
        first = from <= level and math.max(first, from) or first
    end
    return things[first]
end

--- Has each level played in its place, which becomes kit.place.
--- @param places templates of the game's folder, by the first level that has them
function GameKit:Places(places) self.places = places end

--- What the host opens.
function GameKit:Game(begin)
    local function placeOf(level) return self.folder .. choose(self.places, level) .. ".template" end
    self.game = Base.ScriptGame(self.paths, function(level)
        level = math.tointeger(level) -- so that it can be part of a name
        self.root, self.level = self.game.gameObj, level
        if self.places then
            self.place = Scene.Create(self.game:Asset(placeOf(level)), self.root)
        end
        begin(level)
    end, self.places and function(level) return { placeOf(level) } end)
    return self.game
end

--- One of those that the game needs, as in "gem.sprite".
function GameKit:Asset(name) return self.game:Asset(self.found[name] or error("The game doesn't need \"" .. name .. "\".", 2)) end

--- A copy of a template, below another object or the root.
function GameKit:Create(name, parent) return Scene.Create(self:Asset(name .. ".template"), parent or self.root) end

--- A copy at a place of the world.
function GameKit:CreateAt(name, x, y, z) return Scene.Create(self:Asset(name .. ".template"), Vector3(x, y, z), Quaternion.Identity, self.root) end

--- Dyes a part of an object as the level has it.
--- @param colors by the first level that has them; before, it keeps its own
function GameKit:Paint(object, part, colors)
    local color = choose(colors, self.level)
    if color then
        object:Get(Engine.Dyed):Set(part, select(2, Engine.Color.TryParse(color)))
    end
end

--- Plays a sound, through the root's SoundSource.
function GameKit:Play(sound, volume) self.root:Get(Engine.SoundSource):PlayOneShot(self:Asset(sound .. ".wav"), volume or 1) end

--- Calls a function in some seconds, unless the level is gone by then.
function GameKit:Later(seconds, action) return Tweens.CallLater(seconds, action):For(self.root) end

--- Calls a function with a number on its way, for some seconds.
function GameKit:Glide(from, to, seconds, set) return Tweens.Number(from, to, seconds, set):For(self.root) end

--- Calls a function in each frame of the level, with the seconds since the last one.
function GameKit:EachFrame(action)
    Client.lib_Tarnvo.FrameUpdateHelper.AddOrGetHelper(self.root):SetLuaUpdate(function() action(Engine.Time.Step) end)
end

--- Lets the kit's hand, which a template has switched off, show the player what to press, or along which places to drag;
--- without any, it goes.
function GameKit.point(hand, ...)
    local way = hand:Get(Base.PointingHand).Way
    way:Clear()
    for _, place in ipairs { ... } do
        way:Add(place.Transform)
        hand.Active = true
    end
end

--- The words in a cell of a row: at least one, and only those that are known. Else the table is wrong, which loses the level.
--- @param known as { car = true }
function GameKit.words(row, column, known)
    local words = {}
    for word in row[column]:gmatch("%S+") do
        words[#words + 1] = known[word] and word or error(("%s: there is no \"%s\" among the %s"):format(row.place, word, column), 0)
    end
    return words[1] and words or error(("%s: there are no %s"):format(row.place, column), 0)
end

local READERS = {
    string = function(text) return text end,
    float = tonumber,
    int32 = function(text) return math.tointeger(tonumber(text)) end,
}

local function split(line, sign)
    local cells = {}
    for cell in (line .. sign):gmatch("([^" .. sign .. "]*)" .. sign) do
        cells[#cells + 1] = cell
    end
    return cells
end

--- The rows of a table, as { road = 1, gaps = { 2.5, 3 } }. Its first line names the columns and their types, as in
--- "road:int32,gaps:float[]"; ";" stands between the values of a list.
--- A row's place is its file and line, for errors.
--- @param level if given, only the rows with this level, of which there must be some
function GameKit:Rows(name, level)
    local columns, rows, number = nil, {}, 0
    for line in self:Asset(name .. ".csv").Text:gmatch("[^\r\n]+") do
        number = number + 1
        local cells = split(line, ",")
        if not columns then
            columns = {}
            for i, cell in ipairs(cells) do
                local column, type, list = cell:match("^([^:]+):?(%w*)(%[?)")
                columns[i] = { name = column, read = READERS[type ~= "" and type or "string"], isList = list ~= "" }
            end
        else
            local row = { place = ("%s(%d)"):format(self.found[name .. ".csv"], number) }
            if #cells ~= #columns then
                error(("%s: there are %d cells for %d columns"):format(row.place, #cells, #columns), 0)
            end
            for i, column in ipairs(columns) do
                if column.isList then
                    row[column.name] = {}
                    for j, cell in ipairs(split(cells[i], ";")) do
                        row[column.name][j] = column.read(cell)
                    end
                else
                    row[column.name] = column.read(cells[i])
                end
            end
            if not level or row.level == level then
                rows[#rows + 1] = row
            end
        end
    end
    return (rows[1] or not level) and rows or error(("%s has no level %d"):format(self.found[name .. ".csv"], level), 0)
end

return GameKit
