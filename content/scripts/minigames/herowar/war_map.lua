-- What stands on the map: camps, the roads between them, and hills that no road crosses.
local Camp = require "war_camp"
local Way = require "war_way"
local kit = require "war_kit"
local Base, Scene = Client.Vesk.MiniGameBase, Client.Engine.Scene
local Vector3, Quaternion = Client.System.Numerics.Vector3, Client.System.Numerics.Quaternion

local HILL, HOUSE = 0.8, 0.75 -- so far a road stays away from them
local MANY = 4 -- camps against one
local FULL = 8 -- camps and hills

local Map = {}
Map.__index = Map

function Map.new(rows)
    local self = setmetatable({ camps = {}, hills = {}, ways = {} }, Map)
    for _, row in ipairs(rows) do
        if row.what == "hills" then
            kit:CreateAt("hills", row.x, 0, row.z)
            self.hills[#self.hills + 1] = row
        else
            self.camps[#self.camps + 1] = Camp.new(row, #rows < FULL and 1 or 0.82)
        end
    end
    self:Paint()
    return self
end

--- How far a place is from the line between two others.
local function wayToLine(place, from, to)
    local x, z = to.x - from.x, to.z - from.z
    local part = ((place.x - from.x) * x + (place.z - from.z) * z) / math.max(0.01, x * x + z * z)
    part = math.max(0, math.min(1, part))
    return math.sqrt((from.x + x * part - place.x) ^ 2 + (from.z + z * part - place.z) ^ 2)
end

--- Fills the empty corners: lakes, the compass, and trees like the one beside the map.
function Map:Paint()
    local things = {
        { "compass", 2.5, -5.2, 1.1 }, { "lake", -2.2, 4.9, 1.3 }, { "lake", 2.3, 0.8, 1.3 }, { "lake", -2.2, -0.9, 1.3 }, { "serpent", 2.2, 5.2, 1.3 },
        { "tree", -2.9, 0.2, 0.5 }, { "tree", -2.45, 0, 0.5 }, { "tree", 2.9, 2.3, 0.5 }, { "tree", 0.3, -5.6, 0.5 }, { "tree", -0.15, -5.4, 0.5 },
        { "tree", -2.9, -5.6, 0.5 }, { "tree", 1, 5.5, 0.5 }, { "tree", 2.8, -1.2, 0.5 }, { "tree", 3, -1.7, 0.5 }, { "tree", -2.8, 2.6, 0.5 },
    }
    local placed = {}
    for _, thing in ipairs(things) do
        local place = { x = thing[2], z = thing[3] }
        if self:IsEmpty(place, thing[4], placed) then
            if thing[1] == "tree" then
                Scene.Create(kit.place:FindChild("Tree"), Vector3(place.x, 0, place.z), Quaternion.Identity, kit.root)
            else
                kit:CreateAt(thing[1], place.x, 0, place.z).Transform.LocalScale = Vector3(0.9, 0.9, 0.9)
            end
            placed[#placed + 1] = { x = place.x, z = place.z, size = thing[4] }
        end
    end
end

function Map:IsEmpty(place, size, placed)
    for _, other in ipairs(placed) do
        if wayToLine(place, other, other) < (size + other.size) * 0.7 then
            return false
        end
    end
    for i, camp in ipairs(self.camps) do
        if wayToLine(place, camp, camp) < size + 1.2 then
            return false
        end
        for j = i + 1, #self.camps do
            if self:IsFree(camp, self.camps[j]) and wayToLine(place, camp, self.camps[j]) < size * 0.6 + 0.3 then
                return false
            end
        end
    end
    for _, hill in ipairs(self.hills) do
        if wayToLine(place, hill, hill) < size + 0.8 then
            return false
        end
    end
    return true
end

--- Whether a road can lead there.
function Map:IsFree(from, to)
    for _, hill in ipairs(self.hills) do
        if wayToLine(hill, from, to) < HILL then
            return false
        end
    end
    for _, camp in ipairs(self.camps) do
        if camp ~= from and camp ~= to and wayToLine(camp, from, to) < HOUSE then
            return false
        end
    end
    return true
end

--- The camp at a point, if there is one.
function Map:Find(x, z)
    for _, camp in ipairs(self.camps) do
        if (camp.x - x) ^ 2 + (camp.z - z) ^ 2 < 1 then
            return camp
        end
    end
end

function Map:FindWay(from, to)
    for _, way in ipairs(self.ways) do
        if way.from == from and way.to == to then
            return way
        end
    end
end

--- Opens a road, if there may be one more.
function Map:Connect(from, to)
    local way = self:FindWay(from, to)
    if way and way.isOpen then
        return false
    end
    local back = self:FindWay(to, from)
    if back and back.isOpen and back.side == from.side then
        self:Cut(back)
    end
    if #from.ways >= from:CountRoads() then
        return false
    end
    if not way then
        way = Way.new(from, to, #self.ways)
        self.ways[#self.ways + 1] = way
        if back then
            way.back, back.back = back, way
        end
    end
    from.ways[#from.ways + 1] = way
    way:Open()
    if back then
        back:Meet()
    end
    return true
end

function Map:Cut(way)
    for i, other in ipairs(way.from.ways) do
        if other == way then
            table.remove(way.from.ways, i)
            way:Close()
            return
        end
    end
end

--- The open roads of a side that a finger crosses on its way between two points.
function Map:FindCrossed(side, from, to)
    local function turn(a, b, c) return (b.x - a.x) * (c.z - a.z) - (b.z - a.z) * (c.x - a.x) end
    local crossed = {}
    for _, way in ipairs(self.ways) do
        local a, b = way.from, way.to
        if way.isOpen and way.side == side and turn(a, b, from) * turn(a, b, to) < 0 and turn(from, to, a) * turn(from, to, b) < 0 then
            crossed[#crossed + 1] = way
        end
    end
    return crossed
end

function Map:Update(step)
    if #self.ways == 0 then
        return -- nobody arms before the first road, so the player may look at the map as long as he likes
    end
    for _, camp in ipairs(self.camps) do
        camp:Update(step)
    end
    for _, way in ipairs(self.ways) do
        way:Update(step)
    end
    for _, way in ipairs(self.ways) do
        if way.back and #way.soldiers > 0 and #way.back.soldiers > 0 then
            way:Clash()
        end
    end
end

function Map:CampsOf(side)
    local found = {}
    for _, camp in ipairs(self.camps) do
        if camp.side == side then
            found[#found + 1] = camp
        end
    end
    return found
end

--- The last camp of a side loses heart against many, so that what is decided is soon over.
function Map:FindLonely()
    local own, foes = self:CampsOf("own"), self:CampsOf("foe")
    for _, camp in ipairs(self.camps) do
        camp.isAlone = camp == own[1] and #own == 1 and #foes >= MANY or camp == foes[1] and #foes == 1 and #own >= MANY
    end
end

return Map
