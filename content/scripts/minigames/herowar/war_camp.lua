-- A camp, or from twenty soldiers on a castle: whose it is, how many live there, and which roads lead out of it.
local kit = require "war_kit"
local Engine = Client.Engine
local Vector3 = Client.System.Numerics.Vector3
local Tweens = Engine.Tweens

local MOST = 30
local CASTLE, RUIN = 20, 16 -- soldiers from which on it is a castle, and below which it is none any more
local GROWTH = 0.75 -- seconds until one more lives there
local SHOCK = 1.1 -- seconds after a blow in which nobody joins, and nobody leaves

local Camp = {}
Camp.__index = Camp

--- "size" is that of its house: on full maps, there is more room between smaller ones.
function Camp.new(row, size)
    local self = setmetatable({ x = row.x, z = row.z, size = size, side = row.what, number = row.soldiers, ways = {}, shock = 0, growth = 0 }, Camp)
    self.object = kit:CreateAt("camp", row.x, 0, row.z)
    self.house = self.object:FindChild("House")
    self.text = self.object:FindChild("Count/Text"):Get(Engine.TextMesh)
    self.isCastle = self.number >= CASTLE
    self:Show()
    -- The number hangs above its place before the door, on the line of sight, so that no roof hides it.
    local door, eye = Vector3(row.x, 0.2, row.z - 0.95 * size), kit.root:FindChild("Camera").Transform.Position
    self.object:FindChild("Count").Transform.Position = door + (eye - door) * 0.15
    return self
end

function Camp:Show()
    local side, size = kit.sides[self.side], self.size * (self.isCastle and 0.8 or 0.92)
    Tweens.Kill(self.house.Transform)
    self.house.Transform.LocalScale = Vector3(size, size, size)
    Tweens.ScaleTo(self.house.Transform, Vector3(size * 1.02, size * 0.97, size * 1.02), 0.9 + 0.1 * (self.x % 1)):Loops(-1, Engine.Loop.BackAndForth)
    self.house:Get(Engine.MeshRenderer).Mesh = kit:Asset((self.isCastle and "castle" or "camp") .. side.suffix .. ".mesh")
    self.object:FindChild("Count/Plate"):Get(Engine.SpriteRenderer).Color = side.plate
    self.text.Content = tostring(self.number)
end

function Camp:WayTo(other) return math.sqrt((other.x - self.x) ^ 2 + (other.z - self.z) ^ 2) end

--- How many roads may lead out of it.
function Camp:CountRoads() return self.isCastle and 3 or self.number >= 10 and 2 or 1 end

function Camp:IsStruck() return self.shock > 0 end

function Camp:Update(step)
    self.shock = math.max(0, self.shock - step)
    if self.side == "neutral" or #self.ways > 0 or self.shock > 0 then
        return
    end
    self.growth = self.growth + step
    if self.growth >= GROWTH then
        self.growth = self.growth - GROWTH
        self:SetNumber(self.number + 1)
    end
end

function Camp:SetNumber(number)
    self.number = math.min(MOST, number)
    self.text.Content = tostring(self.number)
    if self.isCastle and self.number < RUIN or not self.isCastle and self.number >= CASTLE then
        self.isCastle = not self.isCastle
        self:Show()
        self:Hop()
        if self.side == "own" and self.isCastle then
            kit:Play("grow", 0.5)
        end
    end
end

function Camp:Hop()
    if not Tweens.IsRunning(self.object.Transform) then
        Tweens.PunchPosition(self.object.Transform, Vector3(0, 0.35, 0), 0.35, 1)
    end
end

function Camp:Glow(isOn) self.object:FindChild("Glow").Active = isOn end

--- Somebody comes through the door.
function Camp:Enter(side, strength)
    if side == self.side then
        if self.shock == 0 then
            self:SetNumber(self.number + strength)
        end
        return
    end
    self.shock = SHOCK
    strength = self.isAlone and strength * 3 or strength
    if self.number >= strength then
        kit:Play("hit-soft", 0.35)
        self:SetNumber(self.number - strength)
        if self.side ~= "neutral" and not Tweens.IsRunning(self.object.Transform) then
            Tweens.PunchPosition(self.object.Transform, Vector3(0.08, 0, 0), 0.25, 3)
        end
    else
        self:Fall(side, strength - self.number)
    end
end

--- It is taken: its roof flips over.
function Camp:Fall(side, number)
    for i = #self.ways, 1, -1 do
        table.remove(self.ways):Close()
    end
    self.side, self.number, self.isCastle, self.shock = side, number, false, 0
    self:Show()
    Tweens.SpinLocalTo(self.house.Transform, Vector3(0, 360, 0), 0.5):Ease(Engine.Ease.OutBack)
    Tweens.PunchPosition(self.object.Transform, Vector3(0, 0.8, 0), 0.5, 1)
    kit:CreateAt("confetti", self.x, 0.8, self.z).Transform.LocalScale = Vector3(0.5, 0.5, 0.5)
    kit:Play(side == "own" and "gate-good" or "gate-bad")
    self.onFall(self)
end

return Camp
