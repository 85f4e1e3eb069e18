-- A road from one camp to another, and all who walk on it. When it is torn, they walk on.
local kit = require "war_kit"
local Engine = Client.Engine
local Numerics = Client.System.Numerics
local Vector2, Vector3, Quaternion = Numerics.Vector2, Numerics.Vector3, Numerics.Quaternion
local Tweens = Engine.Tweens

local PACE = 1.5 -- units a second
local WIDTH, DOOR = 0.84, 0.6 -- how far before the middle of a camp they are in it
local KNIGHT = 3 -- every third, from a castle

local Way = {}
Way.__index = Way

local strip

--- A flat mesh of length 1 along z. All roads of all levels share it.
local function getStrip()
    if not strip then
        strip = Engine.Mesh()
        for i, corner in ipairs { { 0, 0 }, { 0, 1 }, { 1, 1 }, { 1, 0 } } do
            strip.Vertices:Add(Vector3((corner[1] - 0.5) * WIDTH, 0, corner[2]))
            strip.Normals:Add(Vector3(0, 1, 0))
            strip.Uv:Add(Vector2(corner[1], corner[2]))
        end
        for _, corner in ipairs { 0, 1, 2, 0, 2, 3 } do
            strip.Triangles:Add(corner)
        end
        strip:Apply()
    end
    return strip
end

--- Lays a road on the map.
function Way.lay(object, x, z, toX, toZ, height)
    object:Get(Engine.MeshRenderer).Mesh = getStrip()
    object.Transform.Position = Vector3(x, height, z)
    object.Transform.LocalAngles = Vector3(0, math.deg(math.atan(toX - x, toZ - z)), 0)
    object.Transform.LocalScale = Vector3(1, 1, math.max(0.01, math.sqrt((toX - x) ^ 2 + (toZ - z) ^ 2)))
end

function Way.new(from, to, number)
    local self = setmetatable({ from = from, to = to, soldiers = {}, sent = 0, part = 0, time = 0 }, Way)
    self.height = 0.02 + 0.003 * number -- where two cross, one lies on the other
    self.length = from:WayTo(to)
    self.x, self.z = (to.x - from.x) / self.length, (to.z - from.z) / self.length
    self.object = kit:Create("way")
    self.object.Active = false
    self.route = self.object:Get(Client.Vesk.HeroDuel.Route)
    return self
end

function Way:Open()
    self.isOpen, self.side, self.wait = true, self.from.side, 0.3
    self.object.Active = true
    self.route:SetCamp(kit.sides[self.side].road)
    Way.lay(self.object, self.from.x, self.from.z, self.to.x, self.to.z, self.height)
    self:Stretch(0.01)
    self.goal = 0
    self:Meet()
end

--- Two that lead towards each other share the length.
function Way:Meet()
    local back = self.back
    local goal = back and back.isOpen and 0.5 or 1
    if self.isOpen and goal ~= self.goal then
        self.goal = goal
        kit:Glide(self.part, goal, 0.25, function(part)
            if self.goal == goal then
                self:Stretch(part)
            end
        end)
    end
end

function Way:Stretch(part)
    self.part = part
    self.object.Transform.LocalScale = Vector3(1, 1, self.length * part)
end

--- It is torn like paper.
function Way:Close()
    self.isOpen = false
    self.goal = nil
    kit:Glide(1, 0, 0.2, function(part)
        if not self.isOpen then
            self.object.Transform.LocalScale = Vector3(part, 1, self.length * self.part)
            self.object.Active = part > 0
        end
    end)
    if self.back then
        self.back:Meet()
    end
end

--- There is no room for one more: this is the one that could go.
function Way:Flicker()
    for i = 0, 5 do
        kit:Later(0.1 * i, function()
            if self.isOpen then
                self.route:SetCamp(i % 2 == 0 and kit.blocked or kit.sides[self.side].road)
            end
        end)
    end
end

function Way:Update(step)
    if self.isOpen then
        self.time = self.time + step
        self.route.mat.Values:Set("_Seconds", self.time)
        if not self.from:IsStruck() then
            self.wait = self.wait - step
        end
        if self.wait <= 0 then
            self.wait = self.wait + kit.sides[self.side].interval
            self:Send()
        end
    end
    for i = #self.soldiers, 1, -1 do
        local soldier = self.soldiers[i]
        soldier.at = soldier.at + PACE * step
        if soldier.at >= self.length - DOOR then
            self:Remove(i)
            self.to:Enter(soldier.side, soldier.strength)
        end
    end
end

function Way:Send()
    self.sent = self.sent + 1
    local isKnight = self.from.isCastle and self.sent % KNIGHT == 0
    local pool = kit.pools[(isKnight and "knight" or "soldier") .. kit.sides[self.side].suffix]
    local object = pool:Take(Vector3(self.from.x + self.x * DOOR, 0.02, self.from.z + self.z * DOOR), Quaternion.Identity, kit.root)
    object.Transform.LocalAngles = Vector3(0, math.deg(math.atan(self.x, self.z)), 0)
    local goal = Vector3(self.to.x - self.x * DOOR, 0.02, self.to.z - self.z * DOOR)
    Tweens.MoveTo(object.Transform, goal, (self.length - 2 * DOOR) / PACE):Ease(Engine.Ease.Linear)
    self.soldiers[#self.soldiers + 1] = { object = object, pool = pool, side = self.side, strength = isKnight and 2 or 1, at = DOOR }
end

function Way:Remove(i)
    local soldier = table.remove(self.soldiers, i)
    Tweens.Kill(soldier.object.Transform)
    soldier.pool:Return(soldier.object)
end

--- Soldiers of both sides who meet on a road strike each other down. A knight stands it once.
function Way:Clash()
    local back = self.back
    for i = #self.soldiers, 1, -1 do
        local one = self.soldiers[i]
        for j = #back.soldiers, 1, -1 do
            local other = back.soldiers[j]
            if one.side ~= other.side and one.strength > 0 and one.at + other.at >= self.length - 0.2 then
                local strength = math.min(one.strength, other.strength)
                one.strength, other.strength = one.strength - strength, other.strength - strength
                self:Strike(one.at)
                if other.strength == 0 then
                    back:Remove(j)
                end
            end
        end
        if one.strength == 0 then
            self:Remove(i)
        end
    end
end

function Way:Strike(at)
    local x, z = self.from.x + self.x * at, self.from.z + self.z * at
    kit:CreateAt("dust", x, 0.2, z)
    kit:CreateAt("hit", x, 0.7, z - 0.3).Transform.LocalScale = Vector3(0.6, 0.6, 0.6)
end

return Way
