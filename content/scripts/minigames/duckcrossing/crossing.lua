-- The level, which the others know as "crossing": who has to get where, and how it ends.
local Family = require "duck_family"
local kit = require "crossing_kit"
local Engine, Library = Client.Engine, Client.lib_Tarnvo
local Vector3 = Client.System.Numerics.Vector3
local Tweens = Engine.Tweens

local Crossing = {}

local FIRST, APART, MOST = -2.6, 3, 3 -- where the first road is, how far it is to the next, and how many there can be
local SEATS = { { 0, -5.4 }, { -0.36, -5.75 }, { 0.36, -5.85 }, { -1.35, -5.5 }, { 1.4, -5.6 }, { -1.6, -6.3 }, { 1.65, -6.4 }, { -2.3, -5.95 } } -- in the nest and beside it

function Crossing:Start()
    local rows = kit.roads
    self.time, self.patience, self.home = 0, rows[1].patience, 0

    local saved = APART * (MOST - #rows)
    self.Beyond.Transform.LocalPosition = Vector3(0, 0, 7.6 - saved)
    self.View.Center, self.View.Size = Vector3(0, 0, (3.5 - saved) / 2), Vector3(5.6, 0, 17.3 - saved) -- from the nest to mother's head

    kit.place:FindChild("Beyond").Transform.LocalPosition = self.Beyond.Transform.LocalPosition

    self.roads = {}
    for i, row in ipairs(rows) do
        local road = kit:Create("road")
        Engine.Scene.Create(kit.place:FindChild("Verge"), road).Active = true
        road.Name = "Road" .. i
        road.Transform.Position = Vector3(0, 0, FIRST + APART * (i - 1))
        self.roads[i] = road:GetLuaComp()
        self.roads[i]:Open(row, i)
    end

    self.ducklings = {}
    for i = 1, rows[1].ducklings do
        local duckling = kit:Create("duckling")
        duckling.Name = "Duckling" .. i
        self.ducklings[i] = duckling:GetLuaComp()
        self.ducklings[i]:Sit(SEATS[i][1], SEATS[i][2])
    end
    self.next = 1
    self:CallNext()

    self.family = Family.new(self.Mother, self.Call)
    Library.LuaPhysicsContainer.AddOrGetPhysicsContainer(self.Shore):SetLuaTriggerEnter(function(other)
        local duckling = other.Object:GetLuaComp("duckling")
        if duckling and not self.isOver then
            self:Welcome(duckling)
        end
    end)
end

function Crossing:Update()
    self.time = self.time + Engine.Time.Step
    if kit.level == 1 then
        self:Teach()
    end
end

--- In the first level, the hand points at the gate whenever the road is free.
function Crossing:Teach()
    local gate = self.roads[1].gate
    local isTime = gate:IsHolding() and self.roads[1]:IsFree(2) and not self.isOver
    if isTime ~= self.isTaught then
        self.isTaught = isTime
        kit.point(self.Hand, isTime and gate.Tip or nil)
    end
end

--- The next one comes out of the nest.
function Crossing:CallNext()
    local duckling = self.ducklings[self.next]
    if duckling and not self.isOver then
        self.next = self.next + 1
        duckling:LeaveNest(self.roads[1].gate)
    end
end

--- The gate behind another one; nil if only the pond is left.
function Crossing:GateAfter(gate) return self.roads[gate.road.number + 1] and self.roads[gate.road.number + 1].gate end

function Crossing:Welcome(duckling)
    self.home = self.home + 1
    kit:Play("splash")
    kit:Play("star-" .. math.min(self.home, 3))
    duckling:Swim()
    self.family:Join(duckling.object)
    if self.home == #self.ducklings then
        self:Win()
    end
end

function Crossing:Win()
    self.isOver = true
    self.family:Celebrate()
    kit:Play("cheer")
    local place = self.Beyond.Transform.Position
    kit:CreateAt("confetti", -1.5, 1, place.Z)
    kit:CreateAt("confetti", 1.5, 1, place.Z)
    kit.game:Success()
end

--- Somebody was run into. He whirls back into the nest, all traffic stops, and mother comes to comfort him.
function Crossing:Lose(duckling)
    if self.isOver then
        return
    end
    self.isOver = true
    for _, road in ipairs(self.roads) do
        road:Stop()
    end
    kit:Play("brake")
    kit:Play("hurt")
    local place = duckling.object.Transform.Position
    kit:CreateAt("feathers", place.X, 0.8, place.Z)
    duckling:FlyTo(self.Nest.Transform.Position + Vector3(0, 0.35, 0))
    self.family:Comfort(self.Nest.Transform.Position + Vector3(0, 0, 1.4))
    kit:Later(0.9, function() kit:Play("sigh") end)
    kit.game:Fail()
end

return Crossing
